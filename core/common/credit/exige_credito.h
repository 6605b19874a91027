#pragma once

class Peca;

struct OpCredito {
    bool comSituacao = false;  // shows his situation even when nothing is against him
    bool liberado = false;     // he was released before: only these two still count
};

// Refuses a deactivated or blocked customer, and asks for the release password for one who is too late or owes more than his limit.
// The default customer of the company has no limit.
void exigeCredito(int cliente, Peca& foco, OpCredito op = {});
