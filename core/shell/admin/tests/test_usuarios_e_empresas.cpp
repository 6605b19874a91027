#include <QClipboard>
#include <QGuiApplication>

#include "core/forms/testing/linhas.h"
#include "core/forms/testing/usuario.h"
#include "core/session/direitos.h"
#include "platform/base/segredos.h"
#include "tools/correio/servidor_de_correio.h"

namespace {

int quantos(const QString& de) { return sql("SELECT COUNT(*) FROM " + de).em(0).inteiro(); }

void escolhe(Campo& lista, const Valor& codigo) {
    lista.janela().acao([&] { lista = codigo; });
}

}  // namespace

class TesteDeUsuariosEEmpresas : public QObject {
    Q_OBJECT

private slots:
    void usuarioDoCadastroAExclusao() {
        Usuario u;
        u.abre("TFrmCadUsu");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagem(), QString("Digite o Nome do Usuário"));
        u.digita("maria\nPadaria2026\n2\n");
        u.tecla(Key_F6);
        const Linha maria = sql("SELECT * FROM USUARIO WHERE NOME_USU = 'MARIA'");
        QVERIFY(ehResumo(maria["SENHA_USU"].texto()) && senhaConfere("Padaria2026", maria["SENHA_USU"].texto()));
        QCOMPARE(maria["SENHA"], Valor(""));

        u.digita("2\n\n");
        u.digita("2\n\n");
        QVERIFY(u.mensagem().startsWith(QString("erro ao gravar a empresa/usuário\nVerifique se já foi gravado")));
        QCOMPARE(quantos("EMPRESA_USUARIO WHERE COD_USU = 3 AND COD_EMP = 2"), 1);
        u.fotografa("usuario");

