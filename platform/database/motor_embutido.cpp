#include "motor_embutido.h"

#include <QCoreApplication>
#include <QDir>

#include "erros_do_banco.h"
#include "platform/base/arquivos_em_uso.h"

#ifdef Q_OS_WIN
#include <qt_windows.h>
#include <shlobj.h>
#else
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#endif

QString pastaDoFirebird() { return BV_FIREBIRD; }

bool enderecoEmbutido(const QString& endereco) {
    const qsizetype doisPontos = endereco.indexOf(u':');
    return doisPontos < 0 || QDir::isAbsolutePath(endereco);
}

namespace {

// Only after DeadlockTimeout does the engine ask whether the owner of a lock is still alive: the others stand still until then.
// Legacy_Auth, which AuthClient has by default, hands whoever answers at the server's address a digest that can be cracked.
constexpr char configuracao[] =
    "ServerMode = SuperClassic\n"
    "DeadlockTimeout = 1\n"
    "Providers = Remote, Engine12\n"
    "AuthClient = Srp256, Srp\n"
    "DefaultDbCachePages = 2048\n"
    "ConnectionTimeout = 10\n"
    "UdfAccess = None\n";

[[noreturn]] void falhaNaPasta(const QString& onde, const QString& motivo) {
    throw ErroBanco(ErroBanco::SemConexao,
        QString("Não foi possível preparar \"%1\" para o banco de dados (%2). Verifique o espaço em disco e as permissões.")
            .arg(onde, motivo));
}

// Renamed into place: programs that start together see a whole file, and write the same one.
void garanteArquivo(const QString& nome, const QByteArray& conteudo) {
    if (QFile atual(nome); atual.open(QIODevice::ReadOnly) && atual.readAll() == conteudo) return;
    ArquivoNovo novo(nome);
    if (!novo.open(QIODevice::WriteOnly) || novo.write(conteudo) != conteudo.size() || !novo.commit())
        falhaNaPasta(nome, novo.errorString());
}

}  // namespace

#ifdef Q_OS_WIN

// The engine lies beside the program; FIREBIRD may name that of another product. Its lock folder is one for all users of the machine, so
// that two programs always agree on a file: across their Windows sessions the engine itself refuses the second. The engine's usual folder
// will not do, because a Firebird server on this machine would have it for its own session.
void preparaMotorEmbutido() {
    const QString pasta = QCoreApplication::applicationDirPath();
    if (QFile::exists(pasta + "/plugins/engine12.dll")) {
        garanteArquivo(pasta + "/firebird.conf", configuracao);
        qputenv("FIREBIRD", QFile::encodeName(QDir::toNativeSeparators(pasta)));
    }
    wchar_t comum[MAX_PATH] = {};
    if (SHGetFolderPathW(nullptr, CSIDL_COMMON_APPDATA, nullptr, SHGFP_TYPE_CURRENT, comum) == S_OK)
        qputenv("FIREBIRD_LOCK", QFile::encodeName(QString::fromWCharArray(comum) + "\\bravimar-firebird"));
}

// Without this a server refuses the file of a shop that moves to one. Its header says which compiler the engine is from that made it, and
// of those for Windows other engines know the usual one, not ours, although the two write the same. And its name would stay in capitals, as
// the engine writes every name.
void terminaArquivoNovo(const QString& arquivo) {
    constexpr qint64 lugarDoCompilador = 62;
    constexpr char doWindows = 0;
    const std::wstring nome = QDir::toNativeSeparators(arquivo).toStdWString();
    MoveFileW(nome.c_str(), nome.c_str());
    QFile banco(arquivo);
    if (!banco.open(QIODevice::ReadWrite | QIODevice::ExistingOnly | QIODevice::Unbuffered) || !banco.seek(lugarDoCompilador) ||
        !banco.putChar(doWindows))
        falhaNaPasta(arquivo, banco.errorString());
}

ReservaDoArquivo::ReservaDoArquivo(const QString&) {}

#else

namespace {

// Code is loaded from here, so nobody else may have made the folder.
void criaPastaPropria(const QString& pasta) {
    const QByteArray nome = QFile::encodeName(pasta);
    if (mkdir(nome, 0700) != 0 && errno != EEXIST) falhaNaPasta(pasta, qt_error_string(errno));
    struct stat dados {};
    if (lstat(nome, &dados) != 0 || !S_ISDIR(dados.st_mode) || dados.st_uid != geteuid())
        falhaNaPasta(pasta, "a pasta pertence a outro usuário");
}

// A link will not do: the engine refuses character sets from outside its folder.
void copiaDaInstalacao(const QString& pasta, const QString& nome) {
    QFile instalado(pastaDoFirebird() + '/' + nome);
    if (instalado.open(QIODevice::ReadOnly)) garanteArquivo(pasta + '/' + nome, instalado.readAll());
}

bool travadoPorOutro(int arquivo, off_t inicio, off_t tamanho) {
    struct flock trava = {.l_type = F_WRLCK, .l_whence = SEEK_SET, .l_start = inicio, .l_len = tamanho, .l_pid = 0};
    return fcntl(arquivo, F_OFD_GETLK, &trava) == 0 && trava.l_type != F_UNLCK;
}

}  // namespace

void preparaMotorEmbutido() {
    // Not TMPDIR or HOME: all programs of a user must arrive at the same lock folder.
    const QString pasta = QString("/tmp/bravimar-firebird-%1").arg(geteuid());
    if (qEnvironmentVariableIsEmpty("FIREBIRD")) {
        criaPastaPropria(pasta);
        criaPastaPropria(pasta + "/intl");
        garanteArquivo(pasta + "/firebird.conf", configuracao);
        for (const char* nome : {"intl/libfbintl.so", "intl/fbintl.conf", "firebird.msg"}) copiaDaInstalacao(pasta, nome);
        qputenv("FIREBIRD", QFile::encodeName(pasta));
    }
    if (qEnvironmentVariableIsEmpty("FIREBIRD_LOCK")) {
        criaPastaPropria(pasta);
        if (!QDir().mkpath(pasta + "/lock")) falhaNaPasta(pasta + "/lock", qt_error_string(errno));
        qputenv("FIREBIRD_LOCK", QFile::encodeName(pasta + "/lock"));
    }
}

void terminaArquivoNovo(const QString&) {}

// Each lock folder holds a shared lock on a byte of its own, far beyond the end of the file.
ReservaDoArquivo::ReservaDoArquivo(const QString& endereco) : arquivo_(endereco) {
    if (!enderecoEmbutido(endereco) || endereco.isEmpty() || !arquivo_.open(QIODevice::ReadOnly)) return;
    constexpr off_t primeiro = off_t(1) << 60;
    const off_t meu = primeiro + 1 + qChecksum(qgetenv("FIREBIRD_LOCK"));
    struct flock trava = {.l_type = F_RDLCK, .l_whence = SEEK_SET, .l_start = meu, .l_len = 1, .l_pid = 0};
    if (fcntl(arquivo_.handle(), F_OFD_SETLK, &trava) != 0) return;
    if (travadoPorOutro(arquivo_.handle(), primeiro, meu - primeiro) || travadoPorOutro(arquivo_.handle(), meu + 1, 0))
        throw ErroBanco(ErroBanco::SemConexao, textoDeArquivoEmUso(endereco));
}

#endif
