#include "core/forms/testing/usuario.h"
#include "fiscal/mdfe/manifesto.h"
#include "platform/base/caminhos.h"
#include "platform/base/segredos.h"
#include "platform/testing/impressos.h"
#include "platform/xml/xml.h"
#include "tools/sefaz/testing/sefaz_de_teste.h"

namespace {

constexpr char recepcao[] = "MDFeRecepcaoSinc";
const QString jaAutorizado = "O manifesto já foi autorizado: não pode ser alterado nem excluído.";
constexpr char chaveDaNota[] = "32261211222333000181550010000000031000000037";

// A clerk at the manifests' window, with the authority at hand.
struct Expedidor : Usuario {
    Expedidor() {
        sql("UPDATE PARAMETROS SET SENHA_CERTIFICADO = :S, NUMERO_SERIE_CERTIFICADO = NULL", {{"S", protege(SefazDeTeste::senha)}});
        tela = dynamic_cast<TfrmCadNovoNew*>(abre("TfrmMDFe"));
    }

    void inclui() {
        clica("Incluir");
        preenche("DESCARGA_CMUN", "3205002");
        preenche("DESCARGA_XMUN", "Serra");
        digita(chaveDaNota);
        preenche("VEIC_PLACA", "mqr-1d23");
        digita("00123456789\n3500\n6000\n28\n");
        (*tela)["VEIC_UF"].poe("ES");
        preenche("COND_CPF", "529.982.247-25");
        digita("João & Filho\n");
        preenche("CARGA_QUANT", "1.200");
        digita("8.450,75\nEntregar pela manhã");
        clica("Gravar");
    }
    QString envia() {
        clica("Validar/Enviar");
        return mensagens().join('|');
    }
    QString status() const { return tela->VisualizaConsulta.atual()["STATUS_CALC"].texto(); }
    QString guardado(const char* coluna) const { return leLinha("SELECT * FROM MDFE_NEW ORDER BY CODIGO DESC")[coluna].texto(); }
    QString arquivo() const {
        const QString chave = guardado("RET_CHAVE");
        return caminho("MDFe/Transmitidas/20" + chave.mid(2, 4) + "/MDFe/" + chave + "-mdfe.xml");
    }
    QString noXml(const char* campo) const { return DocumentoXml(leArquivo(arquivo())).raiz().procura(campo).texto(); }
    QString comNomes(const QByteArrayList& campos) const {
        QStringList valores;
        for (const QByteArray& campo : campos) valores << campo + '=' + noXml(campo);
        return valores.join(' ');
    }

    SefazDeTeste sefaz;
    Impressos impressos;
    TfrmCadNovoNew* tela;
};

}  // namespace

class TesteDoManifesto : public QObject {
    Q_OBJECT

private slots:
    void chave() {
        Manifesto manifesto;
        manifesto.emitente.CNPJ = "11.222.333/0001-81";
        manifesto.emitente.municipio.codigo = 3205309;
        manifesto.dhEmi = QDate(2026, 12, 15).startOfDay();
        manifesto.nMDF = 1;
        manifesto.cMDF = 11;
        QCOMPARE(manifesto.chave(), "32261211222333000181580010000000011000000114");
    }

