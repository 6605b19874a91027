#include <QTest>

#include "platform/base/caminhos.h"
#include "platform/fiscal-printer/impressora_simulada.h"
#include "platform/testing/teste.h"

namespace {

using Ecf = ImpressoraSimulada;

#ifdef Q_OS_WIN
constexpr const char* semOutroDia = "Windows knows no time zone that is a day away.";
#else
constexpr const char* semOutroDia = nullptr;
#endif

// The clock is moved by the time zone: hour 18 is this evening, hour 30 tomorrow morning, whenever the test runs.
void eHora(int hora) {
    static const int utc = QDateTime::currentDateTimeUtc().time().hour();
    const int aLeste = hora - utc - (utc <= 6 ? 24 : 0);
    qputenv("TZ", "AAA" + QByteArray::number(-aLeste));
}

ItemDoCupom item(const QString& indice, Currency preco, Currency desconto = 0) {
    return {.codigo = "1", .descricao = "PÃO", .indice = indice, .quantidade = 1, .preco = preco, .desconto = desconto, .unidade = "UN"};
}

void vendaDe(Ecf& ecf, Currency valor) { ecf.abre(), ecf.vende(item("FF", valor)), ecf.subtotaliza(0), ecf.paga("02", valor), ecf.fecha(); }

QString resumo(const TotaisECF& totais) {
    QString texto = totais.vendaBruta.formata();
    for (const auto& [indice, valor] : totais.totalizadores)
        if (valor != 0) texto += ' ' + indice + '=' + valor.formata();
    return texto;
}

QByteArray arquivos() { return leArquivo(Ecf::memoria) + leArquivo(Ecf::papel); }

// The places of the commands that were not refused, or that left a trace.
QList<int> aceitos(const std::vector<std::function<void()>>& comandos) {
    QList<int> lugares;
    for (size_t i = 0; i < comandos.size(); ++i) {
        const QByteArray antes = arquivos();
        if (erroDe(comandos[i]).isEmpty() || arquivos() != antes) lugares << int(i);
    }
    return lugares;
}

}  // namespace

class TesteDaImpressoraSimulada : public QObject {
    Q_OBJECT

    std::optional<QTemporaryDir> pasta_;

private slots:
    void init() {
        qputenv("PASTA_PROGRAMA", pasta_.emplace().path().toUtf8());
        eHora(18);
    }

    void cadaValorFicaEmUmTotalizador() {
        Ecf ecf;
        ecf.programaAliquota(7, false), ecf.programaAliquota(2.5_c, true);
        ecf.abre();
        ecf.vende(item("7T", 11, 1)), ecf.vende(item("2,5S", 18, -2)), ecf.vende(item("NN", 40)), ecf.vende(item("II", 5, 0.5_c));
        ecf.cancelaItem(4);
        ecf.subtotaliza(-1);  // 0,14 + 0,28 + 0,57, and the odd cent
        QCOMPARE(resumo(ecf.totaisDoDia()), "76,00 NN=39,42 DT=1,72 DS=0,28 AS=2,00 Can-T=5,00 7T=9,86 2,5S=19,72");
        ecf.paga("01", 70), ecf.fecha(), ecf.cancelaUltimo();
        QCOMPARE(resumo(ecf.totaisDoDia()), "76,00 Can-T=56,00 Can-S=20,00");

        ecf.abre(), ecf.vende(item("FF", 3)), ecf.subtotaliza(0.3_c);
        QCOMPARE(resumo(Ecf().totaisDoDia()), "79,30 FF=3,30 AT=0,30 Can-T=56,00 Can-S=20,00");
        QCOMPARE(ecf.grandeTotal(), 79.30_c);
    }

    void cadaDocumentoTomaSeusContadores() {
        Ecf ecf;
        ecf.programaRelatorio(2, "MESAS");
        ecf.leituraX(), ecf.suprimento(50), ecf.sangria(20), vendaDe(ecf, 9);
        for (int valor : {4, 5}) ecf.abreVinculado(4, "02", valor), ecf.linhaRelatorio("VIA DO CLIENTE"), ecf.fechaRelatorio();
        for (int indice : {0, 2, 1}) ecf.abreRelatorio(indice), ecf.linhaRelatorio("<n><ce>Mesas</ce></n>"), ecf.fechaRelatorio();
        Currency antes;
        ecf.antesDaReducaoZ = [&] { antes = ecf.totaisDoDia().vendaBruta; };
        ecf.reducaoZ();
        ecf.leMemoria({.numeroInicial = 1, .numeroFinal = 1});

        const auto [COO, CCF, GNF, GRG, CDC, CRZ, CRO, CER] = Ecf().contadores();
        QCOMPARE(QList({COO, CCF, GNF, GRG, CDC, CRZ, CRO, CER}), QList({11, 1, 7, 3, 2, 1, 1, 2}));
        const TotaisECF z = Ecf().ultimaReducaoZ();
        QCOMPARE(resumo(z), "9,00 FF=9,00 OPNF=70,00");
        QVERIFY(antes == 9 && z.COOInicial == 1 && z.COOFinal == 10 && z.CRZ == 1 && z.dataMovimento == QDate::currentDate());
        QCOMPARE(resumo(ecf.totaisDoDia()), "0,00");
        QVERIFY(leArquivo(Ecf::papel).contains('\n' + QByteArray(21, ' ') + "Mesas\n"));
        gravaArquivo(artefato("fiscal-printer/documentos.txt"), leArquivo(Ecf::papel));

        ecf.leMemoria({.tipo = LeituraDaMemoria::ArquivoMFD, .numeroInicial = 3, .numeroFinal = 4, .arquivo = "mfd.txt"});
        const QByteArray mfd = leArquivo("mfd.txt");
        QVERIFY(mfd.contains("SANGRIA") && mfd.contains("CUPOM FISCAL") && !mfd.contains("SUPRIMENTO") && !mfd.contains("CDC:"));
    }

