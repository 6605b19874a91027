/*
 * Turns the port name a user knows into an open QIODevice and moves bytes through it. The
 * constructor looks the name up in the station's settings and then tries, in this order, a printer
 * queue, a network address, a serial port and a file. A queue job is gathered in a QBuffer and
 * sent by fecha, while the other kinds send in escreve. Once the port is closed, escreve and le
 * throw.
 */
#include "porta.h"

#include <QBuffer>
#include <QFile>
#include <QRegularExpression>
#include <QSerialPort>
#include <QTcpSocket>
#include <atomic>

#include "fila_de_impressao.h"
#include "platform/base/caminhos.h"
#include "platform/base/datas.h"
#include "platform/base/erro.h"
#include "platform/base/ini.h"
#include "platform/base/texto.h"

namespace {

constexpr int limiteDeConexaoMs = 5'000, limiteDeEscritaMs = 30'000;
constexpr QLatin1String prefixoDaFila("fila:");

#ifdef Q_OS_WIN
constexpr bool sistemaConheceOsNomes = true;
#else
constexpr bool sistemaConheceOsNomes = false;
#endif

// The whole text must match, not a part of it, and case does not count: "com3" is a COM name,
// "COM3x" is not.
QRegularExpressionMatch casa(const QString& texto, const QString& padrao) {
    return QRegularExpression(QRegularExpression::anchoredPattern(padrao), QRegularExpression::CaseInsensitiveOption).match(texto);
}

bool ehNomeDoWindows(const QString& nome) { return casa(nome, R"((LPT|COM)\d+|PRN|\\\\.+)").hasMatch(); }

// As the system opens it. Empty for a file.
QString dispositivoDe(const QString& destino) {
    // "LPT1" is opened as "//./LPT1", the device itself.
    if (sistemaConheceOsNomes && casa(destino, R"(LPT\d+|PRN)").hasMatch()) return "//./" + destino;
    return destino.startsWith(sistemaConheceOsNomes ? "\\\\.\\" : "/dev/") ? destino : QString();
}

QString destinoDe(const QString& nome) {
    if (nome.isEmpty()) throw Erro("A porta do dispositivo não foi informada. Verifique a configuração da estação.");
    const QString destino = LeIni(iniDaEstacao, "Portas", nome);
    if (!destino.isEmpty()) return destino;
    // Off Windows, a name such as LPT1 without an entry is refused, since it would otherwise end
    // up as a plain file called "LPT1". Other names are their own destination.
    if (sistemaConheceOsNomes || !ehNomeDoWindows(nome)) return nome;
    throw Erro(
        QString("A porta %1 não está configurada. Inclua a linha \"%1=dispositivo\" na seção [Portas] de %2.").arg(nome, iniDaEstacao));
}

// Few computers still have the port that the printer's name speaks of.
QString conselho(const QString& nome) {
    return QString("\nPara usar uma impressora instalada no Windows, inclua a linha \"%1=fila:IMPRESSORA\" na seção [Portas] de %2.")
        .arg(nome, iniDaEstacao);
}

}  // namespace

Porta::Porta(const QString& nome, int velocidade) : nome_(nome.trimmed()) {
    // "LPT1:" and "LPT1" thus share one entry in [Portas].
    if (nome_.endsWith(u':')) nome_.chop(1);
    const QString destino = destinoDe(nome_);
    const bool ehFila = destino.startsWith(prefixoDaFila, Qt::CaseInsensitive);
    // A port that an installed printer stands behind goes through its queue even without "fila:".
    fila_ = ehFila ? destino.sliced(prefixoDaFila.size()) : impressoraDaPorta(destino);
    // `ehFila` is tested too, so that "fila:" with no printer after it is not taken for a file
    // name.
    if (ehFila || !fila_.isEmpty()) {
        dispositivo_ = std::make_unique<QBuffer>();
        dispositivo_->open(QIODevice::WriteOnly);
    } else if (const auto rede = casa(destino, R"(([\w.-]{2,}):(\d{1,5}))"); rede.hasMatch()) {
        // The host needs two characters, so a drive letter as in "C:9100" is no host. A number
        // above 65535 becomes 0 here.
        abreRede(rede.captured(1), rede.captured(2).toUShort());
    } else if (casa(destino, R"(COM\d+|/dev/(tty|pts/|serial/|rfcomm).+)").hasMatch() ||
               (nome_.startsWith("COM", Qt::CaseInsensitive) && destino.startsWith("/dev/"))) {
        // A COM name mapped to any path under /dev/ counts as serial, so the speed applies even
        // when the path does not look like a serial port.
        abreSerial(destino, velocidade);
    } else {
        abreArquivo(destino);
    }
}

