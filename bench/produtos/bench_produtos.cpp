// A search by key word among 100,000 products: from the key to the painted first rows, against the query alone.
// And how long the window leaves its user unanswered when a key comes while such a search runs.
#include <QApplication>
#include <QElapsedTimer>
#include <cstdio>

#include "bench/tempo.h"
#include "core/forms/testing/usuario.h"
#include "platform/base/ini.h"

namespace {

constexpr double limite = 1.3;

// Sixty names, each with many numbers.
constexpr char cemMilProdutos[] = R"(
EXECUTE BLOCK AS
    DECLARE N INTEGER = 61;
BEGIN
    WHILE (N <= 100000) DO BEGIN
        INSERT INTO PRODUTO (COD_PRO, CODIGO_BARRA_PRO, NOME_PRO, DESC_CUPOM, VALOR_PRO, COD_SEC, COD_GRUPO, COD_LAB,
            ICMS_CF_EST, ICMS_CF_FORA, ICMS_CONT_EST, ICMS_CONT_FORA)
        SELECT :N, 7000000000000 + :N, NOME_PRO || ' LOTE ' || :N, DESC_CUPOM, VALOR_PRO, COD_SEC, COD_GRUPO, COD_LAB, 23, 23, 23, 23
        FROM PRODUTO WHERE COD_PRO = MOD(:N, 60) + 1;
        INSERT INTO ESTOQUE (COD_PRO, COD_EMP, CODIGO_LOCAL_ESTOQUE, ESTOQUE) VALUES (:N, 1, 1, 10);
        N = N + 1;
    END
END)";

double razao(TFrmConsNovo& tela, const QString& palavra) {
    const QString consulta =
        tela.consulta.comando({"P.NOME_PRO LIKE '%' || :T || '%'", "P.ATIVO_PRO = 'S'"}, {}) + " ORDER BY P.NOME_PRO ROWS 300";
    tela.EdtCons = palavra;
    double nua = 1e9, naTela = 1e9;
    for (int rodada = 0; rodada < 7; ++rodada) {
        nua = std::min(nua, milissegundos([&] { leTabela(consulta, {{"T", palavra}}); }));
        naTela = std::min(naTela, milissegundos([&] { tela.BtnOK.clica(), QCoreApplication::processEvents(); }));
    }
    std::printf("\"%s\": %d rows shown in %.1f ms, query %.1f ms; ratio %.2f (limit %.1f)\n", qPrintable(palavra),
        tela.DBGrid.linhas().tamanho(), naTela, nua, naTela / nua, limite);
    return naTela / nua;
}

// By the clock: the longest time between two turns of the window's event loop.
class Pulso {
public:
    Pulso() {
        batida_.callOnTimeout([this] { maior_ = std::max(maior_, relogio_.restart()); });
        batida_.start(1);
        relogio_.start();
    }
    long long maiorPausa() const { return std::max(maior_, relogio_.elapsed()); }

private:
    QTimer batida_;
    QElapsedTimer relogio_;
    qint64 maior_ = 0;
};

void teclaDuranteABusca(Usuario& u, const char* caso, const QString& palavra, std::initializer_list<Qt::Key> teclas) {
    const QPointer tela = dynamic_cast<TFrmConsNovo*>(u.abre("TFrmConsProd", {{"VER", "S"}}));
    tela->EdtCons.focaliza();
    tela->EdtCons = "";
    u.digita(palavra);
    QTest::qWait(300);  // the search begins after a quarter of a second
    const Pulso pulso;
    QElapsedTimer total;
    total.start();
    for (const Qt::Key tecla : teclas) u.tecla(tecla);
    const bool respondeu = QTest::qWaitFor([&] { return !tela || !tela->DBGrid.linhas().vazia(); }, 60000);
    std::printf(
        "%s: longest pause %lld ms; %s after %lld ms\n", caso, pulso.maiorPausa(), respondeu ? "done" : "NO ANSWER", total.elapsed());
    delete tela;
}

}  // namespace

int main(int argc, char** argv) {
    QApplication aplicacao(argc, argv);
    const auto paciencia = TFrmConsNovo::paciencia;
    Usuario u;
    u.banco.executa(cemMilProdutos);
    auto& tela = dynamic_cast<TFrmConsNovo&>(*u.abre("TFrmConsProd"));
    tela.acao([&] { tela.ComboCons = "PALAVRA CHAVE"; });
    double pior = 0;
    for (const char* palavra : {"ARROZ", "TOMATE", "LOTE 9876"}) pior = std::max(pior, razao(tela, palavra));

    GravaIni(iniDaEstacao, "PosicaoCombobox", "FrmConsProd.ComboCons", "6");
    TFrmConsNovo::paciencia = paciencia;
    teclaDuranteABusca(u, "next key", "LOTE 987", {Key_6});
    teclaDuranteABusca(u, "Enter", "LOTE 9876", {Key_Return});
    teclaDuranteABusca(u, "Enter, Down", "LOTE 9876", {Key_Return, Key_Down});
    teclaDuranteABusca(u, "Esc", "LOTE 9876", {Key_Escape});
    teclaDuranteABusca(u, "Enter, Esc", "LOTE 9876", {Key_Return, Key_Escape});
    u.na("Consulta de Produto", [&] { u.fotografa("lendo-todos-os-registros"), u.tecla(Key_Escape); });
    teclaDuranteABusca(u, "Enter, End, Esc", "LOTE", {Key_Return, Key_End});
    return pior <= limite ? 0 : 1;
}
