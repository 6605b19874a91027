#pragma once

#include <QString>

// Certificates where the system keeps its user's: on Windows in the real place, elsewhere in one that exists as long as this does.
class RepositorioDeTeste {
public:
    RepositorioDeTeste();
    ~RepositorioDeTeste();
    Q_DISABLE_COPY_MOVE(RepositorioDeTeste)

    void guarda(const QString& pfx, const QString& senha = "1234");
    void esvazia();  // as when a token is pulled out
};
