#include "pagina_nutricional.h"

void PaginaNutricional::doProduto(const Valor& produto) {
    chave_ = {{"COD_PRO", produto}};
    ficha_.le(chave_);
}

void PaginaNutricional::grava() {
    const Valor porcao = EdtPorcao.vazio() ? Valor() : EdtPorcao.texto().trimmed();
    comErro("erro ao gravar as informações nutricionais", [&] { ficha_.salva(Linha(chave_).poe("PORCAO", porcao), {}); });
    informa("Informações salvas com sucesso");
}

void PaginaNutricional::exclui() {
    if (!pergunta("Confirma a Exclusão das Informações Nutricionais?", "Atenção", Resposta::Nao)) return;
    comErro("erro ao excluir", [this] { escreve([this](Transacao& t) { ficha_.exclui(t); }); });
    ficha_.limpa();
}
