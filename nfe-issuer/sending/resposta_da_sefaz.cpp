#include "resposta_da_sefaz.h"

#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "dados_da_nfe.h"
#include "fiscal/nfe-services/fisc_nfe.h"
#include "nfe-issuer/invoice/faturas_da_nota.h"
#include "nfe-issuer/invoice/itens_de_vendas.h"
#include "nota_de_estorno.h"
#include "nota_emitida.h"
#include "platform/base/texto.h"
#include "platform/controls/mensagem.h"

namespace {

// Freight, IPI and ICMS-ST may be typed into the note after its sale was charged. Less than ten cents is the rounding of its items.
void avisaDoQueAVendaNaoCobrou(const Linha& nota) {
    Transacao t(*sessao().banco);
    Decimal cobrado = t.valor("SELECT TOTAL_VEN FROM VENDAS WHERE COD_VEN = :COD_VENDA", nota).decimal();
    for (const Linha& linha : linhasDaVenda(t, nota["COD_VENDA"].inteiro()))
        if (linha["SERVICO"].sim()) cobrado -= linha["QUANT"].decimal() * linha["VALOR"].decimal() - linha["DESCONTO"].decimal();
    const Currency aMais = nota["VALOR_TOTAL_NF"].moeda() - std::max<Currency>(cobrado.arredonda(2), 0);
    if (aMais >= 0.1_c)
        informa("A nota vale " + emReais(aMais) + " a mais do que a venda " + nota["COD_VENDA"].texto() +
                " cobrou. Se o cliente ainda não pagou a diferença, lance-a em Contas a Receber.");
}

}  // namespace

// Another station may have had it authorised meanwhile.
void gravaRejeicao(const Linha& nota, const QString& motivo, bool chaveAlheia) {
    escreve([&](Transacao& t) {
        t.executa(QString("UPDATE NOTA_FISCAL SET MOTIVO_REJEICAO = :MOTIVO, STATUS_TRANSMITIDA = 'N'") +
                      (chaveAlheia ? ", CHAVE2 = NULL" : "") + " WHERE COD_NF = :CODNF AND COALESCE(PROTOCOLO_NFE, '') = ''",
            {{"MOTIVO", ajusta1252(motivo.simplified()).left(255)}, {"CODNF", nota["COD_NF"]}});
    });
}

void gravaAutorizacao(const Linha& nota, const TProcNFe& protocolo, const QString& arquivo, bool jaCancelada) {
    const bool primeiraVez = chaveDe(nota).isEmpty();
    const QDateTime agora = QDateTime::currentDateTime();
    Linha valores{{"STATUS_TRANSMITIDA", "S"}, {"STATUS_RETORNO", "S"}, {"CHAVE_ACESSO_NFE", protocolo.chNFe},
        {"PROTOCOLO_NFE", protocolo.nProt}, {"AMBIENTE", codigoDoAmbiente(protocolo.tpAmb)}, {"DEPEC", 0}, {"MOTIVO_REJEICAO", {}}};
    if (primeiraVez)
        valores.junta({{"HORA_SAIDA_NF", agora.time()}, {"DATAVALIDACAO", agora},
            {"TIPO_EMP", leValor("SELECT TIPO_EMP FROM EMPRESA WHERE COD_EMP = :COD_EMP", nota)}});
    comErro("Erro gravando a Chave e o Protrocolo da NFe\rA nota está autorizada: use \"Consulta NF-e\" para gravá-los.",
        [&] { alteraNota(nota, valores); });
    if (primeiraVez && !arquivo.isEmpty()) contabiliza(nota, contabil::Documento::Autorizado, protocolo.chNFe, arquivo);
    if (!primeiraVez || jaCancelada) return;
    if (tipoDaNota(nota) == TipoDeNota::Estorno) avisaDoQueOClienteDeve(nota);
    if (nota["COD_VENDA"].sim()) avisaDoQueAVendaNaoCobrou(nota);
}

// Key and protocol keep it from being changed, deleted or voided: its number is spent.
void gravaDenegacao(const Linha& nota, const TProcNFe& protocolo) {
    invalidaNota(nota, {{"STATUS_TRANSMITIDA", "N"}, {"CHAVE_ACESSO_NFE", protocolo.chNFe}, {"PROTOCOLO_NFE", protocolo.nProt},
                           {"AMBIENTE", codigoDoAmbiente(protocolo.tpAmb)}, {"DEPEC", 0},
                           {"MOTIVO_REJEICAO", (QString::number(protocolo.cStat) + '-' + protocolo.xMotivo).left(255)}});
}

void gravaCancelamento(const Linha& nota, const QString& justificativa) {
    comErro("erro atualizando status da NFe\rA nota está cancelada: use \"Consulta NF-e\" para marcá-la.", [&] {
        invalidaNota(nota, {{"STATUS_CANCELADO", "S"}, {"JUSTIFICATIVA_CANCEL_INUTIL", justificativa},
                               {"DATACANCELAMENTO", QDateTime::currentDateTime()}});
    });
}

void invalidaNota(const Linha& nota, const Linha& valores) {
    Tabela ficam;
    escreve([&](Transacao& t) {
        alteraNota(t, nota, valores);
        ficam = excluiContasEmAberto(t, nota);
    });
    if (ficam.vazia()) return;
    QString aviso = "A nota " + nota["NUMERO_NOTA_NF"].texto() +
                    " não vale mais, mas o que já foi recebido ou tem boleto continua em Contas a Receber:";
    for (const Linha& conta : ficam) {
        QStringList oQue;
        if (conta["VLRPAGO_CTR"].moeda() > 0) oQue << emReais(conta["VLRPAGO_CTR"].moeda());
        if (!conta["BOLETO"].nulo()) oQue << "boleto " + conta["BOLETO"].texto().trimmed();
        aviso += "\rParcela " + conta["PARCELA_CTR"].texto() + ": " + oQue.join(" e ");
    }
    informa(aviso);
}

void contabiliza(const Linha& nota, contabil::Documento::Tipo tipo, const QString& chave, const QString& arquivo) {
    if (!escolhasDaNota.nfeDoEmissor) return;
    const bool evento = tipo != contabil::Documento::Autorizado;
    try {
        const QString id = contabil::EnviaDocumento({.tipo = tipo,
            .serie = soDigitos(nota["SERIE_NOTA"].texto()).toInt(),
            .numero = nota["NUMERO_NOTA_NF"].inteiro(),
            .chave = chave,
            .emissao = QDateTime(nota["DATA_EMISSAO_NF"].data(), evento ? nota["HORA_SAIDA_NF"].hora() : QTime(0, 0)),
            .registro = QDateTime::currentDateTime(),
            .arquivo = arquivo});
        if (!id.isEmpty()) alteraNota(nota, {{"ID_INTEG_ONVIO", id}});
    } catch (const Erro& erro) {
        informa((evento ? "Erro ao gravar nota no servidor de integração contábil, erro: " : "Erro ao atualizar registro APi contábil: ") +
                erro.texto());
    }
}
