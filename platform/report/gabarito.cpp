/*
 * Finds a template by name, parses its XML into a tree of No and lets callers alter that tree by
 * element name. Inclusions are spliced in while the XML is read and styles are applied afterwards
 * to the whole tree, so a style from an included file works like a local one. Neither inclui nor
 * estilo elements are left under the root for Ajustavel to meet.
 */
#include "gabarito.h"

#include <QDirIterator>
#include <QRegularExpression>
#include <QXmlStreamReader>

#include "platform/base/caminhos.h"
#include "platform/base/erro.h"

namespace bandas {
namespace {

constexpr int maximoDeInclusoes = 8;

// "C:\Programa\Report\Hotel\conta.fr3" and "Hotel\conta.fr3" are the same built-in template.
QString dentroDaPasta(QString nome) {
    static const QRegularExpression ateAPasta("^(.*/)?report/", QRegularExpression::CaseInsensitiveOption);
    return nome.replace(u'\\', u'/').remove(ateAPasta);
}

// Goes through the names one by one because resource paths are case-sensitive, while the name
// asked for may differ in case.
std::optional<QByteArray> embutido(const QString& nome) {
    for (QDirIterator arquivos(":/report", QDir::Files, QDirIterator::Subdirectories); arquivos.hasNext();) {
        QFile arquivo(arquivos.next());
        if (arquivo.fileName().compare(":/report/" + nome, Qt::CaseInsensitive) == 0 && arquivo.open(QIODevice::ReadOnly))
            return arquivo.readAll();
    }
    return {};
}

// Installations still hold files of these names in a format that the engine cannot read.
bool deOutroFormato(const QByteArray& xml) { return !xml.contains("<relatorio"); }

// A file at the name as given comes first, then one under Report/, then the built-in one, so a
// file on disk replaces a built-in template. A file in another format is passed over and the
// search goes on.
std::optional<QByteArray> procuraXml(const QString& nome) {
    const QString relativo = dentroDaPasta(nome);
    for (const QString& arquivo : {nome, QString("Report/" + relativo)}) {
        if (nome.isEmpty() || !existeArquivo(arquivo)) continue;
        const QByteArray xml = leArquivo(arquivo);
        if (!deOutroFormato(xml)) return xml;
    }
    return embutido(relativo);
}

// The indentation of a text that takes several lines in the file is not part of it.
QString semRecuos(const QString& conteudo) {
    static const QRegularExpression pontas("^\\s*\\n\\s*|\\s*\\n\\s*$"), recuo("[ \\t]*\\n[ \\t]*");
    return QString(conteudo).remove(pontas).replace(recuo, "\n");
}

No leArvore(const QByteArray& xml, const QString& nome, int inclusoes);

std::vector<No> incluidos(const No& pedido, int inclusoes) {
    const QString nome = pedido["modelo"];
    auto xml = procuraXml(nome);
    if (!xml) throw Erro("Arquivo " + nome + " não encontrado");
    // This counts depth, not files: eight nested inclusions pass and the ninth throws, which ends
    // a cycle.
    if (inclusoes >= maximoDeInclusoes) throw Erro("O modelo " + nome + " inclui a si mesmo");
    // The attributes of the inclusion are its parameters: {x} in the raw XML becomes the value of
    // x, escaped so that an ampersand or a quote in it cannot break the parse.
    for (const auto& [chave, valor] : pedido.atributos.asKeyValueRange())
        xml->replace("{" + chave.toUtf8() + "}", valor.toHtmlEscaped().toUtf8());
    return leArvore(*xml, nome, inclusoes + 1).filhos;
}

// Expects the reader on a start tag and leaves it on the matching end tag, so the EndElement that
// stops the loop is this element's own. After a syntax error atEnd turns true, the recursion
// unwinds with a partial tree and leArvore throws.
No leElemento(QXmlStreamReader& leitor, int inclusoes) {
    No no{leitor.name().toString(), {}, {}, {}};
    for (const QXmlStreamAttribute& atributo : leitor.attributes()) no.atributos[atributo.name().toString()] = atributo.value().toString();
    while (!leitor.atEnd() && leitor.readNext() != QXmlStreamReader::EndElement) {
        if (leitor.isCharacters()) no.conteudo += leitor.text();
        if (!leitor.isStartElement()) continue;
        No filho = leElemento(leitor, inclusoes);
        if (filho.tipo == "inclui")
            std::ranges::move(incluidos(filho, inclusoes), std::back_inserter(no.filhos));
        else
            no.filhos.push_back(std::move(filho));
    }
    no.conteudo = semRecuos(no.conteudo);
    return no;
}

No leArvore(const QByteArray& xml, const QString& nome, int inclusoes) {
    QXmlStreamReader leitor(xml);
    No raiz = leitor.readNextStartElement() ? leElemento(leitor, inclusoes) : No();
    if (leitor.hasError()) throw Erro(QString("Modelo %1, linha %2: %3").arg(nome).arg(leitor.lineNumber()).arg(leitor.errorString()));
    if (raiz.tipo != "relatorio") throw Erro("O arquivo " + nome + " não é um modelo de relatório");
    return raiz;
}

// An element's own attributes win, then the last style it names: if styles a and b are asked for
// in that order and both give a colour, that of b is used. Styles are registered in document
// order, after their own styles are resolved, so one may build on earlier ones and must stand
// before its use.
void aplicaEstilos(No& no, QHash<QString, No>& estilos) {
    const QStringList pedidos = no.atributos.take("estilo").split(u' ', Qt::SkipEmptyParts);
    for (auto nome = pedidos.rbegin(); nome != pedidos.rend(); ++nome) {
        if (!estilos.contains(*nome)) throw Erro("Estilo desconhecido no modelo: " + *nome);
        for (const auto& [chave, valor] : estilos[*nome].atributos.asKeyValueRange())
            if (chave != "nome" && !no.atributos.contains(chave)) no.atributos[chave] = valor;
    }
    if (no.tipo == "estilo") estilos[no["nome"]] = no;
    for (No& filho : no.filhos) aplicaEstilos(filho, estilos);
    std::erase_if(no.filhos, [](const No& filho) { return filho.tipo == "estilo"; });
}

void paraCada(No& no, const QString& nome, const std::function<void(No&)>& muda) {
    if (no["nome"].compare(nome, Qt::CaseInsensitive) == 0) muda(no);
    for (No& filho : no.filhos) paraCada(filho, nome, muda);
}

}  // namespace

No leGabarito(const QByteArray& xml, const QString& nome) {
    No raiz = leArvore(xml, nome, 0);
    QHash<QString, No> estilos;
    aplicaEstilos(raiz, estilos);
    return raiz;
}

std::optional<No> procuraGabarito(const QString& nome) {
    // An empty result means that no template was found; one that is found but malformed throws.
    const auto xml = procuraXml(nome);
    return xml ? std::optional(leGabarito(*xml, nome)) : std::nullopt;
}

}  // namespace bandas

void Ajustavel::mostra(const QString& nome, bool visivel) { ajusta(nome, "visivel", visivel ? "sim" : "nao"); }
void Ajustavel::campo(const QString& nome, const QString& expressao) { ajusta(nome, "campo", expressao); }

void Ajustavel::texto(const QString& nome, const QString& literal) {
    bandas::paraCada(raiz(), nome, [&](bandas::No& no) {
        no.atributos.remove("campo");
        // Frase::le reads a doubled bracket as a plain one, so Sala [2] is stored as Sala [[2] and
        // comes out as given.
        no.conteudo = QString(literal).replace("[", "[[");
    });
}

void Ajustavel::ajusta(const QString& nome, const QString& atributo, const QString& valor) {
    bandas::paraCada(raiz(), nome, [&](bandas::No& no) { no.atributos[atributo] = valor; });
}

void Ajustavel::ajusta(const QString& nome, const QString& atributo, double medida) { ajusta(nome, atributo, QString::number(medida)); }
