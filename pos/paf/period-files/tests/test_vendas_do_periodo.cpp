/*
 * Drives the sales screen as an operator would and checks the files it leaves. Operador seeds one
 * fiscal month, opens the screen and types its dates; gera() presses OK and returns the path named
 * in the closing message, and trechos() cuts fixed columns out of that file for comparison. The
 * PAF key has to exist before gera() is called, since the last test shows that without it no file
 * appears.
 */
#include "core/forms/testing/usuario.h"
#include "core/tax/tax-movement/testing/mes_fiscal.h"
#include "fiscal/paf/assinatura_digital.h"
#include "fiscal/paf/testing/confere_assinatura.h"
#include "fiscal/sintegra/testing/sintegra_leitor.h"
#include "fiscal/sped-engine/testing/sped_leitor.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"

namespace {

struct Operador : Usuario {
    TForm* tela = nullptr;

    Operador() {
        mesFiscal::grava(banco);
        mesFiscal::gravaMapa(banco);
        sessao().entraNaEmpresa(mesFiscal::empresa);
        GravaIni("PafEcf.ini", "IDENTIFICACAO_PAF", "NUMERO_LAUDO", "ABC0012026");
        tela = abre("TFrmVendasPeriodo");
        digita("01112026\n30112026\n");
    }

    QStringList arquivos() const { return QDir(estacao.path()).entryList({"ABC0012026*"}); }

    // The file that the closing message names.
    QString gera(const QString& copia) {
        clica("OK");
        const QStringList linhas = mensagem().split('\n');
        // The signature is checked only when the first line reports success, so a one-line error
        // message never reaches linhas[1]; the throw carries the full text.
        if (linhas[0] != u"Arquivo gerado com sucesso!" || !assinaturaConfere(linhas[1])) throw Erro(linhas.join('\n'));
        gravaArquivo(artefato(copia), leArquivo(linhas[1]));
        return linhas[1];
    }
};

// posicao counts from 1 while mid() counts from 0, so 19 and 14 give characters 19 to 32. An empty
// tipo matches every line, which yields the sequence of record types.
QString trechos(const QString& arquivo, const QString& tipo, int posicao, int tamanho) {
    QStringList partes;
    for (const QString& linha : linhasDe(arquivo))
        if (linha.startsWith(tipo)) partes << linha.mid(posicao - 1, tamanho).trimmed();
    return partes.join(' ');
}

}  // namespace

class TesteDasVendasDoPeriodo : public QObject {
    Q_OBJECT

private slots:
    void sintegraEEFDDoMes() {
        Operador u;
        criaChavePAF();
        u.fotografa("vendas-do-periodo");
        sql("UPDATE PRODUTO SET CODIGO_BARRA_PRO = IIF(COD_PRO = 12, '7890000000123', '') WHERE COD_PRO IN (12, 21)");
        const QString sintegra = u.gera("sintegra/pdv.txt");
        QVERIFY(u.arquivos().value(0).contains(QRegularExpression("^ABC0012026\\d{14}\\.txt$")));
        QCOMPARE(falhasDoSintegra(leArquivo(sintegra)).join('\n'), "");
        QCOMPARE(trechos(sintegra, "", 1, 2), "10 11 50 50 50 54 60 60 60 60 60 60 60 60 60 75 75 90 90");
        QCOMPARE(trechos(sintegra, "54", 38, 14), "7890000000123");
        QCOMPARE(trechos(sintegra, "75", 19, 14), "21 7890000000123");
        // Each slice holds the last four digits of the value, a 16-digit base and the rate: the F
        // item has base zero, the other 30.00 at 17.00%.
        QCOMPARE(trechos(sintegra, "60R", 49, 24), "19000000000000000000F 300000000000000030001700");

        u.tela->membros<TRadioGroup>()[0]->escolhe(1);
        const QString efd = u.gera("sped/pdv-assinada.txt");
        QCOMPARE(defeitosDaEFD(efd).join('\n'), "");
        QCOMPARE(trechos(efd, "|E110|", 7, 7), "174,59|");
        QCOMPARE(u.arquivos().size(), 2);
    }

    void serieDECodigoJaTomado() {
        Operador u;
        criaChavePAF();
        sql("UPDATE PRODUTO SET CODIGO_BARRA_PRO = IIF(COD_PRO = 12, '21', '') WHERE COD_PRO IN (12, 21)");
        for (const int numero : {71, 72, 73})
            mesFiscal::vende(u.banco,
                {{"CODIFICACAO_FISCAL", "02"}, {"SERIE_NOTA_FISCAL", "D"}, {"NUMERO_NOTA_FISCAL", numero},
                    {"CANCELADA_VEN", int(numero == 73)}},
                {{12, numero - 70}});
        // Product 5 of this cancelled coupon must stay out of the 75 records compared at the end.
        mesFiscal::vende(u.banco, {{"CUPOM_FISCAL_VEN", 103}, {"CANCELADA_VEN", 1}}, {{5, 1}});
        const QString arquivo = u.gera("sintegra/pdv-serie-d.txt");
        QCOMPARE(falhasDoSintegra(leArquivo(arquivo)).join('\n'), "");
        // Numbers 71 and 72 sell 1 and 2 units at 10.00, which makes 30.00; the cancelled 73 would
        // have stretched both the range and the total.
        QCOMPARE(trechos(arquivo, "61 ", 46, 25), "0000710000720000000003000");
        QCOMPARE(trechos(arquivo, "61R", 24, 29), "00000000030000000000000003000");
        // Product 12's barcode equals product 21's own code, so one of them gains a leading zero
        // to keep the two apart.
        QCOMPARE(trechos(arquivo, "75", 19, 14), "021 21");
    }

    void semAssinaturaNaoHaArquivo() {
        Operador u;
        QFile::remove(caminho(arquivoDaChavePAF));
        u.clica("OK");
        const QString falha = u.mensagem();
        QVERIFY2(!falha.isEmpty() && !falha.contains("sucesso"), qPrintable(falha));
        QCOMPARE(u.arquivos(), QStringList());
    }
};

QTEST_MAIN(TesteDasVendasDoPeriodo)
#include "test_vendas_do_periodo.moc"
