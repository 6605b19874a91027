/*
 * Composes the texts and figures of a DANFE that depend on its options. ManterinfAdProd joins the
 * additions to an item's description, and ManterInformacoesDadosAdicionais joins the block of
 * additional data. The parts built here give an empty text when they have nothing to tell, so both
 * methods can simply concatenate. Item parts open with SeparadorDetalhamentos, while the invoice's
 * parts end with a break or separator; a new part must follow the same habit or it will run into
 * its neighbour. Vehicles, medicines, lots, weapons and fuel pass through detalhes, which filters
 * their fields by option bits.
 */
#include "danfe_textos.h"

#include "dados_do_danfe.h"
#include "fiscal/nfe-model/access_key.h"
#include "platform/base/datas.h"
#include "platform/base/digitos.h"

using namespace danfe;

namespace {

// One candidate for the text. It needs both its option bit chosen and presente true; the first is
// the user's wish, the second tells whether the invoice has the value.
struct Detalhe {
    unsigned opcao;
    const char* titulo;
    QString valor;
    bool presente = true;
};

// Zero shares no bit with any option, so it can mark entries that are printed whatever was chosen.
constexpr unsigned sempre = 0;

// Keeps the order of the list, not that of the bits, and ends each entry with the separator. With
// dv_chassi | dv_xCor, that is 2 + 8 = 10, the chassis and the colour name pass, while dv_cCor
// fails because 10 & 4 is 0. The values of all entries are worked out before the call, even of
// those left out.
QString detalhes(unsigned escolhidos, const QString& separador, std::initializer_list<Detalhe> todos) {
    QString texto;
    for (const Detalhe& detalhe : todos)
        if (detalhe.presente && (detalhe.opcao == sempre || (escolhidos & detalhe.opcao)))
            texto += detalhe.titulo + detalhe.valor + separador;
    return texto;
}

QString n(int numero) { return QString::number(numero); }
// A whole of zero or less gives zero instead of a division: 25 of 200 gives 12.5, 25 of 0 gives 0.
Decimal percentual(const Decimal& parte, const Decimal& todo) { return todo > 0 ? parte * 100 / todo : Decimal(); }

// In the 44 digits of an access key the model follows state (2), year and month (4) and CNPJ (14),
// hence position 20. A key too short to have one converts to 0 and is titled as an NFe.
QString DescrModeloNFe(const QString& chave) {
    const int modelo = chave.mid(20, 2).toInt();
    return modelo == 59 ? "CFe-SAT Ref.:" : modelo == 65 ? "NFCe Ref.:" : "NFe Ref.:";
}

// Writes a kind's title once and lists its further values after it: two NFe keys and a CTe give
// "NFe Ref.:(a), (b), CTe Ref.:(c)". The caller's valor is composed even when executa is false, so
// it must be valid to build from empty data.
void MontaLadoALado(bool executa, QString& texto, const QString& titulo, const QString& valor) {
    if (!executa) return;
    texto += texto.isEmpty() ? titulo : texto.contains(titulo) ? QString(", ") : ", " + titulo;
    texto += "(" + valor + ")";
}

}  // namespace

// The base is stored before the fixed percentage is set again, because the other setter reads it.
// This second step clears the percentage when the choice moves away from ptPersonalizado.
void TFiscNFeDANFEClass::SetTributosPercentual(TnfPercentualTributos base) {
    baseDosTributos_ = base;
    SetTributosPercentualPersonalizado(percentualFixo_);
}

// Choose ptPersonalizado first: a percentage of 12 given while another base is in force is stored
// as 0.
void TFiscNFeDANFEClass::SetTributosPercentualPersonalizado(Currency fixo) {
    percentualFixo_ = baseDosTributos_ == ptPersonalizado ? fixo : Currency();
}

