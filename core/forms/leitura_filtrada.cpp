#include "leitura_filtrada.h"

#include "platform/base/tarefas.h"

QString comLimiteDeLinhas(const QString& sql) { return sql + " ROWS " + QString::number(maisLinhasDeUmaLista + 1); }

Tabela dentroDoLimite(Tabela linhas) {
    exige(linhas.tamanho() <= maisLinhasDeUmaLista,
        "A busca encontrou mais de " + Valor(maisLinhasDeUmaLista).formata(u",#0") + " registros. Escolha um período menor.");
    return linhas;
}

Tabela leParaALista(const QString& sql, const Linha& valores) {
    return dentroDoLimite(aguarda([&] { return leTabela(comLimiteDeLinhas(sql), valores); }));
}

Tabela leFiltrada(TForm& janela, QString sql, Linha valores) {
    janela.confereCampos();
    QStringList onde{"TRUE"};
    for (Restricao* filtro : janela.membros<Restricao>()) filtro->restringe(onde, valores);
    return leParaALista(sql.replace("{ONDE}", '(' + onde.join(") AND (") + ')'), valores);
}
