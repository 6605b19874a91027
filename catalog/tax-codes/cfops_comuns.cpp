#include "cfops_comuns.h"

#include <QFile>
#include <QSet>

#include "core/session/sessao.h"

Linha chavesDoRegime() {
    const bool simples = sessao().iTipoEmp == 0, lucroReal = sessao().iTipoEmp == 1;
    return {{"SAIR_REL_RESUMO_ALIQ", lucroReal ? "N" : "S"}, {"USA_CSOSN", simples ? "S" : "N"}};
}

std::vector<Linha> cfopsComunsEmFalta() {
    QSet<QString> cadastrados;
    for (const Linha& cfop : leTabela("SELECT COD_CFO FROM CFOP")) cadastrados << cfop["COD_CFO"].texto();

    QFile lista(":/cfops/CFOP.tsv");
    if (!lista.open(QFile::ReadOnly | QFile::Text)) throw Erro("O programa não tem a lista de CFOP");
    const QByteArrayList colunas = lista.readLine().trimmed().split('\t');
    const Linha doRegime = chavesDoRegime();
    std::vector<Linha> emFalta;
    while (!lista.atEnd()) {
        const QStringList valores = QString::fromUtf8(lista.readLine()).trimmed().split('\t');
        Linha cfop(colunas, {valores.begin(), valores.end()});
        if (cadastrados.contains(cfop["COD_CFO"].texto())) continue;
        emFalta.push_back(cfop.junta(doRegime));
    }
    return emFalta;
}

int carregaCfopsComuns() {
    std::vector<Linha> emFalta;
    escreve([&](Transacao& t) {
        emFalta = cfopsComunsEmFalta();
        for (const Linha& cfop : emFalta) t.insere("CFOP", cfop);
    });
    return int(emFalta.size());
}
