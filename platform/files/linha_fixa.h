#pragma once

#include <span>

#include "platform/base/erro.h"
#include "platform/base/valor.h"

// One field of a fixed-width record, made by the functions of `fixo`. A field without a name takes no value.
struct CampoFixo {
    enum Tipo { Literal, Texto, Numero, Codigo, Momento };

    QString nome;
    int tamanho = 0;
    Tipo tipo = Texto;
    int casas = 0;
    QString texto = {};  // of a literal; the mask of a date or time
    int posicao = 0;     // from 1; 0 follows the field before
    bool absoluto = false, zerosSemData = false, opcional = false;

    CampoFixo em(int coluna) const;  // it may overwrite earlier fields
    CampoFixo semSinal() const;      // a negative number is written without its sign; otherwise it fails
    CampoFixo ouZeros() const;       // no date gives zeros, not blanks
    CampoFixo seHouver() const;      // NULL leaves what earlier fields wrote there
};

namespace fixo {
CampoFixo texto(const QString& nome, int tamanho);                  // at the left, cut to size
CampoFixo numero(const QString& nome, int tamanho, int casas = 0);  // zeros before, implied decimals; also a text of digits of any length
CampoFixo codigo(const QString& nome, int tamanho);                 // any text at the right, zeros before; never cut
CampoFixo momento(const QString& nome, const QString& mascara);     // a date or time: "yyyymmdd", "ddmmyy", "hhnnss"
CampoFixo literal(const QString& texto, int tamanho = 0);
CampoFixo brancos(int tamanho);
CampoFixo zeros(int tamanho);
}  // namespace fixo

// The text names record and field.
struct ErroDeLinhaFixa : Erro {
    ErroDeLinhaFixa(const QString& texto, QString campo) : Erro(texto), campo(std::move(campo)) {}
    QString campo;
};

// The layout of a fixed-width record, declared once. It gives lines in code page 1252 with their CR LF, always of the same length:
// control characters become blanks, and a number that does not fit fails. NULL gives zeros in a number, blanks elsewhere.
class LinhaFixa {
public:
    // Without a size the line ends with its last field. What no field covers is blank.
    LinhaFixa(QString registro, std::vector<CampoFixo> campos, int tamanho = 0);

    // One value for each named field, in their order: the quick way.
    QByteArray escreve(std::span<const Valor> valores) const;
    QByteArray escreve(std::initializer_list<Valor> valores) const { return escreve({valores.begin(), valores.size()}); }
    QByteArray escrevePorNome(const Linha& valores) const;  // a name that is missing fails

    int tamanho() const { return int(modelo_.size()) - 2; }  // without CR LF
    const CampoFixo& campo(const QString& nome) const;       // with its position filled in

private:
    void poe(char* linha, const CampoFixo& campo, const Valor& valor) const;

    QString registro_;
    std::vector<CampoFixo> campos_;
    size_t comNome_ = 0;
    QByteArray modelo_;
};
