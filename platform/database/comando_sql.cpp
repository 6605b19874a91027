#include "comando_sql.h"

#include <QRegularExpression>

#include "limite_de_leitura.h"

using Firebird::IStatement;

// How many rows it touched is known beforehand: asking the engine is a call of its own, and most statements of a sale are such.
static bool tocaUmaLinha(const TextoSql& texto) {
    static const QRegularExpression umaInclusao(
        R"(^\s*INSERT\s+INTO\s+("[^"]+"|[\w$]+)\s*(\([^()]*\)\s*)?(DEFAULT\s+)?VALUES\b)", QRegularExpression::CaseInsensitiveOption);
    return texto.verbo == u"EXECUTE" || texto.trechos.first().contains(umaInclusao);
}

// A text that stands in the row before too, as the customer of most sales, is held once. Gives the bytes that the row takes, with what
// the allocator adds.
static qint64 juntaRepetidos(std::vector<Valor>& linha, const Tabela& anteriores) {
    constexpr qint64 bloco = 24;
    qint64 bytes = qint64(sizeof(Linha) + sizeof(Valor) * linha.size()) + bloco;
    for (size_t i = 0; i < linha.size(); ++i) {
        if (linha[i].tipo() != Valor::Texto && linha[i].tipo() != Valor::Bytes) continue;
        const Valor* anterior = anteriores.vazia() ? nullptr : &anteriores[anteriores.tamanho() - 1].em(int(i));
        if (anterior && anterior->tipo() == linha[i].tipo() && anterior->texto() == linha[i].texto())
            linha[i] = *anterior;
        else
            bytes += linha[i].texto().size() * qint64(sizeof(QChar)) + bloco;
    }
    return bytes;
}

ComandoSql::ComandoSql(const TextoSql& texto, const Contexto& contexto, const QStringList& tipos)
    : texto_(texto), tocaUma_(tocaUmaLinha(texto)) {
    Situacao situacao;
    const QByteArray sql = texto.paraOMotor(tipos).toUtf8();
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
    QStringList tipos;
    for (qsizetype i = 0; i < texto_.parametros.size(); ++i) {
        const QByteArray& nome = texto_.parametros.at(i);
        // The block of many rows has hundreds of them, in the order of their values.
        const bool noSeuLugar = i < parametros.nomes().size() && parametros.nomes().at(i) == nome;
        const int indice = noSeuLugar ? int(i) : parametros.indice(nome);
        if (indice < 0) throw ErroBanco(ErroBanco::Outro, QString("Falta o valor do parâmetro %1. Informe ao suporte.").arg(nome));
        const Formato& destino = destinos_[size_t(i)];
        const Valor valor = ajustaAoDestino(parametros.em(indice), destino);
        tipos << tipoMaisLargo(i, valor);
        valores.push_back(destino.escalado() && tipos.last().isEmpty() ? valor.arredonda(-destino.escala) : valor);
    }
    if (std::ranges::all_of(tipos, &QString::isEmpty)) return executaCom(valores, leitura, contexto);
    return ComandoSql(texto_, contexto, tipos).executaCom(valores, leitura, contexto);
}

// The engine gives a parameter the type of the column beside it: it refuses a longer text even in a comparison, and would round
// the factor of "PRECO * :FATOR" to cents. Declared wider, both take part whole; a text is still refused where it would be stored.
QString ComandoSql::tipoMaisLargo(qsizetype parametro, const Valor& valor) const {
    constexpr qsizetype maiorLargura = 32765;
    if (texto_.verbo == u"EXECUTE") return {};  // its parameters have declared types, and those of a block take no cast
    const Formato& destino = destinos_[size_t(parametro)];
    if (valor.tipo() == Valor::Texto && destino.texto() && valor.texto().size() > destino.caracteres())
        return QString("VARCHAR(%1)").arg(std::min(valor.texto().size(), maiorLargura));
    if (valor.tipo() == Valor::Numero && destino.escalado() && valor.arredonda(-destino.escala) != valor && texto_.ehFator(parametro))
        return QString("NUMERIC(18, %1)").arg(valor.casas());
    return {};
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
            if (leitura == Contagem) continue;
            std::vector<Valor> linha = saida_.le(contexto);
            LimiteDeLeitura::conta(juntaRepetidos(linha, resultado.linhas));
            resultado.linhas.acrescentaValores(std::move(linha));
            if (leitura == PrimeiraLinha) break;
        }
        finaliza(cursor.get(), &Firebird::IResultSet::close);
        return resultado;
    }
    preparado_->execute(&situacao, contexto.transacao, entrada_.metadados(), entrada_.dados(), saida_.metadados(), saida_.dados());
    if (!definicao()) resultado.tocadas = tocaUma_ ? 1 : int(preparado_->getAffectedRecords(&situacao));
    // RETURNING answers a row of NULLs when it has touched none.
    if (!colunas_.empty() && resultado.tocadas > 0) resultado.linhas.acrescentaValores(saida_.le(contexto));
    return resultado;
}
