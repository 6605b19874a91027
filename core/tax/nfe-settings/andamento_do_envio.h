#pragma once

class TFiscNFe;

// From now on the wait window is up while this component talks to the authority, and says what it does.
void mostraAndamentoDe(TFiscNFe& nfe);
