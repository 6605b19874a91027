#include "catalog/products/UCadProduto.h"
#include "core/forms/testing/usuario.h"
#include "core/shell/login/conexao_da_estacao.h"
#include "core/shell/login/partida.h"
#include "core/shell/menu/UGalvorim.h"
#include "core/tax/nfe-settings/parametros_da_nfe.h"
#include "database/testing/linha_de_comando.h"
#include "platform/database/testing/servidor_de_teste.h"
#include "platform/testing/impressos.h"
#include "pos/core/terminal.h"
#include "pos/station/UPrincipal.h"
#include "pos/station/partida_do_pdv.h"

// A new shop, from an empty folder and a server to its first sale. Nothing reaches the database but by bvbanco and by keys.
class TesteDaInstalacao : public QObject {
    Q_OBJECT

    ServidorDeTeste servidor;
    Usuario u{BancoDeTeste::Novo};
    Impressos impressos;
    std::unique_ptr<QWidget> principal;

    QString ditas() { return u.mensagens().join(" | "); }
    void escolhe(const Nome& coluna, const Valor& valor) {
        auto& f = dynamic_cast<TForm&>(*u.janela());
        f.acao([&] { f[coluna] = valor; });
    }

    void escolheEmpresa(int descidas) {
        u.na("Selecionar Empresa", [=, this] {
            for (int i = 0; i < descidas; ++i) u.tecla(Key_Down);
            u.tecla(Key_Return);
        });
    }

    void configura(const Acao& preenche) {
        u.abre("TFrmConfiguracoes");
        preenche();
        u.clica("OK");
    }

private slots:
    void initTestCase() {
        sessao() = {};
        const Conexao loja = servidor.conexao("loja.fdb");
        QVERIFY(instalaLoja(loja, "Uma senha longa, çã").contains("Foi criada uma chave"));
        QVERIFY(!bvbanco("estacao", loja).contains("Foi criada uma chave"));
    }

    void entraNaRetaguarda() {
        aoMudarEmpresa(this, [] { ConfiguraNFe(); });
        u.na("Usuário e Senha", [this] { u.digita("adm\nUma senha longa, çã\n"); });
        escolheEmpresa(0);
        principal = abreRetaguarda();
        QCOMPARE(ditas(), "");
        QVERIFY(principal);
    }

    void preencheAEmpresa() {
        u.abre("TFrmConsEmp");
        u.clica("OK"), u.tecla(Key_Return);
        u.tecla(Key_F8);
        u.preenche("RAZAO_EMP", "padaria são joão ltda"), u.preenche("CNPJ_EMP", "11222333000181");
        u.preenche("FANTASIA_EMP", "pão quente"), u.preenche("END_EMP", "rua das flores"), u.preenche("CODIGO_MUNICIPIO", "3509502");
        escolhe("EST_EMP", "SP"), escolhe("TIPO_EMP", 2);
        u.tecla(Key_F6);
        u.tecla(Key_Escape);
        QCOMPARE(ditas(), "");
        QCOMPARE(sessao().sUFEmpresa + sessao().sCNPJEmpresa, "SP11222333000181");
        QCOMPARE(sessao().iTipoEmp, 2);

        configura([] {});
        QCOMPARE(ditas(), "");
    }

    void cadastraOPrimeiroProduto() {
        auto& f = *u.abre<TFrmCadProduto>();
        u.preenche(f.EdtNome, "pão de mel"), u.preenche("COD_NCM", "19059090"), u.preenche(f.EdtValor, "4,5");
        u.na("Especificações", [this] { u.tecla(Key_Escape); });
        u.tecla(Key_F6), u.tecla(Key_Escape);
        QCOMPARE(ditas(), "");
    }

