#include "desconto_da_linha.h"

DescontoDaLinha::DescontoDaLinha(Detalhe& itens, const Campos& campos, bool fica) : itens_(itens), campos_(campos), fica_(fica) {
    TCurrencyEdit &percentual = campos_.percentual, &valor = campos_.valor;
    if (fica_) itens_.mantem({&percentual});
    for (TCurrencyEdit* campo : {&campos_.quantidade, &campos_.preco}) campo->aoSair([this] { segue(); });
    percentual.confere([&percentual] { return percentual > 100 ? "O desconto não pode passar de 100%" : ""; });
    percentual.aoSair([this] { saiDoPercentual(); });
    for (const char* passagem : {"Return", "Tab"})
        percentual.tecla(passagem, "", [this, &percentual] {
            percentual.janela().assenta();
            if (vale_ == Vale::Nada && percentual > 0) concede();
            percentual.janela().avanca();
        });
    valor.aoSair([this, &valor] {
        if (valor != mostrado_) vale_ = Vale::Valor;
        mostrado_ = valor;
    });
}

void DescontoDaLinha::outroDocumento() {
    campos_.percentual.limpa();
    aEspera_.reset();
    digitados_.clear();
}

void DescontoDaLinha::linhaNova() {
    const auto aEspera = std::exchange(aEspera_, {});
    if (fica_ && aEspera && campos_.percentual.vazio()) campos_.percentual = *aEspera;
    if (campos_.percentual > 100) campos_.percentual.limpa();  // refused, and given up with its line
    vale_ = Vale::Nada;
    mostrado_ = 0;
}

void DescontoDaLinha::linhaGravada() {
    if (!aEspera_ || campos_.percentual > 0) aEspera_ = campos_.percentual.quantia();
    campos_.percentual.limpa();
    gravado_ = mostrado_ = campos_.valor;
    const Linha& lida = itens_.ficha.lida;
    quantos_ = lida[campos_.quantidade.coluna()].moeda();  // the field may show fewer decimals
    const Decimal bruto = quantos_ * lida[campos_.preco.coluna()].moeda();
    const auto achado = std::ranges::find_if(digitados_, [&](Currency p) { return (bruto * p / 100).arredonda(2) == gravado_; });
    const bool conhecido = gravado_ > 0 && achado != digitados_.end();
    vale_ = conhecido ? Vale::PercentualGravado : Vale::ValorGravado;
    percentualGravado_ = conhecido ? *achado : 0;
}

void DescontoDaLinha::segue() {
    if (vale_ == Vale::Percentual) poe(porCento(campos_.percentual));
    if (vale_ == Vale::PercentualGravado) poe(porCento(percentualGravado_));
    if (vale_ == Vale::ValorGravado && quantos_ > 0) poe(gravado_ * campos_.quantidade / quantos_);
}

void DescontoDaLinha::poe(const Decimal& desconto) {
    campos_.valor = desconto;
    mostrado_ = campos_.valor;
}

void DescontoDaLinha::concede() {
    digitados_.removeAll(campos_.percentual.quantia());
    digitados_.prepend(campos_.percentual.quantia());
    vale_ = Vale::Percentual;
    segue();
}

// Some type a 0 there on every line: it only takes back what the field has granted.
void DescontoDaLinha::saiDoPercentual() {
    if (campos_.percentual > 0) return concede();
    if (vale_ != Vale::Percentual) return;
    vale_ = Vale::Nada;
    poe(0);
}
