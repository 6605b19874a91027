#include <QScopeGuard>

#include "UMesas.h"
#include "core/forms/pede.h"
#include "platform/base/diario.h"
#include "pos/core/dm_pdv.h"
#include "pos/counter/sale/pagamento_antecipado.h"
#include "pos/documents/accounts/cozinha.h"
#include "pos/documents/accounts/impressos_da_conta.h"

using namespace pos;

namespace {

bool emAtendimento(const Conta& conta) { return conta.status == StatusDaConta::Aberta || conta.status == StatusDaConta::EmEntrega; }

// A colleague's line is left to him, since he may still be typing.
bool esqueceuDeEnviar(const Linha& item) { return item["DESTA_ESTACAO"].sim() && esperaLiberacao(item); }
bool faltaNaCozinha(const Linha& item) { return item["DESTA_ESTACAO"].sim() && item["PEDIDO_FECHADO"].sim() && item["POR_IMPRIMIR"].sim(); }

std::optional<ClienteDaConta> SelecionaClienteLimite(int ponto, const QString& numero, const Linha& atuais = {}) {
    const Linha escolha = Tela::executa("TfrmLimite", Linha{{"VALOR", ValorDiaria(ponto)}, {"QUARTO", numero}}.junta(atuais));
    if (escolha.vazia()) return {};
    return ClienteDaConta{escolha["COD_CLI"].inteiro(), escolha["VALOR"].moeda(), escolha.ou("DT_PREV_SAIDA").dataHora(),
        escolha.ou("COD_RESERVA").inteiro()};
}

}  // namespace

void TFrmMesas::abrePonto(const QString& digitado) {
    exigeItemGravado();
    const QString numero = digitado.isEmpty() ? conta_.numero : digitado;
    const int naTela = conta_.CODIGO;
    const Valor garcom = EdtCodVend, nomeDoGarcom = EdtNomeVend;
    EdtMesa = digitado;  // it has been left
    if (liberaPedidoPendente() && contaDeDelivery()) acao([this] { ofereceEndereco(); });
    LimpaTudo();
    if (numero.isEmpty()) return;

    const QString& palavra = palavrasDoModo().ponto;
    const auto ponto = pontoQueAtende(numero);
    if (!ponto) throw Recusa(palavra + " inexistente!", &EdtMesa, "Controle de " + palavra);
    // On the other page a slot that is out for delivery would seem free, and get a second account.
    viraPara(ponto->delivery);
    if (ponto->status == StatusDaConta::EmLimpeza) {
        if (pergunta(palavra + " está em conferência/limpeza deseja liberar?")) LiberaQuarto(ponto->COD);
        return thAtualizaMesas_.agora();
    }
    const int aberta = contaDoPonto(ponto->COD, naPaginaDeDelivery());
    if (!aberta) return iniciaAtendimento(*ponto);
    mostraConta(aberta);
    if (aberta != naTela) return;
    EdtCodVend = garcom;  // who serves them has not changed
    EdtNomeVend = nomeDoGarcom;
}

void TFrmMesas::iniciaAtendimento(const Ponto& ponto) {
    const bool delivery = naPaginaDeDelivery();
    EdtMesa = ponto.numero();
    const QScopeGuard semConta([this] { conta_ ? void() : EdtMesa.limpa(); });
    if (!pergunta("Iniciar o Atendimento " + doAtendimento(delivery) + "?")) return;
    std::optional<ClienteDaConta> escolha;
    if (fLimiteConsumo_ || delivery) {
        escolha = SelecionaClienteLimite(ponto.COD, ponto.numero());
        if (!escolha) return;
    }
    const ContaAberta aberta = abreConta(ponto.COD, escolha);
    mostraConta(aberta.conta);
    thAtualizaMesas_.agora();
    if (!aberta.nova) return escolha ? informa("O atendimento já foi iniciado em outro terminal: confira o cliente.") : void();
    if (delivery) return pedeObservacaoDaEntrega();
    if (DM.terminal.hotel()) abreJanelaDaConta("TfrmDadosHospedesAcompanhates");
}

