/*
 * Collects pieces of text per page, sorted by line and column, and turns them into either drawn
 * pages or ESC/P bytes. Text enters through poe, which cleans it, opens the first page when needed
 * and keeps the order that both outputs rely on. Widths are reckoned in columns of the job's
 * pitch, so that pitch should be set before text is centred. Composing changes nothing in the job
 * and can be repeated.
 */
#include "texto_impresso.h"

#include "platform/base/erro.h"
#include "platform/base/texto.h"
#include "platform/devices/porta.h"
#include "platform/pages/pagina.h"

namespace {

constexpr double polegada = 25.4;
constexpr double margemLateral = 4;  // what a sheet printer cannot reach

// The name is what callers ask for and porPolegada the true pitch: 17 stands for 120/7, about
// 17.14. Each command sets both the base pitch and condensed mode, so it works whatever pitch was
// active before.
struct Passo {
    int nome;
    double porPolegada;
    const char* comando;
};

const Passo& passo(int porPolegada) {
    static constexpr Passo passos[] = {{10, 10, "\033P\022"}, {12, 12, "\033M\022"}, {17, 120.0 / 7, "\033P\017"}, {20, 20, "\033M\017"}};
    for (const Passo& passo : passos)
        if (passo.nome == porPolegada) return passo;
    throw Erro(QString("A impressora não tem %1 caracteres por polegada").arg(porPolegada));
}

// A control character in a name would be a command to the printer.
QString imprimivel(const QString& texto) {
    QString simples = semAcentos(texto).replace(u'º', u'o').replace(u'ª', u'a').replace(u'°', u'o');
    // Whatever lies above the tilde, DEL included, becomes a question mark, so the result is plain
    // ASCII and toLatin1 loses nothing later.
    for (QChar& letra : simples) letra = letra < u' ' || letra == QChar::Nbsp ? u' ' : letra > u'~' ? u'?' : letra;
    return simples;
}

}  // namespace

double TextoImpresso::larguraEmColunas(const QString& texto, const EstiloDoTexto& estilo) const {
    // Five letters at pitch 10 in a job of pitch 20 take 5 * 20 / 10 = 10 columns, or 20 when
    // expanded.
    return double(texto.size()) * (estilo.expandido ? 2 : 1) * passo(caracteresPorPolegada).porPolegada /
           passo(passoDe(estilo)).porPolegada;
}

void TextoImpresso::abrePagina() {
    // The page must exist before the callback runs: a header calls poe, which would otherwise find
    // no page and open one again without end.
    paginas_.emplace_back();
    if (aoAbrirPagina) aoAbrirPagina();
}

void TextoImpresso::novaPagina() {
    if (paginas_.empty()) abrePagina();
    // Runs while the old page is still the last, so a footer lands there. The job's final page
    // gets none from here, as no novaPagina follows it.
    if (antesDeNovaPagina) antesDeNovaPagina();
    abrePagina();
}

void TextoImpresso::poe(int linha, int coluna, const QString& texto, EstiloDoTexto estilo) {
    if (paginas_.empty()) abrePagina();
    const Trecho novo{std::max(1, linha), std::max(1, coluna), imprimivel(texto), estilo};
    const auto lugar = [](const Trecho& t) { return std::pair(t.linha, t.coluna); };
    std::vector<Trecho>& trechos = paginas_.back();
    // The upper bound puts a piece after those already at the same place, so they print in the
    // order of the calls.
    trechos.insert(std::ranges::upper_bound(trechos, lugar(novo), {}, lugar), novo);
}

void TextoImpresso::centraliza(int linha, int coluna, const QString& texto, EstiloDoTexto estilo) {
    // Nine expanded letters take 18 columns, so centred on 40 they start at 31.
    poe(linha, coluna - int(larguraEmColunas(texto, estilo) / 2), texto, estilo);
}

