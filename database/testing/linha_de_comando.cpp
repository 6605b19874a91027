#include "linha_de_comando.h"

#include <QProcess>

#include "platform/base/caminhos.h"
#include "platform/testing/teste.h"

QByteArray bvbanco(const QString& comando, const Conexao& conexao, const QByteArray& digitado) {
    auto ambiente = QProcessEnvironment::systemEnvironment();
    ambiente.insert("ISC_USER", conexao.usuario), ambiente.insert("ISC_PASSWORD", conexao.senha);
    QProcess programa;
    programa.setProcessEnvironment(ambiente);
    programa.start(programaCompilado("bvbanco"), {comando, conexao.endereco});
    programa.write(digitado), programa.closeWriteChannel();
    if (!programa.waitForFinished(-1) || programa.exitStatus() != QProcess::NormalExit || programa.exitCode() != 0)
        throw Erro("bvbanco " + comando + ": " + QString::fromUtf8(programa.readAllStandardError()));
    return programa.readAllStandardOutput();
}

QByteArray instalaLoja(const Conexao& conexao, const QByteArray& senha) {
    gravaArquivo("SCRIPTS/cest_tab.sql", leArquivo(programaCompilado("SCRIPTS/cest_tab.sql")));
    bvbanco("criar", conexao, senha + '\n');
    return bvbanco("estacao", conexao);
}