    void deVitoriaASerra() {
        Expedidor u;
        sql("UPDATE PARAMETROS SET RNTRC = '12345678', CIOT = '210987654321'");
        u.clica("Consulta Serviço");
        QCOMPARE(u.mensagem(), "107-Servico em Operacao");
        u.inclui();
        QCOMPARE(u.status(), "EDITANDO");
        u.clica("Imprimir");
        QCOMPARE(u.mensagem(), "MDFe Sem protocolo");
        u.clica("Alterar");
        for (const QByteArray coluna : {"UF_INI", "VEIC_PLACA", "CARGA_UNID"}) {
            (*u.tela)[coluna].focaliza();
            u.tela->grab().save(artefato("invoices/manifesto-" + coluna.toLower() + ".png"));
        }
        u.clica("Gravar");

        QCOMPARE(u.envia(), "");
        QCOMPARE(u.status(), "ENVIADO");
        QCOMPARE(u.comNomes({"tpAmb", "tpEmit", "cMDF", "cMunCarrega", "cMunDescarga", "placa", "tara", "capKG", "capM3", "CPF", "tpRod",
                     "tpCar", "vCarga", "cUnid", "qCarga"}),
            "tpAmb=2 tpEmit=2 cMDF=00000011 cMunCarrega=3205309 cMunDescarga=3205002 placa=MQR1D23 tara=3500 capKG=6000 capM3=28 "
            "CPF=52998224725 tpRod=01 tpCar=00 vCarga=8450.75 cUnid=01 qCarga=1200.0000");
        QCOMPARE(u.comNomes({"xMunDescarga", "infCIOT", "chNFe", "nProt"}),
            QString("xMunDescarga=SERRA infCIOT=21098765432111222333000181 chNFe=%1 nProt=%2")
                .arg(chaveDaNota, u.guardado("RET_PROTOCOLO")));
        QCOMPARE(falhasContraOEsquema(leArquivo(u.arquivo()), "procMDFe_v3.00.xsd"), "");
        QCOMPARE(falhasDeAssinatura(u.sefaz, u.arquivo(), "infMDFe"), "");
        gravaArquivo(artefato("invoices/manifesto.xml"), leArquivo(u.arquivo()));
        QCOMPARE(u.envia(), "Já Enviado");
        QCOMPARE(u.sefaz.pedidos(recepcao), 1);

        sql("UPDATE PARAMETROS SET MDFE_IMP = 1");
        u.clica("Imprimir");
        const QString chave = u.guardado("RET_CHAVE");
        QVERIFY(existeArquivo("MDFe/PDFs/" + chave + "-mdfe.pdf"));
        QStringList pdfs = u.impressos.arquivos();
        QCOMPARE(pdfs.size(), 2);
        for (const QString forma : {"retrato", "paisagem"}) {
            const QString pdf = pdfs.takeFirst();
            gravaArquivo(artefato("invoices/damdfe-" + forma + ".pdf"), leArquivo(pdf));
            QCOMPARE(codigosDoPdf(pdf), QStringList({chave, "https://dfe-portal.svrs.rs.gov.br/mdfe/qrCode?chMDFe=" + chave + "&tpAmb=2"}));
            for (const QString& trecho : QStringList{"SEM VALOR FISCAL", "1.200,00 KG", "MQR1D23", "12345678", "JOAO & FILHO",
                     "Entregar pela manha", u.guardado("RET_PROTOCOLO")})
                VERIFICA_TEXTO(textoCorridoDoPdf(pdf), trecho);
        }

        u.tela->grab().save(artefato("invoices/manifesto-lista.png"));
        u.clica("Alterar"), u.clica("Excluir");
        QCOMPARE(u.mensagens(), QStringList(2, jaAutorizado));
        QFile::remove(u.arquivo());
        u.clica("Imprimir");
        QCOMPARE(u.mensagem(), "XML Não Encontrado!");
    }

    void semResposta_data() {
        QTest::addColumn<QString>("cena");
        QTest::addColumn<bool>("consultaAtrasada");
        QTest::addColumn<int>("envios");
        QTest::addColumn<QString>("peso");
        QTest::newRow("answer cut off") << "cortado" << false << 1 << "1200.0000";
        QTest::newRow("never arrived") << "surdo" << false << 2 << "900.0000";
        QTest::newRow("arrived after the question") << "mudo" << true << 2 << "1200.0000";
    }
    void semResposta() {
        QFETCH(QString, cena);
        QFETCH(bool, consultaAtrasada);
        Expedidor u;
        u.inclui();
        u.sefaz.diz("MDFeRecepcaoSinc " + cena);
        VERIFICA_TEXTO(u.envia(), "SEFAZ");
        QCOMPARE(u.status(), "EDITANDO");
        sql("UPDATE MDFE_NEW SET CARGA_QUANT = 900");
        if (consultaAtrasada) u.sefaz.diz("MDFeConsulta 217");
        QCOMPARE(u.envia(), "");
        QCOMPARE(u.status(), "ENVIADO");
        QTEST(u.sefaz.pedidos(recepcao), "envios");
        QTEST(u.noXml("qCarga"), "peso");
        QCOMPARE(u.noXml("nProt"), u.guardado("RET_PROTOCOLO"));
        QCOMPARE(u.noXml("digVal"), u.noXml("DigestValue"));
    }

    void soMudaOQueASefazNaoTem() {
        Expedidor u;
        u.inclui();
        for (const auto& [cena, recusa] : {std::pair{"surdo", QString()}, {"cortado", jaAutorizado}}) {
            u.sefaz.diz(QString("MDFeRecepcaoSinc ") + cena);
            u.envia();
            u.clica("Alterar");
            QCOMPARE(u.mensagem(), recusa);
            if (recusa.isEmpty()) u.preenche("VEIC_PLACA", "MQR2E34"), u.clica("Gravar");
        }
        QCOMPARE(u.status(), "ENVIADO");
        QCOMPARE(u.noXml("placa"), "MQR2E34");
    }

    void semVeiculoMotoristaNotaOuCargaNaoGrava() {
        Expedidor u;
        u.inclui();
        for (const char* coluna :
            {"VEIC_PLACA", "VEIC_UF", "VEIC_TARA", "COND_NOME", "COND_CPF", "DESCARGA_CHAVE", "CARGA_QUANT", "CARGA_VALOR"}) {
            u.clica("Alterar");
            Campo& campo = (*u.tela)[coluna];
            const Valor digitado = campo.valor();
            campo.limpa();
            u.clica("Gravar");
            QVERIFY2(u.tela->editando() && campo.temFoco() && !u.mensagens().isEmpty(), coluna);
            campo.poe(digitado);
            u.clica("Gravar");
            QVERIFY2(!u.tela->editando(), coluna);
        }
        for (const auto& [coluna, digitado] : {std::pair{"DESCARGA_CHAVE", "7891234000019"}, {"COND_CPF", "529.982.247-26"}}) {
            u.clica("Alterar");
            u.preenche(coluna, digitado);
            VERIFICA_TEXTO(u.mensagens().join('|'), "inválid");
            (*u.tela)[coluna].poe(u.guardado(coluna));
            u.clica("Gravar");
        }
    }

