#include "funcoes_pdv.h"

#include "dm_pdv.h"
#include "platform/base/digitos.h"
#include "platform/base/texto.h"

namespace pos {

bool ValidaCPF_CNPJ(const QString& texto) { return cpfOuCnpjValido(soDigitos(texto)); }

QString RetiraPontuacao(QString texto) {
    return texto.removeIf([](QChar letra) { return QStringView(u".-,/:()").contains(letra); });
}

QString CentralizaString(const QString& texto, int largura, QChar enchimento) {
    const QString lado(std::max<qsizetype>((largura - texto.size()) / 2, 0), enchimento);
    return lado + texto + lado;
}

QString comZerosDoCaixa(const QString& codigo) {
    return DM.terminal.bColocaZeros ? enchePelaEsquerda(codigo, DM.terminal.iNumZeros, u'0') : codigo;
}

}  // namespace pos
