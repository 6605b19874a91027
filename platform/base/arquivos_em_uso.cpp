#include "arquivos_em_uso.h"

#include <QDeadlineTimer>
#include <QFileInfo>
#include <QRandomGenerator>
#include <QThread>
#include <filesystem>

#include "erro.h"

namespace {

#ifdef Q_OS_WIN
constexpr bool arquivosSePrendem = true;
#else
constexpr bool arquivosSePrendem = false;
#endif

// Gives the reason when it cannot.
QString troca(const QString& arquivo, const QString& novo) {
    std::error_code erro;
    const bool feito = insiste([&] {
        std::filesystem::rename(novo.toStdU16String(), arquivo.toStdU16String(), erro);
        return !erro;
    });
    if (feito) return {};
    QFile::remove(novo);
    const QString motivo = qt_error_string(erro.value());
    return arquivosSePrendem && QFile::exists(arquivo) ? motivo + " Se ele estiver aberto em outro programa, feche-o e repita." : motivo;
}

}  // namespace

bool insiste(const std::function<bool()>& tenta) {
    constexpr int limiteMs = 1000, pausaMs = 2;
    for (const QDeadlineTimer limite(arquivosSePrendem ? limiteMs : 0); !limite.hasExpired(); QThread::msleep(pausaMs))
        if (tenta()) return true;
    return tenta();
}

void substituiArquivo(const QString& arquivo, const QString& novo) {
    if (const QString motivo = troca(arquivo, novo); !motivo.isEmpty())
        throw Erro(QString("Não foi possível gravar o arquivo %1: %2").arg(arquivo, motivo));
}

ArquivoNovo::ArquivoNovo(const QString& destino)
    : QSaveFile(arquivosSePrendem ? QString("%1.%2.novo").arg(destino).arg(QRandomGenerator::global()->generate()) : destino),
      destino_(destino) {}

bool ArquivoNovo::open(OpenMode modo) {
    // Now, and not when all has been written.
    const QFileInfo anterior(destino_);
    const bool substituivel = !anterior.exists() || (anterior.isFile() && anterior.isWritable());
    if (substituivel || !arquivosSePrendem) return QSaveFile::open(modo);
    setErrorString("o que há neste lugar não pode ser substituído.");
    return false;
}

bool ArquivoNovo::commit() {
    const QString escrito = QSaveFile::fileName();
    if (!QSaveFile::commit()) return false;
    if (escrito == destino_) return true;
    const QString motivo = troca(destino_, escrito);
    if (!motivo.isEmpty()) setErrorString(motivo);
    return motivo.isEmpty();
}
