#pragma once

#include "backoffice/receivables/boletos/boletos.h"
#include "cheques_do_cliente.h"
#include "core/forms/filtros.h"

// Where a customer pays his instalments. With COD_CLI it begins on his.
struct TFrmContasRecRec : TForm {
    TFrmContasRecRec();

    Janela janela{this, "Contas a Receber [Recebimento]", 12};
    Filtros filtros{this};
    TRadioGroup RdgModo{&filtros, "Consultar por", "", {{"Cliente"}, {"Documento"}}, {.colunas = 2}};
    TCodigo EdtCodCli{&filtros, "Cód.Cliente", "", "TFrmConsCli", {.colunas = 5}};
    TEdit EdtCredito{&filtros, "Crédito", "", receber::soLido(1)};
    TEdit EdtDocumento{&filtros, "Documento", "", {.tamanho = 20, .colunas = 6}};
    TDateEdit EdtDataRec{&filtros, "Recebidas Após", "", {.inicial = QDate::currentDate(), .colunas = 2}};
    TDateEdit EdtDataJuros{&filtros, "Data.Ref.p/Juros", "", {.inicial = QDate::currentDate(), .colunas = 2}};
    TEmpresas CheckEmp{&filtros, "R.COD_EMP + 0", {.inicial = "S", .colunas = 2, .novaLinha = true}};
    TCheckBox CheckSemJuros{&filtros, "Não Calcular Juros", "", {.colunas = 2}};
    TBotao BtnOK{&filtros, "&OK", "", [this] { mostraPagina(AReceber); }};
    TBotao BtnSituacao{&filtros, "&Alterar Situação Cliente", "", [this] { alteraSituacao(); }};

    Pagina Crediario{this, "Crediário Próprio"};
    Pagina AReceber{&Crediario, "A Receber"};
    TDBGrid DBGAReceber{&AReceber, {}, {.linhas = 6, .varias = true, .chave = {"COD_CTR", "SEQUENCIA_CTR"}}};
    Pagina Recebidas{&Crediario, "Recebidas"};
    TDBGrid DBGRecebidas{&Recebidas, {}, {.linhas = 6, .chave = {"COD_CTR", "SEQUENCIA_CTR"}}};
    Pagina Boletos{&Crediario, "Boletos"};
    TDBGrid DBGBoletos{&Boletos, {}, {.linhas = 6, .varias = true, .chave = {"COD"}}};
    TCurrencyEdit LBruto{&Crediario, "Total Bruto:", "", receber::soLido(2, "Informações do Cliente")};
    TCurrencyEdit LAcrescimo{&Crediario, "Acréscimo:", "", receber::soLido(2)};
    TCurrencyEdit LDesconto{&Crediario, "Desconto:", "", receber::soLido(2)};
    TCurrencyEdit LDevolucao{&Crediario, "Devolução:", "", receber::soLido(2)};
    TCurrencyEdit LLiquido{&Crediario, "Total a Receber:", "", receber::soLido(2)};
    TCurrencyEdit LLimite{&Crediario, "Limite Crédito:", "", receber::soLido(2)};
    TCurrencyEdit LDevedor{&Crediario, "Saldo Devedor:", "", receber::soLido(2)};
    TCurrencyEdit LSaldo{&Crediario, "Saldo Atual:", "", receber::soLido(2)};
    TCurrencyEdit LAtrasado{&Crediario, "Total Atrasado:", "", receber::soLido(2)};
    TEdit LSituacao{&Crediario, "Situação:", "", receber::soLido(2)};
    receber::ChequesDoCliente Cheques{this};

    TBotao BtnReceber{this, "&Receber", "", [this] { recebeSelecionadas(); }, {.principal = true}};
    TBotao BtnSelecionar{this, "Se&lecionar", "", [this] {
                             DBGAReceber.vaiPara(0);
                             DBGAReceber.selectAll();
                         }};
    TBotao BtnDevolucao{this, "&Devolução", "", [this] { devolveMercadoria(); }};
    TBotao BtnObservacao{this, "O&bservação", "", [this] { anotaObservacao(); }};
    TBotao BtnExtrato{this, "&Extrato", "", [this] { extrato(); }};
    TBotao BtnRecibo{this, "Rec.&Pagto.", "", [this] { pedeRecibo(); }};
    TBotao BtnItens{this, "&Itens", "", "TFrmContasRecItens", [this] { return Linha{{"COD_VEN", parcelaAtual()["COD_VENDA"]}}; }};
    TBotao BtnDadosVenda{this, "Dados &Venda", "", [this] { mostraVenda(); }};
    TBotao BtnFicha{this, "&Ficha", "", [this] {
                        Tela::executa("TFrmCadCli", {{"COD_CLI", EdtCodCli}});
                        rele();
                    }};
    TBotao BtnLancar{this, "La&nçar", "", [this] {
                         Tela::executa(Cheques.atual() ? "TFrmCadCheque" : "TFrmLancContasReceber");
                         rele();
                     }};
    TBotao BtnGeraBoletos{this, "Gerar Boletos", "", [this] { comAsSelecionadas(receber::geraBoletos); }};
    TBotao BtnExcluiBoleto{this, "Excluir Boleto", "", [this] { comAsSelecionadas(receber::excluiBoletos); }};
    TBotao BtnImprimeBoletos{this, "Imprimir Boletos", "", [this] { receber::imprimeBoletos(DBGBoletos.selecionadas()); }};
    TSair BtnSair{this};

    void demonstra() override;

private:
    void abre(const Linha& valores) override;
    void acerta() override;
    bool tecla(QKeyEvent& evento) override;

    bool porCliente() const { return RdgModo.indice() == 0; }
    Campo& procurado() { return porCliente() ? static_cast<Campo&>(EdtCodCli) : EdtDocumento; }
    bool naPagina(const Pagina& pagina) const { return Crediario.atual() && pagina.atual(); }
    Linha parcelaAtual() const { return (AReceber.atual() ? DBGAReceber : DBGRecebidas).atual(); }

    void esvazia();
    void mudouDeCliente();
    void mostraPagina(Pagina& pagina);
    void lista();
    void rele();
    void leCliente();
    FiltrosDaLista filtrosDaBusca() const;
    void listaAbertas();
    void leAbertas();
    void listaRecebidas();
    void listaBoletos();
    void mostraTotais(const receber::Totais& totais);
    void mostraSituacao(const QString& seLiberado);

    void recebeSelecionadas();
    void devolveMercadoria();
    void anotaObservacao();
    void extrato();
    void ofereceRecibo(const Tabela& recebidas);
    void pedeRecibo();
    void mostraVenda();
    void alteraSituacao();
    void comAsSelecionadas(void (*trabalho)(const std::vector<Linha>&));

    Linha cliente_;
    Valor devedor_;                       // whose instalments were listed last
    std::optional<QDate> recebidasApos_;  // what "Recebidas Após" held before it showed an earlier receipt of this customer
    bool virando_ = false;
};
