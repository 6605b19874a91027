#include "core/forms/conferencias.h"
#include "core/forms/ficha.h"
#include "parcela.h"

struct TFrmLancContasReceber : TFrmCadastroNovo {
    Cadastro cadastro{this, "Lançamento de Contas a Receber", "CONTAS_RECEBER", "M008",
        {.erroExcluir = "Erro ao excluir o Lançamento",
            .confirma = "Confirma a Exclusão do Lançamento?",
            .colunas = 8,
            .consulta = "TFrmConsLancReceber"}};
    TAlignEdit cod_ctr{this, "Código", "COD_CTR"};
    TAlignEdit EdtSeq{this, "Seq.", "SEQUENCIA_CTR", {.inicial = 1}};
    TDateEdit EdtData{this, "Data Emissão", "DATA_CTR", {.obrigatorio = true}};
    TCodigo EdtCodCli{this, "Cod.Cliente", "COD_CLI", "TFrmConsCli", {.obrigatorio = true, .colunas = 5, .novaLinha = true}};
    TEdit LCon{this, "Convênio:", "", {.soLeitura = true, .colunas = 3}};
    TCodigo EdtCodCob{this, "Cod.Cobrança", "COD_COB", "TFrmConsTipoCobranca",
        {.obrigatorio = true, .colunas = 5, .naoCadastrado = "Tipo de Cobrança não Cadastrado"}};
    TEdit EdtNumDoc{this, "Núm. Documento", "NUMDOCUMENTO_CTR", {.colunas = 3}};
    TAlignEdit EdtParcela{this, "Parcela", "PARCELA_CTR", {.obrigatorio = true, .inicial = 1, .tamanho = 4}};
    TDateEdit EdtVenc{this, "Vencimento", "VENCTO_CTR", {.obrigatorio = true}};
    TCurrencyEdit EdtValor{this, "Valor", "VALOR_CTR", {.falta = "Digite o valor", .colunas = 2, .semNegativo = true}};
    TCurrencyEdit EdtDevol{this, "Devolução", "DEVOLUCAO_CTR", {.semNegativo = true}};
    TCurrencyEdit EdtTotal{this, "Total", "", {.soLeitura = true}};
    TCurrencyEdit EdtTotalRec{this, "Total a Receber", "", {.soLeitura = true, .colunas = 2}};
    TCodigo EdtCodClassif{
        this, "Cod.Classif.", "CODIGO_CLASSIFICACAO", "TFrmConsClassifContasReceber", {.obrigatorio = true, .colunas = 5}};
    TEdit EdtObs{this, "Observação", "OBS_CTR", {.colunas = 8}};

    const bool bDevolucao = parametrosDaEmpresa()["HABILITAR_DEVOLUCAO"].sim();
    QDate diaDaPilha;    // slips of one day are typed in a row; none while it is today's
    Currency cTotalRec;  // what the customer owes besides this instalment

    TFrmLancContasReceber() {
        EdtData.costumaSerHoje();
        EdtData.aoSair([this] {
            if (!ficha.insere) return;
            segueEsteDia();
            EdtVenc = EdtData.data().addDays(30);
        });
        EdtCodCli.aoAchar([this](const Linha&) { leSaldo(); });
    }

    QDate diaDoProximo() const { return diaDaPilha.isValid() ? diaDaPilha : QDate::currentDate(); }
    void segueEsteDia() { diaDaPilha = EdtData.data() == QDate::currentDate() ? QDate() : EdtData.data(); }
    void novo() override { comecaEm(diaDoProximo()); }

    void amanhece(QDate ontem) override {
        if (modo == N && !ficha.mexida() && EdtData.data() == ontem) comecaEm(QDate::currentDate());
    }

    void comecaEm(QDate dia) {
        EdtData = dia;
        EdtVenc = dia.addDays(30);
    }

    void mostrado() override { leSaldo(); }

    void acerta() override {
        op_.erro = ficha.insere ? "Erro ao gravar o Lançamento" : "Erro ao Gravar o Lançamento";
        EdtDevol.libera(bDevolucao);
        LCon = EdtCodCli.linha().ou("NOME_CON");
        EdtTotal = EdtValor - EdtDevol;
        EdtTotalRec = EdtTotal + (EdtCodCli.linha().vazia() ? 0 : cTotalRec);
    }

    void leSaldo() {
        cTotalRec = leValor(
            "SELECT SUM(LIQUIDO) FROM PARCELAS_A_RECEBER "
            "WHERE COD_CLI = :CLIENTE AND DTPAGTO_CTR + 0 IS NULL AND COD_CTR <> :ESTA",
            {{"CLIENTE", EdtCodCli}, {"ESTA", cod_ctr.codigo()}})
                        .moeda();
    }

    void confere() override {
        exigeVencimentoEmOrdem(EdtData, EdtVenc, ficha.lida);
        exige(EdtValor >= EdtDevol, "O valor da devolução não pode ser maior que o valor da parcela", EdtValor);
        if (ficha.insere) return;
        Transacao soOlha(*sessao().banco);
        exigeComoLida(soOlha);
    }

    Linha calculadas() override { return ficha.insere ? Linha{{"CAIXA_EMISSAO_CTR", sessao().iCaixa}} : Linha(); }
    void grava(Transacao&) override {
        receber::exigeEmAberto(ficha.gravando);
        // Not an older entry that is corrected in between.
        if (!ficha.insere && ficha.lida["DATA_CTR"] == diaDoProximo()) segueEsteDia();
    }
    void exclui(Transacao& t) override { exigeComoLida(t); }

    // It also holds the row until the transaction ends.
    void exigeComoLida(Transacao& t) {
        receber::exigeEmAberto(t.linha("SELECT DTPAGTO_CTR FROM CONTAS_RECEBER WHERE " + igualdades(ficha.chave()), ficha.chave()));
        receber::alteraParcela(t, ficha.lida, {{"VALOR_CTR", ficha.lida["VALOR_CTR"]}});
    }

    void gravado() override {
        receber::avisaDosBoletos({ficha.lida});
        if (parametrosDaEmpresa()["LANC_CONTABIL"].sim()) Tela::executa("TFrmLancContabil", ficha.chave());
    }
};

static Tela tela = Tela::de<TFrmLancContasReceber>();
