/*
 * Command-line tool that creates, updates, inspects and measures a database, or points a station
 * at it. main turns the arguments and two environment variables into a Conexao, executa picks the
 * work by the command's name, and the text it returns goes to the standard output. Failures travel
 * as exceptions up to main, which prints them to the error output and returns 1.
 */
#include <QCoreApplication>
#include <QDir>

#include "database/installer/instalador.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/base/segredos.h"
#include "terminal.h"

namespace {

const char uso[] = R"(Uso: bvbanco COMANDO BANCO

BANCO é um arquivo, ou servidor:caminho com usuário e senha do servidor em ISC_USER e ISC_PASSWORD.

  criar          cria um banco novo; a senha do usuário ADM vem de BV_SENHA_ADM ou da entrada padrão
  demonstracao   cria um banco com a loja de demonstração (usuário ADM, senha demo; usuário CAIXA, senha caixa)
  vitrine        cria a mesma loja, com registros para todas as telas
  atualizar      leva um banco mais antigo à versão deste programa
  versao         mostra a versão do banco e a do programa
  estacao        aponta para o banco os programas desta pasta (ou de PASTA_PROGRAMA), com a senha do servidor protegida
  estatisticas   mede de novo os índices
)";

// Never an argument: other users of the machine can read those.
QString senhaDoAdministrador() {
    // The variable wins over the input. Without a terminal one line is read, with no prompt and no
    // repetition.
    if (qEnvironmentVariableIsSet("BV_SENHA_ADM")) return qEnvironmentVariable("BV_SENHA_ADM");
    const TerminalSemEco terminal;
    if (!terminal.ativo()) return terminal.leLinha();

    // Prompts go to the error output, so the standard output holds just the result. The line break
    // is written here because the Enter key is not echoed either.
    const auto pergunta = [&](const char* texto) {
        escreve(stderr, texto);
        const QString resposta = terminal.leLinha();
        escreve(stderr, "\n");
        return resposta;
    };
    // Typed blind, a slip would lock the only user out.
    const QString senha = pergunta("Senha do usuário ADM: ");
    if (pergunta("Repita a senha: ") != senha) throw Erro("As senhas não conferem.");
    return senha;
}

QString preparaEstacao(Banco& banco) {
    versaoDoBanco(banco);  // nothing is written for a database that does not answer
    const Conexao& conexao = banco.conexao();
    constexpr char secao[] = "ConfiguracaoLocal", iniDoTerminal[] = "PafEcf.ini";
    // Read before anything is written, since grava itself fills CaminhoBanco in that file.
    const bool temCaixa = !LeIni(iniDoTerminal, secao, "CaminhoBanco").isEmpty();  // or it would go on selling into the old database
    const auto grava = [&](const QString& chave, const QString& valor) {
        GravaIni(iniDaEstacao, secao, chave, valor);
        if (temCaixa) GravaIni(iniDoTerminal, secao, chave, valor);
    };
    // "loja:/dados/pos.fdb" has its colon at 4, so SERVIDOR gets "loja" and CaminhoBanco
    // "/dados/pos.fdb". "C:\pos.fdb" has it at 1 and stays whole, as does "/dados/a:b.fdb", which
    // is an absolute path. A local path is made absolute, so it does not depend on the folder a
    // program starts in.
    const qsizetype separador = conexao.endereco.indexOf(':');
    const bool comServidor = separador > 1 && !QDir::isAbsolutePath(conexao.endereco);  // one letter is a drive
    // Must be noted before protege runs: a key file that is absent here and present at the end was
    // made by this run, and the user is then told to keep it or replace it.
    const bool tinhaChave = existeArquivo(arquivoDaChave());
    grava("SERVIDOR", comServidor ? conexao.endereco.left(separador) : "");
    grava("CaminhoBanco", comServidor ? conexao.endereco.mid(separador + 1) : QFileInfo(conexao.endereco).absoluteFilePath());
    grava("UsuarioBanco", conexao.usuario);
    grava("SenhaBanco", protege(conexao.senha));
    // A register number already chosen is kept when the command is run again.
    if (LeIni(iniDaEstacao, secao, "Caixa").isEmpty()) GravaIni(iniDaEstacao, secao, "Caixa", "1");
    gravaArquivoDeVersao();
    const QString feito = "Estação configurada em " + QDir::toNativeSeparators(caminho(iniDaEstacao));
    if (tinhaChave || !existeArquivo(arquivoDaChave())) return feito;
    return feito + "\nFoi criada uma chave de instalação nova em " + QDir::toNativeSeparators(arquivoDaChave()) +
           "\nSe esta é a primeira estação, guarde uma cópia da chave. Se não é, copie a da primeira por cima dela e rode "
           "\"bvbanco estacao\" de novo.";
}

// Creating and updating work from the Conexao and return early; the remaining commands share the
// Banco built below them. An unknown command falls through to the usage text.
QString executa(const QString& comando, const Conexao& conexao) {
    const QString versao = versaoDoPrograma().texto();
    if (comando == "criar") {
        criaBanco(conexao, senhaDoAdministrador());
        return "Banco criado na versão " + versao;
    }
    if (comando == "demonstracao" || comando == "vitrine") {
        comando == "vitrine" ? criaBancoDeVitrine(conexao) : criaBancoDeDemonstracao(conexao);
        return "Loja de demonstração criada na versão " + versao;
    }
    if (comando == "atualizar")
        return (atualizaBanco(conexao) > 0 ? "Banco atualizado para a versão " : "O banco já está na versão ") + versao;

    Banco banco(conexao);
    if (comando == "versao") return QString("Banco: %1\nPrograma: %2").arg(versaoDoBanco(banco).texto(), versao);
    if (comando == "estacao") return preparaEstacao(banco);
    if (comando != "estatisticas") throw Erro(uso);
    atualizaEstatisticas(banco);
    return "Índices medidos";
}

}  // namespace

int main(int argc, char** argv) {
    const QCoreApplication aplicacao(argc, argv);
    const QStringList argumentos = aplicacao.arguments();
    try {
        // The program's own name counts, so three means one command and one database.
        if (argumentos.size() != 3) throw Erro(uso);
        const Conexao conexao{argumentos[2], qEnvironmentVariable("ISC_USER"), qEnvironmentVariable("ISC_PASSWORD")};
        escreve(stdout, executa(argumentos[1], conexao) + '\n');
        // ErroBanco is caught ahead of Erro because handlers are tried in order; it also prints
        // the engine's message and the statement.
        return 0;
    } catch (const ErroBanco& erro) {
        escreve(stderr, erro.texto() + '\n' + erro.motor + '\n' + erro.comando + '\n');
    } catch (const Erro& erro) {
        escreve(stderr, erro.texto() + '\n');
    }
    return 1;
}
