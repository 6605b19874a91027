#include <QProgressBar>

#include "blocos_do_paf.h"
#include "platform/base/tarefas.h"
#include "pos/paf/printer/arquivo_fiscal.h"
#include "pos/paf/printer/janela_fiscal.h"

using namespace pos;

struct TFrmPafEcfTabelaProduto : TForm {
    const QString normal = pastaDoPAF + "TABELA_PRODUTOS_NORMAL.TXT", aPrazo = pastaDoPAF + "TABELA_PRODUTOS_PRAZO.TXT";

    Janela janela{this, "Tabela de Produtos", 6};
    TRotulo Caminhos{this, "Caminho do Arquivo:\n" + caminhoVisivel(normal) + '\n' + caminhoVisivel(aPrazo)};
    Controle<QProgressBar> Barra{this};
    TBotao BtnGerar{this, "&Gerar Arquivo", "", [this] { gera(); }, {.principal = true}};
    TSair BtnSair{this};

    void abre(const Linha&) override {
        Barra->setTextVisible(false);
        anuncia("ESC p/sair");
    }

    void gera() {
        comErro("Erro ao buscar o total dos produtos",
            [&] { Barra->setMaximum(std::max(1, leValor("SELECT COUNT(COD_PRO) FROM PRODUTO").inteiro())); });
        geraTabela(normal, PrecosDoPAF::AVista, "");
        geraTabela(aPrazo, PrecosDoPAF::APrazo, "Arquivo Gerado");
    }

    void geraTabela(const QString& arquivo, PrecosDoPAF precos, const QString& aviso) {
        Barra->setValue(0);
        const auto anda = [this](int lidos) { naTela(this, [&] { Barra->setValue(Barra->value() + lidos); }); };
        geraArquivoFiscal({arquivo, "Gerando Tabela de Produtos", aviso}, [&](const QString& provisorio, Espera&) {
            aguarda([&] {
                BlocosDoPAF blocos(provisorio, {.caixa = sessao().iCaixa});
                comErro("Erro ao buscar dados dos produtos", [&] {
                    blocos.cabecalho(paf::P1, blocos.Verifica_IncExc_P1());
                    blocos.rodape(paf::P9, blocos.MontaP2_Produtos(precos, anda));
                });
                blocos.fecha();
            });
        });
    }
};

static Tela tela = telaFiscal<TFrmPafEcfTabelaProduto>();
