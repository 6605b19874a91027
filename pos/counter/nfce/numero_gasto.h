#pragma once

namespace pos {

// Whether a file of this station shows the company's NFC-e of that number as authorised, denied or voided: after a restore the database
// does not know. Of this year and the last.
bool numeroGasto(int serie, int numero);

}  // namespace pos
