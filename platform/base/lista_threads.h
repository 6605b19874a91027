#pragma once

#include <QPointer>
#include <QString>
#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <vector>

class QThread;

struct Progresso {
    QString texto = {};
    qint64 passo = 0, total = 0;
};

// What a running work and its window share.
class Andamento : public std::enable_shared_from_this<Andamento> {
public:
    Andamento(QObject* janela, std::function<void(const Progresso&)> aoAndar) : janela_(janela), aoAndar_(std::move(aoAndar)) {}

    void informa(Progresso progresso);  // never waits: a busy window sees only the latest
    void pedeParada() { parar_ = true; }
    bool paradaPedida() const { return parar_ || (temJanela_ && janela_.isNull()); }

private:
    void mostra();

    const QPointer<QObject> janela_;
    const bool temJanela_ = !janela_.isNull();
    const std::function<void(const Progresso&)> aoAndar_;
    std::atomic<bool> parar_ = false;
    std::mutex trava_;
    std::optional<Progresso> pendente_;
};

// `executa` runs on a worker; the other two on the window's thread, and only while the window exists.
struct Trabalho {
    std::function<void(Andamento&)> executa;
    std::function<void(const Progresso&)> aoAndar = {};
    std::function<void(const QString& erro)> aoTerminar = {};  // empty after success; an error is logged in any case
};

// The running workers. The program's end asks them all to stop and waits for them.
class TListaMultiThread : public QObject {
public:
    ~TListaMultiThread() override;

    void Start(const std::vector<std::function<void()>>& procedimentos);
    std::shared_ptr<Andamento> Start(QObject* janela, Trabalho trabalho);  // a window that is destroyed asks its work to stop
    void TerminarTodos();                                                  // serves `naTela` while it waits
    int Count() const;

    // Called on the windows' thread after each change, in the order of the changes.
    std::function<void(int NumThreads)> OnStatus;

private:
    struct TMyThread {
        QThread* thread;
        std::shared_ptr<Andamento> andamento;
    };

    void recolhe(QThread* thread);
    void avisa();

    mutable std::mutex FLock;
    std::vector<TMyThread> trabalhadores_;
};

TListaMultiThread& ListaThreads();

// For a procedure on a worker: was it asked to stop?
bool terminoPedido();
