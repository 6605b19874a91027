#pragma once

// Both ask first, and tell every outcome.
void CancelaNota(int codNF);
void InutilizaNota(int codNF);  // the number of a note that was never authorised
