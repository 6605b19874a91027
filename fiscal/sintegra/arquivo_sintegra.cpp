/*
 * Writes a SINTEGRA file and closes it with its totals. Each line passes through escrevePronta,
 * which counts it and remembers record 10; fecha builds the closing record 90 from those counts
 * and commits the file.
 */
#include "arquivo_sintegra.h"

#include "leiautes.h"
#include "platform/base/caminhos.h"

namespace sintegra {

namespace {

// Type "50" with 12 lines gives "5000000012".
QByteArray total(const QByteArray& tipo, int quantos) { return tipo + QByteArray::number(quantos).rightJustified(8, '0'); }

}  // namespace

Arquivo::Arquivo(const QString& nome)
    : arquivo_(nome.trimmed().isEmpty() ? throw Erro("Informe um nome de arquivo!") : caminhoParaGravar(nome)) {
    if (!arquivo_.open(QIODevice::WriteOnly)) throw falha();
}

Erro Arquivo::falha() const { return Erro("Não foi possível gravar " + arquivo_.fileName() + ": " + arquivo_.errorString()); }

void Arquivo::escreve(const QString& tipo, const Linha& registro) { escrevePronta(Leiaute::de(tipo).escreve(registro)); }

void Arquivo::escrevePronta(const QByteArray& linha) {
    if (arquivo_.write(linha) != linha.size()) throw falha();
    ++linhas_;
    if (linha.startsWith("10")) registro10_ = linha;
    // Types that start with 1 get no total of their own, but still count in the total "99".
    if (linha[0] != '1') ++porTipo_[linha.left(2)];
}

QByteArray Arquivo::registro90(const QByteArray& totais, int quantos) const {
    const QByteArray informante = Leiaute::de("10").trecho(registro10_, {"CNPJ", "Inscricao"});
    const QByteArray linha = ("90" + informante + totais).leftJustified(125) + QByteArray::number(quantos);
    // Totals that do not fit push the line past 126 characters, as padding never cuts.
    if (linha.size() != 126) throw registroInvalido(linha);
    return linha;
}

void Arquivo::fecha(Fecho fecho) {
    QByteArray tipos;
    for (const auto [tipo, quantos] : porTipo_.asKeyValueRange()) tipos += total(tipo, quantos);
    // The total "99" includes the closing lines themselves: after 12 lines it is 14 here and 13
    // below. Without totals by type, one record 90 is enough.
    if (fecho == DoisRegistros90 && !tipos.isEmpty())
        escrevePronta(registro90(tipos, 2) + "\r\n" + registro90(total("99", linhas_ + 2), 2) + "\r\n");
    else
        escrevePronta(registro90(tipos + total("99", linhas_ + 1), 1) + (fecho == DoisRegistros90 ? "\r\n" : ""));
    if (!arquivo_.commit()) throw falha();
}

}  // namespace sintegra
