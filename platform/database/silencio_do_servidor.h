#pragma once

// A server whose power or line is cut says no goodbye, and the system would have whoever asked it something wait for up to two hours.
// After this call a minute without any sign of the server's machine ends the connections that this program has to it.
void limitaSilencioDoServidor();
