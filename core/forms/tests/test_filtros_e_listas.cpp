/*
 * Tests filters, lookups, item lists and record windows from the keyboard, against a real
 * database. Small windows declared first each show one pattern; the table of Tela objects
 * registers them, and a test opens one through Usuario, presses keys, and compares fields,
 * messages and rows. Several tests simulate a lost connection by committing and then throwing, so
 * that the database holds a row the window believes has failed. Messages pile up in Usuario until
 * they are taken, so checks on them depend on the order of the steps.
 */
#include <QLabel>
#include <QTabBar>
#include <QToolTip>

#include "core/forms/ficha.h"
#include "core/forms/filtros.h"
#include "core/forms/leitura_filtrada.h"
#include "core/forms/nomes_das_tabelas.h"
#include "core/forms/pede.h"
#include "core/forms/testing/usuario.h"

namespace {

// One filter of each kind in a single window. The columns are written with the aliases V and P,
// which the query in itens has to provide.
struct TFrmSelecao : TForm {
    Janela janela{this, "Seleção"};
    TPeriodoComHoras Periodo{this, "Período", "V.DATA_VEN", "V.DATA_HORA_VEN"};
    TEmpresas CheckEmp{this, "V.COD_EMP"};
    TUmOuTodos Secao{this, "Seção", "TFrmConsSecao", "P.COD_SEC", "Todas as Seções", {.falta = "Digite a Seção"}};
    TFaixa Faixa{this, "Fabricante", "TFrmConsLab", "P.COD_LAB", "Todos os Fabricantes", "Fabricantes invertidos"};
    TListaDeCodigos Caixa{this, "Caixa", "V.COD_CAI", "SELECT COD_CAI, COD_CAI || '-' || DESC_CAI FROM CAIXA ORDER BY 1"};
    TSecaoGrupoSubgrupo Grupos{this};

