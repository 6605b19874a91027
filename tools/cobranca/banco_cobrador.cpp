/*
 * Checks a remittance file as the bank would and writes the return file for it. The constructor
 * does the checking: it picks the layout, reads the lines in order, gathers the records of each
 * title into one row and throws at the first thing that does not fit, so that an object exists
 * only for an accepted file. Building the return then only reads the account, the layout and the
 * titles kept by then, and places its values by the column ranges of the layout's return table.
 */
#include "banco_cobrador.h"

#include <QRegularExpression>
#include <QSet>

#include "backoffice/receivables/boleto-format/bancos.h"
#include "platform/base/datas.h"
#include "platform/base/digitos.h"
#include "platform/base/texto.h"

using namespace receber;

namespace {

void aceitaSe(bool condicao, const QString& motivo) {
    if (!condicao) throw Erro("Remessa recusada: " + motivo + '.');
}

// A field that the record lacks passes, which lets the constructor run the same list of checks on
// every kind of record.
void confereNumero(const Linha& campos, const char* nome, qint64 certo) {
    aceitaSe(!campos.tem(nome) || campos[nome].longo() == certo, QString("o campo %1 deveria ser %2").arg(nome).arg(certo));
}

int tamanhoDe(const Valor& celula) {
    int tamanho = 0;
    for (const Trecho& trecho : Trecho::de(celula.texto())) tamanho += trecho.tamanho;
    return tamanho;
}

// Over the ranges of a cell of the table, behind zeros. A segment U is the last of the records.
void poe(QStringList& registros, const std::vector<Trecho>& trechos, QString digitos) {
    // Fills from the last range back to the first, so that the lowest digits end at the right.
    // With ranges of 3 and 5 columns, "1234567" puts "34567" in the second and "012" in the first;
    // digits beyond the total width are dropped from the left.
    for (auto trecho = trechos.rbegin(); trecho != trechos.rend(); ++trecho) {
        QString& registro = trecho->segmento == u"U" ? registros.last() : registros.first();
        registro.replace(trecho->inicio, trecho->tamanho, enchePelaEsquerda(digitos.right(trecho->tamanho), trecho->tamanho, u'0'));
        digitos.chop(trecho->tamanho);
    }
}

void poe(QStringList& registros, const Valor& celula, const QString& digitos) { poe(registros, Trecho::de(celula.texto()), digitos); }

}  // namespace

Linha BancoCobrador::contaDaDemonstracao() {
    return {{"BANCO", 1}, {"AGENCIA", "1234"}, {"AGENCIA_DIGITO", "3"}, {"CONTA", "12345"}, {"CONTA_DIGITO", "6"}, {"CARTEIRA", "17"},
        {"CONVENIO", "1234567"}, {"CODIGO_CEDENTE", "1234567"}, {"SACADO_CNPJ", "11222333000181"},
        {"SACADO_NOME", "LOJA DEMONSTRACAO LTDA"}};
}

BancoCobrador::BancoCobrador(const Cedente& conta, const QByteArray& remessa)
    : conta_(conta), layout_(LayoutCnab::exige(conta, remessa.indexOf('\r') == 240)) {
    aceitaSe(remessa.endsWith("\r\n"), "a última linha não termina");
    // The final line end is cut before splitting, or an empty extra line would be read as a
    // record. Code page 1252 has one byte for each character, so string offsets are file columns.
    const QStringList linhas = de1252(remessa.chopped(2)).split("\r\n");
    QString ordem;
    qint64 soma = 0;
    for (int i = 0; i < linhas.size(); ++i) {
        const QString registro = registroDe(linhas, i);
        aceitaSe(linhas[i].size() == layout_.tamanho(registro), QString("a linha %1 tem %2 caracteres").arg(i + 1).arg(linhas[i].size()));
        const Linha campos = le(linhas[i], registro);
        if (registro == u"titulo" || registro == u"P") {
            titulos_.emplace_back();
            soma += campos["valor"].longo();
        }
        if (!titulos_.empty() && registro != u"fim_do_lote" && registro != u"trailer") titulos_.back().junta(campos);
        confereConta(campos);
        confereNumero(campos, "linha", i + 1);
        confereNumero(campos, "linha_do_lote", i - 1);
        confereNumero(campos, "registros", linhas.size());
        confereNumero(campos, "registros_do_lote", linhas.size() - 2);
        // Count and sum cover the titles read so far, which in a closing record, after the last
        // title, are the totals.
        confereNumero(campos, "titulos", qint64(titulos_.size()));
        confereNumero(campos, "soma", soma);
        ordem += registro + ' ';
    }
    // Each record added its name and a space, so a file of two titles can read "header lote P Q R
    // P Q fim_do_lote trailer ". At least one title is required, and the other layout expects a
    // trailer only if it defines one.
    const QString esperada = layout_.cnab240() ? "header lote (P Q (R )?)+fim_do_lote trailer "
                                               : QString("header (titulo (multa )?)+") + (layout_.tem("trailer") ? "trailer " : "");
    aceitaSe(
        QRegularExpression(QRegularExpression::anchoredPattern(esperada)).match(ordem).hasMatch(), "registros em falta ou fora de ordem");
    QSet<qint64> sequencias;
    for (Linha& titulo : titulos_) {
        confereTitulo(titulo);
        sequencias << titulo["sequencia"].longo();
    }
    // A set holds a repeated sequence once and so ends smaller than the list. They must be
    // distinct because retorno looks up the answer to a title by its sequence.
    aceitaSe(size_t(sequencias.size()) == titulos_.size(), "nosso número repetido");
}

