#include <QTextStream>

#include "core/forms/telas.h"
#include "core/shell/login/partida.h"
#include "nfe-issuer/invoice/saidas_da_nota.h"
#include "nfe-issuer/paper/nota_em_papel.h"
#include "nfe-issuer/sending/UImprimeNotaFiscal.h"

#ifdef Q_OS_WIN
#include <io.h>
#else
#include <unistd.h>
#endif

namespace {

// Nobody types it at a terminal, so none is waited for there.
QString leBilhete() { return isatty(0) ? QString() : QTextStream(stdin).readLine().trimmed(); }

// "BVNFe USER COMPANY" with a ticket on the standard input, as the point of sale starts it. Less than that counts as nothing.
bool entraPelaLinhaDeComando(const QStringList& argumentos) {
    const QString bilhete = argumentos.size() == 2 ? leBilhete() : QString();
    if (bilhete.isEmpty()) return false;
    entraComBilhete(argumentos[0], bilhete);
    entraNaEmpresaDoUsuario(argumentos[1].toInt());
    return true;
}

std::unique_ptr<QWidget> abreEmissor(const QStringList& argumentos) {
    saidasDaNota.envia = NotaFiscalEletronica;
    saidasDaNota.imprime = ImprimeNotaFiscal;
    preparaEstacao();
    if (entraPelaLinhaDeComando(argumentos)) return std::unique_ptr<QWidget>(VerificaVersao() ? Tela::abre("TFrmNotaFiscal") : nullptr);
    return std::unique_ptr<QWidget>(pedeLogin() ? Tela::abre("TfrmNovoMenu", {{"GERENCIAR", "S"}}) : nullptr);
}

}  // namespace

int main(int argc, char** argv) { return executaPrograma(argc, argv, "Bravimar NFe -  Sistema de Emissão de NF-e Trovance", abreEmissor); }
