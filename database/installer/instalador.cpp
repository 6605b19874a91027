#include "instalador.h"

#include <QDir>
#include <QFile>

#include "plano_de_centros.h"
#include "platform/base/ini.h"
#include "platform/base/segredos.h"

namespace {

// What the folders of schema/ and seed/ make; every later version is a script in upgrades/.
constexpr VersaoDoEsquema primeiraVersao{310, 1};

QString leRecurso(const QString& nome) {
    QFile arquivo(nome);
    if (!arquivo.open(QIODevice::ReadOnly | QIODevice::Text)) throw Erro("O instalador não contém o arquivo " + nome);
    return QString::fromUtf8(arquivo.readAll());
}

QFileInfoList recursos(const QString& pasta, const QString& mascara) {
    return QDir(":/banco/" + pasta).entryInfoList({mascara}, QDir::AllEntries, QDir::Name);
}

Conexao comMarca(Conexao conexao) {
    conexao.aoConectar = marcaDaSessao;
    return conexao;
}

// Each kind of file runs for all subsystems before the next kind, so that a subsystem may refer to any other's tables.
void criaEstrutura(Transacao& t) {
    for (const char* etapa : {"tables", "references", "numbers", "functions", "views", "procedures", "triggers"}) {
        for (const QFileInfo& subsistema : recursos("schema", "*")) {
            const QString arquivo = subsistema.filePath() + "/" + etapa + ".sql";
            if (QFile::exists(arquivo)) t.script(leRecurso(arquivo));
        }
        t.confirma();
    }
}

void insereLinhas(Transacao& t, const QString& tabela, const QStringList& colunas, const QStringList& linhas) {
    QStringList selecoes;
    Linha valores;
    for (const QString& linha : linhas) {
        const QStringList celulas = linha.split('\t');
        QStringList campos;
        for (int i = 0; i < colunas.size(); ++i) {
            const QString parametro = "P" + QString::number(valores.tamanho());
            valores.poe(parametro, celulas.value(i));
            campos << QString("CAST(:%1 AS TYPE OF COLUMN %2.%3)").arg(parametro, tabela, colunas[i]);
        }
        selecoes << "SELECT " + campos.join(", ") + " FROM RDB$DATABASE";
    }
    t.executa(QString("INSERT INTO %1 (%2) %3").arg(tabela, colunas.join(", "), selecoes.join(" UNION ALL ")), valores);
}

// A file named after its table: the columns in the first line, then the rows, all separated by tabs.
void carregaTabela(Transacao& t, const QFileInfo& arquivo) {
    constexpr int lote = 50;  // row by row, the round trips to a server would double the time of an installation
    QStringList linhas = leRecurso(arquivo.filePath()).split('\n', Qt::SkipEmptyParts);
    const QStringList colunas = linhas.takeFirst().split('\t');
    for (int i = 0; i < linhas.size(); i += lote) insereLinhas(t, arquivo.baseName(), colunas, linhas.mid(i, lote));
}

void carregaPasta(Transacao& t, const QString& pasta) {
    for (const QFileInfo& arquivo : recursos(pasta, "*.tsv")) carregaTabela(t, arquivo);
    for (const QFileInfo& arquivo : recursos(pasta, "*.sql")) t.script(leRecurso(arquivo.filePath()));
}

// "upgrades/310.2.sql" leads to version 310, release 2.
std::vector<PassoDoEsquema> passosDoPrograma() {
    std::vector<PassoDoEsquema> passos;
    for (const QFileInfo& arquivo : recursos("upgrades", "*.sql")) {
        const QStringList partes = arquivo.fileName().split('.');
        passos.push_back({{partes[0].toInt(), partes[1].toInt()}, leRecurso(arquivo.filePath())});
    }
    std::ranges::sort(passos, {}, &PassoDoEsquema::para);
    return passos;
}

VersaoDoEsquema ultimaVersao(const std::vector<PassoDoEsquema>& passos) { return passos.empty() ? primeiraVersao : passos.back().para; }

void gravaVersao(Transacao& t, VersaoDoEsquema versao) {
    t.executa("INSERT INTO VERSAO (IDVERSAO, NUM_VERSAO, NUM_RELEASE) SELECT COALESCE(MAX(IDVERSAO), 0) + 1, :VERSAO, :RELEASE FROM VERSAO",
        {{"VERSAO", QString::number(versao.versao)}, {"RELEASE", QString::number(versao.release)}});
}

// The version is written last: a server keeps the file of an installer that was killed, and no program may accept it.
void instala(const Conexao& conexao, const std::function<void(Transacao&)>& completa) {
    Banco::cria(comMarca(conexao), [&](Banco& banco) {
        Transacao t(banco, Transacao::Espera);
        criaEstrutura(t);
        carregaPasta(t, "seed");
        completaPlanoDeCentros(t);
        for (const PassoDoEsquema& passo : passosDoPrograma()) {
            t.confirma();
            t.script(passo.script);
        }
        t.confirma();
        completa(t);
        t.confirma();
        atualizaEstatisticas(banco);
        gravaVersao(t, versaoDoPrograma());
        t.confirma();
    });
}

}  // namespace

