#include <QRegularExpression>

#include "core/forms/filtros.h"
#include "core/forms/testing/escolhe_arquivo.h"
#include "core/forms/testing/usuario.h"
#include "platform/base/caminhos.h"
#include "platform/base/datas.h"
#include "platform/testing/guarda.h"

namespace {

QString selecionados() { return sql("SELECT LIST(COD_CLI) L FROM CLIENTE WHERE SELECIONADO_CLI = 'S'")["L"].texto(); }

void digitaPeriodo(Usuario& u, TPeriodo& periodo, const QString& de, const QString& ate) {
    u.preenche(periodo.inicio, de);
    u.preenche(periodo.fim, ate);
}

void exportaPara(Usuario& u, const QString& arquivo) {
    u.na("Exportação VCard", [&] { escolheArquivo(u, arquivo); });
    u.clica("Exportar");
}

}  // namespace

class TestMalaDireta : public QObject {
    Q_OBJECT

private slots:
    void cartaDeCobranca() {
        Usuario u;
        Impressos papel;
        u.abre("TFrmCadCarta");
        u.digita("cobranca\nPrezado [cliente],\n\npague \"já\" o que <b>deve</b>.");
        u.tecla(Key_F6);

        sql("INSERT INTO CONTAS_RECEBER (COD_CTR, PARCELA_CTR, SEQUENCIA_CTR, COD_EMP, COD_CLI, DATA_CTR, VENCTO_CTR, VALOR_CTR, "
            "DEVOLUCAO_CTR, CODIGO_CLASSIFICACAO, COD_COB) VALUES (899, 1, 1, 1, 8, CURRENT_DATE - 9, CURRENT_DATE - 1, 61, 61, 1, 1)");
        u.abre("TFrmMalaDireta");
        u.digita(formataData(QDate::currentDate().addDays(-30), u"ddmmyyyy") + "\n\n\n");
        u.na("Registros Selecionados", [&] {
            u.clica("Visualizar");
            QCOMPARE(u.mensagens().last(), QString("Digite o código da carta"));
            u.digita("1\n");
            u.fotografa("mala-selecionados");
            u.clica("Visualizar");
        });
        u.tecla(Key_Return);
        QCOMPARE(selecionados(), "3");
        QVERIFY2(papel.ultimo().contains("Valor: 93,60 Dias: 18 Juros: 1,12 Total: 94,72"), qPrintable(papel.ultimo()));
        QVERIFY(papel.ultimo().contains("Prezado [cliente], pague \"já\" o que <b>deve</b>."));
        guarda(papel, "people/carta");

        sql("UPDATE CLIENTE SET NOME_CLI = (SELECT NOME_CLI FROM CLIENTE WHERE COD_CLI = 3) WHERE COD_CLI = 8");
        sql("INSERT INTO CONTAS_RECEBER (COD_CTR, PARCELA_CTR, SEQUENCIA_CTR, COD_EMP, COD_CLI, DATA_CTR, VENCTO_CTR, VALOR_CTR, "
            "CODIGO_CLASSIFICACAO, COD_COB) VALUES (900, 1, 1, 1, 8, CURRENT_DATE - 9, CURRENT_DATE, 50, 1, 1)");
        u.responde(Resposta::Nao);
        u.na("Registros Selecionados", [&] {
            QCOMPARE(selecionados(), "3");
            u.digita("1\n");
            u.clica("Incluir");
            u.digita("8\n\n2\n\n");
            u.fotografa("mala-inclusao");
            u.clica("Volta");
            QCOMPARE(selecionados(), "2,3,8");
            auto& janela = dynamic_cast<TForm&>(*u.janela());
            for (const auto& [ordem, comParcelas] : {std::pair{"Código", true}, {"Nome", false}}) {
                *janela.membros<TRadioGroup>()[0] = ordem;
                *janela.membros<TCheckBox>()[0] = int(comParcelas);
                u.clica("Visualizar");
                const QStringList cartas = textoDoPdf(papel.arquivos().last()).split('\f', Qt::SkipEmptyParts);
                QCOMPARE(cartas.size(), 2);
                QVERIFY(cartas[0].contains("94,72") && !cartas[0].contains("50,00") && cartas[1].contains("50,00"));
                QCOMPARE(cartas[0].contains("Documento:"), comParcelas);
            }
            sql("UPDATE CARTAS SET CONTEUDO_CARTA = :T", {{"T", QString("Uma linha.\r\n").repeated(80)}});
            u.clica("Visualizar");
            QCOMPARE(papel.ultimo().count("Uma linha."), 160);
            u.clica("Excluir");
            QCOMPARE(selecionados().count(','), 1);
            u.clica("Limpar");
            u.mensagens();
            u.clica("Visualizar");
            QCOMPARE(u.mensagens(), QStringList());
            QVERIFY(!papel.ultimo().contains("Destinatário"));
        });
        u.clica("Seleciona");
        QCOMPARE(selecionados(), "");
    }

