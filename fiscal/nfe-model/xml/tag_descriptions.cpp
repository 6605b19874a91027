/*
 * Turns the name of an XML tag into the Portuguese wording that an alert shows to the user. The
 * wording sits in a constant table private to this file, and descricaoDaTag searches it; there is
 * no state to set up and no order of calls to respect. XmlNFe::alerta asks for it when its caller
 * brings no description, and puts the answer in place of %DESCRICAO%. The key is the bare tag,
 * without the group around it, so a tag that occurs in several groups has the same wording in all
 * of them.
 */
#include "walker.h"

namespace {

// What an alert calls a tag.
// clang-format off
constexpr std::pair<std::string_view, const char*> descricoes[] = {
    {"cUF", "Código IBGE da UF"}, {"cNF", "Código numérico da chave de acesso"}, {"natOp", "Natureza da Operação"},
    {"mod", "Modelo do Documento Fiscal"}, {"serie", "Série do Documento Fiscal"}, {"nNF", "Número do Documento Fiscal"},
    {"dhEmi", "Data de emissão"}, {"dEmi", "Data de emissão"}, {"cMunFG", "Código do Município FG"},
    {"cMunFGIBS", "Código do Município de consumo, fato gerador do IBS / CBS"}, {"verProc", "Versão do processo de emissão"},
    {"dhCont", "Data e hora da entrada em contingência"}, {"xJust", "Justificativa da entrada em contingência"},
    {"NFref", "Quantidade de Documento Fiscal"}, {"refNFe", "Chave de acesso das NF-e referenciadas"},
    {"refNFeSig", "Chave de acesso das NF-e referenciadas"}, {"chNFe", "Chave de acesso das NF-e referenciadas"},
    {"refCTe", "Chave de acesso do CT-e referenciado"}, {"AAMM", "Ano e Mês"}, {"nECF", "Número de ordem do ECF"},
    {"nCOO", "Contador de ordem de operação"},

    {"CNPJ", "CNPJ"}, {"CPF", "CPF"}, {"idEstrangeiro", "Identificação do estrangeiro"}, {"xNome", "Razão social ou Nome"},
    {"xFant", "Nome fantasia"}, {"IE", "Inscrição Estadual"}, {"IEST", "Inscrição Estadual do substituto tributário"},
    {"IM", "Inscrição Municipal"}, {"CNAE", "CNAE fiscal"}, {"ISUF", "Inscrição na SUFRAMA"}, {"email", "E-mail"}, {"xLgr", "Logradouro"},
    {"nro", "Número"}, {"xCpl", "Complemento"}, {"xBairro", "Bairro"}, {"cMun", "Código IBGE do município"},
    {"xMun", "Nome do município"}, {"UF", "Sigla da UF"}, {"CEP", "CEP"}, {"cPais", "Código do País"}, {"xPais", "Nome do País"},
    {"fone", "Telefone"}, {"xOrgao", "Órgão emitente"}, {"matr", "Matrícula do agente"}, {"xAgente", "Nome do agente"},
    {"repEmi", "Repartição fiscal emitente"},

    {"nItem", "Numero do item"}, {"cProd", "Código do produto ou serviço"}, {"cEAN", "Código de Barra do Item"},
    {"cEANTrib", "Código de Barra do Item Tributação"}, {"cBarra", "Código de barras próprio"},
    {"cBarraTrib", "Código de barras próprio da unidade tributável"}, {"xProd", "Descrição do produto ou serviço"}, {"NCM", "Código NCM"},
    {"NVE", "Nomenclatura de Valor Aduaneiro e Estatística"}, {"CEST", "Código Especificador da Substituição Tributária"},
    {"CNPJFab", "CNPJ do fabricante"}, {"cBenef", "Código do benefício fiscal"}, {"gCred", "Quantidade de Documento Fiscal"},
    {"cCredPresumido", "Código do crédito presumido"}, {"EXTIPI", "Exceção da TIPI"}, {"CFOP", "Código Fiscal de Operações e Prestações"},
    {"uCom", "Unidade comercial"}, {"qCom", "Quantidade comercial"}, {"vUnCom", "Valor unitário"}, {"vProd", "Valor dos produtos"},
    {"uTrib", "Unidade tributável"}, {"qTrib", "Quantidade tributável"}, {"vUnTrib", "Valor unitário tributável"},
    {"vFrete", "Valor do frete"}, {"vSeg", "Valor do seguro"}, {"vDesc", "Valor do desconto"}, {"vOutro", "Outras despesas"},
    {"xPed", "Pedido de compra"}, {"nItemPed", "Item do pedido de compra"}, {"nFCI", "Número da FCI"}, {"nRECOPI", "Número do RECOPI"},
    {"infAdProd", "Informações adicionais do produto"}, {"chaveAcesso", "Chave de acesso do DF-e referenciado"},

    {"DI", "Numero do item"}, {"adi", "Numero do item"}, {"detExport", "Numero do item"}, {"rastro", "Numero do item"},
    {"med", "Numero do item"}, {"arma", "Numero do item"}, {"dup", "Numero do item"}, {"nDI", "Número da declaração de importação"},
    {"dDI", "Data da declaração de importação"}, {"xLocDesemb", "Local do desembaraço"},
    {"UFDesemb", "Sigla da UF onde ocorreu o Desembaraço Aduaneiro"}, {"dDesemb", "Data do desembaraço"}, {"UFTerceiro", "Sigla da UF"},
    {"cExportador", "Código do exportador"}, {"cFabricante", "Código do fabricante"}, {"nDraw", "Número do Drawback"},
    {"nRE", "Número do Registro de Exportação"}, {"nLote", "Número do lote"}, {"qLote", "Quantidade do lote"},
    {"dFab", "Data de fabricação"}, {"dVal", "Data de validade"}, {"chassi", "Chassi do veículo"}, {"cCor", "Código da cor"},
    {"xCor", "Descrição da cor"}, {"pot", "Potência do motor"}, {"cilin", "Cilindradas"}, {"tpComb", "Tipo de combustível"},
    {"CMT", "Capacidade máxima de tração"}, {"cProdANVISA", "Código do produto na ANVISA"}, {"nSerie", "Número de série"},
    {"nCano", "Número de série do cano"}, {"descr", "Descrição da arma"}, {"cProdANP", "Código do produto na ANP"},
    {"descANP", "Descrição do produto conforme a ANP"}, {"UFCons", "Sigla da UF de consumo"}, {"pOrig", "Percentual originário da UF"},

    {"orig", "Origem da mercadoria"}, {"CST", "Código da situação tributária"},
    {"CSOSN", "Código de situação da operação no Simples Nacional"}, {"modBC", "Modalidade da base de cálculo do ICMS"},
    {"modBCST", "Modalidade da base de cálculo do ICMS ST"}, {"vBC", "Base de cálculo"},
    {"pRedBC", "Percentual de redução da base de cálculo"}, {"pICMS", "Alíquota do ICMS"}, {"vICMS", "Valor do ICMS"},
    {"vFCPUFDest", "Valor do ICMS"}, {"vICMSUFDest", "Valor do ICMS"}, {"vICMSUFRemet", "Valor do ICMS"},
    {"vBCST", "Base de cálculo do ICMS ST"}, {"pICMSST", "Alíquota do ICMS ST"}, {"vICMSST", "Valor do ICMS ST"},
    {"UFST", "UF para a qual é devido o ICMS ST"}, {"motDesICMS", "Motivo da desoneração do ICMS"},
    {"motDesICMSST", "Motivo da desoneração do ICMS ST"}, {"cBenefRBC", "Código do benefício da redução da base"},
    {"pICMSInter", "Alíquota interestadual"}, {"cEnq", "Código de enquadramento do IPI"}, {"CNPJProd", "CNPJ do produtor"},
    {"IPITrib", "IPI Tributável"}, {"pIPI", "Alíquota do IPI"}, {"vIPI", "Valor do IPI"}, {"PISOutr", "Grupo PIS outras operações"},
    {"PISST", "Grupo PIS outras operações"}, {"pPIS", "Alíquota do PIS"}, {"vPIS", "Valor do PIS"},
    {"COFINSOutr", "Grupo COFINS outras operações"}, {"COFINSST", "Grupo de COFINS Substituição Tributária"},
    {"pCOFINS", "Alíquota da COFINS"}, {"vCOFINS", "Valor da COFINS"}, {"cListServ", "Lista Prestação de Serviços"},
    {"cClassTrib", "Classificação tributária do IBS e da CBS"}, {"cClassTribReg", "Classificação tributária regular"},
    {"cClassTribIS", "Classificação tributária do Imposto Seletivo"}, {"competApur", "Mês de apuração"},

    {"vNF", "Valor total da NF"}, {"vNFTot", "Valor Total da NF considerando os impostos por fora IBS, CBS e IS"},
    {"dCompet", "Data da prestação do serviço"}, {"xEnder", "Endereço"}, {"placa", "Placa do veículo"},
    {"RNTC", "Registro Nacional de Transportador de Carga"}, {"reboque", "Reboque"}, {"esp", "Espécie dos volumes"},
    {"marca", "Marca dos volumes"}, {"nVol", "Numeração dos volumes"}, {"nLacre", "Número do lacre"}, {"nFat", "Número da fatura"},
    {"nDup", "Número da parcela"}, {"vDup", "Valor da parcela"}, {"detPag", "Forma de pagamento"},
    {"xPag", "Descrição do meio de pagamento"}, {"vPag", "Valor do Pagamento"}, {"vTroco", "Valor do Pagamento"},
    {"CNPJPag", "CNPJ do estabelecimento do pagamento"}, {"UFPag", "UF do estabelecimento do pagamento"},
    {"cAut", "Número da autorização"}, {"idCadIntTran", "Identificação no intermediador"},
    {"infAdFisco", "Informações de interesse do Fisco"}, {"infCpl", "Informações complementares"},
    {"obsCont", "Observações de interesse do Contribuite"}, {"obsFisco", "Observações de interesse do Fisco"},
    {"xCampo", "Identificação do Campo"}, {"xTexto", "Conteúdo do Campo"}, {"procRef", "Processo referenciado"},
    {"nProc", "Número do processo"}, {"UFEmbarq", "Sigla da UF onde ocorrerá o embarque dos produtos"},
    {"UFSaidaPais", "Sigla da UF onde ocorrerá o embarque dos produtos"}, {"xLocExporta", "Local de embarque"}, {"safra", "Safra"},
    {"ref", "Mês e ano de referência"}, {"forDia", "Grupo de Fornecimento diário de cana"},
    {"deduc", "Grupo de Deduções – Taxas e Contribuições"}, {"xContato", "Nome do contato"},
    {"qrCode", "Texto com o QR-Code impresso no DANFE NFC-e."},
    {"urlChave", "URL de consulta por chave de acesso a ser impressa no DANFE NFC-e"},
};
// clang-format on

}  // namespace

// For an xNome left empty, the result "Razão social ou Nome" ends up in the alert as
// "ID:C03/xNome(Razão social ou Nome) - Nenhum valor informado.", which the writer's tests compare
// literally. Changing a wording therefore changes what users see and can break those tests. Where
// one group needs another wording for a shared tag, the caller passes it to alerta as descricao;
// changing the entry here would alter the alerts of the other groups too.
QString descricaoDaTag(std::string_view tag) {
    // A plain search from the top, which costs little because it runs when an alert is being
    // built, not for each tag written. The first match wins, so a second entry for the same tag
    // would never be reached; otherwise the order of the entries is free. Names are compared whole
    // and with their case: "cMun" passes over the earlier "cMunFG", and "IE" does not stop at
    // "IEST". The view carries its own length, so the tag need not end in a zero byte.
    for (const auto& [nome, descricao] : descricoes)
        if (nome == tag) return QString::fromUtf8(descricao);
    // A tag without an entry is no error. The result is a null string, alerta replaces %DESCRICAO%
    // with nothing, and the alert still goes out with its path, id and message. vOrig, for one,
    // has no entry here, so its alert would show no wording unless the caller supplied one. A new
    // tag can thus be written before it is described, but nothing reports the gap.
    return {};
}
