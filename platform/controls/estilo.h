#pragma once

#include <QColor>
#include <QFont>

// The palette. Yellow is where the keyboard is; white takes typing, grey only tells.
inline constexpr QColor tinta{0x1C, 0x27, 0x33}, tinta2{0x3D, 0x4A, 0x57}, apagado{0x5D, 0x68, 0x74};
inline constexpr QColor azul{0x17, 0x50, 0x7F}, azulClaro{0xCF, 0xE0, 0xEF}, noite{0x12, 0x28, 0x3B};
inline constexpr QColor vermelho{0xB3, 0x26, 0x1E}, verde{0x1B, 0x70, 0x38}, ambar{0x8A, 0x52, 0x00};

// Grounds and lines have everyday names, which the programs need for other things.
namespace paleta {
inline constexpr QColor branco{0xFF, 0xFF, 0xFF}, fundo{0xEE, 0xF1, 0xF4}, faixa{0xE2, 0xE7, 0xEC};
inline constexpr QColor linha{0xCF, 0xD6, 0xDD}, borda{0x7D, 0x88, 0x95}, rotuloNaNoite{0xD5, 0xE0, 0xE9};
inline constexpr QColor foco{255, 228, 153}, soLeitura{235, 235, 235}, falta{255, 176, 176}, rosa{0xFF, 0xE3, 0xE0};
}  // namespace paleta

namespace medida {
inline constexpr int coluna = 100, vao = 10, margem = 16;
inline constexpr int rotulo = 18, campo = 28, titulo = 26, botao = 32, linhaDeLista = 28;
constexpr int largura(int colunas) { return colunas * (coluna + vao) - vao; }
constexpr int colunasEm(int larguraDaJanela) { return (larguraDaJanela - 2 * margem + vao) / (coluna + vao); }
}  // namespace medida

QFont fonte(int pixels, bool negrito = false);

// Style, palette, font and Portuguese standard dialogs, once for the application.
void aplicaEstilo();

// The style sheet knows widgets by the property "papel": rotulo, faixa, estado, lista, juncao, atalho.
void daPapel(QWidget* widget, const char* papel);
void marca(QWidget* widget, const char* propriedade, bool ligada);  // "falta", "obrigatorio"

QSize areaDeTrabalho(const QWidget* janela);  // the room a window may take on its screen
void ocupaATela(QWidget* janela, Qt::WindowState estado = Qt::WindowMaximized);
