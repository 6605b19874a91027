#include "escalas.h"

#include <array>

#include "erro.h"

namespace escalas {
namespace {

constexpr auto potencias = [] {
    std::array<qint64, maximoDeCasas + 1> tabela{1};
    for (size_t i = 1; i < tabela.size(); ++i) tabela[i] = tabela[i - 1] * 10;
    return tabela;
}();

bool juntaDigitos(QStringView texto, QByteArray& digitos) {
    for (QChar c : texto) {
        if (c < u'0' || c > u'9') return false;
        digitos += c.toLatin1();
    }
    return true;
}

// Points only between groups of three, or "12.5" would pass for 125.
bool juntaMilhares(QStringView texto, QByteArray& digitos) {
    const qsizetype ponto = texto.indexOf(u'.');
    if (ponto < 0) return juntaDigitos(texto, digitos);
    if (ponto == 0 || ponto > 3 || texto[0] == u'0' || (texto.size() - ponto) % 4 != 0) return false;
    if (!juntaDigitos(texto.first(ponto), digitos)) return false;
    for (qsizetype i = ponto; i < texto.size(); i += 4)
        if (texto[i] != u'.' || !juntaDigitos(texto.sliced(i + 1, 3), digitos)) return false;
    return true;
}

std::optional<Digitos> le(QStringView texto, QChar separador) {
    texto = texto.trimmed();
    if (texto.isEmpty()) return Digitos{"0"};
    Digitos lido;
    lido.negativo = texto[0] == u'-';
    if (lido.negativo || texto[0] == u'+') texto = texto.sliced(1);
    const qsizetype posicao = texto.indexOf(separador);
    const QStringView inteiros = posicao < 0 ? texto : texto.first(posicao);
    const QStringView decimais = posicao < 0 ? QStringView() : texto.sliced(posicao + 1);
    if (!juntaMilhares(inteiros, lido.digitos) || !juntaDigitos(decimais, lido.digitos) || lido.digitos.isEmpty()) return {};
    lido.casas = int(decimais.size());
    return lido;
}

}  // namespace

qint64 potenciaDeDez(int expoente) {
    if (expoente < 0 || expoente > maximoDeCasas) throw Erro(QString("Número de casas decimais inválido: %1.").arg(expoente));
    return potencias[size_t(expoente)];
}

std::optional<qint64> muda(qint64 n, int deCasas, int paraCasas) {
    if (paraCasas >= deCasas) {
        qint64 produto = 0;
        if (qMulOverflow(n, potenciaDeDez(paraCasas - deCasas), &produto)) return {};
        return produto;
    }
    const qint64 divisor = potenciaDeDez(deCasas - paraCasas);
    const qint64 quociente = n / divisor;
    const qint64 dobroDoResto = 2 * std::abs(n % divisor);
    const bool sobe = dobroDoResto > divisor || (dobroDoResto == divisor && quociente % 2 != 0);
    return sobe ? quociente + (n < 0 ? -1 : 1) : quociente;
}

QString comPonto(qint64 n, int casas) {
    Q_ASSERT(casas <= maximoDeCasas);
    std::array<QChar, 24> texto;
    size_t inicio = texto.size();
    quint64 resto = n < 0 ? 0 - quint64(n) : quint64(n);
    for (int escritos = 0; resto != 0 || escritos <= casas; ++escritos, resto /= 10) {
        if (escritos == casas && casas > 0) texto[--inicio] = u'.';
        texto[--inicio] = char16_t(u'0' + resto % 10);
    }
    if (n < 0) texto[--inicio] = u'-';
    return QString(texto.data() + inicio, qsizetype(texto.size() - inicio));
}

std::optional<Digitos> deTexto(QStringView digitado) { return le(digitado, u','); }

std::optional<Digitos> deArquivo(QStringView comPonto) { return le(comPonto, u'.'); }

}  // namespace escalas
