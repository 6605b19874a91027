#include "core/forms/telas.h"
#include "platform/controls/figura.h"
#include "pos/core/menu_fiscal.h"
#include "produto_do_caixa.h"

using namespace pos;

// The price of a barcode, a packaging or a scale label, without selling it.
struct TFrmConsProdCodBarra : TForm {
    Janela janela{this, "Consulta por Código de Barras"};
    TEdit EdtCodBarra{this, "Código de Barras", "", {.tamanho = 60, .colunas = 2}};
    TEdit EdtNome{this, "Descrição do Produto", "", {.soLeitura = true, .colunas = 5, .novaLinha = true}};
    TEdit EdtUnidade{this, "Unidade", "", {.soLeitura = true, .colunas = 1}};
    TFigura Preco{this, "Preço", TFigura::Escura};

    TFrmConsProdCodBarra() {
        EdtCodBarra.edicao().ehCodigo = true;
        EdtCodBarra.tecla("Return", "", [this] { consulta(); });
    }

    void abre(const Linha&) override { anuncia("Pressione ESC para sair              [ALT + M] Menu Fiscal"); }

    void consulta() {
        if (EdtCodBarra.vazio()) return;
        EdtCodBarra.focaliza();
        const QString lido = EdtCodBarra.texto().trimmed();
        const auto achado = buscaProdutoDoCaixa(pos::comZerosDoCaixa(lido), lido);
        const ProdutoDoCaixa produto = achado.value_or(ProdutoDoCaixa());
        EdtNome = produto.nome;
        EdtUnidade = produto.unidade;
        Preco.figura().rotula(produto.precos.promocional > 0 ? "Promoção" : "Preço");
        Preco.figura().escreve("R$ " + (produto.precos.noCaixa() * produto.cQuantEmbalagem).formata());
        exige(achado.has_value(), "Produto não Cadastrado");
    }

    bool tecla(QKeyEvent& evento) override { return pos::teclaDoMenuFiscal(evento); }
    void demonstra() override {
        EdtCodBarra = "7891234000101";
        acao([this] { consulta(); });
    }
};

static Tela tela = Tela::de<TFrmConsProdCodBarra>();
