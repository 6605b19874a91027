/*
 * Asks for a range, by dates or by a printer counter, and turns it into a LeituraDaMemoria to be
 * printed or saved. TFrmSelecaoDaMemoria holds the choice between both ranges; the two forms
 * derived from it supply the texts and set tipo in abre(), before leitura() uses it, while two
 * smaller forms offer a single kind of range. Validation sits in leitura() and leituraDo(), so the
 * printing and saving calls get a range that has passed it.
 */
#include "arquivo_fiscal.h"
#include "janela_fiscal.h"
#include "pos/counter/sale/manutencao_ecf.h"

using namespace pos;

namespace {

struct Intervalo {
    Intervalo(Lugar* lugar, const QString& primeiro, const QString& ultimo)
        : inicio(lugar, primeiro, "", {.tamanho = 6, .novaLinha = true}), fim(lugar, ultimo, "", {.tamanho = 6}) {}

    LeituraDaMemoria leitura(LeituraDaMemoria::Tipo tipo, const QString& incompleto, const QString& invertido) {
        inicio.janela().assenta();
        // Emptiness is checked first, so a blank field gets the incomplete message rather than the
        // one about order.
        exige(!inicio.vazio() && !fim.vazio(), incompleto, inicio);
        // Equal ends are accepted: 5 to 5 passes and reads a single number, while 8 to 5 stops
        // with the inverted message.
        exige(inicio.codigo() <= fim.codigo(), invertido, inicio);
        return {.tipo = tipo, .numeroInicial = inicio.codigo(), .numeroFinal = fim.codigo()};
    }

    TAlignEdit inicio, fim;
};

LeituraDaMemoria leituraDo(PeriodoFiscal& periodo, LeituraDaMemoria::Tipo tipo) {
    // The check comes before the dates are read, so no reading is built from an unchecked period.
    periodo.confere();
    return {tipo, periodo.inicio.data(), periodo.fim.data()};
}

struct TextosDaSelecao {
    QString contador, opcao, titulo, incompleto, invertido;
};

// By dates, or by a range of one of the printer's counters.
struct TFrmSelecaoDaMemoria : TForm {
    explicit TFrmSelecaoDaMemoria(const TextosDaSelecao& textos) : textos(textos) {
        // Changing the option starts both ranges afresh, with today in the dates and nothing in
        // the numbers, so no value lingers in the range being hidden. Visibility is settled before
        // the focus moves, so that it lands on a field in view.
        Opcao.aoMudar([this] {
            Periodo.inicio = QDate::currentDate();
            Periodo.fim = QDate::currentDate();
            Numeros.inicio.limpa();
            Numeros.fim.limpa();
            acertaTudo();
            porNumeros() ? Numeros.inicio.focaliza() : Periodo.inicio.focaliza();
        });
    }

    // Must stay above Opcao and Numeros: members are initialised in declaration order, and both
    // read these texts.
    const TextosDaSelecao textos;
    Janela janela{this, "", 4};
    TRadioGroup Opcao{this, "", "", {{"&Período de data"}, {textos.opcao}}, {.colunas = 4}};
    TRotulo Titulo{this};
    PeriodoFiscal Periodo{this};
    Intervalo Numeros{this, textos.contador + " Inicial", textos.contador + " Final"};
    TSair BtnSair{this};
    LeituraDaMemoria::Tipo tipo = {};

    bool porNumeros() const { return Opcao.indice() == 1; }

    void acerta() override {
        Titulo.escreve(porNumeros() ? textos.titulo : "Período de Data");
        Periodo.inicio.mostra(!porNumeros());
        Periodo.fim.mostra(!porNumeros());
        Numeros.inicio.mostra(porNumeros());
        Numeros.fim.mostra(porNumeros());
    }

    LeituraDaMemoria leitura() {
        return porNumeros() ? Numeros.leitura(tipo, textos.incompleto, textos.invertido) : leituraDo(Periodo, tipo);
    }
};

}  // namespace

// MODO 0 is the complete reading, 1 the simplified one.
struct TFrmLMF : TFrmSelecaoDaMemoria {
    TFrmLMF()
        : TFrmSelecaoDaMemoria({"CRZ", "Intervalo CR&Z", "Intervalo de CRZ", "Verifique as Reduções digitadas",
              "A Redução Final esta menor que Redução Inicial"}) {}

