#include "sefaz_de_teste.h"

#include <QTemporaryDir>
#include <QThread>
#include <future>

#include "platform/base/caminhos.h"
#include "platform/testing/teste.h"
#include "tools/certificadora/certificadora.h"
#include "tools/sefaz/preparo_da_sefaz.h"
#include "tools/sefaz/servidor_da_sefaz.h"

// The server has a thread of its own, so that it answers whatever the test's thread is doing.
struct SefazDeTeste::Partes {
    ~Partes() {
        if (thread.isRunning()) noServidor([&] { servidor.reset(); });
        thread.quit();
        thread.wait();
    }

    void noServidor(const std::function<void()>& f) {
        std::packaged_task<void()> tarefa(f);
        QMetaObject::invokeMethod(
            &naThread, [&] { tarefa(); }, Qt::BlockingQueuedConnection);
        tarefa.get_future().get();
    }

    QTemporaryDir temporaria;
    QString pasta = temporaria.filePath("sefaz"), estacao, numeroSerie;
    bool definiuEstacao = false;
    QThread thread;
    QObject naThread;
    std::unique_ptr<ServidorDaSefaz> servidor;
    QMap<QString, int> pedidos;
};

SefazDeTeste::SefazDeTeste(const QString& cnpj) : partes_(std::make_unique<Partes>()) {
    Partes& p = *partes_;
    p.definiuEstacao = qEnvironmentVariableIsEmpty("PASTA_PROGRAMA");
    if (p.definiuEstacao) qputenv("PASTA_PROGRAMA", p.temporaria.filePath("estacao").toLocal8Bit());
    p.estacao = pastaDoPrograma();
    gravaArquivo(p.pasta + "/csc.txt", csc);
    p.numeroSerie = instalaCertificado(p.pasta, p.estacao, cnpj);
    p.naThread.moveToThread(&p.thread);
    p.thread.start();
    p.noServidor([&p] {
        p.servidor = std::make_unique<ServidorDaSefaz>(p.pasta, pastaDosEsquemas());
        p.servidor->aoAtender = [&p](const QString& operacao, const QString&) { ++p.pedidos[operacao]; };
        p.servidor->abre(0);
    });
    liga();
}

SefazDeTeste::~SefazDeTeste() {
    if (partes_->definiuEstacao) qunsetenv("PASTA_PROGRAMA");
}

void SefazDeTeste::diz(const QString& linha) { Cenario(pasta()).diz(linha); }

// The server keeps its port, which another test might take meanwhile; the station is sent to one where nobody listens.
void SefazDeTeste::desliga() { apontaEstacao(pasta(), estacao(), 1, pastaDosEsquemas()); }

void SefazDeTeste::liga() {
    quint16 porta = 0;
    partes_->noServidor([&] { porta = partes_->servidor->serverPort(); });
    apontaEstacao(pasta(), estacao(), porta, pastaDosEsquemas());
}

void SefazDeTeste::esquece() {
    partes_->noServidor([&] {
        partes_->pedidos.clear();
        for (const char* ambiente : {"/producao", "/homologacao"}) QDir(pasta() + ambiente).removeRecursively();
    });
    diz("normal");
}

int SefazDeTeste::pedidos(const QString& operacao) const {
    int quantos = 0;
    partes_->noServidor([&] { quantos = partes_->pedidos.value(operacao); });
    return quantos;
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
