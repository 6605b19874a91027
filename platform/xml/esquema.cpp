#include "esquema.h"

#include <libxml/xmlschemas.h>

#include <QDirIterator>
#include <QRegularExpression>

namespace {

// "NFe/infNFe/det[2]/prod/NCM"
QString caminhoDe(ElementoXml elemento) {
    QStringList partes;
    for (; elemento; elemento = elemento.pai()) {
        QString parte = QString::fromUtf8(elemento.nome().data());
        const auto iguais = elemento.pai().filhos(elemento.nome());
        if (iguais.size() > 1)
            parte += QString("[%1]").arg(std::ranges::find(iguais, elemento.nativo(), &ElementoXml::nativo) - iguais.begin() + 1);
        partes.prepend(parte);
    }
    return partes.join('/');
}

QString emPortugues(QString mensagem) {
    static const std::pair<const char*, const char*> traducoes[] = {
        {R"(not accepted by the pattern)", "formato inválido"},
        {R"(is not an element of the set \{(.*)\})", "valor não permitido; os permitidos são %1"},
        {R"(exceeds the allowed maximum length of '(\d+)')", "passa do tamanho máximo de %1"},
        {R"(underruns the allowed minimum length of '(\d+)')", "não chega ao tamanho mínimo de %1"},
        {R"(differs from the allowed length of '(\d+)')", "deve ter o tamanho %1"},
        {R"(not expected\. Expected is (?:one of )?\( (.*) \))", "elemento inesperado; aqui deve vir %1"},
        {R"(not expected)", "elemento inesperado"},
        {R"(Missing child element.*Expected is (?:one of )?\( (.*) \))", "falta o elemento %1"},
        {R"(The attribute '(\w+)' is required)", "falta o atributo %1"},
        {R"(The attribute '(\w+)' is not allowed)", "o atributo %1 não é permitido"},
        {R"(does not match the fixed value constraint '(.*)')", "o valor deve ser %1"},
        {R"(No matching global declaration)", "documento de outro tipo"},
        {R"(Duplicate key-sequence)", "valor repetido"},
        {R"(is not a valid value)", "valor inválido"},
    };
    mensagem.remove(QRegularExpression(R"(\{http[^}]*\})"));
    for (const auto& [ingles, portugues] : traducoes)
        if (const auto achado = QRegularExpression(ingles).match(mensagem); achado.hasMatch())
            return QString(portugues).replace("%1", achado.captured(1));
    return mensagem.simplified();
}

void anotaFalha(void* falhas, xmlError* erro) {
    if (erro->level < XML_ERR_ERROR) return;
    auto* no = static_cast<xmlNode*>(erro->node);
    const ElementoXml elemento(no && no->type == XML_ATTRIBUTE_NODE ? no->parent : no);
    const QString mensagem = QString::fromUtf8(erro->message);
    QString onde = caminhoDe(elemento);
    if (const auto atributo = QRegularExpression(R"(, attribute '(\w+)')").match(mensagem); atributo.hasMatch())
        onde += "/@" + atributo.captured(1) + " \"" + elemento.atributo(atributo.captured(1).toLatin1()) + '"';
    else if (elemento && !elemento.primeiroFilho())
        onde += " \"" + elemento.texto().left(80) + '"';
    // A wrong value is reported once for its facet and once more for its type.
    auto& lista = *static_cast<QStringList*>(falhas);
    if (lista.isEmpty() || !lista.last().startsWith(onde + ": ")) lista << onde + ": " + emPortugues(mensagem);
}

void anotaPrimeira(void* texto, xmlError* erro) {
    auto& primeira = *static_cast<QString*>(texto);
    if (primeira.isEmpty() && erro->level >= XML_ERR_ERROR) primeira = QString::fromUtf8(erro->message).simplified();
}

}  // namespace

EsquemaXml::EsquemaXml(const QString& arquivo) {
    [[maybe_unused]] static const bool iniciada = (xmlInitParser(), true);
    const std::unique_ptr<xmlSchemaParserCtxt, decltype(&xmlSchemaFreeParserCtxt)> leitor(
        xmlSchemaNewParserCtxt(arquivo.toUtf8()), xmlSchemaFreeParserCtxt);
    QString falha;
    xmlSchemaSetParserStructuredErrors(leitor.get(), anotaPrimeira, &falha);
    esquema_.reset(xmlSchemaParse(leitor.get()), xmlSchemaFree);
    if (!esquema_) throw ErroDeXml("Não foi possível ler o schema " + arquivo + ": " + falha);
}

QString EsquemaXml::procura(const QString& pasta, const QString& nome) {
    if (pasta.isEmpty()) return {};
    QStringList achados;
    for (QDirIterator it(pasta, {nome}, QDir::Files, QDirIterator::Subdirectories | QDirIterator::FollowSymlinks); it.hasNext();)
        achados << it.next();
    return achados.isEmpty() ? QString() : std::ranges::min(achados);
}

EsquemaXml EsquemaXml::daPasta(const QString& pasta, const QString& nome) {
    const QString arquivo = procura(pasta, nome);
    if (arquivo.isEmpty()) throw ErroDeXml("Schema não encontrado: " + nome);
    return EsquemaXml(arquivo);
}

QStringList EsquemaXml::valida(const DocumentoXml& documento) const {
    const std::unique_ptr<xmlSchemaValidCtxt, decltype(&xmlSchemaFreeValidCtxt)> validador(
        xmlSchemaNewValidCtxt(esquema_.get()), xmlSchemaFreeValidCtxt);
    QStringList falhas;
    xmlSchemaSetValidStructuredErrors(validador.get(), anotaFalha, &falhas);
    if (xmlSchemaValidateDoc(validador.get(), documento.nativo()) != 0 && falhas.isEmpty()) falhas << "O XML não pôde ser validado.";
    return falhas;
}
