/*
 * Shares one connection among threads, opening it when first needed and again after a loss, and
 * keeps the table structures read through it. The state lives in Ligacao under two locks:
 * `travaDeConectar` lets one thread at a time connect, and `trava`, taken after it and held
 * briefly, guards the connection pointer and the structures. New databases are also made here,
 * those of the embedded engine under a provisional name first.
 */
#include "banco.h"

#include <QDir>
#include <QRandomGenerator>
#include <QScopeGuard>
#include <thread>

#ifdef Q_OS_WIN
#include <io.h>
#else
#include <unistd.h>
#endif

#include "anexo.h"
#include "erros_do_banco.h"
#include "estrutura_da_tabela.h"

struct Banco::Ligacao {
    Ligacao(Banco& banco, Conexao conexao) : conexao(std::move(conexao)), leitura(banco, Transacao::SoLeitura) {}

    const Conexao conexao;
    const std::thread::id dono = std::this_thread::get_id();
    Transacao leitura;           // of that thread alone
    std::mutex travaDeConectar;  // held while connecting, which may take long
    std::mutex trava;
    std::shared_ptr<Anexo> anexo;
    // A list, because its elements stay where they are as it grows, which the pointers in
    // `estruturas` need.
    std::list<Estrutura> lidas;  // callers keep references, so a stale one stays
    QHash<QString, const Estrutura*> estruturas;
    std::optional<Numeradores> numeradores;
    int versaoDasEstruturas = 0;

    // Gives a shared pointer, so the connection outlives a troca by another thread. A dead one
    // counts as none.
    std::shared_ptr<Anexo> atual() {
        const std::lock_guard guarda(trava);
        return anexo && anexo->vivo() ? anexo : nullptr;
    }
    // Hands back the former connection so that the caller can end it outside the lock.
    std::shared_ptr<Anexo> troca(std::shared_ptr<Anexo> novo) {
        const std::lock_guard guarda(trava);
        esqueceEstruturas();
        return std::exchange(anexo, std::move(novo));
    }
    // The caller holds `trava`. `lidas` is left alone.
    void esqueceEstruturas() {
        estruturas.clear();
        numeradores.reset();
    }
};

namespace {

void executaAoConectar(Anexo& anexo, const QString& sql) {
    const auto transacao = anexo.inicia(Transacao::Espera);
    // Does nothing after a successful commit, which has already taken the transaction off the open
    // ones.
    const auto desfaz = qScopeGuard([&] { anexo.desfaz(transacao.get()); });
    anexo.usa(
        transacao.get(), sql, [](ComandoSql& comando, const Contexto& contexto) { comando.executa({}, ComandoSql::Contagem, contexto); });
    anexo.confirma(transacao.get());
}

void criaEPreenche(const Conexao& conexao, const std::function<void(Banco&)>& preenche) {
    Anexo::criaBanco(conexao, [&] {
        // A second connection to the new database, closed on leaving this block, before criaBanco
        // attaches for forced writes.
        Banco banco(conexao);
        if (preenche) preenche(banco);
    });
}

// Opened for writing because Windows flushes only a handle that may write.
bool chegouAoDisco(const QString& nome) {
    QFile arquivo(nome);
    if (!arquivo.open(QIODevice::ReadWrite)) return false;
#ifdef Q_OS_WIN
    return _commit(arquivo.handle()) == 0;
#else
    return fsync(arquivo.handle()) == 0;
#endif
}

// Made beside its place and renamed, so that not even a power cut leaves half a database under that name.
void criaArquivo(Conexao conexao, const std::function<void(Banco&)>& preenche) {
    const QString destino = conexao.endereco;
    const QString provisorio = QString("%1.%2.tmp").arg(destino).arg(QRandomGenerator::global()->generate());
    // After the rename nothing has this name any more, so only a failed attempt is removed.
    const auto limpa = qScopeGuard([&] { QFile::remove(provisorio); });
    if (!QFileInfo::exists(destino)) {
        QFileInfo(destino).dir().mkpath(".");
        conexao.endereco = provisorio;
        try {
            criaEPreenche(conexao, preenche);
        } catch (const ErroBanco& erro) {
            // The engine names the provisional file; the user should read the name that was asked
            // for.
            throw ErroBanco(erro.tipo, erro.texto().replace(provisorio, destino), erro.motor, erro.comando);
        }
        terminaArquivoNovo(provisorio);
        // Must come before the rename, or the final name could appear on disk ahead of the
        // contents.
        if (!chegouAoDisco(provisorio))
            throw ErroBanco(ErroBanco::Outro, "Não foi possível gravar " + destino + ". Verifique se o disco está cheio ou com defeito.");
        // QFile::rename does not overwrite: a file that appeared at the destination meanwhile ends
        // in the error below.
        if (QFile::rename(provisorio, destino)) return;
    }
    throw ErroBanco(ErroBanco::SemConexao, textoDeArquivoExistente(destino));
}

}  // namespace

