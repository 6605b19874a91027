/*
 * Moves single fields of an invoice between the model and the XML, in both directions: when
 * reading, a method fills its reference argument from the tag, otherwise it writes that argument.
 * The typed methods narrow down to a few writers, escreveTexto, inteiro and escreveDecimal, which
 * hand the finished content to escreveCampo. These build it mostly in the shared buffer rascunho_,
 * so a view of that buffer holds only until the next field. A doubtful value raises an alert and
 * is handed on all the same.
 */
#include <charconv>
#include <limits>

#include "fiscal/nfe-model/access_key.h"
#include "fiscal/nfe-model/nfe_checks.h"
#include "platform/base/digitos.h"
#include "platform/base/texto.h"
#include "platform/xml/xml.h"
#include "walker.h"

namespace {

// True for the usual text, which needs neither filter nor escapes; it is then in `bytes`.
bool copiaTextoSimples(QStringView texto, std::string& bytes) {
    // One byte for each character, so the pointer cannot pass the end. After a false return the
    // content is half filled and the caller must replace it.
    bytes.resize(texto.size());
    char* destino = bytes.data();
    char16_t anterior = 0;
    for (const QChar letra : texto) {
        const char16_t numero = letra.unicode();
        if (numero < ' ' || numero > '~' || numero == '&' || numero == '<' || numero == '>' || numero == '"') return false;
        // Two blanks in a row take the long way, where RetirarEspacos decides whether they become
        // one.
        if (numero == ' ' && anterior == ' ') return false;
        *destino++ = char(anterior = numero);
    }
    return true;
}

// Pads but does not cut: 7 at width 3 gives "007", while 1234 stays whole. The result is a view of
// `bytes` and is lost with its next change.
std::string_view comZerosAEsquerda(quint64 numero, size_t largura, std::string& bytes) {
    // Twenty digits hold the largest quint64, so to_chars cannot run out of room.
    char digitos[20];
    bytes.assign(digitos, std::to_chars(digitos, std::end(digitos), numero).ptr);
    if (bytes.size() < largura) bytes.insert(0, largura - bytes.size(), '0');
    return bytes;
}

QString soComDigitos(const QString& texto) { return texto.isEmpty() || ValidarNumeros(texto) ? texto : soDigitos(texto); }

}  // namespace

// Nothing is cut here, only reported. A text of one character or none is not called too short,
// whatever the minimum.
void XmlNFe::alertaDeTamanho(const char* id, Nome tag, QStringView valor, int minimo, int maximo) {
    if (valor.size() > maximo)
        alerta(id, tag, QString("Tamanho maior que o máximo permitido [%1]").arg(valor));
    else if (valor.size() < minimo && valor.size() > 1)
        alerta(id, tag, QString("Tamanho menor que o mínimo permitido [%1]").arg(valor));
}

void XmlNFe::escreveTexto(const char* id, Nome tag, const QString& valor, int minimo, int maximo, Ocorrencia ocorrencia) {
    if (valor.isEmpty() && ocorrencia == opcional) return;
    const QStringView aparado = QStringView(valor).trimmed();
    if (copiaTextoSimples(aparado, rascunho_)) {
        alertaDeTamanho(id, tag, aparado, minimo, maximo);
    } else {
        // The filter starts from the untrimmed value and trims it itself. The length is measured
        // before escaping, so an ampersand counts as one character.
        const QString filtrado = FiltrarTextoXML(valor, opcoes);
        alertaDeTamanho(id, tag, filtrado, minimo, maximo);
        rascunho_ = escapaXml(filtrado).toStdString();
    }
    escreveCampo(minimo > 0 ? id : nullptr, tag, rascunho_, ocorrencia);
}

void XmlNFe::texto(const char* id, Nome tag, QString& valor, int minimo, int maximo, Ocorrencia ocorrencia) {
    if (le)
        valor = textoLido(tag);
    else
        escreveTexto(id, tag, valor, minimo, maximo, ocorrencia);
}

// Neither filtered nor measured: blanks, accents and line breaks stay, and only the escapes are
// added.
void XmlNFe::textoIntacto(Nome tag, QString& valor) {
    if (le)
        valor = textoLido(tag);
    else
        escreveCampo(nullptr, tag, escapaXml(valor).toStdString(), obrigatorio);
}

// Only the written copy loses its punctuation; `valor` stays as the caller gave it, and a text
// that is read is not stripped.
void XmlNFe::digitos(const char* id, Nome tag, QString& valor, int minimo, int maximo, Ocorrencia ocorrencia) {
    if (le)
        valor = textoLido(tag);
    else
        escreveTexto(id, tag, soComDigitos(valor), minimo, maximo, ocorrencia);
}

