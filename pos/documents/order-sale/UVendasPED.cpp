/*
 * Describes the order sale as a document over VENDAS and ITENS_VENDA and provides its entry
 * screen. The screen adds number, model and series to the common header, starts the sale through a
 * stored procedure and leaves the closing to the payment dialog.
 */
#include "pedido.h"
#include "pos/documents/quotes/UDocumentoDoCaixa.h"

namespace pos {

const Documento& pedido() {
    // One row in VENDAS_FORMAS_PAGAMENTO is enough for a sale to count as paid. The condition
    // names VENDAS itself, so a query using it must not give that table an alias.
    static const Documento documento{.tabela = "VENDAS",
        .tabelaDosItens = "ITENS_VENDA",
        .chave = "COD_VEN",
        .data = "DATA_VEN",
        .sequencia = "COD_VEN",
        .aberto = "CANCELADA_VEN = 0 AND NOT EXISTS (SELECT 1 FROM VENDAS_FORMAS_PAGAMENTO P WHERE P.COD_VENDA = VENDAS.COD_VEN)",
        .textos = {.titulo = "Vendas [PED]",
            .fechar = "Fechar Nota Fiscal",
            .erroAoGravar = "Erro ao Gravar a Venda",
            .semCabecalho = "Primeiro gravar o cabeçalho da venda",
            .semItens = "Venda sem itens",
            .naoEstaAberto = "A venda não está mais aberta",
            .ultimoItem = "Não pode cancelar todos os itens, cancele a venda."},
        .promocaoComoDesconto = true,
        .ehVenda = true};
    return documento;
}

struct TFrmVendasPED : TFrmDocumentoDoCaixa {
    static constexpr char semNumero[] = "Digite o Número da Nota Fiscal";
    TAlignEdit EdtNumero{&Proprios, "Número", "NUMERO_NOTA_FISCAL", {.falta = semNumero, .tamanho = 14, .colunas = 2}};
    TEdit EdtModelo{&Proprios, "Modelo", "CODIFICACAO_FISCAL", {.inicial = "02", .soLeitura = true}};
    TEdit EdtSerie{&Proprios, "Série", "SERIE_NOTA_FISCAL", {.inicial = "D", .soLeitura = true}};

    TFrmVendasPED() : TFrmDocumentoDoCaixa(pedido()) {
        // An empty field passes here because the missing number has its own message. The field
        // takes 14 characters, but more than nine digits are refused, as are zero and negative
        // numbers.
        EdtNumero.confere([this] {
            const qint64 numero = EdtNumero.valor().longo();
            return EdtNumero.vazio() || (numero > 0 && numero <= 999'999'999) ? "" : "Verifique o Número da Nota Fiscal";
        });
    }

    int insere(Transacao& t) override {
        // The arguments go by position, so their order must match the procedure. The key of the
        // new sale comes back as CODVEN.
        return t
            .procedimento("SP_INICIA_VENDA", {EdtData, sessao().iEmp, sessao().iCaixa, QDateTime::currentDateTime(), sessao().iCodUsu, {},
                                                 EdtCodCli, EdtCodVend, EdtCodTPV, EdtModelo, EdtSerie, EdtNumero, 0, 0, 0, "N"})["CODVEN"]
            .inteiro();
    }

    // The dialogs of the payment may have changed client and sale type.
    bool encerra() override {
        // An empty row means the payment was left without closing. The sale is then shown again
        // from the database, and false keeps it on the screen.
        if (!Tela::executa("TFrmFechaVendaPED", ficha.chave()).vazia()) return true;
        mostraGravado(codigo());
        return false;
    }

    void fecha() override {
        // Only an open sale asks; answering No refuses the closing and the screen stays.
        if (emAberto()) exige(pergunta("A venda não foi paga, e continuará lançada.\nSair assim mesmo?", "Atenção", Resposta::Nao));
    }

    void demonstra() override {
        EdtNumero = 501;
        TFrmDocumentoDoCaixa::demonstra();
    }
};

static Tela tela = Tela::de<TFrmVendasPED>().exemplo(exemploDoCaixa);

}  // namespace pos
