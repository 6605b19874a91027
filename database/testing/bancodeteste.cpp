#include "bancodeteste.h"

#include <QFile>

#include "instalador.h"
#include "teste.h"

namespace {

Conexao copia(BancoDeTeste::Modelo modelo, const QTemporaryDir& pasta) {
    const QString origem = pastaDaCompilacao() + (modelo == BancoDeTeste::Novo ? "/modelos/novo.fdb" : "/modelos/demonstracao.fdb");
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
