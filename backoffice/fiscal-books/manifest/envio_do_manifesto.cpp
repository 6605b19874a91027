#include "envio_do_manifesto.h"

#include <QDir>

#include "core/forms/UStatusNfe.h"
#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "core/tax/nfe-settings/parametros_da_nfe.h"
#include "fiscal/mdfe/damdfe.h"
#include "fiscal/mdfe/fisc_mdfe.h"
#include "fiscal/nfe-component/xml_fiscal.h"
#include "platform/base/caminhos.h"

namespace livros {

namespace {

const QString jaAutorizado = "O manifesto já foi autorizado: não pode ser alterado nem excluído.";

// The component as the company's parameters want it, with the status window.
struct MDFeDaEmpresa : TFiscMDFe {
    MDFeDaEmpresa() {
        TFiscNFe nfe;
        ConfiguraNFe(nfe);
        Configuracoes.Certificados = nfe.Configuracoes.Certificados;
        const Valor& ambiente = parametros["MDFE_HAMBIENTE"];
        Configuracoes.WebServices.Ambiente = ambiente.nulo()           ? nfe.Configuracoes.WebServices.Ambiente
                                             : ambiente.inteiro() == 0 ? taProducao
                                                                       : taHomologacao;
        Configuracoes.Geral.Salvar = true;

        TArquivosConf& arquivos = Configuracoes.Arquivos;
        arquivos.PathNFe = pasta("Transmitidas");
        arquivos.PathSalvar = pasta("Logs");
        arquivos.PathSchemas = "Schemas\\MDFe";
        arquivos.SepararPorMes = arquivos.AdicionarLiteral = true;
        for (const char* nome : {"Transmitidas", "Eventos", "Canceladas", "Logs", "PDFs"}) QDir().mkpath(caminho(pasta(nome)));

        OnStatusChange = [this](const QString& texto) {
            if (texto.isEmpty()) return janela.reset();
            janela.emplace().mostra(texto);
        };
    }

    QString pasta(const QString& nome) const {
        const QString raiz = parametros["MDFE_PASTA"].texto().trimmed();
        return (raiz.isEmpty() ? "MDFe" : raiz) + '/' + nome;
    }

