#include <QApplication>
#include <QLabel>
#include <QMenuBar>
#include <QToolButton>

#include "core/forms/testing/usuario.h"
#include "core/shell/menu/UGalvorim.h"
#include "core/shell/menu/itens_do_menu.h"
#include "core/shell/menu/lembrete_financeiro.h"
#include "platform/base/caminhos.h"

namespace {

// These stand in for the screens of other folders.
QStringList abertas;

struct Qualquer : TForm {
    Janela janela{this, "Qualquer"};
    TSair BtnSair{this};
    // The suffix tells a screen that was waited for from one that was merely opened.
    void abre(const Linha&) override { abertas << classe() + (isModal() ? " modal" : ""); }
};
struct TFrmCadProduto : Qualquer {};
struct TFrmCadCli : Qualquer {};
struct TFrmCadUsu : Qualquer {};
struct TFrmLancContasReceber : Qualquer {};
struct TfrmCadFrigobar : Qualquer {};
struct TFrmRelEstadia : Qualquer {};
struct TFrmNotaFiscal : Qualquer {};
struct TfrmPXO_Backup : Qualquer {};
struct TFrmVenda : Qualquer {
    bool emAndamento = true;
    // Refuses to close while the sale is running, which lets saidas test an exit that is held
    // back.
    void fecha() override { exige(!emAndamento, "Venda em andamento"); }
};

// The visibility tests depend on this list: an item whose screen is not registered in the program
// stays hidden.
Tela telas[] = {Tela::de<TFrmCadProduto>(), Tela::de<TFrmCadCli>(), Tela::de<TFrmCadUsu>(), Tela::de<TFrmLancContasReceber>(),
    Tela::de<TfrmCadFrigobar>(), Tela::de<TFrmRelEstadia>(), Tela::de<TFrmNotaFiscal>(), Tela::de<TfrmPXO_Backup>(), Tela::de<TFrmVenda>()};

struct Principal : TFrmMenu {
    Principal() {
        abertas.clear();
        show();
    }
    // Actions carry their code as object name. The result is dereferenced unchecked, so a code
    // must exist in the menu.
    QAction& item(const QString& codigo) { return *findChild<QAction*>(codigo); }
    QString visiveis(const QStringList& codigos) {
        QStringList vistos;
        for (const QString& codigo : codigos)
            if (item(codigo).isVisible()) vistos << codigo;
        return vistos.join(' ');
    }
    // Gives null when no button has the label, which the tests take as a shortcut that is not
    // offered.
    QToolButton* atalho(const QString& rotulo) {
        for (auto* botao : findChildren<QToolButton*>())
            if (botao->text() == rotulo) return botao;
        return nullptr;
    }
};

// Grants the function to the group of user 2, without the rights to alter or delete. With inserir
// "N" the item shows, but a command that asks for the insert right is refused.
void concedeAoCaixa(const QString& codigo, const char* inserir = "S") {
    sql("INSERT INTO FUNCOES_GRUPO_USUARIO (COD_GRUPO, COD_FUNCAO, INSERIR, ALTERAR, EXCLUIR) SELECT U.COD_GRUPO, F.COD_FUNCAO, :I, 'N', "
        "'N' "
        "FROM USUARIO U, FUNCOES F WHERE U.COD_USU = 2 AND F.ITEM_MENU = :F",
        {{"F", codigo}, {"I", inserir}});
}

}  // namespace

class TestMenu : public QObject {
    Q_OBJECT

private slots:
    void todoComandoTemASuaFuncao() {
        Usuario u;
        QStringList funcoes, semFuncao;
        for (const Linha& funcao : leTabela("SELECT ITEM_MENU FROM FUNCOES")) funcoes << funcao["ITEM_MENU"].texto();
        for (const ItemDoMenu& item : itensDoMenu())
            if (*item.tela && !funcoes.contains(item.codigo)) semFuncao << item.codigo;
        // Sobre1 is the one item with a screen but no row in FUNCOES. As denials come from that
        // table, it cannot be denied by its own code.
        QCOMPARE(semFuncao.join(' '), "Sobre1");
    }

