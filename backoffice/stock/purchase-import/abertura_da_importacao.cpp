#include "abertura_da_importacao.h"

#include "core/forms/telas.h"
#include "platform/base/caminhos.h"

namespace estoque {

bool abreImportacao(const QString& arquivo) {
    if (arquivo.isEmpty() || !existeArquivo(arquivo)) return false;
    for (const TForm* aberta : Tela::abertas())
        if (aberta->classe() == "TImportXML") return false;
    Tela::abre("TImportXML", {{"ARQUIVO", arquivo}});
    return true;
}

}  // namespace estoque
