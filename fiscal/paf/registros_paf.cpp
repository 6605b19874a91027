/*
 * Defines the layout of each PAF record as a constant, plus the mapping from a tax group to its
 * one-letter code. Field order here is both the column order in the file and the order in which
 * Registro::linha expects its values, so moving a field affects its callers. The shared pieces are
 * copied into the records as these are built, so they must stay above them. Globals of other
 * source files cannot count on these records during their own construction.
 */
#include "registros_paf.h"

namespace paf {

using namespace fixo;

namespace {

CampoFixo data(const QString& nome) { return momento(nome, "yyyymmdd"); }
CampoFixo hora(const QString& nome) { return momento(nome, "hhnnss"); }

// The widths add up to 92, so U1, P1 and D1 lines have 94 characters with the type.
const Campos estabelecimento{codigo("CNPJ", 14), texto("IE", 14), texto("IM", 14), texto("RAZAOSOCIAL", 50)};
// With the type, 2 + 14 + 14 + 6 = 36 characters.
const Campos total{codigo("CNPJ", 14), texto("IE", 14), numero("TOT_REG", 6)};
const Campos impressora{
    texto("NUM_FAB", 20), texto("MF_ADICIONAL", 1), texto("TIPO_ECF", 7), texto("MARCA_ECF", 20), texto("MODELO_ECF", 20)};
// A shorter printer block than the one above: type and brand are left out and the user number
// comes last.
const Campos usuarioDaImpressora{texto("NUM_FAB", 20), texto("MF_ADICIONAL", 1), texto("MODELO_ECF", 20), numero("NUM_USU", 2)};
// The closing "3" and "2" equal the decimals of QTDE_ITEM and VL_UNIT, as they do in S3 and R05. A
// change of those decimals has to reach these digits too.
const Campos itemDoDAV{texto("COD_ITEM", 14), texto("DESC_ITEM", 100), numero("QTDE_ITEM", 7, 3), texto("UNI_ITEM", 3),
    numero("VL_UNIT", 8, 2), numero("VL_DESCTO", 8, 2), numero("VL_ACRES", 8, 2), numero("VL_TOTAL", 14, 2), texto("SIT_TRIB", 1),
    numero("ALIQ", 4, 2), texto("IND_CANC", 1), literal("3"), literal("2")};
const Campos mesa{codigo("CNPJ", 14), data("DT_ABER"), hora("HR_ABER"), texto("NUM_MESA", 13)};

}  // namespace

// The last argument names the field whose blanks become "?" in an altered record. It must match a
// field name of the layout exactly.
const Registro U1("U1", {estabelecimento}, "RAZAOSOCIAL");
const Registro A2("A2", {Campos{data("DT"), texto("MEIO_PGTO", 25), numero("TIPO_DOC", 1), numero("VL", 12, 2)}}, "MEIO_PGTO");
const Registro P2("P2",
    {Campos{codigo("CNPJ", 14), texto("COD_MERC_SERV", 14), texto("DESC_MERC_SERV", 50), texto("UN_MED", 6), texto("IAT", 1),
        texto("IPPT", 1), texto("ST", 1), numero("ALIQ", 4, 2), numero("VL_UNIT", 12, 2)}},
    "UN_MED");
// The sign has its own field, SINAL, so the quantity is written without one.
const Registro E2("E2",
    {Campos{codigo("CNPJ", 14), texto("COD_MERC", 14), texto("DESC_MERC", 50), texto("UN_MED", 6), texto("SINAL", 1),
        numero("QTDE_EST", 9, 3).semSinal()}},
    "UN_MED");
const Registro E3("E3", {impressora, {data("DT_EST"), hora("HR_EST")}}, "MODELO_ECF");
// The printer block sits in the middle, hence three pieces. CPF_CNPJ has room for the 14 digits of
// a CNPJ, and so for the 11 of a CPF.
const Registro D2("D2",
    {{codigo("CNPJ", 14)}, impressora,
        {numero("COO", 6), codigo("NUM_DAV", 13), data("DT_DAV"), texto("TIT_DAV", 30), numero("VLT_DAV", 8, 2), numero("COO_DFV", 6),
            numero("NUMERO_ECF", 3), texto("NOME_CLIENTE", 40), codigo("CPF_CNPJ", 14)}},
    "MODELO_ECF");
const Registro D3("D3", {{codigo("NUM_DAV", 13), data("DT_INCLUSAO"), numero("NUM_ITEM", 3)}, itemDoDAV}, "DESC_ITEM");
// Shares the item block with D3, but has the moment of the change where D3 has the item number,
// and TIP_ALT after the block's closing digits.
const Registro D4("D4", {{codigo("NUM_DAV", 13), data("DT_ALT"), hora("HR_ALT")}, itemDoDAV, {texto("TIP_ALT", 1)}}, "DESC_ITEM");
const Registro H2("H2",
    {{codigo("CNPJ_CRED_CARTAO", 14)}, impressora,
        {numero("COO", 6), numero("CCF", 6), numero("VLR_TROCO", 13, 2), data("DT_TROCO"), codigo("CPF", 14), numero("TITULO", 7)}},
    "MODELO_ECF");
// No field is marked here, so linha gives the same bytes whether or not the record is valid. The
// same goes for S3, the R records, P9 and D9.
const Registro S2("S2", {mesa, {texto("SITU", 1), numero("VL_TOT", 13, 2), texto("COO_CM", 9), texto("NUM_FAB_CM", 20), texto("COO", 9),
                                   texto("NUM_FAB", 20)}});
const Registro S3("S3", {mesa, {texto("COD_ITEM", 14), texto("DESC_ITEM", 100), numero("QTDE_ITEM", 7, 3), texto("UNI_ITEM", 3),
                                   numero("VL_UNIT", 8, 2), literal("3"), literal("2")}});
// The list of values ends at DT_FIN; the layout itself adds the constant after it.
const Registro R01("R01",
    {impressora, {texto("VERSAO_SB", 10), data("DT_INST_SB"), hora("HR_INST_SB"), numero("NUM_SEQ_ECF", 3), codigo("CNPJ", 14),
                     texto("IE", 14), codigo("CNPJ_SH", 14), texto("IE_SH", 14), texto("IM_SH", 14), texto("NOME_SH", 40),
                     texto("NOME_PAF", 40), texto("VER_PAF", 10), texto("COD_MD5", 32), data("DT_INI"), data("DT_FIN"), literal("0201")}});
const Registro R02("R02", {usuarioDaImpressora, {numero("CRZ", 6), numero("COO", 6), numero("CRO", 6), data("DT_MOV"), data("DT_EMI"),
                                                    hora("HR_EMI"), numero("VL_VBD", 14, 2), literal("N")}});
const Registro R03("R03", {usuarioDaImpressora, {numero("CRZ", 6), texto("TOT_PARCIAL", 7), numero("VL_ACUM", 13, 2)}});
// The constants between the fields take no value: after SUB_DESCTO the caller passes SUB_ACRES,
// then VL_TOT, CANC and NOME_CLI.
const Registro R04("R04",
    {usuarioDaImpressora, {numero("CCF", 6), numero("COO", 6), data("DT_INI"), numero("SUB_DOCTO", 14, 2), numero("SUB_DESCTO", 13, 2),
                              literal("V"), numero("SUB_ACRES", 13, 2), literal("V"), numero("VL_TOT", 14, 2), texto("CANC", 1), zeros(13),
                              literal("D"), texto("NOME_CLI", 40), codigo("CNPJ_CPF", 14)}});
// IND_CANC is followed directly by IAT in the list of values, although 7 + 13 + 13 = 33 zeros
// stand between them in the line. UN_MED has 3 characters here, against 6 in P2 and E2.
const Registro R05("R05",
    {usuarioDaImpressora, {numero("COO", 6), numero("CCF", 6), numero("NUM_ITEM", 3), texto("COD_ITEM", 14), texto("DESC_ITEM", 100),
                              numero("QTDE_ITEM", 7, 3), texto("UN_MED", 3), numero("VL_UNIT", 8, 2), numero("DESCTO_ITEM", 8, 2),
                              numero("ACRES_ITEM", 8, 2), numero("VL_TOT_ITEM", 14, 2), texto("COD_TOT_PARC", 7), texto("IND_CANC", 1),
                              zeros(7), zeros(13), zeros(13), texto("IAT", 1), texto("IPPT", 1), literal("3"), literal("2")}});
const Registro R06("R06", {usuarioDaImpressora, {numero("COO", 6), numero("GNF", 6), numero("GRG", 6), numero("CDC", 4), texto("DENOM", 2),
                                                    data("DT_FIN"), hora("HR_FIN")}});
const Registro P1("P1", {estabelecimento}, "RAZAOSOCIAL");
const Registro P9("P9", {total});
const Registro D1("D1", {estabelecimento}, "RAZAOSOCIAL");
const Registro D9("D9", {total});

const char* situacaoTributaria(const QString& tipoDoGrupo, bool servico) {
    static const std::pair<QStringView, const char*> codigos[] = {{u"TRI", "T"}, {u"ISE", "I"}, {u"ST", "F"}, {u"SER", "S"}};
    // A service gives "S" whatever its group says, so this comes before the table.
    if (servico) return "S";
    // Outer blanks are ignored but case is not: " ISE " gives "I", while "ise" falls through to
    // "N".
    for (const auto& [tipo, codigo] : codigos)
        if (QStringView(tipoDoGrupo).trimmed() == tipo) return codigo;
    return "N";
}

}  // namespace paf
