#include "forma_pix.h"

#include "platform/base/texto.h"
#include "pos/core/dm_pdv.h"

namespace pos {

namespace {

constexpr int codigoUsual = 7, indiceUsual = 5;

int formaPix(Transacao& t) {
    if (const int existente = t.valor("SELECT MIN(CODIGO) FROM FORMAS_PAGAMENTO WHERE TIPO = 'PI'").inteiro()) return existente;
    const bool tomado = !t.linha("SELECT 1 FROM FORMAS_PAGAMENTO WHERE CODIGO = :C", {{"C", codigoUsual}}).vazia();
    const int codigo = tomado ? Prxcod(t, "FORMAS_PAGAMENTO", "CODIGO") : codigoUsual;
    t.insere("FORMAS_PAGAMENTO", {{"CODIGO", codigo}, {"DESCRICAO", "PIX"}, {"TIPO", "PI"}, {"USA_TEF", "S"}});
    return codigo;
}

}  // namespace

void garanteFormaPix() {
    escreve([](Transacao& t) {
        const int forma = formaPix(t);
        const Tabela indices = t.consulta(
            "SELECT COD_FORMA, TRIM(INDICE) AS INDICE FROM INDICE_FORMA_PAGAMENTO WHERE COD_EMP = :CODEMP AND COD_CAIXA = :CODCAI",
            doCaixa());
        if (indices.procura({{"COD_FORMA", forma}}) >= 0) return;
        int livre = indiceUsual;
        while (indices.procura({{"INDICE", livre}}) >= 0) ++livre;
        t.insere("INDICE_FORMA_PAGAMENTO", {{"COD_EMP", sessao().iEmp}, {"COD_CAIXA", sessao().iCaixa}, {"COD_FORMA", forma},
                                               {"INDICE", comZeros(livre, 2)}, {"DESCRICAO_ECF", "PIX"}});
    });
}

}  // namespace pos
