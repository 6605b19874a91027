#pragma once

#include <atomic>
#include <list>
#include <mutex>
#include <set>

#include "comando_sql.h"
#include "motor_embutido.h"

QString usuarioDe(const Conexao& conexao);

// One connection from its start to its end or loss, with the statements prepared on it. Safe for several threads.
class Anexo {
public:
    static constexpr unsigned char segundosDeEspera = 10;

    explicit Anexo(const Conexao& conexao);
    ~Anexo();
    static void criaBanco(const Conexao& conexao, const std::function<void()>& preenche);  // dropped again when that fails
    void apagaBanco();

    bool vivo() const { return vivo_; }
    void encerra() noexcept;  // rolls back what is open
    static void encerraTodos();
    void cancela();

    Referencia<Firebird::ITransaction> inicia(Transacao::Bloqueios bloqueios);
    void confirma(Firebird::ITransaction* transacao);
    void desfaz(Firebird::ITransaction* transacao) noexcept;

    // Lends the prepared statement to `uso`.
    void usa(Firebird::ITransaction* transacao, const QString& sql, const std::function<void(ComandoSql&, const Contexto&)>& uso);

    // A prepared statement keeps its tables from being dropped and knows only their former columns, so a change of
    // definitions makes every connection of this program forget them. The count tells others that theirs are stale too.
    static void definicoesMudaram();
    static int versaoDasDefinicoes();

private:
    struct Guardado {
        QString sql;
        std::unique_ptr<ComandoSql> comando;
        int versao = 0;
    };
    Guardado retira(const QString& sql);
    void guarda(Guardado guardado);
    void esqueceComandos();
    void comecaExecucao();
    void terminaExecucao() noexcept;
    void sinaliza(int pedido) noexcept;
    void chama(const std::function<void()>& chamadas) const;
    void vigia(const QString& comando, const std::function<void()>& chamadas);

    QString endereco_;
    bool embutido_;
    std::optional<ReservaDoArquivo> reserva_;
    Referencia<Firebird::IAttachment> anexo_;
    std::atomic<bool> vivo_ = true;

    std::mutex travaDoCancelamento_;
    int emExecucao_ = 0;
    bool cancelado_ = false;
    std::mutex travaDasTransacoes_;
    std::set<Firebird::ITransaction*> abertas_;
    std::mutex travaDosComandos_;
    std::list<Guardado> guardados_;  // the last used first
};
