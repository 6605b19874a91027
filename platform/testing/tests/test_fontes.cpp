#include <QDirIterator>
#include <QRegularExpression>
#include <QTest>

#include "platform/testing/teste.h"

namespace {

// The lines of every source, by its path from the root.
QMap<QString, QStringList> fontesDoProjeto() {
    const QDir raiz(pastaDoProjeto());
    QMap<QString, QStringList> fontes;
    for (const QFileInfo& pasta : raiz.entryInfoList(QDir::Dirs | QDir::NoDotAndDotDot)) {
        if (pasta.fileName().startsWith("build")) continue;
        for (QDirIterator arquivos(pasta.filePath(), {"*.cpp", "*.h"}, QDir::Files, QDirIterator::Subdirectories); arquivos.hasNext();) {
            QFile fonte(arquivos.next());
            if (!fonte.open(QFile::ReadOnly)) qFatal("Cannot read %s", qPrintable(fonte.fileName()));
            fontes[raiz.relativeFilePath(fonte.fileName())] = QString::fromUtf8(fonte.readAll()).split('\n');
        }
    }
    return fontes;
}

// What each area stands on directly; it may also use what those stand on.
const QMap<QString, QStringList> bases = {{"database", {"platform"}}, {"fiscal", {"platform"}}, {"core", {"database", "fiscal"}},
    {"catalog", {"core"}}, {"backoffice", {"catalog"}}, {"nfe-issuer", {"backoffice"}}, {"pos", {"catalog"}},
    {"apps", {"nfe-issuer", "pos"}}, {"tools", {"apps"}}, {"bench", {"tools"}}};

bool alcanca(const QString& area, const QString& outra) {
    return area == outra || std::ranges::any_of(bases.value(area), [&](const QString& base) { return alcanca(base, outra); });
}

bool deTeste(const QString& caminho) { return caminho.contains("/tests/") || caminho.contains("/testing/"); }

bool podeIncluir(const QString& fonte, const QString& incluido) {
    if (incluido.contains("..")) return false;
    if (!incluido.contains('/') || deTeste(fonte)) return true;
    const QString area = fonte.section('/', 0, 0);
    if (deTeste(incluido) && !alcanca(area, "tools")) return false;
    return alcanca(area, incluido.section('/', 0, 0));
}

}  // namespace

class TesteDasFontes : public QObject {
    Q_OBJECT

    const QMap<QString, QStringList> fontes = fontesDoProjeto();

private slots:
    // Qt 6.4 compares UTF-16 with UTF-8 in blocks of 16 and takes U+00C3 for the first byte of its own encoding.
    void nenhumaComparacaoCaiNaFalhaDoQt() {
        const QString literal = "\"(?=[^\"]{17})[^\"]*\\x{C3}[^\"]*\"";
        const QRegularExpression comparado(
            QString("([=!]=|\\.compare\\()\\s*%1|[\\s(]%1\\s*[=!]=|COMPARE\\([^;]*,\\s*%1\\);").arg(literal));
        QStringList achados;
        for (const auto& [fonte, linhas] : fontes.asKeyValueRange())
            for (const QString& linha : linhas)
                if (linha.contains(QChar(0xC3)) && linha.contains(comparado)) achados << fonte + ": " + linha.trimmed();
        QCOMPARE(achados.join('\n'), "");
    }

    void cadaAreaSoIncluiAsDeBaixo() {
        QVERIFY(podeIncluir("pos/core/a.cpp", "fiscal/paf/b.h") && podeIncluir("core/forms/tests/a.cpp", "pos/core/b.h"));
        QVERIFY(!podeIncluir("fiscal/paf/a.cpp", "database/installer/b.h") && !podeIncluir("nfe-issuer/entry/a.cpp", "pos/core/b.h"));

        const QRegularExpression inclusao(R"re(^\s*#\s*include\s*(?|"(.+)"|<(.+)>))re");
        QStringList achados;
        for (const auto& [fonte, linhas] : fontes.asKeyValueRange())
            for (const QString& linha : linhas) {
                const QString incluido = inclusao.match(linha).captured(1);
                const bool nosso = fontes.contains(incluido) || incluido.contains("..");
                if (nosso && !podeIncluir(fonte, incluido)) achados << fonte + ": " + incluido;
            }
        QVERIFY2(achados.isEmpty(), qPrintable(achados.join('\n')));
    }

    // In Windows, a thread of the C++ library that ends holds its lock while it waits for that of the DLLs, and any other one that ends
    // does the reverse: now and then both wait for ever. Those of Qt do not have the first.
    void todaThreadEhDoQt() {
        const QRegularExpression daBiblioteca(R"re(\bstd::(j?thread\b(?!::)|async\b))re");
        QStringList achados;
        for (const auto& [fonte, linhas] : fontes.asKeyValueRange())
            for (const QString& linha : linhas)
                if (!deTeste(fonte) && !alcanca(fonte.section('/', 0, 0), "tools") && linha.contains(daBiblioteca))
                    achados << fonte + ": " + linha.trimmed();
        QCOMPARE(achados.join('\n'), "");
    }

    // A function that offers "Inserir", "Alterar" and "Excluir" without anybody asking for them allows what was denied.
    void direitosQueSeEscolhemSaoPedidos() {
        QString codigo;
        for (const auto& [fonte, linhas] : fontes.asKeyValueRange())
            if (!deTeste(fonte) && !fonte.endsWith("/itens_do_menu.cpp")) codigo += linhas.join('\n');
        QFile funcoes(pastaDoProjeto() + "/database/seed/FUNCOES.tsv");
        QVERIFY(funcoes.open(QFile::ReadOnly));
        QStringList achados;
        int escolhidas = 0;
        for (const QString& linha : QString::fromUtf8(funcoes.readAll()).split('\n')) {
            const QStringList funcao = linha.split('\t');
            if (funcao.value(3) != "S") continue;
            ++escolhidas;
            if (!codigo.contains('"' + funcao[1] + '"')) achados << funcao[2];
        }
        QVERIFY(escolhidas > 0);
        QCOMPARE(achados.join('\n'), "");
    }
};

QTEST_GUILESS_MAIN(TesteDasFontes)
#include "test_fontes.moc"
