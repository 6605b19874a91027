#include "core/common/credit/situacao_do_cliente.h"
#include "core/forms/telas.h"
#include "core/routines/rotinas_de_texto.h"

// Whether a blocked customer, or one without cheque credit, may be chosen is each caller's business.
struct TFrmConsCli : TFrmConsNovo {
    TFiltro RdgAtivo{this, "", {{"Ativos", "C.ATIVO_CLI = 'S'"}, {"Destivados", "C.ATIVO_CLI = 'N'"}, {"Todos"}}};
    TFiltro RdgTipo{
        this, "", {{"Promissória", "C.TIPO_CREDITO_CLI = 'PR'"}, {"Cheque", "C.TIPO_CREDITO_CLI = 'CH'"}, {"Todos"}}, {.inicial = "Todos"}};
    TLegenda legenda{this, {{.texto = "Clientes dependentes", .fundo = paleta::rosa}, {.texto = "Bloqueado", .letra = vermelho},
                               {.texto = "Desativado", .letra = verde}, {.texto = "Cheque", .letra = azul}}};

    QColor fundo(const Linha& cliente) const override { return cliente["COD_DEPENDENTE"].nulo() ? QColor() : paleta::rosa; }
    QColor cor(const Linha& cliente) const override {
        if (cliente["BLOQUEADO_CLI"].sim()) return vermelho;
        if (cliente["ATIVO_CLI"] == "N") return verde;
        return cliente["TIPO_CREDITO_CLI"] == "CH" ? azul : tinta;
    }
};

namespace {

// The outer joins let the list follow the index of names. "+ 0" keeps each row's subquery on the index of the customer,
// off those of the dates, which span all receivables.
constexpr char clientes[] =
    "SELECT C.*, O.NOME_CON, S.NOME_CLA, "
    "(SELECT MIN(R.VENCTO_CTR + 0) FROM PARCELAS_A_RECEBER R "
    "WHERE R.COD_CLI = C.COD_CLI AND R.DTPAGTO_CTR + 0 IS NULL AND R.LIQUIDO > 0) VENC, "
    "(SELECT P.DIAS_NEGATIVACAO FROM PARAMETROS P WHERE P.COD_EMP = :CODEMP) DIAS_NEGATIVACAO "
    "FROM CLIENTE C LEFT JOIN CONVENIO O ON O.COD_CON = C.COD_CON LEFT JOIN CLASSIF_CLIENTE S ON S.COD_CLA = C.COD_CLA";

QString situacao(const Linha& cliente) {
    return situacaoDoCliente(cliente["VENC"].data(), QDate::currentDate(), cliente["DIAS_NEGATIVACAO"].inteiro());
}

std::vector<Modo> modos() {
    const QString porNome = "C.NOME_CLI";
    return {{.nome = "CÓDIGO", .condicao = "C.COD_CLI = :T", .ordem = "C.COD_CLI", .rotulo = "Código"},
        {.nome = "NOME", .condicao = "C.NOME_CLI LIKE :T || '%'", .ordem = porNome, .rotulo = "Nome", .inicial = true},
        {.nome = "CONVÊNIO",
            .condicao = "C.COD_CON = :T",
            .ordem = porNome,
            .consulta = "TFrmConsConvenio",
            .rotulo = "Convênio",
            .exato = true},
        {.nome = "CLASSIFICAÇÃO",
            .condicao = "C.COD_CLA = :T",
            .ordem = porNome,
            .consulta = "TFrmConsClassifCliente",
            .rotulo = "Classificação",
            .exato = true},
        {"BLOQUEADOS", "C.BLOQUEADO_CLI = 'S'", porNome},
        {.nome = "PALAVRA CHAVE", .condicao = "C.NOME_CLI LIKE '%' || :T || '%'", .ordem = porNome, .rotulo = "Palavra Chave"},
        {.nome = "CIDADE", .condicao = "C.CIDRES_CLI LIKE :T || '%'", .ordem = porNome, .rotulo = "Cidade"},
        {.nome = "CNPJ/CPF", .condicao = "C.CNPJ_CLI = :T", .ordem = porNome, .exato = true, .formata = FormataDocumento}};
}

Tela tela = Tela::de<TFrmConsCli>({"Consulta de Cliente", "CLIENTE", "C.COD_CLI", "C.NOME_CLI",
    {.naoCadastrado = "Cliente não Cadastrado",
        .cadastro = "TFrmCadCli",
        .colunas = {{"CÓD.", "COD_CLI"}, {"TP", "TIPO_CREDITO_CLI"}, {.titulo = "SITUAÇÃO", .texto = situacao}, {"NOME", "NOME_CLI"},
            {"CIDADE", "CIDRES_CLI"}, {"TELEFONE", "TELRES_CLI"}, {"NASCIMENTO", "NASCIMENTO_CLI"}, {"CPF/CNPJ", "CNPJ_CLI"},
            {"CONVÊNIO", "NOME_CON"}, {"CLASSIFICAÇÃO", "NOME_CLA"}},
        .sql = clientes,
        .modos = modos(),
        .ocultas = {"COD_DEPENDENTE", "BLOQUEADO_CLI", "ATIVO_CLI"}}});

}  // namespace
