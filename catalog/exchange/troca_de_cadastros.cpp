/*
 * Writes product registry tables as lines of values ended by semicolons, in Windows-1252, and
 * reads such lines back into a database. Both directions take the columns and their order from
 * TABELAS_CAMPOS through camposDe, so position alone ties a value to its column. On the way out
 * escrito formats each value by its type; on the way in lido reverses that, and Importacao makes
 * an update or an insert of the line. The import goes over the lines twice and returns a message
 * for what still fails. A separate export writes fixed-width product records.
 */
#include "troca_de_cadastros.h"

#include <QRegularExpression>

#include "core/session/blocos.h"
#include "platform/base/texto.h"

namespace {

// The order by CODIGO is the order of the values on a line. The lines carry no column names, so
// both databases have to list a table's columns alike.
Tabela camposDe(Transacao& t, const QString& tabela) {
    return t.consulta(
        "SELECT TRIM(NOME_CAMPO) NOME, TIPO_CAMPO TIPO FROM TABELAS_CAMPOS WHERE NOME_TABELA = :T ORDER BY CODIGO", {{"T", tabela}});
}

// The format has no quoting: nothing in a text may end its value or its line.
QString numaLinha(QString texto) {
    // The pair comes first in the pattern, so that a Windows line break turns into one space and
    // not two.
    static const QRegularExpression quebra("\r\n|[\r\n]");
    return texto.replace(quebra, " ");
}

// Null becomes the word null, which keeps it apart from an empty text. Numbers get at least two
// decimals and keep any further ones: "7" gives "7,00", "12,5" gives "12,50" and "1,234" stays.
QString escrito(const Valor& valor, const QString& tipo) {
    if (valor.nulo()) return "null";
    if (tipo != "N") return numaLinha(valor.texto()).replace(';', ',');
    const QString numero = valor.texto();
    return numero.section(',', 0, 0) + ',' + numero.section(',', 1).leftJustified(2, '0');
}

// Blank is a value for type S only; in another column it throws, and tenta turns that into the
// line's reason. A type besides S, I, N and D gives the same empty Valor as null.
Valor lido(const QString& texto, const QString& tipo) {
    if (texto == "null") return {};
    if (tipo == "S") return texto.isEmpty() ? Valor("") : texto;
    if (texto.isEmpty()) throw Erro("há um número ou uma data em branco");
    const Valor valor = texto;
    return tipo == "I" ? Valor(valor.longo()) : tipo == "N" ? Valor(valor.decimal()) : tipo == "D" ? Valor(valor.data()) : Valor();
}

// Only the engine's own words tell which code has no row: ("COD_SEC" = 99).
QString codigoQueFalta(const ErroBanco& erro) {
    // Compared as prefixes of the column, so a column with a suffix after one of these names finds
    // the same word. A column that matches none is shown by its own name.
    static const std::pair<const char*, const char*> nomes[] = {{"COD_LAB", "fabricante"}, {"COD_SETOR", "setor da balança"},
        {"COD_SEC", "seção"}, {"CODIGO_UNIDADE", "unidade de medida"}, {"CODIGO_TIPO", "tipo de produto"},
        {"CODIGO_SETOR_ESTOQUE", "setor de estoque"}, {"COD_PRO", "produto"}, {"CFOP", "CFOP"}, {"ICMS", "grupo de ICMS"},
        {"INDICE_RECEITA", "receita"}};
    // Takes the value with or without quotes and captures it bare: ("COD_SEC" = 99) ends as "falta
    // cadastrar: seção 99".
    static const QRegularExpression chave(R"re(\("(\w+)" = '?([^')]*)'?\))re");
    const QRegularExpressionMatch achada = chave.match(erro.motor);
    // An empty result sends tenta back to the error's own text.
    if (erro.tipo != ErroBanco::SemReferencia || !achada.hasMatch()) return {};
    const QString coluna = achada.captured(1);
    const auto nome = std::ranges::find_if(nomes, [&](const auto& par) { return coluna.startsWith(par.first); });
    return "falta cadastrar: " + (nome == std::end(nomes) ? coluna : QString(nome->second)) + ' ' + achada.captured(2);
}

// One instance serves both passes and all their transactions, so the columns of a table are read
// once for the whole import.
class Importacao {
public:
    explicit Importacao(const AndamentoDaTroca& andamento) : andamento_(andamento) {}