void TFrmMesas::AlterarCliente() {
    const bool semDiaria = DM.terminal.hotel() && conta_.VALOR_DIARIA == 0;  // opened before the room had its product
    if (!fLimiteConsumo_ && !contaDeDelivery() && !semDiaria) return;
    Linha atuais{{"COD_CLI", conta_.COD_CLI}, {"DT_PREV_SAIDA", conta_.DT_PREV_SAIDA}};
    if (const Currency combinado = DM.terminal.hotel() ? conta_.VALOR_DIARIA : conta_.limite; combinado > 0) atuais.poe("VALOR", combinado);
    const auto escolha = SelecionaClienteLimite(conta_.ponto, conta_.numero, atuais);
    if (!escolha || !altera([&] { pos::AlterarCliente(conta_.CODIGO, *escolha); })) return;
    if (DM.terminal.hotel()) abreJanelaDaConta("TfrmDadosHospedesAcompanhates");
}

void TFrmMesas::mostraConta(int codigo) {
    poeNaTela(leConta(codigo));
    if (conta_) EdtCodVend.focaliza();
}

void TFrmMesas::BuscaItens() {
    if (conta_) poeNaTela(leConta(conta_.CODIGO));
}

Valor TFrmMesas::numeroNaTela() const { return conta_ ? Valor(conta_.numero).longo() : Valor(); }

// An account that was closed meanwhile, here or at another station, leaves the screen.
void TFrmMesas::poeNaTela(Conta lida) {
    conta_ = std::move(lida);
    if (!emAtendimento(conta_)) return LimpaTudo();
    pedidoPendente_ = std::ranges::any_of(conta_.itens, esqueceuDeEnviar);
    EdtMesa = numeroNaTela();
    const bool cresceu = conta_.itens.tamanho() > DBGrid.linhas().tamanho();
    Tabela itens = conta_.itens;
    itens.calcula("PAR", [n = 0](const Linha&) mutable { return Valor(n++ % 2); });
    DBGrid.carrega(std::move(itens));
    if (cresceu) DBGrid.vaiPara(conta_.itens.tamanho() - 1);
    acertaConta();
}

// However it ends, the screen then shows what is stored. False after a failure, and when the account is gone.
bool TFrmMesas::altera(const Acao& mudanca) {
    const bool feita = acao(mudanca);
    BuscaItens();
    return feita && conta_;
}

void TFrmMesas::novoAtendimento() {
    exigeItemGravado();
    if (liberaTodosOsPedidos() && contaDeDelivery()) acao([this] { imprimeDelivery(); });
    LimpaTudo();
}

// Also those that another station has not released, or never will, and those that a kitchen printer has failed to print. False when there
// was nothing to release. A failure is shown, and keeps nobody from going on to the next table.
bool TFrmMesas::liberaTodosOsPedidos() {
    bool havia = std::exchange(pedidoPendente_, false);
    pedido_ = {};
    if (conta_ && !acao([&] { havia |= enviaPedido(conta_.CODIGO); })) avisadas_ << conta_.CODIGO;
    return havia;
}

// A colleague may still be typing his.
bool TFrmMesas::liberaPedidoPendente() {
    if (pedidoPendente_) return liberaTodosOsPedidos();
    imprimeOQueFalta();
    return false;
}

// A ticket that was lost on its way. While a printer is broken, who was told once to call the cook is not told again at each table.
void TFrmMesas::imprimeOQueFalta() {
    if (std::ranges::none_of(conta_.itens, faltaNaCozinha)) return;
    const auto imprime = [this] { ImprimePedidosCopa(conta_.CODIGO); };
    if (!avisadas_.contains(conta_.CODIGO)) return acao(imprime) ? void() : void(avisadas_ << conta_.CODIGO);
    try {
        imprime();
    } catch (const Erro& erro) {
        anota(erro.texto());
    }
}

void TFrmMesas::LimpaTudo() {
    conta_ = {};
    pedido_ = {};
    pedidoPendente_ = false;
    Pontos->destaca(0);  // a joined tile opens another's account, which may have been here before
    DBGrid.esvazia();
    EdtMesa.limpa();
    EdtMesa.focaliza();
    limpaItem();
    EdtCodVend = garcomPadrao;
    EdtNomeVend = nomeDoGarcomPadrao_;
    acertaConta();  // a question may come before the action ends
    thAtualizaMesas_.agora();
}

