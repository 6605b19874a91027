#include "comunicacao.h"

#include "fiscal/nfe-component/xml_fiscal.h"
#include "fiscal/nfe-model/access_key.h"

namespace {

constexpr ServicoDaSefaz servicos[] = {
    {LayNfeAutorizacao, "NFeAutorizacao4", "nfeAutorizacaoLote", "enviNFe", "4.00", "retEnviNFe", stNFeRecepcao},
    {LayNfeRetAutorizacao, "NFeRetAutorizacao4", "nfeRetAutorizacaoLote", "consReciNFe", "4.00", "retConsReciNFe", stNFeRetRecepcao},
    {LayNfeConsulta, "NFeConsultaProtocolo4", "nfeConsultaNF", "consSitNFe", "4.00", "retConsSitNFe", stNFeConsulta},
    {LayNfeStatusServico, "NFeStatusServico4", "nfeStatusServicoNF", "consStatServ", "4.00", "retConsStatServ", stNFeStatusServico},
    {LayNfeInutilizacao, "NFeInutilizacao4", "nfeInutilizacaoNF", "inutNFe", "4.00", "retInutNFe", stNFeInutilizacao},
    {LayNFeEvento, "NFeRecepcaoEvento4", "nfeRecepcaoEvento", "envEvento", "1.00", "retEnvEvento", stNFeEvento},
    {LayNFeEventoAN, "NFeRecepcaoEvento4", "nfeRecepcaoEventoNF", "envEvento", "1.00", "retEnvEvento", stNFeEvento},
    {LayDistDFeInt, "NFeDistribuicaoDFe", "nfeDistDFeInteresse", "distDFeInt", "1.01", "retDistDFeInt", stDistDFeInt},
};

QString quemAutoriza(const QString& uf, int modelo, TFiscTipoEmissao emissao) {
    if (modelo == 55 && emissao == teSVCAN) return "SVC-AN";
    return modelo == 55 && emissao == teSVCRS ? "SVC-RS" : uf;
}

}  // namespace

const ServicoDaSefaz& servicoDaSefaz(TLayOut layout) { return *std::ranges::find(servicos, layout, &ServicoDaSefaz::layout); }

QByteArray Comunicacao::xmlDoPedido(TLayOut layout, const QByteArray& conteudo) {
    const ServicoDaSefaz& servico = servicoDaSefaz(layout);
    return documentoFiscal(servico.pedido, servico.versao, conteudo);
}

DocumentoXml Comunicacao::pergunta(const Pedido& pedido, RespostaDoServico& resposta) {
    const ServicoDaSefaz& servico = servicoDaSefaz(pedido.servico);
    const QString espaco = QString("http://www.portalfiscal.inf.br/nfe/wsdl/") + servico.operacao;
    const QByteArray xmlns = atributoXml("xmlns", espaco);
    return nfe_.registrando([&] {
        return chama({.nome = codigo(servico.layout),
                         .status = servico.status,
                         .xml = pedido.xml,
                         .esquema = QString("%1_v%2.xsd").arg(servico.pedido, servico.versao),
                         .endereco = enderecoDoServico(pedido.autorizador, servico.layout, servico.versao, servico.operacao),
                         .acao = espaco + "/" + servico.metodo,
                         .corpo = servico.layout == LayDistDFeInt ? grupoXml(servico.metodo, grupoXml("nfeDadosMsg", pedido.xml), xmlns)
                                                                  : grupoXml("nfeDadosMsg", pedido.xml, xmlns),
                         .resposta = servico.resposta,
                         .cnpj = pedido.cnpj,
                         .msNoMaximo = pedido.msNoMaximo},
            resposta);
    });
}

Autorizador Comunicacao::doEstado() const {
    const ConfiguracoesNFe& conf = nfe_.Configuracoes;
    return {conf.modelo(), quemAutoriza(conf.WebServices.UF, conf.modelo(), conf.tipoDeEmissao()), conf.WebServices.Ambiente};
}

Autorizador Comunicacao::daChave(const QString& chave) const {
    const int modelo = ExtrairModeloChaveAcesso(chave).toInt();
    const auto emissao = doCodigo<TFiscTipoEmissao>(QString::number(ExtrairTipoEmissaoChaveAcesso(chave)));
    const NotaFiscal* nota = nfe_.NotasFiscais.daChave(chave);
    return {modelo, quemAutoriza(CUFtoUF(ExtrairUFChaveAcesso(chave)), modelo, emissao),
        nota ? nota->NFe.Ide.tpAmb : nfe_.Configuracoes.WebServices.Ambiente};
}
