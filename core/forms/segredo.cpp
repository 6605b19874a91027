#include "segredo.h"

#include "platform/base/segredos.h"

TSegredo::TSegredo(Lugar* lugar, QString rotulo, const QString& coluna, Forma forma, Op op)
    : TEdit(lugar, std::move(rotulo), coluna, std::move(op)), forma_(forma) {
    edicao_->setEchoMode(QLineEdit::Password);
    if (op_.dica.isEmpty()) op_.dica = "Sem digitar, vale o que está gravado";
    aoMudar([this] {
        tocado_ = true;
        novo_.reset();
    });
    tecla("Ctrl+Del", "Apagar o que está gravado", [this] {
        edicao_->clear();
        mudou();
    });
}

QString TSegredo::formaDe(const QString& claro) const { return forma_ == Resumo ? resumoDaSenha(claro) : protege(claro); }

Valor TSegredo::valor() const {
    if (!tocado_) return guardado_;
    if (vazio() && op_.vazioNulo) return {};
    if (!novo_) novo_ = formaDe(vazio() ? "" : edicao_->text());
    return *novo_;
}

QString TSegredo::claro() const { return tocado_ ? edicao_->text() : revela(guardado_.texto()); }

void TSegredo::escreve(const Valor& valor) {
    guardado_ = valor;
    tocado_ = false;
    edicao_->setText({});
}

void TSegredo::atualiza() {
    TEdit::atualiza();
    edicao_->setPlaceholderText(guardado_.vazio() ? "" : tocado_ ? "(será apagada)" : "(gravada)");
}

Valor TSegredo::reforma(const Valor& guardado) const {
    const QString texto = guardado.texto();
    if (guardado.vazio() || (forma_ == Resumo ? ehResumo(texto.trimmed()) : ehProtegido(texto))) return guardado;
    if (forma_ == Cifrado) return protege(texto);
    return resumoDaSenha(op_.letras == Op::Maiusculas ? texto.trimmed().toUpper() : texto.trimmed());
}
