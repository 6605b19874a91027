#include "boletos.h"

#include "backoffice/receivables/boleto-format/remessa.h"
#include "backoffice/receivables/instalments/campos_e_colunas.h"
#include "backoffice/receivables/instalments/parcela.h"
#include "cobranca.h"
#include "core/common/money/como_listado.h"
#include "core/session/sessao.h"
#include "platform/controls/mensagem.h"

namespace receber {
namespace {

// It also holds the row until the transaction ends.
void tiraBoletoDaParcela(Transacao& t, const Linha& listada) {
    alteraSeComoListado(
        t, "CONTAS_RECEBER", chaveDaParcela(listada), {{"DTPAGTO_CTR", {}}, {"COD_BOLETO", listada["COD_BOLETO"]}}, {{"COD_BOLETO", {}}});
}

Linha boletoDe(const Linha& parcela, const CedenteCadastrado& cedente) {
    const Linha& c = cedente.linha;
    const QDate vencimento = parcela["VENCTO_CTR"].data();
    const bool semRemessa = cedente.conta.remessa == Cedente::SemRemessa;
    return {{"COD_EMP", sessao().iEmp}, {"COD_CEDENTE", c["COD"]}, {"COD_CTR", parcela["COD_CTR"]}, {"COD_CLI", parcela["COD_CLI"]},
        {"DATA_DOCUMENTO", parcela["DATA_CTR"]}, {"VENCIMENTO", vencimento}, {"NUMERO_DOC", ""}, {"ESPECIE_DOC", c["ESPECIE_DOC"]},
        {"ACEITE", c["ACEITE"]}, {"CARTEIRA", c["CARTEIRA"]}, {"DATA_PROCESSAMENTO", QDate::currentDate()},
        {"VALOR_DOCUMENTO", parcela["LIQUIDO"]}, {"LOCAL_PAGAMENTO", c["MENSAGEM_PAGAMENTO"]}, {"VALOR_MORA_JURUS", c["VALOR_DIA_ATRASO"]},
        {"VALOR_DESCONTO", 0}, {"DATA_MORA_JUROS", vencimento}, {"PORCENTUAL_MULTA", c["MULTA_ATRASO"]},
        {"DATA_PROTESTO", semRemessa ? QDate() : vencimento.addDays(c["DIAS_PROTESTO"].inteiro())},
        {"OCORRENCIA", semRemessa ? "Emitido" : "Remessa Registrar ( Aguarda )"}, {"STATUS", semRemessa ? "EM" : "RR"}};
}

void geraBoleto(Transacao& t, const Linha& listada, const CedenteCadastrado& cedente) {
    tiraBoletoDaParcela(t, listada);
    const Linha parcela = t.linha("SELECT * FROM PARCELAS_A_RECEBER WHERE " + igualdades(chaveDaParcela(listada)), chaveDaParcela(listada));
    if (parcela["LIQUIDO"].moeda() <= 0) return;
    const Linha chave = t.insere("BOLETOS", boletoDe(parcela, cedente));
    confereTitulo(cedente.conta, Titulo::daLinha(t.linha(QString(sqlDosBoletos) + "WHERE B.COD = :COD", chave)));
}

void excluiBoleto(Transacao& t, const Linha& listada) {
    tiraBoletoDaParcela(t, listada);
    const Linha chave{{"COD", listada["COD_BOLETO"]}};
    const Linha boleto = t.linha("SELECT NOSSO_NUMERO, DATA_PAGAMENTO FROM BOLETOS WHERE COD = :COD WITH LOCK", chave);
    exige(boleto["DATA_PAGAMENTO"].nulo(), QString("O boleto %1 foi pago em %2 e não pode ser excluído. Nenhum boleto foi excluído.")
                                               .arg(boleto["NOSSO_NUMERO"].texto(), boleto["DATA_PAGAMENTO"].texto()));
    t.exclui("BOLETOS", chave);
}

bool temBoleto(const Linha& parcela) { return parcela["COD_BOLETO"].inteiro() > 0; }

// A branch without an issuer of its own is collected by its head office; but another company's money may also end up here by mistake.
bool confirmaOutrasEmpresas(const std::vector<Linha>& parcelas, const CedenteCadastrado& cedente) {
    const Tabela doCedente = leTabela("SELECT COD_EMP FROM PARAMETROS WHERE COD_CEDENTE = :COD", cedente.linha);
    const auto deOutra = [&](const Linha& p) {
        return !temBoleto(p) && p["LIQUIDO"].moeda() > 0 &&
               std::ranges::none_of(doCedente, [&](const Linha& empresa) { return empresa["COD_EMP"] == p["COD_EMP"]; });
    };
    const auto outras = std::ranges::count_if(parcelas, deOutra);
    return outras == 0 || pergunta(QString("%1 parcela(s) de outra empresa serão cobradas na conta de %2. Gerar mesmo assim?")
                                       .arg(outras)
                                       .arg(cedente.linha["SACADO_NOME"].texto().trimmed()),
                              "Emissão de boletos", Resposta::Nao);
}

// The numbers of those that it has, but for a paid one, which stays anyway.
QStringList noBanco(Transacao& t, const std::vector<Linha>& parcelas) {
    QStringList numeros;
    for (const Linha& parcela : parcelas) {
        const Linha boleto = t.linha(
            "SELECT FIRST 1 B.NOSSO_NUMERO FROM BOLETOS B JOIN REMESSAS_BOLETOS RB ON RB.COD_BOLETO = B.COD "
            "JOIN REMESSAS R ON R.COD = RB.COD_REMESSA WHERE B.COD = :COD_BOLETO AND B.DATA_PAGAMENTO IS NULL AND R.STATUS = 'GERADA'",
            parcela);
        if (!boleto.vazia()) numeros << boleto["NOSSO_NUMERO"].texto().trimmed();
    }
    return numeros;
}

}  // namespace

void geraBoletos(const std::vector<Linha>& parcelas) {
    const CedenteCadastrado cedente(parametrosDaEmpresa()["COD_CEDENTE"]);
    if (!confirmaOutrasEmpresas(parcelas, cedente)) return;
    escreve([&](Transacao& t) {
        for (const Linha& parcela : parcelas)
            if (!temBoleto(parcela)) geraBoleto(t, parcela, cedente);
    });
}

void excluiBoletos(const std::vector<Linha>& parcelas) {
    const QStringList enviados = sessao().banco->le([&](Transacao& t) { return noBanco(t, parcelas); });
    if (!enviados.isEmpty() && !pergunta("Já enviados ao banco: " + enviados.join(", ") +
                                             ". Peça lá a sua baixa, ou o cliente ainda poderá pagá-los.\nExcluir assim mesmo?",
                                   "Atenção", Resposta::Nao))
        return;
    escreve([&](Transacao& t) {
        exige(noBanco(t, parcelas) == enviados, "Um dos boletos acaba de ser enviado ao banco. Nenhum boleto foi excluído.");
        for (const Linha& parcela : parcelas)
            if (temBoleto(parcela)) excluiBoleto(t, parcela);
    });
}

Tabela boletosDoCliente(int cliente, bool todasAsEmpresas) {
    return leTabela(QString(sqlDosBoletos) + "WHERE B.COD_CLI = :CLIENTE" + (todasAsEmpresas ? "" : " AND B.COD_EMP = :CODEMP") +
                        " ORDER BY B.VENCIMENTO, B.COD_CTR",
        {{"CLIENTE", cliente}});
}

std::vector<ColunaDaGrade> colunasDosBoletos() {
    return {{"Cedente", "COD_CEDENTE"}, {"Cedente", "SACADO_NOME"}, {"C. Receber", "COD_CTR"}, {"Data Emissão", "DATA_DOCUMENTO"},
        {"Vencimento", "VENCIMENTO"}, {"Nosso Número", "NOSSO_NUMERO"}, emDinheiro("Valor", "VALOR_DOCUMENTO"),
        emDinheiro("Valor Pago", "VALOR_RECEBIDO"), {"Data Pagamento", "DATA_PAGAMENTO"}, {"Ocorrência", "OCORRENCIA"},
        {"Status", "STATUS"}};
}

}  // namespace receber
