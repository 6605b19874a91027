#pragma once

#include "fiscal/nfe-model/codes/header_codes.h"
#include "fiscal/nfe-model/codes/service_codes.h"

// Who is asked. "NFeConfig.ini" overrides the built-in addresses in a section such as [NFCe.ES.2] (model, state, tpAmb; "*" for every
// state, "AN" for the national environment): by `NfeAutorizacao_4.00` and its like, `QRCode`, `UrlChave`, or by `Base`, to which
// "/" and the operation are added.
struct Autorizador {
    int modelo = 55;
    QString uf;  // a state, "AN", "SVC-AN" or "SVC-RS"
    TFiscTipoAmbiente ambiente = taHomologacao;
};

// These fail with "Endereço não cadastrado: ...".
QString enderecoDoServico(const Autorizador& autorizador, TLayOut servico, const QString& versao, const QString& operacao);
QString enderecoDoQRCode(const QString& uf, TFiscTipoAmbiente ambiente);
QString enderecoDaConsultaPorChave(const QString& uf, TFiscTipoAmbiente ambiente);

TFiscTipoEmissao svcDoEstado(const QString& uf);  // teSVCAN or teSVCRS
