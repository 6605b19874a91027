#pragma once

#include "campo_de_margem.h"
#include "historico_do_produto.h"
#include "pagina_da_balanca.h"
#include "pagina_de_entrada.h"
#include "pagina_fiscal.h"
#include "preco_a_prazo.h"

// A stored product opens ready to be altered. With "FATOR" among its values it begins at its purchase quantity, and closes once saved.
struct TFrmCadProduto : TFrmCadastroNovo {
    Cadastro cadastro{
        this, "Cadastro de Produto", "PRODUTO", "C007", {.erro = "Erro ao Gravar o Produto", .colunas = 12, .consulta = "TFrmConsProd"}};
    TBotao BtnReplicar{this, "Replicar", "F10", [this] { replica(); }, {.desiste = true, .dica = "Novo produto com os dados deste (F10)"}};

    Pagina Produto{this, "Produto"};
    TAlignEdit cod_pro{&Produto, "Código", "COD_PRO", {.grupo = "Informações do Produto"}};
    TEdit EdtCodBarra{&Produto, "Cód.Barras", "CODIGO_BARRA_PRO"};
    TComboBox ComboTipo{&Produto, "Tipo Produto", "CODIGO_TIPO", {}, {.colunas = 3}};
    TComboBox ComboTipoProducao{&Produto, "Tipo Produção", "TIPO_PRODUCAO", {{"PRÓPRIA", "P"}, {"TERCEIROS", "T"}}, {.colunas = 2}};
    TCheckBox CheckAtivo{&Produto, "Ativo", "ATIVO_PRO"};
    TCheckBox CheckComplemento{&Produto, "Complemento na Descrição", "COMPLEMENTO_PRO", {.colunas = 3}};
    TEdit EdtNome{&Produto, "Produto", "NOME_PRO", {.obrigatorio = true}};
    TEdit EdtDescCupom{&Produto, "Desc. Cupom", "DESC_CUPOM", {.obrigatorio = true}};
    TEdit EdtNCM{&Produto, "Cod.NCM", "COD_NCM", {.letras = Op::SoDigitos}};
    TEdit edtCEST{&Produto, "CEST [F2]", "CEST", {.letras = Op::SoDigitos}};
    TCurrencyEdit edtAliqIBPTNac{&Produto, "Aliq. IBPT (%)", "ALIQ_IBPT_NAC"};
    TEdit EdtRef{&Produto, "Referência", "REFERENCIA_PRO", {.colunas = 2}};
    TEdit EdtLoc{&Produto, "Localização", "LOCALIZACAO_PRO"};
    TEdit edtTamanho{&Produto, "Tamanho", "TAMANHO", {.colunas = 1}};
    TEdit edtCor{&Produto, "Cor", "COR", {.colunas = 3}};
    TDateEdit EdtDataValidade{&Produto, "Validade", "DATA_VALIDADE"};
    TCurrencyEdit edtCusto{&Produto, "Custo Final", "PRECO_CUSTO", {.casas = 2, .grupo = "Preços", .semNegativo = true}};
    TMargem edtPercMargem{&Produto, "Margem Bruta %", "PERC_MARGEM_BRUTA"};
    TCurrencyEdit EdtValor{&Produto, "Preço Varejo", "VALOR_PRO", {.semNegativo = true}};
    TCurrencyEdit EdtVarejoPrazo{&Produto, "Varejo a Prazo", "PRECO_PRAZO_PRO", {.semNegativo = true}};
    TCurrencyEdit EdtPromocao{&Produto, "Promoção Varejo", "PROMOCAO_PRO", {.semNegativo = true}};
    TCurrencyEdit edtPrecoAtacado{&Produto, "Preço Atacado", "VALOR_ATACADO", {.semNegativo = true}};
    TCurrencyEdit EdtComissao{&Produto, "Comissao(%)", "COMISSAO_PRO"};
    TCurrencyEdit EdtMargem{&Produto, "Margem Lucro (%)", "MARGEM_LUCRO_PRO"};

    TCodigo cod_lab{
        &Produto, "Fabricante", "COD_LAB", "TFrmConsLab", {.obrigatorio = true, .grupo = "Fabricante / Seção / Grupo / Sub-Grupo"}};
    TCodigo Cod_sec{&Produto, "Seção", "COD_SEC", "TFrmConsSecao", {.obrigatorio = true}};
    TCodigo EdtCodGrupo{&Produto, "Grupo", "COD_GRUPO", "TFrmConsGrupo", {.dentro = {&Cod_sec}}};
    TCodigo EdtCodSubGrupo{&Produto, "SubGrupo", "SUB_GRUPO", "TFrmConsSubGrupo",
        {.dentro = {&Cod_sec, &EdtCodGrupo}, .naoCadastrado = "Sub-Grupo não Cadastrado"}};

