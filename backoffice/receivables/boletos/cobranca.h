#pragma once

#include "backoffice/receivables/boleto-format/cedente.h"
#include "core/session/recusa.h"
#include "platform/database/banco.h"

// What the windows of boletos share.
namespace receber {

// BOLETOS B with its payer and its issuer's name; a WHERE follows.
inline constexpr char sqlDosBoletos[] =
    "SELECT B.*, S.SACADO_NOME, C.NOME_CLI, C.CNPJ_CLI, C.FJ_CLI, C.ENDRES_CLI, C.NUMRES_CLI, C.BAIRES_CLI, C.CIDRES_CLI, C.CEPRES_CLI, "
    "C.ESTRES_CLI FROM BOLETOS B JOIN BOLETOS_SACADO S ON S.COD = B.COD_CEDENTE JOIN CLIENTE C ON C.COD_CLI = B.COD_CLI ";

// Of BOLETOS B: there is still something to collect.
inline constexpr char deParcelaAberta[] =
    "EXISTS (SELECT 1 FROM CONTAS_RECEBER R WHERE R.COD_CTR = B.COD_CTR AND R.COD_BOLETO = B.COD AND R.DTPAGTO_CTR IS NULL)";

struct CedenteCadastrado {
    explicit CedenteCadastrado(const Valor& codigo);  // refuses one that is missing, of an unknown bank, or without a template

    Linha linha;  // of BOLETOS_SACADO, with its company's TEL_EMP
    Cedente conta;
    QString modelo;
};

// PASTA_REMESSA or PASTA_RETORNOS of the current company; without it the refusal says where to set it.
QString pastaConfigurada(const char* coluna, const QString& rotulo);

void exigeSob(const QString& titulo, bool condicao, const QString& texto);
// A failure inside is shown under that title, behind the message, and ends the action.
void comErroSob(const QString& titulo, const QString& mensagem, const Acao& trabalho);

// The list is read again whether the work succeeds or not: a refusal may come from what another station did.
void eRele(const Acao& trabalho, const Acao& lista);

}  // namespace receber
