#include "caixa_de_teste.h"

#include "platform/base/ini.h"
#include "platform/base/segredos.h"

using namespace pos;

CaixaDeTeste::CaixaDeTeste() {
    const std::pair<const char*, QString> chaves[] = {{"CaminhoBanco", sessao().banco->conexao().endereco}, {"Empresa", "1"},
        {"Caixa", "1"}, {"VENDA_ESPELHO", "S"}, {"TELAS_FECHAMENTO", "S"}, {"PASTA_NFCE", estacao.filePath("BVNFCe")}};
    for (const auto& [chave, valor] : chaves) GravaIni(iniDoTerminal, secaoLocal, chave, valor);
    caixaDeExemplo();
}

CaixaDeTeste::~CaixaDeTeste() { DM.encerra(); }

void CaixaDeTeste::configura(const QString& chave, const QString& valor) {
    GravaIni(iniDoTerminal, secaoLocal, chave, valor);
    DM.carregaTerminal();
}

void CaixaDeTeste::entraComo(const QString& usuario) {
    sessao().iCodUsu = leValor("SELECT COD_USU FROM USUARIO WHERE NOME_USU = :NOME", {{"NOME", usuario}}).inteiro();
    sessao().sUsuario = usuario;
}

void CaixaDeTeste::reinicia() { DM.inicia(); }

void CaixaDeTeste::emiteCom(const QString& certificado, const QString& senha, const QString& idCsc, const QString& csc) {
    const Linha parametros{{"NUMERO_SERIE_CERTIFICADO", certificado}, {"SENHA_CERTIFICADO", protege(senha)}, {"NFCE_ID_TOKEN", idCsc},
        {"NFCE_TOKEN", protege(csc)}, {"NFCE_AMBIENTE", 1}};
    escreve([&](Transacao& t) { t.altera("PARAMETROS", parametros, {{"COD_EMP", sessao().iEmp}}); });
    DM.VendaEspelho(false);
}
