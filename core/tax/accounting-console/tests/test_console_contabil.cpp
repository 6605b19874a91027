#include <QPlainTextEdit>

#include "core/forms/testing/usuario.h"
#include "core/tax/accounting-console/console_contabil.h"
#include "core/tax/book-record/estado_da_nfce.h"
#include "core/tax/nfe-settings/pastas_dos_documentos.h"
#include "platform/base/ini.h"
#include "tools/ledrovin/ledrovin_de_teste.h"

namespace {

QString chave(int modelo, int numero) {
    return "32" + QDate::currentDate().toString("yyMM") + QString::asprintf("11222333000181%02d001%09d1000000010", modelo, numero);
}

struct Escritorio : Usuario {
    LedrovinDeTeste biblioteca;
    ConsoleContabil* tela = nullptr;

    void entra(const QString& nome) { tela = dynamic_cast<ConsoleContabil*>(abre(nome)); }
    QString coluna(const char* nome) const {
        QStringList valores;
        for (const Linha& nota : tela->DBGrid.linhas()) valores << nota[nome].texto();
        return valores.join(',');
    }
    // Type, number and model of each invoice that went.
    QString enviadas() const {
        QStringList notas;
        for (const QString& chamada : biblioteca.chamadas().filter("AddOrUpdateNota")) notas << chamada.section('|', 5, 7);
        return notas.join(' ');
    }
    QString enviaTodos(bool comRelato) {
        GravaIni(iniDaEstacao, "ConfiguracaoLocal", "CodigoAcesso2", "ABRE_1");
        QString relato;
        na("Informe Senha", [this] { digita("abre_1\n"); });
        if (comRelato)
            na("Status de envio", [&] {
                relato = janela()->findChild<QPlainTextEdit*>()->toPlainText();
                fotografa("TformEnvio");
                tecla(Key_Return);
            });
        tela->BtnEnviarTodos.clica();
        return relato;
    }

    // 1 authorised, 2 cancelled, 3 voided, 4 offline, 5 authorised and without its file.
    void comCincoNFCe() {
        const QString inutilizacao = chave(65, 3).left(41);
        const Linha estados[] = {{{"NFCE_PROTOCOLO", "11"}}, {{"NFCE_PROTOCOLO", "12"}, {"NFCE_CANCELADA", "S"}},
            {{"INUTILIZADA", 1}, {"CHAVE_NFCE", inutilizacao}}, {{"OFFLINE", 1}}, {{"NFCE_PROTOCOLO", "15"}}};
        escreve([&](Transacao& t) {
            for (int n = 1; n <= 5; ++n) {
                Linha nota{{"DATA_VEN", QDate::currentDate()}, {"NFCE_SERIE", 1}, {"NFCE_NUM", n}, {"CHAVE_NFCE", chave(65, n)}};
                t.altera("VENDAS", nota.junta(estados[n - 1]), {{"COD_VEN", n}});
            }
        });
        const TArquivosConf pastas = pastasDoPdv(sessao().sCNPJEmpresa).arquivos;
        for (int n : {1, 2, 4}) gravaArquivo(pastas.GetPathNFe() + nomeDoArquivoDaNota(chave(65, n)), "<nfeProc/>");
        gravaArquivo(pastas.GetPathEvento(teCancelamento) + nomeDoArquivoDoEvento(teCancelamento, chave(65, 2), 1), "<procEventoNFe/>");
        gravaArquivo(pastas.GetPathInu() + inutilizacao + "-procInutNFe.xml", "<ProcInutNFe/>");
        entra("TFrmGerOnvioPDV");
    }
};

}  // namespace

