/*
 * Holds a template tree and the data for it, and composes pages from both. The setters write into
 * raiz_ or dados_ and return the report for chaining. Nothing is laid out until alturaDoTexto or
 * compoe, which build a new evaluator and Modelo at each call, so what was set before the call
 * counts.
 */
#include "impresso.h"

#include "larguras.h"
#include "percurso.h"
#include "platform/base/erro.h"

using namespace bandas;

namespace {

No gabaritoDe(const QString& modelo) {
    auto raiz = procuraGabarito(modelo);
    if (!raiz) throw Erro("Arquivo " + modelo + " não encontrado");
    return std::move(*raiz);
}

// Takes the first match in depth-first order and minds case, unlike the names given to Ajustavel.
// The pointer leads into the given tree.
const No* procura(const No& no, const QString& nome) {
    if (no["nome"] == nome) return &no;
    for (const No& filho : no.filhos)
        if (const No* achado = procura(filho, nome)) return achado;
    return nullptr;
}

const Objeto* procura(const Objeto& objeto, const QString& nome) {
    if (objeto.nome == nome) return &objeto;
    for (const Objeto& filho : objeto.filhos)
        if (const Objeto* achado = procura(filho, nome)) return achado;
    return nullptr;
}

}  // namespace

Relatorio::Relatorio(No raiz) : raiz_(std::move(raiz)) { titulo = raiz_["titulo"]; }

Relatorio::Relatorio(const QString& modelo) : Relatorio(gabaritoDe(modelo)) {
    // Without a title the file name serves, up to its first point: Hotel\conta.fr3 gives conta.
    if (titulo.isEmpty()) titulo = QString(modelo).replace(u'\\', u'/').section(u'/', -1).section(u'.', 0, 0);
}

Relatorio Relatorio::deXml(const QString& xml) { return Relatorio(leGabarito(xml.toUtf8(), "do programa")); }
// Parses the whole template, so a malformed one throws instead of answering false.
bool Relatorio::existe(const QString& modelo) { return procuraGabarito(modelo).has_value(); }

// A source of the same name, case aside, is replaced where it stands; a new one goes to the end.
Relatorio& Relatorio::poe(Fonte fonte) {
    const auto mesma = [&](const Fonte& outra) { return outra.nome.compare(fonte.nome, Qt::CaseInsensitive) == 0; };
    const auto anterior = std::ranges::find_if(dados_.fontes, mesma);
    (anterior == dados_.fontes.end() ? dados_.fontes.emplace_back() : *anterior) = std::move(fonte);
    return *this;
}

Relatorio& Relatorio::dados(const QString& nome, Tabela tabela) { return poe({nome, std::make_shared<Tabela>(std::move(tabela)), {}}); }
Relatorio& Relatorio::dados(const QString& nome, Detalhe doMestre) { return poe({nome, {}, std::move(doMestre)}); }

Relatorio& Relatorio::registro(const QString& nome, const Linha& linha) {
    auto tabela = std::make_shared<Tabela>();
    if (!linha.vazia()) tabela->acrescenta(linha);
    return poe({nome, tabela, {}, true});
}

Relatorio& Relatorio::variavel(const QString& nome, const Valor& valor) {
    dados_.variaveis[nome] = valor;
    return *this;
}

Relatorio& Relatorio::papel(const QString& formato) {
    raiz_.atributos["papel"] = formato;
    return *this;
}

Relatorio& Relatorio::margens(double superior, double direita, double inferior, double esquerda) {
    raiz_.atributos["margens"] = QString("%1 %2 %3 %4").arg(superior).arg(direita).arg(inferior).arg(esquerda);
    return *this;
}

Relatorio& Relatorio::margemEsquerda(double milimetros) {
    Avaliador avaliador(dados_);
    // The root's attributes are enough to read back the other three margins, which are then
    // written out with the new one.
    const QMarginsF atuais = Modelo({raiz_.tipo, raiz_.atributos, {}, {}}, avaliador).margens;
    return margens(atuais.top(), atuais.right(), atuais.bottom(), milimetros);
}

Relatorio& Relatorio::antesDaBanda(std::function<void(BandaEmCurso&)> funcao) {
    dados_.antesDaBanda = std::move(funcao);
    return *this;
}

// Height that the text would take in the named object, or 0 when no band holds it. Without a
// stated width the object gets the printable width less its x.
double Relatorio::alturaDoTexto(const QString& nome, const QString& texto) const {
    Avaliador avaliador(dados_);
    Modelo modelo({raiz_.tipo, raiz_.atributos, {}, {}}, avaliador);
    for (const No& no : raiz_.filhos) {
        if (no.tipo != "banda" || !procura(no, nome)) continue;
        const Banda banda = modelo.banda(no);
        const Objeto* achado = procura(banda.corpo, nome);
        if (!achado) continue;
        const double largura = achado->largura.value_or(modelo.folha.shrunkBy(modelo.margens).width() - achado->x);
        Objeto medido = *achado;
        medido.conteudo.trechos = {{{.tipo = Expressao::Constante, .valor = texto}, {}}};
        // The condition goes so that the object is drawn, y because desenha counts it into the
        // height (a y of 5 would add 5), and the stated height so that the content decides.
        medido.se = {};
        medido.y = 0;
        medido.altura.reset();
        medido.quebra = true;
        return Desenhista(avaliador).desenha(medido, largura).altura / modelo.unidade;
    }
    return 0;
}

void Relatorio::compoe(const RecebePagina& recebe) const {
    Avaliador avaliador(dados_);
    Modelo modelo(comLargurasMedidas(raiz_, dados_), avaliador);
    // The page total is known only after a full run, so a first pass discards its pages and leaves
    // its last page number as the total for the second, which uses the same evaluator.
    if (modelo.contaPaginas) {
        percorre(modelo, avaliador, dados_, [](papel::Pagina&&) {});
        avaliador.paginas = avaliador.pagina;
    }
    percorre(modelo, avaliador, dados_, recebe);
}