Porta Porta::deImpressao(const QString& nome) {
    const QString pasta = qEnvironmentVariable("PASTA_IMPRESSAO");
    // A blank name goes to the usual constructor, which refuses it, and does not become a file in
    // the folder.
    if (pasta.isEmpty() || nome.trimmed().isEmpty()) return Porta(nome);
    // Shared by all threads: two jobs of the same millisecond still get different names.
    static std::atomic<int> trabalhos = 0;
    const QString momento = formataDataHora(QDateTime::currentDateTime(), u"yyyymmdd-hhnnss-zzz");
    return Porta(QString("%1/%2-%3.prn").arg(pasta, momento, comZeros(++trabalhos, 4)));
}

// Move and destructor are defined here because the header only declares QIODevice, and unique_ptr
// needs the full type to delete it.
Porta::Porta(Porta&&) noexcept = default;

Porta::~Porta() = default;

void Porta::abreSerial(const QString& destino, int velocidade) {
    auto serial = std::make_unique<QSerialPort>(destino);
    if (!serial->setBaudRate(velocidade) || !serial->open(QIODevice::ReadWrite)) falha("abrir", serial->errorString());
    // Bytes that came before the opening are dropped, so that an old answer is not read as a new
    // one.
    serial->clear(QSerialPort::Input);
    dispositivo_ = std::move(serial);
}

void Porta::abreRede(const QString& maquina, quint16 numero) {
    auto conexao = std::make_unique<QTcpSocket>();
    conexao->connectToHost(maquina, numero);
    if (!conexao->waitForConnected(limiteDeConexaoMs)) falha("abrir", conexao->errorString());
    dispositivo_ = std::move(conexao);
}

void Porta::abreArquivo(const QString& destino) {
    // An unplugged printer has no device file, and a plain file in its place would swallow the job.
    const QString dispositivo = dispositivoDe(destino);
    const auto modo = dispositivo.isEmpty() ? QIODevice::NotOpen : QIODevice::ExistingOnly;
    auto arquivo = std::make_unique<QFile>(dispositivo.isEmpty() ? caminhoParaGravar(destino) : dispositivo);
    // Unbuffered, so that a write error shows in escreve and not at closing. WriteOnly empties a
    // plain file that already exists.
    if (!arquivo->open(QIODevice::WriteOnly | QIODevice::Unbuffered | modo))
        falha("abrir", arquivo->errorString() + (ehNomeDoWindows(destino) ? conselho(nome_) : QString()));
    dispositivo_ = std::move(arquivo);
}

QIODevice& Porta::aberta() const {
    if (!dispositivo_) falha("usar", "ela já foi fechada.");
    return *dispositivo_;
}

void Porta::falha(const char* acao, const QString& motivo) const {
    throw Erro(QString("Não foi possível %1 a porta %2: %3").arg(acao, nome_, motivo));
}

void Porta::escreve(QByteArrayView bytes) {
    QIODevice& dispositivo = aberta();
    // Serial ports and sockets only queue the bytes, so the loop waits until none are left. The
    // limit holds for each wait, not for the whole job.
    bool escrito = dispositivo.write(bytes.data(), bytes.size()) == bytes.size();
    while (escrito && dispositivo.bytesToWrite() > 0) escrito = dispositivo.waitForBytesWritten(limiteDeEscritaMs);
    if (!escrito) falha("enviar dados para", dispositivo.errorString());
}

QByteArray Porta::le(int limiteMs) {
    QIODevice& dispositivo = aberta();
    // Files and queue jobs are opened for writing alone.
    if (!dispositivo.isReadable()) falha("ler", "ela só aceita envio.");
    // Waits only when nothing has arrived yet. The result may be part of an answer, so the caller
    // has to gather the parts, as Balanca::le does.
    if (dispositivo.bytesAvailable() == 0) dispositivo.waitForReadyRead(limiteMs);
    return dispositivo.readAll();
}

void Porta::fecha() {
    // Taken out of the member first: the port counts as closed even when the queue refuses the
    // job, and a second call does nothing. Any other device closes as this local goes.
    const auto dispositivo = std::move(dispositivo_);
    const auto* trabalho = qobject_cast<QBuffer*>(dispositivo.get());
    if (!trabalho) return;
    if (const QString motivo = enviaParaFila(fila_, trabalho->data()); !motivo.isEmpty()) falha("enviar dados para", motivo);
}
