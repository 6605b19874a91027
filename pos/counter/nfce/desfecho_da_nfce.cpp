#include "desfecho_da_nfce.h"

#include <QCryptographicHash>
#include <QFile>

#include "core/session/recusa.h"
#include "core/tax/accounting/integracao_contabil.h"
#include "core/tax/nfe-settings/pastas_dos_documentos.h"
#include "dados_da_venda.h"
#include "fiscal/nfe-model/access_key.h"
#include "fiscal/nfe-services/fisc_nfe.h"
#include "platform/base/caminhos.h"
#include "platform/xml/canonico.h"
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

// The authority has the key with a text that is not here. It may be another sale's invoice, since the key follows from the number. A note
// that was printed offline is the sale's own if it was received after that, whatever the two clocks say.
bool chaveDeOutraVenda(const RegistroDaNFCe& registro) {
    constexpr int diferencaDosRelogios = 5 * 60;
    TFiscNFe& nfce = DM.NFCe();
    if (!registro.offline) return nfce.NotasFiscais.Count() > 0;
    return nfce.WebServices.Consulta.protNFe.dhRecbto.secsTo(registro.validacao) > diferencaDosRelogios;
}

// Without this a sale whose file was lost takes its own invoice for another sale's, and is invoiced twice. Of the text that the authority
// has, it gives only the digest, and the text holds the second when it was built. So the sale's text is built for each second about the
// time when its row was written, until one has that digest; a text that sells anything else never has.
bool refazArquivo(const RegistroDaNFCe& registro) {
    constexpr int antes = 8 * 60, depois = 5 * 60;  // the same text may leave again for 3 minutes, and clocks are corrected
    TFiscNFe& nfce = DM.NFCe();
    const QString resumo = nfce.WebServices.Consulta.protNFe.digVal;
    const QDateTime noServidor = sessao().banco->le([](Transacao& t) { return t.agora(); });
    const QDateTime gravada = registro.validacao.addSecs(noServidor.secsTo(agoraNoEstado(DM.terminal.sUFEmpresa)));
    DadosDaNFCe dados = leDadosDaNFCe(registro.venda);
    dados.serie = registro.serie;
    dados.numero = registro.numero;
    dados.emissao = gravada;
    nfce.NotasFiscais.Clear();
    NotaFiscal& nota = nfce.NotasFiscais.Add();
    nota.NFe = montaNFCe(dados);
    nota.GerarXML();

    QByteArray texto = canonico(DocumentoXml(nota.XML).raiz()["infNFe"]);
    const qsizetype hora = texto.indexOf("<dhEmi>") + 7;
    for (int segundos = -antes; segundos <= depois; ++segundos) {
        nota.NFe.Ide.dEmi = gravada.addSecs(segundos);
        const QByteArray escrita = nota.NFe.Ide.dEmi.toString("yyyy-MM-ddTHH:mm:ss").toLatin1();
        texto.replace(hora, escrita.size(), escrita);
        if (QCryptographicHash::hash(texto, QCryptographicHash::Sha1).toBase64() != resumo) continue;
        nota.GerarXML();
        nota.Assinar();
        nota.GravarXML();
        return true;
    }
    return false;
}

Desfecho acolheSemArquivo(RegistroDaNFCe& registro, bool vendaAberta) {
    TFiscNFe& nfce = DM.NFCe();
    const TNFeConsulta& consulta = nfce.WebServices.Consulta;
    const auto deOutraVenda = [&]() -> Desfecho {
        if (vendaAberta) registro.liberaNumero();
        return {Desfecho::Gasta, cStatDuplicada, "A SEFAZ tem outra nota com esta chave."};
    };
    if (chaveDeOutraVenda(registro)) return deOutraVenda();
    if (registro.vendaCancelada || !cStatAutorizada(consulta.cStat)) {
        if (vendaAberta) registro.afasta("NFCe DENEGADA");
        return {Desfecho::Gasta, cStatDuplicada, "A SEFAZ já tem uma nota com esta chave, e o XML dela não está neste caixa."};
    }
    if (!registro.offline) return refazArquivo(registro) ? perguntaDesfecho(registro, vendaAberta) : deOutraVenda();
    // Built again from the sale, whose items are those that left.
    DadosDaNFCe dados = leDadosDaNFCe(registro.venda);
    dados.emissao = registro.validacao;
    const TNFe nota = montaNFCe(dados);
    nfce.NotasFiscais.Clear();
    descartaTextoSemProtocolo(registro.chave);
    autoriza(registro, consulta.Protocolo, nota);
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

// An offline note was sent before it could be cancelled: the database went back to before both.
Desfecho acolheCancelamento(RegistroDaNFCe& registro, bool vendaAberta, const QString& protocolo) {
    if (vendaAberta) registro.afasta("NFCe CANCELADA", {{"NFCE_CANCELADA", "S"}});
    QString aviso;
    if (registro.offline) {
        descartaTextoSemProtocolo(registro.chave);
        aviso = registro.cancela(protocolo);
    }
    // A sale in force still needs an invoice: under the next number.
    return {Desfecho::Gasta, registro.vendaCancelada ? 101 : cStatNumeroCancelado, ("Esta NFC-e está cancelada.\n" + aviso).trimmed()};
}

Desfecho apuraDesfecho(RegistroDaNFCe& registro, bool vendaAberta) {
    return podeTerChegado(registro) ? perguntaDesfecho(registro, vendaAberta) : Desfecho{Desfecho::Livre};
}

Desfecho perguntaDesfecho(RegistroDaNFCe& registro, bool vendaAberta) {
    DestinoDaNota destino{};
    try {
        destino = DM.NFCe().Recuperar(registro.chave);
    } catch (const EFiscNFeException& erro) {
        return {Desfecho::Incerta, 0, "A SEFAZ não confirmou se recebeu a tentativa anterior.\n" + erro.texto(),
            bool(dynamic_cast<const EFiscNFeCertificado*>(&erro))};
    }
    switch (destino) {
        case DestinoDaNota::NaoConsta:
            return {Desfecho::Livre};
        case DestinoDaNota::OutroArquivo:
            return acolheSemArquivo(registro, vendaAberta);
        case DestinoDaNota::Cancelada:
            if (registro.offline && chaveDeOutraVenda(registro)) return acolheSemArquivo(registro, vendaAberta);
            return acolheCancelamento(registro, vendaAberta, DM.NFCe().WebServices.Consulta.Protocolo);
        default:
            return acolheProtocolo(registro, vendaAberta, true);
    }
}

void descartaTextoSemProtocolo(const QString& chave) {
    const QString arquivo = pastasDaNFCe(chave).caminhoNFe(chave);
    if (!arquivo.isEmpty() && !leArquivo(arquivo).contains("</nfeProc>")) QFile::remove(arquivo);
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
