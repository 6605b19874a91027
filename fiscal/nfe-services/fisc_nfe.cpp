#include "fisc_nfe.h"

#include "comunicacao.h"
#include "pendencias_nfe.h"
#include "platform/base/texto.h"

bool TFiscNFe::Enviar(const QString& lote, bool imprimir, bool sincrono) {
    WebServices.Envia(lote, sincrono);
    if (imprimir) NotasFiscais.Imprimir();
    return true;
}

DestinoDaNota TFiscNFe::Recuperar(const QString& chave) {
    const Comunicacao comunicacao(*this);
    return registrando([&] {
        const auto conhecido = [&](DestinoDaNota destino) {
            PendenciasNFe(Configuracoes.Arquivos).fecha(soDigitos(chave));
            return destino;
        };
        NotasFiscais.Clear();
        if (const QString arquivo = Configuracoes.Arquivos.caminhoNFe(chave); !arquivo.isEmpty()) NotasFiscais.LoadFromFile(arquivo);
        const NotaFiscal* nota = NotasFiscais.daChave(chave);
        const auto temProtocolo = [&] { return nota && (nota->Confirmada() || nota->Denegada()); };

        bool cancelada = !Configuracoes.Arquivos.caminhoEvento(teCancelamento, chave).isEmpty();
        if (!temProtocolo()) {
            TNFeConsulta& consulta = WebServices.Consulta;
            consulta.NFeChave = chave;
            if (!consulta.Executar() && consulta.cStat != cStatNaoConsta) falha(consulta.codigoEMotivo());
            if (consulta.cStat == cStatNaoConsta) return DestinoDaNota::NaoConsta;
            cancelada = cStatCancelada(consulta.cStat);
        }
        if (cancelada) return conhecido(DestinoDaNota::Cancelada);
        if (!temProtocolo()) return conhecido(DestinoDaNota::OutroArquivo);
        return conhecido(nota->Denegada() ? DestinoDaNota::Denegada : DestinoDaNota::Autorizada);
    });
}

QStringList TFiscNFe::ChavesPendentes() const { return PendenciasNFe(Configuracoes.Arquivos).chaves(); }

QString textoDoStatus(TStatusFiscNFe status) {
    static const QMap<TStatusFiscNFe, QString> textos{{stNFeStatusServico, "Verificando Status do servico..."},
        {stNFeRecepcao, "Enviando dados da NFe..."}, {stNFeRetRecepcao, "Recebendo dados da NFe..."}, {stNFeConsulta, "Consultando NFe..."},
        {stNFeCancelamento, "Enviando cancelamento de NFe..."}, {stNFeInutilizacao, "Enviando pedido de Inutilização..."},
        {stNFeRecibo, "Consultando Recibo de Lote..."}, {stNFeCadastro, "Consultando Cadastro..."}, {stNFeEmail, "Enviando Email..."},
        {stNFeCCe, "Enviando Carta de Correção..."}};
    return textos.value(status);
}
