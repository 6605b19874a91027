#pragma once

#include "platform/base/erro.h"
#include "platform/base/valor.h"

namespace receber {

struct Pagador {
    QString nome = {}, documento = {};  // the digits of CPF or CNPJ
    bool empresa = false;
    QString rua = {}, numero = {}, bairro = {}, cidade = {}, uf = {}, cep = {};
};

// One boleto.
struct Titulo {
    static Titulo daLinha(const Linha& boletoComCliente);

    qint64 sequencia = 0;
    QString carteira = {};  // the one it was issued in; empty is the issuer's
    QString documento = {}, especie = {};
    bool aceite = false;
    QDate emissao = {}, processamento = {}, vencimento = {};
    Currency valor = {};
    Currency mora = {};   // a day, in cents
    Currency multa = {};  // percent
    int diasDeProtesto = 0;
    Pagador pagador = {};
};

// A collection account: who issues boletos, and through which bank.
struct Cedente {
    enum Remessa { Cnab240, Cnab400, SemRemessa };

    static Cedente daLinha(const Linha& boletosSacado);  // fails for a bank whose rules we do not have
    Cedente naCarteira(const QString& digitada) const;   // "17" or "17/019"

    int banco = 0;
    QString nome, cnpj;
    QString agencia, agenciaDv, conta, contaDv, codigoNoBanco, convenio, carteira, variacao;
    Remessa remessa = Cnab240;
};

// Says by its caption in the registry which field does not fit.
Erro erroDoCedente(const QString& campo, const QString& motivo);

QString semZeros(const QString& digitos);  // those at the left

}  // namespace receber