    // It begins without parameters, users and registers.
    void abreUmaFilial() {
        u.abre("TFrmCadEmp");
        u.digita("filial\n"), escolhe("TIPO_EMP", 0), escolhe("VERSAO_EFD", 0), escolhe("TIPO_ATIVIDADE_EFD", 1);
        u.tecla(Key_F6), u.tecla(Key_Escape);
        u.abre("TFrmCadUsu", {{"COD_USU", 1}});
        u.preenche("COD_EMP", "2"), u.digita("\n"), u.tecla(Key_Escape);
        QCOMPARE(ditas(), "");
        escolheEmpresa(1), Tela::executa("TFrmSelEmp");
        QVERIFY(ditas().startsWith("Empresa sem caixa cadastrado"));
        QCOMPARE(sessao().iEmp, 2);
        configura([this] {
            u.preenche("DATA_INICIO_ESTOQUE", "01012020");
            for (const char* codigo : {"CODIGO_LOCAL_ESTOQUE_VENDAS", "DEFAULT_LOCAL_ORIGEM", "DEFAULT_LOCAL_DESTINO", "COD_DOC",
                     "CLIENTE_PADRAO_VENDA", "TIPO_VENDA_PADRAO_VENDA", "CODIGO_COBRANCA"})
                u.preenche(codigo, "1");
        });
        QCOMPARE(ditas(), "");
        QVERIFY(!parametrosDaEmpresa().vazia());
    }

    void configuraOTerminal() {
        principal.reset(), sessao() = {};
        u.na("Configuração do Terminal", [this] {
            auto& f = dynamic_cast<TfrmPrincipal&>(*u.janela());
            f.CheckEspelho.focaliza(), u.tecla(Key_Space);
            u.na("Supervisor", [this] { u.digita("adm\nUma senha longa, çã\n"); });
            u.na("Configuração NFCe", [this] { u.clica("Confirmar"); });
            u.clica("Gravar");
        });
        u.na("Usuário e Senha", [this] { u.preenche(*dynamic_cast<TForm&>(*u.janela()).membros<TEdit>()[1], "Uma senha longa, çã"); });
        principal = pos::abrePontoDeVenda({});
        QCOMPARE(ditas(), "");
        QVERIFY(principal);
        principal->show();
    }

    void vendeEmEspelho() {
        u.na("Abertura do Caixa", [this] { u.digita("\n\n50\n\n"); });
        u.na("Vendas", [this] {
            u.mensagens();  // the questions about opening the day
            u.digita("1\n");
            QCOMPARE(ditas(), "");
            u.na("Fechamento da Venda", [this] { u.tecla(Key_F5); });
            u.tecla(Key_F5), u.tecla(Key_F1);
        });
        u.tecla(Key_M, Qt::AltModifier), u.tecla(Key_Return);
        QCOMPARE(ditas(), "");
        QCOMPARE(leValor("SELECT SUM(TOTAL_VEN) FROM VENDAS").moeda(), 4.5_c);
        const QString cupom = impressos.ultimo();
        QVERIFY2(cupom.startsWith(u"PÃO QUENTE") && cupom.contains(u"PÃO DE MEL"), qPrintable(cupom));
    }

    void oBancoMudaDeEndereco() {
        for (const QString chave : {"SERVIDOR", "CaminhoBanco", "SenhaBanco"})
            GravaIni(pos::iniDoTerminal, pos::secaoLocal, chave, "antigo");
        bvbanco("estacao", servidor.conexao("loja.fdb"));
        QCOMPARE(conexaoDaEstacao(pos::iniDoTerminal).endereco, conexaoDaEstacao().endereco);
        QCOMPARE(conexaoDaEstacao(pos::iniDoTerminal).senha, conexaoDaEstacao().senha);
        QCOMPARE(LeIni(pos::iniDoTerminal, pos::secaoLocal, "Caixa"), "1");
    }

    void cleanupTestCase() { principal.reset(), sessao() = {}; }
};

QTEST_MAIN(TesteDaInstalacao)
#include "test_instalacao.moc"
