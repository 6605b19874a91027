#include "duplicatas.h"

#include "core/session/sessao.h"
#include "platform/base/datas.h"
#include "platform/base/extenso.h"
#include "platform/textprint/texto_impresso.h"

namespace receber {
namespace {

void poeExtenso(TextoImpresso& folha, Currency valor) {
    constexpr int cabemNaLinha = 73;
    const QString texto = Extenso(valor);
    const qsizetype corte = texto.size() <= cabemNaLinha ? texto.size() : texto.left(cabemNaLinha).lastIndexOf(' ') + 1;
    folha.poe(26, 32, texto.left(corte));
    folha.poe(27, 32, texto.mid(corte));
}

void poeSacado(TextoImpresso& folha, int codigo) {
    const Linha cliente = leLinha("SELECT * FROM CLIENTE WHERE COD_CLI = :C", {{"C", codigo}});
    const auto de = [&](const char* coluna) { return cliente[coluna].texto().trimmed(); };
    folha.poe(18, 36, de("COD_CLI") + '-' + de("NOME_CLI"));
    folha.poe(20, 36, de("ENDRES_CLI") + " - " + de("BAIRES_CLI"));
    folha.poe(21, 36, de("CIDRES_CLI"));
    folha.poe(21, 83, de("CEPRES_CLI"));
    folha.poe(21, 108, de("ESTRES_CLI"));
    folha.poe(22, 36, de("CIDRES_CLI"));
    folha.poe(24, 36, de("CNPJ_CLI"));
    if (de("FJ_CLI") == "J") folha.poe(24, 83, de("INSC_ESTADUAL"));
}

}  // namespace

void imprimeDuplicatas(const std::vector<Duplicata>& duplicatas) {
    if (duplicatas.empty()) return;
    TextoImpresso folha("Duplicatas");
    folha.linhasPorPagina = 36;
    folha.colunas = 140;
    folha.caracteresPorPolegada = 17;
    for (const Duplicata& duplicata : duplicatas) {
        if (&duplicata != &duplicatas.front()) folha.novaPagina();
        folha.poe(8, 71, formataData(duplicata.emissao));
        folha.poeValor(13, 25, "#,###,##0.00", duplicata.totalDaFatura);
        folha.poe(13, 45, duplicata.referencia);
        folha.poeValor(13, 68, "#,###,##0.00", duplicata.valor);
        folha.poe(13, 87, QString::number(duplicata.numero).rightJustified(6, '0'));
        folha.poe(13, 100, formataData(duplicata.vencimento));
        poeSacado(folha, duplicata.cliente);
        poeExtenso(folha, duplicata.valor);
    }
    folha.imprime({.visualiza = true});
}

}  // namespace receber
