/*
 * Reads a finished EFD file back as a tree of records and collects the places where they
 * contradict one another. The work happens in the constructor of the reading: it checks the frame
 * and the tables first, then documents, cash register reductions, consumer notes, assessments and
 * inventories, each kind in its own method. The methods mostly compare sums over child records
 * with the totals declared above them, and report under a short code such as E14. They share the
 * period, the opening record and the profile, which must be known before the first check runs.
 */
#include <QRegularExpression>
#include <QSet>

#include "sped_leitor.h"
#include "sped_lido.h"

using namespace leitor;

namespace {

// Each entry is a record type and then its field names in the order of the line, starting after
// REG. The checks ask for fields by these names.
const QStringList nomes{"0000 COD_VER COD_FIN DT_INI DT_FIN NOME CNPJ CPF UF IE COD_MUN IM SUFRAMA IND_PERFIL IND_ATIV", "0220 UNID_CONV",
    "C113 IND_OPER IND_EMIT COD_PART", "C160 COD_PART",
    "C190 CST_ICMS CFOP ALIQ_ICMS VL_OPR VL_BC_ICMS VL_ICMS VL_BC_ICMS_ST VL_ICMS_ST VL_RED_BC VL_IPI",
    "C320 CST_ICMS CFOP ALIQ_ICMS VL_OPR VL_BC_ICMS VL_ICMS VL_RED_BC", "C321 COD_ITEM QTD UNID VL_ITEM",
    "C350 SER SUB_SER NUM_DOC DT_DOC CNPJ_CPF VL_MERC VL_DOC VL_DESC", "C370 NUM_ITEM COD_ITEM QTD UNID VL_ITEM VL_DESC",
    "C390 CST_ICMS CFOP ALIQ_ICMS VL_OPR VL_BC_ICMS VL_ICMS VL_RED_BC", "C420 COD_TOT_PAR VLR_ACUM_TOT NR_TOT",
    "C425 COD_ITEM QTD UNID VL_ITEM", "C460 COD_MOD COD_SIT NUM_DOC DT_DOC VL_DOC",
    "C470 COD_ITEM QTD QTD_CANC UNID VL_ITEM CST_ICMS CFOP ALIQ_ICMS", "C490 CST_ICMS CFOP ALIQ_ICMS VL_OPR VL_BC_ICMS VL_ICMS",
    "C495 ALIQ_ICMS COD_ITEM QTD QTD_CANC UNID",
    "E110 VL_TOT_DEBITOS VL_AJ_DEBITOS VL_TOT_AJ_DEBITOS VL_ESTORNOS_CRED VL_TOT_CREDITOS VL_AJ_CREDITOS VL_TOT_AJ_CREDITOS "
    "VL_ESTORNOS_DEB VL_SLD_CREDOR_ANT VL_SLD_APURADO VL_TOT_DED VL_ICMS_RECOLHER VL_SLD_CREDOR_TRANSPORTAR DEB_ESP",
    "E116 COD_OR VL_OR DT_VCTO COD_REC NUM_PROC IND_PROC PROC TXT_COMPL MES_REF", "H005 DT_INV VL_INV",
    "H010 COD_ITEM UNID QTD VL_UNIT VL_ITEM IND_PROP COD_PART"};

// The first is the key under which items are totalled, the second the record types that hold such
// totals.
const QString combinacao = "CST_ICMS CFOP ALIQ_ICMS", analiticos = "C190 C320 C390 C490";

// The number went up in July 2012 as well as in January of that year, hence the two offsets: June
// 2012 gives 5, July 2012 gives 6, January 2013 gives 7.
int leiauteDe(QDate inicio) { return inicio >= QDate(2012, 7, 1) ? inicio.year() - 2006 : inicio.year() - 2007; }

// A combination whose values add up to zero still gets an entry. Two of these maps are therefore
// equal only if both sides have the same combinations, not just the same amounts.
QMap<QString, qint64> porCombinacao(const Registros& registros, const QString& campo) {
    QMap<QString, qint64> somas;
    for (const Registro* registro : registros) somas[registro->junta(combinacao)] += registro->valor(campo);
    return somas;
}

struct LeituraDaEFD : Leitura {
    QString perfil;

