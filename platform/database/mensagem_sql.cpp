/*
 * Turns values into the engine's binary messages and back. For parameters, ajustaAoDestino first
 * fits a value to its destination; escreve then encodes each value, gathers the formats used, lays
 * the buffer out anew if they differ from the last ones, and copies bytes and null marks to the
 * offsets that the metadata gives. For results, le walks the same offsets and decodes each column
 * by its format. Long texts and blobs travel apart from the buffer, which holds just their id, so
 * both directions need the attachment and transaction of the Contexto.
 */
#include "mensagem_sql.h"

#include <cmath>
#include <cstring>

#include "platform/base/texto.h"

namespace {

// The engine's own numbers for its character sets, as they stand in the low byte of a column's
// character set.
enum Conjunto : unsigned { SemConjunto = 0, Octetos = 1, UnicodeFss = 3, Utf8 = 4 };
constexpr qint64 diaJulianoDaOrigem = 2400001;  // 1858-11-17
// A longer value is sent as a blob, whatever its destination is.
constexpr qsizetype maiorTexto = 32000;
constexpr unsigned maiorSegmento = 32000;

// Copied byte by byte, since a value in the buffer need not lie where its type could be read
// through a pointer.
template <class T>
T como(const char* dados) {
    T valor;
    std::memcpy(&valor, dados, sizeof valor);
    return valor;
}

template <class T>
QByteArray bytesDe(T valor) {
    return {reinterpret_cast<const char*>(&valor), sizeof valor};
}

// A blob of any subtype but text counts as binary, and so does a CHAR or VARCHAR of OCTETS.
bool binario(const Formato& f) { return f.tipo == SQL_BLOB ? f.subtipo != isc_blob_text : f.texto() && f.conjunto == Octetos; }
bool flutuante(const Formato& f) { return f.tipo == SQL_DOUBLE || f.tipo == SQL_FLOAT; }

Valor::Tipo tipoDe(const Formato& f) {
    if (f.texto() || f.tipo == SQL_BLOB) return binario(f) ? Valor::Bytes : Valor::Texto;
    if (f.tipo == SQL_TYPE_DATE) return Valor::Data;
    if (f.tipo == SQL_TYPE_TIME) return Valor::Hora;
    return f.tipo == SQL_TIMESTAMP ? Valor::DataHora : Valor::Numero;
}

// The engine counts days from its origin and Qt counts Julian days: 2000-01-01 is 51544 here and
// 2451545 there.
QDate dataDe(const char* dados) { return QDate::fromJulianDay(como<ISC_DATE>(dados) + diaJulianoDaOrigem); }
// The engine counts tenths of a millisecond; the last digit is dropped, as QTime has no place for
// it.
QTime horaDe(const char* dados) { return QTime::fromMSecsSinceStartOfDay(int(como<ISC_TIME>(dados) / 10)); }
QByteArray bytesDaData(QDate data) { return bytesDe(ISC_DATE(data.toJulianDay() - diaJulianoDaOrigem)); }
QByteArray bytesDaHora(QTime hora) { return bytesDe(ISC_TIME(hora.msecsSinceStartOfDay()) * 10); }

// Keeps only the digits that the binary form really has, so that 0,1 + 0,2 arrives as 0,3.
Valor deFlutuante(double numero, int digitos) {
    // Written as a negation so that NaN, which fails every comparison, is refused too. The bound
    // lies below the largest qint64, which llround needs.
    if (!(std::abs(numero) < 9e18))
        throw ErroBanco(ErroBanco::Outro, "O banco de dados calculou um número grande demais. Confira os valores.");
    // Digits before the decimal comma: 123.45 has a logarithm of about 2.09 and so gives 3. Below
    // 1 there are none, and the logarithm of zero is not asked for.
    const int inteiros = std::abs(numero) < 1 ? 0 : int(std::log10(std::abs(numero))) + 1;
    int casas = std::clamp(digitos - inteiros, 0, 10);
    // The sum 0.30000000000000004 with 15 digits gets 10 places and becomes 3000000000; the loop
    // then strips nine zeros and leaves 3 with one place. A zero loses all its places.
    qint64 escalado = std::llround(numero * std::pow(10.0, casas));
    for (; casas > 0 && escalado % 10 == 0; --casas) escalado /= 10;
    return Valor::escalado(escalado, casas);
}

Valor deCaracteres(QByteArrayView bytes, const Formato& formato) {
    if (binario(formato)) return Valor::deBytes(bytes.toByteArray());
    if (bytes.isEmpty()) return QStringLiteral("");
    return formato.conjunto == SemConjunto ? deUtf8Ou1252(bytes) : QString::fromUtf8(bytes);
}

// Takes the blanks that fill up a CHAR off its end, eight at a time and then one by one: 20 bytes
// holding a name of 3 shrink to 12, 4 and 3. A text of blanks alone becomes empty.
QByteArrayView semEnchimento(const char* dados, qsizetype tamanho) {
    while (tamanho >= 8 && std::memcmp(dados + tamanho - 8, "        ", 8) == 0) tamanho -= 8;
    while (tamanho > 0 && dados[tamanho - 1] == ' ') --tamanho;
    return {dados, tamanho};
}

// A segment longer than the buffer arrives in parts over several calls, so the parts are simply
// joined until the engine reports that there is no more.
QByteArray leBlob(ISC_QUAD id, const Contexto& contexto) {
    Situacao situacao;
    const Referencia<Firebird::IBlob> blob(contexto.anexo->openBlob(&situacao, contexto.transacao, &id, 0, nullptr));
    QByteArray conteudo;
    char segmento[maiorSegmento];
    for (unsigned lidos = 0; blob->getSegment(&situacao, maiorSegmento, segmento, &lidos) != Firebird::IStatus::RESULT_NO_DATA;)
        conteudo.append(segmento, lidos);
    finaliza(blob.get(), &Firebird::IBlob::close);
    return conteudo;
}

// The engine fills in the id when it creates the blob. Empty content skips the loop and gives a
// blob without segments, which is not NULL.
ISC_QUAD gravaBlob(const QByteArray& conteudo, const Contexto& contexto) {
    Situacao situacao;
    ISC_QUAD id{};
    const Referencia<Firebird::IBlob> blob(contexto.anexo->createBlob(&situacao, contexto.transacao, &id, 0, nullptr));
    for (qsizetype i = 0; i < conteudo.size(); i += maiorSegmento)
        blob->putSegment(&situacao, unsigned(std::min<qsizetype>(maiorSegmento, conteudo.size() - i)), conteudo.constData() + i);
    finaliza(blob.get(), &Firebird::IBlob::close);
    return id;
}

// The engine's scale is a negative power of ten: a raw 12345 with scale -2 is 123.45, hence the
// changed sign.
Valor decodifica(const char* dados, const Formato& f, const Contexto& contexto) {
    switch (f.tipo) {
        case SQL_SHORT:
            return Valor::escalado(como<qint16>(dados), -f.escala);
        case SQL_LONG:
            return Valor::escalado(como<qint32>(dados), -f.escala);
        case SQL_INT64:
            return Valor::escalado(como<qint64>(dados), -f.escala);
        case SQL_VARYING:
            // A VARCHAR starts with its length in two bytes; what follows the text in its slot is
            // not part of it.
            return deCaracteres({dados + 2, como<quint16>(dados)}, f);
        case SQL_TEXT:
            // In a binary CHAR a trailing 0x20 may be data, so its full length is kept.
            return deCaracteres(binario(f) ? QByteArrayView(dados, f.bytes) : semEnchimento(dados, f.bytes), f);
        case SQL_TYPE_DATE:
            return dataDe(dados);
        case SQL_TYPE_TIME:
            return horaDe(dados);
        case SQL_TIMESTAMP:
            return Valor::deDataEHora(dataDe(dados), horaDe(dados + sizeof(ISC_DATE)));
        case SQL_DOUBLE:
            return deFlutuante(como<double>(dados), 15);
        case SQL_FLOAT:
            return deFlutuante(como<float>(dados), 7);
        case SQL_BOOLEAN:
            // Arrives as the number 0 or 1, in line with tipoDe, which reports such a column as a
            // number.
            return int(*dados != 0);
        case SQL_BLOB:
            return deCaracteres(leBlob(como<ISC_QUAD>(dados), contexto), f);
    }
    throw ErroBanco(ErroBanco::Outro, QString("O banco de dados devolveu uma coluna de tipo desconhecido (%1).").arg(f.tipo));
}

struct Codificado {
    Formato formato;
    QByteArray bytes;
};

Codificado fixo(unsigned tipo, const QByteArray& bytes, int escala = 0) {
    return {{.tipo = tipo, .bytes = unsigned(bytes.size()), .escala = escala}, bytes};
}

// The message names the character set of the bytes sent, not that of the column, and leaves the
// conversion to the engine.
Codificado codificaCaracteres(const Valor& valor, const Formato& destino, const Contexto& contexto) {
    const bool texto = valor.tipo() == Valor::Texto;
    const QByteArray bytes = texto ? valor.texto().toUtf8() : valor.bytes();
    const unsigned conjunto = binario(destino) ? Octetos : Utf8;
    if (destino.tipo == SQL_BLOB || bytes.size() > maiorTexto) {
        const int subtipo = binario(destino) ? isc_blob_untyped : isc_blob_text;
        return {
            {.tipo = SQL_BLOB, .bytes = sizeof(ISC_QUAD), .subtipo = subtipo, .conjunto = conjunto}, bytesDe(gravaBlob(bytes, contexto))};
    }
    // Room in steps, so that one layout serves many executions; the engine counts four bytes for each character.
    const qsizetype espaco = std::min(maiorTexto, (bytes.size() / 64 + 1) * 256);
    // Up to 63 bytes get room for 256, 64 to 127 get 512, and so on up to 32000. The length in
    // front is the one that decodifica expects.
    return {{.tipo = SQL_VARYING, .bytes = unsigned(espaco), .conjunto = conjunto}, bytesDe(quint16(bytes.size())) + bytes};
}

Codificado codifica(const Valor& valor, const Formato& destino, const Contexto& contexto) {
    if (destino.tipo == SQL_NULL) return {};  // ":X IS NULL" asks for nothing but the mark
    // A null has no type of its own, so it borrows that of its destination; escreve sets the mark.
    if (valor.nulo()) return {destino, {}};
    if (destino.tipo == SQL_BOOLEAN) return fixo(SQL_BOOLEAN, bytesDe(FB_BOOLEAN(valor.sim())));
    switch (valor.tipo()) {
        case Valor::Numero:
            // Sent as the scaled integer, so no digit passes through binary floating point: 123.45
            // goes as 12345 with scale -2.
            return fixo(SQL_INT64, bytesDe(valor.bruto()), -valor.casas());
        case Valor::Data:
            return fixo(SQL_TYPE_DATE, bytesDaData(valor.data()));
        case Valor::Hora:
            return fixo(SQL_TYPE_TIME, bytesDaHora(valor.hora()));
        case Valor::DataHora:
            return fixo(SQL_TIMESTAMP, bytesDaData(valor.data()) + bytesDaHora(valor.hora()));
        default:
            return codificaCaracteres(valor, destino, contexto);
    }
}

// The caller owns the reference returned, which the MensagemSql constructor takes over.
Firebird::IMessageMetadata* metadadosDe(const std::vector<Formato>& formatos) {
    Situacao situacao;
    const Referencia<Firebird::IMetadataBuilder> construtor(clienteFirebird()->getMetadataBuilder(&situacao, unsigned(formatos.size())));
    for (unsigned i = 0; i < formatos.size(); ++i) {
        construtor->setType(&situacao, i, formatos[i].tipo + 1);  // the odd type may be NULL
        construtor->setLength(&situacao, i, formatos[i].bytes);
        construtor->setScale(&situacao, i, formatos[i].escala);
        construtor->setSubType(&situacao, i, formatos[i].subtipo);
        construtor->setCharSet(&situacao, i, formatos[i].conjunto);
    }
    return construtor->getMetadata(&situacao);
}

// The engine would take "03/04/2025" for the fourth of March, and knows no decimal comma.
Valor ajustaTexto(const Valor& valor, const Formato& destino) {
    if (destino.tipo == SQL_NULL || destino.tipo == SQL_BOOLEAN || binario(destino)) return valor;
    const QString texto = valor.texto();
    const Valor::Tipo tipo = tipoDe(destino);
    // A field left empty means NULL for a number, date or time, but stays an empty text for a text
    // column.
    if (tipo != Valor::Texto && valor.vazio()) return {};
    // Just the forms the engine would misread are converted here; "12.5" or "2025-04-03" goes on
    // as text for the engine to read.
    if (tipo == Valor::Numero && texto.contains(u',')) return valor.decimal();
    if (tipo == Valor::Data && texto.contains(u'/')) return valor.data();
    if (tipo == Valor::DataHora && texto.contains(u'/')) return valor.dataHora();
    return texto.isEmpty() ? valor : Valor(ajusta1252(texto));
}

}  // namespace