QString BancoCobrador::registroDe(const QStringList& linhas, int indice) const {
    const QString& linha = linhas[indice];
    if (layout_.cnab240()) {
        static const QMap<QString, QString> tipos = {{"0", "header"}, {"1", "lote"}, {"5", "fim_do_lote"}, {"9", "trailer"}};
        return tipos.value(linha.mid(7, 1), linha.mid(13, 1));
    }
    if (indice == 0) return "header";
    return linha.startsWith(u'9') ? "trailer" : linha.startsWith(u'2') || linha.startsWith(u'5') ? "multa" : "titulo";
}

// Fields that are only there at times are read as if they were, and not checked.
Linha BancoCobrador::le(const QString& linha, const QString& registro) const {
    const bool codigoDeSete = semZeros(conta_.codigoNoBanco).size() == 7;
    Linha campos;
    // "cedente7" is the one condition that is really tested: its fields are read only if the
    // account's code has seven digits after semZeros.
    for (const CampoCnab& campo : layout_.campos(registro, [&](const QString& quando) { return quando != u"cedente7" || codigoDeSete; })) {
        if (!campo.temNome()) continue;
        const QString texto = linha.mid(campo.de - 1, campo.tamanho());
        aceitaSe(
            campo.tipo == u"A" || !campo.quando.isEmpty() || texto == soDigitos(texto), "o campo " + campo.conteudo + " não é numérico");
        campos.poe(campo.conteudo, texto.trimmed());
    }
    return campos;
}

void BancoCobrador::confereConta(const Linha& campos) const {
    const std::pair<const char*, QString> contratados[] = {{"banco", layout_.banco}, {"cnpj", conta_.cnpj}, {"agencia", conta_.agencia},
        {"conta", conta_.conta}, {"conta_dv", conta_.contaDv}, {"cedente", conta_.codigoNoBanco}, {"convenio", conta_.convenio}};
    for (const auto& [nome, valor] : contratados)
        aceitaSe(
            !campos.tem(nome) || semZeros(campos[nome].texto()) == semZeros(valor), QString("o campo %1 não é o desta conta").arg(nome));
}

// Gives the title its sequence, where the file has it only inside the bank's number.
void BancoCobrador::confereTitulo(Linha& titulo) const {
    const QString numero = titulo.ou("numero", titulo.ou("numero_e_dv")).texto();
    const Valor& dentro = layout_.retorno["within"];
    // The sequence is put together from "milhoes" and six digits of the number, skipping its
    // first: "3" with "1000045" gives "3000045".
    if (titulo.tem("milhoes"))
        titulo.poe("sequencia", titulo["milhoes"].texto() + numero.mid(1, 6));
    else if (!titulo.tem("sequencia"))
        titulo.poe("sequencia", numero.right(tamanhoDe(dentro.vazio() ? layout_.retorno["sequence"] : dentro)));
    // The first two digits are taken as the year, "24" giving 2024, so that a number which
    // contains the year is recomputed for its own year and not for today's.
    const QDate doAno(2000 + numero.left(2).toInt(), 1, 1);
    const NumeroDoBanco certo = numeroDoBanco(conta_, {.sequencia = titulo["sequencia"].longo(), .processamento = doAno});
    aceitaSe(numero.isEmpty() || numero == certo.numero, "o nosso número " + numero + " não é desta conta");
    aceitaSe(!titulo.tem("dv") || titulo["dv"].texto() == certo.digito, "o dígito do nosso número " + certo.numero + " não confere");
    aceitaSe(titulo["valor"].longo() > 0, "título sem valor");
    const QString documento = enchePelaEsquerda(titulo["p_documento"].texto(), 14, u'0');
    aceitaSe(titulo["p_tipo"].inteiro() == 1 ? cpfValido(documento.right(11)) : cnpjValido(documento.right(14)),
        "o CPF ou CNPJ do pagador não confere");
}

