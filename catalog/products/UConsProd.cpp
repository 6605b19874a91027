#include "core/forms/ficha.h"
#include "core/routines/rotinas_de_busca.h"
#include "core/session/direitos.h"
#include "platform/base/texto.h"
#include "tipos_de_produto.h"

namespace {

QString sAuxString;  // the last search of this run, whichever screen asked

// Outer joins keep PRODUTO the first table of the plan: the first rows then come from the index of the names, with no sort of all.
constexpr char produtos[] =
    "SELECT P.*, L.NOME_LAB, S.NOME_SEC, B.NOME_SET, I.NOME_GRP, I.ALIQUOTA_GRP, I.TIPO_GRP, G.DESCRICAO, SG.DESCRICAO DESCRICAO1, "
    "UE.DESCRICAO UND_ENTRADA, US.DESCRICAO UND_SAIDA, SE.DESCRICAO SETOR_ESTOQUE, "
    "TRIM(IIF(P.ISENTO_PIS_COFINS_PRO = 'S', 'ISENTO', 'NORMAL')) CALC_PIS_COFINS, "
    "(SELECT CAST(COALESCE(SUM(E.ESTOQUE), 0) AS NUMERIC(18,3)) "
    "FROM ESTOQUE E WHERE E.COD_PRO = P.COD_PRODUTO_ESTOQUE AND E.COD_EMP = :CODEMP) ESTOQUE, "
    "(SELECT CAST(SUM(C.QUANT) AS NUMERIC(18,3)) "
    "FROM ESTOQUE_CONSIGNADO C WHERE C.COD_PRO = P.COD_PRO AND C.COD_EMP = :CODEMP) ESTOQUE_CONSIGNADO "
    "FROM PRODUTO P LEFT JOIN LABORATORIO L ON L.COD_LAB = P.COD_LAB LEFT JOIN SECAO S ON S.COD_SEC = P.COD_SEC "
    "LEFT JOIN SETOR_BALANCA B ON B.COD_SET = P.COD_SETOR LEFT JOIN GRUPO_ICMS I ON I.COD_GRP = P.ICMS_CF_EST "
    "LEFT JOIN SECAO_GRUPO G ON G.COD_SEC = P.COD_SEC AND G.COD_GRUPO = P.COD_GRUPO "
    "LEFT JOIN SECAO_GRUPO_SUBGRUPO SG ON SG.COD_SEC = P.COD_SEC AND SG.COD_GRUPO = P.COD_GRUPO AND SG.COD_SUBGRUPO = P.SUB_GRUPO "
    "LEFT JOIN UNIDADE_MEDIDA UE ON UE.CODIGO = P.CODIGO_UNIDADE_ENTRADA LEFT JOIN UNIDADE_MEDIDA US ON US.CODIGO = P.CODIGO_UNIDADE_SAIDA "
    "LEFT JOIN SETORES_ESTOQUE SE ON SE.CODIGO = P.CODIGO_SETOR_ESTOQUE";

const QString pelaBarra = QString("P.COD_PRO = ") + produtoDaBarra, comCuringas = "P.CODIGO_BARRA_PRO LIKE :T";

// The shortest printed barcode has eight digits.
QString porCodigoDeBarras(const QString& digitado) { return digitado.size() < 8 && digitado == soDigitos(digitado) ? "" : pelaBarra; }

}  // namespace

// With "MEN" among its values it shows that text in red: what the caller is looking for.
struct TFrmConsProd : TFrmConsNovo {
    TComboBox ComboClassif{this, "Classificação do Produto", "", {{"[00] TODOS", 0}}, {.colunas = 3}};
    TFiltro RdgAtivo{this, "Situação", {{"Ativos", "P.ATIVO_PRO = 'S'"}, {"Desativados", "P.ATIVO_PRO = 'N'"}, {"Todos"}}};
    TRotulo Men{this};
    TLegenda legenda{this, {{.texto = "Desativado", .letra = vermelho}}};
    TBotao BtnPromocao{this, "Promoção", "", "TFrmAuxPromocao", [this] { return selecionados(); }};
    TBotao BtnConsignado{this, "Estoque consignado", "", "TfrmEstoqueConsignado", [this] {
                             return Linha{{"COD_PRODUTO", DBGrid.atual()["COD_PRO"]}, {"COD_EMP", sessao().iEmp}};
                         }};

    TFrmConsProd() { DBGrid.variasLinhas(); }

    void abre(const Linha& valores) override {
        TFrmConsNovo::abre(Linha{{"T", sAuxString}}.junta(valores));
        if (ComboCons.indice() == 0 && EdtCons.texto() != soDigitos(EdtCons.texto())) EdtCons.limpa();  // a name is no code
        DBGrid.ocultaColuna("ESTOQUE", !parametrosDaEmpresa()["MOSTRAR_ESTOQUE_VENDA"].sim());
        BtnPromocao.mostra(Acesso("C031", 'I'));
        Men.escreve(valores.ou("MEN").texto(), vermelho);
        Men.mostra(valores.tem("MEN"));
        acao([this] { comErro("Erro ao buscar a classificação do produto", [this] { BuscaClassificacao(); }); });
    }

