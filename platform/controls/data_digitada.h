#pragma once

#include <QDate>
#include <QString>

// The date that keys are typed over, and what completes them where they name only a part of another.
struct DataDeAntes {
    enum Papel { DeRegistro, Inicio, Fim };  // in a period its first day, as is a date alone in a filter, or its last

    QDate data = {};  // none in an empty field
    QDate hoje = QDate::currentDate();
    int anoQueFica = 0;  // typed by hand: kept while day and month are corrected

    Papel papel = DeRegistro;
    bool doUsuario = false;
    QDate inicio = {};  // of a last day: the first
    bool inicioDoUsuario = false;

    bool valePorSi() const { return papel == DeRegistro || doUsuario; }  // in a period, keys over any other mean what they do over today's
    QDate semAno(int dia, int mes) const;                                // none where no year suits
    QDate noAnoDeCostume(int dia, int mes) const;                        // the same where no year was typed by hand
    QDate doMesmoMes(int dia) const;

private:
    QDate referencia() const { return papel == Fim && inicioDoUsuario ? inicio : hoje; }
};

struct DataDigitada {
    QDate data = {};       // none while it is half typed, and for what is no date
    QString texto = {};    // as the field shows it meanwhile
    int cursor = 0;        // behind the last key
    int ano = 0;           // where it was typed
    bool inteira = false;  // day, month and year were
    bool coube = true;     // no key was left over
};

// Digits and "/", typed over what a field shows from a place on; none are mere deletions. A day and its month are just that at every
// place. Other keys correct what stands there, and end where its day, month or year ends.
DataDigitada leDataDigitada(const DataDeAntes& antes, const QString& mostrada, int lugar, const QString& teclas);
