/*
 * Runs windows under a false clock, to check what they make of dates when the day changes. The
 * first test types periods on chosen days and compares the years filled in; the second leaves
 * windows open overnight and looks at their dates in the morning. The clock belongs to the whole
 * process, so main starts the program again when it is not yet in place, and the tests then set
 * the day with relogio::amanhece.
 */
#include "core/forms/filtros.h"
#include "core/forms/testing/usuario.h"
#include "exemplos.h"
#include "platform/base/datas.h"
#include "platform/testing/relogio.h"

namespace {

struct TFrmPeriodo : TForm {
    Janela janela{this, "Período"};
    TPeriodo Periodo{this, "Período", "V.DATA_VEN"};
    // Applies the period just to learn whether it is accepted: the conditions and values are
    // thrown away. A refusal makes acao return false and leaves a message for the user to read.
    bool emOrdem() {
        QStringList onde;
        Linha valores;
        return acao([&] { Periodo.restringe(onde, valores); });
    }
};

Tela tela = Tela::de<TFrmPeriodo>();

}  // namespace

// What depends on today's date: the same windows on several days.
class TesteDosDiasQuePassam : public QObject {
    Q_OBJECT

private slots:
    // A day and month typed without a year get it from the context. On 5 January 2027 "0112" as
    // the start means December 2026, and the end "3112" follows it into 2026; after a start of
    // "0101" the same "3112" means 2027. A year that was typed, or a start set by the program,
    // also counts as context.
    void umPeriodoTemOAnoQueSeQuerDizer() {
        const struct {
            QDate dia, inicio, fim;  // the program's; none is today
            QStringList teclas;      // of both fields in turn; none is Enter alone
            QString periodo;         // none is refused
        } casos[] = {
            {{2027, 1, 5}, {}, {}, {"0112", "3112"}, "01/12/2026 a 31/12/2026"},
            {{2027, 1, 5}, {}, {}, {"0112", "3112", "0101", "3101"}, "01/01/2027 a 31/01/2027"},
            {{2027, 1, 5}, {}, {}, {"0112", ""}, "01/12/2026 a 05/01/2027"},
            {{2027, 1, 5}, {}, {}, {"", "3112"}, "05/01/2027 a 31/12/2027"},
            {{2027, 1, 5}, {}, {}, {"0107", "3112"}, "01/07/2026 a 31/12/2026"},
            {{2027, 1, 5}, {}, {}, {"0101", "3112"}, "01/01/2027 a 31/12/2027"},
            {{2027, 1, 5}, {}, {}, {"010126", "3103"}, "01/01/2026 a 31/03/2026"},
            {{2027, 1, 5}, {}, {}, {"1512", "0112"}, ""},
            {{2027, 1, 5}, {2026, 12, 26}, {}, {"0501", "1001"}, "05/01/2027 a 10/01/2027"},
            {{2027, 1, 5}, {2026, 12, 26}, {}, {"05", "10"}, "05/01/2027 a 10/01/2027"},
            {{2027, 1, 5}, {2026, 12, 26}, {}, {"", "3112"}, "26/12/2026 a 31/12/2026"},
            {{2027, 1, 5}, {2026, 12, 26}, {}, {"0<", "", "05", "10"}, "05/01/2027 a 10/01/2027"},
            {{2027, 1, 5}, {2026, 12, 26}, {}, {"01122025", "", "1!1512", ""}, "15/12/2025 a 05/01/2027"},
            {{2027, 1, 5}, {}, {}, {"01122025", "", "15122025", "", "2012", ""}, "20/12/2025 a 05/01/2027"},
            {{2027, 1, 5}, {}, {}, {"01122025", "", "15122026", "", "0501", ""}, "05/01/2027 a 05/01/2027"},
            {{2026, 12, 28}, {}, {}, {"2812", "0301"}, "28/12/2026 a 03/01/2027"},
            {{2026, 12, 28}, {}, {}, {"", "0501"}, "28/12/2026 a 05/01/2027"},
            {{2026, 12, 28}, {}, {}, {"0101", "3112"}, "01/01/2026 a 31/12/2026"},
            {{2027, 6, 10}, {2026, 3, 15}, {}, {"", "1206"}, "15/03/2026 a 12/06/2027"},
        };
        Usuario u;
        for (const auto& caso : casos) {
            // The rows are not in date order: after 5 January 2027 the clock goes back to 28
            // December 2026. Rows of the same day leave it alone.
            if (QDate::currentDate() != caso.dia) relogio::amanhece(caso.dia);
            auto& f = *u.abre<TFrmPeriodo>();
            if (caso.inicio.isValid()) f.Periodo.inicio = caso.inicio;
            // Even positions go to the start and odd ones to the end, so a row with four entries
            // corrects both fields in a second round.
            for (qsizetype i = 0; i < caso.teclas.size(); ++i) {
                (i % 2 ? f.Periodo.fim : f.Periodo.inicio).focaliza();
                // Two signs stand for keys: < is Backspace, and ! is an Enter that must be
                // refused. "1!1512" types 1, gets "Data Inválida", and then enters 15/12.
                for (const QChar tecla : caso.teclas[i]) {
                    if (tecla == u'<') {
                        u.tecla(Key_Backspace);
                    } else if (tecla == u'!') {  // refused
                        u.digita("\n");
                        QCOMPARE(u.mensagem(), "Data Inválida");
                    } else {
                        u.digita(tecla);
                    }
                }
                u.digita("\n");
            }
            // The day and the keys stand on both sides of the comparison, so a failure tells which
            // row it was.
            const QString ato = formataData(caso.dia) + ' ' + caso.teclas.join(", ") + ": ";
            QCOMPARE(ato + (f.emOrdem() ? f.Periodo.texto() : ""), ato + caso.periodo);
            // Taking the messages also empties the list, so the next row starts without leftovers.
            QCOMPARE(u.mensagens().size(), caso.periodo.isEmpty() ? 1 : 0);
        }
    }

