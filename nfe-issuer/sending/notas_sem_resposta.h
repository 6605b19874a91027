#pragma once

// Asks about the notes that left this station and whose answer was never stored, and tells what became of each.
void ApuraNotasSemResposta();
