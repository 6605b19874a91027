#include "escritor_de_etiqueta.h"

#include "platform/base/erro.h"
#include "platform/base/texto.h"

namespace {

using Campos = QHash<QByteArray, QByteArray>;

struct Formatos {
    const char *inicio, *texto, *intercalado, *ean13, *caixa, *imagem, *fim;
    std::array<QSize, 2> fontes;  // in dots
    std::vector<std::pair<const char*, const char*>> escapes = {};
};

// PPLA's choice of unit outlasts the job, and the shelf labels count in inches.
const Formatos ppla{.inicio = "\002qA\r\002m\r\002f600\r{carga}\002L\rD11\r",
    .texto = "1{fonte}{mh}{mv}000{linha}{coluna}{dados}\r",
    .intercalado = "1D{larga}{estreita}{altura}{linha}{coluna}{dados}\r",
    .ean13 = "1F{larga}{estreita}{altura}{linha}{coluna}{dados}\r",
    .caixa = "1X11000{linha}{coluna}B{largura}{altura}{espessura}{espessura}\r",
    .imagem = "1Y11000{linha}{coluna}IMG\r",
    .fim = "Q0001\rE\r\002n\r",
    .fontes = {QSize(7, 13), QSize(10, 18)}};

const Formatos epl{.inicio = "\nN\nI8,A,001\nq832\n",
    .texto = "A{x},{y},0,{fonte},{mh},{mv},N,\"{dados}\"\n",
    .intercalado = "B{x},{y},0,2,{estreita},{larga},{a},B,\"{dados}\"\n",
    .ean13 = "B{x},{y},0,E30,{estreita},{larga},{a},B,\"{dados}\"\n",
    .caixa = "X{x},{y},{traco},{x2},{y2}\n",
    .imagem = "GW{x},{y},{porFila},{filas},{claros}\n",
    .fim = "P1\n",
    .fontes = {QSize(8, 12), QSize(10, 16)},
    .escapes = {{"\\", "\\\\"}, {"\"", "\\\""}}};

// The printer's own line of digits grows with the bars and would run into the next text.
const Formatos zpl{.inicio = "^XA^CI27^PW832^LL{comprimento}\n",
    .texto = "^FO{x},{y}^A{letra}N,{a},{l}^FH^FD{dados}^FS\n",
    .intercalado = "^FO{x},{y}^BY{estreita},{razao}^B2N,{a},N,N,N^FD{dados}^FS\n^FO{x},{y2}^ADN,18,10^FH^FD{dados}^FS\n",
    .ean13 = "^FO{x},{y}^BY{estreita},{razao}^BEN,{a},N,N^FD{dados}^FS\n^FO{x},{y2}^ADN,18,10^FH^FD{dados}^FS\n",
    .caixa = "^FO{x},{y}^GB{l},{a},{traco}^FS\n",
    .imagem = "^FO{x},{y}^GFA,{bytes},{bytes},{porFila},{hex}^FS\n",
    .fim = "^PQ1^XZ\n",
    .fontes = {QSize(7, 11), QSize(10, 18)},
    .escapes = {{"_", "_5F"}, {"^", "_5E"}, {"~", "_7E"}}};

const Formatos& formatosDe(EscritorDeEtiqueta::Linguagem linguagem) {
    return linguagem == EscritorDeEtiqueta::Ppla ? ppla : linguagem == EscritorDeEtiqueta::ZplII ? zpl : epl;
}

// In one pass: a value that holds braces is not read again.
QByteArray preenche(const char* formato, Campos campos, const Campos& outros = {}) {
    campos.insert(outros);
    const QByteArrayList trechos = QByteArray(formato).replace('}', '{').split('{');
    QByteArray comando;
    for (int i = 0; i < trechos.size(); ++i) comando += i % 2 ? campos.value(trechos[i]) : trechos[i];
    return comando;
}

int pontos(int decimos) { return (decimos * 8 + 5) / 10; }
QByteArray numero(int valor, int digitos = 0) { return QByteArray::number(valor).rightJustified(digitos, '0'); }

QByteArray semControles(QString texto) {
    for (QChar& letra : texto)
        if (letra.category() == QChar::Other_Control) letra = u' ';
    return para1252(texto.left(255));
}

// From the top; a set bit is black.
QByteArrayList filasDe(const QImage& imagem) {
    QByteArrayList filas;
    for (int y = 0; y < imagem.height(); ++y) {
        QByteArray fila((imagem.width() + 7) / 8, 0);
        for (int x = 0; x < imagem.width(); ++x)
            if (qGray(imagem.pixel(x, y)) < 128) fila[x / 8] = char(fila[x / 8] | 0x80 >> x % 8);
        filas << fila;
    }
    return filas;
}

QByteArray cargaPpla(const QImage& imagem) {
    if (imagem.isNull()) return {};
    QByteArray carga = "\002IAAFIMG\r";
    for (const QByteArray& fila : filasDe(imagem.mirrored())) carga += "80" + (char(fila.size()) + fila).toHex().toUpper() + '\r';
    return carga + "FFFF\r";
}

}  // namespace

