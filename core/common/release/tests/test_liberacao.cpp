#include "core/common/release/liberacao.h"
#include "core/forms/testing/usuario.h"

class TesteDeLiberacao : public QObject {
    Q_OBJECT

private slots:
    void soUmSupervisorAutoriza() {
        Usuario u;
        QCOMPARE(Autenticar("Cancelar").USUARIO, "ADM");  // he is logged in, and is asked nothing

        sessao().iCodUsu = 2;
        u.na("Supervisor", [&] { u.tecla(Key_Escape); });
        QVERIFY(!Autenticar("Cancelar").AUTORIZADO);

        u.na("Supervisor", [&] {
            const auto tenta = [&](const QString& usuario, const QString& senha) {
                u.preenche(*dynamic_cast<TForm*>(u.janela())->membros<TEdit>()[0], usuario);
                u.digita(senha + '\n');
            };
            u.digita("4000026\n");  // what is left of the next product
            QVERIFY(dynamic_cast<TForm*>(u.janela())->membros<TEdit>()[0]->vazio());
            tenta("ninguem", "");
            tenta("adm", "");
            tenta("caixa", "caixa");
            tenta("adm", "demo");
        });
        const TAuthUser autor = Autenticar("Cancelar");
        const QString passeDeNovo = "Um código de barras foi lido aqui.\nDepois da autorização, passe o produto de novo.";
        QCOMPARE(u.mensagens(), QStringList({passeDeNovo, "Usuário não Cadastrado", "Senha Inválida", "Usuário não é supervisor"}));
        QVERIFY(autor.AUTORIZADO);
        QCOMPARE(autor.COD_USUARIO, 1);
    }

    void senhaDeLiberacao() {
        Usuario u;
        u.na("Liberar Peso Balança", [&] { u.digita("4321\nDEMO\n"); });
        QVERIFY(pedeSenhaDeLiberacao(MotivoDaLiberacao::Peso));
        QCOMPARE(u.mensagens(), QStringList{"Senha Inválida"});

        sql("UPDATE PARAMETROS SET SENHA_EXCLUIR_VENDA = NULL");
        u.na("Liberar Venda", [&] { u.digita("\n"), u.tecla(Key_Escape); });
        QVERIFY(!pedeSenhaDeLiberacao(MotivoDaLiberacao::Credito));
        QVERIFY(u.mensagem().startsWith("Ainda não há senha de liberação."));
    }

    void senhaDeExclusaoEADaEmpresaAtual() {
        Usuario u;
        sql("UPDATE PARAMETROS SET SENHA_EXCLUIR_VENDA = 'OUTRA' WHERE COD_EMP = 2");
        const auto pede = [] { return !Tela::executa("TfrmDeletaOS", {{"TITULO", "Excluir movimento 7"}}).vazia(); };
        u.na("Senha de exclusão", [&] { u.digita("\noutra\n"), u.fotografa("TfrmDeletaOS"), u.tecla(Key_Escape); });
        QVERIFY(!pede());
        QCOMPARE(u.mensagens(), {"Senha inválida!"});
        u.na("Senha de exclusão", [&] { u.digita("demo\n"); });
        QVERIFY(pede());
    }
};

QTEST_MAIN(TesteDeLiberacao)
#include "test_liberacao.moc"
