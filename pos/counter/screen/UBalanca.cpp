#include "core/forms/telas.h"
#include "platform/base/tarefas.h"
#include "platform/controls/figura.h"
#include "platform/devices/balanca.h"
#include "pos/core/dm_pdv.h"
#include "pos/core/menu_fiscal.h"

// Asks the scale until it gives a weight or the cashier gives up. With a weight it gives back QUANT, and in LIDO a code that was
// scanned while the weight still stood on the screen.
struct TfrmBalanca : TForm {
    Janela janela{this, "Balança"};
    PecaLivre Visor{this, new Figura("Peso", true), {.colunas = 0}};
    Figura* Kilos = static_cast<Figura*>(Visor.controle());
    TRotulo Stat{this, "\n"};
    QTimer leitura{this}, fechamento{this};
    Currency Quant;
    QString lido;
    int contagem = 3;

    void abre(const Linha& valores) override {
        Kilos->rotula(valores.ou("PRODUTO", "Peso").texto());
        Kilos->escreve("LENDO PESO...");
        anuncia("tecle esc para sair         ( ALT + M ) Menu Fiscal");
        fechamento.callOnTimeout([this] { conta(); });
        leitura.callOnTimeout([this] { pesa(); });
        leitura.setSingleShot(true);
        leitura.start(200);
    }

    void pesa() {
        const pos::Terminal& terminal = pos::DM.terminal;
        const Balanca balanca{terminal.iModeloBalanca, "COM" + QString::number(terminal.iPortaBalanca), terminal.iBaudBalanca};
        try {
            mostra(aguarda([&] { return balanca.le(); }));
        } catch (const Erro& erro) {
            Kilos->escreve("ERRO BALANCA");
            Stat.escreve(erro.texto() + "\nTecle Esc e digite o peso com F6.", vermelho);
        }
    }

    void mostra(const Pesagem& pesagem) {
        static const std::map<Pesagem::Codigo, const char*> problemas{{Pesagem::NadaLido, "LENDO PESO..."},
            {Pesagem::Instavel, "Peso Instavel"}, {Pesagem::Negativo, "Peso Negativo"}, {Pesagem::Sobrepeso, "Sobrepeso"}};
        Quant = pesagem.peso;
        Kilos->escreve(Quant > 0 ? Quant.formata(u"##0.000") + "  KG" : problemas.at(pesagem.codigo));
        const bool calada = pesagem.codigo == Pesagem::NadaLido;
        Stat.escreve(calada ? "A balança não informa o peso: ponha o produto e confira o cabo, ou tecle Esc e digite o peso com F6." : "");
        if (Quant <= 0) return leitura.start();
        responde({{"QUANT", Quant}, {"LIDO", ""}});
        fechamento.start(1000);
    }

    void conta() { --contagem > 0 ? Stat.escreve("Tecle esc para sair + " + QString::number(contagem)) : reject(); }

    bool tecla(QKeyEvent& evento) override {
        if (pos::teclaDoMenuFiscal(evento)) return true;
        if (Quant <= 0) return false;
        if (evento.key() == Qt::Key_Return || evento.key() == Qt::Key_Enter) return devolve({{"QUANT", Quant}, {"LIDO", lido}}), true;
        if (evento.text().size() != 1 || !evento.text().at(0).isLetterOrNumber()) return false;
        fechamento.stop();
        Stat.escreve("Próximo código: " + (lido += evento.text().toUpper()));
        return true;
    }

    void demonstra() override { leitura.stop(), mostra({1.235_c, Pesagem::Pesou}); }
};

static Tela tela = Tela::de<TfrmBalanca>().exemplo([] { return Linha{{"PRODUTO", "TOMATE KG"}}; });
