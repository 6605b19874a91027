/*
 * Runs statements in a transaction that begins with the first of them and ends at confirma, desfaz
 * or the destructor; a later statement begins another. Reading and changing both go through
 * Andamento, which holds the connection and the transaction, notes what was written or defined,
 * and repeats some statements after a lost connection or a held row. insere, altera and exclui
 * first build their text and parameters in Montagem, from the structure of the table, and then
 * take the same path.
 */
#include <QDeadlineTimer>
#include <QRegularExpression>
#include <QScopeGuard>
#include <QScopedValueRollback>

#include "anexo.h"
#include "banco.h"

struct Transacao::Andamento {
    Banco& banco;
    Bloqueios bloqueios;
    std::shared_ptr<Anexo> anexo = {};
    Referencia<Firebird::ITransaction> transacao = {};
    // Taken from bloqueios when the transaction begins, because script() may change bloqueios
    // while one is open.
    bool espera = false;
    // Once set, a lost connection is no longer hidden by a new transaction.
    bool escreveu = false;
    bool definiu = false;

    void inicia() {
        espera = bloqueios == Espera;
        anexo = banco.anexo();
        try {
            transacao = anexo->inicia(bloqueios);
        } catch (const ErroBanco& erro) {
            // A connection that was lost while idle shows only now, and nothing is lost with it.
            if (erro.tipo != ErroBanco::SemConexao) throw;
            // Only one more try: a second failure goes to the caller.
            anexo = banco.anexo();
            transacao = anexo->inicia(bloqueios);
        }
    }

    void termina() noexcept {
        if (transacao) anexo->desfaz(transacao.get());
        // This has to be read before the flags are cleared below. Together with anota and
        // confirma, it gives the notice before a definition runs, before its commit and after its
        // end.
        if (definiu) Anexo::definicoesMudaram();
        // The transaction is let go before the connection it runs on.
        transacao.reset();
        anexo.reset();
        escreveu = definiu = false;
    }

    void usa(const QString& sql, const std::function<void(ComandoSql&, const Contexto&)>& uso) {
        // Tells a connection lost under an older transaction from one lost right after inicia.
        const bool jaAberta = transacao != nullptr;
        if (!jaAberta) inicia();
        try {
            return anexo->usa(transacao.get(), sql, uso);
        } catch (const ErroBanco& erro) {
            // After a write the transaction is kept, broken as it is. Were it dropped here, the
            // next statement would begin a new one, and confirma would commit that without the
            // earlier work.
            if (erro.tipo != ErroBanco::SemConexao || escreveu) throw;
            termina();
            // Only a read-only transaction that was already open is replaced unseen. Others have
            // ended by now, but the caller hears of it.
            if (!jaAberta || bloqueios != SoLeitura) throw;
        }
        // This goes no deeper than one level, since the second pass finds no open transaction and
        // throws on another loss. As uso may run twice, it must replace its results and not add to
        // them.
        usa(sql, uso);
    }

    // The engine waits for a held row, and then refuses all the same if its holder has committed. The refused statement is
    // undone whole, so it runs again on the new values: two registers that sell the same product both succeed.
    ComandoSql::Resultado executa(const QString& sql, const Linha& parametros, ComandoSql::Leitura leitura) {
        const QDeadlineTimer prazo(std::chrono::seconds{Anexo::segundosDeEspera});
        for (;;) {
            // Stays false when the failure comes before the command is ready, and then nothing is
            // repeated.
            bool repetivel = false;
            try {
                ComandoSql::Resultado resultado;
                usa(sql, [&](ComandoSql& comando, const Contexto& contexto) {
                    // Noted before it runs, so that a statement whose connection drops halfway
                    // already counts as a write.
                    anota(comando);
                    repetivel = comando.repetivel();
                    resultado = comando.executa(parametros, leitura, contexto);
                });
                return resultado;
            } catch (const ErroBanco& erro) {
                // The time is looked at only after a refusal, so there is at least one attempt,
                // and the last may end past the limit.
                if (erro.tipo != ErroBanco::Bloqueado || !espera || !repetivel || prazo.hasExpired()) throw;
            }
        }
    }

    void anota(const ComandoSql& comando) {
        escreveu |= !comando.consulta() && bloqueios < SoLeitura;
        definiu |= comando.definicao();
        if (comando.definicao()) Anexo::definicoesMudaram();
    }
};

