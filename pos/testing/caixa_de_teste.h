#pragma once

#include "core/forms/testing/usuario.h"
#include "pos/counter/sale/venda_de_exemplo.h"

// A cashier at register 1 of the demonstration shop: the station is configured, DM is loaded and the day is open.
// Sales are put in place with vendaDeExemplo and pagaExemplo. For NFC-e mode, with the library sefaz_de_teste:
//   CaixaDeTeste u;
//   SefazDeTeste sefaz;
//   u.emiteCom(sefaz);
class CaixaDeTeste : public Usuario {
public:
    CaixaDeTeste();  // in mirror mode, with the payment window shown
    ~CaixaDeTeste() override;

    void configura(const QString& chave, const QString& valor);  // a key of ConfiguracaoLocal; the terminal is read again
    void entraComo(const QString& usuario);                      // "CAIXA" is no supervisor
    void reinicia();                                             // what a power cut leaves: the database and the files

    // A new simulated fiscal printer with the register's rates. The day stays open, unless `diaPorAbrir`.
    void ligaImpressoraFiscal(bool diaPorAbrir = false);
    static QString papel();  // all that it has printed, each run of blanks as one

    template <class Sefaz>
    void emiteCom(const Sefaz& sefaz) {
        emiteCom(sefaz.numeroSerie(), Sefaz::senha, Sefaz::idCsc, Sefaz::csc);
    }

private:
    void emiteCom(const QString& certificado, const QString& senha, const QString& idCsc, const QString& csc);
};
