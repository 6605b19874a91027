#include "cancela_cupom.h"

#include "core/common/money/titulos.h"
#include "core/session/recusa.h"
#include "platform/base/ini.h"
#include "platform/controls/mensagem.h"
#include "pos/counter/sale/cupom_ecf.h"

namespace pos {

namespace {

// Noted before the printer is told. That its cancellations have grown shows afterwards that it obeyed.
constexpr char anotacao[] = "MAPARESUMO.INI", secao[] = "CANCELAMENTO";

Currency totalCancelado() {
    const TotaisECF dia = DM.ECF->totaisDoDia();
    return dia.total("Can-T") + dia.total("Can-S");
}

Linha vendaDoCupom(int COO, QDate dia) {
    return leLinha(
        "SELECT FIRST 1 COD_VEN, CHAVE_NFCE FROM VENDAS WHERE COD_EMP = :CODEMP AND COD_CAI = :CODCAI AND DATA_VEN = :DIA "
        "AND CUPOM_FISCAL_VEN = :COO AND CUPOM_FISCAL_VEN > 0 ORDER BY COD_VEN DESC",
        doCaixa({{"COO", COO}, {"DIA", dia}}));
}

void CancelaVendaPorCOO(int COO, QDate dia) {
    const int venda = vendaDoCupom(COO, dia)["COD_VEN"].inteiro();
    if (venda == 0) return;
    VendaCancelada resultado{};
    escreve([&](Transacao& t) { resultado = CancelaVendaFechada(t, venda); });
    if (const QString aviso = avisoDoCancelamento(venda, resultado); !aviso.isEmpty()) informa(aviso);
}

}  // namespace

void CancelaUltimoCupom() {
    concluiCancelamentoInterrompido();
    const int COO = DM.ECF->contadores().COO;
    const QDate hoje = QDate::currentDate();
    if (const Linha venda = vendaDoCupom(COO, hoje); !venda.vazia()) {
        exige(venda["CHAVE_NFCE"].vazio(), "Esta venda tem NFC-e. Cancele-a no Gerenciamento de NFCe.");
        Transacao t(*sessao().banco, Transacao::SoLeitura);
        exigeVendaCancelavel(t, venda["COD_VEN"].inteiro());
    }
    GravaIni(anotacao, secao, "ANTES", Valor(totalCancelado()).texto());
    GravaIni(anotacao, secao, "DIA", Valor(hoje).texto());
    GravaIni(anotacao, secao, "COO", QString::number(COO));
    try {
        CancelaUltimoCupomECF();
    } catch (const Erro&) {
        concluiCancelamentoInterrompido();  // the note must not outlive a refusal, and the failure may have been only the paper's cut
        throw;
    }
    concluiCancelamentoInterrompido();
}

void concluiCancelamentoInterrompido() {
    const int COO = LeIni(anotacao, secao, "COO").toInt();
    if (COO == 0) return;
    if (DM.ECF->contadores().COO > COO && totalCancelado() > Valor(LeIni(anotacao, secao, "ANTES")).moeda())
        comErro("O cupom foi cancelado, mas a venda ainda não: ela será cancelada antes da próxima.",
            [&] { CancelaVendaPorCOO(COO, Valor(LeIni(anotacao, secao, "DIA")).data()); });
    GravaIni(anotacao, secao, "COO", "0");
}

}  // namespace pos