        u.tecla(Key_F9);
        QCOMPARE(quantos("USUARIO WHERE COD_USU = 3") + quantos("EMPRESA_USUARIO WHERE COD_USU = 3"), 0);
    }

    void soQuemSeConfirmaGanhaAcessoTotal() {
        Usuario u(BancoDeTeste::Novo);  // has no other group yet
        const QString pergunta = "PAULA terá acesso total ao sistema. Confirma?";
        TForm& f = *u.abre("TFrmCadUsu");
        u.responde(Resposta::Nao);
        u.digita("paula\n\n1");  // her password, one Enter too late
        u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), {pergunta});
        QVERIFY(u.preferida() == Resposta::Nao && f["COD_GRUPO"].temFoco() && quantos("USUARIO") == 1);
        sql("INSERT INTO GRUPO_USUARIO (COD_GRUPO, NOME_GRUPO) VALUES (2, 'CAIXAS')");
        const struct {
            const char *coluna, *valor;
            bool perguntado;
        } mudancas[] = {{"COD_GRUPO", "2", false}, {"COD_GRUPO", "1", true}, {"SENHA_USU", "Nova2026", false}, {"COD_GRUPO", "1", false}};
        for (const auto& mudanca : mudancas) {
            u.preenche(mudanca.coluna, mudanca.valor);
            u.tecla(Key_F6);
            QCOMPARE(u.mensagens(), mudanca.perguntado ? QStringList(pergunta) : QStringList());
            QCOMPARE(quantos("USUARIO"), 2);
            u.tecla(Key_F8);
        }
    }

    void senhasIntocadasFicamEProtegem() {
        Usuario u;
        sql("UPDATE USUARIO SET SENHA_USU = 'velha', SENHA = 'çã€ x', EMAIL = 'a@gmail.com', SMTP = 'meu', PORTA = '25' WHERE COD_USU = 2");
        TForm* f = u.abre("TFrmCadUsu", {{"COD_USU", 2}});
        u.tecla(Key_F8);
        u.preenche("EMAIL", "a@gmail.com");
        u.tecla(Key_F6);
        const Linha caixa = sql("SELECT * FROM USUARIO WHERE COD_USU = 2");
        QVERIFY(ehResumo(caixa["SENHA_USU"].texto()) && senhaConfere("velha", caixa["SENHA_USU"].texto()));
        QVERIFY(ehProtegido(caixa["SENHA"].texto()));
        QCOMPARE(revela(caixa["SENHA"].texto()), QString("çã€ x"));
        QCOMPARE(caixa["PORTA"].texto(), "25");

        u.tecla(Key_F8);
        u.preenche("EMAIL", "b@gmail.com");
        QCOMPARE((*f)["SMTP"].texto() + ':' + (*f)["PORTA"].texto(), "smtp.gmail.com:465");
    }

    void testaAContaSemGravar() {
        Usuario u;
        ServidorDeCorreio correio(u.estacao.filePath("correio"));
        correio.senha = "Certa";
        TForm* f = u.abre("TFrmCadUsu");
        u.preenche("EMAIL", "loja@example.com");
        u.clica("Testar Conexão");
        QCOMPARE(u.mensagem(), QString("Campo Email de Retorno não pode ser vazio!"));
        u.digita("dono@example.com\n127.0.0.1\n");
        u.preenche("PORTA", QString::number(correio.serverPort()));
        u.preenche("SENHA", "Certa");
        u.fotografa("usuario-email");
        const auto testa = [&] { return u.clica("Testar Conexão"), u.mensagem(); };
        const QString recusada = "Erro na conexão ou autenticação: ";

        QVERIFY(testa().startsWith(recusada));  // nobody vouches for that server's certificate
        escolhe((*f)["CONEXAOSEGURA"], 1);
        QCOMPARE(testa(), "Mensagem enviada com sucesso!");
        u.preenche("EMAIL_RETORNO", "recusa@example.com");
        QVERIFY(testa().startsWith("Erro ao enviar a mensagem: "));
        u.preenche("SENHA", "errada");
        QVERIFY(testa().startsWith(recusada));
        QCOMPARE(correio.mensagens().size(), 1);
        QCOMPARE(quantos("USUARIO"), 2);
    }

    void semDireitoNinguemSePromove() {
        Usuario u;
        sessao().iCodUsu = 2;
        for (const char* tela : {"TFrmCadUsu", "TFrmCadGrupoUsuario", "TFrmCadEmp"}) {
            const auto* f = dynamic_cast<TFrmCadastroNovo*>(u.abre(tela));
            QVERIFY(u.mensagem().contains(QString("não tem permissão")));
            QVERIFY(!f->editando());
        }
    }

    void oUltimoAdministradorNaoSeTrancaFora() {
        Usuario u(BancoDeTeste::Novo);
        const auto recusado = [&] { return u.mensagens().join(' ').contains("ficaria sem administrador"); };
        sql("INSERT INTO GRUPO_USUARIO (COD_GRUPO, NOME_GRUPO) VALUES (2, 'CAIXAS')");
        TForm* grupo = u.abre("TFrmCadGrupoUsuario", {{"COD_GRUPO", 1}});
        u.tecla(Key_F8), escolhe((*grupo)["SUPER_GRUPO"], "N"), u.tecla(Key_F6);
        QVERIFY(recusado());

        u.abre("TFrmCadEmp", {{"COD_EMP", 1}}), u.tecla(Key_F9);
        QVERIFY(u.mensagens().last().contains("empresa em uso"));

        u.abre("TFrmCadUsu", {{"COD_USU", 1}}), u.tecla(Key_E, Qt::AltModifier);
        QVERIFY(recusado());
        u.tecla(Key_F9);
        QVERIFY(recusado());
        u.tecla(Key_F8), u.preenche("COD_GRUPO", "2"), u.tecla(Key_F6);
        QVERIFY(recusado());
        QVERIFY(superGrupo() && quantos("EMPRESA_USUARIO") == 1);

        sql("INSERT INTO USUARIO (COD_USU, NOME_USU, COD_GRUPO) VALUES (2, 'OUTRO', 1)");
        sql("INSERT INTO EMPRESA_USUARIO (COD_USU, COD_EMP) VALUES (2, 1)");
        u.tecla(Key_F6);
        QVERIFY(!recusado() && !superGrupo());
    }

    void empresaPeloCartaoDoCnpj() {
        Usuario u;
        u.abre("TFrmCadEmp", {{"COD_EMP", 2}}), u.tecla(Key_F8);
        u.preenche("CNPJ_EMP", "12345678000195"), u.tecla(Key_Backtab);
        QGuiApplication::clipboard()->setText(
            "NÚMERO DE INSCRIÇÃO\n12.345.678/0001-95\nNOME EMPRESARIAL\nMoinho\nCEP\n80.010-000\nMUNICÍPIO\nSAO JOSE DOS PINHAIS\nUF\nPR");
        u.na("Consultar Receita", [&] { u.tecla(Key_F4); });
        u.tecla(Key_F2), u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), QStringList());
        QCOMPARE(sql("SELECT RAZAO_EMP || CNPJ_EMP || EST_EMP || CEP_EMP || '/' || CODIGO_MUNICIPIO FROM EMPRESA WHERE COD_EMP = 2")
                     .em(0)
                     .texto(),
            "MOINHO12345678000195PR80010-000/4125506");
        QCOMPARE(sessao().sUFEmpresa, "ES");
        u.tecla(Key_F8), u.preenche("CID_EMP", "sem tabela"), u.tecla(Key_F6);
        QCOMPARE(sql("SELECT CID_EMP || CODIGO_MUNICIPIO FROM EMPRESA WHERE COD_EMP = 2").em(0).texto(), "SEM TABELA4125506");
    }

    void grupoGanhaEPerdeFuncoes() {
        Usuario u;
        u.abre("TFrmCadGrupoUsuario");
        u.digita("estoque");
        u.tecla(Key_F6);
        const QString grupo = sql("SELECT COD_GRUPO FROM GRUPO_USUARIO WHERE NOME_GRUPO = 'ESTOQUE'").em(0).texto();
        sql("UPDATE USUARIO SET COD_GRUPO = :G WHERE COD_USU = 2", {{"G", grupo}});
        sessao().iCodUsu = 2;

        TForm* f = u.abre("TFrmAcesso");
        TDBGrid &disponiveis = *f->membros<TDBGrid>()[0], &utilizadas = *f->membros<TDBGrid>()[1];
        u.digita("1\n\n");
        QVERIFY(u.mensagem().contains("Super Grupo, tem acesso total"));
        u.preenche("COD_GRUPO", grupo);
        u.tecla(Key_Return);
        QVERIFY(disponiveis.posiciona({{"ITEM_MENU", "C007"}}));
        const Linha seguinte = disponiveis.linhas()[disponiveis.indice() + 1];
        escolhe((*f)["EXCLUIR"], "N");
        u.tecla(Key_F6);
        QVERIFY(Acesso("C007", 'I') && Acesso("C007", 'A') && !Acesso("C007", 'E'));
        QVERIFY(disponiveis.atual() == seguinte);
        QCOMPARE((*f)["EXCLUIR"].texto(), "S");
        u.fotografa("acesso");
        u.tecla(Key_F9);
        QVERIFY(!Acesso("C007", 'C'));
        QCOMPARE(utilizadas.indice(), -1);

        u.tecla(Key_F6);
        u.preenche("COD_GRUPO", "2");
        QCOMPARE(disponiveis.indice(), -1);
        sessao().iCodUsu = 1;
        u.abre("TFrmCadGrupoUsuario", {{"COD_GRUPO", grupo}});
        u.tecla(Key_F9);
        QVERIFY(u.mensagens().last().startsWith("Erro ao Excluir"));  // it has a user
        sql("UPDATE USUARIO SET COD_GRUPO = 2 WHERE COD_USU = 2");
        u.tecla(Key_F9);
        QCOMPARE(quantos("FUNCOES_GRUPO_USUARIO WHERE COD_GRUPO = " + grupo), 0);
    }

    void empresaNova() {
        Usuario u;
        TForm* f = u.abre("TFrmCadEmp");
        u.digita("   ");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagem(), QString("Digite o Nome a Razão Social da Empresa"));
        u.digita("filial\n");
        u.preenche("CNPJ_EMP", "11222333000182");
        QCOMPARE(u.mensagem(), QString("CNPJ Inválido"));
        u.preenche("CNPJ_EMP", "11222333000181");
        u.preenche("CPF_CONTADOR", "52998224725");
        u.preenche("CODIGO_MUNICIPIO", "3509502");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagem(), QString("Selecione o Tipo de Empresa"));
        escolhe((*f)["TIPO_EMP"], 2);
        u.tecla(Key_F6);
        QCOMPARE(u.mensagem(), QString("Selecione a versão do EFD - Fiscal"));
        escolhe((*f)["VERSAO_EFD"], 0);
        u.tecla(Key_F6);
        QVERIFY(u.mensagem().startsWith("Erro ao Gravar a Empresa"));
        escolhe((*f)["TIPO_ATIVIDADE_EFD"], 1);
        u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), QStringList());

        const Linha empresa = sql("SELECT * FROM EMPRESA WHERE COD_EMP = 3");
        const Linha esperados{{"RAZAO_EMP", "FILIAL"}, {"CNPJ_EMP", "11222333000181"}, {"CPF_CONTADOR", "52998224725"}, {"EST_EMP", "ES"},
            {"CODIGO_MUNICIPIO", "3509502"}, {"TIPO_EMP", 2}, {"END_EMP", {}}};
        for (const QByteArray& coluna : esperados.nomes()) QCOMPARE(empresa[coluna].texto(), esperados[coluna].texto());
        QCOMPARE(gravado("SELECT COD_CFOP, ICMS_DENTRO, CST_DENTRO FROM CFOP_TRIBUTACOES WHERE COD_EMP = 3 ORDER BY 1"),
            "1102|23|00; 1403|1|60; 2102|21|00; 2403|1|60");
    }

    void fotoForaDeAlcanceFica() {
        Usuario u;
        sql("UPDATE EMPRESA SET CAMINHO_FOTO_EMP = 'Z:\\fotos\\loja.bmp' WHERE COD_EMP = 1");
        Linha antes = sql("SELECT * FROM EMPRESA WHERE COD_EMP = 1");
        TForm* f = u.abre("TFrmCadEmp", {{"COD_EMP", 1}});
        u.tecla(Key_F8);
        for (int n = 0; Pagina * pagina : f->membros<Pagina>()) {
            f->acao([&] { pagina->entra(); });
            u.fotografa(QString("empresa-%1").arg(++n));
        }
        u.preenche("FANTASIA_EMP", "outra");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), QStringList());
        const Linha depois = sql("SELECT * FROM EMPRESA WHERE COD_EMP = 1");
        antes.poe("FANTASIA_EMP", "OUTRA");
        for (const QByteArray& coluna : antes.nomes()) QVERIFY2(depois[coluna] == antes[coluna], coluna.constData());
    }
};

QTEST_MAIN(TesteDeUsuariosEEmpresas)
#include "test_usuarios_e_empresas.moc"
