#pragma once

#include "dialogo.h"

// Kinds: "INFO", "ERRO", "PERGUNTA". True for "Sim" and "OK". Without a title it bears the application's.
bool ZDialog(const QString& texto, const QString& titulo = {}, const QString& icone = "INFO");

void informa(const QString& texto, const QString& titulo = {});
void mostraErro(const QString& texto, const QString& titulo = {});
void informaQuemDigita(const QString& texto);  // the Enter that ends his number or name does not close it unread

enum class Resposta { Sim, Nao };
bool pergunta(const QString& texto, const QString& titulo = {}, Resposta preferida = Resposta::Sim);

// Shows a window modally and gives the keyboard back to the one it came from.
int executaModal(QDialog& janela);

class TfrmDialog : public Dialogo {
public:
    TfrmDialog(const QString& texto, const QString& titulo, const QString& icone, Resposta preferida = Resposta::Sim);

    const QString texto;
    const bool ehPergunta;

private:
    friend void informaQuemDigita(const QString& texto);
    void keyPressEvent(QKeyEvent* evento) override;

    bool lendoCodigo_ = false;
};
