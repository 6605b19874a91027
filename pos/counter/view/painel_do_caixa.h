#pragma once

#include <array>

#include "fita_do_cupom.h"
#include "painel_em_escala.h"
#include "tecla_do_caixa.h"

namespace pos {

// The face of the counter. A text that changes repaints its own place only.
class PainelDoCaixa : public PainelEmEscala {
public:
    // clang-format off
    enum Visor {
        Caixa, Modo, Recado, Data, Hora, Produto, SinalDoIMEI,
        RotuloDoCodigo, RotuloDaQuantidade, RotuloDoUnitario, RotuloDoDesconto, RotuloDoTotalDoItem, Unitario, TotalDoItem,
        Venda, Cliente, TipoDeVenda, RotuloDoVendedor, Vendedor, RotuloDoTotal, TaxaDeEntrega, Total, NotaManual, Alerta, Visores
    };
    // clang-format on

    explicit PainelDoCaixa(QWidget* pai);

    FitaDoCupom fita{this};

    void escreve(Visor visor, const QString& texto);
    const QString& texto(Visor visor) const { return textos_[visor]; }
    void alertaNoModo(bool alerta);           // red, where the register could issue invoices and does not
    void mostraFoto(const QString& arquivo);  // one that cannot be read leaves the frame with its sign

    void recebeCampos(QWidget* codigo, QWidget* quantidade, QWidget* desconto);
    TeclaDoCaixa* teclaDeFuncao(int numero, const QString& rotulo, TeclaDoCaixa::Forma forma = TeclaDoCaixa::Funcao);
    TeclaDoCaixa* teclaDeBaixo(const QString& rotulo, const QString& tecla);  // from the left, in the order they are asked for
    TeclaDoCaixa* teclaDeSaida(const QString& rotulo);

private:
    void paintEvent(QPaintEvent* evento) override;
    void pintaFundo(QPainter& p, const QRect& parte) const;
    void pintaVisor(QPainter& p, Visor visor);
    TeclaDoCaixa* poeTecla(TeclaDoCaixa* tecla, const QRect& lugar);

    std::array<QString, Visores> textos_;
    bool alertaNoModo_ = false;
    QString arquivoDaFoto_;
    QPixmap foto_;
    int proximaDeBaixo_ = 16;
};

}  // namespace pos
