#include "sefaz_de_teste.h"

#include <QDir>

#include "platform/base/caminhos.h"
#include "platform/testing/maquina.h"
#include "platform/testing/teste.h"
#include "tools/certificadora/certificadora.h"
#include "tools/sefaz/arquivo_da_sefaz.h"
#include "tools/sefaz/cenario.h"
#include "tools/sefaz/preparo_da_sefaz.h"

namespace {

// Wine serves no TLS: there it is the program that was built for the machine around it.
QString programa() {
#ifdef Q_OS_WIN
    return pastaDoProjeto() + "/build/bin/sefaz-local";
#else
    return programaCompilado("sefaz-local");
#endif
}

}  // namespace

struct SefazDeTeste::Partes {
    void inicia() {
        const QString esquemas = pastaDosEsquemas();
        servidor.emplace("exec \"$1\" \"$2\" --porta 0 --schemas \"$3\"",
            QStringList{nomeNaMaquina(programa()), nomeNaMaquina(pasta), esquemas.isEmpty() ? esquemas : nomeNaMaquina(esquemas)});
        while (!servidor->terminou(10) && !servidor->saida().contains('\n')) {
        }
        if (servidor->terminou()) throw Erro("sefaz-local: " + QString::fromUtf8(servidor->queixas()));
    }
    QByteArrayList linhas() const { return servidor->saida().split('\n'); }

    QTemporaryDir temporaria;
    QString pasta = temporaria.filePath("sefaz"), estacao, numeroSerie;
    bool definiuEstacao = false;
    std::optional<ProgramaDaMaquina> servidor;
    qsizetype esquecidas = 0;  // lines of its output
};

SefazDeTeste::SefazDeTeste(const QString& cnpj) : partes_(std::make_unique<Partes>()) {
    Partes& p = *partes_;
    p.definiuEstacao = qEnvironmentVariableIsEmpty("PASTA_PROGRAMA");
    if (p.definiuEstacao) qputenv("PASTA_PROGRAMA", p.temporaria.filePath("estacao").toLocal8Bit());
    p.estacao = pastaDoPrograma();
    gravaArquivo(p.pasta + "/csc.txt", csc);
    p.numeroSerie = instalaCertificado(p.pasta, p.estacao, cnpj);
    p.inicia();
    liga();
}

SefazDeTeste::~SefazDeTeste() {
    if (partes_->definiuEstacao) qunsetenv("PASTA_PROGRAMA");
}

void SefazDeTeste::diz(const QString& linha) { Cenario(pasta()).diz(linha); }

// The server keeps its port, which another test might take meanwhile; the station is sent to one where nobody listens.
void SefazDeTeste::desliga() { apontaEstacao(pasta(), estacao(), 1, pastaDosEsquemas()); }

void SefazDeTeste::liga() { apontaEstacao(pasta(), estacao(), partes_->linhas()[0].toUShort(), pastaDosEsquemas()); }

void SefazDeTeste::esquece() {
    partes_->esquecidas = partes_->linhas().size() - 1;
    for (const char* ambiente : {"/producao", "/homologacao"}) QDir(pasta() + ambiente).removeRecursively();
    diz("normal");
}

int SefazDeTeste::pedidos(const QString& operacao) const {
    const QByteArrayList linhas = partes_->linhas().mid(partes_->esquecidas);
    return int(std::ranges::count_if(linhas, [&](const QByteArray& linha) { return linha.startsWith(operacao.toUtf8() + ' '); }));
}

QStringList SefazDeTeste::chaves() const {
    return ArquivoDaSefaz(pasta(), "1").nomes(ArquivoDaSefaz::Notas) + ArquivoDaSefaz(pasta(), "2").nomes(ArquivoDaSefaz::Notas);
}

int SefazDeTeste::situacao(const QString& chave) const {
    const ArquivoDaSefaz producao(pasta(), "1");
    return (producao.busca(ArquivoDaSefaz::Notas, chave) ? producao : ArquivoDaSefaz(pasta(), "2")).situacao(chave);
}

QString SefazDeTeste::instalaOutroCertificado(const QString& cnpj) { return instalaCertificado(pasta(), estacao(), cnpj); }

QString SefazDeTeste::numeroSerie() const { return partes_->numeroSerie; }

QString SefazDeTeste::estacao() const { return partes_->estacao; }

QString SefazDeTeste::pasta() const { return partes_->pasta; }

ConfiguracoesNFe SefazDeTeste::configuracoes(TnfModeloDF modelo) const {
    ConfiguracoesNFe conf;
    conf.Geral.ModeloDF = modelo;
    conf.Geral.IdCSC = idCsc;
    conf.Geral.CSC = csc;
    conf.Certificados = {numeroSerie(), senha, {}};
    conf.WebServices.AguardarConsultaRet = conf.WebServices.AguardarSemResposta = 0;
    conf.Arquivos.PathSalvar = "XML\\Log";
    conf.Arquivos.PathNFe = "XML\\Autorizadas";
    conf.Arquivos.PathEvento = "XML\\Eventos";
    conf.Arquivos.PathInu = "XML\\Inutilizadas";
    conf.Arquivos.SepararPorAno = true;
    return conf;
}
