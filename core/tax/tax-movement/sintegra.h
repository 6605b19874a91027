#pragma once

#include <QSet>

#include "geracao_do_sintegra.h"
#include "movimento.h"

namespace livros {

// Hands out the records of a period in the order of the file, all but the closing one.
class Sintegra {
public:
    enum Programa { Retaguarda, Pdv };
    using Saida = std::function<void(const QString& tipo, const Linha& registro)>;

    Sintegra(Transacao& t, const PedidoDeSintegra& pedido, Programa programa, Saida saida);
    void gera();

private:
    struct Acumulado {
        int produto = 0;
        Currency quantidade = {}, valor = {};
    };
    using PorProduto = std::map<std::pair<QString, QString>, Acumulado>;  // by code, then by situation or month

    void informante();
    void notas();
    void itensDasNotas();
    void mapas();
    void mapa(const MapaFiscal& mapa, const std::vector<VendaFiscal>& vendas);
    void resumoDoDia(const Linha& dia, const std::vector<VendaFiscal>& vendas);
    void itensDoDia(const Linha& dia, const std::vector<VendaFiscal>& vendas);
    void resumoDoMes(const PorProduto& vendidos);
    void notasAoConsumidorDoLivro();
    void notasAoConsumidorDasVendas();
    void produtosAoConsumidor();
    void fretes();
    void inventario();
    void produtos();

    std::vector<VendaFiscal> vendasDoMapa(const MapaFiscal& mapa);
    std::vector<std::pair<QString, Currency>> totaisDoMapa(const MapaFiscal& mapa, const std::vector<VendaFiscal>& vendas);
    QString situacaoDoItem(const ItemVendido& item);
    void acumula(PorProduto& somas, const ItemVendido& item, const QString& distincao, Currency valor);
    QString codigo(int produto);  // the one it has in this file; record 75 lists every product that was asked for

    Tabela consulta(const QString& sql) { return movimento_.t.consulta(sql, movimento_.periodo); }
    bool quer(const char* tipo) const { return pedido_.registros.contains(tipo); }
    void escreve(const QString& tipo, const Linha& registro, const QString& passo = {});
    void relata(RelatoDoSintegra tipo, const QString& texto);

    const PedidoDeSintegra& pedido_;
    const bool noPdv_;
    const Saida saida_;
    MovimentoDoPeriodo movimento_;
    QHash<int, QString> codigos_;
    std::map<QString, int> produtos_;
    QSet<QString> relatados_;
};

}  // namespace livros
