#include "blocos_do_paf.h"
#include "platform/base/tarefas.h"
#include "pos/paf/printer/arquivo_fiscal.h"
#include "pos/paf/printer/janela_fiscal.h"
#include "relatorios_fiscais.h"

using namespace pos;

struct TFrmDavEmitidos : TForm {
    Janela janela{this, "DAV Emitidos", 4};
    PeriodoFiscal Periodo{this, "Data Incial"};
    TRadioGroup Destino{this, "Destino", "", {{"Relatório Gerencial"}, {"Arquivo TXT"}}, {.colunas = 4}};
    TBotao BtnOk{this, "&OK", "", [this] { gera(); }, {.principal = true}};
    TSair BtnSair{this};

    void abre(const Linha&) override { anuncia("ESC p/Sair"); }

    void gera() {
        Periodo.confere();
        if (Destino.indice() == 1) return gravaArquivo();
        if (temImpressoraFiscal()) ImprimeDAVEmitidos(Periodo.inicio.data(), Periodo.fim.data());
    }

    void gravaArquivo() {
        geraArquivoFiscal({pastaDoPAF + "DAV_EMITIDOS.TXT", "Gerando DAV Emitidos"}, [this](const QString& provisorio, Espera&) {
            const MovimentoDoPAF movimento{.caixa = sessao().iCaixa, .inicio = Periodo.inicio.data(), .fim = Periodo.fim.data()};
            aguarda([&] {
                BlocosDoPAF blocos(provisorio, movimento);
                blocos.cabecalho(paf::D1, blocos.VerificaIncExc_D1());
                blocos.rodape(paf::D9, blocos.MontaRegistrosD(false));
                blocos.fecha();
            });
        });
    }
};

static Tela tela = telaFiscal<TFrmDavEmitidos>();
