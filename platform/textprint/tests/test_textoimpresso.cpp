/*
 * Runs the same kind of line-and-column printout through its three outlets: a PDF whose text is
 * read back, the composed page with its measures in millimetres, and the ESC/P bytes sent to a
 * port.
 */
#include "platform/base/caminhos.h"
#include "platform/pages/pagina.h"
#include "platform/testing/impressos.h"
#include "platform/testing/teste.h"
#include "platform/textprint/texto_impresso.h"

class TestTextoImpresso : public QObject {
    Q_OBJECT

private slots:
    void paginasComCabecalhoERodape() {
        TextoImpresso texto("Mapa");
        texto.linhasPorPagina = 12;
        texto.aoAbrirPagina = [&] {
            texto.centraliza(1, 40, QString("Relação %1").arg(texto.pagina()), {.negrito = true, .expandido = true});
        };
        texto.antesDeNovaPagina = [&] { texto.poe(12, 1, "continua"); };
        // Placed before the text at column 1, yet expected after it: pieces are kept in order of
        // position, not of call.
        texto.poeValor(3, 60, "###,##0.00", 1234.5_c);
        texto.poe(3, 1, "Pão de açúcar");
        texto.novaPagina();
        texto.poe(3, 1, "Fim", {.porPolegada = 17});
        const QString arquivo = artefato("report/texto.pdf");
        texto.gravaPdf(arquivo);
        QCOMPARE(textoCorridoDoPdf(arquivo), "Relacao 1 Pao de acucar 1.234,50 continua Relacao 2 Fim");
    }

    void papelContinuoTemOComprimentoDoTexto() {
        TextoImpresso texto;
        texto.caracteresPorPolegada = 20;
        texto.poe(30, 21, "abcde", {.porPolegada = 10});
        texto.linhasPorPagina = 1;
        papel::Pagina pagina;
        texto.compoe([&](papel::Pagina&& pronta) { pagina = pronta; });
        QCOMPARE(pagina.tamanho.height(), 5 * 25.4);
        QCOMPARE(pagina.elementos.at(0).area.x(), 4 + 25.4);
        QCOMPARE(pagina.elementos.at(0).area.width(), 12.7);
    }

    void naPortaSaiComoEscP() {
        const Impressos impressos;
        TextoImpresso texto;
        texto.linhasPorPagina = 3;
        texto.caracteresPorPolegada = 17;
        texto.poe(2, 9, "Nº\033@");
        texto.poe(2, 3, "Zé", {.negrito = true, .expandido = true});
        texto.poe(2, 10, "x", {.porPolegada = 10});
        texto.imprimeNaPorta("LPT1");
        // "Ze" is double width and takes columns 3 to 6, so two blanks lead to 9. "No @" ends at
        // 12, past column 10, hence the carriage return and nine blanks before "x".
        QCOMPARE(leArquivo(impressos.arquivos().value(0)),
            "\033@\0332\033P\017\r\n  \033E\033W1Ze\033W0\033F  No @\r         \033P\022x\033P\017\r\n\r\n");
    }
};

QTEST_MAIN(TestTextoImpresso)
#include "test_textoimpresso.moc"
