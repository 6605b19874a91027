/*
 * Turns values into fixed-width fiscal lines and writes them to disk. A Registro joins its pieces
 * into one layout behind the record type; porNome puts named values in field order and hands them
 * to linha, which normalizes them, has the layout write them and marks an altered record. An
 * Arquivo takes the finished lines and must be closed with fecha for the last write errors to be
 * seen.
 */
#include "arquivo_paf.h"

#include "platform/base/ascii.h"
#include "platform/base/texto.h"

namespace paf {

namespace {

Campos emSequencia(const QString& tipo, std::initializer_list<Campos> trechos) {
    Campos campos{fixo::literal(tipo)};
    for (const Campos& trecho : trechos) campos.insert(campos.end(), trecho.begin(), trecho.end());
    return campos;
}

void normaliza(Valor& valor, CampoFixo::Tipo tipo) {
    // Padding to a width of 1 turns an empty code into "0", while "123.456-7" becomes "1234567".
    if (tipo == CampoFixo::Codigo) valor = enchePelaEsquerda(soLetrasEDigitos(valor.texto()), 1, u'0');  // none is zeros, not blanks
    if (valor.tipo() != Valor::Texto) return;
    const QString texto = valor.texto();
    if (tipo == CampoFixo::Numero) valor = soDigitos(texto);
    if (tipo == CampoFixo::Texto && std::ranges::any_of(texto, [](QChar c) { return c.unicode() > 127; })) valor = emAscii(texto);
}

}  // namespace

QString soLetrasEDigitos(QString documento) {
    // The test for 127 is needed because isLetterOrNumber also accepts accented letters.
    return documento.removeIf([](QChar c) { return c.unicode() > 127 || !c.isLetterOrNumber(); });
}

Registro::Registro(const QString& tipo, std::initializer_list<Campos> trechos, const QString& marcado)
    : formato_(tipo, emSequencia(tipo, trechos)), comNome_(emSequencia(tipo, trechos)), marcado_(marcado) {
    // Fields without a name take no value from the caller; dropping them keeps index i of the
    // values on the right field.
    std::erase_if(comNome_, [](const CampoFixo& campo) { return campo.nome.isEmpty(); });
}

QByteArray Registro::linha(std::vector<Valor> valores, bool valido) const {
    // More values than named fields make at() throw.
    for (size_t i = 0; i < valores.size(); ++i) normaliza(valores[i], comNome_.at(i).tipo);
    QByteArray linha = formato_.escreve(valores);
    if (valido || marcado_.isEmpty()) return linha;
    const CampoFixo& campo = formato_.campo(marcado_);
    // Positions count from 1. In U1 the marked name follows 2 + 14 + 14 + 14 = 44 characters, so
    // it has position 45 and offset 44.
    char* inicio = linha.data() + campo.posicao - 1;
    std::replace(inicio, inicio + campo.tamanho, ' ', '?');
    return linha;
}

QByteArray Registro::porNome(const Linha& valores) const {
    std::vector<Valor> emOrdem;
    for (const CampoFixo& campo : comNome_) emOrdem.push_back(valores[campo.nome]);
    return linha(std::move(emOrdem), valores.ou("ALTERADO", "N") == "N");
}

Arquivo::Arquivo(const QString& caminho) : arquivo_(caminho) { confere(arquivo_.open(QIODevice::WriteOnly)); }

void Arquivo::escreve(const QByteArray& linha) { confere(arquivo_.write(linha) == linha.size()); }

void Arquivo::fecha() {
    // Buffered bytes may fail only now, and close() returns no result to check.
    confere(arquivo_.flush());
    arquivo_.close();
}

void Arquivo::confere(bool feito) const {
    if (!feito) throw Erro(QString("Não foi possível gravar o arquivo %1: %2").arg(arquivo_.fileName(), arquivo_.errorString()));
}

}  // namespace paf
