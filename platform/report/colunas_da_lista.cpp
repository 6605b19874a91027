/*
 * Rewrites the lists of a template, made of coluna, titulos and totais elements, into ordinary
 * bands before Modelo reads them. comColunasEmBandas first gathers loose list elements of the root
 * into one detail, then expandeTodas visits the details, the inner ones first. For each list, a
 * Lista turns the columns into a row of cells and makes matching headings and totals, which
 * expande puts in their places among the neighbouring bands. Just nodes and attribute texts
 * change; no expression is evaluated.
 */
#include "colunas_da_lista.h"

namespace bandas {
namespace {

using Atributos = QHash<QString, QString>;

bool ehDaLista(const No& no) { return no.tipo == "coluna" || no.tipo == "titulos" || no.tipo == "totais"; }
bool ehBanda(const No& no, const char* tipo) { return no.tipo == "banda" && no["tipo"] == tipo; }
bool temSoma(const No& coluna) { return !coluna["soma"].isEmpty() && coluna["soma"] != "nao"; }

// Absent attributes are left out instead of copied as empty, so inserting the result over others
// replaces just what was written.
Atributos somente(const No& no, std::initializer_list<const char*> nomes) {
    Atributos escolhidos;
    for (const char* nome : nomes)
        if (no.atributos.contains(nome)) escolhidos[nome] = no[nome];
    return escolhidos;
}

class Lista {
public:
    Lista(No& detalhe, bool emPol96) : detalhe_(detalhe), folga_(emPol96 ? "1.5 3" : "0.4 0.8") {
        for (const No& no : detalhe.filhos) {
            if (no.tipo == "titulos") titulos_ = no.atributos;
            if (no.tipo == "totais") totais_ = no.atributos;
            if (no.tipo == "coluna" && no["visivel"] != "nao") colunas_.push_back(no);
        }
        tituloDoTotal = totais_.value("titulo", "Total");
        tituloDoSubtotal = totais_.value("subtotal", "Subtotal");
        // celulaDe copies what is left here into the cells, and Modelo would refuse the attribute
        // subtotal.
        totais_.remove("subtotal");
        for (No& coluna : colunas_) {
            // Settled before headings and totals are made, since celulaDe copies alinha and folga
            // from the column: a figure moved to the right takes its title and total along.
            if (!coluna.atributos.contains("alinha") && (temSoma(coluna) || coluna["mascara"].contains(u'0')))
                coluna.atributos["alinha"] = "direita";
            if (!coluna.atributos.contains("nulo") && coluna["mascara"].contains(u'0')) coluna.atributos["nulo"] = "0";
            if (!coluna.atributos.contains("folga")) coluna.atributos["folga"] = folga_;
        }
        std::erase_if(detalhe.filhos, ehDaLista);
        No fila{"fila", {{"a", "*"}}, {}, colunas_};
        for (No& celula : fila.filhos) {
            celula.tipo = celula.filhos.empty() ? "texto" : "fila";
            if (!celula.filhos.empty()) celula.atributos.remove("folga");
            for (No& parte : celula.filhos) parte.tipo = "texto";
        }
        detalhe.filhos.insert(detalhe.filhos.begin(), fila);
    }

    bool soma() const { return std::ranges::any_of(colunas_, temSoma); }

    No titulos() const {
        No banda = fila("cabecalho", "titulos", titulos_);
        banda.atributos.insert(somente(detalhe_, {"colunas", "entreColunas"}));
        for (const No& coluna : colunas_) banda.filhos.push_back(tituloDe(coluna));
        return banda;
    }