    // A window that was opened in the evening is used in the morning.
    void umRegistroNovoQueEsperouANoiteEDeHoje() {
        // Three windows reach the next day in different states: untouched, with a motive typed,
        // and stored. Only the untouched one may move to the new date; in the others the date
        // already belongs to somebody's work.
        const QDate ontem(2027, 6, 14), hoje(2027, 6, 15);
        Usuario u;  // first: an idle database engine takes the leap for its time-out, and shuts down under whoever opens it then
        relogio::amanhece(ontem);
        auto& intocado = *u.abre<TFrmExemploDeDocumento>();
        auto& digitado = *u.abre<TFrmExemploDeDocumento>();
        digitado.EdtCodMot.focaliza();
        u.digita("1\n");
        auto& gravado = *u.abre<TFrmExemploDeDocumento>();
        u.digita("\n1\n1\n");
        u.tecla(Key_F6);
        QCOMPARE(gravado.modo, gravado.G);
        relogio::amanhece(hoje);
        for (auto* f : {&intocado, &digitado, &gravado}) {
            // The key goes directly to the focused control of this window, so that each of the
            // three gets its own first key of the morning.
            f->activateWindow();
            QTest::keyClick(f->focusWidget(), Key_Return);
        }
        QCOMPARE(intocado.EdtData.data(), hoje);
        // The Enter that renews the date must still do its work and move on to the next field.
        QVERIFY(!intocado.EdtData.temFoco());
        QCOMPARE(digitado.EdtData.data(), ontem);
        QCOMPARE(gravado.EdtData.data(), ontem);
    }
};

int main(int argc, char** argv) {
    // This comes before QApplication is built, so nothing of Qt has started when the program
    // begins again. The result of that second run becomes the exit code.
    if (!relogio::falso()) return relogio::recomecaComRelogioFalso(argc, argv);
    const QApplication aplicacao(argc, argv);
    TesteDosDiasQuePassam teste;
    return QTest::qExec(&teste, argc, argv);
}

#include "test_dias_que_passam.moc"
