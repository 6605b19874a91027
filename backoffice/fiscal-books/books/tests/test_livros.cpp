#include "core/forms/testing/usuario.h"

namespace {

QString linhasDe(const QString& consulta) {
    QStringList linhas;
    for (const Linha& linha : leTabela(consulta)) {
        QStringList valores;
        for (const QByteArray& nome : linha.nomes())
            valores << (linha[nome].nulo() ? "-" : nome.startsWith("V_") ? linha[nome].moeda().formata() : linha[nome].texto().trimmed());
        linhas << valores.join(' ');
    }
    return linhas.join('|');
}

QString saidasGeradas() {
    return linhasDe(
        "SELECT R.NUMERO_NOTA, R.NUMERO_NOTA_FINAL, R.VALOR_TOTAL V_1, I.CFOP, I.VALOR_TOTAL V_2, I.BASE_CALCULO V_3, I.VALOR_ICMS V_4, "
        "I.ISENTA_NAO_TRIBUTADA V_5, I.OUTRAS V_6 FROM REGISTRO_LIVRO_SAIDAS R LEFT JOIN ITENS_REGISTRO_LIVRO_SAIDAS I ON I.CODIGO = "
        "R.CODIGO "
        "ORDER BY R.DATA, I.ORDEM");
}

QString cnpjDe(const QString& consulta) { return leValor(consulta).texto().remove(QRegularExpression("\\D")); }

void gera(Usuario& u, const QString& tela) {
    u.abre(tela);
    u.digita(QDate::currentDate().addDays(-60).toString("ddMMyyyy") + '\n');
    for (int vez = 0; vez < 2; ++vez) u.clica("Gerar");
    QCOMPARE(u.mensagens().filter("concluído", Qt::CaseInsensitive).size(), 2);
}

}  // namespace

