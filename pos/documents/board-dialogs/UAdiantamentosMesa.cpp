#include "lista_de_itens.h"
#include "pos/core/dinheiro_digitado.h"
#include "pos/counter/payment/moedas.h"
#include "pos/documents/accounts/contas.h"

using namespace pos;

// What was paid ahead on the account CODIGO. Each advance is stored, in reais, as it is added.
struct TfrmAdiantamentosMesa : TForm {
    Janela janela{this, "Adiantamento Mesa", 9};
    TComboBox ComboMoeda{this, "Moeda", "", {}, {.colunas = 2}};
    TCurrencyEdit EdtValor{this, "Valor (R$)", "", {.colunas = 2, .semNegativo = true}};
    TComboBox ComboForma{this, "Forma de Pagamento", "",
        {{"DINHEIRO"}, {"CARTAO DE CREDITO"}, {"CARTAO DE DEBITO"}, {"CHEQUE"}, {"DEPOSITO"}, {"PIX"}}, {.colunas = 2}};
    TEdit EdtDescricao{this, "Descrição", "", {.tamanho = 50, .colunas = 3}};
    TDBGrid DBGrid{
        this, {{" Descrição ", "DESCRICAO", 50}, {" Valor ", "VALOR", 14, mascaraDeDinheiro}, {"Forma de Pagamento", "FORMASPAGTO"}}};
    TBotao BtnAdiciona{this, "Adiciona", "F3", [this] { adiciona(); }, {.principal = true}};
    TBotao BtnNovo{this, "Novo", "F2", [this] { limpaCampos(); }, {.desiste = true}};
    TBotao BtnNavega{this, "Navega", "F4", [this] { DBGrid.focaliza(); }};
    TSair BtnSair{this};
    int CodigoDaMesa = 0;
    std::vector<Moeda> moedas;

    TfrmAdiantamentosMesa() {
        EdtValor.confere([this] { return recusaDoDinheiro(emReais()); });
        EdtDescricao.tecla("Return", "Adiciona", [this] { BtnAdiciona.clica(); });
        DBGrid.tecla("Del", "Apaga", [this] { apaga(); });
    }

    void abre(const Linha& valores) override {
        CodigoDaMesa = valores.ou("CODIGO").inteiro();
        recomeca();
    }

    void acerta() override { EdtValor.rotula("Valor (" + (ComboMoeda.indice() > 0 ? ComboMoeda.currentText().left(3) : "R$") + ')'); }

    void recomeca() {
        limpaCampos();
        moedas = moedasCotadas();
        moedas.insert(moedas.begin(), {"PADRAO", 1, true});
        TComboBox::Itens nomes;
        for (const Moeda& moeda : moedas) nomes.push_back({moeda.descricao});
        ComboMoeda.itens(nomes);
        ComboMoeda.escolhe(0);
        lista();
    }

    void limpaCampos() {
        ComboMoeda = "PADRAO";
        ComboForma = "DINHEIRO";
        EdtValor = 0;
        EdtDescricao = "";
        ComboMoeda.focaliza();
    }

    Currency emReais() const { return moedas.at(ComboMoeda.indice()).emReais(EdtValor); }

    void lista() { DBGrid.carrega(leConta(CodigoDaMesa).adiantamentos); }

    void adiciona() {
        if (EdtDescricao.vazio()) throw Recusa("Digite a descrição!", &EdtDescricao, "Adiantamentos");
        if (emReais() <= 0) throw Recusa("Digite o valor!", &EdtValor, "Adiantamentos");
        // The fields are emptied after a failure too: it may have been stored, and only the answer lost.
        acao([this] { lancaAdiantamento(CodigoDaMesa, emReais(), EdtDescricao.texto().trimmed(), ComboForma.texto()); });
        comErro("O adiantamento pode ter sido gravado. Antes de digitá-lo outra vez, abra de novo esta janela e confira.",
            [this] { recomeca(); });
    }

    // Not `exigeDesistencia`, which keeps silent at the counter: his money is in the drawer.
    void fecha() override {
        const bool digitado = !EdtValor.vazio() || !EdtDescricao.vazio();
        exige(!digitado || pergunta("O adiantamento digitado não foi gravado. Deseja continuar sem ele?", "Atenção", Resposta::Nao));
    }

    void apaga() {
        if (DBGrid.indice() < 0) return;
        acao([this] { excluiAdiantamento(CodigoDaMesa, DBGrid.atual()); });
        lista();
    }

    bool tecla(QKeyEvent& evento) override {
        // Nothing is asked before a deletion, so a held key must not take the next advances too.
        if (evento.key() == Qt::Key_Delete && evento.isAutoRepeat() && DBGrid.temFoco()) return true;
        return comecaOValor(evento, moedas, ComboMoeda, EdtValor);
    }
};

static Tela tela = Tela::de<TfrmAdiantamentosMesa>().exemplo([] { return leLinha("SELECT CODIGO FROM ADIANTAMENTO_CONTA_CLIENTE"); });
