/*
 * Gathers records by type and writes them out as one sorted file. Add puts each record in the list
 * of its type; GeraArquivo renders the lists through their layouts, sorts the rendered lines by
 * slices of their own text, and hands them to Arquivo, which counts them for the closing 90s.
 * Settings and the single records, such as `Registro10`, are read only then, so they must be set
 * before GeraArquivo. The lists are empty afterwards, and a second file needs its records added
 * again.
 */
#include "fisc_sintegra.h"

#include <QScopeGuard>
#include <numeric>

#include "leiautes.h"

using sintegra::Leiaute;

namespace {

// By the fields as they are written, which is how the validator compares them.
std::vector<int> emOrdem(const QString& tipo, const QByteArrayList& linhas, const QStringList& ordem) {
    QByteArrayList chaves;
    // Without `ordem` each key is empty, and the stable sort leaves the lines as they were added.
    for (const QByteArray& linha : linhas) chaves << Leiaute::de(tipo).trecho(linha, ordem);
    std::vector<int> indices(linhas.size());
    std::iota(indices.begin(), indices.end(), 0);
    std::ranges::stable_sort(indices, [&](int a, int b) { return chaves[a] < chaves[b]; });
    return indices;
}

}  // namespace

int TFiscSintegra::Add(const QString& tipo, const Linha& registro) {
    Leiaute::de(tipo);  // an unknown type would never be written
    if (tipo == u"74" || tipo == u"75" || tipo == u"88EAN") {
        // The type is part of the key, so one `Codigo` may stand once in 74 and once in 75.
        const QString chave = tipo + u' ' + registro.ou("Codigo").texto();
        if (porCodigo_.contains(chave)) return porCodigo_[chave];
        porCodigo_[chave] = Count(tipo);
    }
    // Add a 60M, its 60A, a second 60M and its 60A, and they store 0, 1, 1 and 2; familia60 finds
    // the owner of each 60A from that.
    listas_[tipo].push_back({registro, Count("60M")});
    return Count(tipo) - 1;
}

// Both go together: `porCodigo_` holds indices into `listas_`, and a code left behind would make
// Add drop the next record that has it.
void TFiscSintegra::LimparRegistros() {
    listas_.clear();
    porCodigo_.clear();
}

QByteArrayList TFiscSintegra::linhas(const QString& tipo, const QStringList& ordem) {
    const Leiaute& leiaute = Leiaute::de(tipo);
    QByteArrayList escritas;
    for (const Guardado& guardado : listas_[tipo]) escritas << leiaute.escreve(guardado.registro);
    QByteArrayList ordenadas;
    for (const int i : emOrdem(tipo, escritas, ordem)) ordenadas << escritas[i];
    return ordenadas;
}

QByteArrayList TFiscSintegra::itensEVeiculos() {
    // A 56 goes out behind the 54 whose five key fields read the same; they are equally wide in
    // both layouts, so the slices compare.
    QHash<QByteArray, QByteArrayList> veiculos;
    for (const QByteArray& veiculo : linhas("56", {"Cnpj", "Serie", "Numero", "NumeroItem"}))
        veiculos[Leiaute::de("56").trecho(veiculo, {"Cfop", "Modelo", "Serie", "Numero", "NumeroItem"})] << veiculo;
    QByteArrayList juntas;
    for (const QByteArray& item : linhas("54", {"CPFCNPJ", "Serie", "Numero", "NumeroItem"}))
        juntas << item << veiculos.value(Leiaute::de("54").trecho(item, {"CFOP", "Modelo", "Serie", "Numero", "NumeroItem"}));
    return juntas;
}

QByteArrayList TFiscSintegra::familia60() {
    const QStringList ordem{"Emissao", "CRZ"}, dia{"Emissao", "NumSerie"};
    if (VersaoValidador == vv523) return linhas("60M", ordem) + linhas("60A") + linhas("60D") + linhas("60I");

    // Left in the order of arrival, since `mestresAntes` counts in that order; sorted here, the
    // indices would point at other 60Ms.
    const QByteArrayList mestres = linhas("60M");
    QHash<QByteArray, QList<int>> mestresDoDia;
    for (int i = 0; i < mestres.size(); ++i) mestresDoDia[Leiaute::de("60M").trecho(mestres[i], dia)] << i;
    std::vector<QByteArrayList> filhos(mestres.size());
    for (const QString tipo : {"60A", "60D", "60I"})
        for (const auto& [registro, mestresAntes] : listas_[tipo]) {
            const QByteArray linha = Leiaute::de(tipo).escreve(registro);
            const QList<int> candidatos = mestresDoDia.value(Leiaute::de(tipo).trecho(linha, dia));
            if (candidatos.isEmpty())
                throw Erro(QString("Registro %1 sem registro 60M correspondente!\n%2 - %3")
                               .arg(tipo, registro.ou("Emissao").texto(), registro.ou("NumSerie").texto()));
            // Of two reductions of one printer and day, it belongs to the last that was added before it.
            const auto seguinte = std::ranges::lower_bound(candidatos, mestresAntes);
            // With candidates 0 and 2, a record that came after two 60Ms goes to 0 and one after
            // three goes to 2; one that came before them all goes to 0.
            filhos[seguinte == candidatos.begin() ? *seguinte : *std::prev(seguinte)] << linha;
        }
    QByteArrayList juntas;
    for (const int i : emOrdem("60M", mestres, ordem)) juntas << mestres[i] << filhos[i];
    return juntas;
}

QByteArrayList TFiscSintegra::familia88() {
    const Linha informante{{"CNPJ", Registro10.ou("CNPJ")}};
    QByteArrayList juntas;
    if (Informa88EAN) juntas << linhas("88EAN");
    if (!Registro88EC.ou("NomeContabilista").vazio()) juntas << Leiaute::de("88EC").escreve(Registro88EC);
    if (!Registro88SF.ou("NomeEmpresa").vazio()) juntas << Leiaute::de("88SF").escreve(Registro88SF);
    if (Informa88SME) juntas << Leiaute::de("88SME").escreve(informante);
    if (Informa88SMS) juntas << Leiaute::de("88SMS").escreve(informante);
    if (Informa88C) juntas << linhas("88C") << linhas("88D") << linhas("88E") << linhas("88T");
    if (InformaSapiMG) juntas << linhas("88SP02") << linhas("88SP03");
    return juntas << linhas("88STES") << linhas("88STITNF");
}

void TFiscSintegra::GeraArquivo() {
    const auto limpa = qScopeGuard([this] { LimparRegistros(); });
    sintegra::Arquivo arquivo(FileName);
    arquivo.escreve("10", Registro10);
    arquivo.escreve("11", Registro11);
    const QStringList porData{"DataDocumento"};
    // The whole list is built before the loop starts, so a record that cannot be rendered throws
    // before any of these lines is written.
    for (const QByteArrayList& grupo : {linhas("50"), linhas("51", porData), linhas("53"), itensEVeiculos(), linhas("55"), familia60(),
             linhas("60R"), linhas("61"), linhas("61R"), linhas("70", porData), linhas("71", porData), linhas("74"),
             linhas("75", {"Codigo"}), linhas("76"), linhas("77"), linhas("85"), linhas("86", {"DataRegistro"}), familia88()})
        for (const QByteArray& linha : grupo) arquivo.escrevePronta(linha);
    arquivo.fecha(sintegra::Arquivo::DoisRegistros90);
}