    void oMunicipioEOdoCodigo() {
        Expedidor u;
        u.clica("Incluir");
        for (const QString lado : {"CARGA", "DESCARGA"}) {
            Campo &codigo = (*u.tela)[QString(lado + "_CMUN")], &nome = (*u.tela)[QString(lado + "_XMUN")];
            u.preenche(codigo, "3205002");
            QCOMPARE(nome.texto(), "SERRA");
            nome.focaliza(), u.tecla(Key_End), u.digita("VITORIA\n");
            QCOMPARE(nome.texto(), "SERRA");
            u.preenche(codigo, "9999999");  // which the list lacks
            QCOMPARE(nome.texto(), "SERRA");
            u.preenche(nome, "Outra");
            QCOMPARE(nome.texto(), "OUTRA");
            nome.focaliza(), u.tecla(Key_End), u.digita("3205309\n");  // one Enter late
            QCOMPARE(codigo.texto() + ' ' + nome.texto(), "3205309 VITÓRIA");
        }
    }

    void recusas() {
        Expedidor u;
        u.inclui();
        sql("UPDATE MDFE_NEW SET CARGA_UNID = 0");
        VERIFICA_TEXTO(u.envia(), "KG ou TONELADA");
        sql("UPDATE MDFE_NEW SET CARGA_UNID = 2, VEIC_PLACA = 'X1'");
        if (!pastaDosEsquemas().isEmpty()) VERIFICA_TEXTO(u.envia(), "placa");
        QCOMPARE(u.sefaz.pedidos(recepcao), 0);

        sql("UPDATE EMPRESA SET CODIGO_MUNICIPIO = NULL WHERE COD_EMP = 1");
        QCOMPARE(u.envia(), "Informe no cadastro da empresa: código IBGE do município.");
        sql("UPDATE EMPRESA SET CODIGO_MUNICIPIO = '3205309' WHERE COD_EMP = 1");
        sql("UPDATE MDFE_NEW SET VEIC_PLACA = 'MQR1234', VEIC_TIPO = 2");
        VERIFICA_TEXTO(u.envia(), "523-Rejeicao: Cavalo");
        sql("UPDATE MDFE_NEW SET VEIC_TIPO = 1");
        u.sefaz.diz("MDFeConsulta 656");
        QCOMPARE(u.envia(), "656-Rejeicao: Consumo Indevido");
        QCOMPARE(u.guardado("RET_STATUS"), "0");
        QCOMPARE(u.envia(), "");
        QCOMPARE(u.comNomes({"cUnid", "tpRod"}), "cUnid=02 tpRod=02");

        // Another manifest under a number that the authority has: its protocol is not this one's.
        QFile::remove(u.arquivo());
        sql("UPDATE PARAMETROS SET MDFE_NUMERO = 0");
        u.inclui();
        for (int vez = 0; vez < 2; ++vez) VERIFICA_TEXTO(u.envia(), "já autorizou");
        QCOMPARE(u.guardado("RET_PROTOCOLO"), "");
    }

    void lojaNovaNumeraEExclui() {
        Expedidor u;
        sql("UPDATE PARAMETROS SET MDFE_SERIE = NULL, MDFE_NUMERO = NULL, MDFE_PASTA = NULL, MDFE_HAMBIENTE = NULL");
        u.inclui();
        sql("UPDATE PARAMETROS SET MDFE_NUMERO = MDFE_NUMERO + 23 WHERE COD_EMP = 1");
        u.inclui();
        QCOMPARE(leValor("SELECT MDFE_NUMERO FROM PARAMETROS WHERE COD_EMP = 1").inteiro(), 25);
        QCOMPARE(u.envia(), "");
        QCOMPARE(u.comNomes({"tpAmb", "serie", "nMDF", "cMDF"}), "tpAmb=2 serie=1 nMDF=25 cMDF=00000125");
        QVERIFY(u.tela->VisualizaConsulta.posiciona({{"NUMERO", 1}}));
        u.clica("Excluir");
        QCOMPARE(u.mensagem(), "Tem certeza que deseja excluir este MDFe?");
        QCOMPARE(u.guardado("NUMERO"), "25");

        const QPointer<QWidget> janela = u.tela;
        u.clica("Incluir");
        u.preenche("VEIC_PLACA", "MQR1D23");
        u.responde(Resposta::Nao);
        u.tecla(Key_Escape);
        QCOMPARE(u.mensagem(), "Registro está sendo editado e será cancelado.");
        QVERIFY(janela && janela->isVisible());
        u.clica("Cancelar");
        QVERIFY(!janela || !janela->isVisible());
        QCOMPARE(leValor("SELECT COUNT(*) FROM MDFE_NEW").inteiro(), 1);
    }
};

QTEST_MAIN(TesteDoManifesto)
#include "test_manifesto.moc"
