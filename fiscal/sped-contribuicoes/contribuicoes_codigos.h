#pragma once

#include <array>

#include "fiscal/sped-engine/sped_documentos.h"

// Coded fields hold the text of the layout. The choices that programs make have names; any other is given as its text.
// The lists are for settings that keep a choice by its position.
namespace sped::contribuicoes {

using namespace codigos;

// COD_VER; two versions share one number
inline constexpr Versao vlVersao100{1}, vlVersao101{2}, vlVersao200{2}, vlVersao201{3}, vlVersao202{4}, vlVersao310{5}, vlVersao320{6};
inline constexpr std::array versoes{vlVersao100, vlVersao101, vlVersao200, vlVersao201, vlVersao202, vlVersao310, vlVersao320};
// TIPO_ESCRIT
inline constexpr Codigo tpEscrOriginal{u"0"}, tpEscrRetificadora{u"1"};
// IND_SIT_ESP
inline constexpr Codigo indSitAbertura{u"0"}, indSitCisao{u"1"}, indSitFusao{u"2"}, indSitIncorporacao{u"3"}, indSitEncerramento{u"4"},
    indNenhum{u""};
// IND_NAT_PJ
inline constexpr Codigo indNatPJSocEmpresariaGeral{u"00"}, indNatPJSocCooperativa{u"01"}, indNatPJNenhum{u""};
// IND_ATIV
inline constexpr Codigo indAtivIndustrial{u"0"}, indAtivPrestadorServico{u"1"}, indAtivComercio{u"2"}, indAtivoFincanceira{u"3"},
    indAtivoImobiliaria{u"4"}, indAtivoOutros{u"9"};
// COD_INC_TRIB
inline constexpr Codigo codEscrOpIncNaoCumulativo{u"1"}, codEscrOpIncCumulativo{u"2"}, codEscrOpIncAmbos{u"3"};
inline constexpr std::array regimesDeApuracao{codEscrOpIncNaoCumulativo, codEscrOpIncCumulativo, codEscrOpIncAmbos};
// IND_APRO_CRED
inline constexpr Codigo indMetodoApropriacaoDireta{u"1"}, indMetodoDeRateioProporcional{u"2"};
inline constexpr std::array metodosDeApropriacao{indMetodoApropriacaoDireta, indMetodoDeRateioProporcional};
// COD_TIPO_CONT
inline constexpr Codigo codIndTipoConExclAliqBasica{u"1"}, codIndTipoAliqEspecificas{u"2"};
inline constexpr std::array tiposDeContribuicao{codIndTipoConExclAliqBasica, codIndTipoAliqEspecificas};
// IND_REG_CUM
inline constexpr Codigo codRegimeCaixa{u"1"}, codRegimeCompetEscritConsolidada{u"2"}, codRegimeCompetEscritDetalhada{u"9"};
// COD_NAT_CC
inline constexpr Codigo ncgAtivo{u"01"}, ncgPassivo{u"02"}, ncgLiquido{u"03"}, ncgResultado{u"04"}, ncgCompensacao{u"05"}, ncgOutras{u"09"};
// IND_CTA
inline constexpr Codigo indCTASintetica{u"S"}, indCTAnalitica{u"A"};
// IND_ESCRI
inline constexpr Codigo IndEscriConsolidado{u"1"}, IndEscriIndividualizado{u"2"};
// COD_SIT
inline constexpr Codigo sdfRegular{u"00"}, sdfExtRegular{u"01"}, sdfCancelado{u"02"}, sdfExtCancelado{u"03"}, sdfDenegado{u"04"},
    sdfInutilizado{u"05"}, sdfComplementar{u"06"}, sdfExtComplementar{u"07"}, sdfEspecial{u"08"};
// IND_PROC
inline constexpr Codigo opJusticaFederal{u"1"}, opSecexRFB{u"3"}, opOutros{u"9"}, opNenhum{u""};
// Tax situations are given as their two or three digits.
inline constexpr Codigo stpisValorAliquotaNormal{u"01"}, stpisValorAliquotaPorST{u"05"}, stpisOutrasOperacoes{u"99"}, stpisNenhum{u""};
inline constexpr Codigo stcofinsValorAliquotaNormal{u"01"}, stcofinsValorAliquotaPorST{u"05"}, stcofinsOutrasOperacoes{u"99"},
    stcofinsNenhum{u""};
inline constexpr Codigo stipiEntradaRecuperacaoCredito{u"00"}, stipiOutrasSaidas{u"99"}, stipiVazio{u""}, sticmsNenhum{u""};

// The text itself when it is exactly one of the situations, else none: "1" is not "01".
QString StrToCstPis(const QString& texto);
inline QString StrToCstCofins(const QString& texto) { return StrToCstPis(texto); }

}  // namespace sped::contribuicoes