    explicit LeituraDaEFD(const QString& arquivo) : Leitura(arquivo, "fiscal/sped-efd/tests/leiaute.txt", nomes) {
        // Without an opening record there is no period or profile to check against, so nothing
        // below runs.
        if (!abertura) return;
        perfil = (*abertura)["IND_PERFIL"];
        // Records of block 0 are taken out, so that an entry in the tables does not count as a use
        // of another one.
        Registros usuarios = raiz.abaixo({});
        std::erase_if(usuarios, [](const Registro* registro) { return registro->tipo.startsWith(u'0'); });
        confereMoldura();
        confereTabelas(raiz, usuarios);
        confereUnidades(usuarios);
        confereDocumentos(raiz.abaixo("C100"), (*abertura)["CNPJ"]);
        // Cancelled documents are left out here, because they would fail for having no C190.
        for (const Registro* documento : raiz.abaixo("C100"))
            if (!cancelado(*documento)) confereDocumento(*documento);
        for (const Registro* linha : raiz.abaixo(analiticos)) confereAnalitico(*linha);
        for (const Registro* reducao : raiz.abaixo("C405")) confereReducao(*reducao);
        // The condition is the same for the whole file: from 2014 on, the mere presence of a C495
        // is reported.
        for (const Registro* resumo : raiz.abaixo("C495")) exige(inicio.year() < 2014, "E20", "no longer written", *resumo);
        for (const Registro* nota : raiz.abaixo("C350")) confereNotaAoConsumidor(*nota);
        // The loop that follows would pass silently over a file without E110, so its absence is
        // reported on the opening record.
        exige(!raiz.abaixo("E110").empty(), "E22", "no assessment", *abertura);
        for (const Registro* apuracao : raiz.abaixo("E110")) confereApuracao(*apuracao);
        for (const Registro* inventario : raiz.abaixo("H005")) confereInventario(*inventario);
    }

    void confereMoldura() {
        conferePeriodo("E1", leiauteDe(inicio));
        for (const QString tipo : {"0005", "0100", "1010"}) exige(raiz.abaixo(tipo).size() == 1, "E1", "needs one " + tipo, *abertura);
        exige((*abertura)["IND_ATIV"] != u"0" || !raiz.abaixo("0002").empty(), "E1", "an industry needs 0002", *abertura);
        for (const Registro* contador : raiz.abaixo("0100")) exige(!(*contador)["EMAIL"].isEmpty(), "E1", "no e-mail", *contador);
        // Exactly thirteen answers of S or N: a blank, another letter or a further field breaks
        // the match.
        for (const Registro* respostas : raiz.abaixo("1010"))
            exige(respostas->linha.contains(QRegularExpression("^\\|1010(\\|[SN]){13}\\|$")), "E1", "needs 13 answers", *respostas);
        confereBlocos("E2");
    }

    void confereUnidades(const Registros& usuarios) {
        for (const Registro* u : raiz.abaixo("0190"))
            exige((*u)["UNID"].size() <= 6 && (*u)["UNID"] != (*u)["DESCR"], "E6", "too long, or its own description", *u);
        for (const Registro* texto : raiz.abaixo("0450")) exige((*texto)["TXT"].size() <= 255, "E6", "too long", *texto);
        // Holds pairs of item and unit, not units alone. An item A1 kept in CX with a 0220 for UN
        // accepts A1|CX and A1|UN, while another item may still not use UN.
        QSet<QString> aceitas;
        for (const Registro* item : raiz.abaixo("0200")) {
            aceitas << item->junta("COD_ITEM UNID_INV");
            for (const Registro* outra : item->abaixo("0220")) aceitas << (*item)["COD_ITEM"] + u'|' + (*outra)["UNID_CONV"];
        }
        for (const Registro* usuario : usuarios)
            if (usuario->campos.contains("UNID"))
                exige(aceitas.contains(usuario->junta("COD_ITEM UNID")), "E6", "not the item's unit", *usuario);
    }

