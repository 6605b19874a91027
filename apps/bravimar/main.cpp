#include <QApplication>

#include "UGalvorim.h"
#include "parametros_da_nfe.h"
#include "partida.h"
#include "status_da_nota.h"

int main(int argc, char** argv) {
    return executaPrograma(argc, argv, "Bravimar -  Sistemas de Automação Comercial Inteligente ", [](const QStringList&) {
        marcaNotaDuranteOEnvio(FiscNFe1());
        aoMudarEmpresa(qApp, [] { ConfiguraNFe(); });
        return abreRetaguarda();
    });
}
