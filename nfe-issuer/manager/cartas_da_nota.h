#pragma once

// The window with the correction letters of an authorised note.
void abreCartasDaNota(int codNF);
