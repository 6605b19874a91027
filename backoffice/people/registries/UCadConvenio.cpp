#include "core/common/address/campos_de_pessoa.h"
#include "core/forms/ficha.h"
#include "platform/base/texto.h"

static TComboBox::Itens diasDoMes() {
    TComboBox::Itens dias;
    for (int dia = 1; dia <= 31; ++dia) dias.push_back({comZeros(dia, 2), dia});
    return dias;
}

struct TFrmCadConvenio : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Convênio", "CONVENIO", "C003", {.erro = "Erro ao Gravar o Convênio", .colunas = 9}};
    TAlignEdit cod_con{this, "Código", "COD_CON"};
    TEdit EdtNome{this, "Nome", "NOME_CON", {.falta = "Digite o Nome do Convênio", .colunas = 7}};
    TComboBox ComboAtivo{this, "Ativo", "ATIVO_CON", {{"SIM", "S"}, {"NÃO", "N"}}, {.inicial = "S", .colunas = 1}};
    TDocumento EdtCNPJ{this, "CNPJ", "CNPJ_CON", nullptr, {.vazioNulo = false}};
    TEdit EdtInsc{this, "Insc.Estadual", "INSC_CON", {.vazioNulo = false}};
    TEdit EdtResp{this, "Responsável", "RESPONSAVEL_CON", {.colunas = 5}};

    TEdit EdtEnd{this, "Endereço", "END_CON", {.colunas = 6, .grupo = "Endereço"}};
    TEdit EdtBai{this, "Bairro", "BAI_CON"};
    TEdit EdtCid{this, "Cidade", "CID_CON"};
    TComboBox ComboEst{this, "Estado", "EST_CON", siglasDosEstados(), {.colunas = 1}};
    TMaskEdit EdtCep{this, "CEP", "99999-999", "CEP_CON", {.vazioNulo = false}};
    TTelefone EdtTel{this, "Telefone", "TEL_CON", {.vazioNulo = false}};
    TTelefone EdtFax{this, "Fax", "FAX_CON", {.vazioNulo = false}};

    TComboBox ComboDia{this, "Dia Referência", "DIA_REFERENCIA_CON", diasDoMes(), {.colunas = 2, .grupo = "Venda"}};
    TCurrencyEdit EdtDesconto{this, "Desconto (%)", "DESCONTO_CON", {.colunas = 2, .semNegativo = true}};
    TMemo MemoTermo{this, "Termo de responsabilidade (impresso no comprovante de venda)", "OBS_AUTORIZACAO_CON"};

    TFrmCadConvenio() {
        EdtCNPJ.confereDigitos();
        EdtDesconto.confere([this] { return EdtDesconto <= 100 ? "" : "O desconto não pode passar de 100 %"; });
    }
    Linha calculadas() override { return ficha.insere && ComboEst.vazio() ? Linha{{"EST_CON", ""}} : Linha(); }
};

static Tela tela = Tela::de<TFrmCadConvenio>();
