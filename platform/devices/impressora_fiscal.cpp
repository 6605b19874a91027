#include "impressora_fiscal.h"

#include <map>

#include "platform/base/erro.h"

static std::map<int, DriverDeImpressoraFiscal>& drivers() {
    static std::map<int, DriverDeImpressoraFiscal> porModelo;
    return porModelo;
}

void registraImpressoraFiscal(int modelo, DriverDeImpressoraFiscal driver) { drivers()[modelo] = std::move(driver); }

std::unique_ptr<ImpressoraFiscal> abreImpressoraFiscal(int modelo) {
    if (!drivers().contains(modelo)) throw Erro(QString("Este programa não comanda a impressora fiscal de modelo %1.").arg(modelo));
    std::unique_ptr<ImpressoraFiscal> impressora = drivers()[modelo]();
    if (!impressora->ativa()) throw Erro("A impressora fiscal não responde.");
    return impressora;
}
