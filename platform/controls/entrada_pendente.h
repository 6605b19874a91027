#pragma once

// What is typed or clicked during a wait is served after it, which a cashier needs. After something that must not happen twice,
// as a printout of a thousand pages, this throws it away; only Esc is kept.
void descartaEntradaPendente();
