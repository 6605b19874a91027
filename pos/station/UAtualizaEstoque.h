#pragma once

#include <QWidget>

class QProgressBar;

// Up while the stock is noted. It never takes the keyboard: the cashier goes on, and Alt+M is the main window's.
class TfrmAtualizaEstoque : public QWidget {
public:
    explicit TfrmAtualizaEstoque(QWidget* dona);
    QProgressBar* const PBEstoque;
};

namespace pos {

// Once a day for each company, in the background: notes the stock as ESTOQUE_INICIAL, which the fiscal files declare.
// The balance itself is never touched. A failure goes to the log.
void AtualizaEstoque(QWidget& dona);

}  // namespace pos
