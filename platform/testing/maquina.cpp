/*
 * Runs shell scripts on the machine itself, with output, complaints and, under Wine, the exit code
 * kept as files in the object's temporary folder. A Windows build has to start them through Wine
 * and learns of their end from a file; elsewhere QProcess does the work. saidaDaMaquina shows the
 * order of calls: construct, wait for the end, check the code, then read the output.
 */
#include "maquina.h"

#include <QDeadlineTimer>
#include <QFileInfo>
#include <QThread>

#include "platform/base/erro.h"

#ifdef Q_OS_WIN
#include <qt_windows.h>
#else
#include <sys/prctl.h>
#include <unistd.h>

#include <csignal>
#endif

QByteArray saidaDaMaquina(const QString& roteiro, const QStringList& argumentos) {
    ProgramaDaMaquina programa(roteiro, argumentos);
    // -1 waits without limit in both variants.
    programa.terminou(-1);
    if (programa.codigo() != 0) throw Erro(roteiro + ' ' + argumentos.join(' ') + ": " + QString::fromLocal8Bit(programa.queixas()));
    return programa.saida();
}

QByteArray ProgramaDaMaquina::le(const QString& nome) const {
    QFile arquivo(pasta_.filePath(nome));
    // A file that is not there yet reads as empty, which means nothing written so far.
    return arquivo.open(QIODevice::ReadOnly) ? arquivo.readAll() : QByteArray();
}

#ifdef Q_OS_WIN

namespace {

void executaFora(const QString& roteiro, const QStringList& argumentos) {
    QProcess::execute("start", QStringList{"/unix", "/bin/sh", "-c", roteiro} + argumentos);
}

}  // namespace

// From here it can neither be waited for nor ended. A shell does both out there, and ends it with Wine at the latest.
ProgramaDaMaquina::ProgramaDaMaquina(const QString& roteiro, const QStringList& argumentos) {
    // $0 is the folder, and "$@" holds the script, "sh" as its own $0, and its arguments. The code
    // is written to another file and then renamed, so "fim" never appears before its content is
    // complete.
    const char vigia[] =
        "exec > /dev/null 2>&1; cd \"$0\"; sh -c \"$@\" > saida 2> queixas & programa=$!; echo $programa > numero; "
        "(wineserver -w; kill -9 $programa) & vigia=$!; wait $programa; echo $? > codigo; kill $vigia; mv codigo fim";
    executaFora(vigia, QStringList{nomeNaMaquina(pasta_.path()), roteiro, "sh"} + argumentos);
}

bool ProgramaDaMaquina::terminou(int esperaEmMs) {
    // The file is looked for before the limit, so a wait of 0 still checks once and returns
    // without sleeping.
    for (const QDeadlineTimer limite(esperaEmMs); !QFile::exists(pasta_.filePath("fim")); QThread::msleep(10))
        if (limite.hasExpired()) return false;
    return true;
}

void ProgramaDaMaquina::derruba() {
    if (terminou()) return;
    executaFora("kill -9 $(cat \"$0\")", {nomeNaMaquina(pasta_.filePath("numero"))});
    // The shell outside writes "fim" only after the kill has taken effect; waiting for it keeps
    // the folder in place until then.
    terminou(60'000);
}

// Before the end this would read as 0, like a success. A killed script gives 137, that is 128 + 9.
int ProgramaDaMaquina::codigo() const { return le("fim").trimmed().toInt(); }

QString nomeNaMaquina(const QString& arquivo) {
    using Traducao = char*(__cdecl*)(const wchar_t*);
    static const auto traduz =
        reinterpret_cast<Traducao>(reinterpret_cast<void*>(GetProcAddress(GetModuleHandleW(L"kernel32"), "wine_get_unix_file_name")));
    const QFileInfo dados(arquivo);
    char* const traduzido = traduz(reinterpret_cast<const wchar_t*>(QDir::toNativeSeparators(dados.absoluteFilePath()).utf16()));
    // Climbs until a folder can be translated, then appends the names on the way back: if only /a
    // exists, /a/b/c becomes the translation of /a, then "/b" and "/c".
    if (!traduzido) return nomeNaMaquina(dados.absolutePath()) + '/' + dados.fileName();  // not even its folder is there
    const QString resposta = QString::fromUtf8(traduzido);
    HeapFree(GetProcessHeap(), 0, traduzido);
    return QString(resposta).replace("/dosdevices/c:/", "/drive_c/");  // the database takes what stands before a colon for a server
}

#else

ProgramaDaMaquina::ProgramaDaMaquina(const QString& roteiro, const QStringList& argumentos) {
    processo_.setStandardOutputFile(pasta_.filePath("saida"));
    processo_.setStandardErrorFile(pasta_.filePath("queixas"));
    // Runs in the child between fork and exec. The descriptors are only marked, so they stay
    // usable until exec closes them.
    processo_.setChildProcessModifier([] {
        prctl(PR_SET_PDEATHSIG, SIGKILL);          // also when the test crashes
        close_range(3, ~0U, CLOSE_RANGE_CLOEXEC);  // or it would hold the test's database open, and no server gets it
    });
    processo_.start("/bin/sh", QStringList{"-c", roteiro, "sh"} + argumentos);
}

bool ProgramaDaMaquina::terminou(int esperaEmMs) {
    // waitForFinished also returns false for a process that has already ended, hence the look at
    // the state first.
    return processo_.state() == QProcess::NotRunning || processo_.waitForFinished(esperaEmMs);
}

void ProgramaDaMaquina::derruba() {
    processo_.kill();
    terminou(60'000);
}

// After a kill or a crash exitCode means nothing, so -1 stands for the failure.
int ProgramaDaMaquina::codigo() const { return processo_.exitStatus() == QProcess::NormalExit ? processo_.exitCode() : -1; }

QString nomeNaMaquina(const QString& arquivo) { return QFileInfo(arquivo).absoluteFilePath(); }

#endif
