#include "juncao.h"

#include <QBoxLayout>
#include <QToolButton>

#include "telas.h"

QWidget* juncao(std::initializer_list<QWidget*> partes) {
    auto* caixa = new QWidget;
    auto* fila = new QHBoxLayout(caixa);
    fila->setContentsMargins({});
    fila->setSpacing(0);
    for (QWidget* parte : partes) {
        if (fila->count() > 0) daPapel(parte, "juncao");
        parte->setFixedHeight(medida::campo);
        fila->addWidget(parte);
    }
    return caixa;
}

QAbstractButton* botaoDeJuncao(Icone icone, TForm& form, Acao acao) {
    auto* botao = new QToolButton;
    botao->setIcon(imagemDoIcone(icone, 16));
    botao->setFixedWidth(26);
    botao->setFocusPolicy(Qt::NoFocus);
    QObject::connect(botao, &QToolButton::clicked, botao, [&form, acao] { form.acao(acao); });
    return botao;
}
