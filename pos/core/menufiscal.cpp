#include "menufiscal.h"

#include "dmpdv.h"
#include "telas.h"

namespace pos {

bool teclaDoMenuFiscal(const QKeyEvent& evento) {
    const bool menos = evento.key() == Qt::Key_Minus && evento.modifiers().testFlag(Qt::KeypadModifier);
    if (!evento.modifiers().testFlag(Qt::AltModifier) || (evento.key() != Qt::Key_M && !menos)) return false;
    if (!Tela::existe("TFrmMenuFiscal")) return false;
    if (DM.venda.livre()) Tela::executa("TFrmMenuFiscal");
    return true;
}

}  // namespace pos