namespace {

// Quoted names are case-sensitive to the engine, so capitals let "preco" find a column created as
// PRECO without quotes. A quote inside the name is doubled to stay part of it.
QString entreAspas(const QString& nome) { return '"' + nome.toUpper().replace('"', "\"\"") + '"'; }

// Turns the columns of one table into pieces of a statement and their values into its parameters.
class Montagem {
public:
    Montagem(Banco& banco, const QString& tabela) : estrutura(banco.estrutura(tabela)), tabela(entreAspas(tabela)) {}

    // Gives the column as the structure knows it, so an unknown name stops here and never enters a
    // statement.
    const Estrutura::Campo& campo(const QByteArray& nome) const {
        if (const Estrutura::Campo* achado = estrutura.campo(nome)) return *achado;
        throw ErroBanco(
            ErroBanco::Outro, QString("A tabela %1 não tem o campo %2. Atualize o banco de dados ou chame o suporte.").arg(tabela, nome));
    }

    QString parametro(const Valor& valor) {
        // The count so far makes the name unique: P0, P1 and so on, across values and conditions
        // alike.
        const QString nome = 'P' + QString::number(parametros.tamanho());
        parametros.poe(nome, valor);
        return ':' + nome;
    }

    // The engine would refuse a long text too, but without naming its column.
    QString parametroPara(const Estrutura::Campo& campo, const Valor& valor) {
        // Only what passes the limit matters, and blanks there are let through: with a size of 3,
        // "ABC  " is accepted and "ABCD" refused. A size of zero means no check.
        if (campo.tamanho > 0 && valor.tipo() == Valor::Texto && !QStringView(valor.texto()).mid(campo.tamanho).trimmed().isEmpty())
            throw ErroBanco(
                ErroBanco::Outro, QString("O texto do campo %1 é longo demais: cabem %2 caracteres. Abrevie-o e grave novamente.")
                                      .arg(campo.nome)
                                      .arg(campo.tamanho));
        return parametro(valor);
    }

    QString condicao(const Linha& onde) {
        // Without this an empty condition would change or delete the whole table.
        if (onde.vazia())
            throw ErroBanco(ErroBanco::Outro, QString("Falta dizer quais registros de %1 mudam. Informe ao suporte.").arg(tabela));
        QStringList termos;
        // In SQL "= NULL" matches no row, hence IS NULL, which takes no parameter.
        for (int i = 0; i < onde.tamanho(); ++i)
            termos << entreAspas(campo(onde.nomes()[i]).nome) + (onde.em(i).nulo() ? " IS NULL" : " = " + parametro(onde.em(i)));
        return " WHERE " + termos.join(" AND ");
    }

    const Estrutura& estrutura;
    const QString tabela;
    Linha parametros;
};

}  // namespace

// Nothing is opened yet: the connection is taken at the first statement.
Transacao::Transacao(Banco& banco, Bloqueios bloqueios) : banco_(banco), andamento_(new Andamento{banco, bloqueios}) {}

// Work that was not confirmed is undone.
Transacao::~Transacao() { desfaz(); }

Tabela Transacao::consulta(const QString& sql, const Linha& parametros) {
    return andamento_->executa(sql, parametros, ComandoSql::TodasAsLinhas).linhas;
}

Linha Transacao::linha(const QString& sql, const Linha& parametros) {
    const Tabela linhas = andamento_->executa(sql, parametros, ComandoSql::PrimeiraLinha).linhas;
    return linhas.vazia() ? Linha() : linhas[0];
}

Valor Transacao::valor(const QString& sql, const Linha& parametros) {
    const Linha primeira = linha(sql, parametros);
    return primeira.vazia() ? Valor() : primeira.em(0);
}

int Transacao::executa(const QString& sql, const Linha& parametros) {
    return andamento_->executa(sql, parametros, ComandoSql::Contagem).tocadas;
}

std::vector<Coluna> Transacao::descreve(const QString& sql) {
    std::vector<Coluna> colunas;
    // Goes straight to usa: the command is not executed, needs no parameters and does not count as
    // a write, though it begins a transaction if none is open.
    andamento_->usa(sql, [&](ComandoSql& comando, const Contexto&) { colunas = comando.colunas(); });
    return colunas;
}

