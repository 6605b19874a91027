#include "catalog/products/duvidas_do_preco.h"
#include "catalog/products/preco_a_prazo.h"
#include "catalog/products/precos_do_produto.h"
#include "core/forms/reais.h"
#include "formacao_de_preco.h"
#include "quantia_do_produto.h"
#include "selecao_de_produtos.h"

namespace {

// One amount of the analysis.
struct TParcela : TCurrencyEdit {
    TParcela(Lugar* lugar, const QString& rotulo, Currency AnaliseDoPreco::*parcela, int colunas, const QString& grupo = {})
        : TCurrencyEdit(lugar, rotulo, "", {.casas = 4, .soLeitura = true, .colunas = colunas, .grupo = grupo}), parcela(parcela) {}
    Currency AnaliseDoPreco::*parcela;
};

}  // namespace

// Is given COD_PRO and NOME_PRO. For an item of a purchase also its unit CUSTO, its VALOR_ICMS and its QUANT; one that cost nothing, as a
// bonus, leaves the product's own figures.
struct TFrmFormacaoPreco : TFrmDialogo {
    Janela janela{this, "Formação de Preço de Venda", 12};
    TAlignEdit EdtCodPro{this, "Código", "", {.soLeitura = true}};
    TEdit EdtNomePro{this, "Produto", "", {.soLeitura = true, .colunas = 7}};
    TEdit LGrupo{this, "Grupo ICMS", "", {.soLeitura = true, .colunas = 3}};
    TEdit LPisCofins{this, "PIS/COFINS", "", {.soLeitura = true, .colunas = 1}};
    TReais LVenda{this, "Preço de Venda"};
    TReais LPromocao{this, "Preço Promoção"};
    TReais LProgramado{this, "Preço Programado"};
    TReais LMargem{this, "Margem de Lucro", 2, ",0.00%"};

    TCurrencyEdit EdtCusto{this, "Custo (R$)", "PRECO_CUSTO", {.grupo = "Preços", .novaLinha = true, .semNegativo = true}};
    TCurrencyEdit EdtMargemLucro{this, "M.Lucro(%)", "MARGEM_LUCRO_PRO"};
    TCurrencyEdit EdtSugestao{this, "Sugestão", "", {.soLeitura = true}};
    TCurrencyEdit EdtPrecoVenda{this, "Pr.Venda", "VALOR_PRO", {.semNegativo = true}};
    TCurrencyEdit EdtPromocao{this, "Promoção", "PROMOCAO_PRO", {.semNegativo = true}};
    TCurrencyEdit EdtPrazo{this, "A Prazo", "PRECO_PRAZO_PRO", {.semNegativo = true}};
    TCurrencyEdit EdtPrecoOFF{this, "OFF Venda", "PRECO_PROGRAMADO", {.semNegativo = true}};
    TCurrencyEdit EdtPrazoOFF{this, "OFF a Prazo", "PRECO_PROGRAMADO_PRAZO", {.semNegativo = true}};

    TRadioGroup RdgPreco{this, "Preço analisado", "", {{"Sugestão"}, {"Pr.Venda"}, {"Promoção"}, {"A Prazo"}, {"Preço OFF"}, {"Prazo OFF"}},
        {.colunas = 6, .grupo = "Impostos Federais e Estaduais"}};
    TParcela impostos[6]{{this, "ICMS:", &AnaliseDoPreco::creditoIcms, 1, "Créditos"}, {this, "PIS:", &AnaliseDoPreco::creditoPis, 1},
        {this, "COFINS:", &AnaliseDoPreco::creditoCofins, 1}, {this, "ICMS:", &AnaliseDoPreco::debitoIcms, 1, "Débitos"},
        {this, "PIS:", &AnaliseDoPreco::debitoPis, 1}, {this, "COFINS:", &AnaliseDoPreco::debitoCofins, 1}};
    TParcela resultado[8]{{this, "Receita Líquida (+)", &AnaliseDoPreco::receitaLiquida, 3, "Resultado"},
        {this, "Custo Líquido (-)", &AnaliseDoPreco::custoLiquido, 3}, {this, "Lucro Bruto", &AnaliseDoPreco::lucroBruto, 3},
        {this, "Desp.Operacionais (-)", &AnaliseDoPreco::despesas, 3},
        {this, "Lucro Antes Previsões", &AnaliseDoPreco::lucroAntesDasProvisoes, 3}, {this, "Contrib.Social (-)", &AnaliseDoPreco::csll, 3},
        {this, "Imposto de Renda (-)", &AnaliseDoPreco::ir, 3}, {this, "LUCRO LÍQUIDO R$", &AnaliseDoPreco::lucroLiquido, 3}};
    TFigura LucroLiquido{this, "LUCRO LIQUIDO(%)", TFigura::Escura};
    TBotao BtnCredito{this, "p/Alterar o Crédito de ICMS", "F4", [this] { alteraCredito(); }, {.soTecla = true}};

    PrecoAPrazo prazo{EdtPrecoVenda, EdtPrazo};
    AliquotasDaVenda aliquotas;
    Currency creditoIcms, custoProposto;
    bool carregado = false;

