#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/fiscal-printer/impressora_simulada.h"
#include "pos/counter/sale/cupom_ecf.h"
#include "pos/counter/sale/fecha_cupom.h"
#include "pos/counter/sale/manutencao_ecf.h"
#include "pos/counter/sale/pre_venda_cancelada.h"
#include "pos/counter/sale/venda_em_curso.h"
#include "pos/testing/caixa_de_teste.h"
#include "tools/sefaz/testing/sefaz_de_teste.h"

using namespace pos;

namespace {

constexpr int dinheiro = 1, credito = 2, pix = 7;

struct CaixaComImpressora : CaixaDeTeste {
    CaixaComImpressora() { ligaImpressoraFiscal(); }
};

// While it lives the printer refuses all.
struct SemPapel {
    const QString bobina = caminho(ImpressoraSimulada::papel);
    SemPapel() { QDir().rename(bobina, bobina + '~'), QDir().mkdir(bobina); }
    ~SemPapel() { QDir().rmdir(bobina), QDir().rename(bobina + '~', bobina); }
};

QString linhas(const QString& consulta, const Linha& valores = {}) {
    QStringList todas;
    for (const Linha& linha : leTabela(consulta, valores)) {
        QStringList colunas;
        for (int i = 0; i < linha.tamanho(); ++i) colunas << linha.em(i).texto();
        todas << colunas.join(':');
    }
    return todas.join(' ');
}

QString meios() { return linhas("SELECT COO, VALOR_PAGO FROM MEIOS_PAGAMENTOS_ECF WHERE TIPO_DOCUMENTO = 'CUPOM FISCAL' ORDER BY CODIGO"); }

}  // namespace

class TesteDaImpressoraFiscal : public QObject {
    Q_OBJECT

private slots:
    void semDriverOCaixaSegueSemImpressora() {
        CaixaDeTeste u;
        GravaIni(iniDoTerminal, secaoLocal, "ModeloECF", "5");
        u.reinicia();
        QCOMPARE(DM.terminal.iModeloECF, modeloSemImpressora);
        QVERIFY(leArquivo(diarioDoPDV).contains("modelo 5"));
        VERIFICA_TEXTO(DM.terminal.sFalhaDaImpressora, "modelo 5");
        QVERIFY(VerificaValorGT());
        QCOMPARE(HorarioVeraoECF(), "");
        QCOMPARE(u.mensagens(), QStringList());
    }

    void oRodapeLevaDocumentosContaEConsumidor() {
        CaixaComImpressora u;
        gravaArquivo("BVPDvGen.txt", "abc");
        vendaDeExemplo();
        DM.vendaParaMudar().iSeqPreVenda = 12;
        DM.vendaParaMudar().conta = {.iCOOConta = 7, .iCERConta = 8, .iCaixaConta = 2, .cTaxaEntrega = 0};
        DM.vendaParaMudar().sNomeClienteVenda = "ANA";
        DM.vendaParaMudar().sDocumentoClienteVenda = "529.982.247-25";
        pagaExemplo(1, 70);
        QVERIFY(FinalizaCupom());

        for (const char* trecho : {"MD-5:900150983CD24FB0D6963F7D28E17F72\nPV0000000012\n", "CER:000008 COO:000007", "NOME: ANA"})
            QVERIFY2(u.papel().contains(trecho), trecho);
    }

    // Whatever the register is set to: the coupon and an invoice would declare the sale twice.
    void oCupomDispensaANota() {
        CaixaComImpressora u;
        const SefazDeTeste sefaz;
        sql("UPDATE CAIXA SET TP_EMISSAO = 1");
        u.emiteCom(sefaz);
        vendaDeExemplo();
        DM.vendaParaMudar().bNotaNestaVenda = true;
        pagaExemplo(dinheiro, 50), pagaExemplo(pix, 13.80_c);
        CancelaItem(2, usuarioDaSessao());
        DM.vendaParaMudar().cDescAcrescCupom = -1;
        QVERIFY(FinalizaCupom());
        QVERIFY2(u.papel().contains("DESCONTO -1,00\nTOTAL R$ 45,80\nPIX 13,80\nDINHEIRO 50,00\nTROCO R$ 18,00\n"), qPrintable(u.papel()));
        QCOMPARE(meios(), "1:13,8 1:50");
        QCOMPARE(sefaz.chaves(), QStringList());
        QCOMPARE(LeIni(iniDoTerminal, secaoLocal, "VENDA_ESPELHO"), "N");
    }

