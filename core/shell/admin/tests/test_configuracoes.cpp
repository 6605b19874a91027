#include <QDir>

#include "core/forms/segredo.h"
#include "core/forms/testing/usuario.h"
#include "core/shell/admin/campo_de_cor.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/base/segredos.h"
#include "platform/xml/testing/repositorio_de_teste.h"
#include "tools/certificadora/certificadora.h"

namespace {

TEdit& edit(TForm& form, const char* coluna) { return dynamic_cast<TEdit&>(form[coluna]); }

void marca(Usuario& u, Campo& caixa) {
    caixa.janela().acao([&] { caixa.focaliza(); });
    u.tecla(Key_Space);
}

}  // namespace

class TesteDeConfiguracoes : public QObject {
    Q_OBJECT

private slots:
    void todoCodigoTemConsulta() {
        Usuario u;
        TForm* f = u.abre("TFrmConfiguracoes");
        QCOMPARE(u.mensagens(), QStringList());
        for (TCodigo* codigo : f->membros<TCodigo>()) QVERIFY2(Tela::consulta(codigo->consulta()), qPrintable(codigo->consulta()));
        u.preenche("COD_CEDENTE", "1");
        QVERIFY(dynamic_cast<TCodigo&>((*f)["COD_CEDENTE"]).nome().contains(" - "));
        u.preenche("COD_DOC", "999");
        QCOMPARE(u.mensagem(), QString("Tipo de Documento não Cadastrado"));
        u.preenche("COD_DOC", "1");
        marca(u, (*f)["REST_PISCAR"]);
        (*f)["REST_COR_IT"] = "clRed", (*f)["REST_COR_IA"] = "$00F0A020";
        for (int n = 0; Pagina * pagina : f->membros<Pagina>()) {
            if (!pagina->visivel()) continue;
            f->acao([&] { pagina->entra(); });
            u.fotografa(QString("configuracoes-%1").arg(++n, 2, 10, QChar('0')));
        }
    }

    void gravaSoOQueMudou() {
        Usuario u;
        sql("UPDATE PARAMETROS SET NFCE_TOKEN = 'antigo', NFCE_AMBIENTE = NULL, SENHA_SMTP = ' com espaço ', SENHA_EXCLUIR_VENDA = 'ABC', "
            "TAMANHO_COMPROVANTE = 'b', TAMANHO_CODIGO_BALANCA = 7, REST_COR_IT = '$00123456'");
        TForm* f = u.abre("TFrmConfiguracoes");
        for (TSegredo* segredo : f->membros<TSegredo>()) QCOMPARE(segredo->edicao().text(), "");
        sql("UPDATE PARAMETROS SET NFCE_TOKEN = 'do caixa', NFCE_AMBIENTE = 1, NUMERO_SERIE_CERTIFICADO = 'AB12'");
        u.preenche("DIAS_CARENCIA", "7");
        u.preenche("NUMERO_INICIAL_NOTA_FISCAL", "");
        u.clica("OK");
        QCOMPARE(u.mensagens(), QStringList());

        const Linha p = parametrosDaEmpresa();
        const Linha esperados{{"DIAS_CARENCIA", 7}, {"NUMERO_INICIAL_NOTA_FISCAL", 1}, {"NFCE_AMBIENTE", 1},
            {"NUMERO_SERIE_CERTIFICADO", "AB12"}, {"TAMANHO_COMPROVANTE", "R"}, {"TAMANHO_CODIGO_BALANCA", {}},
            {"REST_COR_IT", "$00123456"}};
        for (const QByteArray& coluna : esperados.nomes()) QCOMPARE(p[coluna], esperados[coluna]);
        QVERIFY(ehProtegido(p["NFCE_TOKEN"].texto()) && ehProtegido(p["SENHA_SMTP"].texto()) && ehResumo(p["SENHA_EXCLUIR_VENDA"].texto()));
        QCOMPARE(revela(p["NFCE_TOKEN"].texto()), "do caixa");
        QCOMPARE(revela(p["SENHA_SMTP"].texto()), QString(" com espaço "));
        QVERIFY(senhaConfere("ABC", p["SENHA_EXCLUIR_VENDA"].texto()));
        QCOMPARE(sql("SELECT NFCE_TOKEN FROM PARAMETROS WHERE COD_EMP = 2").em(0).texto(), "do caixa");

        u.abre("TFrmConfiguracoes");
        u.clica("OK");
        QVERIFY(parametrosDaEmpresa() == p);
    }

    void hotelPerguntaNaEntradaAteQueSeDigaQueNao() {
        Usuario u;
        const auto escolhido = [&] { return parametrosDaEmpresa()["REST_LIMITECONSUMO"].texto(); };
        TForm* f = u.abre("TFrmConfiguracoes");
        f->acao([&] { (*f)["REST_TIPO"].focaliza(); });
        u.digita("h\n");
        u.clica("OK");
        QCOMPARE(escolhido(), "S");
        f = u.abre("TFrmConfiguracoes");
        (*f)["REST_LIMITECONSUMO"] = "N";
        u.clica("OK");
        QCOMPARE(escolhido(), "N");
    }