void TFrmMesas::abreJanelaDaConta(const QString& tela) {
    Tela::executa(tela, {{"CODIGO", conta_.CODIGO}});
    BuscaItens();
}

// What is pending goes to the kitchen afterwards, or its ticket would name the table that was left.
void TFrmMesas::transfere() {
    const QString origem = EdtMesa.texto();
    exigeItemGravado();
    const Linha feita = Tela::executa("TFrmTransfMesa", {{"ORIGEM", origem}});
    BuscaItens();
    if (!feita.vazia()) abrePonto(feita["DESTINO"].texto());
}

// An order that was still pending is not cooked. The account is read anew, since colleagues may have served its guests meanwhile.
void TFrmMesas::cancelaConta() {
    if (EdtMesa.temFoco()) assenta();
    exige(bool(conta_), "Nenhuma mesa válida está selecionada, por favor selecione a mesa!", EdtMesa);
    if (!Autenticar("Autenticação de supervisor - Cancelar mesa").AUTORIZADO) return;
    BuscaItens();
    exige(bool(conta_), semContaACancelar);
    const TotaisDaConta totais = conta_.totais();
    const QString palavra = conta_.delivery ? "Delivery" : palavrasDoModo().ponto;
    const QString qual = nomeEValor(palavra + ' ' + EdtMesa.texto(), totais.total());
    const QString devolucao = pedidoDeDevolucao(aDevolverDaConta(conta_.CODIGO));
    if (!pergunta(qual + devolucao + "Confirma o cancelamento da mesa?", "Atenção", Resposta::Nao)) return;
    altera([&] {
        pos::cancelaConta(conta_.CODIGO, totais.itens);
        informa("O lançamento da mesa selecionada foi cancelado! ");
    });
}

// Nobody has cooked what the kitchen was never told of.
void TFrmMesas::saiParaEntrega() {
    BuscaItens();
    if (!conta_) return;
    const Tabela esquecidos = conta_.itens.filtra([](const Linha& item) { return !item["CANCELADO"].sim() && item["POR_IMPRIMIR"].sim(); });
    QStringList nomes;
    for (const Linha& item : esquecidos) nomes << item["PRODUTO"].texto();
    const QString aviso = "A cozinha ainda não recebeu:\n" + nomes.join(u'\n') + "\n\nO pedido saiu para entrega mesmo assim?";
    if (conta_.status == StatusDaConta::Aberta && !nomes.isEmpty() && !pergunta(aviso, "Delivery", Resposta::Nao)) return;
    if (altera([this] { TransporteDelivery(conta_.CODIGO); })) imprimeDelivery();
}

void TFrmMesas::imprimeDelivery() {
    if (pergunta("Deseja imprimir as informações de entrega agora?", "Delivery")) ImprimeDelivery(conta_.CODIGO);
}

void TFrmMesas::ofereceEndereco() {
    if (leConta(conta_.CODIGO).enderecoImpresso || !pergunta("Deseja imprimir o endereço do cliente?")) return;
    marcaEnderecoImpresso(conta_.CODIGO);
    imprimeDelivery();
}

void TFrmMesas::pedeObservacaoDaEntrega() {
    BuscaItens();
    if (!conta_) return;
    const QString titulo = "Observações da entrega";
    if (const auto texto = pedeTexto(titulo, titulo, {.inicial = conta_.DELIVERY_OBS, .linhas = 6}))
        altera([&] { gravaObservacaoDaEntrega(conta_.CODIGO, *texto); });
}

void TFrmMesas::pedeTaxaDeEntrega() {
    if (!contaDeDelivery()) return;
    const QString titulo = "Nova taxa de entrega";
    if (const auto taxa = pedeValor(titulo, titulo, {.inicial = conta_.taxaDeEntrega, .semNegativo = true}))
        altera([&] { alteraTaxaDeEntrega(conta_.CODIGO, *taxa); });
}
