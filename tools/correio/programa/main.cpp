// correio-local PASTA [PORTA]: keeps the mails that it gets as files of that folder. It prints its port (0 takes a free one).

#include <QCoreApplication>
#include <QTextStream>

#include "platform/base/erro.h"
#include "tools/correio/servidor_de_correio.h"

int main(int argc, char** argv) {
    const QCoreApplication aplicacao(argc, argv);
    const QStringList argumentos = QCoreApplication::arguments();
    try {
        if (argumentos.size() < 2) throw Erro("Uso: correio-local PASTA [PORTA]");
        const ServidorDeCorreio servidor(argumentos[1], argumentos.value(2, "2525").toUShort());
        QTextStream(stdout) << servidor.serverPort() << Qt::endl;
        return QCoreApplication::exec();
    } catch (const Erro& erro) {
        qCritical("%s", erro.what());
        return 1;
    }
}
