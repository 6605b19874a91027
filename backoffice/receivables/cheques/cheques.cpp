#include "cheques.h"

#include "core/common/money/como_listado.h"
#include "core/common/money/conta_corrente.h"
#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "platform/base/datas.h"

namespace receber {
namespace {

const QByteArrayList datasEmOrdem{"PRIDEP_CHE", "PRIDEV_CHE", "SEGDEP_CHE", "SEGDEV_CHE", "PAGTODEV_CHE"};

QByteArray proximaData(const Linha& cheque) {
    const int grupo = cheque["GRUPO"].inteiro();
    return grupo == EmAberto ? "PRIDEP_CHE" : grupo == Devolvido ? "SEGDEP_CHE" : "PAGTODEV_CHE";
}

QByteArray dataDoRepasse(const Linha& cheque) { return cheque["DEPOSITO_REPASSE"].inteiro() == 2 ? "SEGDEP_CHE" : "PRIDEP_CHE"; }

Linha semRepasse() { return {{"DEPOSITO_REPASSE", Valor()}, {"COD_REPASSE", Valor()}, {"DESTINO_CHE", Valor()}, {"SELECIONADO_CHE", "N"}}; }

void alteraCheque(Transacao& t, const Linha& listado, const Linha& valores) {
    Linha mostrado{{"VALOR_CHE", listado["VALOR_CHE"]}, {"VENCTO_CHE", listado["VENCTO_CHE"]}};
    for (const QByteArray& data : datasEmOrdem) mostrado.poe(data, listado[data]);
    alteraSeComoListado(t, "CHEQUE", {{"COD_CHE", listado["COD_CHE"]}}, mostrado, valores);
}

// A cheque taken back from a pass-on by emptying its date leaves that pass-on, whose cancellation would else undo the deposit.
void marcaDeposito(Transacao& t, const Linha& cheque, const Deposito& deposito) {
    Linha valores{{"COD_CONTA", deposito.conta}, {proximaData(cheque), deposito.data}};
    if (!cheque["COD_REPASSE"].nulo() && dataDoRepasse(cheque) == proximaData(cheque)) valores.junta(semRepasse());
    alteraCheque(t, cheque, valores);
}

}  // namespace

QDate inicioDosAbertos() {
    const QDate hoje = QDate::currentDate();
    const Valor primeiro = leValor(
        QString("SELECT MIN(C.VENCTO_CHE) FROM CHEQUE C LEFT JOIN CHEQUES_POR_GRUPO G ON G.COD_CHE = C.COD_CHE WHERE ") + abertosNoPeriodo,
        {{"DATAINI", hoje.addYears(-1)}, {"DATAFIN", hoje}});
    return primeiro.nulo() ? hoje : primeiro.data();
}

QString chequesOnde(const QString& condicao, const QString& ordem) {
    return QString(sqlDosCheques) + " WHERE G.COD_CHE IS NOT NULL AND (" + condicao + ") AND {ONDE} ORDER BY " + ordem;
}

QString abertosNoPeriodoOu(const std::vector<GrupoDoCheque>& devolvidos) {
    QString condicao = abertosNoPeriodo;
    for (GrupoDoCheque grupo : devolvidos) condicao += " OR G.GRUPO = " + QString::number(grupo);
    return condicao;
}

void exigeChequeComoListado(Transacao& t, const Linha& listado) { alteraCheque(t, listado, {{"VALOR_CHE", listado["VALOR_CHE"]}}); }

void depositaCheques(Transacao& t, const std::vector<Linha>& cheques, const Deposito& deposito) {
    const Linha parametros =
        t.linha("SELECT LANCAR_CHEQUES_CC, LANCAR_CHEQUE_CAIXA, COD_DOC FROM PARAMETROS WHERE COD_EMP = :EMP", {{"EMP", sessao().iEmp}});
    Currency total;
    for (const Linha& cheque : cheques) {
        const Currency valor = cheque["VALOR_CHE"].moeda();
        total += valor;
        marcaDeposito(t, cheque, deposito);
        if (!parametros["LANCAR_CHEQUES_CC"].sim()) continue;
        lancaNaConta(t, {.conta = deposito.conta,
                            .emissao = deposito.data,
                            .vencimento = deposito.data,
                            .valor = valor,
                            .sentido = LancamentoNaConta::Credito,
                            .situacao = LancamentoNaConta::Pendente,
                            .historico = "DEPÓSITO CHEQUE DE " + cheque["EMITENTE"].texto(),
                            .tipoDeDocumento = parametros["COD_DOC"].inteiro(),
                            .documento = "DEPÓSITO",
                            .cheque = cheque["NUMERO_CHE"].texto()});
    }
    if (!parametros["LANCAR_CHEQUE_CAIXA"].sim()) return;
    const QString historico = "DEPÓSITO EFETUADO EM " + formataData(deposito.data) + " (" + deposito.nomeDaConta.trimmed() + ')';
    t.procedimento("INS_FLUXO", {Valor(), sessao().iEmp, deposito.data, "C", total, historico.left(60), Valor(), sessao().iCaixa});
}

int repassaCheques(Transacao& t, const Tabela& cheques, const QString& destino, QDate data) {
    const int repasse = t.valor("SELECT NEXT VALUE FOR GNT_COD_REPASSE FROM RDB$DATABASE").inteiro();
    for (const Linha& cheque : cheques)
        alteraCheque(t, cheque,
            {{proximaData(cheque), data}, {"DEPOSITO_REPASSE", cheque["GRUPO"].inteiro() == EmAberto ? 1 : 2}, {"COD_REPASSE", repasse},
                {"DESTINO_CHE", destino}});
    return repasse;
}

void cancelaRepasse(Transacao& t, int repasse) {
    const Tabela cheques = t.consulta("SELECT * FROM CHEQUE WHERE COD_REPASSE = :REPASSE WITH LOCK", {{"REPASSE", repasse}});
    exige(!cheques.vazia(), "Este repasse já foi cancelado em outra estação.");
    for (const Linha& cheque : cheques) {
        const QByteArray preenchida = dataDoRepasse(cheque);
        for (const QByteArray& posterior : datasEmOrdem.mid(datasEmOrdem.indexOf(preenchida) + 1))
            exige(cheque[posterior].nulo(),
                "O repasse não pode ser cancelado: o cheque " + cheque["COD_CHE"].texto() + " teve movimento depois dele.");
        alteraCheque(t, cheque, semRepasse().poe(preenchida, Valor()));
    }
}

}  // namespace receber