    QStringList onde;
    Linha valores;
    // The filters add to onde and valores, so both are emptied first; otherwise a second call
    // would repeat the conditions of the first. A filter that refuses its input ends the action,
    // and the result is false.
    bool restringe() {
        onde.clear(), valores = {};
        return acao([this] {
            for (Restricao* filtro : membros<Restricao>()) filtro->restringe(onde, valores);
        });
    }
    // Counts the sold items that pass the filters. -1 means that a filter refused, which differs
    // from 0, a valid selection without sales. The query needs at least one condition after WHERE,
    // so it does not suit filters that were turned into parameters.
    int itens() {
        if (!restringe()) return -1;
        return leValor(
            "SELECT COUNT(*) FROM VENDAS V JOIN ITENS_VENDA I ON I.COD_VEN = V.COD_VEN "
            "JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO WHERE " +
                onde.join(" AND "),
            valores)
            .inteiro();
    }
};

struct TFrmConsEmMassa : TFrmConsNovo {
    TFrmConsEmMassa() { DBGrid.variasLinhas(); }
};

struct TFrmComCentro : TFrmDialogo {
    Janela janela{this, "Centro"};
    TCodigo Centro{this, "Centro de Custo", "CENTRO", "TFrmConsConta"};
    TEdit Obs{this, "Observação"};
};

// An order whose items are cancelled instead of deleted: the CANCELADO column marks them and they
// stay in the list. The items open only once the header is stored, since they need its code.
struct TFrmOrcamento : TFrmCadastroNovo {
    Cadastro cadastro{this, "Orçamento", "ORCAMENTO", ""};
    TAlignEdit codigo{this, "Código", "CODIGO"};
    TAlignEdit cliente{this, "Cliente", "COD_CLI"};
    Detalhe Itens{this, "Itens", "ITENS_ORCAMENTO", {.colunas = {{"Ord.", "ORDEM"}, {"Quant.", "QUANT"}}, .cancelado = "CANCELADO"}};
    TCurrencyEdit Quant{&Itens, "Quantidade", "QUANT"};
    void acerta() override { Itens.libera(gravadoAqui()); }
};

// Stores a header directly and returns its key, so a test can open the window on an existing order
// without filling it in.
Linha orcamentoSemItens() {
    return sql(
        "INSERT INTO ORCAMENTO (CODIGO, COD_EMP, COD_CLI, COD_VEND, COD_TPV, DATA, SEQUENCIA_DAV) "
        "VALUES (900, 1, 1, 1, 1, CURRENT_DATE, 900) RETURNING CODIGO");
}

// A list inside a list: Subgrupos has Grupos as its owner and follows the group chosen there. Only
// the outer list is tied to the section by hand.
struct TFrmDuasListas : TForm {
    Detalhe Grupos{this, "Grupos", "SECAO_GRUPO", {.colunas = {{"Nome", "DESCRICAO"}}, .linhas = 3}};
    TEdit Grupo{&Grupos, "Grupo", "DESCRICAO"};
    Detalhe Subgrupos{&Grupos, "Subgrupos", "SECAO_GRUPO_SUBGRUPO", {.colunas = {{"Nome", "DESCRICAO"}}, .linhas = 3}};
    TEdit Subgrupo{&Subgrupos, "Subgrupo", "DESCRICAO"};
    void abre(const Linha& secao) override { Grupos.liga(secao); }
};

// The required name sits on a page within a page, so that an error has to be shown on both levels.
// The window can also pretend that the answer to a save was lost.
struct TFrmCadSecao : TFrmCadastroNovo {
    Cadastro cadastro{this, "Seção", "SECAO", ""};
    Pagina Geral{this, "Geral"};
    TAlignEdit codigo{&Geral, "Código", "COD_SEC"};
    Pagina Outros{this, "Outros"};
    Pagina Dentro{&Outros, "Dentro"};
    TEdit Nome{&Dentro, "Nome", "NOME_SEC", {.obrigatorio = true, .dica = "O nome da seção"}};
    bool perdeResposta = false;
    // Supplies a column that has no control in this window.
    Linha calculadas() override { return {{"BEBIDAS_FUMO_SEC", "N"}}; }
    // Commits and then throws, which is what a station sees when the connection drops after the
    // commit: the row is stored, but the save looks failed. The exchange clears the flag, so the
    // next attempt goes through.
    void grava(Transacao& t) override {
        if (!std::exchange(perdeResposta, false)) return;
        t.confirma();
        throw ErroBanco(ErroBanco::SemConexao, "A resposta se perdeu");
    }
};

// Ticking the box on the first page shows three more pieces on the second, so the window needs
// more height while that page is out of sight.
struct TFrmQueCresce : TForm {
    Janela janela{this, "Que cresce", 6};
    Pagina Opcoes{this, "Opções"};
    TCheckBox Completa{&Opcoes, "Completa"};
    Pagina Dados{this, "Dados"};
    TEdit Nome{&Dados, "Nome", "", {.colunas = 6}}, Rua{&Dados, "Rua", "", {.colunas = 6}}, Bairro{&Dados, "Bairro", "", {.colunas = 6}};
    TFigura Total{&Dados, "Total", TFigura::Escura};
    void acerta() override {
        for (Peca* peca : std::initializer_list<Peca*>{&Rua, &Bairro, &Total}) peca->mostra(bool(Completa));
    }
};

// Code fields find their lookups through these names. TFrmConsConta keeps CODIGO as its value
// while the user types and sees CONTA under a mask.
Tela telas[] = {Tela::de<TFrmSelecao>(), Tela::de<TFrmQueCresce>(), Tela::de<TFrmComCentro>(), Tela::de<TFrmOrcamento>(),
    Tela::de<TFrmDuasListas>(), Tela::de<TFrmCadSecao>(), Tela::de<TFrmConsEmMassa>({"Em massa", "LABORATORIO", "COD_LAB", "NOME_LAB"}),
    {"TFrmConsSecao", {"Consulta de Seção", "SECAO", "COD_SEC", "NOME_SEC"}},
    {"TFrmConsLab", {"Consulta de Fabricante", "LABORATORIO", "COD_LAB", "NOME_LAB"}},
    {"TFrmConsProd", {"Consulta de Produto", "PRODUTO", "P.COD_PRO", "P.NOME_PRO",
                         {.sql = "SELECT P.*, S.NOME_SEC FROM PRODUTO P JOIN SECAO S ON S.COD_SEC = P.COD_SEC"}}},
    {"TFrmConsConta", {"Consulta de Conta", "CENTRO_CUSTO", "CODIGO", "DESCRICAO", {.digitada = "CONTA", .mascara = "9.99.999"}}}};

}  // namespace

