#pragma once

#include "fiscal/nfe-services/fisc_nfe.h"

// The program's component, emptied and set up for the current company with this program's folders. Every action begins with it, and
// stops when it fails.
TFiscNFe& ConfiguraEmissor();
