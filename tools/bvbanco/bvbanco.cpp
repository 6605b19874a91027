#include <QCoreApplication>
#include <QTextStream>

#include "instalador.h"

namespace {

const char uso[] = R"(Uso: bvbanco COMANDO BANCO

BANCO é um arquivo, ou servidor:caminho com usuário e senha do servidor em ISC_USER e ISC_PASSWORD.

  criar          cria um banco novo; a senha do usuário ADM vem de BV_SENHA_ADM ou da entrada padrão
  demonstracao   cria um banco com a loja de demonstração (usuários ADMIN e CAIXA, senha 1234)
  atualizar      leva um banco mais antigo à versão deste programa
  versao         mostra a versão do banco e a do programa
  estatisticas   mede de novo os índices
)";

// Never an argument: other users of the machine can read those.
QString senhaDoAdministrador() {
    if (qEnvironmentVariableIsSet("BV_SENHA_ADM")) return qEnvironmentVariable("BV_SENHA_ADM");
    QTextStream(stderr) << "Senha do usuário ADM: ";
    return QTextStream(stdin).readLine();
}

QString executa(const QString& comando, const Conexao& conexao) {
    const QString versao = versaoDoPrograma().texto();
    if (comando == "criar") {
        criaBanco(conexao, senhaDoAdministrador());
        return "Banco criado na versão " + versao;
    }
    if (comando == "demonstracao") {
        criaBancoDeDemonstracao(conexao);
        return "Loja de demonstração criada na versão " + versao;
    }
    if (comando == "atualizar")
        return (atualizaBanco(conexao) > 0 ? "Banco atualizado para a versão " : "O banco já está na versão ") + versao;

    Banco banco(conexao);
    if (comando == "versao") return QString("Banco: %1\nPrograma: %2").arg(versaoDoBanco(banco).texto(), versao);
    if (comando != "estatisticas") throw Erro(uso);
    atualizaEstatisticas(banco);
    return "Índices medidos";
}

}  // namespace

int main(int argc, char** argv) {
    const QCoreApplication aplicacao(argc, argv);
    const QStringList argumentos = aplicacao.arguments();
    try {
        if (argumentos.size() != 3) throw Erro(uso);
        const Conexao conexao{argumentos[2], qEnvironmentVariable("ISC_USER"), qEnvironmentVariable("ISC_PASSWORD")};
        QTextStream(stdout) << executa(argumentos[1], conexao) << Qt::endl;
        return 0;
    } catch (const ErroBanco& erro) {
        QTextStream(stderr) << erro.texto() << '\n' << erro.motor << '\n' << erro.comando << Qt::endl;
    } catch (const Erro& erro) {
        QTextStream(stderr) << erro.texto() << Qt::endl;
    }
    return 1;
}
