#pragma once

#include <QPointer>
#include <functional>
#include <optional>

class QTimer;

// Runs f on a worker while this thread's windows repaint but take no input; its exception comes back here.
// Called from a worker, it just runs f. The QTimers that belong to a window (by their parent) wait too, so that none starts
// other work in the middle of this one.
void aguardaFim(const std::function<void()>& f);

template <class F>
auto aguarda(F f) {
    if constexpr (std::is_void_v<decltype(f())>) {
        aguardaFim(f);
    } else {
        std::optional<decltype(f())> resultado;
        aguardaFim([&] { resultado.emplace(f()); });
        return std::move(*resultado);
    }
}

// For a window's timer that only shows something, as a clock does.
void continuaDuranteEspera(QTimer& timer);

// Called with true when a wait has lasted 0.3 s, and then with false at its end: the controls show the wait pointer by it.
void defineSinalDeEspera(std::function<void(bool esperando)> sinal);

// What earlier work has freed stays with the program, and large lists would add up. Every `aguarda` that lasts does it.
void devolveMemoriaLivre();

// Serves this thread's windows as `aguarda` does until `pronto` holds. It is asked again after each event.
void atendeTelaAte(const std::function<bool()>& pronto);

// Runs f on the windows' thread and waits; its exception comes back here. When the window is gone it does nothing and gives false.
// A worker that may outlive its window holds it as a QPointer, made before the worker starts.
bool naTela(const QPointer<QObject>& janela, const std::function<void()>& f);
bool naTelaSe(const std::function<bool()>& existe, const std::function<void()>& f);

template <class Janela>
bool naTela(const QPointer<Janela>& janela, const std::function<void()>& f) {
    return naTelaSe([&] { return !janela.isNull(); }, f);
}
