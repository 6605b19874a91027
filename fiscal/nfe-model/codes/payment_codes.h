/*
 * Maps the payment and freight codes of an invoice to enumerators and, for the forms of payment,
 * card brands and freight modalities, to the words shown for them. The tables supply the usual
 * text; the two functions at the end replace it where a free text or an older layout has to win.
 * Positions and codes differ in several lists, so values must pass through the tables.
 */
#pragma once

// Codes of payment and freight.

#include "code_table.h"

// clang-format off
// indPag
enum TnfIndicadorPagamento : quint8 { ipVista, ipPrazo, ipOutras, ipNenhum };
// ipNenhum is declared last, so a zeroed variable means ipVista; a payment without the indicator
// has to be set to ipNenhum explicitly.
template <> inline constexpr Codigo<TnfIndicadorPagamento> codigos<TnfIndicadorPagamento>[] = {
    {ipNenhum, ""}, {ipVista, "0"}, {ipPrazo, "1"}, {ipOutras, "2"}};
template <> inline constexpr const char* nomeDoTipo<TnfIndicadorPagamento> = "TnfIndicadorPagamento";

// tPag
enum TnfFormaPagamento : quint8 {
    // The order here is not the order of the codes: the enumerators after fpOutro have codes below
    // its "99", such as "20" for fpPagamentoInstantaneoEstatico.
    fpDinheiro, fpCheque, fpCartaoCredito, fpCartaoDebito, fpCreditoLoja, fpValeAlimentacao, fpValeRefeicao, fpValePresente,
    fpValeCombustivel, fpDuplicataMercantil, fpBoletoBancario, fpDepositoBancario, fpPagamentoInstantaneo, fpTransfBancario,
    fpProgramaFidelidade, fpSemPagamento, fpRegimeEspecial, fpOutro, fpPagamentoInstantaneoEstatico, fpCreditoEmLojaPorDevolucao,
    fpFalhaHardware, fpPagamentoPosterior,
};
// fpDinheiro and fpOutro have two rows each, the first without a description. Once read, an absent
// code looks the same as "01".
template <> inline constexpr Codigo<TnfFormaPagamento> codigos<TnfFormaPagamento>[] = {
    {fpOutro, "99"}, {fpDinheiro, ""},  // an unknown code; an absent one
    {fpDinheiro, "01", "Dinheiro"}, {fpCheque, "02", "Cheque"}, {fpCartaoCredito, "03", "Cartão de Crédito"},
    {fpCartaoDebito, "04", "Cartão de Débito"}, {fpCreditoLoja, "05", "Cartão da Loja (Private Label)"},
    {fpValeAlimentacao, "10", "Vale Alimentação"}, {fpValeRefeicao, "11", "Vale Refeição"}, {fpValePresente, "12", "Vale Presente"},
    {fpValeCombustivel, "13", "Vale Combustível"}, {fpDuplicataMercantil, "14", "Duplicata Mercantil"},
    {fpBoletoBancario, "15", "Boleto Bancário"}, {fpDepositoBancario, "16", "Deposito Bancário"},
    {fpPagamentoInstantaneo, "17", "PIX - Dinâmico"}, {fpTransfBancario, "18", "Transferência Bancária"},
    {fpProgramaFidelidade, "19", "Programa Fidelidade"}, {fpSemPagamento, "90", "Sem Pagamento"},
    {fpRegimeEspecial, "98", "Regime Especial NFF"}, {fpOutro, "99", "Outro"}, {fpPagamentoInstantaneoEstatico, "20", "PIX - Estático"},
    {fpCreditoEmLojaPorDevolucao, "21", "Crédito em Loja"}, {fpFalhaHardware, "22", "Falha de hardware do sistema emissor"},
    {fpPagamentoPosterior, "91", "Pagamento Posterior"}};

