// Backs up and restores a new database and a much larger one, on a server, and compares this program's peak of memory.
#include <sys/resource.h>

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QFileInfo>

#include "database/backup/copia_aberta.h"
#include "database/backup/copia_da_loja.h"
#include "database/installer/instalador.h"
#include "platform/database/testing/servidor_de_teste.h"

namespace {

// Measures the memory peak of one backup and restore, first with a newly created database, then
// with the same one after engorda has filled it. The system keeps that peak for the whole life of
// the process and it never falls, so the small database has to go first. The ratio of the two
// peaks decides the exit code.
constexpr double limite = 1.2;
// A row holds 1,000 characters, one UUID padded with repeats of another, so the 100,000 rows add
// some 100 MB of text.
constexpr char lastro[] = R"(
    EXECUTE BLOCK AS DECLARE N INTEGER = 100000; BEGIN
        WHILE (N > 0) DO BEGIN
            INSERT INTO LASTRO VALUES (RPAD(UUID_TO_CHAR(GEN_UUID()), 1000, UUID_TO_CHAR(GEN_UUID())));
            N = N - 1;
        END
    END)";

double picoDepoisDeCopiarERestaurar(const Conexao& conexao) {
    const QTemporaryDir pasta;
    QElapsedTimer tempo;
    tempo.start();
    const QString dts = fazCopiaDaLoja({conexao, pasta.path()}, [](const QString&) {});
    const qint64 copiando = tempo.restart();
    CopiaAberta(dts, conexao).substituiBanco({});
    rusage uso{};
    getrusage(RUSAGE_SELF, &uso);
    // Linux gives ru_maxrss in kilobytes, hence megabytes here.
    const double pico = double(uso.ru_maxrss) / 1024;
    printf("database of %lld MB: backup %lld ms, restore %lld ms, peak %.1f MB\n", QFileInfo(arquivoDoBanco(conexao)).size() >> 20,
        copiando, tempo.elapsed(), pico);
    return pico;
}

void engorda(const Conexao& conexao) {
    Banco banco(conexao);
    Transacao t(banco);
    // The table must be committed before a statement that uses it can be prepared.
    t.script("CREATE TABLE LASTRO (TEXTO VARCHAR(1000)); COMMIT;");
    t.executa(lastro);
    t.confirma();
}

}  // namespace

int main(int argc, char** argv) {
    const QCoreApplication aplicacao(argc, argv);
    const ServidorDeTeste servidor;
    const Conexao conexao = servidor.conexao("loja.fdb");
    criaBanco(conexao, "teste");
    const double pequeno = picoDepoisDeCopiarERestaurar(conexao);
    engorda(conexao);
    const double razao = picoDepoisDeCopiarERestaurar(conexao) / pequeno;
    printf("memory, large against small: %.2f (limit %.2f)\n", razao, limite);
    return razao <= limite ? 0 : 1;
}
