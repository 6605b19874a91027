#pragma once

#include <QDate>
#include <QString>
#include <functional>
#include <memory>
#include <vector>

#include "platform/base/erro.h"

class ArquivoNovo;

struct EFiscTXTClassErro : Erro {
    using Erro::Erro;
};

// An exact number as a count of its last decimal: {12500, 4} is 1,25.
struct PontoFixo {
    qint64 bruto = 0;
    int casas = 0;

    PontoFixo comCasas(int novas) const;  // halves to even, as money is shown everywhere; overflow fails
};

// Writes a file of delimited records, "|C100|0|1,50|", in code page 1252 with CR LF.
// `Reset` begins the file, each fill operation adds one field to the open line, `Add` ends the line. Nothing is seen under the file's
// name before `Commit`: a run that fails leaves the former file, never half of a new one.
class TFiscTXTClass {
public:
    TFiscTXTClass();
    virtual ~TFiscTXTClass();

    // Taken when the file is begun.
    QString NomeArquivo;
    QString Delimitador = QStringLiteral("|");
    QString CurMascara = QStringLiteral("#0.00");  // empty or "#": implied decimals
    bool TrimString = true;

    std::function<void(const QString&)> OnError;
    void Check(bool Condicao, const QString& Msg) const;

    void Reset();
    void Commit();
    void Discard();

    // With a size, the field is filled on the left, or cut on the right, which `OnError` is told. No text can shift a field or split a
    // line: the delimiter is taken out, line breaks and other control characters become blanks.
    void LFill(QStringView Value, int Size = 0, char Caracter = '0');
    void LFill(qint64 Value, int Size = 0, char Caracter = '0');
    void LFill(QDate Value);  // ddmmyyyy; empty without a date
    // Through the mask, after rounding to four decimals. Size and decimals count only without a mask: 12,34 in six is 001234.
    void LFill(PontoFixo Value, int Size = 0, int Decimal = 2);
    void DFill(PontoFixo Value, int Decimal = 2);  // with a decimal comma, whatever the mask
    void Vazio();
    void Add();

    // Takes the open line back, with its closing delimiter, so that it can be changed and given to `Add`, or left out.
    QString Retira();
    void Add(const QString& Linha);

private:
    enum class Mascara { DuasCasas, Nenhuma, Outra };

    char* espaco(size_t bytes);
    char* abreCampo(size_t bytes);
    void campo(QByteArrayView texto, int tamanho, char enchimento);
    void avisaDoCorte(QByteArrayView texto, int tamanho) const;
    QByteArray limpo(QStringView texto) const;
    void fechaLinha();
    void WriteBuffer();
    [[noreturn]] void falha();

    std::unique_ptr<ArquivoNovo> arquivo_;
    QByteArray delimitador_ = "|";
    bool passaDireto_[256]{};
    Mascara mascara_ = Mascara::DuasCasas;
    std::vector<char> pendente_;
    size_t usado_ = 0;
    size_t inicioDaLinha_ = 0;
};
