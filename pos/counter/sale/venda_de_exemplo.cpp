#include "venda_de_exemplo.h"

#include "cupom_ecf.h"
#include "fecha_cupom.h"
#include "venda_em_curso.h"

namespace pos {

static std::weak_ptr<Banco> bancoDoExemplo;  // DM outlives the database of a test

void caixaDeExemplo() {
    bancoDoExemplo = sessao().banco;
    DM.inicia();
    if (!DM.VerificaCaixaAberto()) AberturaCaixaECF(QDateTime::currentDateTime(), 0);
    DM.VerificaFicha();
}

int vendaDeExemplo(const std::vector<ItemDeExemplo>& itens) {
    if (!DM.ECF || bancoDoExemplo.lock() != sessao().banco) caixaDeExemplo();
    if (DM.ECF->estado() != EstadoECF::livre) CancelaVenda(usuarioDaSessao());
    if (DM.venda.iCodVenda) DM.novaVenda();
    IniciaVenda();
    for (const ItemDeExemplo& item : itens) {
        const Linha produto = leLinha(
            "SELECT P.CODIGO_BARRA_PRO, P.DESC_CUPOM, P.VALOR_PRO, U.DESCRICAO, X.INDICE_ECF FROM PRODUTO P "
            "JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA "
            "LEFT JOIN INDICE_ECF X ON X.COD_EMP = :CODEMP AND X.COD_CAI = :CODCAI AND X.COD_GRP = P.ICMS_CF_EST WHERE P.COD_PRO = :P",
            doCaixa({{"P", item.produto}}));
        RegistraItem({.iCodProduto = item.produto,
            .sCodigoBarra = produto["CODIGO_BARRA_PRO"].texto(),
            .sDescricao = produto["DESC_CUPOM"].texto(),
            .sUnidade = produto["DESCRICAO"].texto(),
            .sIndice = produto["INDICE_ECF"].texto().trimmed(),
            .cQuantidade = item.quantidade,
            .cUnitario = item.preco.value_or(produto["VALOR_PRO"].moeda()),
            .cDesconto = item.desconto});
    }
    return DM.venda.iCodVenda;
}

void pagaExemplo(int forma, Currency valor) {
    RegistraPagamentoEfetuado(
        {.CODFORMA = forma, .VALOR = valor, .INDICE = DM.BuscaIndiceForma(forma), .DESCRICAO = DM.BuscaDescricaoFormaNaECF(forma)});
}

}  // namespace pos
