/*
 * Pairs the enumerations of the invoice header with the short texts that stand for them in the
 * document, through one codigos table for each enumeration. A row holds an enumerator and its
 * text, and in a few tables a description as well. An enumerator's number is only its position in
 * the list and often differs from its code, so conversion has to go through the table and not
 * through a cast. The enumerations are unscoped and share one namespace with the other code
 * headers, so a new enumerator needs a name that none of them uses.
 */
#pragma once

// Codes of the identification, the parties and the references of a document.

#include "code_table.h"

// clang-format off
// tpImp
enum TFiscTipoImpressao : quint8 { tiSemGeracao, tiRetrato, tiPaisagem, tiSimplificado, tiNFCe, tiMsgEletronica };
template <> inline constexpr Codigo<TFiscTipoImpressao> codigos<TFiscTipoImpressao>[] = {
    {tiSemGeracao, "0"}, {tiRetrato, "1"}, {tiPaisagem, "2"}, {tiSimplificado, "3"}, {tiNFCe, "4"}, {tiMsgEletronica, "5"}};

// tpAmb
enum TFiscTipoAmbiente : quint8 { taProducao, taHomologacao };
// taHomologacao is 1 in memory, but the text "1" belongs to taProducao, so a cast in place of the
// table would name the wrong environment.
template <> inline constexpr Codigo<TFiscTipoAmbiente> codigos<TFiscTipoAmbiente>[] = {{taProducao, "1"}, {taHomologacao, "2"}};
// The name is a string typed by hand: renaming the enumeration leaves it unchanged, so the two
// have to be edited together.
template <> inline constexpr const char* nomeDoTipo<TFiscTipoAmbiente> = "TFiscTipoAmbiente";

// tpEmis
enum TFiscTipoEmissao : quint8 { teNormal, teContingencia, teSCAN, teDPEC, teFSDA, teSVCAN, teSVCRS, teSVCSP, teOffLine };
template <> inline constexpr Codigo<TFiscTipoEmissao> codigos<TFiscTipoEmissao>[] = {
    {teNormal, "1"}, {teContingencia, "2"}, {teSCAN, "3"}, {teDPEC, "4"}, {teFSDA, "5"}, {teSVCAN, "6"}, {teSVCRS, "7"}, {teSVCSP, "8"},
    {teOffLine, "9"}};

// procEmi
enum TFiscProcessoEmissao : quint8 { peAplicativoContribuinte, peAvulsaFisco, peAvulsaContribuinte, peContribuinteAplicativoFisco };
template <> inline constexpr Codigo<TFiscProcessoEmissao> codigos<TFiscProcessoEmissao>[] = {
    {peAplicativoContribuinte, "0"}, {peAvulsaFisco, "1"}, {peAvulsaContribuinte, "2"}, {peContribuinteAplicativoFisco, "3"}};

// tpNF
enum TTipoNFe : quint8 { tnEntrada, tnSaida };
template <> inline constexpr Codigo<TTipoNFe> codigos<TTipoNFe>[] = {{tnEntrada, "0"}, {tnSaida, "1"}};

enum TIndicador : quint8 { tiSim, tiNao };
// Position and code run opposite ways: tiSim is 0 and has "1", tiNao is 1 and has "0". Used as a
// bare condition tiSim counts as false, and a zeroed variable means tiSim, so compare with the
// enumerator.
template <> inline constexpr Codigo<TIndicador> codigos<TIndicador>[] = {{tiSim, "1"}, {tiNao, "0"}};

enum TIndicadorEx : quint8 { tieNenhum, tieSim, tieNao };
// The empty text says that nothing was given and is distinct from the "0" of tieNao. Here a zeroed
// variable means tieNenhum, not a yes.
template <> inline constexpr Codigo<TIndicadorEx> codigos<TIndicadorEx>[] = {{tieNenhum, ""}, {tieSim, "1"}, {tieNao, "0"}};

// indIEDest
enum TindIEDest : quint8 { inContribuinte, inIsento, inNaoContribuinte };
// The codes jump from 2 to 9: inNaoContribuinte is 2 in memory, a number that as text would mean
// inIsento.
template <> inline constexpr Codigo<TindIEDest> codigos<TindIEDest>[] = {{inContribuinte, "1"}, {inIsento, "2"}, {inNaoContribuinte, "9"}};

