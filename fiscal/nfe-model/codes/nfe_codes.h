#pragma once

// All codes that an invoice carries; code_table.h says how they become text and back.
// Events, services and transport documents have theirs in event_codes.h, service_codes.h and transport_codes.h.

#include "header_codes.h"
#include "option_codes.h"
#include "payment_codes.h"
#include "product_codes.h"
#include "tax_codes.h"

QString CUFtoUF(int cUF);     // 35 is "SP"; empty for no state
int UFtoCUF(QStringView UF);  // -1 for no state
