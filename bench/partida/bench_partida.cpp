// From the start to the login window, against an empty window that opens the same database. Both are whole processes that end
// with the picture of their window; what counts is their processor time.
#include <sys/resource.h>

#include <QApplication>
#include <QLabel>
#include <QProcess>
#include <cstdio>

#include "database/installer/instalador.h"
#include "database/testing/banco_de_teste.h"
#include "platform/base/ini.h"

namespace {

constexpr double limite = 2;

int janelaVazia(const QString& endereco, const QString& foto) {
    Banco banco({endereco});
    Transacao(banco).valor("SELECT 1 FROM RDB$DATABASE");
    QLabel janela("Usuário e Senha");
    janela.resize(462, 320);
    janela.show();
    QApplication::processEvents();
    return janela.grab().save(foto) ? 0 : 1;
}

double msDosFilhos() {
    rusage uso;
    getrusage(RUSAGE_CHILDREN, &uso);
    return (uso.ru_utime.tv_sec + uso.ru_stime.tv_sec) * 1e3 + (uso.ru_utime.tv_usec + uso.ru_stime.tv_usec) / 1e3;
}

double mede(const QString& programa, const QStringList& argumentos) {
    const double antes = msDosFilhos();
    QProcess processo;
    processo.start(programa, argumentos);
    if (!processo.waitForFinished(120000) || processo.exitStatus() != QProcess::NormalExit || processo.exitCode() != 0)
        qFatal("%s failed: %s", qPrintable(programa), processo.readAllStandardError().constData());
    return msDosFilhos() - antes;
}

}  // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QApplication aplicacao(argc, argv);
    if (argc == 3) return janelaVazia(argv[1], argv[2]);

    BancoDeTeste loja;
    loja.banco.desconecta();
    qputenv("PASTA_PROGRAMA", loja.pasta.path().toUtf8());
    GravaIni(iniDaEstacao, "ConfiguracaoLocal", "CaminhoBanco", loja.conexao.endereco);
    GravaIni(iniDaEstacao, "ConfiguracaoLocal", "Caixa", "1");
    gravaArquivoDeVersao();

    const QString foto = loja.pasta.filePath("foto.png");
    double vazia = 1e9, login = 1e9;
    for (int rodada = 0; rodada < 9; ++rodada) {
        vazia = std::min(vazia, mede(QApplication::applicationFilePath(), {loja.conexao.endereco, foto}));
        login = std::min(login, mede(QApplication::applicationDirPath() + "/Bravimar", {"--picture", foto}));
    }
    std::printf("start to login window: %.0f ms, empty window: %.0f ms, ratio %.2f (limit %.0f)\n", login, vazia, login / vazia, limite);
    return login <= limite * vazia ? 0 : 1;
}