    const Linha parametros = parametrosDaEmpresa();
    std::optional<TFrmStatusNfe> janela;
};

Linha leManifesto(int codigo) {
    const Linha linha = leLinha("SELECT * FROM MDFE_NEW WHERE CODIGO = :C", {{"C", codigo}});
    exige(!linha.vazia(), "O registro foi excluído por outra estação.");
    return linha;
}

void altera(int codigo, const Linha& valores) {
    escreve([&](Transacao& t) {
        exige(t.altera("MDFE_NEW", valores, {{"CODIGO", codigo}}) > 0, "O registro foi excluído por outra estação.");
    });
}

Manifesto::Emitente emitenteDaEmpresa() {
    const Linha empresa = leLinha("SELECT * FROM EMPRESA WHERE COD_EMP = :CODEMP");
    const auto texto = [&](const char* coluna) { return empresa[coluna].texto(); };
    constexpr std::pair<const char*, const char*> exigidos[] = {{"CNPJ_EMP", "CNPJ"}, {"END_EMP", "endereço"}, {"NUMERO_EMP", "número"},
        {"BAI_EMP", "bairro"}, {"CID_EMP", "cidade"}, {"CODIGO_MUNICIPIO", "código IBGE do município"}};
    QStringList faltam;
    for (const auto& [coluna, nome] : exigidos)
        if (empresa[coluna].vazio()) faltam << nome;
    exige(faltam.isEmpty(), "Informe no cadastro da empresa: " + faltam.join(", ") + '.');
    return {sessao().sCNPJEmpresa, texto("INSC_EMP"), texto("RAZAO_EMP"), texto("FANTASIA_EMP"), texto("END_EMP"), texto("NUMERO_EMP"),
        texto("BAI_EMP"), {texto("CODIGO_MUNICIPIO").toInt(), texto("CID_EMP")}, texto("CEP_EMP"), texto("EST_EMP"), texto("TEL_EMP")};
}

// Near midnight this machine's today may not be the state's.
QDateTime momentoDaEmissao(QDate dia, const QString& uf) {
    const QDateTime agora = agoraNoEstado(uf);
    return !dia.isValid() || dia == QDate::currentDate() ? agora : QDateTime(dia, agora.time());
}

Manifesto manifestoDe(const Linha& linha, const MDFeDaEmpresa& mdfe) {
    const auto texto = [&](const char* coluna) { return linha[coluna].texto(); };
    const auto numero = [&](const char* coluna) { return linha[coluna].inteiro(); };
    const int unidade = numero("CARGA_UNID");
    exige(unidade == Manifesto::KG || unidade == Manifesto::Tonelada, "O MDF-e só aceita a carga em KG ou TONELADA. Altere a unidade.");
    const Manifesto::Emitente emitente = emitenteDaEmpresa();
    return {.tpAmb = mdfe.Configuracoes.WebServices.Ambiente,
        .tpEmit = numero("TP_EMI") + 1,
        .serie = numero("SERIE"),
        .nMDF = numero("NUMERO"),
        .cMDF = (texto("SERIE") + texto("NUMERO")).right(8).toInt(),
        .dhEmi = momentoDaEmissao(linha["DH_EMI"].data(), emitente.UF),
        .UFIni = texto("UF_INI"),
        .UFFim = texto("UF_FIM"),
        .carrega = {numero("CARGA_CMUN"), texto("CARGA_XMUN")},
        .descarga = {numero("DESCARGA_CMUN"), texto("DESCARGA_XMUN")},
        .emitente = emitente,
        .RNTRC = mdfe.parametros["RNTRC"].texto(),
        .CIOT = mdfe.parametros["CIOT"].texto(),
        .veiculo = {texto("VEIC_PLACA"), texto("VEIC_RENAVAM"), numero("VEIC_TARA"), numero("VEIC_CAPKG"), numero("VEIC_CAPM3"),
            numero("VEIC_TIPO") + 1, numero("VEIC_CAR"), texto("VEIC_UF")},
        .nomeDoCondutor = texto("COND_NOME"),
        .cpfDoCondutor = texto("COND_CPF"),
        .chNFe = texto("DESCARGA_CHAVE"),
        .vCarga = linha["CARGA_VALOR"].moeda(),
        .cUnid = Manifesto::Unidade(unidade),
        .qCarga = linha["CARGA_QUANT"].moeda(),
        .infCpl = texto("INFO_ADD")};
}

// By the key of a send that got no answer; nothing when the authority does not know it.
std::optional<ProtocoloDoMDFe> protocoloPerdido(MDFeDaEmpresa& mdfe, const Linha& linha) {
    return linha["RET_CHAVE"].vazio() ? std::nullopt : mdfe.Recuperar(linha["RET_CHAVE"].texto());
}

void gravaProtocolo(int codigo, const ProtocoloDoMDFe& protocolo) {
    altera(codigo, {{"RET_CHAVE", protocolo.chave}, {"RET_PROTOCOLO", protocolo.nProt}, {"RET_STATUS", protocolo.cStat},
                       {"RET_RECIBO_MENS", protocolo.xMotivo.left(255)}});
}

}  // namespace

void enviaManifesto(int codigo) {
    const Linha linha = leManifesto(codigo);
    exige(linha["RET_STATUS"].inteiro() < 1, "Já Enviado");
    if (linha["DH_SAIDA"].nulo()) altera(codigo, {{"DH_SAIDA", QDate::currentDate()}});

    MDFeDaEmpresa mdfe;
    std::optional<ProtocoloDoMDFe> protocolo = protocoloPerdido(mdfe, linha);
    if (!protocolo) {
        const Manifesto manifesto = manifestoDe(linha, mdfe);
        const QByteArray assinado = mdfe.Preparar(manifesto);
        altera(codigo, {{"RET_CHAVE", manifesto.chave()}});
        protocolo = mdfe.Enviar(assinado);
    }
    gravaProtocolo(codigo, *protocolo);
}

void exigeManifestoNaoEnviado(int codigo) {
    const Linha linha = leManifesto(codigo);
    exige(linha["RET_PROTOCOLO"].vazio(), jaAutorizado);
    if (linha["RET_CHAVE"].vazio()) return;
    MDFeDaEmpresa mdfe;
    const auto protocolo = protocoloPerdido(mdfe, linha);
    if (!protocolo) return;
    gravaProtocolo(codigo, *protocolo);
    throw Recusa(jaAutorizado);
}

void exigeManifestoSemProtocolo(Transacao& t, const Linha& chave) {
    exige(t.valor("SELECT RET_PROTOCOLO FROM MDFE_NEW WHERE CODIGO = :CODIGO", chave).vazio(), jaAutorizado);
}

void imprimeManifesto(int codigo) {
    const Linha linha = leManifesto(codigo);
    exige(!linha["RET_PROTOCOLO"].vazio(), "MDFe Sem protocolo");
    exige(!linha["RET_CHAVE"].vazio(), "MDFe Sem Chave");
    const MDFeDaEmpresa mdfe;
    const QString chave = linha["RET_CHAVE"].texto(), arquivo = mdfe.arquivoDe(chave);
    exige(existeArquivo(arquivo), "XML Não Encontrado!");
    const Relatorio impresso = damdfe(leArquivoFiscal(arquivo), mdfe.parametros["MDFE_IMP"].inteiro() != 0);
    impresso.gravaPdf(caminhoDentroDe(caminho(mdfe.pasta("PDFs")), chave + "-mdfe.pdf"));
    impresso.imprime({.visualiza = true});
}

QString situacaoDoServicoDeManifestos() { return MDFeDaEmpresa().StatusServico().codigoEMotivo(); }

}  // namespace livros
