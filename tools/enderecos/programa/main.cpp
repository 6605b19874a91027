// enderecos-local PASTA [ESTACAO...]: plays the company register and the postal-code service on a free port, which it prints once the
// settings of those program folders point to it. PASTA holds its certification authority.

#include <QCoreApplication>
#include <QDir>
#include <QTextStream>

#include "platform/base/erro.h"
#include "tools/enderecos/servidor_de_enderecos.h"

int main(int argc, char** argv) {
    const QCoreApplication aplicacao(argc, argv);
    const QStringList pastas = QCoreApplication::arguments().mid(1);
    try {
        if (pastas.isEmpty()) throw Erro("Uso: enderecos-local PASTA [ESTACAO...]");
        const ServidorDeEnderecos servidor(QDir(pastas[0]).absolutePath());
        for (const QString& estacao : pastas.mid(1)) servidor.apontaEstacao(QDir(estacao).absolutePath());
        QTextStream(stdout) << servidor.serverPort() << Qt::endl;
        return QCoreApplication::exec();
    } catch (const Erro& erro) {
        qCritical("%s", erro.what());
        return 1;
    }
}
