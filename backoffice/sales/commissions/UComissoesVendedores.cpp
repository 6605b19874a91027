#include "comissoes.h"
#include "core/forms/conferencias.h"
#include "core/forms/filtros.h"
#include "core/forms/telas.h"
#include "platform/base/diario.h"
#include "platform/base/tarefas.h"

struct TfrmComissoesVendedores : TForm {
    Janela janela{this, "Gera Comissões de Vendedores"};
    TPeriodo Periodo{this, "Data Inicial :", "", {.grupo = "Periodo e Tipo de geração"}};
    TRadioGroup rgTipo{this, "Tipo Geração", "", {{"Todos"}, {"Selecionar"}}, {.colunas = 4}};
    TCodigo edtVendedor{this, "Selecione o Vendedor", "", "TFrmConsVend", {.livre = true, .colunas = 6}};
    TBotao BtnGerar{this, "&Gerar as Comissões", "", [this] { gera(); }, {.principal = true, .naFolha = true, .novoGrupo = true}};
    TDBGrid Log{this, {{"Log da geração :", "TEXTO"}}, {.linhas = 10}};
    TSair BtnSair{this};

    TfrmComissoesVendedores() {
        Periodo.fim.rotula("Data Final :");
        edtVendedor.aoSair([this] { exigeCodigoAchado(edtVendedor, "Vendedor não encontrato"); });
    }

    bool selecionado() const { return rgTipo.indice() == 1; }
    void acerta() override { edtVendedor.mostra(selecionado()); }

    void gera() {
        QStringList semCondicao;
        Linha dias;
        Periodo.restringe(semCondicao, dias);
        Log.esvazia();
        if (selecionado() && edtVendedor.linha().vazia()) return registra({"Selecione um vendedor"});
        const int vendedor = selecionado() ? edtVendedor.codigo() : 0;
        anuncia("Gerando Aguarde...");
        try {
            const bool terminado = dias["DATAFIN"].data() < QDate::currentDate();
            QStringList log = aguarda([&] { return vendas::geraComissoes(vendedor, dias["DATAINI"].data(), dias["DATAFIN"].data()); });
            const QString aviso = "O período vai até %1. Gere-o novamente depois desse dia, para as vendas que ainda vierem.";
            if (!terminado) log << aviso.arg(dias["DATAFIN"].texto());
            registra(log);
            if (!terminado) Log.vaiPara(int(log.size()) - 1);  // with three sellers it would be out of sight
        } catch (const Erro& erro) {
            const QString falha = "Erro ao gerar comissões : " + erro.texto().simplified() + " ( ABORTADO )";
            anota(falha);
            registra({falha});
        }
        anuncia({});
        Log.focaliza();  // a second Enter on the button would replace this log with that of an empty run
    }

    void registra(const QStringList& textos) {
        Tabela linhas;
        for (const QString& texto : textos) linhas.acrescenta({{"TEXTO", texto}});
        Log.carrega(linhas);
    }
};

static Tela tela = Tela::de<TfrmComissoesVendedores>();
