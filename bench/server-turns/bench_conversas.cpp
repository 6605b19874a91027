// How often a window and the server speak in turn for what people wait for: on a line of 20 ms, fifty turns are a second.
// The second time of each act counts; what the first adds, since the connection began, is judged apart. No clock is asked.
#include <QApplication>
#include <cstdio>

#include "backoffice/sales/entry/UVenda.h"
#include "pos/counter/screen/UVendasCaixa.h"
#include "pos/documents/board/UMesas.h"
#include "pos/testing/caixa_no_servidor.h"
#include "retransmissor.h"
#include "tools/sefaz/testing/sefaz_de_teste.h"

using namespace pos;

namespace {

constexpr int limiteDaPrimeiraVez = 55;

struct Ato {
    const char* nome;
    int limite;  // 0: not judged
    std::function<void()> faz;
};

// Somebody who has just logged in, at the far end of the line, and does all this twice. Gives whether the limits were kept.
class Estacao {
public:
    explicit Estacao(const ServidorDeTeste& servidor) : linha_(servidor.conexao(u.banco.conexao.endereco)) { passaA(u, linha_.conexao()); }

    bool faz(const std::vector<Ato>& atos) {
        std::vector<int> primeira, segunda;
        for (std::vector<int>* vez : {&primeira, &segunda})
            for (const Ato& ato : atos) {
                const int antes = linha_.conversas();
                ato.faz();
                QCoreApplication::processEvents();
                vez->push_back(linha_.conversas() - antes);
            }
        if (const QStringList mensagens = u.mensagens(); !mensagens.isEmpty()) qCritical("%s", qPrintable(mensagens.join('\n')));

        bool todos = true;
        for (size_t i = 0; i < atos.size(); ++i) {
            const auto& [nome, limite, _] = atos[i];
            const int aMais = primeira[i] - segunda[i];
            if (limite > 0) std::printf("%-48s %3d (limit %d), the first time %d more\n", nome, segunda[i], limite, aMais);
            todos &= limite == 0 || (segunda[i] <= limite && aMais <= limiteDaPrimeiraVez);
        }
        return todos;
    }

    CaixaDeTeste u;

private:
    Retransmissor linha_;
};

bool vendeNoCaixa(const ServidorDeTeste& servidor, bool comNota) {
    Estacao estacao(servidor);
    CaixaDeTeste& u = estacao.u;
    std::optional<SefazDeTeste> sefaz;
    if (comNota) u.emiteCom(sefaz.emplace());
    u.abre<TFrmVendasCaixa>();
    const auto fecha = [&] {
        u.na("Fechamento da Venda", [&] { u.tecla(Key_F5); });
        u.tecla(Key_F5);
    };
    const auto passa = [&] { u.digita("7891234000019\n"); };
    if (comNota) return estacao.faz({{"", 0, passa}, {"cash sale closed, with its NFC-e", 70, fecha}});
    return estacao.faz({{"first item of a sale", 13, passa}, {"", 0, passa}, {"item of a sale", 5, passa},
        {"cash sale closed, without invoice", 45, fecha}});
}

bool atendeMesas(const ServidorDeTeste& servidor) {
    Estacao estacao(servidor);
    CaixaDeTeste& u = estacao.u;
    TFrmMesas* salao = nullptr;
    int mesa = 6;
    return estacao.faz({
        {"table board opened", 14, [&] { salao = u.abre<TFrmMesas>(); }},
        {"free table opened: number, waiter", 18, [&] { u.digita(QString::number(mesa++) + "\n2\n"), u.mensagens(); }},
        {"", 0, [&] { u.digita("21\n\n"); }},
        {"item of a table", 21, [&] { u.digita("21\n\n"); }},
        {"", 0, [&] { delete salao; }},
    });
}

bool vendeNaRetaguarda(const ServidorDeTeste& servidor) {
    Estacao estacao(servidor);
    CaixaDeTeste& u = estacao.u;
    TFrmVenda* venda = nullptr;
    const auto lanca = [&] { u.digita("1\n2\n\n\n\n\n"); };
    return estacao.faz({
        {"", 0, [&] { venda = u.abre<TFrmVenda>(); }},
        {"head of an office sale", 22, [&] { u.na("Situa", [&] { u.tecla(Key_Escape); }), u.digita("\n\n2\n1\n2\n"), u.tecla(Key_F6); }},
        {"", 0, lanca},
        {"next line of an office sale", 17, lanca},
        {"", 0, [&] { delete venda; }},
    });
}

}  // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QApplication aplicacao(argc, argv);
    const ServidorDeTeste servidor;
    bool todos = vendeNoCaixa(servidor, false);
    todos &= vendeNoCaixa(servidor, true);
    todos &= atendeMesas(servidor);
    todos &= vendeNaRetaguarda(servidor);
    return todos ? 0 : 1;
}
