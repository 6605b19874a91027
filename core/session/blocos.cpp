#include "blocos.h"

#include <QElapsedTimer>

#include "platform/database/escrita_em_massa.h"
#include "sessao.h"

namespace {

constexpr int itensPorBloco = 1000;
constexpr qint64 duracaoEmMs = 200;

int escreveUmBloco(int primeiro, int total, const std::function<int(Transacao&, int primeiro)>& alguns) {
    int feitos = 0;
    escreve([&](Transacao& t) {
        QElapsedTimer desdeOInicio;
        desdeOInicio.start();
        feitos = alguns(t, primeiro);
        // As long as one more like the first keeps within both limits.
        const int deUmaVez = feitos;
        const qint64 duracao = desdeOInicio.elapsed();
        while (primeiro + feitos < total && feitos + deUmaVez <= itensPorBloco && desdeOInicio.elapsed() + duracao <= duracaoEmMs)
            feitos += alguns(t, primeiro + feitos);
    });
    return feitos;
}

}  // namespace

void escreveEmBlocos(int total, const std::function<int(Transacao&, int primeiro)>& alguns, const AndamentoDosBlocos& andamento) {
    int feitos = 0;
    try {
        while (feitos < total) {
            feitos += escreveUmBloco(feitos, total, alguns);
            if (andamento) andamento(feitos, total);
        }
    } catch (const ErroBanco& erro) {
        const QString quantos = QString("Gravados: %1 de %2. Repita a operação para gravar os demais.").arg(feitos).arg(total);
        throw ErroBanco(erro.tipo, erro.texto() + "\n\n" + quantos, erro.motor, erro.comando);
    }
}

void MudancaEmMassa::escreve(const AndamentoDosBlocos& andamento) const {
    std::vector<Linha> emOrdem = linhas;
    std::ranges::sort(emOrdem, {}, [](const Linha& linha) { return linha.em(0).longo(); });
    const auto alguns = [&](Transacao& t, int primeiro) {
        const int quantas = std::min(EscritaEmMassa::porChamada(emOrdem.front().tamanho()), int(emOrdem.size()) - primeiro);
        EscritaEmMassa escrita(t, tabela, comando, comuns);
        for (int i = 0; i < quantas; ++i) escrita.poe(emOrdem[size_t(primeiro + i)]);
        escrita.termina();
        return quantas;
    };
    escreveEmBlocos(int(linhas.size()), alguns, andamento);
}
