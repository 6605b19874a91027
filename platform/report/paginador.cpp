/*
 * Fills pages from top to bottom, with footers drawn once on opening a page to reserve their
 * height and again on closing it with the final values. Opening also sets aside the side bands and
 * repeats the headings still open; closing lays the backgrounds beneath and hands the page over.
 * Headings with nothing under them yet are taken off when the page breaks and drawn again on the
 * next. The evaluator is shared, and its cursors are swapped for a while so that footers and
 * repeated headings show the right rows. `termina` must come last, or the open page is not handed
 * over.
 */
#include "paginador.h"

#include <QScopeGuard>

#include "platform/base/erro.h"

namespace bandas {
namespace {

// A piece that overshoots the room by no more than this still counts as fitting.
constexpr double tolerancia = 0.05;

// Lets the caller's function change a band for one drawing. The node is copied when a change is
// first asked for, so an empty `copia` means that the band can be drawn as it stands.
class BandaAjustada : public BandaEmCurso {
public:
    BandaAjustada(const Banda& banda, const Avaliador& avaliador) : banda_(banda), avaliador_(avaliador) {}

    QString nome() const override { return banda_.nome; }
    Valor valor(const QString& expressao) const override { return Avaliador(avaliador_).valor(Expressao::le(expressao)); }

    std::optional<No> copia;

private:
    No& raiz() override { return copia ? *copia : copia.emplace(*banda_.origem); }

