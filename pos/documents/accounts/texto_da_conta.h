#pragma once

#include "conta.h"

// An account as lines of text; no query and no printer.
namespace pos {

struct FormatoDoTexto {
    int colunas = 40;  // 35 has a narrower layout; any other has that of 40
    int recuo = 0;     // what the paper loses to the margin: rules and titles are narrower by it
    QString margem = {};
    bool agrupaItens = false;
    bool repeteObservacao = false;  // once more under the amounts, in lower case
};

inline constexpr int colunasDoSelfService = 48;

QStringList textoDaConferencia(const Conta& conta, bool agrupaItens);
QStringList textoDoSelfService(const Conta& conta);

// `cliente` is a row of CLIENTE.
QStringList blocoDoEndereco(const Conta& conta, const Linha& cliente, int largura);
QStringList textoDaEntrega(const Conta& conta, const Linha& cliente, const FormatoDoTexto& formato);

inline constexpr char tituloDaEntrega[] = "INFORMAÇÕES DA ENTREGA";

}  // namespace pos
