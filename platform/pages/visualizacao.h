#pragma once

#include "imprimivel.h"
#include "pagina_guardada.h"
#include "platform/controls/dialogo.h"

class Botao;
class Folheador;
class QComboBox;
class QLabel;

// The preview. It keeps the pages, and what it prints or saves is exactly what it shows.
class Visualizacao : public Dialogo {
public:
    Visualizacao(const Imprimivel& impresso, const Impressao& como, QWidget* pai = nullptr);
    bool saiu() const { return saiu_; }  // it was printed or saved

private:
    struct Guardado : Imprimivel {
        explicit Guardado(const Imprimivel& impresso);
        void compoe(const RecebePagina& recebe) const override;
        std::vector<papel::PaginaGuardada> paginas;
    };

    QWidget* montaBarra();
    Botao* botao(const QString& titulo, const QString& tecla, const std::function<void()>& acao);
    void mostraPosicao(const QString& recado = {});
    void imprime(bool comDialogo);
    void salva(bool emPdf);
    void tenta(const std::function<QString()>& acao);  // gives what it has done, nothing when the user gave up

    Guardado impresso_;
    Impressao como_;
    Folheador* folhas_;
    QComboBox* impressoras_;
    QLabel* estado_;
    bool saiu_ = false;
};
