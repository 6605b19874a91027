/*
 * Defines windows as structs whose data members are the controls: a member gets its owner, caption
 * and database column in its initializer, so building the struct builds the window, in declaration
 * order. Hooks such as acerta and confere, and callbacks set in the constructors, add the
 * behaviour that data cannot express. The Tela objects after the windows list them under the names
 * by which code fields ask for a lookup, such as "TFrmConsSecao". Lookups without special
 * behaviour have no struct, just a title, a table and two columns. These objects are inline, so
 * several sources can include them and share one definition.
 */
#pragma once

// One window of each kind, as small as shows its pattern, on the real tables.

#include "core/forms/ficha.h"
#include "core/forms/filtros.h"

// The margin is a percentage of the cost, not of the price: cost 8 and price 10 give (10 - 8) / 8
// * 100 = 25. It divides by the cost, so callers must rule out zero first.
inline Currency margemBruta(Currency custo, Currency preco) { return (preco - custo) / custo * 100; }
// Inverse of margemBruta: cost 8 and margin 25 give 8 * 125 / 100 = 10.
inline Currency precoPelaMargem(Currency custo, Currency margem) { return custo * (100 + margem) / 100; }

// A record spread over two pages. Price and margin are two views of the same decision, so leaving
// either field recalculates the other from the cost.
struct TFrmCadProduto : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Produto", "PRODUTO", "C007", {.erro = "Erro ao Gravar o Produto", .colunas = 12}};

    Pagina Produto{this, "Produto"};
    TAlignEdit cod_pro{&Produto, "Código", "COD_PRO"};
    TEdit EdtCodBarra{&Produto, "Cód.Barras", "CODIGO_BARRA_PRO"};
    TEdit EdtNome{&Produto, "Produto", "NOME_PRO", {.obrigatorio = true}};
    TEdit EdtDescCupom{&Produto, "Desc. Cupom", "DESC_CUPOM", {.obrigatorio = true}};
    TCurrencyEdit EdtCusto{&Produto, "Custo Final", "PRECO_CUSTO", {.casas = 2}};
    TCurrencyEdit EdtMargem{&Produto, "Margem Bruta %", "PERC_MARGEM_BRUTA"};
    TCurrencyEdit EdtValor{&Produto, "Preço Varejo", "VALOR_PRO"};
    TCodigo Cod_sec{&Produto, "Seção", "COD_SEC", "TFrmConsSecao", {.obrigatorio = true, .inicial = 1, .grupo = "Seção / Grupo"}};
    // The pointer ties the group to the section field beside it, since SECAO_GRUPO holds groups of
    // sections. Renaming or removing Cod_sec breaks this tie at compile time, unlike the lookup
    // names, which are plain strings.
    TCodigo EdtCodGrupo{&Produto, "Grupo", "COD_GRUPO", "TFrmConsGrupo", {.dentro = {&Cod_sec}}};

    Pagina Fiscal{this, "Fiscal"};
    TCodigo EdtICMSCFEst{&Fiscal, "PF no Estado", "ICMS_CF_EST", "TFrmConsGRP", {.obrigatorio = true, .inicial = 1}};
    TCodigo EdtICMSCFFora{&Fiscal, "PF fora do Estado", "ICMS_CF_FORA", "TFrmConsGRP", {.obrigatorio = true, .inicial = 1}};
    TCodigo EdtICMSContEst{&Fiscal, "PJ no Estado", "ICMS_CONT_EST", "TFrmConsGRP", {.obrigatorio = true, .inicial = 1}};
    TCodigo EdtICMSContFora{&Fiscal, "PJ fora do Estado", "ICMS_CONT_FORA", "TFrmConsGRP", {.obrigatorio = true, .inicial = 1}};
    TCheckBox CheckPisCofins{&Fiscal, "Isento Pis/Cofins", "ISENTO_PIS_COFINS_PRO"};
    TCurrencyEdit EdtAliqPis{&Fiscal, "PIS", "ALIQUOTA_PIS"};

    TFrmCadProduto() {
        EdtCodBarra.confere([this] { return barraLivre(); });
        // Both handlers skip a cost that is not above zero: the margin would divide by it, and a
        // price worked out from it would wipe out what was typed. With cost 8, leaving the price
        // at 10 sets the margin to 25, and leaving the margin at 50 sets the price to 12.
        EdtValor.aoSair([this] {
            if (EdtCusto > 0) EdtMargem = margemBruta(EdtCusto, EdtValor);
        });
        EdtMargem.aoSair([this] {
            if (EdtCusto > 0) EdtValor = precoPelaMargem(EdtCusto, EdtMargem);
        });
    }
    void acerta() override { EdtAliqPis.libera(!CheckPisCofins); }
    // The question is asked only when the price is not above zero, because || stops at the first
    // true side. Answering no makes the condition false, and the price field is handed over as the
    // one concerned.
    void confere() override { exige(EdtValor > 0 || pergunta("Valor do produto esta zerado. Deseja continuar?"), "", EdtValor); }

    QString barraLivre() {
        Transacao t(*sessao().banco);
        // The product's own code is left out, or saving it again with its barcode unchanged would
        // collide with itself. If product 5 carries a barcode that product 9 already has, the row
        // of 9 is found and its code goes into the message.
        auto l = t.linha(
            "SELECT COD_PRO FROM PRODUTO WHERE CODIGO_BARRA_PRO = :B AND COD_PRO <> :P", {{"B", EdtCodBarra}, {"P", cod_pro.codigo()}});
        return l.vazia() ? "" : "Codigo de Barras cadastrado no Produto cod.: " + l["COD_PRO"].texto();
    }
};