    void soApareceOQueLevaAUmaTela() {
        Usuario u;
        Principal p;
        // S002 opens no screen and still shows, by the exception made for Exit.
        QCOMPARE(p.visiveis({"C00", "Produto1", "C007", "C028", "C011", "Contabil1", "M025", "NotaFiscal2", "M019", "S002"}),
            "C00 Produto1 C007 S002");
        QVERIFY(p.atalho("Produtos") && !p.atalho("Fornecedores") && !p.atalho("Contas a Pagar"));

        u.na("Qualquer", [] {});
        p.item("M008").trigger();
        p.atalho("Contas a Receber")->menu()->actions().first()->trigger();
        QToolButton* const clientes = p.atalho("Clientes");  // by a double click, as a picture invites to
        QTest::mouseClick(clientes, Qt::LeftButton), QTest::mouseDClick(clientes, Qt::LeftButton);
        QTest::mouseRelease(clientes, Qt::LeftButton);
        // The two receivables commands leave one modal and one plain opening, and the double click
        // on Clientes counts only once.
        QCOMPARE(abertas.join(", "), "TFrmLancContasReceber modal, TFrmLancContasReceber, TFrmCadCli");
    }

    void menuEAtalhosSeguemOsDireitos() {
        Usuario u;
        concedeAoCaixa("B003"), concedeAoCaixa("C1023", "N");
        sessao().iCodUsu = 2;
        Principal p;
        QCOMPARE(p.visiveis({"C009", "C007", "Produto1", "M002", "M008", "Financeiro1", "B003", "C1023"}), "C009 M002 B003 C1023");
        // The grant makes B003 visible, but the item is kept for the super group and so remains
        // disabled.
        QVERIFY(!p.item("B003").isEnabled());
        QVERIFY(p.atalho("Clientes") && !p.atalho("Produtos") && !p.atalho("Contas a Receber"));
        // C1023 was granted without the insert right, so the refusal comes at the click and the
        // main window stays in front.
        p.atalho("Mensagens Caixa")->click();
        QCOMPARE(u.mensagens(), {"Você não tem permissão para efetuar esta operação."});
        QCOMPARE(u.janela(), &p);
    }

    void hotelariaPedeHotelEDireito() {
        Usuario u;
        const auto aoAbrir = [](Principal& p) {
            // The company type is read when the menu is about to show, so the signal has to be
            // sent for a change in the database to be noticed.
            emit p.item("C00").menu()->aboutToShow();
            return p.visiveis({"C1032", "menuHotel", "R00"});
        };
        Principal supervisor;
        QCOMPARE(aoAbrir(supervisor), "");
        sql("UPDATE PARAMETROS SET REST_TIPO = 'HOTEL' WHERE COD_EMP = 1");
        QCOMPARE(aoAbrir(supervisor), "C1032 menuHotel R00");
        sessao().iCodUsu = 2;
        Principal caixa;
        // The company is a hotel by now, so what hides the items from user 2 is the missing right.
        QCOMPARE(aoAbrir(caixa), "");
    }

    void saidas() {
        Usuario u;
        const QString backup = "Deseja efetuar o backup de segurança agora?";
        Principal p;
        auto* venda = u.abre<TFrmVenda>();
        p.item("S002").trigger();
        // The refusal of the open sale must stop the whole exit and leave the window standing.
        QVERIFY(p.isVisible() && u.mensagem() == "Venda em andamento");
        venda->emAndamento = false;
        p.item("S002").trigger();
        // Exit from the menu asks nothing about a backup and closes the database connection.
        QVERIFY(!p.isVisible() && u.mensagens().isEmpty() && !sessao().banco->conectado());

        p.show();
        u.na("Qualquer", [] {});
        // The shortcut, unlike the menu item, asks about the backup, and its screen opens modally.
        p.atalho("Sair do Sistema")->click();
        QVERIFY(!p.isVisible() && u.mensagem() == backup && abertas.last() == "TfrmPXO_Backup modal");
    }

