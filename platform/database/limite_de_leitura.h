#pragma once

#include <QString>

// While it lives, the rows that the queries of this thread give take at most so much memory together. A query beyond it is refused with
// that text.
class LimiteDeLeitura {
public:
    LimiteDeLeitura(qint64 bytes, const QString& recusa);
    ~LimiteDeLeitura();
    Q_DISABLE_COPY_MOVE(LimiteDeLeitura)

    qint64 porLinha = 0;  // what is made of each row takes so much more

    static void conta(qint64 bytesDaLinha);

private:
    LimiteDeLeitura* anterior_;
    qint64 resta_;
    QString recusa_;
};
