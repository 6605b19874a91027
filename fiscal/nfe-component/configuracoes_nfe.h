#pragma once

#include "fiscal/nfe-model/codes/service_codes.h"
#include "fiscal/nfe-model/nfe_xml.h"
#include "pastas_nfe.h"

// Beside the program. [Geral]: TimeOut, VersaoQRCode, CertificadosAC (PEM file of further root certificates), Schemas (their folder),
// ValidarSchemas=N (only for a station that talks to the local stand-in). Addresses: see enderecos_sefaz.h.
inline constexpr char iniDaNFe[] = "NFeConfig.ini";

// One of the 27 states; assigning anything else leaves it as it was.
class EstadoDaFederacao {
public:
    EstadoDaFederacao& operator=(const QString& sigla);
    operator const QString&() const { return sigla_; }
    bool operator==(const QString& sigla) const { return sigla_ == sigla; }

private:
    QString sigla_ = "ES";
};

struct TGeralConf {
    TnfModeloDF ModeloDF = moNFe;
    TnfVersaoDF VersaoDF = ve400;
    TFiscTipoEmissao FormaEmissao = teNormal;  // teSCAN stands for the state's SVC
    bool Salvar = false;                       // requests and answers, in PathSalvar
    TnfVersaoQrCode VersaoQRCode = veqr000;    // automatic: 2 with a CSC, else 3
    QString IdCSC, CSC;

    QString FormatoAlerta = TFiscXmlWriterOptions().FormatoAlerta;
    bool RetirarAcentos = true, RetirarEspacos = true, CamposFatObrigatorios = true;
    TForcarGeracaoTag ForcarGerarTagRejeicao938 = fgtNunca, ForcarGerarTagRejeicao906 = fgtNunca;
};

struct TCertificadosConf {
    QString NumeroSerie;  // empty takes the only one at hand
    QString Senha;        // in clear
    QString ArquivoPFX;   // tried before the folder "Certificados"
    bool operator==(const TCertificadosConf&) const = default;
};

// Times are milliseconds.
struct TWebServicesConf {
    EstadoDaFederacao UF;
    int UFCodigo() const { return UFtoCUF(QString(UF)); }
    TFiscTipoAmbiente Ambiente = taHomologacao;
    bool Visualizar = false;
    int AguardarConsultaRet = 15000;
    bool AjustaAguardaConsultaRet = true;
    int Tentativas = 5;              // 0 or less counts as 5
    int IntervaloTentativas = 1000;  // never less
    int TimeOut = 30000, TimeOutConexao = 10000;
    int AguardarSemResposta = 2000;  // before each question about a request that got no answer
    QString QuebradeLinha = "|";
};

struct TRespTecConf {
    int IdCSRT = 0;
    QString CSRT;
};

// A change of company starts from a fresh one.
struct ConfiguracoesNFe {
    TGeralConf Geral;
    TCertificadosConf Certificados;
    TWebServicesConf WebServices;
    TArquivosConf Arquivos;
    TRespTecConf RespTec;

    int modelo() const { return Geral.ModeloDF == moNFCe ? 65 : 55; }
    TFiscTipoEmissao tipoDeEmissao() const;
    TNFeXmlWriterOptions opcoesDeEscrita() const;
};

// The wall clock of a state, whatever the zone of this machine: the time to put into a document.
QDateTime agoraNoEstado(const QString& uf);
