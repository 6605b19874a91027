#include "registro_da_nfce.h"

#include "core/common/money/titulos.h"
#include "core/tax/book-record/nota_em_vigor.h"
#include "core/tax/book-record/soma_por_grupo.h"
#include "core/tax/nfce-items/itens_da_nfce.h"
#include "fiscal/nfe-services/fisc_nfe.h"
#include "numero_gasto.h"
#include "platform/base/datas.h"
#include "platform/base/texto.h"
#include "pos/core/dm_pdv.h"

namespace pos {

namespace {

int codigoDoAmbiente(TFiscTipoAmbiente ambiente) { return ambiente == taHomologacao ? 1 : 0; }

Linha dataEAmbienteDe(const TNFe& nota) {
    return {{"NFCE_EMISSAO", nota.Ide.dEmi.date()}, {"NFCE_AMBIENTE", codigoDoAmbiente(nota.Ide.tpAmb)}};
}

// The Simples' invoice has no CST: the tax files take its products', as they do for an NF-e.
QMap<QString, QString> cstDosProdutos(Transacao& t, int venda) {
    QMap<QString, QString> codigos;
    for (const Linha& linha : t.consulta(sqlDosItensDaNFCe + " WHERE I.COD_VEN = :VENDA", {{"VENDA", venda}}))
        codigos[linha["COD_PRO"].texto()] = enchePelaEsquerda(itemDaNFCe(linha).CST.trimmed(), 3, u'0');
    return codigos;
}

Tabela somasDe(Transacao& t, const TNFe& nota, int venda) {
    const bool doSimples = nota.Emit.CRT == crtSimplesNacional;
    const auto doProduto = doSimples ? cstDosProdutos(t, venda) : QMap<QString, QString>();
    Tabela somas;
    for (const TDetCollectionItem& item : nota.Det) {
        const TICMS& icms = item.Imposto.ICMS;
        const QString cst = doSimples ? doProduto.value(item.Prod.cProd, "000") : codigo(icms.orig) + codigo(icms.CST);
        somaNoGrupo(somas, {{"CST", cst}, {"CFOP", item.Prod.CFOP.toInt()}, {"ALIQUOTA", icms.vBC > 0 ? icms.pICMS : 0}},
            {{"MERCADORIAS", item.Prod.vProd}, {"DESCONTO", item.Prod.vDesc}, {"ACRESCIMO", item.Prod.vOutro}, {"BASE", icms.vBC},
                {"ICMS", icms.vICMS}});
    }
    return somas;
}

}  // namespace

RegistroDaNFCe::RegistroDaNFCe(int codigoDaVenda) : venda(codigoDaVenda) {
    sessao().banco->le([this](Transacao& t) { le(t); });
}

void RegistroDaNFCe::le(Transacao& t) {
    const Linha linha = t.linha(
        "SELECT COD_CAI, NFCE_SERIE, NFCE_NUM, CHAVE_NFCE, NFCE_PROTOCOLO, OFFLINE, INUTILIZADA, CANCELADA_VEN, DATA_HORA_VEN, "
        "DATAVALIDACAO FROM VENDAS WHERE COD_VEN = :VENDA AND COD_EMP = :CODEMP",
        {{"VENDA", venda}, {"CODEMP", sessao().iEmp}});
    if (linha.vazia()) throw Erro(QString("Venda %1 não encontrada.").arg(venda));
    caixa_ = linha["COD_CAI"].inteiro();
    serie = linha["NFCE_SERIE"].inteiro();
    numero = linha["NFCE_NUM"].inteiro();
    chave = linha["CHAVE_NFCE"].texto().trimmed();
    autorizada = !linha["NFCE_PROTOCOLO"].vazio();
    offline = linha["OFFLINE"].sim();
    inutilizada = linha["INUTILIZADA"].sim();
    vendaCancelada = linha["CANCELADA_VEN"].sim();
    dataDaVenda = linha["DATA_HORA_VEN"].dataHora();
    validacao = linha["DATAVALIDACAO"].dataHora();
}

void RegistroDaNFCe::altera(const std::function<Linha(Transacao&)>& colunas) {
    escreve([&](Transacao& t) {
        t.altera("VENDAS", colunas(t), {{"COD_VEN", venda}});
        le(t);
        if (!(autorizada || offline) || numero != ultimoNumero(t, serie)) return;
        t.altera("CAIXA", {{"NFCE_NUMERO", numero}}, {{"COD_EMP", sessao().iEmp}, {"COD_CAI", caixa_}, {"NFCE_SERIE", serie}});
    });
}

// Ordered as its index is, which then gives the answer at once; MAX would read every sale of the register.
int RegistroDaNFCe::ultimoNumero(Transacao& t, int daSerie) const {
    return t
        .valor(
            "SELECT FIRST 1 NFCE_NUM FROM VENDAS WHERE COD_EMP = :CODEMP AND COD_CAI = :CAIXA AND NFCE_SERIE = :SERIE AND NFCE_NUM > 0 "
            "ORDER BY COD_EMP DESC, COD_CAI DESC, NFCE_SERIE DESC, NFCE_NUM DESC",
            {{"CODEMP", sessao().iEmp}, {"CAIXA", caixa_}, {"SERIE", daSerie}})
        .inteiro();
}

RegistroDaNFCe::Numero RegistroDaNFCe::proximoNumero() const {
    const Linha caixa = leLinha(
        "SELECT C.NFCE_SERIE, (SELECT MIN(O.COD_CAI) FROM CAIXA O WHERE O.COD_EMP = C.COD_EMP AND O.COD_CAI <> C.COD_CAI "
        "AND O.NFCE_SERIE = C.NFCE_SERIE) AS OUTRO FROM CAIXA C WHERE C.COD_EMP = :CODEMP AND C.COD_CAI = :CAIXA",
        {{"CAIXA", caixa_}});
    if (caixa["NFCE_SERIE"].nulo()) throw Erro("Este caixa não tem série de NFC-e. Configure o terminal.");
    const int doCaixa = caixa["NFCE_SERIE"].inteiro();
    if (!caixa["OUTRO"].nulo())
        throw Erro(QString("A série %1 também é usada pelo caixa %2. Configure outra série.").arg(doCaixa).arg(caixa["OUTRO"].inteiro()));
    int proximo = sessao().banco->le([&](Transacao& t) { return ultimoNumero(t, doCaixa); }) + 1;
    while (numeroGasto(doCaixa, proximo)) ++proximo;
    return {doCaixa, proximo};
}

bool RegistroDaNFCe::numeroServe() const {
    return numero > 0 && !inutilizada && !emOutraVenda({serie, numero}) && !numeroGasto(serie, numero);
}

bool RegistroDaNFCe::emOutraVenda(Numero procurado) const {
    return !leLinha(
        "SELECT 1 FROM VENDAS WHERE COD_EMP = :CODEMP AND COD_CAI = :CAIXA AND NFCE_SERIE = :SERIE AND NFCE_NUM = :NUMERO "
        "AND COD_VEN <> :VENDA",
        {{"CAIXA", caixa_}, {"SERIE", procurado.serie}, {"NUMERO", procurado.numero}, {"VENDA", venda}})
                .vazia();
}

QString RegistroDaNFCe::avisoDeRestauracao() const {
    constexpr char restauradaDepoisDaVenda[] =
        "SELECT CAST(D.MON$CREATION_DATE AS TIMESTAMP) FROM MON$DATABASE D JOIN VENDAS V ON V.DATA_HORA_INS < D.MON$CREATION_DATE "
        "WHERE V.COD_VEN = :VENDA";
    const QDateTime quando = leValor(restauradaDepoisDaVenda, {{"VENDA", venda}}).dataHora();
    if (!quando.isValid()) return {};
    return "Esta venda é anterior ao backup restaurado em " + formataDataHora(quando, u"dd/mm/yyyy hh:nn") + " e pode já ter uma NFC-e.";
}

void RegistroDaNFCe::reserva(Numero novo, const QString& novaChave, const TNFe& nota) {
    const RegistroDaNFCe antes = *this;
    altera([&](Transacao& t) {
        exigeSemNotaEmVigor(t, venda);
        if (antes.inutilizada) antes.insereAfastada(t, "NFCe INUTILIZADA", {});
        return dataEAmbienteDe(nota).junta({{"NFCE_SERIE", novo.serie}, {"NFCE_NUM", novo.numero}, {"CHAVE_NFCE", novaChave},
            {"OFFLINE", 0}, {"DATAVALIDACAO", t.agora()}, {"INUTILIZADA", 0}, {"DATAINUTILIZACAO", {}}, {"ID_INTEG_ONVIO", {}}});
    });
}

void RegistroDaNFCe::liberaNumero() {
    altera([](Transacao&) -> Linha { return {{"NFCE_SERIE", {}}, {"NFCE_NUM", {}}}; });
}

// Another sale may have got a later one meanwhile: then nobody takes this one any more, and it would be missing without a reason.
void RegistroDaNFCe::desisteDoNumero(Transacao& t) const {
    if (numero == 0 && chave.isEmpty()) return;
    if (numero > 0 && numero < ultimoNumero(t, serie)) insereAfastada(t, "NFCe NAO EMITIDA", {});
    t.altera("VENDAS", {{"NFCE_NUM", {}}, {"NFCE_SERIE", {}}, {"CHAVE_NFCE", {}}}, {{"COD_VEN", venda}});
}

void RegistroDaNFCe::autoriza(const QString& protocolo, const TNFe& nota) {
    altera([&](Transacao& t) {
        t.exclui("SOMAS_DA_NFCE", {{"COD_VEN", venda}});
        for (Linha soma : somasDe(t, nota, venda)) t.insere("SOMAS_DA_NFCE", soma.poe("COD_VEN", venda));
        return dataEAmbienteDe(nota).junta({{"NFCE_PROTOCOLO", protocolo}, {"OFFLINE", 0}, {"DATAVALIDACAO", t.agora()}});
    });
}

// Cancelled and of no value, so that no report counts it and the sale screen does not resume it.
void RegistroDaNFCe::insereAfastada(Transacao& t, const QString& motivo, const Linha& resposta) const {
    if (emOutraVenda({serie, numero})) return;
    Linha linha = t.linha(
        "SELECT COD_EMP, COD_CAI, COD_CLI, COD_TPV, COD_USU, COD_VEND, CODIFICACAO_FISCAL, DATA_VEN, DATA_HORA_VEN, DATAVALIDACAO, "
        "NFCE_SERIE, NFCE_NUM, CHAVE_NFCE, NFCE_EMISSAO, NFCE_AMBIENTE, INUTILIZADA, DATAINUTILIZACAO, ID_INTEG_ONVIO FROM VENDAS "
        "WHERE COD_VEN = :VENDA",
        {{"VENDA", venda}});
    linha.junta({{"CANCELADA_VEN", 1}, {"NFCE_PROTOCOLO", ""}, {"R04_NOME_CLIENTE", motivo},
        {"OBS", QString("%1: tentativa de emissão da venda %2.").arg(motivo).arg(venda)}});
    t.insere("VENDAS", linha.junta(resposta));
}

void RegistroDaNFCe::afasta(const QString& motivo, const Linha& resposta) {
    const RegistroDaNFCe antes = *this;
    altera([&](Transacao& t) -> Linha {
        antes.insereAfastada(t, motivo, resposta);
        return {
            {"NFCE_SERIE", {}}, {"NFCE_NUM", {}}, {"CHAVE_NFCE", {}}, {"INUTILIZADA", 0}, {"DATAINUTILIZACAO", {}}, {"ID_INTEG_ONVIO", {}}};
    });
}

void RegistroDaNFCe::emiteOffline(Numero novo, const QString& novaChave, const TNFe& nota, const QString& motivoDeAfastar) {
    const RegistroDaNFCe antes = *this;
    const QDateTime& emissao = nota.Ide.dEmi;
    altera([&](Transacao& t) {
        if (!motivoDeAfastar.isEmpty()) antes.insereAfastada(t, motivoDeAfastar, {});
        return dataEAmbienteDe(nota).junta({{"NFCE_SERIE", novo.serie}, {"NFCE_NUM", novo.numero}, {"CHAVE_NFCE", novaChave},
            {"OFFLINE", 1}, {"NFCE_PROTOCOLO", ""}, {"DATAVALIDACAO", Valor::deDataEHora(emissao.date(), emissao.time())}});
    });
}

QString RegistroDaNFCe::cancela(const QString& protocoloDeUso) {
    Linha colunas{{"NFCE_CANCELADA", "S"}, {"OFFLINE", 0}};
    if (!autorizada && !protocoloDeUso.isEmpty()) colunas.poe("NFCE_PROTOCOLO", protocoloDeUso);
    VendaCancelada resultado{};
    altera([&](Transacao& t) {
        DM.GravarDadosTrasacaoUsuario(t, sessao().sUsuario, sessao().iCodUsu);
        resultado = CancelaVendaFechada(t, venda);
        return colunas.poe("DATACANCELAMENTO", t.agora());
    });
    return avisoDoCancelamento(venda, resultado);
}

void RegistroDaNFCe::inutiliza(const QString& id) {
    altera([&](Transacao& t) -> Linha {
        return {{"INUTILIZADA", 1}, {"CHAVE_NFCE", id.isEmpty() ? "" : id}, {"OFFLINE", 0}, {"DATAINUTILIZACAO", t.agora()},
            {"NFCE_AMBIENTE", codigoDoAmbiente(DM.NFCe().Configuracoes.WebServices.Ambiente)}};
    });
}

void RegistroDaNFCe::anotaIntegracao(const QString& id) {
    altera([&](Transacao&) -> Linha { return {{"ID_INTEG_ONVIO", id.left(80)}}; });
}

}  // namespace pos
