#include "USenha.h"

#include <QApplication>

#include "entrada_do_usuario.h"
#include "platform/base/ini.h"

TFrmSenha::TFrmSenha(Acao menuFiscal) : menuFiscal_(std::move(menuFiscal)) {
    Edtusu.edicao().ehCodigo = true;  // another user types over the remembered name
    Edtsenha.tecla("Return", "", [this] { entra(); });
    connect(qApp, &QApplication::focusChanged, Edtsenha.controle(), [this, nome = Edtusu.controle()](QWidget* de, QWidget* para) {
        if (de && para == nome && de->window() == this) acao([this] { Edtsenha.limpa(); });
    });
}

void TFrmSenha::abre(const Linha&) {
    Edtusu = LeIni(iniDaEstacao, "ConfiguracaoLocal", "Usuario");
    if (menuFiscal_) anuncia("Alt+M Menu Fiscal");
}

bool TFrmSenha::tecla(QKeyEvent& evento) {
    const bool menos = evento.key() == Qt::Key_Minus && evento.modifiers().testFlag(Qt::KeypadModifier);
    if (!menuFiscal_ || !evento.modifiers().testFlag(Qt::AltModifier) || (evento.key() != Qt::Key_M && !menos)) return false;
    menuFiscal_();
    return true;
}

void TFrmSenha::entra() {
    try {
        entraComSenha(Edtusu.texto(), Edtsenha.texto());
    } catch (const LoginRecusado& recusa) {
        Edtsenha.limpa();
        throw Recusa(recusa.texto(), recusa.motivo == LoginRecusado::SemUsuario ? &Edtusu : &Edtsenha);
    }
    devolve({{"COD_USU", sessao().iCodUsu}});
}

static Tela tela = Tela::de<TFrmSenha>();
