#include "partida_do_pdv.h"

#include "UAtualizaEstoque.h"
#include "UPadraoPafEcf.h"
#include "core/forms/telas.h"
#include "core/shell/login/partida.h"
#include "platform/files/programas.h"
#include "pos/core/dm_pdv.h"

namespace pos {

namespace {

int numero(const QString& chave) { return LeIni(iniDoTerminal, secaoLocal, chave).toInt(); }

bool configurado() { return !LeIni(iniDoTerminal, secaoLocal, "CaminhoBanco").isEmpty() && numero("Empresa") > 0 && numero("Caixa") > 0; }

enum class Carga { Feita, Configurar, Desistiu };

Carga carregaTerminal() {
    if (!configurado()) return Carga::Configurar;
    try {
        conectaAoBanco(iniDoTerminal);
        sessao().iCaixa = numero("Caixa");
        sessao().entraNaEmpresa(numero("Empresa"));
        if (leLinha("SELECT 1 FROM CAIXA WHERE COD_EMP = :CODEMP AND COD_CAI = :CODCAI", doCaixa()).vazia())
            return informa("Caixa não Cadastrado"), Carga::Configurar;
        DM.inicia();
        return Carga::Feita;
    } catch (const Erro& erro) {
        DM.TextoLog(erro.texto());
        mostraErro(erro.texto());
        return pergunta("Deseja configurar o terminal?", {}, Resposta::Nao) ? Carga::Configurar : Carga::Desistiu;
    }
}

bool entra(const QStringList& argumentos) {
    if (argumentos.size() >= 2) return entraComSenha(argumentos[0].toUpper(), argumentos[1]), true;
    return pedeLogin({.verificaVersao = false, .escolheEmpresa = false, .menuFiscal = [] { Tela::executa("TFrmMenuFiscal"); }});
}

}  // namespace

std::unique_ptr<QWidget> abrePontoDeVenda(const QStringList& argumentos) {
    if (!garanteInstanciaUnica("BVNFCe")) return informa("O BVNFCe já está aberto neste computador."), nullptr;
    for (Carga carga; (carga = carregaTerminal()) != Carga::Feita;)
        if (carga == Carga::Desistiu || Tela::executa("TfrmPrincipal").vazia()) return nullptr;
    if (!entra(argumentos)) return nullptr;

    auto principal = std::make_unique<TFrmPadraoPafECf>();
    if (!tirandoFoto()) AtualizaEstoque(*principal);
    if (tirandoFoto() && Tela::existe("TFrmVendasCaixa") && DM.VerificaCaixaAberto() && !DM.CaixaFechado())
        QTimer::singleShot(0, principal.get(), &TFrmPadraoPafECf::vendas);
    return principal;
}

}  // namespace pos
