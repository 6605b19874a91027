#include "remessas.h"

#include <QRegularExpression>

#include "backoffice/receivables/boleto-format/remessa.h"
#include "core/common/money/titulos.h"
#include "core/session/sessao.h"
#include "platform/base/caminhos.h"
#include "platform/base/datas.h"

namespace receber {
namespace {

constexpr char daRemessa[] = "JOIN REMESSAS_BOLETOS RB ON RB.COD_BOLETO = B.COD WHERE RB.COD_REMESSA = :COD ";

QString pendente() { return QString("(B.REMESSA IS NULL OR B.STATUS = 'BR' AND B.REMESSA <> :COD) AND ") + deParcelaAberta; }

Linha segura(Transacao& t, const Linha& remessa) {
    const Linha atual = t.linha("SELECT * FROM REMESSAS WHERE COD = :COD WITH LOCK", remessa);
    // A deleted remittance's code is given again.
    const bool aMesma = atual["COD_CEDENTE"] == remessa["COD_CEDENTE"] && atual["NUMER_REMESSA"] == remessa["NUMER_REMESSA"];
    exigeSob(tituloDasRemessas, aMesma, "Esta remessa foi excluída em outra estação.");
    return atual;
}

bool gerada(const Linha& remessa) { return remessa["STATUS"].texto().trimmed() == u"GERADA"; }

// Between entering the remittance and its first file, an instalment may have been received at the counter, or be owed otherwise.
void exigeParcelasComoNosBoletos(Transacao& t, const Linha& remessa) {
    const Linha boleto = t.linha(QString(sqlDosBoletos) + daRemessa + "AND NOT " + deParcelaAberta, remessa);
    if (!boleto.vazia())
        throw Erro(QString("A parcela do boleto %1, de %2, já foi recebida ou excluída. Exclua esse boleto da remessa.")
                       .arg(boleto["NOSSO_NUMERO"].texto(), boleto["NOME_CLI"].texto()));
    if (const QString mudadas = parcelasMudadas(t, daRemessa, remessa); !mudadas.isEmpty()) throw Erro(mudadas);
}

}  // namespace

Tabela remessasDoPeriodo(const Linha& busca) {
    return leTabela(
        "SELECT * FROM REMESSAS R WHERE COD_CEDENTE = :COD_CEDENTE AND (DATA_REMESSA BETWEEN :DE AND :ATE OR COD = :ATUAL OR "
        "STATUS <> 'GERADA' AND EXISTS (SELECT 1 FROM REMESSAS_BOLETOS WHERE COD_REMESSA = R.COD)) "
        "ORDER BY IIF(DATA_REMESSA BETWEEN :DE AND :ATE, 0, 1), COD",
        busca);
}

Linha criaRemessa(int cedente) {
    Linha remessa;
    escreve([&](Transacao& t) {
        remessa = {{"COD_EMP", sessao().iEmp}, {"COD_CEDENTE", cedente}, {"STATUS", "ABERTA"}, {"DATA_REMESSA", QDate::currentDate()},
            {"NUMER_REMESSA", t.valor("SELECT NUMERO_REMESSAA FROM PEGA_REMESSA(:CEDENTE)", {{"CEDENTE", cedente}})}};
        remessa.junta(insereComPrxcod(t, "REMESSAS", "COD", remessa));
    });
    return remessa;
}

void exigeNaoEnviada(const Linha& remessa) {
    exigeSob("Gerenciamento de remessas", remessa["DATA_ENVIADA"].nulo(), "Você não pode excluir uma remessa ja enviada!");
}

void excluiRemessa(const Linha& remessa) {
    escreve([&](Transacao& t) {
        exigeNaoEnviada(segura(t, remessa));
        t.exclui("REMESSAS", {{"COD", remessa["COD"]}});
    });
}

Tabela boletosDaRemessa(const Linha& remessa) { return leTabela(QString(sqlDosBoletos) + daRemessa + "ORDER BY RB.COD", remessa); }

Tabela boletosPendentes(const Linha& remessa) {
    return leTabela(
        QString(sqlDosBoletos) + "WHERE B.COD_EMP = :CODEMP AND B.COD_CEDENTE = :COD_CEDENTE AND " + pendente() + " ORDER BY B.COD",
        remessa);
}

void exigeAberta(const Linha& remessa) { exigeSob(tituloDasRemessas, !gerada(remessa), "Remessa já foi enviada"); }

void poeNaRemessa(const Linha& remessa, const std::vector<Linha>& pendentes) {
    escreve([&](Transacao& t) {
        exigeAberta(segura(t, remessa));
        for (const Linha& listado : pendentes) {
            const Linha atual = t.linha("SELECT B.REMESSA FROM BOLETOS B WHERE B.COD = :BOLETO AND " + pendente() + " WITH LOCK",
                {{"BOLETO", listado["COD"]}, {"COD", remessa["COD"]}});
            exigeSob(tituloDasRemessas, !atual.vazia() && atual["REMESSA"] == listado["REMESSA"],
                QString("O boleto %1 deixou de estar pendente em outra estação. Nenhum boleto foi acrescentado.")
                    .arg(listado["NOSSO_NUMERO"].texto()));
            t.insere("REMESSAS_BOLETOS", {{"COD_REMESSA", remessa["COD"]}, {"COD_BOLETO", listado["COD"]}});
        }
    });
}

void tiraDaRemessa(const Linha& remessa, const std::vector<Linha>& boletos) {
    escreve([&](Transacao& t) {
        exigeAberta(segura(t, remessa));
        for (const Linha& boleto : boletos) t.exclui("REMESSAS_BOLETOS", {{"COD_REMESSA", remessa["COD"]}, {"COD_BOLETO", boleto["COD"]}});
    });
}

QString pastaDasRemessas() { return pastaConfigurada("PASTA_REMESSA", "Pasta do arquivo Remessa"); }

QString arquivoDaRemessa(const Linha& remessa) {
    const QString letras = "ABCDEFGHIJKLMNOPQRSTUVXZ", pasta = pastaDasRemessas();
    const QString extensao = parametrosDaEmpresa()["EST_REMESSA"].texto().trimmed();
    const int empresa = sessao().iEmp;
    if (empresa < 1 || empresa > letras.size()) throw Erro("Só as empresas de 1 a 24 têm letra para o nome do arquivo de remessa.");
    if (extensao.contains(QRegularExpression(R"([/\\:])")))
        throw Erro(QString("A extensão do arquivo remessa (%1) não é válida.").arg(extensao));
    const QString nome = remessa["NUMER_REMESSA"].texto() + letras[empresa - 1] + formataData(remessa["DATA_REMESSA"].data(), u"ddmmyy");
    return caminhoDentroDe(pasta, extensao.isEmpty() ? nome : nome + '.' + extensao);
}

bool outraRemessaTemOMesmoArquivo(const Linha& remessa) {
    return !leLinha(
        "SELECT COD FROM REMESSAS WHERE COD <> :COD AND COD_EMP = :CODEMP AND NUMER_REMESSA = :NUMER_REMESSA "
        "AND DATA_REMESSA = :DATA_REMESSA AND DATA_ENVIADA IS NOT NULL",
        remessa)
                .vazia();
}

void geraRemessa(const Linha& remessa, const Cedente& cedente, const QString& arquivo) {
    escreve([&](Transacao& t) {
        if (!gerada(segura(t, remessa))) exigeParcelasComoNosBoletos(t, remessa);
        std::vector<Titulo> titulos;
        for (const Linha& boleto : t.consulta(QString(sqlDosBoletos) + daRemessa + "ORDER BY RB.COD", remessa))
            titulos.push_back(Titulo::daLinha(boleto));
        gravaArquivo(arquivo, escreveRemessa(cedente, titulos, remessa["NUMER_REMESSA"].inteiro(), QDateTime::currentDateTime()));
        t.altera("REMESSAS", {{"STATUS", "GERADA"}, {"DATA_ENVIADA", QDate::currentDate()}}, {{"COD", remessa["COD"]}});
    });
}

}  // namespace receber
