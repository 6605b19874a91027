#pragma once

#include <QStringList>
#include <map>

#include "platform/base/numeros.h"

// One file of the exchange with a card client: lines "nnn-nnn = value". Fields that nobody here knows are kept.
class MensagemTEF {
public:
    enum Campo {
        Comando = 0,
        Numero = 1,
        Documento = 2,
        Centavos = 3,
        Moeda = 4,
        TipoDePessoa = 6,
        Resultado = 9,
        Rede = 10,
        TipoDeTransacao = 11,
        NSU = 12,
        Autorizacao = 13,
        Data = 22,
        Hora = 23,
        Finalizacao = 27,
        LinhasDoComprovante = 28,
        Comprovante = 29,
        Texto = 30,
        Administradora = 40,
        PedeConfirmacao = 729,
        Fim = 999,
    };

    explicit MensagemTEF(const QString& comando = {});
    static MensagemTEF de(QByteArrayView arquivo);
    QByteArray arquivo() const;

    QString operator[](int campo) const { return le(campo, 0).trimmed(); }
    QString le(int campo, int sequencia) const;
    MensagemTEF& poe(int campo, const QString& valor, int sequencia = 0);
    MensagemTEF& poeValor(Currency valor);
    MensagemTEF& copia(const MensagemTEF& outra, std::initializer_list<int> campos);  // those that it has
    void junta(const MensagemTEF& outra);

    bool inteira() const { return campos_.contains({Fim, Fim}); }
    bool aprovada() const { return (*this)[Resultado] == u"0"; }
    bool pedeConfirmacao() const;
    Currency valor() const;  // 0 when the field is no amount
    QString administradora() const;
    QStringList comprovante() const;

private:
    std::map<std::pair<int, int>, QString> campos_;
};

MensagemTEF pedidoCRT(Currency valor, int documento);  // a card
MensagemTEF pedidoCHQ(Currency valor, int documento);  // the consultation of a person's cheque
