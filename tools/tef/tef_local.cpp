/*
 * Answers card requests through files, so a sale can be tried with no real card network. A
 * background thread polls for each client's request file, takes it, writes a status and, for
 * commands that need one, a response. Approvals and what later becomes of them are appended to
 * razao.txt, and what is pending or confirmed is worked out again from that file at each question.
 * The scenario file, fed by diz, bends the coming answers one line at a time. One recursive mutex
 * guards the shared files between the caller's thread and the polling one.
 */
#include "tef_local.h"

#include <QDeadlineTimer>
#include <QFile>
#include <QRegularExpression>
#include <QThread>

#include "platform/base/caminhos.h"
#include "platform/base/erro.h"
#include "platform/base/texto.h"

using enum MensagemTEF::Campo;

namespace {

constexpr Currency limiteDoCartao = 10'000;
constexpr char cenario[] = "cenario.txt", rede[] = "REDEMODELO";

// Latin-1 turns each byte into one character, so a byte outside printable ASCII fails the match
// instead of being merged or replaced in decoding.
bool bemFormado(const QByteArray& pedido) {
    static const QRegularExpression formato(
        R"(\A000-000 = [A-Z]{3}\r\n001-000 = \d{1,10}\r\n(\d{3}-\d{3} = [ -~]*\r\n)*999-999 = 0\r\n\z)");
    return formato.match(QString::fromLatin1(pedido)).hasMatch();
}

// Derived from the NSU alone, so finaliza can recompute it and the ledger needs no column for it.
QString controleDe(const QString& nsu) { return "CTRL " + nsu; }

}  // namespace

TEFLocal::TEFLocal(QString pasta) : pasta_(std::move(pasta)) {
    std::vector<ClienteTEF> clientes = clientesPorArquivo();
    for (ClienteTEF& cliente : clientes)
        for (QString* arquivo : {&cliente.pedido, &cliente.status, &cliente.resposta}) *arquivo = caminho(*arquivo);
    // Appending nothing creates the file if it is missing and keeps lines left there earlier.
    acrescenta(cenario, {});
    // The thread needs its own copy of the clients, as the local vector dies with the constructor.
    // atendente_ is declared last and so destroyed first: it is stopped and joined while pasta_
    // and the mutex still exist.
    atendente_ = std::jthread([this, clientes](const std::stop_token& fim) {
        for (; !fim.stop_requested(); QThread::msleep(20)) {
            // Caught inside the loop, an Erro costs only the rest of this pass; the next one
            // starts 20 ms later.
            try {
                for (const ClienteTEF& cliente : clientes) atende(cliente, fim);
            } catch (const Erro& erro) {
                qCritical("tef: %s", erro.what());
            }
        }
    });
}

QByteArray TEFLocal::le(const QString& nome) const {
    const std::scoped_lock trava(arquivos_);
    QFile arquivo(pasta_ + '/' + nome);
    return arquivo.open(QIODevice::ReadOnly) ? arquivo.readAll() : QByteArray();
}

void TEFLocal::acrescenta(const QString& nome, const QByteArray& texto) {
    const std::scoped_lock trava(arquivos_);
    QFile arquivo(caminhoParaGravar(pasta_ + '/' + nome));
    if (!arquivo.open(QIODevice::Append) || arquivo.write(texto) != texto.size())
        throw Erro("Não foi possível gravar " + arquivo.fileName());
}

void TEFLocal::diz(const QString& linha) {
    const std::scoped_lock trava(arquivos_);
    linha == u"normal" ? gravaArquivo(pasta_ + '/' + cenario, {}) : acrescenta(cenario, linha.toUtf8() + '\n');
}

// Read and rewrite share one lock, or a line added by diz in between would be lost. With "lento 3"
// and "mudo" queued, it returns "lento 3" and leaves "mudo"; an empty file gives an empty string.
QString TEFLocal::tomaCena() {
    const std::scoped_lock trava(arquivos_);
    const QString linhas = QString::fromUtf8(le(cenario));
    if (!linhas.isEmpty()) gravaArquivo(pasta_ + '/' + cenario, linhas.section(u'\n', 1).toUtf8());
    return linhas.section(u'\n', 0, 0).trimmed();
}

QByteArray TEFLocal::trocas() const { return le("trocas.txt"); }