    TCodigo EdtCodSetorEstoque{&Produto, "Setor", "CODIGO_SETOR_ESTOQUE", "TFrmConsSetorEstoque",
        {.obrigatorio = true, .colunas = 2, .grupo = "Estoque", .naoCadastrado = "Setor de Estoque não Cadastrado"}};
    TCurrencyEdit EdtEstMin{&Produto, "Estoque Mínimo", "ESTOQUE_MINIMO_PRO"};
    TCurrencyEdit edtEstAtual{&Produto, "Estoque Atual", "", {.casas = 3, .soLeitura = true}};
    TCheckBox CheckControlaEstoque{&Produto, "Controla Estoque", "CONTROLA_ESTOQUE_PRO"};

    TCodigo EdtCodUndEntrada{&Produto, "Und.Entrada", "CODIGO_UNIDADE_ENTRADA", "TFrmConsUnidadeMedida",
        {.obrigatorio = true, .colunas = 2, .grupo = "Unidade de Entrada / Saída"}};
    TCodigo EdtCodUndSaida{&Produto, "Und.Saída", "CODIGO_UNIDADE_SAIDA", "TFrmConsUnidadeMedida", {.obrigatorio = true, .colunas = 2}};
    TCurrencyEdit EdtQuantEnt{&Produto, "Qtde Entrada", "QUANT_UNIDADE_ENTRADA",
        {.obrigatorio = true, .dica = "Quantas unidades de estoque vêm em uma unidade de entrada", .semNegativo = true}};
    TCurrencyEdit edtFator{&Produto, "Fator Conversão", "FATOR_CONVERSAO", {.dica = "Não converte as entradas: isso faz a Qtde Entrada"}};

    TCheckBox CheckTabela{&Produto, "Imprimir na Tabela de Preço", "SAIR_TABELA_PRECO", {.colunas = 2, .grupo = "Outros"}};
    TCheckBox chkAndroid{&Produto, "Visualiza no Android", "ANDROID_VISUALIZA", {.colunas = 2}};
    TCheckBox chkVendaFrac{&Produto, "Não permite venda Fracionada", "NAO_PERMITE_FRAC", {.colunas = 3, .grupo = "Restaurante"}};
    TCheckBox chkComisaoGarcon{&Produto, "Não cobrar comissão garçon", "NAO_COBRAR_GARCON", {.colunas = 2}};
    TCheckBox chkBaixaComposicao{&Produto, "Baixar composição do produto na venda", "COMPOSICAO_VENDA", {.colunas = 3}};

    PaginaFiscal Fiscal{this, ComboTipoProducao};
    PaginaDaBalanca Balanca{this, cod_pro};

    Pagina Foto{this, "Foto"};
    TImage Image{&Foto, "Foto", "CAMINHO_FOTO_PRO"};

    Pagina Historico{this, "Ultima Compra/Venda"};
    HistoricoDoProduto historico{&Historico};

    Pagina Observacoes{this, "Observações"};
    TMemo edtOBS{&Observacoes, "Observações :", "OBS", {.linhas = 12}};

    PaginaDeEntrada Entrada{this};

    Pagina Estoque{this, "Estoque"};
    TCodigo EdtProdEstoque{&Estoque, "Produto Estoque", "COD_PRODUTO_ESTOQUE", "TFrmConsProd",
        {.colunas = 6, .dica = "O produto cujo estoque este movimenta; em branco, o próprio"}};

    Pagina Restaurante{this, "Restaurante"};
    TCheckBox ChkCopa{&Restaurante, "Alertar No Modulo Copa", "ALERTA_COPA"};
    TCheckBox ChkCozinha{&Restaurante, "Alertar No Modulo Cozinha", "ALERTA_COZINHA"};
    TTimeEdit edtTempoPreparo{&Restaurante, "Tempo de Preparo", "TEMPO_PREPARO"};

    TFrmCadProduto();

protected:
    void abre(const Linha& valores) override;
    void consultaRegistro() override;
    void limpo() override;
    void novo() override;
    void alterando() override {
        Produto.revela();
        EdtNome.focaliza();
    }
    void mostrado() override;
    void acerta() override;
    void confere() override;
    Linha calculadas() override;
    void grava(Transacao& t) override;
    void gravado() override;

private:
    void replica();
    void comecaProduto(const Linha& parametros);
    void saiDoNome();
    void saiDoCusto();
    void acertaMargem();
    QString duvidaDaMargemDigitada() const;
    void precificaPelaMargem(bool confirmada);
    void confirmaPrecos();
    void buscaIbpt();
    void buscaCest();
    void guardaFoto();
    void exigeBarraLivre(const QString& barra);
    QString recusaDoProdutoDeEstoque() const;
    void avisaParaContar() const;

    PrecoAPrazo prazo_{EdtValor, EdtVarejoPrazo};
    QString nomeAntes_;
    bool fechaAoGravar_ = false, controladoDeNovo_ = false;
    bool valeAMargem_ = false;  // typed after the price, and so gives it again when the cost changes
    bool margemSemCusto_ = false, margemConfirmada_ = false, soOPrazo_ = false;  // what was asked and confirmed once in this window
};
