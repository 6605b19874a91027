#include "copia_aberta.h"

#include <QRandomGenerator>
#include <QScopeGuard>

#include "arquivos_da_copia.h"
#include "copia_da_loja.h"
#include "database/installer/instalador.h"
#include "platform/base/caminhos.h"
#include "platform/base/diario.h"
#include "platform/files/arquivo_zip.h"

namespace {

void exigePasta(const QTemporaryDir& pasta) {
    if (!pasta.isValid()) throw Erro("Não foi possível criar uma pasta temporária: " + pasta.errorString());
}

void descarta(const Conexao& rascunho) {
    try {
        apagaBanco(rascunho);
    } catch (const Erro& erro) {
        anota("O banco de prova " + rascunho.endereco + " não foi apagado: " + erro.texto());  // a bad backup may have left none
    }
}

void copiaXml(const QString& origem, const QString& destino, QStringList& falhas) {
    const QString alvo = QDir(destino).filePath(QFileInfo(origem).fileName());
    try {
        gravaArquivo(alvo, leArquivo(origem));
    } catch (const Erro&) {
        falhas << "Erro ao copiar " + origem + " para " + alvo;
    }
}

void copiaXmlsDoZip(const QString& zip, const QString& destino, QStringList& falhas) {
    try {
        const QTemporaryDir aberto;
        exigePasta(aberto);
        for (const QString& arquivo : extraiZip(zip, aberto.path()))
            if (arquivo.endsWith(".xml", Qt::CaseInsensitive)) copiaXml(arquivo, destino, falhas);
    } catch (const Erro& erro) {
        falhas << erro.texto();
    }
}

}  // namespace

CopiaAberta::CopiaAberta(const QString& dts, Conexao conexao) : dts_(caminho(dts)), conexao_(std::move(conexao)) {
    try {
        exigePasta(pasta_);
        extraiZip(dts_, pasta_.path());
        bck_ = copiaMaisNova();
        prova();
    } catch (const Erro& erro) {
        throw Erro(QString("O backup %1 não pode ser restaurado. Os dados atuais não foram alterados.\n%2")
                       .arg(QFileInfo(dts_).fileName(), erro.texto()));
    }
}

QString CopiaAberta::copiaMaisNova() const {
    const QDir pasta(pasta_.path());
    const QStringList nomes = pasta.entryList({"*.bck"}, QDir::Files);
    if (nomes.isEmpty()) throw Erro("Ele não contém um arquivo \".bck\".");
    return pasta.filePath(*std::ranges::max_element(nomes, std::less(), momentoDoNome));
}

// A cut backup that is restored over a database destroys it.
void CopiaAberta::prova() const {
    const QString sufixo = QString(".%1.prova").arg(QRandomGenerator::global()->generate());
    const Conexao rascunho = noMesmoServidor(conexao_, arquivoDoBanco(conexao_) + sufixo);
    const auto aoFim = qScopeGuard([&] { descarta(rascunho); });
    restauraBanco(rascunho, bck_, Restauracao::BancoNovo);
    Banco banco(rascunho);
    if (const VersaoDoEsquema versao = versaoDoBanco(banco); versao > versaoDoPrograma())
        throw Erro(QString("Ele é da versão %1, mais nova que a deste programa (%2).").arg(versao.texto(), versaoDoPrograma().texto()));
}

void CopiaAberta::substituiBanco(const AndamentoDaCopia& andamento) const {
    restauraBanco(conexao_, bck_, Restauracao::Substitui, andamento);
}

void CopiaAberta::preparaBanco() const {
    atualizaBanco(conexao_);
    Banco banco(conexao_);
    atualizaEstatisticas(banco);
}

QStringList CopiaAberta::recuperaXmls(const QString& destino) const {
    QStringList falhas;
    const QDir aberta(pasta_.path());
    for (const QFileInfo& xml : aberta.entryInfoList({"*.xml"}, QDir::Files)) copiaXml(xml.filePath(), caminho(destino), falhas);
    for (const QDir& pasta : {aberta, QFileInfo(dts_).dir()})  // those beside it are the newer
        for (const QFileInfo& zip : pasta.entryInfoList({"BKPXML_*.zip"}, QDir::Files))
            copiaXmlsDoZip(zip.filePath(), caminho(destino), falhas);
    return falhas;
}
