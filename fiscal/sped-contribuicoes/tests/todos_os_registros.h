#pragma once

#include "fiscal/sped-contribuicoes/sped_pis_cofins.h"

namespace sped::contribuicoes {
using TodosOsRegistros = Com<TRegistro0000, TRegistro0001, TRegistro0035, TRegistro0100, TRegistro0110, TRegistro0111, TRegistro0120,
    TRegistro0140, TRegistro0145, TRegistro0150, TRegistro0190, TRegistro0200, TRegistro0205, TRegistro0206, TRegistro0208, TRegistro0400,
    TRegistro0450, TRegistro0500, TRegistro0600, TRegistro0900, TRegistroA001, TRegistroA010, TRegistroA100, TRegistroA110, TRegistroA111,
    TRegistroA120, TRegistroA170, TRegistroC001, TRegistroC010, TRegistroC100, TRegistroC110, TRegistroC111, TRegistroC120, TRegistroC170,
    TRegistroC175, TRegistroC180, TRegistroC181, TRegistroC185, TRegistroC188, TRegistroC190, TRegistroC191, TRegistroC195, TRegistroC198,
    TRegistroC199, TRegistroC380, TRegistroC381, TRegistroC385, TRegistroC395, TRegistroC396, TRegistroC400, TRegistroC405, TRegistroC481,
    TRegistroC485, TRegistroC489, TRegistroC490, TRegistroC491, TRegistroC495, TRegistroC499, TRegistroC500, TRegistroC501, TRegistroC505,
    TRegistroC509, TRegistroC600, TRegistroC601, TRegistroC605, TRegistroC609, TRegistroC800, TRegistroC810, TRegistroC820, TRegistroC830,
    TRegistroC860, TRegistroC870, TRegistroC880, TRegistroC890, TRegistroD001, TRegistroD010, TRegistroD100, TRegistroD101, TRegistroD105,
    TRegistroD111, TRegistroD200, TRegistroD201, TRegistroD205, TRegistroD209, TRegistroD300, TRegistroD309, TRegistroD350, TRegistroD359,
    TRegistroD500, TRegistroD501, TRegistroD505, TRegistroD509, TRegistroD600, TRegistroD601, TRegistroD605, TRegistroD609, TRegistroF001,
    TRegistroF010, TRegistroF100, TRegistroF111, TRegistroF120, TRegistroF129, TRegistroF130, TRegistroF139, TRegistroF150, TRegistroF200,
    TRegistroF205, TRegistroF210, TRegistroF211, TRegistroF500, TRegistroF509, TRegistroF510, TRegistroF519, TRegistroF525, TRegistroF550,
    TRegistroF559, TRegistroF560, TRegistroF569, TRegistroF600, TRegistroF700, TRegistroF800, TRegistroI001, TRegistroI010, TRegistroI100,
    TRegistroI199, TRegistroI200, TRegistroI299, TRegistroI300, TRegistroI399, TRegistroM001, TRegistroM100, TRegistroM105, TRegistroM110,
    TRegistroM115, TRegistroM200, TRegistroM205, TRegistroM210, TRegistroM211, TRegistroM215, TRegistroM220, TRegistroM225, TRegistroM230,
    TRegistroM300, TRegistroM350, TRegistroM400, TRegistroM410, TRegistroM500, TRegistroM505, TRegistroM510, TRegistroM515, TRegistroM600,
    TRegistroM605, TRegistroM610, TRegistroM611, TRegistroM615, TRegistroM620, TRegistroM625, TRegistroM630, TRegistroM700, TRegistroM800,
    TRegistroM810, TRegistroP001, TRegistroP010, TRegistroP100, TRegistroP110, TRegistroP199, TRegistroP200, TRegistroP210, TRegistro1001,
    TRegistro1010, TRegistro1011, TRegistro1020, TRegistro1050, TRegistro1100, TRegistro1101, TRegistro1102, TRegistro1200, TRegistro1210,
    TRegistro1220, TRegistro1300, TRegistro1500, TRegistro1501, TRegistro1502, TRegistro1600, TRegistro1610, TRegistro1620, TRegistro1700,
    TRegistro1800, TRegistro1809, TRegistro1900>;
}
