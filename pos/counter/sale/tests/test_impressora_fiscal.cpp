#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/devices/cupom_virtual.h"
#include "pos/counter/sale/fecha_cupom.h"
#include "pos/counter/sale/manutencao_ecf.h"
#include "pos/testing/caixa_de_teste.h"

using namespace pos;

namespace {

constexpr int modeloDeTeste = 2;

struct ImpressoraDeTeste : CupomVirtual {
    ImpressoraDeTeste() : CupomVirtual(false) {}
    void fecha(const RodapeDoCupom& dado) override { rodape = dado, CupomVirtual::fecha(); }
    void confereGrandeTotal() const override { throw Erro("GT diferente"); }
    void leMemoria(const LeituraDaMemoria& leitura) override { gravaArquivo(leitura.arquivo, "MEMORIA"); }
    std::vector<AliquotaECF> aliquotas() const override { return programadas; }
    void programaAliquota(Currency percentual, bool iss) override { programadas.push_back({"01", iss, percentual}); }

    RodapeDoCupom rodape;
    std::vector<AliquotaECF> programadas;
};

void ligaModelo(CaixaDeTeste& u, int modelo) {
    registraImpressoraFiscal(modeloDeTeste, [] { return std::make_unique<ImpressoraDeTeste>(); });
    GravaIni(iniDoTerminal, secaoLocal, "ModeloECF", QString::number(modelo));
    u.reinicia();
}

}  // namespace

class TesteDaImpressoraFiscal : public QObject {
    Q_OBJECT

private slots:
    void semDriverOCaixaSegueSemImpressora() {
        CaixaDeTeste u;
        ligaModelo(u, 5);
        QCOMPARE(DM.terminal.iModeloECF, modeloSemImpressora);
        QVERIFY(leArquivo(diarioDoPDV).contains("modelo 5"));
        QVERIFY(VerificaValorGT());
        GravaEspelho({}, [](const QString&) { QFAIL("nothing to sign"); });
        QCOMPARE(HorarioVeraoECF(), "");
        QCOMPARE(u.mensagens(), QStringList());
    }

    void oRodapeLevaDocumentosContaEConsumidor() {
        CaixaDeTeste u;
        ligaModelo(u, modeloDeTeste);
        DM.carregaTerminal();
        gravaArquivo("BVPDvGen.txt", "abc");
        vendaDeExemplo();
        DM.venda.iSeqPreVenda = 12;
        DM.venda.conta = {.iCOOConta = 7, .iCERConta = 8, .iCaixaConta = 2, .cTaxaEntrega = 0};
        DM.venda.sNomeClienteVenda = "ANA";
        DM.venda.sDocumentoClienteVenda = "529.982.247-25";
        pagaExemplo(1, 70);
        QVERIFY(FinalizaCupom());

        const RodapeDoCupom& rodape = dynamic_cast<ImpressoraDeTeste&>(*DM.ECF).rodape;
        QCOMPARE(rodape.MD5, "900150983CD24FB0D6963F7D28E17F72\n");
        QCOMPARE(rodape.PreVenda + rodape.Dav, "0000000012" + QString(38, ' ') + '\n');
        QCOMPARE(rodape.Restaurante.value().COO, 7);
        QCOMPARE(rodape.consumidor.nome, "ANA");
    }

    void leiturasEProgramacao() {
        CaixaDeTeste u;
        ligaModelo(u, modeloDeTeste);
        QByteArray assinado;
        GravaEspelho(
            {.tipo = LeituraDaMemoria::Detalhe, .numeroInicial = 1}, [&](const QString& arquivo) { assinado = leArquivo(arquivo); });
        QCOMPARE(assinado, "MEMORIA");
        QVERIFY(u.mensagem().endsWith("EspelhoMFD_COO.txt"));

        QVERIFY(!VerificaValorGT());
        QCOMPARE(u.mensagem(), "GT diferente");

        u.responde(Resposta::Nao);
        QVERIFY(!ProgramaAliquotaECF(false, 18));
        QVERIFY(ProgramaAliquotaECF(true, 5));
        QCOMPARE(LeAliquotasECF(), "01S0500\r\n");
    }
};

QTEST_MAIN(TesteDaImpressoraFiscal)
#include "test_impressora_fiscal.moc"
