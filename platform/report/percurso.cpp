/*
 * Walks a report's bands in order and tells the paginator what to print, with the evaluator's
 * cursor stack as the shared state. sequencia opens a cursor for each visible list, lista and
 * agrupa cut its rows into groups, linhas prints them, and internas goes back to sequencia for the
 * bands nested in a row. The top cursor is the current table, and cobre sets its row and range
 * just before printing, since fields and sums are worked out from them. percorre clears that
 * state, runs the outer sequence and closes the paginator last.
 */
#include "percurso.h"

#include <span>

#include "paginador.h"

namespace bandas {
namespace {

class Percurso {
public:
    Percurso(Avaliador& avaliador, Paginador& paginador) : avaliador_(avaliador), paginador_(paginador) {}

    // Leaves the cursor of its last table open, for the footers that may follow.
    void sequencia(const std::vector<Banda>& bandas) {
        const size_t nivel = avaliador_.cursores.size();
        const Banda* aberta = nullptr;
        for (auto banda = bandas.begin(); banda != bandas.end(); ++banda) {
            if (banda->tipo >= Banda::Rodape) continue;
            // Looks ahead to the next visible detail, so that titles and headers above a list
            // already see its table. A summary stays with the list before it, even if another
            // follows.
            const auto proxima =
                std::ranges::find_if(banda, bandas.end(), [](const Banda& b) { return b.tipo == Banda::Detalhe && b.visivel; });
            if (proxima != bandas.end() && aberta != &*proxima && (!aberta || banda->tipo != Banda::Sumario)) {
                aberta = &*proxima;
                avaliador_.cursores.resize(nivel);
                avaliador_.cursores.push_back(avaliador_.abre(aberta->dados.value_or("")));
            }
            if (banda->tipo == Banda::Detalhe)
                lista(*banda, bandas);
            else if (banda->tipo == Banda::Cabecalho)
                paginador_.imprimeCabecalho(*banda);
            else
                avulsa(*banda);
        }
    }

private:
    Cursor& cursor() { return avaliador_.cursores.back(); }

    void cobre(int de, int ate, int linha, bool corrente = false) {
        cursor().de = de;
        cursor().ate = ate;
        cursor().linha = linha;
        cursor().corrente = corrente;
    }

    void avulsa(const Banda& banda) {
        const QString tabela = banda.dados.value_or("");
        const bool deOutra = banda.visivel && !tabela.isEmpty() &&
                             (avaliador_.cursores.empty() || cursor().fonte->nome.compare(tabela, Qt::CaseInsensitive) != 0);
        if (deOutra) avaliador_.cursores.push_back(avaliador_.abre(tabela));
        paginador_.imprime(banda);
        if (deOutra) avaliador_.cursores.pop_back();
    }

    void lista(const Banda& detalhe, const std::vector<Banda>& vizinhas) {
        if (detalhe.visivel) {
            std::vector<const Banda*> grupos;
            for (const Banda& grupo : detalhe.grupos)
                if (grupo.visivel && grupo.campo) grupos.push_back(&grupo);
            const int linhas = cursor().tabela->tamanho();
            agrupa(detalhe, grupos, 0, linhas);
            // Summaries that follow see the whole table from its last row; an empty table stays at
            // row 0, not -1.
            cobre(0, linhas, std::max(0, linhas - 1));
        }
        encerra(
            vizinhas, [&](const Banda& b) { return b.dados && b.dados->compare(detalhe.dados.value_or(""), Qt::CaseInsensitive) == 0; });
    }

    void encerra(const std::vector<Banda>& bandas, const std::function<bool(const Banda&)>& quais) {
        for (const Banda& banda : bandas)
            if (banda.tipo == Banda::Cabecalho && quais(banda)) paginador_.encerraCabecalho(banda);
    }

    Valor chave(const Banda& grupo, int linha) {
        cursor().linha = linha;
        return avaliador_.valor(grupo.campo);
    }

