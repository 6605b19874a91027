#include <QScopedValueRollback>
#include <QThread>
#include <QTimer>

#include "bancada_nfe.h"
#include "fiscal/nfe-services/pendencias_nfe.h"
#include "platform/base/ini.h"
#include "platform/xml/repositorio_do_sistema.h"
#include "platform/xml/testing/repositorio_de_teste.h"
#include "tools/certificadora/certificadora.h"

class TesteDeEnvio : public QObject, BancadaNFe {
    Q_OBJECT

private slots:
    void init() { recomeca(); }

    void doModeloAoArquivo_data() {
        QTest::addColumn<int>("modelo");
        QTest::addColumn<int>("emissao");
        QTest::addColumn<QString>("idCsc");
        QTest::newRow("nfe") << int(moNFe) << int(teNormal) << "";
        QTest::newRow("nfe-svc") << int(moNFe) << int(teSCAN) << "";
        QTest::newRow("nfe-fs") << int(moNFe) << int(teContingencia) << "";
        QTest::newRow("nfe-fsda") << int(moNFe) << int(teFSDA) << "";
        QTest::newRow("nfce-qr2") << int(moNFCe) << int(teNormal) << "000001";
        QTest::newRow("nfce-qr3") << int(moNFCe) << int(teNormal) << "";
        QTest::newRow("nfce-offline-qr2") << int(moNFCe) << int(teOffLine) << "1";
        QTest::newRow("nfce-offline-qr3") << int(moNFCe) << int(teOffLine) << "";
    }

    void doModeloAoArquivo() {
        QFETCH(int, modelo);
        QFETCH(int, emissao);
        QFETCH(QString, idCsc);
        nfe.Configuracoes.Geral.IdCSC = idCsc;
        nfe.Configuracoes.Geral.FormaEmissao = TFiscTipoEmissao(emissao);
        TIde& ide = novaNota(TnfModeloDF(modelo)).NFe.Ide;
        if (emissao == teOffLine) ide.dEmi = ide.dEmi.addSecs(-3600);
        if (emissao != teNormal && emissao != teOffLine) ide.dhCont = ide.dEmi, ide.xJust = "SEFAZ DO ESTADO FORA DO AR";
        QCOMPARE(erroDe([&] { nfe.NotasFiscais.Validar(); }), "");
        const QByteArray assinado = nfe.NotasFiscais[0].XML;
        const QString arquivo = nfe.NotasFiscais[0].GravarXML();

        // What is sent later is that very file.
        nfe.NotasFiscais.Clear();
        nfe.NotasFiscais.LoadFromFile(arquivo);
        QList<TStatusFiscNFe> fases;
        connect(&nfe, &TFiscNFe::OnStatusChange, [&](TStatusFiscNFe fase) { fases << fase; });
        QCOMPARE(envia(), "");
        QCOMPARE(fases, QList({stNFeRecepcao, stIdle}));
        QCOMPARE(ws.Enviar.cStat, emissao == teOffLine ? 150 : 100);

        const QByteArray guardado = leArquivo(arquivo);
        gravaArquivo(artefato(QString("nfe/%1.xml").arg(QTest::currentDataTag())), guardado);
        QVERIFY(guardado.contains(assinado));
        QCOMPARE(falhasContraOEsquema(guardado, "procNFe_v4.00.xsd"), "");
        QCOMPARE(falhasDeAssinatura(sefaz, arquivo, "infNFe"), "");
        nfe.NotasFiscais.LoadFromFile(arquivo);
        QVERIFY(nfe.NotasFiscais[1].Confirmada());
        QVERIFY(nfe.NotasFiscais[1].NFe == nfe.NotasFiscais[0].NFe);
    }

