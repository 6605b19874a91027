/*
 * Turns a table of plain registry listings into one report screen per row, and adds a separate
 * screen for customers marked inactive. telasDasListas() walks the table and registers a Tela for
 * each row, whose factory builds a TFrmRelCadastro bound to that row. When the report is wanted,
 * lista() joins the row's SELECT with the order chosen on the form. Forms and factories hold
 * references into the table, so it must be constructed before the registration runs and must
 * outlive them both.
 */
#include "core/reports/relatorio.h"

namespace {

// porCodigo and porNome are pasted after ORDER BY, so each may be a list of columns, and sql must
// end where an ORDER BY can follow.
struct ListaDeCadastro {
    QString classe, janela, titulo, sql, porCodigo, porNome;
    std::vector<ListaImpressa::Coluna> colunas;
    // Empty by default, so that a row without group headings can stop at its columns.
    std::vector<ListaImpressa::Grupo> grupos = {};
};

// The second text of a column has to match a name the row's query returns, aliases included. In
// the Seção row the outer joins keep a section without groups, and a group without subgroups, as a
// row with nulls; that is why its second heading depends on COD_GRUPO. Both orders of that row
// include the codes as well as the names, so two sections of the same name do not mix their rows.
const ListaDeCadastro listas[] = {{"TFrmRelEmp", "Empresa", "Empresa", "SELECT COD_EMP, RAZAO_EMP FROM EMPRESA", "COD_EMP", "RAZAO_EMP",
                                      {{"Cód.", "COD_EMP"}, {"Razão Social", "RAZAO_EMP"}}},
    {"TFrmRelFor", "Fornecedor", "Fornecedor", "SELECT COD_FOR, RAZAO_FOR, TEL_FOR, FAX_FOR, CONTATO_FOR FROM FORNECEDOR", "COD_FOR",
        "RAZAO_FOR",
        {{"Cód.", "COD_FOR"}, {"Razão Social", "RAZAO_FOR"}, {"Telefone", "TEL_FOR"}, {"Fax", "FAX_FOR"}, {"Contato", "CONTATO_FOR"}}},
    {"TFrmRelConvenio", "Convênio", "Convênio", "SELECT * FROM CONVENIO", "COD_CON", "NOME_CON",
        {{"Cód.", "COD_CON"}, {"Razão Social", "NOME_CON"}, {"Telefone", "TEL_CON"}, {"Contato", "RESPONSAVEL_CON"}}},
    {"TFrmRelLab", "Fabricante", "Fabricante", "SELECT * FROM LABORATORIO", "COD_LAB", "NOME_LAB",
        {{"Cód.", "COD_LAB"}, {"Nome", "NOME_LAB"}}},
    {"TFrmRelGrupoICMS", "Grupo de ICMS", "Grupo de ICMS", "SELECT * FROM GRUPO_ICMS", "COD_GRP", "NOME_GRP",
        {{"Cód.", "COD_GRP"}, {"Descrição", "NOME_GRP"}, {"Alíquota", "ALIQUOTA_GRP", percentual}}},
    {"TFrmRelSecao", "Seção", "Seção",
        "SELECT S.COD_SEC, S.NOME_SEC, G.COD_GRUPO, G.DESCRICAO NOME_GRUPO, U.COD_SUBGRUPO, U.DESCRICAO NOME_SUBGRUPO FROM SECAO S "
        "LEFT JOIN SECAO_GRUPO G ON G.COD_SEC = S.COD_SEC "
        "LEFT JOIN SECAO_GRUPO_SUBGRUPO U ON U.COD_SEC = G.COD_SEC AND U.COD_GRUPO = G.COD_GRUPO",
        "S.COD_SEC, G.COD_GRUPO, U.COD_SUBGRUPO", "S.NOME_SEC, S.COD_SEC, G.DESCRICAO, G.COD_GRUPO, U.DESCRICAO",
        {{"SubGrupo", "COD_SUBGRUPO"}, {"Descrição", "NOME_SUBGRUPO"}},
        {{"COD_SEC", "Seção: [COD_SEC] - [NOME_SEC]"},
            {"COD_GRUPO", "[se(COD_GRUPO; 'Grupo: ' + formata(COD_GRUPO; '0') + ' - ' + NOME_GRUPO)]"}}},
    {"TFrmRelClaCliente", "Classificação de Cliente", "Classificação de Cliente", "SELECT * FROM CLASSIF_CLIENTE", "COD_CLA", "NOME_CLA",
        {{"Cód.", "COD_CLA"}, {"Nome", "NOME_CLA"}}},
    {"TFrmRelBanco", "Bancos", "Banco", "SELECT * FROM BANCO", "COD_BAN", "NOME_BAN", {{"Cód.", "COD_BAN"}, {"Descrição", "NOME_BAN"}}},
    {"TFrmRelContasCorrente", "Contas Corrente", "Contas Corrente", "SELECT * FROM CONTAS_CORRENTE", "COD_CONTA", "NOME_CONTA",
        {{"Cód.", "COD_CONTA"}, {"Descrição", "NOME_CONTA"}}},
    {"TFrmRelMotivo", "Motivo de Acerto", "Motivo de Acerto", "SELECT * FROM MOTIVO_ACERTO", "COD_MOT", "NOME_MOT",
        {{"Cód.", "COD_MOT"}, {"Descrição", "NOME_MOT"}, {"Entrada/Saída", "ENTSAI_MOT"}}},
    {"TFrmRelFuncionario", "Funcionário", "Funcionário",
        "SELECT COD_FUN, NOME_FUN, DATA_ADM_FUN, DATA_DEM_FUN, IIF(TEL_FUN = '(27)    -', '', TEL_FUN) TEL_FUN, "
        "IIF(CEL_FUN = '    -', '', CEL_FUN) CEL_FUN FROM FUNCIONARIO",  // the masks of older rows without telephone
        "COD_FUN", "NOME_FUN",
        {{"Cód.", "COD_FUN"}, {"Descrição", "NOME_FUN"}, {"Adm.", "DATA_ADM_FUN"}, {"Dem.", "DATA_DEM_FUN"}, {"Telefone", "TEL_FUN"},
            {"Celular", "CEL_FUN"}}},
    {"TFrmRelTipoVenda", "Tipo de Venda", "Tipo de Venda", "SELECT * FROM TIPO_VENDA", "COD_TPV", "NOME_TPV",
        {{"Cód.", "COD_TPV"}, {"Descrição", "NOME_TPV"}}},
    {"TFrmRelClienteGeral", "Cliente - Geral", "Cliente - Geral",
        "SELECT C.COD_CLI, C.NOME_CLI, C.NASCIMENTO_CLI, C.TELRES_CLI, V.NOME_CON FROM CLIENTE C JOIN CONVENIO V ON V.COD_CON = C.COD_CON",
        "C.COD_CLI", "C.NOME_CLI",
        {{"Cód.", "COD_CLI"}, {"Descrição", "NOME_CLI"}, {"Convênio", "NOME_CON"}, {"Telefone", "TELRES_CLI"},
            {"Nascimento", "NASCIMENTO_CLI"}}}};

struct TFrmRelCadastro : TFrmRelatorio {
    // Must stay the first member: members are initialised in order of declaration, and janela and
    // Rdg read it in their initialisers.
    const ListaDeCadastro& de;
    Janela janela{this, "Relatório de " + de.janela, 4};
    // The second text of each choice is what lista() puts after ORDER BY.
    TRadioGroup Rdg{this, "Ordem de Impressão", "", {{"Código", de.porCodigo}, {"Nome", de.porNome}}};