// The approximate taxes have their own option, ExibeTotalTributosItem, and therefore stay when
// ImprimeDetalhamentoEspecifico is off.
QString TFiscNFeDANFEClass::ManterinfAdProd(const TNFe& nota, int item) const {
    const QString texto = TFiscDFeDANFeReport::ManterinfAdProd(nota, item) + ManterValAprox(nota, item);
    if (!ImprimeDetalhamentoEspecifico) return texto;
    return texto + ManterVeiculos(nota, item) + ManterMedicamentos(nota, item) + ManterRastro(nota, item) + ManterArma(nota, item) +
           ManterCombustivel(nota, item);
}

QString TFiscNFeDANFEClass::ManterValAprox(const TNFe& nota, int item) const {
    const TProd& p = itemDe(nota, item).Prod;
    const TImposto& imposto = itemDe(nota, item).Imposto;
    if (!ExibeTotalTributosItem || imposto.vTotTrib == 0) return {};
    Currency base = p.vProd;
    // With ptValorNF the base approaches the item's share of the invoice total: 100 of product, 10
    // of freight and 5 of IPI make 115, so taxes of 23 are shown as 20%.
    if (baseDosTributos_ == ptValorNF) base += p.vFrete + p.vOutro + p.vSeg + imposto.IPI.vIPI + imposto.ICMS.vICMSST;
    const QString texto = SeparadorDetalhamentos() + "Val Aprox Tributos: " + dinheiro(imposto.vTotTrib);
    // Without a base there is no percentage to give, and the amount stands alone.
    return base == 0 ? texto : texto + " (" + dinheiro(imposto.vTotTrib * 100 / base) + "%)";
}

QString TFiscNFeDANFEClass::ManterVeiculos(const TNFe& nota, int item) const {
    const TveicProd& v = itemDe(nota, item).Prod.veicProd;
    // The chassis is what tells a vehicle from other products.
    if (v.chassi.isEmpty()) return {};
    const QString s = SeparadorDetalhamentos();
    // This separator parts the details from the text before them; those inside detalhes come after
    // each entry.
    return s +
           detalhes(DetVeiculos, s,
               {{dv_tpOp, "TIPO DA OPERAÇÃO: ", descricao(v.tpOP)}, {dv_chassi, "CHASSI: ", v.chassi}, {dv_cCor, "CÓDIGO DA COR: ", v.cCor},
                   {dv_xCor, "NOME DA COR: ", v.xCor}, {dv_pot, "POTÊNCIA DO MOTOR: ", v.pot}, {dv_cilin, "CILINDRADAS: ", v.Cilin},
                   {dv_pesoL, "PESO LÍQUIDO: ", v.pesoL}, {dv_pesoB, "PESO BRUTO: ", v.pesoB}, {dv_nSerie, "NÚMERO DE SÉRIE: ", v.nSerie},
                   {dv_tpComb, "COMBUSTÍVEL: ", VeiculosCombustivelStr(v.tpComb)}, {dv_nMotor, "NÚMERO DO MOTOR: ", v.nMotor},
                   {dv_CMT, "CAP. MÁX. TRAÇÃO: ", v.CMT}, {dv_dist, "DISTÂNCIA ENTRE EIXOS: ", v.dist},
                   {dv_anoMod, "ANO DO MODELO: ", n(v.anoMod)}, {dv_anoFab, "ANO DE FABRICAÇÃO: ", n(v.anoFab)},
                   {dv_tpPint, "TIPO DE PINTURA: ", v.tpPint}, {dv_tpVeic, "TIPO DE VEÍCULO: ", VeiculosTipoStr(v.tpVeic)},
                   {dv_espVeic, "ESPÉCIE DO VEÍCULO: ", VeiculosEspecieStr(v.espVeic)}, {dv_VIN, "VIN (CHASSI): ", VeiculosVinStr(v.VIN)},
                   {dv_condVeic, "CONDIÇÃO DO VEÍCULO: ", descricao(v.condVeic)}, {dv_cMod, "CÓDIGO MARCA MODELO: ", v.cMod},
                   {dv_cCorDENATRAN, "CÓDIGO COR DENATRAN: ", VeiculosCorDENATRANStr(v.cCorDENATRAN)},
                   {dv_lota, "CAPACIDADE MÁXIMA DE LOTAÇÃO: ", n(v.lota)}, {dv_tpRest, "RESTRIÇÃO: ", VeiculosRestricaoStr(v.tpRest)}});
}

