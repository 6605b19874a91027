// The notes, the purchases and the NFC-e of the period.

#include <unordered_map>

#include "core/common/money/rateio.h"
#include "core/common/money/soma_corrida.h"
#include "core/tax/book-record/estado_da_nfce.h"
#include "core/tax/book-record/mercadorias_da_compra.h"
#include "core/tax/book-record/tipo_de_nota.h"
#include "core/tax/book-record/valores_da_operacao.h"
#include "core/tax/nfce-items/itens_da_nfce.h"
#include "movimento.h"
#include "platform/base/texto.h"

namespace livros {

namespace {

QString textoDe(const Linha& linha, const Nome& coluna) { return linha[coluna].texto().trimmed(); }

Currency centavos(const Linha& linha, const Nome& coluna) { return linha[coluna].moeda().arredonda(2); }

// The tax's name completes the column names, so "PIS" reads CST_PIS, ALIQ_PIS and VALOR_PIS. The
// base is passed in because notes store one for each contribution, while purchases start from the
// ICMS base.
Contribuicao contribuicaoDe(const Linha& item, const QByteArray& tributo, Currency base) {
    const auto coluna = [&](const char* prefixo) -> QByteArray { return prefixo + tributo; };
    return {textoDe(item, coluna("CST_")), base, item[coluna("ALIQ_")].moeda(), centavos(item, coluna("VALOR_"))};
}

// `cheia` is what the base would be without a reduction.
void poeIcms(ItemFiscal& item, Currency base, Currency aliquota, Currency icms, Currency cheia, bool temReducao) {
    // CST must be set before this call, since the reduction depends on how it ends. A full base of
    // 100.00 and a base of 60.00 give a reduction of 40.00. The flag counts only with a base above
    // zero, but a CST ending in 20 or 70 counts even with none. A base above the full one gives
    // zero, not a negative reduction.
    item.base = base;
    item.aliquota = base > 0 ? aliquota : 0;
    item.icms = icms;
    if ((temReducao && base > 0) || item.CST.endsWith(u"20") || item.CST.endsWith(u"70")) item.reducao = std::max(cheia - base, Currency());
}

// Notes

ItemFiscal itemDaNota(const Linha& linha, Currency operacao, bool doSimples) {
    // The CST is padded to three digits, so "60" becomes "060". CSOSN stays empty unless the note
    // is under Simples and the item's CFOP uses it; USA_CSOSN comes from the join with CFOP in the
    // query of notas().
    ItemFiscal item{.ordem = linha["ORDEM"].inteiro(),
        .produto = linha["COD_PRO"].inteiro(),
        .quantidade = linha["QUANT"].moeda(),
        .unidade = textoDe(linha, "UNIDADE"),
        .CST = enchePelaEsquerda(textoDe(linha, "CST"), 3, u'0'),
        .CFOP = linha["COD_CFO"].texto(),
        .CSOSN = doSimples && linha["USA_CSOSN"].sim() ? textoDe(linha, "CSOSN") : QString(),
        .mercadorias = brutoDoItem(linha),
        .desconto = centavos(linha, "DESCONTO"),
        .operacao = operacao,
        .baseST = centavos(linha, "BASE_SUBTRIB"),
        .ST = centavos(linha, "VALOR_SUBTRIB"),
        .CST_IPI = textoDe(linha, "CST_IPI"),
        .aliquotaIPI = linha["ALIQ_IPI"].moeda(),
        .IPI = centavos(linha, "VALOR_IPI"),
        .PIS = contribuicaoDe(linha, "PIS", centavos(linha, "BC_PIS")),
        .COFINS = contribuicaoDe(linha, "COFINS", centavos(linha, "BC_COFINS"))};
    // The substitution rate is the destination's when there is one, else the item's own: with ALIQ
    // 12 and ALIQUOTA_FORA_ESTADO 18 it is 18, and with ALIQUOTA_FORA_ESTADO 0 it is 12. It stays
    // zero without a substitution base.
    const Currency aliquota = linha["ALIQ"].moeda(), doDestino = linha["ALIQUOTA_FORA_ESTADO"].moeda();
    poeIcms(item, centavos(linha, "BASE_CALCULO"), aliquota, centavos(linha, "VALOR_ICMS"), item.mercadorias,
        linha["REDUCAO_ICMS"].moeda() > 0);
    if (item.baseST > 0) item.aliquotaST = doDestino > 0 ? doDestino : aliquota;
    return item;
}

DocumentoFiscal notaDe(const Linha& linha) {
    // The position in this list is cast to Situacao, so the texts must keep the order of the enum:
    // "INUTILIZADA" is at 3, as is Inutilizado. A new situation has to take the same place in
    // both.
    static const QStringList situacoes{"VALIDA", "CANCELADA", "DENEGADA", "INUTILIZADA", "PENDENTE"};
    // A client takes precedence: the supplier is read only where COD_CLI is null. The movement
    // falls back on the issue date when no exit date was given. PARCELAS is counted by the query
    // of notas(), and two or more instalments make it a sale on credit.
    return {.linha = linha,
        .situacao = DocumentoFiscal::Situacao(situacoes.indexOf(linha["SITUACAO"].texto())),
        .entrada = ehDeEntrada(tipoDaNota(linha)),
        .aPrazo = linha["PARCELAS"].inteiro() > 1,
        .cliente = linha["COD_CLI"].inteiro(),
        .fornecedor = linha["COD_CLI"].nulo() ? linha["COD_FOR"].inteiro() : 0,
        .modelo = textoDe(linha, "CODIFICACAO_FISCAL"),
        .serie = textoDe(linha, "SERIE_NOTA"),
        .numero = linha["NUMERO_NOTA_NF"].texto(),
        .chave = soDigitos(linha["CHAVE_ACESSO_NFE"].texto()),
        .emissao = linha["DATA_EMISSAO_NF"].data(),
        .movimento = linha[linha["DATA_SAIDA_NF"].nulo() ? "DATA_EMISSAO_NF" : "DATA_SAIDA_NF"].data(),
        .total = linha["VALOR_TOTAL_NF"].moeda(),
        .desconto = linha["DESCONTO_NF"].moeda(),
        .frete = linha["VALOR_FRETE_NF"].moeda(),
        .seguro = linha["VALOR_SEGURO_NF"].moeda(),
        .despesas = linha["OUTRAS_DESPESAS_NF"].moeda()};
}

// Purchases

// Bases and ICMS are stored with four decimals, and the book rounds their sums: so here the running sums are rounded.
struct SomasDoGrupo {
    // One running sum for each amount, kept for a whole group of items. With three lines of 1.0040
    // the rounded sums are 1.00, 2.01 and 3.01, so the lines take 1.00, 1.01 and 1.00; rounded one
    // by one they would add up to 3.00.
    SomaCorrida valor, base, icms;
};

// Each call moves the group's running sums forward, so an item must pass here once, in the order
// of the document. ICMS-ST gets no fields of its own here.
ItemFiscal itemDaCompra(const Linha& linha, bool importado, bool comCredito, SomasDoGrupo& somas) {
    const Currency valor = somas.valor.parcela(linha["VALOR_TOTAL"].moeda()), base = somas.base.parcela(linha["BASE_CALCULO"].moeda());
    ItemFiscal item{.ordem = linha["ORDEM"].inteiro(),
        .produto = linha["COD_PRO"].inteiro(),
        .quantidade = linha["QTD_PRO"].moeda(),
        .CST = enchePelaEsquerda(textoDe(linha, "CST"), 3, u'0'),
        .CFOP = linha["COD_CFOP"].texto(),
        .mercadorias = mercadoriasDoItem(linha, importado).arredonda(2),
        .desconto = centavos(linha, "VALOR_DESCONTO"),
        .CST_IPI = textoDe(linha, "CST_IPI"),
        .aliquotaIPI = linha["PERC_IPI"].moeda(),
        .IPI = ipiDoItem(linha, importado),
        .PIS = contribuicaoDe(linha, "PIS", base),
        .COFINS = contribuicaoDe(linha, "COFINS", base)};
    // These were worked out from the goods: the ICMS base may be reduced, or nothing under substitution. Their CST may be left blank.
    // The PIS of a bonus of some cents rounds to nothing beside its COFINS.
    const bool comValor = item.PIS.valor > 0 || item.COFINS.valor > 0;
    // A contribution without value is left with the ICMS base, unless it has a rate and the other
    // one has a value. On goods of 0.20, PIS at 1.65% is 0.0033 and rounds to 0.00, while COFINS
    // at 7.6% is 0.0152 and rounds to 0.02: both then get the base of 0.20.
    for (Contribuicao* credito : {&item.PIS, &item.COFINS}) {
        if (credito->valor == 0 && !(comValor && credito->aliquota > 0)) continue;
        credito->base = item.mercadorias - item.desconto;
        // A CST that was typed is kept. The blank one is filled only for a company that takes
        // credit, which compras() decides by `presumido`.
        if (comCredito && credito->CST.isEmpty()) credito->CST = "50";
    }
    // IPI is added on top of the line's total, except in an import, whose total is taken as it
    // stands.
    item.operacao = importado ? valor : valor + item.IPI;
    // This is the full base against which a reduction is measured. A line of 110.00 that includes
    // 10.00 of ICMS-ST, with 5.00 of IPI, has an operation of 115.00 and 100.00 without taxes; a
    // base of 60.00 then means a reduction of 40.00. It is worked out before compraDe shares out
    // the rest of the document, so that share does not enlarge the reduction.
    const Currency semImpostos = item.operacao - item.IPI - centavos(linha, "VALOR_SUB_TRIBUTARIA");
    poeIcms(item, base, linha["PERC_ICMS"].moeda(), somas.icms.parcela(linha["VALOR_ICMS"].moeda()), semImpostos,
        linha["PERC_BCR"].moeda() > 0);
    return item;
}

// The items are valued one by one, then what separates their sum from the document's total is
// spread over them, so that they add up to it.
DocumentoFiscal compraDe(const Linha& linha, const Tabela& itens, bool comCredito) {
    DocumentoFiscal compra{.linha = linha,
        .situacao = linha["JA_DECLARADA"].sim() ? DocumentoFiscal::JaDeclarado : DocumentoFiscal::Regular,
        .proprio = false,
        .entrada = true,
        .aPrazo = linha["PARCELAS"].inteiro() > 1,
        .fornecedor = linha["COD_FOR"].inteiro(),
        .modelo = textoDe(linha, "CODIFICACAO_FISCAL"),
        .serie = textoDe(linha, "SERIE_ENT"),
        .numero = textoDe(linha, "NUMNF_ENT"),
        .chave = soDigitos(linha["CHAVE_NFE"].texto()),
        .emissao = linha["DATAEMI_ENT"].data(),
        .movimento = linha["DATAENT_ENT"].data(),
        .total = linha["TOTAL_ENT"].moeda(),
        .desconto = linha["DESC_ENT"].moeda(),
        .frete = linha["FRETE_ENT"].moeda(),
        .seguro = centavos(linha, "VL_SEG"),
        .despesas = linha["ACRES_ENT"].moeda()};
    // A purchase already declared by a note of our own keeps its header but gets no items, as
    // DocumentoFiscal requires.
    if (compra.situacao != DocumentoFiscal::Regular) return compra;
    std::map<std::tuple<int, int, Currency>, SomasDoGrupo> somas;  // as the book groups them
    std::vector<Currency> valores;
    // Starts as the whole total and loses each item's operation. Items of 60.00 and 40.00 in a
    // purchase of 110.00 leave 10.00 to share; it is negative when the items exceed the total.
    Currency falta = compra.total;
    for (const Linha& item : itens) {
        // The reference points into the map, so that items of the same group, CFOP and rate go on
        // from the same sums even when others come between them.
        SomasDoGrupo& doGrupo = somas[{item["COD_GRP"].inteiro(), item["COD_CFOP"].inteiro(), item["PERC_ICMS"].moeda()}];
        compra.itens.push_back(itemDaCompra(item, importada(linha), comCredito, doGrupo));
        falta -= valores.emplace_back(compra.itens.back().operacao);
    }
    // Without items there is nothing to spread the remainder over, and the document keeps its
    // total alone.
    if (valores.empty()) return compra;
    // The parts come in the order of `valores`, which is that of the items, so one index serves
    // both.
    for (size_t i = 0; const Currency parte : rateia(falta, valores)) compra.itens[i++].operacao += parte;
    return compra;
}

// NFC-e

// The counter also marks as cancelled a number that got no answer or was denied: only the authority's word cancels.
DocumentoFiscal::Situacao situacaoDaNFCe(const Linha& venda) {
    // The order of the tests matters. A confirmed cancellation comes first, then a voided number
    // or one without an access key. Of the rest, a sent document is regular, unless the counter
    // marked the sale as cancelled: without the authority's confirmation it stays pending.
    const EstadoDaNFCe estado = estadoDaNFCe(venda);
    if (estado == EstadoDaNFCe::Cancelada) return DocumentoFiscal::Cancelado;
    if (estado == EstadoDaNFCe::Inutilizada || venda["CHAVE_NFCE"].vazio()) return DocumentoFiscal::Inutilizado;
    return estado == EstadoDaNFCe::Enviada && !venda["CANCELADA_VEN"].sim() ? DocumentoFiscal::Regular : DocumentoFiscal::Pendente;
}

// The totals are left at zero on purpose, because acrescenta builds them up item by item. The
// issue date is EMISSAO, the document's date or else the sale's, and the movement is the day the
// sale was inserted.
DocumentoFiscal nfceDe(const Linha& venda) {
    return {.linha = venda,
        .situacao = situacaoDaNFCe(venda),
        .modelo = QStringLiteral("65"),
        .serie = venda["NFCE_SERIE"].texto(),
        .numero = venda["NFCE_NUM"].texto(),
        .chave = soDigitos(venda["CHAVE_NFCE"].texto()),
        .emissao = venda["EMISSAO"].data(),
        .movimento = venda["INSERIDA"].data()};
}

// Adds to the document's totals as well as to its items, so the same amounts must not be given
// twice. Goods of 50.00, a discount of 5.00 and a surcharge of 2.00 make an operation of 47.00.
void acrescenta(DocumentoFiscal& nfce, ItemFiscal item, Currency despesas) {
    item.operacao = item.mercadorias - item.desconto + despesas;
    nfce.total += item.operacao;
    nfce.desconto += item.desconto;
    nfce.despesas += despesas;
    nfce.itens.push_back(item);
}

// Such an item stands for a stored sum by CST, CFOP and rate, not for a product: its `produto` and
// `ordem` stay 0. With no reduction flag, only a CST ending in 20 or 70 gives a reduction.
ItemFiscal itemDaSoma(const Linha& soma) {
    ItemFiscal item{.CST = soma["CST"].texto(),
        .CFOP = soma["CFOP"].texto(),
        .mercadorias = soma["MERCADORIAS"].moeda(),
        .desconto = soma["DESCONTO"].moeda()};
    poeIcms(item, soma["BASE"].moeda(), soma["ALIQUOTA"].moeda(), soma["ICMS"].moeda(), item.mercadorias, false);
    return item;
}

// The rows of one sale after the other: tables and sales come in the order of their codes.
class LinhasPorVenda {
public:
    // Members are initialised in the order they are declared, so `linhas_` must stay before
    // `proxima_`, which points into it.
    explicit LinhasPorVenda(Tabela linhas) : linhas_(std::move(linhas)), proxima_(linhas_.begin()) {}

