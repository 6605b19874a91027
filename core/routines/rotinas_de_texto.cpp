#include "rotinas_de_texto.h"

#include <QRegularExpression>

#include "platform/base/digitos.h"
#include "platform/base/texto.h"

namespace {
constexpr QStringView mascaraDoCpf = u"999.999.999-99", mascaraDoCnpj = u"99.999.999/9999-99";

QString comZerosEMascara(const QString& texto, int digitos, QStringView mascara) {
    return comMascara(enchePelaEsquerda(soDigitos(texto), digitos, u'0').left(digitos), mascara);
}
}  // namespace

bool cpf(const QString& texto) { return texto == soDigitos(texto) && cpfValido(texto); }

bool cnpj(const QString& texto) { return EliminaCaracter(texto).trimmed().isEmpty() || cnpjValido(texto); }

// A company of the Simples prints 300, 400 and 500 as its CSOSN, and would pass as one that owes the tax.
bool VerificaCST(const QString& texto) {
    static const QRegularExpression valido("^(?![345]00)[0-8](00|10|20|30|40|41|50|51|60|70|90)");
    return valido.match(texto).hasMatch();
}

QString InverteValor(QString texto) {
    for (QChar& letra : texto)
        if (letra == u'.' || letra == u',') letra = letra == u'.' ? u',' : u'.';
    return texto;
}

QString RetiraCaracter(QString texto) {
    for (qsizetype i = 0; i < texto.size(); ++i)
        if (QStringView(u".-,/:").contains(texto[i])) texto.remove(i, 1);
    return texto;
}

QString EliminaCaracter(QString texto) {
    return texto.removeIf([](QChar letra) { return QStringView(u".-/)(,").contains(letra); });
}

QString RetiraCR(QString texto) { return texto.replace("\r\n", " "); }

QString PrimeiraLetraMaiuscula(QString texto) {
    for (qsizetype i = 0; i < texto.size(); ++i)
        if (i == 0 || texto[i - 1] == u' ') texto[i] = texto[i].toUpper();
    return texto;
}

QString FormataCEP(const QString& texto) {
    QString cep = RetiraCaracter(texto);
    return cep.size() > 5 ? cep.insert(5, u'-') : cep;
}

QString FormataDocumento(const QString& texto) {
    const QString numero = EliminaCaracter(texto).trimmed();
    if (numero.size() != 11 && numero.size() != 14) return "";
    return comMascara(numero, numero.size() == 11 ? mascaraDoCpf : mascaraDoCnpj);
}

QString FormataCPF(const QString& texto) { return texto.size() <= 9 ? "" : comZerosEMascara(texto, 11, mascaraDoCpf); }

QString FormataCNPJ(const QString& texto) { return texto.size() <= 11 ? "" : comZerosEMascara(texto, 14, mascaraDoCnpj); }

QString FormataCNPJ_CPF(const QString& texto) {
    const QString digitos = soDigitos(texto);
    return digitos.size() < 12 ? FormataCPF(digitos) : FormataCNPJ(digitos);
}