    // The caption lies over the columns before the first sum.
    No totais(const QString& tipo, const QString& nome, const QString& titulo) const {
        // Needs at least one column with a sum, because primeira is read below; expande asks soma
        // first.
        No banda = fila(tipo, nome, totais_);
        const auto primeira = std::ranges::find_if(colunas_, temSoma);
        for (auto coluna = colunas_.begin(); coluna != colunas_.end(); ++coluna) {
            No celula = celulaDe(*coluna, totais_, {{"moldura", "t"}});
            if (temSoma(*coluna)) {
                // With campo valor, sim gives soma(valor); other writing, such as media(valor), is
                // used as it stands.
                celula.atributos["campo"] = (*coluna)["soma"] == "sim" ? "soma(" + (*coluna)["campo"] + ")" : (*coluna)["soma"];
                celula.atributos["mascara"] = (*coluna)["mascara"];
            }
            banda.filhos.push_back(celula);
        }
        if (primeira == colunas_.begin()) return banda;
        No legenda = celulaDe({}, totais_, {{"folga", folga_}});
        legenda.conteudo = titulo;
        if (primeira->atributos.contains("medida")) {
            legenda.atributos.insert(somente(colunas_.front(), {"x", "folga"}));
            legenda.atributos["medida"] = (*primeira)["medida"] + " legenda";
        }
        // Without arranjo the band is read as a quadro, where the caption and the row of cells can
        // share the same place.
        banda.atributos.remove("arranjo");
        banda.filhos = {No{"fila", {}, {}, banda.filhos}, legenda};
        return banda;
    }

    QString tituloDoTotal, tituloDoSubtotal;  // without one, that row is left out

private:
    // A column made of columns has its title above theirs.
    No tituloDe(const No& coluna) const {
        No celula = celulaDe(coluna, titulos_, {{"fundo", "#e8e8e8"}, {"moldura", "b"}, {"cresce", "sim"}});
        celula.conteudo = coluna["titulo"];
        if (coluna.atributos.contains("medida")) celula.atributos["medida"] += " titulo";
        if (coluna.filhos.empty()) return celula;
        No partes{"fila", {{"a", "*"}}, {}, {}};
        for (const No& parte : coluna.filhos) partes.filhos.push_back(tituloDe(parte));
        // x and l pass to the pilha around the title; kept here, they would apply a second time
        // inside it.
        celula.atributos.remove("x");
        celula.atributos.remove("l");
        return {"pilha", somente(coluna, {"x", "l", "se"}), {}, {celula, partes}};
    }

    No fila(const QString& tipo, const QString& nome, const Atributos& pedidos) const {
        No banda{"banda", {{"tipo", tipo}, {"nome", nome}, {"arranjo", "fila"}}, {}, {}};
        if (tipo != "rodapeGrupo") banda.atributos["dados"] = detalhe_["dados"];
        banda.atributos.insert(somente(detalhe_, {"fonte", "visivel"}));
        banda.atributos.insert(somente(No{{}, pedidos, {}, {}}, {"nome", "se", "visivel", "altura"}));
        return banda;
    }

    static No celulaDe(const No& coluna, Atributos pedidos, const Atributos& padrao) {
        // Later layers replace earlier ones: padrao, the bold font, the column's own attributes,
        // what titulos or totais ask for, and last the column's se. A fundo written on titulos
        // thus replaces #e8e8e8, and a condition on a column also governs its title and total.
        No celula{"texto", padrao, {}, {}};
        celula.atributos["fonte"] = "negrito";
        celula.atributos.insert(somente(coluna, {"x", "l", "alinha", "folga", "moldura", "traco", "medida"}));
        for (const char* daBanda : {"nome", "se", "visivel", "altura"}) pedidos.remove(daBanda);
        celula.atributos.insert(pedidos);
        if (coluna.atributos.contains("se")) celula.atributos["se"] = coluna["se"];
        return celula;
    }