    void confereDocumento(const Registro& d) {
        const Registros itens = d.abaixo("C170"), linhas = d.abaixo("C190");
        const bool proprio = d["IND_EMIT"] == u"0", entrada = d["IND_OPER"] == u"0";
        // The fields are joined and the separators removed, so what remains is empty only if each
        // field is. A written zero counts as filled.
        if (d["COD_MOD"] == u"65")
            exige(d.junta("COD_PART VL_BC_ICMS_ST VL_ICMS_ST VL_IPI VL_PIS VL_COFINS VL_PIS_ST VL_COFINS_ST").remove(u'|').isEmpty(), "E10",
                "fields that an NFC-e leaves empty", d);
        exige(!linhas.empty(), "E11", "no C190", d);
        // Own documents of models 55 and 65 must come without items. Others need them, except in
        // profile C.
        if (proprio && entre(d["COD_MOD"], "55 65"))
            exige(itens.empty(), "E11", "takes no C170", d);
        else
            exige(!itens.empty() || perfil == u"C", "E11", "no C170", d);

        // The comparison below adds up lines of equal combination and would hide a repeated one,
        // so repetition needs this check of its own.
        exigeUnicos(linhas, combinacao, "E14");
        // Documents without C170 have nothing to compare and pass here.
        for (const QString campo : {"VL_BC_ICMS", "VL_ICMS"})
            exige(
                itens.empty() || porCombinacao(itens, campo) == porCombinacao(linhas, campo), "E14", "C170 and C190 differ in " + campo, d);
        for (const Registro* linha : linhas) {
            exige(entre((*linha)["CFOP"].left(1), entrada ? "1 2 3" : "5 6 7"), "E14", "CFOP of the other direction", *linha);
            // Concerns entries issued by someone else; own documents and outgoing ones may carry
            // ST.
            exige(proprio || !entrada || linha->valor("VL_ICMS_ST") == 0, "E17", "a purchase's ST is no credit", *linha);
        }
        for (const QString campo : {"VL_BC_ICMS", "VL_ICMS", "VL_BC_ICMS_ST", "VL_ICMS_ST", "VL_IPI"})
            exigeSoma(d, campo, soma(linhas, campo), "E15");
        exigeSoma(d, "VL_DOC", soma(linhas, "VL_OPR"), "E15");
    }

    // The last two digits of the CST tell the taxation, so 020 and 120 are treated alike. C490 has
    // no VL_RED_BC, which is why the field is looked for before it is judged.
    void confereAnalitico(const Registro& linha) {
        const QString tributacao = linha["CST_ICMS"].right(2);
        if (entre(tributacao, "20 70") && linha.campos.contains("VL_RED_BC"))
            exige(linha.valor("VL_RED_BC") > 0, "E16", "no reduction", linha);
        if (entre(tributacao, "30 40 41 50 60"))
            exige(linha.valor("VL_BC_ICMS") + linha.valor("ALIQ_ICMS") + linha.valor("VL_ICMS") == 0, "E16", "this CST has no ICMS", linha);
    }

    // Works from the reduction down: its totals against the gross sale, the items against each
    // total, and finally the C490 against the items sold.
    void confereReducao(const Registro& reducao) {
        exige(inicio <= reducao.data("DT_DOC") && reducao.data("DT_DOC") <= fim, "E12", "outside the period", reducao);
        Registros totais = reducao.abaixo("C420");
        exigeUnicos(totais, "COD_TOT_PAR NR_TOT", "E18");
        // These totals are not part of the gross sale. They go after the check for duplicates,
        // which covers them too, and before the sums, which must not include them.
        std::erase_if(totais, [](const Registro* total) { return entre((*total)["COD_TOT_PAR"], "OPNF DO AO Can-O IOF"); });
        exigeSoma(reducao, "VL_BRT", soma(totais, "VLR_ACUM_TOT"), "E18");

        if (perfil == u"A") exige(reducao.abaixo("C425").empty(), "E19", "C425 in profile A", reducao);
        if (perfil == u"B") exige(reducao.abaixo("C460").empty(), "E19", "C460 in profile B", reducao);
        // Matches totals of goods such as 01T1800, T1800, F1, I1 or N1.
        static const QRegularExpression deMercadorias("^(\\d*T\\d{4}|[FIN]\\d+)$");
        // In profile B a goods total without any C425 is compared as well, with an empty sum, so
        // missing items show up unless the total is zero. Elsewhere a total is compared if it has
        // records below it.
        for (const Registro* total : totais)
            if (!total->filhos.empty() || (perfil == u"B" && (*total)["COD_TOT_PAR"].contains(deMercadorias)))
                exigeSoma(*total, "VLR_ACUM_TOT", soma(total->abaixo("C425"), "VL_ITEM"), "E19");
        for (const Registro* cupom : reducao.abaixo("C460")) exigeSoma(*cupom, "VL_DOC", soma(cupom->abaixo("C470"), "VL_ITEM"), "E19");

        exigeUnicos(reducao.abaixo("C490"), combinacao, "E20");
        if (perfil != u"A") return;
        // Each C490 takes its combination out of the map, and a combination that no item has
        // yields zero. What is left was sold without a C490: with 100 under one combination and 50
        // under another, a single C490 for the first leaves 50, reported on the reduction.
        auto vendido = porCombinacao(reducao.abaixo("C470"), "VL_ITEM");
        for (const Registro* linha : reducao.abaixo("C490")) exigeSoma(*linha, "VL_OPR", vendido.take(linha->junta(combinacao)), "E20");
        for (const qint64 resto : vendido) exige(resto == 0, "E20", "C470 without their C490", reducao);
    }

