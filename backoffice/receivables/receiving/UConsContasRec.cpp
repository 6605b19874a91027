#include "backoffice/receivables/instalments/parcela.h"
#include "core/forms/filtros.h"
#include "core/forms/tenta_escrever.h"
#include "listas.h"

using namespace receber;

struct TFrmConsContasRec : TForm {
    Janela janela{this, "Consulta de Contas a Receber", 12};
    Filtros filtros{this};
    TRadioGroup RdgContas{&filtros, "Contas", "", {{"Recebidas"}, {"A Receber"}}, {.inicial = "A Receber", .colunas = 3}};
    TPeriodo Periodo{&filtros, "Período", "R.VENCTO_CTR"};
    TUmOuTodos EdtCodCli{&filtros, "Cliente", "TFrmConsCli", "R.COD_CLI", {}, {.colunas = 4}};
    TEmpresas CheckEmp{&filtros, "R.COD_EMP + 0", {.inicial = "S", .colunas = 2}};
    TBotao BtnOK{&filtros, "&OK", "", [this] { busca(); }};
    TDBGrid DBGAReceber{this,
        {{"COD", "COD_CTR"}, {"SEQ", "SEQUENCIA_CTR"}, {"COB.", "COD_COB"}, {"CLIENTE", "NOME_CLI"}, {"EMISSÃO", "DATA_CTR"},
            {"VENCTO", "VENCTO_CTR"}, {"DIAS", "DIAS"}, {"VALOR", "VALOR_CTR"}, {"DEVOL.", "DEVOLUCAO_CTR"},
            emDinheiro("TX JUROS", "JUROS_ATRASO"), emDinheiro("ACRESCIMO", "ACRESCIMO"), emDinheiro("TOTAL", "TOTAL"), {"EMP", "COD_EMP"},
            {"VENDA", "COD_VENDA"}, {"CAIXA", "COD_CAI"}},
        {.linhas = 12, .varias = true, .chave = {"COD_CTR", "SEQUENCIA_CTR"}}};
    TDBGrid DBGRecebidas{this,
        {{"COD.", "COD_CTR"}, {"SEQ", "SEQUENCIA_CTR"}, {"COB.", "COD_COB"}, {"CLIENTE", "NOME_CLI"}, {"EMISSÃO", "DATA_CTR"},
            {"VENCTO", "VENCTO_CTR"}, {"PAGTO", "DTPAGTO_CTR"}, {"VALOR", "VALOR_CTR"}, {"DEVOL.", "DEVOLUCAO_CTR"},
            {"ACRES.PAGO", "ACRESCIMO_RECEBIDO_CTR"}, {"DESC.CONCEDIDO", "DESCONTO_CONCEDIDO_CTR"}, {"VLR PAGO", "VLRPAGO_CTR"},
            {"ACRESC.", "ACRESCIMO_CTR"}, {"DESCONTO", "DESCONTO_CTR"}, {"CAIXA", "COD_CAI"}, {"EMP", "COD_EMP"}, {"VENDA", "COD_VENDA"}},
        {.linhas = 12}};
    TFigura Bruto{this, "Total Bruto"}, Acrescimo{this, "Acréscimo"}, Desconto{this, "Desconto"}, Devolucao{this, "Devolução"};
    TFigura Liquido{this, "Total Líquido", TFigura::Escura};
    TBotao BtnTroca{this, "&Trocar Tipo de Cobrança", "", [this] { trocaCobranca(); }};
    TBotao BtnItens{this, "&Itens", "", "TFrmContasRecItens", [this] { return Linha{{"COD_VEN", grade().atual()["COD_VENDA"]}}; }};
    TSair BtnSair{this};

    FiltrosDaLista buscados;

    TFrmConsContasRec() {
        DBGAReceber.aoEscolher = [this] { BtnTroca.clica(); };
        RdgContas.aoMudar([this] {
            DBGAReceber.esvazia();
            DBGRecebidas.esvazia();
            mostraTotais({});
        });
    }

    bool abertas() const { return RdgContas.indice() == 1; }
    TDBGrid& grade() { return abertas() ? DBGAReceber : DBGRecebidas; }

    void acerta() override {
        Periodo.sobre(abertas() ? "R.VENCTO_CTR" : "R.DTPAGTO_CTR");
        DBGAReceber.mostra(abertas());
        DBGRecebidas.mostra(!abertas());
        BtnTroca.libera(abertas());
        BtnItens.libera(grade().indice() >= 0);
    }

    void demonstra() override {
        Periodo.inicio = QDate::currentDate().addDays(-60);
        Periodo.fim = QDate::currentDate().addDays(60);
        BtnOK.clica();
    }

    void busca() {
        buscados = filtrosDe(*this);
        grade().esvazia();
        lista();
    }

    void lista() {
        grade().carrega(abertas() ? parcelasAbertas(buscados, QDate::currentDate()) : parcelasRecebidas(buscados));
        mostraTotais(abertas() ? totaisDasAbertas(grade().linhas()) : totaisDasRecebidas(grade().linhas()));
        grade().focaliza();
    }

    void mostraTotais(const Totais& totais) {
        Bruto = totais.bruto;
        Acrescimo = totais.acrescimo;
        Desconto = totais.desconto;
        Devolucao = totais.devolucao;
        Liquido = totais.liquido;
    }

    void trocaCobranca() {
        const std::vector<Linha> parcelas = DBGAReceber.selecionadas();
        exige(!parcelas.empty(), "Nenhuma parcela selecionada");
        const Linha cobranca = Tela::executa("TFrmTrocaCobranca");
        if (cobranca.vazia()) return;
        const auto grava = [&](Transacao& t) {
            for (const Linha& parcela : parcelas) alteraParcela(t, parcela, cobranca);
        };
        tentaEscrever(*this, "Erro ao trocar o tipo de cobrança", grava);
        lista();
    }
};

static Tela tela = Tela::de<TFrmConsContasRec>();