    const No& detalhe_;
    QString folga_;
    std::vector<No> colunas_;
    Atributos titulos_, totais_;
};

// The row of a master becomes a group of its own, which a new page repeats above the rest of its details.
No grupoDoMestre(No& detalhe) {
    No grupo{"banda", detalhe.atributos, {}, {}};
    // linha is the built-in row number, so the value of the group changes with each row.
    grupo.atributos.insert({{"tipo", "grupo"}, {"campo", "linha"}});
    grupo.atributos.remove("dados");
    const auto ehObjeto = [](const No& no) { return no.tipo != "banda"; };
    std::ranges::copy_if(detalhe.filhos, std::back_inserter(grupo.filhos), ehObjeto);
    std::erase_if(detalhe.filhos, ehObjeto);
    detalhe.atributos = somente(detalhe, {"tipo", "dados", "nome", "se", "visivel"});
    return grupo;
}

// Writes out the list of the detail band at that place, and gives its new place.
size_t expande(std::vector<No>& bandas, size_t lugar, bool emPol96) {
    const Lista lista(bandas[lugar], emPol96);
    size_t inicio = lugar, depois = lugar + 1;
    std::vector<No> subtotais;
    // Walks upwards over groups and their filhas, so the subtotals are collected from the
    // innermost group out. A nameless group gets a name, such as grupo3 when i is 3, for its
    // footer to refer to.
    for (size_t i = lugar; i > 0 && (ehBanda(bandas[i - 1], "grupo") || ehBanda(bandas[i - 1], "filha")); --i) {
        No& grupo = bandas[i - 1];
        if (!ehBanda(grupo, "grupo")) continue;
        inicio = i - 1;
        if (grupo["nome"].isEmpty()) grupo.atributos["nome"] = "grupo" + QString::number(i);
        if (lista.soma() && !lista.tituloDoSubtotal.isEmpty())
            subtotais.emplace_back(lista.totais("rodapeGrupo", "subtotais", lista.tituloDoSubtotal)).atributos["grupo"] = grupo["nome"];
    }
    // Modelo knows no type abertura, so these bands become titles here, and the column headings go
    // above them.
    for (; inicio > 0 && ehBanda(bandas[inicio - 1], "abertura"); --inicio) bandas[inicio - 1].atributos["tipo"] = "titulo";
    while (depois < bandas.size() && ehBanda(bandas[depois], "filha")) ++depois;
    size_t fim = depois;
    while (fim < bandas.size() && (ehBanda(bandas[fim], "filha") || ehBanda(bandas[fim], "rodapeGrupo"))) ++fim;

    // Made before the inserts, since lista refers to its detail inside bandas, which an insert can
    // move, and before grupoDoMestre strips that detail. The inserts run from back to front so
    // that the places found above stay right: grupo, detalhe, rodapeGrupo with a sum become
    // cabecalho, grupo, detalhe, subtotal, rodapeGrupo, sumario, and the detail goes from 1 to 2.
    const No titulos = lista.titulos();
    if (lista.soma() && !lista.tituloDoTotal.isEmpty())
        bandas.insert(bandas.begin() + qsizetype(fim), lista.totais("sumario", "totais", lista.tituloDoTotal));
    bandas.insert(bandas.begin() + qsizetype(depois), subtotais.begin(), subtotais.end());
    if (bandas[lugar]["repete"] == "sim") {
        const No grupo = grupoDoMestre(bandas[lugar]);
        bandas.insert(bandas.begin() + qsizetype(lugar++), grupo);
    }
    bandas.insert(bandas.begin() + qsizetype(inicio), titulos);
    return lugar + 1;
}

void expandeTodas(No& pai, bool emPol96) {
    for (size_t i = 0; i < pai.filhos.size(); ++i) {
        if (!ehBanda(pai.filhos[i], "detalhe")) continue;
        // The inner lists are written out while this detail still stands at i. expande then gives
        // its new place, so the loop goes on behind it and does not meet it again.
        expandeTodas(pai.filhos[i], emPol96);
        if (std::ranges::any_of(pai.filhos[i].filhos, ehDaLista)) i = expande(pai.filhos, i, emPol96);
    }
}

}  // namespace

No comColunasEmBandas(No raiz) {
    auto& filhos = raiz.filhos;
    if (const auto primeira = std::ranges::find_if(filhos, ehDaLista); primeira != filhos.end()) {
        No detalhe{"banda", {{"tipo", "detalhe"}, {"nome", "detalhe"}, {"dados", raiz["dados"]}}, {}, {}};
        // Copied before the detail overwrites the first of them; erase_if then spares the detail
        // because it is a band.
        std::ranges::copy_if(filhos, std::back_inserter(detalhe.filhos), ehDaLista);
        *primeira = detalhe;
        std::erase_if(filhos, ehDaLista);
    }
    expandeTodas(raiz, raiz["unidade"] == "pol96");
    return raiz;
}

}  // namespace bandas
