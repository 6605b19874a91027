#include "barra_de_atalhos.h"

#include <QGridLayout>
#include <QMenu>
#include <QStackedWidget>
#include <QToolButton>

#include "core/forms/telas.h"
#include "platform/controls/abas.h"
#include "platform/controls/clique_duplo.h"
#include "platform/controls/estilo.h"

namespace {

// Its picture invites to a double click, which would open two windows. The second half takes the keyboard from the one that the first has
// opened, and so gives it back.
struct BotaoDeAtalho : QToolButton {
    bool event(QEvent* evento) override {
        if (!sobraDoClique(*this, *evento)) return QToolButton::event(evento);
        if (const auto abertas = Tela::abertas(); !abertas.isEmpty()) abertas.first()->activateWindow();
        return true;
    }
};

QToolButton* novoBotao(const QString& rotulo, Icone icone, int lado, QColor cor, Qt::ToolButtonStyle forma) {
    auto* botao = new BotaoDeAtalho;
    daPapel(botao, "atalho");
    botao->setText(rotulo);
    botao->setIcon(imagemDoIcone(icone, lado, cor));
    botao->setIconSize({lado, lado});
    botao->setToolButtonStyle(forma);
    return botao;
}

// The first of `atalhos`, with the items of its popup behind it. Null when there is nothing for it to do.
QToolButton* botaoDoAtalho(std::span<const Atalho> atalhos, const DireitosDoMenu& direitos) {
    const auto vale = [&](const Atalho& atalho) { return direitos.permite(atalho.codigo) && Comando::de(atalho).existe(); };
    const auto acaoDe = [](const Atalho& atalho) { return [comando = Comando::de(atalho)] { comando.executa(); }; };
    const Atalho& atalho = atalhos.front();
    std::vector<Atalho> itens;
    for (size_t i = 1; i < atalhos.size() && atalhos[i].nivel > atalho.nivel; ++i)
        if (vale(atalhos[i])) itens.push_back(atalhos[i]);
    if (itens.empty() && !vale(atalho)) return nullptr;

    QToolButton* botao = novoBotao(atalho.rotulo, atalho.icone, 30, azul, Qt::ToolButtonTextUnderIcon);
    const bool telaEstreita = areaDeTrabalho(botao).width() < 1000;  // a small one with larger fonts
    botao->setMinimumSize(telaEstreita ? 90 : 118, 66);
    if (itens.empty()) {
        QObject::connect(botao, &QToolButton::clicked, botao, acaoDe(atalho));
        return botao;
    }
    botao->setMenu(new QMenu(botao));
    botao->setPopupMode(QToolButton::InstantPopup);
    for (const Atalho& item : itens) botao->menu()->addAction(item.rotulo, botao, acaoDe(item));
    return botao;
}

}  // namespace

BarraDeAtalhos::BarraDeAtalhos(const DireitosDoMenu& direitos, std::function<void()> sai) : abas_(new Abas), paginas_(new QStackedWidget) {
    daPapel(this, "faixa");
    auto* saida = new QWidget;
    daPapel(saida, "faixa");
    auto* canto = new QHBoxLayout(saida);
    canto->setContentsMargins(0, 0, medida::vao, 1);
    QToolButton* botaoSair = novoBotao("Sair do Sistema", Icone::Sair, 18, tinta, Qt::ToolButtonTextBesideIcon);
    botaoSair->setIconSize({24, 18});  // room before the caption
    canto->addWidget(botaoSair);
    connect(botaoSair, &QToolButton::clicked, this, std::move(sai));

    auto* grade = new QGridLayout(this);
    grade->setContentsMargins(0, 0, 0, 1);
    grade->setSpacing(0);
    grade->setColumnStretch(0, 1);
    grade->addWidget(abas_, 0, 0);
    grade->addWidget(paginas_, 1, 0, 1, 2);
    montaPaginas(direitos);
    grade->addWidget(saida, 0, 1);  // last in the order of Tab
    paginas_->setVisible(abas_->count() > 0);
    connect(abas_, &Abas::currentChanged, paginas_, &QStackedWidget::setCurrentIndex);
}

void BarraDeAtalhos::montaPaginas(const DireitosDoMenu& direitos) {
    const auto atalhos = atalhosDoMenu();
    const char* titulo = "";
    QHBoxLayout* fila = nullptr;
    for (size_t i = 0; i < atalhos.size(); ++i) {
        if (atalhos[i].nivel == 0) {
            titulo = atalhos[i].rotulo;
            fila = nullptr;
        }
        QToolButton* botao = atalhos[i].nivel == 1 ? botaoDoAtalho(atalhos.subspan(i), direitos) : nullptr;
        if (!botao) continue;
        if (!fila) {
            fila = new QHBoxLayout(paginas_->widget(paginas_->addWidget(new QWidget)));
            fila->setContentsMargins(8, 6, 8, 6);
            fila->setSpacing(4);
            fila->addStretch();
            abas_->addTab(titulo);
        }
        fila->insertWidget(fila->count() - 1, botao);
    }
}

void BarraDeAtalhos::viraPagina(int passo) {
    if (const int paginas = abas_->count(); paginas > 0) abas_->setCurrentIndex((abas_->currentIndex() + passo + paginas) % paginas);
}
