#include "texto_delimitado.h"

#include <QDir>
#include <QFileInfo>
#include <charconv>
#include <cstring>

#include "platform/base/arquivos_em_uso.h"
#include "platform/base/escalas.h"
#include "platform/base/numeros.h"
#include "platform/base/texto.h"

namespace {

constexpr size_t bytesPorGravacao = 256 * 1024;
constexpr size_t maiorNumero = 48;

char* escreveDigitos(char* destino, quint64 numero, int digitos) {
    for (int i = digitos - 1; i >= 0; --i, numero /= 10) destino[i] = char('0' + numero % 10);
    return destino + digitos;
}

char* escreveNumero(char* destino, PontoFixo numero, bool comVirgula) {
    if (numero.bruto < 0) *destino++ = '-';
    const quint64 absoluto = numero.bruto < 0 ? 0 - quint64(numero.bruto) : quint64(numero.bruto);
    const quint64 unidade = escalas::potenciaDeDez(numero.casas), inteiro = absoluto / unidade;
    destino = std::to_chars(destino, destino + 20, inteiro).ptr;
    if (numero.casas > 0 && comVirgula) *destino++ = ',';
    return escreveDigitos(destino, absoluto - inteiro * unidade, numero.casas);
}

// Nearly every number of a file is a whole count of cents, and most are zero: dividing by constants costs a fraction of the general way.
char* escreveCentavos(char* destino, quint64 centavos) {
    if (centavos == 0) return std::copy_n("0,00", 4, destino);
    destino = std::to_chars(destino, destino + 20, centavos / 100).ptr;
    *destino++ = ',';
    return escreveDigitos(destino, centavos % 100, 2);
}

}  // namespace

PontoFixo PontoFixo::comCasas(int novas) const {
    const auto mudado = escalas::muda(bruto, casas, novas);
    if (!mudado) throw EFiscTXTClassErro("Valor grande demais para o arquivo.");
    return {*mudado, novas};
}

TFiscTXTClass::TFiscTXTClass() = default;
TFiscTXTClass::~TFiscTXTClass() = default;

void TFiscTXTClass::Check(bool Condicao, const QString& Msg) const {
    if (!Condicao && OnError) OnError(Msg);
}

void TFiscTXTClass::Reset() {
    Discard();
    if (NomeArquivo.isEmpty()) throw EFiscTXTClassErro("\"NomeArquivo\" não especificado");
    if (Delimitador.isEmpty()) throw EFiscTXTClassErro("Campo não pode ser vazio!");
    delimitador_ = para1252(Delimitador);
    // What is visible, the same in Unicode and in the code page, and does not begin the delimiter.
    for (int letra = 0; letra <= 0xFF; ++letra)
        passaDireto_[letra] = ((letra >= 0x20 && letra < 0x7F) || letra > 0xA0) && letra != uchar(delimitador_[0]);
    const bool semMascara = CurMascara.isEmpty() || CurMascara == u"#";
    mascara_ = semMascara ? Mascara::Nenhuma : CurMascara == u"#0.00" ? Mascara::DuasCasas : Mascara::Outra;

    QDir().mkpath(QFileInfo(NomeArquivo).path());
    arquivo_ = std::make_unique<ArquivoNovo>(NomeArquivo);
    if (!arquivo_->open(QIODevice::WriteOnly)) falha();
}

void TFiscTXTClass::Commit() {
    WriteBuffer();
    if (!arquivo_->commit()) falha();
    arquivo_.reset();
}

void TFiscTXTClass::Discard() {
    arquivo_.reset();
    usado_ = inicioDaLinha_ = 0;
}

void TFiscTXTClass::WriteBuffer() {
    if (!arquivo_) throw EFiscTXTClassErro("O arquivo " + NomeArquivo + " não está aberto para gravação.");
    if (arquivo_->write(pendente_.data(), qint64(usado_)) != qint64(usado_)) falha();
    usado_ = inicioDaLinha_ = 0;
}

void TFiscTXTClass::falha() {
    const QString motivo = arquivo_->errorString();
    Discard();
    throw EFiscTXTClassErro(QString("Não foi possível gravar o arquivo %1: %2").arg(NomeArquivo, motivo));
}

inline char* TFiscTXTClass::espaco(size_t bytes) {
    if (usado_ + bytes > pendente_.size()) [[unlikely]]
        pendente_.resize(2 * (usado_ + bytes));
    return pendente_.data() + usado_;
}

// Writes the delimiter and gives room for the field behind it.
inline char* TFiscTXTClass::abreCampo(size_t bytes) {
    const size_t largura = delimitador_.size();
    char* destino = espaco(largura + bytes);
    if (largura == 1) [[likely]]
        *destino = *delimitador_.constData();
    else
        std::memcpy(destino, delimitador_.constData(), largura);
    usado_ += largura;
    return destino + largura;
}

