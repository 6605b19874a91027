#include "manutencao_ecf.h"

#include <QDir>

#include "cupom_ecf.h"
#include "platform/base/caminhos.h"
#include "platform/controls/mensagem.h"
#include "pos/counter/nfce/utilidades_fiscais.h"

namespace pos {

namespace {

QString arquivoDoEspelho(const LeituraDaMemoria& leitura) {
    if (leitura.tipo == LeituraDaMemoria::ArquivoMFD) return "C:\\PAF_ECF\\MFD_DATA.txt";
    if (leitura.tipo == LeituraDaMemoria::Detalhe) return leitura.dataInicial.isValid() ? "EspelhoMFD_Data.txt" : "EspelhoMFD_COO.txt";
    return leitura.tipo == LeituraDaMemoria::FiscalCompleta ? "C:\\PAF_ECF\\EspelhoLMFC.txt" : "C:\\PAF_ECF\\EspelhoLMFS.txt";
}

}  // namespace

void ImprimeLMF(const LeituraDaMemoria& leitura) {
    if (temImpressoraFiscal()) DM.ECF->leMemoria(leitura);
}

void GravaEspelho(LeituraDaMemoria leitura, const std::function<void(const QString&)>& assina) {
    if (!temImpressoraFiscal()) return;
    leitura.arquivo = caminhoParaGravar(arquivoDoEspelho(leitura));
    DM.ECF->leMemoria(leitura);
    assina(leitura.arquivo);  // first: a file that was announced may be taken away
    informa("Arquivo gravado em : \r" + QDir::toNativeSeparators(leitura.arquivo));
}

bool ProgramaAliquotaECF(bool iss, Currency percentual) {
    if (!pergunta("Confirma a programação da alíquota ", "Programação de Alíquota")) return false;
    DM.ECF->programaAliquota(percentual, iss);
    return true;
}

QString LeAliquotasECF() {
    QString linhas;
    for (const AliquotaECF& aliquota : DM.ECF->aliquotas())
        linhas += aliquota.indice + (aliquota.iss ? "S" : "T") + RetiraPontoVirgula(aliquota.percentual.formata(u"00.00")) + "\r\n";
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
