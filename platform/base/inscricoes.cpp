#include "inscricoes.h"

#include "digitos.h"
#include "texto.h"

namespace {

int digito(QStringView numero, qsizetype posicao) { return numero[posicao].digitValue(); }

int ultimoDigito(QStringView numero) { return numero.back().digitValue(); }

int somaPonderada(QStringView numero, std::initializer_list<int> pesos) {
    int soma = 0, posicao = 0;
    for (const int peso : pesos) soma += peso * digito(numero, posicao++);
    return soma;
}

int digitoModulo11(QStringView corpo, int pesoMaximo = 9) {
    const int resto = restoModulo11(corpo, pesoMaximo);
    return resto < 2 ? 0 : 11 - resto;
}

// Most states: one or two digits at the end, each over all that stands before it.
bool comum(QStringView ie, int tamanho, int digitos = 1, int pesoMaximo = 9) {
    if (ie.size() != tamanho) return false;
    for (int posicao = tamanho - digitos; posicao < tamanho; ++posicao)
        if (digitoModulo11(ie.first(posicao), pesoMaximo) != digito(ie, posicao)) return false;
    return true;
}

// Where 10 and 11 lose their ten instead of becoming zero.
bool semADezena(QStringView ie) { return (11 - restoModulo11(ie.chopped(1))) % 10 == ultimoDigito(ie); }

bool amapa(QStringView ie) {
    if (ie.size() != 9 || !ie.startsWith(u"03")) return false;
    const int corpo = ie.first(8).toInt();
    const int parcela = corpo <= 3017000 ? 5 : corpo <= 3019022 ? 9 : 0;
    const int resto = (parcela + restoModulo11(ie.first(8))) % 11;
    return ultimoDigito(ie) == (resto >= 2 ? 11 - resto : resto == 0 && parcela == 9 ? 1 : 0);
}

// The last digit is worked out first, and the one before it takes it in.
bool bahia(QStringView ie) {
    if (ie.size() != 8 && ie.size() != 9) return false;
    const bool porOnze = QStringView(u"679").contains(ie[ie.size() - 8]);
    const auto calcula = [porOnze](QStringView corpo) {
        int soma = 0;
        for (qsizetype i = 0; i < corpo.size(); ++i) soma += digito(corpo, i) * int(corpo.size() + 1 - i);
        return porOnze ? digitoModulo11(corpo) : (10 - soma % 10) % 10;
    };
    const QString corpo = ie.chopped(2).toString();
    return calcula(corpo) == ultimoDigito(ie) && calcula(QString(corpo + ie.back())) == digito(ie, ie.size() - 2);
}

bool goias(QStringView ie) {
    if (ie.size() != 9) return false;
    const int corpo = ie.first(8).toInt();
    if (corpo == 11094402) return ultimoDigito(ie) <= 1;
    if (corpo >= 10103105 && corpo <= 10119997 && restoModulo11(ie.first(8)) == 1) return ultimoDigito(ie) == 1;
    return comum(ie, 9);
}

bool minasGerais(const QString& ie) { return comum(ie, 13, 1, 11) && modulo10(ie.first(11).insert(3, u'0')) == digito(ie, 11); }

bool pernambuco(QStringView ie) {
    if (ie.size() != 14) return comum(ie, 9, 2);
    return (11 - somaPonderada(ie, {5, 4, 3, 2, 1, 9, 8, 7, 6, 5, 4, 3, 2}) % 11) % 10 == ultimoDigito(ie);
}

bool roraima(QStringView ie) {
    return ie.size() == 9 && ie.startsWith(u"24") && somaPonderada(ie, {1, 2, 3, 4, 5, 6, 7, 8}) % 9 == ultimoDigito(ie);
}

bool saoPaulo(QStringView ie, bool produtorRural) {
    if (ie.size() != 12 || somaPonderada(ie, {1, 3, 4, 5, 6, 7, 8, 10}) % 11 % 10 != digito(ie, 8)) return false;
    return produtorRural || restoModulo11(ie.chopped(1), 10) % 10 == ultimoDigito(ie);
}

}  // namespace

bool inscricaoEstadualValida(const QString& inscricao, QStringView estado) {
    const QString digitada = inscricao.trimmed().toUpper(), ie = soDigitos(inscricao);
    if (digitada == u"ISENTO") return true;
    if (ie.toLongLong() == 0) return false;

    if (estado == u"AC" || estado == u"DF") return comum(ie, 13, 2);
    if (estado == u"AP") return amapa(ie);
    if (estado == u"BA") return bahia(ie);
    if (estado == u"GO") return goias(ie);
    if (estado == u"MG") return minasGerais(ie);
    if (estado == u"MT") return comum(enchePelaEsquerda(ie, 11, u'0'), 11);
    if (estado == u"PE") return pernambuco(ie);
    if (estado == u"PR") return comum(ie, 10, 2, 7);
    if (estado == u"RJ") return comum(ie, 8, 1, 7);
    if (estado == u"RN") return comum(ie, 9) || comum(ie, 10, 1, 10);
    if (estado == u"RO") return ie.size() == 9 ? semADezena(ie.sliced(3)) : ie.size() == 14 && semADezena(ie);
    if (estado == u"RR") return roraima(ie);
    if (estado == u"RS") return comum(ie, 10);
    if (estado == u"SP") return saoPaulo(ie, digitada.startsWith(u'P'));
    if (estado == u"TO") return comum(ie.size() == 11 ? QString(ie).remove(2, 2) : ie, 9);
    return estado.size() == 2 && QStringView(u"AL AM CE ES MA MS PA PB PI SC SE").contains(estado) && comum(ie, 9);
}

bool municipioValido(qint64 codigo) {
    constexpr int estados[] = {11, 12, 13, 14, 15, 16, 17, 21, 22, 23, 24, 25, 26, 27, 28, 29, 31, 32, 33, 35, 41, 42, 43, 50, 51, 52, 53};
    // The institute gave these a last digit that breaks its own rule.
    constexpr int foraDaRegra[] = {2201919, 2201988, 2202251, 2611533, 3117836, 3152131, 4305871, 5203939, 5203962};

    if (codigo == 9999999) return true;
    for (const int municipio : foraDaRegra)
        if (municipio / 10 == codigo / 10) return municipio == codigo;
    if (!std::ranges::binary_search(estados, codigo / 100000) || codigo / 10 % 10000 == 0) return false;
    return modulo10(QString::number(codigo / 10)) == codigo % 10;
}
