#pragma once

#include "core/forms/ficha.h"
#include "core/routines/opcoes_da_estacao.h"

namespace vendas {

struct DadosDaOrdem : Pagina {
    DadosDaOrdem(Lugar* lugar, const OpcoesDaEstacao& opcoes);

    const bool lavanderia;
    TDateEdit EdtEntrada{this, "Data de Entrada", "DATA_ENTRADA", {.colunas = 2}};
    TDateEdit EdtOrcamento{this, "Data do orçamento :", "DATA_ORCAMENTO", {.colunas = 2}};
    TDateEdit EdtEntrega{this, "Data da entrega", "DATA_FECHAMENTO", {.colunas = 2}};
    TAlignEdit EdtCodResponsavel{this, "Código do responsável :", "COD_CAI", {.soLeitura = true, .colunas = 2}};
    TEdit EdtResponsavel{this, "Responsável pelos dados da OS :", "VENDEDOR", {.soLeitura = true, .colunas = 4}};
    TComboBox ComboStatus{this, "Status", "STATUS", {}, {.colunas = 2}};
    TCodigo EdtCodCli{this, "Cod. Cliente :", "COD_CLI", "TFrmConsCli", {.colunas = 4, .naoCadastrado = "Cliente não encontrado!"}};
    TEdit EdtCliente{this, "Cliente", "CLIENTE", {.colunas = 4}};
    TEdit EdtTelefone{this, "telefone :", "TELEFONE", {.colunas = 2}};
    TEdit EdtModelo{this, "Modelo", "APARELHO_MODELO", {.colunas = 4, .grupo = lavanderia ? "" : "Dados do aparelho"}};
    TEdit EdtMarca{this, "Marca", "APARELHO_MARCA", {.colunas = 4}};
    TEdit EdtSerie{this, "Série", "APARELHO_SERIE", {.colunas = 4}};
    TEdit EdtCarroModelo{this, "Modelo", "CARRO_MODELO", {.colunas = 4, .grupo = lavanderia ? "" : "Dados do veículo :"}};
    TEdit EdtCarroMarca{this, "Marca", "CARRO_MARCA", {.colunas = 4}};
    TEdit EdtPlaca{this, "Placa do Veículo", "CARRO_CHASSI", {.colunas = 2}};
    TEdit EdtAno{this, "Ano FAB/MOD", "CARRO_ANO_FAB", {.colunas = 2}};
    TAlignEdit EdtCodRetorno{this, "OS do retorno :", "COD_RETORNO", {.colunas = 2, .novaLinha = true}};
    TRadioGroup RdgRetorno{this, "Retorno", "RETORNO", {{"Sim", "S"}, {"Não", "N"}}, {.colunas = 2}};
};

std::vector<ColunaDaGrade> colunasDosItens();
QColor fundoDoItem(const Linha& item);

class ItensDaOrdem : public Detalhe {
public:
    ItensDaOrdem(Lugar* lugar, bool controlaEstoque);
    void acerta();

    TCodigo EdtCodProd{this, "Código do produto:", "COD_PROD", "TFrmConsProd", {.falta = "Digite o código do produto", .colunas = 5}};
    TEdit EdtDescricao{this, "Descrição :", "DESCRICAO", {.falta = "Digite a descrição", .colunas = 6}};
    TEdit EdtUnid{this, "Unid.", "UNID", {.soLeitura = true, .colunas = 1}};
    TCurrencyEdit EdtQuant{this, "Quant.", "QUANT", {.inicial = 1, .casas = 3, .novaLinha = true, .semNegativo = true}};
    TCurrencyEdit EdtValor{this, "Valor Unid.", "VALOR_UNID", {.casas = 2, .semNegativo = true}};
    TCurrencyEdit EdtDesconto{this, "Desconto :", "DESCONTO", {.casas = 2, .semNegativo = true}};
    TCurrencyEdit EdtTotal{this, "Total do item :", "", {.soLeitura = true, .colunas = 2}};
    TCheckBox CheckCobrar{this, "Cobrar Item", "COBRAR", {.inicial = "S"}};
};

struct HistoricoDaOrdem : Detalhe {
    explicit HistoricoDaOrdem(Lugar* lugar);

    TDateEdit EdtData{
        this, "Data do evento :", "DATA", {.falta = "Digite a data do evento", .inicial = QDate::currentDate(), .colunas = 2}};
    TEdit EdtDescricao{this, "Descrição  do evento :", "DESCRICAO", {.falta = "Digite a descrição do evento", .colunas = 7}};
};

}  // namespace vendas
