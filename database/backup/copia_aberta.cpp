#include "copia_aberta.h"

#include <QScopeGuard>
#include <QSet>
#include <QThread>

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

// Gives the reason when it is not gone; there may have been none.
QString apaga(const Conexao& rascunho) {
    try {
        apagaBanco(rascunho);
        return QString();
    } catch (const Erro& erro) {
        return erro.texto();
    }
}

// The server reports a failed restore before it lets go of the file, and one that has filled its disk must not stay there.
void descarta(const Conexao& rascunho) {
    QString motivo = apaga(rascunho);
    for (int vez = 0; vez < 10 && !motivo.isEmpty(); ++vez) {
        QThread::msleep(300);
        motivo = apaga(rascunho);
    }
    if (!motivo.isEmpty()) anota("O banco de prova " + rascunho.endereco + " não foi apagado: " + motivo);
}

// Always under the same few names, so that what an interrupted try left is cleared by the next.
Conexao restauraAoLado(const Conexao& conexao, const QString& bck) {
    const QString banco = arquivoDoBanco(conexao);
    for (int numero = 1;; ++numero) {
        const Conexao rascunho = noMesmoServidor(conexao, QString("%1.%2.prova").arg(banco).arg(numero));
        apaga(rascunho);
        bool criado = false;
        try {
            restauraBanco(
                rascunho, bck, Restauracao::BancoNovo, [&](const QString& linha) { criado |= linha.contains("created database"); });
            return rascunho;
        } catch (const ErroBanco&) {
            if (criado) descarta(rascunho);
            if (criado || numero == 9) throw;  // else a file that cannot be dropped may hold the name
        }
    }
}

class Recuperacao {
public:
    Recuperacao(QString destino, const std::function<QString(const QString&)>& pastaDoArquivo)
        : destino_(std::move(destino)), pastaDoArquivo_(pastaDoArquivo) {}

    QStringList falhas;

    void copia(const QString& origem) {
        const QString nome = QFileInfo(origem).fileName();
        QString alvo = destino_ + '/' + nome;
        try {
            if (const QString pasta = pastaDoArquivo_(nome); !pasta.isEmpty()) {
                alvo = pasta + '/' + nome;
                if (existeArquivo(alvo) && !daqui_.contains(alvo)) return;
            }
            gravaArquivo(alvo, leArquivo(origem));
            daqui_.insert(alvo);
        } catch (const Erro&) {
            falhas << "Erro ao copiar " + origem + " para " + alvo;
        }
    }

    void copiaDoZip(const QString& zip) {
        try {
            const QTemporaryDir aberto;
            exigePasta(aberto);
            for (const QString& arquivo : extraiZip(zip, aberto.path()))
                if (arquivo.endsWith(".xml", Qt::CaseInsensitive)) copia(arquivo);
        } catch (const Erro& erro) {
            falhas << erro.texto();
        }
    }

private:
    const QString destino_;
    const std::function<QString(const QString&)>& pastaDoArquivo_;
    QSet<QString> daqui_;  // a newer copy of the same file may replace these
};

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
    const Conexao rascunho = restauraAoLado(conexao_, bck_);
    const auto aoFim = qScopeGuard([&] { descarta(rascunho); });
    Banco banco(rascunho);
    if (const VersaoDoEsquema versao = versaoDoBanco(banco); versao > versaoDoPrograma())
        throw Erro(QString("Ele é da versão %1, mais nova que a deste programa (%2).").arg(versao.texto(), versaoDoPrograma().texto()));
}

void CopiaAberta::substituiBanco(const AndamentoDaCopia& andamento) const {
    restauraBanco(conexao_, bck_, Restauracao::Substitui, andamento);
}

void CopiaAberta::preparaBanco() const {
    atualizaBanco(conexao_);
    Conexao marcada = conexao_;
    marcada.aoConectar = marcaDaSessao;
    Banco banco(marcada);
    // Who held the registers was connected to the former database. Another connection gets his number now, and would seem to be him.
    Transacao t(banco);
    t.executa("UPDATE CAIXA SET USO_CONEXAO = NULL");
    t.confirma();
    atualizaEstatisticas(banco);
}

QStringList CopiaAberta::recuperaXmls(const QString& destino, const std::function<QString(const QString& nome)>& pastaDoArquivo) const {
    Recuperacao recuperacao(caminho(destino), pastaDoArquivo);
    const QDir aberta(pasta_.path());
    for (const QFileInfo& xml : aberta.entryInfoList({"*.xml"}, QDir::Files)) recuperacao.copia(xml.filePath());
    for (const QDir& pasta : {aberta, QFileInfo(dts_).dir()})  // those beside it are the newer
        for (const QFileInfo& zip : pasta.entryInfoList({"BKPXML_*.zip"}, QDir::Files)) recuperacao.copiaDoZip(zip.filePath());
    return recuperacao.falhas;
}
