#pragma once

#include "fiscal/sped-efd/sped_fiscal.h"

namespace sped::fiscal {
using TodosOsRegistros = Com<TRegistro0000, TRegistro0001, TRegistro0002, TRegistro0005, TRegistro0015, TRegistro0100, TRegistro0150,
    TRegistro0175, TRegistro0190, TRegistro0200, TRegistro0205, TRegistro0206, TRegistro0210, TRegistro0220, TRegistro0221, TRegistro0300,
    TRegistro0305, TRegistro0400, TRegistro0450, TRegistro0460, TRegistro0500, TRegistro0600, TRegistroB001, TRegistroB020, TRegistroB025,
    TRegistroB030, TRegistroB035, TRegistroB350, TRegistroB420, TRegistroB440, TRegistroB460, TRegistroB470, TRegistroB500, TRegistroB510,
    TRegistroC001, TRegistroC100, TRegistroC101, TRegistroC105, TRegistroC110, TRegistroC111, TRegistroC112, TRegistroC113, TRegistroC114,
    TRegistroC115, TRegistroC116, TRegistroC120, TRegistroC130, TRegistroC140, TRegistroC141, TRegistroC160, TRegistroC165, TRegistroC170,
    TRegistroC171, TRegistroC172, TRegistroC173, TRegistroC174, TRegistroC175, TRegistroC176, TRegistroC177, TRegistroC178, TRegistroC179,
    TRegistroC180, TRegistroC181, TRegistroC185, TRegistroC186, TRegistroC190, TRegistroC191, TRegistroC195, TRegistroC197, TRegistroC300,
    TRegistroC310, TRegistroC320, TRegistroC321, TRegistroC330, TRegistroC350, TRegistroC370, TRegistroC380, TRegistroC390, TRegistroC400,
    TRegistroC405, TRegistroC410, TRegistroC420, TRegistroC425, TRegistroC430, TRegistroC460, TRegistroC470, TRegistroC480, TRegistroC465,
    TRegistroC490, TRegistroC495, TRegistroC500, TRegistroC510, TRegistroC590, TRegistroC591, TRegistroC595, TRegistroC597, TRegistroC600,
    TRegistroC601, TRegistroC610, TRegistroC690, TRegistroC700, TRegistroC790, TRegistroC791, TRegistroC800, TRegistroC810, TRegistroC815,
    TRegistroC850, TRegistroC855, TRegistroC857, TRegistroC860, TRegistroC870, TRegistroC880, TRegistroC890, TRegistroC895, TRegistroC897,
    TRegistroD001, TRegistroD100, TRegistroD101, TRegistroD110, TRegistroD120, TRegistroD130, TRegistroD140, TRegistroD150, TRegistroD160,
    TRegistroD161, TRegistroD162, TRegistroD170, TRegistroD180, TRegistroD190, TRegistroD195, TRegistroD197, TRegistroD300, TRegistroD301,
    TRegistroD310, TRegistroD350, TRegistroD355, TRegistroD360, TRegistroD365, TRegistroD370, TRegistroD390, TRegistroD400, TRegistroD410,
    TRegistroD411, TRegistroD420, TRegistroD500, TRegistroD510, TRegistroD530, TRegistroD590, TRegistroD600, TRegistroD610, TRegistroD690,
    TRegistroD695, TRegistroD696, TRegistroD697, TRegistroD700, TRegistroD730, TRegistroD731, TRegistroD735, TRegistroD737, TRegistroD750,
    TRegistroD760, TRegistroD761, TRegistroE001, TRegistroE100, TRegistroE110, TRegistroE111, TRegistroE112, TRegistroE113, TRegistroE115,
    TRegistroE116, TRegistroE200, TRegistroE210, TRegistroE220, TRegistroE230, TRegistroE240, TRegistroE250, TRegistroE300, TRegistroE310,
    TRegistroE311, TRegistroE312, TRegistroE313, TRegistroE316, TRegistroE500, TRegistroE510, TRegistroE520, TRegistroE530, TRegistroE531,
    TRegistroG001, TRegistroG110, TRegistroG125, TRegistroG126, TRegistroG130, TRegistroG140, TRegistroH001, TRegistroH005, TRegistroH010,
    TRegistroH011, TRegistroH020, TRegistroH030, TRegistroK001, TRegistroK010, TRegistroK100, TRegistroK200, TRegistroK210, TRegistroK215,
    TRegistroK220, TRegistroK230, TRegistroK235, TRegistroK250, TRegistroK255, TRegistroK260, TRegistroK265, TRegistroK270, TRegistroK275,
    TRegistroK280, TRegistroK290, TRegistroK291, TRegistroK292, TRegistroK300, TRegistroK301, TRegistroK302, TRegistro1001, TRegistro1010,
    TRegistro1100, TRegistro1105, TRegistro1110, TRegistro1200, TRegistro1210, TRegistro1250, TRegistro1255, TRegistro1300, TRegistro1310,
    TRegistro1320, TRegistro1350, TRegistro1360, TRegistro1370, TRegistro1390, TRegistro1391, TRegistro1400, TRegistro1500, TRegistro1510,
    TRegistro1600, TRegistro1601, TRegistro1700, TRegistro1710, TRegistro1800, TRegistro1900, TRegistro1910, TRegistro1920, TRegistro1921,
    TRegistro1922, TRegistro1923, TRegistro1925, TRegistro1926, TRegistro1960, TRegistro1970, TRegistro1975, TRegistro1980>;
}
