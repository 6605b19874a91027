#include "recibo.h"

#include "core/session/recusa.h"
#include "core/session/sessao.h"

namespace vendas {
namespace {

QString de(const Linha& linha, const Nome& coluna) { return linha[coluna].texto().trimmed(); }

}  // namespace

Recibo::Recibo(const QString& nome, int largura)
    : TextoImpresso(nome), colunasDoItem{largura - 22, largura - 20, largura - 17, largura - 8} {
    colunas = largura;
    caracteresPorPolegada = 20;
}

void Recibo::ajusta(QString& texto, EstiloDoTexto& estilo) const {
    const auto cabem = [this](int passo) { return int(colunas * (passo == 17 ? 120.0 / 7 : passo) / caracteresPorPolegada); };
    if (estilo.porPolegada == 0) estilo.porPolegada = caracteresPorPolegada;
    for (const int menor : {17, 20})
        if (texto.size() > cabem(estilo.porPolegada)) estilo.porPolegada = std::max(estilo.porPolegada, menor);
    texto.truncate(cabem(estilo.porPolegada));
}

void Recibo::escreve(QString texto, EstiloDoTexto estilo) {
    ajusta(texto, estilo);
    poe(linha++, 1, texto, estilo);
}

void Recibo::centro(QString texto, EstiloDoTexto estilo) {
    ajusta(texto, estilo);
    centraliza(linha++, (colunas + 1) / 2, texto, estilo);
}

void Recibo::empresa(const Linha& empresa) {
    const QStringList linhas = linhasDaEmpresa(empresa);
    pula();
    centro(linhas[0], {.negrito = true, .porPolegada = linhas[0].size() < 33 ? 12 : 17});
    for (const QString& texto : linhas.mid(1)) centro(texto, cpi12);
    pula();
}

void Recibo::endereco(const Linha& cliente, EstiloDoTexto estilo) {
    escreve(de(cliente, "ENDRES_CLI") + ',' + de(cliente, "NUMRES_CLI"), estilo);
    escreve(de(cliente, "CEPRES_CLI") + " - " + de(cliente, "CIDRES_CLI") + " - " + de(cliente, "ESTRES_CLI"), estilo);
}

void Recibo::titulosDosItens(const QString& titulos) {
    traco();
    escreve(titulos);
    traco();
}

void Recibo::item(Currency quantidade, const QString& descricao, const QString& unidade, Currency unitario, Currency total) {
    const ColunasDoItem& c = colunasDoItem;
    const QString quanto = quantidade.formata(quantidade == quantidade.trunca(0) ? u"##0" : u"0.000").rightJustified(3);
    poe(linha, 1, (quanto + ' ' + descricao.trimmed()).left(c.fimDaDescricao));
    poe(linha, c.unidade, unidade.trimmed().left(c.unitario - c.unidade));
    poeValor(linha, c.unitario, c.mascaraDoUnitario, unitario);
    poeValor(linha++, c.total, c.mascaraDoTotal, total);
}

void Recibo::valor(const QString& rotulo, Currency valor, const QString& mascara) {
    poe(linha, 1, rotulo.left(colunas - int(mascara.size())));
    poeValor(linha++, colunas + 1 - int(mascara.size()), mascara, valor);
}

QStringList linhasDaEmpresa(const Linha& empresa) {
    return {de(empresa, "RAZAO_EMP"), de(empresa, "END_EMP") + ',' + de(empresa, "NUMERO_EMP"),
        de(empresa, "CEP_EMP") + " - " + de(empresa, "CID_EMP") + " - " + de(empresa, "EST_EMP"), "Fone " + de(empresa, "TEL_EMP")};
}

Linha empresaDoImpresso(int empresa) {
    const Linha linha = leLinha(
        "SELECT E.*, P.CAMINHO_LOGOMARCA_DANFE LOGO FROM EMPRESA E LEFT JOIN PARAMETROS P ON P.COD_EMP = E.COD_EMP WHERE E.COD_EMP = :E",
        {{"E", empresa}});
    exige(!linha.vazia(), "Erro ao buscar dados da empresa");
    return linha;
}

Linha clienteDoImpresso(int cliente) {
    const Linha linha = leLinha("SELECT * FROM CLIENTE WHERE COD_CLI = :C", {{"C", cliente}});
    exige(!linha.vazia(), "Erro ao buscar dados do cliente");
    return linha;
}

}  // namespace vendas
