#include "backoffice/receivables/instalments/campos_e_colunas.h"
#include "core/forms/ficha.h"
#include "remessas.h"

using namespace receber;

namespace {

Linha remessaDeExemplo() {
    return {{"COD", 1}, {"COD_CEDENTE", 1}, {"NUMER_REMESSA", 1}, {"STATUS", "ABERTA"}, {"DATA_REMESSA", QDate::currentDate()},
        {"CEDENTE", "001 - 1234567.LOJA DEMONSTRACAO LTDA"}};
}

}  // namespace

// Gets a row of REMESSAS.
struct TfrmBoletosPendentes : TForm {
    Janela janela{this, "Boletos Pendentes", 12};
    TDBGrid DBGrid{this,
        {{"Código", "COD"}, {"C. Rec.", "COD_CTR"}, {"Data Documento", "DATA_DOCUMENTO"}, {"Vencimento", "VENCIMENTO"},
            {"Nosso Número", "NOSSO_NUMERO"}, {"Cód. Cli.", "COD_CLI"}, {"Nome do Cliente", "NOME_CLI"},
            emDinheiro("Valor Documento", "VALOR_DOCUMENTO"), emDinheiro("Valor Recebido", "VALOR_RECEBIDO"),
            {"Data Pagamento", "DATA_PAGAMENTO"}, {"Ocorrência", "OCORRENCIA"}, {"Status", "STATUS"}},
        {.linhas = 12, .varias = true, .chave = {"COD"}}};
    TCheckBox chkTodos{this, "Selecionar Todos", "", {.inicial = "S"}};
    TBotao btnAcrescentar{this, "&Acrescentar Boletos", "", [this] { acrescenta(); }, {.principal = true}};
    TSair btnCancelar{this, "&Cancelar"};
    Linha remessa;

    TfrmBoletosPendentes() {
        chkTodos.aoMudar([this] { seleciona(); });
    }
    void abre(const Linha& valores) override {
        remessa = valores;
        lista();
        seleciona();
    }
    void lista() { DBGrid.carrega(boletosPendentes(remessa)); }
    void seleciona() {
        DBGrid.vaiPara(0);
        chkTodos ? DBGrid.selectAll() : DBGrid.clearSelection();
    }
    void acrescenta() {
        eRele([this] { poeNaRemessa(remessa, DBGrid.selecionadas()); }, [this] { lista(); });
        conclui();
    }
};

// Gets a row of REMESSAS, and as CEDENTE the words for its issuer.
struct TfrmCadRemessa : TForm {
    Janela janela{this, "Cadastro de Remessa", 12};
    TAlignEdit edtCodigo{this, "Remessa Código", "", {.soLeitura = true, .colunas = 2}};
    TEdit edtCedente{this, "Remessa Cedente", "", {.soLeitura = true, .colunas = 6}};
    TEdit edtStatus{this, "Status", "", {.soLeitura = true, .colunas = 2}};
    TDateEdit edtData{this, "Data", "", {.soLeitura = true, .colunas = 2}};
    TDBGrid DBGrid{this,
        {{"Código", "COD"}, {"C. Receber", "COD_CTR"}, {"Cód. Cliente", "COD_CLI"}, {"Cliente", "NOME_CLI"},
            {"Data Documento", "DATA_DOCUMENTO"}, {"Vencimento", "VENCIMENTO"}, {"Nosso Número", "NOSSO_NUMERO"},
            emDinheiro("Valor Documento", "VALOR_DOCUMENTO"), emDinheiro("Valor Recebido", "VALOR_RECEBIDO"),
            {"Data Pagamento", "DATA_PAGAMENTO"}, {"Data protesto", "DATA_PROTESTO"}, {"Ocorrência", "OCORRENCIA"}, {"Status", "STATUS"}},
        {.linhas = 12, .varias = true, .chave = {"COD"}, .grupo = "Boletos da Remessa"}};
    TBotao btnAcrescentar{this, "&Acrescentar Boletos", "", [this] { acrescenta(); }, {.principal = true}};
    TBotao btnExcluir{this, "&Excluir Boletos", "", [this] { exclui(); }};
    TSair BtnSair{this};
    Linha remessa;

    void abre(const Linha& valores) override {
        remessa = valores;
        edtCodigo = remessa["COD"];
        edtCedente = remessa["CEDENTE"];
        edtData = remessa["DATA_REMESSA"];
        lista();
    }
    void lista() {
        remessa.junta(leLinha("SELECT STATUS FROM REMESSAS WHERE COD = :COD", remessa));
        edtStatus = remessa["STATUS"];
        DBGrid.carrega(boletosDaRemessa(remessa));
    }
    void acrescenta() {
        exigeAberta(remessa);
        Tela::executa("TfrmBoletosPendentes", remessa);
        lista();
    }
    void exclui() {
        eRele([this] { tiraDaRemessa(remessa, DBGrid.selecionadas()); }, [this] { lista(); });
        DBGrid.clearSelection();  // or a second Enter would take the next boleto out too
    }
};

static Tela telas[] = {Tela::de<TfrmCadRemessa>().exemplo(remessaDeExemplo), Tela::de<TfrmBoletosPendentes>().exemplo(remessaDeExemplo)};
