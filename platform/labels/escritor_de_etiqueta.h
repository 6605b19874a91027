#pragma once

#include <QImage>

// One strip of labels for a thermal printer of 203 dpi. Positions and sizes are tenths of a millimetre from the lower left corner;
// bar widths are dots. Whatever a text holds is printed as text.
class EscritorDeEtiqueta {
public:
    enum Linguagem { Nenhuma, Ppla, Pplb, ZplII, Epl2 };
    struct Texto {
        int multiplicadorHorizontal = 1, multiplicadorVertical = 1;
        int fonte = 2;  // 1 or 2
    };
    struct Barras {
        enum Tipo : char { Intercalado = 'D', Ean13 = 'F' } tipo;
        int larga, estreita, altura;
    };
    struct Caixa {
        int largura, altura, espessura;
    };

    EscritorDeEtiqueta(Linguagem linguagem, int altura, QImage logotipo = {});  // refuses Nenhuma

    void texto(int vertical, int horizontal, const Texto& forma, const QString& conteudo);
    void barras(int vertical, int horizontal, const Barras& forma, QString digitos);
    void caixa(int vertical, int horizontal, const Caixa& forma);
    void imagem(int vertical, int horizontal);  // the logo, if there is one

    QByteArray trabalho() const;  // clears the printer's memory, sends the logo, prints the strip once

private:
    using Campos = QHash<QByteArray, QByteArray>;
    Campos posicao(int vertical, int horizontal, int alturaEmPontos) const;

    Linguagem linguagem_;
    int altura_;
    QImage logotipo_;
    QByteArray objetos_;
};

// A PPLA record: its head of 15 characters, its text and CR.
QByteArray registroPpla(const QByteArray& cabeca, const QString& texto);
