// The signed registers file for 100,000 products, against the bare reading of their rows; and the memory that it takes.
#include <QApplication>

#include "bench/tempo.h"
#include "fiscal/paf/assinatura_digital.h"
#include "pos/paf/menu/blocos_do_paf.h"
#include "pos/testing/caixa_de_teste.h"

namespace {

constexpr double limite = 3, limiteDeMemoria = 10;  // megabytes; the file has 30

constexpr char cemMilProdutos[] = R"(
EXECUTE BLOCK AS
    DECLARE N INTEGER = 61;
BEGIN
    WHILE (N <= 100000) DO BEGIN
        INSERT INTO PRODUTO (COD_PRO, CODIGO_BARRA_PRO, NOME_PRO, DESC_CUPOM, VALOR_PRO, COD_SEC, COD_GRUPO, COD_LAB,
            CODIGO_UNIDADE_SAIDA, ICMS_CF_EST, ICMS_CF_FORA, ICMS_CONT_EST, ICMS_CONT_FORA)
        SELECT :N, 7000000000000 + :N, NOME_PRO || ' LOTE ' || :N, DESC_CUPOM, VALOR_PRO, COD_SEC, COD_GRUPO, COD_LAB,
            CODIGO_UNIDADE_SAIDA, 23, 23, 23, 23
        FROM PRODUTO WHERE COD_PRO = MOD(:N, 60) + 1;
        INSERT INTO ESTOQUE (COD_PRO, COD_EMP, CODIGO_LOCAL_ESTOQUE, ESTOQUE_INICIAL) VALUES (:N, 1, 1, 10);
        N = N + 1;
    END
END)";

void leAsLinhas() {
    leTabela(
        "SELECT P.COD_PRO, P.NOME_PRO, P.TIPO_PRODUCAO, P.VALOR_PRO, P.PRECO_PRAZO_PRO, P.CODIGO_BARRA_PRO, G.TIPO_GRP, G.ALIQUOTA_GRP, "
        "U.DESCRICAO, G.ICMS_SERVICO_GRP FROM PRODUTO P LEFT JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA "
        "LEFT JOIN GRUPO_ICMS G ON G.COD_GRP = P.ICMS_CF_EST ORDER BY P.COD_PRO");
    leTabela(
        "SELECT P.CODIGO_BARRA_PRO, P.COD_PRO, P.DESC_CUPOM, U.DESCRICAO, E.ESTOQUE_INICIAL FROM ESTOQUE E "
        "LEFT JOIN PRODUTO P ON P.COD_PRO = E.COD_PRO LEFT JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA WHERE E.COD_EMP = 1");
}

double picoDeMemoria() {
    QFile estado("/proc/self/status");
    estado.open(QIODevice::ReadOnly);
    return QString(estado.readAll()).section("VmHWM:", 1).simplified().section(' ', 0, 0).toDouble() / 1024;
}

}  // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QApplication aplicacao(argc, argv);
    CaixaDeTeste u;
    criaChavePAF();
    sql("UPDATE CAIXA SET CAMINHO_BANCO = 'loja'");
    const auto gera = [] { pos::GeraMovimento({.caixa = 1, .inicio = QDate::currentDate(), .fim = QDate::currentDate()}); };
    gera();
    sql(cemMilProdutos);

    const double antes = picoDeMemoria();
    double arquivo = milissegundos(gera), leitura = 1e9;
    const double crescimento = picoDeMemoria() - antes;
    for (int rodada = 0; rodada < 3; ++rodada) {
        leitura = std::min(leitura, milissegundos(leAsLinhas));
        arquivo = std::min(arquivo, milissegundos(gera));
    }
    if (u.mensagens().filter("gerado com sucesso").size() != 5) return std::puts("The file was not made"), 1;
    std::printf("registers file / bare reading, ms  %.0f / %.0f = %.2f (limit %.0f); peak memory grew %.1f MB (limit %.0f)\n", arquivo,
        leitura, arquivo / leitura, limite, crescimento, limiteDeMemoria);
    return arquivo / leitura <= limite && crescimento <= limiteDeMemoria ? 0 : 1;
}