    QString tenta(Transacao& t, const QString& linha) {  // the reason why it wrote nothing
        // The file is split at \n alone; trimming takes off the \r that each exported line still
        // has.
        QStringList valores = linha.trimmed().split(';');
        const QString tabela = valores.takeFirst().trimmed().left(31);
        // The closing ';' of a line leaves one empty piece after the split. Just that one goes: in
        // "T;1;;" the values are "1" and a blank, and the blank still counts as the second column.
        if (valores.endsWith(QString())) valores.removeLast();
        andamento_(tabela, valores.value(0));
        try {
            grava(t, tabela, valores);
            return QString();
        } catch (const Erro& erro) {
            const auto* doBanco = dynamic_cast<const ErroBanco*>(&erro);
            // A lost connection says nothing about this line, so it travels up instead of being
            // noted as the line's reason.
            if (doBanco && doBanco->tipo == ErroBanco::SemConexao) throw;
            const QString falta = doBanco ? codigoQueFalta(*doBanco) : QString();
            return "Erro ao atualizar " + registro(tabela, valores) + ": " + (falta.isEmpty() ? erro.texto().simplified() : falta);
        }
    }

private:
    // "PRODUTO 12 - CAFÉ"; not every table has a name among its columns.
    QString registro(const QString& tabela, const QStringList& valores) const {
        // A line may fail before its columns are known, or with the wrong number of values. The
        // empty default and the min below let it be named all the same.
        const Tabela campos = campos_.value(tabela);
        for (int i = 0; i < std::min<int>(campos.tamanho(), valores.size()); ++i)
            if (campos[i]["NOME"].texto().startsWith("NOME_")) return tabela + ' ' + valores[0] + " - " + valores[i].trimmed();
        return tabela + ' ' + valores.value(0);
    }

    // Two shops may each have given a code to a product of their own. A barcode that only repeats the code does not tell them apart, so
    // there the NCM does.
    static void exigeOMesmoProduto(Transacao& t, const Linha& doArquivo) {
        const Linha daqui = t.linha("SELECT NOME_PRO, CODIGO_BARRA_PRO, COD_NCM FROM PRODUTO WHERE COD_PRO = :COD_PRO", doArquivo);
        // A code that is new here cannot clash with anything.
        if (daqui.vazia()) return;
        const auto mesmo = [&](const char* coluna) { return daqui[coluna].texto().trimmed() == doArquivo[coluna].texto().trimmed(); };
        const bool barraPropria = doArquivo["CODIGO_BARRA_PRO"].texto().trimmed() != doArquivo["COD_PRO"].texto();
        // With different names, an equal barcode 7891234000019 is enough. If product 12 has just
        // "12" as its barcode in both shops, the NCM must agree as well.
        if (mesmo("NOME_PRO") || (mesmo("CODIGO_BARRA_PRO") && (barraPropria || mesmo("COD_NCM")))) return;
        throw Erro("aqui este código é de " + daqui["NOME_PRO"].texto());
    }

    // Tries the update first and inserts when it touched no row, so importing the same file again
    // updates the rows instead of doubling them.
    void grava(Transacao& t, const QString& tabela, const QStringList& textos) {
        if (!campos_.contains(tabela)) campos_[tabela] = camposDe(t, tabela);
        const Tabela& campos = campos_[tabela];
        if (campos.vazia()) throw Erro("tabela desconhecida");
        // Checked before the loop, which pairs values and columns by index.
        if (textos.size() != campos.tamanho())
            throw Erro(QString("a linha tem %1 valores, e não %2").arg(textos.size()).arg(campos.tamanho()));
        Linha valores;
        for (int i = 0; i < textos.size(); ++i)
            valores.poe(campos[i]["NOME"].texto(), lido(textos[i].trimmed(), campos[i]["TIPO"].texto()));
        if (tabela == "PRODUTO") exigeOMesmoProduto(t, valores);
        // The line's first value is matched to the first column of the table's key, so
        // TABELAS_CAMPOS has to list that column first.
        if (t.altera(tabela, valores, {{t.banco().estrutura(tabela).chave.value(0), valores.em(0)}}) == 0) t.insere(tabela, valores);
    }

