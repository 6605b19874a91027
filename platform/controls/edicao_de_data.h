#pragma once

#include <functional>
#include <optional>

#include "data_digitada.h"
#include "edicao.h"

// The line of a date. It keeps the keys of one row, since what they mean depends on all of them, and shows what they mean so far.
class EdicaoDeData : public Edicao {
public:
    explicit EdicaoDeData(QWidget* pai = nullptr);

    std::function<DataDeAntes()> antes;  // by whoever knows more of the date than what stands here

    void mostra(QDate data);
    QDate posta() const { return posta_; }         // what was shown last
    std::optional<DataDigitada> digitada() const;  // nothing where the user typed nothing, or took it back
    void recomeca() override;

private:
    void keyPressEvent(QKeyEvent* evento) override;
    void mouseDoubleClickEvent(QMouseEvent* evento) override;
    void contextMenuEvent(QContextMenuEvent* evento) override;
    DataDeAntes deAntes() const;
    void comeca(int lugar, const std::optional<DataDigitada>& digitada);
    void recebe(const QString& teclas);
    void cola();

    QDate posta_;          // by the program
    QString mostrada_;     // what stood here when the row of keys began
    int lugar_ = 0;        // and where it did
    QString teclas_;       // digits and "/"
    DataDigitada lida_;    // what they mean
    QString conhecida_;    // the last text that came from keys: any other is no date
    int anoDigitado_ = 0;  // in an earlier row
    bool inteira_ = false;
};