    void certificadoDeToken() {
        const QString pfx = sefaz.pasta() + "/token.pfx";
        const QString serie = Certificadora(sefaz.pasta()).emite({.cnpj = cnpjDeTeste}, pfx);
        RepositorioDeTeste repositorio;
        novaNota().Assinar();
        nfe.Configuracoes.Certificados = {serie, "", ""};
        VERIFICA_TEXTO(envia(), "conecte-o e tente de novo");
        QVERIFY(!ws.Enviar.Incerto && nfe.ChavesPendentes().isEmpty());

        repositorio.guarda(pfx);
        QCOMPARE(envia(), "");
        NotaFiscal& nota = novaNota(moNFe, 2);
        QCOMPARE(envia(), "");
        QCOMPARE(falhasDeAssinatura(sefaz, nota.NomeArq, "infNFe"), "");
        QCOMPARE(nota.NFe.signature.X509Certificate.toLatin1(), nfe.certificado().der().toBase64());

        // Put in again, it wants its PIN for the connection, and the user takes longer than that may last.
        novaNota(moNFe, 3).Assinar();
        nfe.Configuracoes.WebServices.TimeOutConexao = 1500;
        const auto semPressa = [vezes = 0, assina = repositorioDoSistema.assina](auto&&... dados) mutable {
            if (vezes++ == 0) QThread::msleep(1700);
            return assina(dados...);
        };
        const QScopedValueRollback<decltype(repositorioDoSistema.assina)> token(repositorioDoSistema.assina, semPressa);
        QCOMPARE(envia(), "");
    }

    void desfechos_data() {
        QTest::addColumn<QString>("cenario");
        QTest::addColumn<QString>("erro");
        QTest::addColumn<int>("cStat");
        QTest::addColumn<QString>("marcas");  // Confirmed, Protocol in the file, Incerto, Waiting in the pending list
        const char* incerto = "Sem resposta da SEFAZ. A nota pode ter sido autorizada";
        const std::tuple<const char*, const char*, int, const char*> casos[] = {
            {"NFeAutorizacao4 150", "", 150, "CP"},
            {"NFeAutorizacao4 778 Informado NCM inexistente [nItem:2]", "778-Rejeicao: Informado NCM inexistente [nItem:2]", 778, ""},
            {"NFeAutorizacao4 302", "302-Uso Denegado", 302, "P"},
            {"NFeAutorizacao4 110", "110-Uso Denegado", 110, "P"},
            {"NFeAutorizacao4 301", "301-Uso Denegado", 301, "P"},
            {"NFeAutorizacao4 303", "303-Uso Denegado", 303, "P"},
            {"NFeAutorizacao4 205", "205-Rejeicao: NF-e esta denegada", 205, ""},
            {"NFeAutorizacao4 109", "109-Servico Paralisado", 109, ""},
            {"NFeAutorizacao4 656", "656-Rejeicao: Consumo Indevido", 656, ""},
            {"* parado", "108-Servico Paralisado", 108, ""},
            {"NFeAutorizacao4 mudo", "", 100, "CP"},
            {"NFeAutorizacao4 cortado", "", 100, "CP"},
            {"NFeAutorizacao4 lixo", "", 100, "CP"},
            {"NFeAutorizacao4 mudo;NFeConsultaProtocolo4 108 2", "", 100, "CP"},
            {"NFeAutorizacao4 surdo", "A SEFAZ (127.0.0.1) não respondeu", 0, "W"},
            {"NFeAutorizacao4 503", "A SEFAZ respondeu com erro 503.", 0, "W"},
            {"NFeAutorizacao4 403", "A SEFAZ recusou o certificado.", 0, ""},
            {"* mudo", incerto, 0, "IW"},
            {"NFeAutorizacao4 mudo;NFeConsultaProtocolo4 656", incerto, 0, "IW"},
            {"NFeAutorizacao4 204", incerto, 204, "IW"},
            {"NFeAutorizacao4 fila", "", 100, "CP"},
            {"NFeAutorizacao4 fila;* NFeRetAutorizacao4 105", "", 100, "CP"},
            {"NFeAutorizacao4 fila;NFeRetAutorizacao4 106", "", 100, "CP"},
            {"NFeAutorizacao4 fila;NFeRetAutorizacao4 999", "", 100, "CP"},
            {"NFeAutorizacao4 fila;NFeRetAutorizacao4 999;* surdo", incerto, 999, "IW"},
            {"NFeAutorizacao4 fila;* surdo", incerto, 103, "IW"},
        };
        for (const auto& [cenario, erro, cStat, marcas] : casos) QTest::newRow(cenario) << cenario << erro << cStat << marcas;
    }

    void desfechos() {
        QFETCH(QString, cenario);
        QFETCH(QString, erro);
        for (const QString& linha : cenario.split(';')) sefaz.diz(linha);
        nfe.Configuracoes.WebServices.Tentativas = 2;
        const NotaFiscal& nota = novaNota();
        const QString obtido = envia();
        QCOMPARE(erro.isEmpty() ? obtido : obtido.left(erro.size()), erro);
        QTEST(ws.respostaDoEnvio().cStat, "cStat");
        const QString marcas = QString(nota.Confirmada() ? "C" : "") + (guardadaComProtocolo(nota.Chave()) ? "P" : "") +
                               (ws.Enviar.Incerto ? "I" : "") + (nfe.ChavesPendentes().contains(nota.Chave()) ? "W" : "");
        QTEST(marcas, "marcas");
        QCOMPARE(sefaz.pedidos(), 1);
    }

