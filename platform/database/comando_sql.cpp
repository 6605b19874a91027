#include "comando_sql.h"

using Firebird::IStatement;

ComandoSql::ComandoSql(const TextoSql& texto, const Contexto& contexto, const std::vector<int>& larguras) : texto_(texto) {
    Situacao situacao;
    const QByteArray sql = texto.paraOMotor(larguras).toUtf8();
    preparado_.reset(contexto.anexo->prepare(
        &situacao, contexto.transacao, unsigned(sql.size()), sql, SQL_DIALECT_V6, IStatement::PREPARE_PREFETCH_METADATA));
    tipo_ = preparado_->getType(&situacao);
    temCursor_ = preparado_->getFlags(&situacao) & IStatement::FLAG_HAS_CURSOR;
    destinos_ = MensagemSql(preparado_->getInputMetadata(&situacao)).formatos();
    saida_ = MensagemSql(preparado_->getOutputMetadata(&situacao));
    colunas_ = saida_.colunas();
    if (qsizetype(destinos_.size()) != texto.parametros.size())
        throw ErroBanco(ErroBanco::Outro, "O comando tem um parâmetro sem nome. Informe ao suporte.");
    // Either would end the transaction behind the back of its owner.
    if (tipo_ == isc_info_sql_stmt_commit || tipo_ == isc_info_sql_stmt_rollback || tipo_ == isc_info_sql_stmt_start_trans)
        throw ErroBanco(ErroBanco::Outro, "Um comando não pode iniciar nem encerrar a transação. Informe ao suporte.");
}

ComandoSql::Resultado ComandoSql::executa(const Linha& parametros, Leitura leitura, const Contexto& contexto) {
    std::vector<Valor> valores;
    valores.reserve(destinos_.size());
    for (const QByteArray& nome : std::as_const(texto_.parametros)) {
        const int indice = parametros.indice(nome);
        if (indice < 0) throw ErroBanco(ErroBanco::Outro, QString("Falta o valor do parâmetro %1. Informe ao suporte.").arg(nome));
        valores.push_back(ajustaAoDestino(parametros.em(indice), destinos_[valores.size()]));
    }
    const std::vector<int> larguras = largurasExcedidas(valores);
    if (larguras.empty()) return executaCom(valores, leitura, contexto);
    return ComandoSql(texto_, contexto, larguras).executaCom(valores, leitura, contexto);
}

// The engine gives a parameter the length of the column beside it, and refuses a longer text even in a comparison.
// Declared wider, such a text is compared like any other, and still refused where it would be stored.
std::vector<int> ComandoSql::largurasExcedidas(const std::vector<Valor>& valores) const {
    constexpr qsizetype maiorLargura = 32765;
    std::vector<int> larguras;
    for (size_t i = 0; i < valores.size(); ++i) {
        if (valores[i].tipo() != Valor::Texto || !destinos_[i].texto()) continue;
        const qsizetype largura = valores[i].texto().size();
        if (largura <= destinos_[i].caracteres()) continue;
        larguras.resize(valores.size());
        larguras[i] = int(std::min(largura, maiorLargura));
    }
    return larguras;
}

ComandoSql::Resultado ComandoSql::executaCom(const std::vector<Valor>& valores, Leitura leitura, const Contexto& contexto) {
    Situacao situacao;
    entrada_.escreve(valores, destinos_, contexto);
    Resultado resultado{Tabela(colunas_)};
    if (temCursor_) {
        const Referencia<Firebird::IResultSet> cursor(
            preparado_->openCursor(&situacao, contexto.transacao, entrada_.metadados(), entrada_.dados(), saida_.metadados(), 0));
        while (cursor->fetchNext(&situacao, saida_.dados()) == Firebird::IStatus::RESULT_OK) {
            ++resultado.tocadas;
            if (leitura != Contagem) resultado.linhas.acrescentaValores(saida_.le(contexto));
            if (leitura == PrimeiraLinha) break;
        }
        finaliza(cursor.get(), &Firebird::IResultSet::close);
        return resultado;
    }
    preparado_->execute(&situacao, contexto.transacao, entrada_.metadados(), entrada_.dados(), saida_.metadados(), saida_.dados());
    if (!definicao()) resultado.tocadas = int(preparado_->getAffectedRecords(&situacao));
    // RETURNING answers a row of NULLs when it has touched none.
    if (!colunas_.empty() && (resultado.tocadas > 0 || texto_.verbo == u"EXECUTE")) resultado.linhas.acrescentaValores(saida_.le(contexto));
    return resultado;
}
