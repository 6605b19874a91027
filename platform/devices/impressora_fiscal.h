#pragma once

#include <QDateTime>
#include <QStringList>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "platform/base/numeros.h"

inline constexpr int modeloSemImpressora = 99;

enum class EstadoECF { livre, venda, pagamento, relatorio, naoFiscal, outro };

struct ConsumidorDoCupom {
    QString documento = {}, nome = {}, endereco = {};
};

struct ItemDoCupom {
    QString codigo = {}, descricao = {}, indice = {};
    Currency quantidade = {}, preco = {};
    Currency desconto = {};  // a negative one is a surcharge
    bool descontoPercentual = false;
    QString unidade = {};
    bool truncado = false;  // see totalItem
};

// In cents. Fails for an item that no coupon takes.
struct ValoresDoItem {
    Currency bruto, desconto;
};
ValoresDoItem valoresDoItem(const ItemDoCupom& item);

// What closes a coupon. The texts come laid out; an empty one is not printed.
struct RodapeDoCupom {
    struct Conferencia {
        int ECF = 0, CER = 0, COO = 0;
        QString Mesa = {};
    };
    QString observacao = {};
    QString MD5 = {}, PreVenda = {}, Dav = {}, DavOs = {}, NF = {};
    std::optional<Conferencia> Restaurante = {};
    ConsumidorDoCupom consumidor = {};  // when he was not given at the opening
    bool MinasLegal = false, CupomMania = false, ParaibaLegal = false;
};

struct ContadoresECF {
    int COO = 0, CCF = 0, GNF = 0, GRG = 0, CDC = 0, CRZ = 0, CRO = 0;
    int CER = 0;  // of the index of the last gerencial report
};

struct AliquotaECF {
    QString indice;  // its place: "01"
    bool iss = false;
    Currency percentual;

    QString totalizador() const;  // what an item names it by: "7T", "2,5S"
};

struct TotalizadorECF {
    QString indice;
    Currency valor;
};

// A fiscal day, so far or as its Z reduction closed it.
struct TotaisECF {
    QDate dataMovimento;
    QDateTime emissao;  // of the reduction
    int COOInicial = 0, COOFinal = 0, CRZ = 0, CRO = 0;
    Currency vendaBruta, grandeTotal;
    // FF SF II SI NN SN, discounts DT DS, surcharges AT AS, Can-T Can-S, OPNF, then each programmed rate.
    // They add up to the gross sales but for OPNF and the surcharges, which lie in their tax totaliser too.
    std::vector<TotalizadorECF> totalizadores;

    Currency total(const QString& indice) const;
};

// What to read back from the printer's memories: by dates when they are valid, else by numbers (reductions, or COO for the last two).
struct LeituraDaMemoria {
    enum Tipo { FiscalCompleta, FiscalSimplificada, Detalhe, ArquivoMFD } tipo = FiscalCompleta;
    QDate dataInicial = {}, dataFinal = {};
    int numeroInicial = 0, numeroFinal = 0;
    QString arquivo = {};  // empty: on paper
};

// Every counter sale runs through it, with or without a device. What it refuses is an Erro and changes nothing.
class ImpressoraFiscal {
public:
    virtual ~ImpressoraFiscal() = default;

    virtual bool ativa() const = 0;
    virtual EstadoECF estado() const = 0;  // `relatorio` also in a linked voucher

    virtual void abre(const ConsumidorDoCupom& consumidor = {}) = 0;
    virtual void vende(const ItemDoCupom& item) = 0;
    virtual void cancelaItem(int numero) = 0;                    // from 1; a cancelled item keeps its number
    virtual void subtotaliza(Currency descontoOuAcrescimo) = 0;  // negative is a discount; a device takes no item after it
    virtual void paga(const QString& indice, Currency valor, const QString& descricao = {}) = 0;
    virtual void fecha(const RodapeDoCupom& rodape = {}) = 0;
    virtual void cancela() = 0;                   // the open coupon
    virtual bool podeCancelarUltimo() const = 0;  // the last document is a closed coupon
    virtual void cancelaUltimo() = 0;

    virtual Currency subtotal() const = 0;       // of the live items, before the adjustment of `subtotaliza`
    virtual Currency totalDesconto() const = 0;  // that adjustment, a discount being positive: subtotal less it is what is owed
    virtual Currency totalPago() const = 0;

    virtual ContadoresECF contadores() const = 0;
    virtual Currency grandeTotal() const = 0;
    virtual void confereGrandeTotal() const = 0;  // fails when it is not the one that the program last saw
    virtual QDateTime dataHora() const = 0;       // none without a clock of its own
    virtual QDate dataMovimento() const = 0;      // none without an open day
    virtual bool reducaoZPendente() const = 0;
    virtual bool leituraXPendente() const = 0;
    virtual bool bloqueada() const = 0;  // today has had its Z
    virtual TotaisECF totaisDoDia() const = 0;
    virtual TotaisECF ultimaReducaoZ() const = 0;  // CRZ 0 before the first

    virtual void suprimento(Currency valor) = 0;
    virtual void sangria(Currency valor) = 0;
    virtual void leituraX() = 0;
    virtual void reducaoZ() = 0;
    virtual void abreRelatorio(int indice) = 0;                                      // 0 is the general one, 1
    virtual void abreVinculado(int COO, const QString& indice, Currency valor) = 0;  // the card voucher of a payment of the last coupon
    virtual bool emVinculado() const = 0;
    virtual void linhaRelatorio(const QString& linha) = 0;  // of either; it may carry <n> and <ce>
    virtual void fechaRelatorio() = 0;
    virtual void abreGaveta() = 0;
    virtual void cortaPapel() = 0;

    virtual void leMemoria(const LeituraDaMemoria& leitura) = 0;
    virtual std::vector<AliquotaECF> aliquotas() const = 0;
    virtual void programaAliquota(Currency percentual, bool iss) = 0;
    virtual void programaRelatorio(int indice, const QString& nome) = 0;
    virtual bool horarioDeVerao() const = 0;
    virtual void mudaHorarioDeVerao() = 0;

    std::function<void()> antesDaReducaoZ;  // the totals still stand; when it fails there is no reduction
};

// A driver enters itself under the number that the settings give as "ModeloECF".
using DriverDeImpressoraFiscal = std::function<std::unique_ptr<ImpressoraFiscal>()>;
void registraImpressoraFiscal(int modelo, DriverDeImpressoraFiscal driver);
std::unique_ptr<ImpressoraFiscal> abreImpressoraFiscal(int modelo);  // fails without a driver, or when the device does not answer