std::vector<TEFLocal::Lancamento> TEFLocal::razao() const {
    std::vector<Lancamento> lancamentos;
    for (const QString& linha : QString::fromUtf8(le("razao.txt")).split(u'\n', Qt::SkipEmptyParts)) {
        const QStringList partes = linha.split(u'\t');
        lancamentos.push_back({partes.value(0), partes.value(1), partes.value(2), partes.value(3), Currency::deTexto(partes.value(4))});
    }
    return lancamentos;
}

// Later lines overwrite earlier ones with the same NSU, so a sale approved and then confirmed is
// found only under "confirmada". The result comes in NSU order, not in order of time.
std::vector<TEFLocal::Lancamento> TEFLocal::emVigor(const QString& evento) const {
    std::map<QString, Lancamento> ultimos;
    for (const Lancamento& lancamento : razao()) ultimos[lancamento.NSU] = lancamento;
    std::vector<Lancamento> achados;
    for (const auto& [nsu, lancamento] : ultimos)
        if (lancamento.evento == evento) achados.push_back(lancamento);
    return achados;
}

QString TEFLocal::historico() const {
    QStringList eventos;
    for (const Lancamento& lancamento : razao())
        if (lancamento.comando != u"CNC") eventos << lancamento.evento + ' ' + lancamento.valor.formata();
    return eventos.join("; ");
}

void TEFLocal::lanca(Lancamento lancamento, const QString& evento) {
    const QStringList partes{evento, lancamento.NSU, lancamento.comando, lancamento.documento, lancamento.valor.formata()};
    acrescenta("razao.txt", partes.join(u'\t').toUtf8() + '\n');
}

void TEFLocal::entrega(const QString& arquivo, const QByteArray& conteudo) {
    acrescenta("trocas.txt", (arquivo.endsWith(u".sts") ? "<- status\r\n" : "<- resposta\r\n") + conteudo + "\r\n");
    gravaArquivo(arquivo, conteudo);
}

void TEFLocal::atende(const ClienteTEF& cliente, const std::stop_token& fim) {
    // "ausente" is only looked at, not consumed: requests stay untouched on disk until the
    // scenario is changed.
    if (!QFile::exists(cliente.pedido) || le(cenario).startsWith("ausente")) return;
    const QString tomado = cliente.pedido + ".lido";
    // QFile::rename does not overwrite, so a leftover .lido would block every later request.
    QFile::remove(tomado);
    if (!QFile::rename(cliente.pedido, tomado)) return;
    const QByteArray conteudo = leArquivo(tomado);
    QFile::remove(tomado);
    acrescenta("trocas.txt", "-> pedido\r\n" + conteudo + "\r\n");
    if (!bemFormado(conteudo)) return;

    const MensagemTEF pedido = MensagemTEF::de(conteudo);
    const QString comando = pedido[Comando];
    // The ledger changes before the status goes out, so whoever sees the status already finds the
    // outcome in razao.
    if (comando == u"CNF" || comando == u"NCN") finaliza(pedido);
    entrega(cliente.status, MensagemTEF(comando).copia(pedido, {Numero}).arquivo());
    if (QStringList{"CRT", "CHQ", "ADM", "CNC"}.contains(comando)) responde(cliente, pedido, fim);
}

// A confirmation must name its transaction in full. An NCN that names none undoes the one that is pending.
void TEFLocal::finaliza(const MensagemTEF& pedido) {
    const bool confirma = pedido[Comando] == u"CNF";
    for (const Lancamento& pendente : emVigor("aprovada")) {
        const bool nomeada = pedido[Rede] == rede && pedido[NSU] == pendente.NSU && pedido[Finalizacao] == controleDe(pendente.NSU);
        if (!nomeada && (confirma || !pedido[Finalizacao].isEmpty())) continue;
        lanca(pendente, confirma ? "confirmada" : "desfeita");
        // The original sale is cancelled only once its CNC is confirmed; undoing the CNC leaves
        // the sale confirmed. A CNC's documento holds the original's NSU.
        if (!confirma || pendente.comando != u"CNC") continue;
        for (const Lancamento& original : emVigor("confirmada"))
            if (original.NSU == pendente.documento) lanca(original, "cancelada");
    }
}

