#include "catalog/products/precos_do_produto.h"
#include "core/forms/ficha.h"
#include "formacao_de_preco.h"

namespace {

// A price with its two margins: typing any of the three gives the others.
struct PrecoComMargens {
    const TCurrencyEdit& custo;
    TCurrencyEdit preco, marcacao, margemReal, lucro;

    PrecoComMargens(Lugar* lugar, const TCurrencyEdit& custo, const QString& rotulo, const QString& coluna, const QString& grupo = {})
        : custo(custo),
          preco(lugar, rotulo, coluna, {.colunas = 2, .grupo = grupo, .novaLinha = true, .semNegativo = true}),
          marcacao(lugar, "ML(%)"),
          margemReal(lugar, "ML Real(%)"),
          lucro(lugar, "Lucro R$", "", {.soLeitura = true, .colunas = 2}) {
        preco.aoSair([this] { mostraMargens(); });
        marcacao.aoSair([this] { adota(precoPelaMarcacao(this->custo, marcacao)); });
        margemReal.aoSair([this] {
            exige(margemReal < 100, margemImpossivel, margemReal);
            adota(precoPelaMargemReal(this->custo, margemReal));
        });
    }

    // A margin changes a price; it never starts a promotion or a schedule that the product does not have.
    void adota(Currency calculado) {
        if (preco > 0 && calculado > 0) preco = calculado;
        mostraMargens();
    }

    void mostraMargens() {
        const Margens margens = margensDoPreco(custo, preco);
        marcacao = margens.marcacao;
        margemReal = margens.margemReal;
        lucro = margens.lucro;
    }
};

// Who buys on credit does not pay less than who pays at once, and the same where he did before.
constexpr char prazoAcompanhaOPreco[] =
    "UPDATE PRODUTO SET PRECO_PRAZO_PRO = VALOR_PRO "
    "WHERE COD_PRO = :COD_PRO AND (PRECO_PRAZO_PRO < VALOR_PRO OR PRECO_PRAZO_PRO = :ANTES)";

}  // namespace

// Is given COD_PRO.
struct TFrmAltPreco : TFrmDialogo {
    Janela janela{this, "Altera Preço"};
    TEdit LProduto{this, "Produto", "", {.soLeitura = true, .colunas = 6}};
    TCurrencyEdit EdtCusto{this, "Preço de Custo", "PRECO_CUSTO", {.colunas = 2, .semNegativo = true}};
    PrecoComMargens precos[3]{{this, EdtCusto, "Valor", "VALOR_PRO", "Varejo"}, {this, EdtCusto, "Promoção", "PROMOCAO_PRO"},
        {this, EdtCusto, "Preço OFF", "PRECO_PROGRAMADO"}};
    TCurrencyEdit& EdtValor = precos[0].preco;
    TCurrencyEdit& EdtPromocao = precos[1].preco;

    TFrmAltPreco() : TFrmDialogo("PRODUTO") {
        EdtCusto.aoSair([this] { mostraMargens(); });
    }

    // The caller's list may be hours old.
    void abre(const Linha& produto) override {
        exige(ficha.le(ficha.chaveDe(produto)), "Produto não Cadastrado");
        LProduto = ficha.lida["COD_PRO"].texto() + " - " + ficha.lida["NOME_PRO"].texto();
        mostraMargens();
    }

    void mostraMargens() {
        for (PrecoComMargens& preco : precos) preco.mostraMargens();
    }

    // A hand that expects the price in the first field types it there.
    void confereCusto() {
        if (!ficha.alterados().tem("PRECO_CUSTO") || EdtCusto == 0 || EdtCusto < EdtValor) return;
        const QString duvida = "O custo, de R$ " + EdtCusto.quantia().formata() + ", não é menor que o preço. Confirma?";
        if (pergunta(duvida, "Atenção", Resposta::Nao)) return;
        EdtCusto = ficha.lida["PRECO_CUSTO"];
        mostraMargens();
        throw Recusa({}, &EdtCusto);
    }

    Linha confirma() override {
        exige(EdtPromocao <= EdtValor, promocaoAcimaDoPreco, EdtPromocao);
        confereCusto();
        const Currency antes = ficha.lida["VALOR_PRO"].moeda();
        comErro("Erro ao Atualizar o Preço do Produto", [&] {
            ficha.salva({}, [&](Transacao& t) {
                if (EdtValor != antes) t.executa(prazoAcompanhaOPreco, ficha.chave().poe("ANTES", antes));
            });
        });
        return ficha.lida;
    }
};

static Tela tela = Tela::de<TFrmAltPreco>().exemplo([] { return Linha{{"COD_PRO", 10}}; });