class TesteDoConsoleContabil : public QObject {
    Q_OBJECT

private slots:
    void notasDoCaixaPelaApiPropria() {
        Escritorio u;
        u.comCincoNFCe();
        QCOMPARE(u.coluna("STATUS"), "Autorizada,Cancelada,Inutilizada,Pendente,Autorizada");
        u.clica("Reenviar Xml selecionado");
        QVERIFY(u.mensagem().startsWith("Não foi configurado o servidor"));
        u.clica("Configurações");
        u.clica("Enviar todos");
        QVERIFY(u.mensagem().startsWith("Defina o código de acesso"));

        u.biblioteca.responde("Fora do ar");
        u.clica("Reenviar Xml selecionado");
        QCOMPARE(u.mensagem(), "Erro ao gravar nota no servidor, erro: Fora do ar");
        u.biblioteca.responde("77");
        QVERIFY(u.enviaTodos(true).endsWith(" O XML da NFC-e 1/3 foi enviado! id: 77\nXML da NFC-e 1/5 não encontrado!"));
        QCOMPARE(u.enviadas(), "0|1|65 0|1|65 0|2|65 1|2|65 2|3|65");
        QCOMPARE(u.coluna("ID_INTEG_ONVIO"), "77,77,77,,");
        QCOMPARE(u.enviaTodos(true), "XML da NFC-e 1/5 não encontrado!");
        u.fotografa("TFrmGerOnvioPDV");

        u.na("Informe Senha", [&] { u.fotografa("TfSenha"), u.digita("\n"); });
        u.clica("Enviar todos");
        u.clica("Consultar Documento");
        u.tela->DBGrid.vaiPara(3);
        u.clica("Reenviar Xml selecionado");
        QCOMPARE(u.mensagens(), QStringList({"Senha inválida!", "Nota encontrada no servidor contábil, id: 77",
                                    "NFCe pendente! por favor regularize o envio!"}));
    }

    void onvioEDesativar() {
        Escritorio u;
        u.comCincoNFCe();
        u.tela->RdServidor.escolhe(2);
        u.clica("Configurações");
        u.tela->DBGrid.vaiPara(1);
        u.clica("Consultar Documento");
        QCOMPARE(u.mensagem(), "Nota não enviada para ONVIO.");
        u.biblioteca.responde("");
        u.clica("Reenviar Xml selecionado");
        QCOMPARE(u.mensagens().last(), "Enontrado problema de comunicação.");
        u.biblioteca.responde("a1-b2");
        u.clica("Reenviar Xml selecionado");
        QVERIFY(u.biblioteca.chamadas().last().endsWith("01-procEventoNFe.xml"));
        QCOMPARE(u.coluna("ID_INTEG_ONVIO"), ",a1-b2,,,");

        u.tela->RdServidor.focaliza();
        u.tecla(Key_Left), u.tecla(Key_Left);
        QCOMPARE(LeIni("LEDROVIN_01.ini", "GERAL", "TIPO"), "0");
        QVERIFY(!u.tela->BtnEnviarTodos.ativo());
    }

    void notaDoEmissorComSuaCarta() {
        Escritorio u;
        sql("UPDATE NOTA_FISCAL SET ID_INTEG_ONVIO = '9' WHERE NUMERO_NOTA_NF = 1");
        const Linha nota =
            sql("UPDATE NOTA_FISCAL SET STATUS_TRANSMITIDA = 'S', CHAVE_ACESSO_NFE = :C WHERE NUMERO_NOTA_NF = 3 RETURNING COD_NF",
                {{"C", chave(55, 3)}});
        sql("UPDATE NOTA_FISCAL SET DATA_EMISSAO_NF = :HOJE", {{"HOJE", QDate::currentDate()}});
        sql("INSERT INTO NOTA_FISCAL_CCE (COD_NF, SEQ, CORRECAO, STATUS_TRANSMITIDA) VALUES (:COD_NF, 2, 'OUTRO BAIRRO', 'A')", nota);
        const TArquivosConf pastas = pastasDoEmissor(sessao().sCNPJEmpresa).arquivos;
        gravaArquivo(pastas.GetPathNFe() + nomeDoArquivoDaNota(chave(55, 3)), "<nfeProc/>");
        gravaArquivo(pastas.GetPathEvento(teCCe) + nomeDoArquivoDoEvento(teCCe, chave(55, 3), 2), "<procEventoNFe/>");
        u.entra("TFrmGerOnvio");
        QCOMPARE(u.coluna("STATUS"), "INDEFINIDO,INDEFINIDO,ENVIADO,INDEFINIDO,INUTILIZADO");
        u.clica("Configurações");
        u.enviaTodos(false);
        QCOMPARE(u.enviadas(), "0|3|55");
        QVERIFY(u.biblioteca.chamadas().last().contains("|2|OUTRO BAIRRO|"));
        u.enviaTodos(false);
        QCOMPARE(u.mensagens(), QStringList({"Os registros foram enviados para o Servidor contábil!", "Nenhum registro foi enviado! "}));
        u.fotografa("TFrmGerOnvio");
    }
};

QTEST_MAIN(TesteDoConsoleContabil)
#include "test_console_contabil.moc"
