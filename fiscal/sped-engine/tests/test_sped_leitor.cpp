#include <QTemporaryDir>
#include <QTest>
#include <span>

#include "fiscal/sped-engine/testing/sped_leitor.h"
#include "platform/base/caminhos.h"
#include "platform/testing/teste.h"

namespace {

struct Estrago {
    const char *regra, *de, *para;
};

const Estrago daEFD[]{{"E1", "|0000|020|", "|0000|019|"}, {"E1", "30112026|Loja", "29112026|Loja"}, {"E1", "rui@exemplo.com", ""},
    {"E1", "|1010|N|", "|1010||"}, {"E1", "|A|1|", "|A|0|"}, {"E2", "|D001|1|", "|D001|0|"}, {"E3", "|0150|F1|", "|0150|F2|"},
    {"E3", "|C110|1|", "|C110|2|"}, {"E4", "|0190|", "|0190|KG|Quilo|\n|0190|"}, {"E5", "110042490114", "ISENTO"},
    {"E5", "110042490114", "110042490115"}, {"E5", "52998224725", "52998224726"}, {"E5", "11444777000161", "11444777000171"},
    {"E5", "3205309||Rua", "3205300||Rua"}, {"E6", "UNID UN", "UN"}, {"E6", "20,00000|UN", "20,00000|CX"}, {"E7", "|F1|01|", "|F1|06|"},
    {"E8", "|55|00|001|1|", "|55|00|001|7|"}, {"E8", "148151623", "148151624"}, {"E8", "|Loja|11222333000181", "|Loja|11444777000161"},
    {"E9", "||55|02|", "|C5|55|02|"}, {"E9", "|55|02|", "|55|05|"}, {"E10", "||65|", "|C5|65|"}, {"E11", "|C5|55|", "|C5|01|"},
    {"E12", "|06112026|", "|01122026|"}, {"E12", "|02112026|", "|04112026|"}, {"E12", "|0|50,00|", "|0|-50,00|"},
    {"E13", "|20,00000|", "|0|"}, {"E13", "|UN|136,00|", "|UN|136,01|"}, {"E14", "|C190|000|1102|", "|C190|000|1403|"},
    {"E14", "|C190|060|5405|", "|C190|060|1403|"}, {"E15", "|970,00|1000,00|170,00|", "|970,00|950,00|170,00|"},
    {"E15", "|0,00|18,00|", "|0,00|19,00|"}, {"E16", "|5405|0,00|", "|5405|17,00|"}, {"E16", "|C390|000|", "|C390|020|"},
    {"E17", "23,12|0,00|0,00|", "23,12|0,00|9,00|"}, {"E18", "8049,00|30,00", "8049,00|35,00"}, {"E18", "|DT|", "|T1700|"},
    {"E19", "|A|1|", "|B|1|"}, {"E19", "10112026|27,00", "10112026|30,00"}, {"E20", "|C490|000|5102|", "|C490|000|5101|"},
    {"E21", "|12,00|11,00|", "|13,00|11,00|"}, {"E22", "|E110|", "|E115|"}, {"E23", "|4,59|", "|4,60|"}, {"E23", "|0|23,12|0|", "|0|0|0|"},
    {"E24", "|0|153,34|0|153,34|", "|0|176,46|0|153,34|"}, {"E25", "|000|153,34|", "|000|153,00|"}, {"E25", "|112026|", "|122026|"},
    {"E27", "31102026|40,00", "31102026|41,00"}, {"E27", "31102026", "31122025"}, {"not", "|Sabao|", "|Sa|bao|"},
    {"no", "|Sabao|", "|Sa\nbao|"}};

const Estrago dasContribuicoes[]{{"P1", "|006|", "|003|"}, {"P1", "|006|0||", "|006|0|0|"}, {"P1", "|1|9|", "|1|1|"},
    {"P2", "|C010|11222333000181", "|C010|11222333000262"}, {"P2", "|2|Loja|11222333000181", "|2|Loja|11444777000161"},
    {"P2", "|C001|0|", "|C001|1|"}, {"P3", "|0,18|12|01|", "|0,18|12|02|"}, {"E3", "|0,18|12|", "|0,18|13|"}, {"P4", "|55|02|", "|55|00|"},
    {"E13", "|UN|1000,00|", "|UN|970,00|"}, {"P5", "|98|", "|01|"}, {"P5", "|53|", "|00|"}, {"P6", "|0,18|", "|0,17|"},
    {"P7", "|3,0000|||0,81|", "|3,0000|0|0|0,81|"}, {"P8", "|C485|", "|C481|01|1,00|1,00|0,65|||0,01|12|01|\n|C485|"}};

// With the closing record of each block, and block 9.
QByteArray comTotais(const QByteArray& texto) {
    QByteArrayList linhas;
    QMap<QByteArray, int> contagem{{"9900", 0}, {"9990", 1}, {"9999", 1}};
    qsizetype inicioDoBloco = 0;
    for (const QByteArray& linha : (texto + "|9001|0|").split('\n')) {
        if (linha.mid(2, 4) == "001|" && linha[1] != '0') {
            linhas << linhas[inicioDoBloco].left(2) + "990|" + QByteArray::number(linhas.size() - inicioDoBloco + 1) + '|';
            inicioDoBloco = linhas.size();
        }
        linhas << linha;
    }
    for (const QByteArray& linha : linhas) ++contagem[linha.mid(1, 4)];
    contagem["9900"] = int(contagem.size());
    for (const auto [tipo, quantos] : contagem.asKeyValueRange()) linhas << "|9900|" + tipo + '|' + QByteArray::number(quantos) + '|';
    linhas << "|9990|" + QByteArray::number(contagem.size() + 3) + '|';
    linhas << "|9999|" + QByteArray::number(linhas.size() + 1) + '|';
    return linhas.join("\r\n") + "\r\n";
}

void prova(const QString& exemplo, QStringList (*defeitosDe)(const QString&), std::span<const Estrago> estragos) {
    const QTemporaryDir pasta;
    const auto le = [&](const QByteArray& conteudo) {
        gravaArquivo(pasta.filePath("sped.txt"), conteudo);
        return defeitosDe(pasta.filePath("sped.txt"));
    };
    const QByteArray bom = leArquivo(pastaDoProjeto() + "/fiscal/sped-engine/tests/" + exemplo);
    QCOMPARE(le(comTotais(bom)).join('\n'), "");
    QCOMPARE(le(comTotais(bom) + "EAD" + QByteArray(256, 'F') + "\r\n").join('\n'), "");
    QVERIFY(!le(comTotais(bom).replace("|9900|C100|", "|9900|C100|1")).isEmpty());
    QVERIFY(!le("").isEmpty());
    for (const auto& [regra, de, para] : estragos) {
        const QString defeitos = '\n' + le(comTotais(QByteArray(bom).replace(de, para))).join('\n');
        QVERIFY2(defeitos.contains(QString("\n%1 ").arg(regra)), qPrintable(QString("%1 with %2:%3").arg(regra, para, defeitos)));
    }
}

}  // namespace

class TesteDoLeitor : public QObject {
    Q_OBJECT

private slots:
    void achaCadaEstragoDaEFD() { prova("efd_sem_totais.txt", defeitosDaEFD, daEFD); }
    void achaCadaEstragoDasContribuicoes() { prova("contribuicoes_sem_totais.txt", defeitosDaEFDContribuicoes, dasContribuicoes); }
};

QTEST_GUILESS_MAIN(TesteDoLeitor)
#include "test_sped_leitor.moc"
