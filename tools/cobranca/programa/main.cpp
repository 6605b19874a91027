// cobranca-local REMESSA RETORNO [paga=1,2] [rejeita=3] [COLUNA=valor ...]: answers a remittance as its bank would, today.
// Titles are named by their sequence; the others are confirmed. The account is the demonstration shop's, but for the columns of
// BOLETOS_SACADO that are given.

#include <QCoreApplication>
#include <QFileInfo>

#include "platform/base/caminhos.h"
#include "tools/cobranca/banco_cobrador.h"

int main(int argc, char** argv) {
    const QCoreApplication aplicacao(argc, argv);
    const QStringList argumentos = QCoreApplication::arguments();
    try {
        const Erro uso("Uso: cobranca-local REMESSA RETORNO [paga=1,2] [rejeita=3] [COLUNA=valor ...]");
        if (argumentos.size() < 3) throw uso;
        Linha conta = BancoCobrador::contaDaDemonstracao();
        QMap<qint64, BancoCobrador::Destino> destinos;
        for (const QString& argumento : argumentos.mid(3)) {
            const QString nome = argumento.section(u'=', 0, 0), valor = argumento.section(u'=', 1);
            if (nome == u"paga" || nome == u"rejeita") {
                for (const QString& sequencia : valor.split(u','))
                    destinos[Valor(sequencia).longo()] = nome == u"paga" ? BancoCobrador::Paga : BancoCobrador::Rejeita;
            } else {
                if (!conta.tem(nome)) throw uso;
                conta.poe(nome, valor);
            }
        }
        const BancoCobrador banco(receber::Cedente::daLinha(conta), leArquivo(QFileInfo(argumentos[1]).absoluteFilePath()));
        gravaArquivo(QFileInfo(argumentos[2]).absoluteFilePath(), banco.retorno(destinos, QDate::currentDate()));
    } catch (const Erro& erro) {
        qCritical("%s", erro.what());
        return 1;
    }
}
