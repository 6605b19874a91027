#include "UConsDocumentoDoCaixa.h"
#include "UDocumentoDoCaixa.h"
#include "pos/counter/sale/pre_venda_cancelada.h"

namespace pos {

struct TFrmConsPreVendaPDV : TFrmConsDocumentoDoCaixa {
    TBotao BtnCancelar{this, "&Cancelar", "", [this] { cancela(); }};
    TBotao BtnMenuFiscal{this, "Menu Fiscal", "F10", "TFrmMenuFiscal", {}, {.desiste = true, .soTecla = true}};
    TLegenda legenda{this, {{.texto = "Cancelada", .letra = vermelho}}};

    TFrmConsPreVendaPDV() : TFrmConsDocumentoDoCaixa("P.DATA_PRE") { BtnLocalizar.mostra(false); }

    QColor cor(const Linha& linha) const override { return linha["STATUS_PRE"] == 2 ? vermelho : tinta; }
    void acerta() override { BtnCancelar.libera(DBGrid.indice() >= 0); }

    void cancela() {
        const Linha linha = DBGrid.atual();
        const Valor status = leValor("SELECT STATUS_PRE FROM PRE_VENDA WHERE COD_PRE = :COD_PRE", linha);
        exige(status != 1, "Pre-Venda Fechada,   não pode ser Cancelada");
        exige(status != 2, "Pre-Venda cancelada");
        if (!pergunta("Confirma o Cancelamento da Pre_Venda " + linha["SEQUENCIA_PAF"].texto() + " ?", "Atenção", Resposta::Nao)) return;
        CupomDePreVendaCancelada(linha["COD_PRE"].inteiro());
        busca();
    }
};

static Tela tela = Tela::de<TFrmConsPreVendaPDV>(
    {"Consulta de Pré-Venda", "PRE_VENDA", "P.COD_PRE", "C.NOME_CLI",
        {.colunas = {{"SEQUÊNCIA", "SEQUENCIA_PAF"}, {"STATUS", "CALC_STATUS"}, {"DATA", "DATA_PRE"}, {"HORA", "HORA_PRE"},
             {"TOTAL", "TOTAL_PRE", 0, ",#0.00"}, {"CLIENTE", "NOME_CLI"}, {"TIPO VENDA", "NOME_TPV"}, {"VENDEDOR", "NOME_VEND"}},
            .sql = "SELECT P.*, C.NOME_CLI, T.NOME_TPV, V.NOME_VEND, "
                   "TRIM(DECODE(P.STATUS_PRE, 0, 'ABERTA', 1, 'FECHADA', 2, 'CANCELADA', '')) CALC_STATUS FROM PRE_VENDA P "
                   "LEFT JOIN CLIENTE C ON C.COD_CLI = P.COD_CLI LEFT JOIN TIPO_VENDA T ON T.COD_TPV = P.COD_TPV "
                   "LEFT JOIN VENDEDOR V ON V.COD_VEND = P.COD_VEND",
            .modos = {{.nome = "CÓDIGO", .condicao = "P.SEQUENCIA_PAF = :T", .rotulo = "Código da Pré-Venda", .exato = true},
                {"DATA", "TRUE", "P.COD_PRE"}, {"PRE-VENDA EM ABERTO", "P.STATUS_PRE = 0", "P.COD_PRE"}},
            .onde = "P.COD_EMP = :CODEMP"}})
                       .exemplo(exemploDoCaixa);

}  // namespace pos
