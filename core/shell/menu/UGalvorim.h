#pragma once

#include <QMainWindow>

class BarraDeAtalhos;

// The back office's main window, for the logged user and his company.
class TFrmMenu : public QMainWindow {
public:
    TFrmMenu();

private:
    enum Saida { Comum, SemBackup, ParaAtualizar };

    void sai(Saida saida);
    void pedeAtualizacao();
    bool fechaTelas();
    void closeEvent(QCloseEvent* evento) override;
    void keyPressEvent(QKeyEvent* evento) override;

    BarraDeAtalhos* atalhos_;
    Saida saida_ = Comum;
};

// From the settings file to the main window; null when the user leaves before.
std::unique_ptr<QWidget> abreRetaguarda();
