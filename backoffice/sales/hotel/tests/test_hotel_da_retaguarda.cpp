#include <QAction>

#include "core/forms/testing/linhas.h"
#include "core/reports/testing/leitor_de_relatorios.h"
#include "platform/base/ini.h"
#include "platform/testing/guarda.h"

namespace {

TDBGrid& grade(TForm* tela, int qual = 0) { return *tela->membros<TDBGrid>().at(qual); }

QString haDias(int dias) { return formataData(QDate::currentDate().addDays(-dias)); }

int conta(int quarto, int status, int entrouHa = 0, int empresa = 1) {
    return sql(
        "INSERT INTO CONTA_CLIENTE (COD_EMP, COD_CAI, CONTA, COD_CLI, STATUS, DATA_ABERTURA, HORA_ABERTURA, DATA_FECHAMENTO, "
        "HORA_FECHAMENTO) VALUES (:E, 1, :Q, 8, :S, :D, '15:00', CURRENT_DATE, '12:30') RETURNING CODIGO",
        {{"E", empresa}, {"Q", quarto}, {"S", status}, {"D", QDate::currentDate().addDays(-entrouHa)}})["CODIGO"]
        .inteiro();
}

void consome(int conta, int produto, Currency quantidade, Currency preco, const QString& quando = "CURRENT_TIMESTAMP", int cancelado = 0) {
    sql("INSERT INTO ITENS_CONTA_CLIENTE (CODIGO, ORDEM, COD_EMP, COD_PRO, COD_VEND, QUANT, VALOR, CANCELADO, PEDIDO_DATA_HORA) "
        "SELECT :C, COUNT(*) + 1, 1, :P, 1, :Q, :V, :X, " +
            quando + " FROM ITENS_CONTA_CLIENTE WHERE CODIGO = :C",
        {{"C", conta}, {"P", produto}, {"Q", quantidade}, {"V", preco}, {"X", cancelado}});
}

// Room 1 was restocked three days ago. Since then: two of product 22 and one of 23, and one of 23 by a guest who has left.
int quartoComConsumo() {
    sql("UPDATE MESAS_ADICIONAIS SET DATA_HORA_ABASTECIMENTO = CURRENT_DATE - 3 WHERE COD = 1");
    consome(conta(1, 1), 23, 1, 4);
    const int aberta = conta(1, 0, 3);
    consome(aberta, 22, 2, 4);
    consome(aberta, 23, 1, 2.50_c);
    consome(aberta, 23, 5, 2.50_c, "CURRENT_TIMESTAMP", 1);
    consome(aberta, 22, 7, 0, "CURRENT_DATE - 3");
    return aberta;
}

// That stay, sold today as sale 900 for 551,55: an advance of 100,00 and 460,00 in cash.
void estadiaVendida() {
    const int vendida = quartoComConsumo();
    consome(vendida, 59, 1, 1.05_c);
    consome(vendida, 60, 3, 180);
    const Linha c{{"C", vendida}};
    sql("UPDATE CONTA_CLIENTE SET STATUS = 4 WHERE CODIGO = :C", c);
    sql("INSERT INTO ADIANTAMENTO_CONTA_CLIENTE (CODIGO, ORDEM, VALOR) VALUES (:C, 1, 100)", c);
    sql("INSERT INTO VENDAS (COD_VEN, COD_EMP, COD_CAI, COD_CLI, COD_USU, COD_VEND, COD_TPV, DATA_VEN, DATA_HORA_VEN, TOTAL_VEN, "
        "COD_CONTA) "
        "VALUES (900, 1, 1, 8, 1, 1, 1, CURRENT_DATE, CURRENT_TIMESTAMP, 551.55, :C)",
        c);
    for (const auto& [tipo, valor] : {std::pair{"DN", 100_c}, {"DN", 460_c}, {"TR", 8.45_c}, {"CH", 0_c}})
        sql("INSERT INTO VENDAS_FORMAS_PAGAMENTO (COD_VENDA, COD_FORMA, VALOR) SELECT 900, MIN(CODIGO), :V FROM FORMAS_PAGAMENTO WHERE "
            "TIPO = :T",
            {{"T", tipo}, {"V", valor}});
}

}  // namespace

