#include <QApplication>

#include "core/shell/login/partida.h"
#include "core/shell/menu/UGalvorim.h"
#include "core/tax/nfe-settings/parametros_da_nfe.h"

int main(int argc, char** argv) {
    return executaPrograma(argc, argv, "Bravimar -  Sistemas de Automação Comercial Inteligente ", [](const QStringList&) {
        aoMudarEmpresa(qApp, [] { ConfiguraNFe(); });
        return abreRetaguarda();
    });
}
