#pragma once

#include "platform/base/tabela.h"
#include "platform/devices/impressora_fiscal.h"
#include "platform/pages/imprimivel.h"

namespace pos {

inline constexpr char iniDoTerminal[] = "PafEcf.ini";
inline constexpr char secaoLocal[] = "ConfiguracaoLocal";
inline constexpr char secaoDeImpressao[] = "IMPRESSAO_FRX";
inline constexpr int semBalanca = 7;

// What this station is. Company, register and user are those of sessao().
struct Terminal {
    // EMPRESA
    Linha empresa;  // its whole row
    QString sCNPJPasta, sUFEmpresa, sFotoEmpresa;

    // CAIXA
    enum Emissao { Ambos, SomenteNFCe, SomenteEspelho };
    QString sNomeCaixa;
    int TP_EMISSAO = Ambos;
    static bool vendeEspelho(int emissao, bool escolhido) { return emissao == SomenteEspelho || (emissao != SomenteNFCe && escolhido); }
    int iTamanhoDescCupom = 0;  // 0 does not cut
    int iCasasDecimais = 3;
    bool bTruncar = false, bImprimeComprovante = false, bImprimeFicha = false, bCortaPapel = false, ECF_MFD = false;
    int iModeloBalanca = semBalanca;  // 1 Filizola, 2 Toledo, 3 Toledo2180, 4 Urano, 5 LucasTec, 6 Magna
    int iPortaBalanca = 0, iBaudBalanca = 0;
    QString sIndiceGaveta;  // empty without a drawer
    bool bCaixaUsaTEF = false;
    int iTipoTEF = 0;
    QString sIPServidorTEF, sLojaSiTef, sTerminalSiTef;
    QStringList linhasPromocionais;

    // PARAMETROS
    QString REST_TIPO;
    bool bTemCSC = false;
    int iCodClientePadrao = 0, iVendedorPadrao = 0, iTipoVendaPadrao = 0, iTipoVendaPrazo = 0;
    bool bEstoqueNegativo = false, bAgruparItens = false, bDescontoItem = false, bDescontoTotal = false;
    bool bAlterarParcelas = false, bIniciarFormas = false, bConsultarProduto = false, bImprimeOperador = false;
    Currency cDescontoMaximo, cValorMaximoPagamento, cQuantMaxima;
    int iAtrasoMaximo = 0, iTamCodBalanca = 0, iTipoBalanca = 0;
    int iFormaDinheiro = 0;

    // Settings files
    bool VendaEspelho = false;  // the register's mode; for the open sale ask DM.espelho()
    bool MostraTelaFechamento = false, bColocaZeros = false, bPQSempre = false, bTeclasSemQuantidade = false;
    bool bInformarDadosPOS = false, bRedecardTeste = false, bEmitePED = true, bAtivarCalculoReforma = false;
    int iNumZeros = 0;
    QString sCNPJCredenciadora, sPastaArquivoVenda;
    Impressao impressao;  // FRXsImpressora, FRXsVisualiza, FRXsSetup
    int FRXMargem = 0, FRXTamanhoColuna = 40, FRXMargemColuna = 0;

    // This run
    int iModeloECF = modeloSemImpressora;
    QString sFalhaDaImpressora;  // why the fiscal printer that is set up is not on; the sales go on without it
    int iCodVendedorCaixa = 0;   // kept across sales
    bool SelCli = false;         // every sale opens with the consumer dialog

    bool hotel() const { return REST_TIPO == "HOTEL"; }
    bool temImpressora() const { return iModeloECF != modeloSemImpressora; }
    bool poderiaEmitirNota() const { return TP_EMISSAO == Ambos && bTemCSC && !temImpressora(); }

    void leEmpresa();
    void leCaixa(const Linha& caixa);
    void leParametros(const Linha& parametros);
    void leArquivos();  // writes the printing keys that are missing
};

}  // namespace pos
