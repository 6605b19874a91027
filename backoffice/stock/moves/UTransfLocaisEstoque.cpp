#include "backoffice/stock/base/UDocumentoDeEstoque.h"

// Entered once: nothing alters or reopens a transfer. The items take both locations from their head, in the database.
struct TFrmTransfLocaisEstoque : TFrmDocumentoDeEstoque {
    Cadastro cadastro{this, "Transferência entre Locais de Estoque", "TRANSFERENCIA_LOCAL_ESTOQUE", "M014",
        {.erro = "Erro ao Gravar o Lançamento",
            .erroExcluir = "Erro ao Excluir o Lançamento",
            .confirma = "Confirma a Exclusão do Lançamento?",
            .colunas = 9}};
    TAlignEdit EdtCodigo{this, "Código", "CODIGO"};
    TDateEdit EdtData{this, "Data", "DATA", {.inicial = QDate::currentDate(), .soLeitura = true}};
    TCodigo EdtCodOrigem{this, "Origem", "CODIGO_LOCAL_ORIGEM", "TFrmConsLocaisEstoque"};
    TCodigo EdtCodDestino{this, "Destino", "CODIGO_LOCAL_DESTINO", "TFrmConsLocaisEstoque", {.colunas = 4}};

    Detalhe Itens{this, "Itens", "ITENS_TRANSF_LOCAIS_ESTOQUE",
        {.colunas = {{"ORD", "ORDEM"}, {"COD.PROD.", "COD_PRO"}, {"PRODUTO", "NOME_PRO"}, {"QUANT.", "QUANT"}, {"UND.", "DESCRICAO"}},
            .sql = "SELECT I.*, P.NOME_PRO, U.DESCRICAO FROM ITENS_TRANSF_LOCAIS_ESTOQUE I LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO "
                   "LEFT JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA",
            .edita = false,
            .linhas = 8}};
    TCodigo EdtCodPro{&Itens, "Produto", "COD_PRO", "TFrmConsProd", {.colunas = 6}};
    TCurrencyEdit EdtEstoqueOrigem{&Itens, "Estoque Origem", "", {.casas = 3, .soLeitura = true}};
    TCurrencyEdit EdtEstoqueDestino{&Itens, "Estoque Destino", "", {.casas = 3, .soLeitura = true}};
    TCurrencyEdit EdtQuant{&Itens, "Quantidade", "QUANT", {.inicial = 1}};

    TFrmTransfLocaisEstoque() {
        BtnAlterar.mostra(false);
        Itens.numeroNoGravaVaiPara(EdtQuant);
        EdtCodPro.aoAchar([this](const Linha& produto) {
            comErro("Erro ao buscar o estoque do produto", [&] {
                EdtEstoqueOrigem = BuscaEstoqueLocal(produto, EdtCodOrigem);
                EdtEstoqueDestino = BuscaEstoqueLocal(produto, EdtCodDestino);
            });
        });
        Itens.confere([this] {
            exige(!EdtCodPro.vazio(), "", EdtCodPro);
            exige(EdtQuant != 0, "Digite a quantidade", EdtQuant);
        });
    }

    static Valor BuscaEstoqueLocal(const Linha& produto, const Valor& local) {
        return leValor("SELECT ESTOQUE FROM ESTOQUE WHERE COD_PRO = :P AND COD_EMP = :CODEMP AND CODIGO_LOCAL_ESTOQUE = :L",
            {{"P", produto["COD_PRODUTO_ESTOQUE"]}, {"L", local}});
    }

    void novo() override {
        const Linha parametros = parametrosDaEmpresa();
        EdtCodOrigem = parametros["DEFAULT_LOCAL_ORIGEM"];
        EdtCodDestino = parametros["DEFAULT_LOCAL_DESTINO"];
        for (TCodigo* local : {&EdtCodOrigem, &EdtCodDestino}) exige(!local->linha().vazia(), "Local de Estoque não Cadastrado", *local);
    }

    void confere() override {
        exige(!EdtCodOrigem.vazio() && !EdtCodDestino.vazio(), "Verifique os campos obrigatórios", EdtCodOrigem);
        exige(EdtCodOrigem.codigo() != EdtCodDestino.codigo(), "Local de Estoque de Origem igual o de Destino", EdtCodOrigem);
    }

    Linha calculadas() override { return {{"DATA", QDate::currentDate()}, {"COD_USU", sessao().iCodUsu}}; }
};

static Tela tela = Tela::de<TFrmTransfLocaisEstoque>();
