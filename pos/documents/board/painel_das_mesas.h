#pragma once

#include <QLabel>
#include <array>

#include "lista_de_pontos.h"
#include "pos/counter/view/painel_em_escala.h"
#include "pos/counter/view/tecla_do_caixa.h"

class QButtonGroup;

namespace pos {

// The face of the table board, without its fields and lists, which the window puts on it.
class PainelDasMesas : public PainelEmEscala {
public:
    // clang-format off
    enum Visor {
        Titulo, Caixa, Aviso, Relogio, RotuloDoPonto, Abertura, Conta, Pedido, Cliente, Taxa,
        Total, Adiantamentos, RotuloDoLimite, Limite, SubTotal, RotuloDoGarcom, Visores
    };
    // clang-format on
    enum Filtro { Todos, Livres, Abertos, EmEspera };
    using Ajuda = std::vector<std::pair<QString, QString>>;  // key and text

    explicit PainelDasMesas(QWidget* pai);

    QButtonGroup *abas, *legendas;  // the ids are the page and the `Filtro`
    QLabel *ajuda, *bloqueio;

    void escreve(Visor visor, const QString& texto);
    const QString& texto(Visor visor) const { return textos_[visor]; }
    void escreveAjuda(const Ajuda& teclas);
    void mostraLogo(const QString& arquivo);
    TeclaDoCaixa* tecla(const QString& tecla, const QString& rotulo);  // from the left, in the order they are asked for

private:
    void paintEvent(QPaintEvent*) override;
    void pintaFundo(QPainter& p) const;

    std::array<QString, Visores> textos_;
    QPixmap logo_;
    int teclas_ = 0;
};

}  // namespace pos
