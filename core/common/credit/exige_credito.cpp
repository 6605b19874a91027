/*
 * Stops an action for a customer who may not have credit. The objections that a password can lift
 * are gathered first, then his situation is shown if there is cause, and last one release is asked
 * for each objection. The first refusal ends the check, and the later passwords are not asked for.
 */
#include "exige_credito.h"

#include "core/common/money/juros.h"
#include "core/common/release/liberacao.h"
#include "core/forms/telas.h"

namespace {

struct Ressalva {
    QString aviso;
    MotivoDaLiberacao motivo;
};

// The smaller of the company's and his own; 0 is none.
int atrasoMaximoDo(const Linha& cliente) {
    // With both set the smaller counts: 30 and 5 give 5. With one at 0 the larger is the one that
    // is set: 0 and 5 give 5.
    const int daEmpresa = cliente["ATRASO_MAXIMO"].inteiro(), dele = cliente["ATRAZO_MAXIMO_CLI"].inteiro();
    return daEmpresa > 0 && dele > 0 ? std::min(daEmpresa, dele) : std::max(daEmpresa, dele);
}

std::vector<Ressalva> ressalvasDo(const Linha& cliente) {
    const int atrasoMaximo = atrasoMaximoDo(cliente);
    const Tabela devidas = parcelasDevidas(cliente["COD_CLI"].inteiro(), QDate::currentDate());
    std::vector<Ressalva> ressalvas;
    // Only more days than the maximum count: 18 days late pass with 18 and not with 17.
    if (atrasoMaximo > 0 && !devidas.vazia() && devidas[0]["DIAS"].inteiro() > atrasoMaximo)
        ressalvas.push_back({"O Cliente ultrapassou o atraso máximo", MotivoDaLiberacao::Atraso});
    // Owing exactly the limit still passes.
    if (cliente["CONTROLAR_LIMITE"].sim() && devidas.soma("TOTAL") > cliente["LIMITE_CLI"].moeda())
        ressalvas.push_back({"Cliente sem Saldo, verifique o Limite do Cliente", MotivoDaLiberacao::Credito});
    return ressalvas;
}

}  // namespace

void exigeCredito(int codigo, Peca& foco, OpCredito op) {
    const Linha cliente = leLinha(
        "SELECT C.COD_CLI, C.ATIVO_CLI, C.BLOQUEADO_CLI, C.CONTROLAR_LIMITE, C.LIMITE_CLI, C.ATRAZO_MAXIMO_CLI, P.CLIENTE_PADRAO_VENDA, "
        "P.ATRASO_MAXIMO "
        "FROM CLIENTE C LEFT JOIN PARAMETROS P ON P.COD_EMP = :CODEMP WHERE C.COD_CLI = :C",
        {{"C", codigo}});
    const bool bloqueado = cliente["BLOQUEADO_CLI"].sim(), padrao = cliente["CLIENTE_PADRAO_VENDA"] == codigo;
    // The default customer passes even when deactivated, but not when blocked.
    exige(padrao || cliente["ATIVO_CLI"] != "N", "Cliente Desativado!", foco);
    std::vector<Ressalva> ressalvas;
    // No password lifts a block, so the debts of a blocked customer are not even read.
    if (!bloqueado && !padrao && !op.liberado) ressalvas = ressalvasDo(cliente);

    if (bloqueado) informa("Cliente Bloqueado");
    if (!padrao && (op.comSituacao || bloqueado || !ressalvas.empty())) Tela::executa("TFrmSitCli", {{"COD_CLI", codigo}});
    // The text is empty because the user was told before the situation window opened.
    exige(!bloqueado, "", foco);
    for (const Ressalva& ressalva : ressalvas) {
        informa(ressalva.aviso);
        exige(pedeSenhaDeLiberacao(ressalva.motivo), "", foco);
    }
}
