#pragma once

// All codes that an invoice carries; codetable.h says how they become text and back.
// Events, services and transport documents have theirs in eventcodes.h, servicecodes.h and transportcodes.h.

#include "headercodes.h"
#include "optioncodes.h"
#include "paymentcodes.h"
#include "productcodes.h"
#include "taxcodes.h"

QString CUFtoUF(int cUF);     // 35 is "SP"; empty for no state
int UFtoCUF(QStringView UF);  // -1 for no state
