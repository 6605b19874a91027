#include "segunda_via_do_cupom.h"

#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "platform/base/ini.h"
#include "platform/base/texto.h"
#include "platform/textprint/texto_impresso.h"

namespace {

constexpr char dinheiro[] = "#,##0.00";
constexpr int centro = 28, colunaDoTotal = 46;

struct SegundaVia {
    const Linha venda;
    TextoImpresso papel{"Comprovante"};
    int linha = 1;

    void poe(const QString& texto) { papel.poe(linha++, 1, texto); }
    void centraliza(const QString& texto) { papel.centraliza(linha++, centro, texto); }
    void traco() { poe(QString(53, u'-')); }
    void quantia(int coluna, const QString& rotulo, Currency valor) {
        papel.poe(linha, coluna, rotulo);
        papel.poeValor(linha++, colunaDoTotal, dinheiro, valor);
    }

    void cabecalho() {
        const Linha empresa = leLinha("SELECT * FROM EMPRESA WHERE COD_EMP = :COD_EMP", venda);
        const auto de = [&](const char* coluna) { return empresa[coluna].texto().trimmed(); };
        const auto numero = [&](const char* coluna, int digitos) { return comZeros(venda[coluna].inteiro(), digitos); };
        centraliza(de("RAZAO_EMP"));
        centraliza(de("END_EMP") + ", " + de("BAI_EMP"));
        centraliza(de("CID_EMP") + '-' + de("EST_EMP") + " CEP:" + de("CEP_EMP"));
        poe("CNPJ: " + de("CNPJ_EMP"));
        poe("IE: " + de("INSC_EMP"));
        traco();
        poe(venda["DATA_VEN"].texto() + "  " + venda["DATA_HORA_VEN"].hora().toString("HH:mm:ss") + "  CCF:" + numero("R04_CCF", 6) +
            "  COO:" + numero("CUPOM_FISCAL_VEN", 6) + "  ECF:" + numero("COD_CAI", 3));
        poe(" ");
        centraliza("2ª VIA - CUPOM FISCAL");
        traco();
        poe("Item Codigo         Desc.   Quant.    Unit.     Total");
    }

    Currency itens() {
        Currency subtotal;
        for (const Linha& item : leTabela("SELECT I.*, P.NOME_PRO, P.CODIGO_BARRA_PRO FROM ITENS_VENDA I "
                                          "JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO WHERE I.COD_VEN = :COD_VEN ORDER BY I.ORDEM",
                 venda)) {
            const Currency desconto = item["DESCONTO"].moeda(), total = item["QUANT"].moeda() * item["VALOR"].moeda() - desconto;
            papel.poe(linha, 1, comZeros(item["ORDEM"].inteiro(), 3));
            papel.poe(linha, 6, enchePelaEsquerda(item["CODIGO_BARRA_PRO"].texto().trimmed(), 14, u'0'));
            papel.poe(linha++, 21, item["NOME_PRO"].texto().trimmed().left(30));
            papel.poeValor(linha, 27, dinheiro, item["QUANT"]);
            papel.poeValor(linha, 36, dinheiro, item["VALOR"]);
            papel.poeValor(linha++, colunaDoTotal, dinheiro, total);
            item["CANCELADO"].sim() ? quantia(16, "Cancelado Item " + item["ORDEM"].texto(), total) : void(subtotal += total);
            if (desconto > 0) quantia(19, "Desconto", desconto);
        }
        return subtotal;
    }

    void fecho(Currency subtotal) {
        constexpr int colunaDoRotulo = 31;
        const Currency desconto = std::max<Currency>(venda["DESCONTO_VEN"].moeda(), 0);
        traco();
        if (desconto > 0) quantia(colunaDoRotulo, "SUBTOTAL", subtotal), quantia(colunaDoRotulo, "DESCONTO", desconto);
        quantia(colunaDoRotulo, "TOTAL", subtotal - desconto);
        for (const Linha& pago : leTabela("SELECT I.VALOR, F.DESCRICAO FROM VENDAS_FORMAS_PAGAMENTO I JOIN FORMAS_PAGAMENTO F "
                                          "ON F.CODIGO = I.COD_FORMA + 0 WHERE I.COD_VENDA = :COD_VEN AND I.VALOR > 0 ORDER BY F.DESCRICAO",
                 venda))
            quantia(colunaDoRotulo, pago["DESCRICAO"].texto().left(colunaDoTotal - colunaDoRotulo), pago["VALOR"].moeda());
        linha += parametrosDaEmpresa()["LINHAS_FINAL"].inteiro();
        papel.poe(linha, 1, " ");
    }
};

}  // namespace

void ImprimeSegundaViaDoCupom(int venda) {
    SegundaVia via{leLinha("SELECT * FROM VENDAS WHERE COD_VEN = :VENDA", {{"VENDA", venda}})};
    exige(!via.venda.vazia(), "A venda foi excluída por outra estação.");
    via.papel.colunas = 55;
    via.papel.caracteresPorPolegada = 20;
    via.cabecalho();
    via.fecho(via.itens());

    bool escolhido = false;
    const int escolha = LeIni(iniDaEstacao, "configuracaolocal", "visualizarrelatorios").toInt(&escolhido);
    const bool visualiza = !escolhido || escolha == 1;
    via.papel.linhasPorPagina = visualiza ? via.linha : 1;
    via.papel.imprime({.visualiza = visualiza});
}
