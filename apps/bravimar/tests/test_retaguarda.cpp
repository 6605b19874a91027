/*
 * Drives the back office by simulated keys on a station and database made for the test. A test
 * builds an Estacao, which writes the settings file, may change data or server, and then enters
 * through the login dialogs. From there keys go to whatever window is open, and the outcome is
 * read back from messages and tables. One test instead starts the compiled program as a child and
 * looks at its exit code, picture and log.
 */
#include <QApplication>
#include <QImage>
#include <QMenu>
#include <QPainter>

#include "apps/testing/becos.h"
#include "core/shell/menu/UGalvorim.h"
#include "database/installer/instalador.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/database/testing/servidor_de_teste.h"

// The back office as it is used: from the settings file on, by keys.
class TestRetaguarda : public QObject {
    Q_OBJECT

    static void configura(const QString& chave, const QString& valor) { GravaIni(iniDaEstacao, "ConfiguracaoLocal", chave, valor); }

    // The session is emptied first, so the program has to reach the database through the settings
    // file written here and not through a connection already at hand. For the same reason these
    // settings must be in place before entra.
    struct Estacao : Usuario {
        Estacao() {
            sessao() = {};
            configura("CaminhoBanco", banco.conexao.endereco);
            configura("Caixa", "1");
            gravaArquivoDeVersao();
            gravaArquivo("SCRIPTS\\cest_tab.sql", "INSERT INTO CEST (CEST, NCM) VALUES ('0300100', '2201');");
        }

        // Moves the station to a database behind a server. The local connection is closed before
        // its file is copied under the name the server will serve; then bvbanco writes the new
        // address. User and password travel in the environment, and the last check makes sure the
        // password does not stand as plain text in the settings file.
        void usa(const ServidorDeTeste& servidor) {
            const Conexao conexao = servidor.conexao(estacao.filePath("servida.fdb"));
            banco.banco.desconecta();
            QVERIFY(QFile::copy(banco.conexao.endereco, estacao.filePath("servida.fdb")));
            QCOMPARE(roda("bvbanco", {"estacao", conexao.endereco}, {{"ISC_USER", conexao.usuario}, {"ISC_PASSWORD", conexao.senha}}), 0);
            QVERIFY(!leArquivo(iniDaEstacao).contains(conexao.senha.toUtf8()));
        }

        // Both answers are laid down before abreRetaguarda because the dialogs come up inside that
        // call. A null window is turned into an Erro that carries the messages shown, so a failed
        // start tells its reason.
        void entra(const Acao& noLogin) {
            na("Usuário e Senha", noLogin);
            na("Selecionar Empresa", [this] { tecla(Key_Return); });
            principal = abreRetaguarda();
            if (!principal) throw Erro("A retaguarda não abriu: " + mensagens().join("; "));
            principal->show();
        }
        void entra(const QString& usuario, const QString& senha) {
            entra([=, this] { digita(usuario + '\n' + senha + '\n'); });
        }

        // Down in the open menu until that item is the current one, then Enter.
        void escolhe(const QString& rotulo) {
            // The mnemonic's ampersand is taken out before comparing, so callers pass the label as
            // it is read. Without an open menu, or after 50 steps without a match, the loop ends
            // and the error below is thrown.
            auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
            for (int passos = 0; menu && passos < 50; ++passos) {
                if (menu->activeAction() && menu->activeAction()->text().remove('&') == rotulo) return tecla(Key_Return);
                tecla(Key_Down);
            }
            throw Erro("O menu não tem " + rotulo);
        }
        void fotografaComMenus() {
            // Grabbing the window leaves out its open menus, which are windows of their own; each
            // visible one is painted over the picture at its screen position translated to the
            // window's coordinates.
            QPixmap foto = principal->grab();
            QPainter pintor(&foto);
            for (QMenu* menu : principal->findChildren<QMenu*>())
                if (menu->isVisible()) pintor.drawPixmap(principal->mapFromGlobal(menu->pos()), menu->grab());
            foto.save(artefato("telas/TFrmMenu.png"));
        }
        TForm& abreMarcas() {
            // Choosing Produto opens a second menu, which becomes the active popup that the next
            // escolhe searches. The picture is taken between the two choices, while both menus are
            // still open. The cast to a reference throws if the window that came up is no TForm.
            tecla(Key_C, Qt::AltModifier);
            escolhe("Produto");
            fotografaComMenus();
            escolhe("Marca");
            return dynamic_cast<TForm&>(*janela());
        }

        // The variables are added to the inherited environment, so the child still finds what the
        // test itself runs with. A crash gives -1, which cannot be taken for success, and the
        // child's standard error stays in queixas until the next run.
        int roda(const QString& nome, const QStringList& argumentos, const std::map<QString, QString>& variaveis) {
            QProcess programa;
            auto ambiente = QProcessEnvironment::systemEnvironment();
            for (const auto& [variavel, valor] : variaveis) ambiente.insert(variavel, valor);
            programa.setProcessEnvironment(ambiente);
            programa.start(programaCompilado(nome), argumentos);
            programa.waitForFinished(300000);
            queixas = QString::fromUtf8(programa.readAllStandardError());
            return programa.exitStatus() == QProcess::NormalExit ? programa.exitCode() : -1;
        }
        int tiraFoto(const QString& senha, const QString& foto) { return roda("Bravimar", {"--picture", foto}, {{"BV_SENHA", senha}}); }

