/*
 * Turns a product into an invoice item's codes and rates, then turns quantities and rates into
 * taxes and note totals. The work passes through rows keyed by column name: tributacaoDoItem fills
 * an item's row, impostosDoItem reads it and returns the computed columns, and calculaNota merges
 * those back and sums them into the head. The chosen rule decides which value is taxed, when ICMS
 * is retained and on what base. Within one item ICMS comes first, because the poverty fund and the
 * total read its results.
 */
#include "tributacao.h"

#include "core/common/money/rateio.h"
#include "fiscal/nfe-model/codes/cfop.h"

namespace {

using enum RegraDosImpostos;

QString codigo(const Linha& linha, const char* coluna) { return linha.ou(coluna).texto().trimmed(); }
Currency numero(const Linha& linha, const char* coluna) { return linha.ou(coluna).moeda(); }
Currency centavos(const Decimal& valor) { return valor.arredonda(2); }
Decimal parte(Currency base, Currency percentual) { return base * percentual / 100; }

// The other situations have no place for a base in the NF-e: totals that counted one would be rejected.
bool declaraIcmsProprio(const Linha& item) {
    if (item.ou("USA_CSOSN").sim()) return codigo(item, "CSOSN") == "900";
    // Only the last two digits count, as a three-digit CST opens with the origin: "060" is tested
    // as "60".
    return !QStringList{"30", "40", "41", "50", "60"}.contains(codigo(item, "CST").right(2));
}

// The product's mark alone retains nothing: the other situations have no place for it.
bool retemIcms(const Linha& item) {
    if (!item.ou("SUB_TRIBUTARIA").sim()) return false;
    if (item.ou("USA_CSOSN").sim()) return QStringList{"201", "202", "203", "900"}.contains(codigo(item, "CSOSN"));
    return QStringList{"10", "30", "70", "90"}.contains(codigo(item, "CST").right(2));
}

// Codes 04 to 09 declare no base. "01" and "49" do, and so does a blank code, which toInt reads as
// 0.
bool declaraContribuicao(const QString& cst) { return cst.toInt() < 4 || cst.toInt() > 9; }

Currency liquidoDoItem(const Linha& item) { return brutoDoItem(item) - centavos(numero(item, "DESCONTO")); }

// Such a group's rate is the municipality's ISS.
bool ehServico(const Linha& item) { return item.ou("ICMS_SERVICO_GRP").sim(); }

// A service bears no ICMS here, so a taxed ending gives way to 41 and the origin digit stays:
// "020" becomes "041", while "060" is left alone.
QString cstDoServico(const QString& cst) { return cst.endsWith(u"00") || cst.endsWith(u"20") ? cst.chopped(2) + "41" : cst; }

bool foiImportada(const Linha& item) { return strchr("1238", origemDaMercadoria(item)); }

// What was imported leaves the state at one rate, whatever its group says; a return repeats that of the returned note.
Currency aliquotaDoIcms(const Linha& item) {
    if (!item.ou("DESTACA_ICMS").sim() || ehServico(item)) return 0;
    const int cfop = item.ou("COD_CFO").inteiro();
    // The cap needs a CFOP in the 6000s. With ALIQ 12 and origin 1, CFOP 6102 gives 4 and CFOP
    // 5102 keeps 12; a rate already below 4 is not raised.
    const bool limitada = cfop / 1000 == 6 && !cfopDeDevolucao(cfop) && foiImportada(item);
    return limitada ? std::min<Currency>(numero(item, "ALIQ"), interestadualDoImportado) : numero(item, "ALIQ");
}

Currency baseDoIcms(const Linha& item, Currency valor) {
    // A value of 200 with a reduction of 30 leaves a base of 140. A negative reduction counts as
    // 0, and without a rate there is no base at all.
    return aliquotaDoIcms(item) > 0 ? valor - parte(valor, std::max<Currency>(numero(item, "REDUCAO_ICMS"), 0)) : 0;
}

Linha icmsDoItem(const Linha& item, Currency valor, RegraDosImpostos regra) {
    const Currency aliquota = aliquotaDoIcms(item), base = baseDoIcms(item, valor);
    const Decimal icms = parte(base, aliquota);
    Currency baseRetida, retido;
    // The back office goes by the product's mark alone; otherwise the item's situation must also
    // have a place for the retention.
    const bool retem = regra == DaRetaguarda ? item.ou("SUB_TRIBUTARIA").sim() : retemIcms(item);
    if (retem) {
        const Currency doDestino = numero(item, "ALIQUOTA_FORA_ESTADO");
        // The back office puts the margin on the unreduced value, the other rule on the base after
        // REDUCAO_ICMS.
        const Currency semMargem = regra == DaRetaguarda ? valor : base;
        baseRetida = semMargem + parte(semMargem, numero(item, "VR_AGREGADO"));
        // Base 100 at 18 with a margin of 40 gives a retained base of 140: 25.20 less 18.00
        // retains 7.20. The own ICMS is deducted even where the situation does not declare it, as
        // with CST 30. A lower rate at the destination can make the difference negative, hence the
        // floor of 0.
        retido = std::max<Currency>(parte(baseRetida, doDestino > 0 ? doDestino : aliquota) - icms, 0);
        if (retido == 0 && !retemIcms(item)) baseRetida = 0;  // the NF-e has no place for it
    }
    const bool proprio = declaraIcmsProprio(item);
    // ALIQ and SUB_TRIBUTARIA carry the same names as the item's inputs, so once calculaNota
    // merges them a later calculation starts from the effective rate and mark, not from the
    // product's.
    Linha valores{{"ALIQ", aliquota}, {"BASE_CALCULO", centavos(proprio ? base : 0)}, {"VALOR_ICMS", centavos(proprio ? icms : 0)},
        {"SUB_TRIBUTARIA", retem ? "S" : "N"}, {"BASE_SUBTRIB", centavos(baseRetida)}, {"VALOR_SUBTRIB", centavos(retido)}};
    return ehServico(item) ? valores.poe("CST", cstDoServico(codigo(item, "CST"))) : valores;
}

// The poverty fund on the retained ICMS, less what the item declares of its own. The back office's NF-e has neither.
Currency fundoRetido(const Linha& item, const Linha& impostos, RegraDosImpostos regra) {
    if (regra == DaRetaguarda) return 0;
    const Currency fcp = std::max<Currency>(numero(item, "FCP"), 0);
    const Currency proprio = item.ou("USA_CSOSN").sim() ? 0 : centavos(parte(numero(impostos, "BASE_CALCULO"), fcp));
    // With FCP 2, a retained base of 140 and an own base of 100, the result is 2.80 less 2.00, or
    // 0.80. Both bases are read from `impostos`, so icmsDoItem must have filled it.
    return std::max<Currency>(centavos(parte(numero(impostos, "BASE_SUBTRIB"), fcp) - proprio), 0);
}

Linha contribuicoesDoItem(const Linha& item, Currency valor) {
    Linha valores;
    for (const QByteArray tributo : {"PIS", "COFINS"}) {
        // The PIS rate decides for both contributions: at 0, COFINS gets no base either. The CST
        // is looked up for each one separately.
        const bool incide = numero(item, "ALIQ_PIS") > 0 && declaraContribuicao(codigo(item, "CST_" + tributo));
        const Currency base = incide ? centavos(valor) : 0;  // as declared: the validators multiply it by the rate
        valores.poe("BC_" + QString(tributo), base);
        valores.poe("VALOR_" + QString(tributo), centavos(parte(base, numero(item, "ALIQ_" + tributo))));
    }
    return valores;
}

}  // namespace

