/*
 * Holds the options of a DANFE and declares the methods that turn them, together with an invoice,
 * into texts and figures. The Det fields are sets of bits that choose which details of vehicles,
 * medicines, weapons, fuel and lots appear in an item's description. ManterinfAdProd gathers the
 * texts of an item, and ManterInformacoesDadosAdicionais those of the whole invoice. These methods
 * are const and read the options at the time of the call, so the options have to be set before
 * printing.
 */
#pragma once

#include "danfe_base.h"

// clang-format off
// The members of the sets below are bits: DetVeiculos = dv_chassi | dv_xCor.
enum TDetVeiculo : unsigned {
    // Each member needs a bit of its own, because detalhes tests them one by one with &. A new one
    // takes the next free bit, 1 << 24, and also an entry in ManterVeiculos, or choosing it has no
    // effect.
    dv_tpOp = 1 << 0, dv_chassi = 1 << 1, dv_cCor = 1 << 2, dv_xCor = 1 << 3, dv_pot = 1 << 4, dv_cilin = 1 << 5, dv_pesoL = 1 << 6,
    dv_pesoB = 1 << 7, dv_nSerie = 1 << 8, dv_tpComb = 1 << 9, dv_nMotor = 1 << 10, dv_CMT = 1 << 11, dv_dist = 1 << 12,
    dv_anoMod = 1 << 13, dv_anoFab = 1 << 14, dv_tpPint = 1 << 15, dv_tpVeic = 1 << 16, dv_espVeic = 1 << 17, dv_VIN = 1 << 18,
    dv_condVeic = 1 << 19, dv_cMod = 1 << 20, dv_cCorDENATRAN = 1 << 21, dv_lota = 1 << 22, dv_tpRest = 1 << 23,
};
enum TDetMedicamento : unsigned { dm_nLote = 1, dm_qLote = 2, dm_dFab = 4, dm_dVal = 8, dm_vPMC = 16 };
enum TDetArmamento : unsigned { da_tpArma = 1, da_nSerie = 2, da_nCano = 4, da_descr = 8 };
enum TDetCombustivel : unsigned {
    dc_cProdANP = 1, dc_CODIF = 2, dc_qTemp = 4, dc_UFCons = 8, dc_CIDE = 16, dc_qBCProd = 32, dc_vAliqProd = 64, dc_vCIDE = 128,
};
enum TDetRastro : unsigned { dr_nLote = 1, dr_qLote = 2, dr_dFab = 4, dr_dVal = 8, dr_cAgreg = 16 };
// clang-format on

// What a DANFE tells of its invoice: the options, and the texts of the item description and of the additional data.
class TFiscNFeDANFEClass : public TFiscDFeDANFeReport {
public:
    TImprimirUnidQtdeValor ImprimeValor = iuComercial;
    // idaiSempre keeps the discount column even at zero; idaiComValor asks for a discount on the
    // invoice.
    TnfImprimeDescAcrescItem ImprimeDescAcrescItem = idaiSempre;
    bool ImprimeDetalhamentoEspecifico = true, ImprimeDescPorPercentual = false;

    TPosRecibo PosCanhoto = prCabecalho;
    TPosReciboLayout PosCanhotoLayout = prlPadrao;
    bool ExibeResumoCanhoto = true;
    QString TextoResumoCanhoto;

    // With eipAdicionais the payments are written into the additional data by ManterPagamentos.
    TnfInformacoesDePagamento ExibeCampoDePagamento = eipNunca;
    // The simplified DANFE leaves out fatura and duplicatas on a label, whatever these two say.
    bool ExibeCampoFatura = true, ExibeCampoDuplicata = true, ExibeDadosISSQN = false;
    bool ExibeDadosDocReferenciados = true, ExibeDadosInscricaoSuframa = true;
    bool ExpandirDadosAdicionaisAuto = false, Etiqueta = false;

    unsigned DetVeiculos = dv_chassi | dv_xCor | dv_nSerie | dv_tpComb | dv_nMotor | dv_anoMod | dv_anoFab;
    // ~0u sets every bit, so a member added to one of these four enums is printed by default,
    // while a new dv_ member stays off until it is added to DetVeiculos.
    unsigned DetMedicamentos = ~0u, DetArmamentos = ~0u, DetCombustiveis = ~0u, DetRastros = ~0u;

    // The fixed percentage is kept only while ptPersonalizado is chosen.
    TnfPercentualTributos TributosPercentual() const { return baseDosTributos_; }
    Currency TributosPercentualPersonalizado() const { return percentualFixo_; }
    void SetTributosPercentual(TnfPercentualTributos base);
    void SetTributosPercentualPersonalizado(Currency percentual);

    QString ManterinfAdProd(const TNFe& nota, int item) const override;
    QString ManterValAprox(const TNFe& nota, int item) const;
    QString ManterVeiculos(const TNFe& nota, int item) const;
    QString ManterMedicamentos(const TNFe& nota, int item) const;
    QString ManterRastro(const TNFe& nota, int item) const;
    QString ManterArma(const TNFe& nota, int item) const;
    QString ManterCombustivel(const TNFe& nota, int item) const;

    Decimal ManterVDesc(Currency vDesc, const Decimal& vUnCom, const Decimal& qCom) const;
    bool ManterColunaDesconto(Currency descontoDaNota) const;
    Decimal ManterVTribPerc(Currency vTotTrib, Currency vProd, Currency vNF) const;

    QString ManterDocreferenciados(const TNFe& nota) const;
    QString ManterContingencia(const TNFe& nota) const;
    QString ManterProtocolo(const TNFe& nota) const;
    QString ManterSuframa(const TNFe& nota) const;
    QString ManterPagamentos(const TNFe& nota) const;
    QString ManterInformacoesDadosAdicionais(const TNFe& nota) const;

private:
    TnfPercentualTributos baseDosTributos_ = ptValorProdutos;
    // Stays zero unless ptPersonalizado is chosen; ManterVTribPerc returns it unchanged.
    Currency percentualFixo_;
};
