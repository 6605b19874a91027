/*
 * Checks how keys typed at a caret place in a shown dd/mm/yyyy date become a new date, a refusal,
 * or a half-typed text with its cursor. Most checks go through a helper that shows the earlier
 * date, applies the keys and formats the outcome, so a refusal compares as empty text. Two tests
 * call the reader directly, because they need a shown text that differs from the earlier date, or
 * the intermediate text. The current day is passed in with the earlier date, so results don't
 * depend on the clock.
 */
#include <QTest>

#include "platform/base/datas.h"
#include "platform/controls/data_digitada.h"

namespace {

const QDate hoje(2026, 12, 28);
// The text has ten characters, so the caret has eleven places, from 0 before the day to 10 after
// the year.
const QList<int> todos{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10};

// The shown text is built from antes.data itself, so this helper can't express a field that
// already holds other digits.
QString le(const DataDeAntes& antes, int lugar, const QString& teclas) {
    return formataData(leDataDigitada(antes, formataData(antes.data), lugar, teclas).data);
}

}  // namespace

class TesteDaDataDigitada : public QObject {
    Q_OBJECT

private slots:
    void oQueAsTeclasQueremDizerEmCadaLugar() {
        // The same keys may mean different things by place and earlier date: "2012" at place 6
        // gives 20/12/2026 over 28/12/2026, but the year 2012 over 15/01/1990. Six digits carry a
        // two-digit year with a limit: over 2026, "311231" gives 2031 and "311232" is refused,
        // while over 31/12/2032 "311233" passes.
        const struct {
            QString antes;
            QList<int> lugares;
            QStringList teclas;
            // Empty means that the keys must yield no date.
            QString fica;
        } casos[] = {
            {"28/12/2026", todos, {"2712", "27/12", "271226", "27/12/26"}, "27/12/2026"},
            {"28/12/2026", todos, {"0512", "5/12"}, "05/12/2026"},
            {"28/12/2026", todos, {"1508"}, "15/08/2026"},
            {"28/12/2026", todos, {"2012"}, "20/12/2026"},
            {"28/12/2026", todos, {"27122027"}, "27/12/2027"},
            {"28/12/2026", {0, 10}, {"27"}, "27/12/2026"},
            {"28/12/2026", todos, {"27122712", "31129999"}, ""},
            {"28/12/2026", {1}, {"7"}, "27/12/2026"},
            {"28/12/2026", {1}, {"30"}, ""},
            {"28/12/2026", {2, 3}, {"01", "012027"}, "28/01/2027"},
            {"28/12/2026", {3}, {"0", "0127"}, ""},
            {"28/12/2026", {5, 6}, {"2027"}, "28/12/2027"},
            {"28/12/2026", {6}, {"2031"}, "28/12/2031"},
            {"28/12/2026", {6, 7, 9}, {"27"}, ""},
            {"28/12/2026", {8}, {"27"}, "28/12/2027"},
            {"28/12/2026", {8}, {"15"}, ""},
            {"28/12/2026", {9}, {"7"}, "28/12/2027"},
            {"28/12/2026", {9}, {"1"}, ""},
            {"15/01/1990", {6}, {"2012"}, "15/01/2012"},
            {"15/01/1990", {0, 3, 10}, {"2012"}, "20/12/1990"},
            {"15/01/1990", {7}, {"985"}, "15/01/1985"},
            {"15/01/1990", {6}, {"1508"}, "15/08/1990"},
            {"15/03/2029", {6}, {"2012"}, "20/12/2029"},
            {"15/03/2029", {8}, {"05"}, ""},
            {"28/12/2026", todos, {"311231", "31/12/31"}, "31/12/2031"},
            {"28/12/2026", todos, {"311232", "250150"}, ""},
            {"28/12/2026", todos, {"25012050"}, "25/01/2050"},
            {"31/12/2032", todos, {"311233"}, "31/12/2033"},
            {"15/01/1990", todos, {"150150"}, ""},
        };
        for (const auto& caso : casos)
            for (const int lugar : caso.lugares)
                for (const QString& teclas : caso.teclas) {
                    const QString ato = caso.antes + ", " + QString::number(lugar) + ", " + teclas + ": ";
                    // QCOMPARE leaves the function at the first mismatch, so the case is put in
                    // front of both sides to name it in the failure message.
                    QCOMPARE(ato + le({.data = leData(caso.antes), .hoje = hoje}, lugar, teclas), ato + caso.fica);
                }
    }

