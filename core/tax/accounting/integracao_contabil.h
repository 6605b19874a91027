#pragma once

#include <QDateTime>
#include <optional>

#include "platform/base/erro.h"

// The outside library "Ledrovin", which hands invoices to the company's accountant. It is sought in the program's folder at run time;
// where it is absent the integration is off. No sale or invoice depends on it: callers show a failure and go on.
namespace contabil {

enum class Destino { Desligado, ApiPropria, Onvio };

struct Configuracao {
    Destino TIPO = Destino::Desligado;
    QString TOKEN, DATA, HORA, ACESSO_EMP;
};

// All of this is about the company of sessao().
Configuracao LeIniIntegracaoContabil();     // off too while the library is absent
std::optional<Destino> DestinoEscolhido();  // what the settings file says; nothing without one
void DesligaIntegracaoContabil();
void ConfiguraIntegracaoContabil(Destino destino);  // the library's own dialog, which writes the file

struct Documento {
    enum Tipo { Autorizado, Cancelamento, Inutilizacao };
    Tipo tipo = Autorizado;
    int modelo = 55, serie = 0, numero = 0;
    QString chave = {};  // of a voiding, its 41 digits
    QDateTime emissao = {};
    QDateTime registro = {};  // of the validation or the event
    QString arquivo = {};     // the XML's full path
};

struct CartaDeCorrecao {
    int serie = 0, numero = 0, sequencia = 1;
    QString chave = {}, correcao = {}, arquivo = {};
    QDateTime registro = {};
};

bool ehId(const QString& retorno);  // of the maker's service, whose other answers are refusals

struct EnvioRecusado : Erro {
    explicit EnvioRecusado(const QString& retorno)
        : Erro("Erro ao gravar nota no servidor de integração contábil, erro de retorno: " + retorno), retorno(retorno) {}
    QString retorno;
};

// These give the id under which the service has it, for ID_INTEG_ONVIO, and fail when it is refused. The id is empty when nothing
// was sent: the integration is off or, unless `aPedido`, PARAMETROS.ATIVAONVIO is not "S".
QString EnviaDocumento(const Documento& documento, bool aPedido = false);
QString EnviaCartaDeCorrecao(const CartaDeCorrecao& carta, bool aPedido = false);

// The service's answer as it came.
QString GetNotaChave(const QString& chave);
QString ConsultaIntegraApiTidHTTP(const QString& id);

}  // namespace contabil
