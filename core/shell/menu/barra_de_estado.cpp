#include "barra_de_estado.h"

#include <QBoxLayout>
#include <QEvent>
#include <QTimer>

#include "core/session/sessao.h"
#include "database/installer/instalador.h"
#include "platform/base/datas.h"
#include "platform/base/tarefas.h"
#include "platform/controls/estilo.h"
#include "platform/controls/icones.h"

BarraDeEstado::BarraDeEstado(std::function<void()> atualiza) : quem_(new QLabel), quando_(new QLabel), atualiza_(std::move(atualiza)) {
    auto* release = new QLabel(QString("Release: %1").arg(versaoDoPrograma().release));
    auto* atualizador = new QLabel;
    atualizador->setObjectName("imgAtualizador");
    atualizador->setPixmap(imagemDoIcone(Icone::Baixar, 16));
    atualizador->setToolTip("Dê um duplo clique para atualizar o sistema.");
    atualizador->installEventFilter(this);
    quem_->setTextFormat(Qt::RichText);
    quem_->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);

    setFixedHeight(26);
    auto* fila = new QHBoxLayout(this);
    fila->setContentsMargins({});
    fila->setSpacing(0);
    for (QLabel* painel : {quem_, quando_, release, atualizador}) {
        daPapel(painel, "estado");
        fila->addWidget(painel, painel == quem_ ? 1 : 0);
    }

    auto* relogio = new QTimer(this);
    connect(relogio, &QTimer::timeout, this, &BarraDeEstado::mostraHora);
    continuaDuranteEspera(*relogio);
    relogio->start(1000);
    mostraHora();
    mostraSessao();
}

void BarraDeEstado::mostraSessao() {
    quem_->setText(QString("<span style=\"white-space: pre\">Usuário  <b>%1</b>            Empresa  <b>%2</b></span>")
                       .arg(sessao().sUsuario.toHtmlEscaped(), sessao().sRazaoEmpresa.toHtmlEscaped()));
}

void BarraDeEstado::mostraHora() { quando_->setText(formataDataHora(QDateTime::currentDateTime(), u"dd/mm/yyyy      hh:nn:ss")); }

bool BarraDeEstado::eventFilter(QObject*, QEvent* evento) {
    if (evento->type() != QEvent::MouseButtonDblClick) return false;
    atualiza_();
    return true;
}
