// One table of invoices that between them use every group and every tax situation. Each must be written without an alert, pass the
// authority's schema, and come back from its XML with all that it held.

#include <QTest>

#include "fiscal/nfe-model/testing/sample_invoices.h"
#include "platform/base/caminhos.h"
#include "platform/testing/teste.h"
#include "platform/xml/esquema.h"

namespace {

// 1.01, 2.02, 3.03...: values that cannot be taken for one another.
template <class... Quantias>
void preenche(Quantias&... quantias) {
    // Starts again at each call, so amounts are distinct only within one call. The fold runs from
    // left to right and deBruto counts ten-thousandths: the third argument gets 30300, which is
    // 3.03.
    int vez = 0;
    ((quantias = Currency::deBruto(10100 * ++vez)), ...);
}

void identificacaoCompleta(TNFe& nfe) {
    TIde& ide = nfe.Ide;
    // The start of contingency, dhCont, lies a minute before the issue and goes together with
    // xJust and the contingency value of tpEmis below.
    ide.dSaiEnt = ide.dEmi.addSecs(3600), ide.dhCont = ide.dEmi.addSecs(-60), ide.dPrevEntrega = diaDeTeste.addDays(3);
    ide.xJust = "SEM COMUNICACAO COM A SEFAZ";
    ide.tpEmis = teSVCAN, ide.indIntermed = iiOperacaoComIntermediador, ide.indPres = pcInternet, ide.idDest = doInterestadual;
    // One entry for each kind of reference, because an entry stands for a single document: three
    // by key, then an invoice, a producer's invoice and a receipt printer.
    ide.NFref.resize(6);
    ide.NFref[0].refNFe = ide.NFref[1].refNFeSig = ide.NFref[2].refCTe = chaveDeTeste;
    ide.NFref[3].RefNF = {35, "2403", cnpjDeTeste, 1, 2, 345};
    ide.NFref[4].RefNFP = {35, "2402", cpfDeTeste, "ISENTO", "4", 3, 678};
    ide.NFref[5].RefECF = {ECFModRef2D, "001", "000123"};
    nfe.Emit.IEST = "123456", nfe.Emit.IM = "778899", nfe.Emit.CNAE = "4711302";
    nfe.Avulsa = {cnpjDeTeste, "SEFAZ", "77", "JOAO", "1122223333", "SP", "9", diaDeTeste, 5, "POSTO 1", diaDeTeste.addDays(1)};
    // This case runs with ValidarInscricoes on, so the registration has to satisfy the rule of its
    // state; an invented number would raise an alert and fail the case.
    nfe.Dest.CNPJCPF = cnpjDeTeste, nfe.Dest.indIEDest = inContribuinte, nfe.Dest.IE = "110042490114";
    nfe.Dest.ISUF = "123456789", nfe.Dest.IM = "42";
    nfe.Retirada = {cnpjDeTeste, "DEPOSITO", "RUA A", "1", "FUNDOS", "BRAS", 3550308, "SAO PAULO", "SP", 3001000, 1058, "BRASIL",
        "1144445555", "a@example.com", "123456"};
    // Half empty on purpose, where Retirada above is full: what is absent from the XML must come
    // back as the same empty strings and zeros.
    nfe.Entrega = {cpfDeTeste, "", "RUA B", "2", "", "LAPA", 3304557, "RIO DE JANEIRO", "RJ", 0, 0, "", "", "", ""};
    nfe.autXML = {{cnpjDeTeste}, {cpfDeTeste}};
}

void produtosCompletos(TNFe& nfe) {
    // These references point into Det and are used only before the first novoItem below, because a
    // growing list can move its items.
    TDetCollectionItem& item = nfe.Det[0];
    TProd& produto = item.Prod;
    produto.cBarra = "INT-1", produto.cBarraTrib = "INT-2", produto.NVE = {"AA0001", "BB0002"}, produto.CEST = "1702000";
    produto.indEscala = ieNaoRelevante, produto.CNPJFab = cnpjDeTeste, produto.cBenef = "SP000001", produto.EXTIPI = "01";
    produto.CredPresumido = {{"SP000002", 1.2345_c, 3}};
    // Twenty-one significant digits, more than a double can hold, so a detour through floating
    // point on the way out or back would break the comparison.
    produto.vUnTrib = 12345678901.0123456789_d;
    preenche(produto.vFrete, produto.vSeg, produto.vDesc, produto.vOutro, item.pDevol, item.vIPIDevol, item.vItem);
    produto.IndTot = itNaoSomaTotalNFe, produto.indBemMovelUsado = tieSim, produto.tpCredPresIBSZFM = tcpBensCapital;
    produto.DI = {{"2612345678", diaDeTeste, "SANTOS", "SP", diaDeTeste.addDays(1), tvMaritima, 0, tiEncomenda, cnpjDeTeste, "RJ", "EXP1",
        {{1, 12345, "FAB", 2, "261234560"}}}};
    // This drawback number has eleven digits with the year in four, while the one in the DI above
    // has nine with the year in two; both lengths must get through.
    produto.detExport = {{"20261234560", "261234567001", chaveDeTeste, 1.2345_c}};
    produto.xPed = "PED-9", produto.nItemPed = "3", produto.nFCI = "B01F70AF-10BF-4B1F-848C-65FF57F616FE";
    produto.rastro = {{"L1", 1.234_c, diaDeTeste, diaDeTeste.addYears(1), "77"}};
    // Characters that XML reserves: they must be escaped when written and come back as they were.
    item.infAdProd = "A & B <C> \"D\"", item.obsCont = {"cor", "azul"}, item.obsFisco = {"a&b", "c"};
    item.DFeReferenciado = {chaveDeTeste, 7};

    // Vehicle, medicine, weapon and RECOPI number exclude one another within a product, so each
    // gets an item of its own.
    novoItem(nfe).Prod.veicProd = {toVendaDireta, "9BWZZZ377VT004251", "12", "AZUL", "120", "999", "1100", "1500", "S1", "16", "M1", "1.5",
        "2600", 2026, 2025, "M", 6, 1, "N", cvInacabado, "123456", "02", 5, 9};
    novoItem(nfe).Prod.med = {{"ISENTO", "RDC 1", "", 0, {}, {}, 19.90_c}};
    novoItem(nfe).Prod.arma = {{taUsoRestrito, "S1", "C1", "PISTOLA"}, {taUsoPermitido, "S2", "C2", "RIFLE"}};
    novoItem(nfe).Prod.nRECOPI = "20260305143000000087";
    // Sets the number by hand, so that it has to travel through the XML and cannot simply be
    // counted from the position in the list.
    nfe.Det.back().Prod.nItem = 9;
}

// Takes the group and not the invoice, so that one case can fill a new item with it and the
// consumer case the first item.
void combustivel(TComb& comb) {
    comb.cProdANP = 210203001, comb.descANP = "GLP", comb.pGLP = 100, comb.CODIF = "123", comb.UFcons = "SP";
    preenche(comb.pGNn, comb.vPart, comb.qTemp, comb.pBio, comb.CIDE.qBCProd, comb.CIDE.vAliqProd, comb.CIDE.vCIDE);
    comb.encerrante = {1, 2, 3, 1000.123_c, 1010.456_c};
    comb.origComb = {{iiImportado, 35, 100}};
}

void gruposFinais(TNFe& nfe) {
    TICMSTot& t = nfe.Total.ICMSTot;
    // The figures do not add up: vProd is 12.12 and vNF 22.22. The cases expect no alert even so,
    // and the distinct values reveal two totals that were swapped.
    preenche(t.vBC, t.vICMS, t.vICMSDeson, t.vFCPUFDest, t.vICMSUFDest, t.vICMSUFRemet, t.vFCP, t.vBCST, t.vST, t.vFCPST, t.vFCPSTRet,
        t.vProd, t.vFrete, t.vSeg, t.vDesc, t.vII, t.vIPI, t.vIPIDevol, t.vPIS, t.vCOFINS, t.vOutro, t.vNF, t.vTotTrib, t.vICMSMono,
        t.vICMSMonoReten, t.vICMSMonoRet, t.qBCMono, t.qBCMonoReten, t.qBCMonoRet);
    nfe.Total.retTrib = {1, 2, 3, 4, 5, 6, 7};
    // The second volume is empty and must still come back, since this case compares the whole
    // invoice. Wagon and ferry exclude the vehicle and are tested in other cases.
    nfe.Transp = {mfContaTerceiros, {cnpjDeTeste, "RAPIDO SA", "ISENTO", "RUA C", "SANTOS", "SP"}, {1, 2, 3.1234_c, 4, "5352", 3550308},
        {"ABC1D23", "SP", "77"}, {{2, "CAIXA", "X", "1-2", 1.234_c, 2.345_c, {{"L1"}, {"L2"}}}, {}}, {{"XYZ9876", "RJ", ""}}, "", ""};
    nfe.Cobr = {{"F1", 10, 0, 10}, {{"001", diaDeTeste.addDays(30), 4}, {"002", diaDeTeste.addDays(60), 6}}};
    // Added to the payments of the sample invoice. The list itself also carries a field, the
    // change vTroco set below.
    nfe.pag.push_back(
        {fpOutro, "PERMUTA", 3, tiPagIntegrado, cnpjDeTeste, bcElo, "A1", ipPrazo, diaDeTeste, cnpjDeTeste, "SP", cnpjDeTeste, "T1"});
    nfe.pag.vTroco = 3;
    nfe.infIntermed = {cnpjDeTeste, "LOJA1"};
    nfe.InfAdic = {"AO FISCO", "AO CLIENTE", {{"a", "1"}, {"b", "2"}}, {{"c", "3"}}, {{"P1", ipCONFAZ, taConvenioICMS}}};
    nfe.compra = {"E1", "P1", "C1"};
    nfe.cana = {"2025/2026", "03/2026", {{1, 1.0123456789_d}, {31, 2}}, 3, 4, 7, {{"TAXA", 1}}, 9, 1, 8};
    // Number and hash of the CSRT stay empty here; the case vagao-e-csrt passes them through the
    // writer's options instead.
    nfe.infRespTec = {cnpjDeTeste, "ANA", "ana@example.com", "1155556666", 0, ""};
    nfe.agropecuario.defensivo = {{"R1", cpfDeTeste}};
}

void icmsCompleto(TICMS& i) {
    preenche(i.pRedBC, i.vBC, i.pICMS, i.vICMS, i.pMVAST, i.pRedBCST, i.vBCST, i.pICMSST, i.vICMSST, i.pBCOp, i.vBCSTRet, i.vICMSSTRet,
        i.pCredSN, i.vCredICMSSN, i.vBCSTDest, i.vICMSSTDest, i.vICMSDeson, i.vICMSOp, i.pDif, i.vICMSDif, i.vBCFCP, i.pFCP, i.vFCP,
        i.vBCFCPST, i.pFCPST, i.vFCPST, i.vBCFCPSTRet, i.pFCPSTRet, i.vFCPSTRet, i.pST, i.pRedBCEfet, i.vBCEfet, i.pICMSEfet, i.vICMSEfet,
        i.vICMSSubstituto, i.vICMSSTDeson, i.vFCPDif, i.vFCPEfet, i.pFCPDif, i.adRemICMS, i.vICMSMono, i.adRemICMSReten, i.vICMSMonoReten,
        i.vICMSMonoDif, i.adRemICMSRet, i.vICMSMonoRet, i.qBCMono, i.qBCMonoReten, i.pRedAdRem, i.vICMSMonoOp, i.qBCMonoRet);
    i.UFST = "RJ", i.cBenefRBC = "SP000003", i.motDesICMS = i.motDesICMSST = mdiOutros, i.indDeduzDeson = tieNao;
}

// Each situation twice: with every amount filled, and with none.
template <class Situacao>
void itensDoIcms(TNFe& nfe, Situacao TICMS::*campo, std::initializer_list<Situacao> situacoes) {
    for (const Situacao situacao : situacoes)
        for (const bool completo : {true, false}) {
            // Clears the ICMS that novoItem brings along, so that the item holds nothing but what
            // is set here. The pointer to member lets the same loop serve CST and CSOSN.
            TICMS& icms = novoItem(nfe).Imposto.ICMS = {};
            icms.*campo = situacao;
            // Needed even in the item without amounts, because the group of the shared ICMS
            // requires this state.
            icms.UFST = "RJ";
            if (completo) icmsCompleto(icms);
        }
}

// Nineteen situations make 38 further items. Members with the same code, such as cst90 and
// cstPart90, are told apart in the XML by the group that holds them.
void todosOsCsts(TNFe& nfe) {
    itensDoIcms(nfe, &TICMS::CST,
        {cst00, cst02, cst10, cst15, cst20, cst30, cst40, cst41, cst50, cst51, cst53, cst60, cst61, cst70, cst90, cstPart10, cstPart90,
            cstRep41, cstRep60});
}

void todosOsCsosns(TNFe& nfe) {
    // The sample's items go, since they were made for the normal regime, and CRT changes with
    // them. The result is 22 items: ten CSOSNs and cst61, twice each.
    nfe.Det.clear();
    nfe.Emit.CRT = crtSimplesNacional;
    itensDoIcms(nfe, &TICMS::CSOSN, {csosn101, csosn102, csosn103, csosn201, csosn202, csosn203, csosn300, csosn400, csosn500, csosn900});
    itensDoIcms(nfe, &TICMS::CST, {cst61});
}

void outrosImpostos(TNFe& nfe) {
    for (const auto& linha : codigos<TCSTPis>) {
        TImposto& imposto = novoItem(nfe).Imposto;
        // Relies on the order of the enum: pis04 to pis09 are the untaxed situations. Of the taxed
        // ones, 03 and 99 are calculated by quantity, the others by percentage.
        const bool tributado = linha.membro < pis04 || linha.membro > pis09, porQuantidade = linha.membro == pis03 || linha.membro == pis99;
        // Both serve as factors of 0 or 1 that blank the fields of the other method. With pis01
        // PIS gets 10, 2, 3, 0, 0; with pis03 it gets 0, 0, 3, 4, 5; with pis04 only zeros.
        const int valor = tributado && !porQuantidade, quantidade = porQuantidade;
        imposto.PIS = {linha.membro, 10 * valor, 2 * valor, 3 * tributado, 4 * quantidade, 5 * quantidade};
        // The cast takes for granted that both enums list their situations in the same order.
        imposto.COFINS = {TCSTCofins(linha.membro), 20 * valor, 6 * valor, 7 * tributado, 0, 8 * quantidade, 9 * quantidade};
    }
    for (const auto& linha : codigos<TnfCstIpi>) novoItem(nfe).Imposto.IPI = {"", cnpjDeTeste, "S1", 2, "999", linha.membro, 0, 0, 0, 0, 0};
    // Taken only after the loops have added their items, and not used again once novoItem is
    // called below.
    TImposto& primeiro = nfe.Det[0].Imposto;
    primeiro.vTotTrib = 4;
    primeiro.IPI = {"", "", "", 0, "1", ipi50, 10, 0, 0, 5, 0.5_c};
    primeiro.II = {1, 2, 3, 4};
    // PISST is given by base and percentage, COFINSST by quantity and amount per unit, so that
    // both forms are covered.
    primeiro.PISST = {1, 2, 0, 0, 3, ispPISSTCompoe};
    primeiro.COFINSST = {0, 0, 4, 5, 6, iscCOFINSSTNaoCompoe};
    primeiro.ICMSUFDest = {1, 2, 3, 4, 12, 100, 5, 6, 7};
    // IPI by unit: 2 times 1.2345 is 2.469, rounded to 2.47. The first item has it by percentage:
    // 5 percent of 10 is 0.5.
    novoItem(nfe).Imposto.IPI = {"", "", "", 0, "999", ipi99, 0, 2, 1.2345_c, 0, 2.47_c};
    // A service item: ISSQN takes the place of ICMS in the XML, which comoSeLida has to allow for.
    novoItem(nfe).Imposto.ISSQN = {
        1, 2, 3, 3550308, "14.01", ISSQNcSitTribVazio, 4, 5, 6, 7, iirSim, 8, iiIsencao, "S1", 3304557, 1058, "P1", iiNao};
    nfe.Total.ISSQNtot = {1, 2, 3, 4, 5, diaDeTeste, 6, 7, 8, 9, 10, RTISSMEI};
}

TIBSCBS& itemDaReforma(TNFe& nfe, TCSTIBSCBS situacao) {
    TIBSCBS& imposto = novoItem(nfe).Imposto.IBSCBS;
    // The classification starts with the code of the situation, so "000" gives "000001". The
    // returned reference should be used up before another item is added.
    imposto.CST = situacao, imposto.cClassTrib = codigo(situacao) + "001";
    return imposto;
}

void reforma(TNFe& nfe) {
    // cst811 is left to reformaDaNFe, which adds it together with its adjustment group.
    for (const auto& linha : codigos<TCSTIBSCBS>)
        if (linha.membro != cstNenhum && linha.membro != cst811) itemDaReforma(nfe, linha.membro);
    TIBSCBS& tributado = itemDaReforma(nfe, cst200);
    // Apart from the rates 0.1 and 0.9, the numbers run from 1 to 21 across state, municipality
    // and CBS, so two fields exchanged between these look-alike groups would be noticed.
    tributado.gIBSCBS = {1, 2, {0.1_c, {3, 4}, {5}, {6, 7}, 8}, {9, {10, 11}, {12}, {13, 14}, 15}, {0.9_c, {16, 17}, {18}, {19, 20}, 21},
        {cst000, "000001", 1, 2, 3, 4, 5, 6}, {}};
    // The two credits each fill a different one of their last two amounts, which exclude one
    // another.
    tributado.indDoacao = tieSim, tributado.gEstornoCred = {100000, 2}, tributado.gCredPresOper = {1, cp04, {2, 3, 0}, {4, 0, 5}};
    itemDaReforma(nfe, cst620).gIBSCBSMono = {{0, 12, 2, 3, 4}, {5, 6, 7, 8, 9}, {10, 11, 12, 13, 14}, {15, 16, 17, 18}, 19, 20};
    itemDaReforma(nfe, cst810).gCredPresIBSZFM = {QDate(2026, 2, 1), tcpBensCapital, 3};
    nfe.Det[0].Imposto.ISel = {cstis000, "000001", 1, 2.1234_c, 3.1234_c, "UN", 4, 5};
    nfe.Ide.cMunFGIBS = 3304557;
    nfe.Total.ISTot.vIS = 5, nfe.Total.vNFTot = 99;
    nfe.Total.IBSCBSTot = {1, {{2, 3, 4}, {5, 6, 7}, 8, 9, 10}, {0, 0, 0, 14, 15}, {16, 17, 18, 19, 20, 21}, {22, 23}};
}

// Kept apart from reforma because the consumer invoice uses that one as well, without the groups
// added here.
void reformaDaNFe(TNFe& nfe) {
    nfe.Ide.gCompraGov = {tcgEstados, 1.2345_c, togFornecimento};
    nfe.Ide.gPagAntecipado = {chaveDeTeste, chaveDeTeste};
    itemDaReforma(nfe, cst000).gIBSCBS.gTribCompraGov = {1, 2, 3, 4, 5, 6};
    itemDaReforma(nfe, cst800).gTransfCred = {1, 2};
    itemDaReforma(nfe, cst811).gAjusteCompet = {QDate(2026, 1, 1), 1, 2};
}

void consumidor(TNFe& nfe) {
    nfe.Ide.modelo = 65, nfe.Ide.tpImp = tiNFCe, nfe.Ide.indFinal = cfConsumidorFinal;
    // An invoice without recipient reads back as inNaoContribuinte, so the emptied group needs
    // that value for the comparison to hold.
    nfe.Dest = {}, nfe.Dest.indIEDest = inNaoContribuinte;
    nfe.infNFeSupl = {"https://www.example.gov.br/qrcode?p=35260311222333000181650010000001231876543200|2|1|1|" + QString(40, u'A'),
        "www.example.gov.br/consulta"};
}

void estrangeiro(TNFe& nfe) {
    // The foreign document replaces CNPJ or CPF, so the sample's number has to go first.
    nfe.Dest.CNPJCPF.clear(), nfe.Dest.idEstrangeiro = "AB12345";
    nfe.Dest.EnderDest = {"MAIN ST", "1", "", "DOWNTOWN", 9999999, "EXTERIOR", "EX", 0, 2496, "ESTADOS UNIDOS", ""};
    nfe.exporta = {"", "", "SP", "SANTOS", "ARMAZEM 3"};
    nfe.Transp.balsa = "B1";
    nfe.agropecuario.guiaTransito = {"SP", tpgGTA, "A", "123"};
}

// What people type, and what builders leave half filled.
void comoDigitado(TNFe& nfe) {
    nfe.Emit.CNPJCPF = "11.222.333/0001-81", nfe.Emit.IEST = "12.345-6", nfe.Emit.EnderEmit.xPais = "BR", nfe.Emit.EnderEmit.fone = "(11)";
    // Typographic signs, a tab, outer blanks and a control character that XML 1.0 forbids. The two
    // cases that use this step differ in whether accents are removed.
    nfe.Dest.IE = "ISENTO", nfe.Dest.xNome = " João – “Zé”\t€ \x01 ";
    nfe.Ide.NFref.resize(2);
    // The first entry names two documents at once and the second names none.
    nfe.Ide.NFref[0].refNFe = "NFe" + chaveDeTeste, nfe.Ide.NFref[0].RefECF = {ECFModRef2D, "1", "2"};
    TProd& produto = nfe.Det[0].Prod;
    // Punctuation sits in codes made of digits, and the discount is above zero yet becomes 0.00
    // with two decimals.
    produto.NCM = "0402.99.00", produto.CEST = "17.020.00", produto.CFOP = "5.102", produto.cEAN = "", produto.vDesc = 0.004_c;
    nfe.Det[0].Imposto.PISST.pPis = 1;
    // Vehicle, trailers and wagon are all filled, although the schema lets a transport have only
    // one of these forms.
    nfe.Transp.veicTransp.UF = "SP", nfe.Transp.Reboque = {{"abc-1234", "", ""}, {}}, nfe.Transp.vagao = "V1";
    nfe.Cobr = {{"", 0, 0, 10}, {{"", {}, 10}}};
    nfe.pag[0].indPag = ipOutras;
    nfe.InfAdic.infCpl = "linha 1\r\n<![CDATA[x]]> linha 2\n", nfe.InfAdic.obsCont = {{" a ", "1"}};
    nfe.infRespTec = {"11.222.333/0001-81", "ANA", "ana@example.com", "(11) 5555-6666", 0, ""};
    itemDaReforma(nfe, cst410).indDoacao = tieNao;
    nfe.Det[0].Imposto.ISel = {cstis000, "000001", 1, 2, 0, "UN", 0, 5};
}

// Belongs after the steps that add items, because it removes some of them. In these layouts indPag
// is a field of the invoice, not of the payment.
void leiauteAntigo(TNFe& nfe, double versao) {
    nfe.infNFe.Versao = versao, nfe.Ide.indPag = ipPrazo;
    std::erase_if(nfe.Det, [](const auto& item) { return item.Imposto.ICMS.CST == cstRep60; });  // it had no group of its own
}

enum Volta { igual, soOQueCabe };  // the second holds values that its groups have no place for

// The steps run in the order listed, each on what the one before left. A row that gives no options
// gets the function that changes nothing.
struct Caso {
    const char* nome;
    Volta volta;
    std::vector<void (*)(TNFe&)> passos;
    void (*opcoes)(TNFeXmlWriterOptions&) = [](TNFeXmlWriterOptions&) {};
};

void forcaZeros(TNFeXmlWriterOptions& opcoes) { opcoes.ForcarGerarTagRejeicao938 = opcoes.ForcarGerarTagRejeicao906 = fgtSempre; }

// clang-format off
const Caso casos[] = {
    {"simples", igual, {}},
    {"identificacao", igual, {identificacaoCompleta}, [](auto& opcoes) { opcoes.ValidarInscricoes = true; }},
    {"produtos", igual, {produtosCompletos, [](TNFe& nfe) { combustivel(novoItem(nfe).Prod.comb); }}},
    {"grupos-finais", igual, {gruposFinais}},
    {"vagao-e-csrt", soOQueCabe, {gruposFinais, [](TNFe& nfe) { nfe.Transp = {}, nfe.Transp.vagao = "V1"; }},
     [](auto& opcoes) { opcoes.IdCSRT = 1, opcoes.CSRT = "SEGREDO"; }},
    {"exportacao", igual, {estrangeiro}},
    {"icms-normal", soOQueCabe, {todosOsCsts}},
    {"icms-zeros", soOQueCabe, {todosOsCsts, [](TNFe& nfe) { nfe.Ide.cUF = 33, nfe.Ide.indFinal = cfConsumidorFinal; }}, forcaZeros},
    {"icms-simples", soOQueCabe, {todosOsCsosns}},
    {"outros-impostos", igual, {outrosImpostos}, [](auto& opcoes) { opcoes.ValidarListaServicos = true; }},
    {"reforma", igual, {reforma}},
    {"reforma-governo", igual, {reformaDaNFe}},
    {"nota-de-debito", soOQueCabe, {reformaDaNFe, [](TNFe& nfe) { nfe.Ide.finNFe = fnDebito, nfe.Ide.tpNFDebito = tdMultaJuros; }}},
    {"nota-de-credito", soOQueCabe, {reforma, [](TNFe& nfe) { nfe.Ide.finNFe = fnCredito, nfe.Ide.tpNFCredito = tcRetorno; }}},
    {"nfce", igual, {consumidor, [](TNFe& nfe) { combustivel(nfe.Det[0].Prod.comb); }}},
    {"nfce-simples-reforma", soOQueCabe, {consumidor, reforma, [](TNFe& nfe) {
        nfe.Emit.CRT = crtMEI, nfe.Ide.tpAmb = taHomologacao, nfe.Dest.CNPJCPF = cpfDeTeste;
        // Must follow reforma, so that the items added there also get a CSOSN, which is what an
        // issuer with crtMEI uses.
        for (auto& item : nfe.Det) item.Imposto.ICMS.CSOSN = csosn102, item.Imposto.PIS = {};
    }}},
    {"nfce-estrangeiro", soOQueCabe, {consumidor, [](TNFe& nfe) { nfe.Dest.EnderDest = nfe.Emit.EnderEmit, nfe.Dest.EnderDest.UF = "EX"; }}},
    {"autorizada", igual, {[](TNFe& nfe) { nfe.procNFe = protocoloDeTeste(chaveDeTeste), nfe.procNFe.xMsg = "AVISO"; }}},
    {"digitada", soOQueCabe, {comoDigitado}},
    {"digitada-com-acentos", soOQueCabe, {comoDigitado}, [](auto& opcoes) { opcoes.RetirarAcentos = false; }},
    {"leiaute-310", soOQueCabe, {consumidor, todosOsCsts, outrosImpostos, [](TNFe& nfe) { leiauteAntigo(nfe, 3.1); }}},
    {"leiaute-200", soOQueCabe, {identificacaoCompleta, todosOsCsts, [](TNFe& nfe) { leiauteAntigo(nfe, 2); }}},
};
// clang-format on

// A read item has "none" in the codes that its group lacks, a new one their first member.
void comoSeLida(TNFe& nfe) {
    for (auto& item : nfe.Det) {
        TICMS& icms = item.Imposto.ICMS;
        icms.modBCST = dbisNenhum, icms.motDesICMS = icms.motDesICMSST = mdiNenhum;
        // A service item has no ICMS group to read, so it keeps the values of a new one; this must
        // come after the line above, which would otherwise set "none".
        if (!item.Imposto.ISSQN.cListServ.isEmpty()) icms = {};
    }
}

}  // namespace