QString TFiscNFeDANFEClass::ManterMedicamentos(const TNFe& nota, int item) const {
    const auto& medicamentos = itemDe(nota, item).Prod.med;
    if (medicamentos.empty()) return {};
    // Before version 4 the medicine itself carries lot, quantity and dates. From 4 on its ANVISA
    // registration is printed instead, whatever DetMedicamentos says, and lots are left to
    // ManterRastro. The maximum price appears in both, if above zero.
    const bool antigo = nota.infNFe.Versao < 4;
    QString texto = SeparadorDetalhamentos();
    for (const auto& m : medicamentos)
        texto += detalhes(DetMedicamentos, SeparadorDetalhamentos(),
            {{sempre, "Registro ANVISA ", m.cProdANVISA, !antigo}, {dm_nLote, "LOTE: ", m.nLote, antigo},
                {dm_qLote, "QTD: ", comCasas(m.qLote, 3), antigo}, {dm_dFab, "FAB: ", formataData(m.dFab), antigo},
                {dm_dVal, "VAL: ", formataData(m.dVal), antigo}, {dm_vPMC, "PMC: R$", dinheiro(m.vPMC), m.vPMC > 0}});
    return texto;
}

QString TFiscNFeDANFEClass::ManterRastro(const TNFe& nota, int item) const {
    const auto& lotes = itemDe(nota, item).Prod.rastro;
    // Testing the options as well keeps a lone separator from being printed when no field of the
    // lots is chosen.
    if (DetRastros == 0 || lotes.empty()) return {};
    QString texto = SeparadorDetalhamentos();
    for (const auto& l : lotes)
        texto += detalhes(DetRastros, SeparadorDetalhamentos(),
            {{dr_nLote, "LOTE: ", l.nLote}, {dr_qLote, "QTD: ", comCasas(l.qLote, 3)}, {dr_dFab, "FAB: ", formataData(l.dFab)},
                {dr_dVal, "VAL: ", formataData(l.dVal)}, {dr_cAgreg, "C.AGREGAÇÃO: ", l.cAgreg, !l.cAgreg.isEmpty()}});
    return texto;
}

QString TFiscNFeDANFEClass::ManterArma(const TNFe& nota, int item) const {
    const auto& armas = itemDe(nota, item).Prod.arma;
    if (armas.empty()) return {};
    // One leading separator serves all the weapons, since each entry already ends with its own.
    QString texto = SeparadorDetalhamentos();
    for (const auto& a : armas)
        texto += detalhes(DetArmamentos, SeparadorDetalhamentos(),
            {{da_tpArma, "TIPO DE ARMA: ", descricao(a.tpArma)}, {da_nSerie, "No. SÉRIE ARMA: ", a.nSerie},
                {da_nCano, "No. SÉRIE CANO: ", a.nCano}, {da_descr, "DESCRIÇÃO ARMA: ", a.descr}});
    return texto;
}

