#include <QMenu>

#include "core/common/lookups/centro_de_custo.h"
#include "core/session/direitos.h"
#include "fluxo.h"

static const char aviso[] = "Zelquor - Aviso";

struct TFrm_LancaFluxo : TForm {
    Janela janela{this, "Lançamento Fluxo de Caixa", 10};
    TDateEdit dia{
        this, "Data", "", {.inicial = QDate::currentDate(), .dica = "O dia listado. Um movimento novo leva sempre a data de hoje"}};
    TCentroDeCusto EdtCentroCusto{this, "Centro de Custo", "", TCentroDeCusto::TerceiroNivel, {.colunas = 4}};
    TEdit motivo{this, "Motivo do movimento :", "", {.tamanho = 250, .colunas = 5}};
    TRadioGroup tipo_movimento{this, "Tipo de Movimento", "", {{"Débito", "D"}, {"Crédito", "C"}}, {.colunas = 2}};
    TCurrencyEdit valor{this, "Valor do Movimento :", "", {.colunas = 2}};
    TEdit especie{this, "Espécie :", "", {.tamanho = 20, .colunas = 4}};
    TBotao BtnInserir{this, "&Inserir movimento", "", [this] { insere(); }, {.principal = true, .naFolha = true, .colunas = 2}};
    TDBGrid DBGrid{this,
        {{"Motivo do Movimento", "MOTIVO"}, {"Hora do Movimento", "HORA_MOVIMENTO"}, {"DC", "DC"}, {"Espécie", "ESPECIE"},
            {"Valor do Movimento", "VALOR_MOVIMENTO", 0, emReais}, {"Centro de Custo", "DESCRICAO"}},
        {.linhas = 10}};
    pagar::TotaisDoDia totais{this};
    pagar::CoresDoFluxo cores{DBGrid};
    TBotao BtnDeletar{this, "&Deletar movimento", "", [this] { exclui(); }, {.desiste = true}};
    TBotao BtnForma{this, "&Adicionar forma de pagamento", "", "TFrmCadFormaPagamento"};
    TSair BtnSair{this};

    TFrm_LancaFluxo() {
        dia.aoSair([this] { lista(); });
        especie.edicao().ehCodigo = true;  // it stays for the next entry, where typing replaces it
        especie.procuraCom("Formas de pagamento", [this] { ofereceEspecies(); });
        especie.tecla("Down", "", [this] { ofereceEspecies(); });
        DBGrid.aoExcluir = [this] { BtnDeletar.clica(); };
    }

    void abre(const Linha&) override {
        lista();
        EdtCentroCusto.focaliza();
    }
    void acerta() override { BtnDeletar.libera(DBGrid.indice() >= 0); }

    void ofereceEspecies() {
        auto* formas = new QMenu(this);
        formas->setAttribute(Qt::WA_DeleteOnClose);
        for (const Linha& forma : leTabela("SELECT UPPER(LEFT(DESCRICAO, 20)) NOME FROM FORMAS_PAGAMENTO ORDER BY CODIGO"))
            formas->addAction(forma["NOME"].texto(), this, [this, forma] {
                acao([&] {
                    especie = forma["NOME"];
                    BtnInserir.focaliza();
                });
            });
        formas->setActiveAction(formas->actions().value(0));
        formas->popup(especie.quadro()->mapToGlobal(especie.quadro()->rect().bottomLeft()));
    }

    void lista() {
        DBGrid.carrega(leTabela(QString(pagar::sqlDoFluxo) +
                                    " WHERE F.COD_EMP = :CODEMP AND F.DATA_MOVIMENTO = :DIA ORDER BY F.HORA_MOVIMENTO DESC, F.COD DESC",
            {{"DIA", dia}}));
        totais.le(dia.data());
    }

    void recomeca() {
        motivo.limpa();
        tipo_movimento.limpa();
        valor.limpa();
        EdtCentroCusto.focaliza();
        lista();
    }

    void insere() {
        for (Campo* campo : std::initializer_list<Campo*>{&EdtCentroCusto, &motivo, &valor, &especie})
            if (campo->vazio()) throw Recusa("Preencha todos os campos!", campo, aviso);
        QDate gravado;
        comErro("Erro ao inserir movimento!", [&] {
            escreve([&](Transacao& t) {
                const QDateTime agora = t.agora();
                t.insere("FLUXO_CAIXA", {{"COD_EMP", sessao().iEmp}, {"DATA_MOVIMENTO", agora.date()}, {"HORA_MOVIMENTO", agora.time()},
                                            {"MOTIVO", motivo}, {"DC", tipo_movimento}, {"ESPECIE", especie},
                                            {"VALOR_MOVIMENTO", valor.valor()}, {"COD_CENTROCUSTO", EdtCentroCusto}});
                gravado = agora.date();
            });
        });
        dia = gravado;  // an entry that is not seen in the list is typed again
        recomeca();
    }

    void exclui() {
        if (!Acesso("M015", 'E')) throw Recusa("Você não tem permisão para está operação", nullptr, aviso);
        const Valor codigo = DBGrid.atual()["COD"];
        if (Tela::executa("TfrmDeletaOS", {{"TITULO", "Excluir movimento " + codigo.texto()}}).vazia()) return;
        int excluidos = 0;
        escreve([&](Transacao& t) { excluidos = t.exclui("FLUXO_CAIXA", {{"COD", codigo}}); });
        recomeca();
        informa(excluidos ? "Movimento excluído com sucesso!" : "O registro foi excluído por outra estação.");
    }

    void demonstra() override {
        acao([this] {
            dia = QDate::currentDate().addDays(-1);
            lista();
        });
    }
};

static Tela tela = Tela::de<TFrm_LancaFluxo>();