    // Keys in one place, and then in another; or over a date that the window has refused.
    void corrigeOQueJaFoiMudado() {
        // The year may follow the earlier date rather than the shown one: "7" at place 1 turns the
        // shown 28/01/2026 into 27/01, and the result is in 2027.
        const struct {
            QDate antes;
            QString mostrada;
            int lugar;
            QString teclas, fica;
        } casos[] = {
            {{2026, 12, 28}, "28/01/2026", 1, "7", "27/01/2027"},
            {{2026, 12, 28}, "28/12/2015", 1, "7", ""},
            {{2026, 12, 28}, "28/12/3026", 3, "11", ""},
            {{2027, 1, 5}, "28/12/2026", 3, "01", "28/01/2027"},
        };
        for (const auto& caso : casos) {
            const DataDigitada lida = leDataDigitada({.data = caso.antes, .hoje = hoje}, caso.mostrada, caso.lugar, caso.teclas);
            QCOMPARE(caso.mostrada + " = " + formataData(lida.data), caso.mostrada + " = " + caso.fica);
        }
    }

    void umDiaComSeuMesEOMesmoEmQualquerLugar() {
        // A leap year brings 29/02 into the loop. Results are compared only with the one at place
        // 0, so a refusal passes too if it is the same everywhere.
        for (QDate dia(2028, 1, 1); dia.year() == 2028; dia = dia.addDays(1))
            for (const QString& teclas : {formataData(dia, u"ddmm"), formataData(dia, u"d/m"), formataData(dia, u"ddmmyy")}) {
                const DataDeAntes antes{.data = hoje, .hoje = hoje};
                const QString doInicio = le(antes, 0, teclas);
                for (const int lugar : todos) QCOMPARE(teclas + ' ' + le(antes, lugar, teclas), teclas + ' ' + doInicio);
            }
    }

    void mostraOutraDataDesdeOInicio() {
        const struct {
            int lugar;
            QString teclas, texto;
            // The cursor skips a slash once a part is full: "27" at 0 leaves it at 3. At place 6,
            // "271" overwrites 2026 as 2716 with the cursor at 9; a fourth digit turns the keys
            // into 27/12 and blanks the year.
            int cursor;
        } casos[] = {
            {0, "27", "27/  /    ", 3},
            {0, "5/", "5 /  /    ", 3},
            {6, "271", "28/12/2716", 9},
            {6, "2712", "27/12/    ", 6},
            {6, "27122", "27/12/2   ", 7},
            {9, "27", "27/  /    ", 3},
            {3, "01202", "28/01/2026", 9},
            {3, "0512", "05/12/    ", 6},
        };
        for (const auto& caso : casos) {
            const DataDigitada lida = leDataDigitada({.data = hoje, .hoje = hoje}, formataData(hoje), caso.lugar, caso.teclas);
            QCOMPARE(lida.texto, caso.texto);
            QCOMPARE(lida.cursor, caso.cursor);
        }
    }

    void noPeriodo() {
        const QDate janeiro(2027, 1, 5);
        // With this role and today in January, "05" alone over 26/12/2026 moves on to 05/01/2027,
        // whereas "7" at place 1 stays in December.
        DataDeAntes antes{.data = QDate(2026, 12, 26), .hoje = janeiro, .papel = DataDeAntes::Inicio};
        for (const char* teclas : {"0501", "5/1", "05"}) QCOMPARE(le(antes, 0, teclas), "05/01/2027");
        QCOMPARE(le(antes, 3, "01"), "26/01/2027");
        QCOMPARE(le(antes, 1, "7"), "27/12/2026");
        QCOMPARE(le(antes, 0, "2012"), "20/12/2026");
        const DataDeAntes velha{.data = QDate(2024, 3, 15), .hoje = janeiro, .papel = DataDeAntes::Inicio};
        QCOMPARE(le(velha, 6, "2012"), "20/12/2026");
        QCOMPARE(leDataDigitada({.hoje = janeiro, .papel = DataDeAntes::Inicio}, "  /  /    ", 0, "0112").data, QDate());
        // From here antes is changed in steps, so order matters: with this flag "05" keeps
        // December 2026, and the flag is still set when anoQueFica holds "1512" in 2025.
        antes.doUsuario = true;
        QCOMPARE(le(antes, 0, "05"), "05/12/2026");
        antes.data = QDate(2025, 12, 1);
        antes.anoQueFica = 2025;
        QCOMPARE(le(antes, 0, "1512"), "15/12/2025");
    }
};

// Runs the private slots as tests without needing a display; the moc include below is needed
// because the Q_OBJECT class is defined in a .cpp.
QTEST_GUILESS_MAIN(TesteDaDataDigitada)
#include "test_data_digitada.moc"
