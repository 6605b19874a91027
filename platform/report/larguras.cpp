/*
 * Replaces automatic column widths with numbers by laying out the whole report beforehand.
 * `Ajuste` marks the columns in the node tree, then runs the report at falling sizes of type until
 * the least widths fit the sheet, turning a tall sheet on its side if need be. What room is left
 * is shared out and written back to the nodes. The column records point into that tree, so no
 * child may be added or removed while an `Ajuste` is at work.
 */
#include "larguras.h"

#include <numeric>

#include "percurso.h"

namespace bandas {
namespace {

constexpr double menorCorpo = 7 * papel::ponto;
constexpr double sobraDoArredondamento = 0.05;

struct ColunaMedida {
    No* no;
    bool fixa, tomaOResto, quebra;
    double largura = 0, natural = 0, recuo = 0;
};
using ListaMedida = std::vector<ColunaMedida>;

bool ehAutomatica(const No& no) { return no.tipo == "coluna" && no["l"] == "auto"; }

// Gives each column of a list that is to be measured a name for its measures.
void recolhe(No& pai, bool emPol96, std::vector<ListaMedida>& listas) {
    if (std::ranges::any_of(pai.filhos, ehAutomatica)) {
        ListaMedida& lista = listas.emplace_back();
        for (No& no : pai.filhos) {
            if (no.tipo != "coluna") continue;
            // With "30" a column is fixed, with nothing or "2*" it takes the rest, with "auto" it
            // is neither.
            const bool resto = no["l"].isEmpty() || no["l"].endsWith(u'*'), fixa = !resto && !ehAutomatica(no);
            lista.push_back({&no, fixa, resto, no["cresce"] == "sim"});
            // Numbered from one: "2.3" is the third column of the second measured list. Fixed
            // columns are named too, since they count in the sum.
            no.atributos["medida"] = QString("%1.%2").arg(listas.size()).arg(lista.size());
            if (!no.atributos.contains("folga")) no.atributos["folga"] = emPol96 ? "1.5 5.7" : "0.4 1.5";
            if (!fixa) {
                no.atributos.remove("l");
                no.atributos["encolhe"] = "sim";
            }
        }
    }
    // The descent waits until the loop is over, because a deeper list makes `listas` grow and
    // would leave `lista` dangling.
    for (No& filho : pai.filhos) recolhe(filho, emPol96, listas);
}

double ocupado(const ListaMedida& lista) {
    return std::accumulate(lista.begin(), lista.end(), 0.0, [](double soma, const auto& c) { return soma + c.recuo + c.largura; });
}

// The caption of the totals lies over the columns before the first sum: the last of them grows until it fits.
void noMinimo(ListaMedida& lista, const Medidas& medidas) {
    // The width of all that stands to the left. With 20 there and a caption that needs 32, the
    // last free column before this one grows by 12.
    double x = 0;
    ColunaMedida* anterior = nullptr;
    for (ColunaMedida& coluna : lista) {
        const QString nome = (*coluna.no)["medida"];
        if (const double falta = medidas.value(nome + " legenda").inteira - x; falta > 0 && anterior) {
            anterior->largura += falta;
            x += falta;
        }
        const Medida celulas = medidas.value(nome), titulo = medidas.value(nome + " titulo");
        coluna.largura = std::max(celulas.minima, titulo.minima);
        coluna.natural = std::max(celulas.inteira, titulo.inteira);
        coluna.recuo = std::max(celulas.recuo, titulo.recuo);
        // Left before `anterior` is set, so a hidden column is never the one that grows.
        if (coluna.largura == 0) continue;  // hidden
        if (!coluna.fixa) {
            coluna.largura += sobraDoArredondamento;
            coluna.natural += sobraDoArredondamento;
            anterior = &coluna;
        }
        x += coluna.recuo + coluna.largura;
    }
}

// First to what would wrap, the smallest wants before the others; then to the columns without `l`, or to the widest text, or to all.
void reparte(ListaMedida& lista, double disponivel) {
    std::vector<ColunaMedida*> livres, donas;
    for (ColunaMedida& coluna : lista)
        if (!coluna.fixa && coluna.largura > 0) livres.push_back(&coluna);
    double sobra = disponivel - ocupado(lista);
    // Only the free columns shrink, in proportion: 120 taken where 100 are available, 80 of them
    // free, gives the factor 1 - 20 / 80 = 0.75 and brings the 80 down to 60.
    if (sobra < 0) {
        const double total = std::accumulate(livres.begin(), livres.end(), 0.0, [](double soma, auto* c) { return soma + c->largura; });
        for (ColunaMedida* coluna : livres) coluna->largura *= std::max(0.0, 1 + sobra / total);
        return;
    }
    // Wants of 2, 10 and 30 with 24 to spare are offered 24 / 3 = 8, then 22 / 2 = 11, then 12:
    // the first two are met in full and the last gets 12.
    std::ranges::sort(livres, {}, [](auto* c) { return c->natural - c->largura; });
    for (size_t i = 0; i < livres.size(); ++i) {
        const double parte = std::clamp(livres[i]->natural - livres[i]->largura, 0.0, std::max(0.0, sobra) / double(livres.size() - i));
        livres[i]->largura += parte;
        sobra -= parte;
    }
    std::ranges::copy_if(livres, std::back_inserter(donas), &ColunaMedida::tomaOResto);
    if (donas.empty() && std::ranges::any_of(livres, &ColunaMedida::quebra))
        donas = {std::ranges::max(livres, {}, [](auto* c) { return c->quebra ? c->natural : 0; })};
    if (donas.empty()) donas = livres;
    for (ColunaMedida* coluna : donas) coluna->largura += sobra / double(donas.size());
}

class Ajuste {
public:
    Ajuste(No& raiz, const Relatorio::Dados& dados) : raiz_(raiz), dados_(dados), fonte_(raiz["fonte"]) {
        recolhe(raiz, raiz["unidade"] == "pol96", listas_);
    }

