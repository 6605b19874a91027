#include "core/forms/testing/usuario.h"
#include "platform/base/ini.h"

class TesteDosCadastros : public QObject {
    Q_OBJECT

private slots:
    void marcaDoInicioAoFim() {
        Usuario u;
        sql("DELETE FROM MARCAS");
        sql("INSERT INTO MARCAS (CODIGO, DESCRICAO) VALUES (7, 'PO DE CAFÉ')");
        auto& f = *u.abre("TFrmCadMarcas");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagem(), "Digite o Nome da Marca");
        u.digita("maçã");
        u.tecla(Key_F6);
        QCOMPARE(sql("SELECT DESCRICAO D FROM MARCAS WHERE CODIGO = 8")["D"].texto(), "MAÇÃ");

        u.na("Consulta de Marcas", [&] { u.digita("cafe\n\n"); });
        u.tecla(Key_F2);
        QCOMPARE(f["CODIGO"].codigo(), 7);
        u.tecla(Key_F8);
        u.digita(" FINO");
        u.tecla(Key_F6);
        QCOMPARE(sql("SELECT DESCRICAO D FROM MARCAS WHERE CODIGO = 7")["D"].texto(), "PO DE CAFÉ FINO");

        u.responde(Resposta::Nao);
        u.tecla(Key_F9);
        QCOMPARE(f["CODIGO"].codigo(), 7);
        u.tecla(Key_F9);
        QVERIFY(f["CODIGO"].vazio());
        QCOMPARE(sql("SELECT COUNT(*) N FROM MARCAS")["N"].inteiro(), 1);
    }

    void secaoEmUsoNaoSeExclui() {
        Usuario u;
        const Linha produto = sql("SELECT COD_SEC FROM PRODUTO");
        auto& f = *u.abre("TFrmCadSecao", produto);
        u.tecla(Key_F9);
        QCOMPARE(u.mensagem(), "Confirma a Exclusão?");
        QVERIFY(u.mensagem().startsWith("Erro ao Excluir\n"));
        QCOMPARE(f["COD_SEC"].valor(), produto["COD_SEC"]);
    }

    void grupoComProdutosNaoSeExclui() {
        Usuario u;
        const auto listas = u.abre("TFrmSecaoGrupo", sql("SELECT * FROM SECAO WHERE COD_SEC = 1"))->membros<TDBGrid>();
        const auto exclui = [&](TDBGrid* lista) { return lista->focaliza(), u.tecla(Key_Delete), u.mensagens().last(); };
        QVERIFY(exclui(listas[1]).startsWith("Erro ao excluir o SubGrupo\n"));
        sql("UPDATE PRODUTO SET SUB_GRUPO = NULL");
        QCOMPARE(exclui(listas[1]), QString("Confirma a Exclusão do SubGrupo?"));
        QVERIFY(exclui(listas[0]).startsWith("Erro ao excluir o grupo\n"));
        QCOMPARE(listas[0]->linhas().tamanho(), 4);
    }

    void secaoComGruposESubgrupos() {
        Usuario u;
        u.abre("TFrmCadSecao");
        u.digita("90\npadaria");
        u.na("Grupo/subGrupo da Seção PADARIA", [&] {
            auto* subgrupos = static_cast<TForm*>(u.janela())->membros<Detalhe>()[1];
            QVERIFY(!subgrupos->editavel());
            u.digita("7\npães\n\n\nbolos\n\n");
            u.preenche("COD_SUBGRUPO", "");
            u.digita("de fubá\n\n");
            u.fotografa("grupos");
        });
        u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), QStringList());
        QCOMPARE(sql("SELECT LIST(COD_GRUPO || DESCRICAO) L FROM SECAO_GRUPO WHERE COD_SEC = 90")["L"].texto(), "7PÃES,8BOLOS");
        QCOMPARE(sql("SELECT COD_GRUPO G, COD_SUBGRUPO S FROM SECAO_GRUPO_SUBGRUPO WHERE COD_SEC = 90"), (Linha{{"G", 8}, {"S", 1}}));

        u.tecla(Key_F5);
        u.digita("90\noutra");
        u.tecla(Key_F6);
        QVERIFY(u.mensagem().startsWith("Erro ao Gravar a Seção\n"));
    }

    void fotoForaDeAlcanceFica() {
        Usuario u;
        sql("INSERT INTO SECAO (COD_SEC, NOME_SEC, CAMINHO_FOTO_SEC, BEBIDAS_FUMO_SEC) VALUES (90, 'A', '\\\\outra\\fotos\\a.jpg', 'N')");
        u.abre("TFrmCadSecao", {{"COD_SEC", 90}});
        for (const bool limpa : {false, true}) {
            u.tecla(Key_F8);
            u.digita("B");
            if (limpa) u.clica("Limpa");
            u.na("Grupo", [] {});
            u.tecla(Key_F6);
            QCOMPARE(sql("SELECT CAMINHO_FOTO_SEC F FROM SECAO WHERE COD_SEC = 90")["F"].nulo(), limpa);
        }
    }

    void grupoTributadoSemAliquota() {
        Usuario u;
        const QString pergunta = "Grupo tributado com alíquota de 0,00 %. Confirma?";
        auto& f = *u.abre("TFrmCadGICMS");
        u.digita("\ntributado 19%\n\n19");  // the 19 falls on the list of the types
        u.responde(Resposta::Nao);
        u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), {pergunta});
        QVERIFY(u.preferida() == Resposta::Nao && f["ALIQUOTA_GRP"].temFoco());
        u.digita("19");
        u.tecla(Key_F6);
        QCOMPARE(sql("SELECT ALIQUOTA_GRP A FROM GRUPO_ICMS WHERE NOME_GRP = 'TRIBUTADO 19%'")["A"], 19);

        const struct {
            const char *coluna, *valor;
            bool perguntado;
        } mudancas[] = {{"ALIQUOTA_GRP", "0", true}, {"NOME_GRP", "deferido", false}, {"TIPO_GRP", "ISE", false}, {"TIPO_GRP", "TRI", true},
            {"ICMS_SERVICO_GRP", "S", false}, {"TIPO_GRP", "ISE", false}, {"TIPO_GRP", "TRI", false}};
        for (const auto& mudanca : mudancas) {
            u.tecla(Key_F8);
            f.acao([&] { f[mudanca.coluna] = mudanca.valor; });
            u.tecla(Key_F6);
            QCOMPARE(u.mensagens(), mudanca.perguntado ? QStringList(pergunta) : QStringList());
        }
    }

    void consultaLembraOModoEAbreOCadastro() {
        Usuario u;
        u.abre("TFrmConsGRP");
        u.tecla(Key_Down);
        u.tecla(Key_Down);
        QCOMPARE(LeIni(iniDaEstacao, "PosicaoCombobox", "FrmConsGRP.ComboCons"), "2");
        u.tecla(Key_Escape);

        u.abre("TFrmConsGRP");
        u.digita("\n2\n\n");
        QCOMPARE(u.janela()->windowTitle(), "Cadastro de Grupo de ICMS");
        QCOMPARE((*static_cast<TForm*>(u.janela()))["COD_GRP"].codigo(), 2);
    }
};

QTEST_MAIN(TesteDosCadastros)
#include "test_cadastros.moc"
