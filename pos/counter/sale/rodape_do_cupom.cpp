#include "rodape_do_cupom.h"

#include <QCryptographicHash>

#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/base/texto.h"

namespace pos {

namespace {

constexpr int largura = 48;

QString linhaDoDocumento(qint64 sequencia) {
    return sequencia > 0 ? enchePelaDireita(enchePelaEsquerda(QString::number(sequencia), 10, u'0'), largura) + '\n' : QString();
}

std::optional<RodapeDoCupom::Conferencia> conferencia(const ContaVendida& conta) {
    if (conta.iNumeroMesa > 0) {
        const Valor mesa =
            leValor("SELECT DESCRICAO FROM MESAS_ADICIONAIS WHERE COD_EMP = :CODEMP AND COD = :M", {{"M", conta.iNumeroMesa}});
        if (!mesa.nulo()) return RodapeDoCupom::Conferencia{.Mesa = mesa.texto()};
    }
    if (conta.iCOOConta <= 0) return {};
    return RodapeDoCupom::Conferencia{conta.iCaixaConta, conta.iCERConta, conta.iCOOConta};
}

QString observacao(const VendaAberta& venda) {
    QString texto;
    if (DM.terminal.bImprimeOperador) {
        const Valor vendedor = leValor("SELECT NOME_VEND FROM VENDEDOR WHERE COD_VEND = :V", {{"V", venda.iCodVendedor}});
        texto = enchePelaDireita("Op.: " + sessao().sUsuario.trimmed() + "  Vend.: " + vendedor.texto().trimmed(), largura);
    }
    for (const QString& linha : DM.terminal.linhasPromocionais) texto += enchePelaDireita(linha, largura);
    return texto;
}

ConsumidorDoCupom consumidorTardio(const VendaAberta& venda) {
    const QString documento = venda.sDocumentoClienteVenda.trimmed(), nome = venda.sNomeClienteVenda.trimmed();
    if (venda.bConsumidorNoCupom || nome.isEmpty() || documento.isEmpty() || documento == semDocumento) return {};
    return {documento, nome, venda.sEnderecoClienteVenda};
}

bool doPrograma(const QString& estadual) { return LeIni(iniDoTerminal, "IDENTIFICACAO_PAF", estadual).trimmed() == "S"; }

}  // namespace

QString resumoDosProgramas() {
    const QString lista = "BVPDvGen.txt";
    return existeArquivo(lista) ? QCryptographicHash::hash(leArquivo(lista), QCryptographicHash::Md5).toHex().toUpper() : QByteArray();
}

RodapeDoCupom rodapeDoCupom(const VendaAberta& venda) {
    return {.observacao = observacao(venda),
        .MD5 = resumoDosProgramas() + '\n',
        .PreVenda = linhaDoDocumento(venda.iSeqPreVenda),
        .Dav = linhaDoDocumento(venda.iSeqOrcamento),
        .NF = venda.NumeroNF > 0 ? QString::number(venda.NumeroNF) : QString(),
        .Restaurante = conferencia(venda.conta),
        .consumidor = consumidorTardio(venda),
        .MinasLegal = doPrograma("MINAS_LEGAL"),
        .CupomMania = doPrograma("CUPOM_MANIA"),
        .ParaibaLegal = doPrograma("PARAIBA_LEGAL")};
}

}  // namespace pos
