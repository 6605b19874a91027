#include "tipos_de_campo.h"

TComboBox::Itens itensNumerados(const QStringList& textos, int primeiro) {
    TComboBox::Itens itens;
    for (const QString& texto : textos) itens.push_back({texto, primeiro++});
    return itens;
}

TListaPorPosicao::TListaPorPosicao(Lugar* lugar, QString rotulo, const QString& coluna, const QStringList& textos, int primeiro, Op op)
    : TComboBox(lugar, std::move(rotulo), coluna, itensNumerados(textos, primeiro), std::move(op)), nenhum_(primeiro - 1) {}

TDataComHora::TDataComHora(Lugar* lugar, QString rotulo, const QString& coluna, TTimeEdit& hora, Op op)
    : TDateEdit(lugar, std::move(rotulo), coluna, std::move(op)), hora_(hora) {}

Valor TDataComHora::valor() const {
    return data().isValid() ? Valor::deDataEHora(data(), hora_.hora().isValid() ? hora_.hora() : QTime(0, 0)) : Valor();
}

void TDataComHora::escreve(const Valor& valor) {
    TDateEdit::escreve(valor);
    if (valor.tipo() != Valor::Data) hora_ = valor.hora();  // a day alone is what was typed here, being put in order
}