QString Operacao::caso() const { return QString(contribuinte ? "CONT" : "CF") + (noEstado() ? "_EST" : "_FORA"); }

// A product has one group for all other states. Entries are not limited, and a return repeats the rate of the returned note.
Currency Operacao::maiorAliquota() const { return noEstado() || ehDeEntrada(tipo) || ehDeDevolucao(tipo) ? Currency() : interestadual; }

// A limit of 0 means none, so it must not reach std::min, which would wipe out the rate. Under a
// limit of 12, a group at 18 bears 12 and one at 7 keeps 7.
Currency Operacao::aliquotaDe(Currency doGrupo) const { return maiorAliquota() > 0 ? std::min(doGrupo, maiorAliquota()) : doGrupo; }

// Starts from the product's columns for the operation's case, then lets the kind of note and the
// state's row override them, so the order of the steps matters. QUANT, UNIT, DESCONTO,
// DESTACA_ICMS and USA_CSOSN, which the calculation also reads, are not set here.
Linha tributacaoDoItem(const Linha& produto, const Linha& doEstado, const Operacao& operacao) {
    const auto doCaso = [&](const QString& coluna) { return produto.ou(QString(coluna + operacao.caso())); };
    Linha item{{"COD_GRP", doCaso("ICMS_")}, {"CST", doCaso("CST_")}, {"ALIQ", operacao.aliquotaDe(numero(produto, "ALIQUOTA_GRP"))},
        {"REDUCAO_ICMS", doCaso("RED_").moeda()}, {"ALIQ_IPI", doCaso("IPI_").moeda()}, {"ALIQ_PIS", numero(produto, "ALIQUOTA_PIS")},
        {"ALIQ_COFINS", numero(produto, "ALIQUOTA_COFINS")}, {"SUB_TRIBUTARIA", "N"}, {"VR_AGREGADO", 0}, {"ALIQUOTA_FORA_ESTADO", 0},
        {"COD_CFO", Valor()}};
    // A code of nothing but blanks is stored as NULL, not as empty text.
    for (const char* coluna : {"COD_PRO", "NOME_PRO", "COD_NCM", "CEST", "ORIG", "FCP", "UNIDADE", "TIPO_GRP", "ICMS_SERVICO_GRP",
             "CLASSIFICACAO_FISCAL", "CSOSN", "CST_PIS", "CST_COFINS", "CST_IPI"})
        item.poe(coluna, codigo(produto, coluna).isEmpty() ? Valor() : produto[coluna]);

    const bool venda = operacao.tipo == TipoDeNota::Vendas;
    if (venda) item.poe("COD_CFO", doCaso("CFOP_VENDAS_"));
    if (operacao.tipo == TipoDeNota::VendasComCupom && operacao.cfopDoCupom) item.poe("COD_CFO", operacao.cfopDoCupom);

    // The coupon has declared its own.
    const bool semReceita =
        QList{TipoDeNota::VendasComCupom, TipoDeNota::Transferencia, TipoDeNota::DevolucaoSaida, TipoDeNota::OutrasSaidas}.contains(
            operacao.tipo);
    // CST 49 still counts as declaring a base, so it is the zero ALIQ_PIS that keeps both
    // contributions at 0.
    if (semReceita) item.junta({{"CST_PIS", "49"}, {"CST_COFINS", "49"}, {"ALIQ_PIS", 0}, {"ALIQ_COFINS", 0}});

    // Inside the state the margin comes from the product and ALIQUOTA_FORA_ESTADO stays 0, which
    // makes icmsDoItem fall back on the item's own rate.
    if (operacao.contribuinte && operacao.noEstado() && produto.ou("ST_CONT_EST").sim())
        item.poe("SUB_TRIBUTARIA", "S").poe("VR_AGREGADO", numero(produto, "VR_AGREG_CONT_EST"));
    // Outside the state only a row for that state brings retention; without one the item keeps the
    // "N" and the product's CST.
    if (operacao.contribuinte && !operacao.noEstado() && !doEstado.vazia()) {
        item.poe("SUB_TRIBUTARIA", "S").poe("VR_AGREGADO", numero(doEstado, "VR_AGREGADO"));
        item.poe("ALIQUOTA_FORA_ESTADO", numero(doEstado, "ALIQUOTA")).poe("CST", doEstado["CST"]);
        if (venda) item.poe("COD_CFO", doEstado["COD_CFO"]);  // it is the CFOP of a sale
    }
    return item;
}

