/*
 * Turns the register's card, pasted or fetched as HTML, into a row of named values.
 * textoDaPagina() first breaks a page into lines. leCartaoCnpj() then drops the blank lines,
 * checks that the card is the requested company's, and takes the line below each caption as its
 * value.
 */
#include "cartao_cnpj.h"

#include <QRegularExpression>
#include <QTextDocumentFragment>

#include "platform/base/erro.h"
#include "platform/base/texto.h"

namespace {

// Those without a name are only listed to tell an empty value from the next caption.
constexpr struct Quadro {
    // Captions are written without accents, which the comparison ignores; `nome` is the key in the
    // returned row.
    const char *rotulo, *nome;
} quadros[] = {{"NOME EMPRESARIAL", "Razao"}, {"TITULO DO ESTABELECIMENTO (NOME DE FANTASIA)", "Fantasia"}, {"LOGRADOURO", "Endereco"},
    {"NUMERO", "Numero"}, {"COMPLEMENTO", "Complemento"}, {"CEP", "CEP"}, {"BAIRRO/DISTRITO", "Bairro"}, {"MUNICIPIO", "Cidade"},
    {"UF", "UF"}, {"SITUACAO CADASTRAL", "Situacao"}, {"DATA DE ABERTURA", ""}, {"PORTE", ""}, {"ENDERECO ELETRONICO", ""},
    {"CODIGO E DESCRICAO DA ATIVIDADE ECONOMICA PRINCIPAL", ""}, {"DATA DA SITUACAO CADASTRAL", ""}};

// The whole line must match, so "DATA DA SITUACAO CADASTRAL" is not taken for "SITUACAO
// CADASTRAL".
bool ehORotulo(const QString& linha, const char* rotulo) { return comparaSemAcentos(linha.simplified(), QString(rotulo)) == 0; }

// The register fills what it does not know with asterisks.
QString abaixoDe(const QStringList& linhas, const char* rotulo, int distancia = 1) {
    const auto aqui = std::ranges::find_if(linhas, [&](const QString& linha) { return ehORotulo(linha, rotulo); });
    // A missing caption leads past the end of the list, where value() gives an empty text.
    const QString valor = linhas.value(aqui - linhas.begin() + distancia);
    // Blank lines are gone by now, so below a caption without a value stands the next caption.
    const bool ehOutroRotulo = std::ranges::any_of(quadros, [&](const Quadro& quadro) { return ehORotulo(valor, quadro.rotulo); });
    return ehOutroRotulo || valor.count('*') == valor.size() ? "" : valor;
}

}  // namespace

Linha leCartaoCnpj(const QString& texto, const QString& cnpj, bool removeEspacosDuplos) {
    QStringList linhas;
    // A tab also separates cells, so values copied from one table row become lines of their own.
    for (const QString& linha : texto.split(QRegularExpression("[\r\n\t]")))
        if (!linha.trimmed().isEmpty()) linhas << (removeEspacosDuplos ? linha.simplified() : linha.trimmed());

    const QString inscricao = abaixoDe(linhas, "NUMERO DE INSCRICAO");
    if (inscricao.isEmpty() || abaixoDe(linhas, "NOME EMPRESARIAL").isEmpty()) throw Erro("O comprovante de inscrição não foi recebido.");
    // Digits alone are compared, so punctuation does not matter. The message shows at most 18
    // characters, the length of a punctuated CNPJ.
    if (soDigitos(inscricao) != soDigitos(cnpj)) throw Erro("O comprovante é de outro CNPJ: " + inscricao.left(18));

    // The kind of establishment stands two lines below the caption, under the number itself.
    Linha empresa{{"Tipo", abaixoDe(linhas, "NUMERO DE INSCRICAO", 2)},
        {"Abertura", QDate::fromString(abaixoDe(linhas, "DATA DE ABERTURA"), "dd/MM/yyyy")}};
    for (const Quadro& quadro : quadros)
        if (*quadro.nome) empresa.poe(quadro.nome, abaixoDe(linhas, quadro.rotulo));
    return empresa;
}

// Not by a text document as a whole: it would join the double blanks that the user may want to keep.
QString textoDaPagina(QString html) {
    static const QRegularExpression marca("<[^>]*>"), entidade("&#?\\w+;");
    // Tags go before entities are decoded; otherwise a decoded "<" could open a false tag and
    // swallow text.
    html.replace(marca, "\n");
    // The search resumes one character after the replaced spot, so "&amp;lt;" becomes "&lt;" and
    // is not decoded a second time.
    for (auto achada = entidade.match(html); achada.hasMatch(); achada = entidade.match(html, achada.capturedStart() + 1))
        html.replace(achada.capturedStart(), achada.capturedLength(), QTextDocumentFragment::fromHtml(achada.captured()).toPlainText());
    return html;
}