// idDest
enum TnfDestinoOperacao : quint8 { doInterna, doInterestadual, doExterior };
template <> inline constexpr Codigo<TnfDestinoOperacao> codigos<TnfDestinoOperacao>[] = {
    {doInterna, "1"}, {doInterestadual, "2"}, {doExterior, "3"}};

// indFinal
enum TnfConsumidorFinal : quint8 { cfNao, cfConsumidorFinal };
template <> inline constexpr Codigo<TnfConsumidorFinal> codigos<TnfConsumidorFinal>[] = {{cfNao, "0"}, {cfConsumidorFinal, "1"}};

// indPres
enum TnfPresencaComprador : quint8 {
    pcNao, pcPresencial, pcInternet, pcTeleatendimento, pcEntregaDomicilio, pcPresencialForaEstabelecimento, pcOutros,
};
// The first six codes equal the positions; pcOutros breaks the run, being 6 in memory and "9" in
// text.
template <> inline constexpr Codigo<TnfPresencaComprador> codigos<TnfPresencaComprador>[] = {
    {pcNao, "0"}, {pcPresencial, "1"}, {pcInternet, "2"}, {pcTeleatendimento, "3"}, {pcEntregaDomicilio, "4"},
    {pcPresencialForaEstabelecimento, "5"}, {pcOutros, "9"}};

// indIntermed
enum TindIntermed : quint8 { iiSemOperacao, iiOperacaoSemIntermediador, iiOperacaoComIntermediador };
// "0" is an answer of its own and must not be merged with the empty text of iiSemOperacao.
template <> inline constexpr Codigo<TindIntermed> codigos<TindIntermed>[] = {
    {iiSemOperacao, ""}, {iiOperacaoSemIntermediador, "0"}, {iiOperacaoComIntermediador, "1"}};

// finNFe
enum TnfFinalidadeNFe : quint8 { fnNormal, fnComplementar, fnAjuste, fnDevolucao, fnCredito, fnDebito };
template <> inline constexpr Codigo<TnfFinalidadeNFe> codigos<TnfFinalidadeNFe>[] = {
    {fnNormal, "1"}, {fnComplementar, "2"}, {fnAjuste, "3"}, {fnDevolucao, "4"}, {fnCredito, "5"}, {fnDebito, "6"}};

// tpNFDebito
enum TtpNFDebito : quint8 {
    tdNenhum, tdTransferenciaCreditoCooperativa, tdAnulacao, tdDebitosNaoProcessadas, tdMultaJuros, tdTransferenciaCreditoSucessao,
    tdPagamentoAntecipado, tdPerdaEmEstoque, tdDesenquadramentodoSN,
};
// The leading zero is part of the code: tdMultaJuros is "04", not "4".
template <> inline constexpr Codigo<TtpNFDebito> codigos<TtpNFDebito>[] = {
    {tdNenhum, ""}, {tdTransferenciaCreditoCooperativa, "01"}, {tdAnulacao, "02"}, {tdDebitosNaoProcessadas, "03"}, {tdMultaJuros, "04"},
    {tdTransferenciaCreditoSucessao, "05"}, {tdPagamentoAntecipado, "06"}, {tdPerdaEmEstoque, "07"}, {tdDesenquadramentodoSN, "08"}};
template <> inline constexpr const char* nomeDoTipo<TtpNFDebito> = "TtpNFDebito";

// tpNFCredito
enum TtpNFCredito : quint8 {
    tcNenhum, tcMultaJuros, tcApropriacaoCreditoPresumido, tcRetorno, tcReducaoValores, tcTransferenciaCreditoSucessao,
};
// Shares some words with the debit list but not the numbers: tcMultaJuros is "01" where
// tdMultaJuros is "04".
template <> inline constexpr Codigo<TtpNFCredito> codigos<TtpNFCredito>[] = {
    {tcNenhum, ""}, {tcMultaJuros, "01"}, {tcApropriacaoCreditoPresumido, "02"}, {tcRetorno, "03"}, {tcReducaoValores, "04"},
    {tcTransferenciaCreditoSucessao, "05"}};
template <> inline constexpr const char* nomeDoTipo<TtpNFCredito> = "TtpNFCredito";

// mod; the description is the prefix of files, folders and address sections
enum TnfModeloDF : quint8 { moNFe, moNFCe };
// moNFCe has the code "65", while ModeloDFToPrefixo returns its third column, "NFCe".
template <> inline constexpr Codigo<TnfModeloDF> codigos<TnfModeloDF>[] = {{moNFe, "55", "NFe"}, {moNFCe, "65", "NFCe"}};

