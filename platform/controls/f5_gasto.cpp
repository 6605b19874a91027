#include "f5_gasto.h"

#ifdef Q_OS_WIN
#include <windows.h>
#endif

namespace {

constexpr quint32 maisRapidoQueUmaMao = 25;  // ms

struct Tecla {
    bool ehF5 = false, apertada = false;
    quint32 quando = 0;
};

#ifdef Q_OS_WIN
Tecla le(const QByteArray&, const void* evento) {
    const MSG& recebida = *static_cast<const MSG*>(evento);
    const bool apertada = recebida.message == WM_KEYDOWN;
    return {recebida.wParam == VK_F5 && (apertada || recebida.message == WM_KEYUP), apertada, recebida.time};
}
#else
struct EventoDoX11 {
    quint8 tipo, tecla;
    quint16 numero;
    quint32 quando;
};

Tecla le(const QByteArray& tipo, const void* evento) {
    if (tipo != "xcb_generic_event_t") return {};
    const EventoDoX11& recebido = *static_cast<const EventoDoX11*>(evento);
    constexpr int aperta = 2, solta = 3, f5 = 71;
    const int oQue = recebido.tipo;  // with one more bit when a program sent it, which need not say when
    return {recebido.tecla == f5 && (oQue == aperta || oQue == solta), oQue == aperta, recebido.quando};
}
#endif

}  // namespace

bool F5Gasto::nativeEventFilter(const QByteArray& tipo, void* evento, qintptr*) {
    const Tecla tecla = le(tipo, evento);
    if (tecla.ehF5 && !tecla.apertada) solta_ = tecla.quando;
    return tecla.ehF5 && tecla.apertada && tecla.quando - solta_ < maisRapidoQueUmaMao;
}
