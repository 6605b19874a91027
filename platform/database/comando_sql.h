#pragma once

#include "mensagem_sql.h"
#include "texto_sql.h"

// A prepared statement. One thread uses it at a time.
class ComandoSql {
public:
    enum Leitura { TodasAsLinhas, PrimeiraLinha, Contagem };
    struct Resultado {
        Tabela linhas;
        int tocadas = 0;
    };

    ComandoSql(const TextoSql& texto, const Contexto& contexto, const QStringList& tipos = {});

    const std::vector<Coluna>& colunas() const { return colunas_; }
    bool consulta() const { return tipo_ == isc_info_sql_stmt_select; }
    bool definicao() const { return tipo_ == isc_info_sql_stmt_ddl; }
    // A failure leaves nothing of it; a procedure that is read row by row keeps what it did before its last row.
    bool repetivel() const { return !temCursor_ && !definicao(); }

    Resultado executa(const Linha& parametros, Leitura leitura, const Contexto& contexto);

private:
    QString tipoMaisLargo(qsizetype parametro, const Valor& valor) const;
    Resultado executaCom(const std::vector<Valor>& valores, Leitura leitura, const Contexto& contexto);

    TextoSql texto_;
    bool tocaUma_;
    Referencia<Firebird::IStatement> preparado_;
    unsigned tipo_ = 0;
    bool temCursor_ = false;
    std::vector<Formato> destinos_;
    std::vector<Coluna> colunas_;
    MensagemSql entrada_;
    MensagemSql saida_;
};