    void oCupomDaVendaConcluidaEPagoEFechado_data() {
        QTest::addColumn<bool>("queda");
        QTest::newRow("new try") << false;
        QTest::newRow("restart") << true;
    }
    void oCupomDaVendaConcluidaEPagoEFechado() {
        QFETCH(bool, queda);
        CaixaComImpressora u;
        vendaDeExemplo();
        DM.vendaParaMudar().cDescAcrescCupom = -3;
        pagaExemplo(dinheiro, 50), pagaExemplo(pix, 20);
        QVERIFY(erroDe([] { return SemPapel(), FinalizaCupom(); }).startsWith("A venda foi gravada"));
        if (queda) {
            DM.ECF->subtotaliza(-3), DM.ECF->paga("05", 20, "PIX");
            u.reinicia();
            QVERIFY(BuscaVendaAberta().como == Retomada::Nenhuma);
        } else {
            QVERIFY(FinalizaCupom());
        }
        QVERIFY2(u.papel().contains("TOTAL R$ 60,80\nPIX 20,00\nDINHEIRO 50,00\nTROCO R$ 9,20\n"), qPrintable(u.papel()));
        QVERIFY(DM.ECF->podeCancelarUltimo());
        QCOMPARE(meios(), "1:20 1:50");
    }

    void oCupomFechadoNaVoltaNomeiaSeuDocumento_data() {
        QTest::addColumn<char>("tipo");
        QTest::addColumn<QString>("noRodape");
        QTest::newRow("pre-sale") << char(Origem::PreVenda) << "PV0000000001";
        QTest::newRow("quote") << char(Origem::Orcamento) << "DAV0000000001";
        QTest::newRow("table") << char(Origem::Conta) << "000005";
    }
    void oCupomFechadoNaVoltaNomeiaSeuDocumento() {
        QFETCH(char, tipo);
        QFETCH(QString, noRodape);
        CaixaComImpressora u;
        const DocumentoAVender documento = leDocumento({Origem::Tipo(tipo), 1});
        poeDocumentoNaVenda(documento);
        IniciaVendaDoDocumento(documento);
        pagaExemplo(dinheiro, 400);
        QVERIFY(erroDe([] { return SemPapel(), FinalizaCupom(); }).startsWith("A venda foi gravada"));
        u.reinicia();
        BuscaVendaAberta();
        VERIFICA_TEXTO(u.papel().section("TROCO", 1), noRodape);
    }

    void aVendaCanceladaSemPapelNaoContinua() {
        CaixaComImpressora u;
        vendaDeExemplo();
        QVERIFY(erroDe([] { SemPapel(), CancelaVenda(usuarioDaSessao()); }).startsWith("A venda foi cancelada"));
        QCOMPARE(DM.venda.iCodVenda, 0);
        IniciaVenda();
        QCOMPARE(DM.ECF->totaisDoDia().total("Can-T"), 63.80_c);
    }

    void semPapelOServicoDoItemCanceladoESoCorrigidoUmaVez() {
        CaixaComImpressora u;
        sql("INSERT INTO ITENS_CONTA_CLIENTE (CODIGO, ORDEM, COD_EMP, COD_PRO, COD_VEND, QUANT, VALOR) VALUES (1, 3, 1, 59, 3, 1, 8.2)");
        const DocumentoAVender conta = leDocumento({Origem::Conta, 1});
        poeDocumentoNaVenda(conta);
        IniciaVendaDoDocumento(conta);
        VERIFICA_TEXTO(erroDe([] { SemPapel(), CancelaItem(2, usuarioDaSessao()); }), "sem papel");
        QCOMPARE(DM.venda.cTotalVenda, 90.2_c);
        CancelaItem(2, usuarioDaSessao());
        QCOMPARE(DM.venda.cTotalVenda, 70.4_c);
        QCOMPARE(linhas("SELECT COD_PRO, VALOR FROM ITENS_VENDA WHERE COD_VEN = :V AND CANCELADO = 0", {{"V", DM.venda.iCodVenda}}),
            "55:32 59:6,4");
    }

