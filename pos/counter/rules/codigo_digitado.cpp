#include "codigo_digitado.h"

#include "platform/base/texto.h"

namespace pos {

CodigoDigitado leCodigoDigitado(const QString& texto) {
    QString codigo = texto.trimmed();
    const QString prefixo = codigo.left(2).toUpper();
    codigo.remove(QChar('P'), Qt::CaseInsensitive).remove(QChar('Q'), Qt::CaseInsensitive);
    return {codigo, prefixo.startsWith(u'P'), prefixo.contains(u'Q')};
}

std::optional<EtiquetaDeBalanca> leEtiqueta(const QString& codigo, int iTamCodBalanca) {
    const bool temAForma = codigo.size() == 13 && codigo.startsWith(u'2') && soDigitos(codigo) == codigo;
    if (!temAForma || iTamCodBalanca < 1) return {};
    return EtiquetaDeBalanca{QString::number(codigo.mid(1, iTamCodBalanca).toLongLong()), codigo.mid(7, 5).toInt()};
}

}  // namespace pos
