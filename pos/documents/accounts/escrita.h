#pragma once

#include "core/session/recusa.h"
#include "core/session/sessao.h"

namespace pos {

// `escreve`, with a failure under this message. What the database refuses is no failure: its own words are all that the user needs.
inline void escreveComErro(const QString& mensagem, const std::function<void(Transacao&)>& trabalho) {
    comErro(mensagem, [&] {
        try {
            escreve(trabalho);
        } catch (const ErroBanco& erro) {
            if (erro.tipo == ErroBanco::Recusa) throw Recusa(erro.texto());
            throw;
        }
    });
}

inline Linha chaveDoPonto(int ponto) { return {{"COD_EMP", sessao().iEmp}, {"COD", ponto}}; }
inline Linha chaveDoItem(int conta, int ordem) { return {{"CODIGO", conta}, {"ORDEM", ordem}}; }
inline Linha itemListado(int conta, int ordem, int produto) { return chaveDoItem(conta, ordem).poe("COD_PRO", produto); }

inline constexpr char itemNaoEstaMais[] = "O item não está mais nesta conta";

}  // namespace pos