Banco::Banco(Conexao conexao) : ligacao_(std::make_shared<Ligacao>(*this, std::move(conexao))) {}

Banco::~Banco() { desconecta(); }

void Banco::cria(const Conexao& conexao, const std::function<void(Banco&)>& preenche) {
    enderecoEmbutido(conexao.endereco) ? criaArquivo(conexao, preenche) : criaEPreenche(conexao, preenche);
}

const Conexao& Banco::conexao() const { return ligacao_->conexao; }

bool Banco::conectado() const { return ligacao_->atual() != nullptr; }

void Banco::conecta() { anexo(); }

void Banco::desconecta() {
    if (const auto anterior = ligacao_->troca(nullptr)) anterior->encerra();
}

void Banco::desconectaTodos() { Anexo::encerraTodos(); }

void Banco::cancela() {
    if (const auto anexo = ligacao_->atual()) anexo->cancela();
}

// A thread that waited here finds the connection the first one made. The new one is published only
// after `aoConectar` has succeeded; otherwise it is closed and the next call starts over.
std::shared_ptr<Anexo> Banco::anexo() {
    const std::lock_guard guarda(ligacao_->travaDeConectar);
    if (auto atual = ligacao_->atual()) return atual;
    desconecta();
    auto novo = std::make_shared<Anexo>(conexao());
    if (!conexao().aoConectar.isEmpty()) executaAoConectar(*novo, conexao().aoConectar);
    ligacao_->troca(novo);
    return novo;
}

Transacao* Banco::leituraAberta() { return std::this_thread::get_id() == ligacao_->dono ? &ligacao_->leitura : nullptr; }

// `trava` is released while reading, since reading may connect, and troca takes the same lock. Two
// threads may thus read one table at once; both results stay in `lidas`, and the later one is
// found from then on.
const Estrutura& Banco::estrutura(const QString& tabela) {
    const QString nome = tabela.toUpper();
    const int versao = Anexo::versaoDasDefinicoes();
    std::optional<Numeradores> numeradores;
    {
        const std::lock_guard guarda(ligacao_->trava);
        if (std::exchange(ligacao_->versaoDasEstruturas, versao) != versao) ligacao_->esqueceEstruturas();
        if (const Estrutura* conhecida = ligacao_->estruturas.value(nome)) return *conhecida;
        numeradores = ligacao_->numeradores;
    }
    Estrutura lida = le([&](Transacao& t) {
        if (!numeradores) numeradores = leNumeradores(t);
        return leEstrutura(t, nome, numeradores->value(nome));
    });
    const std::lock_guard guarda(ligacao_->trava);
    const Estrutura& guardada = ligacao_->lidas.emplace_back(std::move(lida));
    // If another thread moved the version from 3 to 4 during the reading, the result goes to this
    // caller but is not offered to later ones.
    if (ligacao_->versaoDasEstruturas == versao) {
        ligacao_->estruturas.insert(nome, &guardada);
        ligacao_->numeradores = numeradores;
    }
    return guardada;
}
