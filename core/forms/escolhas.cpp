#include <QBoxLayout>
#include <QButtonGroup>
#include <QCheckBox>
#include <QRadioButton>

#include "platform/base/ini.h"
#include "telas.h"

namespace {

int colunasPara(int pixels) { return (pixels + 2 * medida::vao + medida::coluna - 1) / (medida::coluna + medida::vao); }

Valor codigoDe(const TComboBox::Item& item) { return item.codigo.nulo() ? item.texto : item.codigo; }

TComboBox::Itens textosDe(const std::vector<TFiltro::Escolha>& escolhas) {
    TComboBox::Itens itens;
    for (const auto& escolha : escolhas) itens.push_back({escolha.texto});
    return itens;
}

}  // namespace

TCheckBox::TCheckBox(Lugar* lugar, QString rotulo, const QString& coluna, Op op)
    : Campo(lugar, std::move(rotulo), coluna, std::move(op)), caixa_(usa(new QCheckBox(rotulo_))) {
    rotuloNoControle_ = true;
    QObject::connect(caixa_, &QCheckBox::clicked, caixa_, [this] { mudou(); });
}

TCheckBox::operator bool() const { return caixa_->isChecked(); }

Valor TCheckBox::valor() const {
    if (dados_.tipo == Valor::Numero) return int(caixa_->isChecked());
    return caixa_->isChecked() ? "S" : "N";
}

void TCheckBox::escreve(const Valor& valor) { caixa_->setChecked(valor.sim()); }

void TCheckBox::atualiza() {
    Campo::atualiza();
    caixa_->setText(rotulo_);
}

Celula TCheckBox::celula() const {
    return {.colunas = colunasPara(QFontMetrics(fonte(14)).horizontalAdvance(rotulo_) + 22), .altura = medida::campo};
}

TComboBox::Itens TComboBox::de(const Tabela& linhas) {
    Itens itens;
    for (const Linha& linha : linhas) itens.push_back({linha.em(1).texto(), linha.em(0)});
    return itens;
}

TComboBox::TComboBox(Lugar* lugar, QString rotulo, const QString& coluna, Itens itens, Op op, bool aVista)
    : Campo(lugar, std::move(rotulo), coluna, std::move(op)) {
    const auto escolheu = [this](int indice) {
        if (indice == indice_ || indice < 0 || indice >= int(itens_.size())) return;
        escolhe(indice);
        mudou();
    };
    if (aVista) {
        auto* fila = new QHBoxLayout(usa(new QWidget));
        fila->setContentsMargins({});
        fila->setSpacing(14);
        fila->addStretch();
        botoes_ = new QButtonGroup(controle());
        QObject::connect(botoes_, &QButtonGroup::idClicked, botoes_, escolheu);
    } else {
        lista_ = usa(new Lista);
        QObject::connect(lista_, &Lista::activated, lista_, escolheu);
    }
    this->itens(std::move(itens));
}

void TComboBox::itens(Itens itens) {
    const Valor atual = valor();
    itens_ = std::move(itens);
    if (lista_) lista_->clear();
    if (botoes_) {
        controle()->setFocusProxy(nullptr);
        qDeleteAll(botoes_->buttons());
    }
    for (int i = 0; i < int(itens_.size()); ++i) {
        if (lista_) lista_->addItem(itens_[i].texto);
        if (!botoes_) continue;
        botoes_->addButton(new QRadioButton(itens_[i].texto), i);
        static_cast<QBoxLayout*>(controle()->layout())->insertWidget(i, botoes_->button(i));
    }
    escreve(atual);
}

Valor TComboBox::valor() const { return indice_ >= 0 ? codigoDe(itens_[indice_]) : foraDaLista_; }

QString TComboBox::currentText() const { return indice_ >= 0 ? itens_[indice_].texto : QString(); }

void TComboBox::escolhe(int indice) {
    indice_ = indice < int(itens_.size()) ? indice : -1;
    foraDaLista_ = {};
    if (lista_) {
        lista_->removeItem(int(itens_.size()));
        return lista_->setCurrentIndex(indice_);
    }
    botoes_->setExclusive(false);
    for (QAbstractButton* botao : botoes_->buttons()) botao->setChecked(botoes_->id(botao) == indice_);
    botoes_->setExclusive(true);
    apontaFoco();
}

void TComboBox::percorreItens(const Acao& prova) {
    const int escolhido = indice_;
    for (int i = 0; i < int(itens_.size()); ++i) {
        escolhe(i);
        prova();
    }
    escolhe(escolhido);
}

void TComboBox::liberaItem(int indice, bool livre) {
    botoes_->button(indice)->setEnabled(livre);
    apontaFoco();
}

// The keyboard enters at the chosen button, or else at the first that can be chosen.
void TComboBox::apontaFoco() {
    QAbstractButton* entrada = botoes_->button(indice_);
    for (QAbstractButton* botao : botoes_->buttons())
        if (!entrada || !entrada->isEnabledTo(controle())) entrada = botao;
    controle()->setFocusProxy(entrada);
}

void TComboBox::escreve(const Valor& valor) {
    const Valor codigo = valor.tipo() == Valor::Texto ? Valor(valor.texto().trimmed()) : valor;
    auto item = std::ranges::find(itens_, codigo, codigoDe);
    if (item == itens_.end() && !codigo.vazio()) item = std::ranges::find(itens_, codigo.texto(), &Item::texto);
    if (item != itens_.end()) return escolhe(int(item - itens_.begin()));
    escolhe(codigo.vazio() && coluna().isEmpty() ? 0 : -1);
    if (codigo.vazio()) return;
    foraDaLista_ = codigo;
    if (lista_) {
        lista_->addItem(codigo.texto());
        lista_->setCurrentIndex(lista_->count() - 1);
    }
}

void TComboBox::lembra(const QString& nome, const QString& arquivo) {
    const QString ini = arquivo.isEmpty() ? iniDaEstacao : arquivo, chave = janela().classe().mid(1) + '.' + nome;
    bool lido = false;
    const int guardado = LeIni(ini, "PosicaoCombobox", chave).toInt(&lido);
    escolhe(lido && guardado >= 0 && guardado < int(itens_.size()) ? guardado : std::max(indice_, 0));
    aoMudar([this, ini, chave] { GravaIni(ini, "PosicaoCombobox", chave, QString::number(indice_)); });
}

Celula TComboBox::celula() const {
    const QFontMetrics letras(fonte(14));
    int maior = 0, soma = -14;
    for (const Item& item : itens_) {
        maior = std::max(maior, letras.horizontalAdvance(item.texto));
        soma += letras.horizontalAdvance(item.texto) + 38;
    }
    if (botoes_) return {.colunas = colunasPara(soma), .altura = medida::campo};
    return {.colunas = itens_.empty() ? 3 : std::min(colunasPara(maior + 30), 6), .minimo = 3};
}

// A few choices in the strip of a lookup are all in sight.
TFiltro::TFiltro(Lugar* lugar, QString rotulo, std::vector<Escolha> escolhas, Op op)
    : TComboBox(lugar, std::move(rotulo), {}, textosDe(escolhas), std::move(op), lugar->form().camposNaFaixa_ && escolhas.size() <= 3),
      escolhas_(std::move(escolhas)) {}

void TFiltro::restringe(QStringList& onde, Linha&) {
    if (livre_ && visivel_ && !sql().isEmpty()) onde << sql();
}

QString TFiltro::legenda() const {
    if (!livre_ || !visivel_) return {};
    return rotulo_.isEmpty() ? currentText() : rotulo_ + ": " + currentText();
}

void TFiltro::percorre(const Acao& prova) { percorreItens(prova); }
