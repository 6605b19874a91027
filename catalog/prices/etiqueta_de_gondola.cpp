#include "etiqueta_de_gondola.h"

#include "core/routines/rotinas_de_texto.h"
#include "platform/labels/escritor_de_etiqueta.h"

namespace {

constexpr int letrasDaDescricao = 29;

QByteArray comando(const char* letras) { return '\x02' + QByteArray(letras) + '\r'; }

// The format: rotation, font, two multipliers, size (3), row (4), column (4).
QByteArray registro(const char* formato, const QString& texto) { return registroPpla(formato, texto) + '\n'; }

}  // namespace

QByteArray etiquetaDeGondola(int produto, const QString& descricao, const QString& unidade, Currency preco) {
    QByteArray etiqueta = comando("O0220") + comando("e") + comando("L") + "H16\rD11\r";
    etiqueta += registro("490000200100050", "COD: " + QString::number(produto));
    etiqueta += registro("190200500600060", PrimeiraLetraMaiuscula(descricao.toLower()).left(letrasDaDescricao));
    etiqueta += registro("190000500250070", unidade);
    etiqueta += registro("190200400000150", "R$");
    etiqueta += registro("192200700000200", preco.formata());
    return etiqueta + "E\r";
}