Linha Transacao::insere(const QString& tabela, const Linha& valores) {
    Montagem montagem(banco_, tabela);
    QStringList colunas, marcas, chave;
    for (int i = 0; i < valores.tamanho(); ++i) {
        const Estrutura::Campo& campo = montagem.campo(valores.nomes()[i]);
        // An empty value is left out so that the engine fills the column, and RETURNING below
        // brings back the key it was given.
        if (campo.automatico && valores.em(i).vazio()) continue;
        colunas << entreAspas(campo.nome);
        marcas << montagem.parametroPara(campo, valores.em(i));
    }
    for (const QByteArray& nome : montagem.estrutura.chave) chave << entreAspas(nome);
    QString sql = "INSERT INTO " + montagem.tabela;
    sql += colunas.isEmpty() ? " DEFAULT VALUES" : QString(" (%1) VALUES (%2)").arg(colunas.join(", "), marcas.join(", "));
    if (!chave.isEmpty()) sql += " RETURNING " + chave.join(", ");
    return linha(sql, montagem.parametros);
}

int Transacao::altera(const QString& tabela, const Linha& valores, const Linha& onde) {
    Montagem montagem(banco_, tabela);
    QStringList atribuicoes;
    for (int i = 0; i < valores.tamanho(); ++i) {
        const Estrutura::Campo& campo = montagem.campo(valores.nomes()[i]);
        atribuicoes << entreAspas(campo.nome) + " = " + montagem.parametroPara(campo, valores.em(i));
    }
    // Built after the assignments, so its parameters follow theirs: two values and one key give P0
    // and P1 in SET and P2 in WHERE. An empty condition is refused even when there is nothing to
    // change.
    const QString condicao = montagem.condicao(onde);
    // With nothing to change the answer still tells whether the rows are there.
    if (atribuicoes.isEmpty()) return valor("SELECT COUNT(*) FROM " + montagem.tabela + condicao, montagem.parametros).inteiro();
    return executa("UPDATE " + montagem.tabela + " SET " + atribuicoes.join(", ") + condicao, montagem.parametros);
}

int Transacao::exclui(const QString& tabela, const Linha& onde) {
    Montagem montagem(banco_, tabela);
    // Must be built before the call below, as it also fills montagem.parametros.
    const QString condicao = montagem.condicao(onde);
    return executa("DELETE FROM " + montagem.tabela + condicao, montagem.parametros);
}

Linha Transacao::procedimento(const QString& nome, const std::vector<Valor>& argumentos) {
    Linha parametros;
    QStringList marcas;
    for (const Valor& argumento : argumentos) {
        const QString parametro = 'P' + QString::number(marcas.size());
        parametros.poe(parametro, argumento);
        marcas << ':' + parametro;
    }
    // Without arguments the parentheses are left out too.
    return linha("EXECUTE PROCEDURE " + entreAspas(nome) + (marcas.isEmpty() ? "" : '(' + marcas.join(", ") + ')'), parametros);
}

void Transacao::script(const QString& texto) {
    // Only the whole command matches, so "ROLLBACK TO" with a savepoint goes to the engine like
    // the others.
    static const QRegularExpression fim(R"(^(?:(COMMIT)|ROLLBACK)(\s+WORK)?$)", QRegularExpression::CaseInsensitiveOption);
    // Even idle connections take a moment to let go of a table, and without waiting a new definition would be refused.
    const QScopedValueRollback espera(andamento_->bloqueios, Espera);
    // What follows the last COMMIT stays open for the caller to confirm or undo. An error stops
    // the script, but what it had already committed remains.
    for (const QString& comando : comandosDoScript(texto)) {
        const auto encerra = fim.match(comando);
        if (!encerra.hasMatch())
            executa(comando);
        else if (encerra.hasCaptured(1))
            confirma();
        else
            desfaz();
    }
}

// The time comes from the engine's clock, not this computer's. RDB$DATABASE has exactly one row.
QDateTime Transacao::agora() { return valor("SELECT CURRENT_TIMESTAMP FROM RDB$DATABASE").dataHora(); }

// A commit that fails ends the transaction too: what comes next must not carry the refused work along.
void Transacao::confirma() {
    Andamento& a = *andamento_;
    if (!a.transacao) return;
    // The guard runs on return and on exception alike, so the object can begin a new transaction
    // either way.
    const auto fim = qScopeGuard([&] { a.termina(); });
    if (a.definiu) Anexo::definicoesMudaram();
    a.anexo->confirma(a.transacao.get());
}

// Does no harm when nothing is open, as termina checks for that.
void Transacao::desfaz() { andamento_->termina(); }
