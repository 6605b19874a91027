#include "reducao_z.h"

#include <QScopedValueRollback>

#include "core/session/recusa.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/base/texto.h"
#include "pos/counter/sale/cupom_ecf.h"
#include "pos/counter/sale/fim_do_cupom.h"
#include "pos/counter/sale/manutencao_ecf.h"
#include "pos/counter/sale/pre_venda_cancelada.h"

namespace pos {

namespace {

// A day that was opened after the movement is not the one that this reduction ends.
void fechaODia(Transacao& t, const TotaisECF& reducao) {
    t.executa(
        "UPDATE ABRE_FECHA_CAIXA SET DATA_FECHA = :DATA, HORA_FECHA = :HORA "
        "WHERE COD_CAI = :CODCAI AND COD_EMP = :CODEMP AND DATA_FECHA IS NULL AND DATA_ABRE <= :MOVIMENTO",
        doCaixa({{"DATA", reducao.emissao.date()}, {"HORA", reducao.emissao.time()}, {"MOVIMENTO", reducao.dataMovimento}}));
}

int GravaMapaResumo(Transacao& t, const TotaisECF& z) {
    const Linha mapa =
        t.procedimento("SP_INSERT_MAPA_RESUMO", {sessao().iCaixa, z.dataMovimento, z.COOInicial, z.COOFinal, 0, z.grandeTotal, z.CRZ, 0,
                                                    z.CRO, sessao().iEmp, z.emissao.date(), z.emissao.time(), z.vendaBruta});
    return mapa["CODMAPA"].inteiro();
}

// Of the groups that share an index, the lowest takes the whole value.
void GravaItemMapaResumo(Transacao& t, int mapa, const TotalizadorECF& totalizador) {
    const Linha grupo = t.linha(
        "SELECT FIRST 1 COD_GRP, TRIM(COALESCE(INDICE_R03, '')) INDICE_R03 FROM INDICE_ECF "
        "WHERE COD_CAI = :CODCAI AND COD_EMP = :CODEMP AND INDICE_ECF = :INDICE AND COD_GRP > 0 ORDER BY COD_GRP",
        doCaixa({{"INDICE", totalizador.indice.trimmed()}}));
    if (grupo.vazia()) return;
    t.insere("ITENS_MAPA_RESUMO",
        Linha{{"CODIGO", mapa}, {"VALOR", totalizador.valor}, {"COD_EMP", sessao().iEmp}, {"STATUS_EXPORTA", 0}}.junta(grupo));
}

}  // namespace

void ReducaoZECF(const std::function<void(const QString&)>& andamento) {
    if (!temImpressoraFiscal()) return;
    encerraDocumentoInterrompido();
    const QScopedValueRollback<std::function<void()>> antes(DM.ECF->antesDaReducaoZ, [&] {
        if (andamento) andamento("Gravando totalizadores...");
        GravaTotalizadoresIni();
        if (andamento) andamento("Emitindo Resdução Z...");
    });
    DM.ECF->reducaoZ();
    comErro("A Redução Z foi emitida, mas ainda não registrada. O registro será feito na próxima abertura do caixa.",
        [] { GravaDadosReducaoZ(DM.ECF->ultimaReducaoZ()); });
}

void GravaTotalizadoresIni() {
    if (!temImpressoraFiscal()) return;
    static const std::pair<const char*, const char*> chaves[] = {{"TotalSubstituicaoTributaria", "FF"},
        {"TotalSubstituicaoTributariaISSQN", "SF"}, {"TotalIsencao", "II"}, {"TotalIsencaoISSQN", "SI"}, {"TotalDescontos", "DT"},
        {"TotalDescontosISSQN", "DS"}, {"TotalAcrescimos", "AT"}, {"TotalAcrescimosISSQN", "AS"}, {"TotalCancelamentos", "Can-T"},
        {"TotalCancelamentosISSQN", "Can-S"}, {"TotalNaoFiscal", "OPNF"}};
    const TotaisECF totais = DM.ECF->totaisDoDia();
    TextoIni ini;
    for (const auto& [chave, indice] : chaves) ini.grava("Totalizadores", chave, Valor(totais.total(indice)).texto());
    ini.grava("Totalizadores", "VendaBruta", Valor(totais.vendaBruta).texto());
    ini.grava("Totalizadores", "COOInicial", QString::number(totais.COOInicial));
    int posicao = 0;
    for (const AliquotaECF& aliquota : DM.ECF->aliquotas()) {
        const QString chave = comZeros(posicao++, 2) + (aliquota.iss ? 'S' : 'T') + soDigitos(aliquota.percentual.formata(u"00.00"));
        ini.grava("Aliquotas", chave, Valor(totais.total(aliquota.totalizador())).texto());
    }
    gravaArquivo("TOTS.INI", para1252(ini.texto()));
}

bool GravaDadosReducaoZ(const TotaisECF& reducao) {
    if (reducao.CRZ == 0) return false;
    bool nova = false;
    comErro("Erro ao gravar o mapa resumo", [&] {
        escreve([&](Transacao& t) {
            nova = t.linha("SELECT FIRST 1 1 FROM MAPA_RESUMO WHERE COD_EMP = :CODEMP AND CHECKOUT = :CODCAI AND CONT_REDUCAO = :CRZ",
                        doCaixa({{"CRZ", reducao.CRZ}}))
                       .vazia();
            if (!nova) return;
            numeraAliquotas(t);
            fechaODia(t, reducao);
            const int mapa = GravaMapaResumo(t, reducao);
            for (const TotalizadorECF& totalizador : reducao.totalizadores) GravaItemMapaResumo(t, mapa, totalizador);
        });
    });
    return nova;
}

void CancelarPreVenda(QDate ate) {
    if (!temImpressoraFiscal()) return;
    QStringList abertas;
    QString motivo;
    for (const Linha& prevenda :
        leTabela("SELECT COD_PRE FROM PRE_VENDA WHERE COD_EMP = :CODEMP AND STATUS_PRE = 0 AND DATA_PRE <= :ATE ORDER BY COD_PRE",
            {{"ATE", ate}})) {
        try {
            CupomDePreVendaCancelada(prevenda["COD_PRE"].inteiro());
        } catch (const Erro& erro) {
            abertas << prevenda["COD_PRE"].texto();
            if (motivo.isEmpty()) motivo = erro.texto();
        }
    }
    if (!abertas.isEmpty()) throw Erro(motivo + "\nPré-vendas que continuam abertas: " + abertas.join(", "));
}

void GerencialMesasAbertas() {
    if (!temImpressoraFiscal()) return;
    const Tabela contas =
        leTabela("SELECT CONTA, DATA_ABERTURA, HORA_ABERTURA FROM CONTA_CLIENTE WHERE STATUS = 0 AND COD_EMP = :CODEMP ORDER BY CONTA");
    if (contas.vazia()) return;
    QStringList linhas{"<n><ce>Mesas Abertas</ce></n>", " "};
    for (const Linha& conta : contas)
        linhas << enchePelaEsquerda(conta["CONTA"].texto(), 3, u'0') + "   " + conta["DATA_ABERTURA"].texto() + "   " +
                      conta["HORA_ABERTURA"].texto();
    RelatorioGerencialECF(linhas);
}

}  // namespace pos