    const Banda& banda_;
    const Avaliador& avaliador_;
};

// Bounds the cursor to the rows already printed: after 7 of them it spans 0 to 7.
Cursor ateOndeImprimiu(Cursor cursor) {
    cursor.de = 0;
    cursor.ate = cursor.impressas;
    return cursor;
}

}  // namespace

Paginador::Paginador(Modelo& modelo, Avaliador& avaliador, const Relatorio::Dados& dados, const Imprimivel::RecebePagina& recebe)
    : modelo_(modelo), avaliador_(avaliador), desenhista_(avaliador, modelo.medidas), dados_(dados), recebe_(recebe) {
    avaliador_.pagina = 0;
}

bool Paginador::saiNestaPagina(const Banda& banda) const {
    if (banda.em == Banda::Ultima) return ultima_;
    // What is neither Ultima, Todas nor Primeira comes out on every page but the first.
    return banda.em == Banda::Todas || (banda.em == Banda::Primeira) == (avaliador_.pagina == 1);
}

Peca Paginador::desenhaSo(const Banda& banda, double largura, double alturaMinima) {
    if (!saiNestaPagina(banda)) return {};
    BandaAjustada emCurso(banda, avaliador_);
    // Called before visibility is looked at, so the function may show a hidden band or hide a
    // visible one. It runs at each drawing, also when footers are only measured or a band is drawn
    // again on a new page.
    if (dados_.antesDaBanda) dados_.antesDaBanda(emCurso);
    if (!emCurso.copia) return banda.visivel ? desenhista_.desenha(banda.corpo, largura, alturaMinima) : Peca();

    const Banda ajustada = modelo_.banda(*emCurso.copia);
    // Declared after `ajustada`, so it runs while that band still exists, even when the drawing
    // throws.
    const auto esquece = qScopeGuard([this] { avaliador_.esquece(); });
    return ajustada.visivel ? desenhista_.desenha(ajustada.corpo, largura, alturaMinima) : Peca();
}

double Paginador::inicioDaColuna(const Banda& banda, int coluna) const {
    // A width of 190 in 3 columns with gaps of 5 gives starts at 0, 65 and 130; each column is 65
    // - 5 = 60 wide and the last ends at 190.
    return coluna * (mancha_.width() + banda.entreColunas) / banda.colunas;
}

Peca Paginador::desenha(const Banda& banda, double alturaMinima) {
    const double largura = inicioDaColuna(banda, 1) - banda.entreColunas;
    Peca peca = desenhaSo(banda, largura, alturaMinima);
    for (const Banda& filha : banda.filhas) peca.empilha(desenhaSo(filha, largura, 0));
    return peca;
}

Peca Paginador::desenhaEmColunas(const Banda& banda) {
    Peca todas;
    for (int coluna = 0; coluna < banda.colunas; ++coluna) todas.poe(desenha(banda), {inicioDaColuna(banda, coluna), 0});
    return todas;
}

Peca Paginador::desenhaCom(std::vector<Cursor> cursores, const Desenho& desenho) {
    avaliador_.cursores.swap(cursores);
    // Swaps back even if `desenho` throws, so borrowed cursors do not stay in the evaluator.
    const auto devolve = qScopeGuard([&] { avaliador_.cursores.swap(cursores); });
    return desenho();
}

Peca Paginador::desenhaRodapes() {
    std::vector<Cursor> cursores;
    if (!avaliador_.cursores.empty()) {
        // Footers see the outermost list only, and stand on its last printed row, or on row 0 when
        // there is none yet.
        Cursor& cursor = cursores.emplace_back(ateOndeImprimiu(avaliador_.cursores.front()));
        cursor.linha = std::max(0, cursor.impressas - 1);
    }
    return desenhaCom(cursores, [this] {
        Peca rodapes;
        for (const Banda& banda : modelo_.bandas)
            if (banda.tipo == Banda::Rodape) rodapes.empilha(desenhaEmColunas(banda));
        return rodapes;
    });
}

// A group shows its first row again; a page header shows the row that opens the page.
std::vector<Cursor> Paginador::cursoresDe(const Cabecalho& cabecalho) const {
    std::vector<Cursor> cursores = cabecalho.cursores;
    if (cabecalho.banda->tipo == Banda::Grupo || cursores.empty() || cursores.size() > avaliador_.cursores.size()) return cursores;
    const Cursor& atual = avaliador_.cursores[cursores.size() - 1];
    // If another table is now at this depth, the header keeps the cursor it was saved with.
    if (atual.tabela == cursores.back().tabela) cursores.back() = ateOndeImprimiu(atual);
    return cursores;
}

void Paginador::coloca(Peca peca) {
    const double altura = peca.altura;
    pagina_.poe(std::move(peca), {mancha_.x(), y_});
    y_ += altura;
}

// Settles the headings above it: they can no longer be taken back, and those without `repete` are
// not drawn on later pages. The empty frames held for the end of the page lapse, as something has
// followed after all.
void Paginador::colocaConteudo(Peca peca) {
    coloca(std::move(peca));
    temConteudo_ = true;
    restoDaLista_ = {};
    antesDosCabecalhos_.reset();
    for (Cabecalho& cabecalho : cabecalhos_) cabecalho.recente = false;
}

void Paginador::colocaCabecalho(const Banda& banda, Peca peca) {
    const bool daPagina = banda.tipo == Banda::Cabecalho && !banda.dados;
    // A header of the page itself stays even if nothing follows it. For the others the mark keeps
    // the state before the first of a run of headings, so that a page break removes them together.
    if (daPagina)
        antesDosCabecalhos_.reset();
    else if (!antesDosCabecalhos_)
        antesDosCabecalhos_ = Marca{pagina_.elementos.size(), y_};
    if (banda.tipo == Banda::Cabecalho) topoDaLista_ = y_;
    coloca(std::move(peca));
}

void Paginador::imprime(const Banda& banda) {
    // The condition is tested here as well, or a band that prints nothing would still turn the
    // page.
    if (banda.novaPagina && banda.visivel && (!banda.corpo.se || avaliador_.verdade(banda.corpo.se))) novaPagina();
    imprime(banda, [&] { return desenhaEmColunas(banda); });
}

void Paginador::imprime(const Banda& banda, const Desenho& desenho) {
    if (!aberta_) abrePagina();
    Peca peca = desenho();
    if (peca.altura <= 0 && peca.elementos.empty()) return;
    const bool inteira = !banda.divide && peca.altura <= mancha_.height();
    // On a page without content another break would gain nothing. After the break the piece is
    // drawn again, because the page number, and with it the bands that appear, may change the
    // result.
    if (peca.altura > livre() + tolerancia && inteira && temConteudo_) {
        quebraPagina();
        peca = desenho();
    }
    // With 100 free on each page, 250 comes out as 100, 100 and 50, or in shorter parts where a
    // cut would go through a text. An empty part means that nothing could be cut off here; if the
    // page has content, the next one is tried.
    while (peca.altura > livre() + tolerancia) {
        Peca parte = peca.tiraAte(livre());
        if (parte.altura <= 0 && !temConteudo_) break;  // no page has room for it: the paper's edge cuts it
        if (parte.altura > 0) colocaConteudo(std::move(parte));
        // Blank height left without elements does not open another page.
        if (peca.elementos.empty()) peca.altura = 0;
        if (peca.altura > 0) quebraPagina();
    }
    colocaConteudo(std::move(peca));
    // Must follow `colocaConteudo`, which clears the old frames and moves `y_`.
    if (banda.completa && banda.colunas == 1) restoDaLista_ = desenhista_.desenhaVazio(banda.corpo, mancha_.width(), livre());
}

void Paginador::imprimeCabecalho(const Banda& banda) {
    if (!aberta_) abrePagina();
    Peca peca = desenhaEmColunas(banda);
    const bool cabe = peca.altura <= livre() + tolerancia;
    // A group this tall is a text, not a heading: it runs on over the pages and is not repeated.
    if (banda.tipo == Banda::Grupo && !cabe && (banda.divide || !temConteudo_ || peca.altura > mancha_.height() / 2))
        return imprime(banda, [&] { return desenhaEmColunas(banda); });
    // Registered before the break, since `abrePagina` draws the headings it finds in this list.
    cabecalhos_.push_back({&banda, avaliador_.cursores, y_});
    if (!cabe && temConteudo_)
        quebraPagina();
    else
        colocaCabecalho(banda, std::move(peca));
}

// A group with nothing under it, as a master without details, fills the page all the same.
void Paginador::encerraCabecalho(const Banda& banda) {
    const auto fechado = std::ranges::find(cabecalhos_, &banda, &Cabecalho::banda);
    // The empty piece adds no height; it only marks the page as having content.
    if (banda.tipo == Banda::Grupo && fechado != cabecalhos_.end() && fechado->recente && y_ > fechado->y) colocaConteudo({});
    // Once out of the list the heading would not be drawn again, so the mark that could take it
    // off the page must go too.
    if (std::erase_if(cabecalhos_, [&](const Cabecalho& cabecalho) { return cabecalho.banda == &banda; }) > 0) antesDosCabecalhos_.reset();
}

void Paginador::novaPagina() {
    // A page that holds only headings is not left, so calls in a row give no blank pages.
    if (temConteudo_) quebraPagina();
}

void Paginador::quebraPagina() {
    if (antesDosCabecalhos_) {
        pagina_.elementos.erase(pagina_.elementos.begin() + qsizetype(antesDosCabecalhos_->elementos), pagina_.elementos.end());
        y_ = antesDosCabecalhos_->y;
    }
    fechaPagina();
    abrePagina();
}

void Paginador::abrePagina() {
    // The order matters: bands are chosen by page number, side bands narrow the area, and footers
    // are drawn to the width that remains.
    ++avaliador_.pagina;
    avaliador_.antesDaPagina = avaliador_.impressas;
    aberta_ = true;
    temConteudo_ = false;
    antesDosCabecalhos_.reset();
    mancha_ = QRectF(QPointF(), modelo_.folha).marginsRemoved(modelo_.margens);
    poeLaterais();
    topoDaLista_ = y_ = mancha_.top();
    base_ = mancha_.bottom() - desenhaRodapes().altura;
    for (Cabecalho& cabecalho : cabecalhos_) {
        const Banda& banda = *cabecalho.banda;
        cabecalho.y = y_;
        if (banda.repete || cabecalho.recente)
            colocaCabecalho(banda, desenhaCom(cursoresDe(cabecalho), [&] { return desenhaEmColunas(banda); }));
    }
    if (livre() < -tolerancia) throw Erro("Os cabeçalhos e rodapés do relatório não cabem na página");
}

void Paginador::poeLaterais() {
    for (const Banda& banda : modelo_.bandas) {
        if (banda.tipo != Banda::Lateral) continue;
        Peca peca = desenhaSo(banda, mancha_.height(), 0);
        // Read before the turn, while the height of the piece is still the width it will take from
        // the area.
        const double largura = peca.altura;
        peca.gira(mancha_.height());
        pagina_.poe(std::move(peca), {banda.naDireita ? mancha_.right() - largura : mancha_.left(), mancha_.top()});
        mancha_.adjust(banda.naDireita ? 0 : largura, 0, banda.naDireita ? -largura : 0, 0);
    }
}

void Paginador::fechaPagina() {
    Peca rodapes = desenhaRodapes();
    // Continuous paper ends right under the footers. No room is left then, so the empty frames
    // below are dropped.
    if (modelo_.continuo) mancha_.setBottom(y_ + rodapes.altura);
    base_ = mancha_.bottom() - rodapes.altura;
    if (Peca resto = std::exchange(restoDaLista_, {}); resto.altura <= livre() + tolerancia) coloca(std::move(resto));
    pagina_.poe(std::move(rodapes), {mancha_.x(), base_});

    Peca folha;
    // Drawn late, when the top of the list and `base_` are settled, but put on the sheet first so
    // as to lie beneath.
    for (const Banda& banda : modelo_.bandas) {
        if (banda.tipo != Banda::Fundo) continue;
        const double topo = banda.dados ? topoDaLista_ : mancha_.top();
        folha.poe(desenha(banda, (banda.dados ? base_ : mancha_.bottom()) - topo), {mancha_.x(), topo});
    }
    folha.poe(std::exchange(pagina_, {}), {});
    // Frames go on top, or the ground of one band would cover half the line of its neighbour.
    std::ranges::stable_partition(folha.elementos, [](const auto& e) { return !std::holds_alternative<papel::Traco>(e.desenho); });
    recebe_({{modelo_.folha.width(), std::max(1.0, mancha_.bottom() + modelo_.margens.bottom())}, std::move(folha.elementos)});
}

void Paginador::termina() {
    if (!aberta_) abrePagina();
    ultima_ = true;
    // With the area ending at 280, content down to 265 and last-page footers of 20, the sum of 285
    // does not fit. This page is then closed as an ordinary one and a further one becomes the
    // last.
    if (y_ + desenhaRodapes().altura > mancha_.bottom() + tolerancia && temConteudo_) {
        ultima_ = false;
        fechaPagina();
        ultima_ = true;
        abrePagina();
    }
    fechaPagina();
}

}  // namespace bandas