    // Held by reference: the callback must outlive the import.
    const AndamentoDaTroca& andamento_;
    // An unknown table is kept too, as an empty Tabela, so many lines that name it cost one query.
    QHash<QString, Tabela> campos_;
};

}  // namespace

QByteArray exportaCadastros(Transacao& t, const AndamentoDaTroca& andamento) {
    QByteArray arquivo;
    // PRODUTO follows the tables whose codes it may use, and CODIGO_BARRA follows PRODUTO, so an
    // import meets the referenced rows first.
    for (const QString tabela : {"LABORATORIO", "SECAO", "CFOP", "GRUPO_ICMS", "PRODUTO", "CODIGO_BARRA"}) {
        const Tabela campos = camposDe(t, tabela);
        QStringList nomes, tipos;
        for (const Linha& campo : campos) {
            nomes << campo["NOME"].texto();
            tipos << campo["TIPO"].texto();
        }
        // Without columns there would be no valid SELECT, nor a nomes[0] to page by.
        if (nomes.isEmpty()) continue;
        // In lots, by the key in the first column: a supermarket's products would take 300 MB at once.
        const QString proximas = "SELECT FIRST 2000 " + nomes.join(", ") + " FROM " + tabela;
        for (Tabela lote = t.consulta(proximas + " ORDER BY 1"); !lote.vazia();) {
            for (const Linha& linha : lote) {
                andamento(tabela, linha.em(0).texto());
                QString registro = tabela + ';';
                for (int i = 0; i < tipos.size(); ++i) registro += escrito(linha.em(i), tipos[i]) + ';';
                arquivo += para1252(registro) + "\r\n";
            }
            // Goes on after the last key read, until a lot comes back empty. The first column must
            // be unique: rows that share the last key of a lot but did not fit in it would be
            // passed over.
            lote = t.consulta(proximas + " WHERE " + nomes[0] + " > :APOS ORDER BY 1", {{"APOS", lote[lote.tamanho() - 1].em(0)}});
        }
    }
    return arquivo;
}

QStringList importaCadastros(const QByteArray& arquivo, const AndamentoDaTroca& andamento) {
    const QStringList linhas = de1252(arquivo).split('\n');
    // Indexes into linhas of the lines still to be written. Blank lines are left out but still
    // counted, so a message gives the number that an editor shows.
    std::vector<int> numeros;
    for (int i = 0; i < linhas.size(); ++i)
        if (!linhas[i].trimmed().isEmpty()) numeros.push_back(i);

    QStringList motivos(linhas.size());
    Importacao importacao(andamento);
    const auto tentaTodas = [&] {
        escreveEmBlocos(int(numeros.size()), [&](Transacao& t, int i) {
            const int numero = numeros[size_t(i)];
            motivos[numero] = importacao.tenta(t, linhas[numero]);
            return 1;
        });
        // Done after the blocks have ended, since they index numeros while they run. What stays is
        // the failures, which are all that the next call tries; a new result replaces the old
        // reason.
        std::erase_if(numeros, [&](int numero) { return motivos[numero].isEmpty(); });
    };
    tentaTodas();
    tentaTodas();  // a product may draw on the stock of a later one

    QStringList falhas;
    for (const int numero : numeros) falhas << QString("Linha %1: %2").arg(numero + 1).arg(motivos[numero]);
    return falhas;
}

// Each record is 13 characters of barcode, 14 of description and 9 of price, with no separators,
// then a line break. Windows-1252 has one byte per character, so the widths hold in bytes too.
// Line breaks leave the description before it is cut to 14, or they would split the record.
QByteArray produtosParaOColetor(Transacao& t) {
    QString arquivo;
    for (const Linha& produto : t.consulta("SELECT TRIM(CODIGO_BARRA_PRO) BARRAS, DESC_CUPOM, VALOR_PRO FROM PRODUTO WHERE ATIVO_PRO = 'S' "
                                           "AND CHAR_LENGTH(TRIM(CODIGO_BARRA_PRO)) BETWEEN 8 AND 13 ORDER BY CODIGO_BARRA_PRO"))
        arquivo += enchePelaDireita(produto["BARRAS"].texto(), 13) +
                   enchePelaDireita(numaLinha(produto["DESC_CUPOM"].texto()).left(14), 14) +
                   enchePelaEsquerda(produto["VALOR_PRO"].moeda().formata(), 9) + "\r\n";
    return para1252(arquivo);
}
