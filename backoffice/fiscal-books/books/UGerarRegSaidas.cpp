#include "core/forms/conferencias.h"
#include "core/forms/filtros.h"
#include "core/forms/telas.h"
#include "geracao_das_saidas.h"
#include "platform/base/tarefas.h"

namespace {

struct Geracao {
    QString titulo, confirma, fim;
    void (*gera)(Transacao&, int empresa, QDate inicio, QDate fim);
};

const Geracao daSerieD{"Gerar Reg.Saídas Mod.2 Série D", {}, "Processo Concluído", livros::geraSaidasDaSerieD};
const Geracao dosMapas{
    "Gerar Livro Saídas Mapa Resumo", "Confirma a geração do Livro de Saída?", "processo concluído", livros::geraSaidasDosMapas};

struct TFrmGerarSaidas : TForm {
    const Geracao& geracao;
    Janela janela{this, geracao.titulo, 4};
    TPeriodo Periodo{this, "Período", ""};
    TBotao BtnGerar{this, "&Gerar", "", [this] { gera(); }, {.principal = true}};
    TSair BtnSair{this};

    explicit TFrmGerarSaidas(const Geracao& qual) : geracao(qual) {}

    void gera() {
        confereCampos();
        const QDate inicio = Periodo.inicio.data(), fim = Periodo.fim.data();
        exigeDatasEmOrdem(inicio, fim, Periodo.inicio);
        if (!geracao.confirma.isEmpty() && !pergunta(geracao.confirma, "Atenção")) return;
        comErro("Erro ao gerar o lançamento", [&] {
            aguarda([&] {
                escreve([&](Transacao& t) {
                    // Two stations would each miss what the other is writing, and double the period.
                    t.valor("SELECT COD_EMP FROM EMPRESA WHERE COD_EMP = :E WITH LOCK", {{"E", sessao().iEmp}});
                    geracao.gera(t, sessao().iEmp, inicio, fim);
                });
            });
        });
        informa(geracao.fim);
    }
};

Tela telas[] = {{"TFrmGerarRegSaidas", [] { return new TFrmGerarSaidas(daSerieD); }},
    {"TFrmGerarRegSaidasMapaResumo", [] { return new TFrmGerarSaidas(dosMapas); }}};

}  // namespace
