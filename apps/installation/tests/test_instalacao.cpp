#include "catalog/products/UCadProduto.h"
#include "core/forms/testing/usuario.h"
#include "core/shell/backup/UPXO_Backup.h"
#include "core/shell/login/conexao_da_estacao.h"
#include "core/shell/login/partida.h"
#include "core/shell/menu/UGalvorim.h"
#include "core/tax/nfe-settings/parametros_da_nfe.h"
#include "core/tax/nfe-settings/pastas_dos_documentos.h"
#include "database/testing/linha_de_comando.h"
#include "platform/base/caminhos.h"
#include "platform/database/testing/servidor_de_teste.h"
#include "platform/testing/impressos.h"
#include "pos/core/terminal.h"
#include "pos/station/UPrincipal.h"
#include "pos/station/partida_do_pdv.h"
#include "tools/sefaz/testing/sefaz_de_teste.h"

// A new shop's first day, from an empty folder to its backup. Nothing reaches the database but by bvbanco and by keys.
class TesteDaInstalacao : public QObject {
    Q_OBJECT

    std::optional<ServidorDeTeste> servidor;  // none: the database is a file in the program's folder
    Usuario u{BancoDeTeste::Novo};
    SefazDeTeste sefaz;
    Impressos impressos;
    Conexao loja;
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

    void entraNaRetaguarda() {
        principal.reset(), sessao() = {};
        u.na("Usuário e Senha", [this] { u.digita("adm\nUma senha longa, çã\n"); });
        escolheEmpresa(0);
        principal = abreRetaguarda();
        QCOMPARE(ditas(), "");
        QVERIFY(principal);
    }

    void entraNoCaixa() {
        principal.reset(), sessao() = {};
        u.na("Usuário e Senha", [this] { u.preenche(*dynamic_cast<TForm&>(*u.janela()).membros<TEdit>()[1], "Uma senha longa, çã"); });
        principal = pos::abrePontoDeVenda({});
        QCOMPARE(ditas(), "");
        QVERIFY(principal);
        principal->show();
    }

    // Whoever changes what belongs to a server must be trusted with its password.
    void seraSupervisor() {
        if (servidor) u.na("Supervisor", [this] { u.digita("adm\nUma senha longa, çã\n"); });
    }

    void vende(const QString& digitado) {
        u.na("Vendas", [=, this] {
            u.mensagens();  // the questions about opening the day
            u.digita(digitado);
            QCOMPARE(ditas(), "");
            u.na("Fechamento da Venda", [this] { u.tecla(Key_F5); });
            u.tecla(Key_F5), u.tecla(Key_F1);
        });
        u.tecla(Key_M, Qt::AltModifier), u.tecla(Key_Return);
        QCOMPARE(ditas(), "");
    }

    void cadastraProduto(const QString& nome, const QString& preco) {
        auto& f = *u.abre<TFrmCadProduto>();
        u.preenche(f.EdtNome, nome), u.preenche("COD_NCM", "19059090"), u.preenche(f.EdtValor, preco);
        u.na("Especificações", [this] { u.tecla(Key_Escape); });
        u.tecla(Key_F6), u.tecla(Key_Escape);
        QCOMPARE(ditas(), "");
    }

public:
    explicit TesteDaInstalacao(bool comServidor) {
        if (comServidor) servidor.emplace();
        loja = servidor ? servidor->conexao("loja.fdb") : Conexao{u.estacao.filePath("loja.fdb")};
    }

private slots:
    void initTestCase() {
        sessao() = {};
        aoMudarEmpresa(this, [] { ConfiguraNFe(); });
        // Without a server there is no secret yet.
        QCOMPARE(instalaLoja(loja, "Uma senha longa, çã").contains("Foi criada uma chave"), bool(servidor));
        QVERIFY(!bvbanco("estacao", loja).contains("Foi criada uma chave"));
        entraNaRetaguarda();
    }

    void preencheAEmpresa() {
        u.abre("TFrmConsEmp");
        u.clica("OK"), u.tecla(Key_Return);
        u.tecla(Key_F8);
        u.preenche("RAZAO_EMP", "padaria são joão ltda"), u.preenche("CNPJ_EMP", "11222333000181");
        u.preenche("FANTASIA_EMP", "pão quente"), u.preenche("END_EMP", "rua das flores"), u.preenche("CODIGO_MUNICIPIO", "3509502");
        u.preenche("INSC_EMP", "110042490114"), u.preenche("NUMERO_EMP", "7"), u.preenche("BAI_EMP", "centro"),
            u.preenche("CID_EMP", "campinas");
        escolhe("EST_EMP", "SP"), escolhe("TIPO_EMP", 2);
        u.tecla(Key_F6);
        u.tecla(Key_Escape);
        QCOMPARE(ditas(), "");
        QCOMPARE(sessao().sUFEmpresa + sessao().sCNPJEmpresa, "SP11222333000181");
        QCOMPARE(sessao().iTipoEmp, 2);

        configura([] {});
        QCOMPARE(ditas(), "");
    }

