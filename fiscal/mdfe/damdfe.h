#pragma once

#include "platform/report/impresso.h"

// The printout of an authorised manifest, from its stored text (mdfeProc).
Relatorio damdfe(const QByteArray& xml, bool paisagem);
