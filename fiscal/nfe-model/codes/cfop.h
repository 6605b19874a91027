#pragma once

bool cfopDeDevolucao(int cfop);  // goods that go back, or come back; the authority takes them only in a note of return
