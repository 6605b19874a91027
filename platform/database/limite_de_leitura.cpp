/*
 * Budgets nest by thread: the newest object alone is charged for each row, its destructor
 * reinstates the previous one, and using a budget up exactly still passes.
 */
#include "limite_de_leitura.h"

#include "banco.h"

static thread_local LimiteDeLeitura* limiteDaThread = nullptr;

LimiteDeLeitura::LimiteDeLeitura(qint64 bytes, const QString& recusa)
    : anterior_(std::exchange(limiteDaThread, this)), resta_(bytes), recusa_(recusa) {}

LimiteDeLeitura::~LimiteDeLeitura() { limiteDaThread = anterior_; }

void LimiteDeLeitura::conta(qint64 bytesDaLinha) {
    if (!limiteDaThread) return;
    limiteDaThread->resta_ -= bytesDaLinha + limiteDaThread->porLinha;
    if (limiteDaThread->resta_ < 0) throw ErroBanco(ErroBanco::Recusa, limiteDaThread->recusa_);
}
