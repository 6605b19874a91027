#pragma once

#include "sped_registro.h"

// Codes and rules that both files have.
namespace sped {

namespace codigos {

using sped::imComDados, sped::imSemDados, sped::nada;

// TIPO_ITEM
inline constexpr Codigo tiMercadoriaRevenda{u"00"}, tiMateriaPrima{u"01"}, tiEmbalagem{u"02"}, tiProdutoProcesso{u"03"},
    tiProdutoAcabado{u"04"}, tiSubproduto{u"05"}, tiProdutoIntermediario{u"06"}, tiMaterialConsumo{u"07"}, tiAtivoImobilizado{u"08"},
    tiServicos{u"09"}, tiOutrosInsumos{u"10"}, tiOutras{u"99"};
// IND_OPER
inline constexpr Codigo tpEntradaAquisicao{u"0"}, tpSaidaPrestacao{u"1"};
// IND_EMIT
inline constexpr Codigo edEmissaoPropria{u"0"}, edTerceiros{u"1"};
// IND_PGTO. Like the freight, it holds the latest text; the record turns it into that of the period.
inline constexpr Codigo tpVista{u"0"}, tpPrazo{u"1"}, tpOutros{u"2"}, tpSemPagamento{u"9"}, tpNenhum{u""};
// IND_FRT
inline constexpr Codigo tfPorContaEmitente{u"0"}, tfPorContaDestinatario{u"1"}, tfPorContaTerceiros{u"2"}, tfProprioPorContaRemetente{u"3"},
    tfProprioPorContaDestinatario{u"4"}, tfSemCobrancaFrete{u"9"}, tfNenhum{u""};
// IND_MOV of an item
inline constexpr Codigo mfSim{u"0"}, mfNao{u"1"};
// IND_APUR
inline constexpr Codigo iaMensal{u"0"}, iaDecendial{u"1"}, iaNenhum{u""};

}  // namespace codigos
using namespace codigos;

bool anulado(const QString& COD_SIT);  // cancelled, denied, or a voided number
bool noBrasil(const QString& COD_PAIS);

void freteSemTransporteProprio(Texto& IND_FRT);                // own transport counts as paid by its owner
void freteAntigo(Texto& IND_FRT);                              // the first table, which began with the third party
void pagamentoDoPeriodo(const TFiscSPED& a, Texto& IND_PGTO);  // "no payment" gave way to "others" in July 2012

void confereParticipante(const TFiscSPED& a, const QString& COD_PART, const QString& NOME, const QString& CNPJ, const QString& CPF);
void confereConta(const TFiscSPED& a, const QString& COD_NAT_CC, const QString& IND_CTA);

}  // namespace sped
