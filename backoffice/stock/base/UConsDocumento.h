#pragma once

#include "core/forms/filtros.h"
#include "core/forms/telas.h"

// Lists stock documents by period, also those of other companies, and opens only the current company's.
class TFrmConsDocumento : public TFrmConsNovo {
public:
    TPeriodo Periodo;
    TEmpresas CheckEmp;

protected:
    // The queries call the head "D". `alheio` is the refusal of another company's document: %1 is the current one, %2 the document's.
    TFrmConsDocumento(const QString& colunaDaData, QString alheio);

    void exigeDaEmpresa(const Linha& documento) const;
    void escolhe(const Linha& documento) override;

private:
    QString alheio_;
};

namespace estoque {

// A mode that asks only for the period.
inline Modo porPeriodo(const QString& nome, const QString& ordem) { return {nome, "1 = 1", ordem}; }

}  // namespace estoque
