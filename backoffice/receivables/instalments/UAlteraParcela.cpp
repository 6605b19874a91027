#include "core/common/money/rateio.h"
#include "core/common/money/titulos.h"
#include "core/forms/conferencias.h"
#include "core/forms/ficha.h"
#include "core/forms/tenta_escrever.h"
#include "parcela.h"

// Takes COD_CTR and SEQUENCIA_CTR; the caller reads its list again. With FECHAMENTO "S" the payment date is edited too, and the same
// transaction keeps the instalments at the sale's promissory amount.
struct TFrmAlteraParcela : TFrmDialogo {
    Janela janela{this, "Alterar Parcelas", 5};
    TAlignEdit EdtCod{this, "Código", "COD_CTR", {.soLeitura = true}};
    TAlignEdit EdtSeq{this, "Seq.", "SEQUENCIA_CTR", {.soLeitura = true}};
    TAlignEdit EdtParc{this, "Parc.", "PARCELA_CTR", {.soLeitura = true}};
    TDateEdit EdtDataEmi{this, "Data Emissão", "DATA_CTR", {.falta = "Digite a data de emissão", .novaLinha = true}};
    TDateEdit EdtDataVen{this, "Data Venc.", "VENCTO_CTR", {.falta = "Digite a data de vencimento"}};
    TCurrencyEdit EdtValor{this, "Valor", "VALOR_CTR", {.falta = "Digite o valor", .colunas = 2, .semNegativo = true}};
    TDateEdit EdtDataPagto{this, "Data Pagto", "DTPAGTO_CTR"};

    Linha parcela;
    bool noFechamento = false;

    TFrmAlteraParcela() : TFrmDialogo("CONTAS_RECEBER") {
        BtnOK.rotula("&Ok");
        BtnCancelar.rotula("&Sair");
        EdtDataVen.aoSair([this] {
            // One that fell due later, and was paid at once all the same, stays paid when it is put off further.
            const QDate pagamento = parcela["DTPAGTO_CTR"].data();
            if (!parcela["FOI_ENTRADA"].sim() || !pagaNoAto(pagamento, parcela["VENCTO_CTR"].data())) return;
            EdtDataPagto = recebimentoDaEntrada(pagamento, EdtDataVen.data(), EdtValor)["DTPAGTO_CTR"];
        });
    }

    void abre(const Linha& valores) override {
        const Linha chave = receber::chaveDaParcela(valores);
        const QString foiEntrada = "FOI_ENTRADA(DATA_CTR, DTPAGTO_CTR, CODIGO_FORMA_PAGAMENTO) FOI_ENTRADA";
        parcela = leLinha("SELECT R.*, " + foiEntrada + " FROM CONTAS_RECEBER R WHERE " + igualdades(chave), chave);
        exige(!parcela.vazia(), "Parcela não encontrada");
        noFechamento = valores.ou("FECHAMENTO").sim();
        if (!noFechamento) receber::exigeEmAberto(parcela);
        TFrmDialogo::abre(parcela);
    }

    void acerta() override { EdtDataPagto.libera(noFechamento); }

    void confere() override {
        exigeVencimentoEmOrdem(EdtDataEmi, EdtDataVen, parcela);
        exige(EdtValor >= parcela["DEVOLUCAO_CTR"].moeda(), "O valor da devolução não pode ser maior que o valor da parcela", EdtValor);
        Transacao t(*sessao().banco);
        seguintesAcertadas(t);
    }

    // It closes after a failure too: what it shows may be out of date.
    Linha confirma() override {
        Linha valores{{"DATA_CTR", EdtDataEmi}, {"VENCTO_CTR", EdtDataVen}, {"VALOR_CTR", EdtValor}};
        if (noFechamento)
            valores.junta({{"DTPAGTO_CTR", EdtDataPagto}, {"VLRPAGO_CTR", EdtDataPagto.vazio() ? Valor() : EdtValor.valor()}});
        if (noFechamento && EdtDataPagto.valor() != parcela["DTPAGTO_CTR"])  // what is paid after the sale's day lies in this drawer
            valores.poe("COD_CAI", EdtDataPagto.data() > EdtDataEmi.data() ? sessao().iCaixa : Valor());
        std::vector<Linha> mudadas;
        const auto grava = [&](Transacao& t) {
            receber::alteraParcela(t, parcela, valores);
            mudadas = {parcela};
            for (const Linha& seguinte : seguintesAcertadas(t)) {
                receber::alteraParcela(t, seguinte, {{"VALOR_CTR", seguinte["NOVO"]}});
                mudadas.push_back(seguinte);
            }
            if (noFechamento) receber::conciliaParcelas(t, parcela["COD_VENDA"].inteiro());
        };
        if (!tentaEscrever(*this, "erro ao alterar a parcela", grava)) {
            conclui();
            throw Recusa();
        }
        receber::avisaDosBoletos(mudadas);
        return ficha.valores();
    }

    // The sale's later open instalments, each with the NOVO value that keeps the sale's sum.
    Tabela seguintesAcertadas(Transacao& t) {
        const Currency diferenca = parcela["VALOR_CTR"].moeda() - EdtValor;
        if (diferenca == 0 || parcela["COD_VENDA"].inteiro() == 0) return {};
        Tabela seguintes = t.consulta(
            "SELECT * FROM CONTAS_RECEBER WHERE COD_VENDA = :COD_VENDA AND PARCELA_CTR > :PARCELA_CTR AND DTPAGTO_CTR + 0 IS NULL "
            "ORDER BY PARCELA_CTR, COD_CTR",
            parcela);
        if (seguintes.vazia()) return {};
        const std::vector<Currency> partes = rateia(diferenca, std::vector<Currency>(seguintes.tamanho(), 1));
        for (int i = 0; i < seguintes.tamanho(); ++i) {
            const Currency novo = seguintes[i]["VALOR_CTR"].moeda() + partes[i];
            exige(novo > 0 && novo >= seguintes[i]["DEVOLUCAO_CTR"].moeda(),
                "Com este valor a parcela " + seguintes[i]["PARCELA_CTR"].texto() + " ficaria zerada ou negativa", EdtValor);
            seguintes.altera(i, {{"NOVO", novo}});
        }
        return seguintes;
    }
};

static Tela tela = Tela::de<TFrmAlteraParcela>().exemplo(
    [] { return leLinha("SELECT * FROM CONTAS_RECEBER WHERE PARCELA_CTR = 3 AND DTPAGTO_CTR IS NULL"); });
