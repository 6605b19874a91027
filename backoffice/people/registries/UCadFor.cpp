#include "core/common/address/busca_de_endereco.h"
#include "core/common/address/outra_firma.h"
#include "core/forms/ficha.h"
#include "core/routines/rotinas_de_texto.h"
#include "platform/base/texto.h"

struct TFrmCadFor : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Fornecedor", "FORNECEDOR", "C002", {.erro = "Erro ao Gravar o Fornecedor", .colunas = 9}};
    TAlignEdit cod_for{this, "Código", "COD_FOR"};
    TComboBox ComboFJ{this, "Física/Jurídica", "FJ_FOR", {{"F"}, {"J"}}, {.inicial = "J"}};
    TEdit EdtNome{this, "Razão Social", "RAZAO_FOR", {.falta = "Digite Razão Social do Fornecedor", .colunas = 7}};
    TDocumento EdtCNPJ{this, "CNPJ", "CNPJ_FOR", &ComboFJ, {.vazioNulo = false}};
    TEdit EdtInsc{this, "Insc.Estadual", "INSC_FOR", {.vazioNulo = false}};

    TEdit EdtEnd{this, "Endereço", "END_FOR", {.colunas = 5, .grupo = "Endereço"}};
    TEdit EdtNum{this, "Número", "NUM_FOR", {.vazioNulo = false}};
    TEdit EdtBai{this, "Bairro", "BAI_FOR"};
    TEdit EdtCid{this, "Cidade", "CID_FOR", {.colunas = 5}};
    TComboBox ComboEst{this, "Estado", "EST_FOR", siglasDosEstados(), {.inicial = sessao().sUFEmpresa}};
    TMaskEdit EdtCep{this, "CEP", "99999-999", "CEP_FOR", {.vazioNulo = false, .colunas = 2}};
    TAlignEdit EdtIBGE{this, "Cód.IBGE", "CODIGO_IBGE", {.tamanho = 7}};

    TEdit EdtTel{this, "Telefone", "TEL_FOR", {.vazioNulo = false, .grupo = "Contato"}};
    TEdit EdtFax{this, "Fax", "FAX_FOR", {.vazioNulo = false}};
    TEdit EdtContato{this, "Contato", "CONTATO_FOR", {.vazioNulo = false, .colunas = 5}};
    TEdit EdtEmail{this, "E-mail", "EMAIL_FOR", {.letras = Op::Minusculas, .colunas = 9}};

    BuscaDeEndereco busca{{.documento = &EdtCNPJ,
        .nome = &EdtNome,
        .rua = &EdtEnd,
        .numero = &EdtNum,
        .bairro = &EdtBai,
        .cidade = &EdtCid,
        .uf = &ComboEst,
        .cep = &EdtCep,
        .ibge = &EdtIBGE}};

    TFrmCadFor() {
        EdtCNPJ.confereDigitos();
        for (TEdit* campo : {&EdtNum, &EdtEmail}) campo->aoSair([campo] { *campo = campo->texto().trimmed(); });
    }
    void novo() override { EdtNome.focaliza(); }
    void alterando() override { EdtNome.focaliza(); }
    void mostrado() override { ComboFJ = EdtCNPJ.pessoaFisica() ? "F" : "J"; }
    void acerta() override {
        EdtCNPJ.rotula(EdtCNPJ.pessoaFisica() ? "CPF" : "CNPJ");
        EdtInsc.rotula(EdtCNPJ.pessoaFisica() ? "Documento" : "Insc.Estadual");
    }
    void confere() override {
        exigeMesmaFirma(ficha, EdtCNPJ,
            "SELECT 1 FROM RDB$DATABASE WHERE EXISTS (SELECT 1 FROM ENTRADAS WHERE COD_FOR = :COD_FOR) "
            "OR EXISTS (SELECT 1 FROM NOTA_FISCAL WHERE COD_FOR = :COD_FOR)");
    }
};

// The stored number has its punctuation.
static QString porCnpj(const QString& digitado) {
    const bool ehCnpj = digitado.size() == 14 && digitado == soDigitos(digitado);
    return ehCnpj ? "REPLACE(REPLACE(REPLACE(CNPJ_FOR, '.', ''), '/', ''), '-', '') = :T" : "";
}

static Tela telas[] = {Tela::de<TFrmCadFor>(),
    {"TFrmConsFor", {"Consulta de Fornecedor", "FORNECEDOR", "COD_FOR", "RAZAO_FOR",
                        {.naoCadastrado = "Fornecedor não Cadastrado",
                            .cadastro = "TFrmCadFor",
                            .colunas = {{"COD.", "COD_FOR"}, {"RAZÃO SOCIAL", "RAZAO_FOR"}, {"CNPJ/CPF", "CNPJ_FOR"},
                                {"TELEFONE", "TEL_FOR"}, {"FAX", "FAX_FOR"}, {"CONTATO", "CONTATO_FOR"}},
                            .modos = {{"CÓDIGO", "COD_FOR = :T", "COD_FOR"}, {"NOME", "RAZAO_FOR LIKE :T || '%'", "RAZAO_FOR"},
                                {.nome = "CNPJ/CPF", .condicao = "CNPJ_FOR = :T", .exato = true, .formata = FormataDocumento},
                                {.nome = "PALAVRA CHAVE",
                                    .condicao = "RAZAO_FOR LIKE '%' || :T || '%'",
                                    .ordem = "RAZAO_FOR",
                                    .formata = [](const QString& texto) { return texto.trimmed(); }}},
                            .condicao = porCnpj,
                            .caixa = 5}}}};
