// Any bytes end in an Erro or in an invoice, and any invoice that was read can be written and read again. See ../README.md.

#include "fiscal/nfe-model/nfe_xml.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* dados, size_t tamanho) {
    TNFe nfe;
    try {
        LerXml(QByteArrayView(dados, qsizetype(tamanho)), nfe);
    } catch (const Erro&) {
        return 0;
    }
    LerXml(GerarXml(nfe).xml);
    return 0;
}
