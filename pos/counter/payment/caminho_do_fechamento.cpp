#include "caminho_do_fechamento.h"

#include "comprovantes.h"
#include "core/routines/rotinas_de_busca.h"
#include "core/session/recusa.h"
#include "platform/base/ini.h"
#include "platform/controls/mensagem.h"
#include "pos/counter/payment-dialogs/dialogos_do_pagamento.h"
#include "pos/counter/payment-dialogs/titulos_da_venda.h"
#include "pos/counter/receipts/dm_relatorios.h"
#include "pos/counter/sale/cupom_ecf.h"
#include "pos/counter/sale/fecha_cupom.h"
#include "pos/counter/sale/fechamento_gravado.h"
#include "pos/counter/sale/origem_da_venda.h"
#include "pos/counter/sale/venda_em_curso.h"

namespace pos {

namespace {

void GravaTrocoCartaoH2(const VendaAberta& venda) {
    const Linha troco{{"COD_EMP", sessao().iEmp}, {"COD_CAIXA", sessao().iCaixa}, {"COO", venda.iCOOVenda}, {"CCF", venda.iCCFVenda},
        {"DATA", diaDaVenda()}, {"VALOR", venda.cTrocoCartao}, {"CNPJ_CRED", LeIni(iniDoTerminal, "TEFTROCO", "CNPJ").left(18)},
        {"CPF", leValor("SELECT CNPJ_CLI FROM CLIENTE WHERE COD_CLI = :C", {{"C", venda.iCodClienteVenda}}).texto()},
        {"TITULO", LeIni(iniDoTerminal, "TEFTROCO", "TITULO").left(7)}};
    escreve([&](Transacao& t) { t.insere("TROCO_CARTAO_H2", troco); });
}

bool depoisDeFechada(const QString& falha, const Acao& passo) {
    try {
        passo();
        return true;
    } catch (const std::exception& erro) {
        const QString texto = "A venda foi concluída, mas " + falha + ".\n" + QString::fromUtf8(erro.what());
        DM.TextoLog(texto);
        mostraErro(texto);
        return false;
    }
}

PagamentoEfetuado pagamentoDa(const Forma& forma) {
    return {.CODFORMA = forma.CODIGO, .VALOR = forma.VALOR, .INDICE = forma.INDICE, .DESCRICAO = forma.DESCRICAO_ECF};
}

}  // namespace

Formas formasDoCaixa() {
    Formas formas;
    const Tabela linhas = leTabela(
        "SELECT I.INDICE, I.DESCRICAO_ECF, F.* FROM INDICE_FORMA_PAGAMENTO I JOIN FORMAS_PAGAMENTO F ON F.CODIGO = I.COD_FORMA "
        "WHERE I.COD_CAIXA = :CODCAI AND I.COD_EMP = :CODEMP AND F.USAR_PAF_ECF = 'S' AND F.TIPO NOT IN ('TR', 'TV') ORDER BY F.CODIGO",
        doCaixa());
    for (const Linha& forma : linhas) {
        const QString tipo = forma["TIPO"].texto().trimmed();
        formas.push_back({.CODIGO = forma["CODIGO"].inteiro(),
            .TIPO = tipo,
            .USA_TEF = forma["USA_TEF"].sim() && (tipo == "CA" || tipo == "CC"),  // the client knows no other kind
            .CONCEDER_DESCONTO = forma["CONCEDER_DESCONTO"].sim(),
            .ABRE_GAVETA = forma["ABRE_GAVETA"].sim(),
            .DESCRICAO = forma["DESCRICAO"].texto().trimmed(),
            .INDICE = forma["INDICE"].texto().trimmed(),
            .DESCRICAO_ECF = forma["DESCRICAO_ECF"].texto().trimmed()});
    }
    return formas;
}

void FazPagamentosAdiantamentos() {
    VendaAberta& venda = DM.vendaParaMudar();
    if (venda.conta.iCodContaCliente <= 0 || venda.conta.bParcial || venda.bAdiantamentosRegistrados) return;
    // A debit card, cheque or deposit is the form of that name, if this register has an index of its own for it.
    const Tabela somas = leTabela(
        "SELECT TIPO, FORMA, SUM(VALOR) VALOR FROM "
        "(SELECT A.VALOR, TIPO_DO_ADIANTAMENTO(A.FORMASPAGTO) TIPO, "
        "(SELECT MIN(F.CODIGO) FROM FORMAS_PAGAMENTO F JOIN INDICE_FORMA_PAGAMENTO I ON I.COD_FORMA = F.CODIGO WHERE I.COD_EMP = :CODEMP "
        "AND I.COD_CAIXA = :CODCAI AND I.INDICE <> '' AND F.DESCRICAO = A.FORMASPAGTO "
        "AND A.FORMASPAGTO IN ('CARTAO DE DEBITO', 'CHEQUE', 'DEPOSITO')) FORMA "
        "FROM ADIANTAMENTO_CONTA_CLIENTE A WHERE A.CODIGO = :CONTA) GROUP BY 1, 2 HAVING SUM(VALOR) > 0",
        doCaixa({{"CONTA", venda.conta.iCodContaCliente}}));
    std::vector<PagamentoEfetuado> adiantados;  // all are read before any is registered: a second try must not count one twice
    for (const Linha& soma : somas) {
        const int propria = soma["FORMA"].inteiro();
        const QString tipo = soma["TIPO"].texto(), doTipo = tipo == "PI" ? "PIX" : tipo == "CA" ? "CARTAO" : "DINHEIRO";
        const QString descricao = propria ? DM.BuscaDescricaoFormaNaECF(propria) : doTipo;
        const int forma = propria ? propria : BuscaFormaPagamento(tipo);
        exige(forma > 0, "A conta tem adiantamento em " + descricao + ". Cadastre no Bravimar essa forma de pagamento.");
        adiantados.push_back(pagamentoEm(forma, descricao, soma["VALOR"].moeda()));
    }
    for (const PagamentoEfetuado& pagamento : adiantados) RegistraPagamentoEfetuado(pagamento);
    venda.bAdiantamentosRegistrados = true;
}

void retomaPagamentosDaNota() {
    VendaAberta& venda = DM.vendaParaMudar();
    if (venda.bPagamentosRegistrados || !venda.bEmissaoTentada || notaDaVenda(venda.iCodVenda) == NotaDaVenda::Nenhuma) return;
    std::vector<PagamentoEfetuado> daNota;
    Currency troco;
    Transacao t(*sessao().banco);
    for (const Linha& linha : linhasDoFechamento(t, venda.iCodVenda)) {
        if (linha["TROCO"].sim()) {
            troco = linha["VALOR"].moeda();
            continue;
        }
        const int forma = linha["COD_FORMA"].inteiro();
        PagamentoEfetuado& pagamento = daNota.emplace_back(pagamentoEm(forma, DM.BuscaDescricaoFormaNaECF(forma), linha["VALOR"].moeda()));
        pagamento.TEF_BANDEIRA = linha["TEF_BANDEIRA"].texto();
        pagamento.TEF_AUT = linha["TEF_AUT"].texto();
        pagamento.peloTEF = std::ranges::any_of(venda.PagamentosEfetuados, [&](const PagamentoEfetuado& mantido) {
            return mantido.peloTEF && mantido.CODFORMA == forma && mantido.VALOR == pagamento.VALOR;
        });
    }
    if (daNota.empty()) return;
    venda.PagamentosEfetuados.clear();  // what was taken ahead of the close is among them
    for (const PagamentoEfetuado& pagamento : daNota) RegistraPagamentoEfetuado(pagamento);
    venda.cTroco = troco;
    venda.cDescontoVenda = venda.cTotalVenda - (venda.cTotalPago - troco);
    venda.bPagamentosRegistrados = venda.bAdiantamentosRegistrados = true;
}

void desfazPagamentos() {
    limpaPagamentos();
    DM.vendaParaMudar().cTrocoCartao = 0;
    DM.vendaParaMudar().bAdiantamentosRegistrados = false;
    FazPagamentosAdiantamentos();
}

CaminhoDoFechamento::CaminhoDoFechamento(Formas doCaixa, Opcoes opcoes)
    : doCaixa_(std::move(doCaixa)),
      opcoes_(opcoes),
      rastro_("venda" + QString::number(DM.venda.iCodVenda), DM.venda.iCodVenda, DM.venda.cTotalVenda),
      pediaNota_(DM.venda.bNotaNestaVenda) {}

Currency CaminhoDoFechamento::registrado(const QString& tipo) const { return totalRegistrado(DM.venda, doCaixa_, tipo); }

Currency CaminhoDoFechamento::aPagarEm(const QString& tipo, const Formas& digitadas) const {
    return TotalizaFormasPagamento(digitadas, tipo) + registrado(tipo);
}

bool CaminhoDoFechamento::prepara(const Formas& digitadas) {
    confere(digitadas);
    if (opcoes_.rapido) return true;
    if (!lancaCheques(digitadas)) return false;
    perguntaDaNota(digitadas);
    if (!lancaParcelas(digitadas) || !lancaCartoes(digitadas)) {
        DM.vendaParaMudar().bNotaNestaVenda = pediaNota_;  // the next try may be paid without a card
        return false;
    }
    rastro_.passo("Dados das formas de pagamento");
    return true;
}

void CaminhoDoFechamento::confere(const Formas& digitadas) {
    const VendaAberta& venda = DM.venda;
    const QString recusa = recusaDoPagamento(digitadas, venda, DM.terminal);
    exige(recusa.isEmpty(), recusa);
    // The back office may have deleted one since the window opened; a quick close has just read them.
    const Formas vigentes = opcoes_.rapido ? doCaixa_ : formasDoCaixa();
    for (const Forma& forma : digitadas)
        exige(forma.VALOR <= 0 || std::ranges::count(vigentes, forma.CODIGO, &Forma::CODIGO) > 0,
            "A forma de pagamento " + forma.DESCRICAO + " foi excluída. Saia e feche a venda com outra.");
    if (linhasDeTEF(digitadas, DM.terminal) > 0) exigeClienteTEF();
    rastro_.passo("Verificação");
    // A sale that is not paid as its file says is paid like any other, or the client would owe another amount.
    if (!venda.lstParcelasImportadas.empty() && !parcelasDoArquivoSomam(venda, aPagarEm("PR", digitadas), aPagarEm("CH", digitadas)))
        InformaPagamentosDoArquivo(venda.iCodFormaPadrao, {}, {});
}

bool CaminhoDoFechamento::lancaCheques(const Formas& digitadas) {
    const bool lanca = TotalizaFormasPagamento(digitadas, "CH") > 0 && DM.venda.lstFormasImportadas.empty() &&
                       parametrosDaEmpresa()["LANCAR_CHEQUE_CAIXA"].sim();
    return !lanca || LancaCheques(DM.vendaParaMudar(), aPagarEm("CH", digitadas));
}

// Asked anew after a note that could not be issued, or without a valid certificate the sale would never close.
void CaminhoDoFechamento::perguntaDaNota(const Formas& digitadas) {
    const bool notaFalhou = pediaNota_ && notaDaVenda(DM.venda.iCodVenda) == NotaDaVenda::Nenhuma;
    const bool cartaoEmEspelho = TotalizaFormasPagamento(digitadas, "CA") > 0 && DM.espelho();
    if (DM.terminal.poderiaEmitirNota() && (notaFalhou || cartaoEmEspelho))
        DM.vendaParaMudar().bNotaNestaVenda = pergunta("Venda com cartão. Deseja gerar uma nota?", "Venda Cartão");
}

bool CaminhoDoFechamento::lancaParcelas(const Formas& digitadas) {
    const bool faltam = TotalizaFormasPagamento(digitadas, "PR") > 0 || (registrado("PR") > 0 && !temParcelas(DM.venda));
    const bool lanca = faltam && DM.venda.lstParcelasImportadas.empty();
    return !lanca || LancaParcelas(DM.vendaParaMudar(), aPagarEm("PR", digitadas));
}

bool CaminhoDoFechamento::lancaCartoes(const Formas& digitadas) {
    const Terminal& terminal = DM.terminal;
    if (TotalizaFormasPagamento(digitadas, "CC") > 0 && !terminal.bCaixaUsaTEF) informa("Este caixa não possui TEF", "Aviso BVPDV");
    const Currency emCartao = aPagarEm("CA", digitadas);
    const bool lanca = emCartao > 0 && !terminal.bCaixaUsaTEF && terminal.MostraTelaFechamento && DM.venda.lstFormasImportadas.empty() &&
                       emCartao != lancadoEmCartoes(DM.venda);
    return !lanca || LancaCartoes(DM.vendaParaMudar(), emCartao);
}

void CaminhoDoFechamento::EfetuaPagamentos(Formas& digitadas) {
    VendaAberta& venda = DM.vendaParaMudar();
    SubtotalizaCupomSemECF();
    if (TotalizaFormasPagamento(digitadas, "CA") > 0) venda.cTrocoCartao = trocoNoCartao(digitadas, venda, DM.terminal);
    for (Forma& forma : digitadas) {
        if (forma.VALOR <= 0 || vaiPeloTEF(forma, DM.terminal)) continue;
        PagamentoEfetuado pagamento = pagamentoDa(forma);
        if (forma.TIPO == "CA") {
            const DadosDoCartao cartao = DM.terminal.bInformarDadosPOS ? ShowDadosCartaoPOS(forma.VALOR, forma.DESCRICAO) : DadosDoCartao();
            pagamento.TEF_BANDEIRA = cartao.sBandeira;
            pagamento.TEF_AUT = cartao.sCodigo;
        }
        RegistraPagamentoEfetuado(pagamento);
        forma.VALOR = 0;
        venda.bPagamentosRegistrados = true;
    }
    if (venda.cTotalPago > 0 && valorDevido(venda) <= 0) venda.bPagamentosRegistrados = true;  // the advances alone may pay it all
}

CaminhoDoFechamento::TEF CaminhoDoFechamento::cobraLinhasDeTEF(Formas& digitadas, const AoTeclar& aoTeclar) {
    for (Forma& forma : digitadas) {
        if (!vaiPeloTEF(forma, DM.terminal)) continue;
        const bool cheque = forma.TIPO == "CC", aprovado = cobraPorTEF(pagamentoDa(forma), cheque, aoTeclar);
        rastro_.passo("TEF");
        if (!aprovado) {
            DM.vendaParaMudar().cTrocoCartao = 0;
            if (DM.venda.pagamentosPorTEF() == 0) DM.vendaParaMudar().bNotaNestaVenda = pediaNota_;  // likewise
            return cheque ? TEF::ChequeRecusado : TEF::CartaoRecusado;
        }
        forma.VALOR = 0;
        DM.vendaParaMudar().bPagamentosRegistrados = true;
    }
    return TEF::Aprovado;
}

bool CaminhoDoFechamento::FechaCupom() {
    const bool fechado = FinalizaCupom({.trocoEmVale = opcoes_.trocoEmVale, .junto = [this](Transacao& t) { acertaTitulos(t); }});
    rastro_.passo("Fechamento do cupom");
    return fechado;
}

// A try that was given up or cut short may have left rows of a kind that this one does not pay with: the client would pay twice.
void CaminhoDoFechamento::acertaTitulos(Transacao& t) const {
    const VendaAberta& venda = DM.venda;
    if (registrado("CA") == 0) excluiCartoes(t, venda.iCodVenda);
    if (!venda.lstParcelasImportadas.empty()) return ProcessaVendaTxt(t, venda);
    if (registrado("PR") == 0) DeleteParcelas(t, venda.iCodVenda);
    if (registrado("CH") == 0) excluiCheques(t, venda.iCodVenda);
}

void CaminhoDoFechamento::AbreGavetaFormas() const {
    const auto abre = [](const Forma& forma) {
        return forma.ABRE_GAVETA && std::ranges::count(DM.venda.PagamentosEfetuados, forma.CODIGO, &PagamentoEfetuado::CODFORMA) > 0;
    };
    if (std::ranges::any_of(doCaixa_, abre)) AbreGavetaECF();
}

CaminhoDoFechamento::Conclusao CaminhoDoFechamento::conclui() {
    const VendaAberta& venda = DM.venda;
    Currency troco = venda.cTroco - venda.cTrocoEntregue;
    const QStringList cartoes = encerraTEFDaVenda(venda.iCodVenda);  // first: a linked voucher must follow its coupon
    if (venda.cTrocoCartao > 0) depoisDeFechada("o troco no cartão não foi registrado", [&] { GravaTrocoCartaoH2(venda); });
    depoisDeFechada("a gaveta não abriu", [this] { AbreGavetaFormas(); });
    if (DM.terminal.hotel())
        depoisDeFechada("a conta do quarto não foi impressa", [&] { imprimeQuartoVendido(venda.iCodVenda); });
    else
        depoisDeFechada("o comprovante não foi impresso",
            [&] { DM.espelho() ? DMRelatorios.ImprimirCupom(venda.iCodVenda, opcoes_.modo) : DMRelatorios.ImprimeFicha(venda.iCodVenda); });
    if (registrado("PR") > 0 && DM.terminal.bImprimeComprovante && !opcoes_.rapido)
        depoisDeFechada("a promissória não foi impressa", [&] { ImprimePromissoria(venda, registrado("PR")); });
    if (troco > 0 && opcoes_.trocoEmVale && depoisDeFechada("o contra-vale não foi impresso", [&] { ImprimeContraVale(venda, troco); }))
        troco = 0;
    rastro_.passo("Impressões");
    DM.novaVenda();
    return {troco, cartoes};
}

}  // namespace pos
