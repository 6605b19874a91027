#include "backoffice/sales/printing/venda_gravada.h"
#include "core/common/credit/exige_credito.h"
#include "core/forms/ficha.h"
#include "core/forms/reais.h"
#include "core/reports/lista_impressa.h"
#include "core/routines/opcoes_da_estacao.h"
#include "impressos_da_ordem.h"
#include "ordem_de_servico.h"

using namespace vendas;

// The change on VALOR. It stores nothing.
struct TfrmPXO_TROCO : TForm {
    Janela janela{this, "Calculo do troco", 6};
    TReais EdtValor{this, "Valor a pagar :"};
    TCurrencyEdit EdtDinheiro{this, "Dinheiro :", "", {.colunas = 2, .semNegativo = true}};
    TReais EdtTroco{this, "Troco"};
    TSair BtnSair{this};

    Currency valor;

    TfrmPXO_TROCO() {
        EdtDinheiro.confere([this] { return recusaDoValor(EdtDinheiro, valor); });
        EdtDinheiro.aoSair([this] { EdtTroco = EdtDinheiro - valor; });
    }

    void abre(const Linha& valores) override {
        valor = valores["VALOR"].moeda();
        EdtValor = valor;
        EdtTroco = 0;
    }
};

// Delivers the order whose row it is given.
struct TfrmPXO_Fechamento : TFrmDialogo {
    Janela janela{this, "Fechamento de ordem de serviço", 6};
    TCurrencyEdit EdtTotal{this, "Valor total :", "", {.soLeitura = true, .colunas = 2}};
    TCurrencyEdit EdtEntrada{this, "Valor da entrada :", "", {.colunas = 2, .semNegativo = true}};
    TCurrencyEdit EdtRestante{this, "Restante a parcelar :", "", {.soLeitura = true, .colunas = 2}};
    TAlignEdit EdtParcelas{this, "Numero de parcelas :", "", {.inicial = 0, .tamanho = 3, .colunas = 2}};
    TAlignEdit EdtDias{this, "Dias entre parcelas :", "", {.inicial = 0, .tamanho = 3, .colunas = 2}};

    Linha ordem;

    TfrmPXO_Fechamento() {
        BtnOK.rotula("&Finalizar");
        BtnCancelar.rotula("&Cancelar Fechamento");
        EdtEntrada.confere([this] { return EdtEntrada > EdtTotal ? "Entrada não pode ser maior que o valor total!" : ""; });
    }

    void abre(const Linha& gravada) override {
        ordem = gravada;
        EdtTotal = ordem["SUB_TOTAL"];
        setWindowTitle("Fechamento da OS --> " + ordem["COD"].texto());
    }

    void acerta() override {
        if (EdtEntrada <= EdtTotal) EdtRestante = EdtTotal - EdtEntrada;
    }

    void confere() override {
        if (EdtRestante == 0) return;
        exige(EdtParcelas.codigo() > 0, "Digite em \"Valor da entrada\" o que foi pago agora, ou o número de parcelas",
            EdtEntrada == 0 ? EdtEntrada : static_cast<Peca&>(EdtParcelas));
        exige(EdtParcelas.codigo() == 1 || EdtDias.codigo() > 0, "Digite os dias entre parcelas", EdtDias);
        exige(ordem["COD_CLI"].inteiro() > 0, "Uma OS sem cliente não pode ser parcelada", EdtEntrada);
        exigeCredito(ordem["COD_CLI"].inteiro(), EdtEntrada);
    }

    Linha confirma() override {
        const bool aVista = EdtRestante == 0;
        const PlanoDeVenda plano{.parcelas = aVista ? 0 : EdtParcelas.codigo(),
            .diasAtePrimeira = EdtDias.codigo(),
            .diasEntreParcelas = EdtDias.codigo(),
            .possuiEntrada = aVista || EdtEntrada > 0,
            .valorDaEntrada = EdtEntrada.quantia()};
        if (plano.possuiEntrada) Tela::executa("TfrmPXO_TROCO", {{"VALOR", EdtEntrada}});
        escreve([&](Transacao& t) { entregaOrdem(t, ordem, plano); });
        if (!opcoesDaEstacao().AtivaLavanderia)  // it is delivered, whatever becomes of the paper
            acao([this] {
                imprimeRelatorio(fechamentoDaOrdem(ordemGravada(ordem["COD"].inteiro()), fechoDaEntrega), ListaImpressa::NaTela);
            });
        informa("Entrega efetuada com sucesso!");
        return ordem;
    }
};

static Tela telas[] = {Tela::de<TfrmPXO_TROCO>().exemplo([] {
                           return Linha{{"VALOR", 63.80_c}};
                       }),
    Tela::de<TfrmPXO_Fechamento>().exemplo([] { return leLinha("SELECT * FROM PXO_ORDEM_SERVICO"); })};