    // In de(de) the outer name is the member and the inner one the parameter. The row is not
    // copied, so a temporary must not be passed here.
    explicit TFrmRelCadastro(const ListaDeCadastro& de) : de(de) {}

    // For the Bancos row with Código chosen, the query becomes SELECT * FROM BANCO ORDER BY
    // COD_BAN and the title Relatório de Banco.
    ListaImpressa lista() const override {
        return {.titulo = "Relatório de " + de.titulo,
            .papel = ListaImpressa::A4,
            .sql = de.sql + " ORDER BY " + Rdg.texto(),
            .grupos = de.grupos,
            .colunas = de.colunas};
    }
};

std::vector<Tela> telasDasListas() {
    std::vector<Tela> telas;
    // The capture refers to the array element itself, so it stays valid after the loop. Looping by
    // value would leave each factory with a reference to a dead copy.
    for (const ListaDeCadastro& lista : listas) telas.emplace_back(lista.classe, [&lista] { return new TFrmRelCadastro(lista); });
    return telas;
}

// Objects in one file are initialised in the order they are defined, so this line has to stay
// below listas.
const std::vector<Tela> telasDeCadastros = telasDasListas();

}  // namespace

// Lists the customers with ATIVO_CLI = 'N', alone or with their unpaid instalments below each one.
struct TFrmRelClienteNeg : TFrmRelatorio {
    Janela janela{this, "Relatório de Clientes Negativados", 4};
    // lista() tests the position, 0 being Resumido, and also prints the caption in the title, so
    // reordering the choices changes what they do.
    TRadioGroup RDG{this, "Tipo", "", {{"Resumido"}, {"Detalhado"}}};

