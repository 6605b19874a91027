/*
 * Creates the header and block openings before a caller adds records, and checks the period when
 * generation starts.
 */
#include "sped_pis_cofins.h"

#include "platform/base/datas.h"

using namespace sped::contribuicoes;

TFiscSPEDPisCofins::TFiscSPEDPisCofins() {
    cria(sped::Com<TRegistro0000, TRegistro0001, TRegistroA001, TRegistroC001, TRegistroD001, TRegistroF001, TRegistroI001, TRegistroM001,
        TRegistroP001, TRegistro1001>{});
    ultimo<TRegistro0000>().COD_VER = vlVersao100;
    ultimo<TRegistro0001>().IND_MOV = imComDados;
}

void TFiscSPEDPisCofins::confereInicio() {
    const QDate hoje = QDate::currentDate();
    // A period that ends today passes; only a later DT_FIN gives the warning.
    exige(DT_FIN <= hoje, "CHECAGEM INICIAL: A data final \"%1\" não pode ser superior a data atual \"%2\"!", formataData(DT_FIN),
        formataData(hoje));
}