    void aplica() {
        if (listas_.empty()) return;
        Avaliador avaliador(dados_);
        // The root without its children is enough to learn the sheet, its margins and the size of
        // type.
        const Modelo folha({raiz_.tipo, raiz_.atributos, {}, {}}, avaliador);
        const double lados = folha.margens.left() + folha.margens.right();
        double disponivel = folha.folha.width() - lados;
        if (!cabe(folha, disponivel) && !folha.continuo && folha.folha.height() > folha.folha.width()) {
            raiz_.atributos["paisagem"] = raiz_["paisagem"] == "sim" ? "nao" : "sim";
            // The left and right margins are kept, now taken off the former height. Should this
            // fail too, the smallest type stays and `reparte` shrinks the columns.
            cabe(folha, disponivel = folha.folha.height() - lados);
        }
        for (ListaMedida& lista : listas_) {
            reparte(lista, disponivel);
            for (const ColunaMedida& coluna : lista)
                if (!coluna.fixa) coluna.no->atributos["l"] = QString::number(coluna.largura / folha.unidade);
        }
    }

private:
    // Leaves the largest type at which all lists fit, or the smallest.
    bool cabe(const Modelo& folha, double disponivel) {
        for (size_t passo = 0;; ++passo) {
            const double corpo = folha.corpo() - double(passo) * papel::ponto;
            // Built from the font as first given, so that sizes do not pile up, and set before
            // `mede`, which reads it from the tree.
            raiz_.atributos["fonte"] = fonte_ + ' ' + QString::number(corpo / folha.unidadeDoCorpo());
            // A second call, for the turned sheet, reuses these measures instead of laying out the
            // report again.
            if (passo == medidas_.size()) medidas_.push_back(mede());
            for (ListaMedida& lista : listas_) noMinimo(lista, medidas_[passo]);
            if (std::ranges::all_of(listas_, [&](const ListaMedida& lista) { return ocupado(lista) <= disponivel; })) return true;
            // From 9 points the steps are 9, 8 and 7. The 0.01 keeps a rounding error from
            // skipping the last.
            if (corpo - papel::ponto < menorCorpo - 0.01) return false;
        }
    }

    Medidas mede() const {
        Avaliador avaliador(dados_);
        Modelo modelo(raiz_, avaliador);
        Medidas medidas;
        // Must be set before the walk, which fills it; the pages themselves are thrown away.
        modelo.medidas = &medidas;
        percorre(modelo, avaliador, dados_, [](papel::Pagina&&) {});
        return medidas;
    }

    No& raiz_;
    const Relatorio::Dados& dados_;
    const QString fonte_;
    std::vector<ListaMedida> listas_;
    std::vector<Medidas> medidas_;  // at each size of type, the largest first
};

}  // namespace

No comLargurasMedidas(No raiz, const Relatorio::Dados& dados) {
    Ajuste(raiz, dados).aplica();
    return raiz;
}

}  // namespace bandas