class TestNFeDocuments : public QObject {
    Q_OBJECT

    std::optional<EsquemaXml> esquemaDaNota_, esquemaDaProcessada_;

private slots:
    void initTestCase() {
        // Without the folder both schemas stay unset, and the cases still run their other checks.
        if (pastaDosEsquemas().isEmpty()) return;
        esquemaDaNota_ = EsquemaXml::daPasta(pastaDosEsquemas(), "nfe_v4.00.xsd");
        esquemaDaProcessada_ = EsquemaXml::daPasta(pastaDosEsquemas(), "procNFe_v4.00.xsd");
    }

    void documento_data() {
        // The column holds an index, because a struct of our own would first have to be registered
        // with Qt's meta types.
        QTest::addColumn<int>("posicao");
        for (int i = 0; i < int(std::size(casos)); ++i) QTest::newRow(casos[i].nome) << i;
    }

    // Builds the sample, applies the steps, writes, validates, reads and writes again. The second
    // XML must equal the first byte for byte in every case; that the invoice read equals the one
    // built is asked only of those marked igual.
    void documento() {
        QFETCH(int, posicao);
        const Caso& caso = casos[posicao];
        TNFe nfe = notaSimples();
        // The schema demands a signature element. It is put on before the steps change the
        // invoice, so its presence matters here and not its agreement with the content.
        assinaDeMentira(nfe);
        for (const auto passo : caso.passos) passo(nfe);
        TNFeXmlWriterOptions opcoes;
        caso.opcoes(opcoes);

        const XmlGerado gerado = GerarXml(nfe, opcoes);
        // Stored before the first check, since a failing check leaves the function and the file is
        // then what one wants to look at.
        gravaArquivo(artefato(QString("nfe/%1.xml").arg(caso.nome)), gerado.xml);
        QVERIFY2(gerado.alertas.isEmpty(), qPrintable(gerado.alertas.join(u'\n')));
        // The schemas loaded are those of layout 4.00, so older layouts are checked only by the
        // round trip.
        if (esquemaDaNota_ && nfe.infNFe.Versao == 4) {
            // An invoice with a protocol number is written inside the envelope of a processed one,
            // which has its own schema.
            const QStringList faltas = (nfe.procNFe.nProt.isEmpty() ? esquemaDaNota_ : esquemaDaProcessada_)->valida(gerado.xml);
            QVERIFY2(faltas.isEmpty(), qPrintable(faltas.join(u'\n')));
        }

        TNFe lida = LerXml(gerado.xml);
        // Only now, after writing: done earlier, the adjustment would change the XML under test.
        comoSeLida(nfe);
        if (caso.volta == igual) QVERIFY(lida == nfe);
        QCOMPARE(GerarXml(lida, opcoes).xml, gerado.xml);
        // Stands last so that the other checks have already had their say; the case then shows as
        // skipped, not as passed.
        if (!esquemaDaNota_ && nfe.infNFe.Versao == 4) QSKIP("not checked against the schema, which is not at hand");
    }

    // The schema lets most of them be absent, so it would not miss one that no group writes.
    void todoCampoDoIcmsTemLugar() {
        // Both regimes are needed, as fields such as pCredSN occur only in CSOSN groups. Zero asks
        // for an invoice without items of its own.
        TNFe normal = notaSimples(0), simples = notaSimples(0);
        todosOsCsts(normal);
        todosOsCsosns(simples);
        const QByteArray xml = GerarXml(normal).xml + GerarXml(simples).xml;
        // The sign in front ties the match to the start of a value, so 1.01 is not found inside
        // 51.01. The end stays open, so 1.0100 counts as well. On failure the number printed is
        // the field's place in icmsCompleto.
        for (int vez = 1; vez <= 51; ++vez)
            QVERIFY2(xml.contains('>' + Currency::deBruto(10100 * vez).comPonto(2).toLatin1()), QByteArray::number(vez));
    }
};

QTEST_GUILESS_MAIN(TestNFeDocuments)
#include "test_nfe_documents.moc"
