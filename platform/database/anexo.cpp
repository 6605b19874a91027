/*
 * Keeps one Firebird connection together with its open transactions and the prepared statements it
 * reuses. Starting a transaction, running a statement and committing all pass through vigia, which
 * turns engine errors into ErroBanco and refuses work once the connection is lost. A running
 * statement takes its prepared form out of the list and puts it back afterwards. A list of all
 * connections in the process lets a change of definitions or a general shutdown reach each of
 * them.
 */
#include "anexo.h"

#include <QScopeGuard>
#include <span>

#include "demora_do_servidor.h"
#include "erros_do_banco.h"
#include "silencio_do_servidor.h"

using Firebird::FbException;
using Firebird::IAttachment;
using Firebird::IProvider;
using Firebird::ITransaction;

namespace {

// Counted for each connection: the 201st statement pushes out the one used longest ago.
constexpr size_t maximoDeComandos = 200;

struct Anexos {
    std::mutex trava;
    std::set<Anexo*> todos;
    std::atomic<int> versao = 0;
};

// Never destroyed: a static Banco may end after it.
Anexos& anexos() {
    static Anexos* const doPrograma = new Anexos;
    return *doPrograma;
}

class Opcoes {
public:
    explicit Opcoes(const Conexao& conexao) {
        poe(isc_dpb_utf8_filename, {});
        poe(isc_dpb_lc_ctype, "UTF8");
        poeNumero(isc_dpb_sql_dialect, SQL_DIALECT_V6);
        if (const QString usuario = usuarioDe(conexao); !usuario.isEmpty()) poe(isc_dpb_user_name, usuario.toUtf8());
        if (!conexao.senha.isEmpty()) poe(isc_dpb_password, conexao.senha.toUtf8());
    }
    // Two bytes, the low one first: 8192 is 0x2000 and goes in as 0, 32.
    void poeNumero(unsigned char opcao, int numero) { poe(opcao, QByteArray().append(char(numero)).append(char(numero >> 8))); }
    // Each option is its code, one byte of length and the value, so a value is cut at 255 bytes,
    // counted in UTF-8 and not in characters.
    void poe(unsigned char opcao, const QByteArray& texto) {
        const QByteArray cabe = texto.left(255);
        bytes_.insert(bytes_.end(), {opcao, static_cast<unsigned char>(cabe.size())});
        bytes_.insert(bytes_.end(), cabe.begin(), cabe.end());
    }
    unsigned tamanho() const { return unsigned(bytes_.size()); }
    const unsigned char* bytes() const { return bytes_.data(); }

private:
    std::vector<unsigned char> bytes_{isc_dpb_version1};
};

}  // namespace

// Else the embedded engine takes the machine's user, who has no rights in a database made by another.
QString usuarioDe(const Conexao& conexao) {
    return conexao.usuario.isEmpty() && enderecoEmbutido(conexao.endereco) ? "SYSDBA" : conexao.usuario;
}

// The file is reserved before attaching, and a failed attach gives the reservation back as the
// members are destroyed. The object enters the common list last, so encerraTodos and
// definicoesMudaram never meet one that is half built.
Anexo::Anexo(const Conexao& conexao) : endereco_(conexao.endereco), embutido_(enderecoEmbutido(endereco_)) {
    Situacao situacao;
    reserva_.emplace(endereco_);
    try {
        const Opcoes opcoes(conexao);
        const auto aoSair = qScopeGuard(devolveOsSinais);
        const Referencia<IProvider> provedor(clienteFirebird()->getDispatcher());
        chama([&] { anexo_.reset(provedor->attachDatabase(&situacao, endereco_.toUtf8(), opcoes.tamanho(), opcoes.bytes())); });
    } catch (const FbException& falha) {
        throw erroDeConexao(falha, endereco_);
    }
    if (!embutido_) limitaSilencioDoServidor();
    const std::lock_guard trava(anexos().trava);
    anexos().todos.insert(this);
}

Anexo::~Anexo() {
    {
        // Leaving the list first keeps encerraTodos and definicoesMudaram, which walk it under
        // this lock, from reaching an object that is going away. The lock is free again before the
        // slower rollback and detach.
        const std::lock_guard trava(anexos().trava);
        anexos().todos.erase(this);
    }
    encerra();
}