// A window with a struct is registered through its type; the ICMS lookup is described by data
// alone. Its name must match the string in the four ICMS fields exactly, as the compiler does not
// compare them.
inline Tela doProduto[] = {Tela::de<TFrmCadProduto>(),
    {"TFrmConsGRP", {"Consulta de Grupo de ICMS", "GRUPO_ICMS", "COD_GRP", "NOME_GRP", {.naoCadastrado = "Grupo de ICMS não cadastrado"}}}};

struct TFrmConsProd : TFrmConsNovo {
    TFiltro RdgAtivo{this, "Situação", {{"Ativos", "P.ATIVO_PRO = 'S'"}, {"Desativados", "P.ATIVO_PRO = 'N'"}, {"Todos"}}};
    // The lambda runs at the click, so the promotion window gets the row that is current then, not
    // the one from when the button was built.
    TBotao BtnPromocao{this, "Promoção", "", "TFrmAuxPromocao", [this] { return DBGrid.atual(); }};
    QColor cor(const Linha& p) const override { return p["ATIVO_PRO"] == "N" ? vermelho : tinta; }
};

// The query joins three tables, so columns found in more than one, such as COD_SEC, need their
// alias. The joins are inner: a product whose section or ICMS group does not exist is not listed.
// The name mode matches beginnings, as the % is put after the typed text. The length of what is
// typed decides on the barcode condition: 7 characters give none, 8 give the search by barcode,
// whether they are digits or letters.
inline Tela daConsulta = Tela::de<TFrmConsProd>({"Consulta de Produto", "PRODUTO", "P.COD_PRO", "P.NOME_PRO",
    {.naoCadastrado = "Produto não Cadastrado",
        .cadastro = "TFrmCadProduto",
        .colunas = {{"CÓD.", "COD_PRO"}, {"COD.BARRA", "CODIGO_BARRA_PRO"}, {"DESCRIÇÃO", "NOME_PRO"}, {"VALOR", "VALOR_PRO"},
            {"SEÇÃO", "NOME_SEC"}},
        .sql = "SELECT P.*, S.NOME_SEC, G.TIPO_GRP FROM PRODUTO P JOIN SECAO S ON S.COD_SEC = P.COD_SEC "
               "JOIN GRUPO_ICMS G ON G.COD_GRP = P.ICMS_CF_EST",
        .modos = {{"CÓDIGO", "P.COD_PRO = :T", "P.COD_PRO"}, {"NOME", "P.NOME_PRO LIKE :T || '%'", "P.NOME_PRO"},
            {"SEÇÃO", "P.COD_SEC = :T", "P.NOME_PRO", "TFrmConsSecao"}},
        .condicao = [](const QString& digitado) { return digitado.size() < 8 ? "" : "P.CODIGO_BARRA_PRO = :T"; }}});