QString TFiscNFeDANFEClass::ManterCombustivel(const TNFe& nota, int item) const {
    const TComb& c = itemDe(nota, item).Prod.comb;
    // A positive ANP code is what tells a fuel from other products.
    if (c.cProdANP <= 0) return {};
    const QString s = SeparadorDetalhamentos();
    // The three CIDE entries stand or fall together with the calculation base, besides needing
    // their own bits.
    const bool cide = c.CIDE.qBCProd > 0;
    const QString texto =
        s + detalhes(DetCombustiveis, s,
                {{dc_cProdANP, "CÓD. PRODUTO ANP: ", n(c.cProdANP)}, {dc_CODIF, "AUTORIZAÇÃO/CODIF: ", c.CODIF, !c.CODIF.isEmpty()},
                    {dc_qTemp, "QTD. FATURADA TEMP. AMBIENTE: ", comCasas(c.qTemp, 4), c.qTemp > 0},
                    {dc_UFCons, "UF DE CONSUMO: ", c.UFcons}, {dc_qBCProd, "BASE DE CÁLCULO CIDE: ", comCasas(c.CIDE.qBCProd, 4), cide},
                    {dc_vAliqProd, "ALÍQUOTA CIDE: ", comCasas(c.CIDE.vAliqProd, 4), cide},
                    {dc_vCIDE, "VALOR CIDE: ", dinheiro(c.CIDE.vCIDE), cide}});
    const Tencerrante& e = c.encerrante;
    if (e.nBico <= 0) return texto;
    // The pump readings follow no option: 0 chooses no bit and each entry is marked sempre. They
    // depend on a positive nozzle number, tested above, and the pump is left out when it has no
    // number.
    return texto + detalhes(0, s,
                       {{sempre, "ENCERRANTE", {}}, {sempre, "BICO: ", n(e.nBico)}, {sempre, "BOMBA: ", n(e.nBomba), e.nBomba > 0},
                           {sempre, "TANQUE: ", n(e.nTanque)}, {sempre, "NO INÍCIO: ", comCasas(e.vEncIni, 3)},
                           {sempre, "NO FINAL: ", comCasas(e.vEncFin, 3)}});
}

// The result is money or a percentage according to ImprimeDescPorPercentual, so whoever prints it
// must look at the same option. A discount of 5 on 4 units at 10 gives 12.5; a zero in any of the
// three gives 0.
Decimal TFiscNFeDANFEClass::ManterVDesc(Currency vDesc, const Decimal& vUnCom, const Decimal& qCom) const {
    if (!ImprimeDescPorPercentual) return vDesc;
    return vDesc > 0 && vUnCom > 0 && qCom > 0 ? percentual(vDesc, vUnCom * qCom) : Decimal();
}

// Takes the discount of the whole invoice, not of an item, so the column is there for all rows or
// for none.
bool TFiscNFeDANFEClass::ManterColunaDesconto(Currency descontoDaNota) const {
    return ImprimeDescAcrescItem == idaiSempre || (ImprimeDescAcrescItem == idaiComValor && descontoDaNota > 0);
}

// The fixed percentage is returned without looking at the amounts. Otherwise taxes of 30 give 15
// on products of 200, or 12.5 on an invoice of 240 with ptValorNF.
Decimal TFiscNFeDANFEClass::ManterVTribPerc(Currency vTotTrib, Currency vProd, Currency vNF) const {
    if (baseDosTributos_ == ptPersonalizado) return percentualFixo_;
    return percentual(vTotTrib, baseDosTributos_ == ptValorNF ? vNF : vProd);
}

QString TFiscNFeDANFEClass::ManterDocreferenciados(const TNFe& nota) const {
    if (!ExibeDadosDocReferenciados) return {};
    QString texto;
    // Each kind of reference has its own test of presence, and MontaLadoALado skips those that an
    // entry does not fill.
    for (const auto& ref : nota.Ide.NFref) {
        const auto& [ecf, nf, nfp] = std::tie(ref.RefECF, ref.RefNF, ref.RefNFP);
        MontaLadoALado(!ref.refNFe.isEmpty(), texto, DescrModeloNFe(ref.refNFe), FormatarChaveAcesso(ref.refNFe));
        MontaLadoALado(!ref.refCTe.isEmpty(), texto, "CTe Ref.:", FormatarChaveAcesso(ref.refCTe));
        MontaLadoALado(
            ecf.modelo != ECFModRefVazio, texto, "ECF Ref.:", "modelo: " + codigo(ecf.modelo) + " ECF: " + ecf.nECF + " COO: " + ecf.nCOO);
        MontaLadoALado(!nf.CNPJ.isEmpty(), texto, "NF Ref.:",
            "série: " + n(nf.serie) + " número: " + n(nf.nNF) + " emit: " + formataCpfCnpj(nf.CNPJ) + " modelo: " + n(nf.modelo));
        MontaLadoALado(nfp.nNF > 0, texto, "NFP Ref.:",
            "série: " + n(nfp.serie) + " número: " + n(nfp.nNF) + " modelo: " + nfp.modelo + " emit: " + formataCpfCnpj(nfp.CNPJCPF) +
                " IE: " + nfp.IE + " UF: " + CUFtoUF(nfp.cUF));
    }
    return texto.isEmpty() ? texto : texto + SeparadorDetalhamentos();
}

