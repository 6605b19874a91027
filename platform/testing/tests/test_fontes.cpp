#include <QDirIterator>
#include <QRegularExpression>
#include <QTest>

#include "teste.h"

class TesteDasFontes : public QObject {
    Q_OBJECT

private slots:
    // Qt 6.4 compares UTF-16 with UTF-8 in blocks of 16 and takes U+00C3 for the first byte of its own encoding.
    void nenhumaComparacaoCaiNaFalhaDoQt() {
        const QString literal = "\"(?=[^\"]{17})[^\"]*\\x{C3}[^\"]*\"";
        const QRegularExpression comparado(
            QString("([=!]=|\\.compare\\()\\s*%1|[\\s(]%1\\s*[=!]=|COMPARE\\([^;]*,\\s*%1\\);").arg(literal));
        QStringList achados;
        for (const QFileInfo& pasta : QDir(pastaDoProjeto()).entryInfoList(QDir::Dirs | QDir::NoDotAndDotDot)) {
            if (pasta.fileName().startsWith("build")) continue;
            for (QDirIterator fontes(pasta.filePath(), {"*.cpp", "*.h"}, QDir::Files, QDirIterator::Subdirectories); fontes.hasNext();) {
                QFile fonte(fontes.next());
                QVERIFY(fonte.open(QFile::ReadOnly));
                for (const QString& linha : QString::fromUtf8(fonte.readAll()).split('\n'))
                    if (linha.contains(QChar(0xC3)) && linha.contains(comparado)) achados << fonte.fileName() + ": " + linha.trimmed();
            }
        }
        QCOMPARE(achados.join('\n'), "");
    }
};

QTEST_GUILESS_MAIN(TesteDasFontes)
#include "test_fontes.moc"
