#include "cupom_ecf.h"

#include "core/session/recusa.h"
#include "fim_do_cupom.h"
#include "platform/base/ini.h"
#include "platform/base/texto.h"

namespace pos {

namespace {

Linha comCaixa(Linha valores) { return valores.poe("COD_EMP", sessao().iEmp).poe("COD_CAI", sessao().iCaixa); }

// One model already tells the number of the next document.
DocumentoECF recemImpresso(const QString& tipo) {
    constexpr int modeloAdiantado = 2;
    ContadoresECF contadores = DM.ECF->contadores();
    if (DM.terminal.iModeloECF == modeloAdiantado) --contadores.COO;
    return {tipo, contadores, DataHoraECF()};
}

}  // namespace

void AbreCupomECF() {
    VendaAberta& venda = DM.vendaParaMudar();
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
        .unidade = item.sUnidade.left(2),
        .truncado = DM.terminal.bTruncar});
}

void CancelaCupomECF() {
    if (DM.ECF->estado() == EstadoECF::livre) return;
    DM.ECF->cancela();
    CortaPapelECF();
}

void CancelaUltimoCupomECF() {
    DM.ECF->cancelaUltimo();
    CortaPapelECF();
}

void CortaPapelECF() {
    if (DM.terminal.bCortaPapel) DM.ECF->cortaPapel();
}

void AbreGavetaECF() {
    if (!DM.terminal.sIndiceGaveta.isEmpty()) DM.ECF->abreGaveta();
}

DocumentoECF FechaRelatorioGerencialECF() {
    const bool vinculado = DM.ECF->emVinculado();
    DM.ECF->fechaRelatorio();
    const DocumentoECF documento = recemImpresso(vinculado ? "CC" : "RG");
    if (temImpressoraFiscal())
        comErro("Erro ao gravar na tabela outros_documentos_ecf",
            [&] { escreve([&](Transacao& t) { GravaOutrosDocumentosECF(t, documento); }); });
    CortaPapelECF();
    return documento;
}

void fechaRelatorioInterrompido() {
    if (temImpressoraFiscal() && DM.ECF->estado() == EstadoECF::relatorio) FechaRelatorioGerencialECF();
}

DocumentoECF RelatorioGerencialECF(const QStringList& linhas, int indice) {
    fechaRelatorioInterrompido();
    DM.ECF->abreRelatorio(indice);
    for (const QString& linha : linhas) DM.ECF->linhaRelatorio(linha);
    return FechaRelatorioGerencialECF();
}

QDateTime DataHoraECF() {
    const QDateTime daImpressora = DM.ECF->dataHora();
    return daImpressora.isValid() ? daImpressora : QDateTime::currentDateTime();
}

QDate diaDaVenda() {
    const QDate movimento = temImpressoraFiscal() ? DM.ECF->dataMovimento() : QDate();
    return movimento.isValid() ? movimento : DataHoraECF().date();
}

DocumentoECF SangriaECF(Currency valor) {
    DM.ECF->sangria(valor);
    return recemImpresso("CN");
}

DocumentoECF SuprimentoECF(Currency valor) {
    DM.ECF->suprimento(valor);
    return recemImpresso("CN");
}

void GravaOutrosDocumentosECF(Transacao& t, const DocumentoECF& documento) {
    const auto& [tipo, contadores, momento] = documento;
    t.insere("OUTROS_DOCUMENTOS_ECF", comCaixa({{"COO", contadores.COO}, {"GNF", contadores.GNF},
                                          {"GRG", tipo == "RG" ? contadores.GRG : 0}, {"CDC", tipo == "CC" ? contadores.CDC : 0},
                                          {"DESCRICAO", tipo}, {"DATA_FINAL", momento.date()}, {"HORA_FINAL", momento.time()}}));
}

void GravaSuprimentoECF(Transacao& t, const DocumentoECF& documento, Currency valor) {
    const ContadoresECF& contadores = documento.contadores;
    const QString dinheiro = DM.BuscaDescricaoFormaNaECF(DM.terminal.iFormaDinheiro);
    t.insere("SUPRIMENTOS_ECF", comCaixa({{"DATA_HORA", documento.momento}, {"COO", contadores.COO}, {"VALOR", valor},
                                    {"FORMA_PAGAMENTO", dinheiro}, {"COD_USU", sessao().iCodUsu}}));
    GravaMeiosPagamentoECF(t, dinheiro, "COMP.NAO FISCAL", {.COO = contadores.COO, .GNF = contadores.GNF}, valor);
}

void GravaMeiosPagamentoECF(Transacao& t, const QString& meio, const QString& documento, const ContadoresECF& contadores, Currency valor) {
    t.insere("MEIOS_PAGAMENTOS_ECF", comCaixa({{"COO", contadores.COO}, {"CCF", contadores.CCF}, {"GNF", contadores.GNF},
                                         {"MEIO_PAGAMENTO", meio.isEmpty() ? "" : meio.left(15)}, {"VALOR_PAGO", valor},
                                         {"DATA", diaDaVenda()}, {"TIPO_DOCUMENTO", documento}}));
}

DiaDoCaixa diaDoCaixa(QDate dia) {
    const Linha abertura = leLinha(
        "SELECT FIRST 1 DATA_FECHA FROM ABRE_FECHA_CAIXA WHERE DATA_ABRE = :DATA AND COD_CAI = :CODCAI AND COD_EMP = :CODEMP "
        "ORDER BY DATA_FECHA NULLS FIRST",
        doCaixa({{"DATA", dia}}));
    if (abertura.vazia()) return DiaDoCaixa::PorAbrir;
    return abertura["DATA_FECHA"].nulo() ? DiaDoCaixa::Aberto : DiaDoCaixa::Fechado;
}

void AberturaCaixaECF(const QDateTime& momento, Currency suprimento) {
    std::optional<DocumentoECF> comprovante;
    comErro("O caixa não foi aberto.", [&] {
        if (!DM.ECF->ativa()) throw Erro("A impressora fiscal não responde.");
        encerraDocumentoInterrompido();
        DM.ECF->leituraX();
        GravaIni("MAPARESUMO.INI", "MAPARESUMO", "COOINICIAL", QString::number(DM.ECF->contadores().COO));
        GravaIni("MAPARESUMO.INI", "MAPARESUMO", "GTINICIAL", DM.ECF->grandeTotal().formata(u"0.00"));
        if (suprimento > 0) comprovante = SuprimentoECF(suprimento);
    });
    comErro("Erro ao gravar a Abertura do Caixa, Erro: ", [&] {
        escreve([&](Transacao& t) {
            const Linha dia = comCaixa({{"DATA_ABRE", momento.date()}});
            const Linha abertura{{"COD_USU", sessao().iCodUsu}, {"HORA_ABRE", momento.time()}, {"DATA_FECHA", {}}, {"HORA_FECHA", {}}};
            if (t.altera("ABRE_FECHA_CAIXA", abertura, dia) == 0) t.insere("ABRE_FECHA_CAIXA", Linha(dia).junta(abertura));
            if (!comprovante) return;
            GravaOutrosDocumentosECF(t, *comprovante);
            GravaSuprimentoECF(t, *comprovante, suprimento);
        });
    });
}

}  // namespace pos
