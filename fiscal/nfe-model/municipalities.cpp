/*
 * Finds a municipality's name by its code, or its code by name and state. Both lookups take their
 * table from municipios, which reads the file anew on each call when there is one and otherwise
 * keeps the embedded list after its first use.
 */
#include "municipalities.h"

#include <QMap>
#include <QResource>

#include "fiscal/nfe-model/codes/nfe_codes.h"
#include "platform/base/caminhos.h"
#include "platform/base/texto.h"

namespace {

using Municipios = QMap<int, QString>;

// A line whose first column is not a number, such as a heading, gives 0 and is skipped. A code
// that comes twice keeps the later name.
Municipios dasLinhas(const QByteArray& texto, QChar separador) {
    Municipios nomes;
    for (const QString& linha : deUtf8Ou1252(texto).split(u'\n'))
        if (const int cMun = linha.section(separador, 0, 0).toInt()) nomes[cMun] = linha.section(separador, 1, 1).trimmed();
    return nomes;
}

Municipios municipios(const QString& pasta) {
    const QString arquivo = (pasta.isEmpty() ? pastaDoPrograma() : pasta) + "/FiscIBGE.txt";
    if (existeArquivo(arquivo)) return dasLinhas(leArquivo(arquivo), u';');
    static const Municipios embutidos = dasLinhas(QResource(":/nfe/MUNICIPIOS.tsv").uncompressedData(), u'\t');
    return embutidos;
}

}  // namespace

QString ObterNomeMunicipio(int cMun, const QString& pasta) { return municipios(pasta).value(cMun); }

int ObterCodigoMunicipio(const QString& nome, const QString& UF, const QString& pasta) {
    const int cUF = UFtoCUF(UF.toUpper());
    const QString procurado = semAcentos(nome.simplified());
    const Municipios todos = municipios(pasta);
    // The first two of the seven digits are the state, as in 3550308 / 100000 = 35. Without that
    // test a town of the same name in another state could be returned.
    for (const auto& [cMun, candidato] : todos.asKeyValueRange())
        if (cMun / 100000 == cUF && semAcentos(candidato).compare(procurado, Qt::CaseInsensitive) == 0) return cMun;
    return 0;
}