    void cadastraOPrimeiroProduto() { cadastraProduto("pão de mel", "4,5"); }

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
            seraSupervisor();
            u.na("Configuração NFCe", [this] { u.clica("Confirmar"); });
            u.clica("Gravar");
        });
        entraNoCaixa();
    }

    void vendeEmEspelho() {
        u.na("Abertura do Caixa", [this] { u.digita("\n\n50\n\n"); });
        vende("1\n");
        QCOMPARE(leValor("SELECT SUM(TOTAL_VEN) FROM VENDAS").moeda(), 4.5_c);
        const QString cupom = impressos.ultimo();
        QVERIFY2(cupom.startsWith(u"PÃO QUENTE") && cupom.contains(u"PÃO DE MEL"), qPrintable(cupom));
    }

    void emiteAPrimeiraNFCe() {
        auto& terminal = *u.abre<TfrmPrincipal>();
        terminal.CheckEspelho.focaliza(), u.tecla(Key_Space);
        seraSupervisor();
        u.na("Configuração NFCe", [this] {
            u.digita(QStringList{SefazDeTeste::senha, sefaz.numeroSerie(), ""}.join('\n'));
            u.preenche("NFCE_ID_TOKEN", SefazDeTeste::idCsc), u.digita(SefazDeTeste::csc);
            u.clica("Confirmar");
        });
        u.clica("Gravar");
        entraNoCaixa();
        vende("1\n1\n1\n");

        QCOMPARE(sefaz.chaves().size(), 1);
        const QString chave = sefaz.chaves()[0];
        QCOMPARE(falhasDeAssinatura(sefaz, caminho(pastasDaNFCe(chave).caminhoNFe(chave)), "infNFe"), "");
        QVERIFY2(impressos.ultimo().contains("Pagar R$ 13,50"), qPrintable(impressos.ultimo()));
        QCOMPARE(codigosDoPdf(impressos.arquivos().last()).filter(chave).size(), 1);
    }

    void voltaAoBackup() {
        entraNaRetaguarda();
        auto* tela = u.abre<TfrmPXO_Backup>();
        u.preenche(tela->Local, QDir::toNativeSeparators(u.estacao.filePath("Cópias de segurança")));
        u.clica("Fazer Backup");
        QCOMPARE(u.mensagens().last(), "Backup Finalizado!");
        tela->close();
        cadastraProduto("pão de ontem", "0,9");
        QCOMPARE(leValor("SELECT COUNT(*) FROM PRODUTO").inteiro(), 2);

        bool recomecou = false;
        tela = u.abre<TfrmPXO_Backup>();
        tela->recomeca = [&] { recomecou = true; };
        tela->acao([&] { tela->Restaurar.entra(); });
        tela->Backups.focaliza();
        u.tecla(Key_Down), u.tecla(Key_Return);
        tela->close();
        VERIFICA_TEXTO(ditas(), "Fim da restauração!");
        QVERIFY(recomecou);
        entraNaRetaguarda();
        QCOMPARE(leValor("SELECT COUNT(*) FROM PRODUTO").inteiro(), 1);
        QCOMPARE(leValor("SELECT SUM(TOTAL_VEN) FROM VENDAS").moeda(), 18);
    }

    void oBancoMudaDeEndereco() {
        for (const QString chave : {"SERVIDOR", "CaminhoBanco", "SenhaBanco"})
            GravaIni(pos::iniDoTerminal, pos::secaoLocal, chave, "antigo");
        bvbanco("estacao", loja);
        QCOMPARE(conexaoDaEstacao(pos::iniDoTerminal).endereco, conexaoDaEstacao().endereco);
        QCOMPARE(conexaoDaEstacao(pos::iniDoTerminal).senha, conexaoDaEstacao().senha);
        QCOMPARE(LeIni(pos::iniDoTerminal, pos::secaoLocal, "Caixa"), "1");
    }

    void cleanupTestCase() { principal.reset(), sessao() = {}; }
};

int main(int argc, char** argv) {
    const QApplication aplicacao(argc, argv);
    int falhas = 0;
    // The embedded engine is unloaded a minute after its last use, and a program that ends just then may crash: its half comes last.
    for (const bool comServidor : {true, false}) {
        TesteDaInstalacao teste(comServidor);
        falhas += QTest::qExec(&teste, argc, argv);
    }
    return falhas;
}

#include "test_instalacao.moc"
