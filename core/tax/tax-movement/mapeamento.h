#pragma once

#include <set>

#include "fiscal/sped-engine/sped_arquivo.h"
#include "fiscal/sped-engine/sped_documentos.h"
#include "geracao_do_sped.h"
#include "movimento.h"

// What the two SPED drivers share. Their records are of different types, with fields of the same names.
namespace livros {

QString semPontuacao(const Valor& valor);
QString inscricaoDe(const Valor& valor);  // "ISENTO" is none
QString unidadeDe(const QString& descricao);
QString tipoDoItem(const Linha& produto, const QString& padrao);
QString situacaoDoIcms(const QString& CST);  // none when it is not one of the authority's

void iniciaArquivo(sped::TFiscSPED& arquivo, const PedidoDeSped& pedido);

// Whether it gets a C100. One that should, and cannot, is named.
bool entraNoArquivo(const DocumentoFiscal& documento, const PedidoDeSped& pedido);
std::vector<DocumentoFiscal> osQueEntram(std::vector<DocumentoFiscal> documentos, const PedidoDeSped& pedido);
void anuncia(const DocumentoFiscal& documento, const PedidoDeSped& pedido);
void anuncia(const MapaFiscal& mapa, const PedidoDeSped& pedido);

// With codes of IPI, PIS and COFINS that exist and suit the document's direction.
DocumentoFiscal comCodigosConferidos(DocumentoFiscal documento);

std::vector<MapaFiscal> mapasPorCaixa(MovimentoDoPeriodo& movimento);
Currency vendaBruta(const MapaFiscal& mapa);

// The codes that a file's records name. Block 0 lists these, and nothing else.
struct Citados {
    std::set<int> clientes, fornecedores, produtos;
    std::set<QString> unidades;

