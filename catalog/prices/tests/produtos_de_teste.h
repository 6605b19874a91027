#pragma once

#include "core/forms/testing/usuario.h"

// The rows of a query: blanks between the columns, semicolons between the rows, a dash for NULL.
inline QString linhasDe(const QString& consulta) {
    QStringList linhas;
    for (const Linha& linha : leTabela(consulta)) {
        QStringList textos;
        for (int i = 0; i < linha.tamanho(); ++i) textos << (linha.em(i).nulo() ? "-" : linha.em(i).texto());
        linhas << textos.join(' ');
    }
    return linhas.join("; ");
}

inline QString dosProdutos(const QString& codigos, const QString& colunas) {
    return linhasDe("SELECT " + colunas + " FROM PRODUTO WHERE COD_PRO IN (" + codigos + ") ORDER BY COD_PRO");
}

// From now on the database refuses to write such a row.
inline void recusaNoBanco(const QString& tabela, const QString& condicao) {
    sql("ALTER TABLE " + tabela + " ADD CONSTRAINT FALHA CHECK (NOT (" + condicao + "))");
}

inline TDBGrid& listaDe(TForm* form) { return *form->membros<TDBGrid>().front(); }

// The cashier logs in, with these three flags of the function: insert, alter, delete.
inline void entraComoCaixa(const QString& funcao, const QString& direitos) {
    sql("UPDATE OR INSERT INTO FUNCOES_GRUPO_USUARIO (COD_GRUPO, COD_FUNCAO, INSERIR, ALTERAR, EXCLUIR) VALUES ("
        "(SELECT COD_GRUPO FROM USUARIO WHERE COD_USU = 2), (SELECT COD_FUNCAO FROM FUNCOES WHERE ITEM_MENU = :F), :I, :A, :E)",
        {{"F", funcao}, {"I", direitos.mid(0, 1)}, {"A", direitos.mid(1, 1)}, {"E", direitos.mid(2, 1)}});
    sessao().iCodUsu = 2;
}
