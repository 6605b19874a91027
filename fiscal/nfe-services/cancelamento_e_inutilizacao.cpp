#include "cancelamento_e_inutilizacao.h"

#include <QScopedValueRollback>

#include "platform/base/diario.h"

namespace {

void registraCancelamento(TFiscNFe& nfe, const QString& justificativa, const QString& protocolo) {
    nfe.EventoNFe.Evento.Clear();
    TInfEvento& evento = nfe.EventoNFe.Evento.Add().InfEvento;
    evento.tpEvento = teCancelamento;
    evento.detEvento.xJust = QString(justificativa).replace(QChar::Nbsp, ' ');
    evento.detEvento.nProt = protocolo;
    const QScopedValueRollback guardaPedidoEResposta(nfe.Configuracoes.Geral.Salvar, true);
    const TNFeEnvEvento& lote = nfe.WebServices.EnvEvento;
    if (!nfe.EnviarEvento(1)) throw EFiscNFeEventoRecusado(lote.cStat, lote.Msg);
    const TRetInfEvento& retorno = lote.EventoRetorno.retEvento[0].RetInfEvento;
    if (!cStatEventoRegistrado(retorno.cStat) && retorno.cStat != cStatEventoDuplicado)
        throw EFiscNFeEventoRecusado(retorno.cStat, retorno.xMotivo);
}

bool constaCancelada(TNFeConsulta& consulta, const QString& chave) {
    try {
        consulta.NFeChave = chave;
        return consulta.Executar() && cStatCancelada(consulta.cStat);
    } catch (const Erro& erro) {
        anota(erro.texto());
        return false;
    }
}

}  // namespace

bool cancelaNaSefaz(TFiscNFe& nfe, const QString& justificativa, const QString& protocolo) {
    registraCancelamento(nfe, justificativa, protocolo);
    return constaCancelada(nfe.WebServices.Consulta, nfe.NotasFiscais[0].Chave());
}

NumeroInutilizado inutilizaNaSefaz(TFiscNFe& nfe, const NumeroAInutilizar& qual, const QString& justificativa) {
    const TNFeInutilizacao& resposta = nfe.WebServices.Inutilizacao;
    NumeroInutilizado feito;
    try {
        nfe.WebServices.Inutiliza(qual.cnpj, justificativa, qual.ano, qual.modelo, qual.serie, qual.numero, qual.numero);
        feito.id = nfe.InutNFe.ID();
        feito.arquivo = resposta.NomeArquivo;
    } catch (const Erro& erro) {
        if (!resposta.JaInutilizada) throw;
        feito.anteriormente = resposta.cStat != cStatInutilizada;
        if (!feito.anteriormente) feito.falhaAoGuardar = erro.texto();
    }
    return feito;
}
