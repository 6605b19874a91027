/*
 * Edits a till of the shop (table CAIXA) on several pages, and declares the lookup window that
 * finds one. Groups shared with other till editors fill the first pages, told through
 * EditorDoCaixa::Retaguarda which editor holds them. Two pages hold detail tables keyed by the
 * till: the indices a fiscal printer gives to the tax groups, and those it gives to the forms of
 * payment. Their rows belong to a stored till, so the till is saved first and the indices are
 * added after it.
 */
#include "core/common/cash-register/campos_do_caixa.h"
#include "core/forms/ficha.h"

namespace {

// Legend shown under the tax indices, for whoever types the R03 code by hand; the line breaks are
// part of the layout.
constexpr char totalizadoresParciais[] =
    "Tabela Código dos Totalizadores Parciais [R03]\n"
    "xxTnnnn - Trib.ICMS;   xxSnnnn - Trib.ISSQN;   Fn - Sub.Trib.ICMS;   In - Isento ICMS;   Nn - Não Incid. ICMS\n"
    "FSn - Sub.Tributária - ISSQN;   ISn - Isento - ISSQN;   NSn - Não Incidência - ISSQN;   OPNF - Operações Não Fiscais\n"
    "DT - Desconto - ICMS;   DS - Desconto - ISSQN;   AT - Acrésc.ICMS;   AS - Acrésc.ISSQN\n"
    "Can-T - Cancel.ICMS;   Can-S - Cancel.ISSQN";

}  // namespace

struct TFrmCadCaixa : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Caixa", "CAIXA", "C016",
        {.erro = "Erro ao Gravar o Caixa", .erroExcluir = "Erro ao Excluir o Caixa", .colunas = 12}};

    Pagina Caixa{this, "Caixa"};
    // The user types this key, it is not numbered by the program, so an empty one has its own
    // message.
    TAlignEdit EdtCodCaixa{&Caixa, "Código", "COD_CAI", {.falta = "Erro ao Gravar o Caixa\nDigite o código.", .chaveDigitada = true}};
    TEdit EdtNome{&Caixa, "Descrição", "DESC_CAI"};
    EmissaoDoCaixa emissao{&Caixa};
    CupomDoCaixa cupom{&Caixa, EditorDoCaixa::Retaguarda};
    DispositivosDoCaixa dispositivos{&Caixa, EditorDoCaixa::Retaguarda};

    Pagina Servicos{this, "ECF, TEF e Comunicador"};
    ImpressoraDoCaixa impressora{&Servicos, EditorDoCaixa::Retaguarda};
    TefDoCaixa tef{&Servicos};
    ComunicadorDoCaixa comunicador{&Servicos};

    Pagina Mensagem{this, "Mensagem ECF"};
    MensagemDoCaixa mensagem{&Mensagem};

    Pagina Gerencial{this, "Índice Rel.Gerencial"};
    RelatoriosDoCaixa relatorios{&Gerencial};

    Pagina PaginaDeAliquotas{this, "Índices Alíquota ECF"};
    // The join only brings the name of the tax group for the grid. Rows are added or deleted but
    // not edited, so a wrong index is deleted and typed again.
    Detalhe Aliquotas{&PaginaDeAliquotas, "", "INDICE_ECF",
        {.colunas = {{"GRP", "COD_GRP"}, {"DESCRIÇÃO", "NOME_GRP"}, {"INDICE ECF", "INDICE_ECF"}, {"INDICE R03", "INDICE_R03"}},
            .sql = "SELECT I.*, G.NOME_GRP FROM INDICE_ECF I JOIN GRUPO_ICMS G ON G.COD_GRP = I.COD_GRP",
            .erro = "Erro ao gravar",
            .erroExcluir = "Erro ao excluir",
            .edita = false}};
    TCodigo EdtCodGrp{&Aliquotas, "Grupo ICMS", "COD_GRP", "TFrmConsGRP",
        {.falta = "Digite o Grupo", .colunas = 5, .naoCadastrado = "Grupo não Cadastrado"}};
    TTextoAparado EdtIndiceECF{&Aliquotas, "Índice ECF", "INDICE_ECF", {.falta = "Digite o Índice ECF"}};
    // Kept in the case it was typed, as codes like FSn and Can-T mix capitals and small letters.
    TTextoAparado EdtIndiceR03{&Aliquotas, "Índice R03", "INDICE_R03", {.falta = "Digite o Índice R03", .letras = Op::ComoDigitado}};
    TRotulo Totalizadores{&PaginaDeAliquotas, totalizadoresParciais};

    Pagina PaginaDeFormas{this, "Índice Formas Pagamentos"};
    // This table calls the till COD_CAIXA where CAIXA has COD_CAI, so the link is spelled out;
    // without it the rows would not be tied to their till.
    Detalhe Formas{&PaginaDeFormas, "", "INDICE_FORMA_PAGAMENTO",
        {.colunas = {{"CÓDIGO", "COD_FORMA"}, {"DESCRIÇÃO", "DESCRICAO"}, {"ÍNDICE", "INDICE"}, {"DESCRIÇÃO NO ECF", "DESCRICAO_ECF"}},
            .sql = "SELECT I.*, F.DESCRICAO FROM INDICE_FORMA_PAGAMENTO I JOIN FORMAS_PAGAMENTO F ON F.CODIGO = I.COD_FORMA",
            .erro = "Erro ao gravar",
            .erroExcluir = "Erro ao excluir",
            .edita = false,
            .ligacao = {{"COD_EMP", "COD_EMP"}, {"COD_CAIXA", "COD_CAI"}}}};
    TCodigo EdtCodForma{&Formas, "Forma de Pagamento", "COD_FORMA", "TFrmConsFormasPagamento",
        {.falta = "Digite a Forma de Pagamento", .colunas = 4, .naoCadastrado = "Forma de Pagamento não Cadastrada"}};
    TTextoAparado EdtIndiceForma{&Formas, "Índice", "INDICE", {.falta = "Digite o Índice da Forma no ECF"}};
    TTextoAparado EdtDescECF{
        &Formas, "Descrição no ECF", "DESCRICAO_ECF", {.falta = "Digite a Descrição no ECF", .letras = Op::ComoDigitado}};

    TFrmCadCaixa() {
        // An empty text accepts the group, any other text refuses it and is the message. A group
        // whose ECF is not yes cannot have an index here.
        EdtCodGrp.aceita([](const Linha& grupo) { return grupo["ECF"].sim() ? "" : "Grupo não usado em ECF"; });
    }
    void abre(const Linha& valores) override {
        TFrmCadastroNovo::abre(valores);
        if (modo == G) BtnAlterar.focaliza();  // or the first list would take the keyboard, and bring its page to the front
    }
    // Passes the form's refresh on to the two groups whose fields depend on one another.
    void acerta() override {
        dispositivos.acerta();
        tef.acerta();
    }
    // Once the till is stored its detail pages can be filled, so the first of them is brought
    // forward.
    void gravado() override { Gerencial.revela(); }
    // No is the default answer, so a hasty Enter deletes nothing.
    bool confirmaExclusao() override { return pergunta("Confirma a Exclusão do Caixa?", "Exclusão de Caixa", Resposta::Nao); }
};

static Tela telas[] = {Tela::de<TFrmCadCaixa>(),
    {"TFrmConsCaixa",
        {"Consulta de Caixa", "CAIXA", "COD_CAI", "DESC_CAI", {.naoCadastrado = "Caixa não Cadastrado", .cadastro = "TFrmCadCaixa"}}}};
