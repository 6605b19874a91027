/*
 * Takes one weighing from a scale over a port that lives only as long as the call. Protocols 1 and
 * 2 are asked with ENQ and answer between STX and ETX, while protocol 3 sends frames by itself.
 * The bytes received are gathered in one buffer, which is searched again after each part until it
 * holds a whole answer or the limit runs out.
 */
#include "balanca.h"

#include <QDeadlineTimer>

#include "platform/base/erro.h"
#include "porta.h"

namespace {

constexpr char ENQ[] = "\x05", STX = '\x02', ETX = '\x03';
constexpr int digitosDoPeso = 5, protocoloContinuo = 3;

Porta abre(const Balanca& balanca) {
    if (balanca.protocolo < 1 || balanca.protocolo > protocoloContinuo)
        throw Erro(QString("O protocolo de balança %1 não está disponível. Use 1 (Filizola), 2 (Toledo) ou 3 (Toledo2180).")
                       .arg(balanca.protocolo));
    return Porta(balanca.porta, balanca.velocidade);
}

// A scale that sends without being asked may be met in the middle of an answer: only a whole one counts.
std::optional<QByteArray> ultimaResposta(const QByteArray& recebido) {
    const qsizetype fim = recebido.lastIndexOf(ETX);
    // Searching back from the last ETX skips an answer that has only begun: "50 ETX STX 01250 ETX
    // STX 01" gives "01250".
    const qsizetype inicio = fim < 0 ? -1 : recebido.lastIndexOf(STX, fim);
    return inicio < 0 ? std::nullopt : std::optional(recebido.sliced(inicio + 1, fim - inicio - 1));
}

Pesagem interpreta(const QByteArray& resposta) {
    if (resposta.contains('I')) return {0, Pesagem::Instavel};
    if (resposta.contains('N')) return {0, Pesagem::Negativo};
    if (resposta.contains('S')) return {0, Pesagem::Sobrepeso};
    const bool legivel =
        resposta.size() == digitosDoPeso && std::all_of(resposta.begin(), resposta.end(), [](char c) { return c >= '0' && c <= '9'; });
    const int gramas = legivel ? resposta.toInt() : 0;
    // "01250" is 1250 grams, so 1.250 kg. Zero or unreadable digits give NadaLido, and this still
    // ends the reading, as the answer was whole.
    return gramas > 0 ? Pesagem{Decimal(gramas, 3), Pesagem::Pesou} : Pesagem{};
}

// Sent without being asked: STX, three status bytes, six digits of weight, six of tare, CR. Bit 7 of each byte is parity.
std::optional<Pesagem> ultimoQuadroContinuo(QByteArray recebido) {
    constexpr int tamanho = 17, negativo = 0x02, foraDaFaixa = 0x04, emMovimento = 0x08, emQuilos = 0x10;
    // The parity bit must go first, else STX and CR would not be recognised in bytes that carry
    // it.
    for (char& byte : recebido) byte &= 0x7F;
    // Starts at the last place where 17 bytes fit and moves back, so the newest whole frame wins.
    // A shorter buffer starts below zero and gives nothing.
    qsizetype inicio = recebido.size() - tamanho;
    while (inicio >= 0 && (recebido[inicio] != STX || recebido[inicio + tamanho - 1] != '\r')) --inicio;
    if (inicio < 0) return {};
    const int ponto = recebido[inicio + 1] & 0x07, estado = recebido[inicio + 2];
    if (estado & foraDaFaixa) return Pesagem{0, Pesagem::Sobrepeso};
    if (estado & emMovimento) return Pesagem{0, Pesagem::Instavel};
    if (estado & negativo) return Pesagem{0, Pesagem::Negativo};
    // The weight follows STX and the three status bytes. Digits 001250 with `ponto` 5 make 125000
    // / 10^5 = 1.25.
    const Currency peso = Decimal(qint64(recebido.sliced(inicio + 4, 6).toInt()) * 100, ponto);
    return peso > 0 && (estado & emQuilos) ? Pesagem{peso, Pesagem::Pesou} : Pesagem{};  // pounds are never taken for kilograms
}

std::optional<Pesagem> ultimaPesagem(const QByteArray& recebido, int protocolo) {
    if (protocolo == protocoloContinuo) return ultimoQuadroContinuo(recebido);
    const auto resposta = ultimaResposta(recebido);
    return resposta ? std::optional(interpreta(*resposta)) : std::nullopt;
}

}  // namespace

// The port closes again at once; only the exceptions of opening it matter.
void Balanca::ativa() const { abre(*this); }

Pesagem Balanca::le(int limiteMs) const {
    Porta aberta = abre(*this);
    if (protocolo != protocoloContinuo) aberta.escreve(ENQ);
    // One deadline for the whole answer: each read gets just the time that is left, so a slow
    // trickle of bytes cannot prolong the call.
    const QDeadlineTimer limite(limiteMs);
    QByteArray recebido;
    while (!limite.hasExpired()) {
        const QByteArray parte = aberta.le(int(limite.remainingTime()));
        if (parte.isEmpty()) break;
        recebido += parte;
        if (const auto pesagem = ultimaPesagem(recebido, protocolo)) return *pesagem;
    }
    return {};
}
