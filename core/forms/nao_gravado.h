#pragma once

// A window that is no registry, and keeps typed work that is not stored yet: the end of the computer's session waits for it.
struct ComNaoGravado {
    virtual bool naoGravado() const = 0;

protected:
    ~ComNaoGravado() = default;
};