        // Being a member of the derived struct, the window is destroyed before the Usuario base
        // and the station and database that belong to it.
        std::unique_ptr<QWidget> principal;
        QString queixas;
    };

    // Counts instead of looking one up, so a brand saved twice fails the test as surely as one not
    // saved.
    static int marcas(const QString& nome) {
        return sql("SELECT COUNT(*) N FROM MARCAS WHERE DESCRICAO = :D", {{"D", nome}})["N"].inteiro();
    }

private slots:
    // The name is typed in small letters and looked for in capitals: the form's conversion,
    // accents included, is part of what is tested.
    void doLoginAMarcaGravada() {
        Estacao u;
        u.entra("adm", "demo");
        u.abreMarcas();
        u.digita("maçã verde");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), {});
        QCOMPARE(marcas("MAÇÃ VERDE"), 1);
        QCOMPARE(LeIni(iniDaEstacao, "ConfiguracaoLocal", "OS_SEM_ESTOQUE"), "S");
    }

    void nadaLevaALugarNenhum() {
        Estacao u;
        // Set before login, so that the menu is built for a hotel and its items are tried as well.
        u.banco.executa("UPDATE PARAMETROS SET REST_TIPO = 'HOTEL'");
        QVERIFY(QFile::copy(pastaDoProjeto() + "/tools/demonstracao/tabela.csv", u.estacao.filePath("tabela.csv")));
        u.entra("adm", "demo");
        u.tecla(Key_C, Qt::AltModifier), u.tecla(Key_Escape), u.tecla(Key_Escape);  // the hotel's items appear when the menu opens
        // Joined to one string and compared with an empty one, so that a failure prints the names
        // of the items that did not open.
        QCOMPARE(itensQueNaoAbrem(u, *u.principal).join('\n'), "");
        QCOMPARE(nomesSemTela("Bravimar").join(' '), "");
    }

    void quemSoConsultaNaoGrava() {
        Estacao u;
        // Gives the group of user 2 the function of menu item C028 with insert, alter and delete
        // all refused. The screen must still open; it is the saving that has to be denied, which
        // is why both the message and the missing row are checked.
        u.banco.executa(
            "INSERT INTO FUNCOES_GRUPO_USUARIO (COD_GRUPO, COD_FUNCAO, INSERIR, ALTERAR, EXCLUIR) "
            "SELECT U.COD_GRUPO, F.COD_FUNCAO, 'N', 'N', 'N' FROM USUARIO U, FUNCOES F WHERE U.COD_USU = 2 AND F.ITEM_MENU = 'C028'");
        u.entra("caixa", "caixa");
        u.abreMarcas();
        u.digita("proibida");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagem(), "Você não tem permissão para efetuar esta operação.");
        QCOMPARE(marcas("PROIBIDA"), 0);
    }

    void servidorCaiNoLoginENaGravacao() {
        Estacao u;
        ServidorDeTeste servidor;
        u.usa(servidor);
        servidor.derruba();
        // The first attempt meets a stopped server and must end in a message with the dialog still
        // open. The server is started inside the same action, and a single Enter then has to be
        // enough, without typing the password again.
        u.entra([&] {
            u.digita("adm\ndemo\n");
            QVERIFY(u.mensagens().last().startsWith("Erro ao Selecionar o Usuário"));
            servidor.inicia();
            u.tecla(Key_Return);
        });

        // The form is kept by reference to see that the failed save leaves the typed text in it.
        // The second F6 saves that same text, and the count of 1 shows that the failed attempt
        // left no row behind.
        TForm& cadastro = u.abreMarcas();
        u.digita("teimosa");
        servidor.derruba();
        u.tecla(Key_F6);
        const QString aviso = u.mensagem();
        QVERIFY2(aviso.contains("servidor"), qPrintable(aviso));
        QCOMPARE(cadastro["DESCRICAO"].texto(), "TEIMOSA");
        servidor.inicia();
        u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), {});
        QCOMPARE(marcas("TEIMOSA"), 1);
    }

    void aFotoNaoDispensaASenha() {
        Estacao u;
        // With the user name preset, the password alone decides. A wrong one still exits with 0,
        // but the picture is of the narrow login window; the right one gives the main window, 1366
        // wide.
        configura("Usuario", "ADM");
        const QString login = artefato("telas/Bravimar-login.png"), principal = artefato("telas/Bravimar.png");
        QCOMPARE(u.tiraFoto("errada", login), 0);
        QVERIFY(QImage(login).width() > 300 && QImage(login).width() < 600);
        QCOMPARE(u.tiraFoto("demo", principal), 0);
        // The log must hold exactly two lines, one for each start, each with the program's name
        // and version and ended by CR LF. An error logged by either run would break the match.
        const QRegularExpression soAsPartidas(R"(^(\S+ \S+ Bravimar \d+\.\d+ [0-9a-f]*\r\n){2}$)");
        QVERIFY2(soAsPartidas.match(leArquivo("Log/erros.log")).hasMatch(), leArquivo("Log/erros.log").constData());
        QCOMPARE(QImage(principal).width(), 1366);

        // Without a register number the program must refuse to start, and name the missing key
        // both on standard error and in the log.
        configura("Caixa", "");
        QCOMPARE(u.tiraFoto("demo", u.estacao.filePath("nenhuma.png")), 1);
        QVERIFY(u.queixas.contains("chave Caixa") && leArquivo("Log/erros.log").contains("chave Caixa"));
    }
};

QTEST_MAIN(TestRetaguarda)
#include "test_retaguarda.moc"
