/*
 * Tests the shared lookups through the windows a user sees: card brands, boleto issuers, cost
 * centres and the items of a sale. Each test first puts the rows it needs into the database, then
 * types and chooses as a user would, and compares the answers and messages. A small dialog with
 * two cost-centre fields stands in for a real caller.
 */
#include "core/common/lookups/centro_de_custo.h"
#include "core/forms/testing/usuario.h"

namespace {

struct TFrmComCentros : TFrmDialogo {
    Janela janela{this, "Centros"};
    TCentroDeCusto Qualquer{this, "Centro de Custo", "QUALQUER"};
    TCentroDeCusto Terceiro{this, "De 3º nível", "TERCEIRO", TCentroDeCusto::TerceiroNivel};
};
Tela tela = Tela::de<TFrmComCentros>();

// One account for each level, a summary account of the third level, and a results row whose number
// has a sign and letters.
void criaPlanoDeContas() {
    sql("DELETE FROM CENTRO_CUSTO");
    for (const char* conta : {"11, '3', 'DESPESAS', 'A'", "12, '305', 'DESPESAS ADMINISTRATIVAS', 'A'", "13, '305007', 'ENERGIA', 'A'",
             "14, '305009', 'DESPESAS SOMADAS', 'S'", "15, '30=RC', 'RESULTADO', 'A'"})
        sql(QString("INSERT INTO CENTRO_CUSTO (CODIGO, CONTA, DESCRICAO, TIPO, RECEITA_DESPESA, DEBCRED) VALUES (%1, 'D', 0)").arg(conta));
}

// Takes the first grid of the window now open, so it must be called while the lookup is showing.
TDBGrid& lista(Usuario& u) { return *dynamic_cast<TForm&>(*u.janela()).membros<TDBGrid>().front(); }

QString coluna(Usuario& u, const char* nome) {
    QStringList textos;
    for (const Linha& linha : lista(u).linhas()) textos << linha[nome].texto();
    return textos.join(' ');
}

}  // namespace

class TesteDasConsultasComuns : public QObject {
    Q_OBJECT

private slots:
    void bandeiraDesativadaSoERecusadaNoCaixa() {
        Usuario u;
        sql("UPDATE BANDEIRAS_CARTAO SET ATIVO = 'N'");
        // Outside the counter a brand out of use can still be chosen, and the answer is not empty.
        u.na("Bandeiras", [&] { u.clica("OK"), u.fotografa("TFrmConsBandeiraCartao"), u.tecla(Key_Return); });
        QVERIFY(!Tela::executa("TFrmConsBandeiraCartao").vazia());
        // Enter is refused and leaves the list open, so it takes Escape to get out, with an empty
        // answer.
        u.na("Bandeiras", [&] { u.clica("OK"), u.tecla(Key_Return), u.tecla(Key_Escape); });
        QVERIFY(Tela::executa("TFrmConsBandeiraPDV").vazia());
        QCOMPARE(u.mensagens(), {"Bandeira desativada"});
    }

    void cedentesSoDaEmpresa() {
        Usuario u;
        // Puts the rows already there under another company, so that only those inserted below can
        // be found.
        sql("UPDATE BOLETOS_SACADO SET COD_EMP = 2");
        for (const auto& [codigo, empresa, cedente] : {std::tuple{91, 1, "7701"}, {92, 2, "7702"}, {93, 1, "8770"}})
            sql("INSERT INTO BOLETOS_SACADO (COD, COD_EMP, BANCO, CODIGO_CEDENTE, SACADO_NOME) VALUES (:C, :E, 237, :CEDENTE, 'LOJA')",
                {{"C", codigo}, {"E", empresa}, {"CEDENTE", cedente}});
        auto& f = dynamic_cast<TFrmConsNovo&>(*u.abre("TfrmConsSacado"));
        u.tecla(Key_Down);
        u.digita("77");
        f.busca();
        u.fotografa("TfrmConsSacado");
        // "8770" holds 77 but does not begin with it, and "7702" belongs to company 2.
        QCOMPARE(coluna(u, "COD"), "91");
        QCOMPARE(f.consulta.acha("93")["DESCRICAO"].texto(), "237.8770 - LOJA");
        // The company's condition applies to finding a single code too, not just to the list.
        QVERIFY(f.consulta.acha("92").vazia());
    }