// tBand
enum TnfBandeiraCartao : quint8 {
    // bcNenhuma is fixed at 255, the top of quint8, so brands can be added before it without
    // moving it. An array indexed by brand would need 256 places.
    bcVisa, bcMasterCard, bcAmericanExpress, bcSorocred, bcDinersClub, bcElo, bcHipercard, bcAura, bcCabal, bcAlelo, bcBanesCard,
    bcCalCard, bcCredz, bcDiscover, bcGoodCard, bcGreenCard, bcHiper, bcJcB, bcMais, bcMaxVan, bcPolicard, bcRedeCompras, bcSodexo,
    bcValeCard, bcVerocheque, bcVR, bcTicket, bcOutros, bcNenhuma = 255,
};
// The codes of the named brands are the position plus one, up to bcTicket, which is 26 and "27".
// bcOutros is 27 in memory but "99" in text, so a cast would turn it into bcTicket's code.
template <> inline constexpr Codigo<TnfBandeiraCartao> codigos<TnfBandeiraCartao>[] = {
    {bcNenhuma, "", ""}, {bcVisa, "01", "Visa"}, {bcMasterCard, "02", "MasterCard"}, {bcAmericanExpress, "03", "AmericanExpress"},
    {bcSorocred, "04", "Sorocred"}, {bcDinersClub, "05", "Diners Club"}, {bcElo, "06", "Elo"}, {bcHipercard, "07", "Hipercard"},
    {bcAura, "08", "Aura"}, {bcCabal, "09", "Cabal"}, {bcAlelo, "10", "Alelo"}, {bcBanesCard, "11", "BanesCard"},
    {bcCalCard, "12", "CalCard"}, {bcCredz, "13", "Credz"}, {bcDiscover, "14", "Discover"}, {bcGoodCard, "15", "GoodCard"},
    {bcGreenCard, "16", "GreenCard"}, {bcHiper, "17", "Hiper"}, {bcJcB, "18", "JcB"}, {bcMais, "19", "Mais"}, {bcMaxVan, "20", "MaxVan"},
    {bcPolicard, "21", "Policard"}, {bcRedeCompras, "22", "RedeCompras"}, {bcSodexo, "23", "Sodexo"}, {bcValeCard, "24", "ValeCard"},
    {bcVerocheque, "25", "Verocheque"}, {bcVR, "26", "VR"}, {bcTicket, "27", "Ticket"}, {bcOutros, "99", "Outros"}};

// tpIntegra
enum TtpIntegra : quint8 { tiNaoInformado, tiPagIntegrado, tiPagNaoIntegrado };
template <> inline constexpr Codigo<TtpIntegra> codigos<TtpIntegra>[] = {
    {tiNaoInformado, ""}, {tiPagIntegrado, "1"}, {tiPagNaoIntegrado, "2"}};

// modFrete, with the descriptions of layout 4.00
enum TnfModalidadeFrete : quint8 {
    mfContaEmitente, mfContaDestinatario, mfContaTerceiros, mfProprioRemetente, mfProprioDestinatario, mfSemFrete,
};
// mfSemFrete is 5 in memory and "9" in text. The descriptions already contain the code, so they
// are not to be joined to it again.
template <> inline constexpr Codigo<TnfModalidadeFrete> codigos<TnfModalidadeFrete>[] = {
    {mfContaEmitente, "0", "0 - REMETENTE"}, {mfContaDestinatario, "1", "1 - DESTINATARIO"}, {mfContaTerceiros, "2", "2 - TERCEIROS"},
    {mfProprioRemetente, "3", "3 - PROP/REMT"}, {mfProprioDestinatario, "4", "4 - PROP/DEST"}, {mfSemFrete, "9", "9 - SEM FRETE"}};
// clang-format on

enum TnfVersaoDF : quint8;

// xPag counts only for fpOutro and only when filled: "Permuta" replaces the table's text there,
// while fpCheque stays "Cheque".
QString FormaPagamentoToDescricao(TnfFormaPagamento forma, const QString& xPag = {});
// The declaration of TnfVersaoDF above is enough for this signature because it states the
// underlying type; it must remain the same quint8 as in header_codes.h.
QString modFreteToDesStr(TnfModalidadeFrete modalidade, TnfVersaoDF versao);
