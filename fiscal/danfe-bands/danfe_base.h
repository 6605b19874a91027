#pragma once

#include "fiscal/nfe-component/impressor_dfe.h"

class ComponenteNFe;
class Imprimivel;
class Relatorio;

enum TnfTributos : quint8 { trbNenhum, trbNormal, trbSeparadamente };
enum TinfAdcProd : quint8 { infNenhum, infDescricao, infSeparadamente };

struct TCasasDecimais {
    int qCom = 2, vUnCom = 2;
};

// In 1/96 inch; all zero leaves the logo where the layout puts it.
struct TExpandeLogoMarcaConfig {
    int Altura = 0, Esquerda = 0, Topo = 0, Largura = 0;
    bool Dimensionar = false, Esticar = true;
};

// What all printers of fiscal documents share: options, the ways to paper and PDF, and the plain texts.
class TFiscDFeDANFeReport : public ImpressorDeDFe {
public:
    ComponenteNFe* FiscNFe = nullptr;       // whose documents are printed where none is given
    void ligaA(ComponenteNFe& componente);  // each points to the other

    bool MostraPreview = true, MostraSetup = false;
    int NumCopias = 1;
    QString Impressora;
    double MargemSuperior = 8, MargemInferior = 8, MargemEsquerda = 6, MargemDireita = 5.1;  // millimetres

    QString PathPDF, NomeDocumento;
    QString PArquivoPDF;  // the files last written, one a line
    int IndexImpressaoIndividual = 0;
    QString GetPathPDF() const;

    bool NFeCancelada = false;
    QString ProtocoloNFe, Sistema, Usuario, Site, Email;
    QString Logo;  // a file, or the picture's own data
    bool ExpandeLogoMarca = false;
    TExpandeLogoMarcaConfig ExpandeLogoMarcaConfig;

    TCasasDecimais CasasDecimais;
    TnfTributos ImprimeTributos = trbNormal;
    TinfAdcProd ExibeInforAdicProduto = infDescricao;
    bool FormularioContinuo = false, ExibeTotalTributosItem = false, ImprimeCodigoEan = false, ImprimeNomeFantasia = false;
    bool ImprimeInfContr = true, QuebraLinhaEmDetalhamentos = true, ImprimeTotalLiquido = false, ImprimeXPedNItemPed = false;
    bool FormatarNumeroDocumento = true;

    TFiscTipoImpressao TipoDANFE() const { return tipo_; }
    virtual void SetTipoDANFE(TFiscTipoImpressao tipo) { tipo_ = tipo; }

    // Without an invoice: all those of the component. Events and voiding are always the component's.
    void ImprimirDANFE(const TNFe* nota = nullptr);
    void ImprimirDANFECancelado(const TNFe* nota = nullptr);
    void ImprimirDANFEPDF(const TNFe* nota = nullptr);
    void ImprimirDANFEPDF(QByteArray* AStream, const TNFe* nota);
    void ImprimirEVENTO(const TNFe* nota = nullptr);
    void ImprimirEVENTOPDF(const TNFe* nota = nullptr);
    void ImprimirEVENTOPDF(QByteArray* AStream, const TNFe* nota);
    void ImprimirINUTILIZACAO(const TNFe* nota = nullptr);
    void ImprimirINUTILIZACAOPDF(const TNFe* nota = nullptr);
    void ImprimirINUTILIZACAOPDF(QByteArray* AStream, const TNFe* nota);

    QString imprimeNota(const TNFe& nota, SaidaDoDFe saida) override;
    QString imprimeEvento(const TInfEventoCollectionItem& evento, const TNFe* nota, SaidaDoDFe saida) override;
    QString imprimeInutilizacao(const TInutNFe& inutilizacao, SaidaDoDFe saida) override;

    // The filled templates (impresso.h).
    virtual Relatorio desenhaNota(const TNFe& nota) = 0;
    virtual Relatorio desenhaEvento(const TInfEventoCollectionItem& evento, const TNFe* nota) = 0;
    Relatorio desenhaInutilizacao(const TInutNFe& inutilizacao) const;

    QString CaractereQuebraDeLinha() const;
    QString SeparadorDetalhamentos() const { return QuebraLinhaEmDetalhamentos ? "\r\n" : " - "; }
    QString comQuebras(QString texto) const;
    QString numeroDaNota(const TNFe& nota) const;
    QString FormatarQuantidade(const Decimal& quantidade) const;
    QString FormatarValorUnitario(const Decimal& valor) const;

    QString ManterCodigo(const QString& cEAN, const QString& cProd) const;
    QString ManterNomeImpresso(const QString& xNome, const QString& xFant) const;
    QString ManterQuantidades(const Decimal& qTrib, const Decimal& qCom) const;
    QString ManterUnidades(const QString& uCom, const QString& uTrib) const;
    QString ManterValoresUnitarios(const Decimal& vUnTrib, const Decimal& vUnCom) const;
    QString ManterCst(TnfCRT CRT, TCSOSNIcms CSOSN, TCSTIcms CST) const;

    // Items count from 0; one that the invoice does not have gives an empty text.
    virtual QString ManterinfAdProd(const TNFe& nota, int item) const;
    QString ManterXPedNItemPed(const TNFe& nota, int item) const;
    QString ManterXProd(const TNFe& nota, int item) const;

    QString ManterInfAdFisco(const TNFe& nota) const;
    QString ManterObsFisco(const TNFe& nota) const;
    QString ManterInfContr(const TNFe& nota) const;
    QString ManterProcreferenciado(const TNFe& nota) const;
    QString ManterInfCompl(const TNFe& nota) const { return nota.InfAdic.infCpl; }

protected:
    static const TDetCollectionItem& itemDe(const TNFe& nota, int item);
    virtual Relatorio abreModelo(const QString& nome) const;  // with margins and the variables that all templates have

private:
    ComponenteNFe& componente() const;
    std::vector<const TNFe*> notasAImprimir(const TNFe* nota) const;
    const TNFe* notaDoEvento(const TInfEventoCollectionItem& evento, const TNFe* dada) const;
    Relatorio emPdf(Relatorio relatorio, const QString& tipo, const TNFe* nota) const;
    Relatorio inutilizacaoEmPdf(const TInutNFe& inutilizacao, const TNFe* nota) const;
    void imprime(const Imprimivel& impresso) const;
    QString grava(const Imprimivel& impresso, const QString& nomePadrao);

    TFiscTipoImpressao tipo_ = tiRetrato;
};
