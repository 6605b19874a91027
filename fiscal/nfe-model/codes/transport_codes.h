#pragma once

// Codes of the transport documents. The NF-e itself uses none of them.

#include "code_table.h"

// clang-format off
enum TModal : quint8 { mdRodoviario, mdAereo, mdAquaviario, mdFerroviario, mdDutoviario, mdMultimodal };
template <> inline constexpr Codigo<TModal> codigos<TModal>[] = {
    {mdRodoviario, "01"}, {mdAereo, "02"}, {mdAquaviario, "03"}, {mdFerroviario, "04"}, {mdDutoviario, "05"}, {mdMultimodal, "06"}};

enum TTipoRodado : quint8 { trNaoAplicavel, trTruck, trToco, trCavaloMecanico, trVAN, trUtilitario, trOutros };
template <> inline constexpr Codigo<TTipoRodado> codigos<TTipoRodado>[] = {
    {trNaoAplicavel, "00"}, {trTruck, "01"}, {trToco, "02"}, {trCavaloMecanico, "03"}, {trVAN, "04"}, {trUtilitario, "05"},
    {trOutros, "06"}};

enum TTipoCarroceria : quint8 { tcNaoAplicavel, tcAberta, tcFechada, tcGraneleira, tcPortaContainer, tcSider };
template <> inline constexpr Codigo<TTipoCarroceria> codigos<TTipoCarroceria>[] = {
    {tcNaoAplicavel, "00"}, {tcAberta, "01"}, {tcFechada, "02"}, {tcGraneleira, "03"}, {tcPortaContainer, "04"}, {tcSider, "05"}};

enum TUnidTransp : quint8 { utRodoTracao, utRodoReboque, utNavio, utBalsa, utAeronave, utVagao, utOutros };
template <> inline constexpr Codigo<TUnidTransp> codigos<TUnidTransp>[] = {
    {utRodoTracao, "1"}, {utRodoReboque, "2"}, {utNavio, "3"}, {utBalsa, "4"}, {utAeronave, "5"}, {utVagao, "6"}, {utOutros, "7"}};

enum TUnidCarga : quint8 { ucContainer, ucULD, ucPallet, ucOutros };
template <> inline constexpr Codigo<TUnidCarga> codigos<TUnidCarga>[] = {
    {ucContainer, "1"}, {ucULD, "2"}, {ucPallet, "3"}, {ucOutros, "4"}};

enum TtpProp : quint8 { tpTACAgregado, tpTACIndependente, tpOutros };
template <> inline constexpr Codigo<TtpProp> codigos<TtpProp>[] = {{tpTACAgregado, "0"}, {tpTACIndependente, "1"}, {tpOutros, "2"}};

enum TUnidMed : quint8 { uM3, uKG, uTON, uUNIDADE, uLITROS, uMMBTU };
template <> inline constexpr Codigo<TUnidMed> codigos<TUnidMed>[] = {
    {uM3, "00"}, {uKG, "01"}, {uTON, "02"}, {uUNIDADE, "03"}, {uLITROS, "04"}, {uMMBTU, "05"}};

enum TTipoNavegacao : quint8 { tnInterior, tnCabotagem };
template <> inline constexpr Codigo<TTipoNavegacao> codigos<TTipoNavegacao>[] = {{tnInterior, "0"}, {tnCabotagem, "1"}};
// clang-format on
