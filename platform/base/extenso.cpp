#include "extenso.h"

#include "erro.h"
#include "texto.h"

namespace {

constexpr const char* ateDezenove[] = {"", "um", "dois", "três", "quatro", "cinco", "seis", "sete", "oito", "nove", "dez", "onze", "doze",
    "treze", "quatorze", "quinze", "dezesseis", "dezessete", "dezoito", "dezenove"};
constexpr const char* dezenas[] = {"", "", "vinte", "trinta", "quarenta", "cinquenta", "sessenta", "setenta", "oitenta", "noventa"};
constexpr const char* centenas[] = {
    "", "cento", "duzentos", "trezentos", "quatrocentos", "quinhentos", "seiscentos", "setecentos", "oitocentos", "novecentos"};

struct Grupos {
    explicit Grupos(Currency valor) {
        const Currency quantia = valor.abs().arredonda(2);
        reais = quantia.inteiro();
        if (reais >= 1'000'000'000'000)
            throw Erro(QString("O valor %1 é grande demais para ser escrito por extenso.").arg(valor.formata()));
        bilhoes = int(reais / 1'000'000'000);
        milhoes = int(reais / 1'000'000 % 1000);
        milhares = int(reais / 1000 % 1000);
        unidades = int(reais % 1000);
        centavos = int(quantia.bruto() / 100 % 100);
    }
    bool milhoesRedondos() const { return milhares == 0 && unidades == 0; }

    qint64 reais;
    int bilhoes, milhoes, milhares, unidades, centavos;
};

QString junta(const QString& antes, const char* ligacao, const QString& depois) {
    return antes.isEmpty() || depois.isEmpty() ? antes + depois : antes + ligacao + depois;
}

QString ateMil(int n) {
    if (n == 100) return "cem";
    const int resto = n % 100;
    return junta(centenas[n / 100], " e ", resto < 20 ? ateDezenove[resto] : junta(dezenas[resto / 10], " e ", ateDezenove[resto % 10]));
}

QString comNome(int n, const char* singular, const char* plural) { return n == 0 ? "" : ateMil(n) + u' ' + (n == 1 ? singular : plural); }

QString deMilhoesParaCima(const Grupos& valor) {
    return junta(comNome(valor.bilhoes, "bilhão", "bilhões"), ", ", comNome(valor.milhoes, "milhão", "milhões"));
}

const char* ligacaoAposMil(int milhares, int unidades) {
    if (unidades < 100 || unidades % 100 == 0) return " e ";
    if (milhares == 1) return " ";
    return milhares < 10 && unidades % 10 == 0 ? " e " : ", ";
}

}  // namespace

QString extenso(Currency quantia) {
    const Grupos valor(quantia);
    const QString centavos = comNome(valor.centavos, "centavos", "centavos");
    if (valor.reais == 0) return centavos.isEmpty() ? "zero reais" : centavos;
    const QString milhares = valor.milhares == 1 ? "mil" : comNome(valor.milhares, "mil", "mil");
    const QString abaixoDoMilhao = junta(milhares, ligacaoAposMil(valor.milhares, valor.unidades), ateMil(valor.unidades));
    const QString reais = junta(deMilhoesParaCima(valor), valor.milhares > 0 && valor.unidades > 0 ? ", " : " e ", abaixoDoMilhao);
    return junta(reais + (valor.milhoesRedondos() ? " de reais" : " reais"), " e ", centavos);
}

QString extenso(QStringView comVirgula) { return extenso(Currency::deTexto(comVirgula)); }

QString Extenso(Currency quantia) {
    const Grupos valor(quantia);
    if (valor.reais == 0 && valor.centavos == 0) return "ZERO";
    QString reais = junta(deMilhoesParaCima(valor), ", ", comNome(valor.milhares, "mil", "mil"));
    reais = junta(reais, valor.centavos > 0 ? ", " : " e ", ateMil(valor.unidades));
    if (valor.reais > 0) reais += valor.milhoesRedondos() ? " de reais" : valor.reais == 1 ? " real" : " reais";
    return semAcentos(junta(reais, " e ", comNome(valor.centavos, "centavo", "centavos"))).toUpper();
}
