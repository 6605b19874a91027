#include "estrutura_da_tabela.h"

#include <QRegularExpression>

namespace {

constexpr char sqlDosCampos[] = R"(
    SELECT C.RDB$FIELD_NAME NOME, COALESCE(C.RDB$NULL_FLAG, D.RDB$NULL_FLAG, 0) OBRIGATORIO,
           C.RDB$DEFAULT_VALUE IS NOT NULL OR D.RDB$DEFAULT_VALUE IS NOT NULL PADRAO,
           C.RDB$IDENTITY_TYPE IS NOT NULL IDENTIDADE, D.RDB$COMPUTED_BLR IS NOT NULL CALCULADO
    FROM RDB$RELATION_FIELDS C JOIN RDB$FIELDS D ON D.RDB$FIELD_NAME = C.RDB$FIELD_SOURCE
    WHERE C.RDB$RELATION_NAME = :TABELA)";

constexpr char sqlDaChave[] = R"(
    SELECT S.RDB$FIELD_NAME
    FROM RDB$RELATION_CONSTRAINTS R JOIN RDB$INDEX_SEGMENTS S ON S.RDB$INDEX_NAME = R.RDB$INDEX_NAME
    WHERE R.RDB$RELATION_NAME = :TABELA AND R.RDB$CONSTRAINT_TYPE = 'PRIMARY KEY'
    ORDER BY S.RDB$FIELD_POSITION)";

// The types are "before" with an insert among the events, in any order; 14 is a generator.
constexpr char sqlDosNumeradores[] = R"(
    SELECT G.RDB$TRIGGER_SOURCE FROM RDB$TRIGGERS G
    WHERE G.RDB$RELATION_NAME = :TABELA AND COALESCE(G.RDB$TRIGGER_INACTIVE, 0) = 0
      AND G.RDB$TRIGGER_TYPE IN (1, 11, 13, 17, 25, 53, 59, 77, 89, 107, 113)
      AND EXISTS (SELECT 1 FROM RDB$DEPENDENCIES D WHERE D.RDB$DEPENDENT_NAME = G.RDB$TRIGGER_NAME AND D.RDB$DEPENDED_ON_TYPE = 14))";

// The dependencies do not tell a column that is read from one that is assigned; the source does.
// Of a key of several columns only the one that takes the generator's value counts.
bool numera(const QString& fonte, const QByteArray& coluna, bool chaveSimples) {
    const QString alvo = QString(R"(:?NEW\."?%1"?(?![\w$]))").arg(QRegularExpression::escape(coluna));
    const QString origem = chaveSimples ? "" : R"((GEN_ID|NEXT\s+VALUE)[^;]*)";
    const QString padrao = QString(R"((;|\b(BEGIN|THEN|ELSE|DO|END))\s*%1\s*=[^;]*%2|%2\bINTO\s*%1)").arg(alvo, origem);
    return fonte.contains(QRegularExpression(padrao, QRegularExpression::CaseInsensitiveOption));
}

QString fonteDosNumeradores(Transacao& transacao, const Linha& daTabela) {
    static const QRegularExpression comentario(R"(--[^\n]*|/\*[\s\S]*?\*/)");
    QString fonte;
    for (const Linha& gatilho : transacao.consulta(sqlDosNumeradores, daTabela)) fonte += gatilho.em(0).texto().remove(comentario) + ';';
    return fonte;
}

}  // namespace

const Estrutura::Campo* Estrutura::campo(const Nome& nome) const {
    const auto achado = std::ranges::find_if(campos, [&](const Campo& c) { return c.nome.compare(nome.bytes, Qt::CaseInsensitive) == 0; });
    return achado == campos.end() ? nullptr : &*achado;
}

Estrutura leEstrutura(Transacao& transacao, const QString& tabela) {
    const Linha daTabela{{"TABELA", tabela}};
    const Tabela campos = transacao.consulta(sqlDosCampos, daTabela);
    if (campos.vazia())
        throw ErroBanco(ErroBanco::Outro, QString("A tabela %1 não existe no banco de dados. Atualize-o ou chame o suporte.").arg(tabela));

    Estrutura estrutura;
    for (const Linha& segmento : transacao.consulta(sqlDaChave, daTabela)) estrutura.chave << segmento.em(0).texto().toLatin1();
    const QString numeradores = fonteDosNumeradores(transacao, daTabela);
    for (const Coluna& coluna : transacao.descreve(QString("SELECT * FROM \"%1\"").arg(tabela))) {
        const Linha& dados = campos[campos.procura({{"NOME", QString(coluna.nome)}})];
        Estrutura::Campo campo{coluna};
        campo.aceitaNulo = !dados["OBRIGATORIO"].sim();
        campo.calculado = dados["CALCULADO"].sim();
        campo.automatico = dados["IDENTIDADE"].sim() ||
                           (estrutura.chave.contains(coluna.nome) && numera(numeradores, coluna.nome, estrutura.chave.size() == 1));
        campo.temPadrao = dados["PADRAO"].sim() || campo.automatico;
        estrutura.campos.push_back(campo);
    }
    return estrutura;
}
