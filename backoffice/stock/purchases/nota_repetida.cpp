#include "nota_repetida.h"

#include "core/forms/telas.h"
#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "platform/base/lista_abreviada.h"
#include "platform/base/texto.h"

namespace estoque {
namespace {

// A short number is part of very many others; the question must fit the screen.
constexpr int maisNotasListadas = 15;

QString linhaDaNota(const Linha& entrada) {
    return '[' + entrada["COD_EMP"].texto() + "] " + enchePelaDireita(entrada["COD_ENT"].texto(), 6) + "  " +
           enchePelaDireita(entrada["NUMNF_ENT"].texto(), 6) + "  " + enchePelaDireita(entrada["RAZAO_FOR"].texto(), 35) + "  " +
           enchePelaEsquerda("R$ " + entrada["TOTAL_ENT"].moeda().formata(), 10);
}

}  // namespace

bool NotaRepetida::aceita(const QString& condicao, const Linha& valores) {
    condicao_ = condicao;
    valores_ = valores;
    ultima_ = 0;
    return aceitaAsNovas();
}

bool NotaRepetida::aceitaAsNovas() {
    int ultima = 0;
    Tabela entradas;
    comErro("Erro ao verificar se o documento já foi lançado", [&] {
        ultima = leValor("SELECT MAX(COD_ENT) FROM ENTRADAS").inteiro();
        entradas = leTabela(
            "SELECT E.COD_EMP, E.COD_ENT, E.NUMNF_ENT, E.TOTAL_ENT, F.RAZAO_FOR FROM ENTRADAS E JOIN FORNECEDOR F ON F.COD_FOR = E.COD_FOR "
            "WHERE E.COD_ENT > :ULTIMA AND " +
                condicao_ + " ORDER BY CHAR_LENGTH(E.NUMNF_ENT), E.COD_ENT DESC",
            Linha(valores_).poe("ULTIMA", ultima_));
    });
    const QString linhas = linhasAbreviadas(entradas, maisNotasListadas, linhaDaNota);
    if (!entradas.vazia() && !pergunta("Documento existente na(s) entrada(s):\n" + linhas, "Atenção", Resposta::Nao)) return false;
    ultima_ = ultima;
    return true;
}

}  // namespace estoque
