#include "busca_ao_fundo.h"

#include <QThread>
#include <QThreadPool>

#include "core/session/sessao.h"

// Shared with the worker, which may outlive the window.
struct BuscaAoFundo::Fila {
    using Leitura = std::packaged_task<Tabela()>;

    std::mutex trava;
    QObject* destinatario = nullptr;
    std::function<void()> aoTerminar;
    std::optional<Banco> banco;
    Leitura proxima;
    std::atomic<int> vez = 0;
    bool trabalhando = false;

    static inline std::vector<std::weak_ptr<Fila>> todas;  // of the window's thread alone

    bool ocupada() {
        const std::lock_guard guarda(trava);
        return trabalhando;
    }

    static void poe(const std::shared_ptr<Fila>& fila, Leitura leitura) {
        const std::lock_guard guarda(fila->trava);
        fila->proxima = std::move(leitura);
        if (!std::exchange(fila->trabalhando, true)) QThreadPool::globalInstance()->start([fila] { fila->atende(); });
    }

    void atende() {
        std::unique_lock guarda(trava);
        while (proxima.valid()) {
            Leitura leitura = std::move(proxima);
            guarda.unlock();
            leitura();
            guarda.lock();
            if (destinatario) QMetaObject::invokeMethod(destinatario, aoTerminar, Qt::QueuedConnection);
        }
        trabalhando = false;
    }
};

BuscaAoFundo::BuscaAoFundo(std::function<void()> aoTerminar) : fila_(std::make_shared<Fila>()) {
    fila_->destinatario = &destinatario_;
    fila_->aoTerminar = std::move(aoTerminar);
    std::erase_if(Fila::todas, [](const auto& fila) { return fila.expired(); });
    Fila::todas.push_back(fila_);
}

BuscaAoFundo::~BuscaAoFundo() {
    desiste();
    {
        const std::lock_guard guarda(fila_->trava);
        fila_->destinatario = nullptr;
    }
    if (fila_->banco) QThreadPool::globalInstance()->start([fila = std::move(fila_)] {});  // disconnecting takes its time too
}

// Should it fail, the first request tries again and tells why.
void BuscaAoFundo::conecta() {
    if (fila_->banco) return;
    if (!sessao().banco) throw ErroBanco(ErroBanco::SemConexao, "O programa não está conectado ao banco de dados.");
    Banco& banco = fila_->banco.emplace(sessao().banco->conexao());
    Fila::poe(fila_, Fila::Leitura([&banco] {
        banco.conecta();
        return Tabela();
    }));
}

std::future<Tabela> BuscaAoFundo::le(Pedido pedido) {
    desiste();
    conecta();
    pedido.valores = Linha{{"CODEMP", sessao().iEmp}}.junta(pedido.valores);
    Fila::Leitura leitura([&fila = *fila_, pedido, vez = fila_->vez.load()] {
        fila.banco->conecta();
        return vez == fila.vez ? Transacao(*fila.banco, Transacao::SoLeitura).consulta(pedido.sql, pedido.valores) : Tabela();
    });
    std::future<Tabela> linhas = leitura.get_future();
    Fila::poe(fila_, std::move(leitura));
    return linhas;
}

void BuscaAoFundo::largaConexoes() {
    for (const auto& conhecida : Fila::todas) {
        const auto fila = conhecida.lock();
        if (!fila || !fila->banco) continue;
        ++fila->vez;
        // A request that still waits would connect again.
        while (fila->ocupada()) {
            fila->banco->cancela();
            QThread::msleep(5);
        }
        fila->banco->desconecta();
    }
}

void BuscaAoFundo::desiste() {
    ++fila_->vez;
    if (fila_->banco) fila_->banco->cancela();
}
