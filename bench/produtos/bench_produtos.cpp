// A search by key word among 100,000 products: from the key to the painted first rows, against the query alone.
#include <QApplication>
#include <cstdio>
#include <ctime>

#include "usuario.h"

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

// Processor time; the engine runs in this process.
double milissegundos(const Acao& trabalho) {
    const std::clock_t inicio = std::clock();
    trabalho();
    return double(std::clock() - inicio) * 1e3 / CLOCKS_PER_SEC;
}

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

}  // namespace

int main(int argc, char** argv) {
    QApplication aplicacao(argc, argv);
    Usuario u;
    u.banco.executa(cemMilProdutos);
    auto& tela = dynamic_cast<TFrmConsNovo&>(*u.abre("TFrmConsProd"));
    tela.acao([&] { tela.ComboCons = "PALAVRA CHAVE"; });
    double pior = 0;
    for (const char* palavra : {"ARROZ", "TOMATE", "LOTE 9876"}) pior = std::max(pior, razao(tela, palavra));
    return pior <= limite ? 0 : 1;
}
