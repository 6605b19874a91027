#pragma once

#include "backoffice/stock/purchases/nota_repetida.h"
#include "fiscal/nfe-component/componente_nfe.h"
#include "nota_do_fornecedor.h"
#include "paginas_da_nota.h"

// Turns the supplier's file, ARQUIVO, into a purchase entry.
class TImportXML : public TForm {
public:
    TImportXML();

    Janela janela{this, "ImportXML", 12};
    TCodigo EdtCodTipo{this, "Tipo de Entradas", "", "TFrmConsTipoES", {.colunas = 5, .naoCadastrado = tipoDesconhecido}};
    TEdit Arquivo1{this, "Arquivo XML Aberto :", "", {.letras = Op::ComoDigitado, .soLeitura = true, .colunas = 7}};

    estoque::PaginaDaNota Nota{this, "Dados da nota"};
    estoque::PaginaDoFornecedor Fornecedor{this, "Fornecedor"};
    estoque::PaginaDaTransportadora Transp{this, "Transportadora"};

    Pagina Faturas{this, "Faturas/Duplicatas"};
    TDBGrid Dup{&Faturas, {{"Ordem", "COD"}, {"Documento", "DOC"}, {"Vencimento", "VENC"}, {"Valor", "VALOR", 0, ",#0.00"}}};

    Pagina Produtos{this, "Produto/Serviços"};
    TDBGrid Items{&Produtos, colunasDosItens(), {.chave = {"SEQ"}}};
    TBotao BtnFator{&Produtos, "Editar Fator de conversão", "F4", [this] { editaFator(); }, {.naFolha = true, .colunas = 3}};
    TBotao BtnAssociar{&Produtos, "Associar a outro Produto", "F7", [this] { trocaProduto(); }, {.naFolha = true, .colunas = 3}};

    Pagina Processa{this, "Processa"};
    TDBGrid Process{
        &Processa, {{"Cód.", "COD"}, {"Tabela", "TABELA"}, {"Problema", "PROBLEMA"},
                       {.titulo = "Produto na Nota", .texto = [this](const Linha& problema) { return produtoDe(problema); }},
                       {.titulo = "Ação", .campo = "ACAO", .largura = 17, .editavel = true, .escolhas = acoes()}, {"Item", "COD_SEQ"}}};
    TBotao BtnExecutar{&Processa, "Executar Ações", "F8", [this] { executaAcoes(); }, {.naFolha = true, .colunas = 2}};
    TBotao BtnSalvar{&Processa, "Salvar a Nota", "F6", [this] { salva(); }, {.naFolha = true, .colunas = 2}};

    TBotao BtnProcessar{this, "Processar", "F5", [this] { processa(); }, {.principal = true}};
    TBotao BtnVisualizar{this, "Visualizar", "", [this] { visualiza(); }};
    TSair BtnSair{this};

private:
    static constexpr char tipoDesconhecido[] = "Tipo não Cadastrado";
    static QStringList acoes() { return {"CADASTRAR", "ASSOCIAR", "SEM ACAO"}; }
    static std::vector<ColunaDaGrade> colunasDosItens();
    QString produtoDe(const Linha& problema) const;

    void abre(const Linha& valores) override;
    void acerta() override;
    bool carrega();
    void leCampos();
    void processa();
    void trocaAcao();
    void executaAcoes();
    void executaAcao(const Linha& problema);
    void associa(int indice);
    void editaFator();
    void trocaProduto();
    void visualiza();
    void confirmaNota();
    void confirmaContagem();
    void salva();

    ComponenteNFe nfe_;
    estoque::NotaDoFornecedor nota_;
    estoque::NotaRepetida repetida_;
    bool PODE_IMPORTAR = false;
};
