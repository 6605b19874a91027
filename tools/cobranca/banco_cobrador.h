#pragma once

#include "backoffice/receivables/boleto-format/layouts.h"

// Plays the bank at which an issuer has his account: takes his remittance, and answers it with a return.
class BancoCobrador {
public:
    enum Destino { Confirma, Rejeita, Paga };

    static Linha contaDaDemonstracao();  // in the columns of BOLETOS_SACADO

    // Fails on a wrong length, order, count, sum or check digit, and on data that are not this account's.
    BancoCobrador(const receber::Cedente& conta, const QByteArray& remessa);

    // What the file said of each title, by the names of the layout's contents.
    const std::vector<Linha>& titulos() const { return titulos_; }

    // By sequence; a title that is not named is confirmed.
    QByteArray retorno(const QMap<qint64, Destino>& destinos, QDate dia) const;

private:
    QString registroDe(const QStringList& linhas, int indice) const;
    Linha le(const QString& linha, const QString& registro) const;
    void confereConta(const Linha& campos) const;
    void confereTitulo(Linha& titulo) const;
    QStringList respondeTitulo(const Linha& titulo, Destino destino, QDate dia) const;
    QString dono(const Valor& celula) const;

    receber::Cedente conta_;
    receber::LayoutCnab layout_;
    std::vector<Linha> titulos_;
};
