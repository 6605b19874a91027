#include "UGalvorim.h"

#include <QBoxLayout>
#include <QCloseEvent>
#include <QPointer>
#include <QScopedValueRollback>

#include "barra_de_atalhos.h"
#include "barra_de_estado.h"
#include "barra_de_menus.h"
#include "core/forms/telas.h"
#include "core/forms/vira_pagina.h"
#include "core/routines/opcoes_da_estacao.h"
#include "core/routines/rotinas_de_busca.h"
#include "core/shell/login/painel_da_marca.h"
#include "core/shell/login/partida.h"
#include "lembrete_financeiro.h"
#include "platform/base/caminhos.h"
#include "platform/files/programas.h"

namespace {
constexpr char atualizador[] = "Ravazivadiv_Evuzurer.exe";
constexpr char telaDeBackup[] = "TfrmPXO_Backup";
}  // namespace

TFrmMenu::TFrmMenu() {
    setWindowTitle("Bravimar 7.10  ->  Sistemas de Automação Comercial Inteligente, ");
    const DireitosDoMenu direitos;
    auto* menus = new BarraDeMenus([this] { sai(SemBackup); });
    setMenuBar(menus);
    menus->HabilitaMenu(direitos);
    menus->acompanhaEmpresa();

    auto* fundo = new PainelDaMarca;
    fundo->escuro = false;
    fundo->setFocusPolicy(Qt::StrongFocus);  // the keyboard rests here, on no button
    auto* estado = new BarraDeEstado([this] { pedeAtualizacao(); });
    setCentralWidget(new QWidget);
    auto* pilha = new QVBoxLayout(centralWidget());
    pilha->setContentsMargins({});
    pilha->setSpacing(0);
    pilha->addWidget(atalhos_ = new BarraDeAtalhos(direitos, [this] { sai(Comum); }));
    pilha->addWidget(fundo, 1);
    pilha->addWidget(estado);
    fundo->setFocus();

    aoMudarEmpresa(this, [=] {
        estado->mostraSessao();
        menus->acompanhaEmpresa();
    });
    ocupaATela(this);
}

void TFrmMenu::keyPressEvent(QKeyEvent* evento) {
    if (evento->key() == Qt::Key_Return || evento->key() == Qt::Key_Enter)
        focusNextChild();
    else if (const int passo = passoDasPaginas(*evento))
        atalhos_->viraPagina(passo);
    else
        QMainWindow::keyPressEvent(evento);
}

void TFrmMenu::sai(Saida saida) {
    const QScopedValueRollback desta(saida_, saida);
    close();
}

void TFrmMenu::pedeAtualizacao() {
    if (!existeArquivo(atualizador)) return informa("Ravazivadiv_Evuzurer não encontrado em " + pastaDoPrograma());
    sai(ParaAtualizar);
}

// A screen that refuses to close keeps the program open.
bool TFrmMenu::fechaTelas() {
    QList<QPointer<QDialog>> telas;
    for (QDialog* tela : findChildren<QDialog*>(Qt::FindDirectChildrenOnly)) telas.prepend(tela);
    return std::ranges::all_of(telas, [](const auto& tela) { return !tela || !tela->isVisible() || tela->close(); });
}

void TFrmMenu::closeEvent(QCloseEvent* evento) {
    if (!fechaTelas()) return evento->ignore();
    noMenu([this] {
        const bool oferece = saida_ != SemBackup && Tela::existe(telaDeBackup);
        if (oferece && pergunta("Deseja efetuar o backup de segurança agora?", "Backup de Segurança"))
            Tela::executa(telaDeBackup, {{"AUTOMATICO", "S"}});
    });
    noMenu([this] {
        sessao().banco->desconecta();
        if (saida_ == ParaAtualizar) iniciaPrograma(caminho(atualizador));
    });
}

std::unique_ptr<QWidget> abreRetaguarda() {
    preparaEstacao();
    if (!pedeLogin()) return nullptr;
    // Neither is a reason to keep the user from working.
    noMenu(opcoesDaEstacao);
    noMenu(VerificarTabelaCEST);
    auto menu = std::make_unique<TFrmMenu>();
    if (!tirandoFoto()) new LembreteFinanceiro(menu.get());
    return menu;
}
