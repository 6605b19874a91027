#include "consulta_de_contas.h"
#include "pos/documents/accounts/impressos_da_conta.h"

struct TFrmConsDelivery : pos::ConsultaDeContas {
    TFrmConsDelivery()
        : ConsultaDeContas({.titulo = "Consulta de Delivery",
              .onde = "C.DELIVERY = 'S'",
              .primeiras = {{"PEDIDO", "CODIGO"}, {"DELIVERY", "NUMERO"}},
              .situacoes = {{"&Todas", "C.DATA_ABERTURA BETWEEN :DATAINI AND :DATAFIN"},
                  {"&Em Entrega", "C.STATUS = 5 AND C.DATA_ENTREGA BETWEEN :DATAINI AND :DATAFIN"}},
              .impressao = "Imprimir Endereço do Cliente",
              .imprime = pos::ImprimeEntrega}) {}
};

static Tela tela = Tela::de<TFrmConsDelivery>();
