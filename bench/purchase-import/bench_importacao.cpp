// Saving an imported invoice of 990 different products against the bare inserts of the same rows.
#include <QApplication>
#include <cstdio>

#include "backoffice/stock/base/testing/saldos.h"
#include "backoffice/stock/purchase-import/gravacao_da_nota.h"
#include "backoffice/stock/purchase-import/problemas_da_nota.h"
#include "bench/tempo.h"
#include "core/forms/testing/usuario.h"
#include "tools/sefaz/testing/sefaz_de_teste.h"

using namespace estoque;

namespace {

constexpr double limite = 2;
constexpr int itens = 990, rodadas = 3;

NotaDoFornecedor notaComProdutosNovos() {
    TNFe nfe;
    nfe.Ide.modelo = 55;
    preencheNotaDeTeste(nfe, 1, itens);
    NotaDoFornecedor nota = notaEmTabelas(nfe);
    nota.COD_FOR = 1;
    for (int i = 0; i < itens; ++i) cadastraProduto(nota, i);
    sql("INSERT INTO PRODUTO_TRIBUTACOES_ENT (COD_PROD, COD_EMP, COD_CFOP_DENTRO, ICMS_DENTRO, CST_DENTRO, IPI_DENTRO, ISENTO_PIS_COFINS, "
        "PIS, COFINS) SELECT COD_PRO, 1, 1102, 23, '00', 5, 'N', 1.65, 7.6 FROM PRODUTO");
    return nota;
}

}  // namespace

int main(int argc, char** argv) {
    QApplication aplicacao(argc, argv);
    Usuario u;
    NotaDoFornecedor nota = notaComProdutosNovos();
    double gravacao = 0, insercoes = 0;
    for (int rodada = 0; rodada < rodadas; ++rodada) {
        nota.Nota.poe("CHAVE_NFE", "NFe" + QString::number(rodada));
        Linha entrada;
        gravacao += segundosDe([&] { entrada.poe("COD_ENT", gravaNotaImportada(nota, 1, true)); });
        Tabela linhas = leTabela("SELECT * FROM ITENS_ENTRADA WHERE COD_ENT = :COD_ENT", entrada);
        linhas.calcula("ORDEM", [](const Linha& linha) { return linha["ORDEM"].inteiro() + itens; });
        insercoes += segundosDe([&] {
            escreve([&](Transacao& t) {
                for (const Linha& linha : linhas) t.insere("ITENS_ENTRADA", linha);
            });
        });
    }
    if (saldoDe(60 + itens) != 4 * rodadas || saldosDivergentes() != 0) qFatal("The balances are wrong.");
    std::printf("import of %d items: saved in %.3f s, bare inserts %.3f s; ratio %.2f (limit %.0f)\n", itens, gravacao / rodadas,
        insercoes / rodadas, gravacao / insercoes, limite);
    return gravacao / insercoes <= limite ? 0 : 1;
}