    // Goes forward only. With rows of sales 10, 10, 12 and 15, asking for 12 passes over both rows
    // of 10, hands over that of 12 and stops at 15. A sale asked for after a later one would get
    // nothing, while sales that were not asked for are simply passed over.
    void da(const Linha& venda, const std::function<void(const Linha&)>& trata) {
        const int codigo = venda["COD_VEN"].inteiro();
        for (; proxima_ != linhas_.end() && (*proxima_)["COD_VEN"].inteiro() <= codigo; ++proxima_)
            if ((*proxima_)["COD_VEN"] == codigo) trata(*proxima_);
    }

private:
    const Tabela linhas_;
    std::vector<Linha>::const_iterator proxima_;
};

// For a document whose sums are not stored: what its sale would give today.
class CalculoDaNFCe {
public:
    // The settings that hold for the whole period are read once here: the regime, the state,
    // whether equal items are grouped and which registers truncate. `movimento` is kept by
    // reference and must outlive this object.
    explicit CalculoDaNFCe(MovimentoDoPeriodo& movimento)
        : movimento_(movimento),
          regime_(movimento.empresa["TIPO_EMP"].inteiro() == 0 ? crtSimplesNacional : crtRegimeNormal),
          uf_(movimento.empresa["EST_EMP"].texto()) {
        cupom_.agrupaItens = movimento.t.valor("SELECT PDV_AGRUPAR_ITENS FROM PARAMETROS WHERE COD_EMP = :CODEMP", movimento.periodo).sim();
        truncam_ = movimento.t.consulta("SELECT COD_CAI FROM CAIXA WHERE COD_EMP = :CODEMP AND TRUNCAR_CAI = 'S'", movimento.periodo);
    }

