/*
 * Tests fiscal codes by three means: tables of listed numbers or ranges, check digits modulo 11,
 * and rules of length and form. Ranges are looked up by estaEm, and digitoDoResto turns a
 * remainder into the digit expected. State registrations and municipalities are handed on to other
 * functions. No state is kept, and the checks that depend on the year take the day as a parameter.
 */
#include "nfe_checks.h"

#include <span>

#include "access_key.h"
#include "fiscal/nfe-model/codes/nfe_codes.h"
#include "platform/base/digitos.h"
#include "platform/base/inscricoes.h"
#include "platform/base/texto.h"

namespace {

// Both ends belong to the range, so a single number is written with equal ends.
struct Faixa {
    int primeiro, ultimo;
};

// Must stay in ascending order, because ValidarCodigoPais uses a binary search, which can miss
// listed codes in an unsorted table.
constexpr int paises[] = {132, 175, 230, 310, 370, 400, 418, 434, 477, 531, 590, 639, 647, 655, 698, 699, 728, 736, 779, 809, 817, 833, 850,
    876, 884, 906, 930, 973, 981, 990, 1015, 1058, 1082, 1112, 1155, 1198, 1279, 1376, 1414, 1457, 1490, 1504, 1508, 1511, 1538, 1546, 1589,
    1600, 1619, 1635, 1651, 1694, 1732, 1775, 1830, 1872, 1902, 1937, 1953, 1961, 1988, 1996, 2003, 2291, 2321, 2356, 2399, 2402, 2437,
    2445, 2453, 2461, 2470, 2496, 2518, 2534, 2550, 2593, 2674, 2712, 2755, 2810, 2852, 2895, 2917, 2933, 2976, 3018, 3050, 3093, 3131,
    3174, 3255, 3298, 3310, 3344, 3379, 3417, 3450, 3514, 3557, 3573, 3595, 3611, 3654, 3697, 3727, 3751, 3794, 3832, 3867, 3913, 3964,
    3999, 4030, 4111, 4200, 4235, 4260, 4278, 4316, 4340, 4383, 4405, 4421, 4456, 4472, 4499, 4502, 4525, 4553, 4588, 4618, 4642, 4677,
    4723, 4740, 4766, 4774, 4855, 4880, 4885, 4901, 4936, 4944, 4952, 4979, 4985, 4995, 5010, 5053, 5070, 5088, 5118, 5177, 5215, 5258,
    5282, 5312, 5355, 5380, 5428, 5452, 5487, 5517, 5568, 5665, 5738, 5754, 5762, 5780, 5800, 5860, 5894, 5932, 5991, 6033, 6076, 6114,
    6238, 6254, 6289, 6408, 6475, 6602, 6653, 6700, 6750, 6769, 6777, 6781, 6858, 6874, 6904, 6912, 6955, 6971, 6980, 6998, 7005, 7056,
    7102, 7153, 7200, 7285, 7315, 7358, 7370, 7412, 7447, 7480, 7501, 7544, 7560, 7595, 7600, 7641, 7676, 7706, 7722, 7765, 7803, 7820,
    7838, 7889, 7919, 7951, 8001, 8052, 8109, 8150, 8206, 8230, 8249, 8273, 8281, 8311, 8338, 8451, 8478, 8486, 8508, 8583, 8630, 8664,
    8702, 8737, 8885, 8907, 8958, 9903, 9946, 9950, 9970};

// The gaps count: 714 and 715 lie between {701, 713} and {716, 722} and are refused. The order of
// the ranges does not matter to estaEm, which tries them one after another.
constexpr Faixa servicos[] = {{101, 108}, {201, 201}, {302, 305}, {401, 423}, {501, 509}, {601, 605}, {701, 713}, {716, 722}, {801, 802},
    {901, 903}, {1001, 1010}, {1101, 1104}, {1201, 1217}, {1302, 1305}, {1401, 1413}, {1501, 1518}, {1601, 1601}, {1701, 1706},
    {1708, 1724}, {1801, 1801}, {1901, 1901}, {2001, 2003}, {2101, 2101}, {2201, 2201}, {2301, 2301}, {2401, 2401}, {2501, 2504},
    {2601, 2601}, {2701, 2701}, {2801, 2801}, {2901, 2901}, {3001, 3001}, {3101, 3101}, {3201, 3201}, {3301, 3301}, {3401, 3401},
    {3501, 3501}, {3601, 3601}, {3701, 3701}, {3801, 3801}, {3901, 3901}, {4001, 4001}};

constexpr Faixa prefixosGs1[] = {{0, 139}, {200, 380}, {383, 383}, {385, 385}, {387, 387}, {389, 390}, {400, 440}, {450, 471}, {474, 521},
    {528, 531}, {535, 535}, {539, 549}, {560, 560}, {569, 579}, {590, 590}, {594, 594}, {599, 601}, {603, 609}, {611, 613}, {615, 632},
    {640, 649}, {680, 681}, {690, 709}, {729, 746}, {750, 750}, {754, 755}, {759, 771}, {773, 773}, {775, 775}, {777, 780}, {784, 784},
    {786, 786}, {789, 790}, {800, 850}, {858, 860}, {865, 865}, {867, 881}, {883, 885}, {888, 888}, {890, 890}, {893, 894}, {896, 896},
    {899, 919}, {930, 951}, {955, 955}, {958, 958}, {960, 969}, {977, 984}, {990, 999}};

bool estaEm(std::span<const Faixa> faixas, int numero) {
    return std::any_of(faixas.begin(), faixas.end(), [numero](Faixa faixa) { return numero >= faixa.primeiro && numero <= faixa.ultimo; });
}

// Remainders 0 and 1 would give 11 and 10, which are no single digit, so they become 0. A
// remainder of 4 gives 7.
int digitoDoResto(int resto) { return resto < 2 ? 0 : 11 - resto; }

// Whether the digit that follows the first so many is their check digit, with weights 1, 2, 3... from the right.
bool confereComPesosDesdeUm(QStringView digitos, int quantos) {
    int soma = 0;
    // With quantos at 18, the first digit weighs 18 and the eighteenth weighs 1. The digit
    // compared is at index quantos, so the text must be longer than that.
    for (int i = 0; i < quantos; ++i) soma += digitos[i].digitValue() * (quantos - i);
    return digitos[quantos].digitValue() == digitoDoResto(soma % 11);
}

// Compares years by their last two digits: in 2026, with anos at 1, numbers that begin with 25, 26
// or 27 pass.
bool anoProximo(QStringView digitos, QDate hoje, int anos) { return std::abs(digitos.left(2).toInt() - hoje.year() % 100) <= anos; }

}  // namespace

