/*
 * Covers the codes of an item's goods, mainly imports, vehicles and weapons. Closed lists are
 * enumerations with codigos tables, some with a description for display. The vehicle codes that
 * stay plain numbers or strings have no enumeration; functions turn them directly into printed
 * text and answer an unlisted code with a fallback instead of an error.
 */
#pragma once

// Codes of the goods of an item.

#include "code_table.h"

// clang-format off
// indTot
enum TnfIndicadorTotal : quint8 { itSomaTotalNFe, itNaoSomaTotalNFe };
// Position and code are swapped: itSomaTotalNFe is 0 and has "1". A cast would state the opposite,
// and a zeroed variable means that the item counts in the total.
template <> inline constexpr Codigo<TnfIndicadorTotal> codigos<TnfIndicadorTotal>[] = {{itNaoSomaTotalNFe, "0"}, {itSomaTotalNFe, "1"}};

// indEscala
enum TnfIndEscala : quint8 { ieRelevante, ieNaoRelevante, ieNenhum };
// ieNenhum is declared last, so a zeroed variable means ieRelevante and not an absent code.
template <> inline constexpr Codigo<TnfIndEscala> codigos<TnfIndEscala>[] = {{ieNenhum, ""}, {ieRelevante, "S"}, {ieNaoRelevante, "N"}};

// indImport
enum TindImport : quint8 { iiNacional, iiImportado };
template <> inline constexpr Codigo<TindImport> codigos<TindImport>[] = {{iiNacional, "0"}, {iiImportado, "1"}};

// tpGuia
enum TtpGuia : quint8 { tpgNenhum, tpgGTA, tpgTTA, tpgDTA, tpgATV, tpgPTV, tpgGTV, tpgGuiaFlorestal };
template <> inline constexpr Codigo<TtpGuia> codigos<TtpGuia>[] = {
    {tpgNenhum, ""}, {tpgGTA, "1"}, {tpgTTA, "2"}, {tpgDTA, "3"}, {tpgATV, "4"}, {tpgPTV, "5"}, {tpgGTV, "6"}, {tpgGuiaFlorestal, "7"}};
template <> inline constexpr const char* nomeDoTipo<TtpGuia> = "TtpGuia";

// tpViaTransp
enum TnfTipoViaTransp : quint8 {
    tvMaritima, tvFluvial, tvLacustre, tvAerea, tvPostal, tvFerroviaria, tvRodoviaria, tvConduto, tvMeiosProprios, tvEntradaSaidaFicta,
    tvCourier, tvEmMaos, tvPorReboque,
};
// The code is the position plus one, without a leading zero: tvMaritima is 0 and "1", tvPorReboque
// is 12 and "13".
template <> inline constexpr Codigo<TnfTipoViaTransp> codigos<TnfTipoViaTransp>[] = {
    {tvMaritima, "1"}, {tvFluvial, "2"}, {tvLacustre, "3"}, {tvAerea, "4"}, {tvPostal, "5"}, {tvFerroviaria, "6"}, {tvRodoviaria, "7"},
    {tvConduto, "8"}, {tvMeiosProprios, "9"}, {tvEntradaSaidaFicta, "10"}, {tvCourier, "11"}, {tvEmMaos, "12"}, {tvPorReboque, "13"}};

// tpIntermedio
enum TnfTipoIntermedio : quint8 { tiContaPropria, tiContaOrdem, tiEncomenda };
template <> inline constexpr Codigo<TnfTipoIntermedio> codigos<TnfTipoIntermedio>[] = {
    {tiContaPropria, "1"}, {tiContaOrdem, "2"}, {tiEncomenda, "3"}};

// tpOp of a new vehicle
enum TnfTipoOperacao : quint8 { toVendaConcessionaria, toFaturamentoDireto, toVendaDireta, toOutros };
// toOutros is 3 in memory and "0" in text, while "3" belongs to toVendaDireta. The descriptions
// begin with the code, so printing both would show it twice.
template <> inline constexpr Codigo<TnfTipoOperacao> codigos<TnfTipoOperacao>[] = {
    {toVendaConcessionaria, "1", "1-VENDA CONCESSIONÁRIA"}, {toFaturamentoDireto, "2", "2-FAT. DIRETO CONS. FINAL"},
    {toVendaDireta, "3", "3-VENDA DIRETA"}, {toOutros, "0", "0-OUTROS"}};

// condVeic
enum TnfCondicaoVeiculo : quint8 { cvAcabado, cvInacabado, cvSemiAcabado };
template <> inline constexpr Codigo<TnfCondicaoVeiculo> codigos<TnfCondicaoVeiculo>[] = {
    {cvAcabado, "1", "1-ACABADO"}, {cvInacabado, "2", "2-INACABADO"}, {cvSemiAcabado, "3", "3-SEMI-ACABADO"}};

// tpArma
enum TnfTipoArma : quint8 { taUsoPermitido, taUsoRestrito };
template <> inline constexpr Codigo<TnfTipoArma> codigos<TnfTipoArma>[] = {
    {taUsoPermitido, "0", "0-USO PERMITIDO"}, {taUsoRestrito, "1", "1-USO RESTRITO"}};
// clang-format on

// How the DANFE prints the free codes of a new vehicle.
QString VeiculosRestricaoStr(int tpRest);
// The text is compared as a number, so a leading zero makes no difference.
QString VeiculosCorDENATRANStr(const QString& cCorDENATRAN);
QString VeiculosVinStr(const QString& VIN);
QString VeiculosEspecieStr(int espVeic);
QString VeiculosTipoStr(int tpVeic);
// Knows the codes 1 to 27 and marks others as undefined.
QString VeiculosCombustivelStr(const QString& tpComb);

// "3" gives "03 - DIESEL"; the wording and the spaces around the hyphen differ from
// VeiculosCombustivelStr, so the two are not interchangeable in output.
QString descricaoDoCombustivel(const QString& tpComb);  // the older, shorter list; any other code is given back