// Each test starts with a Usuario of its own and thus its own database, so rows inserted, changed
// or deleted in one do not reach the next.
class TesteDosFiltrosEListas : public QObject {
    Q_OBJECT

private slots:
    void filtrosRestringemEDizemOQueSao() {
        Usuario u;
        sql("INSERT INTO CAIXA (COD_CAI, COD_EMP, DESC_CAI) VALUES (100, 1, 'FUNDOS')");
        // Half a second past noon: an end time of 12:00:00 has to cover the whole second and
        // include this sale, while 11:59:59 must leave it out.
        sql("UPDATE VENDAS SET DATA_VEN = '2025-03-31', DATA_HORA_VEN = '2025-03-31 12:00:00.5' WHERE COD_VEN = 2");
        // Counts the items of sale 2 directly, without the filters, to have a figure to compare
        // with.
        const auto contados = [](const QString& condicao) {
            return leValor("SELECT COUNT(*) FROM ITENS_VENDA JOIN PRODUTO USING (COD_PRO) WHERE COD_VEN = 2 AND " + condicao).inteiro();
        };
        const Linha secao =
            sql("SELECT S.* FROM ITENS_VENDA JOIN PRODUTO P USING (COD_PRO) JOIN SECAO S ON S.COD_SEC = P.COD_SEC WHERE COD_VEN = 2");
        auto& f = *u.abre<TFrmSelecao>();
        // The start of 1 April lies after the end of 31 March, so the filters refuse and nothing
        // is counted.
        u.digita("01042025\n31032025\n");
        QCOMPARE(f.itens(), -1);
        QCOMPARE(u.mensagem(), QString("A data final não pode ser menor que a data inicial"));
        u.preenche(f.Periodo.inicio, "01032025");
        u.preenche(f.Periodo.horaFinal, "120000");
        QCOMPARE(f.itens(), contados("TRUE"));
        u.preenche(f.Periodo.horaFinal, "115959");
        QCOMPARE(f.itens(), 0);
        // The space unticks the hours, and the caption goes back to dates alone.
        f.Periodo.usaHora.focaliza(), u.digita(" ");
        QCOMPARE(f.Periodo.legenda(), QString("Período: 01/03/2025 a 31/03/2025"));
        QCOMPARE(f.Secao.legenda(), QString("Seção: Todas"));

        // With "all" unticked and no code typed the filter must refuse rather than quietly take
        // every section, and the focus goes where the code is missing.
        f.Secao.caixa->focaliza(), u.digita(" ");
        QCOMPARE(f.itens(), -1);
        QVERIFY(u.mensagem() == u"Digite a Seção" && f.Secao.temFoco());
        u.digita(secao["COD_SEC"].texto() + '\n');
        QCOMPARE(f.Secao.legenda(), "Seção: " + secao["NOME_SEC"].texto());
        QCOMPARE(f.itens(), contados("COD_SEC = " + secao["COD_SEC"].texto()));
        u.fotografa("exemplo-filtros");

        // End reaches the cash register inserted above, which has the highest code and no sales:
        // hence a count of 0 and not -1.
        f.Caixa.focaliza(), u.tecla(Key_End);
        QCOMPARE(f.Caixa.legenda(), "Caixa: 100-FUNDOS");
        QCOMPARE(f.itens(), 0);
        // The space unticks "all" and the rest asks for 2 to 1, a range that is upside down.
        f.Faixa.todos.focaliza(), u.digita(" 2\n1\n");
        QCOMPARE(f.itens(), -1);
        QCOMPARE(u.mensagem(), "Fabricantes invertidos");

        // A group counts only within its section, so choosing another section must put the group
        // back to "all".
        f.Grupos.secao.focaliza(), u.tecla(Key_Down), u.digita("\n"), u.tecla(Key_Down);
        QVERIFY(!f.Grupos.grupo.todos());
        f.Grupos.secao.focaliza(), u.tecla(Key_Down);
        QVERIFY(f.Grupos.grupo.todos());
    }

    // The same filters can feed a stored procedure: they then fill named parameters and add no
    // condition, so onde stays empty.
    void filtrosDaoOsParametrosDeUmProcedimento() {
        Usuario u;
        auto& f = *u.abre<TFrmSelecao>();
        // A single name receives one value; the range takes two names, for its start and its end.
        f.Periodo.sobre({}), f.CheckEmp.sobre(":EMP"), f.Secao.sobre(":SEC"), f.Faixa.sobre(":DE :ATE"), f.Caixa.sobre(":CAI");
        // "All" normally arrives as 0, as SEC shows in the expected values; for this list it has
        // to arrive as null.
        f.Caixa.todosComoNulo();
        f.Periodo.inicio = QDate(2025, 3, 1), f.Periodo.fim = QDate(2025, 3, 9);
        QVERIFY(f.restringe() && f.onde.isEmpty());
        Linha esperados{
            {"DATAINI", QDate(2025, 3, 1)}, {"DATAFIN", QDate(2025, 3, 9)}, {"EMP", 1}, {"SEC", 0}, {"DE", 0}, {"ATE", 0}, {"CAI", {}}};
        QCOMPARE(f.valores, esperados);

        // percorre takes a filter through its possible states and calls the function in each one.
        // All of them must be accepted without a message, and afterwards the filter must be back
        // where it was, which the second comparison of the values proves.
        int estados = 0;
        for (Restricao* filtro : f.membros<Restricao>()) filtro->percorre([&] { estados += f.restringe(); });
        QVERIFY(estados > 10 && u.mensagens().isEmpty() && f.restringe());
        QCOMPARE(f.valores, esperados);

        // Ticking the companies box turns EMP from 1, the company logged in, into 0 for all of
        // them. The other filters leave "all" and give their own codes.
        f.CheckEmp = "S", *f.Secao.caixa = "N", f.Secao = 3, f.Faixa.todos = "N", f.Faixa.inicio = 2, f.Faixa.fim = 4, f.Caixa = 1;
        QVERIFY(f.restringe() && f.onde.isEmpty());
        QCOMPARE(f.valores, esperados.junta({{"EMP", 0}, {"SEC", 3}, {"DE", 2}, {"ATE", 4}, {"CAI", 1}}));
    }