// Any tpEmis other than teNormal and teDPEC gets the general notice; teDPEC alone adds start and
// reason.
QString TFiscNFeDANFEClass::ManterContingencia(const TNFe& nota) const {
    const QString q = CaractereQuebraDeLinha();
    if (nota.Ide.tpEmis == teNormal) return {};
    if (nota.Ide.tpEmis != teDPEC) return "DANFE EM CONTINGÊNCIA, IMPRESSO EM DECORRÊNCIA DE PROBLEMAS TÉCNICOS" + q;
    return "DANFE IMPRESSO EM CONTINGÊNCIA - DPEC REGULARMENTE RECEBIDA PELA RECEITA FEDERAL DO BRASIL" + q +
           "DATA/HORA INÍCIO: " + formataDataHora(nota.Ide.dhCont).leftJustified(1) + q +
           "MOTIVO CONTINGÊNCIA: " + nota.Ide.xJust.leftJustified(1) + q;
}

// Printed here just for authorised invoices on a security form; for others the text is empty.
QString TFiscNFeDANFEClass::ManterProtocolo(const TNFe& nota) const {
    if (!emFormularioDeSeguranca(nota) || situacaoDe(nota.procNFe.cStat) != Situacao::Autorizada) return {};
    return "PROTOCOLO DE AUTORIZAÇÃO DE USO: " + nota.procNFe.nProt + " " + formataDataHora(nota.procNFe.dhRecbto) +
           CaractereQuebraDeLinha();
}

QString TFiscNFeDANFEClass::ManterSuframa(const TNFe& nota) const {
    if (nota.Dest.ISUF.isEmpty() || !ExibeDadosInscricaoSuframa) return {};
    return "INSCRIÇÃO SUFRAMA: " + nota.Dest.ISUF + CaractereQuebraDeLinha();
}

QString TFiscNFeDANFEClass::ManterPagamentos(const TNFe& nota) const {
    if (ExibeCampoDePagamento != eipAdicionais || nota.pag.empty()) return {};
    QStringList pagamentos;
    for (const auto& p : nota.pag) pagamentos << FormaPagamentoToDescricao(p.tPag, p.xPag) + " R$" + dinheiro(p.vPag);
    return "Pagamento(s): (" + pagamentos.join(", ") + ")" + SeparadorDetalhamentos();
}

QString TFiscNFeDANFEClass::ManterInformacoesDadosAdicionais(const TNFe& nota) const {
    QString complementares = ManterInfCompl(nota);
    const QString contingencia = ManterContingencia(nota), quebra = CaractereQuebraDeLinha();
    // ManterContingencia ends with a break but does not begin with one, so the break between the
    // two is added here, unless the complementary text already ends with it.
    if (!complementares.isEmpty() && !contingencia.isEmpty() && !complementares.endsWith(quebra)) complementares += quebra;
    // comQuebras runs once over the joined text, so the parts need not call it themselves.
    return comQuebras(ManterProtocolo(nota) + ManterSuframa(nota) + ManterPagamentos(nota) + ManterDocreferenciados(nota) +
                      ManterInfAdFisco(nota) + ManterObsFisco(nota) + ManterProcreferenciado(nota) + ManterInfContr(nota) + complementares +
                      contingencia);
}
