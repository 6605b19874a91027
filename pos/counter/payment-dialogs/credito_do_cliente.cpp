#include "credito_do_cliente.h"

namespace pos {

Divida dividaDoCliente(const Tabela& devidas, int vendaEmCurso) {
    Divida divida;
    for (const Linha& parcela : devidas) {
        if (vendaEmCurso > 0 && parcela["COD_VENDA"] == vendaEmCurso) continue;
        divida.saldoDevedor += parcela["TOTAL"].moeda();
        const int dias = parcela["DIAS"].inteiro();
        if (dias > parcela["DIAS_CARENCIA"].inteiro()) divida.diasEmAtraso = std::max(divida.diasEmAtraso, dias);
    }
    return divida;
}

int atrasoUltrapassado(int diasEmAtraso, int maximoDaEmpresa, int maximoDoCliente) {
    for (const int maximo : {maximoDaEmpresa, maximoDoCliente})
        if (maximo > 0 && diasEmAtraso >= maximo) return maximo;
    return 0;
}

bool creditoPermite(const QString& tipoDeCredito, const QString& tipoDaForma) {
    if (QStringList{"DN", "CA", "CV", "TI", "PI"}.contains(tipoDaForma)) return true;
    const QString exigido = tipoDaForma == "CC" ? "CH" : tipoDaForma;
    return QStringList{"PR", "CH", "BO"}.contains(exigido) && (tipoDeCredito == exigido || tipoDeCredito == "PC");
}

StatusDoCheque statusDoCheque(const Linha& cheque) {
    const auto houve = [&](const char* coluna) { return !cheque.ou(coluna).nulo(); };
    if (houve("SEGDEP_CHE") && !houve("SEGDEV_CHE")) return {"2º DEPOSITO", StatusDoCheque::Bom};
    if (houve("PAGTODEV_CHE")) return {"PAGO", StatusDoCheque::Bom};
    if (houve("SEGDEV_CHE")) return {"2ª DEVOLUÇÃO", StatusDoCheque::Devolvido};
    if (houve("PRIDEV_CHE")) return {"1ª DEVOLUÇÃO", StatusDoCheque::Devolvido};
    if (houve("PRIDEP_CHE")) return {"1º DEPOSITO", StatusDoCheque::Bom};
    return {"ABERTO", StatusDoCheque::Aberto};
}

TotaisDeCheques totalizaCheques(const Tabela& cheques) {
    TotaisDeCheques totais;
    for (const Linha& cheque : cheques) {
        const auto conta = statusDoCheque(cheque).conta;
        Currency& soma = conta == StatusDoCheque::Bom ? totais.bons : conta == StatusDoCheque::Aberto ? totais.abertos : totais.devolvidos;
        soma += cheque["VALOR_CHE"].moeda();
    }
    return totais;
}

}  // namespace pos
