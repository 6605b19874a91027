/*
 * Holds the conversions that go beyond a plain table lookup: states searched both ways in one
 * private list, layout versions as numbers, and texts that depend on a second argument or on a
 * group of codes.
 */
#include "nfe_codes.h"

namespace {

constexpr struct {
    const char* sigla;
    int codigo;
} estados[] = {{"AC", 12}, {"AL", 27}, {"AP", 16}, {"AM", 13}, {"BA", 29}, {"CE", 23}, {"DF", 53}, {"ES", 32}, {"GO", 52}, {"MA", 21},
    {"MT", 51}, {"MS", 50}, {"MG", 31}, {"PA", 15}, {"PB", 25}, {"PR", 41}, {"PE", 26}, {"PI", 22}, {"RJ", 33}, {"RN", 24}, {"RS", 43},
    {"RO", 11}, {"RR", 14}, {"SC", 42}, {"SP", 35}, {"SE", 28}, {"TO", 17}};

}  // namespace

QString CUFtoUF(int cUF) {
    for (const auto& estado : estados)
        if (estado.codigo == cUF) return QString::fromLatin1(estado.sigla);
    return {};
}

int UFtoCUF(QStringView UF) {
    // The comparison is case-sensitive, so "sp" finds nothing.
    for (const auto& estado : estados)
        if (UF == QLatin1StringView(estado.sigla)) return estado.codigo;
    return -1;
}

double VersaoDFToDbl(TnfVersaoDF versao) { return codigo(versao).toDouble(); }

// Text "3.10" and the literal 3.1 parse to the same double, so ve310 survives the round trip; a
// float 3.1 widened to double lies just below and gives ve300.
TnfVersaoDF DblToVersaoDF(double versao) { return versao < 3 ? ve200 : versao < 3.1 ? ve300 : versao < 4 ? ve310 : ve400; }

QString CSOSNToStrTagPos(TCSOSNIcms situacao) {
    // Several situations share one result, so it cannot be turned back: csosn300 comes out with
    // the code of csosn102.
    if (situacao == csosn103 || situacao == csosn300 || situacao == csosn400) return codigo(csosn102);
    return codigo(situacao == csosn203 ? csosn202 : situacao);
}

QString FormaPagamentoToDescricao(TnfFormaPagamento forma, const QString& xPag) {
    return forma == fpOutro && !xPag.isEmpty() ? xPag : descricao(forma);
}

QString modFreteToDesStr(TnfModalidadeFrete modalidade, TnfVersaoDF versao) {
    // Only these two texts depend on the layout; the other modalities take the table's text in
    // each version.
    if (versao < ve400 && modalidade == mfContaEmitente) return "0 - EMITENTE";
    if (versao < ve400 && modalidade == mfContaDestinatario) return "1 - DEST/REM";
    return descricao(modalidade);
}
