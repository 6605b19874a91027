#include "promocoes.h"

#include "core/session/sessao.h"

namespace {

const QString emVigor = "M.DATA_TERMINO >= :DATA AND M.DATA_INICIO <= :HOJE AND (M.COD_EMP IS NULL OR M.COD_EMP = :CODEMP)";

// A price that stays is not written: every write enters the history of changed products.
void zeraAsVencidas(Transacao& t, const Linha& quando) {
    t.executa(
        "UPDATE PRODUTO P SET PROMOCAO_PRO = 0 WHERE PROMOCAO_PRO > 0 "
        "AND NOT EXISTS (SELECT 1 FROM PROMOCOES M WHERE M.COD_PRO = P.COD_PRO AND " +
            emVigor + ')',
        quando);
}

// Of two that end on the same day, the newer one holds.
void aplicaAsVigentes(Transacao& t, const Linha& quando) {
    const QString vigentes =
        "SELECT COD_PRO, VALOR_PROMOCAO FROM PROMOCOES M WHERE " + emVigor + " ORDER BY DATA_TERMINO DESC, COD_PROMOCAO";
    std::map<int, Currency> precos;
    for (const Linha& promocao : t.consulta(vigentes, quando)) precos[promocao["COD_PRO"].inteiro()] = promocao["VALOR_PROMOCAO"].moeda();
    for (const auto& [produto, preco] : precos)
        t.executa("UPDATE PRODUTO SET PROMOCAO_PRO = :PRECO WHERE COD_PRO = :PRODUTO AND PROMOCAO_PRO IS DISTINCT FROM :PRECO",
            {{"PRECO", preco}, {"PRODUTO", produto}});
}

}  // namespace

int Promocao::inclui(Transacao& t, int produto) const {
    return t.procedimento("SP_INSERT_PROMOCAO", {produto, inicio, termino, preco, empresa, tipo})["CODIGO"].inteiro();
}

void Promocao::altera(Transacao& t, int codigo, int produto) const {
    const Linha colunas{{"COD_PRO", produto}, {"DATA_INICIO", inicio}, {"DATA_TERMINO", termino}, {"VALOR_PROMOCAO", preco},
        {"COD_EMP", empresa}, {"TIPO_PROMOCAO", tipo}};
    if (t.altera("PROMOCOES", colunas, {{"COD_PROMOCAO", codigo}}) == 0) throw Erro("O registro foi excluído por outra estação.");
}

QString recusaDoPeriodo(QDate inicio, QDate termino, QDate hoje) {
    if (!inicio.isValid() || !termino.isValid()) return "Data Inválida";
    if (termino < inicio) return "O término tem que ser maior que o início";
    if (termino < hoje) return "O término tem que ser maior ou igual hoje";
    return {};
}

void AtualizacaoDePromocoes::executa(const std::function<void(const QString&)>& anuncia) const {
    const Linha quando{{"DATA", data}, {"HOJE", hoje}, {"CODEMP", sessao().iEmp}};
    escreve([&](Transacao& t) {
        anuncia("Zerando as promoções... Aguarde!");
        zeraAsVencidas(t, quando);
        anuncia("Incluindo as Promoções... Aguarde!");
        aplicaAsVigentes(t, quando);
        if (!programados) return;
        anuncia("Atualizando os preços programados... Aguarde!");
        t.executa("UPDATE PRODUTO SET VALOR_PRO = PRECO_PROGRAMADO, PRECO_PROGRAMADO = 0 WHERE PRECO_PROGRAMADO > 0");
    });
}