QString recusaDoCfop(int cfop, const Operacao& operacao) {
    const bool entrada = ehDeEntrada(operacao.tipo);
    // The bool adds 1 outside the state, so entries must start with 1 or 2 and the others with 5
    // or 6.
    if (cfop / 1000 == (entrada ? 1 : 5) + !operacao.noEstado()) return {};
    return QString("CFOP Inválido para %1 %2").arg(entrada ? "Entradas" : "Saídas", operacao.noEstado() ? "no Estado" : "Fora do Estado");
}

bool cfopServe(int cfop, const Operacao& operacao) {
    return recusaDoCfop(cfop, operacao).isEmpty() && cfopDeDevolucao(cfop) == ehDeDevolucao(operacao.tipo);
}

char origemDaMercadoria(const Linha& item) {
    const QString cst = codigo(item, "CST");
    // CST "160" answers '1'; "060" and "60" both defer to ORIG, so a leading 0 does not override
    // the product.
    return cst.size() == 3 && cst[0] != u'0' ? cst[0].toLatin1() : char('0' + item.ou("ORIG").inteiro());
}

Linha impostosDoItem(const Linha& item, RegraDosImpostos regra) {
    // The issuer's rule taxes quantity times price and ignores DESCONTO; the back office taxes
    // what is left after it.
    const Currency valor = regra == DoEmissor ? Currency(numero(item, "QUANT") * numero(item, "UNIT")) : liquidoDoItem(item);
    Linha impostos = icmsDoItem(item, valor, regra);
    impostos.poe("VALOR_FCP_ST", fundoRetido(item, impostos, regra));
    // For goods in the back office the contributions fall on the reduced ICMS base, which is 0
    // where the item has no ICMS rate. Services use the whole value.
    impostos.junta(contribuicoesDoItem(item, regra == DaRetaguarda && !ehServico(item) ? baseDoIcms(item, valor) : valor));
    const Currency ipi = centavos(parte(valor, std::max<Currency>(numero(item, "ALIQ_IPI"), 0)));
    // The fund in VALOR_FCP_ST stays out of the item's total; calculaNota adds it to the note's.
    const Currency total = centavos(valor) + ipi + numero(impostos, "VALOR_SUBTRIB");
    const QString grupo = codigo(item, "TIPO_GRP");
    return impostos.junta({{"VALOR_IPI", ipi}, {"VALOR_TOTAL", total}, {"ISENTAS", grupo == "ISE" ? total : 0},
        {"OUTRAS", QStringList{"ST", "NT", "SN", "OUT"}.contains(grupo) ? total : 0}});
}