    // The field stores CODIGO but shows and accepts CONTA: code 7 appears as 1.02.003. The account
    // of code 8, 102, is the beginning of the other one, so a partly filled mask must find exactly
    // 102.
    void codigoDigitadoSobMascaraGuardaOutraColuna() {
        Usuario u;
        sql("DELETE FROM CENTRO_CUSTO");
        for (const auto& [codigo, conta] : {std::pair(7, "102003"), {8, "102"}})
            sql("INSERT INTO CENTRO_CUSTO (CODIGO, CONTA, DEBCRED, DESCRICAO, RECEITA_DESPESA, TIPO) VALUES (:C, :N, 0, :D, 'D', 'A')",
                {{"C", codigo}, {"N", conta}, {"D", QString("CONTA ") + conta}});
        auto& f = *u.abre<TFrmComCentro>({{"CENTRO", 7}});
        const auto mostrado = [&] { return static_cast<Edicao*>(f.Centro.controle())->displayText(); };
        QCOMPARE(mostrado(), "1.02.003");
        u.fotografa("exemplo-mascara");
        // Letters do not fit the mask. The field keeps 7 and the focus, and explains itself in a
        // tooltip instead of a message to be closed.
        u.digita("aluguel\n");
        QVERIFY(f.Centro.temFoco() && f.Centro.valor() == 7 && QToolTip::text().startsWith("O nome não entrou"));
        u.digita("1.02.\n");
        QVERIFY(f.Centro.valor() == 8 && !f.Centro.temFoco());
        // 7 is a stored code, not an account number, so typing it finds nothing.
        u.preenche(f.Centro, "7");
        QCOMPARE(u.mensagem(), QString("Código não Cadastrado"));
        // The action is registered before F2, because the lookup is modal and the key press does
        // not return until it closes.
        u.na("Consulta de Conta", [&] { u.digita("102003\n\n"); });
        u.tecla(Key_F2);
        QVERIFY(f.Centro.valor() == 7 && mostrado() == "1.02.003");
        u.preenche(f.Centro, "");
        QVERIFY(f.Centro.valor().nulo() && u.mensagens().isEmpty());
        // A value set by the program is kept even though no account has that code; the check
        // applies to what is typed.
        f.Centro = 99;
        QCOMPARE(f.Centro.valor(), 99);
    }

    void selecaoFicaInteiraOuSome() {
        Usuario u;
        // The loop stops before 2000, so it inserts exactly 1000 rows, codes 1000 to 1999.
        sql("EXECUTE BLOCK AS DECLARE I INT = 1000; BEGIN WHILE (I < 2000) DO BEGIN "
            "INSERT INTO LABORATORIO (COD_LAB, NOME_LAB) VALUES (:I, 'FABRICA ' || :I); I = I + 1; END END");
        auto& f = *u.abre<TFrmConsEmMassa>();
        u.digita("fabrica\n");
        u.tecla(Key_A, Qt::ControlModifier);
        // Searching again reloads the rows, and the selection of all 1000 must survive it.
        f.busca();
        QCOMPARE(f.DBGrid.selecionadas().size(), 1000u);

        // A different search is a new list: the old selection goes and just the first row is
        // selected.
        u.preenche(f.EdtCons, "99");
        QVERIFY(f.DBGrid.indice() == 0 && f.DBGrid.selecionadas().size() == 1);

        // The row under the cursor leaves the list: the first one does not take its place in the selection.
        u.tecla(Key_Down), u.tecla(Key_Down, Qt::ShiftModifier), u.tecla(Key_Down, Qt::ShiftModifier);
        // At this point 1199, 1299 and 1399 are selected and the cursor is on 1399, the row being
        // deleted.
        sql("DELETE FROM LABORATORIO WHERE COD_LAB = 1399");
        f.busca();
        const auto ficaram = f.DBGrid.selecionadas();
        QVERIFY(ficaram.size() == 2 && ficaram[0]["COD_LAB"] == 1199 && ficaram[1]["COD_LAB"] == 1299);

        // One that was taken out again has the cursor, and does not come back in the other's place.
        const QPoint segunda = f.DBGrid.visualRect(f.DBGrid.model()->index(2, 0)).center();
        // Ctrl and a click take 1299 out of the selection but leave the cursor on it, so selection
        // and current row differ.
        QTest::mouseClick(f.DBGrid.viewport(), Qt::LeftButton, Qt::ControlModifier, segunda);
        QCOMPARE(f.DBGrid.atual()["COD_LAB"], 1299);
        f.busca();
        QVERIFY(f.DBGrid.selecionadas().size() == 1 && f.DBGrid.selecionadas()[0]["COD_LAB"] == 1199);
    }

