#include "core/forms/telas.h"

// Takes COD_CLI.
struct TfrmConsEstadiasCliente : TForm {
    Janela janela{this, "Estadias do Cliente", 9};
    Filtros filtros{this};
    TDateEdit EdtDataInicial{&filtros, "Data Inicial", "", {.inicial = QDate(QDate::currentDate().year(), 1, 1)}};
    TDateEdit EdtDataFinal{&filtros, "Data Final", "", {.inicial = QDate::currentDate()}};
    TEdit EdtCliente{&filtros, "Cliente", "", {.soLeitura = true, .colunas = 7}};
    TDBGrid DBGrid{this,
        {{"Quarto", "QUARTO"}, {"DT. ENTRADA", "DATA_ABERTURA"}, {"HR. ENTRADA", "HORA_ABERTURA"}, {"DT. SAIDA", "DATA_FECHAMENTO"},
            {"HR. SAIDA", "HORA_FECHAMENTO"}, {"VALOR", "TOTAL"}, {"DIÁRIAS", "DIARIAS_CALC"}, {"ADUALTOS", "HOTEL_ADULTOS"},
            {"CRIANÇAS", "HOTAL_CRIANCAS"}, {"BEBÊS", "HOTAL_BEBES"}},
        {.linhas = 12}};
    TSair BtnSair{this};
    Valor cliente;

    TfrmConsEstadiasCliente() {
        EdtDataFinal.terminaOPeriodoDe(EdtDataInicial);
        for (Campo* data : {&EdtDataInicial, &EdtDataFinal}) {
            data->aoMudar([this] { lista(); });
            data->aoSair([this] { lista(); });
        }
    }

    void abre(const Linha& valores) override {
        cliente = valores["COD_CLI"];
        EdtCliente = leValor("SELECT NOME_CLI FROM CLIENTE WHERE COD_CLI = :C", {{"C", cliente}});
        lista();
    }

    // A date that is half typed is NULL, and finds nothing.
    void lista() {
        DBGrid.carrega(
            leTabela("SELECT C.*, M.DESCRICAO QUARTO FROM CONTA_CLIENTE C "
                     "LEFT JOIN MESAS_ADICIONAIS M ON M.COD_EMP = C.COD_EMP AND M.COD = C.CONTA "
                     "WHERE C.COD_EMP = :CODEMP AND C.STATUS = 1 AND C.COD_CLI = :CLIENTE AND C.DATA_ABERTURA BETWEEN :INICIO AND :FIM "
                     "ORDER BY C.CODIGO DESC",
                {{"CLIENTE", cliente}, {"INICIO", EdtDataInicial}, {"FIM", EdtDataFinal}}));
    }
};

static Tela tela = Tela::de<TfrmConsEstadiasCliente>().exemplo([] { return Linha{{"COD_CLI", 14}}; });
