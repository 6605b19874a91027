/*
 * Prints invoice events and number invalidations on paper or to PDF through the attached DANFE
 * component, with registrando logging the errors and passing them on as fiscal failures.
 */
#include "componente_nfe.h"

void ComponenteNFe::ImprimirEvento() { imprimeEventos(SaidaDoDFe::Impressora); }

QString ComponenteNFe::ImprimirEventoPDF() { return imprimeEventos(SaidaDoDFe::Pdf); }

QString ComponenteNFe::imprimeEventos(SaidaDoDFe saida) {
    if (EventoNFe.Evento.empty()) falha("Nenhum evento carregado para imprimir.");
    QString arquivo;
    // The events are printed in turn, so the returned name is that of the last one. The note
    // pointer is null when its invoice is not loaded.
    for (const TInfEventoCollectionItem& evento : EventoNFe.Evento) {
        const NotaFiscal* nota = NotasFiscais.daChave(evento.InfEvento.chNFe);
        arquivo = registrando([&] { return impressor().imprimeEvento(evento, nota ? &nota->NFe : nullptr, saida); });
    }
    return arquivo;
}

void ComponenteNFe::ImprimirInutilizacao() {
    registrando([&] { impressor().imprimeInutilizacao(InutNFe, SaidaDoDFe::Impressora); });
}

QString ComponenteNFe::ImprimirInutilizacaoPDF() {
    return registrando([&] { return impressor().imprimeInutilizacao(InutNFe, SaidaDoDFe::Pdf); });
}

ImpressorDeDFe& ComponenteNFe::impressor() {
    if (!DANFE) falha("Componente DANFE não associado.");
    // Copied at each use, so a changed setting reaches the next printout.
    DANFE->QuebradeLinha = Configuracoes.WebServices.QuebradeLinha;
    return *DANFE;
}
