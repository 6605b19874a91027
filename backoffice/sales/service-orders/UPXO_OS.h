/*
 * Puts the service orders on one window: a searchable list on one page, and on the other the
 * chosen order, with sub-pages for defect, items, history and closing. The TBotao buttons only
 * forward their click to a private method, so a change of behaviour belongs in that method. The
 * order in hand is the row kept in ficha, and ordem() takes its number from there. Both editavel()
 * and naoGravado() answer from editando_, so a path that enters or leaves editing has to keep that
 * flag right.
 */
#pragma once

#include "core/forms/nao_gravado.h"
#include "paginas_da_ordem.h"
#include "status_da_ordem.h"

// The service orders of the company: their list, and the one under its cursor with items, history and closing.
struct TFrmPXO_OS : TForm, ComNaoGravado {
    // Read once while the window is built and const afterwards, so the label of MemoDefeito and
    // the arguments of Dados and Itens are settled at that moment. It must stay declared above
    // those three, since members are initialised in order of declaration.
    const OpcoesDaEstacao opcoes = opcoesDaEstacao();
    // Works on the same table that ordem_de_servico.cpp changes with its own SQL. After a status
    // change, a recalculation or an export there, the row read here is older than the database
    // until it is read again.
    Ficha ficha{"PXO_ORDEM_SERVICO"};

    Janela janela{this, "Ordem de Serviço", 12};
    TBotao BtnNova{this, "Nova ordem de serviço", "F5", [this] { nova(); }, {.desiste = true}};
    TBotao BtnEditar{this, "Editar ordem de serviço", "F8", [this] { edita(); }, {.desiste = true}};
    TBotao BtnExcluir{this, "Excluir ordem de serviço", "F9", [this] { exclui(); }, {.desiste = true}};
    TBotao BtnSalvar{this, "Salvar alterações", "F6", [this] { salva(); }, {.principal = true}};
    TBotao BtnCancelar{this, "Cancelar alterações", "F7", [this] { cancela(); }, {.desiste = true}};
    TBotao BtnImprimir{this, "Imprimir", "", [this] { imprime(); }, {.novoGrupo = true}};
    TBotao BtnConfigurar{this, "Configurações", "", [this] { configura(); }, {.dica = "Configurações da Ordem de Serviço"}};
    TSair BtnSair{this, "Sair"};

    // Controls take the address of the page they stand on, so a page is declared before its
    // controls. Destruction runs in reverse, which lets the controls go before their page.
    Pagina Consulta{this, "Consulta"};
    TEdit EdtBusca{&Consulta, "Busca :", "", {.colunas = 4, .dica = "Clique no título da coluna a pesquisar", .sempreLivre = true}};
    TDBGrid DBGrid{&Consulta,
        {{"Código", "COD"}, {"Data Entrada", "DATA_ENTRADA"}, {"Data Saida", "DATA_FECHAMENTO"}, {"Status", "STATUS"},
            {"Código do Cliente", "COD_CLI"}, {"Cliente", "CLIENTE"}, {"Telefone", "TELEFONE"}, {"Aparelho", "APARELHO_MODELO"},
            {"Marca do Aparelho", "APARELHO_MARCA"}, {"Série", "APARELHO_SERIE"}, {"Veículo", "CARRO_MODELO"},
            {"Marca do Veículo", "CARRO_MARCA"}, {"Placa", "CARRO_CHASSI"}, {"Ano FAB/MOD", "CARRO_ANO_FAB"}},
        {.chave = {"COD"}, .busca = "COD"}};
    TBotao BtnCancelarOS{&Consulta, "Cancelar OS", "", [this] { cancelaOrdem(); }};
    TBotao BtnAutorizada{
        &Consulta, "Autorizada", "", [this] { decide(vendas::os::autorizada, "Autorização de conserto"); }, {.colunas = 2}};
    TBotao BtnNaoAutorizada{&Consulta, "Não autorizada", "", [this] { decide(vendas::os::naoAutorizada, "Reheição de conserto"); }};
    TBotao BtnRetorno{&Consulta, "Retorno desta OS", "", [this] { retorna(); }};

    Pagina Manutencao{this, "Manutenção"};
    TRotulo Numero{&Manutencao};
    vendas::DadosDaOrdem Dados{&Manutencao, opcoes};
    TBotao BtnExportar{&Dados, "Exportar Para Venda", "", [this] { exporta(); }};

