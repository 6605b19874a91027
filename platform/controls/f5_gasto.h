#pragma once

#include <QAbstractNativeEventFilter>

// A worn F5 presses twice, and under X11 a held one again and again: it would open the payment and close it, unseen. Only its first press
// counts. That is told by the time of the hand, not by that of the program, which may have stood still between two presses that were meant.
class F5Gasto : public QAbstractNativeEventFilter {
public:
    bool nativeEventFilter(const QByteArray& tipo, void* evento, qintptr*) override;

private:
    quint32 solta_ = 0;  // when it was last released
};
