/*
 * Works out which menu codes the user is denied, and runs the screens behind items and shortcuts.
 * Comando::de settles which screen a shortcut means, existe tells whether it can open, and executa
 * checks the right before opening it, with noMenu turning errors into messages.
 */
#include "comandos_do_menu.h"

#include "core/forms/telas.h"
#include "core/session/direitos.h"

DireitosDoMenu::DireitosDoMenu() : super_(superGrupo()) {
    if (super_) return;
    // The left join keeps functions without a grant, and these count 0. A code that is not in
    // FUNCOES never comes back, so it stays permitted.
    const Tabela funcoes = leTabela(
        "SELECT UPPER(TRIM(F.ITEM_MENU)) ITEM FROM FUNCOES F LEFT JOIN (USUARIO U JOIN FUNCOES_GRUPO_USUARIO G ON G.COD_GRUPO = "
        "U.COD_GRUPO) "
        "ON G.COD_FUNCAO = F.COD_FUNCAO AND U.COD_USU = :U GROUP BY 1 HAVING COUNT(G.COD_FUNCAO) = 0",
        {{"U", sessao().iCodUsu}});
    for (const Linha& funcao : funcoes) negados_ << funcao["ITEM"].texto();
    negados_.remove("");

    std::optional<int> nivelNegado;
    for (const ItemDoMenu& item : itensDoMenu()) {
        // A denial at level 1 also covers the following items of level 2 and deeper, until one of
        // level 1 or 0 is judged by its own code.
        if (nivelNegado && item.nivel > *nivelNegado)
            negados_ << QString(item.codigo).toUpper();
        else
            nivelNegado = permite(item.codigo) ? std::nullopt : std::optional(item.nivel);
    }
}

Comando Comando::de(const Atalho& atalho) {
    const auto itens = itensDoMenu();
    const auto item = std::ranges::find(itens, std::string_view(atalho.codigo), &ItemDoMenu::codigo);
    return *atalho.tela || item == itens.end() ? Comando{atalho.tela, atalho.op} : Comando{item->tela, item->op};
}

bool Comando::existe() const { return Tela::existe(tela) && (!*op.depois || Tela::existe(op.depois)); }

void Comando::executa() const {
    noMenu([this] {
        exigeDireito(op.direito, 'I');
        const Linha valores = op.cancela ? Linha{{"CANCELAR", "S"}} : Linha();
        // A modal screen or a lookup is waited for; an empty row from the lookup opens nothing
        // further.
        if (!op.modal && !*op.depois) {
            Tela::abre(tela, valores);
        } else if (const Linha escolhida = Tela::executa(tela, valores); *op.depois && !escolhida.vazia()) {
            Tela::abre(op.depois, escolhida);
        }
    });
}

void noMenu(const std::function<void()>& trabalho) {
    try {
        trabalho();
    } catch (const Erro& erro) {
        relata(erro);
    }
}