    // The list reads just three columns to stay quick, but the caller needs the whole record. What
    // comes back must therefore equal the row that acha reads by code.
    void consultaListaPoucoEDevolveTudo() {
        Usuario u;
        u.na("Consulta de Produto", [&] {
            u.digita("arroz\n");
            QCOMPARE(dynamic_cast<TFrmConsNovo*>(u.janela())->DBGrid.atual().tamanho(), 3);
            u.digita("\n");
        });
        const Linha escolhido = Tela::executa("TFrmConsProd");
        QCOMPARE(escolhido, Tela::consulta("TFrmConsProd")->acha(escolhido["COD_PRO"].texto()));
    }

    // The cross join multiplies the products: with 60 of them, codes up to 27 give 27 * 60 * 60 =
    // 97,200 rows, which fit, and up to 28 give 100,800, past the limit of 100,000. Too many rows
    // raise an error, so nobody takes a cut list for a complete one.
    void listaGrandeDemaisERecusadaENaoCortada() {
        Usuario u;
        const QString muitas = "SELECT A.COD_PRO FROM PRODUTO A, PRODUTO B, PRODUTO C WHERE A.COD_PRO <= :ATE";
        QCOMPARE(leParaALista(muitas, {{"ATE", 27}}).tamanho(), 27 * 60 * 60);
        QVERIFY(erroDe([&] { leParaALista(muitas, {{"ATE", 28}}); }).contains("mais de 100.000 registros"));
    }

    void consultasLargamSuasConexoes() {
        Usuario u;
        u.abre("TFrmConsLab"), u.digita("a\n");
        u.abre("TFrmConsSecao"), u.tecla(Key_Escape);
        BuscaAoFundo::largaConexoes();
        const char* outras = "SELECT COUNT(*) FROM MON$ATTACHMENTS WHERE MON$SYSTEM_FLAG = 0 AND MON$ATTACHMENT_ID <> CURRENT_CONNECTION";
        // Connections may take a moment to close, so the count is repeated until it is 0. Each
        // attempt needs a new transaction, because Firebird's MON$ tables keep showing the same
        // snapshot within one.
        QTRY_COMPARE(Transacao(*sessao().banco).valor(outras), 0);
    }