class TestHotelDaRetaguarda : public QObject {
    Q_OBJECT

private slots:
    void cadastraFrigobarComItens() {
        Usuario u;
        sql("INSERT INTO FRIGOBAR (COD_EMP, IDFRIGOBAR, DESCRICAO) VALUES (2, 7, 'LUXO')");
        auto* tela = static_cast<TfrmCadNovoNew*>(u.abre("TfrmCadFrigobar"));
        QCOMPARE(emTexto(tela->VisualizaConsulta.linhas(), {"DESCRICAO"}), "FRIGOBAR PADRAO");
        u.digita("1\n");
        u.tecla(Key_F5);
        QVERIFY(!tela->membros<Detalhe>()[0]->editavel());
        u.digita("frigobar padrao\n\n");
        QCOMPARE(u.mensagem(), "Frigobar já está cadastrado. ");
        u.preenche("DESCRICAO", "luxo");
        u.digita("suites\t");
        u.digita("999\n");
        QCOMPARE(u.mensagem(), "Produto não cadastrado");
        u.digita("25\n0,5\n\n");
        QCOMPARE(u.mensagem(), "Quantidade não pode ser igual a zero!");
        u.digita("0,51\n\n21\n3\n\n");
        u.clica("Grava");
        QCOMPARE(u.mensagens(), QStringList{"Favor informar um Produto!"});
        u.fotografa("frigobar");
        const QString itens = "SELECT ORDEM, COD_PRO, QUANTIDADE FROM ITENS_FRIGOBAR WHERE IDFRIGOBAR = 2 ORDER BY 1";
        QCOMPARE(gravado(itens), "1|25|0,51; 2|21|3");
        u.clica("Exclui");
        QCOMPARE(u.mensagem(), "Deseja excluir este registro?");
        QCOMPARE(gravado(itens), "1|25|0,51");

        tela->Consulta.revela();
        tela->VisualizaConsulta.colunaDeBusca = "OBS";
        u.preenche(tela->edtFiltro, "uit");
        QCOMPARE(emTexto(tela->VisualizaConsulta.linhas(), {"IDFRIGOBAR", "DESCRICAO"}), "2|LUXO");
        tela->Manutencao.revela();
        QCOMPARE(tela->modo, TFrmCadastroNovo::A);
        u.preenche("COD_PRO", "21");
        u.responde(Resposta::Nao), u.tecla(Key_F6);
        VERIFICA_TEXTO(u.mensagem(), "O item digitado não foi gravado");
        u.preenche("DESCRICAO", "desistido");
        tela->Consulta.revela();
        QCOMPARE(tela->modo, TFrmCadastroNovo::G);
        u.tecla(Key_F9);
        QCOMPARE(gravado("SELECT DESCRICAO FROM FRIGOBAR ORDER BY COD_EMP"), "FRIGOBAR PADRAO; LUXO");

        u.mensagens();
        u.preenche(tela->edtFiltro, "");
        u.tecla(Key_F9);
        VERIFICA_TEXTO(u.mensagem(), "Frigobar está sendo utilizado!");
        QCOMPARE(gravado("SELECT COUNT(*) FROM FRIGOBAR"), "2");
    }

    void reabastece() {
        Usuario u;
        quartoComConsumo();
        consome(conta(2, 0), 22, 1, 3);
        TForm* tela = u.abre("TfrmReabastecimento");
        const auto saldos = [&] { return emTexto(grade(tela, 1).linhas(), {"QTDE_SAIDA", "QTDE_ATUAL"}); };
        QCOMPARE(saldos(), "2|0; 2|0");
        u.fotografa("reabastecimento");
        u.tecla(Key_Down);
        QCOMPARE(saldos(), "0|2; 0|2");  // never restocked

        u.tecla(Key_Up);
        u.clica("Reabastecer");
        QCOMPARE(u.mensagens(), QStringList{"Frigobar do(s) quarto(s) reabastecido. "});
        QCOMPARE(saldos(), "0|2; 0|2");
        u.responde(Resposta::Nao);
        u.clica("Reabastecer");
        QCOMPARE(u.mensagens(),
            (QStringList{"Quarto 000001 já foi abastecido hoje. \nDeseja abastecer novamente?", "Nenhum quarto selecionado!"}));

        TCodigo& quarto = *tela->membros<TCodigo>()[0];
        u.preenche(quarto, "7891234000019");
        QCOMPARE(u.mensagem(), "Quarto não existente");
        u.preenche(quarto, "2");
        u.tecla(Key_Return);
        QCOMPARE(emTexto(grade(tela).linhas(), {"DESCRICAO"}), "000002");
        sql("ALTER TABLE MESAS_ADICIONAIS ADD CHECK (COD <> 2 OR DATA_HORA_ABASTECIMENTO IS NULL)");
        u.clica("Reabastecer");
        VERIFICA_TEXTO(u.mensagem(), "Erro ao reabastecer o quarto 000002");
        QCOMPARE(u.mensagens(), QStringList());

        u.preenche(quarto, "0");
        u.tecla(Key_Return);
        grade(tela).actions()[0]->trigger();
        u.clica("Reabastecer");
        QCOMPARE(gravado("SELECT COD FROM MESAS_ADICIONAIS WHERE DATA_HORA_ABASTECIMENTO >= CURRENT_DATE ORDER BY 1"), "1; 3");
    }