void XmlNFe::inteiro(const char* id, Nome tag, int& valor, int minimo, int maximo, Ocorrencia ocorrencia) {
    if (le) {
        const qint64 lido = inteiroDoXml(conteudo(tag));
        // inteiroDoXml gives no negative numbers, so the upper limit alone needs a test; beyond it
        // the field becomes 0 instead of wrapping round.
        valor = lido > std::numeric_limits<int>::max() ? 0 : int(lido);
    } else if (valor < 0) {
        alerta(id, tag, conteudoInvalido);
        escreveCampo(id, tag, std::to_string(valor), ocorrencia);
    } else if (valor > 0 || ocorrencia == obrigatorio) {
        // The minimum serves as the width: 7 with a minimum of 3 is written "007". An optional 0
        // does not get this far.
        const std::string_view escrito = comZerosAEsquerda(valor, minimo, rascunho_);
        if (escrito.size() > size_t(maximo)) alertaDeTamanho(id, tag, QString::number(valor), 0, maximo);
        escreveCampo(id, tag, escrito, ocorrencia);
    }
}

void XmlNFe::numero(const char* id, Nome tag, QString& valor, int minimo, int maximo) {
    if (le) return texto(id, tag, valor, minimo, maximo);
    // toInt gives 0 for a text that is no int, and this 0 is then written because the field is
    // required. "0012" with a minimum of 1 goes out as "12".
    int comoInteiro = valor.toInt();
    inteiro(id, tag, comoInteiro, minimo, maximo, obrigatorio);
}

void XmlNFe::escreveDecimal(const char* id, Nome tag, qint64 escalado, int casas, int digitos) {
    // The unsigned subtraction finds the magnitude even of the lowest qint64. The width of casas +
    // 1 keeps a digit before the separator: 5 with two places becomes "005" and then "0.05".
    const bool longo = comZerosAEsquerda(escalado < 0 ? 0 - quint64(escalado) : escalado, casas + 1, rascunho_).size() > size_t(digitos);
    const size_t ponto = rascunho_.size() - casas;
    // Decimals are dropped only when all of them are zeros: 1200 with two places becomes "12", but
    // 1250 stays "12.50".
    if (opcoes.SuprimirDecimais && rascunho_.find_first_not_of('0', ponto) == rascunho_.npos)
        rascunho_.resize(ponto);
    else
        rascunho_.insert(ponto, 1, opcoes.DecimalChar);
    // The sign comes last, because `ponto` was counted on the bare digits.
    if (escalado < 0) {
        rascunho_.insert(0, 1, '-');
        alerta(id, tag, QString("%1 [%2]").arg(conteudoInvalido, rascunho_.c_str()));
    }
    // The limit was tested on the digits alone, without separator or sign. A maximum of 0 makes
    // the alert certain, as the text is never empty here.
    if (longo) alertaDeTamanho(id, tag, QString::fromStdString(rascunho_), 0, 0);
    escreveCampo(id, tag, rascunho_, obrigatorio);
}

void XmlNFe::decimal(const char* id, Nome tag, Currency& valor, int casas, int digitos, Ocorrencia ocorrencia) {
    if (le) {
        const QByteArrayView lido = conteudo(tag);
        valor = lido.isEmpty() ? Currency() : quantiaDoXml(lido);
        return;
    }
    // bruto counts ten-thousandths, so two places drop two digits: 12.34 is held as 123400 and
    // becomes 1234. Any casas other than 2 or 3 is treated as four.
    const qint64 divisor = casas == 2 ? 100 : casas == 3 ? 10 : 1;
    const qint64 escalado = (valor.bruto() % divisor ? valor.arredonda(casas) : valor).bruto() / divisor;
    // The test is on the rounded amount, so an optional one too small for its places is left out.
    if (escalado != 0 || ocorrencia == obrigatorio) escreveDecimal(id, tag, escalado, casas, digitos);
}

void XmlNFe::decimal(const char* id, Nome tag, Decimal& valor, int casas) {
    // When escalado gives nothing, the value goes out as text instead, with one character more
    // allowed for the separator.
    constexpr int digitos = 21;
    if (le)
        valor = decimalDoXml(conteudo(tag));
    else if (const auto escalado = valor.escalado(casas))
        escreveDecimal(id, tag, *escalado, casas, digitos);
    else
        escreveTexto(id, tag, valor.comPonto(casas), 1, digitos + 1, obrigatorio);
}

void XmlNFe::aliquota(const char* id, Nome tag, Currency& percentual, Ocorrencia ocorrencia) {
    // Three whole digits remain either way: a hundred is 100.0000, seven digits, from 310 on, and
    // 100.00, five digits, before.
    const int casas = versao >= 310 ? 4 : 2;
    decimal(id, tag, percentual, casas, 3 + casas, ocorrencia);
}

void XmlNFe::data(const char* id, Nome tag, QDate& valor, Ocorrencia ocorrencia) {
    if (le)
        valor = dataDoXml(conteudo(tag));
    else
        escreveCampo(id, tag, valor.toString(Qt::ISODate).toStdString(), ocorrencia);
}

// The day is lost in writing: 2025-01-31 goes out as "2025-01" and is read back as the first of
// January.
void XmlNFe::mes(const char* id, Nome tag, QDate& valor) {
    if (le)
        valor = dataDoXml(conteudo(tag));
    else
        escreveCampo(id, tag, valor.toString(Qt::ISODate).left(7).toStdString(), obrigatorio);
}

