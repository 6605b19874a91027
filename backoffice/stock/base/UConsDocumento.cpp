#include "UConsDocumento.h"

#include "core/forms/consulta_por_periodo.h"

TFrmConsDocumento::TFrmConsDocumento(const QString& colunaDaData, QString alheio)
    : Periodo(this, "Período", colunaDaData), CheckEmp(this, "D.COD_EMP"), alheio_(std::move(alheio)) {
    enterPassaPeloPeriodo(*this, Periodo);
}

void TFrmConsDocumento::exigeDaEmpresa(const Linha& documento) const {
    const int dona = documento["COD_EMP"].inteiro();
    exige(dona == sessao().iEmp, alheio_.arg(sessao().iEmp).arg(dona));
}

void TFrmConsDocumento::escolhe(const Linha& documento) {
    exigeDaEmpresa(documento);
    TFrmConsNovo::escolhe(documento);
}
