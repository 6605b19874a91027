/*
 * Turns the tree of a template into bands and objects with lengths in millimetres, inherited fonts
 * and parsed expressions. The constructor lets comColunasEmBandas rewrite lists into plain bands,
 * reads sheet, unit and font, and then sequencia builds the bands, with objeto descending into
 * their contents. Attributes read through atributo may hold bracketed expressions, which are
 * evaluated on the spot; the parsed ones are kept for later. Input that does not fit throws an
 * Erro.
 */
#include "banda.h"

#include <QColor>
#include <QSet>

#include "colunas_da_lista.h"
#include "platform/base/erro.h"

namespace bandas {
namespace {

constexpr double milimetrosPorPol96 = 25.4 / 96;
constexpr double maiorFolha = 5000;  // PDF readers take no longer page

double numeroDe(QString texto) {
    bool lido = false;
    const double numero = texto.replace(u',', u'.').toDouble(&lido);
    if (!lido || !std::isfinite(numero)) throw Erro("Medida inválida no modelo: \"" + texto + "\"");
    return numero;
}

std::vector<double> numerosDe(const QString& texto) {
    std::vector<double> numeros;
    for (const QString& parte : texto.split(u' ', Qt::SkipEmptyParts)) numeros.push_back(numeroDe(parte));
    return numeros;
}

// One list serves every kind of element, so a misspelt name is caught but not an attribute on the
// wrong element. A new attribute has to be added here, or a template that uses it is refused.
void confereAtributos(const No& no) {
    static const QStringList lista = QString(
        "papel paisagem margens unidade titulo tipo dados campo altura novaPagina em repete divide completa lado grupo colunas "
        "entreColunas arranjo nome visivel x y l a se negrito cor fundo moldura traco folga alinha vertical fonte mascara cresce quebra "
        "encolhe rotulo fonteRotulo gira html marcas tracejada estica digitos ponto soma nulo medida")
                                         .split(u' ');
    static const QSet<QString> conhecidos(lista.begin(), lista.end());
    for (auto atributo = no.atributos.keyBegin(); atributo != no.atributos.keyEnd(); ++atributo)
        if (!conhecidos.contains(*atributo)) throw Erro("Atributo desconhecido no modelo: " + *atributo + " em <" + no.tipo + ">");
}

// Footers that name no group go to the groups from the innermost out.
Banda& grupoDoRodape(std::vector<Banda>& grupos, const QString& nome, size_t& semNome) {
    // With two groups, the first nameless footer makes semNome 1 and takes index 1, the innermost;
    // the second takes index 0. min keeps further ones at the outermost. Named footers do not
    // advance the count.
    if (nome.isEmpty() && !grupos.empty()) return grupos[grupos.size() - std::min(++semNome, grupos.size())];
    const auto grupo = std::ranges::find(grupos, nome, &Banda::nome);
    if (grupo == grupos.end()) throw Erro("O modelo tem um rodapé de grupo sem o seu grupo " + nome);
    return *grupo;
}

}  // namespace

// The order matters: fonte needs unidade for its sizes, and the bands inherit fonte_. raiz_ is a
// copy kept as long as the Modelo, because the bands point back to their nodes in it.
Modelo::Modelo(const No& raiz, Avaliador& avaliador) : raiz_(comColunasEmBandas(raiz)), avaliador_(avaliador) {
    confereAtributos(raiz_);
    leFolha();
    if (escolha(raiz_, "unidade", {"mm", "pol96"}) == 1) unidade = milimetrosPorPol96;
    fonte_ = fonte(atributo(raiz_, "fonte"), {});
    bandas = sequencia(raiz_);
}

// Sheet and margins are read without unidade, so they are millimetres even in a template measured
// in 1/96 inch.
void Modelo::leFolha() {
    static const QHash<QString, QString> comNome = {{"", "210x297"}, {"A4", "210x297"}, {"Carta", "215.9x279.4"}};
    const QString formato = atributo(raiz_, "papel");
    // A format without a name stands for itself: 80x200 is 80 wide and 200 high, while 80x* is a
    // roll that gets the height maiorFolha.
    const QStringList lados = comNome.value(formato, formato).split(u'x');
    if (lados.size() != 2) throw Erro("Papel desconhecido no modelo: " + formato);
    continuo = lados[1] == "*";
    folha = {numeroDe(lados[0]), continuo ? maiorFolha : numeroDe(lados[1])};
    if (sim(raiz_, "paisagem") && !continuo) folha.transpose();

    std::vector<double> m = numerosDe(atributo(raiz_, "margens"));
    if (m.size() <= 1) m.assign(4, m.empty() ? 10 : double(m[0]));
    if (m.size() != 4) throw Erro("As margens do modelo são um número ou quatro");
    // Written as top, right, bottom, left, while QMarginsF takes the left first: 10 15 20 25 gives
    // left 25, top 10, right 15, bottom 20.
    margens = {m[3], m[0], m[1], m[2]};
    if (folha.shrunkBy(margens).isEmpty()) throw Erro("As margens do relatório não deixam espaço no papel");
}

std::vector<Banda> Modelo::sequencia(const No& pai) {
    std::vector<Banda> prontas, grupos;
    // The band that a following filha joins. It points into a vector, so it is set again after
    // each emplace_back, which could have moved the elements.
    Banda* anterior = nullptr;
    size_t rodapesSemNome = 0;
    for (const No& no : pai.filhos) {
        if (no.tipo != "banda" && &pai == &raiz_) throw Erro("Elemento fora de uma banda no modelo: <" + no.tipo + ">");
        if (no.tipo != "banda") continue;
        Banda nova = banda(no);
        if (nova.tipo == Banda::Filha) {
            if (!anterior) throw Erro("O modelo tem uma banda filha sem outra antes dela");
            anterior->filhas.push_back(std::move(nova));
        } else if (nova.tipo == Banda::Grupo) {
            anterior = &grupos.emplace_back(std::move(nova));
        } else if (nova.tipo == Banda::RodapeGrupo) {
            const auto detalhe = std::find_if(prontas.rbegin(), prontas.rend(), [](const Banda& b) { return b.tipo == Banda::Detalhe; });
            if (detalhe == prontas.rend()) throw Erro("O modelo tem um rodapé de grupo antes do detalhe");
            anterior = &grupoDoRodape(detalhe->grupos, no["grupo"], rodapesSemNome).rodapes.emplace_back(std::move(nova));
        } else {
            if (nova.tipo == Banda::Detalhe) {
                // The groups gathered so far belong to this detail, and the list starts empty for
                // the next one. Footers come later and find their group through the last detail.
                nova.grupos = std::exchange(grupos, {});
                nova.internas = sequencia(no);
                rodapesSemNome = 0;
            }
            anterior = &prontas.emplace_back(std::move(nova));
        }
    }
    if (!grupos.empty()) throw Erro("O modelo tem um grupo sem detalhe");
    return prontas;
}

Banda Modelo::banda(const No& no) {
    Banda b;
    // The order of the words must follow the enum, since escolha gives the index; a band without
    // tipo becomes a Titulo.
    b.tipo = Banda::Tipo(
        escolha(no, "tipo", {"titulo", "cabecalho", "grupo", "detalhe", "filha", "rodapeGrupo", "sumario", "rodape", "fundo", "lateral"}));
    b.origem = &no;
    b.nome = no["nome"];
    b.corpo = objeto(no, fonte_);
    b.corpo.altura = medida(no, "altura");
    if (no.atributos.contains("dados")) b.dados = no["dados"];
    b.campo = expressao(no["campo"]);
    b.em = Banda::Paginas(escolha(no, "em", {"todas", "primeira", "seguintes", "ultima"}));
    b.visivel = sim(no, "visivel", true);
    b.novaPagina = sim(no, "novaPagina");
    b.repete = b.tipo == Banda::Cabecalho || sim(no, "repete");
    b.divide = sim(no, "divide");
    b.completa = sim(no, "completa");
    b.naDireita = escolha(no, "lado", {"esquerda", "direita"}) == 1;
    // A detail without colunas of its own takes both the number and the gap from the root.
    const No& comColunas = b.tipo == Banda::Detalhe && !no.atributos.contains("colunas") ? raiz_ : no;
    b.colunas = std::max(1, atributo(comColunas, "colunas").toInt());
    b.entreColunas = medida(comColunas, "entreColunas").value_or(0);
    return b;
}

Objeto Modelo::objeto(const No& no, const papel::Fonte& herdada) {
    static const QStringList tipos = {"texto", "linha", "retangulo", "figura", "codigo", "fila", "pilha", "quadro"};
    confereAtributos(no);
    const auto tipo = tipos.indexOf(no.tipo == "banda" ? no.atributos.value("arranjo", "quadro") : no.tipo);
    if (tipo < 0) throw Erro("Elemento desconhecido no modelo: <" + no.tipo + ">");

    Objeto o;
    o.tipo = Objeto::Tipo(tipo);
    o.nome = no["nome"];
    o.medida = no["medida"];
    o.x = medida(no, "x").value_or(0);
    o.y = medida(no, "y").value_or(0);
    // 30 is a fixed width; * leaves the width open with weight 1, and 2* does so with weight 2.
    if (const QString l = atributo(no, "l"); !l.endsWith(u'*'))
        o.largura = medida(no, "l");
    else if (l.size() > 1)
        o.peso = numeroDe(l.chopped(1));
    o.ateABase = no["a"] == "*";
    if (!o.ateABase) o.altura = medida(no, "a");
    if (o.tipo == Objeto::Linha && no.atributos.contains("a") && !no.atributos.contains("l")) o.largura = 0;

    // A colour name is put in quotes to become a text, so that red is not read as a field; other
    // writing is parsed as an expression.
    const auto cor = [&](const QString& texto) { return expressao(QColor::isValidColorName(texto) ? "'" + texto + "'" : texto); };
    o.se = expressao(no["se"]);
    o.cor = cor(no["cor"]);
    o.fundo = cor(no["fundo"]);
    const QString lados = no.atributos.contains("moldura") ? atributo(no, "moldura") : o.tipo == Objeto::Retangulo ? "sim" : "nao";
    o.moldura = lados == "sim" || lados == "1" ? "tdbe" : lados == "nao" || lados == "0" ? "" : lados;
    if (!QString(o.moldura).remove(u't').remove(u'd').remove(u'b').remove(u'e').isEmpty())
        throw Erro("Moldura inválida no modelo: " + lados);
    o.traco = medida(no, "traco").value_or(0.2);
    // One number serves both directions; of two, the first is vertical. In units of 1/96 inch, 1.5
    // 3 gives about 0.4 and 0.8 mm.
    if (const auto folgas = numerosDe(atributo(no, "folga")); !folgas.empty()) {
        o.folgaVertical = folgas.front() * unidade;
        o.folgaHorizontal = folgas.back() * unidade;
    }
    o.alinha = Alinhamento(escolha(no, "alinha", {"esquerda", "centro", "direita"}));
    o.vertical = Alinhamento(escolha(no, "vertical", {"topo", "meio", "base"}));
    o.fonte = fonte(atributo(no, "fonte"), herdada);
    o.tracejada = sim(no, "tracejada");
    if (o.tipo < Objeto::Fila) leTexto(no, o);

    // An invisible child is not read at all, so its attributes go unchecked. Bands inside a detail
    // are left to sequencia.
    for (const No& filho : no.filhos)
        if (filho.tipo != "banda" && sim(filho, "visivel", true)) o.filhos.push_back(objeto(filho, o.fonte));
    return o;
}

void Modelo::leTexto(const No& no, Objeto& o) {
    o.conteudo = frase(no.conteudo);
    // campo takes the place of the element's own text. nulo gives the literal value of its
    // expression, so a field name there is not looked up.
    if (no.atributos.contains("campo")) o.conteudo.trechos = {{expressao(no["campo"]), no["mascara"], expressao(no["nulo"]).valor}};
    o.rotulo = frase(no["rotulo"]);
    o.fonteDoRotulo = fonte(atributo(no, "fonteRotulo"), {o.fonte.familia, o.fonte.corpo * 0.7});
    o.negrito = expressao(no["negrito"] == "sim" ? "1" : no["negrito"] == "nao" ? "0" : no["negrito"]);
    o.cresce = sim(no, "cresce");
    o.quebra = o.cresce || sim(no, "quebra");
    o.encolhe = sim(no, "encolhe");
    o.gira = sim(no, "gira");
    o.html = sim(no, "html");
    o.comMarcas = sim(no, "marcas");
    o.estica = sim(no, "estica");
    o.digitos = sim(no, "digitos");
    o.simbologia = atributo(no, "tipo");
    o.ponto = no["ponto"].isEmpty() ? 0 : numeroDe(atributo(no, "ponto"));
}

QString Modelo::atributo(const No& no, const char* nome) {
    const QString escrito = no[nome];
    if (!escrito.contains(u'[')) return escrito;
    const QString texto = avaliador_.texto(Frase::le(escrito));
    // Sums are kept by address, and the phrase just evaluated is gone; without this, a later
    // expression at the same address could take over its sum.
    avaliador_.esquece();
    return texto;
}

bool Modelo::sim(const No& no, const char* nome, bool padrao) {
    // The words sit at 0 to 3, so the odd ones, sim and 1, are true. An attribute written empty
    // counts as nao even where padrao is true.
    return no.atributos.contains(QLatin1String(nome)) ? escolha(no, nome, {"nao", "sim", "0", "1"}) % 2 == 1 : padrao;
}

int Modelo::escolha(const No& no, const char* nome, const QStringList& opcoes) {
    const QString escrito = atributo(no, nome);
    // A missing or empty attribute picks the first option, so the default has to stand first in
    // the list.
    const int indice = escrito.isEmpty() ? 0 : int(opcoes.indexOf(escrito));
    if (indice < 0) throw Erro(QString("Valor inválido no modelo: %1=\"%2\"").arg(nome, escrito));
    return indice;
}

std::optional<double> Modelo::medida(const No& no, const char* nome) {
    const QString escrito = atributo(no, nome);
    return escrito.isEmpty() ? std::nullopt : std::optional(numeroDe(escrito) * unidade);
}

papel::Fonte Modelo::fonte(const QString& descricao, papel::Fonte herdada) const {
    QStringList familia;
    // The words change the inherited font from left to right: 12 sets the size, -2 takes 2 off it,
    // and words without another meaning form the family, so Times New Roman 12 needs no quotes.
    for (const QString& palavra : descricao.split(u' ', Qt::SkipEmptyParts)) {
        if (palavra == "negrito")
            herdada.negrito = true;
        else if (palavra == "italico")
            herdada.italico = true;
        else if (palavra == "sublinhado")
            herdada.sublinhado = true;
        else if (palavra == "normal")
            herdada.negrito = herdada.italico = herdada.sublinhado = false;
        else if (palavra[0].isDigit())
            herdada.corpo = numeroDe(palavra) * unidadeDoCorpo();
        else if (palavra[0] == u'-' && palavra.size() > 1 && palavra[1].isDigit())
            herdada.corpo += numeroDe(palavra) * unidadeDoCorpo();
        else
            familia << palavra;
    }
    if (!familia.isEmpty()) herdada.familia = familia.join(u' ');
    return herdada;
}

Expressao Modelo::expressao(const QString& texto) {
    Expressao lida = Expressao::le(texto);
    // One expression that cites paginas is enough, and the flag then stays set. Phrases read by
    // atributo do not count, since they are already evaluated.
    contaPaginas |= lida.cita("paginas");
    return lida;
}

Frase Modelo::frase(const QString& texto) {
    Frase lida = Frase::le(texto);
    for (const Frase::Trecho& trecho : lida.trechos) contaPaginas |= trecho.expressao.cita("paginas");
    return lida;
}

}  // namespace bandas
