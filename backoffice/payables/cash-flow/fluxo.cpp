#include "fluxo.h"

namespace pagar {

static constexpr QColor fundoDoDebito{255, 145, 145}, fundoDoCredito{187, 255, 187};

void TotaisDoDia::le(QDate dia) {
    const Linha soma = dia.isValid() ? leLinha("SELECT * FROM SOMA_FLUXOS(:CODEMP, :DIA)", {{"DIA", dia}}) : Linha();
    total_c = soma["TOTAL_C"];
    total_d = soma["TOTAL_D"];
    c_d = soma["VALOR_MOVIMENTOS"];
    valor_inicial = soma["VALOR_INCIAL"];
    subtotal = soma["VALOR_TOTAL"];
}

CoresDoFluxo::CoresDoFluxo(TDBGrid& grade)
    : TLegenda(&grade.janela(), {{.texto = "Débito", .fundo = fundoDoDebito}, {.texto = "Crédito", .fundo = fundoDoCredito}}) {
    grade.corDoFundo = [](const Linha& movimento) { return movimento["DC"] == "D" ? fundoDoDebito : fundoDoCredito; };
}

}  // namespace pagar
