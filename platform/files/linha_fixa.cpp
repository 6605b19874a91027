/*
 * Lays out fixed-width records and writes them as lines of bytes. The functions of `fixo` describe
 * fields, and the modifiers return changed copies, so a layout can be declared as one chained
 * expression. The constructor settles each field's position once and prepares a blank line with
 * its ending. Writing copies that line and lets the fields fill their places in order of
 * declaration, so a later field may overwrite an earlier one. Text is cut to its field, while a
 * number or code that does not fit throws.
 */
#include "linha_fixa.h"

#include <charconv>

#include "platform/base/escalas.h"
#include "platform/base/texto.h"

namespace {

CampoFixo com(CampoFixo campo, bool CampoFixo::*opcao) {
    campo.*opcao = true;
    return campo;
}

// `isSpace` also covers tabs, line breaks and the no-break space, so none of them can break the
// line apart.
QByteArray visivel(QString texto) {
    for (QChar& letra : texto)
        if (letra.category() == QChar::Other_Control || letra.isSpace()) letra = u' ';
    return para1252(texto);
}

void poeAEsquerda(std::span<char> lugar, const QString& texto) {
    const size_t letras = std::min(lugar.size(), size_t(texto.size()));
    // These characters have the same value in Latin-1 and in code page 1252, so they can be copied
    // without conversion. The gap from 0x7F to 0xA0 is left out: there the two differ, or the
    // character must become a blank.
    const auto ehSimples = [](QChar c) {
        return (c.unicode() >= 0x20 && c.unicode() < 0x7F) || (c.unicode() > 0xA0 && c.unicode() <= 0xFF);
    };
    std::ranges::fill(lugar, ' ');
    if (std::all_of(texto.begin(), texto.end(), ehSimples)) {
        std::transform(texto.begin(), texto.begin() + letras, lugar.begin(), [](QChar c) { return char(c.unicode()); });
        return;
    }
    const QByteArray bytes = visivel(texto);
    std::copy_n(bytes.begin(), std::min(lugar.size(), size_t(bytes.size())), lugar.begin());
}

// "125" in six places gives "000125"; an empty text gives only zeros.
bool poeADireita(std::span<char> lugar, std::string_view texto) {
    if (texto.size() > lugar.size()) return false;
    std::ranges::copy(texto, std::fill_n(lugar.begin(), lugar.size() - texto.size(), '0'));
    return true;
}

// Works on the text itself, so codes longer than any integer keep their digits. Leading zeros do
// not count towards the width: "000123" fits in three places. A sign or a decimal point makes it
// fail.
bool poeDigitos(std::span<char> lugar, const QString& texto) {
    const QByteArray bytes = QStringView(texto).trimmed().toLatin1();
    std::string_view digitos(bytes.constData(), size_t(bytes.size()));
    while (digitos.starts_with('0')) digitos.remove_prefix(1);
    return std::ranges::all_of(digitos, [](char c) { return c >= '0' && c <= '9'; }) && poeADireita(lugar, digitos);
}

bool poeNumero(std::span<char> lugar, const CampoFixo& campo, const Valor& valor) {
    if (valor.vazio()) return poeADireita(lugar, "");
    if (valor.tipo() == Valor::Texto && campo.casas == 0) return poeDigitos(lugar, valor.texto());
    // Brings the value to the field's own decimals as an integer: 1.25 in a field with two becomes
    // 125. No result means that it cannot be represented, and the field fails.
    const auto escalado =
        valor.tipo() == Valor::Numero ? escalas::muda(valor.bruto(), valor.casas(), campo.casas) : valor.decimal().escalado(campo.casas);
    if (!escalado || (*escalado < 0 && !campo.absoluto)) return false;
    char digitos[20];
    // Negating in unsigned arithmetic also works for the smallest 64-bit integer, whose magnitude
    // has no signed counterpart. Twenty characters hold the largest unsigned value.
    const quint64 absoluto = *escalado < 0 ? 0 - quint64(*escalado) : quint64(*escalado);
    return poeADireita(lugar, {digitos, std::to_chars(digitos, std::end(digitos), absoluto).ptr});
}

void poeMomento(std::span<char> lugar, const CampoFixo& campo, const Valor& valor) {
    if (valor.vazio())
        std::ranges::fill(lugar, campo.zerosSemData ? '0' : ' ');
    else
        poeAEsquerda(lugar, (valor.tipo() == Valor::Texto ? Valor(valor.dataHora()) : valor).formata(campo.texto));
}

}  // namespace

CampoFixo CampoFixo::em(int coluna) const {
    CampoFixo campo = *this;
    campo.posicao = coluna;
    return campo;
}

CampoFixo CampoFixo::semSinal() const { return com(*this, &CampoFixo::absoluto); }
CampoFixo CampoFixo::ouZeros() const { return com(*this, &CampoFixo::zerosSemData); }
CampoFixo CampoFixo::seHouver() const { return com(*this, &CampoFixo::opcional); }

