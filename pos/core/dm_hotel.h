#pragma once

namespace pos {

// What the counter asks of the hotel. pos/documents/hotel, which stands above it, sets this at the program's start.
struct TDMHotel {
    void (*ImprimeFechamentoHotel)(int conta) = [](int) {};  // the bill of a room that was just paid; never inside `escreve`
};

inline constinit TDMHotel DMHotel;

}  // namespace pos
