#include "municipalities.h"

#include "caminhos.h"
#include "nfecodes.h"
#include "texto.h"

namespace {

std::map<int, QString> municipios(const QString& pasta) {
    const QString arquivo = (pasta.isEmpty() ? pastaDoPrograma() : pasta) + "/FiscIBGE.txt";
    std::map<int, QString> nomes;
    if (!existeArquivo(arquivo)) return nomes;
    for (const QString& linha : deUtf8Ou1252(leArquivo(arquivo)).split(u'\n'))
        if (const int cMun = linha.section(u';', 0, 0).toInt()) nomes[cMun] = linha.section(u';', 1, 1).trimmed();
    return nomes;
}

}  // namespace

QString ObterNomeMunicipio(int cMun, const QString& pasta) { return municipios(pasta)[cMun]; }

int ObterCodigoMunicipio(const QString& nome, const QString& UF, const QString& pasta) {
    const int cUF = UFtoCUF(UF.toUpper());
    const QString procurado = semAcentos(nome.simplified());
    for (const auto& [cMun, candidato] : municipios(pasta))
        if (cMun / 100000 == cUF && semAcentos(candidato).compare(procurado, Qt::CaseInsensitive) == 0) return cMun;
    return 0;
}
