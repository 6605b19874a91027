/*
 * Turns the object tree of a band into a Peca of positioned elements in two passes. The mede
 * methods evaluate conditions and texts and build a tree of Caixa with sizes and lines, heights
 * growing from the leaves upwards; the private desenha then walks it from the root, stretches what
 * must reach the bottom and emits the elements. Colours, figures and bar codes are evaluated in
 * the second pass, so the current values must not change between the two. Given a Medidas table,
 * the public desenha notes widths through anota and returns an empty Peca.
 */
#include "desenhista.h"

#include <QColor>

#include "platform/base/erro.h"
#include "platform/pages/codigo_barras.h"
#include "platform/pages/imagem_impressa.h"

namespace bandas {
namespace {

constexpr double maisEstreita = 0.8;
constexpr double menorTextoQuebrado = 13;  // times its size of type: some twenty capitals
constexpr qsizetype figurasGuardadas = 16;

// The enum's numbers count halves of the slack put before the content: with 10 to spare, 1 gives 5
// and 2 gives 10.
double recuo(Alinhamento alinhamento, double sobra) { return sobra * int(alinhamento) / 2; }

QRectF encaixado(const Objeto& o, QSizeF tamanho, const QRectF& area) {
    const QSizeF sobra = area.size() - tamanho;
    return {area.topLeft() + QPointF(recuo(o.alinha, sobra.width()), recuo(o.vertical, sobra.height())), tamanho};
}

// Writes one line of text, condensed to fit. In a width of 80, a line of 90 is squeezed by 80/90;
// one of 120 would need less than 0.8, so it is first cut to 80/0.8 = 100 and then squeezed. With
// inteira nothing is cut, however narrow the letters become.
void escreve(Paragrafo linha, const QRectF& area, Alinhamento alinha, bool inteira, QRgb tinta, Peca& peca) {
    if (area.width() <= 0) return;
    if (!inteira && linha.largura() * maisEstreita > area.width()) linha.corta(area.width() / maisEstreita);
    const double natural = linha.largura();
    const double escala = natural > area.width() ? area.width() / natural : 1;
    double x = area.x() + recuo(linha.centrado ? Alinhamento::Meio : alinha, area.width() - natural * escala);
    for (const auto& [texto, fonte] : linha.trechos) {
        const double largura = fonte.largura(texto) * escala;
        if (largura > 0) peca.elementos.push_back({{x, area.y(), largura, area.height()}, papel::Texto{texto, fonte, tinta}});
        x += largura;
    }
}

double maiorPalavra(const Paragrafo& linha) {
    double maior = 0;
    for (const auto& [texto, fonte] : linha.trechos)
        for (QStringView palavra : QStringView(texto).tokenize(u' ')) maior = std::max(maior, fonte.largura(palavra));
    return maior;
}

void emoldura(const Objeto& o, const QRectF& area, const papel::Traco& traco, Peca& peca) {
    const std::pair<char16_t, QRectF> lados[] = {{u't', {area.topLeft(), area.topRight()}}, {u'd', {area.topRight(), area.bottomRight()}},
        {u'b', {area.bottomLeft(), area.bottomRight()}}, {u'e', {area.topLeft(), area.bottomLeft()}}};
    for (const auto& [letra, lado] : lados)
        if (o.moldura.contains(letra)) peca.elementos.push_back({lado, traco});
}

}  // namespace

// The band takes the full width from x = 0, whatever the body's own x. Its y stays in as space
// above, so the height returned is y plus the drawn height.
Peca Desenhista::desenha(const Objeto& corpo, double largura, double alturaMinima) {
    Peca peca;
    if (medidas_) anota(corpo);
    if (medidas_ || !visivel(corpo)) return peca;
    Caixa caixa = mede(corpo, largura);
    const QRectF area(0, corpo.y, largura, std::max(caixa.area.height(), alturaMinima));
    desenha(caixa, area, papel::preto, peca);
    peca.altura = area.bottom();
    return peca;
}

Peca Desenhista::desenhaVazio(const Objeto& corpo, double largura, double altura) {
    Peca peca;
    Caixa caixa = mede(corpo, largura);
    desenha(caixa, {0, 0, largura, altura}, papel::preto, peca);
    peca.deixaSoOsTracos();
    peca.altura = altura;
    return peca;
}

// No colour, for an empty name or one with zero alpha, makes the caller keep the inherited ink or
// skip the background. Partial alpha is lost, as rgb() is opaque.
std::optional<QRgb> Desenhista::cor(const Expressao& expressao) {
    const QString nome = avaliador_.valor(expressao).texto();
    if (nome.isEmpty()) return {};
    const QColor lida = QColor::fromString(nome);
    if (!lida.isValid()) throw Erro("Cor inválida no modelo: " + nome);
    return lida.alpha() == 0 ? std::nullopt : std::optional(lida.rgb());
}

// A title may wrap after each word, a cell only when it is long.
void Desenhista::anota(const Objeto& o) {
    if ((o.medida.isEmpty() && o.filhos.empty()) || !visivel(o)) return;
    for (const Objeto& filho : o.filhos) anota(filho);
    if (o.medida.isEmpty()) return;
    Medida& medida = (*medidas_)[o.medida];
    medida.recuo = std::max(medida.recuo, o.x);
    // A stated width sets both figures outright; measured text can only raise them.
    if (o.largura) medida.inteira = medida.minima = *o.largura;
    if (o.largura || o.tipo != Objeto::Texto) return;

    Caixa caixa{&o, {}};
    medeTexto(caixa, std::numeric_limits<double>::infinity());
    const double folgas = 2 * o.folgaHorizontal, semQuebrar = o.medida.endsWith(u"titulo") ? 0 : menorTextoQuebrado * o.fonte.corpo;
    for (const Paragrafo& linha : caixa.linhas) {
        const double inteira = linha.largura();
        medida.inteira = std::max(medida.inteira, inteira + folgas);
        if (inteira + folgas <= medida.minima) continue;
        const double minima = o.quebra ? std::min(inteira, std::max(semQuebrar, maiorPalavra(linha))) : inteira;
        medida.minima = std::max(medida.minima, minima + folgas);
    }
}

// Width comes from the container, height from the content. A stated height is exact for the kinds
// that sort before Fila in the enum, unless the object grows; elsewhere it is a floor, so 10
// stated against 14 of content and padding gives 14.
Desenhista::Caixa Desenhista::mede(const Objeto& o, double largura) {
    Caixa caixa{&o, {o.x, o.y, largura, 0}};
    const double interna = largura - 2 * o.folgaHorizontal;
    double conteudo = 0;
    if (o.tipo == Objeto::Texto) conteudo = medeTexto(caixa, interna);
    if (o.tipo == Objeto::Fila) conteudo = medeFila(caixa, interna);
    if (o.tipo == Objeto::Pilha || o.tipo == Objeto::Quadro) conteudo = medeSoltos(caixa, interna);
    const bool fixa = o.altura && o.tipo < Objeto::Fila && !o.cresce;
    caixa.area.setHeight(fixa ? *o.altura : std::max(o.altura.value_or(0), conteudo + 2 * o.folgaVertical));
    return caixa;
}

double Desenhista::medeTexto(Caixa& caixa, double largura) {
    const Objeto& o = *caixa.objeto;
    papel::Fonte fonte = o.fonte;
    if (o.negrito) fonte.negrito = avaliador_.verdade(o.negrito);
    const Marcacao marcacao = o.html ? Marcacao::Html : o.comMarcas ? Marcacao::Marcas : Marcacao::Nenhuma;
    caixa.linhas = emParagrafos(avaliador_.texto(o.conteudo), fonte, marcacao);
    caixa.rotulo = avaliador_.texto(o.rotulo);
    // Turned text runs along the height, so its longest line is the height it asks for; one that
    // reaches to the base asks for none and takes what the container ends up with. Its wrapping
    // waits for desenhaTexto, where that height is known.
    if (o.gira) return o.ateABase ? 0 : std::ranges::max(caixa.linhas, {}, &Paragrafo::largura).largura();
    if (o.quebra) caixa.linhas = emLinhas(std::move(caixa.linhas), largura);
    return double(caixa.linhas.size()) * fonte.entrelinha() + (caixa.rotulo.isEmpty() ? 0 : o.fonteDoRotulo.entrelinha());
}

// Fixed widths and gaps come off first and weights share the rest: in 100, a child fixed at 20
// leaves 20 and 60 to weights of 1 and 3. Hidden children take no room.
double Desenhista::medeFila(Caixa& caixa, double largura) {
    std::vector<const Objeto*> presentes;
    double pesos = 0;
    for (const Objeto& filho : caixa.objeto->filhos) {
        if (!visivel(filho)) continue;
        presentes.push_back(&filho);
        largura -= filho.x + filho.largura.value_or(0);
        if (!filho.largura) pesos += filho.peso;
    }
    double x = 0, altura = 0;
    for (const Objeto* filho : presentes) {
        const double sua = filho->largura ? *filho->largura : std::max(0.0, largura) * filho->peso / pesos;
        QRectF& area = caixa.filhas.emplace_back(mede(*filho, sua)).area;
        area.translate(x, 0);
        x = area.right();
        altura = std::max(altura, area.bottom());
    }
    return altura;
}

double Desenhista::medeSoltos(Caixa& caixa, double largura) {
    const Objeto& o = *caixa.objeto;
    double altura = 0;
    for (const Objeto& filho : o.filhos) {
        if (!visivel(filho)) continue;
        // A negative x counts from the right edge: -30 in 100 starts at 70 and, with no stated
        // width, spans 30.
        const double x = filho.x < 0 ? largura + filho.x : filho.x;
        QRectF& area = caixa.filhas.emplace_back(mede(filho, filho.largura.value_or(largura - x))).area;
        // In a Pilha, y is the gap under the previous children; otherwise it is the distance from
        // the top.
        area.moveTo(x, filho.y + (o.tipo == Objeto::Pilha ? altura : 0));
        // A stated height holds against all but what is meant to grow: labels must keep their pitch.
        if (o.tipo == Objeto::Pilha || !o.altura || filho.cresce || filho.tipo >= Objeto::Fila) altura = std::max(altura, area.bottom());
    }
    return altura;
}

void Desenhista::desenha(Caixa& caixa, const QRectF& area, QRgb tinta, Peca& peca) {
    const Objeto& o = *caixa.objeto;
    if (o.cor) tinta = cor(o.cor).value_or(tinta);
    if (const auto fundo = o.fundo ? cor(o.fundo) : std::nullopt) peca.elementos.push_back({area, papel::Fundo{*fundo}});

    const QRectF dentro = area.adjusted(o.folgaHorizontal, o.folgaVertical, -o.folgaHorizontal, -o.folgaVertical);
    if (o.tipo == Objeto::Texto) desenhaTexto(caixa, dentro, tinta, peca);
    if (o.tipo == Objeto::Figura) desenhaFigura(o, dentro, peca);
    if (o.tipo == Objeto::Codigo) desenhaCodigo(o, dentro, peca);
    if (o.tipo == Objeto::Linha) peca.elementos.push_back({area, papel::Traco{o.traco, tinta, o.tracejada}});

    const bool empilha = o.tipo == Objeto::Pilha && !caixa.filhas.empty();
    // A Pilha is aligned as one block, by the room left under its last child.
    const double descida = empilha ? recuo(o.vertical, dentro.height() - caixa.filhas.back().area.bottom()) : 0;
    for (Caixa& filha : caixa.filhas) {
        QRectF lugar = filha.area.translated(dentro.x(), dentro.y() + descida);
        // Cells of a row share its bottom, so their frames end level even where their texts differ
        // in height.
        if (filha.objeto->ateABase || o.tipo == Objeto::Fila) lugar.setBottom(dentro.bottom());
        desenha(filha, lugar, tinta, peca);
    }
    emoldura(o, area, {o.traco, o.tipo == Objeto::Retangulo ? tinta : papel::preto, o.tracejada}, peca);
}

// Draws with the origin at the area's corner, turns the result if need be and then places it. The
// lines are moved out of the Caixa, so it can be drawn once.
void Desenhista::desenhaTexto(Caixa& caixa, const QRectF& area, QRgb tinta, Peca& peca) {
    const Objeto& o = *caixa.objeto;
    QRectF livre(QPointF(), o.gira ? area.size().transposed() : area.size());
    if (o.gira && o.quebra) caixa.linhas = emLinhas(std::move(caixa.linhas), livre.width());

    Peca texto;
    if (!caixa.rotulo.isEmpty()) {
        livre.setTop(o.fonteDoRotulo.entrelinha());
        escreve({{{caixa.rotulo, o.fonteDoRotulo}}}, {0, 0, livre.width(), livre.top()}, Alinhamento::Inicio, true, papel::preto, texto);
    }
    const double entrelinha = o.fonte.entrelinha();
    // A tenth of a line is forgiven, so a height of 29.5 holds three lines of 10. One line is
    // written even where none fits.
    const int linhas = std::min(int(caixa.linhas.size()), std::max(1, int(livre.height() / entrelinha + 0.1)));
    const double topo = livre.top() + recuo(o.vertical, livre.height() - linhas * entrelinha);
    // A number that lost digits would be another number.
    const bool inteira = o.encolhe || o.alinha == Alinhamento::Fim;
    for (int i = 0; i < linhas; ++i)
        escreve(std::move(caixa.linhas[size_t(i)]), {0, topo + i * entrelinha, livre.width(), entrelinha}, o.alinha, inteira, tinta, texto);

    if (o.gira) texto.gira(area.height());
    peca.poe(std::move(texto), area.topLeft());
}

void Desenhista::desenhaFigura(const Objeto& o, const QRectF& area, Peca& peca) {
    const auto& trechos = o.conteudo.trechos;
    // A lone expression is taken as a value, so that the bytes of an image are not turned into
    // text.
    const Valor origem = trechos.size() == 1 ? avaliador_.valor(trechos[0].expressao) : Valor(avaliador_.texto(o.conteudo));
    const QByteArray chave = origem.tipo() == Valor::Bytes ? origem.bytes() : origem.texto().toUtf8();
    if (!figuras_.contains(chave)) {
        // The cache is emptied whole when full. Null images are kept too, so a figure that gave
        // none is not read again meanwhile.
        if (figuras_.size() >= figurasGuardadas) figuras_.clear();
        figuras_[chave] = papel::leFigura(origem);
    }
    const QImage& figura = figuras_[chave];
    if (figura.isNull()) return;
    const QSizeF tamanho = QSizeF(figura.size()).scaled(area.size(), o.estica ? Qt::IgnoreAspectRatio : Qt::KeepAspectRatio);
    peca.elementos.push_back({encaixado(o, tamanho, area), figura});
}

void Desenhista::desenhaCodigo(const Objeto& o, QRectF area, Peca& peca) {
    const QString dados = avaliador_.texto(o.conteudo).trimmed();
    if (dados.isEmpty()) return;
    const papel::CodigoDeBarras codigo(o.simbologia.isEmpty() ? "128" : o.simbologia, dados);
    const QSizeF modulos = codigo.barras.tamanho;
    const bool quadrado = modulos.height() > 1;
    if (o.digitos) area.setHeight(area.height() - o.fonte.entrelinha());

    double modulo = (quadrado ? std::min(area.width(), area.height()) : area.width()) / modulos.width();
    // Rounds the module down to a multiple of ponto: 0.63 with a step of 0.25 becomes 0.5. The
    // small term keeps a quotient of 2.9999999 at 3. A module no wider than one step stays as it
    // is.
    if (o.ponto > 0 && modulo > o.ponto) modulo = std::floor(modulo / o.ponto + 1e-6) * o.ponto;
    const double largura = modulo * modulos.width();
    const QRectF lugar = encaixado(o, {largura, quadrado ? largura : area.height()}, area);
    peca.elementos.push_back({lugar, codigo.barras});
    if (o.digitos)
        escreve({{{codigo.legenda, o.fonte}}}, {lugar.bottomLeft(), QSizeF(largura, o.fonte.entrelinha())}, Alinhamento::Meio, true,
            papel::preto, peca);
}

}  // namespace bandas
