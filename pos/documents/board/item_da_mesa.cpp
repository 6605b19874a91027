#include <QApplication>

#include "UMesas.h"
#include "core/forms/conferencias.h"
#include "pos/core/dm_pdv.h"

using namespace pos;

void TFrmMesas::ligaItem() {
    EdtCodVend.aoSair([this] { confereGarcom(); });
    EdtCodPro.aoMudar([this] { limpaProduto(); });
    EdtCodPro.aoSair([this] {
        if (!EdtCodPro.vazio()) poeProduto(buscaProdutoDaConta(EdtCodPro.texto()));
    });
    EdtQuant.confere([this] { return EdtQuant < 0 ? "Quantidade menor que zero" : ""; });
    recusaNumeroNoBotao(BtnGravar, confiraAQuantidade);
    const auto semProdutoVolta = [this] { EdtQuant.temFoco() && EdtCodPro.vazio() ? EdtCodPro.focaliza() : void(); };
    connect(qApp, &QApplication::focusChanged, this, semProdutoVolta, Qt::QueuedConnection);
}

void TFrmMesas::confereGarcom() {
    EdtNomeVend.limpa();
    try {
        EdtNomeVend = nomeDoGarcom(EdtCodVend.codigo());
    } catch (const Recusa& recusa) {
        throw Recusa(recusa.texto(), &EdtCodVend);
    }
}

void TFrmMesas::consultaGarcom() {
    const Linha garcom = Tela::executa("TFrmConsVend");
    if (garcom.vazia()) return;
    EdtCodVend = garcom["COD_VEND"];
    confereGarcom();
    EdtCodPro.focaliza();
}

void TFrmMesas::consultaProduto() {
    const Linha escolhido = Tela::executa("TFrmConsProdPDV");
    if (!escolhido.vazia() && poeProduto(produtoDaConta(escolhido["COD_PRO"].inteiro()))) EdtCodPro.focaliza();
}

// False when it still lacks its weight.
bool TFrmMesas::poeProduto(const std::optional<ProdutoDaConta>& produto, Currency quantidade) {
    limpaProduto();
    EdtCodPro = produto ? Valor(produto->COD_PRO) : Valor();
    exige(produto.has_value(), "Produto não Cadastrado", EdtCodPro);
    produto_ = produto;
    EdtNomePro = produto->NOME_PRO;
    EdtValor = produto->preco;
    EdtQuant = produto->quantidadeDaEtiqueta.value_or(quantidade);
    if (produto->pedeValores) {
        const Linha valores = Tela::executa("TfrmQuantidadePreco", {{"QUANTIDADE", EdtQuant}, {"VALOR", EdtValor}});
        if (!valores.vazia()) {
            EdtQuant = valores["QUANTIDADE"];
            EdtValor = valores["VALOR"];
        }
    }
    return !produto->pesar || DM.terminal.iModeloBalanca == semBalanca || pesa();
}

// No refusal: the product field would count as not left, and ask the scale again before any weight could be typed.
bool TFrmMesas::pesa() {
    const Currency peso = Tela::executa("TfrmBalanca", {{"PRODUTO", produto_->NOME_PRO}, {"SO_O_PESO", "S"}})["QUANT"].moeda();
    EdtQuant = peso > 0 ? peso : 1;
    if (peso > 0) return true;
    informa("Verifique a Balança");
    EdtQuant.focaliza();
    return false;
}

void TFrmMesas::InsereItensGrupo(const QString& letra) {
    if (!DM.VerificaTecla(letra)) return;
    if (const auto marcado = outroMarcado()) exigeContaDaTela(*marcado);  // once for all of them
    const Linha escolhidos = Tela::executa("TfrmGrupoTeclas", {{"TECLA", letra}});
    if (escolhidos.vazia()) return;
    for (int i = 0; conta_ && escolhidos.tem("PRODUTO" + QString::number(i)); ++i) {
        const auto valor = [&](const QString& nome) { return escolhidos[nome + QString::number(i)]; };
        // One that is refused does not take the others with it.
        acao([&] {
            if (poeProduto(produtoDaConta(valor("PRODUTO").inteiro()), valor("QUANTIDADE").moeda())) gravaItem();
        });
    }
    limpaItem();
    EdtMesa.focaliza();
}

void TFrmMesas::gravaItem() {
    assenta();
    exige(produto_.has_value(), {}, EdtCodPro);
    if (const auto marcado = outroMarcado()) exigeContaDaTela(*marcado);  // also a free one: the dish may be for new guests
    const NovoItem item{produto_->COD_PRO, EdtQuant, EdtValor, EdtCodVend.codigo(), EdtObs.texto()};
    try {
        lancaItem(conta_.CODIGO, item, &pedido_);
        pedidoPendente_ = true;
    } catch (const RecusaDoItem& recusa) {
        BuscaItens();  // another station may have blocked it, or used its limit
        Peca* const campos[] = {&EdtCodPro, &EdtCodVend, &EdtCodPro, &EdtQuant};
        throw Recusa(recusa.texto(), campos[recusa.motivo]);
    } catch (const Erro& erro) {
        relata(erro, classe());
    }
    EdtCodPro.focaliza();
    limpaItem();
    comErro("O item pode ter sido gravado. Antes de digitá-lo outra vez, abra de novo o atendimento " + doAtendimento(conta_.delivery) +
                " e confira.",
        [this] { BuscaItens(); });
}

// Before the account is finished or left. After "Não" Enter stores what was typed. Whoever is already typing for the next table changes
// nothing there: in the quantity his dish would be so many of this product.
void TFrmMesas::exigeItemGravado() {
    if (EdtCodPro.vazio()) return;
    EdtMesa = numeroNaTela();
    Pontos->marcaODestacado();
    produto_ ? ::exigeItemGravado(true, &BtnGravar, nomeEValor(EdtNomePro.texto(), EdtTotalItem)) : ::exigeItemGravado(true);
    limpaItem();
    EdtCodPro.focaliza();
}

void TFrmMesas::cancelaItem() {
    const Linha item = DBGrid.atual();
    if (item.vazia() || item["CANCELADO"].sim()) return;
    const TAuthUser supervisor = Autenticar("Autenticação de supervisor - Cancelar Item");
    if (!supervisor.AUTORIZADO || !pergunta(perguntaDoCancelamento(item), "Atenção")) return;
    altera([&] { cancelaItemDaConta(conta_.CODIGO, item["ORDEM"].inteiro(), item["COD_PRO"].inteiro(), supervisor); });
}

void TFrmMesas::limpaProduto() {
    produto_.reset();
    EdtNomePro.limpa();
    EdtValor.limpa();
    EdtQuant.limpa();
}

// Asks the server nothing, so that the screen can be cleared without it.
void TFrmMesas::limpaItem() {
    limpaProduto();
    EdtCodPro.limpa();
    EdtObs.limpa();
}
