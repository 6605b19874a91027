#include "memoria.h"

#include <QDataStream>
#include <QIODevice>

#include "platform/base/caminhos.h"
#include "platform/base/erro.h"

namespace ecf {

namespace {

using Totalizadores = std::vector<TotalizadorECF>;

Currency& em(Totalizadores& totalizadores, const QString& indice) {
    const auto achado = std::ranges::find(totalizadores, indice, &TotalizadorECF::indice);
    return achado == totalizadores.end() ? totalizadores.emplace_back(TotalizadorECF{indice, 0}).valor : achado->valor;
}

// Each totaliser's share of the adjustment of the subtotal; the odd cents go to the largest that has room for them.
Totalizadores partesDoAjuste(const Cupom& cupom) {
    Totalizadores bases;
    for (const Item& item : cupom.itens)
        if (!item.cancelado) em(bases, item.indice) += item.liquido();
    std::ranges::stable_sort(bases, std::greater(), &TotalizadorECF::valor);
    Totalizadores partes = bases;
    const Currency subtotal = cupom.subtotal();
    Currency resto = cupom.desconto;
    for (TotalizadorECF& parte : partes) {
        parte.valor = (cupom.desconto * parte.valor / subtotal).trunca(2);
        resto -= parte.valor;
    }
    for (size_t i = 0; i < partes.size(); ++i) {
        const Currency sobra = std::min(resto, bases[i].valor - partes[i].valor);
        partes[i].valor += sobra;
        resto -= sobra;
    }
    return partes;
}

void soma(TotaisECF& totais, const Item& item, bool cancelado) {
    const QString imposto = item.indice.contains('S') ? "S" : "T";  // "2,5S", "SI"
    const Currency vendido = std::max(item.bruto, item.liquido());
    totais.vendaBruta += vendido;
    totais.grandeTotal += vendido;
    if (cancelado) {
        em(totais.totalizadores, "Can-" + imposto) += vendido;
        return;
    }
    em(totais.totalizadores, item.indice) += item.liquido();
    em(totais.totalizadores, (item.desconto < 0 ? "A" : "D") + imposto) += item.desconto.abs();
}

// Reads or writes, so that each structure names its fields once.
class Fluxo {
public:
    Fluxo(QByteArray& bytes, QIODevice::OpenMode modo) : fluxo_(&bytes, modo), lendo_(modo == QIODevice::ReadOnly) {
        fluxo_.setVersion(QDataStream::Qt_6_0);
    }
    bool inteiro() const { return fluxo_.status() == QDataStream::Ok && fluxo_.atEnd(); }

    void passa(Memoria& m) {
        todos(m.contadores, m.cupom, m.dia, m.reducoes, m.aliquotas, m.gerenciais, m.relatorio, m.horarioDeVerao, m.tamanhoDoPapel);
    }

private:
    void passa(ContadoresECF& c) { todos(c.COO, c.CCF, c.GNF, c.GRG, c.CDC, c.CRZ, c.CRO, c.CER); }
    void passa(Cupom& c) { todos(c.fase, c.COO, c.comConsumidor, c.itens, c.desconto, c.pagamentos); }
    void passa(Item& i) { todos(i.indice, i.bruto, i.desconto, i.cancelado); }
    void passa(Pagamento& p) { todos(p.indice, p.descricao, p.valor, p.vinculado); }
    void passa(Gerencial& g) { todos(g.indice, g.nome, g.CER); }
    void passa(AliquotaECF& a) { todos(a.indice, a.iss, a.percentual); }
    void passa(TotalizadorECF& t) { todos(t.indice, t.valor); }
    void passa(TotaisECF& t) {
        todos(t.dataMovimento, t.emissao, t.COOInicial, t.COOFinal, t.CRZ, t.CRO, t.vendaBruta, t.grandeTotal, t.totalizadores);
    }
    void passa(Currency& valor) {
        qint64 bruto = valor.bruto();
        passa(bruto);
        valor = Currency::deBruto(bruto);
    }
    template <class T>
    void passa(std::vector<T>& lista) {
        auto tamanho = quint16(lista.size());
        passa(tamanho);
        lista.resize(tamanho);
        for (T& elemento : lista) passa(elemento);
    }
    template <class T>
    void passa(T& valor) {
        lendo_ ? fluxo_ >> valor : fluxo_ << valor;
    }
    template <class... T>
    void todos(T&... campos) {
        (passa(campos), ...);
    }

    QDataStream fluxo_;
    bool lendo_;
};

}  // namespace

Currency Cupom::subtotal() const {
    Currency soma;
    for (const Item& item : itens)
        if (!item.cancelado) soma += item.liquido();
    return soma;
}

Currency Cupom::pago() const {
    Currency soma;
    for (const Pagamento& pagamento : pagamentos) soma += pagamento.valor;
    return soma;
}

Memoria::Memoria() {
    dia.COOInicial = 1;
    for (const char* indice : {"FF", "SF", "II", "SI", "NN", "SN", "DT", "DS", "AT", "AS", "Can-T", "Can-S", "OPNF"})
        dia.totalizadores.push_back({indice, 0});
}

TotaisECF Memoria::totais() const {
    TotaisECF totais = dia;
    totais.COOFinal = contadores.COO;
    totais.CRZ = contadores.CRZ;
    totais.CRO = contadores.CRO;
    const bool cancelado = cupom.fase == Cupom::Cancelado;
    for (const Item& item : cupom.itens) soma(totais, item, cancelado || item.cancelado);
    if (cupom.desconto != 0)
        for (const auto& [indice, parte] : partesDoAjuste(cupom)) soma(totais, {indice, 0, parte}, cancelado);
    return totais;
}

void Memoria::arquivaCupom() {
    dia = totais();
    cupom = {};
}

void Memoria::somaNaoFiscal(Currency valor) { em(dia.totalizadores, "OPNF") += valor; }

void Memoria::reduz(const QDateTime& emissao) {
    reducoes.push_back(totais());
    reducoes.back().emissao = emissao;
    dia.dataMovimento = {};
    dia.COOInicial = contadores.COO + 1;
    dia.vendaBruta = 0;
    for (TotalizadorECF& totalizador : dia.totalizadores) totalizador.valor = 0;
}

Memoria leMemoriaDe(const QString& arquivo) {
    Memoria memoria;
    if (!existeArquivo(arquivo)) return memoria;
    QByteArray bytes = leArquivo(arquivo);
    Fluxo fluxo(bytes, QIODevice::ReadOnly);
    fluxo.passa(memoria);
    if (!fluxo.inteiro()) throw Erro("A memória da impressora fiscal está danificada: " + caminho(arquivo));
    return memoria;
}

void gravaMemoriaEm(const QString& arquivo, Memoria memoria) {
    QByteArray bytes;
    Fluxo(bytes, QIODevice::WriteOnly).passa(memoria);
    gravaArquivo(arquivo, bytes);
}

}  // namespace ecf