bool ValidarUF(QStringView UF) { return UF == u"EX" || UFtoCUF(UF) > 0; }

bool ValidarMunicipio(int cMun) { return municipioValido(cMun); }

bool ValidarIE(QStringView inscricao, QStringView UF) { return inscricaoEstadualValida(inscricao.toString(), UF); }

int ValidarCodigoPais(int cPais) {
    // The sign and whatever stands before the last four digits are ignored.
    const int codigo = std::abs(cPais % 10000);
    if (std::binary_search(std::begin(paises), std::end(paises), codigo)) return 1;
    // For a code not in the table, the last digit is checked against those before it, padded to
    // three: 1234 is split into 123 and 4.
    return digitoDoResto(restoModulo11(comZeros(codigo / 10, 3))) == codigo % 10 ? 0 : -1;
}

bool ValidarCListServ(int item) { return estaEm(servicos, item); }

bool ValidarMod(int modelo, double versao) { return modelo == 1 || (modelo == 2 && versao >= 4); }

bool ValidarISUF(QStringView inscricao) {
    const QString digitos = soDigitos(inscricao);
    // The length is tested first, as index 8 would otherwise be out of range. The ninth digit
    // checks the first eight.
    return digitos.size() >= 9 && digitos[8].digitValue() == digitoDoResto(restoModulo11(digitos.left(8)));
}

bool ValidarPrefixoGTIN(QStringView gtin) {
    if (!gtinValido(gtin)) return false;
    const QString completo = enchePelaEsquerda(soDigitos(gtin), 14, u'0');
    // Padded to 14, a code of eight digits starts with six zeros and has its prefix at index 6.
    // For the longer ones the prefix follows the first digit: 7891000100103 becomes 07891000100103
    // and gives 789, which is listed.
    return estaEm(prefixosGs1, completo.mid(completo.startsWith("000000") ? 6 : 1, 3).toInt());
}

bool ValidaRE(QStringView registro, QDate hoje) {
    // An empty registration and one of twelve zeros both pass, before the rules on length and year
    // are applied.
    if (registro.isEmpty() || registro == u"000000000000") return true;
    return registro.size() == 12 && ValidarNumeros(registro) && anoProximo(registro, hoje, 1) && !registro.endsWith(u"000");
}

bool ValidaDrawback(QStringView ato, QDate hoje) {
    QString digitos = soDigitos(ato);
    // The form of eleven digits has two more in front. Without them, 20260001234 becomes
    // 260001234, and both forms then start with the two digits of the year.
    if (digitos.size() == 11) digitos.remove(0, 2);
    return digitos.size() == 9 && anoProximo(digitos, hoje, 2) && digitos[8].digitValue() == digitoDoResto(restoModulo11(digitos.left(8)));
}

bool ValidaRECOPI(QStringView numero) {
    const QString digitos = soDigitos(numero);
    // The nineteenth digit checks the first 18, and the twentieth checks the first 19, the other
    // check digit included.
    return digitos.size() == 20 && confereComPesosDesdeUm(digitos, 18) && confereComPesosDesdeUm(digitos, 19);
}

// Two letters and four digits, as in "AB1234". The length comes first, since it guards the two
// index accesses.
bool ValidaNVE(QStringView NVE) { return NVE.size() == 6 && NVE[0].isLetter() && NVE[1].isLetter() && ValidarNumeros(NVE.mid(2)); }

QString ExecutarAjusteTagNro(bool corrige, const QString& nro) {
    const QString aparado = nro.trimmed();
    // A text that is not all digits, such as "12A", is only trimmed, even when corrige is set.
    return corrige && ValidarNumeros(aparado) ? enchePelaEsquerda(aparado, 3, u'0') : aparado;
}
