#include "desfecho_da_nfce.h"

#include "core/session/recusa.h"
#include "core/tax/accounting/integracao_contabil.h"
#include "core/tax/nfe-settings/pastas_dos_documentos.h"
#include "dados_da_venda.h"
#include "fiscal/nfe-model/access_key.h"
#include "fiscal/nfe-services/fisc_nfe.h"
#include "platform/base/caminhos.h"
#include "pos/core/dm_pdv.h"

namespace pos {

namespace {

// A file without protocol and without the mark of a pending send was refused, or never left.
bool podeTerChegado(const RegistroDaNFCe& registro) {
    if (!registro.numero || !ValidarChave(registro.chave)) return false;
    TFiscNFe& nfce = DM.NFCe();
    nfce.Configuracoes.Arquivos = pastasDaNFCe(registro.chave);
    const QString arquivo = nfce.Configuracoes.Arquivos.caminhoNFe(registro.chave);
    return arquivo.isEmpty() || nfce.ChavesPendentes().contains(registro.chave) || leArquivo(arquivo).contains("</nfeProc>");
}

void autoriza(RegistroDaNFCe& registro, const QString& protocolo, const TNFe& nota) {
    comErro("A NFC-e foi autorizada, mas isso não pôde ser gravado na venda. Tente de novo: ela não será emitida duas vezes.",
        [&] { registro.autoriza(protocolo, nota); });
}

// The authority has the key, and this station no such text. A file that was lost with its disk does not undo an open sale's invoice.
Desfecho semOArquivo(RegistroDaNFCe& registro, bool vendaAberta) {
    TFiscNFe& nfce = DM.NFCe();
    const TNFeConsulta& consulta = nfce.WebServices.Consulta;
    if (nfce.NotasFiscais.Count() > 0) return {Desfecho::Livre};
    if (!vendaAberta || !cStatAutorizada(consulta.cStat)) {
        if (vendaAberta) registro.afasta("NFCe DENEGADA");
        return {Desfecho::Gasta, cStatDuplicada, "A SEFAZ já tem uma nota com esta chave, e o XML dela não está neste caixa."};
    }
    // Built again from the sale, which is still open: these are the items that left.
    DadosDaNFCe dados = leDadosDaNFCe(registro.venda);
    dados.emissao = registro.validacao;
    autoriza(registro, consulta.Protocolo, montaNFCe(dados));
    DM.TextoLog("NFC-e autorizada sem XML neste caixa: " + registro.chave);
    return {Desfecho::Autorizada, consulta.cStat, consulta.xMotivo};
}

}  // namespace

Desfecho acolheProtocolo(RegistroDaNFCe& registro, bool vendaAberta, bool conferir) {
    const NotaFiscal& nota = DM.NFCe().NotasFiscais[0];
    const TProcNFe& protocolo = nota.NFe.procNFe;
    if (nota.Denegada()) {
        if (vendaAberta) registro.afasta("NFCe DENEGADA");
        return {Desfecho::Gasta, protocolo.cStat, protocolo.xMotivo};
    }
    // The key follows from the number alone, so a sale that was given up may have left with the same one.
    const auto deOutraVenda = [&] {
        return registro.emOutraVenda({registro.serie, registro.numero}) || !mesmaVenda(nota.NFe, montaNFCe(leDadosDaNFCe(registro.venda)));
    };
    if (conferir && !registro.vendaCancelada && deOutraVenda()) {
        if (vendaAberta) registro.afasta("NFCe AUTORIZADA SEM VENDA: CANCELAR", {{"NFCE_PROTOCOLO", protocolo.nProt}});
        return {
            Desfecho::Gasta, cStatDuplicada, "Este número foi autorizado com outros itens ou valores. Confira-o no Gerenciador de NFCe."};
    }
    autoriza(registro, protocolo.nProt, nota.NFe);
    return {Desfecho::Autorizada, protocolo.cStat, protocolo.xMotivo};
}

Desfecho apuraDesfecho(RegistroDaNFCe& registro, bool vendaAberta) {
    if (!podeTerChegado(registro)) return {Desfecho::Livre};
    DestinoDaNota destino{};
    try {
        destino = DM.NFCe().Recuperar(registro.chave);
    } catch (const EFiscNFeException& erro) {
        return {Desfecho::Incerta, 0, "A SEFAZ não confirmou se recebeu a tentativa anterior.\n" + erro.texto()};
    }
    switch (destino) {
        case DestinoDaNota::NaoConsta:
            return {Desfecho::Livre};
        case DestinoDaNota::OutroArquivo:
            return semOArquivo(registro, vendaAberta);
        case DestinoDaNota::Cancelada:
            if (vendaAberta) registro.afasta("NFCe CANCELADA", {{"NFCE_CANCELADA", "S"}});
            return {Desfecho::Gasta, 101, "Esta NFC-e está cancelada."};
        default:
            return acolheProtocolo(registro, vendaAberta, true);
    }
}

QString entregaAoContador(RegistroDaNFCe& registro) {
    try {
        const QString id = contabil::EnviaDocumento({.modelo = 65,
            .serie = registro.serie,
            .numero = registro.numero,
            .chave = registro.chave,
            .emissao = registro.dataDaVenda,
            .registro = registro.validacao,
            .arquivo = DM.NFCe().Configuracoes.Arquivos.caminhoNFe(registro.chave)});
        if (!id.isEmpty()) registro.anotaIntegracao(id);
        return {};
    } catch (const Erro& erro) {
        DM.TextoLog(erro.texto());
        return erro.texto();
    }
}

}  // namespace pos
