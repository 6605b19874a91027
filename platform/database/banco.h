#pragma once

#include <functional>
#include <memory>

#include "platform/base/erro.h"
#include "platform/base/tabela.h"

// texto() says in Portuguese what happened and what to do; for a Recusa it is the database's own exception text.
struct ErroBanco : Erro {
    enum Tipo { Duplicado, EmUso, SemReferencia, Bloqueado, SemConexao, Recusa, Outro, Cancelado };
    ErroBanco(Tipo tipo, const QString& texto, QString motor = {}, QString comando = {})
        : Erro(texto), tipo(tipo), motor(std::move(motor)), comando(std::move(comando)) {}

    Tipo tipo;
    QString motor;    // the engine's own words
    QString comando;  // the statement, without its values
};

// What the database says about a table; read once for each connection.
struct Estrutura {
    struct Campo : Coluna {
        bool temPadrao = false;   // an insert may leave it out
        bool automatico = false;  // numbered by the database: an identity, or a key that a before-insert trigger fills
        bool calculado = false;
    };
    std::vector<Campo> campos;
    QByteArrayList chave;  // the primary key, in its order

    const Campo* campo(const Nome& nome) const;  // null when absent
};

class Transacao;

struct Conexao {
    QString endereco = {};  // "servidor:caminho", or a path alone for the embedded engine
    QString usuario = {};
    QString senha = {};
    QString aoConectar = {};  // a statement run after every connection
};

// One attachment. It carries many transactions, also of several threads. After a lost connection the next transaction connects again.
// It runs one statement at a time: work that must not hold up the window takes a Banco of its own, from conexao().
class Banco {
public:
    explicit Banco(Conexao conexao);
    // A new database (WIN1252, WIN_PTBR) with what `preenche` commits to it. When that fails, no database is left.
    static void cria(const Conexao& conexao, const std::function<void(Banco&)>& preenche = {});
    ~Banco();

    const Conexao& conexao() const;
    bool conectado() const;
    void conecta();
    void desconecta();
    void cancela();  // from another thread: the running statement fails
    // Every attachment of this program, as a restore needs. What runs is broken off and what is open is undone.
    static void desconectaTodos();

    const Estrutura& estrutura(const QString& tabela);  // an unknown table fails

    // Runs `perguntas`, which belong to no other transaction, in a SoLeitura, and gives what it gives. The thread that made this object
    // keeps one open for all of them, since beginning and ending it would be two calls more; another thread has one each time. While it
    // lasts, no table that it has read can be dropped, and the MON$ tables stand still.
    template <class Perguntas>
    auto le(const Perguntas& perguntas);

private:
    friend class Transacao;
    struct Ligacao;
    Transacao* leituraAberta();            // null for another thread
    std::shared_ptr<class Anexo> anexo();  // connects when needed
    std::shared_ptr<Ligacao> ligacao_;
};

// Read committed, record version. Begins with its first statement, and again after confirma or desfaz; the destructor rolls back.
// Parameters are named ":NOME"; values that the statement does not name are passed over, a name without value fails.
// A transaction that had written when the connection was lost fails until desfaz or confirma: half of it is never stored.
class Transacao {
public:
    // Espera: up to ten seconds for a row that another holds, then on its new values.
    // SoLeitura holds nothing back, so it may stay open all day: beginning any other is a write to the disk. When its connection was lost
    // meanwhile, the next question is asked once more on a new one.
    // Instantaneo only reads too, but sees the database as it was at its first statement, so that several queries agree. Keep it short.
    enum Bloqueios { SemEspera, Espera, SoLeitura, Instantaneo };
    explicit Transacao(Banco& banco, Bloqueios bloqueios = SemEspera);
    ~Transacao();

    Tabela consulta(const QString& sql, const Linha& parametros = {});
    Linha linha(const QString& sql, const Linha& parametros = {});  // the first, also of RETURNING or EXECUTE PROCEDURE; empty when none
    Valor valor(const QString& sql, const Linha& parametros = {});  // its first column; NULL when none
    int executa(const QString& sql, const Linha& parametros = {});  // rows touched
    std::vector<Coluna> descreve(const QString& sql);               // prepares only: the columns of its result

    // Column names come from the code. Amounts are rounded to their column, halves to even.
    // An unknown column fails, and so does an empty `onde`; a NULL in `onde` finds NULL.
    Linha insere(const QString& tabela, const Linha& valores);  // gives the new row's primary key
    int altera(const QString& tabela, const Linha& valores, const Linha& onde);
    int exclui(const QString& tabela, const Linha& onde);
    Linha procedimento(const QString& nome, const std::vector<Valor>& argumentos);  // by position; its one row, if it has one

    void script(const QString& texto);  // statements with their terminator, SET TERM and COMMIT
    QDateTime agora();                  // the server's

    void confirma();
    void desfaz();
    Banco& banco() const { return banco_; }

private:
    struct Andamento;
    Banco& banco_;
    std::unique_ptr<Andamento> andamento_;
};

template <class Perguntas>
auto Banco::le(const Perguntas& perguntas) {
    if (Transacao* aberta = leituraAberta()) return perguntas(*aberta);
    Transacao propria(*this, Transacao::SoLeitura);
    return perguntas(propria);
}
