#pragma once

class Campo;

// A window whose greyed fields wait for something else, as a quantity for its tick. A click into one does that too.
struct AbrePorClique {
    virtual void abreCampo(Campo& cinza) = 0;

protected:
    ~AbrePorClique() = default;
};
