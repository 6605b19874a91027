#include "core/forms/telas.h"
#include "nfe-issuer/sending/notas_sem_resposta.h"

namespace {

// The issuer's main window. What it opens is modal: the company must not change under an open note.
struct TfrmNovoMenu : TForm {
    Janela janela{this, "Menu BVNFe - Gerenciamento de NF-e", 3};
    TBotao BtnEmissao{this, "&Emissão de Nota Fiscal", "", "TFrmNotaFiscal", {}, {.naFolha = true, .colunas = 3}};
    TBotao BtnGerenciamento{this, "&Gerenciamento de NF-e", "", [this] { gerencia(); }, {.principal = true, .naFolha = true, .colunas = 3}};
    TBotao BtnEmpresa{this, "&Trocar de Empresa", "", "TFrmSelEmp", {}, {.naFolha = true, .colunas = 3}};
    TSair BtnSair{this};

    void abre(const Linha& valores) override {
        if (valores.ou("GERENCIAR").sim()) QTimer::singleShot(0, this, [this] { BtnGerenciamento.clica(); });
    }
    void acerta() override { anuncia(sessao().sRazaoEmpresa); }
    void gerencia() {
        ApuraNotasSemResposta();
        if (Tela::executa("TFrmGerenciamentoNFe").tem("SAIR")) conclui();
    }
};

Tela tela = Tela::de<TfrmNovoMenu>();

}  // namespace
