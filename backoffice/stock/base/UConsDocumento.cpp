#include "UConsDocumento.h"

TFrmConsDocumento::TFrmConsDocumento(const QString& colunaDaData, QString alheio)
    : Periodo(this, "Período", colunaDaData), CheckEmp(this, "D.COD_EMP"), alheio_(std::move(alheio)) {
    // "OK" stands before the period, so Enter is led through the period first.
    ComboCons.tecla("Return", "", [this] { campoDoModo().visivel() ? avanca() : Periodo.inicio.focaliza(); });
    EdtCod.tecla("Return", "", [this] { assenta(), Periodo.inicio.focaliza(); });
    Periodo.fim.tecla("Return", "Buscar", [this] { BtnOK.clica(); });
}

void TFrmConsDocumento::exigeDaEmpresa(const Linha& documento) const {
    const int dona = documento["COD_EMP"].inteiro();
    exige(dona == sessao().iEmp, alheio_.arg(sessao().iEmp).arg(dona));
}

void TFrmConsDocumento::escolhe(const Linha& documento) {
    exigeDaEmpresa(documento);
    TFrmConsNovo::escolhe(documento);
}