    void reciboEPerguntadoAteOLoteSair() {
        sefaz.diz("NFeAutorizacao4 fila");
        sefaz.diz("NFeRetAutorizacao4 105 3");
        novaNota();
        QCOMPARE(envia(), "");
        QCOMPARE(sefaz.pedidos("NFeRetAutorizacao4"), 4);
        QCOMPARE(sefaz.pedidos("NFeConsultaProtocolo4"), 0);
    }

    void reciboQueRecusaOLote() {
        sefaz.diz("NFeAutorizacao4 fila");
        sefaz.diz("NFeRetAutorizacao4 225");
        novaNota().NFe.Ide.dEmi = agoraNoEstado("ES").addDays(2);
        QVERIFY(envia().startsWith("225-") && !ws.Enviar.Incerto);
    }

    void denegacaoSemRespostaEGuardadaNoReenvio() {
        NotaFiscal& nota = novaNota();
        nota.Assinar();
        const NotaFiscal semProtocolo = nota;
        sefaz.diz("NFeAutorizacao4 302");
        QVERIFY(envia().startsWith("302-") && QFile::remove(nota.NomeArq));
        nota = semProtocolo;
        QVERIFY(envia().startsWith("205-") && !nota.Denegada());

        PendenciasNFe(nfe.Configuracoes.Arquivos).abre(nota.Chave());
        QVERIFY(envia().startsWith("302-") && nota.Denegada() && guardadaComProtocolo(nota.Chave()));
        QVERIFY(!ws.Enviar.Incerto && nfe.ChavesPendentes().isEmpty());
    }

    void semConexaoNadaSaiu() {
        QStringList registro;
        connect(&nfe, &TFiscNFe::OnGerarLog, [&](const QString& linha) { registro << linha; });
        novaNota();
        sefaz.desliga();
        const QString erro = envia();
        QCOMPARE(erro, "Não foi possível conectar à SEFAZ (127.0.0.1). Verifique a internet.");
        QCOMPARE(registro.filter("ERRO: "), QStringList("ERRO: " + erro));
        QVERIFY(!ws.Enviar.Incerto && nfe.ChavesPendentes().isEmpty());
    }

    void demoraNaoERecusaEAJanelaContinua() {
        sefaz.diz("NFeAutorizacao4 lento 600");
        nfe.Configuracoes.WebServices.TimeOut = 3000;
        novaNota();
        QString segundaChamada;
        QTimer::singleShot(0, [&] { segundaChamada = erroDe([&] { ws.StatusServico.Executar(); }); });
        QCOMPARE(envia(), "");
        QCOMPARE(segundaChamada, "Aguarde o fim da comunicação em andamento.");
    }

    void reenvioAchaOTextoQueFoiAutorizado() {
        sefaz.diz("* mudo");
        NotaFiscal& nota = novaNota();
        QVERIFY(!envia().isEmpty() && ws.Enviar.Incerto);
        sefaz.diz("normal");
        const QString resumo = nota.NFe.signature.DigestValue;
        nota.NFe.InfAdic.infCpl = "segunda tentativa";
        nota.GerarXML();
        QCOMPARE(envia(), "");
        QCOMPARE(nota.NFe.signature.DigestValue, resumo);
        QCOMPARE(falhasDeAssinatura(sefaz, nota.NomeArq, "infNFe"), "");
        QVERIFY(guardadaComProtocolo(nota.Chave()) && !ws.Enviar.Incerto);
    }

    void numeroUsadoComOutraChave() {
        novaNota().NFe.Ide.cNF = 13572468;
        QCOMPARE(envia(), "");
        const QString primeira = nfe.NotasFiscais[0].Chave();
        novaNota().NFe.Ide.cNF = 24681357;
        QVERIFY(envia().startsWith("539-Rejeicao: Duplicidade"));
        QCOMPARE(ws.Enviar.ChaveDuplicada, primeira);
    }

