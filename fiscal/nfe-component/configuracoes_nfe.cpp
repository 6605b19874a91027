/*
 * Derives from the settings what writing a document needs: a known state, the emission type, the
 * writer's options and the state's clock time.
 */
#include "configuracoes_nfe.h"

#include "enderecos_sefaz.h"
#include "platform/base/datas.h"

EstadoDaFederacao& EstadoDaFederacao::operator=(const QString& sigla) {
    const QString limpa = sigla.trimmed().toUpper();
    // " es " is stored as "ES"; a code of 0 or less counts as unknown.
    if (UFtoCUF(limpa) > 0) sigla_ = limpa;
    return *this;
}

TFiscTipoEmissao ConfiguracoesNFe::tipoDeEmissao() const {
    // SCAN was closed, and its number now means something else in the layout.
    return Geral.FormaEmissao == teSCAN ? svcDoEstado(WebServices.UF) : Geral.FormaEmissao;
}

TNFeXmlWriterOptions ConfiguracoesNFe::opcoesDeEscrita() const {
    TNFeXmlWriterOptions opcoes;
    opcoes.FormatoAlerta = Geral.FormatoAlerta;
    opcoes.RetirarAcentos = Geral.RetirarAcentos;
    opcoes.RetirarEspacos = Geral.RetirarEspacos;
    opcoes.QuebraLinha = WebServices.QuebradeLinha;
    opcoes.CamposFatObrigatorios = Geral.CamposFatObrigatorios;
    opcoes.ForcarGerarTagRejeicao938 = Geral.ForcarGerarTagRejeicao938;
    opcoes.ForcarGerarTagRejeicao906 = Geral.ForcarGerarTagRejeicao906;
    opcoes.IdCSRT = RespTec.IdCSRT;
    opcoes.CSRT = RespTec.CSRT;
    // NotaFiscal::Assinar adds the signature later, to the finished text.
    opcoes.GerarTagAssinatura = taNunca;
    return opcoes;
}

QDateTime agoraNoEstado(const QString& uf) {
    const QDateTime agora =
        QDateTime::fromSecsSinceEpoch(QDateTime::currentSecsSinceEpoch(), Qt::OffsetFromUTC, horasUtcDoEstado(uf) * 3600);
    // Date and time are taken without their offset, so the result shows the state's clock but is
    // no longer the same instant.
    return {agora.date(), agora.time()};
}
