#include "conexao_da_estacao.h"

#include <QApplication>

#include "core/session/sessao.h"
#include "database/installer/instalador.h"
#include "platform/base/caminhos.h"
#include "platform/base/diario.h"
#include "platform/base/segredos.h"
#include "platform/base/texto.h"
#include "platform/controls/mensagem.h"

namespace {

constexpr char secao[] = "ConfiguracaoLocal";

Erro chaveEmFalta(const QString& oQue, const QString& chave, const QString& arquivo) {
    return Erro(QString("Informe %1 na chave %2 da seção [%3] do arquivo %4.").arg(oQue, chave, secao, caminho(arquivo)));
}

QString credencial(const QString& arquivo, const QString& chave) {
    const QString propria = LeIni(arquivo, secao, chave);
    return propria.isEmpty() ? LeIni(iniDaEstacao, secao, chave) : propria;
}

// Laid over our own style sheet. One that cannot be read keeps nobody from working.
void aplicaSkin() {
    const auto le = [](const char* chave) { return LeIni(iniDaEstacao, "SKIN", chave); };
    if (le("LIGA") != "1") return;
    const QString pasta = le("PASTA").isEmpty() ? "" : le("PASTA") + '/';
    try {
        qApp->setStyleSheet(qApp->styleSheet() + '\n' + deUtf8Ou1252(leArquivo(pasta + le("NOME") + ".qss")));
    } catch (const Erro& erro) {
        anota(erro.texto());
    }
}

}  // namespace

Conexao montaConexao(const QString& servidor, const QString& banco, const QString& usuario, const QString& senha) {
    return {.endereco = servidor.isEmpty() ? banco : servidor + ':' + banco,
        .usuario = usuario.isEmpty() ? "SYSDBA" : usuario,
        .senha = senha,
        .aoConectar = marcaDaSessao};
}

Conexao conexaoDaEstacao(const QString& arquivo) {
    const QString servidor = LeIni(arquivo, secao, "SERVIDOR"), banco = LeIni(arquivo, secao, "CaminhoBanco");
    if (banco.isEmpty())
        throw Erro("Esta estação ainda não tem banco de dados. Na pasta do programa, execute:\nbvbanco estacao ENDEREÇO-DO-BANCO");
    const Conexao conexao = montaConexao(servidor, banco, credencial(arquivo, "UsuarioBanco"), revela(credencial(arquivo, "SenhaBanco")));
    if (!servidor.isEmpty() && conexao.senha.isEmpty()) throw chaveEmFalta("a senha do servidor do banco de dados", "SenhaBanco", arquivo);
    return conexao;
}

void conectaAoBanco(const QString& arquivo) {
    sessao().banco = std::make_shared<Banco>(conexaoDaEstacao(arquivo));
    sessao().banco->conecta();
}

void preparaEstacao() {
    aplicaSkin();
    const Conexao conexao = conexaoDaEstacao();
    bool numero = false;
    sessao().iCaixa = LeIni(iniDaEstacao, secao, "Caixa").toInt(&numero);
    if (!numero) throw chaveEmFalta("o número do caixa desta estação", "Caixa", iniDaEstacao);
    sessao().banco = std::make_shared<Banco>(conexao);
}

static QString versoesDiferentes(const QString& programa, const QString& dele, const QString& doBanco, const QString& conselho) {
    return QString("Versão do %1 difere da versão do banco de dados!\rVersão do %1: %2\rVersão do Banco: %3\r\r%4")
        .arg(programa, dele, doBanco, conselho);
}

QString diferencaDeVersao(const QString& programa) {
    const VersaoDoEsquema doBanco = versaoDoBanco(*sessao().banco), doPrograma = versaoDoPrograma();
    if (doBanco == doPrograma) return {};
    return versoesDiferentes(programa, doPrograma.texto(), doBanco.texto(),
        doBanco < doPrograma ? "Feche o sistema em todas as estações e atualize o banco com \"bvbanco atualizar\"."
                             : "Atualize o sistema nesta estação.");
}

// An update brings new programs and a new database; the file is this station's own, and is written anew.
static QString diferencaDoArquivo() {
    const QString versao = LeIni(arquivoDeVersao, "Controle", "versao"), release = LeIni(arquivoDeVersao, "Controle", "Release");
    const QString declarada = versao + '.' + release;
    const VersaoDoEsquema doPrograma = versaoDoPrograma();
    if (declarada == doPrograma.texto()) return {};
    const bool ficouParaTras = VersaoDoEsquema{versao.toInt(), release.toInt()} < doPrograma && versao.toInt() > 0;
    if (ficouParaTras) {
        gravaArquivoDeVersao();
        return QString();
    }
    return versoesDiferentes("Retaguarda", declarada, doPrograma.texto(), "Favor reinstalar o sistema.");
}

bool VerificaVersao() {
    if (!existeArquivo(arquivoDeVersao)) {
        mostraErro("Arquivo versao.txt não encontrado!\rFavor reinstalar o sistema.", "Bravimar - Versão não encontrada");
        return false;
    }
    if (LeIni(arquivoDeVersao, "Controle", "Produto") != "BRAVIMAR") GravaIni(arquivoDeVersao, "Controle", "Produto", "BRAVIMAR");
    QString diferenca = diferencaDeVersao("Retaguarda");
    if (diferenca.isEmpty()) diferenca = diferencaDoArquivo();
    if (!diferenca.isEmpty()) mostraErro(diferenca, "Bravimar - Versão");
    return diferenca.isEmpty();
}
