#include "UImprimeNotaFiscal.h"

#include "conferencia_da_nfe.h"
#include "consulta_da_nota.h"
#include "danfe.h"
#include "danfe_e_email.h"
#include "emissor.h"
#include "lugar.h"
#include "mensagem.h"
#include "montagem_da_nfe.h"
#include "nota_emitida.h"
#include "parametros_da_nfe.h"
#include "pendencias_da_nota.h"
#include "responsavel_tecnico.h"
#include "sessao.h"
#include "texto.h"

namespace {

constexpr int maisPendenciasAVista = 8;

// Another station may have had it authorised meanwhile.
void anotaFalha(const Linha& nota, const QString& motivo, bool incerta = false) {
    escreve([&](Transacao& t) {
        t.executa(
            "UPDATE NOTA_FISCAL SET MOTIVO_REJEICAO = :MOTIVO, STATUS_TRANSMITIDA = :STATUS WHERE COD_NF = :CODNF AND PROTOCOLO_NFE IS "
            "NULL",
            {{"MOTIVO", ajusta1252(motivo.simplified()).left(255)}, {"STATUS", incerta ? "S" : "N"}, {"CODNF", nota["COD_NF"]}});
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

void transmite(TFiscNFe& nfe, NotaFiscal& documento, const Linha& nota) {
    // Marked before it leaves, so that after a power cut the list shows what must be asked about.
    comErro("Erro gravando a Chave2", [&] {
        alteraNota(nota, {{"CHAVE2", documento.NFe.infNFe.ID}, {"STATUS_TRANSMITIDA", "S"},
                             {"MOTIVO_REJEICAO", "Sem resposta da SEFAZ: use \"Consulta NF-e\""}});
    });
    try {
        nfe.WebServices.Envia("1", true);
    } catch (const Erro& erro) {
        if (documento.Confirmada()) return mostraErro("Erro ao salvar XML da nota\r" + erro.texto());
        if (nfe.WebServices.Enviar.Incerto) throw Erro("Erro ao enviar NF-e\r" + erro.texto() + "\rUse \"Consulta NF-e\".");
        documento.Denegada() ? gravaDenegacao(nota, documento.NFe.procNFe) : anotaFalha(nota, erro.texto());
        const RespostaDoServico& resposta = nfe.WebServices.respostaDoEnvio();
        if (resposta.cStat == 0) throw Erro("Erro ao enviar NF-e\r" + erro.texto());
        throw Recusa("Nota Rejeitada\r\n" + resposta.codigoEMotivo());
    }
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
    const Linha nota = leCabecalho(codNF);
    exige(!nota["STATUS_INUTILIZADO"].sim(), "NFe inutilizada!");
    exige(!jaEnviada(nota), "NFe já Enviada... Correções Pressione Consultar!");
    exige(aparado(nota["CODIFICACAO_FISCAL"]) == "55", "Nota precisa ser modelo 55!");

    TFiscNFe& nfe = ConfiguraEmissor();
    if (!autorizadaAntes(nfe, nota)) {
        NotaFiscal& documento = prepara(nfe, nota);
        transmite(nfe, documento, nota);
        gravaAutorizacao(nota, documento.NFe.procNFe, documento.NomeArq);
    }
    try {
        ImprimeDanfe(codNF);
    } catch (const Erro& erro) {
        informa("Nota enviada com sucesso porém houve um erro ao imprimir a NF-e !\r" + erro.texto());
    }
    return true;
}