// A document with a header and a list of items. Motive and place belong to the header but are also
// copied into the items, which is why they can be chosen only while the document is being
// inserted.
struct TFrmExemploDeDocumento : TFrmCadastroNovo {
    Cadastro cadastro{this, "Acerto de Estoque", "ACERTO_ESTOQUE", "M012",
        {.erro = "Erro ao Gravar o Acerto", .erroExcluir = "Erro ao Excluir o Acerto", .confirma = "Confirma a Exclusão do Acerto?"}};
    TAlignEdit cod_ace{this, "Código", "COD_ACE"};
    // The initial date is evaluated for each window as it is built, not once for the program.
    TDateEdit EdtData{this, "Data", "DATA_ACE", {.inicial = QDate::currentDate()}};
    TCodigo EdtCodMot{this, "Motivo", "COD_MOT", "TFrmConsMotivo", {.falta = "Digite o Motivo do Acerto"}};
    TCodigo EdtCodLocal{this, "Local", "CODIGO_LOCAL_ESTOQUE", "TFrmConsLocaisEstoque", {.obrigatorio = true}};
    TEdit MemoOBS{this, "Observação", "OBSERVACAO", {.colunas = 6}};

    Detalhe Itens{this, "Itens do Acerto", "ITENS_ACERTO_ESTOQUE",
        {.colunas = {{"Ord.", "ORDEM"}, {"Cód.Prod.", "COD_PRO"}, {"Descrição do Produto", "NOME_PRO"}, {"Quant.", "QUANT"}},
            .sql = "SELECT I.*, P.NOME_PRO FROM ITENS_ACERTO_ESTOQUE I JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO",
            .erro = "Erro ao Gravar o Item",
            .confirma = "Confirma a Exclusão do Item?",
            .erroExcluir = "Erro ao Excluir o Item",
            .edita = false}};
    TCodigo EdtCodPro{&Itens, "Produto", "COD_PRO", "TFrmConsProd", {.falta = "Digite o código do produto"}};
    // It has no column, because what goes into QUANT is the quantity after conversion, which the
    // calculated columns supply.
    TCurrencyEdit EdtQuant{&Itens, "Quantidade", "", {.falta = "Digite a quantidade", .inicial = 1, .casas = 3}};
    TCheckBox CheckFator{&Itens, "Usar fator conversão"};

    TFrmExemploDeDocumento() {
        Itens.mantem({&CheckFator});
        // Supplies the item columns that are not stored as typed. With the factor ticked, 2 boxes
        // of a product whose QUANT_UNIDADE_ENTRADA is 12 are stored as 24; unticked, the factor is
        // 1 and 2 stays 2. EdtCodPro[...] reads further columns of the product found, so the query
        // of TFrmConsProd has to keep delivering them. Motive and place come from the header at
        // the moment of the call.
        Itens.calculadas([this]() -> Linha {
            Decimal fator = CheckFator ? EdtCodPro["QUANT_UNIDADE_ENTRADA"].decimal() : 1;
            return {{"QUANT", EdtQuant * fator}, {"VALOR_CUSTO", EdtCodPro["PRECO_CUSTO"]}, {"COD_MOT", EdtCodMot},
                {"CODIGO_LOCAL_ESTOQUE", EdtCodLocal}};
        });
    }
    void acerta() override {  // stored items point to both
        EdtCodMot.libera(ficha.insere);
        EdtCodLocal.libera(ficha.insere);
    }
};

// The key column of a lookup need not be named like the column of the field that uses it: CODIGO
// here is what EdtCodLocal stores in CODIGO_LOCAL_ESTOQUE.
inline Tela doAcerto[] = {Tela::de<TFrmExemploDeDocumento>(),
    {"TFrmConsMotivo",
        {"Consulta de Motivo de Acerto", "MOTIVO_ACERTO", "COD_MOT", "NOME_MOT", {.naoCadastrado = "Motivo de Acerto não Cadastrado"}}},
    {"TFrmConsLocaisEstoque",
        {"Consulta de Local", "LOCAIS_ESTOQUE", "CODIGO", "DESCRICAO", {.naoCadastrado = "Local de Estoque não Cadastrado"}}}};

// A dialog without a record of its own. The codes narrow step by step: the group within the
// section, the subgroup within both, so its field lists both pointers.
struct TFrmAlterarSecao : TFrmDialogo {
    Janela janela{this, "Alterar Seção/Setor Estoque"};
    TCodigo EdtCodSec{this, "Cod.Seção", "COD_SEC", "TFrmConsSecao", {.obrigatorio = true}};
    TCodigo EdtCodGrupo{this, "Cod.Grupo", "COD_GRUPO", "TFrmConsGrupo", {.dentro = {&EdtCodSec}}};
    TCodigo EdtCodSub{this, "SubGrupo", "SUB_GRUPO", "TFrmConsSubGrupo", {.dentro = {&EdtCodSec, &EdtCodGrupo}}};
    TCodigo EdtCodSetor{this, "Setor Estoque", "CODIGO_SETOR_ESTOQUE", "TFrmConsSetorEstoque", {.obrigatorio = true}};
};

