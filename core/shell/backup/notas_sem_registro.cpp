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

bool autorizadaDesde(const QString& arquivo, const QDateTime& desde) {
    try {
        const DocumentoXml nota(leArquivo(arquivo));
        const QString momento = nota.raiz()["protNFe"]["infProt"]["dhRecbto"].texto();
        return QDateTime::fromString(momento, Qt::ISODate) >= desde;
    } catch (const Erro& erro) {
        anota(arquivo + ": " + erro.texto());
        return false;
    }
}

QStringList chavesEmVigor(const QStringList& raizes, const QString& cnpj, const QDateTime& desde) {
    static const QRegularExpression nota(R"(^(\d{44})-nfe\.xml$)"), cancelamento(R"(^11011[12](\d{44})\d\d-procEventoNFe\.xml$)");
    const QString primeiroMes = desde.toString("yyMM");
    QSet<QString> chaves, canceladas;
    for (const QString& raiz : raizes)
        for (QDirIterator busca(raiz, {"*.xml"}, QDir::Files, QDirIterator::Subdirectories); busca.hasNext();) {
            const QString arquivo = busca.next(), nome = busca.fileName();
            canceladas << cancelamento.match(nome).captured(1);
            const QString chave = nota.match(nome).captured(1);
            if (ExtrairCNPJCPFChaveAcesso(chave) != soDigitos(cnpj) || chave.mid(2, 4) < primeiroMes) continue;
            if (busca.fileInfo().lastModified() >= desde && autorizadaDesde(arquivo, desde)) chaves << chave;
        }
    return (chaves - canceladas).values();
}

bool temRegistro(const QString& chave) {
    return !leValor(
        "SELECT 1 FROM RDB$DATABASE WHERE EXISTS (SELECT 1 FROM VENDAS WHERE CHAVE_NFCE = :C) "
        "OR EXISTS (SELECT 1 FROM NOTA_FISCAL WHERE CHAVE_ACESSO_NFE = :C)",
        {{"C", chave}})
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

}  // namespace

QStringList notasSemRegistro(const QDateTime& backup) {
    // The authority has its own clock, and the second backup of a minute bears the next one in its name.
    const QDateTime desde = backup.addSecs(-3600);
    QMap<QString, std::set<int>> porSerie;
    for (const Linha& empresa : leTabela("SELECT CNPJ_EMP FROM EMPRESA ORDER BY COD_EMP")) {
        const QString cnpj = empresa["CNPJ_EMP"].texto();
        const QStringList raizes = raizesDosDocumentos(cnpj);
        for (const QString& chave : aguarda([&] { return chavesEmVigor(raizes, cnpj, desde); })) {
            if (temRegistro(chave)) continue;
            const QString modelo = ExtrairModeloChaveAcesso(chave) == "65" ? "NFC-e" : "NF-e";
            porSerie[QString("%1 série %2").arg(modelo).arg(ExtrairSerieChaveAcesso(chave))].insert(chave.mid(25, 9).toInt());
        }
    }
    QStringList linhas;
    for (const auto& [serie, numeros] : porSerie.asKeyValueRange()) linhas << serie + ": " + emFaixas(numeros);
    return linhas;
}
