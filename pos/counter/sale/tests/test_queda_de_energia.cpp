#include <QApplication>
#include <QElapsedTimer>
#include <QRandomGenerator>
#include <QThread>
#include <cstdio>

#include "core/shell/login/conexao_da_estacao.h"
#include "platform/database/demora_do_servidor.h"
#include "platform/fiscal-printer/impressora_simulada.h"
#include "pos/counter/sale/fecha_cupom.h"
#include "pos/counter/sale/venda_em_curso.h"
#include "pos/testing/caixa_no_servidor.h"
#include "tools/sefaz/testing/sefaz_de_teste.h"

using namespace pos;

namespace {

constexpr int produto = 2;
constexpr char opcaoDoCaixa[] = "--caixa";

void diz(const QString& linha) {
    std::puts(qPrintable(linha.simplified()));
    std::fflush(stdout);
}

// Three items of 8,50, a discount of 0,50, 30,00 in cash.
void vende(bool espelho) {
    if (!DM.venda.iCodVenda) IniciaVenda();
    while (DM.venda.itens.size() < 3) RegistraItem({.iCodProduto = produto, .sDescricao = "FEIJAO", .sIndice = "7T", .cUnitario = 8.50_c});
    DM.vendaParaMudar().cDescontoVenda = 0.50_c;
    SubtotalizaCupomSemECF();
    pagaExemplo(1, 30);
    DM.VendaEspelho(espelho);
    if (!FinalizaCupom()) throw Erro("not closed");
    diz(QString("fechada %1").arg(DM.venda.iCodVenda));
    DM.novaVenda();
}

// The register that is killed: this same program, started again. It takes up what it finds and sells on.
int caixa(int vendas) {
    QTimer leitor;
    QObject::connect(&leitor, &QTimer::timeout, [] {
        if (auto* mensagem = dynamic_cast<TfrmDialog*>(QApplication::activeModalWidget())) diz("ERRO " + mensagem->texto), std::_Exit(1);
    });
    leitor.start(20);
    try {
        conectaAoBanco(iniDoTerminal);
        sessao().iCaixa = sessao().iCodUsu = 1;
        sessao().entraNaEmpresa(1);
        DM.inicia();
        diz("pronto");
        BuscaVendaAberta();
        for (int i = 0; i < vendas; ++i) vende(QRandomGenerator::global()->bounded(4) == 0);
        diz("terminou");
        DM.encerra();
        return 0;
    } catch (const Erro& erro) {
        return diz("ERRO " + erro.texto()), 1;
    }
}

struct Caixa : QProcess {
    explicit Caixa(int vendas) { start(QCoreApplication::applicationFilePath(), {opcaoDoCaixa, QString::number(vendas)}); }
    void espera(const QByteArray& palavra) {
        while (!dito.contains(palavra) && waitForReadyRead(120000)) dito += readAllStandardOutput();
    }
    QString fim() {
        waitForFinished(300000);
        return QString::fromUtf8(dito + readAllStandardOutput());
    }
    QByteArray dito;
};

// A loaded server may still be ending what the killed one had begun. Nobody logs in again before it has.
void esperaOServidor(qint64 processo) {
    const QString ligados = "SELECT COUNT(*) FROM MON$ATTACHMENTS WHERE MON$REMOTE_PID = :P";  // each transaction looks once
    QTRY_COMPARE_WITH_TIMEOUT(Transacao(*sessao().banco).valor(ligados, {{"P", processo}}).inteiro(), 0, 120000);
}

Currency estoque() { return leValor("SELECT SUM(ESTOQUE) FROM ESTOQUE WHERE COD_EMP = 1 AND COD_PRO = :P", {{"P", produto}}).moeda(); }

// Each sale has one paid coupon, under the number that it stores; all the others were cancelled, and are recorded too.
void conferePapel(const Tabela& vendas) {
    QList<int> gravados, impressos, cancelados, registrados;
    for (const Linha& venda : vendas) gravados << venda["CUPOM_FISCAL_VEN"].inteiro();
    for (const Linha& venda : leTabela("SELECT CUPOM_FISCAL_VEN FROM VENDAS WHERE CUPOM_FISCAL_VEN > 0 AND CANCELADA_VEN = 1 ORDER BY 1"))
        registrados << venda["CUPOM_FISCAL_VEN"].inteiro();
    for (const QString& documento : CaixaDeTeste::papel().split("COO:")) {
        if (documento.contains("TOTAL R$ 25,00\nDINHEIRO 30,00\nTROCO R$ 5,00\n")) impressos << documento.left(6).toInt();
        if (documento.contains("CUPOM FISCAL CANCELADO")) cancelados << documento.left(6).toInt();
    }
    QCOMPARE(impressos, gravados);
    QCOMPARE(registrados, cancelados);
    QCOMPARE(ImpressoraSimulada().totaisDoDia().total("7T"), 25 * vendas.tamanho());
    QCOMPARE(leValor("SELECT COUNT(*) FROM MEIOS_PAGAMENTOS_ECF WHERE VALOR_PAGO = 30").inteiro(), vendas.tamanho());
}

}  // namespace

class TesteDeQuedaDeEnergia : public QObject {
    Q_OBJECT

private slots:
    void oServidorCaiEntreDoisItens() {
        ServidorDeTeste servidor;
        CaixaDeTeste u;
        passaAoServidor(u, servidor);
        const Currency antes = estoque();
        vendaDeExemplo({{produto}});
        const auto passa = [] { RegistraItem({.iCodProduto = produto, .cUnitario = 8.50_c}); };

        servidor.derruba();
        QVERIFY(erroDe(passa).contains("passe-o novamente"));
        QVERIFY(!DM.servidorConectado());
        servidor.inicia();
        passa();
        pagaExemplo(1, 17);
        QVERIFY(FinalizaCupom());
        QCOMPARE(DM.venda.cTroco, 0);
        QCOMPARE(estoque(), antes - 2);
    }

