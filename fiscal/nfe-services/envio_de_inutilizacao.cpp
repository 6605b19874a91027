#include "comunicacao.h"
#include "fiscal/nfe-component/xml_fiscal.h"
#include "platform/base/caminhos.h"
#include "platform/base/texto.h"
#include "platform/xml/assinatura.h"

void WebServicesNFe::Inutiliza(const QString& cnpj, const QString& justificativa, int ano, int modelo, int serie, int inicial, int final) {
    Comunicacao comunicacao(nfe_);
    Inutilizacao = {};
    const ConfiguracoesNFe& conf = nfe_.Configuracoes;
    TInutNFe& pedido = nfe_.InutNFe = {.tpAmb = conf.WebServices.Ambiente,
        .cUF = conf.WebServices.UFCodigo(),
        .ano = ano % 100,
        .CNPJ = soDigitos(cnpj),
        .Modelo = modelo,
        .Serie = serie,
        .nNFIni = inicial,
        .nNFFin = final,
        .xJust = FiltrarTextoXML(QString(justificativa).replace(QChar::Nbsp, ' '), conf.opcoesDeEscrita())};
    if (pedido.xJust.size() < 15 || pedido.xJust.size() > 255) nfe_.falha("A justificativa deve ter de 15 a 255 caracteres.");
    if (inicial < 1 || final < inicial) nfe_.falha(QString("Faixa de numeração inválida: %1 a %2.").arg(inicial).arg(final));

    const QByteArray assinado = nfe_.registrando([&] { return assinaXml(pedido.xmlDoPedido(), "infInut", nfe_.certificado(pedido.CNPJ)); });
    // The contingency servers void nothing: this always goes to the state.
    const DocumentoXml resposta =
        comunicacao.pergunta({LayNfeInutilizacao, {modelo, conf.WebServices.UF, pedido.tpAmb}, assinado, pedido.CNPJ}, Inutilizacao);
    pedido.leResposta(resposta.raiz());
    Inutilizacao.Protocolo = pedido.nProt;
    Inutilizacao.JaInutilizada = cStatJaInutilizada(pedido.cStat);
    if (Inutilizacao.cStat != cStatInutilizada) nfe_.falha(Inutilizacao.codigoEMotivo());

    try {
        const QString arquivo = conf.Arquivos.GetPathInu({}, pedido.CNPJ) + pedido.ID() + "-procInutNFe.xml";
        gravaArquivo(arquivo, declaracaoXml + documentoFiscal("ProcInutNFe", "4.00", assinado + resposta.raiz().xml()));
        Inutilizacao.NomeArquivo = arquivo;
    } catch (const Erro& erro) {
        Inutilizacao.JaInutilizada = true;
        nfe_.falha("A numeração foi inutilizada (protocolo " + pedido.nProt + "), mas seu arquivo não pôde ser gravado.\n" + erro.texto());
    }
}
