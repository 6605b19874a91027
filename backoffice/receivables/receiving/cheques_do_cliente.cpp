#include "cheques_do_cliente.h"

#include "core/common/credit/mostra_saldo.h"

namespace receber {

ChequesDoCliente::ChequesDoCliente(TForm* janela) : Pagina(janela, "Cheque") {
    ComboGrupo.aoMudar([this] { lista(); });
}

void ChequesDoCliente::carrega(const Linha& cliente, bool todasAsEmpresas) {
    busca_ = {};
    Linha totais;
    if (!cliente.vazia()) {
        busca_ = {{"CLIENTE", cliente["COD_CLI"]}, {"EMPRESA", todasAsEmpresas ? 0 : sessao().iEmp}};
        comErro("erro ao buscar os totais dos cheques",
            [&] { totais = leLinha("SELECT * FROM SP_TOTAIS_CHEQUE(:CLIENTE, :EMPRESA)", busca_); });
    }
    mostraTotais(totais, cliente["LIMITE_CHEQUE"].moeda());
    ComboGrupo.escolhe(0);
    lista();
}

void ChequesDoCliente::lista() {
    DBGrid.esvazia();
    if (busca_.vazia()) return;
    DBGrid.carrega(leTabela("SELECT * FROM SP_CONTAS_RECEBER_CHEQUES(:CLIENTE, :EMPRESA, :OPCAO)", Linha(busca_).poe("OPCAO", ComboGrupo)));
}

void ChequesDoCliente::mostraTotais(const Linha& totais, Currency limite) {
    for (Campo* campo :
        std::initializer_list<Campo*>{&LAbertos, &LDepositados1, &LDepositados2, &LPagos, &LQuantos, &LDevolvidos1, &LDevolvidos2})
        campo->poe(totais[campo->coluna()]);
    LLimite = limite;
    LDevedor = LAbertos + LDevolvidos1 + LDevolvidos2;
    mostraSaldo(LSaldo, limite - LDevedor);
    LSituacao = totais.vazia()     ? ""
                : LDevolvidos2 > 0 ? "2ª DEVOLUÇÃO"
                : LDevolvidos1 > 0 ? "1ª DEVOLUÇÃO"
                : LAbertos > 0     ? "EM ABERTO"
                                   : "OK";
    destaca(LSituacao, false);
}

}  // namespace receber
