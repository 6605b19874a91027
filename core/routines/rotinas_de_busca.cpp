#include "rotinas_de_busca.h"

#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "platform/base/caminhos.h"
#include "platform/base/texto.h"

namespace {

// A scanner may deliver anything: what the column cannot hold is in no row, and an empty text is nobody's code.
int codigoPeloTexto(const QString& campo, const QString& tabela, const QString& chave, const QString& texto) {
    if (texto.trimmed().isEmpty() || texto.size() > sessao().banco->estrutura(tabela).campo(chave)->tamanho) return 0;
    return leValor("SELECT FIRST 1 " + campo + " FROM " + tabela + " WHERE " + chave + " = :COD", {{"COD", texto}}).inteiro();
}

}  // namespace

Currency BuscaEstoqueProduto(int produto, int empresa) {
    Valor soma;
    comErro("Erro ao buscar o estoque do produto", [&] {
        soma = leValor("SELECT SUM(ESTOQUE) FROM ESTOQUE WHERE COD_PRO = :P AND COD_EMP = :E", {{"P", produto}, {"E", empresa}});
    });
    return soma.moeda();
}

int CodigoBarraProduto(const QString& barra) { return codigoPeloTexto("COD_PRO", "PRODUTO", "CODIGO_BARRA_PRO", barra); }

int CodigoBarraEmbalagem(const QString& barra) { return codigoPeloTexto("CODIGO", "PRODUTO_EMBALAGENS", "CODIGO_BARRA", barra); }

int BuscaFormaPagamento(const QString& tipo) {
    int codigo = 0;
    comErro("erro ao buscar o código da forma de pagamento",
        [&] { codigo = codigoPeloTexto("CODIGO", "FORMAS_PAGAMENTO", "TIPO", tipo.trimmed()); });
    return codigo;
}

bool MovimentoMesmoUF(const QString& uf) { return leValor("SELECT EST_EMP FROM EMPRESA WHERE COD_EMP = :CODEMP").texto().trimmed() == uf; }

Currency consumoPadrao() {
    constexpr Currency semParametro = 200;
    const Valor parametro = parametrosDaEmpresa()["REST_CONSUMOPADRAO"];
    return parametro.vazio() ? semParametro : parametro.moeda();
}

void VerificarTabelaCEST() {
    if (!leValor("SELECT FIRST 1 1 FROM CEST").nulo()) return;
    const QString script = deUtf8Ou1252(leArquivo("SCRIPTS\\cest_tab.sql"));
    escreve([&](Transacao& t) { t.script(script); });
}
