#include "core/forms/ficha.h"

namespace {

struct TfrmConfigPostos : TForm {
    Janela janela{this, "Configurador Postos", 9};

    Ficha config{"POSTO_CONFIG"};
    Pagina Concentrador{this, "Concentrador", &config};
    TRadioGroup RdgConcentrador{&Concentrador, "Concentrador", "CONCENTRADOR", {{"CompanyTec", 0}, {"VW Tech", 1}}, {.colunas = 3}};
    TRadioGroup RdgComunicacao{&Concentrador, "Tipo de Comunicação", "TIPO_COMUNICAO", {{"Serial", 0}, {"TCP/IP", 1}}, {.colunas = 3}};
    TEdit EdtPorta{&Concentrador, "Porta de Comunicação Serial/TCP :", "PORTA", {.colunas = 3, .novaLinha = true}};
    TEdit EdtIp{&Concentrador, "IP Concentrador :", "IPCONCENTRADOR", {.colunas = 3}};
    TAlignEdit EdtVelocidade{&Concentrador, "Velocidade Porta COM :", "VELOCIDADE", {.colunas = 2}};
    TBotao BtnSalvar{&Concentrador, "Sal&var", "", [this] { salva(); }, {.naFolha = true, .novoGrupo = true}};
    TBotao BtnCancelar{&Concentrador, "&Cancelar", "", [this] { config.le(daEmpresa()); }, {.desiste = true, .naFolha = true}};

    Pagina PaginaDosTanques{this, "Tanques"};
    Detalhe Tanques{&PaginaDosTanques, "", "POSTO_TANQUES",
        {.colunas = {{"Tanque", "COD_TAQ"}, {"Cod. Produto", "COD_PRO"}, {"Descrição", "DESC_CUPOM"}, {"Capacidade", "CAPACIDADE"},
             {"Saldo Inicial", "SALDO_INICIAL"}},
            .sql = "SELECT T.*, P.DESC_CUPOM FROM POSTO_TANQUES T LEFT JOIN PRODUTO P ON P.COD_PRO = T.COD_PRO"}};
    TAlignEdit EdtTanque{&Tanques, "Código do tanque :", "COD_TAQ", {.colunas = 2}};
    TCodigo EdtProduto{&Tanques, "Código do Produto :", "COD_PRO", "TFrmConsProd", {.colunas = 7}};
    TCurrencyEdit EdtCapacidade{&Tanques, "Capacidade :", "CAPACIDADE", {.colunas = 2}};
    TCurrencyEdit EdtSaldo{&Tanques, "Saldo Inicial :", "SALDO_INICIAL", {.colunas = 2}};

    Pagina PaginaDosBicos{this, "Bicos"};
    Detalhe Bicos{&PaginaDosBicos, "", "POSTO_BICOS",
        {.colunas = {{"Bico", "CODIGO_BICO"}, {"Tanque", "COD_TAQ"}, {"Cod Fisico do Bico", "CODIGO_FISICO"}, {"Dec. Preço", "CASA_PRECO"},
             {"Dec. Volume", "CASA_VOLUME"}, {"Dec. Encerrante", "CASA_ENCERRANTE"}}}};
    TAlignEdit EdtTanqueDoBico{&Bicos, "Código do Tanque :", "COD_TAQ", {.obrigatorio = true, .colunas = 2, .chaveDigitada = true}};
    TAlignEdit EdtBico{&Bicos, "Código do Bico :", "CODIGO_BICO", {.obrigatorio = true, .colunas = 2, .chaveDigitada = true}};
    TEdit EdtFisico{&Bicos, "Código do Fisico :", "CODIGO_FISICO", {.colunas = 2}};
    TAlignEdit EdtCasasDoPreco{&Bicos, "Dec. Preço", "CASA_PRECO", {.colunas = 2, .novaLinha = true}};
    TAlignEdit EdtCasasDoVolume{&Bicos, "Dec. Volume", "CASA_VOLUME", {.colunas = 2}};
    TAlignEdit EdtCasasDoEncerrante{&Bicos, "Dec. Encerrante :", "CASA_ENCERRANTE", {.colunas = 2}};

    Pagina PaginaDasBombas{this, "Bombas"};
    Detalhe Bombas{&PaginaDasBombas, "", "POSTO_BOMBAS",
        {.colunas = {{"Cod. Bomba", "COD_BOMBA"}, {"Série", "SERIE"}, {"Fabricante", "FABRICANTE"}, {"Modelo", "MODELO"},
             {"Tipo Medição", "MEDICAO"}, {"Lacre", "NUM_LACRE"}, {"Data da Aplicação", "DT_APLICACAO"}},
            .sql = "SELECT B.*, TRIM(DECODE(B.TIPO_MEDICAO, 0, 'Digital', 1, 'Analógica')) MEDICAO FROM POSTO_BOMBAS B"}};
    TAlignEdit EdtBomba{&Bombas, "Código da Bomba :", "COD_BOMBA", {.colunas = 2}};
    TEdit EdtSerie{&Bombas, "Série :", "SERIE", {.colunas = 3}};
    TEdit EdtFabricante{&Bombas, "Fabricante :", "FABRICANTE", {.colunas = 4}};
    TEdit EdtModelo{&Bombas, "Modelo :", "MODELO", {.colunas = 3}};
    TComboBox ComboMedicao{&Bombas, "Tipo Medição :", "TIPO_MEDICAO", {{"Digital", 0}, {"Analógica", 1}}, {.colunas = 2}};
    TEdit EdtLacre{&Bombas, "Lacre", "NUM_LACRE", {.colunas = 2}};
    TDateEdit EdtAplicacao{&Bombas, "Data Aplicação :", "DT_APLICACAO", {.colunas = 2}};
    TSair BtnSair{this};

    static Linha daEmpresa() { return {{"COD_EMP", sessao().iEmp}}; }

    TfrmConfigPostos() {
        PaginaDosTanques.aoMostrar([this] { Tanques.lista(); });
        PaginaDosBicos.aoMostrar([this] { Bicos.lista(); });
        PaginaDasBombas.aoMostrar([this] { Bombas.lista(); });
    }

    void abre(const Linha&) override {
        config.le(daEmpresa());
        for (Detalhe* lista : {&Tanques, &Bicos, &Bombas}) lista->liga(daEmpresa());
    }

    void salva() {
        config.confere();
        config.salva(daEmpresa(), {});
        config.le(daEmpresa());
        anuncia("Concentrador gravado");
    }
};

Tela tela = Tela::de<TfrmConfigPostos>();

}  // namespace
