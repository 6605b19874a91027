#include "danfe_e_email.h"

#include <QScopedValueRollback>

#include "carta_de_correcao.h"
#include "core/forms/telas.h"
#include "core/tax/nfe-settings/parametros_da_nfe.h"
#include "core/tax/nfe-settings/status_da_nota.h"
#include "emissor.h"
#include "fiscal/danfe-bands/danfe.h"
#include "nota_emitida.h"
#include "platform/base/texto.h"

namespace {

// The station may hold only the file of an attempt, which is no invoice.
const NotaFiscal& xmlAutorizado(const Linha& nota, const QString& seFalta) {
    const NotaFiscal& documento = carregaXml(ConfiguraEmissor(), chaveDe(nota), seFalta);
    exige(!documento.NFe.procNFe.nProt.isEmpty(), "O XML desta estação está sem o protocolo de autorização. Use \"Consulta NF-e\".");
    return documento;
}

const NotaFiscal& xmlDoDanfe(const Linha& nota) {
    if (emContingencia(nota)) return carregaXml(ConfiguraEmissor(), soDigitos(nota["CHAVE2"].texto()));
    exigeChaveEProtocolo(nota);
    exige(!nota["STATUS_CANCELADO"].sim(), "NFe Cancelada!");
    return xmlAutorizado(nota, "NFe não encontrada");
}

QStringList arquivosDaNota(const Linha& nota) {
    const NotaFiscal& documento = xmlAutorizado(nota, "XML da NFe não encontrada");
    const QScopedValueRollback tarja(Danfe().NFeCancelada, nota["STATUS_CANCELADO"].sim());
    QStringList arquivos{documento.NomeArq};
    comErro("PDF da NFe não encontrada", [&] { arquivos << documento.ImprimirPDF(); });
    return arquivos;
}

QStringList arquivosDaCorrecao(const Linha& nota) {
    const Valor carta = leValor("SELECT COD FROM NOTA_FISCAL_CCE WHERE COD_NF = :COD_NF AND STATUS_TRANSMITIDA = 'A'", nota);
    const QStringList arquivos = carta.nulo() ? QStringList() : arquivosDaCarta(carta.inteiro());
    if (arquivos.isEmpty()) informa("PDF CC-e não encontrado. Sera enviado sem o mesmo!", "ZNFe - Envio por e-mail");
    return arquivos;
}

// No window sets the company's own texts, so most have none.
Linha textosDoEmail(bool comCarta) {
    const Linha parametros = parametrosDaEmpresa();
    const auto texto = [&](const char* coluna, const char* padrao) {
        return parametros[coluna].vazio() ? padrao : parametros[coluna].texto();
    };
    QString assunto = texto("ASSUNTO_EMAIL_DANFE", "Envio de XML"), mensagem = texto("MENSAGEM_EMAIL_DANFE", "Segue XML em anexo.");
    if (comCarta) {
        assunto += " + CC-e";
        mensagem += "\nE-mail enviado com Carta de Correção em Anexo.";
    }
    return {{"ASSUNTO", assunto}, {"MENSAGEM", mensagem}};
}

}  // namespace

void ImprimeDanfe(int codNF) {
    const Linha nota = leCabecalho(codNF);
    exige(!nota["STATUS_INUTILIZADO"].sim(), "NFe inutilizada!");
    exigeTransmitida(nota);
    const NotaFiscal& documento = xmlDoDanfe(nota);
    documento.ImprimirPDF();
    documento.Imprimir();
}

void EnviaNotaPorEmail(int codNF) {
    const Linha nota = leCabecalho(codNF);
    exigeTransmitida(nota);
    exigeChaveEProtocolo(nota);
    const QStringList daNota = arquivosDaNota(nota), daCarta = nota["CORRECAO"].sim() ? arquivosDaCorrecao(nota) : QStringList();

    const Valor endereco = leValor(nota["COD_CLI"].nulo() ? "SELECT EMAIL_FOR FROM FORNECEDOR WHERE COD_FOR = :COD_FOR"
                                                          : "SELECT EMAIL_CLI FROM CLIENTE WHERE COD_CLI = :COD_CLI",
        nota);
    Linha email = textosDoEmail(!daCarta.isEmpty());
    email.junta({{"PARA", endereco.texto().trimmed()}, {"ANEXOS", (daNota + daCarta).join(u'\n')}});
    if (!Tela::executa("TFrmSendEmail", email).vazia()) AtualizaStatusNfe(codNF, "STATUS_EMAIL");
}
