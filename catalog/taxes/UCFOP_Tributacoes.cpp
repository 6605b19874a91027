#include "catalog/tax-codes/codigos_fiscais.h"
#include "core/forms/ficha.h"

// The current company's taxation of one CFOP. Is given COD_CFO and NOME_CFO.
struct TfrmCFOP_Tributacoes : TFrmDialogo {
    Janela janela{this, "Tributações CFOP", 9};
    TEdit lbDescCFOP{this, "CFOP", "", {.soLeitura = true, .colunas = 9}};
    TRadioGroup rbOrigem{
        this, "Origem", "ORIGEM", {{"Nacional", "0"}, {"Estrangeira - Importação Direta", "1"}, {"Estrangeira - Mercado Interno", "2"}}};

    TCodigo edtCodICMS{this, "Grupo de ICMS", "ICMS_DENTRO", "TFrmConsGRP",
        {.falta = "Erro ao Gravar tributações\nDigite o grupo de ICMS.", .livre = true, .colunas = 4, .grupo = "ICMS"}};
    TComboBox edtCST_Dentro{this, "CST", "CST_DENTRO", cstsDoIcms(), {.colunas = 5}};
    TCurrencyEdit edtRed_dentro{this, "Redução ICMS :", "REDU_ICMS_DENTRO", {.casas = 2, .colunas = 2}};
    TCheckBox CheckSTContEst{this, "ST", "TEM_SUBSTITUICAO"};
    TCurrencyEdit edtSTDentro{this, "Agreg.:", "AGREG_DENTRO", {.casas = 2}};
    TComboBox edtCSOSN{this, "CSOSN", "CSOSN", csosns(), {.colunas = 5}};

    TComboBox edtCST_IPI_Dentro{this, "CST IPI", "CST_IPI", cstsDoIpi(), {.colunas = 4, .grupo = "Impostos Federais"}};
    TCurrencyEdit edtIpiDentro{this, "IPI :", "IPI_DENTRO", {.casas = 2}};
    TComboBox edtCST_PIS{this, "CST PIS", "CST_PIS", cstsDoPisCofins(), {.colunas = 4, .novaLinha = true}};
    TComboBox edtCST_COFINS{this, "CST COFINS", "CST_COFINS", cstsDoPisCofins(), {.colunas = 5}};
    TCheckBox CheckPisCofins{this, "Isento Pis/Confins", "ISENTO_PIS_COFINS"};
    TCurrencyEdit edtPIS{this, "Pis (%)", "PIS", {.casas = 2}};
    TCurrencyEdit edtCOFINSS{this, "Cofins (%)", "COFINS", {.casas = 2}};
    TCurrencyEdit edtIR{this, "IR (%)", "IR", {.casas = 2}};
    TCurrencyEdit edtContSocial{this, "Cont.Social (%)", "CONT_SOCIAL", {.casas = 2}};
    TCurrencyEdit edtOutras{this, "Outras (%)", "OUTRAS", {.casas = 2}};

    Linha chave;

    TfrmCFOP_Tributacoes() : TFrmDialogo("CFOP_TRIBUTACOES") {
        BtnOK.rotula("Salvar");
        CheckSTContEst.aoMudar([this] { edtSTDentro = 0; });
        edtCodICMS.aoSair([this] { avisaDoGrupo(); });
    }

    void abre(const Linha& cfop) override {
        chave = {{"COD_CFOP", cfop["COD_CFO"]}, {"COD_EMP", sessao().iEmp}};
        if (!ficha.le(chave)) propoeAliquotas(cfop["COD_CFO"].inteiro() < 4000);
        lbDescCFOP = cfop["COD_CFO"].texto() + " - " + cfop["NOME_CFO"].texto();
        avisaDoGrupo();
    }

    void propoeAliquotas(bool entrada) {
        const Linha padrao = parametrosDaEmpresa();
        edtPIS = padrao[entrada ? "PIS_ENTRADAS" : "ALIQUOTA_PIS"];
        edtCOFINSS = padrao[entrada ? "COFINS_ENTRADAS" : "ALIQUOTA_COFINS"];
        edtIR = padrao[entrada ? "IR_ENTRADAS" : "ALIQUOTA_IR"];
        edtContSocial = padrao[entrada ? "CONT_SOCIAL_ENTRADA" : "ALIQUOTA_CSLL"];
        edtOutras = padrao[entrada ? "OUTRAS_ENTRADAS" : "ALIQUOTA_OUTRAS"];
    }

    void avisaDoGrupo() {
        const bool desconhecido = !edtCodICMS.vazio() && edtCodICMS.linha().vazia();
        edtCodICMS.rotula(desconhecido ? "Grupo de ICMS - Grupo não Encontrado" : "Grupo de ICMS");
    }

    void acerta() override {
        edtSTDentro.libera(bool(CheckSTContEst));
        for (Campo* aliquota : {&edtPIS, &edtCOFINSS, &edtIR, &edtContSocial, &edtOutras}) aliquota->mostra(!CheckPisCofins);
    }

    Linha confirma() override {
        comErro("Erro ao Gravar tributações", [this] { ficha.salva(chave, {}); });
        return ficha.lida;
    }
};

static Tela tela = Tela::de<TfrmCFOP_Tributacoes>().exemplo([] { return leLinha("SELECT * FROM CFOP WHERE COD_CFO = 1102"); });
