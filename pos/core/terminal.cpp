#include "terminal.h"

#include "core/session/sessao.h"
#include "platform/base/ini.h"
#include "platform/base/texto.h"

namespace pos {

namespace {

QString local(const QString& chave, const QString& padrao = "") { return LeIni(iniDoTerminal, secaoLocal, chave, padrao).trimmed(); }

bool sim(const QString& texto) { return texto.trimmed().toUpper() == "S"; }

// The file shows what can be set.
QString leOuGrava(const QString& secao, const QString& chave, const QString& padrao) {
    const QString ausente(QChar::Null);
    const QString valor = LeIni(iniDoTerminal, secao, chave, ausente);
    if (valor != ausente) return valor.trimmed();
    GravaIni(iniDoTerminal, secao, chave, padrao);
    return padrao;
}

}  // namespace

void Terminal::leEmpresa() {
    empresa = leLinha("SELECT * FROM EMPRESA WHERE COD_EMP = :CODEMP");
    sCNPJPasta = soDigitos(empresa["CNPJ_EMP"].texto());
    sUFEmpresa = empresa["EST_EMP"].texto().trimmed();
    sFotoEmpresa = empresa["CAMINHO_FOTO_EMP"].texto().trimmed();
}

void Terminal::leCaixa(const Linha& caixa) {
    sNomeCaixa = caixa["DESC_CAI"].texto();
    TP_EMISSAO = std::max(caixa["TP_EMISSAO"].inteiro(), 0);
    iTamanhoDescCupom = std::max(caixa["TAMANHO_DESC_CUPOM"].inteiro(), 0);
    iCasasDecimais = caixa["CASAS_DECIMAIS"].inteiro() == 2 ? 2 : 3;
    bTruncar = caixa["TRUNCAR_CAI"].sim();
    bImprimeComprovante = caixa["IMPRIMIR_COMPROVANTE_ECF"].sim();
    bImprimeFicha = caixa["IMPRIME_FICHA"].sim();
    bCortaPapel = caixa["CORTA_PAPEL"].sim();
    ECF_MFD = caixa["ECF_MFD"].sim();

    const int balanca = caixa["INDICE_BALANCA"].inteiro();
    iModeloBalanca = balanca > 0 && balanca < semBalanca ? balanca : semBalanca;
    iPortaBalanca = caixa["PORTA_BALANCA"].inteiro();
    iBaudBalanca = caixa["BAUD_BALANCA"].inteiro();
    const int gaveta = caixa["INDICE_GAVETA"].inteiro();
    sIndiceGaveta = gaveta == 1 || gaveta == 2 ? QString::number(gaveta) : QString();

    bCaixaUsaTEF = caixa["TEF_CAI"].sim();
    sIPServidorTEF = caixa["IP_SERVIDOR_TEF"].texto().trimmed();
    sLojaSiTef = caixa["ID_LOJA_TEF"].texto().trimmed();
    sTerminalSiTef = caixa["ID_TERMINAL_TEF"].texto().trimmed();
    // Anything longer that is no client's number is the store code of the dedicated client.
    constexpr int tefDedicado = 4, ultimoCliente = 22;
    const int cliente = sLojaSiTef.toInt();
    const bool deDoisDigitos = sLojaSiTef.size() == 2 && ((cliente >= 10 && cliente <= ultimoCliente) || cliente == 99);
    iTipoTEF = sLojaSiTef.size() < 2 || deDoisDigitos ? cliente : tefDedicado;

    linhasPromocionais.clear();
    for (const char* coluna : {"LINHA1", "LINHA2", "LINHA3"}) linhasPromocionais << caixa[coluna].texto().trimmed();
}

void Terminal::leParametros(const Linha& parametros) {
    REST_TIPO = parametros["REST_TIPO"].texto().trimmed();
    bTemCSC = !parametros["NFCE_ID_TOKEN"].vazio() && !parametros["NFCE_TOKEN"].vazio();
    iCodClientePadrao = parametros["CLIENTE_PADRAO_VENDA"].inteiro();
    iVendedorPadrao = parametros["VENDEDOR_PADRAO_VENDA"].inteiro();
    iTipoVendaPadrao = parametros["TIPO_VENDA_PADRAO_VENDA"].inteiro();
    iTipoVendaPrazo = parametros["TIPO_VENDA_PADRAO_PRAZO"].inteiro();
    bEstoqueNegativo = parametros["SAIDAS_ESTOQUE_NEGATIVO"].sim();
    bAgruparItens = parametros["PDV_AGRUPAR_ITENS"].sim();
    bDescontoItem = parametros["DESCONTO_ITEM_VENDA"].sim();
    bDescontoTotal = parametros["DESCONTO_TOTAL_VENDA"].sim();
    bAlterarParcelas = parametros["ALTERAR_PARCELAS"].sim();
    bIniciarFormas = parametros["INICIAR_VENDAS_FORMA_PAGAMENTO"].sim();
    bConsultarProduto = parametros["CONSULTAR_PRODUTO"].sim();
    bImprimeOperador = parametros["IMPRIMIR_NOME_OPERADOR"].sim();
    cDescontoMaximo = parametros["DESCONTO_MAXIMO_VENDA"].moeda();
    cValorMaximoPagamento = parametros["VALOR_MAXIMO_VENDAS"].moeda();
    cQuantMaxima = parametros["QUANT_MAXIMA_VENDAS"].moeda();
    iAtrasoMaximo = parametros["ATRASO_MAXIMO"].inteiro();
    iTamCodBalanca = parametros["TAMANHO_CODIGO_BALANCA"].inteiro();
    iTipoBalanca = parametros["PRECO_PESO_BALANCA"].inteiro();
}

void Terminal::leArquivos() {
    VendaEspelho = sim(local("VENDA_ESPELHO"));
    MostraTelaFechamento = sim(local("TELAS_FECHAMENTO"));
    bColocaZeros = sim(local("COLOCAZEROS"));
    iNumZeros = local("NUMZEROS").toInt();
    bPQSempre = sim(local("PQSEMPRE"));
    bTeclasSemQuantidade = sim(local("TECLAS_SEM_QUANTIDADE"));
    bInformarDadosPOS = sim(leOuGrava(secaoLocal, "INFORMAR_DADOS_POS", "N"));
    bRedecardTeste = sim(local("REDECARDTESTE"));
    sCNPJCredenciadora = local("CNPJ_CREDENCIADORA");
    sPastaArquivoVenda = local("PASTA_ARQUIVO_VENDA");

    bEmitePED = sim(LeIni(iniDoTerminal, "IDENTIFICACAO_PAF", "EMITE_PED", "S"));
    bAtivarCalculoReforma = LeIni(iniDaEstacao, "REFORMA_FISCAL", "ATIVARCALCULO").trimmed() == "1";

    impressao.impressora = leOuGrava(secaoDeImpressao, "FRXsImpressora", "Default");
    impressao.visualiza = sim(leOuGrava(secaoDeImpressao, "FRXsVisualiza", "N"));
    impressao.dialogo = sim(leOuGrava(secaoDeImpressao, "FRXsSetup", "N"));
    FRXMargem = leOuGrava(secaoDeImpressao, "FRXMargem", "0").toInt();
    FRXTamanhoColuna = leOuGrava(secaoDeImpressao, "FRXTamanhoColuna", "40").toInt();
    FRXMargemColuna = leOuGrava(secaoDeImpressao, "FRXMargemColuna", "0").toInt();
}

}  // namespace pos
