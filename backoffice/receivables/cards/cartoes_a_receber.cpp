#include "cartoes_a_receber.h"

#include "core/common/money/cartoes.h"
#include "core/forms/leitura_filtrada.h"

namespace receber {

Tabela buscaCartoes(TForm& janela, const QString& onde, const QString& ordem, const Linha& valores) {
    Tabela cartoes = leFiltrada(janela, QString(sqlDosCartoes) + " WHERE " + onde + " AND {ONDE} ORDER BY " + ordem, valores);
    cartoes.calcula("LIQUIDO", [](const Linha& cartao) { return liquidoDoCartao(cartao["VALOR"].moeda(), cartao["TAXA"].moeda()); });
    return cartoes;
}

void TotaisDosCartoes::soma(const Tabela& cartoes) {
    bruto = cartoes.soma("VALOR");
    taxa = cartoes.soma("VALOR") - cartoes.soma("LIQUIDO");
    acrescimo = cartoes.soma("ACRESCIMO");
    desconto = cartoes.soma("DESCONTO");
    liquido = cartoes.soma("LIQUIDO");
}

TAdministradora::TAdministradora(Lugar* lugar, const QString& falta, const QString& naoCadastrada)
    : TUmOuTodos(lugar, "Administradora", "TFrmConsAdmCartaoCredito", "B.CODIGO_ADMINISTRADORA", {},
          {.falta = falta, .naoCadastrado = naoCadastrada}) {}

TBandeiraDaAdministradora::TBandeiraDaAdministradora(Lugar* lugar, const TAdministradora& administradora)
    : TComboBox(lugar, "Bandeira", {}, {}, {.colunas = 2}), administradora_(administradora) {}

void TBandeiraDaAdministradora::atualiza() {
    mostra(administradora_.visivel());
    if (const int codigo = administradora_["CODIGO"].inteiro(); std::exchange(listada_, codigo) != codigo) {
        escolhe(-1);
        itens({});
        comErro("Erro ao buscar as bandeiras", [&] {
            itens(
                de(leTabela("SELECT CODIGO, TRIM(IIF(CODIGO < 10, '0', '')) || CODIGO || '-' || DESCRICAO FROM BANDEIRAS_CARTAO "
                            "WHERE CODIGO_ADMINISTRADORA = :ADM ORDER BY CODIGO",
                    {{"ADM", codigo}})));
        });
    }
    TComboBox::atualiza();
}

void TBandeiraDaAdministradora::restringe(QStringList& onde, Linha& valores) {
    if (!visivel_) return;
    exige(indice() >= 0, "A administradora não tem bandeiras cadastradas");
    onde << "C.CODIGO_BANDEIRA = :BANDEIRA";
    valores.poe("BANDEIRA", valor());
}

}  // namespace receber
