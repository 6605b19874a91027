#include "pagina_de_entrada.h"

PaginaDeEntrada::PaginaDeEntrada(TForm* form) : Pagina(form, "Fiscal - Entrada", &ficha_) {
    aoMostrar([this] { abre(); });
    CfopDentro.aoSair([this] { copiaDoCfop(CfopDentro, "DENTRO"); });
    CfopFora.aoSair([this] { copiaDoCfop(CfopFora, "FORA"); });
    Substituicao.aoMudar([this] {
        if (!Substituicao) Agregado = 0;
    });
}

void PaginaDeEntrada::doProduto(int produto) {
    produto_ = produto;
    aberta_ = false;
    ficha_.limpa();
    if (atual()) abre();
}

void PaginaDeEntrada::leCfops() {
    const auto cfops = TComboBox::de(leTabela("SELECT COD_CFO, COD_CFO || ' - ' || NOME_CFO FROM CFOP WHERE COD_CFO < 4000 ORDER BY 1"));
    CfopDentro.itens(cfops);
    CfopFora.itens(cfops);
}

void PaginaDeEntrada::abre() {
    if (!produto_ || aberta_) return;
    leCfops();
    if (!ficha_.le(chave())) Isento = "S";
    aberta_ = true;
}

// A CFOP's taxation is kept in its in-state columns, also where the CFOP is one of another state.
void PaginaDeEntrada::copiaDoCfop(const Valor& cfop, const QByteArray& lado) {
    if (!pergunta("Pegar Tributações do CFOP?", "Cadastro Produto")) return;
    const Linha modelo = leLinha("SELECT * FROM CFOP_TRIBUTACOES WHERE COD_CFOP = :CFOP AND COD_EMP = :CODEMP", {{"CFOP", cfop}});
    if (modelo.vazia()) return;
    for (Campo* campo :
        std::initializer_list<Campo*>{&Origem, &CstIpi, &CstPis, &CstCofins, &Isento, &Pis, &Cofins, &ContribuicaoSocial, &Ir, &Outras})
        campo->poe(modelo[campo->coluna()]);
    for (const QByteArray coluna : {"ICMS_", "CST_", "REDU_ICMS_", "IPI_"}) form()[coluna + lado] = modelo[coluna + "DENTRO"];
    if (lado != "DENTRO") return;
    Substituicao = modelo["TEM_SUBSTITUICAO"];
    Agregado = Substituicao ? modelo["AGREG_DENTRO"] : 0;
}

void PaginaDeEntrada::acerta() {
    libera(produto_ != 0);
    Agregado.libera(bool(Substituicao));
    for (Campo* aliquota : {&Pis, &Cofins, &Ir, &ContribuicaoSocial, &Outras}) aliquota->mostra(!Isento);
}

void PaginaDeEntrada::confere() {
    if (aberta_) ficha_.confere();
}

void PaginaDeEntrada::grava(Transacao& t) const {
    if (!aberta_) return;
    // Another station may have written the first row since this page found none.
    if (!ficha_.insere || !t.altera(ficha_.tabela, ficha_.valores(), chave())) ficha_.grava(t, chave());
}