    void relatoriosEComprovantesFicamRegistrados() {
        CaixaComImpressora u;
        vendaDeExemplo();
        pagaExemplo(credito, 63.80_c);
        QVERIFY(FinalizaCupom());
        DM.ECF->abreVinculado(1, "02", 63.80_c);
        u.reinicia();
        BuscaVendaAberta();
        QCOMPARE(RelatorioGerencialECF({"Mesas Abertas"}).contadores.CER, 1);
        const DocumentoECF sangria = SangriaECF(15);
        escreve([&](Transacao& t) { GravaOutrosDocumentosECF(t, sangria); });
        QCOMPARE(linhas("SELECT DESCRICAO, COO, GNF, GRG, CDC FROM OUTROS_DOCUMENTOS_ECF WHERE COO > 0 ORDER BY CODIGO"),
            "CC:2:1:0:1 RG:3:2:1:0 CN:4:3:0:0");
    }

    void aPreVendaViraCupomCancelado() {
        CaixaComImpressora u;
        const int prevenda = leValor("SELECT COD_PRE FROM PRE_VENDA WHERE STATUS_PRE = 0").inteiro();
        const auto situacao = [&] { return linhas("SELECT STATUS_PRE FROM PRE_VENDA WHERE COD_PRE = :P", {{"P", prevenda}}); };
        const QString doEstoque = "SELECT SUM(ESTOQUE) FROM ESTOQUE", estoque = linhas(doEstoque);
        sql("INSERT INTO ITENS_PRE_VENDA (COD_PRE, ORDEM, COD_EMP, COD_PRO, QUANT, VALOR, CANCELADO) VALUES (:P, 5, 1, 21, 1, 0, 1)",
            {{"P", prevenda}});
        QVERIFY(erroDe([&] { CupomDePreVendaCancelada(prevenda); }).contains("não tem valor"));
        QVERIFY(situacao() == "0" && DM.ECF->estado() == EstadoECF::livre);

        sql("UPDATE ITENS_PRE_VENDA SET VALOR = 9.5 WHERE ORDEM = 5");
        CupomDePreVendaCancelada(prevenda);
        QCOMPARE(situacao(), "2");
        QVERIFY(u.papel().contains(QRegularExpression("DINHEIRO 37,80\n(.*\n)*PV0+[1-9](.*\n)*COO do cupom cancelado 000002")));
        QCOMPARE(linhas("SELECT V.CANCELADA_VEN, V.TOTAL_VEN, I.CANCELADO, I.VENDA_CANCELADA FROM VENDAS V JOIN ITENS_VENDA I ON I.COD_VEN "
                        "= V.COD_VEN "
                        "WHERE V.COD_VEN = (SELECT MAX(COD_VEN) FROM VENDAS) ORDER BY I.ORDEM"),
            "1:37,8:0:1 1:37,8:1:1");
        QCOMPARE(linhas(doEstoque), estoque);
        QVERIFY(erroDe([&] { CupomDePreVendaCancelada(prevenda); }).contains("não está aberta"));

        vendaDeExemplo();
        DM.vendaParaMudar().iCodPreVenda = DM.vendaParaMudar().iSeqPreVenda = 44;
        CancelaVenda(usuarioDaSessao());
        QVERIFY(u.papel().contains(QRegularExpression("PV0000000044(.*\n)*COO do cupom cancelado 000004")));
        QCOMPARE(DM.ECF->totaisDoDia().total("Can-T"), DM.ECF->grandeTotal());
    }

    void oCupomCortaComoOCaixa() {
        CaixaComImpressora u;
        sql("UPDATE CAIXA SET TRUNCAR_CAI = 'S'");
        u.reinicia();
        vendaDeExemplo({{.produto = 1, .quantidade = 0.333_c, .preco = 2.99_c}});
        u.reinicia();
        BuscaVendaAberta();
        QCOMPARE(DM.venda.cTotalVenda, 0.99_c);
    }

    void leiturasEProgramacao() {
        CaixaComImpressora u;
        u.responde(Resposta::Nao);
        QVERIFY(!ProgramaAliquotaECF(false, 19));
        QVERIFY(ProgramaAliquotaECF(true, 3));
        QVERIFY(
            LeAliquotasECF().startsWith("01T0700\r\n") && LeAliquotasECF().endsWith("S0300\r\n") && !LeAliquotasECF().contains("T1900"));

        QVERIFY(VerificaValorGT());
        vendaDeExemplo();
        QFile::remove(caminho(ImpressoraSimulada::memoria));
        QVERIFY(!VerificaValorGT());
        QVERIFY(u.mensagens().last().contains("Grande Total"));
    }
};

QTEST_MAIN(TesteDaImpressoraFiscal)
#include "test_impressora_fiscal.moc"