    void itemCanceladoFicaEmVermelho() {
        Usuario u;
        auto& f = *u.abre<TFrmOrcamento>(orcamentoSemItens());
        Decimal listado, gravado;
        // Runs inside the transaction that stores or cancels an item and already sees the change.
        // Throwing there undoes it, which is how a total of 100 or more is refused.
        const auto soma = [&](Transacao& t) {
            gravado = t.valor("SELECT SUM(QUANT) FROM ITENS_ORCAMENTO WHERE CODIGO = 900 AND CANCELADO = 0").decimal();
            exige(gravado < 100, "Demais");
        };
        f.Itens.calculadas([] { return Linha{{"COD_PRO", 1}, {"VALOR", 5}}; });
        f.Itens.aoNovo([&] { f.Quant = 2; });
        f.Itens.aoGravar(soma), f.Itens.aposExcluir(soma);
        f.Itens.aoListar([&] { listado = f.Itens.DBGrid.linhas().soma("QUANT"); });
        // The first item has index 0 and may not be cancelled.
        f.Itens.confereExclusao([&] { exige(f.Itens.DBGrid.indice() > 0, "O primeiro fica"); });
        QVERIFY(!f.Quant.podeEditar());
        // Altering and saving the header opens the items, and aoNovo puts 2 in the new one.
        u.tecla(Key_F8), u.tecla(Key_F6);
        QVERIFY(f.Quant.temFoco() && f.Quant == 2);
        // The first item is stored with its 2; the next, with 99, would make 101 and is refused.
        // Corrected to 7, it brings both sums to 9.
        u.digita("\n\n99\n\n");
        QCOMPARE(u.mensagens(), QStringList{"Demais"});
        u.preenche(f.Quant, "7"), u.digita("\n");
        QVERIFY(gravado == 9 && listado == 9);

        // Cancelling the 7 leaves 2 in the sum of valid items, while the list still shows both
        // rows and adds up to 9. The single message is the confirmation.
        u.tecla(Key_C, Qt::AltModifier);
        QCOMPARE(u.mensagens().size(), 1);
        QVERIFY(gravado == 2 && listado == 9);
        QCOMPARE(f.Itens.DBGrid.corDoTexto(f.Itens.DBGrid.atual()), vermelho);
        QCOMPARE(f.Quant.edicao().selectedText(), "2,000");
        u.fotografa("exemplo-item-cancelado");
        // A cancelled item can be neither opened nor cancelled again, and no question is asked
        // about it.
        f.Itens.DBGrid.focaliza(), u.tecla(Key_Return), u.tecla(Key_Delete);
        QVERIFY(f.Itens.ficha.insere && u.mensagens().isEmpty());
        u.tecla(Key_Up), u.tecla(Key_Delete);
        QCOMPARE(u.mensagens(), QStringList{"O primeiro fica"});

        // The row is stored through a transaction of its own before the error, like a save whose
        // answer was lost. The window has to look in the database, find the item there, list it (2
        // + 7 + 4 = 13) and start a new one.
        f.Itens.calculadas([]() -> Linha {
            sql("INSERT INTO ITENS_ORCAMENTO (CODIGO, ORDEM, COD_EMP, COD_PRO, QUANT, VALOR) VALUES (900, 3, 1, 1, 4, 5)");
            throw ErroBanco(ErroBanco::SemConexao, "A resposta se perdeu");
        });
        u.preenche(f.Quant, "4"), u.tecla(Key_G, Qt::AltModifier);
        VERIFICA_TEXTO(u.mensagens().last(), "A resposta se perdeu");
        QVERIFY(listado == 13 && f.Quant == 2);

        // Now the list cannot be read either, so the window cannot find out whether the item
        // arrived. Once the network is back, saving again must notice the stored row instead of
        // adding a second 6.
        bool semRede = true;
        const auto cai = [&] {
            if (semRede) throw ErroBanco(ErroBanco::SemConexao, "A rede caiu");
        };
        f.Itens.calculadas([] { return Linha{{"COD_PRO", 1}, {"VALOR", 5}}; });
        f.Itens.aoListar(cai);
        f.Itens.aoGravar([&](Transacao& t) {
            if (semRede) t.confirma();
            cai();
        });
        u.preenche(f.Quant, "6"), u.tecla(Key_G, Qt::AltModifier);
        VERIFICA_TEXTO(u.mensagens().last(), "A rede caiu");
        semRede = false;
        u.tecla(Key_G, Qt::AltModifier);
        QCOMPARE(u.mensagens(), QStringList());
        QCOMPARE(sql("SELECT COUNT(*) N FROM ITENS_ORCAMENTO WHERE CODIGO = 900 AND QUANT = 6")["N"], 1);
    }

    void oItemDigitadoNaoSePerdeParaOutro() {
        Usuario u;
        auto& f = *u.abre<TFrmOrcamento>(orcamentoSemItens());
        f.Itens.calculadas([] { return Linha{{"COD_PRO", 1}, {"VALOR", 5}}; });
        u.tecla(Key_F8), u.tecla(Key_F6);
        for (const char* quantidade : {"2", "3"}) u.preenche(f.Quant, quantidade), u.tecla(Key_G, Qt::AltModifier);

        TDBGrid& lista = f.Itens.DBGrid;
        const Acao clicaDuasVezes = [&] { emit lista.doubleClicked(lista.currentIndex()); };
        TBotao* novo = nullptr;
        for (TBotao* botao : f.membros<TBotao>())
            if (botao->rotulo() == "Novo") novo = botao;  // the window's comes before
        // Three ways to leave an item that is still being typed: a double click, Enter in the list
        // and the "Novo" button. They must all ask the same question.
        const Acao outros[] = {clicaDuasVezes, [&] { lista.focaliza(), u.tecla(Key_Return); }, [&] { novo->clica(); }};
        const QStringList duvida{"O item digitado não foi gravado. Deseja continuar sem ele?"};
        for (const Acao& vaiAOutro : outros) {
            u.preenche(f.Quant, "7");
            // After "Nao" the 7 stays in the new item. The second attempt has no answer prepared,
            // so Usuario says "Sim" and the 7 is dropped.
            u.responde(Resposta::Nao), vaiAOutro();
            QCOMPARE(u.mensagens(), duvida);
            QVERIFY(f.Itens.ficha.insere && f.Quant == 7);
            vaiAOutro();
            QCOMPARE(u.mensagens(), duvida);
            QVERIFY(f.Quant != 7);
            vaiAOutro(), novo->clica();  // it was only looked at
            QCOMPARE(u.mensagens(), QStringList());
        }

        u.preenche(f.Quant, "7");
        // Refusing to leave brings the user back to the quantity; storing the 7 makes 2 + 3 + 7 =
        // 12.
        u.responde(Resposta::Nao), clicaDuasVezes(), u.digita("\n");
        QCOMPARE(lista.linhas().soma("QUANT"), 12);  // there Enter stores it

        // Another one's deletion leaves it there.
        u.preenche(f.Quant, "8"), u.tecla(Key_C, Qt::AltModifier);
        QVERIFY(lista.atual()["CANCELADO"].sim() && f.Quant == 8);
    }

