#include "composicao_do_kit.h"

ComposicaoDoKit::ComposicaoDoKit(Lugar* lugar)
    : Detalhe(lugar, "", "PRODUTOS_COMPOSICAO",
          {.colunas = {{"PROD.", "COD_PRO_COMPOSICAO"}, {"DESCRIÇÃO", "NOME_PRO"}, {"QUANT.", "QUANT"}, {"UND", "UNIDADE"}},
              .sql = "SELECT C.*, P.NOME_PRO, U.DESCRICAO UNIDADE FROM PRODUTOS_COMPOSICAO C "
                     "JOIN PRODUTO P ON P.COD_PRO = C.COD_PRO_COMPOSICAO JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA",
              .erro = "Erro ao gravar o Produto \nVerifique se está gravado",
              .confirma = "Confirma a Exclusão do Produto?",
              .erroExcluir = "Erro ao excluir o Produto",
              .edita = false,
              .linhas = 8,
              .ordem = "NOME_PRO"}) {
    EdtCodPro.aoSair([this] { LabelUnd = EdtCodPro["UND_SAIDA"]; });
    confere([this] { exige(EdtQuant > 0, "Verifique a quantidade", EdtQuant); });
}

void ComposicaoDoKit::doProduto(const Valor& kit) {
    EdtCodPro.aceita([kit](const Linha& produto) { return produto["COD_PRO"] == kit ? "O produto não pode compor a si mesmo" : ""; });
    saemNaVenda_ = leValor("SELECT COMPOSICAO_VENDA FROM PRODUTO WHERE COD_PRO = :KIT", {{"KIT", kit}}).sim();
    liga({{"COD_PRO", kit}});
}

// Many kits are made ready on purpose, so nobody is asked.
QString ComposicaoDoKit::aviso() const {
    if (saemNaVenda_ || DBGrid.linhas().vazia()) return {};
    return "A venda não baixa estes componentes: falta \"Baixar composição do produto na venda\"";
}
