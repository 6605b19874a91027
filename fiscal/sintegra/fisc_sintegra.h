#pragma once

#include <map>

#include "arquivo_sintegra.h"

// Collects the records of one Sintegra file in any order, then sorts and writes them.
class TFiscSintegra {
public:
    enum TVersaoValidador { vv523, vv524 };  // the later one wants each 60M followed by its own 60A, 60D and 60I

    static constexpr char Versao[] = "0.9.0a";
    QString FileName;
    TVersaoValidador VersaoValidador = vv524;
    bool Informa88SME = false, Informa88SMS = false, Informa88EAN = false, Informa88C = false, InformaSapiMG = false;
    Linha Registro10, Registro11, Registro88EC, Registro88SF;

    // Gives its index among those of its type. Of two 74, 75 or 88EAN with one `Codigo`, the first stays.
    int Add(const QString& tipo, const Linha& registro);
    int Count(const QString& tipo) const { return listas_.contains(tipo) ? int(listas_.at(tipo).size()) : 0; }
    void LimparRegistros();
    void GeraArquivo();  // empties the lists; a failure leaves the former file

private:
    struct Guardado {
        Linha registro;
        int mestresAntes;  // how many 60M there were when it came
    };

    QByteArrayList linhas(const QString& tipo, const QStringList& ordem = {});
    QByteArrayList itensEVeiculos();
    QByteArrayList familia60();
    QByteArrayList familia88();

    std::map<QString, std::vector<Guardado>> listas_;
    QHash<QString, int> porCodigo_;
};
