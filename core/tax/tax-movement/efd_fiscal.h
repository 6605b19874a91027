#pragma once

#include "fiscal/sped-efd/sped_fiscal.h"
#include "mapeamento.h"

namespace livros {

// One generation of the EFD ICMS/IPI, with the choices of the back office or of the point of sale.
class EFDFiscal {
public:
    enum Programa { Retaguarda, Pdv };
    EFDFiscal(Transacao& t, const PedidoDeSped& pedido, Programa programa);

    void gera(const std::optional<InventarioGerado>& inventario);

private:
    struct Totalizador {
        Currency valor;
        std::set<int> grupos;
    };
    struct Inventario {
        QDate data;
        Currency valor = {};
        Tabela itens = {};  // COD_PRO, QUANT, PRECO, VALOR
    };

    // The first pass
    void leDocumentos();
    void nomeiaOsSoDoLivro();
    void leInventario(const std::optional<InventarioGerado>& gerado);
    Citados citados();

    sped::Versao leiaute() const;
    void abertura();
    void contador();
    void cadastros();
    void blocoE();
    void blocoH();
    void bloco1();

    // Block C
    void blocoC();
    void documento(const DocumentoFiscal& documento);
    void analitico(auto& registro, const ItemFiscal& soma);
    void notaDeConsumidor(const VendaFiscal& venda);
    void reducaoZ(const MapaFiscal& mapa);
    void itensDoTotalizador(const Totalizador& totalizador, const std::vector<VendaFiscal>& vendas);
    void cupom(const VendaFiscal& venda);
    std::vector<ItemFiscal> tributados(const std::vector<VendaFiscal>& vendas);
    static std::map<QString, Totalizador> totalizadores(const MapaFiscal& mapa);  // by their code, those with an amount

    bool temItens(const DocumentoFiscal& documento) const;
    QString informacaoDe(const DocumentoFiscal& documento) const;
    QString codigoDe(int produto) const { return QString::number(produto).rightJustified(noPdv_ ? 0 : 8, u'0'); }
    QString unidadeDoProduto(int produto) { return unidadeDe(movimento_.produto(produto)["UNIDADE"].texto()); }

    const PedidoDeSped& pedido_;
    const bool noPdv_;
    const QString prefixoDeCliente_ = noPdv_ ? "" : "C", conta_ = noPdv_ ? "1" : "01";
    MovimentoDoPeriodo movimento_;
    const Linha& empresa_ = movimento_.empresa;
    QString perfil_;
    TFiscSPEDFiscal efd_;

    std::vector<DocumentoFiscal> documentos_;  // notes, then purchases
    std::vector<VendaFiscal> serieD_;
    std::vector<MapaFiscal> mapas_;
    std::optional<Inventario> inventario_;
    Currency debitos_, creditos_;
};

}  // namespace livros
