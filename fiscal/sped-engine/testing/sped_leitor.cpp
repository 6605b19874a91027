/*
 * Checks the text of a written SPED file without knowing what its fields mean. One group of
 * functions holds the file against itself: line ends, block counts and the 9900 totals. The other
 * holds it against a table that gives each record type its parent, number of fields and position.
 * Both read lines through the same function, which drops a signature at the end first.
 */
#include "sped_leitor.h"

#include <QMap>
#include <QRegularExpression>

#include "platform/base/caminhos.h"
#include "platform/base/texto.h"

namespace {

struct Previsto {
    QString pai;
    // A type that is not in the table keeps -1, which no well-framed line can match.
    qsizetype campos = -1;
    qsizetype posicao = 0;
};

// The first line is a title. The other entries have the form type:parent:fields and are numbered
// from 0 as they come, so their order in the table is the order expected in the file.
QMap<QString, Previsto> leTabela(const QString& tabela) {
    QMap<QString, Previsto> previstos;
    const QString semTitulo = QString::fromUtf8(leArquivo(tabela)).section(u'\n', 1);
    for (const QString& entrada : semTitulo.simplified().split(u' ')) {
        const QStringList partes = entrada.split(u':');
        previstos.insert(partes[0], {partes[1], partes[2].toInt(), previstos.size()});
    }
    return previstos;
}

QString semAssinatura(const QString& arquivo) {
    static const QRegularExpression assinatura("(?<=\r\n)EAD[0-9A-Fa-f]+(\r\n)?\\z");
    return de1252(leArquivo(arquivo)).remove(assinatura);
}

QString tipoDaLinha(const QString& linha) { return linha.section(u'|', 1, 1); }

}  // namespace

QStringList linhasDe(const QString& arquivo) { return semAssinatura(arquivo).split("\r\n", Qt::SkipEmptyParts); }

QStringList defeitosDeContagem(const QString& arquivo) {
    const QStringList linhas = linhasDe(arquivo);
    QStringList defeitos;
    // Splitting drops empty lines, so putting the lines together again reveals blank ones and a
    // missing final line end.
    if (linhas.join("\r\n") + "\r\n" != semAssinatura(arquivo)) defeitos << "line ends";

    QMap<QString, int> contados, declarados;
    QMap<QChar, int> porBloco;
    // Counted in a pass of its own, because a closing record is compared with the total of its
    // block. In block 9 that includes the 9999 line after it.
    for (const QString& linha : linhas) ++contados[tipoDaLinha(linha)], ++porBloco[linha[1]];
    for (const QString& linha : linhas) {
        const QStringList campos = linha.split(u'|');
        const QString tipo = campos[1];
        if (!linha.startsWith(u'|') || !linha.endsWith(u'|') || linha.contains(u'\n')) defeitos << "frame of " + linha;
        if (tipo == u"9900") declarados[campos[2]] += campos[3].toInt();
        if (tipo.endsWith("990") && campos[2].toInt() != porBloco[tipo[0]]) defeitos << "count of " + linha;
    }
    for (const QChar bloco : porBloco.keys())
        if (contados.value(bloco + QString("001")) != 1 || contados.value(bloco + QString("990")) != 1)
            defeitos << "frame of block " + QString(bloco);
    // Compares in both directions: a type without its 9900 fails, and so does a 9900 for a type
    // that does not occur.
    if (declarados != contados) defeitos << "9900 disagrees with the lines";
    if (linhas.last() != QString("|9999|%1|").arg(linhas.size())) defeitos << "last line " + linhas.last();
    return defeitos;
}

QStringList defeitosDeLeiaute(const QString& arquivo, const QString& tabela) {
    const auto previstos = leTabela(tabela);
    QStringList defeitos;
    QStringList abertos;  // from the top down to the previous line
    for (const QString& linha : linhasDe(arquivo)) {
        const QString tipo = tipoDaLinha(linha);
        const Previsto previsto = previstos.value(tipo);
        // Two bars are subtracted, so the table counts the fields after REG.
        if (linha.count(u'|') - 2 != previsto.campos) defeitos << QString("not %1 fields: %2").arg(previsto.campos).arg(linha);

        // With C001, C100 and C170 open, a C190 under C100 gets level 2. It is compared with the
        // C170 there and then replaces it. A parent that is not open gives level 0, which only
        // types marked with - may have.
        const qsizetype nivel = abertos.indexOf(previsto.pai) + 1;
        if (nivel == 0 && previsto.pai != u"-") defeitos << "no parent: " + linha;
        if (nivel < abertos.size() && previstos[abertos[nivel]].posicao > previsto.posicao) defeitos << "out of order: " + linha;
        abertos = abertos.first(nivel) << tipo;
    }
    return defeitos;
}

QStringList tiposAusentes(const QString& arquivo, const QString& tabela) {
    auto previstos = leTabela(tabela);
    for (const QString& linha : linhasDe(arquivo)) previstos.remove(tipoDaLinha(linha));
    return previstos.keys();
}
