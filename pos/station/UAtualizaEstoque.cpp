#include "UAtualizaEstoque.h"

#include <QBoxLayout>
#include <QLabel>
#include <QProgressBar>
#include <QScreen>

#include "core/forms/telas.h"
#include "platform/base/lista_threads.h"
#include "pos/core/dm_pdv.h"

TfrmAtualizaEstoque::TfrmAtualizaEstoque(QWidget* dona) : QWidget(dona, Qt::ToolTip), PBEstoque(new QProgressBar) {
    setAutoFillBackground(true);
    setPalette(QPalette(noite));
    PBEstoque->setTextVisible(false);
    PBEstoque->setFixedSize(440, 8);

    auto* pilha = new QVBoxLayout(this);
    pilha->setContentsMargins(20, 20, 20, 20);
    pilha->setSpacing(medida::margem);
    const auto escreve = [&](const QString& texto, int corpo) {
        auto* rotulo = new QLabel(texto);
        rotulo->setStyleSheet(QString("font-size: %1px; color: %2").arg(corpo).arg(paleta::branco.name()));
        pilha->addWidget(rotulo);
    };
    escreve("Atualizando Estoque Aguarde...", 18);
    pilha->addWidget(PBEstoque);
    escreve("(ALT + M ) Menu Fiscal", 13);
    adjustSize();
    move(screen()->availableGeometry().center() - rect().center());
}

namespace pos {

namespace {

// Its rows stay locked against the sales of the other registers until a batch is committed.
constexpr int produtosPorLote = 200;

// Only the rows that moved.
const QString porAnotar = " WHERE COD_EMP + 0 = :CODEMP AND ESTOQUE_INICIAL IS DISTINCT FROM ESTOQUE";

void anotaProdutos(Banco& banco, Transacao::Bloqueios bloqueios, int empresa, const Valor& primeiro, const Valor& ultimo) {
    Transacao t(banco, bloqueios);
    t.executa("UPDATE ESTOQUE SET ESTOQUE_INICIAL = ESTOQUE" + porAnotar + " AND COD_PRO BETWEEN :PRIMEIRO AND :ULTIMO",
        {{"CODEMP", empresa}, {"PRIMEIRO", primeiro}, {"ULTIMO", ultimo}});
    t.confirma();
}

// A batch never waits, or the registers would wait for all it holds: when one of its products is being sold, they go one by one.
void anotaLote(Banco& banco, int empresa, const Tabela& produtos, int inicio, int fim) {
    try {
        anotaProdutos(banco, Transacao::SemEspera, empresa, produtos[inicio]["COD_PRO"], produtos[fim - 1]["COD_PRO"]);
    } catch (const ErroBanco& erro) {
        if (erro.tipo != ErroBanco::Bloqueado) throw;
        for (int i = inicio; i < fim; ++i) anotaProdutos(banco, Transacao::Espera, empresa, produtos[i]["COD_PRO"], produtos[i]["COD_PRO"]);
    }
}

// False when another register was quicker.
bool anotaODia(Banco& banco, int empresa) {
    const QDateTime agora = QDateTime::currentDateTime();
    Transacao t(banco, Transacao::Espera);
    const bool anotou = t.executa(
        "UPDATE PARAMETROS SET DATA_ATUALIZACAO_ESTOQUE = :DATA, HORA_ATUALIZACAO_ESTOQUE = :HORA "
        "WHERE COD_EMP = :CODEMP AND (DATA_ATUALIZACAO_ESTOQUE IS NULL OR DATA_ATUALIZACAO_ESTOQUE < :DATA)",
        {{"CODEMP", empresa}, {"DATA", agora.date()}, {"HORA", agora.time()}});
    t.confirma();
    return anotou;
}

// The date comes last, so that a note that was cut short is taken up again. The statistics ride along, once a day.
void anotaEstoque(Banco& banco, int empresa, Andamento& andamento) {
    const Tabela produtos = Transacao(banco, Transacao::SoLeitura)
                                .consulta("SELECT DISTINCT COD_PRO FROM ESTOQUE" + porAnotar + " ORDER BY COD_PRO", {{"CODEMP", empresa}});
    for (int inicio = 0; inicio < produtos.tamanho(); inicio += produtosPorLote) {
        if (andamento.paradaPedida()) return;
        const int fim = std::min(inicio + produtosPorLote, produtos.tamanho());
        anotaLote(banco, empresa, produtos, inicio, fim);
        andamento.informa({.passo = fim, .total = produtos.tamanho()});
    }
    if (!anotaODia(banco, empresa)) return;
    Transacao t(banco, Transacao::Espera);
    t.executa("EXECUTE PROCEDURE SP_ATUALIZA_ESTATISTICAS");
    t.confirma();
}

}  // namespace

void AtualizaEstoque(QWidget& dona) {
    if (parametrosDaEmpresa()["DATA_ATUALIZACAO_ESTOQUE"].data() >= QDate::currentDate()) return;
    auto* janela = new TfrmAtualizaEstoque(&dona);
    const auto executa = [conexao = sessao().banco->conexao(), empresa = sessao().iEmp](Andamento& andamento) {
        Banco proprio(conexao);
        anotaEstoque(proprio, empresa, andamento);
    };
    const auto aoAndar = [janela](const Progresso& progresso) {
        janela->PBEstoque->setRange(0, int(progresso.total));
        janela->PBEstoque->setValue(int(progresso.passo));
        janela->show();
    };
    const auto aoTerminar = [janela](const QString& erro) {
        if (!erro.isEmpty()) DM.TextoLog("A atualização diária do estoque não foi concluída: " + erro);
        delete janela;
    };
    ListaThreads().Start(janela, {executa, aoAndar, aoTerminar});
}

}  // namespace pos
