#include "core/forms/ficha.h"

// A card client's menu: TITULO, OPCOES (one a line) and MEMO. It gives ITEM, counted from 0.
struct TFrmMenuTEF : TFrmDialogo {
    Janela janela{this, "Menu Administrativo"};
    TRotulo Titulo{this};
    TDBGrid ListBox1{this, {{"Opção", "OPCAO"}}};
    TRotulo Memo1{this};

    TFrmMenuTEF() {
        ListBox1.aoEscolher = [this] { BtnOK.clica(); };
    }
    void abre(const Linha& valores) override {
        TFrmDialogo::abre({});
        const QString titulo = valores.ou("TITULO").texto().trimmed();
        Titulo.escreve(titulo.isEmpty() ? "Escolha uma opção" : titulo, tinta);
        Tabela opcoes;
        for (const QString& opcao : valores.ou("OPCOES").texto().split(u'\n', Qt::SkipEmptyParts)) opcoes.acrescenta({{"OPCAO", opcao}});
        ListBox1.carrega(opcoes);
        ListBox1.focaliza();
        Memo1.escreve(valores.ou("MEMO").texto());
        Memo1.mostra(!Memo1.texto().isEmpty());
    }
    void confere() override { exige(ListBox1.indice() >= 0); }
    Linha confirma() override { return {{"ITEM", ListBox1.indice()}}; }
};

static Tela tela = Tela::de<TFrmMenuTEF>().exemplo([] { return Linha{{"OPCOES", "Cancelamento\nReimpressão\nPendências"}}; });
