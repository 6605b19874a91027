#pragma once

#include <optional>

namespace pos {

// The DANFCe of the component's first invoice, on the terminal's printer; nothing when it holds none. Fails when it cannot print.
// The terminal's setting says whether it is previewed, unless the caller does.
void ImprimeDANFCe(std::optional<bool> visualiza = {});

void ImprimeEventoDaNFCe(bool visualiza);  // the events that the component holds, with their invoice

}  // namespace pos