    TFrmFormacaoPreco() : TFrmDialogo("PRODUTO") {
        BtnOK.rotula("&Gravar");
        EdtPrecoVenda.aoSair([this] { prazo.acompanha(); });
        EdtMargemLucro.aoSair([this] { exige(EdtMargemLucro < 100, margemImpossivel, EdtMargemLucro); });
    }

    void abre(const Linha& dados) override {
        EdtCodPro = dados["COD_PRO"];
        EdtNomePro = dados["NOME_PRO"];
        acao([&] { comErro("Erro ao buscar os dados do produto", [&] { carrega(dados); }); });
        EdtMargemLucro.focaliza();
    }

    void carrega(const Linha& dados) {
        const Linha produto = leLinha(
            "SELECT P.*, G.ALIQUOTA_GRP, G.NOME_GRP FROM PRODUTO P JOIN GRUPO_ICMS G ON G.COD_GRP = P.ICMS_CF_EST WHERE P.COD_PRO = "
            ":COD_PRO",
            dados);
        if (produto.vazia()) throw Erro("O produto ou o seu grupo de ICMS não está cadastrado.");
        ficha.mostra(produto);
        prazo.recomeca();
        LVenda = EdtPrecoVenda.quantia();
        LPromocao = EdtPromocao.quantia();
        LProgramado = EdtPrecoOFF.quantia();
        LMargem = EdtMargemLucro.quantia();
        LGrupo = produto["NOME_GRP"];
        LPisCofins = produto["ISENTO_PIS_COFINS_PRO"].sim() ? "ISENTO" : "NORMAL";
        const bool daCompra = dados.ou("CUSTO").moeda() > 0;
        RdgPreco = daCompra ? "Sugestão" : "Pr.Venda";
        if (daCompra) EdtCusto = dados["CUSTO"];
        custoProposto = EdtCusto;
        creditoIcms = daCompra ? dados["VALOR_ICMS"].decimal() / dados["QUANT"].decimal() : produto["CREDITO_ICMS"].decimal();
        aliquotas = AliquotasDaVenda::doProduto(produto);
        carregado = true;
    }

    void acerta() override {
        BtnOK.libera(carregado);
        BtnCredito.libera(carregado);
        EdtSugestao = precoPelaMargemReal(EdtCusto, EdtMargemLucro);
        CalculaImpostos();
    }

    void CalculaImpostos() {
        const TCurrencyEdit* precos[] = {&EdtSugestao, &EdtPrecoVenda, &EdtPromocao, &EdtPrazo, &EdtPrecoOFF, &EdtPrazoOFF};
        const AnaliseDoPreco analise = analisaPreco(*precos[RdgPreco.indice()], EdtCusto, creditoIcms, aliquotas);
        for (TParcela* campo : membros<TParcela>()) campo->poe(analise.*campo->parcela);
        LucroLiquido = analise.percentual.arredonda(2);
    }

    void alteraCredito() {
        const Linha novo =
            TFrmQuantiaDoProduto("Crédito ICMS", "CREDITO_ICMS", "Gra&var", "&Cancelar").executa({{"CREDITO_ICMS", creditoIcms}});
        EdtMargemLucro.focaliza();
        if (novo.vazia() || !pergunta("Confirma a Atualização do Crédito de ICMS?", "Atenção")) return;
        comErro("Erro ao atualizar o produto", [&] { alteraProduto(EdtCodPro, novo); });
        creditoIcms = novo["CREDITO_ICMS"].moeda();
    }

    // The margin only suggests a price, though it is stored with it.
    QString precoQueFica() const {
        const Linha mudados = ficha.alterados();
        if (!mudados.tem("MARGEM_LUCRO_PRO") || mudados.tem("VALOR_PRO") || EdtSugestao == 0 || EdtSugestao == EdtPrecoVenda) return {};
        return QString("O preço de venda continua R$ %1, e a sugestão é R$ %2.\n")
            .arg(EdtPrecoVenda.quantia().formata(), EdtSugestao.quantia().formata());
    }

    void confirmaPrecos() {
        const AvisoDoCusto aviso = avisoDoCusto(ficha.valores(), ficha.alterados());
        const QString gravacao = precoQueFica() + "Confirma a Atualização do Produto?";
        if (aviso.texto.isEmpty()) return exige(pergunta(gravacao, "Atenção"));
        const bool custoDaCompra = aviso.coluna == EdtCusto.coluna() && EdtCusto == custoProposto;
        Campo& errado = custoDaCompra ? EdtPrecoVenda : (*this)[aviso.coluna];
        exige(pergunta(aviso.texto + '\n' + gravacao, "Atenção", Resposta::Nao), "", errado);
    }

    Linha confirma() override {
        exige(EdtPromocao <= EdtPrecoVenda, promocaoAcimaDoPreco, EdtPromocao);
        confirmaPrecos();
        comErro("Erro ao atualizar o produto", [this] { ficha.salva({}, {}); });
        return ficha.lida;
    }
};

static Tela tela = Tela::de<TFrmFormacaoPreco>().exemplo([] { return leLinha("SELECT * FROM PRODUTO WHERE COD_PRO = 10"); });
