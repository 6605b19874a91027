#pragma once

#include <QString>

// A mask such as "R$ ,0.00;-R$ ,0.00": the sections are for positive numbers, negative ones and zero.
class MascaraNumerica {
public:
    MascaraNumerica(QStringView mascara, int sinal);

    int casas() const { return casas_; }
    QString aplica(QStringView comPonto) const;  // the number already rounded to casas()

private:
    QString parteInteira(QStringView digitos) const;

    QStringView antes_, inteiros_, depois_;
    int casas_ = 0;
    int casasFixas_ = 0;
    bool poeSinal_ = true;
};
