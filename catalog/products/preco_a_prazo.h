#pragma once

#include "core/forms/campos.h"

// The price on credit follows the cash price beside it: it is never lower, and the same where it was the same. Both are compared as they
// stood before the cash price was touched, so that one that was mistyped and put right leaves no trace.
class PrecoAPrazo {
public:
    PrecoAPrazo(TCurrencyEdit& aVista, TCurrencyEdit& aPrazo) : aVista_(aVista), aPrazo_(aPrazo) {
        aPrazo.aoSair([this] { recomeca(); });
    }

    void recomeca() {  // the program has set them
        vistaAntes_ = aVista_;
        prazoAntes_ = aPrazo_;
    }
    void acompanha() { aPrazo_ = prazoAntes_ == vistaAntes_ ? aVista_.quantia() : std::max(prazoAntes_, aVista_.quantia()); }

private:
    TCurrencyEdit &aVista_, &aPrazo_;
    Currency vistaAntes_, prazoAntes_;
};
