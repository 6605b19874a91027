#include "core/forms/telas.h"
#include "core/forms/tenta_escrever.h"
#include "pos/core/dinheiro_digitado.h"
#include "pos/core/funcoes_pdv.h"
#include "pos/counter/receipts/dm_relatorios.h"
#include "pos/counter/sale/cupom_ecf.h"
#include "resumo_do_caixa.h"

using namespace pos;

namespace {

void gravaSangria(Transacao& t, const DocumentoECF& documento, Currency valor) {
    t.insere("SANGRIAS_ECF", {{"DATA_HORA", documento.momento}, {"COO", documento.contadores.COO}, {"COD_CAI", sessao().iCaixa},
                                 {"COD_EMP", sessao().iEmp}, {"VALOR", valor}, {"COD_USU", sessao().iCodUsu}});
}

void imprimeRecibo(const QString& titulo, Currency valor, const QString& observacao) {
    constexpr int largura = TDMRelatorios::colunas;
    const QString traco(largura, '=');
    DMRelatorios.Abre_Simula();
    DMRelatorios.Imprime_Strings({CentralizaString(titulo, largura), traco, "Valor..: " + comCifrao(valor),
        QString("Usuario: %1 - %2").arg(sessao().iCodUsu).arg(sessao().sUsuario)});
    if (!observacao.isEmpty()) DMRelatorios.Imprime_Strings({"Obs....: ", observacao});
    DMRelatorios.Imprime_Strings({traco, "", QString(largura, '_'), CentralizaString("Assinatura", largura)});
    DMRelatorios.Fecha_Simula();
}

QColor corDoTipo(const Linha& linha) {
    if (linha["TIPO"] == "Neutro") return {0xF3, 0xF3, 0xF3};
    return linha["TIPO"] == "Saidas" ? QColor(0xFF, 0xBB, 0xBB) : QColor(0xAA, 0xFF, 0xAA);
}

}  // namespace

// Cash out of the drawer or, with MODO 1, into it.
struct TFrmEntradaValores : TForm {
    Janela janela{this, "Sangria", 6};
    TCurrencyEdit EdtValor{this, "Valor da Sangria", "VALOR", {.casas = 2, .colunas = 2}};
    TEdit edtOBS{this, "Observação : ", "OBS", {.tamanho = 40, .colunas = 4}};
    TDBGrid DBGrid{this, {{"  Descrição", "DESCRICAO"}, {"TIPO", "TIPO"}, {" Valor", "VALOR", 14, "R$ 0.00"}}};
    TFigura EdtTotal{this, "Total em Caixa :", TFigura::Escura};
    TBotao BtnOk{this, "&OK", "", [this] { confirma(); }, {.principal = true}};
    TBotao BtnMenuFiscal{this, "&Menu Fiscal", "", "TFrmMenuFiscal"};
    TSair BtnCancelar{this, "&Cancelar"};
    bool suprimento = false;

    TFrmEntradaValores() {
        EdtValor.confere([this] { return recusaDoDinheiro(EdtValor); });
        DBGrid.corDoFundo = corDoTipo;
        DBGrid.setFocusPolicy(Qt::ClickFocus);
        DBGrid.setSelectionMode(QAbstractItemView::NoSelection);
    }
    QString rotuloDoValor() const { return suprimento ? "Valor do Suprimento" : "Valor da Sangria"; }

    void abre(const Linha& valores) override {
        suprimento = valores.ou("MODO").inteiro() == 1;
        if (suprimento) setWindowTitle("Suprimento");
        EdtValor.rotula(rotuloDoValor());
        anuncia("ESC p/sair");
        mostraResumo();
    }

    ResumoDoCaixa mostraResumo() {
        const ResumoDoCaixa resumo = resumoDoCaixa(QDate::currentDate(), QDate::currentDate());
        DBGrid.carrega(resumo.linhas);
        DBGrid.setCurrentIndex({});  // a cursor would hide its row's colour
        EdtTotal = resumo.emCaixa;
        return resumo;
    }

    // What was sold before midnight is still in the drawer. Where each night's cash is taken out after midnight, yesterday's withdrawal
    // was of the night before.
    bool cabeNaGaveta(Currency valor) {
        const QDate hoje = QDate::currentDate(), ontem = hoje.addDays(-1);
        return valor <= mostraResumo().naGaveta || valor <= resumoDoCaixa(ontem, hoje).naGaveta + tiradoDosDiasAnteriores(ontem);
    }

    void confirma() {
        confereCampos();
        const Currency valor = EdtValor;
        exige(valor > 0, "Verifique o Valor Digitado", EdtValor);
        if (!pergunta("Confirma o " + rotuloDoValor() + ", R$ " + valor.formata() + " ?", "Sangria/Suprimento")) return;
        exige(suprimento || cabeNaGaveta(valor), "Valor em caixa inferior ao digitado!", EdtValor);

        const DocumentoECF documento = suprimento ? SuprimentoECF(valor) : SangriaECF(valor);
        const bool gravou =
            tentaEscrever(*this, suprimento ? "Erro ao Gravar o Suprimento" : "Erro ao Gravar a Sangria", [&](Transacao& t) {
                GravaOutrosDocumentosECF(t, documento);
                (suprimento ? GravaSuprimentoECF : gravaSangria)(t, documento, valor);
            });
        if (!gravou) {
            // When only the server's answer was lost, the amount is recorded: the list shows it, and another OK must not repeat it.
            EdtValor = 0;
            EdtValor.focaliza();
            mostraResumo();
            return;
        }
        // The window closes even without paper: another OK would record the amount twice.
        acao([&] {
            comErro("O valor foi gravado, mas o comprovante não foi impresso.",
                [&] { imprimeRecibo(suprimento ? "S U P R I M E N T O" : "S A N G R I A", valor, edtOBS.texto().trimmed()); });
        });
        informa("Processo Concluído");
        devolve({{"VALOR", valor}});
    }
};

static Tela tela = Tela::de<TFrmEntradaValores>();