    void BuscaClassificacao() {
        TComboBox::Itens tipos = tiposDeProduto();
        tipos.insert(tipos.begin(), {"[00] TODOS", 0});
        ComboClassif.itens(tipos);
        ComboClassif.lembra("ComboClassif");
        ComboClassif.aoMudar([this] {
            if (!EdtCod.visivel() || !EdtCod.vazio()) pedeBusca();
        });
    }

    void condicoes(QStringList& onde, Linha& valores) override {
        if (EdtCons.visivel()) sAuxString = EdtCons.texto().trimmed();
        if (!sAuxString.contains('%') && !sAuxString.contains('_')) std::ranges::replace(onde, comCuringas, pelaBarra);
        if (ComboClassif.indice() <= 0) return;
        onde << "P.CODIGO_TIPO = :TIPO";
        valores.poe("TIPO", ComboClassif);
    }

    // The classification is remembered, so it may be another day's.
    void nadaAchado() override {
        if (ComboClassif.indice() > 0) DBGrid.esvazia("Nenhum registro encontrado em " + ComboClassif.currentText());
    }

    void acerta() override { BtnConsignado.libera(!DBGrid.atual()["ESTOQUE_CONSIGNADO"].nulo()); }

    QColor cor(const Linha& produto) const override { return produto["ATIVO_PRO"] == "N" ? vermelho : tinta; }

    // The first selected row, with the codes of all of them, separated by commas, in "PRODUTOS".
    Linha selecionados() const {
        const auto linhas = DBGrid.selecionadas();
        exige(!linhas.empty(), "Nenhum produto selecionado");
        QStringList codigos;
        for (const Linha& linha : linhas) codigos << linha["COD_PRO"].texto();
        return inteira(linhas.front()).poe("PRODUTOS", codigos.join(','));
    }
};

static Tela tela = Tela::de<TFrmConsProd>({"Consulta de Produto", "PRODUTO", "P.COD_PRO", "P.NOME_PRO",
    {.naoCadastrado = "Produto não Cadastrado",
        .cadastro = "TFrmCadProduto",
        .colunas = {{"CÓD.", "COD_PRO"}, {"COD.BARRA", "CODIGO_BARRA_PRO"}, {"ESTOQUE", "ESTOQUE"}, {"ESTOQUE CON.", "ESTOQUE_CONSIGNADO"},
            {"DESCRIÇÃO", "NOME_PRO"}, {"TAMANHO", "TAMANHO"}, {"COR", "COR"}, {"VALOR", "VALOR_PRO"}, {"PROMOÇÃO", "PROMOCAO_PRO"},
            {"VALOR A PRAZO", "PRECO_PRAZO_PRO"}, {"PREÇO OFF", "PRECO_PROGRAMADO"}, {"PRAZO OFF", "PRECO_PROGRAMADO_PRAZO"},
            {"DATA VALIDADE", "DATA_VALIDADE"}, {"GRUPO ICMS", "NOME_GRP"}, {"PIS/COFINS", "CALC_PIS_COFINS"}, {"SEÇÃO", "NOME_SEC"},
            {"GRUPO", "DESCRICAO"}, {"SUB-GRUPO", "DESCRICAO1"}, {"REFERÊNCIA", "REFERENCIA_PRO"}, {"LOCALIZAÇÃO", "LOCALIZACAO_PRO"}},
        .sql = produtos,
        .modos = {{.nome = "CÓDIGO", .condicao = "P.COD_PRO = :T", .ordem = "P.COD_PRO", .rotulo = "Código"},
            {.nome = "NOME", .condicao = "P.NOME_PRO LIKE :T || '%'", .ordem = "P.NOME_PRO", .rotulo = "Nome", .mantemTexto = true},
            {.nome = "REFERÊNCIA", .condicao = "P.REFERENCIA_PRO LIKE :T", .rotulo = "Referência", .exato = true},
            {.nome = "COD.BARRA",
                .condicao = comCuringas,
                .rotulo = "Código de Barra",
                .exato = true,
                .formata = [](const QString& barra) { return barra.trimmed(); }},
            {"FABRICANTE", "P.COD_LAB = :T", "P.NOME_PRO", "TFrmConsLab", "Digite o código do fabricante", "Fabricante"},
            {"SEÇÃO", "P.COD_SEC = :T", "P.NOME_PRO", "TFrmConsSecao", "Digite o código da seção", "Seção"},
            {.nome = "PALAVRA CHAVE",
                .condicao = "P.NOME_PRO LIKE '%' || :T || '%'",
                .ordem = "P.NOME_PRO",
                .rotulo = "Palavra Chave",
                .mantemTexto = true}},
        .condicao = porCodigoDeBarras,
        .ocultas = {"ATIVO_PRO"}}});
