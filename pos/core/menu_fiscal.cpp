#include "menu_fiscal.h"

#include <QCoreApplication>

#include "core/forms/telas.h"
#include "dm_pdv.h"

namespace pos {

bool teclaDoMenuFiscal(const QKeyEvent& evento) {
    const bool menos = evento.key() == Qt::Key_Minus && evento.modifiers().testFlag(Qt::KeypadModifier);
    if (!evento.modifiers().testFlag(Qt::AltModifier) || (evento.key() != Qt::Key_M && !menos)) return false;
    if (!Tela::existe("TFrmMenuFiscal")) return false;
    if (DM.venda.livre()) Tela::executa("TFrmMenuFiscal");
    return true;
}

namespace {

struct FiltroDoMenuFiscal : QObject {
    using QObject::QObject;

    bool eventFilter(QObject* alvo, QEvent* evento) override {
        if (evento->type() != QEvent::KeyPress || !alvo->isWidgetType()) return false;
        static const QStringList comuns{"TFrmConsBanco", "TFrmConsBandeiraPDV", "TFrmConsTipoVenda", "TFrmConsMarcas", "TFrmConsModelos",
            "TFrmSenhaLiberaVenda", "TFrmAlterarSenha", "TFrmSitCli"};
        static const QStringList comF10{"TFrmConsDelivery", "TFrmConsMesasAbertas", "TFrmTransfMesa", "TFrmDAVOrdemServico",
            "TFrmConsOrcamentoPDV", "TFrmDavOrcamento", "TFrmVendasPED", "TFrmFechaPreVenda", "TFrmPreVenda", "TFrmSelfService",
            "TFrmConsPreVendaPDV", "TFrmCancelaCupomFiscal"};
        const auto* janela = dynamic_cast<TForm*>(static_cast<QWidget*>(alvo)->window());
        if (!janela) return false;
        const auto& tecla = *static_cast<QKeyEvent*>(evento);
        if (tecla.key() == Qt::Key_F10 && comF10.contains(janela->classe())) {
            Tela::executa("TFrmMenuFiscal");
            return true;
        }
        return comuns.contains(janela->classe()) && teclaDoMenuFiscal(tecla);
    }
};

}  // namespace

void levaMenuFiscalAsJanelasComuns(QObject& dono) { qApp->installEventFilter(new FiltroDoMenuFiscal(&dono)); }

}  // namespace pos
