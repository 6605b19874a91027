#pragma once

#include <QDateTime>

class QSslConfiguration;

struct PedidoDeCertificado {
    QString cnpj;
    QString senha = "1234";
    QString titular = "EMPRESA DE TESTE";
    // Wide enough for a program that runs with its clock set to another year.
    QDate validoDesde = QDate(2000, 1, 1);
    QDate validoAte = QDate(2099, 12, 31);
    bool cifraAntiga = false;
    quint64 numeroSerie = 0;  // 0 draws one
};

// A certification authority for tests and demonstration, with the certificate of a server on this machine.
// It lives in a folder, and is made when the folder has none. Nobody trusts it who was not told to.
class Certificadora {
public:
    explicit Certificadora(const QString& pasta);

    QString raiz() const { return pasta_ + "/ac.pem"; }
    QSslConfiguration tlsDoServidor() const;
    QString emite(const PedidoDeCertificado& pedido, const QString& arquivo) const;  // writes a PFX file; gives its serial number

private:
    QString pasta_;
};