// An empty result means accepted. A pending transaction blocks even ADM, which otherwise skips the
// amount checks; exactly 10,000 still passes.
QString TEFLocal::recusaDe(const MensagemTEF& pedido) const {
    if (!emVigor("aprovada").empty()) return "EXISTE TRANSAÇÃO PENDENTE";
    if (pedido[Comando] == u"ADM") return {};
    if (pedido.valor() <= 0 || pedido.valor() > limiteDoCartao) return "VALOR NÃO PERMITIDO";
    if (pedido[Comando] != u"CNC") return {};
    const auto original = [&](const Lancamento& l) { return l.NSU == pedido[NSU] && l.valor == pedido.valor() && l.comando != u"CNC"; };
    const bool completo = pedido[Rede] == rede && pedido[Data].size() == 8 && pedido[Hora].size() == 6;
    return completo && std::ranges::any_of(emVigor("confirmada"), original) ? "" : "TRANSAÇÃO NÃO ENCONTRADA";
}

void TEFLocal::aprova(MensagemTEF& resposta, const QString& cartao) {
    const bool estorno = resposta[Comando] == u"CNC";
    // Counts approvals over the whole ledger, undone ones included, so an NSU isn't reused. The
    // third approval gets 3, and 22003 as authorization.
    const int ordem = int(std::ranges::count(razao(), QString("aprovada"), &Lancamento::evento)) + 1;
    const QString nsu = comZeros(ordem, 6), autorizacao = comZeros(22'000 + ordem, 6);
    // Must come before the new NSU is put in the response: for a CNC, that field still holds the
    // NSU of the sale being cancelled.
    lanca({{}, nsu, resposta[Comando], resposta[estorno ? NSU : Documento], resposta.valor()}, "aprovada");

    const QDateTime agora = QDateTime::currentDateTime();
    const QStringList linhas{"              REDE MODELO", "", estorno ? "CANCELAMENTO" : cartao, agora.toString("dd/MM/yyyy hh:mm:ss"),
        "NSU: " + nsu + "   AUTORIZAÇÃO: " + autorizacao, "VALOR: R$ " + resposta.valor().formata(), "", "     SIMULAÇÃO - SEM VALOR REAL"};
    resposta.poe(Resultado, "0").poe(Rede, rede).poe(TipoDeTransacao, "10").poe(NSU, nsu).poe(Autorizacao, autorizacao);
    resposta.poe(Data, agora.toString("ddMMyyyy")).poe(Hora, agora.toString("hhmmss")).poe(Finalizacao, controleDe(nsu));
    resposta.poe(Texto, "AUTORIZADA " + autorizacao).poe(Administradora, cartao).poe(LinhasDoComprovante, QString::number(linhas.size()));
    for (int i = 0; const QString& linha : linhas) resposta.poe(Comprovante, '"' + linha + '"', ++i);
}

void TEFLocal::responde(const ClienteTEF& cliente, const MensagemTEF& pedido, const std::stop_token& fim) {
    const QString cena = tomaCena(), efeito = cena.section(u' ', 0, 0), resto = cena.section(u' ', 1);
    // "lento 3" waits 3000 ms, in short sleeps so that a stop request cuts it short.
    for (const QDeadlineTimer demora(efeito == u"lento" ? resto.toInt() * 1000 : 0); !demora.hasExpired() && !fim.stop_requested();)
        QThread::msleep(20);

    MensagemTEF resposta = MensagemTEF(pedido[Comando]).copia(pedido, {Numero, Documento, Centavos, Moeda, NSU});
    // The ledger and receipt take this raised value, while recusaDe checks the requested one:
    // 30,00 with "saque 50,00" is approved as 80,00.
    if (efeito == u"saque") resposta.poeValor(pedido.valor() + Currency::deTexto(resto));
    if (efeito == u"outro-numero") resposta.poe(Numero, QString::number(pedido[Numero].toLongLong() + 1000));
    const QString recusa = efeito != u"recusa" ? recusaDe(pedido) : resto.isEmpty() ? "TRANSAÇÃO NEGADA" : resto;
    if (recusa.isEmpty())
        aprova(resposta, efeito == u"cartao" ? resto : "MASTERCARD");
    else
        resposta.poe(Resultado, "51").poe(LinhasDoComprovante, "0").poe(Texto, recusa);

    const QByteArray conteudo = resposta.arquivo();
    // By now an approval is in the ledger, so with "mudo" or "morre", which sends just the first
    // half of the bytes, it stays pending and blocks new requests until a CNF or NCN settles it.
    if (efeito != u"mudo") entrega(cliente.resposta, efeito == u"morre" ? conteudo.left(conteudo.size() / 2) : conteudo);
}