    void lembrete() {
        Usuario u;
        Principal p;
        LembreteFinanceiro lembrete(&p);
        const auto aviso = [&] {
            // An earlier popup is deleted first, or its label would be found again and pass for a
            // new message.
            delete p.findChild<QWidget*>("Popup");
            lembrete.VerificaContas();
            const auto* texto = p.findChild<QLabel*>("Men");
            return texto ? texto->text() : QString();
        };
        sessao().iCodUsu = 2;
        // Bills are already overdue here; user 2 gets no reminder for want of the insert right on
        // M300.
        QCOMPARE(aviso(), "");
        sessao().iCodUsu = 1;
        // Bill 6 falls due today but its whole value was returned, so it must add nothing.
        sql("UPDATE CONTAS_RECEBER SET VENCTO_CTR = CURRENT_DATE, DEVOLUCAO_CTR = VALOR_CTR WHERE COD_CTR = 6");
        // Leaves 93.60 - 3.25 = 90.35 to receive, the total expected below.
        sql("UPDATE CONTAS_RECEBER SET DEVOLUCAO_CTR = 3.25 WHERE VALOR_CTR = 93.60");
        QCOMPARE(aviso(), "Você tem contas a receber \nTotal: R$ 90,35\nVocê tem contas a pagar \nTotal: R$ 312,40\nClique aqui");
        p.findChild<QWidget*>("Popup")->grab().save(artefato("housekeeping/lembrete.png"));
        sql("UPDATE CONTAS_RECEBER SET DTPAGTO_CTR = CURRENT_DATE WHERE DTPAGTO_CTR IS NULL");
        QCOMPARE(aviso(), "Você tem contas a pagar \nTotal: R$ 312,40\nClique aqui");
        QTest::mouseClick(p.findChild<QLabel*>("Men"), Qt::LeftButton);
        // The click action is queued, so the check is repeated until AbertoResumo is set and the
        // reminder falls silent.
        QTRY_COMPARE(aviso(), "");
    }

    void atualizador() {
        Usuario u;
        Principal p;
        auto* sinal = p.findChild<QWidget*>("imgAtualizador");
        QTest::mouseDClick(sinal, Qt::LeftButton);
        QVERIFY(p.isVisible() && u.mensagem().startsWith("Ravazivadiv_Evuzurer não encontrado em "));

        // The script stands in for the updater and creates the file iniciado, whose appearance
        // proves that it was started.
        gravaArquivo("Ravazivadiv_Evuzurer.exe", "#!/bin/sh\n: > iniciado\n");
        QFile::setPermissions(caminho("Ravazivadiv_Evuzurer.exe"), QFile::ReadOwner | QFile::ExeOwner);
        u.responde(Resposta::Nao);
        QTest::mouseDClick(sinal, Qt::LeftButton);
        // The backup was declined, so the window closes without any screen having opened.
        QVERIFY(!p.isVisible() && abertas.isEmpty());
        QTRY_VERIFY_WITH_TIMEOUT(existeArquivo("iniciado"), 120000);
    }

    void mensagensDoCaixa() {
        Usuario u;
        sql("DELETE FROM MENSAGENS");
        sql("INSERT INTO MENSAGENS (COD_EMP, MENSAGEN) VALUES (2, 'Da outra')");
        TForm* tela = u.abre("TfrmMensagens");
        u.digita("\n\nOfereça a sacola d'água\n\nConfira o troco\n\n");
        u.fotografa("TfrmMensagens");
        // The blank lines make no messages, and the one of company 2 is not listed.
        QCOMPARE(tela->membros<TDBGrid>()[0]->linhas().tamanho(), 2);
        u.clica("Excluir");
        QCOMPARE(sql("SELECT LIST(MENSAGEN) M FROM MENSAGENS WHERE COD_EMP = 1")["M"].texto(), "Ofereça a sacola d'água");

        // This grant allows inserting but not deleting, so the row must survive the second click.
        concedeAoCaixa("C1023");
        sessao().iCodUsu = 2;
        u.clica("Excluir");
        QCOMPARE(u.mensagens(), {"Você não tem permissão para efetuar esta operação."});
        QCOMPARE(tela->membros<TDBGrid>()[0]->linhas().tamanho(), 1);
    }

    void sobre() {
        Usuario u;
        TForm* tela = u.abre("TFrmSobre");
        u.fotografa("TFrmSobre");
        const QString versoes = tela->membros<TRotulo>().back()->texto();
        QVERIFY(versoes.startsWith("Versão do sistema: 7.10\n") && versoes.endsWith("Versão do Banco: 3.1.0"));
    }
};

QTEST_MAIN(TestMenu)
#include "test_menu.moc"