class TesteDosLivros : public QObject {
    Q_OBJECT

private slots:
    void freteDigitadoNoLivroDeEntradas() {
        Usuario u;
        u.abre("TFrmRegEntradas");
        u.digita("\n123456789\n8\nu\n2\n11222333000262\n");
        QCOMPARE(u.mensagem(), "Fornecedor não Cadastrado");
        u.digita(cnpjDe("SELECT CNPJ_FOR FROM FORNECEDOR WHERE COD_FOR = 2") + "\n\n\n1.250,40\n\n\nF");
        u.tecla(Key_F6);
        u.digita("5102\n");
        QCOMPARE(u.mensagem(), "CFOP nao é Válido para Entradas");
        u.digita("2102\n1000\n900\n12\n108\n60\n40\n300\n21\n\n");
        u.digita("1102\n-250,40\n");
        QCOMPARE(u.mensagem(), "O valor não pode ser negativo");
        u.digita("250,40\n");
        u.fotografa("livro-de-entradas");
        u.tecla(Key_G, Qt::AltModifier);
        QCOMPARE(u.mensagens(), QStringList());
        const QString cabecalho =
            "SELECT NUMERO_NOTA, CODIFICACAO_FISCAL, SERIE_NOTA, SUB_SERIE, COD_FOR, UF, VALOR_TOTAL V_1, EMITENTE, CIF_FOB "
            "FROM REGISTRO_LIVRO_ENTRADAS";
        QCOMPARE(linhasDe(cabecalho), "123456789 08 U 2 2 PR 1.250,40 T 2");
        QCOMPARE(linhasDe("SELECT ORDEM, CFOP, VALOR_TOTAL V_1, BASE_CALCULO V_2, ALIQUOTA V_3, VALOR_ICMS V_4, ISENTA_NAO_TRIBUTADA V_5, "
                          "OUTRAS V_6, BASE_CALCULO_RETIDO V_7, ICMS_RETIDO V_8 FROM ITENS_REGISTRO_LIVRO_ENTRADAS ORDER BY 1"),
            "1 2102 1.000,00 900,00 12,00 108,00 60,00 40,00 300,00 21,00|2 1102 250,40 0,00 0,00 0,00 0,00 0,00 0,00 0,00");
        u.tecla(Key_Escape);

        // A customer's return has no supplier: it is found all the same, and can be altered.
        sql("UPDATE REGISTRO_LIVRO_ENTRADAS SET COD_FOR = NULL, CNPJ = '52998224725'");
        u.abre("TFrmConsRegEntradas");
        u.digita("\n\n");
        u.fotografa("consulta-do-livro");
        u.clica("Localizar");
        u.tecla(Key_F8);
        u.digita("\n77\n\n\n\n\n");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), QStringList());
        QCOMPARE(linhasDe(cabecalho), "77 08 U 2 - PR 1.250,40 T 2");
        u.tecla(Key_F8);
        u.digita("\n\n\n\n\n" + cnpjDe("SELECT CNPJ_CLI FROM CLIENTE WHERE COD_CLI = 2") + "\n");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), QStringList());
        QCOMPARE(linhasDe(cabecalho), "77 08 U 2 - ES 1.250,40 T 2");
    }

    void saidaSoFechaQuandoAsLinhasSomamOTotal() {
        Usuario u;
        const QPointer<TForm> tela = u.abre("TFrmRegSaidas");
        u.digita("\n501\n\n1\n1\n" + cnpjDe("SELECT CNPJ_CLI FROM CLIENTE WHERE COD_CLI = 2") + "\n\n\n100\n");
        u.tecla(Key_F6);
        u.digita("5102\n60\n");
        u.tecla(Key_G, Qt::AltModifier);
        u.fotografa("livro-de-saidas");
        u.tecla(Key_F5);
        u.tecla(Key_Escape);
        QCOMPARE(u.mensagens(), QStringList({"Verifique os Valores Digitados", "Verifique os valores digitados"}));
        QCOMPARE(linhasDe("SELECT NUMERO_NOTA_FINAL, CODIFICACAO_FISCAL, INSCRICAO, UF, EMITENTE FROM REGISTRO_LIVRO_SAIDAS"),
            "501 01 ISENTO ES P");
        u.preenche("CFOP", "5405");
        u.digita("40\n");
        u.tecla(Key_G, Qt::AltModifier);
        u.tecla(Key_Escape);
        QVERIFY(!tela || !tela->isVisible());

        sql("DELETE FROM ITENS_REGISTRO_LIVRO_SAIDAS WHERE ORDEM = 2");
        sessao().iCodUsu = 2;
        u.abre("TFrmRegSaidas", sql("SELECT CODIGO FROM REGISTRO_LIVRO_SAIDAS"));
        u.tecla(Key_Escape);
        QCOMPARE(u.mensagens(), QStringList());
    }

    void oMesmoICMSNaoContaDuasVezesNemErrado_data() {
        QTest::addColumn<QString>("tela");
        QTest::addColumn<QString>("tabela");
        QTest::addColumn<QString>("cabecalho");
        QTest::addColumn<QString>("cfop");
        QTest::newRow("entradas") << "TFrmRegEntradas"
                                  << "REGISTRO_LIVRO_ENTRADAS"
                                  << "\n1234\n1\n1\n\n"
                                  << "1102";
        QTest::newRow("saídas") << "TFrmRegSaidas"
                                << "REGISTRO_LIVRO_SAIDAS"
                                << "\n1234\n\n1\n1\n"
                                << "5102";
    }
    void oMesmoICMSNaoContaDuasVezesNemErrado() {
        QFETCH(QString, tela);
        QFETCH(QString, tabela);
        QFETCH(QString, cabecalho);
        QFETCH(QString, cfop);
        Usuario u;
        const auto grava = [&](Qt::Key tecla, Resposta resposta = Resposta::Sim) {
            if (resposta == Resposta::Nao) u.responde(resposta);
            u.tecla(tecla, tecla == Key_G ? Qt::AltModifier : Qt::NoModifier);
            return u.mensagem();
        };
        const auto linhas = [&] { return linhasDe("SELECT BASE_CALCULO V_1, ALIQUOTA V_2, VALOR_ICMS V_3 FROM ITENS_" + tabela); };
        const QString nota = cabecalho + cnpjDe("SELECT CNPJ_FOR FROM FORNECEDOR WHERE COD_FOR = 2") + "\n\n\n500\n";
        const QString outroICMS = "ICMS de R$ 18,00, mas 0,00 % de R$ 500,00 são R$ 0,00. Confirma?";
        const QString repetida =
            "A nota 1234 já está no livro, no registro 1, de " + QDate::currentDate().toString("dd/MM/yyyy") + ". Gravar outra vez?";

        TForm& livro = *u.abre(tela);
        u.digita(nota);
        QCOMPARE(grava(Key_F6), "");
        u.digita(cfop + "\n500\n500\n\n18\n");
        QCOMPARE(grava(Key_G, Resposta::Nao), outroICMS);
        QCOMPARE(linhas(), "");
        QCOMPARE(grava(Key_G), outroICMS);
        QCOMPARE(linhas(), "500,00 0,00 18,00");
        Detalhe& itens = *livro.membros<Detalhe>()[0];
        itens.editaItem();
        QCOMPARE(grava(Key_G), "");
        itens.editaItem();
        u.digita("\n\n\n18\n90,99\n");
        QCOMPARE(grava(Key_G), "");
        QCOMPARE(linhas(), "500,00 18,00 90,99");

        u.tecla(Key_F5);
        u.digita(nota);
        QCOMPARE(grava(Key_F6, Resposta::Nao), repetida);
        u.preenche("CODIFICACAO_FISCAL", "55");
        QCOMPARE(grava(Key_F6), "");
        u.tecla(Key_F8);
        QCOMPARE(grava(Key_F6), "");
        u.tecla(Key_F8);
        u.preenche("CODIFICACAO_FISCAL", "1");
        QCOMPARE(grava(Key_F6, Resposta::Nao), repetida);
        sql("UPDATE " + tabela + " SET CODIGO_EMPRESA = 2 WHERE CODIGO = 1");
        QCOMPARE(grava(Key_F6), "");
    }

    void mapaDigitadoVaiAoLivro() {
        Usuario u;
        sql("UPDATE GRUPO_ICMS SET ECF = IIF(COD_GRP = 24, 'N', 'S')");
        sql("UPDATE CAIXA SET TRUNCAR_CAI = 'S'");
        sql("SELECT * FROM SP_INSERT_MAPA_RESUMO(1, CURRENT_DATE - 2, 1, 40, 0, 500.25, 6, 0, 3, 1, CURRENT_DATE, '18:00')");
        u.abre("TFrmMapaResumo");
        u.na("Mapa Resumo", [&] {
            u.digita("9\n");
            QCOMPARE(u.mensagem(), "Caixa não cadastrado");
            u.digita("1\n\n55\n\n\n\n\n550,00\n\n183000\n\n");
            u.preenche("GT_FINAL", "552,60");
            u.clica("Gravar");
            u.digita("24\n");
            QCOMPARE(u.mensagem(), "Grupo não usado em ECF");
            u.digita("23\n33,35\n\n1\n19\n\n");
            u.fotografa("mapa-resumo");
            u.tecla(Key_Escape);
        });
        u.clica("Incluir");
        QCOMPARE(u.mensagens(), QStringList());
        QCOMPARE(linhasDe("SELECT COO_INICIAL, COO_FINAL, CONT_REDUCAO, CONTADOR_REINICIO_OPERACAO, GT_INICIAL V_1, VENDA_BRUTA V_2 "
                          "FROM MAPA_RESUMO WHERE DATA = CURRENT_DATE"),
            "41 55 7 3 500,25 52,35");

        gera(u, "TFrmGerarRegSaidasMapaResumo");
        QCOMPARE(saidasGeradas(), "41 55 52,35 5405 19,00 0,00 0,00 0,00 19,00|41 55 52,35 5102 33,35 33,35 5,66 0,00 0,00");
    }

    void serieDSemCanceladasEComODescontoRepartido() {
        Usuario u;
        for (const auto& [numero, total, desconto, cancelada] : {std::tuple(7, 48.90_c, 3, 0), std::tuple(8, 51.90_c, 0, 1)}) {
            const Valor venda = sql(
                "INSERT INTO VENDAS (COD_EMP, COD_CAI, COD_CLI, COD_TPV, COD_USU, COD_VEND, DATA_VEN, DATA_HORA_VEN, CODIFICACAO_FISCAL, "
                "SERIE_NOTA_FISCAL, NUMERO_NOTA_FISCAL, TOTAL_VEN, DESCONTO_VEN, CANCELADA_VEN) VALUES (1, 1, 1, 1, 1, 1, CURRENT_DATE, "
                "CURRENT_DATE, '02', 'D', :N, :T, :D, :C) RETURNING COD_VEN",
                {{"N", numero}, {"T", total}, {"D", desconto}, {"C", cancelada}})["COD_VEN"];
            sql("INSERT INTO ITENS_VENDA (COD_VEN, ORDEM, COD_EMP, COD_PRO, QUANT, VALOR, CANCELADO, VENDA_CANCELADA) "
                "SELECT :V, COD_PRO, 1, COD_PRO, IIF(COD_PRO = 27, 1, 2), VALOR_PRO, IIF(COD_PRO = 1, 1, 0), :C FROM PRODUTO "
                "WHERE COD_PRO IN (1, 12, 21, 27)",
                {{"V", venda}, {"C", cancelada}});
        }
        gera(u, "TFrmGerarRegSaidas");
        QCOMPARE(saidasGeradas(),
            "7 8 48,90 5102 18,84 18,84 3,20 0,00 0,00|7 8 48,90 5102 12,16 0,00 0,00 12,16 0,00|7 8 48,90 5405 17,90 0,00 0,00 0,00 "
            "17,90");
    }
};

QTEST_MAIN(TesteDosLivros)
#include "test_livros.moc"