    void senhaDeLiberacaoTrocaEApaga() {
        Usuario u;
        u.abre("TFrmConfiguracoes");
        u.preenche("SENHA_EXCLUIR_VENDA", "nova");
        u.clica("OK");
        QVERIFY(senhaConfere("NOVA", parametrosDaEmpresa()["SENHA_EXCLUIR_VENDA"].texto()));

        TForm* f = u.abre("TFrmConfiguracoes");
        f->acao([&] { (*f)["SENHA_EXCLUIR_VENDA"].focaliza(); });
        u.tecla(Key_Delete, Qt::ControlModifier);
        u.clica("OK");
        QVERIFY(parametrosDaEmpresa()["SENHA_EXCLUIR_VENDA"].nulo());
    }

    void mesaComServicoNaoDeixaTrocaLo() {
        Usuario u;
        sql("UPDATE ITENS_CONTA_CLIENTE SET COD_PRO = 59 WHERE ORDEM = 1");
        u.abre("TFrmConfiguracoes");
        u.preenche("REST_SERVICO", "58");
        u.clica("OK");
        QVERIFY(u.mensagem().startsWith("A mesa 5 tem o serviço anterior"));
        sql("UPDATE CONTA_CLIENTE SET STATUS = 1");
        u.clica("OK");
        QCOMPARE(u.mensagens(), QStringList());
        QCOMPARE(parametrosDaEmpresa()["REST_SERVICO"], 58);
    }

    void umLimiteVazioMostraOQueVale() {
        Usuario u;
        sql("UPDATE PARAMETROS SET REST_CONSUMOPADRAO = NULL");
        TForm* f = u.abre("TFrmConfiguracoes");
        QCOMPARE((*f)["REST_CONSUMOPADRAO"].valor(), 200);
        u.preenche("REST_CONSUMOPADRAO", "0");
        u.clica("OK");
        QCOMPARE(parametrosDaEmpresa()["REST_CONSUMOPADRAO"], 0);
    }

    void primeiraGravacaoCriaALinha() {
        Usuario u;
        sql("DELETE FROM PARAMETROS WHERE COD_EMP = 1");
        GravaIni(iniDaEstacao, "ConfiguracaoLocal", "IMPRESSORA_REL", "DESINSTALADA");
        const QPointer<TForm> f = u.abre("TFrmConfiguracoes");
        u.clica("OK");
        QCOMPARE(u.mensagem(), "Digite a data do inicio do estoque");
        QCOMPARE(LeIni(iniDaEstacao, "ConfiguracaoLocal", "IMPRESSORA_REL", "?"), "");
        QVERIFY((*f)["DATA_INICIO_ESTOQUE"].temFoco());
        u.digita("01022020\n");
        for (const char* coluna : {"CODIGO_LOCAL_ESTOQUE_VENDAS", "DEFAULT_LOCAL_ORIGEM", "DEFAULT_LOCAL_DESTINO", "COD_DOC",
                 "TIPO_VENDA_PADRAO_VENDA", "CODIGO_COBRANCA"})
            u.preenche(coluna, "1");
        u.clica("OK");
        QCOMPARE(u.mensagem(), QString("Cliente não Cadastrado"));
        u.digita("1\n");
        u.clica("OK");
        QCOMPARE(u.mensagens(), QStringList());

        const Linha p = parametrosDaEmpresa();
        const Linha esperados{{"DATA_INICIO_ESTOQUE", QDate(2020, 2, 1)}, {"TAMANHO_COMPROVANTE", "R"}, {"TIPO_IMPRESSAO_DANFE", "P"},
            {"AMBIENTE_DANFE", "H"}, {"ISENTAS_OUTRAS_LIVROS_FISCAIS", "O"}, {"NFCE_AMBIENTE", 0}, {"FORMA_EMISSAO_DANFE", 0},
            {"NUMERO_INICIAL_NOTA_FISCAL", 1}, {"SERIE_NF", {}}, {"DESCONTO_TOTAL_VENDA", "N"}, {"DELIVERY", "N"}};
        for (const QByteArray& coluna : esperados.nomes()) QCOMPARE(p[coluna], esperados[coluna]);
    }

