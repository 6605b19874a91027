/*
 * Turns the flat, level-numbered item table into nested menus and decides what of them shows. The
 * constructor records one entry per table item; HabilitaMenu stores the user's rights in these
 * entries, and acompanhaEmpresa refreshes the hotel flag. Both lead to acertaVisiveis, the latter
 * only when the flag changed, and there rights, flag and existing screens are combined.
 */
#include "barra_de_menus.h"

#include <QCoreApplication>
#include <QShortcutEvent>
#include <ranges>

#include "core/session/sessao.h"
#include "platform/controls/estilo.h"

BarraDeMenus::BarraDeMenus(std::function<void()> sai) {
    const auto itens = itensDoMenu();
    std::vector<QMenu*> caminho;
    for (auto item = itens.begin(); item != itens.end(); ++item) {
        // The path holds the open menu of each level, so the cut leaves the item's parent last:
        // after menus of levels 0 and 1, an item of level 1 keeps only the first. The table must
        // not skip a level, or null pointers would fill the gap.
        caminho.resize(item->nivel);
        QAction* acao = nullptr;
        // Only a deeper next item makes a menu. An item without children needs a level of at least
        // 1, because it is added to the last menu of the path.
        if (item + 1 != itens.end() && item[1].nivel > item->nivel) {
            caminho.push_back(novoMenu(*item, caminho.empty() ? nullptr : caminho.back()));
            acao = caminho.back()->menuAction();
        } else if (item->codigo == std::string_view(itemSair)) {
            caminho.back()->addSeparator();
            acao = caminho.back()->addAction(item->rotulo, this, sai);
        } else {
            acao = caminho.back()->addAction(item->rotulo, this, [comando = Comando{item->tela, item->op}] { comando.executa(); });
        }
        acao->setObjectName(item->codigo);
        // The entry points into the table, which must therefore outlive the bar.
        entradas_.push_back({&*item, acao});
        if (item->op.quando == OpDoItem::SoHotel)
            connect(caminho.front(), &QMenu::aboutToShow, this, [this] { noMenu([this] { acompanhaEmpresa(); }); });
    }
}

QMenu* BarraDeMenus::novoMenu(const ItemDoMenu& item, QMenu* acima) {
    if (!acima) return addMenu(item.rotulo);
    QMenu* menu = acima->addMenu(item.rotulo);
    connect(menu, &QMenu::aboutToShow, acima, [acima] { marca(acima, "caminho", true); });
    connect(menu, &QMenu::aboutToHide, acima, [acima] { marca(acima, "caminho", false); });
    return menu;
}

void BarraDeMenus::HabilitaMenu(const DireitosDoMenu& direitos) {
    for (Entrada& entrada : entradas_) {
        // The right is only stored here, since visibility depends on more than it. An item
        // reserved for the super group stays visible but disabled.
        entrada.permitida = direitos.permite(entrada.item->codigo);
        entrada.acao->setEnabled(direitos.libera(entrada.item->op));
    }
    acertaVisiveis();
}

void BarraDeMenus::acompanhaEmpresa() {
    const bool hotel = leValor("SELECT REST_TIPO FROM PARAMETROS WHERE COD_EMP = :CODEMP").texto().trimmed() == "HOTEL";
    if (std::exchange(hotel_, hotel) != hotel) acertaVisiveis();
}

// From the end, so that a menu comes after its items.
void BarraDeMenus::acertaVisiveis() {
    const auto aparece = [](const QAction* acao) { return acao->isVisible() && !acao->isSeparator(); };
    for (const auto& [item, acao, permitida] : entradas_ | std::views::reverse) {
        // A menu shows if some action in it does, separators aside. Exit has no screen to look up,
        // so it is let through by its code.
        const bool leva = acao->menu() ? std::ranges::any_of(acao->menu()->actions(), aparece)
                                       : acao->objectName() == itemSair || Comando{item->tela, item->op}.existe();
        const bool agora = item->op.quando == OpDoItem::Sempre || (item->op.quando == OpDoItem::SoHotel && hotel_);
        acao->setVisible(leva && agora && permitida);
    }
}

// Three menus share Alt+C. Qt would open another one each time, and no sequence of keys could be learnt.
bool BarraDeMenus::event(QEvent* evento) {
    if (evento->type() != QEvent::Shortcut) return QMenuBar::event(evento);
    for (QAction* acao : actions()) {
        if (!acao->isVisible() || QKeySequence::mnemonic(acao->text()) != static_cast<QShortcutEvent*>(evento)->key()) continue;
        setActiveAction(acao);
        // The down key makes the opened menu select its first item, as if the user had pressed it.
        QKeyEvent primeiroItem(QEvent::KeyPress, Qt::Key_Down, Qt::NoModifier);
        QCoreApplication::sendEvent(acao->menu(), &primeiroItem);
        break;
    }
    return true;
}
