/*
 * Holds rules on codes that several kinds of record share. Some functions rewrite a freight or
 * payment code, held in its latest form, into the one that the period's layout expects; others
 * check participants and accounts and report through `exige`, which never stops the writing.
 */
#include "sped_documentos.h"

#include "sped_arquivo.h"
#include "sped_checagens.h"

namespace sped {

// Accepts "02" to "05"; the size is tested first so that both characters exist.
bool anulado(const QString& COD_SIT) { return COD_SIT.size() == 2 && COD_SIT[0] == u'0' && COD_SIT[1] >= u'2' && COD_SIT[1] <= u'5'; }

bool noBrasil(const QString& COD_PAIS) { return COD_PAIS == u"1058" || COD_PAIS == u"01058"; }

void freteSemTransporteProprio(Texto& IND_FRT) {
    if (IND_FRT == tfProprioPorContaRemetente) IND_FRT = tfPorContaEmitente;
    if (IND_FRT == tfProprioPorContaDestinatario) IND_FRT = tfPorContaDestinatario;
}

void freteAntigo(Texto& IND_FRT) {
    freteSemTransporteProprio(IND_FRT);
    // Own transport was folded in above, so "3" ends as "1". The `else` matters, since separate
    // tests would carry "0" on through "1" and "2" back to "0". For the same reason a code must be
    // converted only once.
    if (IND_FRT == tfPorContaEmitente)
        IND_FRT = "1";
    else if (IND_FRT == tfPorContaDestinatario)
        IND_FRT = "2";
    else if (IND_FRT == tfPorContaTerceiros)
        IND_FRT = "0";
}

void pagamentoDoPeriodo(const TFiscSPED& a, Texto& IND_PGTO) {
    // Either code gives "2" under the layout from July 2012 and "9" before it, so repeating the
    // call changes nothing.
    if (IND_PGTO == tpOutros || IND_PGTO == tpSemPagamento) IND_PGTO = a.vale(desde(20120701)) ? tpOutros : tpSemPagamento;
}

void confereParticipante(const TFiscSPED& a, const QString& COD_PART, const QString& NOME, const QString& CNPJ, const QString& CPF) {
    a.exige(funChecaCNPJ(CNPJ), "(0-0150) %1-%2, o CNPJ \"%3\" digitado é inválido!", COD_PART, NOME, CNPJ);
    a.exige(funChecaCPF(CPF), "(0-0150) %1-%2, o CPF \"%3\" digitado é inválido!", COD_PART, NOME, CPF);
}

void confereConta(const TFiscSPED& a, const QString& COD_NAT_CC, const QString& IND_CTA) {
    a.exige(constaEm(COD_NAT_CC, u"01,02,03,04,05,09,10,99"),
        "(0-0500) O código da natureza da conta/grupo de contas \"%1\" digitado é inválido!", COD_NAT_CC);
    a.exige(IND_CTA == u"S" || IND_CTA == u"A", "(0-0500) O indicador \"%1\" do tipo de conta, deve ser informado  S ou A!", IND_CTA);
}

}  // namespace sped
