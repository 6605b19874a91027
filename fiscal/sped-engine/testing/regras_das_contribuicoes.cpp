/*
 * Reads a finished EFD-Contribuições file back and collects contradictions between its records.
 * The constructor checks the frame, then goes through each establishment with the C010 groups of
 * the same CNPJ, and after that through the item lines of the whole file. For each line the tax is
 * recomputed from base and rate, separately for PIS and COFINS. Establishments and groups are tied
 * together by CNPJ alone, so its uniqueness is checked before they are matched.
 */
#include "sped_leitor.h"
#include "sped_lido.h"

using namespace leitor;

namespace {

const QStringList nomes{"0000 COD_VER TIPO_ESCRIT IND_SIT_ESP NUM_REC_ANTERIOR DT_INI DT_FIN NOME CNPJ",
    "0110 COD_INC_TRIB IND_APRO_CRED COD_TIPO_CONT IND_REG_CUM", "0140 COD_EST NOME CNPJ", "C010 CNPJ",
    "C175 CFOP VL_OPR VL_DESC CST_PIS VL_BC_PIS ALIQ_PIS QUANT_BC_PIS ALIQ_QUANT_PIS VL_PIS CST_COFINS VL_BC_COFINS ALIQ_COFINS "
    "QUANT_BC_COFINS ALIQ_QUANT_COFINS VL_COFINS COD_CTA",
    "C381 CST_PIS COD_ITEM VL_ITEM VL_BC_PIS ALIQ_PIS QUANT_BC_PIS ALIQ_QUANT_PIS VL_PIS COD_CTA",
    "C385 CST_COFINS COD_ITEM VL_ITEM VL_BC_COFINS ALIQ_COFINS QUANT_BC_COFINS ALIQ_QUANT_COFINS VL_COFINS COD_CTA",
    "C481 CST_PIS VL_ITEM VL_BC_PIS ALIQ_PIS QUANT_BC_PIS ALIQ_QUANT_PIS VL_PIS COD_ITEM COD_CTA",
    "C485 CST_COFINS VL_ITEM VL_BC_COFINS ALIQ_COFINS QUANT_BC_COFINS ALIQ_QUANT_COFINS VL_COFINS COD_ITEM COD_CTA"};

// Version 2 plus one for each change that has already taken effect on the first day: June 2012
// gives 2, July 2012 gives 3, and any period from January 2020 gives 6.
int leiauteDe(QDate inicio) {
    const QDate mudancas[]{{2012, 7, 1}, {2018, 6, 1}, {2019, 1, 1}, {2020, 1, 1}};
    return 2 + int(std::ranges::count_if(mudancas, [&](QDate desde) { return desde <= inicio; }));
}

struct LeituraDasContribuicoes : Leitura {
    explicit LeituraDasContribuicoes(const QString& arquivo) : Leitura(arquivo, "fiscal/sped-contribuicoes/tests/leiaute.txt", nomes) {
        if (!abertura) return;
        confereMoldura();
        exigeUnicos(raiz.abaixo("0140"), "CNPJ", "P2");
        exigeUnicos(raiz.abaixo("0140"), "COD_EST", "P2");
        for (const Registro* estabelecimento : raiz.abaixo("0140")) confereEstabelecimento(*estabelecimento);
        // The loop over establishments never reaches a C010 whose CNPJ is not listed, so it is
        // caught from this side.
        for (const Registro* bloco : raiz.abaixo("C010")) exige(consta("0140", "CNPJ", *bloco), "P2", "no such 0140", *bloco);
        for (const Registro* linha : raiz.abaixo("C170 C175 C381 C385 C481 C485")) confereLinha(*linha);
        for (const Registro* reducao : raiz.abaixo("C405")) {
            exigeUnicos(reducao->abaixo("C481"), "CST_PIS ALIQ_PIS COD_ITEM", "P8");
            exigeUnicos(reducao->abaixo("C485"), "CST_COFINS ALIQ_COFINS COD_ITEM", "P8");
        }
    }

    // The field must have the same name in the listed record and in the one that refers to it.
    bool consta(const QString& tipo, const QString& campo, const Registro& usuario) const {
        return std::ranges::any_of(raiz.abaixo(tipo), [&](const Registro* listado) { return (*listado)[campo] == usuario[campo]; });
    }

