/*
 * Turns calls into bytes on an open port at once, with no page buffer, so positions may only
 * advance. BeginPrintProcess comes first and EndPrintProcess last; what is printed between them
 * passes through envia, while linha_ and coluna_ follow the head, counted in characters. After a
 * failure the port is gone and printing throws until the next BeginPrintProcess.
 */
#include "matrix_printer.h"

#include "platform/base/erro.h"
#include "platform/base/texto.h"

namespace {

// Letters that the printer's code page 437 lacks are struck over their accent.
constexpr QStringView sobrepostas = u"ÀÁÃÊÉÍÔÓÕÛÚãõ";
constexpr char acentosSobrepostos[] = "`'~^''^'~^'~~";
constexpr QStringView doCodigo437 = u"àâêôûáéíóúçüÇÜ";
constexpr char bytesDoCodigo437[] = "\x85\x83\x88\x93\x96\xA0\x82\xA1\xA2\xA3\x87\x81\x80\x9A";

QByteArray TrocaAcentos(QChar letra) {
    // Letters and accents are paired by index, so both tables must keep the same order: Ã is at 2,
    // which gives a tilde, a backspace and A.
    if (const qsizetype i = sobrepostas.indexOf(letra); i >= 0)
        return QByteArray(1, acentosSobrepostos[i]) + '\b' + semAcentos(letra).toLatin1();
    if (const qsizetype i = doCodigo437.indexOf(letra); i >= 0) return QByteArray(1, bytesDoCodigo437[i]);
    return para1252(letra);
}

}  // namespace

void TMatrixPrinter::BeginPrintProcess(const QString& porta) {
    porta_.reset();
    porta_.emplace(Porta::deImpressao(porta));
    linha_ = coluna_ = 0;
    InitializePrinter();
}

void TMatrixPrinter::EndPrintProcess() {
    Eject();
    // Emptying porta_ first leaves no port behind even if fecha throws.
    std::exchange(porta_, std::nullopt)->fecha();
}

void TMatrixPrinter::PutIntoPrinter(int linha, int coluna, const QString& texto) {
    if (linha < linha_) desiste(QString("Linha informada inválida !!! \rnº %1").arg(linha));
    const int colunaAtual = linha > linha_ ? 0 : coluna_;
    if (coluna < colunaAtual) desiste(QString("Coluna informada inválida !!!\rnº %1").arg(coluna));

    const QString ajustado = ajusta1252(texto);
    QByteArray bytes = QByteArray("\r\n").repeated(linha - linha_) + QByteArray(coluna - colunaAtual + 1, ' ');
    for (QChar letra : ajustado) bytes += TrocaAcentos(letra);
    envia(bytes);
    linha_ = linha;
    // The extra 1 is the blank sent before the text: "ABC" at column 1 of a new line ends at 1 + 1
    // + 3 = 5.
    coluna_ = coluna + 1 + int(ajustado.size());
}

void TMatrixPrinter::SetLengthPageinLines(int linhas) {
    // The count travels as a single byte after ESC C.
    if (linhas < 1 || linhas > 127) desiste(QString("Tamanho de página inválido: %1 linhas.").arg(linhas));
    envia(QByteArray("\033C").append(char(linhas)));
}

void TMatrixPrinter::envia(const QByteArray& bytes) {
    if (!porta_) throw Erro("A impressão não foi iniciada.");
    try {
        porta_->escreve(bytes);
    } catch (const Erro& falha) {
        desiste(falha.texto());
    }
}

void TMatrixPrinter::desiste(const QString& motivo) {
    porta_.reset();
    throw Erro(motivo);
}
