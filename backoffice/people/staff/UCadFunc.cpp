/*
 * Registers employees and lists them for other screens to choose from. The form declares its
 * fields against the columns of FUNCIONARIO and leaves reading and recording to its base.
 * Telephones pass through one function on their way to both the form and the grid, so a number
 * that is only a mask looks empty in either place.
 */
#include "core/common/address/campos_de_pessoa.h"
#include "core/forms/ficha.h"
#include "platform/base/digitos.h"

namespace {

// Of an employee without telephone, older rows keep the mask, with an area code in it.
QString semMascara(const Valor& telefone) {
    // The trimmed copy serves only for the comparison; a real number is returned just as it was
    // stored, spaces included.
    const QString texto = telefone.texto(), aparado = texto.trimmed();
    return aparado == "(27)    -" || aparado == "-" ? "" : texto;
}

// Cleans what is written into the field, not what is stored. Recording another field of an old row
// leaves its bare mask in the table as it was.
struct TTelefoneDoFuncionario : TEdit {
    using TEdit::TEdit;
    void escreve(const Valor& valor) override { TEdit::escreve(semMascara(valor)); }
};

// The column is still tied to its field; only the text shown is replaced. The lambda copies campo
// because it outlives this call.
ColunaDaGrade telefone(const QString& titulo, const QByteArray& campo) {
    return {.titulo = titulo, .campo = campo, .texto = [campo](const Linha& funcionario) { return semMascara(funcionario[campo]); }};
}

}  // namespace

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
    TTelefoneDoFuncionario EdtTel{this, "Telefone", "TEL_FUN", {.vazioNulo = false, .colunas = 2}};
    TTelefoneDoFuncionario EdtCel{this, "Celular", "CEL_FUN", {.vazioNulo = false, .colunas = 2}};
    TEdit EdtObs{this, "Contato", "OBS", {.colunas = 4}};

    TFrmCadFunc() {
        // The CPF may be left blank, but a filled one must have the right check digits:
        // 52998224725 passes and 52998224700 is refused.
        EdtCPF.confere([this] { return EdtCPF.vazio() || cpfValido(EdtCPF.texto()) ? "" : "CPF Inválido"; });
    }
};

// The query refers to the form by its name as text, so renaming the struct means changing that
// text too.
static Tela telas[] = {Tela::de<TFrmCadFunc>(),
    {"TFrmConsFunc", {"Consulta de Funcionário", "FUNCIONARIO", "COD_FUN", "NOME_FUN",
                         {.naoCadastrado = "Funcionário não cadastrado",
                             .cadastro = "TFrmCadFunc",
                             .colunas = {{"CÓD.", "COD_FUN"}, {"NOME", "NOME_FUN"}, telefone("TELEFONE", "TEL_FUN"),
                                 telefone("CELULAR", "CEL_FUN"), {"DATA ADM", "DATA_ADM_FUN"}, {"DATA DEM", "DATA_DEM_FUN"}}}}}};
