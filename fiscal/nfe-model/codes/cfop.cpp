#include "cfop.h"

#include <set>

bool cfopDeDevolucao(int cfop) {
    static const std::set<int> entradas{201, 202, 203, 204, 208, 209, 211, 410, 411, 503, 504, 505, 506, 553, 660, 661, 662, 918, 919};
    static const std::set<int> saidas{201, 202, 208, 209, 210, 211, 410, 411, 412, 413, 503, 553, 555, 556, 660, 661, 662, 918, 919, 921};
    return (cfop < 5000 ? entradas : saidas).contains(cfop % 1000);
}
