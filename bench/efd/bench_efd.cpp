// The EFD ICMS/IPI of a month of 50,000 NFC-e against the bare reading of their items, and its memory against that of a tenth of them.
#include <malloc.h>

#include <QCoreApplication>
#include <cstdio>

#include "bench/tempo.h"
#include "core/tax/nfce-items/itens_da_nfce.h"
#include "core/tax/tax-movement/geracao_do_sped.h"
#include "core/tax/tax-movement/testing/mes_fiscal.h"

namespace {

// Loads a month of invoices and generates its EFD for the first 3 days and for all 30, comparing
// what the heap held. Then it times the whole month against leOsItens, which only reads the items.
// Both the time and the memory ratio must keep within their limits.
constexpr int total = 50'000, primeira = 1001;
constexpr double limiteDoTempo = 3, limiteDaMemoria = 1.25;

// Of four items each, over the thirty days. The items are of products without stock control, which would take minutes to keep.
constexpr char vendas[] = R"(
EXECUTE BLOCK AS
    DECLARE N INTEGER = 0;
    DECLARE DIA DATE;
BEGIN
    UPDATE PRODUTO SET CONTROLA_ESTOQUE_PRO = 'N';
    WHILE (N < %1) DO BEGIN
        DIA = DATE '2026-11-01' + N * 30 / %1;
        INSERT INTO VENDAS (COD_VEN, COD_EMP, COD_CAI, COD_CLI, COD_TPV, COD_USU, COD_VEND, CODIFICACAO_FISCAL, DATA_VEN, DATA_HORA_VEN,
            DATA_HORA_INS, TOTAL_VEN, DESCONTO_VEN, NFCE_SERIE, NFCE_NUM, CHAVE_NFCE, NFCE_PROTOCOLO)
        VALUES (%2 + :N, 2, 1, 1, 1, 1, 1, '2D', :DIA, :DIA, :DIA, 1, IIF(MOD(:N, 10) = 0, 1, 0), 1, :N + 1, LPAD(:N, 44, '3'), '332260000001');
        INSERT INTO ITENS_VENDA (COD_VEN, ORDEM, COD_EMP, COD_PRO, QUANT, VALOR)
        SELECT %2 + :N, COD_PRO, 2, COD_PRO, 2, VALOR_PRO FROM PRODUTO WHERE COD_PRO BETWEEN MOD(:N, 45) + 1 AND MOD(:N, 45) + 4;
        N = N + 1;
    END
END)";

void leOsItens(Banco& banco, const QString& consulta) {
    Transacao t(banco, Transacao::Instantaneo);
    for (int de = primeira; de < primeira + total; de += 500)
        t.consulta(consulta + " WHERE I.COD_VEN BETWEEN :DE AND :ATE AND I.CANCELADO = 0 ORDER BY I.COD_VEN, I.ORDEM",
            {{"DE", de}, {"ATE", de + 499}});
}

// Gives the most that the heap held meanwhile, in megabytes.
double gera(BancoDeTeste& banco, int dias) {
    int notas = 0;
    size_t pico = 0;
    const auto relata = [&](livros::Andamento tipo, const QString&) {
        // Large blocks are mapped outside the arenas and missing from uordblks, so hblkhd is
        // added. One sample in 1,000 invoices gives 5 for three days and 50 for the month; a peak
        // between samples goes unseen.
        if (tipo == livros::Andamento::NFCe && ++notas % 1000 == 0) pico = std::max(pico, mallinfo2().uordblks + mallinfo2().hblkhd);
    };
    livros::geraEFD(
        banco.banco, {mesFiscal::empresa, mesFiscal::inicio, mesFiscal::inicio.addDays(dias - 1), banco.pasta.filePath("efd.txt"), relata});
    // The invoices are spread evenly, so 3 days must have 50,000 * 3 / 30 = 5,000. Multiplying
    // first keeps the integer division exact.
    if (notas != total * dias / 30) qFatal("The file has %d NFC-e.", notas);
    return double(pico) / 1e6;
}

}  // namespace

int main(int argc, char** argv) {
    QCoreApplication aplicacao(argc, argv);
    BancoDeTeste banco;
    // %1 is the number of invoices and %2 the first COD_VEN, so they run from 1001 to 51000.
    banco.executa(QString(vendas).arg(total).arg(primeira));
    const double poucas = gera(banco, 3), todas = gera(banco, 30);
    const double leitura = segundosDe([&] { leOsItens(banco.banco, sqlDosItensDaNFCe); }, 3),
                 geracao = segundosDe([&] { gera(banco, 30); }, 3);
    std::printf("EFD of 50,000 NFC-e in %.2f s, their items read in %.2f s; ratio %.1f (limit %.0f)\n", geracao, leitura, geracao / leitura,
        limiteDoTempo);
    // Printed only: it shows how much of the reading goes to the tax data, and has no part in the
    // exit code.
    const double semProdutos = segundosDe([&] { leOsItens(banco.banco, "SELECT I.* FROM ITENS_VENDA I"); }, 3);
    std::printf("the items without their products' tax data: %.2f s; ratio %.1f\n", semProdutos, geracao / semProdutos);
    std::printf("heap: %.1f MB for 5,000, %.1f MB for 50,000; ratio %.2f (limit %.2f)\n", poucas, todas, todas / poucas, limiteDaMemoria);
    return geracao / leitura <= limiteDoTempo && todas / poucas <= limiteDaMemoria ? 0 : 1;
}