    void centroDeCustoDigitado() {
        Usuario u;
        criaPlanoDeContas();
        // What is typed is the account number and what comes back is its CODIGO: "305007" gives
        // 13, while "13" is no account number and is not found.
        const std::tuple<const char*, const char*, QString, Valor> casos[] = {{"QUALQUER", "305007", "", 13}, {"QUALQUER", "305", "", 12},
            {"QUALQUER", "305009", "Conta Sintética", {}}, {"QUALQUER", "13", "Centro de custo não cadastrado", {}},
            {"TERCEIRO", "3.05.007", "", 13}, {"TERCEIRO", "305", "Permitido somente lançamento de 3º nível!", {}}};
        for (const auto& [campo, digitado, recusa, codigo] : casos) {
            u.na("Centros", [&] {
                auto& f = dynamic_cast<TForm&>(*u.janela());
                f[campo].focaliza();
                u.digita(digitado);
                u.clica("OK");  // without leaving the field
                // A refused value keeps the dialog open, and executa would not come back until it
                // closes.
                if (f.isVisible()) u.tecla(Key_Escape);
            });
            // After a refusal the dialog was left by Escape, so there is no value for the field.
            QCOMPARE(Tela::executa("TFrmComCentros").ou(campo), codigo);
            QCOMPARE(u.mensagem(), recusa);
        }
    }

    void centroDeCustoEscolhido() {
        Usuario u;
        criaPlanoDeContas();
        auto& f = *u.abre<TFrmComCentros>();
        u.na("Centro de Custo", [&] {
            u.clica("OK");
            u.fotografa("TFrmConsCentroCusto");
            // The whole chart is listed, summary account and results row included.
            QCOMPARE(coluna(u, "CODIGO"), "11 12 13 14 15");
            u.tecla(Key_Down), u.tecla(Key_Return);
        });
        u.tecla(Key_F2);
        u.na("Centro de Custo", [&] {
            u.clica("OK");
            // "30=RC" has only five characters, so it is left out with the two upper levels.
            QCOMPARE(coluna(u, "CODIGO"), "13 14");
            // The second row is the summary account 14: it is refused and the list stays open.
            // Going back up takes 13.
            u.tecla(Key_Down), u.tecla(Key_Return);
            u.tecla(Key_Up), u.tecla(Key_Return);
        });
        u.tecla(Key_F2);
        u.fotografa("centros-de-custo");
        QCOMPARE(u.mensagens(), {"Conta Sintética"});
        // The fields hold the CODIGO of each account, not its number.
        QCOMPARE(f.ficha.valores(), Linha({{"QUALQUER", 12}, {"TERCEIRO", 13}}));
    }

    void itensDaVenda() {
        Usuario u;
        sql("DELETE FROM ITENS_VENDA WHERE COD_VEN = 1");
        // The second item is inserted first, so the totals below also show that the list follows
        // ORDEM. One item has no discount and the other is cancelled.
        for (const char* item : {"2, 1, 3, 27.9, 1.2, 1", "1, 30, 0.4, 6.95, NULL, 0"})
            sql(QString("INSERT INTO ITENS_VENDA (COD_VEN, COD_EMP, ORDEM, COD_PRO, QUANT, VALOR, DESCONTO, CANCELADO) VALUES (1, 1, %1)")
                    .arg(item));
        u.abre("TFrmItensVenda", {{"COD_VEN", 1}});
        u.fotografa("TFrmItensVenda");
        QCOMPARE(coluna(u, "TOTAL"), "2,78 82,5");

        u.abre("TfrmItensVendaPDV", {{"COD_VEN", 1}});
        // The cursor is already on the NCM of the first item, product 30, so nothing has to be
        // clicked first.
        u.digita("0702.00.01\n");
        u.fotografa("TfrmItensVendaPDV");
        u.clica("Gravar e fechar");
        // The code was saved in the product, without its dots.
        QCOMPARE(sql("SELECT COD_NCM FROM PRODUTO WHERE COD_PRO = 30")["COD_NCM"].texto(), "07020001");
    }
};

QTEST_MAIN(TesteDasConsultasComuns)
#include "test_consultas_comuns.moc"