// While it is filled the engine does not wait for the disk at every page, which would be most of the time of an installation.
void Anexo::criaBanco(const Conexao& conexao, const std::function<void()>& preenche) {
    Situacao situacao;
    Opcoes deCriacao(conexao), deUso(conexao);
    deCriacao.poeNumero(isc_dpb_page_size, 8192);
    deCriacao.poe(isc_dpb_set_db_charset, "WIN1252");
    deCriacao.poeNumero(isc_dpb_force_write, 0);
    deUso.poeNumero(isc_dpb_force_write, 1);
    Referencia<IAttachment> novo;
    Referencia<ITransaction> transacao;
    // Runs for any exception, also one that `preenche` throws and the catch below does not handle.
    // Declared after both references, it still finds them valid.
    auto seFalhar = qScopeGuard([&] {
        if (transacao) finalizaSePuder(transacao.get(), &ITransaction::rollback);
        if (novo) finalizaSePuder(novo.get(), &IAttachment::dropDatabase);
    });
    try {
        const auto aoSair = qScopeGuard(devolveOsSinais);
        const Referencia<IProvider> provedor(clienteFirebird()->getDispatcher());
        novo.reset(provedor->createDatabase(&situacao, conexao.endereco.toUtf8(), deCriacao.tamanho(), deCriacao.bytes()));
        transacao.reset(novo->startTransaction(&situacao, 0, nullptr));
        // Columns take their collation when they are created, so this is committed before
        // `preenche` makes its tables over a connection of its own.
        novo->execute(&situacao, transacao.get(), 0, "ALTER CHARACTER SET WIN1252 SET DEFAULT COLLATION WIN_PTBR", SQL_DIALECT_V6, nullptr,
            nullptr, nullptr, nullptr);
        finaliza(transacao.get(), &ITransaction::commit);
        transacao.reset();
        preenche();
        // Attached only to turn forced writes on again in the finished database, and closed at
        // once.
        const Referencia<IAttachment> emUso(provedor->attachDatabase(&situacao, conexao.endereco.toUtf8(), deUso.tamanho(), deUso.bytes()));
        finaliza(emUso.get(), &IAttachment::detach);
        finaliza(novo.get(), &IAttachment::detach);
    } catch (const FbException& falha) {
        throw erroDeConexao(falha, conexao.endereco);
    }
    seFalhar.dismiss();
}

void Anexo::apagaBanco() {
    vigia("DROP DATABASE", [&] { finaliza(anexo_.get(), &IAttachment::dropDatabase); });
    vivo_ = false;
    // An empty reservation also tells encerra that there is nothing left to detach.
    reserva_.reset();
}

// May run more than once, as the destructor calls it again: the emptied set and the empty
// reservation leave the second run nothing to end. `vivo_` falls first, so that vigia refuses new
// work and guarda takes back no statement after the list is cleared.
void Anexo::encerra() noexcept {
    vivo_ = false;
    esqueceComandos();
    const std::lock_guard trava(travaDasTransacoes_);
    for (ITransaction* transacao : std::exchange(abertas_, {})) finalizaSePuder(transacao, &ITransaction::rollback);
    if (reserva_) finalizaSePuder(anexo_.get(), &IAttachment::detach);
    reserva_.reset();
}

void Anexo::encerraTodos() {
    const std::lock_guard trava(anexos().trava);
    for (Anexo* anexo : anexos().todos) {
        // Cancelled first, so that a long statement does not hold up the rollback and the detach.
        anexo->cancela();
        anexo->encerra();
    }
}

// A request that finds nothing to stop would wait for the next call, be it a commit: it is sent only while a statement runs,
// and withdrawn after it.
void Anexo::cancela() {
    const std::lock_guard trava(travaDoCancelamento_);
    if (emExecucao_ == 0) return;
    cancelado_ = true;
    sinaliza(fb_cancel_raise);
}

void Anexo::comecaExecucao() {
    const std::lock_guard trava(travaDoCancelamento_);
    ++emExecucao_;
}

// Only the last statement to end withdraws the request: with two running, the first leaves the
// count at 1 and the mark in place, the second brings it to 0 and clears both. Disabling drops a
// pending request, enabling lets later ones through.
void Anexo::terminaExecucao() noexcept {
    const std::lock_guard trava(travaDoCancelamento_);
    if (--emExecucao_ > 0 || !std::exchange(cancelado_, false)) return;
    sinaliza(fb_cancel_disable);
    sinaliza(fb_cancel_enable);
}

void Anexo::sinaliza(int pedido) noexcept {
    try {
        Situacao situacao;
        anexo_->cancelOperation(&situacao, pedido);
    } catch (const FbException&) {
        // The statement has just ended, or its connection has.
    }
}

void Anexo::chama(const std::function<void()>& chamadas) const { embutido_ ? chamadas() : chamaServidor(chamadas); }

void Anexo::vigia(const QString& comando, const std::function<void()>& chamadas) {
    if (!vivo_) throw erroDeConexaoPerdida(comando);
    try {
        chama(chamadas);
    } catch (const FbException& falha) {
        const ErroBanco erro = erroDeComando(falha, endereco_, comando);
        if (erro.tipo == ErroBanco::SemConexao) vivo_ = false;
        // Another thread may have found the connection lost meanwhile; then this failure too is
        // reported as a lost connection.
        throw vivo_ ? erro : erroDeConexaoPerdida(comando, erro.motor);
    } catch (ErroBanco& erro) {
        // Thrown by ComandoSql itself, as for a missing parameter, where the statement is not yet
        // filled in.
        erro.comando = comando;
        throw;
    }
}

