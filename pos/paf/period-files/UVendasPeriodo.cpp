/*
 * Turns the sales of a chosen period into a signed Sintegra or EFD text file. gera() checks the
 * dates, takes a free file name and runs the matching generator inside geraArquivoFiscal(), so the
 * generator writes to a provisional path while the wrapper holds the final name. The generator's
 * remarks come back as a list, and the closing message gives the path followed by as many of them
 * as fit.
 */
#include "core/forms/conferencias.h"
#include "core/forms/filtros.h"
#include "core/forms/telas.h"
#include "core/tax/tax-movement/geracao_do_sintegra.h"
#include "core/tax/tax-movement/geracao_do_sped.h"
#include "platform/base/caminhos.h"
#include "platform/base/diario.h"
#include "platform/base/ini.h"
#include "platform/base/tarefas.h"
#include "pos/core/terminal.h"
#include "pos/paf/printer/arquivo_fiscal.h"

namespace {

// Named after the certification report and the moment; a second file within one second takes the next.
QString nomeDoArquivo() {
    const QString laudo = LeIni(pos::iniDoTerminal, "IDENTIFICACAO_PAF", "NUMERO_LAUDO").trimmed();
    for (QDateTime momento = QDateTime::currentDateTime();; momento = momento.addSecs(1)) {
        const QString arquivo = caminhoDentroDe(pastaDoPrograma(), laudo + momento.toString("ddMMyyyyhhmmss") + ".txt");
        if (!existeArquivo(arquivo)) return arquivo;
    }
}

// A stock with hundreds of negative items must not push the button off the screen.
QStringList primeiras(const QStringList& observacoes) {
    constexpr int cabem = 15;
    if (observacoes.size() <= cabem) return observacoes;
    for (const QString& observacao : observacoes) anota(observacao);
    // With 18 remarks the message shows 15 and then "e mais 3"; the log already holds all 18, the
    // first 15 included.
    return observacoes.first(cabem) << QString("... e mais %1, em %2").arg(observacoes.size() - cabem).arg(diarioDeErros);
}

struct TFrmVendasPeriodo : TForm {
    Janela janela{this, "Vendas por Período", 4};
    TPeriodo Periodo{this, "Período", ""};
    TRadioGroup RadioGroup1{this, "Arquivo", "", {{"Sintegra"}, {"EFD"}}, {.novaLinha = true}};
    TBotao BtnOK{this, "&OK", "", [this] { gera(); }, {.principal = true}};
    TSair BtnSair{this};

    void gera() {
        confereCampos();
        const QDate inicio = Periodo.inicio.data(), fim = Periodo.fim.data();
        exigeDatasEmOrdem(inicio, fim, Periodo.fim);
        // Index 1 is EFD; any other index falls to Sintegra.
        const bool efd = RadioGroup1.indice() == 1;
        const QString arquivo = nomeDoArquivo();
        const auto gerador = efd ? livros::geraEFDDoPdv : livros::geraSintegraDoPdv;
        QStringList observacoes;
        // observacoes is declared outside because the remarks must outlive the callback to reach
        // the message below.
        pos::geraArquivoFiscal({arquivo, "Aguarde...", ""}, [&](const QString& provisorio, pos::Espera&) {
            observacoes = aguarda([&] { return gerador(*sessao().banco, sessao().iEmp, inicio, fim, provisorio); });
        });
        const QStringList linhas = QStringList{"Arquivo gerado com sucesso!", arquivo} + primeiras(observacoes);
        informa(linhas.join('\n'), efd ? "BVPDV - EFD" : "BVPDV - Vendas do Período");
    }
};

Tela telas[] = {Tela::de<TFrmVendasPeriodo>()};

}  // namespace
