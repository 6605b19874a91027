#include "escrita_em_massa.h"

#include <bit>

namespace {

QString insercao(const QString& tabela, const QByteArrayList& nomes) {
    return QString("INSERT INTO %1 (%2) VALUES (:%3)").arg(tabela, nomes.join(", "), nomes.join(", :"));
}

QString numerados(qsizetype de, qsizetype ate) {
    QStringList nomes;
    for (qsizetype i = de; i < ate; ++i) nomes << ":P" + QString::number(i);
    return nomes.join(", ");
}

}  // namespace

EscritaEmMassa::EscritaEmMassa(Transacao& transacao, const QString& tabela, const QString& comando, const Linha& comuns)
    : transacao_(transacao), tabela_(tabela), comando_(comando), nomes_(comuns.nomes()) {
    for (int i = 0; i < comuns.tamanho(); ++i) comuns_.push_back(comuns.em(i));
}

void EscritaEmMassa::poe(const Linha& linha) {
    if (nomes_.size() == qsizetype(comuns_.size())) nomes_ += linha.nomes();
    for (qsizetype i = qsizetype(comuns_.size()); i < nomes_.size(); ++i) valores_.push_back(linha[nomes_.at(i)]);
    if (qsizetype(valores_.size()) == linha.tamanho() * porChamada(linha.tamanho())) termina();
}

// The engine looks each parameter up among all others: beyond some hundred, preparing the block takes longer than it saves.
int EscritaEmMassa::porChamada(qsizetype colunas) {
    constexpr qsizetype parametros = 800, linhas = 256;
    return int(std::bit_floor(size_t(std::clamp(parametros / colunas, qsizetype(1), linhas))));
}

// By powers of two, so that few different statements are prepared and kept.
void EscritaEmMassa::termina() {
    const std::vector<Valor> valores = std::exchange(valores_, {});
    const size_t colunas = size_t(nomes_.size()) - comuns_.size();
    for (auto inicio = valores.begin(); inicio != valores.end();) {
        const size_t quantas = std::bit_floor(size_t(valores.end() - inicio) / colunas);
        const auto fim = inicio + qsizetype(quantas * colunas);
        std::vector<Valor> daChamada = comuns_;
        daChamada.insert(daChamada.end(), inicio, fim);
        QByteArrayList parametros;
        for (size_t i = 0; i < daChamada.size(); ++i) parametros << 'P' + QByteArray::number(qulonglong(i));
        transacao_.executa(comandoPara(int(quantas)), Linha(parametros, std::move(daChamada)));
        inicio = fim;
    }
}

// The statement stands in a procedure of the block, which is called for each row: repeated there, it could not be written a
// hundred times, for the engine counts the tables that a block names.
QString EscritaEmMassa::comandoPara(int quantas) const {
    const qsizetype comuns = qsizetype(comuns_.size()), porLinha = nomes_.size() - comuns;
    const auto tipo = [&](qsizetype i) { return QString(" TYPE OF COLUMN %1.%2").arg(tabela_, nomes_.at(i)); };
    QStringList argumentos, entradas, chamadas;
    for (qsizetype i = 0; i < nomes_.size(); ++i) argumentos << nomes_.at(i) + tipo(i);
    for (qsizetype i = 0; i < comuns + porLinha * quantas; ++i)
        entradas << QString("P%1%2 = :P%1").arg(i).arg(tipo(i < comuns ? i : comuns + (i - comuns) % porLinha));
    for (int linha = 0; linha < quantas; ++linha) {
        const qsizetype primeiro = comuns + linha * porLinha;
        const QString daLinha = numerados(primeiro, primeiro + porLinha);
        chamadas << "EXECUTE PROCEDURE GRAVA (" + (comuns > 0 ? numerados(0, comuns) + ", " : QString()) + daLinha + ");";
    }
    return QString("EXECUTE BLOCK (%1) AS DECLARE PROCEDURE GRAVA (%2) AS BEGIN %3; END BEGIN %4 END")
        .arg(entradas.join(", "), argumentos.join(", "), comando_.isEmpty() ? insercao(tabela_, nomes_) : comando_, chamadas.join('\n'));
}
