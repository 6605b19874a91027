#include "nfe-issuer/sending/UImprimeNotaFiscal.h"
#include "nfe-issuer/sending/emissor.h"
#include "nfe-issuer/sending/notas_sem_resposta.h"
#include "nfe-issuer/sending/testing/emissor_de_teste.h"

class TestNotasSemResposta : public QObject {
    Q_OBJECT

private slots:
    void aProximaPartidaDescobre() {
        EmissorDeTeste u;
        u.sefaz.diz("* NFeConsultaProtocolo4 656");
        for (const auto& [nota, cena] : {std::pair(2, "mudo"), {3, "surdo"}, {4, "mudo"}}) {
            u.sefaz.diz(QString("NFeAutorizacao4 ") + cena);
            QVERIFY(erroDe([nota = nota] { NotaFiscalEletronica(nota); }).contains("Consulta NF-e"));
        }
        QVERIFY(QFile::remove(ConfiguraEmissor().Configuracoes.Arquivos.caminhoNFe(u.colunas(4, "CHAVE2"))));  // as if of another station
        u.mensagens();
        const int consultas = u.sefaz.pedidos("NFeConsultaProtocolo4");
        ApuraNotasSemResposta();
        QVERIFY(u.mensagem().contains("A nota 2 continua sem resposta"));
        QCOMPARE(u.sefaz.pedidos("NFeConsultaProtocolo4"), consultas + 1);

        u.sefaz.diz("normal");
        u.na("Gerenciamento", [&] { u.janela()->close(); });
        u.abre("TfrmNovoMenu", {{"GERENCIAR", "S"}});
        QTRY_VERIFY_WITH_TIMEOUT(!u.nota(2)["PROTOCOLO_NFE"].vazio(), 120000);
        QVERIFY(u.mensagem().simplified().endsWith(QString("A nota 2 foi autorizada. A nota 3 não chegou à SEFAZ; envie-a de novo.")));
        QCOMPARE(u.documento(2).procNFe.nProt, u.colunas(2, "PROTOCOLO_NFE"));
        QCOMPARE(u.colunas(3, "STATUS_TRANSMITIDA") + u.colunas(4, "STATUS_TRANSMITIDA"), "S");
        ApuraNotasSemResposta();
        QCOMPARE(u.mensagem(), "");
    }
};

QTEST_MAIN(TestNotasSemResposta)
#include "test_notas_sem_resposta.moc"
