/*
 * Passes the fiscal menu's requests to the printer and turns the results into messages or text.
 * Tax rates also go to the database: codigoDa builds one code for each, which LeAliquotasECF lists
 * and numeraAliquotas stores.
 */
#include "manutencao_ecf.h"

#include "cupom_ecf.h"
#include "platform/controls/mensagem.h"
#include "pos/counter/nfce/utilidades_fiscais.h"

namespace pos {

namespace {

// "03T1700"
QString codigoDa(const AliquotaECF& aliquota) {
    // A service rate of 5% at index 02 gives "02S0500": the format pads to 05.00, and the
    // separator is then removed.
    return aliquota.indice + (aliquota.iss ? "S" : "T") + RetiraPontoVirgula(aliquota.percentual.formata(u"00.00"));
}

}  // namespace

void ImprimeLMF(const LeituraDaMemoria& leitura) {
    // An open report has to be closed before the printer can start another reading.
    fechaRelatorioInterrompido();
    if (temImpressoraFiscal()) DM.ECF->leMemoria(leitura);
}

bool ProgramaAliquotaECF(bool iss, Currency percentual) {
    if (!pergunta("Confirma a programação da alíquota ", "Programação de Alíquota")) return false;
    DM.ECF->programaAliquota(percentual, iss);
    // Follows the programming, so that the new rate is already among those read back from the
    // printer.
    escreve(numeraAliquotas);
    return true;
}

void numeraAliquotas(Transacao& t) {
    if (!temImpressoraFiscal()) return;
    // Rows that already hold the right code are not written again.
    for (const AliquotaECF& aliquota : DM.ECF->aliquotas())
        t.executa(
            "UPDATE INDICE_ECF SET INDICE_R03 = :CODIGO "
            "WHERE COD_EMP = :CODEMP AND COD_CAI = :CODCAI AND INDICE_ECF = :INDICE AND INDICE_R03 <> :CODIGO",
            doCaixa({{"CODIGO", codigoDa(aliquota)}, {"INDICE", aliquota.totalizador()}}));
}

QString LeAliquotasECF() {
    QString linhas;
    for (const AliquotaECF& aliquota : DM.ECF->aliquotas()) linhas += codigoDa(aliquota) + "\r\n";
    return linhas;
}

void ProgramaRelatorioGerencialECF(int indice, const QString& nome) {
    DM.ECF->programaRelatorio(indice, nome);
    informa("Relatório Gerencial programado");
}

bool VerificaValorGT() {
    try {
        DM.ECF->confereGrandeTotal();
        return true;
    } catch (const Erro& erro) {
        mostraErro(erro.texto());
        return false;
    }
}

QString HorarioVeraoECF() {
    if (!temImpressoraFiscal()) return {};
    return DM.ECF->horarioDeVerao() ? "Impressora programada para horário de verão" : "Impressora não programada para horário de verão";
}

QString VersaoProgramaECF() { return temImpressoraFiscal() ? "BVNFCe 2.0" : ""; }

}  // namespace pos
