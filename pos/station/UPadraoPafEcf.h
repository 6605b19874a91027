#pragma once

#include <QMainWindow>

#include "core/session/recusa.h"

// The point of sale's main window. An item whose screen this program lacks is left out.
class TFrmPadraoPafECf : public QMainWindow {
public:
    TFrmPadraoPafECf();
    ~TFrmPadraoPafECf() override;

    void vendas();
    static void configura();  // and then starts the program again

private:
    void montaMovimentos(QMenu* menu);
    void montaDocumentos(QMenu* menu);
    void montaImpressoraFiscal(QMenu* menu);
    void item(QMenu* menu, const QString& rotulo, const QString& tela, const Acao& acao = {});
    void atendeMesas();
    bool event(QEvent* evento) override;
    void keyPressEvent(QKeyEvent* evento) override;
};