    // Reads the live items of the whole range with one query and fills in the documents that still
    // lack them. `documentos` must be in the order of the sale codes, as LinhasPorVenda needs.
    void completa(std::vector<DocumentoFiscal>& documentos, const Linha& faixa) {
        const Tabela itens = movimento_.t.consulta(
            "SELECT COD_VEN, COD_PRO, QUANT, VALOR, DESCONTO FROM ITENS_VENDA WHERE COD_VEN BETWEEN :DE AND :ATE AND CANCELADO = 0 "
            "ORDER BY COD_VEN, ORDEM",
            faixa);
        movimento_.antecipaProdutos(itens);
        LinhasPorVenda porVenda(itens);
        for (DocumentoFiscal& nfce : documentos) {
            if (!semSomas(nfce)) continue;
            // The coupon is reused from sale to sale; without this the items of the sale before
            // would enter the next one.
            cupom_.itens.clear();
            porVenda.da(nfce.linha, [this](const Linha& item) { vende(item); });
            // A sale whose items were all cancelled stays without items and with a total of zero.
            if (!cupom_.itens.empty()) calcula(nfce);
        }
    }

    // Turns false as soon as acrescenta has added an item, so a document filled from the stored
    // sums is not calculated again.
    static bool semSomas(const DocumentoFiscal& nfce) { return nfce.situacao == DocumentoFiscal::Regular && nfce.itens.empty(); }

private:
    // The product is copied into the coupon before its quantity, price and discount are set, so
    // the cached one keeps its zeros.
    void vende(const Linha& linha) {
        ItemDaNFCe& item = cupom_.itens.emplace_back(doProduto(linha["COD_PRO"].inteiro()));
        item.QUANT = linha["QUANT"].moeda();
        item.VALOR = linha["VALOR"].moeda();
        item.DESCONTO = linha["DESCONTO"].moeda();
    }

