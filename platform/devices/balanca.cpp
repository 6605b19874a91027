#include "balanca.h"

#include <QDeadlineTimer>

#include "platform/base/erro.h"
#include "porta.h"

namespace {

constexpr char ENQ[] = "\x05", STX = '\x02', ETX = '\x03';
constexpr int digitosDoPeso = 5;

Porta abre(const Balanca& balanca) {
    if (balanca.protocolo != 1 && balanca.protocolo != 2)
        throw Erro(QString("O protocolo de balança %1 não está disponível. Use 1 (Filizola) ou 2 (Toledo).").arg(balanca.protocolo));
    return Porta(balanca.porta, balanca.velocidade);
}

// A scale that sends without being asked may be met in the middle of an answer: only a whole one counts.
std::optional<QByteArray> ultimaResposta(const QByteArray& recebido) {
    const qsizetype fim = recebido.lastIndexOf(ETX);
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
    return gramas > 0 ? Pesagem{Decimal(gramas, 3), Pesagem::Pesou} : Pesagem{};
}

}  // namespace

void Balanca::ativa() const { abre(*this); }

Pesagem Balanca::le(int limiteMs) const {
    Porta aberta = abre(*this);
    aberta.escreve(ENQ);
    const QDeadlineTimer limite(limiteMs);
    QByteArray recebido;
    while (!limite.hasExpired()) {
        const QByteArray parte = aberta.le(int(limite.remainingTime()));
        if (parte.isEmpty()) break;
        recebido += parte;
        if (const auto resposta = ultimaResposta(recebido)) return interpreta(*resposta);
    }
    return {};
}