void TFiscTXTClass::campo(QByteArrayView texto, int tamanho, char enchimento) {
    const qsizetype largura = tamanho > 0 ? tamanho : texto.size();
    if (texto.size() > largura) [[unlikely]]
        avisaDoCorte(texto, tamanho);
    const qsizetype letras = std::min(largura, texto.size());
    std::copy_n(texto.data(), letras, std::fill_n(abreCampo(largura), largura - letras, enchimento));
    usado_ += largura;
}

// Fields are counted as the layouts count them: the record's type is the first.
void TFiscTXTClass::avisaDoCorte(QByteArrayView texto, int tamanho) const {
    const QStringList campos = de1252({pendente_.data() + inicioDaLinha_, pendente_.data() + usado_}).split(de1252(delimitador_));
    Check(false,
        QString("Registro %1, campo %2: \"%3\" tem mais de %4 caracteres e foi cortado para \"%5\".")
            .arg(campos.value(1), comZeros(campos.size(), 2), de1252(texto), QString::number(tamanho), de1252(texto.first(tamanho))));
}

QByteArray TFiscTXTClass::limpo(QStringView texto) const {
    QString umaLinha = texto.toString().replace("\r\n", " ");
    for (QChar& letra : umaLinha)
        if (letra.category() == QChar::Other_Control || letra.isSpace()) letra = u' ';
    // Only now, because the nearest plain letters of a character may be the delimiter.
    QByteArray bytes = para1252(ajusta1252(umaLinha));
    while (bytes.contains(delimitador_)) bytes.replace(delimitador_, "");
    return TrimString ? bytes.trimmed() : bytes;
}

void TFiscTXTClass::LFill(QStringView Value, int Size, char Caracter) {
    const qsizetype letras = Value.size();
    const qsizetype falta = Size > 0 ? Size - letras : 0;
    const bool temPontas = letras > 0 && (Value.front() == u' ' || Value.back() == u' ');
    if (falta < 0 || temPontas) return campo(limpo(Value), Size, Caracter);

    // Most texts can be copied as they are; the first letter that cannot sends the field back to the careful way.
    const size_t antes = usado_;
    char* destino = abreCampo(letras + falta);
    if (falta > 0) destino = std::fill_n(destino, falta, Caracter);
    for (const QChar letra : Value) {
        if (letra.unicode() > 0xFF || !passaDireto_[letra.unicode()]) [[unlikely]] {
            usado_ = antes;
            return campo(limpo(Value), Size, Caracter);
        }
        *destino++ = char(letra.unicode());
    }
    usado_ += letras + falta;
}

void TFiscTXTClass::LFill(qint64 Value, int Size, char Caracter) {
    char digitos[maiorNumero];
    campo({digitos, escreveNumero(digitos, {Value, 0}, false)}, Size, Caracter);
}

void TFiscTXTClass::LFill(QDate Value) {
    if (!Value.isValid()) return Vazio();
    int ano = 0, mes = 0, dia = 0;
    Value.getDate(&ano, &mes, &dia);
    escreveDigitos(abreCampo(8), dia * 1'000'000 + mes * 10'000 + ano % 10'000, 8);
    usado_ += 8;
}

void TFiscTXTClass::LFill(PontoFixo Value, int Size, int Decimal) {
    if (mascara_ == Mascara::DuasCasas && Value.casas == 4 && Value.bruto >= 0 && Value.bruto % 100 == 0) {
        char* destino = abreCampo(maiorNumero);
        usado_ += escreveCentavos(destino, Value.bruto / 100) - destino;
        return;
    }
    if (mascara_ == Mascara::Nenhuma) {
        char digitos[maiorNumero];
        return campo({digitos, escreveNumero(digitos, Value.comCasas(Decimal), false)}, Size, '0');
    }
    if (Value.casas != 4) Value = Value.comCasas(4);
    if (mascara_ == Mascara::DuasCasas) return DFill(Value, 2);
    LFill(Currency::deBruto(Value.bruto).formata(CurMascara));
}

void TFiscTXTClass::DFill(PontoFixo Value, int Decimal) {
    const PontoFixo arredondado = Value.comCasas(std::max(Decimal, 0));
    char* destino = abreCampo(maiorNumero);
    usado_ += escreveNumero(destino, arredondado, true) - destino;
}

void TFiscTXTClass::Vazio() { abreCampo(0); }

void TFiscTXTClass::Add() {
    abreCampo(0);
    fechaLinha();
}

QString TFiscTXTClass::Retira() {
    abreCampo(0);
    const size_t fim = std::exchange(usado_, inicioDaLinha_);
    return de1252({pendente_.data() + inicioDaLinha_, pendente_.data() + fim});
}

void TFiscTXTClass::Add(const QString& Linha) {
    const QByteArray bytes = para1252(ajusta1252(Linha)).replace("\r\n", " ").replace('\r', ' ').replace('\n', ' ');
    std::copy(bytes.begin(), bytes.end(), espaco(bytes.size()));
    usado_ += bytes.size();
    fechaLinha();
}

void TFiscTXTClass::fechaLinha() {
    std::memcpy(espaco(2), "\r\n", 2);
    inicioDaLinha_ = usado_ += 2;
    if (usado_ >= bytesPorGravacao) WriteBuffer();
}
