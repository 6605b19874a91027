#include "partida_do_pdv.h"

#include <QScopeGuard>

#include "UAtualizaEstoque.h"
#include "UPadraoPafEcf.h"
#include "core/forms/telas.h"
#include "core/shell/login/partida.h"
#include "platform/base/datas.h"
#include "platform/database/demora_do_servidor.h"
#include "platform/files/programas.h"
#include "pos/core/deveres_da_impressora.h"
#include "pos/core/dm_pdv.h"
#include "pos/core/espera.h"
#include "pos/core/linha_de_comando.h"
#include "pos/counter/nfce/envia_nfce.h"
#include "pos/counter/sale/manutencao_ecf.h"

namespace pos {

namespace {

int numero(const QString& chave) { return LeIni(iniDoTerminal, secaoLocal, chave).toInt(); }

bool configurado() { return !LeIni(iniDoTerminal, secaoLocal, "CaminhoBanco").isEmpty() && numero("Empresa") > 0 && numero("Caixa") > 0; }

enum class Carga { Feita, Configurar, Desistiu };

Carga carregaTerminal() {
    if (!configurado()) return Carga::Configurar;
    try {
        conectaAoBanco(iniDoTerminal);
        if (const QString diferenca = diferencaDeVersao("BVNFCe"); !diferenca.isEmpty()) throw Erro(diferenca);
        sessao().iCaixa = numero("Caixa");
        sessao().entraNaEmpresa(numero("Empresa"));
        if (leLinha("SELECT 1 FROM CAIXA WHERE COD_EMP = :CODEMP AND COD_CAI = :CODCAI", doCaixa()).vazia()) {
            informa("Caixa não Cadastrado");
            return Carga::Configurar;
        }
        DM.inicia();
        DM.ocupaCaixa();
        return Carga::Feita;
    } catch (const Erro& erro) {
        DM.TextoLog(erro.texto());
        mostraErro(erro.texto());
        return pergunta("Deseja configurar o terminal?", {}, Resposta::Nao) ? Carga::Configurar : Carga::Desistiu;
    }
}

bool entra(const QStringList& argumentos) {
    if (argumentos.size() >= 2) {
        entraComSenha(argumentos[0].toUpper(), argumentos[1]);
        return true;
    }
    return pedeLogin({.verificaVersao = false, .escolheEmpresa = false, .menuFiscal = [] { Tela::executa("TFrmMenuFiscal"); }});
}

void avisaDemora(const std::function<void()>& espera) {
    const Espera aviso("Aguardando o servidor do banco de dados...");
    espera();
}

void confereData() {
    const QDate antes = QDate::currentDate(), doServidor = leValor("SELECT CURRENT_DATE FROM RDB$DATABASE").data();
    if (doServidor == antes || doServidor == QDate::currentDate()) return;
    informa(QString("A data deste computador (%1) não é a do servidor (%2).\nAcerte o relógio antes de vender.")
                .arg(formataData(antes), formataData(doServidor)));
}

void avisaImpressoraParada() {
    const QString& falha = DM.terminal.sFalhaDaImpressora;
    if (!falha.isEmpty()) mostraErro(falha + "\nO caixa segue sem impressora fiscal: as vendas não terão cupom.");
}

// Before the closing can be reached: a new Z makes the printer forget what a power cut kept from being recorded.
void acertaComAImpressora() {
    try {
        if (DM.terminal.temImpressora()) escreve(numeraAliquotas);
        deveresDaImpressora.GravaReducaoZAutomatica();
    } catch (const Erro& erro) {
        DM.TextoLog(erro.texto());
        mostraErro(erro.texto());
    }
}

}  // namespace

std::unique_ptr<QWidget> abrePontoDeVenda(const QStringList& argumentos) {
    if (!garanteInstanciaUnica("BVNFCe")) {
        informa("O BVNFCe já está aberto neste computador.");
        return nullptr;
    }
    defineAvisoDeDemora(avisaDemora);
    auto seDesistir = qScopeGuard([] { DM.encerra(); });  // the register is free for others again
    TForm::perguntaAoSair = false;
    for (Carga carga; (carga = carregaTerminal()) != Carga::Feita;)
        if (carga == Carga::Desistiu || Tela::executa("TfrmPrincipal").vazia()) return nullptr;
    avisaImpressoraParada();
    if (!entra(argumentos)) return nullptr;
    sParamArquivoVenda = argumentos.value(2);
    confereData();
    acertaComAImpressora();
    if (!tirandoFoto()) completaArquivosDasNFCe();

    auto principal = std::make_unique<TFrmPadraoPafECf>();
    if (!tirandoFoto()) AtualizaEstoque(*principal);
    seDesistir.dismiss();
    if (tirandoFoto() && DM.VerificaCaixaAberto() && !DM.CaixaFechado()) QTimer::singleShot(0, principal.get(), &TFrmPadraoPafECf::vendas);
    return principal;
}

}  // namespace pos