    void calcula(DocumentoFiscal& nfce) {
        cupom_.desconto = nfce.linha["DESCONTO_VEN"].moeda();
        cupom_.taxaDeEntrega = nfce.linha["TAXA_ENTREGA"].moeda();
        // The search gives a position, negative when the sale's register is not among those that
        // truncate.
        cupom_.truncar = !truncam_.vazia() && truncam_.procura({{"COD_CAI", nfce.linha["COD_CAI"]}}) >= 0;
        for (const TDetCollectionItem& det : itensDaNFCe(cupom_, regime_, uf_)) acrescenta(nfce, itemDe(det), det.Prod.vOutro);
    }

    // Each product is converted once and kept for all the ranges. The zeros fill the columns that
    // belong to a sale, which vende sets on its own copy. References into an unordered_map stay
    // valid when others are added.
    const ItemDaNFCe& doProduto(int codigo) {
        if (const auto lido = produtos_.find(codigo); lido != produtos_.end()) return lido->second;
        return produtos_[codigo] = itemDaNFCe(Linha{{"QUANT", 0}, {"VALOR", 0}, {"DESCONTO", 0}}.junta(movimento_.produto(codigo)));
    }

    // The amounts and the ICMS come from the calculated item, while CST and CFOP come from the
    // product, found again by the code in cProd.
    ItemFiscal itemDe(const TDetCollectionItem& det) {
        const ItemDaNFCe& produto = doProduto(det.Prod.cProd.toInt());
        ItemFiscal item{.ordem = det.Prod.nItem,
            .produto = produto.COD_PRO,
            .quantidade = det.Prod.qCom,
            .CST = produto.CST,
            .CFOP = produto.CFOP,
            .mercadorias = det.Prod.vProd,
            .desconto = det.Prod.vDesc};
        poeIcms(item, det.Imposto.ICMS.vBC, det.Imposto.ICMS.pICMS, det.Imposto.ICMS.vICMS, item.mercadorias, false);
        return item;
    }