    // Splits rows de to ate at each change of key and recurses for the inner groups. G = a, a, b
    // gives 0 to 2 and 2 to 3. Equal keys that are not adjacent make separate groups.
    void agrupa(const Banda& detalhe, std::span<const Banda*> grupos, int de, int ate) {
        if (grupos.empty()) return linhas(detalhe, de, ate);
        const Banda& grupo = *grupos.front();
        for (int inicio = de, fim = de; inicio < ate; inicio = fim) {
            const Valor primeira = chave(grupo, fim++);
            while (fim < ate && chave(grupo, fim) == primeira) ++fim;

            // chave has moved the row, so it is set back: the header reads the group's first row
            // and sums over all of it.
            cobre(inicio, fim, inicio);
            if (grupo.novaPagina && inicio > 0) paginador_.novaPagina();
            paginador_.imprimeCabecalho(grupo);
            agrupa(detalhe, grupos.subspan(1), inicio, fim);
            // linhas has left a running range that starts at row 0; footers need the group's own
            // again, at its last row.
            cobre(inicio, fim, fim - 1);
            for (const Banda& rodape : grupo.rodapes) paginador_.imprime(rodape);
            paginador_.encerraCabecalho(grupo);
        }
    }

    void linhas(const Banda& detalhe, int de, int ate) {
        for (int linha = de; linha < ate; linha = cursor().impressas) {
            cobre(0, linha + 1, linha, true);
            if (detalhe.novaPagina && linha > 0) paginador_.novaPagina();
            int seguinte = linha;
            paginador_.imprime(detalhe, [&] { return ladoALado(detalhe, linha, ate, seguinte); });
            cursor().impressas = seguinte;
            // Kept by source as well, because the cursor is gone once the next list opens.
            if (avaliador_.cursores.size() == 1) avaliador_.impressas[cursor().fonte] = seguinte;
            if (!detalhe.internas.empty() && (!detalhe.corpo.se || avaliador_.verdade(detalhe.corpo.se))) internas(detalhe);
        }
    }

    // As many rows as the band has columns; one that is hidden takes no place.
    Peca ladoALado(const Banda& detalhe, int de, int ate, int& seguinte) {
        Peca todas, ultima;
        int coluna = 0;
        // A single column takes one row even if it draws nothing; with more, hidden rows are
        // passed over and later ones fill the strip. Three labels in two columns give rows 0 and
        // 1, then row 2.
        for (seguinte = de; seguinte < ate && coluna < detalhe.colunas && (detalhe.colunas > 1 || seguinte == de); ++seguinte) {
            cobre(0, seguinte + 1, seguinte, true);
            Peca peca = paginador_.desenha(detalhe);
            if (peca.altura <= 0) continue;
            if (detalhe.completa && detalhe.colunas > 1) ultima = peca;
            todas.poe(std::move(peca), {paginador_.inicioDaColuna(detalhe, coluna++), 0});
        }
        // With completa, the free columns get the lines of the last piece without its contents.
        ultima.deixaSoOsTracos();
        for (; coluna < detalhe.colunas; ++coluna) todas.poe(ultima, {paginador_.inicioDaColuna(detalhe, coluna), 0});
        return todas;
    }

    void internas(const Banda& mestre) {
        const size_t nivel = avaliador_.cursores.size();
        sequencia(mestre.internas);
        // Also ends headers without a table of their own, which lista leaves open.
        encerra(mestre.internas, [](const Banda&) { return true; });
        avaliador_.cursores.resize(nivel);
    }

    Avaliador& avaliador_;
    Paginador& paginador_;
};

}  // namespace

void percorre(Modelo& modelo, Avaliador& avaliador, const Relatorio::Dados& dados, const Imprimivel::RecebePagina& recebe) {
    avaliador.cursores.clear();
    avaliador.impressas.clear();
    Paginador paginador(modelo, avaliador, dados, recebe);
    Percurso(avaliador, paginador).sequencia(modelo.bandas);
    paginador.termina();
}

}  // namespace bandas