    void participanteDe(const DocumentoFiscal& documento);
    void produto(MovimentoDoPeriodo& movimento, int codigo);  // with its unit
};

QString codigoDoParticipante(const DocumentoFiscal& documento, const QString& prefixoDeCliente);
// CODIGO, NOME, DOCUMENTO, INSCRICAO, CODIGO_IBGE, ENDERECO, NUMERO, BAIRRO: customers, then suppliers.
std::vector<Linha> participantes(Transacao& t, const Citados& citados, const QString& prefixoDeCliente);

void preenche0100(auto& registro, const Linha& empresa) {
    registro.NOME = empresa["NOME_CONTADOR"].texto();
    registro.CPF = semPontuacao(empresa["CPF_CONTADOR"]);
    registro.CNPJ = semPontuacao(empresa["CNPJ_CONTADOR"]);
    registro.CEP = semPontuacao(empresa["CEP_CONTADOR"]);
    registro.ENDERECO = empresa["END_CONTADOR"].texto();
    registro.NUM = empresa["NUMERO_CONTADOR"].texto();
    registro.BAIRRO = empresa["BAIRRO_CONTADOR"].texto();
    registro.COD_MUN = empresa["CODIGO_MUNICIPIO_CONTADOR"].texto().toInt();
}

void preenche0150(auto& registro, const Linha& participante) {
    registro.COD_PART = participante["CODIGO"].texto();
    registro.NOME = participante["NOME"].texto();
    registro.COD_PAIS = "1058";
    const QString documento = semPontuacao(participante["DOCUMENTO"]);
    (documento.size() > 11 ? registro.CNPJ : registro.CPF) = documento.isEmpty() ? "12345678909" : documento;
    registro.IE = inscricaoDe(participante["INSCRICAO"]);
    registro.COD_MUN = participante["CODIGO_IBGE"].inteiro();
    registro.ENDERECO = participante["ENDERECO"].texto();
    registro.NUM = participante["NUMERO"].texto();
    registro.BAIRRO = participante["BAIRRO"].texto();
}

void preenche0200(auto& registro, const QString& codigo, const Linha& produto) {
    registro.COD_ITEM = codigo;
    registro.DESCR_ITEM = produto["NOME_PRO"].texto();
    registro.COD_BARRA = produto["CODIGO_BARRA_PRO"].texto();
    registro.UNID_INV = unidadeDe(produto["UNIDADE"].texto());
    registro.TIPO_ITEM = tipoDoItem(produto, sped::tiProdutoAcabado);
    registro.COD_NCM = produto["COD_NCM"].texto();
    registro.ALIQ_ICMS = produto["ALIQUOTA_GRP"].moeda();
}

void acumula(ItemFiscal& soma, const ItemFiscal& item);  // the amounts
sped::Codigo situacaoDe(const DocumentoFiscal& documento);
sped::Codigo freteDe(const DocumentoFiscal& documento);
QDate dataDoMovimento(const DocumentoFiscal& documento, QDate fimDoPeriodo);

void preencheC100(auto& registro, const DocumentoFiscal& documento, const QString& prefixoDeCliente, QDate fimDoPeriodo) {
    const bool eletronico = documento.modelo == u"55" || documento.modelo == u"65";
    registro.IND_OPER = documento.entrada ? sped::tpEntradaAquisicao : sped::tpSaidaPrestacao;
    registro.IND_EMIT = documento.proprio ? sped::edEmissaoPropria : sped::edTerceiros;
    registro.COD_MOD = documento.modelo;
    registro.COD_SIT = situacaoDe(documento);
    registro.SER = eletronico ? documento.serie.rightJustified(3, u'0') : documento.serie;
    registro.NUM_DOC = documento.numero.rightJustified(9, u'0');
    if (documento.situacao != DocumentoFiscal::Inutilizado) registro.CHV_NFE = documento.chave;
    if (documento.situacao != DocumentoFiscal::Regular) return;

    ItemFiscal soma;
    for (const ItemFiscal& item : documento.itens) acumula(soma, item);
    registro.COD_PART = codigoDoParticipante(documento, prefixoDeCliente);
    registro.DT_DOC = documento.emissao;
    registro.DT_E_S = dataDoMovimento(documento, fimDoPeriodo);
    registro.VL_DOC = documento.total;
    registro.IND_PGTO = documento.aPrazo ? sped::tpPrazo : sped::tpVista;
    registro.VL_DESC = documento.desconto;
    registro.VL_MERC = soma.mercadorias;
    registro.IND_FRT = freteDe(documento);
    registro.VL_FRT = documento.frete;
    registro.VL_SEG = documento.seguro;
    registro.VL_OUT_DA = documento.despesas;
    registro.VL_BC_ICMS = soma.base;
    registro.VL_ICMS = soma.icms;
    registro.VL_BC_ICMS_ST = soma.baseST;
    registro.VL_ICMS_ST = soma.ST;
    registro.VL_IPI = soma.IPI;
    registro.VL_PIS = soma.PIS.valor;
    registro.VL_COFINS = soma.COFINS.valor;
}

void preencheC170(auto& registro, int numero, const ItemFiscal& item, const Linha& produto) {
    registro.NUM_ITEM = QString::number(numero).rightJustified(3, u'0');
    registro.COD_ITEM = QString::number(item.produto).rightJustified(8, u'0');
    registro.DESCR_COMPL = produto["NOME_PRO"].texto();
    registro.QTD = item.quantidade;
    registro.UNID = unidadeDe(produto["UNIDADE"].texto());
    registro.VL_ITEM = item.mercadorias;
    registro.VL_DESC = item.desconto;
    registro.CST_ICMS = item.CST;
    registro.CFOP = item.CFOP;
    registro.VL_BC_ICMS = item.base;
    registro.ALIQ_ICMS = item.aliquota;
    registro.VL_ICMS = item.icms;
    registro.VL_BC_ICMS_ST = item.baseST;
    registro.ALIQ_ST = item.aliquotaST;
    registro.VL_ICMS_ST = item.ST;
    registro.CST_IPI = item.CST_IPI;
    registro.VL_BC_IPI = item.base;
    registro.ALIQ_IPI = item.aliquotaIPI;
    registro.VL_IPI = item.IPI;
    registro.CST_PIS = item.PIS.CST;
    registro.VL_BC_PIS = item.PIS.base;
    registro.ALIQ_PIS_PERC = item.PIS.aliquota;
    registro.VL_PIS = item.PIS.valor;
    registro.CST_COFINS = item.COFINS.CST;
    registro.VL_BC_COFINS = item.COFINS.base;
    registro.ALIQ_COFINS_PERC = item.COFINS.aliquota;
    registro.VL_COFINS = item.COFINS.valor;
    registro.COD_CTA = "01";
}

void preencheC400(auto& registro, const MapaFiscal& mapa) {
    registro.COD_MOD = "2D";
    registro.ECF_MOD = mapa.linha["R01_MODELO_ECF"].texto();
    registro.ECF_FAB = mapa.linha["R01_NUMERO_SERIE"].texto();
}

void preencheC405(auto& registro, const MapaFiscal& mapa) {
    registro.DT_DOC = mapa.linha["DATA"].data();
    registro.CRO = mapa.linha["CONTADOR_REINICIO_OPERACAO"].inteiro();
    registro.CRZ = mapa.linha["CONT_REDUCAO"].inteiro();
    registro.NUM_COO_FIN = mapa.linha["COO_FINAL"].inteiro();
    registro.GT_FIN = mapa.linha["GT_FINAL"].moeda();
    registro.VL_BRT = vendaBruta(mapa);
}

}  // namespace livros
