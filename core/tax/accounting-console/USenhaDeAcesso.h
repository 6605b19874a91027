#pragma once

// Asks for one of the station's two access codes, and refuses anything else; while none is set it refuses at once.
void exigeCodigoDeAcesso();
