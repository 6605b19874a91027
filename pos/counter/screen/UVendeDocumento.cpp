#include "core/forms/ficha.h"
#include "pos/counter/sale/documento_a_vender.h"

using namespace pos;

// Asks for a pre-sale's password (TIPO 0) or a quote's number (1), and gives the CODIGO of the document, which is free to be sold.
struct TFrmVendeDocumento : TFrmDialogo {
    Janela janela{this, "Senha Pré Venda", 3};
    TEdit EdtAuxVenda{this, "Senha Pré Venda", "", {.tamanho = 20, .colunas = 3}};
    Origem::Tipo tipo = Origem::PreVenda;

    TFrmVendeDocumento() {
        EdtAuxVenda.edicao().ehCodigo = true;  // after a refusal the next try replaces this one
        EdtAuxVenda.tecla("Return", "Vender", [this] { BtnOK.clica(); });
    }

    void abre(const Linha& valores) override {
        anuncia("ESC p/fechar");
        if (valores.ou("TIPO").inteiro() == 0) return;
        tipo = Origem::Orcamento;
        setWindowTitle("Número do Orçamento");
        EdtAuxVenda.rotula(windowTitle());
    }

    int busca(const QString& digitado) {
        if (tipo == Origem::PreVenda) return BuscaCodigoPreVenda(digitado);
        bool ehNumero = false;
        const qint64 numero = digitado.toLongLong(&ehNumero);
        exige(ehNumero, "Verifique o Número do Orçamento");
        return BuscaCodigoOrcamento(numero);
    }

    Linha confirma() override {
        exige(!EdtAuxVenda.vazio(), "", EdtAuxVenda);
        EdtAuxVenda.focaliza();
        const int codigo = busca(EdtAuxVenda.texto().trimmed());
        escreve([&](Transacao& t) { exigeDocumentoLivre(t, {tipo, codigo}); });
        return {{"CODIGO", codigo}};
    }
};

static Tela tela = Tela::de<TFrmVendeDocumento>();
