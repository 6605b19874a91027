#include "arquivos_em_uso.h"

#include <QDeadlineTimer>
#include <QFile>
#include <QThread>
#include <filesystem>

#include "erro.h"

bool insiste(const std::function<bool()>& tenta) {
#ifdef Q_OS_WIN
    constexpr int limiteMs = 1000, pausaMs = 2;
    for (const QDeadlineTimer limite(limiteMs); !limite.hasExpired(); QThread::msleep(pausaMs))
        if (tenta()) return true;
#endif
    return tenta();
}

void substituiArquivo(const QString& arquivo, const QString& novo) {
    std::error_code erro;
    const bool feito = insiste([&] {
        std::filesystem::rename(novo.toStdU16String(), arquivo.toStdU16String(), erro);
        return !erro;
    });
    if (feito) return;
    QFile::remove(novo);
    throw Erro(QString("Não foi possível gravar o arquivo %1: %2").arg(arquivo, qt_error_string(erro.value())));
}