    void relatorioDoFrigobarContaSoOHospedeAtual() {
        LeitorDeRelatorios u;
        quartoComConsumo();
        conta(2, 4);
        conta(3, 0, 0, 2);
        const int mudou = conta(4, 0);  // from room 2 to room 4, which has the same minibar
        consome(mudou, 22, 0.5_c, 4);
        sql("UPDATE CONTA_CLIENTE SET CONTA_ORIGEM = 2 WHERE CODIGO = :C", {{"C", mudou}});
        sql("UPDATE ITENS_CONTA_CLIENTE SET CONTA_ORIGEM = 2 WHERE CODIGO = :C", {{"C", mudou}});
        sql("UPDATE MESAS_ADICIONAIS SET IDFRIGOBAR = 1, DATA_HORA_ABASTECIMENTO = CURRENT_DATE - 3 WHERE COD IN (2, 4)");
        u.pede("TFrmRelFrigobar");
        QString papel = u.le();
        guarda(u.impressos, "tables/relatorio-do-frigobar");
        QVERIFY2(papel.contains(QRegularExpression(
                     "000001 - .* 2,00 2,000 0,000 .* 2,00 1,000 1,000 000002 - .* 2,00 0,500 1,500 .*000004.* 2,00 0,000 2,000")),
            qPrintable(papel));
        QVERIFY(!papel.contains("000003"));
        u.escolhe("Apenas produtos consumidos");
        QVERIFY(!u.le().contains("0,000 2,000"));
        u.na("Consulta de Quartos", [&] { u.fotografa("consulta-de-quartos"), u.digita("\n"), u.tecla(Key_Down), u.tecla(Key_Return); });
        u.tela->membros<TCodigo>()[0]->focaliza();
        u.tecla(Key_F2);
        u.fotografa("relatorio-do-frigobar");
        papel = u.le();
        QVERIFY2(papel.contains("000002") && !papel.contains("000001"), qPrintable(papel));
    }

    void relatorioDeEstadia() {
        LeitorDeRelatorios u;
        estadiaVendida();
        const int deUmDia = conta(2, 1);
        consome(deUmDia, 30, 0.125_c, 1);  // charged as 0,12
        sql("UPDATE VENDAS SET COD_CONTA = :C WHERE COD_VEN = 6", {{"C", deUmDia}});
        sql("UPDATE CONTA_CLIENTE SET COD_CLI = 2 WHERE CODIGO = :C", {{"C", deUmDia}});
        const auto totais = [&] {
            QStringList achados;
            for (const auto& achado : QRegularExpression(R"(12:30 (\d+ \S+))").globalMatch(u.le())) achados << achado.captured(1);
            return achados.join("; ");
        };

        u.pede("TFrmRelEstadia", 3);
        QCOMPARE(totais(), "3 551,55; 1 0,12");
        VERIFICA_TEXTO(guarda(u.impressos, "tables/relatorio-de-estadia"), haDias(3) + " 15:00 " + haDias(0) + " 12:30");
        u.escolhe("Todos os Quartos");
        QCOMPARE(totais(), "3 551,55");
        u.fotografa("relatorio-de-estadia");
        u.escolhe("Todos os Quartos");
        u.escolhe("Todos os Clientes");
        u.digita("2\n");
        QCOMPARE(totais(), "1 0,12");
        u.pede("TFrmRelEstadia", 2);
        QCOMPARE(totais(), "3 551,55; 1 0,12");
        u.escolhe("Todos os Clientes");
        u.digita("2\n");

        sql("UPDATE CONTA_CLIENTE SET COD_EMP = 2 WHERE CODIGO = :C", {{"C", deUmDia}});
        QCOMPARE(totais(), "");
        u.escolhe("Todas as Empresas");
        QCOMPARE(totais(), "1 0,12");
    }

