#pragma once

#include <map>

#include "platform/database/banco.h"

// The documents of one company and period, as every tax file declares them. Amounts are in cents.
namespace livros {

// Told of a period that begins after today: in January, the month that has just ended is easily typed with the new year.
inline constexpr char periodoPorComecar[] = "O período ainda não começou: confira o ano.";

struct Contribuicao {  // PIS or COFINS
    QString CST = {};
    Currency base = {}, aliquota = {}, valor = {};
};

struct ItemFiscal {
    int ordem = 0, produto = 0;
    Currency quantidade = {};
    QString unidade = {}, CST = {}, CFOP = {};
    QString CSOSN = {};  // only where the NF-e has one
    Currency mercadorias = {}, desconto = {};
    Currency operacao = {};                        // with taxes and expenses: the items add up to the document
    Currency base = {}, aliquota = {}, icms = {};  // no rate without a base
    Currency reducao = {};                         // what the base fell by
    Currency baseST = {}, aliquotaST = {}, ST = {};
    QString CST_IPI = {};
    Currency aliquotaIPI = {}, IPI = {};
    Contribuicao PIS = {}, COFINS = {};
};

// A note of our own, a purchase or an NFC-e.
struct DocumentoFiscal {
    // JaDeclarado: a purchase that repeats a note of our own.
    enum Situacao { Regular, Cancelado, Denegado, Inutilizado, Pendente, JaDeclarado };

    Linha linha = {};  // of NOTA_FISCAL, ENTRADAS or VENDAS
    Situacao situacao = Regular;
    bool proprio = true, entrada = false, aPrazo = false;
    int cliente = 0, fornecedor = 0;
    QString modelo = {}, serie = {}, numero = {}, chave = {};  // a purchase's number is whatever was typed
    QDate emissao = {}, movimento = {};
    Currency total = {}, desconto = {}, frete = {}, seguro = {}, despesas = {};
    std::vector<ItemFiscal> itens = {};  // only a regular document has them
};

struct ItemVendido {
    int ordem = 0, produto = 0;
    Currency quantidade = {};
    Currency bruto = {}, desconto = {};  // of the line, not rounded
    Currency liquido = {};               // after the sale's discount too: the live items add up to the sale
    bool cancelado = false;              // by itself or with its sale; it bears no share of the sale's discount
};

// A coupon or a consumer note of model 02. Unfinished sales are none.
struct VendaFiscal {
    int codigo = 0, cupom = 0, numero = 0;
    QString serie = {};
    QDate data = {};
    bool cancelada = false;
    Currency total = {};
    QString documentoDoCliente = {}, nomeDoCliente = {};
    std::vector<ItemVendido> itens = {};
};

struct MapaFiscal {
    Linha linha;  // of MAPA_RESUMO, with R01_NUMERO_SERIE, R01_MODELO_ECF and R01_NUMERO_USUARIO of its register
    // By COD_GRP: COD_GRP, VALOR, INDICE_R03, TIPO_GRP, ALIQUOTA_GRP, ICMS_SERVICO_GRP. A surcharge ("ACR") lies in its tax total too.
    Tabela totais;
};

// Give it a snapshot, so that all it reads agrees.
class MovimentoDoPeriodo {
public:
    MovimentoDoPeriodo(Transacao& t, int empresa, QDate inicio, QDate fim);  // fails without that company

    Transacao& t;
    const QDate inicio, fim;
    const Linha periodo;  // CODEMP, DATAINI, DATAFIN
    const Linha empresa;
    const bool presumido;  // in Lucro Presumido, which has no credit, at the time of these documents

    // A company in production has no test documents among its notes and NFC-e.
    std::vector<DocumentoFiscal> notas();    // by number, of every model and situation
    std::vector<DocumentoFiscal> compras();  // their ICMS-ST is only inside `operacao`
    // By the date in the document, a few at a time. Those still offline are pending.
    void cadaNFCe(const std::function<void(const DocumentoFiscal&)>& trata);

    std::vector<VendaFiscal> vendasDeModelo02();  // of any series, by number
    std::vector<MapaFiscal> mapas();              // by day and register
    // The sales without NFC-e of its day and register, by coupon. Of two maps, a sale goes to the one that holds its coupon, else the
    // first.
    std::vector<VendaFiscal> vendasDoMapa(const MapaFiscal& mapa);

    // As it is today: NOME_PRO, DESC_CUPOM, CODIGO_BARRA_PRO, COD_NCM, UNIDADE, EFD_TIPO, CST_CF_EST, CFOP_VENDAS_CF_EST, CST_ and
    // ALIQUOTA_ of PIS and COFINS, and its group's COD_GRP, TIPO_GRP, ALIQUOTA_GRP and ICMS_SERVICO_GRP. Texts come trimmed.
    const Linha& produto(int codigo);
    void antecipaProdutos(const Tabela& itens);  // only for speed: their COD_PRO are read many at a time

private:
    std::vector<VendaFiscal> vendas(const QString& onde, const QString& ordem, const Linha& parametros);

    std::map<int, Linha> produtos_;
};

}  // namespace livros
