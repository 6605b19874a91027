#include "core/forms/telas.h"

struct TfrmMensagens : TForm {
    Janela janela{this, "Cadastro Mensagens Caixa"};
    TEdit Edit1{this, "Mensagen :", "", {.tamanho = 255, .letras = Op::ComoDigitado, .colunas = 5}};
    TBotao BtnIncluir{this, "&Incluir", "", [this] { inclui(); }, {.principal = true, .naFolha = true}};
    TDBGrid DBGrid{this, {{"Código", "COD"}, {"Mensagen", "MENSAGEN"}}, {.chave = {"COD"}}};
    TBotao BtnExcluir{this, "&Excluir", "", [this] { exclui(); }};
    TSair BtnSair{this};

    void abre(const Linha&) override {
        exigeDireito("C1023", 'I');
        lista();
    }
    void acerta() override { BtnExcluir.libera(DBGrid.indice() >= 0); }

    void lista() { DBGrid.carrega(leTabela("SELECT COD, MENSAGEN FROM MENSAGENS WHERE COD_EMP = :CODEMP ORDER BY COD")); }

    void inclui() {
        exige(!Edit1.vazio(), "", Edit1);
        Linha nova;
        escreve([&](Transacao& t) { nova = t.insere("MENSAGENS", {{"COD_EMP", sessao().iEmp}, {"MENSAGEN", Edit1}}); });
        Edit1.limpa();
        Edit1.focaliza();
        lista();
        DBGrid.posiciona(nova);
    }

    void exclui() {
        exigeDireito("C1023", 'E');
        escreve([&](Transacao& t) { t.exclui("MENSAGENS", {{"COD", DBGrid.atual()["COD"]}}); });
        lista();
    }
};

static Tela tela = Tela::de<TfrmMensagens>();