    void relatorioDeConferencia() {
        LeitorDeRelatorios u;
        estadiaVendida();
        sql("UPDATE FORMAS_PAGAMENTO SET DESCRICAO = 'VOLTA' WHERE TIPO = 'TR'");
        u.pede("TFrmRelConferencia", 0);
        QString papel = u.le();
        VERIFICA_TEXTO(papel, "A VISTA 551,55 000001");
        VERIFICA_TEXTO(papel, "Subtotal : R$ 551,55 TOTALIZAÇÃO POR FORMAS DE PAGAMENTO DINHEIRO: 560,00 VOLTA: -8,45");
        QVERIFY(!papel.contains("adiantamento", Qt::CaseInsensitive) && !papel.contains("CHEQUE"));

        u.escolhe("Mostrar Adiantamento");
        u.pede("TFrmRelConferencia", 0);
        QCOMPARE(LeIni(iniDaEstacao, "PosicaoCombobox", "FrmRelConferencia.chkAdiantamento"), "-1");
        papel = u.le();
        guarda(u.impressos, "tables/relatorio-de-conferencia");
        VERIFICA_TEXTO(papel, "* Adiantamento no valor de R$ 100,00 em DINHEIRO");
        VERIFICA_TEXTO(papel, "TOTALIZAÇÃO POR ADIANTAMENTO DINHEIRO 100,00");
        u.escolhe("02 - RESTAURANTE");
        u.fotografa("relatorio-de-conferencia");
        QVERIFY(!u.le().contains(QRegularExpression("551,55|560,00|100,00")));
    }

    void locaisPadraoSaoCriadosUmaVez() {
        Usuario u;
        sessao().entraNaEmpresa(2);
        const QString ligados =
            "SELECT L.DESCRICAO, L.COD, I.COD_PRO FROM REST_LOCAIS_IMP L JOIN PRODUTO_REST_IMP I "
            "ON I.COD_EMP = L.COD_EMP AND I.COD_LOCAL = L.COD WHERE L.COD_EMP = 2 ORDER BY 2, 3";
        const QString semeados = "COPA|3|58; COZINHA|4|55; COZINHA|4|56; COZINHA|4|57";
        u.abre("TfrmRestLocaisImpressao")->reject();
        QCOMPARE(gravado(ligados), semeados);
        sql("UPDATE PRODUTO SET ALERTA_COPA = 'S' WHERE COD_PRO = 21");
        u.abre("TfrmRestLocaisImpressao")->reject();
        QCOMPARE(gravado(ligados), semeados);
        QCOMPARE(u.mensagens(), QStringList());
    }

    void cadastraLocais() {
        Usuario u;
        TForm* tela = u.abre("TfrmRestLocaisImpressao");
        const auto locais = [&] { return emTexto(grade(tela).linhas(), {"COD", "DESCRICAO", "UTILIZA_MONITOR", "IMPRESSORA"}); };
        u.tecla(Key_F9);
        VERIFICA_TEXTO(u.mensagem(), "Este Local está sendo utilizado por algum produto!");
        u.tecla(Key_F5);
        u.digita("copa\n");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagem(), "Local já está cadastrado.");
        u.preenche("DESCRICAO", "bar");
        u.digita("N");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagem(), "Selecione uma impressora!");
        const QString impressora = "Termica do bar da piscina (segunda bobina)";
        (*tela)["IMPRESSORA"] = impressora;
        u.tecla(Key_F6);
        QCOMPARE(locais(), "1|COPA|SIM|; 2|COZINHA|SIM|; 3|BAR|NAO|" + impressora);
        u.fotografa("locais-de-impressao");

        u.preenche("DESCRICAO", "desistido");
        u.tecla(Key_F7);
        QCOMPARE((*tela)["DESCRICAO"].texto(), "BAR");
        (*tela)["UTILIZA_MONITOR"].focaliza();
        u.tecla(Key_Up);
        u.responde(Resposta::Nao);
        u.tecla(Key_Escape);
        QCOMPARE(u.mensagem(), "Registro está sendo editado e será cancelado.");
        u.tecla(Key_F6);
        QCOMPARE(locais(), "1|COPA|SIM|; 2|COZINHA|SIM|; 3|BAR|SIM|");
        u.tecla(Key_F9);
        QCOMPARE(locais(), "1|COPA|SIM|; 2|COZINHA|SIM|");
        QCOMPARE((*tela)["DESCRICAO"].texto(), "COPA");
    }
};

QTEST_MAIN(TestHotelDaRetaguarda)
#include "test_hotel_da_retaguarda.moc"