    void confereMoldura() {
        conferePeriodo("P1", leiauteDe(inicio));
        exige((*abertura)["IND_SIT_ESP"].isEmpty(), "P1", "a special situation", *abertura);
        for (const QString tipo : {"0110", "0140"}) exige(!raiz.abaixo(tipo).empty(), "P1", "needs " + tipo, *abertura);
        // Code 2 needs either a 9 in IND_REG_CUM or at least one F500 or F550.
        for (const Registro* regime : raiz.abaixo("0110"))
            exige((*regime)["COD_INC_TRIB"] != u"2" || (*regime)["IND_REG_CUM"] == u"9" || !raiz.abaixo("F500 F550").empty(), "P1",
                "announces a summary", *regime);
        confereBlocos("P2");
    }

    void confereEstabelecimento(const Registro& estabelecimento) {
        const QString cnpj = estabelecimento["CNPJ"];
        // The first eight digits of a CNPJ name the company, the rest its branch and check digits.
        exige(cnpj.left(8) == (*abertura)["CNPJ"].left(8), "P2", "another company's CNPJ", estabelecimento);
        // Collected over the groups of this CNPJ before the tables are checked, since each
        // establishment answers for the tables below its own 0140.
        Registros usuarios;
        for (const Registro* bloco : raiz.abaixo("C010")) {
            if ((*bloco)["CNPJ"] != cnpj) continue;
            std::ranges::copy(bloco->abaixo({}), std::back_inserter(usuarios));
            confereDocumentos(bloco->abaixo("C100"), cnpj);
            for (const Registro* d : bloco->abaixo("C100"))
                exige(cancelado(*d) || !d->abaixo((*d)["COD_MOD"] == u"65" ? "C175" : "C170").empty(), "P4", "no items", *d);
        }
        confereTabelas(estabelecimento, usuarios);
    }

    void confereLinha(const Registro& linha) {
        const bool entrada = (*linha.pai)["IND_OPER"] == u"0";
        exige(linha["COD_CTA"].isEmpty() || consta("0500", "COD_CTA", linha), "P3", "no such account", linha);
        // Codes below 50 belong to entries and the others to outgoing lines; an empty code passes.
        exige(linha["CST_IPI"].isEmpty() || (linha["CST_IPI"].toInt() < 50) == entrada, "P5", "CST_IPI of the other direction", linha);
        for (const QString tributo : {"PIS", "COFINS"})
            if (linha.campos.contains("CST_" + tributo)) confereTributo(linha, tributo, entrada);
    }

    void confereTributo(const Registro& linha, const QString& tributo, bool entrada) {
        const int cst = linha["CST_" + tributo].toInt();
        // 99 passes in both directions. An empty CST reads as 0 and passes in neither.
        exige(entrada ? cst >= 50 : (cst >= 1 && cst <= 49) || cst == 99, "P5", "CST_" + tributo + " of the other direction", linha);

        const QString base = "VL_BC_" + tributo, aliquota = "ALIQ_" + tributo;
        // Looks at the texts, not the values: a written zero already counts as a use of that
        // method. Lines by quantity are not recomputed.
        const bool porValor = !(linha[base] + linha[aliquota]).isEmpty();
        const bool porQuantidade = !(linha["QUANT_BC_" + tributo] + linha["ALIQ_QUANT_" + tributo]).isEmpty();
        exige(!porValor || !porQuantidade, "P7", tributo + " by value and by quantity", linha);
        if (porQuantidade) return;
        // Both in millionths of a cent: half a cent may go either way.
        const qint64 exato = linha.valor(base) / 10'000 * (linha.valor(aliquota) / 100), declarado = linha.valor("VL_" + tributo) * 100;
        // A base of 100,00 at 1,65 gives 10'000 cents times 16'500, or 165'000'000. A declared tax
        // of 1,65 gives the same, and 1,66 would be off by a million and fail.
        exige(std::abs(exato - declarado) <= 500'000, "P6", tributo + " is not base times rate", linha);
    }
};

}  // namespace

QStringList defeitosDaEFDContribuicoes(const QString& arquivo) { return LeituraDasContribuicoes(arquivo).defeitos; }
