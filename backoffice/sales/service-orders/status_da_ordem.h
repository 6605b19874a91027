#pragma once

#include <QColor>
#include <array>

namespace vendas {

struct StatusDaOrdem {
    QString nome;
    QString historico = {};  // what the status box writes; with a title, it asks for a name under this text
    QString titulo = {};
    QString legenda = {};
    QColor fundo = {}, letra = {};
};

namespace os {
inline const StatusDaOrdem aberta{"ABERTA"}, orcamento{"ORÇAMENTO", "ORÇAMENTO PRONTO"},
    aguardando{"AGUARDANDO AUT.", "PASSADO ORÇAMENTO AGUARDANDO AUTORIZAÇÃO"},
    autorizada{"AUTORIZADO", "Autorizado por :", "Autorizarção de conserto"},
    naoAutorizada{"NÃO AUT.", "Rejeitado por :", "Rejeição de conserto", "Não aut. entregar!", {200, 0, 0}, Qt::white},
    pronta{"PRONTO", "PRONTO", {}, "Prontas para entregar", {0, 110, 0}, Qt::white},
    prontaParaFinalizar{.nome = "PRONTO FINALIZAR", .legenda = "Prontas para Finalizar", .fundo = {149, 255, 149}}, retorno{"RETORNO"},
    cancelada{.nome = "CANCELADA", .legenda = "Ordens canceladas", .fundo = {255, 187, 187}},
    entregue{.nome = "ENTREGUE PRONTO", .legenda = "Ordens entregues prontas", .fundo = {204, 255, 217}},
    semConserto{.nome = "ENTREGUE SEM CONS.", .legenda = "Entregues sem consertar", .fundo = {240, 240, 240}},
    exportada{.nome = "EXPORTADO", .legenda = "Exportados", .fundo = {234, 234, 234}};

inline constexpr std::array todos{&aberta, &orcamento, &aguardando, &autorizada, &entregue, &cancelada, &pronta, &prontaParaFinalizar,
    &exportada, &semConserto, &naoAutorizada, &retorno};
}  // namespace os

// One that nobody knows looks like an open order.
inline const StatusDaOrdem& statusChamado(const QString& nome) {
    const auto achado = std::ranges::find(os::todos, nome.trimmed(), &StatusDaOrdem::nome);
    return achado == os::todos.end() ? os::aberta : **achado;
}

}  // namespace vendas
