#include "copia_da_loja.h"

#include <QDirIterator>
#include <QScopeGuard>

#include "arquivos_da_copia.h"
#include "database/installer/instalador.h"
#include "platform/base/caminhos.h"
#include "platform/base/segredos.h"
#include "platform/database/motor_embutido.h"
#include "platform/files/arquivo_zip.h"

namespace {

constexpr std::pair<const char*, const char*> etapasDoMotor[] = {{"writing domains", "Domínios..."},
    {"writing shadow files", "Arquivos Ocultos..."}, {"writing tables", "Tabelas..."}, {"writing functions", "Funções..."},
    {"writing types", "Tipos..."}, {"writing filters", "Filtros..."}, {"writing id generators", "Geradores..."},
    {"writing stored procedures", "Procedimentos..."}, {"writing exceptions", "Exceções..."},
    {"writing Character Sets", "Tipo de Caracteres..."}, {"writing Collations", "Collations..."}, {"writing Collations", "Registros..."},
    {"writing triggers", "Gatilhos..."}, {"writing trigger messages", "Mensagens..."}, {"writing table constraints", "Chaves..."},
    {"writing referential constraints", "Referências..."}, {"writing check constraints", "Verificações..."},
    {"writing SQL roles", "Páginas..."}};

constexpr int umaHora = 3600;

bool ehDts(const QFileInfo& arquivo) { return arquivo.suffix().compare("dts", Qt::CaseInsensitive) == 0; }

class Copia {
public:
    Copia(const PedidoDeCopia& pedido, const AndamentoDaCopia& relata)
        : pedido_(pedido), relata_(relata), pasta_(caminho(pedido.pasta)), banco_(arquivoDoBanco(pedido.conexao)) {
        while (QFile::exists(dts()) || QFile::exists(bck())) momento_ = momento_.addSecs(60);
    }

    QString executa() {
        relata_("--> INICIO DO BACKUP");
        apaga(arquiva());
        compactaBancoLocal();
        relata_("--> FIM DO BACKUP DA BASE DE DADOS");
        if (pedido_.comXml) compactaXml();
        Banco banco(pedido_.conexao);
        atualizaEstatisticas(banco);
        return dts();
    }

private:
    QString naPasta(const QString& prefixo, const QString& extensao) const {
        return pasta_.absoluteFilePath(nomeComMomento(prefixo, momento_, extensao));
    }
    QString dts() const { return naPasta("BackupQuorlan", ".dts"); }
    QString bck() const { return naPasta("Quorlan", ".bck"); }

    // The key would open the secrets of the backup beside it. The live database is no copy of anything while it is in use.
    bool proibido(const QFileInfo& arquivo) const {
        return arquivo == chave_ || arquivo.fileName() == chave_.fileName() || arquivo == banco_;
    }

    void copiaDoBanco() const {
        relata_("--> BACKUP BASE DE DADOS");
        QStringList vistas;
        copiaBanco(pedido_.conexao, bck(), [&](const QString& linha) {
            if (!enderecoEmbutido(pedido_.conexao.endereco)) return relata_("Recebidos " + linha);
            for (const auto& [doMotor, etapa] : etapasDoMotor)
                if (linha.contains(doMotor, Qt::CaseInsensitive) && !vistas.contains(etapa)) {
                    vistas << etapa;
                    relata_(etapa);
                }
        });
        relata_("--> BASE OK");
    }

