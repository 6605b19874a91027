#include "core/common/address/campos_de_pessoa.h"
#include "core/forms/ficha.h"
#include "platform/base/digitos.h"

struct TFrmCadFunc : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Funcionário", "FUNCIONARIO", "C014", {.erro = "Erro ao Gravar o Funcionário"}};
    TAlignEdit cod_func{this, "Código", "COD_FUN"};
    TDateEdit EdtDataAdm{this, "Data Admissão", "DATA_ADM_FUN", {.obrigatorio = true, .inicial = QDate::currentDate(), .colunas = 2}};
    TDateEdit EdtDataDem{this, "Data Demissão", "DATA_DEM_FUN", {.colunas = 2}};
    TEdit EdtNome{this, "Nome", "NOME_FUN", {.falta = "Digite o Nome do Funcionário", .colunas = 6}};
    TEdit EdtEnd{this, "Endereço", "END_FUN", {.colunas = 4}};
    TEdit EdtBai{this, "Bairro", "BAI_FUN", {.colunas = 2}};
    TEdit EdtCid{this, "Cidade", "CID_FUN", {.colunas = 4}};
    TComboBox ComboEst{this, "Estado", "EST_FUN", siglasDosEstados(), {.colunas = 1}};
    TMaskEdit EdtCep{this, "CEP", "99999-999", "CEP_FUN", {.vazioNulo = false}};
    TMaskEdit EdtCPF{this, "CPF", "999.999.999-99", "CPF_FUN", {.vazioNulo = false}};
    TEdit EdtDoc{this, "Documento", "DOC_FUN"};
    TTelefone EdtTel{this, "Telefone", "(27)", "TEL_FUN", {.vazioNulo = false}};
    TTelefone EdtCel{this, "Celular", "", "CEL_FUN", {.vazioNulo = false, .colunas = 2}};
    TEdit EdtObs{this, "Contato", "OBS", {.colunas = 4}};

    TFrmCadFunc() {
        EdtCPF.confere([this] { return EdtCPF.vazio() || cpfValido(EdtCPF.texto()) ? "" : "CPF Inválido"; });
    }

    // Typed before the mask's area code, the first digit of 2123-4567 would be taken for a part of it.
    bool tecla(QKeyEvent& evento) override {
        constexpr int inicioDoNumero = 4;
        if (!EdtTel.temFoco() || evento.text().isEmpty() || !evento.text().at(0).isDigit()) return false;
        Edicao& telefone = EdtTel.edicao();
        if (telefone.hasSelectedText()) telefone.del();
        if (telefone.cursorPosition() < inicioDoNumero) telefone.setCursorPosition(inicioDoNumero);
        return false;
    }
};

static Tela telas[] = {Tela::de<TFrmCadFunc>(),
    {"TFrmConsFunc", {"Consulta de Funcionário", "FUNCIONARIO", "COD_FUN", "NOME_FUN",
                         {.naoCadastrado = "Funcionário não cadastrado",
                             .cadastro = "TFrmCadFunc",
                             .colunas = {{"CÓD.", "COD_FUN"}, {"NOME", "NOME_FUN"}, {"TELEFONE", "TEL_FUN"}, {"CELULAR", "CEL_FUN"},
                                 {"DATA ADM", "DATA_ADM_FUN"}, {"DATA DEM", "DATA_DEM_FUN"}}}}}};
