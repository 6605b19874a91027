#pragma once

#include "core/forms/testing/usuario.h"
#include "core/tax/tax-movement/testing/mes_fiscal.h"

namespace mesFiscal {

inline void fotografaNosLivros(const Usuario& u, const QString& nome) { u.janela()->grab().save(artefato("books/" + nome + ".png")); }

// The month as its bookkeeper leaves it: he types the printer's map, and posts it to the exit book twice over.
inline void escritura(Usuario& u) {
    grava(u.banco);
    sessao().entraNaEmpresa(empresa);
    u.abre("TFrmMapaResumo");
    u.digita("10112026\n");
    u.na("Mapa Resumo", [&] {
        u.digita("1\n101\n103\n58\n\n2\n8.000,00\n8.049,00\n\n183000\n\n");
        u.digita("23\n27\n\n1\n19\n\n");
        fotografaNosLivros(u, "mapa-resumo");
        u.tecla(Key_Escape);
    });
    u.clica("Incluir");
    u.tecla(Key_Escape);

    u.abre("TFrmGerarRegSaidasMapaResumo");
    u.digita("01112026\n30112026\n");
    for (int vez = 0; vez < 2; ++vez) {
        u.clica("Gerar");
        QCOMPARE(u.mensagens(), QStringList({"Confirma a geração do Livro de Saída?", "processo concluído"}));
    }
    u.tecla(Key_Escape);
}

}  // namespace mesFiscal