EscritorDeEtiqueta::EscritorDeEtiqueta(Linguagem linguagem, int altura, QImage logotipo)
    : linguagem_(linguagem), altura_(altura), logotipo_(std::move(logotipo)) {
    if (linguagem == Nenhuma) throw Erro("Selecione o modelo da impressora de etiquetas.");
}

Campos EscritorDeEtiqueta::posicao(int vertical, int horizontal, int alturaEmPontos) const {
    return {{"linha", numero(vertical, 4)}, {"coluna", numero(horizontal, 4)}, {"x", numero(pontos(horizontal))},
        {"y", numero(std::max(0, pontos(altura_ - vertical) - alturaEmPontos))}};
}

void EscritorDeEtiqueta::texto(int vertical, int horizontal, const Texto& forma, const QString& conteudo) {
    const Formatos& formatos = formatosDe(linguagem_);
    const QSize letra = formatos.fontes.at(size_t(forma.fonte - 1));
    const int altura = letra.height() * forma.multiplicadorVertical;
    QByteArray dados = semControles(conteudo);
    for (const auto& [especial, escapado] : formatos.escapes) dados.replace(especial, escapado);
    objetos_ += preenche(formatos.texto, posicao(vertical, horizontal, altura),
        {{"fonte", numero(forma.fonte)}, {"letra", forma.fonte == 1 ? "B" : "D"}, {"mh", numero(forma.multiplicadorHorizontal)},
            {"mv", numero(forma.multiplicadorVertical)}, {"a", numero(altura)},
            {"l", numero(letra.width() * forma.multiplicadorHorizontal)}, {"dados", dados}});
}

void EscritorDeEtiqueta::barras(int vertical, int horizontal, const Barras& forma, QString digitos) {
    constexpr int linhaDosDigitos = 20;
    const Formatos& formatos = formatosDe(linguagem_);
    digitos = soDigitos(digitos);
    if (forma.tipo == Barras::Intercalado && digitos.size() % 2) digitos.prepend(u'0');
    const int altura = pontos(forma.altura), razao = std::clamp(10 * forma.larga / forma.estreita, 20, 30);
    const Campos lugar = posicao(vertical, horizontal, altura + linhaDosDigitos);
    objetos_ += preenche(forma.tipo == Barras::Ean13 ? formatos.ean13 : formatos.intercalado, lugar,
        {{"larga", numero(forma.larga)}, {"estreita", numero(forma.estreita)}, {"razao", numero(razao).insert(1, '.')},
            {"altura", numero(forma.altura, 3)}, {"a", numero(altura)}, {"y2", numero(lugar["y"].toInt() + altura + 2)},
            {"dados", digitos.toLatin1()}});
}

void EscritorDeEtiqueta::caixa(int vertical, int horizontal, const Caixa& forma) {
    const int largura = pontos(forma.largura), altura = pontos(forma.altura);
    const Campos lugar = posicao(vertical, horizontal, altura);
    objetos_ += preenche(formatosDe(linguagem_).caixa, lugar,
        {{"largura", numero(forma.largura, 3)}, {"altura", numero(forma.altura, 3)}, {"espessura", numero(forma.espessura, 3)},
            {"l", numero(largura)}, {"a", numero(altura)}, {"traco", numero(pontos(forma.espessura))},
            {"x2", numero(lugar["x"].toInt() + largura)}, {"y2", numero(lugar["y"].toInt() + altura)}});
}

void EscritorDeEtiqueta::imagem(int vertical, int horizontal) {
    if (logotipo_.isNull()) return;
    const QByteArray escuros = filasDe(logotipo_).join();
    QByteArray claros = escuros;
    for (char& byte : claros) byte = char(~byte);
    objetos_ += preenche(formatosDe(linguagem_).imagem, posicao(vertical, horizontal, logotipo_.height()),
        {{"porFila", numero((logotipo_.width() + 7) / 8)}, {"filas", numero(logotipo_.height())}, {"bytes", numero(int(escuros.size()))},
            {"claros", claros}, {"hex", escuros.toHex().toUpper()}});
}

QByteArray EscritorDeEtiqueta::trabalho() const {
    const Formatos& formatos = formatosDe(linguagem_);
    return preenche(formatos.inicio, {{"carga", cargaPpla(logotipo_)}, {"comprimento", numero(pontos(altura_))}}) + objetos_ + formatos.fim;
}

QByteArray registroPpla(const QByteArray& cabeca, const QString& texto) { return cabeca + semControles(texto) + '\r'; }
