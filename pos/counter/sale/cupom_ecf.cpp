#include "cupom_ecf.h"

#include "core/session/recusa.h"
#include "platform/base/ini.h"
#include "platform/base/texto.h"

namespace pos {

namespace {

Linha comCaixa(Linha valores) { return valores.poe("COD_EMP", sessao().iEmp).poe("COD_CAI", sessao().iCaixa); }

// The counters of the document just printed: one model already tells the number of the next.
ContadoresECF doUltimoDocumento() {
    constexpr int modeloAdiantado = 2;
    ContadoresECF contadores = DM.ECF->contadores();
    if (DM.terminal.iModeloECF == modeloAdiantado) --contadores.COO;
    return contadores;
}

void gravaComprovanteNaoFiscal(Transacao& t) {
    const ContadoresECF contadores = doUltimoDocumento();
    const QDateTime momento = DataHoraECF();
    t.insere("OUTROS_DOCUMENTOS_ECF", comCaixa({{"COO", contadores.COO}, {"GNF", contadores.GNF}, {"GRG", 0}, {"CDC", 0},
                                          {"DESCRICAO", "CN"}, {"DATA_FINAL", momento.date()}, {"HORA_FINAL", momento.time()}}));
}

}  // namespace

void AbreCupomECF() {
    VendaAberta& venda = DM.venda;
    const bool identificado = !venda.sDocumentoClienteVenda.trimmed().isEmpty() && venda.sDocumentoClienteVenda != semDocumento;
    DM.ECF->abre(identificado ? ConsumidorDoCupom{venda.sDocumentoClienteVenda, venda.sNomeClienteVenda, venda.sEnderecoClienteVenda}
                              : ConsumidorDoCupom{});
    venda.bConsumidorNoCupom = identificado;
}

void VendeItemECF(const ItemVendido& item) {
    QString descricao = DM.terminal.iTamanhoDescCupom ? item.sDescricao.left(DM.terminal.iTamanhoDescCupom) : item.sDescricao;
    if (!item.sIMEI.isEmpty()) descricao += "\r\nIMEI:" + item.sIMEI;
    DM.ECF->vende({.codigo = enchePelaEsquerda(item.sCodigoBarra, 13, u'0'),
        .descricao = descricao,
        .indice = item.sIndice,
        .quantidade = item.cQuantidade,
        .preco = item.cUnitario,
        .desconto = item.cDesconto,
        .unidade = item.sUnidade.left(2)});
}

void CancelaCupomECF() {
    DM.ECF->cancela();
    CortaPapelECF();
}

void CortaPapelECF() {
    if (DM.terminal.bCortaPapel) DM.ECF->cortaPapel();
}

void AbreGavetaECF() {
    if (!DM.terminal.sIndiceGaveta.isEmpty()) DM.ECF->abreGaveta();
}

void FechaRelatorioGerencialECF() {
    DM.ECF->fechaRelatorio();
    CortaPapelECF();
}

QDateTime DataHoraECF() {
    const QDateTime daImpressora = DM.ECF->dataHora();
    return daImpressora.isValid() ? daImpressora : QDateTime::currentDateTime();
}

void SangriaECF(Transacao& t, Currency valor) {
    DM.ECF->sangria(valor);
    gravaComprovanteNaoFiscal(t);
}

void SuprimentoECF(Transacao& t, Currency valor) {
    DM.ECF->suprimento(valor);
    gravaComprovanteNaoFiscal(t);
}

void GravaSuprimentoECF(Transacao& t, Currency valor) {
    const ContadoresECF contadores = doUltimoDocumento();
    const QString dinheiro = DM.BuscaDescricaoFormaNaECF(DM.terminal.iFormaDinheiro);
    t.insere("SUPRIMENTOS_ECF", comCaixa({{"DATA_HORA", DataHoraECF()}, {"COO", contadores.COO}, {"VALOR", valor},
                                    {"FORMA_PAGAMENTO", dinheiro}, {"COD_USU", sessao().iCodUsu}}));
    GravaMeiosPagamentoECF(t, dinheiro, "COMP.NAO FISCAL", {.COO = contadores.COO, .GNF = contadores.GNF}, valor);
}

void GravaMeiosPagamentoECF(Transacao& t, const QString& meio, const QString& documento, const ContadoresECF& contadores, Currency valor) {
    t.insere("MEIOS_PAGAMENTOS_ECF", comCaixa({{"COO", contadores.COO}, {"CCF", contadores.CCF}, {"GNF", contadores.GNF},
                                         {"MEIO_PAGAMENTO", meio.isEmpty() ? "" : meio.left(15)}, {"VALOR_PAGO", valor},
                                         {"DATA", DataHoraECF().date()}, {"TIPO_DOCUMENTO", documento}}));
}

bool caixaAbertoEm(QDate dia) {
    return !leLinha(
        "SELECT CODIGO FROM ABRE_FECHA_CAIXA WHERE DATA_ABRE = :DATA AND COD_CAI = :CODCAI AND COD_EMP = :CODEMP", doCaixa({{"DATA", dia}}))
                .vazia();
}

void AberturaCaixaECF(const QDateTime& momento, Currency suprimento) {
    comErro("O caixa não foi aberto.", [] {
        if (!DM.ECF->ativa()) throw Erro("A impressora fiscal não responde.");
        DM.ECF->leituraX();
        GravaIni("MAPARESUMO.INI", "MAPARESUMO", "COOINICIAL", QString::number(DM.ECF->contadores().COO));
        GravaIni("MAPARESUMO.INI", "MAPARESUMO", "GTINICIAL", DM.ECF->grandeTotal().formata(u"0.00"));
    });
    comErro("Erro ao gravar a Abertura do Caixa, Erro: ", [&] {
        escreve([&](Transacao& t) {
            t.insere("ABRE_FECHA_CAIXA",
                comCaixa({{"COD_USU", sessao().iCodUsu}, {"DATA_ABRE", momento.date()}, {"HORA_ABRE", momento.time()}}));
            if (suprimento <= 0) return;
            SuprimentoECF(t, suprimento);
            GravaSuprimentoECF(t, suprimento);
        });
    });
}

}  // namespace pos
