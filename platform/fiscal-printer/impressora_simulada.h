#pragma once

#include "memoria.h"

namespace ecf {
class Papel;
}

// A fiscal printer made of two files in the program's folder. It counts, totals and refuses as a device does; what it prints has
// no fiscal value. A command is done whole, memory and paper, or not at all.
class ImpressoraSimulada : public ImpressoraFiscal {
public:
    static constexpr int modelo = 1;
    static constexpr char memoria[] = "ECF/memoria.dat", papel[] = "ECF/papel.txt";

    ImpressoraSimulada();

    bool ativa() const override { return true; }
    EstadoECF estado() const override;

    void abre(const ConsumidorDoCupom& consumidor = {}) override;
    void vende(const ItemDoCupom& item) override;
    void cancelaItem(int numero) override;
    void subtotaliza(Currency descontoOuAcrescimo) override;
    void paga(const QString& indice, Currency valor, const QString& descricao = {}) override;
    void fecha(const RodapeDoCupom& rodape = {}) override;
    void cancela() override;
    bool podeCancelarUltimo() const override;
    void cancelaUltimo() override;

    Currency subtotal() const override { return m_.cupom.aberto() ? m_.cupom.subtotal() : 0; }
    Currency totalDesconto() const override { return m_.cupom.aberto() ? m_.cupom.desconto : 0; }
    Currency totalPago() const override { return m_.cupom.aberto() ? m_.cupom.pago() : 0; }

    ContadoresECF contadores() const override { return m_.contadores; }
    Currency grandeTotal() const override { return m_.totais().grandeTotal; }
    void confereGrandeTotal() const override;
    QDateTime dataHora() const override { return QDateTime::currentDateTime(); }
    QDate dataMovimento() const override { return m_.dia.dataMovimento; }
    bool reducaoZPendente() const override { return dataMovimento().isValid() && dataMovimento() < QDate::currentDate(); }
    bool leituraXPendente() const override { return false; }
    bool bloqueada() const override { return !m_.reducoes.empty() && m_.reducoes.back().dataMovimento >= QDate::currentDate(); }
    TotaisECF totaisDoDia() const override { return m_.totais(); }
    TotaisECF ultimaReducaoZ() const override { return m_.reducoes.empty() ? TotaisECF() : m_.reducoes.back(); }

    void suprimento(Currency valor) override { comprovanteNaoFiscal("SUPRIMENTO", valor); }
    void sangria(Currency valor) override { comprovanteNaoFiscal("SANGRIA", valor); }
    void leituraX() override;
    void reducaoZ() override;
    void abreRelatorio(int indice) override;
    void abreVinculado(int COO, const QString& indice, Currency valor) override;
    bool emVinculado() const override { return m_.relatorio == ecf::Memoria::EmVinculado; }
    void linhaRelatorio(const QString& linha) override;
    void fechaRelatorio() override;
    void abreGaveta() override {}
    void cortaPapel() override;

    void leMemoria(const LeituraDaMemoria& leitura) override;
    std::vector<AliquotaECF> aliquotas() const override { return m_.aliquotas; }
    void programaAliquota(Currency percentual, bool iss) override;
    void programaRelatorio(int indice, const QString& nome) override;
    bool horarioDeVerao() const override { return m_.horarioDeVerao; }
    void mudaHorarioDeVerao() override;

private:
    void comanda(const std::function<void(ecf::Memoria&, ecf::Papel&)>& comando);
    void exigeEstado(EstadoECF esperado) const;
    void exigeDiaEmOrdem(bool movimentaValores) const;
    void novoDocumento(ecf::Memoria& m) const;
    void comprovanteNaoFiscal(const QString& nome, Currency valor);

    ecf::Memoria m_;
};

void registraImpressoraSimulada();
