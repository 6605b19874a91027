#include "core/forms/ficha.h"

namespace pos {

struct TFrmDadosCheque : TForm {
    Janela janela{this, "Dados do Cheque"};
    TAlignEdit EdtCodigo{this, "Código", "COD_CHE"};
    TAlignEdit EdtCodCliente{this, "Cliente", "COD_CLI"};
    TEdit EdtNomeCliente{this, "Nome do Cliente", "NOME_CLI", {.colunas = 4}};
    TAlignEdit EdtCodBanco{this, "Banco", "COD_BANCO"};
    TEdit EdtNomeBanco{this, "Nome do Banco", "NOME_BAN", {.colunas = 3}};
    TEdit EdtAgencia{this, "Agência", "AGENCIA_CHE", {.colunas = 1}};
    TEdit EdtConta{this, "Conta", "CONTA_CHE", {.colunas = 1}};
    TEdit EdtNumero{this, "Número", "NUMERO_CHE", {.colunas = 1}};
    TDateEdit EdtDataEmi{this, "Emissão", "EMISSAO_CHE"};
    TDateEdit EdtDataVenc{this, "Vencimento", "VENCTO_CHE"};
    TCurrencyEdit EdtValor{this, "Valor", "VALOR_CHE"};
    TEdit EdtEmitente{this, "Emitente", "NOME_EMITENTE", {.colunas = 6}};
    TEdit EdtObs{this, "Observação", "OBS_CHE", {.colunas = 6}};
    TSair BtnSair{this};

    void abre(const Linha& cheque) override {
        for (Campo* campo : membros<Campo>()) {
            campo->poe(cheque.ou(campo->coluna()));
            campo->libera(false);
        }
        anuncia("[ESC] para sair");
    }
};

static Tela tela = Tela::de<TFrmDadosCheque>().exemplo([] {
    return leLinha(
        "SELECT H.*, C.NOME_CLI, E.NOME_CLI NOME_EMITENTE, B.NOME_BAN FROM CHEQUE H JOIN CLIENTE C ON C.COD_CLI = H.COD_CLI "
        "JOIN CLIENTE E ON E.COD_CLI = H.COD_EMITENTE JOIN BANCO B ON B.COD_BAN = H.COD_BANCO ORDER BY H.COD_CHE ROWS 1");
});

}  // namespace pos
