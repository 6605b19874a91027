/*
 * Builds the digits of the contingency barcode from an invoice's data.
 */
#include "impressor_dfe.h"

#include "platform/base/digitos.h"
#include "platform/base/texto.h"

QString GerarChaveContingencia(const TNFe& nota) {
    const TICMSTot& total = nota.Total.ICMSTot;
    const QString uf = nota.Dest.EnderDest.UF;
    // 2+1+14+14+1+1+2 digits, then the check digit; a total of 1234.56 becomes 00000000123456.
    const QString digitos = comZeros(uf == "EX" ? 99 : std::max(UFtoCUF(uf), 0), 2) + codigo(nota.Ide.tpEmis) +
                            enchePelaEsquerda(soDigitos(nota.Dest.CNPJCPF), 14, u'0') +
                            enchePelaEsquerda(soDigitos(total.vNF.comPonto(2)), 14, u'0') + (total.vICMS > 0 ? "1" : "2") +
                            (total.vST > 0 ? "1" : "2") + comZeros(nota.Ide.dEmi.date().day(), 2);
    const int resto = restoModulo11(digitos);
    // A remainder of 0 or 1 gives 0, one of 2 gives 9.
    return digitos + QString::number(resto < 2 ? 0 : 11 - resto);
}
