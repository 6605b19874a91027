/*
 * Drives the customer, supplier, carrier and agreement screens as a user would, through keys,
 * clicks and messages, and compares the outcome with the grid, the fields or the stored rows. Each
 * test starts with its own Usuario, then bends the sample rows with SQL to reach the case it
 * wants. Searches go through one helper that returns the listed codes as a text, so a single
 * comparison covers both which rows came and in what order. Expected codes and names rest on the
 * sample data, so a change there moves the results here.
 */
#include <QToolTip>

#include "core/forms/testing/usuario.h"
#include "platform/base/ini.h"

namespace {

// Takes the codes in grid order, so "3 9" and "9 3" are different results. The query itself says
// which column holds its code, which lets the same helper serve customers and suppliers.
QString codigos(const TFrmConsNovo& consulta) {
    QStringList lista;
    for (const Linha& linha : consulta.DBGrid.linhas()) lista << linha[consulta.consulta.colunaDoCodigo()].texto();
    return lista.join(' ');
}

// The cast is to a reference, so a window of another type throws here instead of giving a null
// that fails later.
TFrmConsNovo& abreConsulta(Usuario& u, const char* nome) { return dynamic_cast<TFrmConsNovo&>(*u.abre(nome)); }

// Sets the mode and empties both search fields in one acao, so that nothing typed for the previous
// case narrows this one. The text is then typed with the keyboard rather than assigned, and OK
// runs the search.
QString busca(Usuario& u, TFrmConsNovo& consulta, const QString& modo, const QString& texto) {
    consulta.ComboCons.focaliza();
    consulta.acao([&] { consulta.ComboCons = modo, consulta.EdtCons = "", consulta.EdtCod = Valor(); });
    u.digita(texto);
    u.clica("OK");
    return codigos(consulta);
}

// A small form that exists just for these tests: one customer field with a condition on the chosen
// row. A non-empty text from aceita is the reason for refusal and appears as the message; an empty
// one accepts the customer.
struct Cheque : TFrmDialogo {
    TCodigo cliente{this, "Cliente", "COD_CLI", "TFrmConsCli"};
    Cheque() {
        cliente.aceita([](const Linha& c) { return c["BLOQUEADO_CLI"].sim() ? "Cliente Bloqueado" : ""; });
    }
};
Tela tela = Tela::de<Cheque>();

}  // namespace

class TestPessoas : public QObject {
    Q_OBJECT

private slots:
    void modosDaConsultaDeClientes() {
        Usuario u;
        // Customer 12 must be missing from the full list of the first case and be the one row
        // found under the filter for inactive customers at the end.
        sql("UPDATE CLIENTE SET ATIVO_CLI = 'N' WHERE COD_CLI = 12");
        // Gives one customer an empty document, so the last case can show that an empty CNPJ/CPF
        // search lists nobody rather than this row.
        sql("UPDATE CLIENTE SET CNPJ_CLI = '' WHERE COD_CLI = 1");
        auto& c = abreConsulta(u, "TFrmConsCli");
        QCOMPARE(c.ComboCons.currentText(), "NOME");
        // Each row is mode, typed text and expected codes. An empty text lists every active
        // customer by code but nothing by agreement or document. A document is found with or
        // without its mask and with a trailing space, while ten digits of a CPF find nothing: it
        // is not a search by prefix.
        const QString casos[][3] = {{"CÓDIGO", "", "1 2 3 4 5 6 7 8 9 10 11"}, {"CÓDIGO", "7", "7"}, {"NOME", "jo", "3 9"},
            {"CONVÊNIO", "2", "7"}, {"CONVÊNIO", "", ""}, {"CLASSIFICAÇÃO", "2", "11 6 10 5"}, {"BLOQUEADOS", "", "4"},
            {"PALAVRA CHAVE", "carlos", "8 3"}, {"CIDADE", "curi", "6"}, {"CNPJ/CPF", "52998224725", "2"},
            {"CNPJ/CPF", "66.777.888/0001-81 ", "5"}, {"CNPJ/CPF", "5299822472", ""}, {"CNPJ/CPF", "", ""}};
        // The mode is put before both sides so that a failed comparison tells which case it was.
        for (const auto& [modo, texto, esperados] : casos) QCOMPARE(modo + ": " + busca(u, c, modo, texto), modo + ": " + esperados);
        QCOMPARE(u.mensagens(), QStringList());

        // This mode takes no text, so neither of the two search fields may stay on the screen.
        busca(u, c, "BLOQUEADOS", "");
        QVERIFY(!c.EdtCons.visivel() && !c.EdtCod.visivel());
        const auto filtros = c.membros<TFiltro>();
        *filtros[1] = "Cheque";
        // An empty name search lists all that the filters let through, which makes the effect of
        // the filters visible by itself.
        QCOMPARE(busca(u, c, "NOME", ""), "9");
        *filtros[0] = "Destivados";
        *filtros[1] = "Todos";
        QCOMPARE(busca(u, c, "NOME", ""), "12");
        // An agreement that does not exist is answered with a message, unlike the fruitless
        // searches above, which leave an empty grid in silence.
        busca(u, c, "CONVÊNIO", "99");
        QCOMPARE(u.mensagem(), QString("Convênio não Cadastrado"));
    }

