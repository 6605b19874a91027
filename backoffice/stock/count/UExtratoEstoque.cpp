#include "core/forms/filtros.h"
#include "core/forms/telas.h"
#include "platform/base/tarefas.h"

namespace {

// Both procedures see the same moment, or a sale in between would be counted twice.
Tabela extratoDe(int produto, int empresa, QDate desde) {
    Transacao t(*sessao().banco, Transacao::Instantaneo);
    const Linha valores{{"PRODUTO", produto}, {"EMPRESA", empresa}, {"VESPERA", desde.addDays(-1)}, {"DESDE", desde}};
    Currency saldo = t.valor("SELECT ESTOQUE FROM SP_ESTOQUE_ANTERIOR(:PRODUTO, :EMPRESA, :VESPERA)", valores).moeda();
    Tabela movimentos = t.consulta("SELECT * FROM SP_EXTRATO_ESTOQUE(:EMPRESA, :PRODUTO, :DESDE)", valores);
    movimentos.ordena({"DATA", "TIPO"});

    Tabela extrato(std::vector<Coluna>{{"DATA", Valor::Data}, {"ENTRADAS", Valor::Numero, 0, 3}, {"SAIDAS", Valor::Numero, 0, 3},
        {"SALDO", Valor::Numero, 0, 3}, {"HISTORICO"}, {"COD_EMP", Valor::Numero}});
    extrato.acrescenta({{"SALDO", saldo}, {"HISTORICO", "Saldo Anterior"}});
    for (const Linha& movimento : movimentos) {
        const int tipo = movimento["TIPO"].inteiro();
        const Currency quantidade = movimento["QUANT"].moeda(), entra = tipo >= 1 && tipo <= 6 ? quantidade : 0, sai = quantidade - entra;
        saldo += entra - sai;
        extrato.acrescentaValores({movimento["DATA"], entra, sai, saldo, movimento["HISTORICO"], movimento["COD_EMP"]});
    }
    return extrato;
}

}  // namespace

struct TFrmExtratoEstoque : TForm {
    Janela janela{this, "Extrato de Estoque", 10};
    Filtros filtros{this};
    TCodigo EdtCodPro{&filtros, "Produto", "", "TFrmConsProd", {.falta = "Digite o código do produto"}};
    TDateEdit EdtDataInicial{&filtros, "Data Inicial", "", {.soLeitura = true}};
    TDateEdit EdtData{&filtros, "A partir de", "", {.falta = "Data Inválida", .inicial = QDate::currentDate()}};
    TEmpresas CheckEmp{&filtros, ""};
    TBotao BtnOK{&filtros, "&OK", "", [this] { lista(); }};
    TDBGrid DBGrid{this,
        {{"DATA", "DATA"}, {"ENTRADAS", "ENTRADAS", 12, ",#0.000"}, {"SAÍDAS", "SAIDAS", 12, ",#0.000"}, {"SALDO", "SALDO", 12, ",#0.000"},
            {"HISTÓRICO", "HISTORICO"}, {"EMP", "COD_EMP"}},
        {.linhas = 14}};
    TSair BtnSair{this};

    void abre(const Linha&) override {
        comErro("Erro ao buscar a data inicial", [this] { EdtDataInicial = parametrosDaEmpresa()["DATA_INICIO_ESTOQUE"]; });
    }

    void lista() {
        DBGrid.esvazia();
        confereCampos();
        const bool antesDoInicio = !EdtDataInicial.vazio() && EdtData.data() < EdtDataInicial.data();
        exige(!antesDoInicio, "A data não pode ser menor que a data inicial do estoque", EdtData);
        const int produto = EdtCodPro.codigo(), empresa = CheckEmp ? 0 : sessao().iEmp;
        DBGrid.carrega(aguarda([&, desde = EdtData.data()] { return extratoDe(produto, empresa, desde); }));
    }

    void demonstra() override {
        EdtCodPro = 1;
        EdtData = EdtDataInicial;
        BtnOK.clica();
    }
};

static Tela tela = Tela::de<TFrmExtratoEstoque>();
