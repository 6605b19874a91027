#include "impressos_da_conta.h"

#include "contas.h"
#include "core/session/recusa.h"
#include "platform/base/ini.h"
#include "platform/base/texto.h"
#include "pos/core/funcoes_pdv.h"
#include "pos/core/modo.h"
#include "pos/counter/receipts/dm_relatorios.h"
#include "pos/counter/sale/cupom_ecf.h"
#include "pos/counter/sale/indice_gerencial.h"
#include "texto_da_conta.h"

namespace pos {

namespace {

void gravaConferencia(int conta, const ContadoresECF& contadores, const QString& palavra) {
    alteraConta(conta, "Erro ao atualizar a " + palavra + " com o COO e Num.ECF", [&](Transacao& t) {
        t.altera("CONTA_CLIENTE", {{"COO", contadores.COO}, {"CER", contadores.CER}, {"COD_CAI", sessao().iCaixa}}, {{"CODIGO", conta}});
    });
}

// Gives the COO.
int imprimeNoECF(int conta, const QStringList& linhas, int indice, const QString& palavra) {
    const ContadoresECF contadores = RelatorioGerencialECF(linhas, indice).contadores;
    gravaConferencia(conta, contadores, palavra);
    return contadores.COO;
}

void imprimeRecibo(const QStringList& linhas, int largura = TDMRelatorios::colunas) {
    DMRelatorios.Abre_Simula(largura);
    DMRelatorios.Imprime_Strings(linhas);
    DMRelatorios.Fecha_Simula();
}

// Empty when the account is no delivery to somebody.
Linha clienteDaEntrega(const Conta& conta) {
    if (!buscaPonto(conta.ponto).value_or(Ponto{}).delivery) return {};
    return leLinha("SELECT * FROM CLIENTE WHERE COD_CLI = :CLIENTE", {{"CLIENTE", conta.COD_CLI}});
}

FormatoDoTexto formatoDaEntrega() {
    const int recuo = std::clamp(DM.terminal.FRXMargemColuna, 0, 20);
    return {.colunas = DM.terminal.FRXTamanhoColuna == 35 ? 35 : TDMRelatorios::colunas,
        .recuo = recuo,
        .margem = QString(recuo + 1, u' '),
        .agrupaItens = DM.terminal.bAgruparItens,
        .repeteObservacao = LeIni(iniDaEstacao, secaoLocal, "CONFERENCIA_OBS") == "1"};
}

}  // namespace

void imprimeConferencia(int conta) {
    const QString& palavra = palavrasDoModo().ponto;
    QStringList linhas = textoDaConferencia(leContaLivre(conta), DM.terminal.bAgruparItens);
    const int COO = temImpressoraFiscal() ? imprimeNoECF(conta, linhas, IndiceRelGerencial(palavra), palavra) : 0;
    linhas.insert(1, "COO : " + comZeros(COO, 6));
    if (!DM.terminal.hotel()) imprimeRecibo(linhas);
    if (!temImpressoraFiscal()) gravaConferencia(conta, {}, palavra);
}

void imprimeConferenciaDoSelfService(int conta) {
    const QStringList linhas = textoDoSelfService(leContaLivre(conta));
    const QString palavra = "Conta";
    if (temImpressoraFiscal()) return void(imprimeNoECF(conta, linhas, IndiceRelGerencial("MESA"), palavra));
    imprimeRecibo(linhas, colunasDoSelfService);
    gravaConferencia(conta, {}, palavra);
}

void ImprimeDelivery(int conta) {
    const Conta lida = leConta(conta);
    const Linha cliente = clienteDaEntrega(lida);
    if (cliente.vazia()) return;
    const FormatoDoTexto formato = formatoDaEntrega();
    imprimeRecibo(textoDaEntrega(lida, cliente, formato), TDMRelatorios::colunas + int(formato.margem.size()));
}

void ImprimeEntrega(int conta) {
    constexpr int largura = TDMRelatorios::colunas;
    const Conta lida = leConta(conta);
    exige(lida.status == StatusDaConta::Aberta || lida.status == StatusDaConta::EmEntrega, "Pedido já fechado ou cancelado!");
    const Linha cliente = clienteDaEntrega(lida);
    if (cliente.vazia()) return;
    DMRelatorios.Abre_Simula();
    DMRelatorios.Imprime_Negrito(CentralizaString(tituloDaEntrega, largura));
    DMRelatorios.Imprime_Linha(QString(largura, u' '));
    DMRelatorios.Imprime_Strings(blocoDoEndereco(lida, cliente, largura));
    DMRelatorios.Fecha_Simula();
}

}  // namespace pos
