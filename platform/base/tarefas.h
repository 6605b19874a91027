#pragma once

#include <functional>
#include <optional>

class QObject;

// Runs f on a worker while this thread's windows repaint but take no input; its exception comes back here.
// Called from a worker, it just runs f.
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