// The length in characters, from one in bytes: a VARCHAR(9) in UTF-8 takes 36 bytes. Zero for what
// is no text.
int Formato::caracteres() const { return texto() ? int(bytes) / (conjunto == Utf8 ? 4 : conjunto == UnicodeFss ? 3 : 1) : 0; }

// Bytes bound for a text column are decoded first and then treated like typed text. A number
// becomes text only if it is whole; one with decimals keeps its type.
Valor ajustaAoDestino(const Valor& valor, const Formato& destino) {
    if (valor.tipo() == Valor::Texto) return ajustaTexto(valor, destino);
    if (valor.tipo() == Valor::Bytes && tipoDe(destino) == Valor::Texto)
        return valor.bytes().isEmpty() ? Valor("") : ajustaTexto(deUtf8Ou1252(valor.bytes()), destino);
    // As a text, so that a code longer than the column it is compared with is treated like a typed one.
    if (valor.tipo() == Valor::Numero && destino.texto() && valor.arredonda(0) == valor) return valor.texto();
    return valor;
}

MensagemSql::MensagemSql(Firebird::IMessageMetadata* metadados) : metadados_(metadados) {
    Situacao s;
    for (unsigned i = 0, total = metadados->getCount(&s); i < total; ++i) {
        // The lowest bit of the type says whether NULL is allowed and is cleared, so that the type
        // compares equal to the SQL_ constants. The mask on the character set drops the collation
        // in the byte above.
        formatos_.push_back({metadados->getType(&s, i) & ~1u, metadados->getLength(&s, i), metadados->getScale(&s, i),
            metadados->getSubType(&s, i), metadados->getCharSet(&s, i) & 0xFF});
        posicoes_.push_back({metadados->getOffset(&s, i), metadados->getNullOffset(&s, i)});
    }
    if (!formatos_.empty()) dados_.resize(metadados->getMessageLength(&s));
}

