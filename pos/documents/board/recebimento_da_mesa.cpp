#include "UMesas.h"
#include "pos/core/deveres_da_impressora.h"
#include "pos/core/dm_pdv.h"
#include "pos/counter/sale/conta_no_caixa.h"
#include "pos/counter/sale/cupom_ecf.h"
#include "pos/documents/accounts/impressos_da_conta.h"

using namespace pos;

// Whoever pays all that is left ends the account, and gets what was paid ahead. He may decline the service charge, or give less.
// Not so in a room: its days are not on the account yet.
static void recebeEscolhidos(const Conta& conta, std::vector<ItemEscolhido> escolhidos, const Acao& antesDeEncerrar) {
    const Tabela vivos = conta.itens.filtra([](const Linha& item) { return !item["CANCELADO"].sim(); });
    const int servico = parametrosDaEmpresa()["REST_SERVICO"].inteiro();
    // Another register has received a part meanwhile, and perhaps the odd cent.
    for (ItemEscolhido& item : escolhidos)
        if (const int linha = vivos.procura({{"ORDEM", item.ordem}, {"COD_PRO", servico}}); item.produto == servico && linha >= 0)
            item.quantidade = std::min(item.quantidade, vivos[linha]["QUANT"].moeda());
    const auto pagaDe = [&](const Linha& item) {
        const auto escolhido = std::ranges::find(escolhidos, item["ORDEM"].inteiro(), &ItemEscolhido::ordem);
        return escolhido == escolhidos.end() || item["COD_PRO"] != escolhido->produto ? Currency() : escolhido->quantidade;
    };
    const Tabela restantes = vivos.filtra([&](const Linha& item) { return pagaDe(item) != item["QUANT"].moeda(); });
    const bool comoListado = std::ranges::count_if(vivos, [&](const Linha& item) { return pagaDe(item) > 0; }) == std::ssize(escolhidos);
    const bool soServico = std::ranges::all_of(restantes, [&](const Linha& item) { return item["COD_PRO"] == servico; });
    if (!comoListado || !soServico || (DM.terminal.hotel() && !conta.delivery)) return recebeItensDaConta(conta.CODIGO, escolhidos);
    antesDeEncerrar();
    for (const Linha& recusado : restantes) aceitaServico(conta.CODIGO, recusado, pagaDe(recusado));
    recebeConta(conta.CODIGO, conta.taxaDeEntrega);
    // Where the sale was refused nobody has paid yet, and a cancelled charge would never be asked again.
    if (leConta(conta.CODIGO).status != conta.status) return;
    for (const Linha& recusado : restantes) aceitaServico(conta.CODIGO, recusado, recusado["QUANT"].moeda());
}

void TFrmMesas::acertaServico(Comissao comissao) {
    if (!GeraComissao(conta_.CODIGO, comissao)) mostraErro(erroNaComissao, "Restaurantes");
}

// Refuses, silently after its message, when the account cannot be changed.
void TFrmMesas::geraComissao(Comissao comissao) {
    exigeItemGravado();
    exige(altera([&] { acertaServico(comissao); }));
    limpaItem();
    EdtMesa.focaliza();
}

void TFrmMesas::conferencia() {
    if (retomaRecebimento()) return;
    geraComissao();
    const bool hotel = DM.terminal.hotel();
    if (hotel && !contaDeDelivery() && Tela::executa("TfrmFechamentoHotel", {{"CODIGO", conta_.CODIGO}}).vazia()) return;
    if (altera([this] { imprimeConferencia(conta_.CODIGO); }) && hotel) recebimento();
}

void TFrmMesas::exigeOperador() const {
    exige(vOperadorCaixa_,
        "Você não tem permissão para realizar recebimento. Somente operador de caixa!\rVerifique no Bravimar > Configurações > Usuários.");
}

void TFrmMesas::exigeCaixaPronto() {
    exigeOperador();
    fechaRelatorioInterrompido();
    exige(deveresDaImpressora.VerificaEcfBloqueada() && DM.AbrirCaixaSeFecado());
}

void TFrmMesas::recebe() {
    if (DM.terminal.hotel()) return conferencia();
    if (!retomaRecebimento()) recebimento();
}

// This register's own sale holds the account when the line was lost on the way to it. Nothing on the account can be changed then.
bool TFrmMesas::retomaRecebimento() {
    if (contaDaVendaInacabada() != conta_.CODIGO) return false;
    exigeItemGravado();
    exigeCaixaPronto();
    liberaTodosOsPedidos();
    recebeConta(conta_.CODIGO, conta_.taxaDeEntrega);
    BuscaItens();  // a part payment leaves it open
    return true;
}

void TFrmMesas::recebimento() {
    exigeCaixaPronto();
    geraComissao();
    if (!conta_.conferida()) {
        exige(!conta_.itens.vazia(), "Não é possível efetuar o recebimento, não existe item adicionado!  ");
        exige(conta_.temItemValido(), "Não é possível efetuar o recebimento, não existe item válido adicionado!  ");
        if (!pergunta("Deseja imprimir o cupom sem fazer a conferência?", "Atenção")) return;
    }
    // Without consumption the account ends at once, and with it what was paid ahead.
    const Currency adiantado = conta_.totais().adiantamentos;
    const QString aDevolver =
        "Não há nada a pagar. Devolva ao cliente o adiantamento de R$ " + adiantado.formata() + ".\nEncerrar a conta?";
    if (adiantado > 0 && !conta_.temItemValido() && !pergunta(aDevolver, "Atenção", Resposta::Nao)) return;
    liberaTodosOsPedidos();  // after the sale the kitchen's rows count as delivered
    recebeConta(conta_.CODIGO, conta_.taxaDeEntrega);
    LimpaTudo();
}

void TFrmMesas::AbreTelaItens() {
    if (retomaRecebimento()) return;
    exigeCaixaPronto();
    BuscaItens();
    exige(conta_.temItemValido(), "Não existe itens incluídos !");
    exige(altera([&] { acertaServico(Comissao::Repartida); }));
    const Linha escolha = Tela::executa("TfrmSelecionaItens", {{"CODIGO", conta_.CODIGO}});
    if (escolha.vazia()) return;
    liberaTodosOsPedidos();
    recebeEscolhidos(leConta(conta_.CODIGO), itensEscolhidos(escolha), [this] { exigeItemGravado(); });
    // What this guest has declined is asked of nobody else. Refused where another register receives already: the next F3, F5 or F6 does it.
    try {
        std::ignore = GeraComissao(conta_.CODIGO, Comissao::Repartida);
    } catch (const Recusa&) {
    }
    mostraConta(conta_.CODIGO);
}

void TFrmMesas::retomaVendaAberta() {
    int conta = 0;
    comErro("Erro ao verificar se existe venda em aberto.", [&] { conta = contaDaVendaInacabada(); });
    if (!conta) return;
    informa("Existe venda em aberto! Clique em OK para fechar a venda.", "Fechar Venda");
    recebeConta(conta);
}

void TFrmMesas::vendeNoBalcao() {
    if (!DM.AbrirCaixaSeFecado() || !Tela::executa("TFrmVendasCaixa", {{"MODO", 0}}).vazia()) return BuscaItens();
    exigeItemGravado();
    responde({{"SAIR", "S"}});
    reject();
}
