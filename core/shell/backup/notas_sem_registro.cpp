#include "notas_sem_registro.h"

#include <QDirIterator>
#include <QMap>
#include <QRegularExpression>
#include <QSet>
#include <set>

#include "core/session/sessao.h"
#include "core/tax/nfe-settings/pastas_dos_documentos.h"
#include "fiscal/nfe-model/access_key.h"
#include "platform/base/caminhos.h"
#include "platform/base/diario.h"
#include "platform/base/tarefas.h"
#include "platform/base/texto.h"
#include "platform/xml/xml.h"

namespace {

struct Chaves {
    QSet<QString> autorizadas, offline, canceladas;
};

void classifica(const QString& chave, const QString& arquivo, const QDateTime& desde, Chaves& chaves) {
    constexpr int emissaoOffline = 9;
    const auto recente = [&](ElementoXml momento) { return QDateTime::fromString(momento.texto(), Qt::ISODate) >= desde; };
    try {
        const DocumentoXml nota(leArquivo(arquivo));
        if (const ElementoXml protocolo = nota.raiz()["protNFe"]) {
            if (recente(protocolo["infProt"]["dhRecbto"])) chaves.autorizadas << chave;
        } else if (ExtrairTipoEmissaoChaveAcesso(chave) == emissaoOffline && recente(nota.raiz()["infNFe"]["ide"]["dhEmi"])) {
            chaves.offline << chave;
        }
    } catch (const Erro& erro) {
        anota(arquivo + ": " + erro.texto());
    }
}

Chaves chavesEmVigor(const QStringList& raizes, const QString& cnpj, const QDateTime& desde) {
    static const QRegularExpression nota(R"(^(\d{44})-nfe\.xml$)"), cancelamento(R"(^11011[12](\d{44})\d\d-procEventoNFe\.xml$)"),
        inutilizacao(R"(^\d{4}(\d{28})\d{9}-procInutNFe\.xml$)");  // its first number, as it stands in a key
    const QString primeiroMes = desde.addMonths(-1).toString("yyMM");  // what was dated in one month may be sent in the next
    Chaves chaves;
    QSet<QString> canceladas, inutilizadas;
    for (const QString& raiz : raizes)
        for (QDirIterator busca(raiz, {"*.xml"}, QDir::Files, QDirIterator::Subdirectories); busca.hasNext();) {
            const QString arquivo = busca.next(), nome = busca.fileName();
            const bool recente = busca.fileInfo().lastModified() >= desde;
            if (const QString chave = cancelamento.match(nome).captured(1); !chave.isEmpty()) {
                canceladas << chave;
                if (recente) chaves.canceladas << chave;
            }
            inutilizadas << inutilizacao.match(nome).captured(1);
            const QString chave = nota.match(nome).captured(1);
            if (ExtrairCNPJCPFChaveAcesso(chave) != soDigitos(cnpj) || chave.mid(2, 4) < primeiroMes) continue;
            if (recente) classifica(chave, arquivo, desde, chaves);
        }
    chaves.autorizadas -= canceladas;
    chaves.offline.removeIf([&](const QString& chave) { return inutilizadas.contains(chave.mid(6, 28)); });
    return chaves;
}

bool temRegistro(const QString& chave) {
    return !leValor(
        "SELECT 1 FROM RDB$DATABASE WHERE EXISTS (SELECT 1 FROM VENDAS WHERE CHAVE_NFCE = :C) "
        "OR EXISTS (SELECT 1 FROM NOTA_FISCAL WHERE CHAVE_ACESSO_NFE = :C)",
        {{"C", chave}})
                .nulo();
}

bool voltouValida(const QString& chave) {
    return !leValor(
        "SELECT 1 FROM RDB$DATABASE WHERE EXISTS (SELECT 1 FROM VENDAS WHERE CHAVE_NFCE = :C AND NFCE_CANCELADA = 'N') "
        "OR EXISTS (SELECT 1 FROM NOTA_FISCAL N WHERE N.CHAVE_ACESSO_NFE = :C "
        "AND (SELECT S.SITUACAO FROM SITUACAO_DAS_NOTAS S WHERE S.COD_NF = N.COD_NF) = 'VALIDA')",
        {{"C", chave}})
                .nulo();
}

// Another note has had its number since: what was in it was sold again after an earlier restore, and is in this backup.
bool numeroRetomado(const QString& chave) {
    return !leValor("SELECT FIRST 1 1 FROM VENDAS WHERE CHAVE_NFCE STARTING WITH :ATE_O_NUMERO AND (NFCE_PROTOCOLO <> '' OR OFFLINE = 1)",
        {{"ATE_O_NUMERO", chave.left(34)}})
                .nulo();
}

QString emFaixas(const std::set<int>& numeros) {
    QStringList faixas;
    for (const int numero : numeros) {
        if (numeros.contains(numero - 1)) continue;
        int ultimo = numero;
        while (numeros.contains(ultimo + 1)) ++ultimo;
        faixas << (ultimo == numero ? QString::number(numero) : QString("%1 a %2").arg(numero).arg(ultimo));
    }
    return faixas.join(", ");
}

QStringList porSerie(const QSet<QString>& chaves) {
    const bool variasEmpresas = leValor("SELECT COUNT(*) FROM EMPRESA").inteiro() > 1;
    QMap<QString, std::set<int>> series;
    for (const QString& chave : chaves) {
        const QString empresa = variasEmpresas ? "CNPJ " + ExtrairCNPJCPFChaveAcesso(chave) + ", " : QString();
        const QString modelo = ExtrairModeloChaveAcesso(chave) == "65" ? "NFC-e" : "NF-e";
        series[QString("%1%2 série %3").arg(empresa, modelo).arg(ExtrairSerieChaveAcesso(chave))].insert(chave.mid(25, 9).toInt());
    }
    QStringList linhas;
    for (const auto& [serie, numeros] : series.asKeyValueRange()) linhas << serie + ": " + emFaixas(numeros);
    return linhas;
}

}  // namespace

NotasSemRegistro notasSemRegistro(const QDateTime& backup) {
    // The authority has its own clock, and the second backup of a minute bears the next one in its name.
    const QDateTime desde = backup.addSecs(-3600);
    Chaves chaves;
    for (const Linha& empresa : leTabela("SELECT CNPJ_EMP FROM EMPRESA ORDER BY COD_EMP")) {
        const QString cnpj = empresa["CNPJ_EMP"].texto();
        const QStringList raizes = raizesDosDocumentos(cnpj);
        const Chaves daEmpresa = aguarda([&] { return chavesEmVigor(raizes, cnpj, desde); });
        chaves.autorizadas += daEmpresa.autorizadas;
        chaves.offline += daEmpresa.offline;
        chaves.canceladas += daEmpresa.canceladas;
    }
    chaves.autorizadas.removeIf(temRegistro);
    chaves.offline.removeIf([](const QString& chave) { return temRegistro(chave) || numeroRetomado(chave); });
    chaves.canceladas.removeIf(std::not_fn(voltouValida));
    return {porSerie(chaves.autorizadas), porSerie(chaves.offline), porSerie(chaves.canceladas)};
}