inline Tela doDialogo[] = {
    Tela::de<TFrmAlterarSecao>(), {"TFrmConsSetorEstoque", {"Consulta de Setor", "SETORES_ESTOQUE", "CODIGO", "DESCRICAO"}}};

// List and form in one window; the fields sit on the Manutencao page that the base class provides.
// ORDER BY 2 counts the columns of SELECT *, so the sorting follows the column order of the MARCAS
// table.
struct TFrmCadMarcasEmLista : TfrmCadNovoNew {
    Cadastro cadastro{this, "Marcas", "MARCAS", "C028"};
    Listagem listagem{this, {{"Descrição", "DESCRICAO"}, {"Código", "CODIGO"}}, "SELECT * FROM MARCAS WHERE DESCRICAO LIKE :T ORDER BY 2"};
    TAlignEdit codigo{&Manutencao, "Código", "CODIGO"};
    TEdit EdtNome{&Manutencao, "Descrição", "DESCRICAO", {.obrigatorio = true}};
};

// A list edited in place: a change in a cell goes straight to the database, without a form or a
// save button. COD_PRO is the grid's key and also picks the row to update.
struct TFrmPrecos : TForm {
    Janela janela{this, "Preços", 9};
    Filtros filtros{this};
    TCodigo EdtCodSec{&filtros, "Seção", "", "TFrmConsSecao"};
    TDateEdit EdtData{&filtros, "Data"};
    TBotao BtnOK{&filtros, "OK", "", [this] { lista(); }};
    TDBGrid DBGrid{this,
        {{"Cód.", "COD_PRO"}, {"Descrição", "NOME_PRO"}, {.titulo = "Preço", .campo = "VALOR_PRO", .editavel = true},
            {.titulo = "Ativo", .campo = "ATIVO_PRO", .editavel = true, .marcavel = true}},
        {.varias = true, .chave = {"COD_PRO"}}};
    TFigura Total{this, "Selecionados", TFigura::Escura};
    TLegenda legenda{this, {{.texto = "Desativado", .letra = vermelho}}};
    TSair BtnSair{this};

    TFrmPrecos() {
        // The row arrives with the new value already in it. exige comes first, so a refused price
        // never reaches the database; it looks at the price whichever column was edited. Only the
        // edited column is written, which leaves alone what another station may have changed in
        // the rest of the product.
        DBGrid.aoEditar = [](const Linha& p, const QByteArray& coluna) {
            exige(p["VALOR_PRO"].moeda() > 0, "Preço zerado");
            escreve([&](Transacao& t) { t.altera("PRODUTO", {{coluna, p[coluna]}}, {{"COD_PRO", p["COD_PRO"]}}); });
        };
    }
    void lista() {
        // An empty section is null, which makes the first condition true for every product; with
        // section 3 the second one leaves just its products.
        DBGrid.carrega(leTabela("SELECT * FROM PRODUTO WHERE :S IS NULL OR COD_SEC = :S ORDER BY COD_PRO", {{"S", EdtCodSec}}));
    }
    // The list is filled on opening, before any filter is chosen; the values passed to the window
    // are not used.
    void abre(const Linha&) override { lista(); }
    void acerta() override { Total = DBGrid.selecionadas().size(); }
};

// Lookups shared by the windows above, among them the section, group and subgroup. One without a
// naoCadastrado text uses the general message for an unknown code.
inline Tela deApoio[] = {Tela::de<TFrmCadMarcasEmLista>(), Tela::de<TFrmPrecos>(),
    {"TFrmConsSecao", {"Consulta de Seção", "SECAO", "COD_SEC", "NOME_SEC", {.naoCadastrado = "Seção não Cadastrada"}}},
    {"TFrmConsGrupo", {"Consulta de Grupo", "SECAO_GRUPO", "COD_GRUPO", "DESCRICAO"}},
    {"TFrmConsSubGrupo", {"Consulta de SubGrupo", "SECAO_GRUPO_SUBGRUPO", "COD_SUBGRUPO", "DESCRICAO"}},
    {"TFrmConsLab", {"Consulta de Fabricante", "LABORATORIO", "COD_LAB", "NOME_LAB"}}};
