#include <QLabel>

#include "core/forms/testing/usuario.h"
#include "core/reports/relatorio.h"
#include "platform/base/caminhos.h"

class TestManutencaoDeProdutos : public QObject {
    Q_OBJECT
private slots:
    void promocaoCobreTodoOIntervalo() {
        Usuario u;
        sql("DELETE FROM PROMOCOES");
        for (const auto& [produto, inicio] : {std::pair{1, 1}, {30, 15}})
            sql("INSERT INTO PROMOCOES (COD_PRO, DATA_INICIO, DATA_TERMINO, TIPO_PROMOCAO, VALOR_PROMOCAO) VALUES (:P, :I, :F, 1, 5)",
                {{"P", produto}, {"I", QDate(2024, 3, inicio)}, {"F", QDate(2024, 3, 31)}});
        auto& tela = *dynamic_cast<TFrmRelatorio*>(u.abre("TFrmRelPrecoPromocao"));
        TPeriodo& intervalo = *tela.membros<TPeriodo>().front();
        intervalo.inicio = QDate(2024, 3, 10), intervalo.fim = QDate(2024, 3, 20);
        QString texto = tela.relatorio().textoSimples();
        QVERIFY(texto.contains("ARROZ") && !texto.contains("TOMATE"));
        *tela.membros<TFiltro>().back() = "Iniciando";
        texto = tela.relatorio().textoSimples();
        QVERIFY(!texto.contains("ARROZ") && texto.contains("TOMATE") && texto.contains("[Iniciando]"));
        tela.relatorio().gravaPdf(artefato("housekeeping/promocoes.pdf"));
    }

    void alteradoDuasVezesSaiUma() {
        Usuario u;
        sql("DELETE FROM PRODUTOS_ALTERADOS");
        for (const int preco : {31, 32}) sql("UPDATE PRODUTO SET VALOR_PRO = :V WHERE COD_PRO = 1", {{"V", preco}});
        auto& tela = *dynamic_cast<TFrmRelatorio*>(u.abre("TFrmRelProdutosAlterados"));
        tela.membros<TPeriodo>().front()->inicio = QDate::currentDate().addDays(-1);
        const QString texto = tela.relatorio().textoSimples();
        QVERIFY(texto.count("ARROZ") == 1 && texto.contains("32,00") && !texto.contains("TOMATE"));
        tela.relatorio().gravaPdf(artefato("housekeeping/produtos-alterados.pdf"));
    }

    void desmarcadoSaiDaLista() {
        Usuario u;
        sql("UPDATE PRODUTO SET SAIR_TABELA_PRECO = IIF(COD_PRO <= 3, 'S', 'N')");
        const TDBGrid& lista = *u.abre("TFrmMarcarProd")->membros<TDBGrid>().front();
        u.clica("OK");
        u.tecla(Key_Down), u.tecla(Key_Down), u.tecla(Key_Return);
        QVERIFY(lista.linhas().tamanho() == 2 && lista.indice() == 1);
        QCOMPARE(leValor("SELECT COUNT(*) FROM PRODUTO WHERE SAIR_TABELA_PRECO = 'S'"), 2);
    }

    void desativaOsQuePararamEDizQuantos() {
        Usuario u;
        sql("UPDATE ESTOQUE SET ESTOQUE = 0 WHERE COD_PRO IN (44, 45, 46)");
        sql("ALTER TRIGGER PRODUTO_COMPLETA INACTIVE");
        sql("UPDATE PRODUTO SET ULTIMA_ALTERACAO = CURRENT_DATE - 90");
        TForm* tela = u.abre("TFrmDesativarProdutos");
        u.preenche(*tela->membros<TDateEdit>().front(), QDate::currentDate().addDays(1).toString("ddMMyyyy"));
        QCOMPARE(u.mensagem(), "Data posterior a hoje");
        u.preenche(*tela->membros<TDateEdit>().front(), QDate::currentDate().toString("ddMMyyyy"));
        u.clica("Ok");
        const auto textos = tela->findChildren<QLabel*>();
        QVERIFY(std::ranges::any_of(textos, [](QLabel* l) { return l->text().contains("Concluído: 3 produtos desativados"); }));
    }

    void aliquotasDoIbpt() {
        Usuario u;
        sql("UPDATE PRODUTO SET ALIQ_IBPT_NAC = 9, ALIQ_IBPT_IMP = 8, COD_NCM = IIF(COD_PRO = 1, '10063021', '99999999')");
        const auto aliquotas = [] { return leValor("SELECT SUM(ALIQ_IBPT_NAC) || ' ' || SUM(ALIQ_IBPT_IMP) FROM PRODUTO").texto(); };
        const QString antes = aliquotas();
        gravaArquivo("tabela.csv", "");
        TForm* falha = u.abre("TfrmAtualizaIBPT");
        QString aviso;
        QTRY_VERIFY((aviso += u.mensagem()).contains("IBPT"));
        QCOMPARE(aliquotas(), antes);
        falha->close();
        gravaArquivo("tabela.csv", "10063021;;0;Arroz;4.20;6.39;7.00;0.00;\r\n");
        Tela::abre("TfrmAtualizaIBPT");
        QTRY_COMPARE_WITH_TIMEOUT(aliquotas(), "4.20 6.39", 60'000);
    }

    void posto() {
        Usuario u;
        sql("INSERT INTO POSTO_TANQUES (COD_EMP, COD_TAQ) VALUES (2, 7)");
        TForm& tela = *u.abre("TfrmConfigPostos");
        for (const char* porta : {"COM1", "COM2"}) u.preenche("PORTA", porta), u.clica("Salvar");
        QCOMPARE(leValor("SELECT PORTA FROM POSTO_CONFIG WHERE COD_EMP = 1"), "COM2");
        const auto listas = tela.membros<Detalhe>();
        const auto grava = [&](Detalhe* lista, const QStringList& valores) {
            for (int i = 0; i < valores.size(); ++i)
                if (!valores[i].isEmpty()) u.preenche(*lista->ficha.campos()[size_t(i)], valores[i]);
            tela.acao([&] { lista->gravaItem(); });
        };
        grava(listas[0], {"", "1", "1500"}), grava(listas[0], {"", "2", "900"});
        u.fotografa("TfrmConfigPostos-tanques");
        QCOMPARE(leValor("SELECT MAX(COD_TAQ) FROM POSTO_TANQUES WHERE COD_EMP = 1"), 2);
        grava(listas[1], {"2", "14", "A"});
        QCOMPARE(u.mensagens(), QStringList());
        grava(listas[1], {"2", "14", "B"});
        QCOMPARE(u.mensagens().size(), 1);
        QCOMPARE(leValor("SELECT LIST(COD_TAQ || '/' || CODIGO_BICO || CODIGO_FISICO) FROM POSTO_BICOS").texto(), "2/14A");
    }
};

QTEST_MAIN(TestManutencaoDeProdutos)
#include "test_manutencao_de_produtos.moc"