    void outraEstacaoCriaALinhaAntes() {
        Usuario u;
        const Linha daOutra = parametrosDaEmpresa().poe("NFCE_AMBIENTE", 1).poe("NUMERO_SERIE_CERTIFICADO", "0A1B");
        sql("DELETE FROM PARAMETROS WHERE COD_EMP = 1");
        u.abre("TFrmConfiguracoes");
        u.preenche("DATA_INICIO_ESTOQUE", "01022020");
        for (const char* coluna : {"CODIGO_LOCAL_ESTOQUE_VENDAS", "DEFAULT_LOCAL_ORIGEM", "DEFAULT_LOCAL_DESTINO", "COD_DOC",
                 "TIPO_VENDA_PADRAO_VENDA", "CODIGO_COBRANCA", "CLIENTE_PADRAO_VENDA"})
            u.preenche(coluna, "1");
        escreve([&](Transacao& t) { t.insere("PARAMETROS", daOutra); });
        u.clica("OK");
        QCOMPARE(u.mensagens(), QStringList());
        const Linha p = parametrosDaEmpresa();
        QCOMPARE(p["DATA_INICIO_ESTOQUE"].data(), QDate(2020, 2, 1));
        QCOMPARE(p["NFCE_AMBIENTE"].texto() + p["NUMERO_SERIE_CERTIFICADO"].texto(), "10A1B");
    }

    void falhaDoBancoDeixaATelaAberta() {
        Usuario u;
        sql("CREATE TRIGGER RECUSA_PARAMETROS FOR PARAMETROS BEFORE UPDATE AS BEGIN EXCEPTION RECUSA 'agora não'; END");
        const QPointer<TForm> f = u.abre("TFrmConfiguracoes");
        u.preenche("DIAS_CARENCIA", "9");
        u.clica("OK");
        QVERIFY(u.mensagem().startsWith(QString("Erro ao gravar as Configurações: ")));
        QVERIFY(f && f->isVisible());
        QCOMPARE((*f)["DIAS_CARENCIA"].codigo(), 9);
    }

    void desmarcarDesfazOQueDepende() {
        Usuario u;
        sql("UPDATE PARAMETROS SET IMP_RECIBO_PAGAMENTO = 'S', IMP_RECIBO_ECF = 'S', USASENHACONFAPP = 'S', SENHACONFAPP = 'abc'");
        TForm* f = u.abre("TFrmConfiguracoes");
        marca(u, (*f)["IMP_RECIBO_PAGAMENTO"]);
        marca(u, (*f)["USASENHACONFAPP"]);
        u.clica("OK");
        QCOMPARE(parametrosDaEmpresa()["IMP_RECIBO_ECF"], Valor("N"));
        QCOMPARE(parametrosDaEmpresa()["SENHACONFAPP"], Valor(""));
    }

    void caminhosPadraoECertificado() {
        Usuario u;
        const QString pfx = u.estacao.filePath("loja.pfx"), token = u.estacao.filePath("token.pfx");
        const Certificadora autoridade(u.estacao.filePath("ac"));
        const QString serie = autoridade.emite({.cnpj = "11222333000181", .senha = "Segredo"}, pfx);
        autoridade.emite({.cnpj = "11444777000161", .senha = "Segredo", .validoAte = QDate(2100, 1, 1)}, "Certificados/filial.pfx");
        const QString serieDoToken = autoridade.emite({.cnpj = "11222333000181"}, token);
        RepositorioDeTeste repositorio;
        repositorio.guarda(token);
        TForm* f = u.abre("TFrmConfiguracoes");
        u.preenche("CAMINHO_RELATORIO_DANFE", " meu.fr3 ");
        u.clica("Carregar caminho padrão");
        u.preenche("NUMERO_SERIE_CERTIFICADO", "AB12");
        u.na("Certificado", [&] { u.tecla(Key_Return); });
        u.clica("Carregar");
        QCOMPARE(edit(*f, "NUMERO_SERIE_CERTIFICADO").texto(), serieDoToken);
        u.preenche("CAMINHO_CERTIFICADO", pfx);
        u.preenche("SENHA_CERTIFICADO", "Segredo");
        u.na("Certificado", [&] { u.fotografa("certificados"), u.tecla(Key_Return); });
        u.clica("Carregar");
        QCOMPARE(edit(*f, "NUMERO_SERIE_CERTIFICADO").texto(), serie);
        u.clica("OK");

        const Linha p = parametrosDaEmpresa();
        QCOMPARE(p["CAMINHO_RELATORIO_DANFE"].texto(), "meu.fr3");
        QCOMPARE(caminho(p["PASTA_TRANSMITIDAS_DANFE"].texto()), u.estacao.filePath("XMLs/NFE/Transmitidas"));
        QCOMPARE(QDir(u.estacao.filePath("XMLs/NFE")).entryList(QDir::Dirs | QDir::NoDotAndDotDot).size(), 5);
        QVERIFY(ehProtegido(p["SENHA_CERTIFICADO"].texto()));
        QCOMPARE(revela(p["SENHA_CERTIFICADO"].texto()), "Segredo");
    }

    void coresGuardamOAzulPrimeiro() {
        QCOMPARE(textoDaCor(QColor(0x56, 0x34, 0x12)), "$00123456");
        QCOMPARE(corDoTexto("$00123456"), QColor(0x56, 0x34, 0x12));
        QCOMPARE(textoDaCor(corDoTexto("$000000FF")), "clRed");
    }
};

QTEST_MAIN(TesteDeConfiguracoes)
#include "test_configuracoes.moc"
