// A million records of block C, built and written in passes, against a loop that only formats the same lines with snprintf.

#include <sys/resource.h>

#include <QCoreApplication>
#include <QFile>
#include <QTemporaryDir>
#include <cstdio>

#include "bench/tempo.h"
#include "fiscal/sped-efd/sped_fiscal.h"

using namespace sped::fiscal;

namespace {

constexpr int itensPorNota = 3;
constexpr int registrosPorNota = itensPorNota + 2;
constexpr int notasPorPasso = 1000;
constexpr int registros = 1'000'000;
constexpr double limiteDeTempo = 0.5;
constexpr double limiteDeMegabytes = 1;

// The same texts for both, as a driver would have them from its queries.
struct Textos {
    QByteArray participante = "C000123", modelo = "55", serie = "1", numero = "123456", unidade = "UN", cst = "000", cfop = "5102";
    QByteArray chave = "35240111222333000181550010000001011000001015", item = "7891000100103",
               descricao =
                   "Caf\xE9 torrado e mo\xED"
                   "do 500 g";
} const textos;

qint64 centavosDe(int nota, int item) { return 100 + (nota * 37LL + item * 1013) % 99'900; }

void comOEscritor(const QString& arquivo, int notas) {
    const auto texto = [](const QByteArray& bytes) { return QString::fromLatin1(bytes); };
    const QString participante = texto(textos.participante), modelo = texto(textos.modelo), serie = texto(textos.serie);
    const QString numero = texto(textos.numero), unidade = texto(textos.unidade), cst = texto(textos.cst), cfop = texto(textos.cfop);
    const QString chave = texto(textos.chave), codigo = texto(textos.item), descricao = texto(textos.descricao);
    const auto reais = [](qint64 centavos) { return Currency::deBruto(centavos * 100); };

    TFiscSPEDFiscal efd;
    efd.Arquivo = arquivo;
    efd.DT_INI = QDate(2024, 1, 1);
    efd.DT_FIN = QDate(2024, 1, 31);
    efd.novo<TRegistro0000>().COD_VER = vlVersao118;
    efd.novo<TRegistroC001>().IND_MOV = imComDados;
    efd.IniciaGeracao();
    for (int n = 0; n < notas; ++n) {
        const qint64 total = centavosDe(n, itensPorNota);
        auto& nota = efd.novo<TRegistroC100>();
        nota.COD_PART = participante, nota.COD_MOD = modelo, nota.SER = serie, nota.NUM_DOC = numero, nota.CHV_NFE = chave;
        nota.DT_DOC = nota.DT_E_S = efd.DT_INI.addDays(n % 31);
        nota.VL_DOC = nota.VL_MERC = nota.VL_BC_ICMS = reais(total), nota.VL_ICMS = reais(total / 5);
        for (int i = 0; i < itensPorNota; ++i) {
            const qint64 valor = centavosDe(n, i);
            auto& item = efd.novo<TRegistroC170>();
            item.NUM_ITEM = serie, item.COD_ITEM = codigo, item.DESCR_COMPL = descricao, item.UNID = unidade;
            item.CST_ICMS = cst, item.CFOP = cfop, item.QTD = i + 1, item.ALIQ_ICMS = 20;
            item.VL_ITEM = item.VL_BC_ICMS = reais(valor), item.VL_ICMS = reais(valor / 5);
        }
        auto& resumo = efd.novo<TRegistroC190>();
        resumo.CST_ICMS = cst, resumo.CFOP = cfop, resumo.ALIQ_ICMS = 20;
        resumo.VL_OPR = resumo.VL_BC_ICMS = reais(total), resumo.VL_ICMS = reais(total / 5);
        if ((n + 1) % notasPorPasso == 0) efd.WriteBloco('C', false);
    }
    efd.SaveFileTXT();
}

// Amounts as whole cents, which snprintf formats far quicker than floating point. Empty fields cost it nothing.
#define VALOR "|%lld,%02lld"
#define CENTAVOS(n) qint64(n) / 100, qint64(n) % 100
#define ZERO CENTAVOS(0)

void comSnprintf(const QString& arquivo, int notas) {
    FILE* saida = std::fopen(qPrintable(arquivo), "wb");
    char linha[1024];
    const auto grava = [&](int bytes) { std::fwrite(linha, 1, bytes, saida); };
    for (int n = 0; n < notas; ++n) {
        const qint64 total = centavosDe(n, itensPorNota);
        grava(std::snprintf(linha, sizeof linha,
            "|C100|%d|%d|%s|%s|%02d|%s|%s|%s|%02d%02d%04d|%02d%02d%04d" VALOR "|%d" VALOR VALOR VALOR
            "|%d" VALOR VALOR VALOR VALOR VALOR VALOR VALOR VALOR "|||||\r\n",
            0, 0, textos.participante.data(), textos.modelo.data(), 0, textos.serie.data(), textos.numero.data(), textos.chave.data(),
            n % 31 + 1, 1, 2024, n % 31 + 1, 1, 2024, CENTAVOS(total), 0, ZERO, ZERO, CENTAVOS(total), 0, ZERO, ZERO, ZERO, CENTAVOS(total),
            CENTAVOS(total / 5), ZERO, ZERO, ZERO));
        for (int i = 0; i < itensPorNota; ++i) {
            const qint64 valor = centavosDe(n, i);
            grava(std::snprintf(linha, sizeof linha,
                "|C170|%s|%s|%s|%d,%05d|%s" VALOR VALOR "|%d|%s|%s|" VALOR VALOR VALOR VALOR VALOR VALOR "|%d||" VALOR VALOR VALOR
                "|||||||||||||||\r\n",
                textos.serie.data(), textos.item.data(), textos.descricao.data(), i + 1, 0, textos.unidade.data(), CENTAVOS(valor), ZERO, 0,
                textos.cst.data(), textos.cfop.data(), CENTAVOS(valor), CENTAVOS(2000), CENTAVOS(valor / 5), ZERO, ZERO, ZERO, 0, ZERO,
                ZERO, ZERO));
        }
        grava(std::snprintf(linha, sizeof linha, "|C190|%s|%s" VALOR VALOR VALOR VALOR VALOR VALOR VALOR VALOR "||\r\n", textos.cst.data(),
            textos.cfop.data(), CENTAVOS(2000), CENTAVOS(total), CENTAVOS(total), CENTAVOS(total / 5), ZERO, ZERO, ZERO, ZERO));
    }
    std::fclose(saida);
}

double segundosDeCpu(void (*escreve)(const QString&, int), const QString& arquivo) {
    return segundosDe([&] { escreve(arquivo, registros / registrosPorNota); });
}

double picoEmMegabytes() {
    rusage uso{};
    getrusage(RUSAGE_SELF, &uso);
    return double(uso.ru_maxrss) / 1024;
}

QByteArray conteudo(const QString& nome) {
    QFile arquivo(nome);
    return arquivo.open(QIODevice::ReadOnly) ? arquivo.readAll() : QByteArray();
}

}  // namespace

int main(int argc, char** argv) {
    const QCoreApplication programa(argc, argv);
    const QTemporaryDir pasta;
    const QString nosso = pasta.filePath("efd.txt"), simples = pasta.filePath("snprintf.txt");

    comOEscritor(nosso, registros / registrosPorNota / 10);
    const double comUmDecimo = picoEmMegabytes();
    double escritor = 1e9, laco = 1e9;
    for (int vez = 0; vez < 5; ++vez) {
        escritor = std::min(escritor, segundosDeCpu(comOEscritor, nosso));
        laco = std::min(laco, segundosDeCpu(comSnprintf, simples));
    }
    const double comTudo = picoEmMegabytes();

    const QByteArray linhas = conteudo(simples);
    const bool iguais = conteudo(nosso).contains(linhas);
    std::printf("%d records, %lld MB, %s\n", registros, qint64(linhas.size()) / 1'000'000, iguais ? "the same lines" : "THE LINES DIFFER");
    std::printf("time: writer %.2f s, snprintf %.2f s, ratio %.2f (limit %.2f)\n", escritor, laco, escritor / laco, limiteDeTempo);
    std::printf("peak memory: %.1f MB with a tenth of the records, %.1f MB with all (limit %.0f MB more)\n", comUmDecimo, comTudo,
        limiteDeMegabytes);
    return iguais && escritor / laco <= limiteDeTempo && comTudo - comUmDecimo <= limiteDeMegabytes ? 0 : 1;
}
