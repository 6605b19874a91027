/*
 * Works out the values, conditions and texts of a report's expressions at the row it has reached.
 * valor sends names to campo and operations to operacao, which calls valor, numero or verdade for
 * the arguments, so an expression is walked recursively. The stack cursores decides which row a
 * name means; acumula pushes a cursor of its own, so conditions and nested sums see the row being
 * added. Sums are kept in somas_ under the address of their expression, and esquece has to run
 * before that address can serve another one.
 */
#include "avaliador.h"

#include <QScopeGuard>

#include "platform/base/digitos.h"
#include "platform/base/erro.h"
#include "platform/base/texto.h"

namespace bandas {
namespace {

bool mesmoNome(const QString& a, const QString& b) { return a.compare(b, Qt::CaseInsensitive) == 0; }
bool ehAgregado(const QString& nome) {
    return nome == u"soma" || nome == u"total" || nome == u"media" || nome == u"conta" || nome == u"somaDaPagina";
}
bool ehAritmetica(const QString& nome) { return nome == u"+" || nome == u"-" || nome == u"*" || nome == u"/"; }

// NULL where the table has the column but no row; nothing where it lacks the column.
std::optional<Valor> campoDe(const Tabela& tabela, int linha, const Nome& nome) {
    if (linha >= tabela.tamanho()) return tabela.coluna(nome) ? std::optional(Valor()) : std::nullopt;
    const int indice = tabela[linha].indice(nome);
    return indice < 0 ? std::nullopt : std::optional(tabela[linha].em(indice));
}

}  // namespace

const Linha& Cursor::atual() const {
    static const Linha nenhuma;
    return linha < tabela->tamanho() ? (*tabela)[linha] : nenhuma;
}

// The pointer aims into dados_.fontes and is the table's identity in cursors, impressas and
// antesDaPagina, so that container must not move its elements meanwhile. Of two names that differ
// in case alone, the first is taken.
const Relatorio::Fonte* Avaliador::fonte(const QString& nome) const {
    const auto achada = std::ranges::find_if(dados_.fontes, [&](const auto& f) { return mesmoNome(f.nome, nome); });
    return achada == dados_.fontes.end() ? nullptr : &*achada;
}

Cursor Avaliador::abre(const Relatorio::Fonte& fonte) const {
    auto tabela = fonte.tabela;
    if (!tabela) {
        // A source without a table of its own is filled from the row of the innermost cursor. With
        // no such row it opens as an empty table instead of failing.
        const bool temMestre = !cursores.empty() && !cursores.back().atual().vazia();
        tabela = std::make_shared<Tabela>(temMestre ? fonte.doMestre(cursores.back().atual()) : Tabela());
    }
    return {&fonte, tabela, 0, 0, tabela->tamanho()};
}

Cursor Avaliador::abre(const QString& tabela) const {
    const auto primeira = std::ranges::find(dados_.fontes, false, &Relatorio::Fonte::registro);
    if (tabela.isEmpty() && primeira != dados_.fontes.end()) return abre(*primeira);
    if (const auto* achada = fonte(tabela)) return abre(*achada);
    throw Erro("O relatório não recebeu os dados " + tabela);
}

std::optional<Valor> Avaliador::embutida(const QString& nome) const {
    if (nome == u"pagina") return pagina;
    if (nome == u"paginas") return paginas;
    if (nome == u"linha") return cursores.empty() ? 0 : cursores.back().linha + 1;
    if (nome == u"data") return agora_.date();
    if (nome == u"hora") return agora_.time();
    return {};
}

Valor Avaliador::campoDaTabela(const Expressao& nome) const {
    const auto aberto =
        std::find_if(cursores.rbegin(), cursores.rend(), [&](const Cursor& c) { return mesmoNome(c.fonte->nome, nome.tabela); });
    const Cursor cursor = aberto == cursores.rend() ? abre(nome.tabela) : *aberto;
    if (const auto valor = campoDe(*cursor.tabela, cursor.linha, nome.nome)) return *valor;
    if (cursor.tabela->colunas().empty()) return {};
    throw Erro("Campo desconhecido no relatório: " + nome.tabela + "." + nome.nome);
}

// The first match wins: a variable spelled exactly so, a built-in value, the open rows from the
// innermost out, a variable in other case, then the first row of the tables given whole. With a
// variable titulo and a column Titulo in the current row, titulo gives the variable and Titulo the
// column.
Valor Avaliador::campo(const Expressao& nome) const {
    if (!nome.tabela.isEmpty()) return campoDaTabela(nome);
    if (const auto variavel = dados_.variaveis.constFind(nome.nome); variavel != dados_.variaveis.cend()) return *variavel;
    if (const auto valor = embutida(nome.nome)) return *valor;

    const Nome coluna(nome.nome);
    for (auto cursor = cursores.rbegin(); cursor != cursores.rend(); ++cursor)
        if (const auto valor = campoDe(*cursor->tabela, cursor->linha, coluna)) return *valor;
    for (auto variavel = dados_.variaveis.cbegin(); variavel != dados_.variaveis.cend(); ++variavel)
        if (mesmoNome(variavel.key(), nome.nome)) return *variavel;
    for (const auto& fonte : dados_.fontes)
        if (const auto valor = fonte.tabela ? campoDe(*fonte.tabela, 0, coluna) : std::nullopt) return *valor;

    // A table that was filled by hand and stayed empty does not know its columns.
    const auto semColunas = [](const auto& dono) { return dono.tabela && dono.tabela->colunas().empty(); };
    if (std::ranges::any_of(cursores, semColunas) || std::ranges::any_of(dados_.fontes, semColunas)) return {};
    throw Erro("Campo desconhecido no relatório: " + nome.nome);
}

Valor Avaliador::valor(const Expressao& expressao) {
    switch (expressao.tipo) {
        case Expressao::Nome:
            return campo(expressao);
        case Expressao::Operacao:
            return operacao(expressao);
        default:
            return expressao.valor;
    }
}

// A number holds unless it is 0. Other values hold unless they are empty, and a text also fails
// when it is N, with or without blanks around it.
bool Avaliador::verdade(const Expressao& expressao) {
    const Valor v = valor(expressao);
    if (v.tipo() == Valor::Numero) return v.bruto() != 0;
    return !v.vazio() && (v.tipo() != Valor::Texto || v.texto().trimmed() != u"N");
}

QString Avaliador::texto(const Frase& frase) {
    QString tudo;
    for (const auto& [expressao, mascara, seNulo] : frase.trechos) {
        const Valor lido = valor(expressao);
        tudo += (lido.nulo() ? seNulo : lido).formata(mascara);
    }
    return tudo;
}

// Stays a fraction from end to end: a Valor keeps only ten decimals.
Decimal Avaliador::numero(const Expressao& expressao) {
    if (expressao.tipo == Expressao::Operacao && ehAgregado(expressao.nome)) return agregado(expressao);
    if (expressao.tipo != Expressao::Operacao || !ehAritmetica(expressao.nome)) return valor(expressao).decimal();
    // In 1 / 3 * 3 the division comes back as a Decimal; passed through a Valor it would be
    // 0.3333333333, and the product 0.9999999999. A + in here adds numbers even where operacao
    // would join texts.
    const Decimal a = numero(expressao.argumentos[0]), b = numero(expressao.argumentos[1]);
    if (expressao.nome == u"+") return a + b;
    if (expressao.nome == u"-") return a - b;
    if (expressao.nome == u"*") return a * b;
    return b == 0 ? b : a / b;
}

bool Avaliador::compara(const Expressao& expressao) {
    Valor a = valor(expressao.argumentos[0]), b = valor(expressao.argumentos[1]);
    // An amount that is NULL counts as 0, and such a text as empty.
    const auto neutro = [](const Valor& outro) { return outro.tipo() == Valor::Numero ? Valor(0) : Valor(""); };
    if (a.nulo() && b.tipo() <= Valor::Texto) a = neutro(b);
    if (b.nulo() && a.tipo() <= Valor::Texto) b = neutro(a);
    const QString& operador = expressao.nome;
    // Equal values satisfy the operators that contain =. For unequal ones the first sign must
    // match the direction: 3 <= 5 compares below zero and starts with <, so it holds, while a
    // plain = starts with neither sign and fails.
    if (a == b) return operador.contains(u'=');
    return operador == u"<>" || operador.startsWith(a.compara(b) < 0 ? u'<' : u'>');
}

Valor Avaliador::operacao(const Expressao& expressao) {
    const QString& nome = expressao.nome;
    const auto& argumentos = expressao.argumentos;
    if (nome == u"+") {
        const Valor a = valor(argumentos[0]), b = valor(argumentos[1]);
        if (a.tipo() == Valor::Texto || b.tipo() == Valor::Texto) return QString(a.texto() + b.texto());
        return a.decimal() + b.decimal();
    }
    if (ehAritmetica(nome) || ehAgregado(nome)) return numero(expressao);
    if (!nome[0].isLetter()) return compara(expressao);
    if (nome == u"e") return verdade(argumentos[0]) && verdade(argumentos[1]);
    if (nome == u"ou") return verdade(argumentos[0]) || verdade(argumentos[1]);
    if (nome == u"nao") return !verdade(argumentos[0]);
    if (nome == u"se") return verdade(argumentos[0]) ? valor(argumentos[1]) : argumentos.size() > 2 ? valor(argumentos[2]) : Valor();
    return funcao(expressao);
}

Valor Avaliador::funcao(const Expressao& expressao) {
    const QString& nome = expressao.nome;
    const Valor x = valor(expressao.argumentos.front());
    if (nome == u"par") return x.longo() % 2 == 0;
    if (nome == u"vazio") return x.vazio();
    if (nome == u"abs") return x.decimal().abs();
    if (nome == u"maiusculas") return x.texto().toUpper();
    if (nome == u"cpfCnpj") return formataCpfCnpj(x.texto());
    const Valor modo = valor(expressao.argumentos.back());
    if (nome == u"arredonda") return x.decimal().arredonda(modo.inteiro());
    if (nome == u"zeros") return enchePelaEsquerda(x.texto(), modo.inteiro(), u'0');
    return x.formata(modo.texto());
}

// The table that a sum names, when it is not one of those being walked.
const Relatorio::Fonte* Avaliador::outraTabelaDe(const Expressao& expressao) const {
    // Gives the first table found that is not marked registro and that no cursor walks. In
    // conta(Itens) the plain name is itself the table; elsewhere the table is the part before the
    // dot. Nested sums are passed over, since they look for their own table when evaluated.
    for (const Expressao& argumento : expressao.argumentos) {
        const Relatorio::Fonte* achada = nullptr;
        if (argumento.tipo == Expressao::Nome)
            achada = fonte(argumento.tabela.isEmpty() && expressao.nome == u"conta" ? argumento.nome : argumento.tabela);
        else if (!ehAgregado(argumento.nome))
            achada = outraTabelaDe(argumento);
        if (achada && !achada->registro && std::ranges::find(cursores, achada, &Cursor::fonte) == cursores.end()) return achada;
    }
    return nullptr;
}

Decimal Avaliador::agregado(const Expressao& expressao) {
    const Relatorio::Fonte* outra = outraTabelaDe(expressao);
    // A table given whole is opened here. A detail that depends on its master keeps the master's
    // cursor, and acumula opens the detail for each master row in the range.
    Cursor trecho = outra && outra->tabela ? abre(*outra) : cursores.empty() ? abre(QString()) : cursores.back();
    if (expressao.nome == u"total") {
        trecho.de = 0;
        trecho.ate = trecho.tabela->tamanho();
    } else if (expressao.nome == u"somaDaPagina") {
        trecho.de = antesDaPagina.value(trecho.fonte);
        trecho.ate = std::min(impressas.value(trecho.fonte), trecho.tabela->tamanho());
    } else if (outra && trecho.corrente) {
        // Under a running cursor, a sum over the detail covers the current master row and not
        // those before it.
        trecho.de = trecho.linha;
    }

    // A running sum goes on from where it was, or a long report would take quadratic time.
    SomaGuardada& guardada = somas_[&expressao];
    // guardada stays a valid reference while nested sums add entries, because unordered_map does
    // not move its elements.
    const Cursor& antes = guardada.trecho;
    const bool dependeDeOutraLinha = outra || cursores.size() > 1;
    // The saved sum is dropped when the same rows may now give other values, or when the new range
    // does not extend the old one. Otherwise, with rows 0 to 4 saved, antes.ate is 5 and a range
    // ending at 6 adds just row 5. Emptying guardada also empties antes, which refers into it, so
    // the whole range is then summed.
    if (dependeDeOutraLinha || antes.tabela != trecho.tabela || antes.de != trecho.de || antes.ate > trecho.ate) guardada = {};
    Cursor falta = trecho;
    if (antes.tabela) falta.de = antes.ate;
    acumula(expressao, falta, guardada.soma);
    guardada.trecho = trecho;

    const auto& [soma, linhas] = guardada.soma;
    if (expressao.nome == u"conta") return linhas;
    return expressao.nome == u"media" && linhas > 0 ? soma / linhas : soma;
}

void Avaliador::acumula(const Expressao& expressao, Cursor trecho, Soma& soma) {
    const auto& argumentos = expressao.argumentos;
    const bool soConta = expressao.nome == u"conta";
    const bool comecaPelaTabela = soConta && !argumentos.empty() && argumentos[0].tipo == Expressao::Nome && fonte(argumentos[0].nome);
    // The condition is the last argument: conta(x > 0) and conta(Itens, x > 0) have one,
    // conta(Itens) and soma(x) have none.
    const bool temCondicao = argumentos.size() > (soConta && !comecaPelaTabela ? 0 : 1);

    cursores.push_back(trecho);
    const auto fecha = qScopeGuard([this] { cursores.pop_back(); });
    // Asked after the push, so the table now being walked no longer counts as another one; that
    // ends the recursion into a detail.
    const Relatorio::Fonte* detalhe = outraTabelaDe(expressao);
    for (int linha = trecho.de; linha < trecho.ate; ++linha) {
        // The range is this single row, so a nested soma covers just it, and abre below takes it
        // as the master row.
        cursores.back() = {trecho.fonte, trecho.tabela, linha, linha, linha + 1};
        if (detalhe && detalhe->doMestre) {
            acumula(expressao, abre(*detalhe), soma);
        } else if (!temCondicao || verdade(argumentos.back())) {
            ++soma.linhas;
            if (!soConta) soma.valor += numero(argumentos[0]);
        }
    }
}

}  // namespace bandas
