/*
 * Tests falhasDoSintegra from both sides: a sound file must give no fault, and the same file with
 * a single piece of damage must give the fault that fits it. Both slots start from the lines
 * novembro() loads and join them with CRLF, so a change to the stored text can shift the line
 * numbers and columns the damage table relies on.
 */
#include <QTest>

#include "fiscal/sintegra/testing/sintegra_leitor.h"
#include "platform/base/caminhos.h"
#include "platform/testing/teste.h"

namespace {

// Each line is trimmed and padded back to 126 columns, so the stored text may lose its right-hand
// blanks or use either line ending. The padding never shortens a line that is already longer.
QByteArrayList novembro() {
    QByteArrayList linhas = leArquivo(pastaDoProjeto() + "/fiscal/sintegra/testing/tests/novembro.txt").trimmed().split('\n');
    for (QByteArray& linha : linhas) linha = linha.trimmed().leftJustified(126);
    return linhas;
}

}  // namespace

class TesteDoLeitorDoSintegra : public QObject {
    Q_OBJECT

private slots:
    void aceitaOArquivoCerto() {
        for (const char* fim : {"", "\r\n", "\r\nEAD0A1B\r\n"}) QCOMPARE(falhasDoSintegra(novembro().join("\r\n") + fim), QStringList());
    }

    void achaCadaEstrago() {
        struct Estrago {
            // Both count from 1; posicao plays no part when the line is taken out.
            int linha, posicao;
            QByteArray texto;  // none takes the line out
            const char* falha;
        };
        const Estrago estragos[] = {{3, 127, "0", "126 caracteres"}, {2, 0, {}, "um 10 e um 11"}, {2, 37, "  S/N", "não é número"},
            {1, 122, "29", "mês inteiro"}, {5, 31, "20261201", "data fora"}, {14, 4, "10", "outro mês"},
            {19, 1, "61R", "depois de um tipo maior"}, {5, 37, "02", "ordem: linha 5"}, {6, 35, "003", "ordem: linha 7"},
            {20, 19, "3", "ordem: linha 21"}, {23, 40, "4", "contagens não são"}, {23, 110, "2", "contagens não são"},
            {23, 126, "2", "número de registros 90"}, {4, 122, "0700", "nota: linha 4 (50): repetido"}, {3, 25, "9", "inscrição inválida"},
            {6, 28, "1403", "não tem 50"}, {8, 0, {}, "não tem 54"}, {12, 32, "13", "não tem 75"}, {15, 10, "12", "nenhum registro o cita"},
            {22, 19, "12", "produto: linha 22 (75): repetido"}, {13, 12, "X", "sob o 60M"}, {9, 0, {}, "não há 60M"},
            {16, 0, {}, "não há 61"}, {11, 32, "1700", "situação repetida"}, {10, 47, "1", "venda bruta"},
            {11, 32, "OPNF", "situação desconhecida"}, {15, 10, novembro()[13].mid(9), "resumo: linha 15 (60R): repetido"},
            {18, 125, "3", "frete"}};
        for (const Estrago& estrago : estragos) {
            // A fresh copy each time keeps one damage from adding its faults to the next.
            QByteArrayList linhas = novembro();
            if (estrago.texto.isEmpty())
                linhas.removeAt(estrago.linha - 1);
            else
                linhas[estrago.linha - 1].replace(estrago.posicao - 1, estrago.texto.size(), estrago.texto);
            // The line number in front only tells which case failed; the expected text is a
            // fragment of the whole.
            VERIFICA_TEXTO(QString("linha %1\n").arg(estrago.linha) + falhasDoSintegra(linhas.join("\r\n")).join('\n'), estrago.falha);
        }
    }
};

QTEST_GUILESS_MAIN(TesteDoLeitorDoSintegra)
#include "test_sintegra_leitor.moc"