namespace fixo {
CampoFixo texto(const QString& nome, int tamanho) { return {nome, tamanho, CampoFixo::Texto}; }
CampoFixo numero(const QString& nome, int tamanho, int casas) { return {nome, tamanho, CampoFixo::Numero, casas}; }
CampoFixo codigo(const QString& nome, int tamanho) { return {nome, tamanho, CampoFixo::Codigo}; }
// The mask also sets the width: "ddmmyy" takes six places.
CampoFixo momento(const QString& nome, const QString& mascara) { return {nome, int(mascara.size()), CampoFixo::Momento, 0, mascara}; }
CampoFixo literal(const QString& texto, int tamanho) {
    return {{}, tamanho > 0 ? tamanho : int(texto.size()), CampoFixo::Literal, 0, texto};
}
// An empty literal is padded with blanks to its size. A size of 0 is refused by the constructor of
// `LinhaFixa`.
CampoFixo brancos(int tamanho) { return literal({}, tamanho); }
CampoFixo zeros(int tamanho) { return literal(QString(tamanho, u'0')); }
}  // namespace fixo

LinhaFixa::LinhaFixa(QString registro, std::vector<CampoFixo> campos, int tamanho)
    : registro_(std::move(registro)), campos_(std::move(campos)) {
    // `proxima` is the column after the last field and `fim` the furthest column reached; they
    // differ once a field is placed further back. Widths 3, then 2 at column 10, then 4 give
    // positions 1, 10 and 12, and a line of 15.
    int proxima = 1, fim = 0;
    for (CampoFixo& campo : campos_) {
        if (campo.posicao == 0) campo.posicao = proxima;
        proxima = campo.posicao + campo.tamanho;
        fim = std::max(fim, proxima - 1);
        if (campo.posicao < 1 || campo.tamanho < 1 || (tamanho > 0 && fim > tamanho))
            throw Erro(QString("Registro %1: o campo da posição %2 fica fora da linha.").arg(registro_).arg(campo.posicao));
        comNome_ += !campo.nome.isEmpty();
    }
    modelo_ = QByteArray(std::max(tamanho, fim), ' ') + "\r\n";
}

QByteArray LinhaFixa::escreve(std::span<const Valor> valores) const {
    // The loop below advances through the values without looking for their end, so this count is
    // what keeps it within them.
    if (valores.size() != comNome_)
        throw Erro(QString("Registro %1: %2 valores para %3 campos.").arg(registro_).arg(valores.size()).arg(comNome_));
    static const Valor nenhum;
    QByteArray linha = modelo_;
    // `data()` detaches the copy, so the template stays blank for the next line.
    char* bytes = linha.data();
    auto valor = valores.begin();
    for (const CampoFixo& campo : campos_) poe(bytes, campo, campo.nome.isEmpty() ? nenhum : *valor++);
    return linha;
}

// Puts the values in layout order and leaves the rest to `escreve`, so the order in `valores` does
// not matter.
QByteArray LinhaFixa::escrevePorNome(const Linha& valores) const {
    std::vector<Valor> emOrdem;
    emOrdem.reserve(comNome_);
    for (const CampoFixo& campo : campos_)
        if (!campo.nome.isEmpty()) emOrdem.push_back(valores[campo.nome]);
    return escreve(emOrdem);
}

// The reference points into this layout and lives only as long as it does.
const CampoFixo& LinhaFixa::campo(const QString& nome) const {
    const auto achado = std::ranges::find(campos_, nome, &CampoFixo::nome);
    if (achado == campos_.end()) throw Erro(QString("O registro %1 não tem o campo %2.").arg(registro_, nome));
    return *achado;
}

void LinhaFixa::poe(char* linha, const CampoFixo& campo, const Valor& valor) const {
    // Returns before touching the line, which keeps what an earlier field wrote in the same place.
    if (campo.opcional && valor.nulo()) return;
    const std::span lugar(linha + campo.posicao - 1, size_t(campo.tamanho));
    switch (campo.tipo) {
        case CampoFixo::Literal:
            return poeAEsquerda(lugar, campo.texto);
        case CampoFixo::Texto:
            return poeAEsquerda(lugar, valor.texto());
        case CampoFixo::Momento:
            return poeMomento(lugar, campo, valor);
        case CampoFixo::Numero:
            if (poeNumero(lugar, campo, valor)) return;
            break;
        case CampoFixo::Codigo:
            if (poeADireita(lugar, visivel(valor.texto()).toStdString())) return;
    }
    // Reached only by the two kinds that break out of the switch, number and code; the others cut
    // their text and return.
    throw ErroDeLinhaFixa(QString("Registro %1, campo %2: o valor \"%3\" não cabe em %4 dígitos.")
                              .arg(registro_, campo.nome, valor.texto(), QString::number(campo.tamanho)),
        campo.nome);
}