    // Gives the files that are now in the archive.
    std::vector<EntradaZip> arquiva() const {
        auto seFalhar = qScopeGuard([this] { QFile::remove(bck()); });
        copiaDoBanco();
        relata_("--> Compactando...");
        std::vector<EntradaZip> entradas{{bck()}};
        for (const QFileInfo& arquivo : pasta_.entryInfoList(QDir::Files)) {
            // The user keeps other things there too, and each backup would take them along. A restore reads loose notes.
            const bool doSistema = ehArquivoDeTrabalho(arquivo.fileName()) || arquivo.suffix().compare("xml", Qt::CaseInsensitive) == 0;
            // A new ".bck" is this one, or belongs to another station that is still at work. A restore takes the one with the newest date.
            const bool novo =
                arquivo.suffix().compare("bck", Qt::CaseInsensitive) == 0 && momentoDoNome(arquivo.fileName()) > momento_.addSecs(-umaHora);
            if (doSistema && !proibido(arquivo) && !novo) entradas.push_back({arquivo.absoluteFilePath()});
        }
        gravaZip(dts(), entradas, {.substituiArquivo = false, .soDoDono = true});
        seFalhar.dismiss();
        relata_("--> Compactado para " + QDir::toNativeSeparators(dts()));
        return entradas;
    }

    void apaga(const std::vector<EntradaZip>& arquivados) const {
        relata_("--> Deletando arquivos");
        for (const EntradaZip& entrada : arquivados)
            if (ehArquivoDeTrabalho(QFileInfo(entrada.arquivo).fileName()) && !QFile::remove(entrada.arquivo))
                relata_("Não foi possível apagar " + entrada.arquivo);
        relata_("--> Arquivos Deletados");
    }

    void compactaBancoLocal() const {
        const QFileInfo local(caminho("Database\\BANCO.GDB"));
        if (!local.isFile()) return relata_("--> Não há arquivo de banco local a compactar");
        if (proibido(local)) return relata_("--> O arquivo do banco está em uso e não é compactado");
        relata_("--> Compactando arquivo do banco");
        gravaZip(naPasta("BKPBANCO", ".zip"), {{local.filePath()}}, {.soDoDono = true});
    }

    void compactaXml() {
        relata_("--> INICIO BACKUP DO XML");
        relata_("Compactando XML...");
        for (const QFileInfo& pasta : QDir(caminho("XMLs")).entryInfoList(QDir::Dirs | QDir::NoDotAndDotDot))
            compactaPasta(pasta.filePath(), pasta.fileName());
        // "11222333000181-NFe-Autorizadas": the last name alone is the same for all companies.
        for (const QString& pasta : pedido_.pastasDeXml)
            compactaPasta(pasta, QDir::cleanPath(pasta).remove(':').section('/', -3, -1, QString::SectionSkipEmpty).replace('/', '-'));
        relata_("--> FIM DO BACKUP");
    }

    void compactaPasta(const QDir& pasta, QString nome) {
        std::vector<EntradaZip> entradas;
        for (QDirIterator busca(pasta.path(), QDir::Files, QDirIterator::Subdirectories); busca.hasNext();) {
            const QFileInfo arquivo = busca.nextFileInfo();
            if (!proibido(arquivo) && !ehDts(arquivo) && !ehArquivoDeTrabalho(arquivo.fileName()))
                entradas.push_back({arquivo.filePath(), pasta.relativeFilePath(arquivo.filePath())});
        }
        if (entradas.empty()) return;
        if (const int vez = ++vezesDoNome_[nome.toUpper()]; vez > 1) nome += QString(" (%1)").arg(vez);
        relata_("Compactando a pasta " + QDir::toNativeSeparators(pasta.path()));
        gravaZip(naPasta("BKPXML_" + nome, ".zip"), entradas);
    }

    const PedidoDeCopia& pedido_;
    const AndamentoDaCopia& relata_;
    const QDir pasta_;
    const QFileInfo banco_, chave_{caminho(arquivoDaChave())};
    QDateTime momento_ = QDateTime::currentDateTime();
    QHash<QString, int> vezesDoNome_;
};

}  // namespace

QString fazCopiaDaLoja(const PedidoDeCopia& pedido, const AndamentoDaCopia& relata) { return Copia(pedido, relata).executa(); }

QString arquivoDoBanco(const Conexao& conexao) {
    Banco banco(conexao);
    return Transacao(banco).valor("SELECT MON$DATABASE_NAME FROM MON$DATABASE").texto().trimmed();
}
