/*
 * Starts the back office: before the main window is built, it sets the invoice choices and outputs
 * the shared screens use, and hands aoMudarEmpresa the call that configures the invoice for the
 * company.
 */
#include <QApplication>

#include "core/shell/login/partida.h"
#include "core/shell/menu/UGalvorim.h"
#include "core/tax/nfe-settings/parametros_da_nfe.h"
#include "nfe-issuer/invoice/saidas_da_nota.h"
#include "nfe-issuer/paper/nota_em_papel.h"
#include "nfe-issuer/sending/UImprimeNotaFiscal.h"
#include "nfe-issuer/sending/danfe_e_email.h"

int main(int argc, char** argv) {
    return executaPrograma(argc, argv, "Bravimar -  Sistemas de Automação Comercial Inteligente ", [](const QStringList&) {
        escolhasDaNota = escolhasDaRetaguarda;
        saidasDaNota = {NotaFiscalEletronica, ImprimeNotaFiscal, EnviaNotaPorEmail};
        aoMudarEmpresa(qApp, [] { ConfiguraNFe(); });
        return abreRetaguarda();
    });
}
