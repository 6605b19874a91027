/*
 * Takes SQL text apart without a full parser. Small scanners each take a position and give back
 * the one where a comment, word or quoted text ends, so that marks inside these are not mistaken
 * for the statement's own. The constructor of TextoSql walks a statement with them and cuts it at
 * its parameters, and paraOMotor joins the pieces again in the engine's form. comandosDoScript
 * cuts a script with the same scanners, at a terminator that the script itself may change.
 */
#include "texto_sql.h"

#include <QRegularExpression>

namespace {

bool letraDeNome(QChar c) { return c.isLetterOrNumber() || c == u'_' || c == u'$'; }

qsizetype depoisDe(QStringView sql, QStringView marca, qsizetype de) {
    const qsizetype onde = sql.indexOf(marca, de);
    // A mark that is not found counts as the end of the text, so an unclosed quote or comment
    // reaches to the end.
    return onde < 0 ? sql.size() : onde + marca.size();
}

// Each of these gives the end of what starts at i, or i itself when no such thing starts there.
qsizetype fimDoComentario(QStringView sql, qsizetype i) {
    if (sql.sliced(i).startsWith(u"--")) return depoisDe(sql, u"\n", i);
    return sql.sliced(i).startsWith(u"/*") ? depoisDe(sql, u"*/", i + 2) : i;
}

qsizetype fimDoNome(QStringView sql, qsizetype i) {
    while (i < sql.size() && letraDeNome(sql[i])) ++i;
    return i;
}

qsizetype fimDosBrancos(QStringView sql, qsizetype i) {
    while (i < sql.size()) {
        const qsizetype fim = sql[i].isSpace() ? i + 1 : fimDoComentario(sql, i);
        if (fim == i) break;
        i = fim;
    }
    return i;
}

// A quoted text, a comment, a word, or else one character.
qsizetype fimDoSimbolo(QStringView sql, qsizetype i) {
    // A doubled quote needs no case of its own: 'a''b' reads as two texts side by side, and a
    // colon in either stays hidden.
    if (sql[i] == u'\'' || sql[i] == u'"') return depoisDe(sql, sql.sliced(i, 1), i + 1);
    if (sql[i].isLetter()) return fimDoNome(sql, i);
    return std::max(fimDoComentario(sql, i), i + 1);
}

// Character by character outside quotes and comments: a terminator such as "$$" may touch a word.
qsizetype achaTerminador(QStringView script, qsizetype i, QStringView terminador) {
    while (i < script.size() && !script.sliced(i).startsWith(terminador)) i = script[i].isLetter() ? i + 1 : fimDoSimbolo(script, i);
    // Without a terminator this is the size of the script, so the last command may go without one.
    return i;
}

}  // namespace

TextoSql::TextoSql(const QString& sql) {
    qsizetype i = fimDosBrancos(sql, 0);
    verbo = sql.sliced(i, fimDoNome(sql, i) - i).toUpper();
    // These keep their text whole, in a single piece with no parameters.
    const bool definicao = verbo == u"CREATE" || verbo == u"ALTER" || verbo == u"RECREATE";
    const bool execucao = verbo == u"EXECUTE";
    qsizetype inicioDoTrecho = 0;
    int parenteses = 0;
    while (!definicao && i < sql.size()) {
        qsizetype fim = fimDoSimbolo(sql, i);
        parenteses += (sql[i] == u'(') - (sql[i] == u')');
        // The AS before the body of a block ends the search, but not one in parentheses, as in
        // CAST(:A AS INTEGER). The rest stays in the last piece.
        if (execucao && parenteses == 0 && QStringView(sql).sliced(i, fim - i).compare(u"AS", Qt::CaseInsensitive) == 0) break;
        if (sql[i] == u':' && fimDoNome(sql, fim) > fim) {
            fim = fimDoNome(sql, fim);
            // There is one piece more than parameters, even if empty: "A = :X" gives "A = " and ""
            // around X.
            trechos << sql.sliced(inicioDoTrecho, i - inicioDoTrecho);
            parametros << sql.sliced(i + 1, fim - i - 1).toUpper().toLatin1();
            inicioDoTrecho = fim;
        }
        i = fim;
    }
    trechos << sql.sliced(inicioDoTrecho);
}

QString TextoSql::paraOMotor(const QStringList& tipos) const {
    QString sql = trechos.first();
    for (qsizetype i = 0; i < parametros.size(); ++i)
        sql += (tipos.value(i).isEmpty() ? QString("?") : "CAST(? AS " + tipos[i] + ')') + trechos[i + 1];
    return sql;
}

bool TextoSql::ehFator(qsizetype parametro) const {
    static const QRegularExpression antes(R"((\*|(?<!\*)/)\s*$)"), depois(R"(^\s*(\*|/(?!\*)))");
    return trechos[parametro].contains(antes) || trechos[parametro + 1].contains(depois);
}

QStringList comandosDoScript(const QString& script) {
    static const QRegularExpression trocaTerminador(R"(^SET\s+TERM\s+(\S+))", QRegularExpression::CaseInsensitiveOption);
    static const QRegularExpression doLeitor(R"(^SET\s+(SQL\s+DIALECT|NAMES)\b)", QRegularExpression::CaseInsensitiveOption);
    QStringList comandos;
    QString terminador = ";";
    for (qsizetype i = fimDosBrancos(script, 0); i < script.size(); i = fimDosBrancos(script, i)) {
        const qsizetype fim = achaTerminador(script, i, terminador);
        const QString comando = script.sliced(i, fim - i).trimmed();
        // This must come before the terminator changes, since it skips the one that ended this
        // command. "SET TERM ^ ;" arrives as "SET TERM ^" and makes "^" the next.
        i = fim + terminador.size();
        if (const auto troca = trocaTerminador.match(comando); troca.hasMatch())
            terminador = troca.captured(1);
        else if (!comando.isEmpty() && !doLeitor.match(comando).hasMatch())
            comandos << comando;
    }
    return comandos;
}
