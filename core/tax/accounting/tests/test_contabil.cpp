#include "core/forms/testing/usuario.h"
#include "core/tax/accounting/integracao_contabil.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "tools/ledrovin/ledrovin_de_teste.h"

using namespace contabil;

class TestContabil : public QObject {
    Q_OBJECT

    static Documento nota() {
        gravaArquivo("nota.xml", "<nfeProc/>");
        const QDateTime emissao({2025, 3, 4}, {10, 0});
        return {Documento::Cancelamento, 65, 7, 58, "3525", emissao, emissao.addSecs(61), caminho("nota.xml")};
    }

private slots:
    void semABibliotecaFicaDesligada() {
        Usuario u;
        sql("UPDATE PARAMETROS SET ATIVAONVIO = 'S'");
        GravaIni("LEDROVIN_01.ini", "GERAL", "TIPO", "1");
        QCOMPARE(EnviaDocumento(nota()), "");
        QVERIFY(erroDe([] { ConfiguraIntegracaoContabil(Destino::Onvio); }).contains("não está instalada"));
    }

    void apiPropria() {
        Usuario u;
        LedrovinDeTeste biblioteca;
        ConfiguraIntegracaoContabil(Destino::ApiPropria);
        QCOMPARE(EnviaDocumento(nota()), "");
        QCOMPARE(biblioteca.chamadas(), QStringList());

        QCOMPARE(EnviaDocumento(nota(), true), "4711");
        QCOMPARE(biblioteca.chamadas(),
            QStringList({"ValidaGeraTokenIni|01|0",
                "AddOrUpdateNota|RENOVADO|#3525|007|11222333000181|1|58|65|2025-03-04 10:00:00|2025-03-04 10:01:01|" +
                    caminho("nota.xml")}));

        sql("UPDATE PARAMETROS SET ATIVAONVIO = 'S'");
        QCOMPARE(EnviaCartaDeCorrecao({.serie = 1, .numero = 9, .chave = "3525", .correcao = "Endereço"}), "4711");
        QVERIFY(biblioteca.chamadas().last().startsWith("AddCceBV|01|001|#3525|11222333000181|9||1|Endereço"));
        QCOMPARE(GetNotaChave("3525"), "4711");
        biblioteca.responde("Serviço indisponível");
        QVERIFY(erroDe([] { EnviaDocumento(nota()); }).endsWith("erro de retorno: Serviço indisponível"));
        DesligaIntegracaoContabil();
        QCOMPARE(EnviaDocumento(nota()), "");
    }

    void onvio() {
        Usuario u;
        LedrovinDeTeste biblioteca;
        ConfiguraIntegracaoContabil(Destino::Onvio);
        biblioteca.responde("a1-b2");
        QCOMPARE(EnviaDocumento(nota(), true), "a1-b2");
        QCOMPARE(ConsultaIntegraApiTidHTTP("a1-b2"), "a1-b2");
        QCOMPARE(biblioteca.chamadas(), QStringList({"EnviaXmlTidHTTP|01|" + caminho("nota.xml"), "ConsultaIntegraApiTidHTTP|01|a1-b2"}));
        QVERIFY(erroDe([] { EnviaDocumento({.arquivo = "outra.xml"}, true); }).startsWith("Erro ao localizar xml"));
    }
};

QTEST_MAIN(TestContabil)
#include "test_contabil.moc"