    void loteDeUmSemSincronoERepetido() {
        novaNota(moNFe);
        ws.Enviar.Sincrono = false;
        QVERIFY(ws.Enviar.Executar());
        ws.Retorno.Recibo = ws.Enviar.Recibo;
        QVERIFY(ws.Retorno.Executar() && nfe.NotasFiscais[0].Confirmada());
        QCOMPARE(sefaz.pedidos(), 2);
    }

    void loteGuardaAsAutorizadasEDizARejeitada() {
        novaNota(moNFe);
        preencheNotaDeTeste(nfe.NotasFiscais.Add().NFe, 2);
        preencheNotaDeTeste(nfe.NotasFiscais.Add().NFe, 3);
        nfe.NotasFiscais[1].NFe.Ide.dEmi = agoraNoEstado("ES").addDays(2);
        QVERIFY(envia(false).startsWith("703-"));
        QCOMPARE(ws.Enviar.cStat, 103);
        for (int i = 0; i < 3; ++i) QCOMPARE(guardadaComProtocolo(nfe.NotasFiscais[i].Chave()), i != 1);
    }

    void semOndeGravarAAutorizacaoNaoSePerde() {
        NotaFiscal& nota = novaNota();
        const QString pasta = nfe.Configuracoes.Arquivos.GetPathNFe(nota.NFe.Ide.dEmi.date()).chopped(1);
        connect(&nfe, &TFiscNFe::OnStatusChange, [&](TStatusFiscNFe fase) {
            if (fase == stNFeRecepcao && QDir().rename(pasta, pasta + ".fora")) gravaArquivo(pasta, "no lugar da pasta");
        });
        QVERIFY(envia().startsWith("A nota 1 foi autorizada (protocolo 132"));
        QVERIFY(nota.Confirmada() && ws.Enviar.Incerto);
        QVERIFY(QFile::remove(pasta) && QDir().rename(pasta + ".fora", pasta));
        const QString chave = nfe.ChavesPendentes().value(0);
        QCOMPARE(nfe.Recuperar(chave), DestinoDaNota::Autorizada);
        QVERIFY(guardadaComProtocolo(chave));
    }

    void imprimeSoOQueFoiAutorizado() {
        struct : ImpressorDeDFe {
            QString imprimeNota(const TNFe& nota, SaidaDoDFe) override { return protocolos.emplace_back(nota.procNFe.nProt); }
            QString imprimeEvento(const TInfEventoCollectionItem&, const TNFe*, SaidaDoDFe) override { return {}; }
            QString imprimeInutilizacao(const TInutNFe&, SaidaDoDFe) override { return {}; }
            QStringList protocolos;
        } impressor;
        const QScopedValueRollback<ImpressorDeDFe*> ligado(nfe.DANFE, &impressor);
        const NotaFiscal& nota = novaNota();
        sefaz.diz("NFeAutorizacao4 778");
        QVERIFY_THROWS_EXCEPTION(EFiscNFeException, nfe.Enviar("1", true, true));
        QVERIFY(nfe.Enviar("1", true, true));
        QCOMPARE(impressor.protocolos, QStringList(nota.NFe.procNFe.nProt));
    }

    void falhaDoImpressorVaiAoLogUmaVez() {
        QStringList registro;
        connect(&nfe, &TFiscNFe::OnGerarLog, [&](const QString& linha) { registro << linha; });
        erroDe([&] { nfe.registrando([&] { nfe.registrando([] { throw EFiscNFeException("Sem papel"); }); }); });
        QCOMPARE(registro, QStringList("ERRO: Sem papel"));
    }

    void pedidosERespostasSalvosSemSegredos() {
        nfe.Configuracoes.Geral.Salvar = true;
        novaNota();
        QCOMPARE(envia(), "");
        const QFileInfoList salvos =
            QDir(nfe.Configuracoes.Arquivos.GetPathSalvar()).entryInfoList({"*-NfeAutorizacao-*.xml"}, QDir::Files);
        QCOMPARE(salvos.size(), 2);
        for (const QFileInfo& salvo : salvos) QVERIFY(!leArquivo(salvo.filePath()).contains(SefazDeTeste::csc));
    }

    void soConfiaEmQuemFoiIndicado() {
        GravaIni(iniDaNFe, "Geral", "CertificadosAC", "");
        novaNota();
        QVERIFY(envia().startsWith("Não foi possível confirmar a identidade da SEFAZ"));
        QCOMPARE(sefaz.pedidos(), 0);
    }
};

QTEST_GUILESS_MAIN(TesteDeEnvio)
#include "test_envio_nfe.moc"
