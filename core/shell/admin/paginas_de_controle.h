#pragma once

#include "pagina_de_parametros.h"

struct PaginaEstoque : PaginaDeParametros {
    TDateEdit EdtDataInicio{
        this, "Data de início do estoque", "DATA_INICIO_ESTOQUE", {.falta = "Digite a data do inicio do estoque", .colunas = 2}};
    TCodigo EdtCodLocal{this, "Local de Estoque (Vendas)", "CODIGO_LOCAL_ESTOQUE_VENDAS", "TFrmConsLocaisEstoque",
        {.falta = "Local de Estoque não Cadastrado", .colunas = 6, .novaLinha = true}};
    TCheckBox CheckReplica{this, "Manter código do produto principal na replicação", "REPLICA_COD_ESTOQUE", {.colunas = 12}};
    TCodigo EdtCodLocalOrigem{this, "Local de Estoque Origem", "DEFAULT_LOCAL_ORIGEM", "TFrmConsLocaisEstoque",
        {.falta = "Local de Estoque não Cadastrado", .colunas = 6, .grupo = "Transferência entre locais"}};
    TCodigo EdtCodLocalDestino{
        this, "Local de Estoque Destino", "DEFAULT_LOCAL_DESTINO", "TFrmConsLocaisEstoque", exigido("Local de Estoque não Cadastrado")};

    explicit PaginaEstoque(Lugar* lugar) : PaginaDeParametros(lugar, "Estoque") {}
};

struct PaginaContasCorrente : PaginaDeParametros {
    TCodigo cod_doc{
        this, "Tipo de Documento dos lançamentos automáticos", "COD_DOC", "TFrmConsTipoDoc", exigido("Tipo de Documento não Cadastrado")};
    TCheckBox CheckCheques{this, "Lançar automaticamente os cheques depositados no Contas Corrente", "LANCAR_CHEQUES_CC", {.colunas = 12}};
    TCheckBox CheckConciliado{this, "Usar saldo concilidado no contas corrente", "SALDO_CONCILIADO_CC", {.colunas = 12}};

    explicit PaginaContasCorrente(Lugar* lugar) : PaginaDeParametros(lugar, "Contas Corrente") {}
};

struct PaginaBoleto : PaginaDeParametros {
    TCodigo edtCodCedente{this, "Cedente Padrão Para Boletos", "COD_CEDENTE", "TfrmConsSacado", meia};
    TEdit EdtExtensao{this, "Extensão do arquivo remessa", "EST_REMESSA", {.colunas = 3}};
    TCaminho EdtPastaRemessa{this, "Pasta do arquivo Remessa", "PASTA_REMESSA", TCaminho::pasta, meia};
    TCaminho EdtPastaRetorno{this, "Pasta do arquivo Retorno", "PASTA_RETORNOS", TCaminho::pasta, meia};
    TMemo MemoInstrucoes{this, "Instruções", "INSTRUCOES_BOLETO", {.linhas = 4}};

    explicit PaginaBoleto(Lugar* lugar) : PaginaDeParametros(lugar, "Boleto Bancário") {
        MemoInstrucoes.aoSair([this] {
            if (MemoInstrucoes.vazio()) MemoInstrucoes.limpa();
        });
    }
};
