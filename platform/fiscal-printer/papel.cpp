#include "papel.h"

#include <QRegularExpression>

#include "platform/base/datas.h"
#include "platform/base/texto.h"

namespace ecf {

namespace {

constexpr int colunas = 48;

bool pedido(const LeituraDaMemoria& leitura, QDate data, int numero) {
    if (leitura.dataInicial.isValid()) return data >= leitura.dataInicial && data <= leitura.dataFinal;
    return numero >= leitura.numeroInicial && numero <= leitura.numeroFinal;
}

}  // namespace

QString contador(const QString& nome, int valor) { return nome + ':' + comZeros(valor, 6); }

void Papel::linha(const QString& texto) {
    for (QString resto : QString(texto).remove('\r').split('\n')) {
        do {
            QString parte = resto.left(colunas);
            while (parte.endsWith(' ')) parte.chop(1);
            texto_ += parte + '\n';
            resto = resto.mid(colunas);
        } while (!resto.trimmed().isEmpty());
    }
}

void Papel::centro(const QString& texto) { linha(QString(std::max<qsizetype>(colunas - texto.size(), 0) / 2, u' ') + texto); }

void Papel::pontas(const QString& esquerda, const QString& direita) {
    if (esquerda.size() + direita.size() < colunas) return linha(enchePelaDireita(esquerda, colunas - int(direita.size())) + direita);
    linha(esquerda);
    linha(enchePelaEsquerda(direita, colunas));
}

void Papel::regua() { linha(QString(colunas, u'-')); }

void Papel::marcada(const QString& texto) {
    static const QRegularExpression marcas("</?(n|ce)>");
    const QString limpo = QString(texto).remove(marcas);
    texto.contains("<ce>") ? centro(limpo) : linha(limpo);
}

void Papel::cabecalho(const QString& titulo, const QString& contadores, int COO) {
    pontas(formataDataHora(QDateTime::currentDateTime()), (contadores + ' ' + contador("COO", COO)).trimmed());
    centro(titulo);
    regua();
}

void Papel::fim() {
    regua();
    centro("IMPRESSORA SIMULADA - SEM VALOR FISCAL");
    linha({});
}

void Papel::consumidor(const ConsumidorDoCupom& consumidor) {
    if (consumidor.documento.isEmpty()) return;
    linha("CNPJ/CPF consumidor: " + consumidor.documento);
    if (!consumidor.nome.isEmpty()) linha("NOME: " + consumidor.nome);
    if (!consumidor.endereco.isEmpty()) linha("END: " + consumidor.endereco);
}

void Papel::item(int numero, const ItemDoCupom& item, const ValoresDoItem& valores) {
    linha(comZeros(numero, 3) + ' ' + item.codigo + ' ' + item.descricao);
    const QString preco = item.preco.formata(item.preco == item.preco.trunca(2) ? u",#0.00" : u",#0.000");
    pontas("    " + item.quantidade.formata(u",#0.000") + ' ' + item.unidade + " X " + preco,
        item.indice + enchePelaEsquerda(valores.bruto.formata(), 12));
    ajuste(" item " + comZeros(numero, 3), valores.desconto);
}

void Papel::ajuste(const QString& onde, Currency desconto) {
    if (desconto != 0) valor((desconto > 0 ? "DESCONTO" : "ACRÉSCIMO") + onde, -desconto);
}

void Papel::rodape(const RodapeDoCupom& rodape) {
    const std::pair<const char*, QString> campos[] = {
        {"MD-5:", rodape.MD5}, {"PV", rodape.PreVenda}, {"DAV", rodape.Dav}, {"DAV-OS", rodape.DavOs}, {"NF:", rodape.NF}};
    for (const auto& [rotulo, texto] : campos)
        if (!texto.trimmed().isEmpty()) linha(rotulo + texto.trimmed());
    if (const auto& conta = rodape.Restaurante; conta && conta->COO > 0) {
        linha("ECF:" + comZeros(conta->ECF, 3) + " - Conferência de Mesa");
        linha(contador("CER", conta->CER) + ' ' + contador("COO", conta->COO));
    } else if (conta) {
        linha("Consumo da Mesa " + conta->Mesa);
    }
    if (rodape.MinasLegal) linha("MINAS LEGAL");
    if (rodape.CupomMania) linha("CUPOM MANIA");
    if (rodape.ParaibaLegal) linha("PARAÍBA LEGAL");
    if (!rodape.observacao.trimmed().isEmpty()) linha(rodape.observacao);
}

void Papel::totalizadores(const TotaisECF& totais) {
    for (const auto& [indice, total] : totais.totalizadores)
        if (total != 0) valor("  " + indice, total);
}

void Papel::totais(const TotaisECF& totais, const ContadoresECF& contadores) {
    pontas("MOVIMENTO DO DIA", formataData(totais.dataMovimento));
    pontas("COO", comZeros(totais.COOInicial, 6) + " a " + comZeros(totais.COOFinal, 6));
    linha(contador("CRZ", contadores.CRZ) + ' ' + contador("CRO", contadores.CRO) + ' ' + contador("CCF", contadores.CCF));
    linha(contador("GNF", contadores.GNF) + ' ' + contador("GRG", contadores.GRG) + ' ' + contador("CDC", contadores.CDC));
    valor("GRANDE TOTAL", totais.grandeTotal);
    valor("VENDA BRUTA", totais.vendaBruta);
    totalizadores(totais);
}

void Papel::memoriaFiscal(const std::vector<TotaisECF>& reducoes, const LeituraDaMemoria& leitura) {
    Currency periodo;
    for (const TotaisECF& reducao : reducoes) {
        if (!pedido(leitura, reducao.dataMovimento, reducao.CRZ)) continue;
        periodo += reducao.vendaBruta;
        valor(contador("CRZ", reducao.CRZ) + ' ' + contador("COO", reducao.COOFinal) + ' ' + formataData(reducao.dataMovimento),
            reducao.vendaBruta);
        if (leitura.tipo == LeituraDaMemoria::FiscalCompleta) totalizadores(reducao);
    }
    valor("VENDA BRUTA DO PERÍODO", periodo);
}

void Papel::trechoDe(const QString& bobina, const LeituraDaMemoria& leitura) {
    static const QRegularExpression cabecalho(R"(^(\d\d/\d\d/\d{4}) \d\d:\d\d:\d\d .*COO:(\d{6,})$)");
    bool dentro = false;
    for (const QString& impressa : bobina.chopped(bobina.isEmpty() ? 0 : 1).split('\n')) {
        if (const auto documento = cabecalho.match(impressa); documento.hasMatch())
            dentro = pedido(leitura, QDate::fromString(documento.captured(1), "dd/MM/yyyy"), documento.captured(2).toInt());
        if (dentro) linha(impressa);
    }
}

}  // namespace ecf
