#pragma once

#include <QString>

// Sets a status column of NOTA_FISCAL (named by the code) to "S". Without a justification, or with the text "NULL", the stored one
// stays. They fail with "erro atualizando status da NFe".
void AtualizaStatusNfe(int codigoDaNota, const QString& campoStatus, const QString& justificativa = {});
// The current company's NF-e of these numbers, all or none.
void AtualizaStatusNfeInu(int ini, int fim, int serie, const QString& campoStatus, const QString& justificativa = {});