    void situacaoVemDeTodasAsEmpresas() {
        Usuario u;
        // Company 1 gets a limit of 10 days and the others 999. The debt is moved to company 2
        // below, so the result tells whose limit is applied.
        sql("UPDATE PARAMETROS SET DIAS_NEGATIVACAO = IIF(COD_EMP = 1, 10, 999)");
        // Open titles become 5 days late and paid ones 90. If paid titles counted, 90 days would
        // pass the limit of 10 and the first check would give NEGATIVADO.
        sql("UPDATE CONTAS_RECEBER SET VENCTO_CTR = CURRENT_DATE - IIF(DTPAGTO_CTR IS NULL, 5, 90), COD_EMP = 2 WHERE COD_CLI = 3");
        sql("UPDATE CLIENTE SET COD_DEPENDENTE = 2 WHERE COD_CLI IN (4, 7)");
        auto& c = abreConsulta(u, "TFrmConsCli");
        // Searches a single customer and reads the third column of the current row. The search
        // leaves that row current, which the colour checks below depend on.
        const auto situacao = [&](const char* cliente) {
            busca(u, c, "CÓDIGO", cliente);
            return c.DBGrid.textoDaCelula(c.DBGrid.atual(), c.DBGrid.colunas()[2]);
        };
        QCOMPARE(situacao("3"), "ATRASADO");
        // The 5 days of delay are now beyond the limit of company 1, though the title belongs to
        // company 2, whose limit is still 999.
        sql("UPDATE PARAMETROS SET DIAS_NEGATIVACAO = 2 WHERE COD_EMP = 1");
        QCOMPARE(situacao("3"), "NEGATIVADO");
        // Goods returned for the full value leave nothing owed, so the customer is OK although the
        // due date has passed and no payment was made.
        sql("UPDATE CONTAS_RECEBER SET DEVOLUCAO_CTR = VALOR_CTR WHERE COD_CLI = 3");
        QCOMPARE(situacao("3"), "OK");
        QCOMPARE(situacao("4"), "OK");
        QCOMPARE(c.DBGrid.corDoTexto(c.DBGrid.atual()), vermelho);
        QCOMPARE(c.DBGrid.corDoFundo(c.DBGrid.atual()), paleta::rosa);
        busca(u, c, "PALAVRA CHAVE", "a");
        u.fotografa("consulta-de-cliente");
    }

    void clienteRecusadoDeixaAConsultaAberta() {
        Usuario u;
        // The query takes its starting mode from this stored position. Codes are typed below, and
        // a search by name would not find them.
        GravaIni(iniDaEstacao, "PosicaoCombobox", "FrmConsCli.ComboCons", "0");
        auto* f = u.abre<Cheque>();
        // The steps are handed over before the F2 that opens the query. The second search, inside
        // the same block, can work only if the refusal of customer 4 left the window open.
        u.na("Consulta de Cliente", [&] {
            u.digita("4\n\n");
            QCOMPARE(u.mensagem(), "Cliente Bloqueado");
            u.tecla(Key_F2);
            u.digita("7\n\n");
        });
        u.tecla(Key_F2);
        QCOMPARE(f->cliente.nome(), "ANA PAULA FERREIRA");
        // The field keeps the whole chosen row, so a column of the customer's agreement can be
        // read from it too.
        QCOMPARE(f->cliente["NOME_CON"].texto(), "METALURGICA CAMBURI");
    }

