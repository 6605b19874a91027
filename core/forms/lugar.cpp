#include "diario.h"
#include "direitos.h"
#include "falha_do_banco.h"
#include "telas.h"

QWidget* Lugar::montaFolha(int colunas) {
    auto* widget = new QWidget;
    auto* folha = new Folha(widget);
    folha->colunas = colunas;
    colocaPecas(*folha);
    return widget;
}

void Lugar::colocaPecas(Folha& folha) {
    for (Peca* peca : pecas_) peca->coloca(folha);
}

Peca::Peca(Lugar* lugar) : lugar_(*lugar) {
    lugar_.pecas_.push_back(this);
    janela().todas_.push_back(this);
}

// Members go before their window does, and its widgets still send events then.
Peca::~Peca() { janela().viva_ = false; }

void Peca::focaliza() { janela().focaliza(*this); }

bool Peca::temFoco() const {
    const QWidget* foco = janela().focusWidget();
    return foco && controle() && (foco == controle() || controle()->isAncestorOf(foco));
}

void Peca::tecla(const QString& tecla, const QString& texto, Acao acao) {
    std::erase_if(teclas_, [&](const Tecla& outra) { return outra.tecla == QKeySequence(tecla); });
    if (acao) teclas_.push_back({QKeySequence(tecla), texto, std::move(acao)});
}

void exige(bool condicao, const QString& texto) {
    if (!condicao) throw Recusa(texto);
}

void exige(bool condicao, const QString& texto, Peca& foco) {
    if (!condicao) throw Recusa(texto, &foco);
}

void exigeDireito(const QString& funcao, char tipo) {
    if (!funcao.isEmpty() && !Acesso(funcao, tipo)) throw Recusa("Você não tem permissão para efetuar esta operação.", nullptr, "Aviso");
}

void comErro(const QString& mensagem, const Acao& trabalho) {
    try {
        trabalho();
    } catch (const Recusa&) {
        throw;
    } catch (const ErroBanco& erro) {
        throw ErroBanco(erro.tipo, mensagem + '\n' + erro.texto(), erro.motor, erro.comando);
    } catch (const std::exception& erro) {
        throw Erro(mensagem + '\n' + QString::fromUtf8(erro.what()));
    }
}

void relata(const std::exception& erro, const QString& onde) {
    const QString texto = QString::fromUtf8(erro.what());
    if (texto.isEmpty()) return;
    if (const auto* recusa = dynamic_cast<const Recusa*>(&erro)) return informa(texto, recusa->titulo);
    if (const auto* doBanco = dynamic_cast<const ErroBanco*>(&erro)) return relataFalhaDoBanco(onde, *doBanco);
    anota(onde + ": " + texto);
    mostraErro(texto);
}
