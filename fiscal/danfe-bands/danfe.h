#pragma once

#include "danfe_textos.h"

enum TNomeFonte : quint8 { nfTimesNewRoman, nfCourierNew, nfArial };

// Sizes in points.
struct TFonte {
    TNomeFonte Nome = nfTimesNewRoman;
    bool Negrito = false;
    int TamanhoFonteRazaoSocial = 8, TamanhoFonteEndereco = 0, TamanhoFonteDemaisCampos = 8, TamanhoFonteInformacoesComplementares = 8;
    int pontosDoEndereco() const { return TamanhoFonteEndereco > 0 ? TamanhoFonteEndereco : 7; }
};

// The DANFE of an NF-e (portrait, landscape, simplified or label), and the printouts of its events and voidings.
//     danfe.ligaA(nfe);  nfe.NotasFiscais.Imprimir();
class TFiscNFeDANFeRL : public TFiscNFeDANFEClass {
public:
    TFonte Fonte;
    QString MarcadAgua;  // a picture behind the items

    // Lengths in 1/96 inch.
    int LarguraCodProd = 54, AltLinhaComun = 30, EspacoEntreProdutos = 7;
    int TamanhoLogoHeight = 0, TamanhoLogoWidth = 0, RecuoEndereco = 0, RecuoEmpresa = 0, RecuoLogo = 0;
    bool LogoemCima = false, AlternaCoresProdutos = false, ImprimeContinuacaoDadosAdicionaisPrimeiraPagina = false;

    // A portrait page has no room for the EAN column: choosing it clears the option for good.
    bool ExibeEAN() const { return exibeEan_; }
    void SetExibeEAN(bool exibe) { exibeEan_ = exibe && TipoDANFE() != tiRetrato; }
    void SetTipoDANFE(TFiscTipoImpressao tipo) override;

    Relatorio desenhaNota(const TNFe& nota) override;
    Relatorio desenhaEvento(const TInfEventoCollectionItem& evento, const TNFe* nota) override;

protected:
    Relatorio abreModelo(const QString& nome) const override;
    virtual QString modeloDoDanfe() const { return "Report\\DANFE.fr3"; }

private:
    bool exibeEan_ = false;
};

// The same DANFE from a template of the company's choice.
class TFiscNFeDANFEFR : public TFiscNFeDANFeRL {
public:
    // One that is missing or cannot be read gives way to the delivered one. Events and voidings always take their own templates.
    QString FastFile;

protected:
    QString modeloDoDanfe() const override;
};
