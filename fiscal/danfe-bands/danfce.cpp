#include "danfce.h"

#include "dados_do_danfe.h"
#include "fiscal/nfe-component/endereco_nao_informado.h"
#include "fiscal/nfe-model/access_key.h"
#include "platform/base/datas.h"
#include "platform/base/digitos.h"
#include "platform/base/texto.h"

using namespace danfe;

namespace {

// Tries one more decimal at a time and stops at the first count that loses nothing: 1.5 from 0
// fixed decimals ends at one, while 2 from 2 fixed decimals stays at two.
QString semZerosDeSobra(const Decimal& numero, int casasFixas) {
    // The bound ends the search for a number with still more decimals, which is then shown with
    // ten.
    constexpr int todas = 10;
    int casas = casasFixas;
    while (casas < todas && numero.arredonda(casas) != numero) ++casas;
    return comCasas(numero, casas);
}

QString enderecoDe(const TEnderecoNFe& e) {
    if (!foiInformado(e)) return {};
    return e.xLgr + numeroNaRua(e.nro) + seHouver(" ", e.xCpl) + seHouver(", ", e.xBairro) + seHouver(", ", e.xMun) + seHouver(" - ", e.UF);
}

QString consumidorDe(const TDest& dest) {
    // A buyer is anonymous only when both identifications are empty, so the foreign one has to be
    // looked at before giving up.
    if (dest.CNPJCPF.isEmpty() && dest.idEstrangeiro.isEmpty()) return "CONSUMIDOR NÃO IDENTIFICADO";
    if (dest.CNPJCPF.isEmpty()) return "CONSUMIDOR - Id. Estrangeiro " + dest.idEstrangeiro;
    // A CPF has 11 digits and a CNPJ 14. The length tells them apart only while the field holds no
    // punctuation.
    return (dest.CNPJCPF.size() > 11 ? "CONSUMIDOR - CNPJ " : "CONSUMIDOR - CPF ") + formataCpfCnpj(dest.CNPJCPF);
}

// All that the key of an event tells, for when its invoice is not at hand.
TNFe notaDaChave(const TInfEvento& evento) {
    TNFe nota;
    nota.infNFe.ID = evento.chNFe;
    nota.Emit.CNPJCPF = ExtrairCNPJCPFChaveAcesso(evento.chNFe);
    nota.Ide.serie = ExtrairSerieChaveAcesso(evento.chNFe);
    // In the 44-digit key the number follows state (2), year and month (4), CNPJ (14), model (2)
    // and series (3), hence position 25. Nine digits fit an int.
    nota.Ide.nNF = soDigitos(evento.chNFe).mid(25, 9).toInt();
    return nota;
}

}  // namespace

TFiscNFeDANFCeFortes::TFiscNFeDANFCeFortes() {
    SetTipoDANFE(tiNFCe);
    MargemSuperior = 2;
    MargemInferior = 4;
    MargemEsquerda = MargemDireita = 1;
}

Relatorio TFiscNFeDANFCeFortes::naBobina(const QString& modelo, const TNFe& nota) const {
    const auto& [ide, total, protocolo] = std::tie(nota.Ide, nota.Total.ICMSTot, nota.procNFe);
    // The option outranks the protocol, whose status may still say authorized after a
    // cancellation.
    const Situacao situacao = NFeCancelada ? Situacao::Cancelada : situacaoDe(protocolo.cStat);
    // An 80 mm roll takes the 72 layout and a 58 mm roll the 48 one; other widths fall on either
    // side of 76.
    const bool estreita = LarguraBobina < 76;
    Relatorio relatorio = abreModelo(modelo);
    relatorio.titulo = "NFC-e " + comZeros(ide.nNF, 9);
    relatorio.papel(estreita ? "48x*" : "72x*").variavel("estreita", estreita).variavel("temLogo", temLogo(*this));
    relatorio.registro(
        "NOTA", {{"CNPJ", formataCpfCnpj(nota.Emit.CNPJCPF)}, {"EMITENTE", nota.Emit.xNome}, {"ENDERECO", enderecoDe(nota.Emit.EnderEmit)},
                    {"PENDENTE", ide.tpEmis == teOffLine && protocolo.nProt.isEmpty()}, {"HOMOLOGACAO", ide.tpAmb == taHomologacao},
                    {"CANCELADA", situacao == Situacao::Cancelada}, {"DENEGADA", situacao == Situacao::Denegada}, {"vProd", total.vProd},
                    {"vDesc", total.vDesc}, {"ACRESCIMOS", total.vFrete + total.vSeg + total.vOutro}, {"vNF", total.vNF},
                    {"vTroco", nota.pag.vTroco}, {"vTotTrib", total.vTotTrib}, {"CONSULTA", nota.infNFeSupl.urlChave},
                    {"QRCODE", nota.infNFeSupl.qrCode}, {"CHAVE_EM_GRUPOS", FormatarChaveAcesso(chaveDe(nota))},
                    {"CONSUMIDOR", consumidorDe(nota.Dest)},
                    {"DADOS_DO_CONSUMIDOR", (nota.Dest.xNome + seHouver("\n", enderecoDe(nota.Dest.EnderDest))).trimmed()},
                    {"NUMERO", ide.nNF}, {"SERIE", ide.serie}, {"EMISSAO", formataDataHora(ide.dEmi)}, {"PROTOCOLO", protocolo.nProt},
                    {"AUTORIZACAO", formataDataHora(protocolo.dhRecbto)},
                    {"DO_FISCO", (comQuebras(nota.InfAdic.infAdFisco) + seHouver("\n", protocolo.xMsg)).trimmed()},
                    {"ADICIONAIS", comQuebras(nota.InfAdic.infCpl)}});
    return relatorio;
}

Relatorio TFiscNFeDANFCeFortes::desenhaNota(const TNFe& nota) {
    Tabela itens;
    for (const TDetCollectionItem& det : nota.Det) {
        const TProd& p = det.Prod;
        // Quantities start from no decimals, prices from two after rounding to four: 3.14159 shows
        // as 3.1416 and 2.5 with two decimals.
        itens.acrescenta({{"CODIGO", ManterCodigo(p.cEAN, p.cProd)}, {"DESCRICAO", p.xProd}, {"QUANTIDADE", semZerosDeSobra(p.qCom, 0)},
            {"UNIDADE", p.uCom}, {"UNITARIO", semZerosDeSobra(p.vUnCom.arredonda(4), 2)}, {"TOTAL", p.vProd}});
    }
    Relatorio relatorio = naBobina("Report\\DANFCe.fr3", nota);
    // The limit equals the number of payments, so none is left out.
    relatorio.dados("ITENS", std::move(itens)).dados("PAGAMENTOS", pagamentosDe(nota, int(nota.pag.size())));
    return relatorio;
}

Relatorio TFiscNFeDANFCeFortes::desenhaEvento(const TInfEventoCollectionItem& evento, const TNFe* nota) {
    Relatorio relatorio = naBobina("Report\\DANFCeEvento.fr3", nota ? *nota : notaDaChave(evento.InfEvento));
    relatorio.variavel("temNota", nota != nullptr);
    // The break mark is an option of this object, which camposDoEvento does not receive, so the
    // justification is converted here.
    relatorio.registro("EVENTO", camposDoEvento(evento).poe("JUSTIFICATIVA", comQuebras(evento.InfEvento.detEvento.xJust)));
    return relatorio;
}