    // A save whose answer was lost may have been stored. Saving again has to update that row if it
    // is still this station's, and take a new code if it is not.
    void respostaPerdidaNaoDobraORegistro() {
        Usuario u;
        const QString todas = "SELECT LIST(COD_SEC || ' ' || NOME_SEC) L FROM SECAO WHERE COD_SEC > 90";
        sql("INSERT INTO SECAO (COD_SEC, NOME_SEC, BEBIDAS_FUMO_SEC) VALUES (90, 'X', 'N')");
        auto& f = *u.abre<TFrmCadSecao>();
        f.perdeResposta = true;
        u.preenche(f.Nome, "PRIMEIRA"), u.tecla(Key_F6);
        VERIFICA_TEXTO(u.mensagem(), "A resposta se perdeu");
        QVERIFY(f.editando());
        // Section 91 is already in the database as PRIMEIRA. The second attempt corrects it; a
        // plain insert would leave a 92 as well.
        u.preenche(f.Nome, "CORRIGIDA"), u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), QStringList());
        QCOMPARE(sql(todas)["L"].texto(), "91 CORRIGIDA");

        // The code of a save that did not arrive may be another station's by now.
        u.tecla(Key_F5), f.perdeResposta = true;
        u.preenche(f.Nome, "MINHA"), u.tecla(Key_F6);
        VERIFICA_TEXTO(u.mensagem(), "A resposta se perdeu");
        // Stands for another station that took code 92: the row no longer holds what this window
        // sent, so it must not be overwritten, and MINHA goes to 93.
        sql("UPDATE SECAO SET NOME_SEC = 'DA OUTRA' WHERE COD_SEC = 92");
        u.tecla(Key_F6);
        QCOMPARE(u.mensagens(), QStringList());
        QCOMPARE(sql(todas)["L"].texto(), "91 CORRIGIDA,92 DA OUTRA,93 MINHA");
    }

    // Both lists have the same Alt letters, so the focus decides which one obeys. The section is
    // new and has no groups, hence the counts start from nothing.
    void letrasComAltVaoAListaQueTemOTeclado() {
        Usuario u;
        auto& f =
            *u.abre<TFrmDuasListas>(sql("INSERT INTO SECAO (COD_SEC, NOME_SEC, BEBIDAS_FUMO_SEC) VALUES (90, 'X', 'N') RETURNING COD_SEC"));
        const auto linhas = [&] { return QList{f.Grupos.DBGrid.linhas().tamanho(), f.Subgrupos.DBGrid.linhas().tamanho()}; };
        f.Grupo.focaliza(), u.digita("a"), u.tecla(Key_G, Qt::AltModifier);
        f.Subgrupo.focaliza(), u.digita("b"), u.tecla(Key_G, Qt::AltModifier);
        QCOMPARE(linhas(), (QList{1, 1}));
        // The focus is still in the subgroups, so the deletion takes the subgroup and leaves the
        // group.
        u.tecla(Key_E, Qt::AltModifier);
        QCOMPARE(linhas(), (QList{1, 0}));
    }

    void cadastroMostraOndeEstaEOQueFalta() {
        Usuario u;
        auto& f = *u.abre<TFrmCadSecao>();
        u.tecla(Key_F6);
        QCOMPARE(u.mensagens().size(), 1);
        // The missing name is two pages deep: the last tab of the outer bar and that of the inner
        // one must both be marked.
        QCOMPARE(
            std::ranges::count_if(f.findChildren<QTabBar*>(), [](QTabBar* abas) { return abas->tabData(abas->count() - 1).toBool(); }), 2);
        // The announcement shares its label with the hint of the focused field and must not push
        // it out.
        f.anuncia("Produtos atualizados: 3");
        QVERIFY(std::ranges::any_of(
            f.findChildren<QLabel*>(), [](QLabel* l) { return l->text().contains("atualizados: 3") && l->text().contains("O nome"); }));

        f.acao([&] { f.mostraRegistro({{"COD_SEC", 1}}); });
        QVERIFY(f.BtnAlterar.temFoco());
        u.fotografa("exemplo-registro-mostrado");
        // Section 1 has products, so the deletion is refused, and the message names that table in
        // words.
        u.tecla(Key_F9);
        QVERIFY(u.mensagens().last().endsWith("em uso em produtos."));
        u.tecla(Key_F8), u.tecla(Key_F7);
        QVERIFY(f.BtnNovo.temFoco());
    }

    // A foreign key that forbids deletion ends in a message naming the table that holds the
    // record, so each such table needs a readable name. Joining the missing ones into one text
    // makes a failure list them all.
    void todaTabelaQueSeguraUmaExclusaoTemNome() {
        Usuario u;
        QStringList semNome;
        for (const Linha& linha : leTabela("SELECT DISTINCT TRIM(C.RDB$RELATION_NAME) T FROM RDB$RELATION_CONSTRAINTS C "
                                           "JOIN RDB$REF_CONSTRAINTS R ON R.RDB$CONSTRAINT_NAME = C.RDB$CONSTRAINT_NAME "
                                           "WHERE R.RDB$DELETE_RULE IN ('RESTRICT', 'NO ACTION')"))
            if (nomeDaTabela(linha["T"].texto()).isEmpty()) semNome << linha["T"].texto();
        QCOMPARE(semNome.join(' '), "");
    }

    void oTotalFicaAVista() {
        Usuario u;
        auto& f = *u.abre<TFrmQueCresce>();
        // Events are processed first so that the layout has settled. A piece is in full view when
        // its visible region is as large as its whole rectangle.
        const auto aVista = [](Peca& peca) {
            QCoreApplication::processEvents();
            return peca.controle()->visibleRegion().boundingRect() == peca.controle()->rect();
        };
        u.tecla(Key_Space);
        u.tecla(Key_PageDown, Qt::ControlModifier);
        QVERIFY(aVista(f.Nome) && aVista(f.Total));  // the window has grown
        // With 70 pixels less the fields have to scroll, but the total stays in view along with
        // the one in focus.
        f.setFixedHeight(f.height() - 70);
        u.digita("\n");
        QVERIFY(f.Rua.temFoco() && aVista(f.Rua) && aVista(f.Total));
        // At this height there is no room for both, and the field being typed in comes before the
        // total.
        f.setFixedHeight(130);
        u.digita("\n");
        QVERIFY(f.Bairro.temFoco() && aVista(f.Bairro) && !aVista(f.Total));
    }

    // The questions return an optional: Escape gives none, while an empty answer that was
    // confirmed gives an empty text. A caller must check for the first before using the value.
    void perguntaDistingueCancelarDeVazio() {
        Usuario u;
        const auto responde = [&](const QString& teclas) {
            // The keys are captured by copy, because the action runs when the question opens,
            // after this lambda has returned and its argument is gone.
            u.na("Pergunta", [&u, teclas] { u.digita(teclas), u.tecla(Key_Return, Qt::ControlModifier); });
        };
        u.na("Pergunta", [&] { u.digita("abc"), u.tecla(Key_Escape); });
        QVERIFY(!pedeTexto("Pergunta", "Nome"));
        responde("");
        QCOMPARE(pedeTexto("Pergunta", "Nome").value_or("cancelada"), "");
        // Text comes back in capitals, with line breaks as CR LF.
        responde("sem\ncebola");
        QCOMPARE(pedeTexto("Pergunta", "Observações", {.linhas = 4}).value(), "SEM\r\nCEBOLA");
        responde("29100123");
        QCOMPARE(pedeTexto("Pergunta", "CEP", {}, "99999-999").value(), "29100-123");
        // Confirming without typing keeps the initial value.
        responde("");
        QCOMPARE(pedeValor("Pergunta", "Taxa", {.inicial = 4.5_c}).value(), 4.5_c);
        responde("1.299,90");
        QCOMPARE(pedeValor("Pergunta", "Taxa").value(), 1299.9_c);
        QCOMPARE(u.mensagens(), QStringList());
        // The first Enter already leaves the field, so the 100 does not get into it. The value is
        // 0, and the user is told to check it.
        responde("\n100");  // one Enter too many
        QCOMPARE(pedeValor("Pergunta", "Troco").value(), 0);
        QCOMPARE(u.mensagens(), QStringList{"Confira o valor."});
    }
};

QTEST_MAIN(TesteDosFiltrosEListas)
#include "test_filtros_e_listas.moc"
