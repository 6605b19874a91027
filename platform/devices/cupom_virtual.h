/*
 * Stands behind the fiscal printer interface where there is no device. Whether cupom_ holds a
 * value decides the state, and the sums are read from it. Cash movements, reports, drawer and
 * paper cutter are accepted and do nothing, so a caller needs no special case for them. Commands
 * that would read or program a device throw through semImpressora.
 */
#pragma once

#include <functional>

#include "impressora_fiscal.h"

// The coupon of a register without fiscal printer. It lives in memory: after a restart the caller sells the stored items into it
// again, cancelled ones included, so that the item numbers agree.
class CupomVirtual : public ImpressoraFiscal {
public:
    // `diaAberto` gives the register's open day, or no date.
    explicit CupomVirtual(std::function<QDate()> diaAberto = {}) : diaAberto_(std::move(diaAberto)) {}

    bool ativa() const override { return true; }
    // Payments do not change the state: it stays `venda` until fecha or cancela empties cupom_.
    EstadoECF estado() const override { return cupom_ ? EstadoECF::venda : EstadoECF::livre; }

    void abre(const ConsumidorDoCupom& consumidor = {}) override;
    void vende(const ItemDoCupom& item) override;
    void cancelaItem(int numero) override;
    void subtotaliza(Currency descontoOuAcrescimo) override;
    void paga(const QString& indice, Currency valor, const QString& descricao = {}) override;
    void fecha(const RodapeDoCupom& rodape = {}) override;
    // Does nothing when no coupon is open, whereas fecha throws then.
    void cancela() override { cupom_.reset(); }
    // Agrees with cancelaUltimo, which throws: fecha discards the coupon, so nothing is left to
    // cancel.
    bool podeCancelarUltimo() const override { return false; }
    void cancelaUltimo() override { semImpressora(); }

    // Without an open coupon the three sums are 0 and no error. Whoever needs them must read them
    // before fecha.
    Currency subtotal() const override { return cupom_ ? cupom_->subtotal : 0; }
    Currency totalDesconto() const override { return cupom_ ? cupom_->desconto : 0; }
    Currency totalPago() const override { return cupom_ ? cupom_->pago : 0; }

    ContadoresECF contadores() const override { return {}; }
    Currency grandeTotal() const override { return 0; }
    void confereGrandeTotal() const override {}
    QDateTime dataHora() const override { return {}; }
    // An empty std::function would throw when called, hence the test. The day is asked anew at
    // each call and not stored.
    QDate dataMovimento() const override { return diaAberto_ ? diaAberto_() : QDate(); }
    bool reducaoZPendente() const override { return false; }
    bool leituraXPendente() const override { return false; }
    bool bloqueada() const override { return false; }
    TotaisECF totaisDoDia() const override { return {}; }
    TotaisECF ultimaReducaoZ() const override { return {}; }

    void suprimento(Currency) override {}
    void sangria(Currency) override {}
    void leituraX() override {}
    void reducaoZ() override {}
    void abreRelatorio(int) override {}
    // Opens nothing, so emVinculado stays false afterwards.
    void abreVinculado(int, const QString&, Currency) override {}
    bool emVinculado() const override { return false; }
    void linhaRelatorio(const QString&) override {}
    void fechaRelatorio() override {}
    void abreGaveta() override {}
    void cortaPapel() override {}

    void leMemoria(const LeituraDaMemoria&) override { semImpressora(); }
    std::vector<AliquotaECF> aliquotas() const override { semImpressora(); }
    void programaAliquota(Currency, bool) override { semImpressora(); }
    void programaRelatorio(int, const QString&) override { semImpressora(); }
    bool horarioDeVerao() const override { semImpressora(); }
    void mudaHorarioDeVerao() override { semImpressora(); }

private:
    struct Cupom {
        std::vector<std::optional<Currency>> itens;  // net amounts; nothing for a cancelled item
        // What is still owed is subtotal - desconto - pago; a surcharge is a negative `desconto`.
        Currency subtotal, desconto, pago;
    };

    // Being noreturn, it lets aliquotas and horarioDeVerao end without returning a value.
    [[noreturn]] static void semImpressora();
    Cupom& aberto();

    std::function<QDate()> diaAberto_;
    std::optional<Cupom> cupom_;
};