    Pagina Defeito{&Manutencao, "Defeito / OS"};
    // The option changes only the label: with or without stock control the text goes to
    // DEFEITO_RECLAMADO, so the two uses share one column.
    TMemo MemoDefeito{&Defeito, opcoes.ControlaEstoqueOS ? "Defeito reclamado :" : "Serviço Realizado", "DEFEITO_RECLAMADO", {.linhas = 6}};
    TMemo MemoObs{&Defeito, "Observações :", "OBS", {.linhas = 6}};

    Pagina PaginaDosItens{&Manutencao, "Itens / Serviços"};
    vendas::ItensDaOrdem Itens{&PaginaDosItens, opcoes.ControlaEstoqueOS};
    TBotao BtnAnterior{&PaginaDosItens, "Visualizar itens da OS anterior", "", [this] { mostraAnterior(); }, {.desiste = true}};

    Pagina PaginaDoHistorico{&Manutencao, "Histórico interno"};
    vendas::HistoricoDaOrdem Historico{&PaginaDoHistorico};

    Pagina Fechamento{&Manutencao, "Fechamento"};
    TCurrencyEdit EdtProdutos{&Fechamento, "Total Produtos:", "", {.soLeitura = true, .colunas = 2}};
    TCurrencyEdit EdtServicos{&Fechamento, "Total Serviços :", "", {.soLeitura = true, .colunas = 2}};
    // Only the lower bound is kept here. The upper one, the sum of the charged items, is checked
    // by recalculaOrdem when it locks the order.
    TCurrencyEdit EdtDesconto{&Fechamento, "Desconto :", "DESCONTO", {.casas = 2, .colunas = 2, .semNegativo = true}};
    TCurrencyEdit EdtSubTotal{&Fechamento, "Subtotal :", "", {.soLeitura = true, .colunas = 2}};
    TBotao BtnCalcular{&Fechamento, "Finalizar os calculos", "", [this] { salvaParaSeguir(); }, {.novoGrupo = true}};
    TBotao BtnEntregar{&Fechamento, "Entregar pronto", "", [this] { entrega(); }};
    TBotao BtnSemConserto{&Fechamento, "Entregar sem cons.", "", [this] { entregaSemConserto(); }};

    TLegenda legenda;

    TFrmPXO_OS();

    Ficha* fichaDoLugar() override { return &ficha; }
    bool editavel() const override { return editando_; }
    // Items can be unsaved while the order itself is not in edit: with editando_ false and a
    // pending item, editavel() is false but this is still true.
    bool naoGravado() const override { return editando_ || Itens.naoGravado(); }

private:
    void abre(const Linha&) override;
    void acerta() override;
    void fecha() override;
    bool tecla(QKeyEvent& evento) override;

    int ordem() const { return ficha.lida["COD"].inteiro(); }
    QString comandoDaLista(const QString& condicao) const;
    void lista();
    void relista();
    void mostraOrdem(int ordem);
    void mostraTotais(const Linha& ordem);
    void avisaDaVenda(const Linha& ordem);
    void mostraMenu(const QPoint& onde);

    void nova();
    void pedePrimeiroNumero();
    void retorna();
    void comeca(const Linha& aberta);
    void edita();
    void escolheuStatus();
    void salva();
    void salvaParaSeguir();
    void terminaEdicao();
    void cancela();
    void exclui();

    // Takes the status the order is expected to leave as well as the new one, the same pair that
    // vendas::mudaStatus needs.
    void passa(const vendas::StatusDaOrdem& de, const vendas::StatusDaOrdem& para, const QString& historico);
    void decide(const vendas::StatusDaOrdem& status, const QString& titulo);
    void cancelaOrdem();
    void entrega();
    void entregaSemConserto();
    void exporta();
    void mostraAnterior();
    void configura();
    void imprime();

    bool editando_ = false;
    bool inserindo_ = false;  // in the first edit of an order, which cancelling deletes
    bool permitido_ = false;
    bool listaInteira_ = false;  // no search has narrowed it
    bool itensMudaram_ = false;  // in a transaction that may still fail
    QStringList historicos_;     // of the status box, until the save
};
