#pragma once

#include <QTimer>

#include "core/forms/busca_ao_fundo.h"
#include "lista_de_pontos.h"
#include "pos/documents/accounts/pontos.h"

namespace pos {

// The tiles of one page of the board.
std::vector<Ladrilho> ladrilhosDe(const std::vector<Ponto>& pontos, bool delivery, bool hotel);

// Reads the points again half a second after each reading, behind the window, unless another window covers it.
class TAtualizaMesas {
public:
    explicit TAtualizaMesas(QWidget* janela);

    Legenda legenda = Legenda::Todos;
    std::function<void(std::vector<Ponto>)> aoLer;
    std::function<void(const Erro&)> aoFalhar;

    void agora();  // or as soon as the reading that is under way has ended

private:
    void vence();
    void entrega();

    QWidget& janela_;
    QTimer pausa_;
    BuscaAoFundo aoFundo_{[this] { entrega(); }};
    std::future<Tabela> leitura_;
    bool deNovo_ = false;
};

}  // namespace pos