    ListaImpressa lista() const override {
        ListaImpressa lista{.titulo = "Relatório de Clientes Negativados - " + RDG.currentText(),
            .sql = "SELECT COD_CLI, NOME_CLI, NASCIMENTO_CLI, CNPJ_CLI, TELRES_CLI FROM CLIENTE WHERE ATIVO_CLI = 'N' ORDER BY 2, 1",
            .colunas = {{"Cód.", "COD_CLI"}, {"Descrição", "NOME_CLI"}, {"Telefone", "TELRES_CLI"}, {"Nascimento", "NASCIMENTO_CLI"},
                {"CPF/CNPJ", "CNPJ_CLI"}}};
        // The summary is the master listing with no detail set.
        if (RDG.indice() == 0) return lista;
        // chave ties these rows to the customer above, so COD_CLI must be selected though no
        // column prints it. The ATIVO_CLI test is repeated because this query stands by itself and
        // takes no customer parameter. The left joins keep an instalment that has no sale or no
        // seller, and a customer with no open instalment still comes from the master query.
        lista.detalhes = {{.sql = "SELECT R.COD_CLI, R.SEQUENCIA_CTR, R.COD_CTR, R.COD_VENDA, R.DATA_CTR, R.VENCTO_CTR, R.VALOR_CTR, "
                                  "R.COD_EMP, D.NOME_VEND FROM CLIENTE C JOIN PARCELAS_A_RECEBER R ON R.COD_CLI = C.COD_CLI "
                                  "LEFT JOIN VENDAS V ON V.COD_VEN = R.COD_VENDA LEFT JOIN VENDEDOR D ON D.COD_VEND = V.COD_VEND "
                                  "WHERE C.ATIVO_CLI = 'N' AND R.DTPAGTO_CTR IS NULL ORDER BY R.VENCTO_CTR, R.COD_CTR",
            .chave = "COD_CLI",
            .colunas = {{"Seq.", "SEQUENCIA_CTR"}, {"Cód.", "COD_CTR"}, {"Venda", "COD_VENDA"}, {"Emissão", "DATA_CTR"},
                {"Vencto.", "VENCTO_CTR"}, {"Valor", "VALOR_CTR", dinheiro}, {"Vendedor", "NOME_VEND"}, {"Emp.", "COD_EMP"}}}};
        return lista;
    }
};

// static keeps the name inside this file; the other report files define a telas too, and the names
// would clash when linked.
static Tela telas[] = {Tela::de<TFrmRelClienteNeg>()};
