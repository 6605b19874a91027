#include <QApplication>
#include <QImage>
#include <QMenu>
#include <QPainter>

#include "UGalvorim.h"
#include "caminhos.h"
#include "ini.h"
#include "instalador.h"
#include "segredos.h"
#include "servidor_de_teste.h"
#include "usuario.h"

// The back office as it is used: from the settings file on, by keys.
class TestRetaguarda : public QObject {
    Q_OBJECT

    static void configura(const QString& chave, const QString& valor) { GravaIni(iniDaEstacao, "ConfiguracaoLocal", chave, valor); }

    struct Estacao : Usuario {
        Estacao() {
            sessao() = {};
            configura("CaminhoBanco", banco.conexao.endereco);
            configura("Caixa", "1");
            GravaIni("versao.txt", "Controle", "versao", QString::number(versaoDoPrograma().versao));
            GravaIni("versao.txt", "Controle", "Release", QString::number(versaoDoPrograma().release));
            gravaArquivo("SCRIPTS\\cest_tab.sql", "INSERT INTO CEST (CEST, NCM) VALUES ('0300100', '2201');");
        }

        void usa(const ServidorDeTeste& servidor) {
            const Conexao conexao = servidor.conexao(estacao.filePath("servida.fdb"));
            const qsizetype separador = conexao.endereco.indexOf(':');
            banco.banco.desconecta();
            QVERIFY(QFile::copy(banco.conexao.endereco, estacao.filePath("servida.fdb")));
            configura("SERVIDOR", conexao.endereco.left(separador));
            configura("CaminhoBanco", conexao.endereco.mid(separador + 1));
            configura("UsuarioBanco", conexao.usuario);
            configura("SenhaBanco", protege(conexao.senha));
        }

        void entra(const Acao& noLogin) {
            na("Usuário e Senha", noLogin);
            na("Selecionar Empresa", [this] { tecla(Key_Return); });
            principal = abreRetaguarda();
            if (!principal) throw Erro("A retaguarda não abriu: " + mensagens().join("; "));
            principal->show();
        }
        void entra(const QString& usuario) {
            entra([=, this] { digita(usuario + "\n1234\n"); });
        }

        // Down in the open menu until that item is the current one, then Enter.
        void escolhe(const QString& rotulo) {
            auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
            for (int passos = 0; menu && passos < 50; ++passos) {
                if (menu->activeAction() && menu->activeAction()->text().remove('&') == rotulo) return tecla(Key_Return);
                tecla(Key_Down);
            }
            throw Erro("O menu não tem " + rotulo);
        }
        void fotografaComMenus() {
            QPixmap foto = principal->grab();
            QPainter pintor(&foto);
            for (QMenu* menu : principal->findChildren<QMenu*>())
                if (menu->isVisible()) pintor.drawPixmap(principal->mapFromGlobal(menu->pos()), menu->grab());
            foto.save(artefato("telas/TFrmMenu.png"));
        }
        TForm& abreMarcas() {
            tecla(Key_C, Qt::AltModifier);
            escolhe("Produto");
            fotografaComMenus();
            escolhe("Marca");
            return dynamic_cast<TForm&>(*janela());
        }

        int roda(const QString& senha, const QString& foto) {
            QProcess programa;
            auto ambiente = QProcessEnvironment::systemEnvironment();
            ambiente.insert("BV_SENHA", senha);
            programa.setProcessEnvironment(ambiente);
            programa.start(programaCompilado("Bravimar"), {"--picture", foto});
            programa.waitForFinished(300000);
            queixas = QString::fromUtf8(programa.readAllStandardError());
            return programa.exitStatus() == QProcess::NormalExit ? programa.exitCode() : -1;
        }

        std::unique_ptr<QWidget> principal;
        QString queixas;
    };

    static int marcas(const QString& nome) {
        return sql("SELECT COUNT(*) N FROM MARCAS WHERE DESCRICAO = :D", {{"D", nome}})["N"].inteiro();
    }

private slots:
    void doLoginAMarcaGravada() {
        Estacao u;
        u.entra("admin");
        u.abreMarcas();
        u.digita("maçã verde");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), {});
        QCOMPARE(marcas("MAÇÃ VERDE"), 1);
        QCOMPARE(LeIni(iniDaEstacao, "ConfiguracaoLocal", "OS_SEM_ESTOQUE"), "S");
    }

    void quemSoConsultaNaoGrava() {
        Estacao u;
        u.banco.executa(
            "INSERT INTO FUNCOES_GRUPO_USUARIO (COD_GRUPO, COD_FUNCAO, INSERIR, ALTERAR, EXCLUIR) "
            "SELECT U.COD_GRUPO, F.COD_FUNCAO, 'N', 'N', 'N' FROM USUARIO U, FUNCOES F WHERE U.COD_USU = 2 AND F.ITEM_MENU = 'C028'");
        u.entra("caixa");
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
        u.entra([&] {
            u.digita("admin\n1234\n");
            QVERIFY(u.mensagens().last().startsWith("Erro ao Selecionar o Usuário"));
            servidor.inicia();
            u.tecla(Key_Return);
        });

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
        configura("Usuario", "ADMIN");
        const QString login = artefato("telas/Bravimar-login.png"), principal = artefato("telas/Bravimar.png");
        QCOMPARE(u.roda("errada", login), 0);
        QVERIFY(QImage(login).width() > 300 && QImage(login).width() < 600);
        QCOMPARE(u.roda("1234", principal), 0);
        QCOMPARE(u.queixas.remove(QRegularExpression("(?m)^(QStandardPaths|This plugin).*\n")), "");
        QCOMPARE(QImage(principal).width(), 1366);

        configura("Caixa", "");
        QCOMPARE(u.roda("1234", u.estacao.filePath("nenhuma.png")), 1);
        QVERIFY(u.queixas.contains("chave Caixa") && leArquivo("Log/erros.log").contains("chave Caixa"));
    }
};

QTEST_MAIN(TestRetaguarda)
#include "test_retaguarda.moc"
