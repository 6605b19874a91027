#include "campos_do_cheque.h"
#include "cheques.h"
#include "core/forms/conferencias.h"

using namespace receber;

static QString recusaSemCheque(const Linha& cliente) {
    const QString credito = cliente["TIPO_CREDITO_CLI"].texto().trimmed();
    if (credito == "CH" || credito == "PC") return {};
    return "Cliente não tem como tipo de crédito CHEQUE/TODOS.\nAltere o Tipo de Crédito no cadastro.";
}

struct TFrmCadCheque : TFrmCadastroNovo {
    Cadastro cadastro{this, "Lançamento de Cheques", "CHEQUE", "M003", {.erro = CamposDoCheque::erro, .consulta = "TFrmConsCheque"}};
    TAlignEdit cod_che{this, "Código", "COD_CHE"};
    TCodigo EdtCodCliente{this, "Cod.Cliente", "COD_CLI", "TFrmConsCli", {.falta = CamposDoCheque::semO("o Cliente"), .novaLinha = true}};
    TCodigo EdtCodEmitente{this, "Cod.Emitente", "COD_EMITENTE", "TFrmConsCli", {.falta = CamposDoCheque::semO("o Emitente")}};
    CamposDoCheque cheque{this};
    TEdit EdtObs{this, "Obs", "OBS_CHE", {.colunas = 3}};

    TCodigo EdtCodConta{
        this, "Cod.Conta", "COD_CONTA", "TFrmConsConta", {.grupo = "Dados Ref.Depósito", .naoCadastrado = "Conta não Cadastrada"}};
    TDateEdit EdtPriDep{this, "Primeiro Dep.", "PRIDEP_CHE", {.novaLinha = true}};
    TDateEdit EdtPriDev{this, "Primeira Devol.", "PRIDEV_CHE"};
    TDateEdit EdtSegDep{this, "Segundo Dep.", "SEGDEP_CHE"};
    TDateEdit EdtSegDev{this, "Segunda Devol.", "SEGDEV_CHE"};
    TDateEdit EdtPagtoDev{this, "Pagamento Devol.", "PAGTODEV_CHE"};
    TEdit EdtDestino{this, "Destino do Cheque", "DESTINO_CHE", {.colunas = 6}};

    TFrmCadCheque() {
        EdtCodCliente.aceita(recusaSemCheque);
        EdtCodEmitente.aceita(recusaSemCheque);
    }

    void acerta() override {
        for (Campo* campo :
            std::initializer_list<Campo*>{&EdtCodConta, &EdtPriDep, &EdtPriDev, &EdtSegDep, &EdtSegDev, &EdtPagtoDev, &EdtDestino})
            campo->libera(modo == A);
    }

    void confere() override {
        exigeVencimentoEmOrdem(cheque.EdtDataEmi, cheque.EdtDataVenc, ficha.lida);
        if (ficha.insere) return;
        Transacao soOlha(*sessao().banco);
        exigeChequeComoListado(soOlha, ficha.lida);
    }

    void exclui(Transacao& t) override { exigeChequeComoListado(t, ficha.lida); }

    Linha calculadas() override {
        return ficha.insere ? Linha{{"COD_CAIXA", sessao().iCaixa}, {"COD_USUARIO", sessao().iCodUsu}} : Linha();
    }
};

static Tela tela = Tela::de<TFrmCadCheque>();
