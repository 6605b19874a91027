#include "lista_threads.h"

#include <QCoreApplication>
#include <QThread>

#include "diario.h"
#include "tarefas.h"

namespace {

thread_local const Andamento* andamentoDestaThread = nullptr;

// The text of its failure, logged; empty after success.
QString executaAnotando(const std::function<void()>& f) {
    QString erro = "Erro desconhecido.";
    try {
        f();
        return {};
    } catch (const std::exception& falha) {
        if (*falha.what()) erro = QString::fromUtf8(falha.what());
    } catch (...) {
        // It has no text to give, and must not end the program.
    }
    anota("Tarefa em segundo plano: " + erro);
    return erro;
}

}  // namespace

void Andamento::informa(Progresso progresso) {
    if (!aoAndar_) return;
    const std::lock_guard exclusivo(trava_);
    if (!pendente_)
        QMetaObject::invokeMethod(
            qApp, [este = shared_from_this()] { este->mostra(); }, Qt::QueuedConnection);
    pendente_ = std::move(progresso);
}

void Andamento::mostra() {
    std::unique_lock exclusivo(trava_);
    const auto progresso = std::exchange(pendente_, std::nullopt);
    exclusivo.unlock();
    if (janela_) aoAndar_(*progresso);
}

TListaMultiThread::~TListaMultiThread() { TerminarTodos(); }

void TListaMultiThread::Start(const std::vector<std::function<void()>>& procedimentos) {
    for (const auto& procedimento : procedimentos) Start(nullptr, {.executa = [procedimento](Andamento&) { procedimento(); }});
}

std::shared_ptr<Andamento> TListaMultiThread::Start(QObject* janela, Trabalho trabalho) {
    const auto andamento = std::make_shared<Andamento>(janela, trabalho.aoAndar);
    QThread* thread = QThread::create([andamento, trabalho = std::move(trabalho), janela = QPointer<QObject>(janela)] {
        andamentoDestaThread = andamento.get();
        const QString erro = executaAnotando([&] { trabalho.executa(*andamento); });
        // Queued, not waited for: the handler may show a message, or end the program, which waits for this worker.
        if (const auto aoTerminar = trabalho.aoTerminar)
            QMetaObject::invokeMethod(
                qApp,
                [=] {
                    if (janela) aoTerminar(erro);
                },
                Qt::QueuedConnection);
    });
    thread->moveToThread(this->thread());
    connect(thread, &QThread::finished, this, [this, thread] { recolhe(thread); });
    const std::lock_guard exclusivo(FLock);
    trabalhadores_.push_back({thread, andamento});
    avisa();
    thread->start();
    return andamento;
}

void TListaMultiThread::recolhe(QThread* thread) {
    thread->wait();
    {
        const std::lock_guard exclusivo(FLock);
        std::erase_if(trabalhadores_, [&](const TMyThread& trabalhador) { return trabalhador.thread == thread; });
        avisa();
    }
    delete thread;
}

// Under the lock, which keeps the order; the handler itself runs later, without it.
void TListaMultiThread::avisa() {
    QMetaObject::invokeMethod(
        this,
        [this, quantos = int(trabalhadores_.size())] {
            if (OnStatus) OnStatus(quantos);
        },
        Qt::QueuedConnection);
}

void TListaMultiThread::TerminarTodos() {
    // Asked anew each time: a worker may start another one while it ends.
    const auto todosPararam = [this] {
        const std::lock_guard exclusivo(FLock);
        for (const TMyThread& trabalhador : trabalhadores_) trabalhador.andamento->pedeParada();
        return trabalhadores_.empty();
    };
    if (!todosPararam()) atendeTelaAte(todosPararam);
}

int TListaMultiThread::Count() const {
    const std::lock_guard exclusivo(FLock);
    return int(trabalhadores_.size());
}

TListaMultiThread& ListaThreads() {
    static TListaMultiThread lista;
    [[maybe_unused]] static const bool ligadaAoPrograma = [] {
        lista.moveToThread(qApp->thread());
        // While the windows still exist; and once more for a program that never came to run its event loop.
        QObject::connect(qApp, &QCoreApplication::aboutToQuit, &lista, &TListaMultiThread::TerminarTodos);
        qAddPostRoutine([] { lista.TerminarTodos(); });
        return true;
    }();
    return lista;
}

bool terminoPedido() { return andamentoDestaThread && andamentoDestaThread->paradaPedida(); }
