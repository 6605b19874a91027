#pragma once

#include "core/forms/reais.h"

namespace pagar {

// Without WHERE: the entry is F and its account C. The stored amount is binary, so it is read in cents.
inline constexpr char sqlDoFluxo[] =
    "SELECT F.COD, F.MOTIVO, F.DATA_MOVIMENTO, F.DATA_MOVIMENTO DATA, F.HORA_MOVIMENTO, F.DC, F.ESPECIE, F.COD_CTP, F.COD_CTR, F.COD_EMP, "
    "CAST(F.VALOR_MOVIMENTO AS NUMERIC(18,2)) VALOR_MOVIMENTO, C.DESCRICAO, TRIM(C.CONTA) || ' - ' || C.DESCRICAO CENTROCUSTO "
    "FROM FLUXO_CAIXA F LEFT JOIN CENTRO_CUSTO C ON C.CODIGO = F.COD_CENTROCUSTO";

struct TotaisDoDia {
    explicit TotaisDoDia(Lugar* lugar) : em(lugar) {}
    void le(QDate dia);  // none gives zeros

    Lugar* const em;
    TReais total_c{em, "Total Créditos :"}, total_d{em, "Total Débitos :"}, c_d{em, "Créditos - Débitos :"};
    TReais valor_inicial{em, "Valor inicial do caixa :"}, subtotal{em, "Subtotal :"};
};

// Colours the entries of a list by their direction, and says so in the foot.
struct CoresDoFluxo : TLegenda {
    explicit CoresDoFluxo(TDBGrid& grade);
};

}  // namespace pagar
