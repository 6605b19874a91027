#include "UConsDocumentoDoCaixa.h"
#include "UDocumentoDoCaixa.h"
#include "dav.h"
#include "platform/base/ini.h"
#include "pos/counter/sale/cupom_ecf.h"

namespace pos {

struct TFrmConsOrcamentoPDV : TFrmConsDocumentoDoCaixa {
    TBotao BtnImprimir{this, "&Imprimir DAV", "", [this] { imprime(); }, {.principal = true}};
    TBotao BtnMenuFiscal{this, "Menu Fiscal", "F10", "TFrmMenuFiscal", {}, {.desiste = true, .soTecla = true}};

    TFrmConsOrcamentoPDV() : TFrmConsDocumentoDoCaixa("O.DATA") { BtnLocalizar.mostra(false); }

    void acerta() override { BtnImprimir.libera(imprimivel(DBGrid.atual())); }

    static bool naImpressoraComum() { return !temImpressoraFiscal() || LeIni(iniDoTerminal, "OUTROS", "DAV_IMPRESSORA_COMUM", "N") == "S"; }

    // The fiscal printer takes each one once. On the common one the paper may have jammed.
    static bool imprimivel(const Linha& orcado) { return orcado["STATUS"] == 0 || (orcado["STATUS"] == 3 && naImpressoraComum()); }

    void imprime() {
        const int codigo = DBGrid.atual()["CODIGO"].inteiro();
        DAV dav = leDAV(orcamento(), codigo);
        if (!imprimivel(dav.cabecalho)) {
            informa(orcamento().textos.naoEstaAberto);
            return busca();
        }
        dav.complemento = {
            "Endereço: " + dav.cabecalho["ENDRES_CLI"].texto().trimmed(), "Emissão.: " + dav.cabecalho["DATA"].texto(), "Situação: Aberto"};
        // One that a power cut kept from being closed has no total yet.
        Linha marcas{{"COD_CAI", sessao().iCaixa}, {"TOTAL", TotaisDoDocumento(dav.itens).liquido()}};
        bool impresso = true;
        comErro("Erro ao imprimir orçamento!", [&] {
            if (naImpressoraComum())
                impresso = imprimeNaImpressoraComum(dav);
            else
                marcas.junta({{"COO", imprimeNaECF(dav, "ORCAMENTO")}, {"STATUS_ALTERADO", 0}});
        });
        if (!impresso) return;
        comErro("Erro ao atualizar o Orçamento", [&] {
            escreve([&](Transacao& t) {
                t.altera("ORCAMENTO", marcas, {{"CODIGO", codigo}});
                t.altera("ORCAMENTO", {{"STATUS", 3}}, {{"CODIGO", codigo}, {"STATUS", 0}});  // one sold meanwhile stays sold
            });
        });
        busca();
    }
};

static Tela tela = Tela::de<TFrmConsOrcamentoPDV>(
    {"Consulta de Orçamento", "ORCAMENTO", "O.CODIGO", "C.NOME_CLI",
        {.colunas = {{"SEQUÊNCIA", "SEQ_PROC"}, {"STATUS", "CALC_STATUS"}, {"DATA", "DATA"},
             {"TOTAL", "TOTAL", 0, ",#0.00", [](const Linha& linha) { return "R$ " + linha["TOTAL"].moeda().formata(); }},
             {"CLIENTE", "NOME_CLI"}, {"TIPO VENDA", "NOME_TPV"}, {"VENDEDOR", "NOME_VEND"}, {"COO VENDA", "COO_VENDA"}},
            .sql = "SELECT O.*, C.NOME_CLI, T.NOME_TPV, V.NOME_VEND, LPAD(O.SEQUENCIA_DAV, 10, '0') SEQ_PROC, "
                   "TRIM(DECODE(O.STATUS, 0, 'ABERTO', 1, 'FECHADO', 3, 'IMPRESSO', '')) CALC_STATUS FROM ORCAMENTO O "
                   "LEFT JOIN CLIENTE C ON C.COD_CLI = O.COD_CLI LEFT JOIN TIPO_VENDA T ON T.COD_TPV = O.COD_TPV "
                   "LEFT JOIN VENDEDOR V ON V.COD_VEND = O.COD_VEND",
            .modos = {{.nome = "CÓDIGO", .condicao = "O.SEQUENCIA_DAV = :T", .rotulo = "Código do Orçamento", .exato = true},
                {"DATA", "TRUE", "O.CODIGO"}, {"ORÇAMENTO EM ABERTO", "O.STATUS = 0", "O.CODIGO"}},
            .onde = "O.COD_EMP = :CODEMP"}})
                       .exemplo(exemploDoCaixa);

}  // namespace pos
