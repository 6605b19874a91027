#pragma once

// Choices of the settings; none of them travels in a document.

#include "code_table.h"

// clang-format off
// Writing
enum TFiscTagAssinatura : quint8 { taSempre, taNunca, taSomenteSeAssinada, taSomenteParaNaoAssinada };
enum TForcarGeracaoTag : quint8 { fgtNunca, fgtSomenteProducao, fgtSomenteHomologacao, fgtSempre };

// Printing
enum TPosRecibo : quint8 { prCabecalho, prRodape, prEsquerda };
enum TPosReciboLayout : quint8 { prlPadrao, prlBarra };
enum TnfPercentualTributos : quint8 { ptValorProdutos, ptValorNF, ptPersonalizado };
enum TnfImprimeDescAcrescItem : quint8 { idaiSempre, idaiNunca, idaiComValor };
enum TImprimirUnidQtdeValor : quint8 { iuComercial, iuTributavel, iuComercialETributavel };
enum TnfInformacoesDePagamento : quint8 { eipNunca, eipAdicionais, eipQuadro };
// clang-format on
