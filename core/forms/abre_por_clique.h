#pragma once

class Campo;

// A window whose greyed fields wait for something else, as a quantity for its tick. A click into one does that too, and where that asks
// for no keyboard, it is one into any greyed field.
struct AbrePorClique {
    virtual void abreCampo(Campo& cinza) = 0;

protected:
    ~AbrePorClique() = default;
};
