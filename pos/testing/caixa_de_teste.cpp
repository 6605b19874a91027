/*
 * Puts a register in a known state for tests by writing keys to the terminal's ini and rows to the
 * database, then has DM pick them up. The settings go in before DM reads, restarts or changes
 * mode, since what is written later would wait for the next load.
 */
#include "caixa_de_teste.h"

#include <QRegularExpression>

#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/base/segredos.h"
#include "platform/fiscal-printer/impressora_simulada.h"

using namespace pos;

CaixaDeTeste::CaixaDeTeste() {
    const std::pair<const char*, QString> chaves[] = {{"CaminhoBanco", sessao().banco->conexao().endereco}, {"Empresa", "1"},
        {"Caixa", "1"}, {"VENDA_ESPELHO", "S"}, {"TELAS_FECHAMENTO", "S"}, {"PASTA_NFCE", estacao.filePath("BVNFCe")}};
    for (const auto& [chave, valor] : chaves) GravaIni(iniDoTerminal, secaoLocal, chave, valor);
    caixaDeExemplo();
}

CaixaDeTeste::~CaixaDeTeste() { DM.encerra(); }

void CaixaDeTeste::configura(const QString& chave, const QString& valor) {
    GravaIni(iniDoTerminal, secaoLocal, chave, valor);
    DM.carregaTerminal();
}

void CaixaDeTeste::entraComo(const QString& usuario) {
    // The user is switched in the session alone: no password is asked and DM is not restarted.
    sessao().iCodUsu = leValor("SELECT COD_USU FROM USUARIO WHERE NOME_USU = :NOME", {{"NOME", usuario}}).inteiro();
    sessao().sUsuario = usuario;
}

void CaixaDeTeste::reinicia() { DM.inicia(); }

void CaixaDeTeste::ligaImpressoraFiscal(bool diaPorAbrir) {
    GravaIni(iniDoTerminal, secaoLocal, "ModeloECF", QString::number(ImpressoraSimulada::modelo));
    // Deletes just the rows with no closing date, before DM starts again, so days already closed
    // stay on record.
    if (diaPorAbrir) sql("DELETE FROM ABRE_FECHA_CAIXA WHERE COD_EMP = :CODEMP AND COD_CAI = :CODCAI AND DATA_FECHA IS NULL", doCaixa());
    reinicia();
    // Several indexes may share a group, hence DISTINCT: each pair of rate and service flag is
    // programmed once, in a fixed order.
    const Tabela aliquotas = leTabela(
        "SELECT DISTINCT G.ICMS_SERVICO_GRP, G.ALIQUOTA_GRP FROM GRUPO_ICMS G JOIN INDICE_ECF X ON X.COD_GRP = G.COD_GRP "
        "WHERE X.COD_EMP = :CODEMP AND X.COD_CAI = :CODCAI AND G.TIPO_GRP = 'TRI' AND G.ALIQUOTA_GRP > 0 ORDER BY 1, 2",
        doCaixa());
    for (const Linha& aliquota : aliquotas) DM.ECF->programaAliquota(aliquota["ALIQUOTA_GRP"].moeda(), aliquota["ICMS_SERVICO_GRP"].sim());
}

// Only spaces are squeezed; line breaks stay, so a test can still match by line.
QString CaixaDeTeste::papel() { return QString::fromUtf8(leArquivo(ImpressoraSimulada::papel)).replace(QRegularExpression(" +"), " "); }

void CaixaDeTeste::emiteCom(const QString& certificado, const QString& senha, const QString& idCsc, const QString& csc) {
    const Linha parametros{{"NUMERO_SERIE_CERTIFICADO", certificado}, {"SENHA_CERTIFICADO", protege(senha)}, {"NFCE_ID_TOKEN", idCsc},
        {"NFCE_TOKEN", protege(csc)}, {"NFCE_AMBIENTE", 1}};
    // The parameters are written before mirror mode is left.
    escreve([&](Transacao& t) { t.altera("PARAMETROS", parametros, {{"COD_EMP", sessao().iEmp}}); });
    DM.VendaEspelho(false);
}
