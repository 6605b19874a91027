/*
 * Splits text into paragraphs made of pieces with their own fonts, and paragraphs into lines for a
 * given width. `emParagrafos` comes first and chooses between plain text, marks and HTML;
 * `emLinhas` works on its result. Lines are broken letter by letter, and each letter points to the
 * font of its piece, so the paragraph must outlive its letters. Centring belongs to the paragraph
 * and passes on to its lines.
 */
#include "paragrafo.h"

#include <QRegularExpression>
#include <QTextBlock>
#include <QTextDocument>

namespace bandas {
namespace {

// Marks hold to the end of their line, or to their closing mark.
Paragrafo comMarcas(const QString& linha, const papel::Fonte& fonte) {
    // Matches either a mark or the longest run before the next one: "a <n>b</n> c" falls into "a
    // ", a bold "b" and " c". Other tags stay in the text as they are.
    static const QRegularExpression trecho("<(/?)(n|ce)>|(?:(?!</?(?:n|ce)>).)+", QRegularExpression::CaseInsensitiveOption);
    Paragrafo paragrafo;
    papel::Fonte atual = fonte;
    for (const QRegularExpressionMatch& achado : trecho.globalMatch(linha)) {
        const QString marca = achado.captured(2).toLower();
        // The closing mark returns to the given font, which may itself be bold.
        if (marca == "n") atual.negrito = fonte.negrito || achado.captured(1).isEmpty();
        if (marca == "ce") paragrafo.centrado = true;
        if (marca.isEmpty()) paragrafo.trechos.push_back({achado.captured(), atual});
    }
    return paragrafo;
}

// Only the emphasis and the centring are taken from the document; a line break in the text is one on paper.
std::vector<Paragrafo> deHtml(QString html, const papel::Fonte& fonte) {
    QTextDocument documento;
    documento.setHtml(html.replace(u'\n', "<br>"));
    std::vector<Paragrafo> paragrafos;
    for (QTextBlock bloco = documento.begin(); bloco.isValid(); bloco = bloco.next()) {
        // Each block starts a paragraph even when it has no text, so an empty block stays as an
        // empty line.
        const Paragrafo vazio{{}, bloco.blockFormat().alignment().testFlag(Qt::AlignHCenter)};
        paragrafos.push_back(vazio);
        for (auto pedaco = bloco.begin(); !pedaco.atEnd(); ++pedaco) {
            const QTextCharFormat formato = pedaco.fragment().charFormat();
            // Family and size stay as given; the document can add emphasis but not take it away.
            const papel::Fonte atual{fonte.familia, fonte.corpo, fonte.negrito || formato.fontWeight() > QFont::Normal,
                fonte.italico || formato.fontItalic(), fonte.sublinhado || formato.fontUnderline()};
            // Qt keeps a <br> as a line separator within the block, and an image as a replacement
            // character, which has no place here.
            const QStringList linhas = pedaco.fragment().text().remove(QChar::ObjectReplacementCharacter).split(QChar::LineSeparator);
            for (qsizetype i = 0; i < linhas.size(); ++i) {
                if (i > 0) paragrafos.push_back(vazio);
                paragrafos.back().trechos.push_back({linhas[i], atual});
            }
        }
    }
    return paragrafos;
}

struct Letra {
    QChar letra;
    const papel::Fonte* fonte;
};
using Letras = std::vector<Letra>::const_iterator;

Paragrafo linhaDe(Letras de, Letras ate, bool centrado) {
    while (ate != de && (ate - 1)->letra == u' ') --ate;
    Paragrafo linha{{}, centrado};
    for (Letras i = de; i != ate; ++i) {
        // Letters of one piece share the address of its font, so a new address starts a new piece.
        if (i == de || i->fonte != (i - 1)->fonte) linha.trechos.push_back({{}, *i->fonte});
        linha.trechos.back().texto += i->letra;
    }
    return linha;
}

// After the last blank that fits; a word longer than the line is broken where the line ends.
Letras fimDaLinha(Letras de, Letras ate, double largura) {
    // A blank is noted before its width counts, so a word that just fills the line stays whole.
    // With letters 1 wide and room for 4, "ab cd" overflows at "d" and the result points to the
    // blank. At least one letter is taken even if it is too wide, or `emLinhas` would never end.
    Letras ultimoEspaco = de;
    for (Letras i = de; i != ate; ++i) {
        if (i->letra == u' ') ultimoEspaco = i;
        largura -= i->fonte->largura({&i->letra, 1});
        if (largura < 0 && i != de) return ultimoEspaco == de ? i : ultimoEspaco;
    }
    return ate;
}

}  // namespace

double Paragrafo::largura() const {
    double soma = 0;
    for (const Trecho& trecho : trechos) soma += trecho.fonte.largura(trecho.texto);
    return soma;
}

void Paragrafo::corta(double limite) {
    const QString reticencias = "…";
    for (size_t i = 0; i < trechos.size(); ++i) {
        auto& [texto, fonte] = trechos[i];
        for (qsizetype letra = 0; letra < texto.size(); ++letra) {
            limite -= fonte.largura(QStringView(texto).mid(letra, 1));
            // The first letter that leaves no room for the ellipsis gives way to it: with a limit
            // of 10, letters of 1 and an ellipsis of 2, eight letters stay. What follows is not
            // looked at, so a text of exactly 10 is shortened too.
            if (limite >= fonte.largura(reticencias)) continue;
            texto = texto.left(letra) + reticencias;
            return trechos.resize(i + 1);
        }
    }
}

std::vector<Paragrafo> emParagrafos(const QString& texto, const papel::Fonte& fonte, Marcacao marcacao) {
    // Empty text passes as well and gives one paragraph with an empty piece.
    const bool umaLinha = std::ranges::none_of(texto, [](QChar letra) { return letra < u' '; }) && !texto.endsWith(u' ');
    if (umaLinha && marcacao != Marcacao::Html && marcacao != Marcacao::Marcas) {  // nearly every cell of a list
        std::vector<Paragrafo> unico(1);
        unico[0].trechos.push_back({texto, fonte});
        return unico;
    }
    // The pair is replaced first, or "\r\n" would become two breaks.
    const QString limpo = QString(texto).replace(QLatin1String("\r\n"), QLatin1String("\n")).replace(u'\r', u'\n').replace(u'\t', u' ');
    if (marcacao == Marcacao::Html) return deHtml(limpo, fonte);
    // Empty lines in the middle are kept and those at the end dropped, but one paragraph remains
    // even if all are empty.
    std::vector<Paragrafo> paragrafos;
    for (QString linha : limpo.split(u'\n')) {
        while (linha.endsWith(u' ')) linha.chop(1);
        paragrafos.push_back(marcacao == Marcacao::Marcas ? comMarcas(linha, fonte) : Paragrafo{{{linha, fonte}}});
    }
    while (paragrafos.size() > 1 && paragrafos.back().largura() == 0) paragrafos.pop_back();
    return paragrafos;
}

std::vector<Paragrafo> emLinhas(std::vector<Paragrafo> paragrafos, double largura) {
    std::vector<Paragrafo> linhas;
    for (Paragrafo& paragrafo : paragrafos) {
        if (paragrafo.largura() <= largura) {
            linhas.push_back(std::move(paragrafo));
            continue;
        }
        std::vector<Letra> letras;
        for (const auto& trecho : paragrafo.trechos)
            for (QChar letra : trecho.texto) letras.push_back({letra, &trecho.fonte});
        for (Letras de = letras.cbegin(); de != letras.cend();) {
            const Letras ate = fimDaLinha(de, letras.cend(), largura);
            linhas.push_back(linhaDe(de, ate, paragrafo.centrado));
            // Blanks at the break belong to neither line, and blanks at the end of the paragraph
            // do not start another.
            de = std::find_if(ate, letras.cend(), [](const Letra& l) { return l.letra != u' '; });
        }
    }
    return linhas;
}

}  // namespace bandas
