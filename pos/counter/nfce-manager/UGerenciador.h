#pragma once

#include "acoes_da_nfce.h"
#include "core/forms/filtros.h"
#include "core/forms/telas.h"
#include "eventos_da_nfce.h"

// This register's NFC-e, and all that the counter left to be done about them.
class TfrmGerenciador : public TForm {
public:
    TfrmGerenciador();

    Janela janela{this, "Gerenciador de NFCe", 12};
    Filtros filtros{this};
    TPeriodo Periodo{&filtros, "Período", "V.DATA_VEN"};
    TFiltro ComboStatus{&filtros, "Status",
        {{"Todas"}, {"Canceladas", "V.NFCE_CANCELADA = 'S'"}, {"Emitidas em Contingência", "V.OFFLINE = 1"}}, {.colunas = 2}};
    TAlignEdit edtNota{&filtros, "Número da Nota", "", {.tamanho = 9}};
    TBotao BtnFiltrar{&filtros, "&Filtrar", "F5", [this] {
                          lista();
                          DBGrid.focaliza();
                      }};
    TDBGrid DBGrid{this, colunasDaLista(), {.linhas = 8, .chave = {"COD_VEN"}}};
    TDBGrid GridEnvios{this, {{"Número", "NUMERO"}, {"Status", "STATUS"}, {"Motivo", "XMOTIVO"}},
        {.linhas = 5, .colunas = 10, .grupo = "Status dos Envios"}};
    TBotao BtnFecharEnvios{this, "Fec&har", "",
        [this] {
            GridEnvios.esvazia();
            DBGrid.focaliza();
        },
        {.naFolha = true, .colunas = 2}};
    TLegenda legenda{this, {{"NFCe Enviadas", Icone::Visto}, {"NFCe Canceladas", Icone::Cruz}, {"NFCe Offline", Icone::Espera},
                               {"NFCe Inutilizada", Icone::Cadeado}}};

    static inline const OpBotao naFolha{.naFolha = true, .colunas = 2};
    TBotao BtnEnviar{this, "&Validar e Enviar", "", naVenda([this](const Linha& venda) { validaEEnvia(venda); }),
        {.principal = true, .naFolha = true, .novoGrupo = true, .colunas = 2}};
    TBotao BtnConsultar{this, "C&onsulta NFC-e", "", naVenda(consulta), naFolha};
    TBotao BtnImprimir{this, "&Imprimir DANFCe", "", naVenda(pos::ImprimeNFCe), naFolha};
    TBotao BtnCancelar{this, "&Cancelar NF-e", "", naVenda(cancela), naFolha};
    TBotao BtnInutilizar{this, "Inuti&lizar Numeração", "", naVenda(inutiliza), naFolha};
    TBotao BtnServico{this, "Consulta &WebService", "", pos::ConsultaWebService, naFolha};
    TBotao BtnPendentes{this, "&Enviar Notas Pendentes", "", [this] { enviaPendentes(); }, naFolha};
    TBotao BtnConsPendentes{this, "Cons. &Pendentes", "", [this] { consultaPendentes(); }, naFolha};
    TBotao BtnNotasMes{this, "&Notas Mes", "", [this] { copiaNotas(); }, naFolha};
    TBotao BtnContabil{this, "&Gereciador Contábil", "", "TFrmGerOnvioPDV", {}, naFolha};
    TBotao BtnUtilitarios{this, "&Utilitários", "F10", [this] { mostraUtilitarios(); }, naFolha};
    TSair BtnSair{this};

    void geraVendasParaInutilizacao();

private:
    static std::vector<ColunaDaGrade> colunasDaLista();
    static void consulta(const Linha& venda);
    static void cancela(const Linha& venda);
    static void inutiliza(const Linha& venda);
    void abre(const Linha&) override;
    void acerta() override;
    void lista();
    void incluiDiasPorEnviar();
    Acao naVenda(std::function<void(const Linha& venda)> trabalho);
    void validaEEnvia(const Linha& venda);
    void envia(const Linha& venda, bool mensagens);
    void enviaPendentes();
    void consultaPendentes();
    void copiaNotas();
    void mostraUtilitarios();
    QAction* itemDeMenu(QObject* dono, const QString& rotulo, const Acao& trabalho);
};
