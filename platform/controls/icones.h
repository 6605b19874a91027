#pragma once

#include <QColor>
#include <QIcon>

// clang-format off
enum class Icone {
    Nenhum, Lupa, Mais, Seta, Pasta, Caixa,
    Pergunta, Erro, Informacao,
    Visto, Proibido, Cruz, Carta, Troca, Espera, Alerta, Cadeado,
    Pessoa, Loja, Caminhao, Prancheta, Receber, Pagar, Balao, Disco, Documento, Baixar, Sair,
};
// clang-format on

// Without a colour an icon has its own: what it means decides it.
void pintaIcone(QPainter& pintor, Icone icone, const QRectF& lugar, QColor cor = {});
QPixmap imagemDoIcone(Icone icone, int lado, QColor cor = {});
