/*
 * Builds the numbers of a bank slip: the bank's own number for the title, the bar code and the
 * line to be typed. A table ties each bank to a rule, which turns the assignor's data and the
 * title into a number, its check digit, the printed forms and a free field. codigoDeBarras puts
 * that free field after bank, due date and value, and linhaDigitavel only rearranges the finished
 * code. The positions are fixed, so each rule must give a free field of exactly 25 digits. Wrong
 * data is refused with an error rather than cut to fit.
 */
#include "bancos.h"

#include "platform/base/digitos.h"
#include "platform/base/texto.h"

namespace receber {
namespace {

QString m10(const QString& digitos) { return QString::number(modulo10(digitos)); }

// Remainder 4 gives 7. Remainder 1 would give 10, which is not one digit, so the caller says what
// stands for it: 0, or a letter such as X or P.
QString digitoDoResto(int resto, const char* seUm = "0") { return resto == 0 ? "0" : resto == 1 ? seUm : QString::number(11 - resto); }

// pesoMaximo is the weight at which the sequence starts again; it differs between banks, and even
// between the two digits of one bank.
QString m11(const QString& digitos, int pesoMaximo = 9) { return digitoDoResto(restoModulo11(digitos, pesoMaximo)); }

// Two digits; the first moves on until the second can be had.
QString duplo(const QString& digitos) {
    // A remainder of 1 would need the digit 10, so the first digit goes up by one, from 9 back to
    // 0, and the second is calculated again. The pair must therefore be taken together, never as
    // two separate digits.
    for (int a = modulo10(digitos);; a = (a + 1) % 10) {
        const int resto = restoModulo11(digitos + QString::number(a), 7);
        if (resto != 1) return QString::number(a) + digitoDoResto(resto);
    }
}

// Leading zeros do not count towards the size: with size 4, "00123" becomes "0123", while "12345"
// is refused. An empty value is refused as well, so each rule demands just the fields it uses.
QString campo(const QString& nome, const QString& valor, int tamanho) {
    if (valor.isEmpty()) throw erroDoCedente(nome, "não foi informado");
    if (valor != soDigitos(valor) || semZeros(valor).size() > tamanho)
        throw erroDoCedente(nome, QString("(%1) deve ter só números, no máximo %2 neste banco").arg(valor).arg(tamanho));
    return enchePelaEsquerda(semZeros(valor), tamanho, u'0');
}

QString agencia(const Cedente& c, int tamanho = 4) { return campo("Agência", c.agencia, tamanho); }
QString conta(const Cedente& c, int tamanho) { return campo("Conta", c.conta, tamanho); }
QString contaDv(const Cedente& c, int tamanho = 1) { return campo("C. Digito", c.contaDv, tamanho); }
QString codigo(const Cedente& c, int tamanho) { return campo("Código Cedente", c.codigoNoBanco, tamanho); }
QString convenio(const Cedente& c, int tamanho) { return campo("Convenio", c.convenio, tamanho); }
QString carteira(const Cedente& c, int tamanho) { return campo("Carteira", c.carteira, tamanho); }
// A sequence that has outgrown its places is refused; cutting it would repeat the number of an
// older title.
QString sequencia(const Titulo& t, int tamanho) { return campo("Nosso Número", QString::number(t.sequencia), tamanho); }

QString comDigito(const QString& numero, const QString& digito) { return digito.isEmpty() ? numero : numero + '-' + digito; }
QString pelaConta(const Cedente& c) { return comDigito(c.agencia, c.agenciaDv) + " / " + comDigito(c.conta, c.contaDv); }
QString peloCodigo(const Cedente& c, const QString& codigo) { return agencia(c) + " / " + codigo; }

// The length of the agreement number chooses the layout. With 7 digits the number has 17 and no
// check digit, and the free field is 6 + 17 + 2. With 4 or 6 the sequence fills up to 11 digits,
// so a 6-digit agreement leaves 5 for it, and the free field is 11 + 4 + 8 + 2.
NumeroDoBanco brasil(const Cedente& c, const Titulo& t) {
    const int digitos = int(c.convenio.size());
    if (digitos != 4 && digitos != 6 && digitos != 7) throw erroDoCedente("Convenio", "deve ter 4, 6 ou 7 números neste banco");
    if (digitos == 7) {
        const QString numero = convenio(c, 7) + sequencia(t, 10);
        return {numero, "", numero, pelaConta(c), "000000" + numero + carteira(c, 2)};
    }
    const QString numero = convenio(c, digitos) + sequencia(t, 11 - digitos), dv = digitoDoResto(restoModulo11(numero), "X");
    return {numero, dv, comDigito(numero, dv), pelaConta(c), numero + agencia(c) + conta(c, 8) + carteira(c, 2)};
}

NumeroDoBanco nordeste(const Cedente& c, const Titulo& t) {
    const QString numero = sequencia(t, 7), dv = m11(numero);
    return {numero, dv, comDigito(numero, dv), pelaConta(c), agencia(c) + conta(c, 7) + contaDv(c) + numero + dv + carteira(c, 2) + "000"};
}

NumeroDoBanco banestes(const Cedente& c, const Titulo& t) {
    // The second digit is taken over the number with the first digit already added, and with
    // weights up to 10.
    const QString numero = sequencia(t, 8), dv = m11(numero) + m11(numero + m11(numero), 10);
    const QString chave = numero + conta(c, 10) + contaDv(c) + "4021";
    return {numero, dv, comDigito(numero, dv), pelaConta(c), chave + duplo(chave)};
}

NumeroDoBanco santander(const Cedente& c, const Titulo& t) {
    const QString numero = sequencia(t, 12), dv = m11(numero);
    return {numero, dv, comDigito(numero, dv), c.agencia + " / " + codigo(c, 7), '9' + codigo(c, 7) + numero + dv + '0' + carteira(c, 3)};
}

NumeroDoBanco banrisul(const Cedente& c, const Titulo& t) {
    // The free field takes only the first seven of the nine digits of the code; the printed form
    // shows all nine.
    const QString numero = sequencia(t, 8), dv = duplo(numero), chave = "21" + agencia(c) + codigo(c, 9).left(7) + numero + "40";
    return {numero, dv, numero + '.' + dv, peloCodigo(c, codigo(c, 9)), chave + duplo(chave)};
}

NumeroDoBanco brb(const Cedente& c, const Titulo& t) {
    // The nine digits are split: sequence 1234567 becomes 001234567, whose 001 opens the key,
    // while 234567 goes into the printed number between the portfolio and 070.
    const QString s = sequencia(t, 9), numero = carteira(c, 1) + s.right(6) + "070";
    if (numero[0] != u'1' && numero[0] != u'2') throw erroDoCedente("Carteira", "deve ser 1 ou 2 neste banco");
    // The digits are calculated over the whole key, so they also change with branch and account.
    const QString chave = s.left(3) + agencia(c, 3) + conta(c, 6) + contaDv(c) + numero, dv = duplo(chave);
    return {numero, dv, numero + dv, pelaConta(c), chave + dv};
}

NumeroDoBanco caixa(const Cedente& c, const Titulo& t) {
    const QString s = sequencia(t, 15), numero = "14" + s, dv = m11(numero);
    // A code padded to seven that starts with zero has six digits or fewer. It is then used with
    // six and a check digit, so 123456 takes seven places just as 1234567 does without one.
    const bool deSete = !codigo(c, 7).startsWith(u'0');
    const QString cedente = deSete ? codigo(c, 7) : codigo(c, 6), dvDoCedente = deSete ? "" : m11(cedente);
    // The 15 digits of the sequence go in as 3, 3 and 9, with the constants 1 and 4 between them.
    // With the seven of the assignor that makes 24, and the last check digit completes the 25.
    const QString chave = cedente + dvDoCedente + s.left(3) + '1' + s.mid(3, 3) + '4' + s.mid(6);
    return {numero, dv, comDigito("14/" + s, dv), c.agencia + " / " + comDigito(cedente, dvDoCedente), chave + m11(chave)};
}

NumeroDoBanco caixaSicob(const Cedente& c, const Titulo& t) {
    if (carteira(c, 2) != u"12" && carteira(c, 2) != u"14") throw erroDoCedente("Carteira", "deve ser 12 ou 14 neste banco");
    // Both forms have ten digits, so the free field keeps its length: 9 with nine digits of
    // sequence, or 82 with eight.
    const QString numero = carteira(c, 2) == u"12" ? '9' + sequencia(t, 9) : "82" + sequencia(t, 8), dv = m11(numero);
    return {numero, dv, comDigito(numero, dv), peloCodigo(c, codigo(c, 11)), numero + agencia(c) + codigo(c, 11)};
}

NumeroDoBanco bradesco(const Cedente& c, const Titulo& t) {
    // The portfolio enters the calculation though it is not part of the number, so the same
    // sequence has another digit in another portfolio.
    const QString numero = sequencia(t, 11), dv = digitoDoResto(restoModulo11(carteira(c, 2) + numero, 7), "P");
    return {
        numero, dv, comDigito(carteira(c, 2) + '/' + numero, dv), pelaConta(c), agencia(c) + carteira(c, 2) + numero + conta(c, 7) + '0'};
}

NumeroDoBanco itau(const Cedente& c, const Titulo& t) {
    static const QStringList semAConta = {"126", "131", "146", "150", "168"};
    const QString numero = sequencia(t, 8), daConta = agencia(c) + conta(c, 5), daCarteira = carteira(c, 3);
    // For the listed portfolios the digit leaves out branch and account. The other digit, in the
    // free field, is always taken over them.
    const QString dv = m10((semAConta.contains(daCarteira) ? "" : daConta) + daCarteira + numero);
    return {numero, dv, comDigito(daCarteira + '/' + numero, dv), pelaConta(c), daCarteira + numero + dv + daConta + m10(daConta) + "000"};
}

NumeroDoBanco hsbc(const Cedente& c, const Titulo& t) {
    const QString numero = convenio(c, 5) + sequencia(t, 5), dv = m11(numero, 7);
    return {numero, dv, numero + dv, pelaConta(c), numero + dv + agencia(c) + conta(c, 5) + contaDv(c, 2) + "001"};
}

NumeroDoBanco sicredi(const Cedente& c, const Titulo& t) {
    // The number depends on the year of processing: sequence 37 processed in a year ending in 24
    // gives 24200037. Calculating it again with a date in another year would give a different
    // number.
    const QString ano = comZeros(t.processamento.year() % 100, 2), numero = ano + '2' + sequencia(t, 5);
    const QStringList dono = {agencia(c), campo("A. Digito", c.agenciaDv, 2), codigo(c, 5)};
    const QString dv = m11(dono.join("") + numero), chave = "11" + numero + dv + dono.join("") + "10";
    return {numero, dv, comDigito(ano + '/' + numero.mid(2), dv), dono.join(u'.'), chave + m11(chave)};
}

NumeroDoBanco sicoob(const Cedente& c, const Titulo& t) {
    constexpr int pesos[] = {3, 1, 9, 7};
    // The check digit is taken over the code with ten places, but the free field has room for
    // seven, so a longer code is refused below.
    const QString numero = sequencia(t, 7), base = agencia(c) + codigo(c, 10) + numero;
    int soma = 0;
    // The weights 3, 1, 9, 7 repeat from the left over all 21 digits, zeros of the padding
    // included. This makes the widths above part of the calculation.
    for (int i = 0; i < base.size(); ++i) soma += base[i].digitValue() * pesos[i % 4];
    const QString dv = digitoDoResto(soma % 11);
    return {numero, dv, comDigito(numero, dv), peloCodigo(c, codigo(c, 7)),
        carteira(c, 1) + agencia(c) + campo("Carteira", c.variacao, 2) + codigo(c, 7) + numero + dv + "001"};
}

// Days since 07/10/1997; after 9999 it begins again at 1000.
QString fatorDeVencimento(QDate vencimento) {
    const qint64 dias = QDate(1997, 10, 7).daysTo(vencimento);
    // Fewer than 1000 days would not fill the four places of the factor.
    if (dias < 1000) throw Erro("O vencimento de um boleto não pode ser anterior a 03/07/2000.");
    // Day 9999 gives 8999 % 9000 + 1000 = 9999, and day 10000 gives 0 + 1000 = 1000.
    return QString::number((dias - 1000) % 9000 + 1000);
}

}  // namespace

const std::vector<BancoDeCobranca>& bancosDeCobranca() {
    // The first number is the key of the search and must be unique; the text after it is what goes
    // into the bar code. That is how 104 and 1042 share the code 104 with different rules. A bank
    // with nullptr for a rule is known by name but has no slips.
    static const std::vector<BancoDeCobranca> bancos{{1, "001", "9", "Banco do Brasil", brasil, {}, "019"},
        {4, "004", "3", "Banco do Nordeste", nordeste}, {21, "021", "3", "Banestes", banestes}, {33, "033", "7", "Santander", santander},
        {41, "041", "8", "Banrisul", banrisul}, {70, "070", "1", "BRB", brb, "Banco BRB"},
        {104, "104", "0", "Caixa", caixa, "Caixa Econômica Federal"},
        {1042, "104", "0", "Caixa SICOB", caixaSicob, "Caixa Econômica Federal SICOB"}, {237, "237", "2", "Bradesco", bradesco},
        {341, "341", "7", "Itaú", itau, "Itau"}, {389, "389", "", "Banco Mercantil", nullptr},
        {748, "748", "X", "Sicredi", sicredi, "Sicred"}, {756, "756", "0", "Sicoob", sicoob, "Banco ob", "01"},
        {399, "399", "9", "HSBC", hsbc}};
    return bancos;
}

const BancoDeCobranca& bancoDeCobranca(int numero) {
    // Numbers 8 and 353 are served by the entry of 33, so their slips carry the code 033.
    const auto achado = std::ranges::find(bancosDeCobranca(), numero == 8 || numero == 353 ? 33 : numero, &BancoDeCobranca::numero);
    if (achado == bancosDeCobranca().end()) throw erroDoCedente("Banco", QString("(%1) não é um banco conhecido").arg(numero));
    // Has to be checked here, as numeroDoBanco calls the rule without looking. The message gives
    // the number that was asked for.
    if (!achado->regra)
        throw Erro(QString("Boletos e arquivos CNAB 240 e CNAB 400 do %1 (%2) não estão disponíveis.").arg(achado->nome).arg(numero));
    return *achado;
}

NumeroDoBanco numeroDoBanco(const Cedente& cedente, const Titulo& titulo) {
    // The assignor's data is first taken for the portfolio of this title, and only then given to
    // the rule.
    return bancoDeCobranca(cedente.banco).regra(cedente.naCarteira(titulo.carteira), titulo);
}

QString codigoDeBarras(const Cedente& cedente, const Titulo& titulo) {
    // Ten places hold the value in cents, and 99.999.999,99 fills them all; more would push the
    // free field out of place.
    if (titulo.valor < 0 || titulo.valor > 99999999.99_c) throw Erro("O valor de um boleto deve estar entre 0,00 e 99.999.999,99.");
    // Makes 43 digits: 3 of the bank, the currency 9, 4 of the due date, 10 of the value and 25 of
    // the free field. A value of 150,00 goes in as 0000015000.
    QString codigo = bancoDeCobranca(cedente.banco).codigo + '9' + fatorDeVencimento(titulo.vencimento) +
                     comZeros(titulo.valor.arredonda(2).bruto() / 100, 10) + numeroDoBanco(cedente, titulo).campoLivre;
    const int resto = restoModulo11(codigo);
    // The digit is calculated over the 43 and then inserted as the fifth, giving 44. Remainders 0
    // and 1 both give 1, so it is never 0, unlike the digits of digitoDoResto.
    return codigo.insert(4, QString::number(resto < 2 ? 1 : 11 - resto));
}

// Expects the full 44 digits. The free field starts at position 19 and is spread over the first
// three groups as 5, 10 and 10 digits, each group closed by its own check digit. The general digit
// and the 14 of due date and value come last, without another.
QString linhaDigitavel(const QString& codigo) {
    const auto grupo = [](const QString& digitos) { return QString(digitos + m10(digitos)).insert(5, u'.'); };
    const QStringList grupos = {
        grupo(codigo.left(4) + codigo.mid(19, 5)), grupo(codigo.mid(24, 10)), grupo(codigo.mid(34)), codigo.mid(4, 1), codigo.mid(5, 14)};
    return grupos.join(u' ');
}

}  // namespace receber
