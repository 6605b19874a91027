// A report of 1,000 pages goes to PDF with the memory of one of 100, and in time that grows no faster than its length.

#include <QFile>
#include <QGuiApplication>
#include <QTemporaryDir>
#include <cstdio>

#include "bench/tempo.h"
#include "platform/pages/pagina.h"
#include "platform/report/impresso.h"

namespace {

constexpr int linhasPorPagina = 56;

Relatorio listaDe(int paginas) {
    Tabela itens;
    for (int i = 0; i < paginas * linhasPorPagina; ++i)
        itens.acrescenta({{"SECAO", QString("Seção %1").arg(i / 200)}, {"CODIGO", i}, {"NOME", QString("Produto de número %1").arg(i)},
            {"ESTOQUE", i % 90}, {"PRECO", 12.34_c}});
    Relatorio relatorio("Report\\Exemplo.fr3");
    relatorio.dados("ITENS", std::move(itens)).variavel("empresa", "Mercado Boa Praça");
    return relatorio;
}

// Without the rows, which the caller holds anyway, and without what the system counts as libraries.
double megabytesEmUso() {
    QFile estado("/proc/self/status");
    estado.open(QIODevice::ReadOnly);
    const QByteArray tudo = estado.readAll();
    return tudo.mid(tudo.indexOf("RssAnon:") + 8).simplified().split(' ').first().toDouble() / 1024;
}

struct Medido : Imprimivel {
    explicit Medido(int paginasPedidas) : relatorio(listaDe(paginasPedidas)) {}

    void compoe(const RecebePagina& recebe) const override {
        relatorio.compoe([&](papel::Pagina&& pagina) {
            recebe(std::move(pagina));
            pico = std::max(pico, megabytesEmUso());
            ++paginas;
        });
    }

    void mede(const QString& arquivo) {
        segundos = segundosDe([&] { gravaPdf(arquivo); });
    }

    Relatorio relatorio;
    mutable double pico = 0;
    mutable int paginas = 0;
    double segundos = 0;
};

}  // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication aplicacao(argc, argv);
    const QTemporaryDir pasta;
    const double vazio = megabytesEmUso();
    Medido curto(100), longo(1000);
    const double linhas = megabytesEmUso() - vazio;
    for (Medido* medido : {&curto, &longo}) {
        medido->mede(pasta.filePath("lista.pdf"));
        std::printf("%4d pages: %.1f MB, %.2f s\n", medido->paginas, medido->pico - linhas, medido->segundos);
    }

    constexpr double limiteDeMemoria = 1.2, limiteDeTempo = 1.5;
    const double memoria = (longo.pico - linhas) / (curto.pico - linhas);
    const double tempo = (longo.segundos / longo.paginas) / (curto.segundos / curto.paginas);
    std::printf("memory, long to short: %.2f (limit %.1f)\n", memoria, limiteDeMemoria);
    std::printf("time a page, long to short: %.2f (limit %.1f)\n", tempo, limiteDeTempo);
    return memoria <= limiteDeMemoria && tempo <= limiteDeTempo ? 0 : 1;
}
