#include "UImprimeNotaFiscal.h"

#include "conferencia_da_nfe.h"
#include "consulta_da_nota.h"
#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "core/tax/nfe-settings/parametros_da_nfe.h"
#include "core/tax/nfe-settings/responsavel_tecnico.h"
#include "danfe_e_email.h"
#include "emissor.h"
#include "fiscal/danfe-bands/danfe.h"
#include "montagem_da_nfe.h"
#include "nfe-issuer/invoice/pendencias_da_nota.h"
#include "nota_emitida.h"
#include "platform/base/texto.h"
#include "platform/controls/mensagem.h"

namespace {

constexpr int maisPendenciasAVista = 8;

// Another station may have had it authorised meanwhile.
void anotaFalha(const Linha& nota, const QString& motivo, bool chaveAlheia = false) {
    escreve([&](Transacao& t) {
        t.executa(QString("UPDATE NOTA_FISCAL SET MOTIVO_REJEICAO = :MOTIVO, STATUS_TRANSMITIDA = 'N'") +
                      (chaveAlheia ? ", CHAVE2 = NULL" : "") + " WHERE COD_NF = :CODNF AND COALESCE(PROTOCOLO_NFE, '') = ''",
            {{"MOTIVO", ajusta1252(motivo.simplified()).left(255)}, {"CODNF", nota["COD_NF"]}});
    });
}

QStringList pendenciasDoCadastro(const Linha& nota) {
    Transacao t(*sessao().banco);
    QStringList textos;
    for (const PendenciaDaNota& pendencia : pendenciasDaNota(t, nota["COD_NF"].inteiro())) textos << pendencia.texto;
    return textos;
}

void exigeSemPendencias(const Linha& nota, const QStringList& pendencias) {
    if (pendencias.isEmpty()) return;
    anotaFalha(nota, pendencias.join(u' '));
    throw Recusa("A nota não foi enviada.\r" + pendencias.mid(0, maisPendenciasAVista).join(u'\r'));
}

void identificaResponsavel(TinfRespTec& grupo) {
    const TResponsavelTecnico responsavel = CarregaDadosResponsavelTecnico();
    if (!responsavel.Ativar) return;
    grupo.CNPJ = soDigitos(responsavel.CNPJ);
    grupo.xContato = responsavel.NomeContato.trimmed();
    grupo.email = responsavel.Email.trimmed();
    grupo.fone = soDigitos(responsavel.Telefone);
}

NotaFiscal& prepara(TFiscNFe& nfe, const Linha& nota) {
    exigeSemPendencias(nota, pendenciasDoCadastro(nota));
    const DadosDaNFe dados = leDadosDaNFe(nota["COD_NF"].inteiro());
    nfe.NotasFiscais.Clear();
    NotaFiscal& documento = nfe.NotasFiscais.Add();
    documento.NFe.Ide.tpImp = Danfe().TipoDANFE();
    montaNFe(dados, documento.NFe);
    identificaResponsavel(documento.NFe.infRespTec);
    exigeSemPendencias(nota, pendenciasDaNFe(dados, documento.NFe));
    try {
        documento.Validar();
    } catch (const Erro& erro) {
        anotaFalha(nota, erro.texto());
        throw;
    }
    return documento;
}

// The key follows from series and number, so another document may bear it: one issued after the backup that was restored, or this
// very note before a reset. Only the clerk can tell, and taking its protocol unasked would pass off an unsent note as authorised.
void resolveNumeroUsado(TFiscNFe& nfe, const Linha& nota, const QString& chave) {
    const QString usado = "O número " + nota["NUMERO_NOTA_NF"].texto() + " já foi usado na SEFAZ";
    if (pergunta(
            usado + ", pela NF-e de chave\r" + chave + "\rEssa NF-e é esta mesma nota, enviada antes?", "Envio de NFe", Resposta::Nao)) {
        const RespostaDoServico& resposta = apuraSituacao(nfe, leCabecalho(nota["COD_NF"].inteiro()));
        return exige(cStatAutorizada(resposta.cStat), resposta.codigoEMotivo());
    }
    const QString motivo = usado + ". Altere a nota e digite outro em \"Número NF\".";
    anotaFalha(nota, motivo, true);
    throw Recusa("Nota Rejeitada\r\n" + motivo);
}

void transmite(TFiscNFe& nfe, NotaFiscal& documento, const Linha& nota) {
    try {
        nfe.WebServices.Envia("1", true);
    } catch (const Erro& erro) {
        const RespostaDoServico& resposta = nfe.WebServices.respostaDoEnvio();
        if (resposta.cStat == cStatDuplicada || cStatCancelada(resposta.cStat)) return resolveNumeroUsado(nfe, nota, documento.Chave());
        if (!documento.Confirmada()) {
            if (nfe.WebServices.Enviar.Incerto) throw Erro("Erro ao enviar NF-e\r" + erro.texto() + "\rUse \"Consulta NF-e\".");
            documento.Denegada() ? gravaDenegacao(nota, documento.NFe.procNFe) : anotaFalha(nota, erro.texto());
            if (resposta.cStat == 0) throw Erro("Erro ao enviar NF-e\r" + erro.texto());
            throw Recusa("Nota Rejeitada\r\n" + resposta.codigoEMotivo());
        }
        mostraErro("Erro ao salvar XML da nota\r" + erro.texto());
    }
    gravaAutorizacao(nota, documento.NFe.procNFe, documento.NomeArq);
}

// True when an earlier attempt turns out to have been authorised.
bool autorizadaAntes(TFiscNFe& nfe, const Linha& nota) {
    if (nota["CHAVE2"].vazio()) return false;
    const RespostaDoServico& resposta = apuraSituacao(nfe, nota);
    // After a plain rejection only a spent number stands in the way; an attempt without answer must be cleared up first.
    const bool gasta = cStatAutorizada(resposta.cStat) || cStatCancelada(resposta.cStat) || cStatDenegada(resposta.cStat);
    if (resposta.cStat == cStatNaoConsta || (!gasta && !nota["STATUS_TRANSMITIDA"].sim())) return false;
    exige(cStatAutorizada(resposta.cStat), "A nota não foi enviada de novo.\r" + resposta.codigoEMotivo());
    informa("A nota já estava autorizada, pelo envio anterior.");
    return true;
}

}  // namespace

bool NotaFiscalEletronica(int codNF) {
    const NotaEmMemoria lida = leNotaInteira(codNF);
    const Linha& nota = lida.cabecalho;
    exige(!nota["STATUS_INUTILIZADO"].sim(), "NFe inutilizada!");
    exige(!jaEnviada(nota), "NFe já Enviada... Correções Pressione Consultar!");
    exige(aparado(nota["CODIFICACAO_FISCAL"]) == "55", "Nota precisa ser modelo 55!");

    TFiscNFe& nfe = ConfiguraEmissor();
    if (!autorizadaAntes(nfe, nota)) {
        NotaFiscal& documento = prepara(nfe, nota);
        marcaComoEnviada(lida, documento.NFe.infNFe.ID);
        transmite(nfe, documento, nota);
    }
    try {
        ImprimeDanfe(codNF);
    } catch (const Erro& erro) {
        informa("Nota enviada com sucesso porém houve um erro ao imprimir a NF-e !\r" + erro.texto());
    }
    return true;
}
