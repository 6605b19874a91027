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
    if (Tela::existe("TFrmMenuFiscal")) escreve("(ALT + M ) Menu Fiscal", 13);
    adjustSize();
    move(screen()->availableGeometry().center() - rect().center());
}

namespace pos {

namespace {

// False when another register has done it today, or is at it.
bool assumeODia(Transacao& t, int empresa) {
    const QDateTime agora = QDateTime::currentDateTime();
    try {
        return t.executa(
            "UPDATE PARAMETROS SET DATA_ATUALIZACAO_ESTOQUE = :DATA, HORA_ATUALIZACAO_ESTOQUE = :HORA "
            "WHERE COD_EMP = :CODEMP AND (DATA_ATUALIZACAO_ESTOQUE IS NULL OR DATA_ATUALIZACAO_ESTOQUE < :DATA)",
            {{"CODEMP", empresa}, {"DATA", agora.date()}, {"HORA", agora.time()}});
    } catch (const ErroBanco& erro) {
        if (erro.tipo != ErroBanco::Bloqueado) throw;
        return false;
    }
}

// Only the rows that moved: each one stays locked against the sales of the other registers until the end.
void anotaEstoque(Banco& banco, int empresa, Andamento& andamento) {
    Transacao t(banco, Transacao::Espera);
    if (!assumeODia(t, empresa)) return;
    const Tabela linhas = t.consulta(
        "SELECT COD_PRO, COD_EMP, CODIGO_LOCAL_ESTOQUE FROM ESTOQUE WHERE COD_EMP = :CODEMP AND ESTOQUE_INICIAL IS DISTINCT FROM ESTOQUE",
        {{"CODEMP", empresa}});
    for (int i = 0; i < linhas.tamanho(); ++i) {
        if (andamento.paradaPedida()) return;
        t.executa("UPDATE ESTOQUE SET ESTOQUE_INICIAL = ESTOQUE WHERE " + igualdades(linhas[i]), linhas[i]);
        andamento.informa({.passo = i + 1, .total = linhas.tamanho()});
    }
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
        if (!erro.isEmpty()) DM.TextoLog("O estoque do dia não foi anotado: " + erro);
        delete janela;
    };
    ListaThreads().Start(janela, {executa, aoAndar, aoTerminar});
}

}  // namespace pos