void TextoImpresso::poeValor(int linha, int coluna, const QString& mascara, const Valor& valor, EstiloDoTexto estilo) {
    // Only the mask's first section sets the width: "###,##0.00" makes a field of 10, in which
    // "1.234,50" gets two blanks on its left.
    poe(linha, coluna, enchePelaEsquerda(valor.formata(mascara), int(mascara.section(u';', 0, 0).size())), estilo);
}

void TextoImpresso::compoe(const RecebePagina& recebe) const {
    const double coluna = polegada / passo(caracteresPorPolegada).porPolegada, linha = polegada / linhasPorPolegada;
    for (const std::vector<Trecho>& trechos : paginas_) {
        papel::Pagina pagina;
        QRectF usada(0, 0, margemLateral + colunas * coluna, linhasPorPagina * linha);
        for (const Trecho& t : trechos) {
            const QRectF area(
                margemLateral + (t.coluna - 1) * coluna, (t.linha - 1) * linha, larguraEmColunas(t.texto, t.estilo) * coluna, linha);
            const papel::Fonte fonte{"Liberation Mono", std::min(linha / 1.15, 2.1 * coluna), t.estilo.negrito};
            if (!t.texto.trimmed().isEmpty()) pagina.elementos.push_back({area, papel::Texto{t.texto, fonte}});
            // Blank text is not drawn but still counts here, so it can lengthen or widen the page.
            usada |= area;
        }
        pagina.tamanho = {usada.right() + margemLateral, usada.bottom()};
        recebe(std::move(pagina));
    }
}

QByteArray TextoImpresso::linhaEmEscP(std::span<const Trecho> trechos) const {
    QByteArray bytes;
    // Fractional, because text in another pitch seldom ends on a whole column: one letter of pitch
    // 10 in a job of 17 takes about 1.71.
    double posicao = 1;
    for (const Trecho& t : trechos) {
        // The piece starts before the end of the previous one, so the head returns to column 1 and
        // prints over the same line.
        if (t.coluna < qRound(posicao)) {
            bytes += '\r';
            posicao = 1;
        }
        const int brancos = t.coluna - qRound(posicao);
        const bool outroPasso = passoDe(t.estilo) != caracteresPorPolegada;
        // The blanks go out before any change of pitch or style, as they are counted in the job's
        // columns.
        bytes += QByteArray(brancos, ' ');
        if (outroPasso) bytes += passo(passoDe(t.estilo)).comando;
        if (t.estilo.negrito) bytes += "\033E";
        if (t.estilo.expandido) bytes += "\033W1";
        bytes += t.texto.toLatin1();
        if (t.estilo.expandido) bytes += "\033W0";
        if (t.estilo.negrito) bytes += "\033F";
        if (outroPasso) bytes += passo(caracteresPorPolegada).comando;
        posicao += brancos + larguraEmColunas(t.texto, t.estilo);
    }
    return bytes + "\r\n";
}

// Pages are filled up with line feeds, so the form's length need not be known to the printer.
QByteArray TextoImpresso::emEscP() const {
    QByteArray bytes = QByteArray("\033@\033") + (linhasPorPolegada == 8 ? '0' : '2') + passo(caracteresPorPolegada).comando;
    for (const std::vector<Trecho>& trechos : paginas_) {
        auto inicio = trechos.begin();
        for (int linha = 1; linha <= linhasPorPagina || inicio != trechos.end(); ++linha) {
            const auto fim = std::find_if(inicio, trechos.end(), [&](const Trecho& t) { return t.linha != linha; });
            // Takes the run of pieces on this line and moves inicio to its end; an empty run still
            // yields a line feed.
            bytes += linhaEmEscP({std::exchange(inicio, fim), fim});
        }
    }
    return bytes;
}

void TextoImpresso::imprimeNaPorta(const QString& porta) const {
    // Composed before the port is opened, so an unsupported pitch throws with nothing sent.
    const QByteArray bytes = emEscP();
    Porta saida = Porta::deImpressao(porta);
    saida.escreve(bytes);
    saida.fecha();
}
