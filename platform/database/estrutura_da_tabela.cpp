#include "estrutura_da_tabela.h"

#include <QRegularExpression>

namespace {

// In the order of the primary key, behind the columns that are not in it.
constexpr char sqlDosCampos[] = R"(
    SELECT C.RDB$FIELD_NAME NOME, COALESCE(C.RDB$NULL_FLAG, D.RDB$NULL_FLAG, 0) OBRIGATORIO,
           C.RDB$DEFAULT_VALUE IS NOT NULL OR D.RDB$DEFAULT_VALUE IS NOT NULL PADRAO,
           C.RDB$IDENTITY_TYPE IS NOT NULL IDENTIDADE, D.RDB$COMPUTED_BLR IS NOT NULL CALCULADO, S.RDB$FIELD_POSITION IS NOT NULL NA_CHAVE
    FROM RDB$RELATION_FIELDS C JOIN RDB$FIELDS D ON D.RDB$FIELD_NAME = C.RDB$FIELD_SOURCE
    LEFT JOIN RDB$RELATION_CONSTRAINTS R ON R.RDB$RELATION_NAME = C.RDB$RELATION_NAME AND R.RDB$CONSTRAINT_TYPE = 'PRIMARY KEY'
    LEFT JOIN RDB$INDEX_SEGMENTS S ON S.RDB$INDEX_NAME = R.RDB$INDEX_NAME AND S.RDB$FIELD_NAME = C.RDB$FIELD_NAME
    WHERE C.RDB$RELATION_NAME = :TABELA ORDER BY S.RDB$FIELD_POSITION)";

// The types are "before" with an insert among the events, in any order; 14 is a generator. As a text each costs no call of its own.
constexpr char sqlDosNumeradores[] = R"(
    SELECT G.RDB$RELATION_NAME, CAST(SUBSTRING(G.RDB$TRIGGER_SOURCE FROM 1 FOR 8191) AS VARCHAR(8191) CHARACTER SET UTF8)
    FROM RDB$TRIGGERS G
    WHERE COALESCE(G.RDB$TRIGGER_INACTIVE, 0) = 0 AND G.RDB$TRIGGER_TYPE IN (1, 11, 13, 17, 25, 53, 59, 77, 89, 107, 113)
      AND EXISTS (SELECT 1 FROM RDB$DEPENDENCIES D WHERE D.RDB$DEPENDENT_NAME = G.RDB$TRIGGER_NAME AND D.RDB$DEPENDED_ON_TYPE = 14))";

// The dependencies do not tell a column that is read from one that is assigned; the source does.
// Of a key of several columns only the one that takes the generator's value counts.
bool numera(const QString& fonte, const QByteArray& coluna, bool chaveSimples) {
    const QString alvo = QString(R"(:?NEW\."?%1"?(?![\w$]))").arg(QRegularExpression::escape(coluna));
    const QString origem = chaveSimples ? "" : R"((GEN_ID|NEXT\s+VALUE)[^;]*)";
    const QString padrao = QString(R"((;|\b(BEGIN|THEN|ELSE|DO|END))\s*%1\s*=[^;]*%2|%2\bINTO\s*%1)").arg(alvo, origem);
    return fonte.contains(QRegularExpression(padrao, QRegularExpression::CaseInsensitiveOption));
}

}  // namespace

const Estrutura::Campo* Estrutura::campo(const Nome& nome) const {
    const auto achado = std::ranges::find_if(campos, [&](const Campo& c) { return c.nome.compare(nome.bytes, Qt::CaseInsensitive) == 0; });
    return achado == campos.end() ? nullptr : &*achado;
}

Numeradores leNumeradores(Transacao& transacao) {
    static const QRegularExpression comentario(R"(--[^\n]*|/\*[\s\S]*?\*/)");
    Numeradores fontes;
    for (const Linha& gatilho : transacao.consulta(sqlDosNumeradores))
        fontes[gatilho.em(0).texto()] += gatilho.em(1).texto().remove(comentario) + ';';
    return fontes;
}

Estrutura leEstrutura(Transacao& transacao, const QString& tabela, const QString& numeradores) {
    const Tabela campos = transacao.consulta(sqlDosCampos, {{"TABELA", tabela}});
    if (campos.vazia())
        throw ErroBanco(ErroBanco::Outro, QString("A tabela %1 não existe no banco de dados. Atualize-o ou chame o suporte.").arg(tabela));

    Estrutura estrutura;
    for (const Linha& campo : campos)
        if (campo["NA_CHAVE"].sim()) estrutura.chave << campo["NOME"].texto().toLatin1();
    for (const Coluna& coluna : transacao.descreve(QString("SELECT * FROM \"%1\"").arg(tabela))) {
        const Linha& dados = campos[campos.procura({{"NOME", QString(coluna.nome)}})];
        Estrutura::Campo campo{coluna};
        campo.aceitaNulo = !dados["OBRIGATORIO"].sim();
        campo.calculado = dados["CALCULADO"].sim();
        campo.automatico =
            dados["IDENTIDADE"].sim() || (dados["NA_CHAVE"].sim() && numera(numeradores, coluna.nome, estrutura.chave.size() == 1));
        campo.temPadrao = dados["PADRAO"].sim() || campo.automatico;
        estrutura.campos.push_back(campo);
    }
    return estrutura;
}