    void confereNotaAoConsumidor(const Registro& nota) {
        exigeSoma(nota, "VL_DOC", nota.valor("VL_MERC") - nota.valor("VL_DESC"), "E21");
        exigeSoma(nota, "VL_DOC", soma(nota.abaixo("C390"), "VL_OPR"), "E21");
    }

    void confereApuracao(const Registro& a) {
        qint64 debitos = 0, creditos = 0;
        // The sums run over the whole file, not over children of the assessment. CFOP from 5000 up
        // are debits and lower ones credits, except that 1605 and 5605 change sides.
        for (const Registro* linha : raiz.abaixo(analiticos)) {
            const int cfop = (*linha)["CFOP"].toInt();
            (cfop == 1605 || (cfop >= 5000 && cfop != 5605) ? debitos : creditos) += linha->valor("VL_ICMS");
        }
        exigeSoma(a, "VL_TOT_DEBITOS", debitos, "E23");
        exigeSoma(a, "VL_TOT_CREDITOS", creditos, "E23");
        // A positive balance is payable and a negative one is carried forward, never both. Debits
        // of 1000, credits of 700 and an earlier credit of 500 give -200: the first two fields
        // must be 0 and the third 200.
        const qint64 saldo = a.valor("VL_TOT_DEBITOS") - a.valor("VL_TOT_CREDITOS") - a.valor("VL_SLD_CREDOR_ANT");
        exigeSoma(a, "VL_SLD_APURADO", std::max<qint64>(saldo, 0), "E24");
        exigeSoma(a, "VL_ICMS_RECOLHER", std::max<qint64>(saldo, 0), "E24");
        exigeSoma(a, "VL_SLD_CREDOR_TRANSPORTAR", std::max<qint64>(-saldo, 0), "E24");
        // The payments cover DEB_ESP too, so it is subtracted first: E116 of 1200 with DEB_ESP of
        // 200 must leave 1000 to pay.
        exigeSoma(a, "VL_ICMS_RECOLHER", soma(a.abaixo("E116"), "VL_OR") - a.valor("DEB_ESP"), "E25");
        for (const Registro* guia : a.abaixo("E116")) {
            // The text becomes the first day of its month, so the month of the period itself
            // passes and the next one does not. An invalid date compares as earlier than any
            // other, hence the separate question.
            const QDate mes = QDate::fromString((*guia)["MES_REF"], "MMyyyy");
            exige(mes.isValid() && mes <= fim, "E25", "MES_REF is missing or after the period", *guia);
        }
    }

    void confereInventario(const Registro& inventario) {
        const QDate dia = inventario.data("DT_INV");
        const bool fimDoAno = dia.month() == 12 && dia.day() == 31;
        exigeSoma(inventario, "VL_INV", soma(inventario.abaixo("H010"), "VL_ITEM"), "E27");
        exige(inventario.valor("VL_INV") > 0 || inventario.filhos.empty(), "E27", "items without value", inventario);
        // A year-end inventory may be delivered up to February: two months after 31 December 2023
        // is 29 February 2024, so a period starting on 1 March is too late.
        exige(dia.isValid() && dia <= fim && (!fimDoAno || inicio <= dia.addMonths(2)), "E27", "not of this period", inventario);
        // One item may appear several times if its ownership or its participant differs.
        exigeUnicos(inventario.abaixo("H010"), "COD_ITEM IND_PROP COD_PART", "E27");
    }
};

}  // namespace

QStringList defeitosDaEFD(const QString& arquivo) { return LeituraDaEFD(arquivo).defeitos; }
