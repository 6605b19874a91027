/*
 * Sends a raw job to a print queue of the system and finds the queue behind a port name. On
 * Windows the port or share is compared with the installed printers, and the job goes to the
 * spooler as one document. Elsewhere the job is piped to lp, and no port name is resolved.
 * Failures of sending come back as text, not as exceptions.
 */
#include "fila_de_impressao.h"

#ifdef Q_OS_WIN

#include <qt_windows.h>
#include <winspool.h>

#include <QStringList>
#include <QSysInfo>

namespace {

struct Instalada {
    QString nome, compartilhamento;
    QStringList portas;
};

std::vector<Instalada> instaladas() {
    DWORD tamanho = 0, quantas = 0;
    // The first call has no buffer and serves only to learn the size in bytes. Should the second
    // fail, as when the list has grown in between, the result is an empty list.
    EnumPrintersW(PRINTER_ENUM_LOCAL, nullptr, 2, nullptr, 0, &tamanho, &quantas);
    std::vector<BYTE> dados(tamanho);
    if (!EnumPrintersW(PRINTER_ENUM_LOCAL, nullptr, 2, dados.data(), tamanho, &tamanho, &quantas)) return {};
    const auto texto = [](const wchar_t* lido) { return lido ? QString::fromWCharArray(lido) : QString(); };
    std::vector<Instalada> todas;
    // The texts lie inside `dados`, so they are copied before it goes. A printer may have several
    // ports: "LPT1:,LPT2:" becomes two entries, in capitals for the comparison in
    // impressoraDaPorta.
    for (const auto* info = reinterpret_cast<const PRINTER_INFO_2W*>(dados.data()); quantas > 0; --quantas, ++info)
        todas.push_back({texto(info->pPrinterName), texto(info->pShareName), texto(info->pPortName).toUpper().split(u',')});
    return todas;
}

QString procura(const std::function<bool(const Instalada&)>& serve) {
    const std::vector<Instalada> todas = instaladas();
    const auto achada = std::ranges::find_if(todas, serve);
    return achada == todas.end() ? QString() : achada->nome;
}

bool ehEsteComputador(const QString& maquina) {
    return QStringList{"localhost", "127.0.0.1", QSysInfo::machineHostName()}.contains(maquina, Qt::CaseInsensitive);
}

QString motivo(DWORD erro) {
    if (erro == ERROR_INVALID_PRINTER_NAME) return "não há impressora com este nome, ou o computador dela está desligado.";
    if (erro == RPC_S_SERVER_UNAVAILABLE) return "o serviço de impressão do Windows (\"Spooler de Impressão\") está parado.";
    return qt_error_string(int(erro));
}

// WritePrinter may take fewer bytes than it was given, so the loop goes on from where it stopped.
// Success with 0 bytes counts as failure, else the loop would not end.
bool escreve(HANDLE impressora, const QByteArray& trabalho) {
    DWORD escritos = 0;
    for (qsizetype inicio = 0; inicio < trabalho.size(); inicio += escritos)
        if (!WritePrinter(impressora, const_cast<char*>(trabalho.data() + inicio), DWORD(trabalho.size() - inicio), &escritos) ||
            escritos == 0)
            return false;
    return true;
}

}  // namespace

QString enviaParaFila(const QString& impressora, const QByteArray& trabalho) {
    HANDLE aberta = nullptr;
    if (!OpenPrinterW(reinterpret_cast<wchar_t*>(QString(impressora).data()), &aberta, nullptr)) return motivo(GetLastError());
    // Closes the printer on each return from here on.
    const std::unique_ptr<void, decltype(&ClosePrinter)> fecha(aberta, ClosePrinter);
    wchar_t titulo[] = L"Bravimar", semConversao[] = L"RAW";
    DOC_INFO_1W documento{titulo, nullptr, semConversao};
    if (StartDocPrinterW(aberta, 1, reinterpret_cast<BYTE*>(&documento)) == 0) return motivo(GetLastError());
    StartPagePrinter(aberta);  // for the count of pages alone
    // The result of EndPagePrinter is ignored; writing and EndDocPrinter decide.
    if (escreve(aberta, trabalho) && (EndPagePrinter(aberta), EndDocPrinter(aberta))) return {};
    // Read before AbortPrinter, which may change the last error.
    const QString falha = motivo(GetLastError());
    AbortPrinter(aberta);  // else the half that was written would be printed
    return falha;
}

QString impressoraDaPorta(const QString& porta) {
    // Both kinds of slash are accepted: "//caixa/etiqueta" gives "", "", "caixa", "etiqueta", four
    // parts.
    const QStringList partes = QString(porta).replace(u'/', u'\\').split(u'\\');
    if (partes.size() == 1) {
        // The ports are listed with a colon, so "lpt2" is sought as "LPT2:" and PRN as "LPT1:". A
        // name that does not begin with LPT, such as COM1, gives nothing.
        const QString paralela = porta.compare(u"PRN", Qt::CaseInsensitive) == 0 ? "LPT1:" : porta.toUpper() + u':';
        return paralela.startsWith(u"LPT") ? procura([&](const Instalada& i) { return i.portas.contains(paralela); }) : QString();
    }
    // "\\maquina\nome"; "\\.\" begins a device, and a fifth part a file.
    if (partes.size() != 4 || !partes[0].isEmpty() || !partes[1].isEmpty() || partes[2] == u".") return {};
    // A printer shared by this computer is reached without its network, which may be off.
    const auto tem = [&](const QString& nome) { return nome.compare(partes[3], Qt::CaseInsensitive) == 0; };
    const QString daqui =
        ehEsteComputador(partes[2]) ? procura([&](const Instalada& i) { return tem(i.compartilhamento) || tem(i.nome); }) : QString();
    // A share of another computer, or one not found here, is returned by its network name without
    // a check; a wrong one shows only when enviaParaFila opens it.
    return daqui.isEmpty() ? partes.join(u'\\') : daqui;
}

#else

#include <QProcess>

QString enviaParaFila(const QString& impressora, const QByteArray& trabalho) {
    constexpr int limiteMs = 30'000;
    QProcess lp;
    lp.start("lp", {"-d", impressora, "-o", "raw"});
    lp.write(trabalho);
    // Tells lp that the job has ended; without it lp would go on waiting for input until the
    // limit.
    lp.closeWriteChannel();
    // A program that could not be started also ends here, since there is nothing to wait for.
    if (!lp.waitForFinished(limiteMs) || lp.exitStatus() != QProcess::NormalExit) return "lp: " + lp.errorString();
    return lp.exitCode() == 0 ? QString() : "lp: " + QString::fromLocal8Bit(lp.readAllStandardError()).trimmed();
}

QString impressoraDaPorta(const QString&) { return {}; }

#endif
