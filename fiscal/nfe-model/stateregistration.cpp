// Each state has its own check digits for the registrations of its taxpayers.

#include "digitos.h"
#include "nfechecks.h"
#include "texto.h"

namespace {

// The limit follows the modulus: with 11, remainders 0 and 1 give 0; with 10, only 0 does. A
// remainder of 3 gives 8 or 7 respectively.
int digitoDoResto(int resto, int modulo = 11) { return resto < modulo - 9 ? 0 : modulo - resto; }
int ultimo(QStringView numero) { return numero.back().digitValue(); }

// Weights run from the left, and digits beyond the last weight are left out. The number needs at
// least as many digits as there are weights.
int somaComPesos(QStringView numero, std::initializer_list<int> pesos) {
    int soma = 0, posicao = 0;
    for (const int peso : pesos) soma += numero[posicao++].digitValue() * peso;
    return soma;
}

template <int pesoMaximo = 9>
bool umDigito(QStringView numero) {
    return ultimo(numero) == digitoDoResto(restoModulo11(numero.chopped(1), pesoMaximo));
}

// The last digit but one checks what stands before it, and the last one also covers that check
// digit.
template <int pesoMaximo = 9>
bool doisDigitos(QStringView numero) {
    return umDigito<pesoMaximo>(numero.chopped(1)) && umDigito<pesoMaximo>(numero);
}

bool amapa(QStringView numero) {
    const int base = numero.left(8).toInt();
    const bool primeiraFaixa = base <= 3017000, segundaFaixa = !primeiraFaixa && base <= 3019022;
    // The range of the number decides what is added: 5 up to 3017000, 9 up to 3019022, nothing
    // above. In the first range a remainder of 8 becomes 13 % 11 = 2, so the digit is 9.
    const int resto = (restoModulo11(numero.left(8)) + (primeiraFaixa ? 5 : segundaFaixa ? 9 : 0)) % 11;
    return ultimo(numero) == (resto == 0 && segundaFaixa ? 1 : digitoDoResto(resto));
}

// The last digit is computed first, and takes part in the one before it.
bool bahia(QStringView numero) {
    const QString completo = enchePelaEsquerda(numero.toString(), 9, u'0');
    // After padding, index 1 is the first digit of a registration of eight and the second of one
    // of nine. A 6, 7 or 9 there selects modulus 11.
    const int modulo = QStringView(u"679").contains(completo[1]) ? 11 : 10;
    // The seven weights end before both check digits. In the next sum, the weight 0 skips the
    // digit being checked and the final 2 takes in the last one. The zero from padding adds
    // nothing, so one set of weights serves both lengths.
    return ultimo(completo) == digitoDoResto(somaComPesos(completo, {8, 7, 6, 5, 4, 3, 2}) % modulo, modulo) &&
           completo[7].digitValue() == digitoDoResto(somaComPesos(completo, {9, 8, 7, 6, 5, 4, 3, 0, 2}) % modulo, modulo);
}

bool goias(QStringView numero) {
    const int base = numero.left(8).toInt();
    // This one base accepts either 0 or 1 as its check digit.
    if (base == 11094402) return ultimo(numero) <= 1;
    // Within this range a remainder of 1 calls for the digit 1, where the common rule would ask
    // for 0.
    if (base >= 10103105 && base <= 10119997 && restoModulo11(numero.left(8)) == 1) return ultimo(numero) == 1;
    return umDigito(numero);
}

bool minasGerais(QStringView numero) {
    // A zero goes in after the third digit for the first check only: 06230790400 becomes
    // 062030790400. The last digit is checked over the number as it stands.
    return numero[11].digitValue() == modulo10(numero.left(11).toString().insert(3, u'0')) && umDigito<11>(numero);
}

// Differs from digitoDoResto in the low remainders: 0 gives 1, and 1 gives 0.
bool rondonia(QStringView numero) { return ultimo(numero) == (11 - restoModulo11(numero.chopped(1))) % 10; }
bool roraima(QStringView numero) { return ultimo(numero) == somaComPesos(numero, {1, 2, 3, 4, 5, 6, 7, 8}) % 9; }
// The ninth digit checks the first eight, and a remainder of 10 becomes 0.
bool produtorPaulista(QStringView numero) { return numero[8].digitValue() == somaComPesos(numero, {1, 3, 4, 5, 6, 7, 8, 10}) % 11 % 10; }
bool saoPaulo(QStringView numero) { return produtorPaulista(numero) && ultimo(numero) == restoModulo11(numero.chopped(1), 10) % 10; }
// The third and fourth digits take no part in the sum, so they are removed from a copy first.
bool tocantinsAntigo(QStringView numero) { return umDigito(numero.toString().remove(2, 2)); }

// A state with registrations of several lengths has a row for each, as BA with 8 and 9. The length
// must match before a rule runs, and the rules rely on it when they index fixed positions.
constexpr struct {
    const char* estados;
    int tamanho;
    bool (*confere)(QStringView);
} regras[] = {{"AL AM CE ES MA MS MT PA PB PI RN SC SE TO", 9, umDigito}, {"AC DF", 13, doisDigitos}, {"AP", 9, amapa}, {"BA", 8, bahia},
    {"BA", 9, bahia}, {"GO", 9, goias}, {"MG", 13, minasGerais}, {"MT", 11, umDigito}, {"PE", 9, doisDigitos}, {"PR", 10, doisDigitos<7>},
    {"RJ", 8, umDigito<7>}, {"RN", 10, umDigito<10>}, {"RO", 14, rondonia}, {"RR", 9, roraima}, {"RS", 10, umDigito}, {"SP", 12, saoPaulo},
    {"TO", 11, tocantinsAntigo}};

}  // namespace

bool ValidarIE(QStringView inscricao, QStringView UF) {
    if (inscricao.trimmed() == u"ISENTO") return true;
    // Needed before the table, because the search there is for a part of the text: "A" alone would
    // be found in "AL AM". "EX" passes here but has no row, so it ends as false.
    if (!ValidarUF(UF)) return false;
    const QString numero = soDigitos(inscricao);
    // The letter is not among the digits, so twelve must remain after it. Of these only the ninth
    // is checked.
    if (UF == u"SP" && inscricao.startsWith(u'P')) return numero.size() == 12 && produtorPaulista(numero);
    for (const auto& regra : regras)
        if (QLatin1StringView(regra.estados).contains(UF) && numero.size() == regra.tamanho) return regra.confere(numero);
    return false;
}
