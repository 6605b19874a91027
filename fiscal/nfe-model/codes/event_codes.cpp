#include "event_codes.h"

#include <map>

namespace {

std::map<QString, TStrToTpEvento>& leitores() {
    static std::map<QString, TStrToTpEvento> porDocumento{{"NFE", doCodigo<TFiscTipoEvento>}};
    return porDocumento;
}

}  // namespace

void RegisterStrToTpEventoDFe(TStrToTpEvento leitor, const QString& tipoDeDocumento) {
    leitores().emplace(tipoDeDocumento.toUpper(), leitor);
}

TFiscTipoEvento StrToTpEventoDFe(QStringView codigo, const QString& tipoDeDocumento, bool* achou) {
    const auto leitor = leitores().find(tipoDeDocumento.toUpper());
    if (leitor != leitores().end()) return leitor->second(codigo, achou);
    if (achou) *achou = false;
    return teNaoMapeado;
}
