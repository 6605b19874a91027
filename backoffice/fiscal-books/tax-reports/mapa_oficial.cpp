/*
 * Places the day's register maps on a form with fixed lines and columns. The rows are first
 * gathered into one Mapa per CODIGO, each map is then written as a block of one or more lines, and
 * a block that does not fit moves whole to a new page with the frame repeated. The number of lines
 * a map claims and the lines it writes are settled in two places that must agree, or one map would
 * print over the next.
 */
#include "mapa_oficial.h"

#include "platform/base/datas.h"
#include "platform/base/texto.h"

namespace livros {

namespace {

constexpr int primeiraLinha = 9, linhaDosTotais = 76;

// The fields of the map come from its first row, since they repeat on all its rows. Amounts are
// summed by type, but the taxed rows are also kept one by one because each has its own rate.
struct Mapa {
    Linha dados;
    QMap<QString, Currency> porTipo = {};
    std::vector<Linha> tributados = {};

    // A type the map lacks counts as zero.
    Currency de(const char* tipo) const { return porTipo.value(tipo); }
    Currency movimento() const { return dados["MOVIMENTO"].moeda(); }
    // Taxed rows take a line each plus one left free; a DES or NT needs a second line. Two taxed
    // rows give 3, a DES without taxed rows 2, an ST alone 1.
    int linhas() const { return std::max(1 + int(tributados.size()), porTipo.contains("DES") || porTipo.contains("NT") ? 2 : 1); }
};

std::vector<Mapa> mapasDe(const Tabela& totais) {
    std::vector<Mapa> mapas;
    for (const Linha& total : totais) {
        // A change of CODIGO starts a new map, so rows out of order would split one map in two. A
        // map without totals still gets its entry, and with it a line on the form.
        if (mapas.empty() || mapas.back().dados["CODIGO"] != total["CODIGO"]) mapas.push_back({total});
        const QString tipo = total["TIPO_GRP"].texto().trimmed();
        mapas.back().porTipo[tipo] += total["VALOR"].moeda();
        if (tipo == "TRI") mapas.back().tributados.push_back(total);
    }
    return mapas;
}

Currency icmsDe(const Linha& tributado) { return tributado["VALOR"].moeda() * tributado["ALIQUOTA_GRP"].moeda() / 100; }

void poeValor(TextoImpresso& papel, int linha, int coluna, Currency valor) { papel.poeValor(linha, coluna, "#,##0.00", valor); }

void poeMoldura(TextoImpresso& papel, const FormularioDoMapa& formulario) {
    // The number is filled up to six digits, 12 becoming 000012.
    papel.poe(2, 79, enchePelaEsquerda(formulario.numero.trimmed(), 6, u'0'));
    papel.poe(4, 79, formataData(formulario.data));
    papel.poe(80, 65, formulario.responsavel.trimmed());
    papel.poe(82, 61, formulario.funcao.trimmed());
}

void poeMapa(TextoImpresso& papel, int linha, const Mapa& mapa) {
    papel.poe(linha, 5, comZeros(mapa.dados["CHECKOUT"].inteiro(), 3));
    // A counter beyond six digits keeps its last six, the width of the field.
    papel.poe(linha, 11, comZeros(mapa.dados["COO_FINAL"].inteiro(), 6).right(6));
    papel.poe(linha, 19, comZeros(mapa.dados["CONT_REDUCAO"].inteiro(), 6));
    papel.poe(linha, 27, comZeros(mapa.dados["CONT_CANCEL"].inteiro(), 6));
    poeValor(papel, linha, 39, mapa.movimento());
    poeValor(papel, linha, 65, mapa.movimento() - mapa.de("CAN") - mapa.de("DES"));
    // Type, lines below the first, column. CAN and DES share a column, as do ISE and NT, so the
    // second of each pair goes one line lower.
    const std::tuple<const char*, int, int> lugares[] = {{"CAN", 0, 50}, {"DES", 1, 50}, {"ISE", 0, 76}, {"NT", 1, 76}, {"ST", 0, 90}};
    for (const auto& [tipo, abaixo, coluna] : lugares)
        if (mapa.porTipo.contains(tipo)) poeValor(papel, linha + abaixo, coluna, mapa.de(tipo));
    for (const Linha& tributado : mapa.tributados) {
        poeValor(papel, linha, 104, tributado["VALOR"].moeda());
        papel.poe(linha, 114, tributado["ALIQUOTA_GRP"].moeda().formata());
        // The line advances in the last of the three calls, after the value and the rate have used
        // it. It is a copy, so the caller's position does not move.
        poeValor(papel, linha++, 125, icmsDe(tributado));
    }
}

void poeTotais(TextoImpresso& papel, const std::vector<Mapa>& mapas) {
    // Every column starts at zero, so one without amounts prints 0,00 and not a blank.
    QMap<int, Currency> porColuna{{38, 0}, {50, 0}, {65, 0}, {76, 0}, {90, 0}, {104, 0}, {125, 0}};
    for (const Mapa& mapa : mapas) {
        const Currency deducoes = mapa.de("CAN") + mapa.de("DES");
        porColuna[38] += mapa.movimento();
        porColuna[50] += deducoes;
        porColuna[65] += mapa.movimento() - deducoes;
        porColuna[76] += mapa.de("ISE") + mapa.de("NT");
        porColuna[90] += mapa.de("ST");
        porColuna[104] += mapa.de("TRI");
        // The tax is summed row by row, for a map's TRI total may mix several rates.
        for (const Linha& tributado : mapa.tributados) porColuna[125] += icmsDe(tributado);
    }
    for (const auto& [coluna, total] : porColuna.asKeyValueRange()) poeValor(papel, linhaDosTotais, coluna, total);
}

}  // namespace

TextoImpresso mapaOficial(const FormularioDoMapa& formulario, const Tabela& totais) {
    // 88 lines at 8 to the inch make 11 inches, and 136 columns at 17 to the inch make 8.
    TextoImpresso papel("Mapa Resumo");
    papel.linhasPorPagina = 88;
    papel.colunas = 136;
    papel.caracteresPorPolegada = 17;
    papel.linhasPorPolegada = 8;
    poeMoldura(papel, formulario);
    const std::vector<Mapa> mapas = mapasDe(totais);
    int linha = primeiraLinha;
    for (const Mapa& mapa : mapas) {
        if (linha + mapa.linhas() > linhaDosTotais) {
            papel.novaPagina();
            poeMoldura(papel, formulario);
            linha = primeiraLinha;
        }
        poeMapa(papel, linha, mapa);
        linha += mapa.linhas();
    }
    // Written once, after the last map, so the totals of all the pages stand on the last one
    // alone.
    poeTotais(papel, mapas);
    return papel;
}

}  // namespace livros
