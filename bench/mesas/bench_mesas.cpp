// One refresh of a board of 300 points, from the request to the tiles in the list: against its bare query, and with 100,000 closed
// accounts against none. The three alternate, so that all meet the same load. The engine runs in this process.
#include <QApplication>

#include "bench/tempo.h"
#include "platform/base/tarefas.h"
#include "pos/documents/board/atualiza_mesas.h"
#include "pos/testing/caixa_de_teste.h"

using namespace pos;

namespace {

// Opens a board on each of two databases with the same points, one of them with a long history of
// closed accounts, and times their refreshes and the bare query by turns. A refresh is one call of
// rele, which asks for a reading and serves events until the tiles are in the list. Both ratios of
// medians must keep within the limit.
constexpr int pontos = 300, rodadas = 101;
constexpr double limite = 1.5;

// Every third point is open.
void povoa(BancoDeTeste& loja, int fechadas) {
    loja.executa("DELETE FROM MESAS_ADICIONAIS");
    // Up to %2 the accounts are closed; after that every third N opens one. Either database ends
    // with 100 open accounts on the same points, as 300 consecutive values of N follow the closed
    // ones.
    loja.executa(QString(R"(EXECUTE BLOCK AS DECLARE N INTEGER = 0; BEGIN
        WHILE (N < %1 + %2) DO BEGIN
            N = N + 1;
            IF (N <= %1) THEN INSERT INTO MESAS_ADICIONAIS (COD_EMP, COD, DESCRICAO) VALUES (1, :N, LPAD(:N, 6, '0'));
            IF (N <= %2 OR MOD(N, 3) = 0) THEN
                INSERT INTO CONTA_CLIENTE (COD_EMP, COD_CAI, CONTA, DATA_ABERTURA, HORA_ABERTURA, STATUS)
                VALUES (1, 1, MOD(:N, %1) + 1, CURRENT_DATE, CURRENT_TIME, IIF(:N <= %2, 1, 0));
        END END)")
                     .arg(pontos)
                     .arg(fechadas));
}

struct Salao {
    explicit Salao(BancoDeTeste& loja) {
        sessao().banco = std::make_shared<Banco>(loja.conexao);
        atualiza.aoLer = [this](const std::vector<Ponto>& lidos) { lista.mostra(ladrilhosDe(lidos, false, false)), pronto = true; };
        // Without this a failed reading would never set `pronto`, which rele waits for.
        atualiza.aoFalhar = [](const Erro& erro) { qFatal("%s", erro.what()); };
        rele();
    }
    void rele() {
        // Cleared before the request, or the previous refresh would end the wait at once.
        pronto = false;
        atualiza.agora();
        atendeTelaAte([this] { return pronto; });
    }

    ListaDePontos lista;
    // Declared after lista, whose address it takes, and so destroyed before it.
    TAtualizaMesas atualiza{&lista};
    bool pronto = false;
};

}  // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QApplication aplicacao(argc, argv);
    CaixaDeTeste u;
    BancoDeTeste antiga;
    povoa(u.banco, 0), povoa(antiga, 100'000);
    // novo comes last and leaves the session on its own database.
    Salao comHistoria(antiga), novo(u.banco);
    if (novo.lista.ladrilhos().size() != pontos) return std::puts("Not every point was listed"), 1;

    std::vector<double> consulta, semFechadas, comFechadas;
    const QString sql = consultaDosPontos(false, Legenda::Todos);
    for (int i = 0; i < rodadas; ++i) {
        consulta.push_back(milissegundos([&] { leTabela(sql); }));
        semFechadas.push_back(milissegundos([&] { novo.rele(); }));
        comFechadas.push_back(milissegundos([&] { comHistoria.rele(); }));
    }
    const bool leve = relata("refresh / bare query", mediana(semFechadas), mediana(consulta), limite);
    const bool constante = relata("with 100,000 closed accounts / with none", mediana(comFechadas), mediana(semFechadas), limite);
    return leve && constante ? 0 : 1;
}
