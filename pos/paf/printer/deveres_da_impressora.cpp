#include "pos/core/deveres_da_impressora.h"

#include "cancela_cupom.h"
#include "platform/controls/mensagem.h"
#include "pos/counter/day/reducao_z.h"
#include "pos/counter/sale/cupom_ecf.h"

namespace pos {

namespace {

// What the closing would have done. A failure is shown, and keeps nobody from selling.
void aposAReducao(QDate movimento) {
    const auto tenta = [](const Acao& dever) {
        try {
            dever();
        } catch (const Erro& erro) {
            relata(erro, "Redução Z");
        }
    };
    const QDate hoje = QDate::currentDate();
    if (movimento < hoje) tenta([&] { CancelarPreVenda(hoje.addDays(-2)); });
    tenta(GerencialMesasAbertas);
}

void GravaReducaoZAutomatica() {
    if (!temImpressoraFiscal()) return;
    concluiCancelamentoInterrompido();
    const TotaisECF reducao = DM.ECF->ultimaReducaoZ();
    if (GravaDadosReducaoZ(reducao)) aposAReducao(reducao.dataMovimento);
}

// A Z would cancel the coupon of a sale that is open: it waits for that sale's end.
bool VerificaEcfBloqueada() {
    if (!temImpressoraFiscal() || DM.venda.iCodVenda > 0) return true;
    concluiCancelamentoInterrompido();
    if (DM.ECF->reducaoZPendente()) {
        GravaReducaoZAutomatica();  // the printer is about to forget its last one
        ReducaoZECF();
        aposAReducao(DM.ECF->ultimaReducaoZ().dataMovimento);
    }
    if (DM.ECF->leituraXPendente()) DM.ECF->leituraX();
    if (!DM.ECF->bloqueada()) return true;
    informa("A Redução Z de hoje já foi emitida: a impressora fiscal só volta a vender amanhã.");
    return false;
}

const bool ligados = (deveresDaImpressora = {GravaReducaoZAutomatica, VerificaEcfBloqueada}, true);

}  // namespace

}  // namespace pos