Referencia<ITransaction> Anexo::inicia(Transacao::Bloqueios bloqueios) {
    static constexpr unsigned char semEspera[] = {
        isc_tpb_version3, isc_tpb_write, isc_tpb_read_committed, isc_tpb_rec_version, isc_tpb_nowait};
    // The 1 is the length in bytes of the timeout that follows it.
    static constexpr unsigned char comEspera[] = {isc_tpb_version3, isc_tpb_write, isc_tpb_read_committed, isc_tpb_rec_version,
        isc_tpb_wait, isc_tpb_lock_timeout, 1, segundosDeEspera};
    static constexpr unsigned char soLeitura[] = {
        isc_tpb_version3, isc_tpb_read, isc_tpb_read_committed, isc_tpb_rec_version, isc_tpb_nowait};
    static constexpr unsigned char instantaneo[] = {isc_tpb_version3, isc_tpb_read, isc_tpb_concurrency, isc_tpb_nowait};
    // Indexed by Transacao::Bloqueios, so the order must stay that of the enum.
    static constexpr std::span<const unsigned char> modos[] = {semEspera, comEspera, soLeitura, instantaneo};
    const auto modo = modos[bloqueios];
    Referencia<ITransaction> transacao;
    vigia("SET TRANSACTION", [&] {
        Situacao situacao;
        transacao.reset(anexo_->startTransaction(&situacao, unsigned(modo.size()), modo.data()));
    });
    const std::lock_guard trava(travaDasTransacoes_);
    abertas_.insert(transacao.get());
    return transacao;
}

// Taken from the open ones only after success: when the commit fails, desfaz can still roll it
// back.
void Anexo::confirma(ITransaction* transacao) {
    vigia("COMMIT", [&] { finaliza(transacao, &ITransaction::commit); });
    const std::lock_guard trava(travaDasTransacoes_);
    abertas_.erase(transacao);
}

// Whoever erases the pointer ends the transaction. After confirma or encerra it is no longer
// there, so a late call does nothing and may stand in a scope guard.
void Anexo::desfaz(ITransaction* transacao) noexcept {
    {
        const std::lock_guard trava(travaDasTransacoes_);
        if (abertas_.erase(transacao) == 0) return;
    }
    // A transaction that cannot be undone would keep its rows held: it goes with its connection.
    if (!finalizaSePuder(transacao, &ITransaction::rollback)) vivo_ = false;
}

void Anexo::usa(ITransaction* transacao, const QString& sql, const std::function<void(ComandoSql&, const Contexto&)>& uso) {
    vigia(sql, [&] {
        // Counted before preparing, so that a cancel reaches the preparation too. When anything
        // below throws, the statement is freed instead of going back to the list.
        comecaExecucao();
        const auto fim = qScopeGuard([this] { terminaExecucao(); });
        const Contexto contexto{anexo_.get(), transacao};
        Guardado guardado = retira(sql);
        if (!guardado.comando) guardado.comando = std::make_unique<ComandoSql>(TextoSql(sql), contexto);
        uso(*guardado.comando, contexto);
        if (!guardado.comando->definicao()) guarda(std::move(guardado));
    });
}

// Takes the statement out instead of sharing it: a second thread with the same SQL finds none and
// prepares its own.
Anexo::Guardado Anexo::retira(const QString& sql) {
    const std::lock_guard trava(travaDosComandos_);
    const auto achado = std::ranges::find(guardados_, sql, &Guardado::sql);
    // The version is read before the statement is prepared, so a change of definitions during the
    // preparation makes guarda discard it.
    if (achado == guardados_.end()) return {sql, nullptr, versaoDasDefinicoes()};
    Guardado guardado = std::move(*achado);
    guardados_.erase(achado);
    return guardado;
}

// Here and below a statement is freed after the lock: freeing waits for whatever runs on the connection.
void Anexo::guarda(Guardado guardado) {
    std::list<Guardado> sobra;
    const std::lock_guard trava(travaDosComandos_);
    if (!vivo_ || guardado.versao != versaoDasDefinicoes()) return;
    guardados_.push_front(std::move(guardado));
    // Moves the oldest into `sobra`, which was declared before the lock and so is destroyed after
    // it. One is enough, since each call adds only one.
    if (guardados_.size() > maximoDeComandos) sobra.splice(sobra.end(), guardados_, std::prev(guardados_.end()));
}

void Anexo::esqueceComandos() {
    std::list<Guardado> esquecidos;
    const std::lock_guard trava(travaDosComandos_);
    esquecidos.swap(guardados_);
}

// The count rises before the lists are cleared. A statement in use is in no list, but one taken at
// version 4 comes back to find 5 and is dropped; cleared first, a list could take it back in
// between.
void Anexo::definicoesMudaram() {
    const std::lock_guard trava(anexos().trava);
    ++anexos().versao;
    for (Anexo* anexo : anexos().todos) anexo->esqueceComandos();
}

int Anexo::versaoDasDefinicoes() { return anexos().versao; }
