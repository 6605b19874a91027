#include "leitura_da_lista.h"

#include <QRegularExpression>

#include "core/session/sessao.h"
#include "platform/base/tarefas.h"
#include "platform/database/limite_de_leitura.h"

namespace {

// The rows and the pages that the preview keeps of them, in bytes: with both the program stays below 400 MB. A detail has a heading, too.
constexpr qint64 maiorRelatorio = 320'000'000, impressaoDaLinha = 300, impressaoDoDetalhe = 750;

bool temOrdemPropria(QString sql) {
    static const QRegularExpression entreParenteses(R"(\([^()]*\))"), ordem(R"(\bORDER\s+BY\b)", QRegularExpression::CaseInsensitiveOption);
    while (sql.contains(entreParenteses)) sql.remove(entreParenteses);
    return sql.contains(ordem);
}

class Marcas {
public:
    Marcas(const ListaImpressa& lista, const FiltrosDaLista& filtros) : onde_(filtros.onde) {
        for (const ListaImpressa::Grupo& grupo : lista.grupos)
            if (!grupo.chave.isEmpty()) ordem_ << (grupo.ordem.isEmpty() ? grupo.chave : grupo.ordem);
        ordem_ << filtros.ordem;
        ordem_.removeAll("");
    }

    QString em(QString sql) const {
        return sql.replace("{ONDE}", onde_.isEmpty() ? QString("TRUE") : QString("((" + onde_.join(") AND (") + "))"))
            .replace("{ORDEM}", ordem_.isEmpty() ? "1" : ordem_.join(", "));
    }

    QString naPrincipal(QString sql) const {
        if (!onde_.isEmpty() && !sql.contains("{ONDE}")) sql += " WHERE {ONDE}";
        if (!ordem_.isEmpty() && !temOrdemPropria(sql)) sql += " ORDER BY {ORDEM}";
        return em(sql);
    }

private:
    QStringList onde_, ordem_;
};

}  // namespace

DadosDaLista leLista(const ListaImpressa& lista, const FiltrosDaLista& filtros) {
    if (!sessao().banco) throw ErroBanco(ErroBanco::SemConexao, "O programa não está conectado ao banco de dados.");
    const Marcas marcas(lista, filtros);
    const Linha valores = Linha{{"CODEMP", sessao().iEmp}}.junta(filtros.valores).junta(lista.parametros);
    return aguarda([&, banco = sessao().banco] {
        LimiteDeLeitura limite(maiorRelatorio, "O relatório ficaria grande demais. Escolha um período menor.");
        limite.porLinha = impressaoDaLinha;
        Transacao t(*banco, Transacao::Instantaneo);
        const auto le = [&](const QString& sql) { return sql.isEmpty() ? Tabela() : t.consulta(marcas.em(sql), valores); };
        DadosDaLista dados{lista.sql.isEmpty() ? Tabela() : t.consulta(marcas.naPrincipal(lista.sql), valores)};
        for (const auto& resumo : lista.resumos) dados.resumos.push_back(le(resumo.sql));
        limite.porLinha = impressaoDoDetalhe;
        for (const auto& detalhe : lista.detalhes) dados.detalhes.push_back(le(detalhe.sql));

        Tabela variaveis = le(lista.sqlDasVariaveis);
        if (variaveis.vazia()) variaveis.acrescentaValores({});
        dados.variaveis = variaveis[0];
        t.confirma();
        return dados;
    });
}
