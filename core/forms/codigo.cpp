#include <QAbstractButton>

#include "juncao.h"
#include "telas.h"

// That shows it whole.
static int larguraPara(const QString& codigo, const Edicao& edicao) { return edicao.fontMetrics().horizontalAdvance(codigo) + 16; }

TCodigo::TCodigo(Lugar* lugar, QString rotulo, const QString& coluna, QString consulta, Op op)
    : Campo(lugar, std::move(rotulo), coluna, std::move(op)),
      consulta_(std::move(consulta)),
      edicao_(new Edicao(Edicao::Digitos)),
      nome_(new Edicao(Edicao::ComoDigitado)),
      lupa_(botaoDeJuncao(Icone::Lupa, janela(), [this] { procura(); })),
      mais_(botaoDeJuncao(Icone::Mais, janela(), [this] { cadastra(); })) {
    edicao_->ehCodigo = true;
    nome_->setReadOnly(true);
    nome_->setFocusPolicy(Qt::NoFocus);
    usa(edicao_, juncao({edicao_, lupa_, nome_, mais_}));
    QObject::connect(edicao_, &Edicao::textEdited, edicao_, [this] {
        representa({});
        mudou();
    });
    for (Campo* acima : op_.dentro) acima->aoSair([this] { poe({}); });  // a group of the former section means nothing in the new one
}

const Consulta* TCodigo::declaracao() const { return Tela::consulta(consulta_); }

void TCodigo::prepara() {
    Campo::prepara();
    de(std::exchange(consulta_, {}));
}

void TCodigo::de(const QString& consulta) {
    if (consulta == consulta_) return;
    consulta_ = consulta;
    edicao_->escreve({});
    representa({});
    const Consulta* c = declaracao();
    const bool soDigitos = !c || (c->codigoNumerico() && !c->op.condicao && !digitaOutraColuna());
    edicao_->usaMascara(c && !c->op.mascara.isEmpty() ? c->op.mascara.section(';', 0, 0) + ";0" : QString());
    const int letras = c && c->op.caixa                ? c->op.caixa
                       : c && !c->op.mascara.isEmpty() ? int(edicao_->displayText().size())
                       : soDigitos                     ? 0
                                                       : 13;
    edicao_->entrada = soDigitos ? Edicao::Digitos : Edicao::Maiusculas;
    edicao_->maximo = op_.tamanho ? op_.tamanho : soDigitos ? 9 : 0;
    edicao_->setFixedWidth(std::max(56, larguraPara(QString(letras, u'0'), *edicao_)));
    const bool comCadastro = c && Tela::existe(c->op.cadastro) && c->op.cadastro != janela().classe() && !op_.soLeitura;
    lupa_->setVisible(c);
    mais_->setVisible(comCadastro);
    tecla("F2", c ? "Consultar" : "", [this] { procura(); });
    edicao_->setWhatsThis(c ? "Digite o código, ou F2 para procurar" : "");
    tecla("F3", comCadastro ? "Cadastrar" : "", comCadastro ? [this] { cadastra(); } : Acao());
}

void TCodigo::prova() {
    if (const Consulta* c = declaracao()) c->acha("1", ambito());
}

QString TCodigo::digitado() const { return edicao_->inputMask().isEmpty() ? edicao_->text().trimmed() : edicao_->valorMascarado(); }

bool TCodigo::digitaOutraColuna() const { return declaracao() && !declaracao()->op.digitada.isEmpty(); }

Valor TCodigo::valor() const {
    if (digitaOutraColuna()) return guardado_;
    const QString texto = digitado();
    if (texto.isEmpty()) return {};
    const Consulta* c = declaracao();
    bool numero = false;
    const qint64 codigo = texto.toLongLong(&numero);
    return !c || c->codigoNumerico() ? (numero ? codigo : Valor()) : Valor(texto);
}

QString TCodigo::nome() const { return nome_->text(); }