    MovimentoDoPeriodo& movimento_;
    TnfCRT regime_;
    QString uf_;
    Tabela truncam_;
    CupomDaNFCe cupom_;
    std::unordered_map<int, ItemDaNFCe> produtos_;
};

// Gathers the product codes in the form that antecipaProdutos takes. A product in several items is
// repeated, and documents without items add nothing.
Tabela produtosDe(const std::vector<DocumentoFiscal>& documentos) {
    Tabela produtos({{.nome = "COD_PRO", .tipo = Valor::Numero}});
    for (const DocumentoFiscal& documento : documentos)
        for (const ItemFiscal& item : documento.itens) produtos.acrescentaValores({item.produto});
    return produtos;
}

}  // namespace

std::vector<DocumentoFiscal> MovimentoDoPeriodo::notas() {
    // The instalments are counted by the sale; when that gives zero, NULLIF makes it null and they
    // are counted by the note. A note without a row in SITUACAO_DAS_NOTAS fails the last condition
    // and is left out. COD_EMP + 0 keeps an index on that column out of the search, leaving it to
    // the dates.
    const Tabela linhas = t.consulta(
        "SELECT N.*, S.SITUACAO, COALESCE("
        "NULLIF((SELECT COUNT(DISTINCT PARCELA_CTR) FROM CONTAS_RECEBER WHERE COD_VENDA = N.COD_VENDA), 0), "
        "(SELECT COUNT(DISTINCT PARCELA_CTR) FROM CONTAS_RECEBER WHERE COD_NF = N.COD_NF)) PARCELAS "
        "FROM NOTA_FISCAL N LEFT JOIN SITUACAO_DAS_NOTAS S ON S.COD_NF = N.COD_NF "
        "WHERE N.COD_EMP + 0 = :CODEMP AND N.DATA_EMISSAO_NF BETWEEN :DATAINI AND :DATAFIN AND (S.DECLARADA OR S.SITUACAO = 'PENDENTE') "
        "ORDER BY N.NUMERO_NOTA_NF, N.COD_NF",
        periodo);
    std::vector<DocumentoFiscal> lidas;
    for (const Linha& linha : linhas) {
        DocumentoFiscal& nota = lidas.emplace_back(notaDe(linha));
        if (nota.situacao != DocumentoFiscal::Regular) continue;
        const Tabela lidos = t.consulta(
            "SELECT I.*, C.USA_CSOSN FROM ITENS_NOTA_FISCAL I LEFT JOIN CFOP C ON C.COD_CFO = I.COD_CFO WHERE I.COD_NF = :COD_NF "
            "ORDER BY I.ORDEM",
            linha);
        // A regular note without items keeps its header and its total.
        if (lidos.vazia()) continue;
        // The regime it was authorised under; the company's may have changed since.
        const Valor& regime = linha["TIPO_EMP"].nulo() ? empresa["TIPO_EMP"] : linha["TIPO_EMP"];
        // CSOSN is taken only for model 55, under the note's own regime where it was recorded.
        const bool doSimples = nota.modelo == "55" && regime.inteiro() <= 0;
        // The amounts come one for each item, in the order of `lidos`: the ORDER BY and the index
        // must stay in step.
        for (int i = 0; const Currency operacao : valoresDaOperacao(linha, {lidos.begin(), lidos.end()}))
            nota.itens.push_back(itemDaNota(lidos[i++], operacao, doSimples));
    }
    antecipaProdutos(produtosDe(lidas));
    return lidas;
}

std::vector<DocumentoFiscal> MovimentoDoPeriodo::compras() {
    // The period is that of the entry date, not of the issue date as in notas().
    const Tabela linhas = t.consulta(
        "SELECT E.*, (SELECT COUNT(*) FROM CONTAS_PAGAR P WHERE P.COD_ENTRADA = E.COD_ENT) PARCELAS, "
        "EXISTS (SELECT 1 FROM ENTRADAS_JA_DECLARADAS D WHERE D.COD_ENT = E.COD_ENT) JA_DECLARADA FROM ENTRADAS E "
        "WHERE E.COD_EMP + 0 = :CODEMP AND E.DATAENT_ENT BETWEEN :DATAINI AND :DATAFIN ORDER BY E.DATAENT_ENT, E.COD_ENT",
        periodo);
    std::vector<DocumentoFiscal> lidas;
    for (const Linha& linha : linhas)
        lidas.push_back(
            compraDe(linha, t.consulta("SELECT * FROM ITENS_ENTRADA WHERE COD_ENT = :COD_ENT ORDER BY ORDEM", linha), !presumido));
    antecipaProdutos(produtosDe(lidas));
    return lidas;
}

// By ranges of sale codes, so that both tables are read along their keys and nothing is sorted. Only the ranges that hold a sale of
// the period: one old sale with a late date must not bring in all that lie between.
void MovimentoDoPeriodo::cadaNFCe(const std::function<void(const DocumentoFiscal&)>& trata) {
    // The integer division puts codes 1000 to 1499 in one group, and DE and ATE are the lowest and
    // highest found there. Either date lets a sale in here; the next query applies the exact rule,
    // where the document's date prevails, and also the company.
    const Tabela faixas = t.consulta(
        "SELECT MIN(COD_VEN + 0) DE, MAX(COD_VEN + 0) ATE FROM VENDAS WHERE DATA_VEN BETWEEN :DATAINI AND :DATAFIN "
        "OR NFCE_EMISSAO BETWEEN :DATAINI AND :DATAFIN GROUP BY COD_VEN / 500 ORDER BY 1",
        periodo);
    // 0 is production, which declares no test documents.
    const int ambiente = t.valor("SELECT NFCE_AMBIENTE FROM PARAMETROS WHERE COD_EMP = :CODEMP", periodo).inteiro();
    // Made once, outside the loop, so that its settings and products serve all the ranges.
    CalculoDaNFCe calculo(*this);
    for (const Linha& codigos : faixas) {
        // Joins the range, the company and dates, and the environment in one row of parameters for
        // the queries below. With AMBIENTE 0, a sale passes only if its own is 0 or null.
        const Linha faixa = Linha(codigos).junta(periodo).poe("AMBIENTE", ambiente);
        const Tabela vendas = t.consulta(
            "SELECT COD_VEN, COD_CAI, COALESCE(NFCE_EMISSAO, DATA_VEN) EMISSAO, CAST(DATA_HORA_INS AS DATE) INSERIDA, NFCE_SERIE, "
            "NFCE_NUM, CHAVE_NFCE, NFCE_PROTOCOLO, NFCE_CANCELADA, INUTILIZADA, OFFLINE, CANCELADA_VEN, DESCONTO_VEN, "
            "TAXA_ENTREGA FROM VENDAS WHERE COD_VEN BETWEEN :DE AND :ATE AND COD_EMP + 0 = :CODEMP AND NFCE_NUM + 0 > 0 "
            "AND OFFLINE + 0 IS NOT NULL AND COALESCE(NFCE_EMISSAO, DATA_VEN) BETWEEN :DATAINI AND :DATAFIN "
            "AND COALESCE(NFCE_AMBIENTE, 0) <= :AMBIENTE ORDER BY COD_VEN",
            faixa);
        if (vendas.vazia()) continue;
        LinhasPorVenda somas(
            t.consulta("SELECT * FROM SOMAS_DA_NFCE WHERE COD_VEN BETWEEN :DE AND :ATE ORDER BY COD_VEN, CST, CFOP, ALIQUOTA", faixa));
        std::vector<DocumentoFiscal> documentos;
        for (const Linha& venda : vendas) {
            DocumentoFiscal& nfce = documentos.emplace_back(nfceDe(venda));
            // Called for sales in any situation, but the sums enter only the regular ones, since
            // the others must have no items.
            somas.da(venda, [&](const Linha& soma) {
                if (nfce.situacao == DocumentoFiscal::Regular) acrescenta(nfce, itemDaSoma(soma), soma["ACRESCIMO"].moeda());
            });
        }
        // The items of the range are read only if some regular document has no stored sums.
        if (std::ranges::any_of(documentos, CalculoDaNFCe::semSomas)) calculo.completa(documentos, faixa);
        // The documents are handed over range by range and then dropped, so memory does not grow
        // with the period; `trata` must not keep references to them.
        std::ranges::for_each(documentos, trata);
    }
}

}  // namespace livros
