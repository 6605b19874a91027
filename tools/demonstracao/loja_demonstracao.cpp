// loja-demonstracao ESTACAO SCHEMAS: makes that folder a workstation of the demonstration shop, prints "pronto", and plays the tax
// authority, the company register, the card client, the mail server and the bank for it until it is ended.
// loja-demonstracao ESTACAO --abre-caixa: opens the register's day there, so that a picture shows the counter.

#include <QDir>
#include <QGuiApplication>
#include <QTextStream>
#include <QTimer>

#include "database/installer/instalador.h"
#include "fiscal/paf/assinatura_digital.h"
#include "parceiros.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/base/segredos.h"
#include "tools/correio/servidor_de_correio.h"
#include "tools/enderecos/servidor_de_enderecos.h"
#include "tools/ledrovin/ledrovin_de_teste.h"
#include "tools/sefaz/preparo_da_sefaz.h"
#include "tools/sefaz/servidor_da_sefaz.h"
#include "tools/tef/tef_local.h"

namespace {

constexpr char senhaDoCertificado[] = "1234", contaDeCorreio[] = "loja@lojademonstracao.example";

Conexao conexao() { return {.endereco = caminho("loja.fdb"), .aoConectar = marcaDaSessao}; }

// The shop's rows hold what needs no key; its secrets and certificates belong to this installation.
void instalaSegredos(const QString& sefaz) {
    Banco banco(conexao());
    Transacao t(banco);
    for (const Linha& empresa : t.consulta("SELECT COD_EMP, CNPJ_EMP, SENHA_EXCLUIR_VENDA FROM EMPRESA JOIN PARAMETROS USING (COD_EMP)")) {
        t.altera("PARAMETROS",
            {{"NUMERO_SERIE_CERTIFICADO", instalaCertificado(sefaz, pastaDoPrograma(), empresa["CNPJ_EMP"].texto())},
                {"SENHA_CERTIFICADO", protege(senhaDoCertificado)}, {"NFCE_ID_TOKEN", "1"}, {"NFCE_TOKEN", protege(cscDaSefazLocal(sefaz))},
                {"SENHA_EXCLUIR_VENDA", resumoDaSenha(empresa["SENHA_EXCLUIR_VENDA"].texto())}},
            {{"COD_EMP", empresa["COD_EMP"]}});
    }
    for (const Linha& usuario : t.consulta("SELECT COD_USU, SENHA_USU FROM USUARIO")) {
        t.altera("USUARIO",
            {{"SENHA_USU", resumoDaSenha(usuario["SENHA_USU"].texto())}, {"EMAIL", contaDeCorreio}, {"REMETENTE", "Loja Demonstracao"},
                {"SMTP", "127.0.0.1"}, {"AUTENTICACAO", 1}, {"CONEXAOSEGURA", 1}},
            {{"COD_USU", usuario["COD_USU"]}});
    }
    t.executa("UPDATE CAIXA SET CAMINHO_BANCO = 'loja.fdb'");  // without one the fiscal menu makes no registers file
    t.confirma();
}

// The point of sale's settings are written last: where they are missing, an earlier try broke off.
void instalaEstacao(const QString& sefaz) {
    QFile::remove(conexao().endereco);
    criaBancoDeVitrine(conexao());
    instalaSegredos(sefaz);
    recebeNotaDoFornecedor(sefaz);
    const std::pair<const char*, QString> chaves[] = {{"SERVIDOR", ""}, {"CaminhoBanco", conexao().endereco}, {"Usuario", "ADM"},
        {"Empresa", "1"}, {"Caixa", "1"}, {"TELAS_FECHAMENTO", "S"}};
    for (const char* arquivo : {iniDaEstacao, "PafEcf.ini"})
        for (const auto& [chave, valor] : chaves) GravaIni(arquivo, "ConfiguracaoLocal", chave, valor);
}

void executa(const QString& comando, const Linha& valores = {}) {
    Banco banco(conexao());
    Transacao t(banco, Transacao::Espera);
    t.executa(comando, valores);
    t.confirma();
}

void abreCaixa() {
    executa(
        "INSERT INTO ABRE_FECHA_CAIXA (COD_EMP, COD_CAI, COD_USU, DATA_ABRE, HORA_ABRE) SELECT 1, 1, 1, CURRENT_DATE, CURRENT_TIME "
        "FROM RDB$DATABASE WHERE NOT EXISTS (SELECT 1 FROM ABRE_FECHA_CAIXA WHERE COD_EMP = 1 AND COD_CAI = 1 AND DATA_ABRE = "
        "CURRENT_DATE)");
}

int atende(const QString& esquemas) {
    const QString estacao = pastaDoPrograma(), sefaz = estacao + "/simulados/sefaz";
    if (!existeArquivo("PafEcf.ini")) instalaEstacao(sefaz);
    atualizaBanco(conexao());
    gravaArquivoDeVersao();
    criaChavePAF();

    ServidorDaSefaz autoridade(sefaz, esquemas);
    autoridade.abre(0);
    apontaEstacao(sefaz, estacao, autoridade.serverPort(), esquemas);
    const ServidorDeEnderecos enderecos(estacao + "/simulados/enderecos");
    enderecos.apontaEstacao(estacao);
    const TEFLocal tef(estacao + "/simulados/tef");
    const ServidorDeCorreio correio(estacao + "/simulados/correio");
    executa("UPDATE USUARIO SET PORTA = :PORTA WHERE EMAIL = :EMAIL", {{"PORTA", correio.serverPort()}, {"EMAIL", contaDeCorreio}});
    const LedrovinDeTeste contabilidade;
    QTimer expedienteDoBanco;
    expedienteDoBanco.callOnTimeout(respondeRemessas);
    expedienteDoBanco.start(1000);

    QTextStream(stdout) << "pronto" << Qt::endl;
    return QCoreApplication::exec();
}

}  // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");  // the register's stand-in draws its captchas
    const QGuiApplication aplicacao(argc, argv);
    const QStringList argumentos = QCoreApplication::arguments().mid(1);
    try {
        if (argumentos.size() != 2) throw Erro("Uso: loja-demonstracao ESTACAO SCHEMAS | --abre-caixa");
        qputenv("PASTA_PROGRAMA", QDir(argumentos[0]).absolutePath().toUtf8());
        if (argumentos[1] == "--abre-caixa") {
            abreCaixa();
            return 0;
        }
        return atende(QFileInfo(argumentos[1]).canonicalFilePath());
    } catch (const Erro& erro) {
        qCritical("falhou: %s", erro.what());
        return 1;
    }
}
