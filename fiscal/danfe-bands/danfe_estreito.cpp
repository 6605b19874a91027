// The simplified DANFE on a roll, and the label.

#include <QRectF>

#include "dados_do_danfe.h"
#include "fiscal/nfe-model/access_key.h"
#include "leiautes_do_danfe.h"
#include "platform/base/datas.h"
#include "platform/base/digitos.h"
#include "platform/base/texto.h"

namespace danfe {
namespace {

// Gives three lines: the name, the address, then document and IE. City and state come out as
// "Santos/ SP". The caller supplies the document's title, since the issuer is shown with CNPJ and
// the recipient with CPF/CNPJ. The label " IE: " stays even where ie is empty.
QString emTresLinhas(
    const QString& nome, const TEnderecoNFe& e, const QString& tituloDoDocumento, const QString& documento, const QString& ie) {
    return nome + "\n" + e.xLgr + numeroNaRua(e.nro) + seHouver(", ", e.xCpl) + seHouver(", ", e.xBairro) + ", " + e.xMun + "/ " + e.UF +
           "\n" + tituloDoDocumento + formataCpfCnpj(documento) + " IE: " + ie;
}

// The status decides the title only for teNormal and teSCAN. For any other tpEmis the switch is
// fed Situacao::Outra and lands in the default, whose title ends in a colon, even where the
// invoice is already authorised.
QString tituloDoProtocolo(const TNFe& nota) {
    const bool normal = nota.Ide.tpEmis == teNormal || nota.Ide.tpEmis == teSCAN;
    switch (normal ? situacaoDe(nota.procNFe.cStat) : Situacao::Outra) {
        case Situacao::Autorizada:
            return "Protocolo de Autorização";
        case Situacao::Cancelada:
            return "Protocolo de Homologação de Cancelamento";
        case Situacao::Denegada:
            return "Protocolo de Denegação de Uso";
        default:
            return "Protocolo de Autorização:";
    }
}

// The order of the tests is the order of precedence, since one message has to stand for all that
// is true of the invoice. A security form comes before any status, and the test environment comes
// last: a cancelled invoice with taHomologacao says "NF-e CANCELADA".
QString mensagemDe(const TFiscNFeDANFeRL& opcoes, const TNFe& nota) {
    const Situacao situacao = situacaoDe(nota.procNFe.cStat);
    if (emFormularioDeSeguranca(nota)) return "DANFE em Contingencia - impresso em decorrencia de problemas tecnicos";
    if (situacao == Situacao::Outra) return nota.procNFe.xMotivo;
    if (situacao == Situacao::Denegada) return "NF-e DENEGADA";
    // NFeCancelada marks as cancelled an invoice whose own status still says authorised. It does
    // not override a denied one, which has returned above.
    if (situacao == Situacao::Cancelada || (opcoes.NFeCancelada && situacao == Situacao::Autorizada)) return "NF-e CANCELADA";
    return nota.Ide.tpAmb == taHomologacao ? "HOMOLOGAÇÂO - SEM VALOR FISCAL" : "";
}

// Fills what the roll and the label have in common: the variable temLogo and the record NOTA. Both
// public functions below call it first and then add their own data.
void preencheComum(Relatorio& relatorio, const TFiscNFeDANFeRL& opcoes, const TNFe& nota) {
    // std::tie makes a tuple of references, so the three names stand for the invoice's own parts
    // and nothing is copied.
    const auto& [emitente, dest, total] = std::tie(nota.Emit, nota.Dest, nota.Total.ICMSTot);
    relatorio.variavel("temLogo", temLogo(opcoes));
    relatorio.registro(
        "NOTA", {{"CHAVE", chaveDe(nota)}, {"CHAVE_EM_GRUPOS", FormatarChaveAcesso(chaveDe(nota))},
                    {"TITULO_DO_PROTOCOLO", tituloDoProtocolo(nota)}, {"PROTOCOLO", protocoloDe(opcoes, nota)},
                    {"FORMA", emFormularioDeSeguranca(nota) ? "CONTINGENCIA FS-DA" : "EMISSÃO NORMAL"}, {"TIPO", codigo(nota.Ide.tpNF)},
                    {"NUMERO", opcoes.numeroDaNota(nota)}, {"SERIE", comZeros(nota.Ide.serie, 3)},
                    {"EMISSAO", formataDataHora(nota.Ide.dEmi)}, {"MENSAGEM", mensagemDe(opcoes, nota)},
                    {"EMITENTE", emTresLinhas(opcoes.ManterNomeImpresso(emitente.xNome, emitente.xFant), emitente.EnderEmit,
                                     "CNPJ: ", emitente.CNPJCPF, emitente.IE)},
                    {"DESTINATARIO", emTresLinhas(dest.xNome, dest.EnderDest, "CPF/CNPJ: ", dest.CNPJCPF, dest.IE)},
                    {"ADICIONAIS", opcoes.comQuebras(nota.InfAdic.infCpl)}, {"vDesc", total.vDesc}, {"vNF", total.vNF},
                    {"vTotTrib", total.vTotTrib}});
}

// Gives one row per item, in the order of the invoice.
Tabela itensDe(const TFiscNFeDANFeRL& opcoes, const TNFe& nota) {
    Tabela itens;
    for (const TDetCollectionItem& det : nota.Det) {
        const auto& [p, icms] = std::tie(det.Prod, det.Imposto.ICMS);
        // The rows added so far are the index of the current item, counted from 0 as
        // ManterinfAdProd expects. This holds while each turn adds exactly one row; skipping an
        // item would give the later ones their neighbour's text.
        const QString adicional = opcoes.ManterinfAdProd(nota, itens.tamanho());
        itens.acrescenta({{"CODIGO", opcoes.ManterCodigo(p.cEAN, p.cProd)},
            {"DESCRICAO", adicional.isEmpty() ? p.xProd : p.xProd + "\r\n\r\n InfAd: " + adicional}, {"CFOP", p.CFOP},
            {"CST", QString(codigo(icms.orig) + opcoes.ManterCst(nota.Emit.CRT, icms.CSOSN, icms.CST))},
            {"QUANTIDADE", opcoes.FormatarQuantidade(p.qCom)}, {"UNIDADE", p.uCom}, {"UNITARIO", opcoes.FormatarValorUnitario(p.vUnCom)},
            {"TOTAL", p.vProd}});
    }
    return itens;
}

}  // namespace

void preencheSimplificado(Relatorio& relatorio, const TFiscNFeDANFeRL& opcoes, const TNFe& nota) {
    preencheComum(relatorio, opcoes, nota);
    relatorio.variavel("etiqueta", opcoes.Etiqueta).variavel("doSimples", nota.Emit.CRT == crtSimplesNacional || nota.Emit.CRT == crtMEI);
    // With Etiqueta the data sets are still handed over under their names, but empty, so one
    // template can serve both forms.
    relatorio.dados("ITENS", opcoes.Etiqueta ? Tabela() : itensDe(opcoes, nota));
    relatorio.dados("DUPLICATAS", duplicatasDe(nota, opcoes.ExibeCampoDuplicata && !opcoes.Etiqueta ? 15 : 0));
    Linha fatura = faturaDe(nota, "Fatura");
    // EXIBE is overwritten only to hide the invoice box; otherwise the value that faturaDe gave it
    // stands.
    if (!opcoes.ExibeCampoFatura || opcoes.Etiqueta) fatura.poe("EXIBE", false);
    relatorio.registro("FATURA", fatura);
    if (!opcoes.ExpandeLogoMarca) return;
    // The rectangle is the starting place, so it must be set before AjustarLogo applies the
    // configured position and size.
    posiciona(relatorio, "logo", QRectF(2, 13, 284, 108));
    AjustarLogo(relatorio, opcoes.ExpandeLogoMarcaConfig);
}

// Prints no items, duplicatas or fatura. Unlike in preencheSimplificado, the logo is placed and
// adjusted whether or not ExpandeLogoMarca is set.
void preencheEtiqueta(Relatorio& relatorio, const TFiscNFeDANFeRL& opcoes, const TNFe& nota) {
    preencheComum(relatorio, opcoes, nota);
    posiciona(relatorio, "logo", QRectF(5, 3, opcoes.TamanhoLogoWidth, opcoes.TamanhoLogoHeight));
    AjustarLogo(relatorio, opcoes.ExpandeLogoMarcaConfig);
}

}  // namespace danfe