QString BancoCobrador::dono(const Valor& celula) const {
    const QString dado = celula.texto().section(u' ', -1);
    return dado == u"cnpj" ? conta_.cnpj : dado == u"conta" ? conta_.conta : conta_.convenio;
}

QStringList BancoCobrador::respondeTitulo(const Linha& titulo, Destino destino, QDate dia) const {
    const Linha& tabela = layout_.retorno;
    // With a bank code of three digits, the 3 falls in column 8 and the letter in column 14, where
    // registroDe looks for them in a remittance. The five zeros between them are replaced by the
    // record's number in retorno.
    QStringList registros = layout_.cnab240() ? QStringList{layout_.banco + "0001300000T", layout_.banco + "0001300000U"}
                                              : QStringList{tabela["record"].texto()};
    for (QString& registro : registros) registro = enchePelaDireita(registro, layout_.tamanho());
    if (const Valor& dele = tabela["title_issuer"]; !dele.vazio()) poe(registros, dele, dono(dele));

    if (tabela["within"].vazio()) {
        poe(registros, tabela["sequence"], titulo["sequencia"].texto());
    } else {
        // Here the sequence is only a part of the number, so the whole number with its check digit
        // goes in, unpadded, at the start of the range.
        const QString numero = titulo["numero"].texto() + titulo["dv"].texto();
        registros[0].replace(Trecho::de(tabela["sequence"].texto()).front().inicio, numero.size(), numero);
    }
    const QString codigo = tabela[destino == Paga ? "settled" : destino == Rejeita ? "rejected" : "confirmed"].texto().left(2);
    poe(registros, tabela["occurrence"], codigo.isEmpty() ? "03" : codigo);
    poe(registros, tabela["date"], formataData(dia, tamanhoDe(tabela["date"]) == 6 ? u"ddmmyy" : u"ddmmyyyy"));
    poe(registros, tabela["value"], titulo["valor"].texto());

    // Where the bank reports a payment in parts (its fee, interest), each further part gets a hundredth of it.
    const std::vector<Trecho> partes = Trecho::de(tabela["paid"].texto());
    const qint64 pago = destino == Paga ? titulo["valor"].longo() : 0;
    // The first part takes the rest, so that rounding loses nothing: 10050 in three parts gives
    // 9850, 100 and 100. A title that is not paid gets zeros.
    for (size_t i = 0; i < partes.size(); ++i)
        poe(registros, std::vector{partes[i]}, QString::number(i > 0 ? pago / 100 : pago - pago / 100 * qint64(partes.size() - 1)));
    return registros;
}

QByteArray BancoCobrador::retorno(const QMap<qint64, Destino>& destinos, QDate dia) const {
    const QString& banco = layout_.banco;
    const bool cnab240 = layout_.cnab240();
    QStringList linhas = {cnab240 ? enchePelaDireita(banco + "00000", 142) + '2' : enchePelaDireita("02RETORNO01COBRANCA", 76) + banco};
    // Must come before further lines are added: poe writes to the first or the last entry, and
    // both are still the header.
    if (const Valor& dele = layout_.retorno["file_issuer"]; !dele.vazio()) poe(linhas, dele, dono(dele));
    if (cnab240) linhas << banco + "00011T01";
    for (const Linha& titulo : titulos_) linhas << respondeTitulo(titulo, destinos.value(titulo["sequencia"].longo(), Confirma), dia);
    // The size at this point counts the file header but not this line, which evens out: for one
    // title, header, lote, T and U give 4, the number of records in the lot with its own trailer.
    if (cnab240) linhas << enchePelaDireita(banco + "00015", 17) + comZeros(linhas.size(), 6);
    linhas << (cnab240 ? enchePelaDireita(banco + "99999", 17) + "000001" + comZeros(linhas.size() + 1, 6) : "9201" + banco);

    QByteArray arquivo;
    for (int i = 0; i < linhas.size(); ++i) {
        QString linha = enchePelaDireita(linhas[i], layout_.tamanho());
        if (!cnab240) linha.replace(394, 6, comZeros(i + 1, 6));
        // The first detail is at i = 2 and gets 00001; the numbering runs on through the T and U
        // of the titles that follow.
        if (cnab240 && linha[7] == u'3') linha.replace(8, 5, comZeros(i - 1, 5));
        arquivo += para1252(linha) + "\r\n";
    }
    return arquivo;
}
