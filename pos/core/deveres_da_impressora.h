#pragma once

namespace pos {

// What a fiscal printer asks for between sales. pos/paf/printer, which stands above the callers, sets these at the program's start.
struct DeveresDaImpressora {
    void (*GravaReducaoZAutomatica)() = [] {};             // records what the printer did and the database was never told
    bool (*VerificaEcfBloqueada)() = [] { return true; };  // makes a pending Z or X; false after saying that today has had its Z
};

inline constinit DeveresDaImpressora deveresDaImpressora;

}  // namespace pos