    TBotao BtnImprimir{this, "&Imprimir", "", [this] { imprime(); }, {.principal = true}};
    TBotao BtnGravarEspelho{this, "&Gravar Arquivo", "", [this] { grava(); }};

    void abre(const Linha& valores) override {
        const bool simplificada = valores.ou("MODO").sim();
        tipo = simplificada ? LeituraDaMemoria::FiscalSimplificada : LeituraDaMemoria::FiscalCompleta;
        setWindowTitle(simplificada ? "Leitura de Memória Fiscal Simplificaca (LMFS)" : "Leitura de Memória Fiscal Completa (LMFC)");
        // Leaves neither option chosen; porNumeros() is then false, so the form counts as reading
        // by dates until the operator picks.
        Opcao.escolhe(-1);
        anuncia("ESC p/sair");
    }

    void imprime() {
        // The range is validated only when the printer check passes, so without a printer the
        // operator is not asked to correct it.
        if (temImpressoraFiscal()) ImprimeLMF(leitura());
    }

    void grava() {
        if (temImpressoraFiscal()) GravaEspelho(leitura());
    }
};

// MODO 0 is the mirror, 1 the MFD file.
struct TFrmEspelhoMFD : TFrmSelecaoDaMemoria {
    TFrmEspelhoMFD()
        : TFrmSelecaoDaMemoria(
              {"COO", "Intervalo COO", "Intervalo COO", "Digite o COO Inicial e o Final", "O COO final não pode ser menor que o inicial"}) {
    }

    TBotao BtnGravarEspelho{this, "&Gravar Arquivo", "", [this] { grava(); }, {.principal = true}};

    void abre(const Linha& valores) override {
        const bool arquivo = valores.ou("MODO").sim();
        tipo = arquivo ? LeituraDaMemoria::ArquivoMFD : LeituraDaMemoria::Detalhe;
        setWindowTitle(arquivo ? "Arquivo MFD" : "Espelho MFD");
        anuncia("ESC p/sair");
        Periodo.inicio.focaliza();
    }

    void grava() {
        if (!temImpressoraFiscal()) return;
        // The mirror needs nothing more, but the MFD file requires ECF_MFD on the terminal; this
        // is settled before the range is validated.
        exige(tipo == LeituraDaMemoria::Detalhe || DM.terminal.ECF_MFD, "Função não Suportada pelo Modelo de ECF utilizado");
        GravaEspelho(leitura());
        informa("Processo Concluído");
    }
};

struct TFrmLMFRed : TForm {
    Janela janela{this, "Leitura de MF por Redução", 4};
    Intervalo Reducoes{this, "Red.Inicial", "Red.Final"};
    TBotao BtnOk{this, "&OK", "", [this] { imprime(); }, {.principal = true}};
    TBotao BtnMenuFiscal{this, "&Menu Fiscal", "", "TFrmMenuFiscal"};
    TSair BtnSair{this};

    void abre(const Linha&) override { anuncia("ESC p/sair"); }

    void imprime() {
        // The type is fixed to the complete reading, as this form takes no MODO on opening.
        ImprimeLMF(Reducoes.leitura(
            LeituraDaMemoria::FiscalCompleta, "Digite a Redução Inicial e a Final", "A redução final não pode ser menor que a inicial"));
    }
};

struct TFrmLMFData : TForm {
    Janela janela{this, "Leitura MF por Data", 4};
    PeriodoFiscal Periodo{this};
    TBotao BtnOk{this, "&OK", "", [this] { ImprimeLMF(leituraDo(Periodo, LeituraDaMemoria::FiscalCompleta)); }, {.principal = true}};
    TBotao BtnMenuFiscal{this, "&Menu Fiscal", "", "TFrmMenuFiscal"};
    TSair BtnSair{this};

    void abre(const Linha&) override { anuncia("ESC p/sair"); }
};

// TFrmSelecaoDaMemoria is not registered: it has no print or save button of its own and cannot be
// built without its texts.
static Tela telas[] = {telaFiscal<TFrmLMF>(), telaFiscal<TFrmEspelhoMFD>(), telaFiscal<TFrmLMFRed>(), telaFiscal<TFrmLMFData>()};
