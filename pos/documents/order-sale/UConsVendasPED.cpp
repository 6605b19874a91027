/*
 * Lists the sales of the current company that carry model '02' and an invoice number, and cancels
 * the one picked. The query registered with the screen also loads CANCELADA_VEN, which has no
 * column of its own but decides the row colour and whether a pick is refused. A confirmed pick
 * runs in one write transaction, and the list is searched again afterwards.
 */
#include "core/common/money/titulos.h"
#include "pos/core/dm_pdv.h"
#include "pos/documents/quotes/UConsDocumentoDoCaixa.h"

namespace pos {

struct TFrmConsVendasPED : TFrmConsDocumentoDoCaixa {
    TLegenda legenda{this, {{.texto = "Cancelada", .letra = vermelho}}};

    TFrmConsVendasPED() : TFrmConsDocumentoDoCaixa("V.DATA_VEN") {
        BtnLocalizar.rotula("&Cancelar Nota");
        DBGrid.setStatusTip("Duplo Clique ou Enter para Cancelar a Nota Fiscal");
    }

    QColor cor(const Linha& venda) const override { return venda["CANCELADA_VEN"].sim() ? vermelho : tinta; }

    // The flag comes from the listed row, which may be stale by now; that is why the result of the
    // cancellation is looked at as well. The question is asked before the transaction begins, so
    // nothing is held open while the user thinks.
    void escolhe(const Linha& venda) override {
        exige(!venda["CANCELADA_VEN"].sim(), "Nota Fiscal cancelada");
        if (!pergunta("Confirma o Cancelamento da Nota Fiscal?", "Atenção", Resposta::Nao)) return;
        const int codigo = venda["COD_VEN"].inteiro();
        VendaCancelada resultado{};
        comErro("erro ao cancelar a nota fiscal", [&] {
            escreve([&](Transacao& t) {
                DM.GravarDadosTrasacaoUsuario(t, sessao().sUsuario, sessao().iCodUsu);
                // This check shares the transaction with the cancellation, so it has to come
                // first: a sale with money already received must stop here, before anything of it
                // is undone.
                exigeVendaSemRecebimento(t, codigo);
                resultado = CancelaVendaFechada(t, codigo);
            });
        });
        // The result is kept outside the lambdas so that these notices appear after the write has
        // ended, not while the transaction is open.
        if (resultado == VendaCancelada::Anteriormente) informa("Nota Fiscal cancelada");
        if (resultado == VendaCancelada::ComTitulos) informa(avisoDeTitulosMantidos(codigo));
        busca();
    }
};

static Tela tela = Tela::de<TFrmConsVendasPED>({"Consulta Vendas [PED]", "VENDAS", "V.COD_VEN", "C.NOME_CLI",
    {.colunas = {{"COD.", "COD_VEN"}, {"DATA", "DATA_VEN"}, {"NÚMERO NF.", "NUMERO_NOTA_FISCAL"}, {"MODELO", "CODIFICACAO_FISCAL"},
         {"SÉRIE", "SERIE_NOTA_FISCAL"}, {"TOTAL", "TOTAL_VEN"}, {"CLIENTE", "NOME_CLI"}},
        .sql = "SELECT V.COD_VEN, V.DATA_VEN, V.NUMERO_NOTA_FISCAL, V.CODIFICACAO_FISCAL, V.SERIE_NOTA_FISCAL, V.TOTAL_VEN, "
               "V.CANCELADA_VEN, C.NOME_CLI FROM VENDAS V LEFT JOIN CLIENTE C ON C.COD_CLI = V.COD_CLI",
        .modos = {{.nome = "CÓDIGO", .condicao = "V.COD_VEN = CAST(:T AS BIGINT)", .falta = "Digite o código da venda"},
            {"PERÍODO", "TRUE", "V.COD_VEN"},
            {.nome = "NÚMERO DA NOTA FISCAL",
                .condicao = "V.NUMERO_NOTA_FISCAL = CAST(:T AS BIGINT)",
                .ordem = "V.COD_VEN",
                .falta = "Digite o número da Nota Fiscal"}},
        .onde = "V.COD_EMP + 0 = :CODEMP AND V.CODIFICACAO_FISCAL = '02' AND V.NUMERO_NOTA_FISCAL IS NOT NULL"}});

}  // namespace pos
