#include "conferencia_da_nfe.h"

#include "core/tax/book-record/valores_da_operacao.h"
#include "fiscal/nfe-model/access_key.h"
#include "montagem_da_nfe.h"
#include "platform/base/digitos.h"

namespace {

void confereEmitente(const TEmit& emitente, QStringList& pendencias) {
    const TEnderecoNFe& endereco = emitente.EnderEmit;
    const std::pair<bool, const char*> campos[] = {{!cpfOuCnpjValido(emitente.CNPJCPF), "CNPJ válido"},
        {emitente.IE.isEmpty(), "inscrição estadual"}, {endereco.xLgr.isEmpty(), "endereço"}, {endereco.nro.isEmpty(), "número"},
        {endereco.xBairro.isEmpty(), "bairro"}, {endereco.xMun.isEmpty(), "cidade"}, {endereco.UF.isEmpty(), "UF"},
        {endereco.CEP == 0, "CEP"}, {endereco.cMun == 0, "código IBGE do município"}};
    QStringList faltam;
    for (const auto& [falta, nome] : campos)
        if (falta) faltam << nome;
    if (!faltam.isEmpty()) pendencias << "Informe no cadastro da empresa: " + faltam.join(", ") + '.';
}

template <class E>
bool conhecido(const Valor& valor) {
    bool achou = false;
    doCodigo<E>(aparado(valor), &achou);
    return achou;
}

QStringList pendenciasDoItem(const DadosDaNFe& dados, const Linha& item, const TDetCollectionItem& det) {
    QStringList pendencias;
    const TICMS& icms = det.Imposto.ICMS;
    const QString situacao = dados.simplesNacional() ? "CSOSN" : "CST";
    if (icms.CSOSN == csosnVazio && icms.CST == cstVazio) pendencias << "o " + situacao + " do ICMS é inválido";
    if (item["VALOR_SUBTRIB"].moeda() != icms.vICMSST) pendencias << "o " + situacao + " não admite substituição tributária";
    if (!conhecido<TCSTPis>(item["CST_PIS"])) pendencias << "informe o CST do PIS";
    if (!conhecido<TCSTCofins>(item["CST_COFINS"])) pendencias << "informe o CST da COFINS";
    return pendencias;
}

void confereIdentificacao(const DadosDaNFe& dados, const TIde& ide, QStringList& pendencias) {
    if (ide.dEmi.date() > dados.agora.date()) pendencias << "A data de emissão não pode ser futura.";
    for (const auto& referencia : ide.NFref)
        if (!ValidarChave(referencia.refNFe)) pendencias << "A chave referenciada " + referencia.refNFe + " é inválida.";
}

void confereCobranca(const TCobr& cobranca, QStringList& pendencias) {
    Currency soma;
    for (const auto& parcela : cobranca.Dup) soma += parcela.vDup;
    if (cobranca.Dup.empty() || soma == cobranca.Fat.vLiq) return;
    pendencias << QString("As parcelas somam %1 e a nota %2: a diferença é de %3. Altere a nota e gere as faturas de novo.")
                      .arg(emReais(soma), emReais(cobranca.Fat.vLiq), emReais((cobranca.Fat.vLiq - soma).abs()));
}

bool mesmoItem(const Linha& item, const TDetCollectionItem& det) {
    const TProd& produto = det.Prod;
    return aparado(item["COD_PRO"]) == produto.cProd && aparado(item["COD_CFO"]) == produto.CFOP && item["QUANT"].moeda() == produto.qCom &&
           brutoDoItem(item) == produto.vProd && item["DESCONTO"].moeda() == produto.vDesc &&
           item["VALOR_SUBTRIB"].moeda() == det.Imposto.ICMS.vICMSST;
}

}  // namespace

QStringList pendenciasDaNFe(const DadosDaNFe& dados, const TNFe& montada) {
    QStringList pendencias;
    confereIdentificacao(dados, montada.Ide, pendencias);
    confereEmitente(montada.Emit, pendencias);
    confereCobranca(montada.Cobr, pendencias);
    for (size_t i = 0; const Linha& item : dados.itens)
        for (const QString& pendencia : pendenciasDoItem(dados, item, montada.Det[i++]))
            pendencias << QString("Item %1 (%2): %3.").arg(aparado(item["ORDEM"]), aparado(item["DESC_CUPOM"]), pendencia);

    // Each item's rounding may move the total by a cent; more means that the note was never finished.
    const Currency dosItens = montada.Total.ICMSTot.vNF, gravado = dados.nota["VALOR_TOTAL_NF"].moeda();
    if (pendencias.isEmpty() && (dosItens - gravado).abs() > 0.01_d * dados.itens.tamanho())
        pendencias << QString("O total da nota (%1) difere da soma dos itens (%2). Altere a nota e grave-a de novo.")
                          .arg(emReais(gravado), emReais(dosItens));
    return pendencias;
}

bool mesmaNota(const DadosDaNFe& dados, const TNFe& enviada) {
    TNFe atual;
    montaNFe(dados, atual);
    const auto cabecalho = [](const TNFe& nfe) {
        const TICMSTot& t = nfe.Total.ICMSTot;
        return std::tuple(nfe.Dest.CNPJCPF, nfe.Ide.tpNF, t.vBC, t.vICMS, t.vIPI, t.vFrete, t.vSeg, t.vOutro);
    };
    return cabecalho(atual) == cabecalho(enviada) && std::ranges::equal(dados.itens, enviada.Det, mesmoItem);
}
