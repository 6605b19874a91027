#include "banco_de_teste.h"

#include <QFile>
#include <QLockFile>
#include <QProcess>

#include "database/installer/instalador.h"
#include "platform/testing/relogio.h"
#include "platform/testing/teste.h"

namespace {

// The shop's dates count back from the day it is made, so each day has its own, made by the first test that asks for it. So have each
// time zone and a moved clock: the till takes a shop that is younger than its sale for a restored one.
QString lojaDeHoje(const QString& comando) {
    const QDateTime agora = QDateTime::currentDateTime();
    const QString deHoje = agora.toString("-yyyy-MM-dd_") + QString::number(agora.offsetFromUtc()) + relogio::desvio();
    const QString arquivo = pastaDaCompilacao() + "/modelos/" + comando + deHoje + ".fdb";
    if (QFile::exists(arquivo)) return arquivo;
    QLockFile trava(arquivo + ".lock");
    trava.setStaleLockTime(0);
    if (!trava.lock()) throw Erro("Não foi possível reservar " + arquivo);
    if (QFile::exists(arquivo)) return arquivo;

    // Not in this process, which may have been linked with an older schema than the tests that share the file.
    QProcess bvbanco;
    bvbanco.start(programaCompilado("bvbanco"), {comando, arquivo});
    bvbanco.waitForFinished(-1);
    if (!QFile::exists(arquivo)) throw Erro("Não foi possível criar " + arquivo + ": " + bvbanco.readAllStandardError());
    return arquivo;
}

Conexao copia(BancoDeTeste::Modelo modelo, const QTemporaryDir& pasta) {
    const QString origem = modelo == BancoDeTeste::Novo ? pastaDaCompilacao() + "/modelos/novo.fdb"
                                                        : lojaDeHoje(modelo == BancoDeTeste::Vitrine ? "vitrine" : "demonstracao");
    const QString destino = pasta.filePath("loja.fdb");
    if (!pasta.isValid() || !QFile::copy(origem, destino)) throw Erro("Não foi possível copiar " + origem);
    return {.endereco = destino, .aoConectar = marcaDaSessao};
}

template <class Resultado>
Resultado confirmado(
    Banco& banco, Resultado (Transacao::*comando)(const QString&, const Linha&), const QString& sql, const Linha& parametros) {
    Transacao t(banco);
    Resultado resultado = (t.*comando)(sql, parametros);
    t.confirma();
    return resultado;
}

}  // namespace

BancoDeTeste::BancoDeTeste(Modelo modelo) : conexao(copia(modelo, pasta)), banco(conexao) {}

Valor BancoDeTeste::valor(const QString& sql, const Linha& parametros) { return confirmado(banco, &Transacao::valor, sql, parametros); }
Linha BancoDeTeste::linha(const QString& sql, const Linha& parametros) { return confirmado(banco, &Transacao::linha, sql, parametros); }
Tabela BancoDeTeste::consulta(const QString& sql, const Linha& parametros) {
    return confirmado(banco, &Transacao::consulta, sql, parametros);
}
int BancoDeTeste::executa(const QString& sql, const Linha& parametros) { return confirmado(banco, &Transacao::executa, sql, parametros); }