Linha TCodigo::ambito() const {
    Linha valores;
    size_t acima = 0;
    const QByteArrayList resto = declaracao()->restoDaChave();
    for (const QByteArray& coluna : resto) {
        const bool daSessao = coluna == "COD_EMP" && op_.dentro.size() < size_t(resto.size());
        if (!daSessao && acima < op_.dentro.size()) valores.poe(coluna, op_.dentro[acima++]->valor());
    }
    return valores;
}

void TCodigo::representa(const Linha& linha) {
    linha_ = linha;
    escolhida_.reset();
    guardado_ = linha.vazia() ? Valor() : linha[declaracao()->colunaDoCodigo()];
    if (!linha.vazia()) edicao_->escreve(linha[declaracao()->colunaDigitada()].texto().trimmed());
    nome_->escreve(linha.vazia() ? QString() : linha[declaracao()->colunaDoNome()].texto().simplified());
    // The name makes room for a code that is longer than usual.
    edicao_->setMaximumWidth(std::max(edicao_->minimumWidth(), larguraPara(edicao_->displayText(), *edicao_)));
}

// A stored code whose row is gone stays, without a name. Older rows hold 0 for none.
void TCodigo::escreve(const Valor& valor) {
    const Consulta* c = declaracao();
    const Linha linha = c && !valor.vazio() ? c->acha(valor.texto().trimmed(), ambito(), true) : Linha();
    const bool nenhum = valor.vazio() || (linha.vazia() && valor == 0);
    edicao_->escreve(nenhum || digitaOutraColuna() ? QString() : valor.texto().trimmed());
    representa(linha);
    if (linha.vazia() && !nenhum) guardado_ = valor;
}

void TCodigo::assenta() {
    const Consulta* c = declaracao();
    if (!c || digitado().isEmpty() || (!linha_.vazia() && !escolhida_)) return;
    const auto escolhida = std::exchange(escolhida_, {});
    const Linha linha = escolhida ? *escolhida : c->acha(digitado(), ambito());
    const QString naoCadastrado = op_.naoCadastrado.isEmpty() ? c->op.naoCadastrado : op_.naoCadastrado;
    if (linha.vazia()) return exige(op_.livre, naoCadastrado.isEmpty() ? "Código não Cadastrado" : naoCadastrado, *this);
    if (const QString recusa = aceita_ && !escolhida ? aceita_(linha) : QString(); !recusa.isEmpty()) throw Recusa(recusa, this);
    representa(linha);
    try {
        if (aoAchar_) aoAchar_(linha);
    } catch (...) {
        representa({});  // or the next Enter would pass with nothing filled in
        throw;
    }
}

void TCodigo::achou(const Linha& linha) {
    focaliza();
    if (linha.vazia()) return;
    representa(linha);
    escolhida_ = linha;
    mudou();
    janela().avanca();
}

void TCodigo::procura() {
    if (!declaracao()) return;
    for (Campo* acima : op_.dentro) exige(!acima->vazio(), "Preencha antes o campo anterior", *acima);
    achou(Tela::executa(consulta_, ambito(), aceitaEscolha_ ? aceitaEscolha_ : aceita_));
}

// What was registered there is most likely what was missing here.
void TCodigo::cadastra() {
    const Consulta& c = *declaracao();
    const Valor novo = Tela::executa(c.op.cadastro).ou(c.colunaDoCodigo());
    const Linha linha = novo.nulo() ? Linha() : c.acha(novo.texto(), ambito(), true);
    achou(linha.vazia() || (aceita_ && !aceita_(linha).isEmpty()) ? Linha() : linha);
}

void TCodigo::habilita(bool livre) { quadro()->setEnabled(livre); }

Celula TCodigo::celula() const { return edicao_->minimumWidth() > 100 ? Celula{.colunas = 5, .minimo = 4} : Celula{.colunas = 3}; }
