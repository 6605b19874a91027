#include <QApplication>
#include <QLabel>

#include "core/forms/telas.h"
#include "pos/core/menu_fiscal.h"

// Only Esc closes it: the Enter of the next scan must not, or a cashier who looks at the goods would never see it.
struct TFrmProdutoNaoCadastrado : TForm {
    Janela janela{this, "Produto não Cadastrado", 7};
    Controle<QLabel> Aviso{this, {.colunas = 0, .altura = 90}};
    TRotulo Conselho{this, "\n"};
    QTimer pisca{this};

    void abre(const Linha& valores) override {
        const QString aviso = "PRODUTO NÃO CADASTRADO";
        Aviso->setStyleSheet("font-size: 44px; font-weight: bold; color: " + vermelho.name());
        Aviso->setText(aviso);
        pisca.callOnTimeout([this, aviso] { Aviso->setText(Aviso->text().isEmpty() ? aviso : ""); });
        pisca.start(550);
        const Valor quantidade = valores.ou("QUANTIDADE", 1);
        Conselho.escreve("Código " + valores.ou("CODIGO").texto() + ": tecle Esc e procure o produto pelo nome com F2." +
                             (quantidade == 1 ? "" : "\nDigite de novo a quantidade (F6): " + quantidade.texto()),
            tinta);
        anuncia("ESC p/Sair         [ALT+M] Menu Fiscal");
        QApplication::beep();
    }

    bool tecla(QKeyEvent& evento) override {
        if (evento.key() == Qt::Key_Return || evento.key() == Qt::Key_Enter) QApplication::beep();
        return pos::teclaDoMenuFiscal(evento);
    }
};

static Tela tela = Tela::de<TFrmProdutoNaoCadastrado>().exemplo([] { return Linha{{"CODIGO", "7890000110013"}}; });