// Keeps the formats as asked for, not as the engine reports them, because escreve compares against
// them to decide whether the layout still serves.
MensagemSql::MensagemSql(const std::vector<Formato>& formatos) : MensagemSql(metadadosDe(formatos)) { formatos_ = formatos; }

std::vector<Coluna> MensagemSql::colunas() const {
    Situacao situacao;
    std::vector<Coluna> colunas;
    for (unsigned i = 0; i < formatos_.size(); ++i) {
        const Formato& f = formatos_[i];
        // Floating columns have no scale to tell, so they are announced with 4 places.
        colunas.push_back({.nome = QByteArray(metadados_->getAlias(&situacao, i)).toUpper(),
            .tipo = tipoDe(f),
            .tamanho = f.caracteres(),
            .casas = f.escalado()   ? -f.escala
                     : flutuante(f) ? 4
                                    : 0,
            .aceitaNulo = bool(metadados_->isNullable(&situacao, i))});
    }
    return colunas;
}

// Blob columns are fetched here as well, so the transaction that read the row must still be open.
std::vector<Valor> MensagemSql::le(const Contexto& contexto) const {
    std::vector<Valor> valores;
    valores.reserve(formatos_.size());
    for (size_t i = 0; i < formatos_.size(); ++i) {
        const bool nulo = como<qint16>(&dados_[posicoes_[i].nulo]) != 0;
        valores.push_back(nulo ? Valor() : decodifica(&dados_[posicoes_[i].valor], formatos_[i], contexto));
    }
    return valores;
}

// There must be a destination for each value. Pointers taken from metadados() or dados() before
// the call may be stale after it, since a new layout replaces the whole object.
void MensagemSql::escreve(const std::vector<Valor>& valores, const std::vector<Formato>& destinos, const Contexto& contexto) {
    std::vector<Formato> formatos;
    QByteArrayList conteudos;
    for (size_t i = 0; i < valores.size(); ++i) {
        const auto [formato, bytes] = codifica(valores[i], destinos[i], contexto);
        formatos.push_back(formato);
        conteudos << bytes;
    }
    if (formatos != formatos_) *this = MensagemSql(formatos);
    // Clears what a longer value of the previous execution left behind, as the copy below covers
    // just the bytes of the new one.
    std::ranges::fill(dados_, 0);
    for (size_t i = 0; i < valores.size(); ++i) {
        std::ranges::copy(std::as_const(conteudos)[qsizetype(i)], &dados_[posicoes_[i].valor]);
        const qint16 nulo = valores[i].nulo() ? -1 : 0;
        std::memcpy(&dados_[posicoes_[i].nulo], &nulo, sizeof nulo);
    }
}
