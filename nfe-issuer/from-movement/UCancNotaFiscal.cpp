#include "core/forms/ficha.h"
#include "nota_do_movimento.h"

namespace {

struct TFrmCancNotaFiscal : TForm {
    Janela janela{this, "Cancelamento de Nota Fiscal"};
    Ficha ficha;
    TAlignEdit EdtNum{this, "Número da Nota", "", {.tamanho = 9, .colunas = 2}};
    TBotao BtnOK{this, "&OK", "", [this] { busca(); }, {.naFolha = true}};
    TAlignEdit EdtCod{this, "Código", "COD_NF", {.soLeitura = true, .novaLinha = true}};
    TDateEdit EdtEmissao{this, "Emissão", "DATA_EMISSAO_NF", {.soLeitura = true}};
    TDateEdit EdtSaida{this, "Saída", "DATA_SAIDA_NF", {.soLeitura = true}};
    TCurrencyEdit EdtTotal{this, "Total da Nota", "VALOR_TOTAL_NF", {.soLeitura = true, .colunas = 2}};
    TEdit EdtCli{this, "Cliente/Fornecedor", "NOME", {.soLeitura = true, .colunas = 6}};
    TBotao BtnCancela{this, "&Cancelar", "", [this] { cancela(); }, {.principal = true}};
    TSair BtnSair{this};

    Ficha* fichaDoLugar() override { return &ficha; }
    void acerta() override { BtnCancela.libera(!EdtCod.vazio()); }

    void busca() {
        ficha.mostra({});
        exige(!EdtNum.vazio(), "Digite o número da Nota Fiscal", EdtNum);
        const Linha nota = leLinha(
            "SELECT N.COD_NF, N.DATA_EMISSAO_NF, N.DATA_SAIDA_NF, N.VALOR_TOTAL_NF, N.CANCELADA_NF, COALESCE(F.RAZAO_FOR, C.NOME_CLI) NOME "
            "FROM NOTA_FISCAL N LEFT JOIN CLIENTE C ON C.COD_CLI = N.COD_CLI LEFT JOIN FORNECEDOR F ON F.COD_FOR = N.COD_FOR "
            "WHERE N.NUMERO_NOTA_NF = :NUMERO AND N.COD_EMP = :CODEMP ORDER BY N.COD_NF",
            {{"NUMERO", EdtNum}});
        exige(!nota.vazia() && !nota["CANCELADA_NF"].sim(), "Nota Fiscal não encontrada ou cancelada", EdtNum);
        ficha.mostra(nota);
    }

    void cancela() {
        if (!pergunta("Confirma?", "Atenção", Resposta::Nao)) return;
        const int codigo = EdtCod.codigo();
        ficha.mostra({});
        EdtNum.limpa();
        EdtNum.focaliza();
        comErro("Erro ao efetuar o processo", [&] { escreve([&](Transacao& t) { cancelaNotaEMovimento(t, codigo); }); });
    }
};

Tela tela = Tela::de<TFrmCancNotaFiscal>();

}  // namespace