Currency liquidoDosItens(const std::vector<Linha>& itens) {
    Currency soma;
    for (const Linha& item : itens) soma += liquidoDoItem(item);
    return soma;
}

void reparteDesconto(Currency desconto, std::vector<Linha>& itens) {
    std::vector<Currency> liquidos;
    // The net values are taken before any DESCONTO changes, so every share rests on the same
    // starting point.
    std::ranges::transform(itens, std::back_inserter(liquidos), liquidoDoItem);
    // A discount of 50 on items worth 30 is cut to 30, and a negative one becomes 0.
    const auto partes = rateia(std::max<Currency>(std::min(desconto, liquidoDosItens(itens)), 0), liquidos);
    for (size_t i = 0; Linha & item : itens) item.poe("DESCONTO", numero(item, "DESCONTO") + partes[i++]);
}

void calculaNota(NotaEmMemoria& nota, RegraDosImpostos regra) {
    Linha& cabecalho = nota.cabecalho;
    if (regra == DaRetaguarda) {
        // reparteDesconto adds to what is there, so without this reset a second calculation would
        // count the discount twice.
        for (Linha& item : nota.itens) item.poe("DESCONTO", 0);
        reparteDesconto(numero(cabecalho, "DESCONTO_NF"), nota.itens);
    }
    const auto fretes = rateiaPorItens(numero(cabecalho, "VALOR_FRETE_NF"), nota.itens);
    Currency produtos, fundos;
    for (size_t i = 0; Linha & item : nota.itens) {
        item.junta(impostosDoItem(item, regra)).poe("FRETE", fretes[i++]);
        produtos += brutoDoItem(item);
        fundos += numero(item, "VALOR_FCP_ST");
    }
    constexpr std::pair<const char*, const char*> somas[] = {{"BASE_CALCULO_ICMS_NF", "BASE_CALCULO"}, {"VALOR_ICMS_NF", "VALOR_ICMS"},
        {"BASE_SUBST_NF", "BASE_SUBTRIB"}, {"VALOR_SUBST_NF", "VALOR_SUBTRIB"}, {"VALOR_IPI_NF", "VALOR_IPI"}, {"VALOR_PIS", "VALOR_PIS"},
        {"VALOR_COFINS", "VALOR_COFINS"}, {"DESCONTO_NF", "DESCONTO"}};
    for (const auto& [daNota, doItem] : somas) {
        Currency soma;
        // Each item is rounded before it is added, so the head agrees with the sum of the items in
        // cents. DESCONTO_NF is rewritten too, with what the items really bear.
        for (const Linha& item : nota.itens) soma += centavos(numero(item, doItem));
        cabecalho.poe(daNota, soma);
    }
    // Must follow the loop above, which writes the discount, IPI and retained ICMS used here.
    // Products 100, fund 0.80, discount 10, IPI 5, retained 7.20 and freight 8 make 111.00. Own
    // ICMS, PIS and COFINS are summed for the head but not added to the total.
    Currency total = produtos + fundos - numero(cabecalho, "DESCONTO_NF");
    for (const char* acrescimo : {"VALOR_IPI_NF", "VALOR_SUBST_NF", "VALOR_FRETE_NF", "VALOR_SEGURO_NF", "OUTRAS_DESPESAS_NF"})
        total += numero(cabecalho, acrescimo);
    cabecalho.poe("VALOR_TOTAL_PROD_NF", produtos).poe("VALOR_TOTAL_NF", total);
}
