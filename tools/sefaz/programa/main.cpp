#include <QCommandLineParser>
#include <QCoreApplication>
#include <QDir>
#include <QTextStream>

#include "tools/sefaz/preparo_da_sefaz.h"
#include "tools/sefaz/servidor_da_sefaz.h"

namespace {

constexpr quint16 portaPadrao = 8443;

void escreve(const QString& linha) { QTextStream(stdout) << linha << Qt::endl; }

int executa(const QCommandLineParser& comando) {
    const QStringList argumentos = comando.positionalArguments().mid(1);
    const QString pasta = QDir(comando.positionalArguments()[0]).absolutePath();
    if (comando.isSet("diz")) {
        Cenario(pasta).diz(argumentos.join(' '));
        return 0;
    }

    const QString esquemas = QFileInfo(comando.value("schemas")).canonicalFilePath();
    if (esquemas.isEmpty()) qWarning("Sem os schemas da SEFAZ: os documentos não serão conferidos contra eles.");
    quint16 porta = comando.value("porta").toUShort();
    std::optional<ServidorDaSefaz> servidor;
    if (!comando.isSet("prepara")) {
        servidor.emplace(pasta, esquemas).abre(porta);
        servidor->aoAtender = [](const QString& operacao, const QString& desfecho) { escreve(operacao + ' ' + desfecho); };
        porta = servidor->serverPort();
    }

    QStringList linhas;
    for (const QString& indicada : comando.isSet("estacao") ? comando.values("estacao") : QStringList(pasta)) {
        const QString estacao = QDir(indicada).absolutePath();
        apontaEstacao(pasta, estacao, porta, esquemas);
        for (const QString& cnpj : argumentos) linhas << "certificado " + cnpj + ' ' + instalaCertificado(pasta, estacao, cnpj);
    }
    linhas.removeDuplicates();
    cscDaSefazLocal(pasta);  // makes its file, for whoever sets up the station by hand
    // The port comes first, and only when the stations are ready: who starts this program waits for that line.
    escreve((QStringList(QString::number(porta)) + linhas).join('\n'));
    return servidor ? QCoreApplication::exec() : 0;
}

}  // namespace

int main(int argc, char** argv) {
    const QCoreApplication aplicacao(argc, argv);
    QCommandLineParser comando;
    comando.setApplicationDescription("Faz as vezes da SEFAZ nesta máquina, para testes e demonstração.");
    comando.addHelpOption();
    comando.addPositionalArgument("pasta", "Onde ficam a autoridade certificadora, o cenário e os documentos autorizados.");
    comando.addPositionalArgument("cnpj", "Empresas que recebem um certificado, com a senha 1234.", "[cnpj...]");
    comando.addOptions({{"prepara", "Só prepara as estações, sem atender."},
        {"estacao", "Pasta de programa que recebe Certificados e NFeConfig.ini; pode repetir-se.", "pasta"},
        {"porta", "0 escolhe uma porta livre.", "número", QString::number(portaPadrao)},
        {"schemas", "Pasta dos schemas da SEFAZ.", "pasta"}, {"diz", "Acrescenta ao cenário a linha que vem depois da pasta."}});
    comando.process(aplicacao);
    if (comando.positionalArguments().isEmpty()) comando.showHelp(2);
    try {
        return executa(comando);
    } catch (const Erro& erro) {
        qCritical("%s", erro.what());
        return 1;
    }
}
