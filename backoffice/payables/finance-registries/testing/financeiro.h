#pragma once

#include "core/forms/filtros.h"
#include "core/forms/testing/usuario.h"
#include "platform/testing/guarda.h"

// The owner of the demonstration shop.
struct Tesoureiro : Usuario {
    // The members of the window in front, by their place among those of their kind.
    template <class T>
    T& o(int posicao = 0) {
        return *dynamic_cast<TForm&>(*janela()).membros<T>().at(posicao);
    }

    static QString dia(int diasAdiante) { return QDate::currentDate().addDays(diasAdiante).toString("ddMMyyyy"); }
    void periodo(int de, int ate) { preenche(o<TPeriodo>().inicio, dia(de)), preenche(o<TPeriodo>().fim, dia(ate)); }

    // What the window in front only shows, in its order.
    QString mostrados() {
        QStringList textos;
        for (const TEdit* campo : dynamic_cast<TForm&>(*janela()).membros<TEdit>())
            if (!campo->podeEditar() && campo->visivel()) textos << campo->edicao().text();
        return textos.join('|');
    }

    // The text of what that button prints, which stays among the artifacts.
    QString imprime(const QString& botao, const QString& nome) {
        const Impressos papel;
        clica(botao);
        if (papel.arquivos().isEmpty()) return mensagens().join('\n');
        return guarda(papel, "payables/" + nome);
    }
};

// The columns of a statement's first row, with "|" between them.
inline QString primeiraLinha(const QString& comando) {
    const Linha linha = sql(comando);
    QStringList textos;
    for (int i = 0; i < linha.tamanho(); ++i) textos << (linha.em(i).nulo() ? "null" : linha.em(i).texto());
    return textos.join('|');
}
