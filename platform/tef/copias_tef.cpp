/*
 * Stores each transaction as a message file named after its number, with the program's own state
 * added as extra indexes of one field. grava and todas are the two directions of that mapping, and
 * proximoNumero hands out numbers that go on rising after a restart.
 */
#include "copias_tef.h"

#include <QDir>

#include "platform/base/arquivos_em_uso.h"
#include "platform/base/caminhos.h"
#include "platform/base/erro.h"

namespace {

constexpr int campoProprio = 899;  // no client uses it
// The values are the indexes written to disk; renumbering them would misread existing backups.
enum Proprio { Venda = 1, Forma, Estorna, Fase, Vale, Impressa };

}  // namespace

void apagaArquivoDoTEF(const QString& arquivo) {
    QFile local(caminho(arquivo));
    // A file that is already gone counts as deleted.
    if (!insiste([&] { return local.remove() || !local.exists(); }))
        throw Erro("Não foi possível apagar o arquivo " + local.fileName() + ": " + local.errorString());
}

QString CopiasTEF::arquivoDe(qint64 numero) const { return pasta_ + '\\' + QString::number(numero) + ".tef"; }

std::vector<TransacaoTEF> CopiasTEF::todas() const {
    std::vector<TransacaoTEF> transacoes;
    for (const QFileInfo& arquivo : QDir(caminho(pasta_)).entryInfoList({"*.tef"}, QDir::Files)) {
        const qint64 numero = arquivo.completeBaseName().toLongLong();
        // toLongLong gives 0 for a name that is not a number, so such files are passed over.
        if (numero <= 0) continue;
        const MensagemTEF campos = MensagemTEF::de(leArquivo(arquivo.filePath()));
        const auto proprio = [&](Proprio qual) { return campos.le(campoProprio, qual).toLongLong(); };
        transacoes.push_back({numero, campos, int(proprio(Venda)), int(proprio(Forma)), proprio(Estorna), TransacaoTEF::Fase(proprio(Fase)),
            proprio(Vale) == 1, proprio(Impressa) == 1});
    }
    std::ranges::sort(transacoes, {}, &TransacaoTEF::numero);
    return transacoes;
}

void CopiasTEF::grava(const TransacaoTEF& transacao) const {
    const std::pair<Proprio, qint64> proprios[] = {{Venda, transacao.venda}, {Forma, transacao.forma}, {Estorna, transacao.estorna},
        {Fase, transacao.fase}, {Vale, transacao.vale}, {Impressa, transacao.impressa}};
    MensagemTEF campos = transacao.campos;
    for (const auto& [qual, valor] : proprios) campos.poe(campoProprio, QString::number(valor), qual);
    gravaArquivo(arquivoDe(transacao.numero), campos.arquivo());
}

void CopiasTEF::apaga(qint64 numero) const { apagaArquivoDoTEF(arquivoDe(numero)); }

qint64 CopiasTEF::proximoNumero() const {
    const QString arquivo = pasta_ + "\\numero.txt";
    qint64 ultimo = existeArquivo(arquivo) ? leArquivo(arquivo).toLongLong() : 0;
    // The folder is checked too: with 7 in numero.txt and 9.tef present the next is 10. It is
    // written before it is returned, so a restart does not give it out again.
    for (const TransacaoTEF& transacao : todas()) ultimo = std::max(ultimo, transacao.numero);
    gravaArquivo(arquivo, QByteArray::number(ultimo + 1));
    return ultimo + 1;
}
