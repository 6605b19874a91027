/*
 * Supplies the state lists and two fields whose masks follow their content. The document field
 * takes its mask from the person type, the telephone from the number of digits. Both set the mask
 * before a value is written, because the text is shaped by the mask in force.
 */
#include "campos_de_pessoa.h"

#include "platform/base/digitos.h"
#include "platform/base/texto.h"

namespace {

constexpr char mascaraDoCpf[] = "999.999.999-99", mascaraDoCnpj[] = "99.999.999/9999-99";

// Area code and eight digits make 10, so an eleventh means that the ninth digit is there.
bool temNonoDigito(const QString& telefone) { return soDigitos(telefone).size() > 10; }

}  // namespace

TComboBox::Itens siglasDosEstados() {
    TComboBox::Itens itens;
    for (const QString& sigla : QString("AC AL AM AP BA CE DF ES GO MA MG MS MT PA PB PE PI PR RJ RN RO RR RS SC SE SP TO").split(' '))
        itens.push_back({sigla});
    return itens;
}

TComboBox::Itens estadosEExterior() {
    TComboBox::Itens itens = siglasDosEstados();
    itens.push_back({"EX"});
    return itens;
}

TDocumento::TDocumento(Lugar* lugar, QString rotulo, const QString& coluna, Campo* tipoDePessoa, Op op)
    : TMaskEdit(lugar, std::move(rotulo), mascaraDoCnpj, coluna, std::move(op)), tipo_(tipoDePessoa) {
    if (tipo_) tipo_->aoMudar([this] { poe({}); });  // what is left of a CNPJ is nobody's CPF
}

void TDocumento::confereDigitos() {
    confere([this] {
        if (vazio()) return "";
        if (pessoaFisica()) return cpfValido(texto()) ? "" : "CPF Inválido";
        return cnpjValido(texto()) ? "" : "CNPJ Inválido";
    });
}

void TDocumento::ajustaMascara() { mascara(pessoaFisica() ? mascaraDoCpf : mascaraDoCnpj); }

// A record is loaded field by field: the mask must be the new person's before the number goes through it.
void TDocumento::escreve(const Valor& valor) {
    ajustaMascara();
    TMaskEdit::escreve(valor);
}

void TDocumento::atualiza() {
    ajustaMascara();
    TMaskEdit::atualiza();
}

// The last group has five places, so an eleventh digit can be typed and trigger the switch of
// mask.
TTelefone::TTelefone(Lugar* lugar, QString rotulo, const QString& coluna, Op op)
    : TMaskEdit(lugar, std::move(rotulo), "(99)9999-99999", coluna, std::move(op)) {
    aoMudar([this] { acompanhaDigitos(); });
}

void TTelefone::escreve(const Valor& valor) {
    comNono_ = temNonoDigito(valor.texto());
    mascara(comNono_ ? "(99)99999-9999" : "(99)9999-99999");
    TMaskEdit::escreve(valor);
}

void TTelefone::acompanhaDigitos() {
    const QString mostrado = edicao().displayText();
    // Only crossing between 10 and 11 digits goes on. As escreve() sets comNono_ first, a change
    // it causes itself stops here.
    if (temNonoDigito(mostrado) == comNono_) return;
    // The dash moves with the mask, so the cursor is kept by digits, not by position. After seven
    // digits, "(11)9876-5|4321" has it at 10; in "(11)98765-4321" it lands at 9. The loop below
    // ends because the rewritten text holds the same digits.
    const auto digitosAntes = soDigitos(mostrado.left(edicao().cursorPosition())).size();
    escreve(soDigitos(mostrado));
    int posicao = 0;
    while (soDigitos(edicao().displayText().left(posicao)).size() < digitosAntes) ++posicao;
    edicao().setCursorPosition(posicao);
}

// The place that waits for the ninth digit is no part of the number.
Valor TTelefone::valor() const {
    const Valor valor = TMaskEdit::valor();
    QString texto = valor.texto();
    // "(11)3456-7890 " gives its 13 characters without the last blank.
    if (comNono_ || !texto.endsWith(' ')) return valor;
    texto.chop(1);
    return texto;
}
