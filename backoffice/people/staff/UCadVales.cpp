/*
 * Records vouchers advanced to employees and prints a receipt for each one after it is recorded. A
 * paid voucher may be neither changed nor deleted, which is checked twice: when the user asks for
 * it, and again under a lock inside the transaction that writes. The second check is the one that
 * counts, since another station may settle the voucher in between.
 */
#include "core/forms/conferencias.h"
#include "core/forms/ficha.h"
#include "core/reports/lista_impressa.h"
#include "platform/base/datas.h"
#include "platform/base/extenso.h"
#include "vales.h"

using namespace pessoas;

struct TFrmCadVales : TFrmCadastroNovo {
    Cadastro cadastro{this, "Vales Funcionário", "VALES_FUNCIONARIO", "M031",
        {.erro = "Erro ao Gravar o Lançamento", .consulta = "TFrmConsValesFuncionario"}};
    TAlignEdit cod_vale{this, "Código", "COD_VALE"};
    TCodigo EdtCodFun{this, "Cod.Func.", "COD_FUN", "TFrmConsFunc", {.falta = "Digite o código do funcionário", .colunas = 5}};
    TDateEdit EdtData{this, "Data", "DATA_VALE", {.obrigatorio = true, .inicial = QDate::currentDate()}};
    TCurrencyEdit EdtValor{this, "Valor", "VALOR_VALE", {.falta = "Digite o valor do vale", .semNegativo = true}};
    TEdit EdtAutorizado{this, "Autorizado por", "AUTORIZADO_VALE", {.vazioNulo = false, .colunas = 4}};

    // Set when the employee comes from the query, and used up when the row is found.
    bool pelaConsulta = false;

    TFrmCadVales() {
        // Refuses nobody: the empty text accepts the row, and the call serves just to note where
        // it came from.
        EdtCodFun.aceitaEscolha([this](const Linha&) {
            pelaConsulta = true;
            return "";
        });
        EdtCodFun.aoAchar([this](const Linha&) {
            // After a choice in the query the focus goes straight to the value. The exchange
            // clears the mark, so a code typed later follows the usual order of fields.
            if (std::exchange(pelaConsulta, false)) EdtValor.focaliza();
        });
        enterNaoPassaVazio(EdtValor);
        EdtAutorizado.aoSair([this] { EdtAutorizado = EdtAutorizado.texto().trimmed(); });
    }
    void alterando() override { EdtData.focaliza(); }
    // An early refusal, before the user types changes that could not be recorded. It takes no
    // lock.
    void deixa(char porque) override {
        if (porque == 'A' || porque == 'E')
            exigeValeEmAberto(leLinha("SELECT DATA_PAGTO FROM VALES_FUNCIONARIO WHERE COD_VALE = :V", {{"V", cod_vale}}));
    }
    // Reads the payment date again with the row locked, so the voucher cannot be settled between
    // this check and the writing.
    void grava(Transacao& t) override { travaValeEmAberto(t, cod_vale); }
    void exclui(Transacao& t) override { travaValeEmAberto(t, cod_vale); }
    void gravado() override {
        if (pergunta("Confirma a Impressão", "Impressão do Vale")) Imprimir();
    }

    // Takes value and employee from the fields on the screen, so it must run while the recorded
    // voucher is still shown.
    void Imprimir() {
        const QString modelo = "Report\\vale.fr3";
        exige(Relatorio::existe(modelo), "Arquivo vale.f3 não encontrado");
        const Linha empresa = leLinha("SELECT RAZAO_EMP, CID_EMP, EST_EMP FROM EMPRESA WHERE COD_EMP = :CODEMP");
        Relatorio recibo(modelo);
        recibo.variavel("empresa", empresa["RAZAO_EMP"].texto().trimmed())
            .variavel("valor", EdtValor.valor().formata(u"0.00"))
            .variavel("funcionario", EdtCodFun.nome())
            .variavel("local", empresa["CID_EMP"].texto().trimmed() + " - " + empresa["EST_EMP"].texto().trimmed())
            .variavel("data_extenso", formataData(QDate::currentDate(), u"dddd, d 'de' mmmm 'de' yyyy"))
            .variavel("valor_extenso", extenso(EdtValor.quantia()));
        imprimeRelatorio(recibo, ListaImpressa::NaTela);
    }
};

static Tela tela = Tela::de<TFrmCadVales>();
