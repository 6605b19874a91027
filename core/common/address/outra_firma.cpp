#include "outra_firma.h"

#include "platform/base/texto.h"

void exigeMesmaFirma(const Ficha& ficha, Campo& documento, const QString& notas) {
    const QString guardado = ficha.insere ? QString() : ficha.lida[documento.coluna()].texto().trimmed();
    if (soDigitos(guardado).isEmpty() || soDigitos(guardado) == soDigitos(documento.texto())) return;
    if (leValor(notas, ficha.chave()).nulo()) return;
    const QString aviso =
        "Há notas fiscais de %1, e os arquivos fiscais passariam a declará-las com o novo número.\n"
        "Outra firma ou pessoa precisa de um cadastro só seu. Alterar este assim mesmo?";
    exige(pergunta(aviso.arg(guardado), "Atenção", Resposta::Nao), "", documento);
}