    void fornecedorNovo() {
        Usuario u;
        // The state of the session's company is what a new supplier starts with; nobody types MG
        // below.
        sessao().sUFEmpresa = "MG";
        TForm& f = *u.abre("TFrmCadFor");
        QVERIFY(f["RAZAO_FOR"].temFoco());
        u.tecla(Key_F6);
        QCOMPARE(u.mensagem(), QString("Digite Razão Social do Fornecedor"));
        u.digita("moinho azul\n\n");
        u.preenche("NUM_FOR", " 12 ");
        u.preenche("EMAIL_FOR", " Vendas@Example.com");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), QStringList());
        const Linha gravado = sql("SELECT * FROM FORNECEDOR WHERE COD_FOR = 4");
        // Blanks are not all stored alike: the CNPJ keeps its bare mask, the telephone is an empty
        // text, and the address and city code are null. Typed text is trimmed, the name goes to
        // capitals and the e-mail to small letters.
        const Linha esperado{{"RAZAO_FOR", "MOINHO AZUL"}, {"FJ_FOR", "J"}, {"EST_FOR", "MG"}, {"CNPJ_FOR", "  .   .   /    -  "},
            {"NUM_FOR", "12"}, {"EMAIL_FOR", "vendas@example.com"}, {"TEL_FOR", ""}, {"END_FOR", {}}, {"CODIGO_IBGE", {}}};
        for (const QByteArray& coluna : esperado.nomes()) QCOMPARE(gravado[coluna], esperado[coluna]);
        QCOMPARE(gravado["CEP_FOR"].texto().trimmed(), "-");
    }

    // Changing the document of somebody who already has invoices needs a yes from the user, in
    // both registers.
    void outraFirmaPedeOutroCadastro() {
        Usuario u;
        const std::tuple<QString, QString, QByteArray, int, QByteArray> casos[] = {
            {"TFrmCadCli", "CLIENTE", "COD_CLI", 10, "CNPJ_CLI"}, {"TFrmCadFor", "FORNECEDOR", "COD_FOR", 1, "CNPJ_FOR"}};
        for (const auto& [tela, tabela, chave, codigo, documento] : casos) {
            // Reads the stored row each time, not the form, which already shows the new number.
            const auto guardado = [&] {
                return sql("SELECT * FROM " + tabela + " WHERE " + chave + " = " + QString::number(codigo))[documento].texto();
            };
            const QString antes = guardado();
            u.abre(tela, {{chave, codigo}});
            u.tecla(Key_F8);
            u.tecla(Key_Return);  // into the trade name, which takes the name
            u.preenche(documento, "11444777000161");
            // No comes first. The comparison at the head of the second pass then proves that No
            // stored nothing, and the one after the loop that Yes did.
            for (const Resposta resposta : {Resposta::Nao, Resposta::Sim}) {
                QCOMPARE(guardado(), antes);
                u.responde(resposta);
                u.tecla(Key_F6);
                const QString aviso = u.mensagem();
                QVERIFY2(aviso.startsWith("Há notas fiscais de " + antes), qPrintable(aviso));
            }
            QCOMPARE(guardado(), "11.444.777/0001-61");
        }
    }

    void documentoSegueOTipoDePessoa() {
        Usuario u;
        TForm& f = *u.abre("TFrmCadFor");
        u.digita("sitio\n31222333000100\n");
        QCOMPARE(u.mensagem(), QString("CNPJ Inválido"));
        QVERIFY(f["CNPJ_FOR"].temFoco());
        u.preenche("CNPJ_FOR", "31222333000199");
        f["FJ_FOR"].focaliza();
        u.digita("F");
        // A number of one kind cannot serve the other, so changing the type empties the document.
        QVERIFY(f["CNPJ_FOR"].vazio());
        u.preenche("CNPJ_FOR", "52998224700");
        QCOMPARE(u.mensagem(), QString("CPF Inválido"));
        u.preenche("CNPJ_FOR", "52998224725");
        u.tecla(Key_F6);

        auto& cadastro = dynamic_cast<TFrmCadastroNovo&>(f);
        // A stored type that is neither F nor J must still be shown as J, with the CNPJ mask.
        sql("UPDATE FORNECEDOR SET FJ_FOR = 'X' WHERE COD_FOR = 1");
        cadastro.acao([&] { cadastro.mostraRegistro({{"COD_FOR", 1}}); });
        QCOMPARE(f["FJ_FOR"].texto() + f["CNPJ_FOR"].texto(), "J31.222.333/0001-99");
        u.na("Consulta de Fornecedor", [&] {
            // Supplier 4 is the one recorded a few lines above with this CPF. Bringing it into a
            // form that shows a CNPJ proves that type and mask follow the record.
            QCOMPARE(busca(u, dynamic_cast<TFrmConsNovo&>(*u.janela()), "CNPJ/CPF", "52998224725"), "4");
            u.clica("Localizar");
        });
        u.tecla(Key_F2);
        QCOMPARE(f["FJ_FOR"].texto() + f["CNPJ_FOR"].texto(), "F529.982.247-25");
    }

    void municipioPreencheCidadeEstadoECodigo() {
        Usuario u;
        TForm& f = *u.abre("TFrmCadFor");
        f["CID_FOR"].focaliza();
        u.na("Consulta de Municipios", [&] { u.digita("vila bela da sant\n\n"); });
        u.tecla(Key_F2);
        // The field takes 30 characters and the chosen name is longer, so it arrives cut.
        QCOMPARE(f["CID_FOR"].texto().size(), 30);
        QCOMPARE(f["EST_FOR"].texto() + f["CODIGO_IBGE"].texto(), "MT5105507");
        // The choice has filled city, state and code, so the focus goes on to the first field
        // still to be typed.
        QVERIFY(f["CEP_FOR"].temFoco());
    }

    void telefoneDoConvenioAbreLugarParaONonoDigito() {
        Usuario u;
        TForm& f = *u.abre("TFrmCadConvenio");
        for (const auto& [digitado, guardado] : {std::pair{"1933445566", "(19)3344-5566"}, {"19998887766", "(19)99888-7766"}}) {
            u.preenche("TEL_CON", digitado);
            QCOMPARE(f["TEL_CON"].texto(), guardado);
        }
        f["FAX_CON"].focaliza();
        u.digita("19998887766");
        // The eleventh digit must pass without a warning, so the one checked below can only come
        // from the twelfth.
        QCOMPARE(QToolTip::text(), "");
        u.digita("5");
        QVERIFY2(QToolTip::text().startsWith("Não cabe"), "its last digits would be lost without a sign");
    }

    void transportadora() {
        Usuario u;
        u.abre("TFrmCadTransp");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagem(), "Digite o Nome da Transportadora");
        u.digita("frete certo\n");
        u.tecla(Key_F6);
        const Linha nova = sql("SELECT * FROM TRANSPORTADORA WHERE NOME_TRA = 'FRETE CERTO'");
        QCOMPARE(nova["FJ_TRA"].texto(), "J");
        // Blank fields of a carrier are stored as null, even the CNPJ, which a supplier keeps as a
        // bare mask.
        for (const char* coluna : {"CNPJ_TRA", "EST_TRA", "UF_PLACA_TRA", "INSC_TRA"}) QVERIFY2(nova[coluna].nulo(), coluna);

        // The long address is written straight to the table. Recording a change of another field
        // must give it back whole, not cut to what the form would take.
        const QString longo(60, 'R');
        sql("UPDATE TRANSPORTADORA SET END_TRA = :E WHERE COD_TRA = 2", {{"E", longo}});
        TForm& f = *u.abre("TFrmCadTransp", {{"COD_TRA", 2}});
        u.tecla(Key_F8);
        QVERIFY(f["NOME_TRA"].temFoco());
        // The check digits do not match the number, and yet it is recorded without a message,
        // unlike in the supplier form.
        u.preenche("CNPJ_TRA", "11111111111100");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), QStringList());
        const Linha alterada = sql("SELECT * FROM TRANSPORTADORA WHERE COD_TRA = 2");
        QCOMPARE(alterada["END_TRA"].texto() + alterada["CNPJ_TRA"].texto(), longo + "11.111.111/1111-00");
    }

    void fornecedorPeloCnpjDigitadoNoCodigo() {
        Usuario u;
        sql("UPDATE FORNECEDOR SET CNPJ_FOR = '04.252.011/0001-10' WHERE COD_FOR = 2");
        // The same acha takes a code or a CNPJ. The digits match the stored number in spite of its
        // mask, and one wrong digit gives an empty row rather than a near match.
        const Consulta& fornecedores = *Tela::consulta("TFrmConsFor");
        QCOMPARE(fornecedores.acha("04252011000110")["COD_FOR"], 2);
        QCOMPARE(fornecedores.acha("1")["COD_FOR"], 1);
        QVERIFY(fornecedores.acha("04252011000111").vazia());
    }
};

QTEST_MAIN(TestPessoas)
#include "test_pessoas.moc"