// The layout
enum TnfVersaoDF : quint8 { ve200, ve300, ve310, ve400 };
// The enumerators must stay in ascending order, because modFreteToDesStr compares them with
// less-than. The texts must stay plain numbers, because VersaoDFToDbl parses them: "3.10" becomes
// 3.1.
template <> inline constexpr Codigo<TnfVersaoDF> codigos<TnfVersaoDF>[] = {
    {ve200, "2.00"}, {ve300, "3.00"}, {ve310, "3.10"}, {ve400, "4.00"}};

// CRT
enum TnfCRT : quint8 { crtSimplesNacional, crtSimplesExcessoReceita, crtRegimeNormal, crtMEI };
// crtRegimeNormal has two rows, so an empty text and "3" mean the same regime and cannot be told
// apart once read. A zeroed variable is crtSimplesNacional instead.
template <> inline constexpr Codigo<TnfCRT> codigos<TnfCRT>[] = {
    {crtRegimeNormal, ""}, {crtSimplesNacional, "1"}, {crtSimplesExcessoReceita, "2"}, {crtRegimeNormal, "3"}, {crtMEI, "4"}};

// mod of refECF
enum TnfECFModRef : quint8 { ECFModRefVazio, ECFModRef2B, ECFModRef2C, ECFModRef2D };
template <> inline constexpr Codigo<TnfECFModRef> codigos<TnfECFModRef>[] = {
    {ECFModRefVazio, ""}, {ECFModRef2B, "2B"}, {ECFModRef2C, "2C"}, {ECFModRef2D, "2D"}};

// indProc
enum TnfIndicadorProcesso : quint8 { ipSEFAZ, ipJusticaFederal, ipJusticaEstadual, ipSecexRFB, ipCONFAZ, ipOutros };
// The codes jump from 4 to 9, so ipOutros is 5 in memory. Its name is one letter away from
// ipOutras in payment_codes.h, which belongs to another enumeration.
template <> inline constexpr Codigo<TnfIndicadorProcesso> codigos<TnfIndicadorProcesso>[] = {
    {ipSEFAZ, "0", "SEFAZ"}, {ipJusticaFederal, "1", "JUSTIÇA FEDERAL"}, {ipJusticaEstadual, "2", "JUSTIÇA ESTADUAL"},
    {ipSecexRFB, "3", "SECEX / RFB"}, {ipCONFAZ, "4", "CONFAZ"}, {ipOutros, "9", "OUTROS"}};

// tpAto
enum TtpAto : quint8 { taNenhum, taTermoAcordo, taRegimeEspecial, taAutorizacaoEspecifica, taAjusteSNIEF, taConvenioICMS };
// The codes have gaps, so they cannot be computed from the position: taRegimeEspecial is 2 in
// memory and "10" in text.
template <> inline constexpr Codigo<TtpAto> codigos<TtpAto>[] = {
    {taNenhum, ""}, {taTermoAcordo, "08"}, {taRegimeEspecial, "10"}, {taAutorizacaoEspecifica, "12"}, {taAjusteSNIEF, "14"},
    {taConvenioICMS, "15"}};

// tpEnteGov
enum TtpEnteGov : quint8 { tcgNenhum, tcgUniao, tcgEstados, tcgDistritoFederal, tcgMunicipios };
template <> inline constexpr Codigo<TtpEnteGov> codigos<TtpEnteGov>[] = {
    {tcgNenhum, ""}, {tcgUniao, "1"}, {tcgEstados, "2"}, {tcgDistritoFederal, "3"}, {tcgMunicipios, "4"}};
template <> inline constexpr const char* nomeDoTipo<TtpEnteGov> = "TtpEnteGov";

// tpOperGov
enum TtpOperGov : quint8 { togNenhum, togFornecimento, togRecebimentoPag };
template <> inline constexpr Codigo<TtpOperGov> codigos<TtpOperGov>[] = {{togNenhum, ""}, {togFornecimento, "1"}, {togRecebimentoPag, "2"}};
template <> inline constexpr const char* nomeDoTipo<TtpOperGov> = "TtpOperGov";
// clang-format on

double VersaoDFToDbl(TnfVersaoDF versao);
// 3.05 gives ve300 and 9 gives ve400. A number below 2 still gives ve200, so no input is refused.
TnfVersaoDF DblToVersaoDF(double versao);  // the newest layout that is not above the number
inline QString ModeloDFToPrefixo(TnfModeloDF modelo) { return descricao(modelo); }
