#pragma once

namespace pos {

// The DANFCe of the component's first invoice, on the terminal's printer; nothing when it holds none. Fails when it cannot print.
void ImprimeDANFCe();

}  // namespace pos
