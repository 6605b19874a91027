/*
 * Searches bank account entries by code, account, issue date, due date, document number or cheque
 * number. The Tela at the end supplies the SQL and one element of modos for each search, while
 * acerta reads the chosen position from ComboCons and adapts the period to it.
 */
#include "core/forms/consulta_por_periodo.h"
#include "lancamentos.h"

struct TFrmConsLanCC : TFrmConsNovo {
    // Positions in modos below, counted from 0. Inserting or moving a mode up to DATA VENCIMENTO
    // means changing this list too.
    enum { Codigo, Conta, Emissao, Vencimento };

    TPeriodo Periodo{this, "Período", "L.DATAEMI_LAN"};
    TEmpresas CheckEmp{this, "L.COD_EMP"};

    TFrmConsLanCC() { enterPassaPeloPeriodo(*this, Periodo); }

    void acerta() override {
        Periodo.libera(ComboCons.indice() >= Conta && ComboCons.indice() <= Vencimento);
        // The two date modes have TRUE as their condition, so the period does the filtering:
        // position 3 uses the due date, positions 1 and 2 the issue date.
        Periodo.sobre(ComboCons.indice() == Vencimento ? "L.DATAVENC_LAN" : "L.DATAEMI_LAN");
    }
};

static const char porEmissao[] = "L.DATAEMI_LAN, L.COD_LAN";

static Tela tela =
    Tela::de<TFrmConsLanCC>({"Consulta os Lançamentos do Contas Corrente", "LANCAMENTOS_CONTAS_CORRENTE", "L.COD_LAN", "L.HISTORICO_LAN",
        {.cadastro = "TFrmLancCC",
            .colunas = {{"COD.", "COD_LAN"}, {"EMISSÃO", "DATAEMI_LAN"}, {"VENCTO.", "DATAVENC_LAN"}, {"VALOR", "VALOR_LAN"},
                {"D/C", "CALC_DC"}, {"CONC.", "CALC_CONCILIADO"}, {"CONTA CORRENTE", "NOME_CONTA"}, {"CHEQUE", "NUM_CHEQUE_LAN"},
                {"TIPO DE DOCUMENTO", "NOME_DOC"}, {"NUM.DOCUMENTO", "DOCUMENTO_LAN"}, {"HISTÓRICO", "HISTORICO_LAN"}},
            .sql = pagar::sqlDosLancamentos,
            .modos = {{"CÓDIGO", "L.COD_LAN = :T", "", "", "Digite o Código do Lançamento", "Código"},
                {"CONTA CORRENTE", "L.COD_CONTA = :T", porEmissao, "TFrmConsConta", "Conta Corrente não Cadastrada", "Conta Corrente"},
                {"DATA EMISSÃO", "TRUE", porEmissao}, {"DATA VENCIMENTO", "TRUE", "L.DATAVENC_LAN, L.COD_LAN"},
                {"NUM.DOCUMENTO", "L.DOCUMENTO_LAN = :T", porEmissao, "", "", "Num.da Documento", true},
                {"NUM.CHEQUE", "L.NUM_CHEQUE_LAN = :T", porEmissao, "", "", "Num. do Cheque", true}}}});
