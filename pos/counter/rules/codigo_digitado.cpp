#include "codigo_digitado.h"

#include <QRegularExpression>

#include "platform/base/digitos.h"
#include "platform/base/texto.h"

namespace pos {

namespace {

// A scanned one has 13 digits, but a label of the shop's own 12, with zeros in front, and a short barcode 8.
qsizetype tamanhoDoCodigo(const QString& digitos, qsizetype semLugar) {
    constexpr qsizetype escaneado = 13, curto = 8;
    static const QRegularExpression daCasa("0000\\d{8}$");
    if (!gtinValido(digitos.right(escaneado)) && daCasa.match(digitos).hasMatch()) return 12;
    if (digitos.size() >= escaneado) return escaneado;
    return semLugar > 1 && gtinValido(digitos.right(curto)) ? curto : semLugar;
}

}  // namespace

CodigoDigitado leCodigoDigitado(const QString& texto) {
    QString codigo = texto.trimmed();
    const QString prefixo = codigo.left(2).toUpper();
    codigo.remove(QChar('P'), Qt::CaseInsensitive).remove(QChar('Q'), Qt::CaseInsensitive);
    return {codigo, prefixo.startsWith(u'P'), prefixo.contains(u'Q')};
}

void TeclasNoValor::recebe(const QString& tecla, const QString& antes) {
    static const QRegularExpression deCodigo("^[0-9PQ]$");
    if (!deCodigo.match(tecla.toUpper()).hasMatch()) {
        *this = {};
        deNovo_ = (tecla == "," || tecla == ".") && antes.contains(u',');
        return;
    }
    teclas_ += tecla.toUpper();
    antes_ << antes;
}

// A "P" or "Q" begins a code, and so does the first digit that the field has no room for; but a scanned one has its own length.
std::optional<TeclasNoValor::Partes> TeclasNoValor::separa(const QString& noCampo) const {
    static const QRegularExpression letra("[PQ]");
    const qsizetype aPartirDaLetra = teclas_.indexOf(letra), semLugar = deNovo_ ? 0 : antes_.count(noCampo);
    const qsizetype tamanho = aPartirDaLetra >= 0 ? teclas_.size() - aPartirDaLetra : tamanhoDoCodigo(teclas_, semLugar);
    if (tamanho < 2) return {};  // one digit too many
    const QString& valor = antes_[antes_.size() - tamanho];
    if (valor.isEmpty()) return {};
    return Partes{valor, teclas_.right(tamanho)};
}

std::optional<EtiquetaDeBalanca> leEtiqueta(const QString& codigo, int iTamCodBalanca) {
    const bool temAForma = codigo.size() == 13 && codigo.startsWith(u'2') && soDigitos(codigo) == codigo;
    if (!temAForma || iTamCodBalanca < 1) return {};
    return EtiquetaDeBalanca{QString::number(codigo.mid(1, iTamCodBalanca).toLongLong()), codigo.mid(7, 5).toInt()};
}

}  // namespace pos
