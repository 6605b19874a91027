#include "campo_de_cor.h"

#include <QColorDialog>

#include "core/forms/telas.h"

namespace {

struct CorComNome {
    const char *texto, *guardada;
    QRgb rgb;
};

constexpr CorComNome cores[] = {{"Preto", "clBlack", 0x000000}, {"Vinho", "clMaroon", 0x800000}, {"Verde", "clGreen", 0x008000},
    {"Oliva", "clOlive", 0x808000}, {"Azul-marinho", "clNavy", 0x000080}, {"Roxo", "clPurple", 0x800080}, {"Petróleo", "clTeal", 0x008080},
    {"Cinza", "clGray", 0x808080}, {"Prata", "clSilver", 0xC0C0C0}, {"Vermelho", "clRed", 0xFF0000}, {"Verde-limão", "clLime", 0x00FF00},
    {"Amarelo", "clYellow", 0xFFFF00}, {"Azul", "clBlue", 0x0000FF}, {"Rosa", "clFuchsia", 0xFF00FF}, {"Ciano", "clAqua", 0x00FFFF},
    {"Branco", "clWhite", 0xFFFFFF}};

TComboBox::Itens itensDasCores() {
    TComboBox::Itens itens;
    for (const CorComNome& cor : cores) itens.push_back({cor.texto, cor.guardada});
    return itens;
}

QPixmap amostra(QColor cor) {
    QPixmap quadrado(14, 14);
    quadrado.fill(cor.isValid() ? cor : Qt::transparent);
    return quadrado;
}

}  // namespace

QColor corDoTexto(const QString& texto) {
    for (const CorComNome& cor : cores)
        if (texto.compare(cor.guardada, Qt::CaseInsensitive) == 0) return cor.rgb;
    bool numero = false;
    const uint bgr = texto.mid(1).toUInt(&numero, 16);
    return texto.startsWith('$') && numero ? QColor(bgr & 0xFF, bgr >> 8 & 0xFF, bgr >> 16 & 0xFF) : QColor();
}

QString textoDaCor(QColor cor) {
    for (const CorComNome& comNome : cores)
        if (cor == QColor(comNome.rgb)) return comNome.guardada;
    return QString::asprintf("$00%02X%02X%02X", cor.blue(), cor.green(), cor.red());
}

TCor::TCor(Lugar* lugar, QString rotulo, const QString& coluna, Op op)
    : TComboBox(lugar, std::move(rotulo), coluna, itensDasCores(), std::move(op)) {
    for (int i = 0; const CorComNome& cor : cores) static_cast<Lista*>(controle())->setItemIcon(i++, amostra(cor.rgb));
    tecla("F2", "Outra cor", [this] { escolheOutra(); });
}

void TCor::escolheOutra() {
    const QColor cor = QColorDialog::getColor(corDoTexto(texto()), &janela(), rotulo_);
    if (!cor.isValid()) return;
    escreve(textoDaCor(cor));
    mudou();
}

void TCor::atualiza() {
    TComboBox::atualiza();
    if (indice() < 0 && !vazio()) static_cast<Lista*>(controle())->setItemIcon(int(itens_.size()), amostra(corDoTexto(texto())));
}