    void oServidorQueDemoraEAnunciado() {
        ServidorDeTeste servidor;
        CaixaDeTeste u;
        passaAoServidor(u, servidor);
        vendaDeExemplo({{produto}});
        Banco outroCaixa(sessao().banco->conexao());
        std::optional<Transacao> segura(std::in_place, outroCaixa);
        segura->executa("UPDATE ESTOQUE SET ESTOQUE = ESTOQUE WHERE COD_PRO = :P", {{"P", produto}});

        defineAvisoDeDemora([&](const auto& espera) { segura.reset(), espera(); });
        const QString erro = erroDe([] { RegistraItem({.iCodProduto = produto, .cUnitario = 8.50_c}); });
        defineAvisoDeDemora({});
        QCOMPARE(erro, "");
        QVERIFY(!segura);
    }

    void nenhumaVendaOuNotaSePerde_data() {
        QTest::addColumn<bool>("comImpressora");
        QTest::addColumn<int>("quedas");
        QTest::newRow("virtual coupon") << false << 50;
        QTest::newRow("fiscal printer") << true << 25;
    }
    void nenhumaVendaOuNotaSePerde() {
        QFETCH(bool, comImpressora);
        QFETCH(int, quedas);
        const ServidorDeTeste servidor;
        CaixaDeTeste u;
        if (comImpressora) u.ligaImpressoraFiscal();
        const SefazDeTeste sefaz;
        u.emiteCom(sefaz);
        const Currency estoqueInicial = estoque();
        const Valor anterior = leValor("SELECT MAX(COD_VEN) FROM VENDAS");
        const int ultimoNumero = leValor("SELECT MAX(NFCE_NUM) FROM VENDAS WHERE COD_EMP = 1 AND COD_CAI = 1").inteiro();

        passaAoServidor(u, servidor);

        // The moments are spread over what recovery and the first sales take on this machine, as it is loaded now.
        Caixa ensaio(3);
        ensaio.espera("pronto");
        QElapsedTimer relogio;
        relogio.start();
        ensaio.espera("terminou");
        const int duracao = std::clamp(int(relogio.elapsed()), 100, 1200);
        QString dito = ensaio.fim();
        for (int i = 0; i < quedas; ++i) {
            Caixa caixa(1000);
            caixa.espera("pronto");
            QThread::usleep(QRandomGenerator::global()->bounded(duracao * 1000));
            const qint64 processo = caixa.processId();
            caixa.kill();
            dito += caixa.fim();
            esperaOServidor(processo);
            QVERIFY2(!dito.contains("ERRO"), qPrintable(dito.mid(dito.indexOf("ERRO"))));
        }
        dito += Caixa(1).fim();
        QVERIFY2(!dito.contains("ERRO"), qPrintable(dito.mid(dito.indexOf("ERRO"))));

        const Tabela vendas = leTabela(
            "SELECT V.COD_VEN, V.TOTAL_VEN, V.CHAVE_NFCE, V.NFCE_NUM, V.NFCE_PROTOCOLO, V.CUPOM_FISCAL_VEN, V.R04_NOME_CLIENTE, "
            "(SELECT COUNT(*) FROM ITENS_VENDA I WHERE I.COD_VEN = V.COD_VEN) AS ITENS, "
            "(SELECT SUM(P.VALOR) FROM VENDAS_FORMAS_PAGAMENTO P WHERE P.COD_VENDA = V.COD_VEN) AS PAGO_E_TROCO "
            "FROM VENDAS V WHERE V.COD_VEN > :ANTERIOR AND V.CANCELADA_VEN = 0 ORDER BY V.COD_VEN",
            {{"ANTERIOR", anterior}});
        QStringList chaves;
        for (const Linha& venda : vendas) {
            QVERIFY2(venda["TOTAL_VEN"].moeda() == 25, qPrintable(venda["COD_VEN"].texto() + ' ' + venda["R04_NOME_CLIENTE"].texto()));
            QCOMPARE(venda["ITENS"].inteiro(), 3);
            QCOMPARE(venda["PAGO_E_TROCO"].moeda(), 35);
            QVERIFY(dito.count("fechada " + venda["COD_VEN"].texto() + '\n') <= 1);
            if (venda["NFCE_PROTOCOLO"].vazio()) continue;
            chaves << venda["CHAVE_NFCE"].texto();
            QCOMPARE(venda["NFCE_NUM"].inteiro(), ultimoNumero + chaves.size());
        }
        QStringList autorizadas = sefaz.chaves();
        autorizadas.sort();
        chaves.sort();
        QCOMPARE(chaves, autorizadas);
        QCOMPARE(estoque(), estoqueInicial - 3 * vendas.tamanho());
        if (comImpressora) conferePapel(vendas);
        qInfo("%d sales, %d invoices, %d closed at the restart", vendas.tamanho(), int(chaves.size()),
            vendas.tamanho() - int(dito.count("fechada")));
    }
};

int main(int argc, char** argv) {
    const QApplication aplicacao(argc, argv);
    if (QApplication::arguments().value(1) == opcaoDoCaixa) return caixa(QApplication::arguments().value(2).toInt());
    TesteDeQuedaDeEnergia teste;
    return QTest::qExec(&teste, argc, argv);
}

#include "test_queda_de_energia.moc"
