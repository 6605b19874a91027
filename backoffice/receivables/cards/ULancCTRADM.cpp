#include "cartoes_a_receber.h"
#include "core/common/money/cartoes.h"
#include "core/forms/conferencias.h"
#include "core/forms/ficha.h"

struct TFrmLancCTRADM : TFrmCadastroNovo {
    Cadastro cadastro{this, "Lançamentos Contas a Receber Adm.Cartão Crédito", "CONTAS_RECEBER_ADM_CARTAO", "M023",
        {.erro = "Erro ao Gravar o Lançamento",
            .erroExcluir = "Erro ao excluir o Lançamento",
            .confirma = "Confirma a Exclusão do Lançamento?",
            .consulta = "TFrmConsCTRAdm"}};
    TAlignEdit EdtCodigo{this, "Código", "CODIGO"};
    TDateEdit EdtEmissao{this, "Data Emissão", "EMISSAO", {.falta = "Data Inválida", .inicial = QDate::currentDate()}};
    TCodigo EdtCodBandeira{
        this, "Bandeira", "CODIGO_BANDEIRA", "TFrmConsBandeiraCartao", {.falta = "Digite o código da bandeira", .colunas = 4}};
    TCodigo EdtCodCli{this, "Cod.Cliente", "COD_CLI", "TFrmConsCli",
        {.falta = "Digite o código do cliente", .colunas = 6, .naoCadastrado = "Cliente não cadastrado"}};
    TDateEdit EdtVenc{this, "Vencimento", "VENCIMENTO", {.falta = "Data Inválida", .inicial = QDate::currentDate()}};
    TEdit EdtNumDoc{this, "Número do Documento", "DOCUMENTO", {.colunas = 2}};
    TCurrencyEdit EdtValor{this, "Valor", "VALOR", {.falta = "Digite o Valor", .colunas = 2, .semNegativo = true}};
    TCurrencyEdit EdtTaxa{this, "Taxa(%)", "TAXA", {.semNegativo = true}};
    TAlignEdit EdtParcela{this, "Parcela", "PARCELA", {.falta = "Digite o número da parcela", .tamanho = 9}};
    TAlignEdit EdtCodVenda{this, "Cod.Venda", "COD_VEN", {.tamanho = 9, .colunas = 2}};

    TFrmLancCTRADM() {
        EdtCodBandeira.aoAchar([this](const Linha& bandeira) {
            const TermosDaBandeira termos = termosDaBandeira(bandeira);
            EdtTaxa = termos.taxa;
            EdtVenc = EdtEmissao.data().addDays(termos.dias);
        });
        EdtTaxa.confere([this] { return EdtTaxa.quantia() > 100 ? "A taxa não pode ser maior que 100%" : ""; });
        EdtCodVenda.procuraCom("Consultar Venda", [this] { escolheVenda(); });
    }

    // Brands are registered under their administrator, so the field cannot take back what was saved there.
    void abre(const Linha& valores) override {
        EdtCodBandeira.tecla("F3", "Cadastrar", [] { Tela::executa("TFrmCadAdmCartaoCredito"); });
        TFrmCadastroNovo::abre(valores);
    }

    void acerta() override {
        EdtParcela.libera(modo == N);
        EdtCodVenda.libera(modo == N);
    }

    void escolheVenda() {
        if (const Linha venda = Tela::executa("TFrmConsVendas"); !venda.vazia()) {
            EdtCodVenda = venda["COD_VEN"];
            const Valor cupom = leValor("SELECT CUPOM_FISCAL_VEN FROM VENDAS WHERE COD_VEN = :COD_VEN", venda);
            EdtNumDoc = "CF " + (cupom.inteiro() > 0 ? cupom : venda["COD_VEN"]).texto();  // as the counter does without a printer
        }
        EdtCodVenda.focaliza();
    }

    void confere() override {
        exigeVencimentoEmOrdem(EdtEmissao, EdtVenc, ficha.lida);
        if (ficha.insere) return;
        const Linha agora = leLinha("SELECT * FROM CONTAS_RECEBER_ADM_CARTAO WHERE CODIGO = :CODIGO", ficha.chave());
        exige(agora["DATA_PAGAMENTO"].nulo(), receber::parcelaPaga);
        exige(agora == ficha.lida,
            "Esta parcela foi alterada ou excluída em outra estação. Nada foi gravado.\nCancele e consulte-a novamente.");
    }

    Linha calculadas() override { return ficha.insere ? Linha{{"COD_CAI", sessao().iCaixa}} : Linha(); }

    void exigeEmAberto(Transacao& t) {
        if (ficha.insere) return;
        exige(t.valor("SELECT DATA_PAGAMENTO FROM CONTAS_RECEBER_ADM_CARTAO WHERE CODIGO = :CODIGO WITH LOCK", ficha.chave()).nulo(),
            receber::parcelaPaga);
    }

    void grava(Transacao& t) override { exigeEmAberto(t); }
    void exclui(Transacao& t) override { exigeEmAberto(t); }
};

static Tela tela = Tela::de<TFrmLancCTRADM>();