// Midnight and an unset time both count 0 milliseconds, so neither is written.
void XmlNFe::hora(Nome tag, QTime& valor) {
    if (le)
        valor = horaDoXml(conteudo(tag));
    else if (valor.msecsSinceStartOfDay() > 0)
        escreveCampo(nullptr, tag, valor.toString(Qt::ISODate).toStdString(), opcional);
}

void XmlNFe::dataHora(const char* id, Nome tag, QDateTime& valor, Ocorrencia ocorrencia, int desdeQuandoTemFuso) {
    if (le) {
        valor = dataHoraDoXml(conteudo(tag));
        return;
    }
    // A fixed offset in the options goes before the one of the invoice's state.
    const QString escrito = opcoes.minutosDoFuso ? dataHoraComFuso(valor, *opcoes.minutosDoFuso) : dataHoraDoEstado(valor, nfe.Ide.cUF);
    // The first 19 characters end with the seconds, as in "2025-01-31T10:20:30", so older layouts
    // get the time without its zone.
    escreveCampo(id, tag, (versao >= desdeQuandoTemFuso ? escrito : escrito.left(19)).toStdString(), ocorrencia);
}

// A missing number is written empty, never as zeros: so the schema stops the document before it is sent.
void XmlNFe::cnpjOuCpf(const char* idCnpj, const char* idCpf, QString& valor, Ocorrencia ocorrencia, bool completaComZeros) {
    if (le) {
        valor = textoLido("CNPJ");
        if (valor.isEmpty()) valor = textoLido("CPF");
        return;
    }
    QString documento = valor;
    // Letters stay in, so that ValidarNumeros below can report them; without them a mistyped
    // number might pass for a good one.
    documento.removeIf([](QChar letra) { return !letra.isLetterOrNumber(); });
    if (documento.isEmpty()) return escreveCampo(completaComZeros ? idCnpj : nullptr, "CNPJ", "", ocorrencia);

    // The length alone decides. With padding, nine characters become a CPF of eleven and twelve
    // become a CNPJ of fourteen.
    const bool cpf = documento.size() <= 11;
    const int tamanho = cpf ? 11 : 14;
    const char* const id = cpf ? idCpf : idCnpj;
    const Nome tag = cpf ? "CPF" : "CNPJ";
    if (completaComZeros) documento = enchePelaEsquerda(documento, tamanho, u'0');
    // The minimum of 0 keeps escreveTexto from warning about a short number; a wrong size gets its
    // own alert below.
    escreveTexto(id, tag, documento, 0, tamanho, ocorrencia);
    if (!ValidarNumeros(documento) || !cpfOuCnpjValido(documento)) alerta(id, tag, conteudoInvalido);
    if (documento.size() != tamanho) alerta(QByteArray(idCnpj) + '-' + idCpf, "CNPJ-CPF", conteudoInvalido, "CNPJ/CPF");
}

void XmlNFe::cnpj(const char* id, QString& valor) {
    digitos(id, "CNPJ", valor, 14, 14, obrigatorio);
    if (!le && !cnpjValido(valor)) alerta(id, "CNPJ", conteudoInvalido, "CNPJ(MF)");
}

void XmlNFe::inscricaoEstadual(const char* id, QString& valor, Ocorrencia ocorrencia) {
    // ISENTO has no digits, so digitos would empty it. When reading, the old value picks the
    // branch, but both read the same tag.
    if (QStringView(valor).trimmed() == u"ISENTO")
        texto(id, "IE", valor, 2, 14, ocorrencia);
    else
        digitos(id, "IE", valor, 2, 14, ocorrencia);
}

void XmlNFe::estado(const char* id, Nome tag, QString& valor, Ocorrencia ocorrencia) {
    texto(id, tag, valor, 2, 2, ocorrencia);
    // An optional state may be blank without an alert; a required one is checked even then.
    if (!le && (ocorrencia == obrigatorio || temTexto(valor)) && !ValidarUF(valor)) alerta(id, tag, conteudoInvalido);
}

void XmlNFe::municipio(const char* id, Nome tag, int& valor, Ocorrencia ocorrencia) {
    inteiro(id, tag, valor, 1, 7, ocorrencia);
    if (!le && (ocorrencia == obrigatorio || valor != 0) && !ValidarMunicipio(valor)) alerta(id, tag, conteudoInvalido);
}

void XmlNFe::chaveDeAcesso(const char* id, Nome tag, QString& valor) {
    digitos(id, tag, valor, 44, 44, obrigatorio);
    if (!le && !ValidarChave(valor)) alerta(id, tag, conteudoInvalido);
}

// What an empty mask leaves behind, such as the area code alone, is no number.
void XmlNFe::telefone(const char* id, QString& valor, Ocorrencia ocorrencia) {
    // Reading is tested first, so the old content of `valor` cannot keep the tag from being read.
    // "(11)" has two digits and is skipped, unless the field is required.
    if (le || ocorrencia == obrigatorio || soComDigitos(valor).size() >= 6) digitos(id, "fone", valor, 6, 14, ocorrencia);
}