QString VersaoDoEsquema::texto() const { return QString("%1.%2").arg(versao).arg(release); }

VersaoDoEsquema versaoDoPrograma() { return ultimaVersao(passosDoPrograma()); }

void gravaArquivoDeVersao() {
    const VersaoDoEsquema versao = versaoDoPrograma();
    GravaIni(arquivoDeVersao, "Controle", "Produto", "BRAVIMAR");
    GravaIni(arquivoDeVersao, "Controle", "versao", QString::number(versao.versao));
    GravaIni(arquivoDeVersao, "Controle", "Release", QString::number(versao.release));
}

VersaoDoEsquema versaoDoBanco(Banco& banco) {
    Transacao t(banco);
    if (t.valor("SELECT MON$SHUTDOWN_MODE FROM MON$DATABASE").inteiro() != 0)
        throw Erro(
            QString("O banco de dados %1 está fora de serviço, ou a sua restauração foi interrompida. Se foi a restauração:\n"
                    "1. Deixe o arquivo instalacao.chave na pasta do programa e retire o que restou do arquivo do banco.\n"
                    "2. Execute \"bvbanco criar\" e \"bvbanco estacao\" com o endereço do banco.\n"
                    "3. Entre no Bravimar como ADM e restaure o backup \".dts\" mais novo.")
                .arg(banco.conexao().endereco));
    Linha ultima;
    if (!t.valor("SELECT 1 FROM RDB$RELATIONS WHERE RDB$RELATION_NAME = 'VERSAO'").nulo())
        ultima = t.linha("SELECT FIRST 1 NUM_VERSAO, NUM_RELEASE FROM VERSAO ORDER BY IDVERSAO DESC");
    if (ultima.vazia())
        throw Erro(QString("%1 não é um banco de dados do sistema, ou a sua criação foi interrompida.").arg(banco.conexao().endereco));
    return {ultima["NUM_VERSAO"].inteiro(), ultima["NUM_RELEASE"].inteiro()};
}

void criaBanco(const Conexao& conexao, const QString& senhaDoAdministrador) {
    if (senhaDoAdministrador.trimmed().isEmpty()) throw Erro("Informe a senha do usuário ADM.");
    instala(conexao, [&](Transacao& t) { t.altera("USUARIO", {{"SENHA_USU", resumoDaSenha(senhaDoAdministrador)}}, {{"COD_USU", 1}}); });
}

void criaBancoDeDemonstracao(const Conexao& conexao) {
    instala(conexao, [](Transacao& t) { carregaPasta(t, "demo"); });
}

void criaBancoDeVitrine(const Conexao& conexao) {
    instala(conexao, [](Transacao& t) {
        carregaPasta(t, "demo");
        carregaPasta(t, "showcase");
    });
}

int atualizaBanco(const Conexao& conexao) { return atualizaBanco(conexao, passosDoPrograma()); }

int atualizaBanco(const Conexao& conexao, const std::vector<PassoDoEsquema>& passos) {
    Banco banco(comMarca(conexao));
    const VersaoDoEsquema encontrada = versaoDoBanco(banco);
    if (encontrada > ultimaVersao(passos))
        throw Erro(QString("O banco de dados está na versão %1, mais nova que a deste programa (%2). Atualize o programa.")
                       .arg(encontrada.texto(), ultimaVersao(passos).texto()));

    int aplicados = 0;
    for (const PassoDoEsquema& passo : passos) {
        if (passo.para <= encontrada) continue;
        try {
            Transacao t(banco, Transacao::Espera);
            t.script(passo.script);
            gravaVersao(t, passo.para);
            t.confirma();
        } catch (const Erro& erro) {
            throw Erro(QString("A atualização para a versão %1 falhou: %2").arg(passo.para.texto(), erro.texto()));
        }
        ++aplicados;
    }
    if (aplicados > 0) atualizaEstatisticas(banco);
    return aplicados;
}

void atualizaEstatisticas(Banco& banco) {
    Transacao t(banco, Transacao::Espera);
    t.executa("EXECUTE PROCEDURE SP_ATUALIZA_ESTATISTICAS");
    t.confirma();
}
