/*
 * Converts between the bytes of an exchange file and a map from (field, sequence) to text, and
 * works out amount, receipt and need of confirmation from that map. The map's ordering sets the
 * order of the lines in a file and in a receipt. An absent field reads as empty text, just like
 * one sent blank.
 */
#include "mensagem_tef.h"

#include <QRegularExpression>

#include "platform/base/texto.h"

MensagemTEF::MensagemTEF(const QString& comando) {
    if (!comando.isEmpty()) poe(Comando, comando);
}

MensagemTEF MensagemTEF::de(QByteArrayView arquivo) {
    // At most one blank after "=" is dropped, so a value keeps further leading blanks and any
    // later "=". Lines of another form are skipped.
    static const QRegularExpression formato(R"(^(\d{3})-(\d{3}) *= ?([^\r]*))");
    MensagemTEF mensagem;
    for (const QString& linha : de1252(arquivo).split(u'\n'))
        if (const auto campo = formato.match(linha); campo.hasMatch())
            mensagem.poe(campo.captured(1).toInt(), campo.captured(3), campo.captured(2).toInt());
    return mensagem;
}

QByteArray MensagemTEF::arquivo() const {
    QString texto;
    // Field 999 is held back and written last, so a message that was read from a file still ends
    // in a single closing line.
    for (const auto& [chave, valor] : campos_)
        if (chave.first != Fim) texto += comZeros(chave.first, 3) + '-' + comZeros(chave.second, 3) + " = " + valor + "\r\n";
    return para1252(texto + "999-999 = 0\r\n");
}

QString MensagemTEF::le(int campo, int sequencia) const {
    const auto achado = campos_.find({campo, sequencia});
    return achado == campos_.end() ? QString() : achado->second;
}

MensagemTEF& MensagemTEF::poe(int campo, const QString& valor, int sequencia) {
    campos_[{campo, sequencia}] = valor;
    return *this;
}

// 63.80 is 638000 raw, hence 6380 cents; rounding first makes the division exact.
MensagemTEF& MensagemTEF::poeValor(Currency valor) { return poe(Centavos, QString::number(valor.arredonda(2).bruto() / 100)); }

MensagemTEF& MensagemTEF::copia(const MensagemTEF& outra, std::initializer_list<int> campos) {
    for (const int campo : campos)
        if (!outra[campo].isEmpty()) poe(campo, outra.le(campo, 0));
    return *this;
}

void MensagemTEF::junta(const MensagemTEF& outra) {
    for (const auto& [chave, valor] : outra.campos_) campos_[chave] = valor;
}

bool MensagemTEF::pedeConfirmacao() const {
    const QString pedido = (*this)[PedeConfirmacao];
    // "2" and "1" decide alone; with anything else, or nothing, it depends on whether there are
    // receipt lines.
    return pedido == u"2" || (pedido != u"1" && !comprovante().isEmpty());
}

Currency MensagemTEF::valor() const {
    const QString centavos = (*this)[Centavos];
    // The limit of 12 digits keeps the multiplication within 64 bits. "12000" becomes 1200000 raw,
    // which is 120.00.
    return centavos.size() <= 12 && centavos == soDigitos(centavos) ? Currency::deBruto(centavos.toLongLong() * 100) : Currency();
}

QString MensagemTEF::administradora() const { return (*this)[(*this)[Administradora].isEmpty() ? Rede : Administradora]; }

QStringList MensagemTEF::comprovante() const {
    QStringList linhas;
    for (const auto& [chave, linha] : campos_) {
        if (chave.first != Comprovante) continue;
        const QString aparada = linha.trimmed();
        // The size check keeps a lone quote mark from counting as both ends, as two characters are
        // cut off below.
        const bool entreAspas = aparada.size() >= 2 && aparada.startsWith(u'"') && aparada.endsWith(u'"');
        linhas << (entreAspas ? aparada.sliced(1).chopped(1) : linha);
    }
    return linhas;
}

MensagemTEF pedidoCRT(Currency valor, int documento) {
    return MensagemTEF("CRT").poe(MensagemTEF::Documento, QString::number(documento)).poeValor(valor).poe(MensagemTEF::Moeda, "0");
}

MensagemTEF pedidoCHQ(Currency valor, int documento) {
    return MensagemTEF("CHQ").poe(MensagemTEF::Documento, QString::number(documento)).poeValor(valor).poe(MensagemTEF::TipoDePessoa, "F");
}