    void recusasNadaMudam() {
        Ecf e;
        e.programaAliquota(7, false);
        const QList<int> nenhum;
        QCOMPARE(aceitos({[&] { e.vende(item("FF", 1)); }, [&] { e.cancela(); }, [&] { e.cancelaUltimo(); }, [&] { e.sangria(0); },
                     [&] { e.linhaRelatorio("a"); }, [&] { e.abreRelatorio(7); }, [&] { e.programaAliquota(7, false); }}),
            nenhum);
        e.abre();
        QCOMPARE(aceitos({[&] { e.abre(); }, [&] { e.subtotaliza(0); }, [&] { e.vende(item("18T", 1)); }, [&] { e.vende(item("7S", 1)); },
                     [&] { e.vende(item("DT", 1)); }, [&] { e.vende(item("FF", 0)); }, [&] { e.leituraX(); }, [&] { e.reducaoZ(); }}),
            nenhum);
        e.vende(item("7T", 10)), e.vende(item("II", 3)), e.cancelaItem(2);
        QCOMPARE(aceitos({[&] { e.cancelaItem(2); }, [&] { e.cancelaItem(3); }, [&] { e.paga("01", 10); }, [&] { e.fecha(); },
                     [&] { e.subtotaliza(-10.01_c); }}),
            nenhum);
        e.subtotaliza(0), e.paga("02", 9.99_c);
        QCOMPARE(aceitos({[&] { e.vende(item("FF", 1)); }, [&] { e.cancelaItem(1); }, [&] { e.subtotaliza(-1); }, [&] { e.fecha(); },
                     [&] { e.paga("", 1); }}),
            nenhum);
        e.paga("01", 2);
        QCOMPARE(aceitos({[&] { e.paga("01", 1); }}), nenhum);
        e.fecha();
        QCOMPARE(aceitos({[&] { e.abreVinculado(1, "02", 10); }, [&] { e.abreVinculado(2, "02", 1); }}), nenhum);
        e.leituraX();
        QCOMPARE(aceitos({[&] { e.cancelaUltimo(); }, [&] { e.abreVinculado(1, "02", 1); }}), nenhum);
    }

    void umaReducaoPorDia() {
        if (semOutroDia) QSKIP(semOutroDia);
        Ecf e;
        vendaDe(e, 8), e.reducaoZ(), e.leituraX();
        QVERIFY(e.bloqueada() && !e.dataMovimento().isValid());
        QCOMPARE(aceitos({[&] { e.abre(); }, [&] { e.suprimento(1); }, [&] { e.reducaoZ(); }}), QList<int>());
        eHora(30);
        vendaDe(e, 5);
        QVERIFY(e.totaisDoDia().COOInicial == 3 && e.totaisDoDia().vendaBruta == 5 && e.grandeTotal() == 13);
    }

    void oMovimentoDeOntemPedeAReducao() {
        if (semOutroDia) QSKIP(semOutroDia);
        Ecf e;
        vendaDe(e, 8);
        eHora(30);
        QVERIFY(e.reducaoZPendente());
        QCOMPARE(aceitos({[&] { e.abre(); }, [&] { e.cancelaUltimo(); }, [&] { e.abreRelatorio(1); }}), QList<int>());
        e.reducaoZ();
        QCOMPARE(e.ultimaReducaoZ().dataMovimento, QDate::currentDate().addDays(-1));
        vendaDe(e, 5);
    }

    void umComandoCortadoNaoAconteceu() {
        Ecf ecf;
        ecf.abre(), ecf.vende(item("FF", 4));
        const QByteArray memoria = leArquivo(Ecf::memoria), antes = arquivos();
        ecf.vende(item("II", 6));
        gravaArquivo(Ecf::memoria, memoria);
        QVERIFY(erroDe([&] { ecf.confereGrandeTotal(); }).contains("Grande Total"));
        QCOMPARE(Ecf().subtotal(), 4);
        QCOMPARE(arquivos(), antes);

        gravaArquivo(Ecf::memoria, memoria.chopped(3));
        QVERIFY(erroDe([] { Ecf(); }).contains("danificada"));
    }
};

QTEST_APPLESS_MAIN(TesteDaImpressoraSimulada)
#include "test_impressora_simulada.moc"
