#include "core/common/address/busca_de_endereco.h"
#include "core/forms/ficha.h"

struct TFrmCadTransp : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Transportadora", "TRANSPORTADORA", "C025", {.erro = "Erro ao Gravar a Transportadora"}};
    TAlignEdit cod_tra{this, "Código", "COD_TRA"};
    TComboBox ComboFJ{this, "Física/Jurídica", "FJ_TRA", {{"F"}, {"J"}}, {.inicial = "J"}};
    TEdit EdtNome{this, "Nome(*)", "NOME_TRA", {.falta = "Digite o Nome da Transportadora"}};
    TDocumento EdtCNPJ{this, "CNPJ(*)", "CNPJ_TRA", &ComboFJ};
    TEdit EdtDoc{this, "Insc.Estadual", "INSC_TRA"};

    TEdit EdtEnd{this, "Endereço", "END_TRA", {.tamanho = 50, .colunas = 6, .grupo = "Endereço"}};
    TEdit EdtCid{this, "Cidade", "CID_TRA", {.tamanho = 30, .colunas = 5}};
    TComboBox ComboEst{this, "Estado", "EST_TRA", siglasDosEstados()};

    TEdit EdtPlaca{this, "Placa do Veículo", "PLACA_TRA", {.colunas = 2, .grupo = "Veículo"}};
    TComboBox ComboUFPlaca{this, "Estado da Placa", "UF_PLACA_TRA", siglasDosEstados()};

    BuscaDeEndereco busca{{.documento = &EdtCNPJ, .nome = &EdtNome, .rua = &EdtEnd, .cidade = &EdtCid, .uf = &ComboEst}};

    void alterando() override { EdtNome.focaliza(); }
    void mostrado() override { ComboFJ = EdtCNPJ.pessoaFisica() ? "F" : "J"; }
    void acerta() override {
        EdtCNPJ.rotula(EdtCNPJ.pessoaFisica() ? "CPF(*)" : "CNPJ(*)");
        EdtDoc.rotula(EdtCNPJ.pessoaFisica() ? "Documento" : "Insc.Estadual");
    }
};

static Tela telas[] = {Tela::de<TFrmCadTransp>(),
    {"TFrmConsTransp", {"Consulta de Transportadora", "TRANSPORTADORA", "COD_TRA", "NOME_TRA",
                           {.naoCadastrado = "Transportadora não Cadastrada",
                               .cadastro = "TFrmCadTransp",
                               .colunas = {{"COD.", "COD_TRA"}, {"DESCRIÇÃO", "NOME_TRA"}, {"PLACA", "PLACA_TRA"},
                                   {"UF PLACA", "UF_PLACA_TRA"}, {"ENDEREÇO", "END_TRA"}, {"CIDADE", "CID_TRA"}, {"EST", "EST_TRA"},
                                   {"CNPJ/CPF", "CNPJ_TRA"}, {"INSC.ESTADUAL", "INSC_TRA"}}}}}};