    void consultaEMalaConcordamNosAniversarios() {
        Usuario u;
        Impressos papel;
        sql("INSERT INTO FILHOS (COD_CLI, NOME, DATA_NASCIMENTO) VALUES (9, 'BIA', '2020-02-29')");
        const QString casos[][4] = {{"Clientes", "20022026", "15032026", "2"}, {"Clientes", "15032026", "13042026", ""},
            {"Clientes", "15032026", "20032027", "2"}, {"Clientes", "15032026", "13032027", ""}, {"Filhos", "25022026", "05032026", "9"},
            {"Filhos", "01032026", "28022027", "9"}, {"Filhos", "01032026", "31032026", ""}, {"Clientes", "20122025", "20032026", "2"}};
        for (const auto& [quem, de, ate, achado] : casos) {
            TForm& mala = *u.abre("TFrmMalaDireta");
            digitaPeriodo(u, *mala.membros<TPeriodo>()[1], de, ate);
            u.clica(quem);
            u.na("Registros Selecionados", [] {});
            u.clica("Seleciona");
            QCOMPARE(de + ate + selecionados(), de + ate + achado);
            u.mensagens();

            TForm& consulta = *u.abre("TFrmConsAniversario");
            digitaPeriodo(u, *consulta.membros<TPeriodo>()[0], de, ate);
            u.clica(quem), u.clica("OK"), u.clica("Imprimir");
            QCOMPARE(u.mensagem(), QString(achado.isEmpty() ? "Nenhum aniversariante neste período !" : ""));
            QCOMPARE(papel.ultimo().contains(quem == "Filhos" ? "BIA 29/02/2020" : "SILVA 14/03/1978"), !achado.isEmpty());
        }
        QVERIFY(papel.ultimo().contains("Relatorio de Cliente [Aniversariantes] no Período 20/12/2025 a 20/03/2026"));
        guarda(papel, "people/aniversariantes");
        u.fotografa("aniversariantes");
    }

    // All sales to nobody in particular are customer 1's: a selection that wrote him would hold up the registers.
    void selecaoSoEscreveQuemMuda() {
        Usuario u;
        sql("UPDATE CLIENTE SET SELECIONADO_CLI = IIF(COD_CLI = 8, 'S', NULL)");
        Banco caixa(sessao().banco->conexao());
        Transacao venda(caixa);
        venda.altera("CLIENTE", {{"LIMITE_CLI", 7}}, {{"COD_CLI", 1}});
        u.abre("TFrmMalaDireta");
        u.digita(formataData(QDate::currentDate().addDays(-30), u"ddmmyyyy") + "\n\n\n");
        u.na("Registros Selecionados", [] {});
        u.tecla(Key_Return);
        QCOMPARE(selecionados(), "3");
        QCOMPARE(u.mensagens(), {"Limpar a Seleção Anterior?"});
    }

    void contatos() {
        Usuario u;
        sql("UPDATE CLIENTE SET CEPCOM_CLI = '     -   '");
        sql("UPDATE CLIENTE SET CELULAR_CLI = '99888-7766', TELRES_CLI = IIF(COD_CLI = 8, NULL, TELRES_CLI) WHERE COD_CLI IN (8, 9)");
        TForm& janela = *u.abre("TFrmExportCli");
        u.clica("Exportar");
        QCOMPARE(u.mensagem(), QString("Não há dados para serem exportados!"));
        u.clica("Pesquisar");
        exportaPara(u, u.estacao.filePath("Contatos"));
        QVERIFY(u.mensagem().startsWith("Arquivo gerado com sucesso: "));
        const QByteArray arquivo = leArquivo(u.estacao.filePath("Contatos.vcf"));
        gravaArquivo(artefato("people/Contatos.vcf"), arquivo);
        QCOMPARE(arquivo.count("BEGIN:VCARD"), 12);
        QVERIFY(QString(arquivo)
                    .replace(QRegularExpression("REV:\\d{8}T\\d{6}Z"), "REV:")
                    .contains("VERSION:3.0\r\nN:SILVA;MARIA;;;\r\nFN:MARIA APARECIDA SILVA\r\nSORT-STRING:MARIA APARECIDA SILVA\r\n"
                              "BDAY:19780314\r\nTEL;TYPE=VOICE:2732511020\r\nTEL;TYPE=CELL,VOICE,PREF:\r\nTEL;TYPE=VOICE:\r\n"
                              "TEL;TYPE=VOICE:\r\nEMAIL;TYPE=INTERNET,HOME,PREF:cliente2@example.com\r\n"
                              "ADR;TYPE=HOME,PREF:;;RUA JOAQUIM LIRIO;VITÓRIA;;29055-460;BRASIL\r\nADR;TYPE=WORK:;;;;;;BRASIL\r\n"
                              "ADR;TYPE=POSTAL:;;;;;;BRASIL\r\nREV:\r\nEND:VCARD\r\n"));

        QDir(u.estacao.path()).mkdir("Ocupado.vcf");
        exportaPara(u, u.estacao.filePath("Ocupado"));
        const QStringList ditas = u.mensagens();
        QVERIFY(ditas.size() == 1 && !ditas[0].contains("sucesso"));

        u.clica("Somente Celular"), u.clica("Pesquisar");
        QCOMPARE(janela.membros<TDBGrid>()[0]->linhas().soma("COD_CLI"), Decimal(8));
    }
};

QTEST_MAIN(TestMalaDireta)
#include "test_mala_direta.moc"
