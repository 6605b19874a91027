#include "datas.h"

#include <QLocale>

#include "erro.h"
#include "texto.h"

namespace {

QString nome(QChar letra, qsizetype repeticoes, QDate data) {
    const QLocale brasil(QLocale::Portuguese, QLocale::Brazil);
    const QString inteiro = letra == u'd' ? brasil.dayName(data.dayOfWeek()) : brasil.monthName(data.month());
    return repeticoes == 3 ? inteiro.left(3) : inteiro;
}

// Nothing for a letter that names no field.
std::optional<QString> campo(QChar letra, qsizetype repeticoes, QDate data, QTime hora) {
    const int largura = repeticoes > 1 ? 2 : 1;
    switch (letra.unicode()) {
        case u'd':
            return repeticoes > 2 ? nome(letra, repeticoes, data) : comZeros(data.day(), largura);
        case u'm':
            return repeticoes > 2 ? nome(letra, repeticoes, data) : comZeros(data.month(), largura);
        case u'y':
            return repeticoes > 2 ? comZeros(data.year(), 4) : comZeros(data.year() % 100, 2);
        case u'h':
            return comZeros(hora.hour(), largura);
        case u'n':
            return comZeros(hora.minute(), largura);
        case u's':
            return comZeros(hora.second(), largura);
        case u'z':
            return comZeros(hora.msec(), 3);
    }
    return {};
}

bool emBranco(QStringView texto) {
    return std::all_of(texto.begin(), texto.end(), [](QChar c) { return c.isSpace() || c == u'/' || c == u':' || c == u'_'; });
}

// -1 for anything but digits.
int numero(QStringView texto) {
    texto = texto.trimmed();
    return texto.isEmpty() || texto.size() > 4 || soDigitos(texto).size() != texto.size() ? -1 : texto.toInt();
}

// Two digits name the year nearest to this one.
int ano(QStringView texto) {
    const int lido = numero(texto);
    if (lido < 0 || texto.trimmed().size() != 2) return lido >= 1000 ? lido : 0;
    const int primeiro = QDate::currentDate().year() - 50;
    return primeiro + (lido - primeiro % 100 + 100) % 100;
}

}  // namespace

QString formataDataHora(QDate data, QTime hora, QStringView mascara) {
    QString texto = "";
    bool aposHoras = false;
    for (qsizetype i = 0, fim = 0; i < mascara.size(); i = fim) {
        fim = i + 1;
        QChar letra = mascara[i].toLower();
        if (letra == u'"' || letra == u'\'') {
            while (fim < mascara.size() && mascara[fim] != letra) texto += mascara[fim++];
            ++fim;
            continue;
        }
        while (fim < mascara.size() && mascara[fim].toLower() == letra) ++fim;
        if (letra == u'm' && aposHoras) letra = u'n';
        if (const auto valor = campo(letra, fim - i, data, hora)) {
            texto += *valor;
            aposHoras = letra == u'h';
        } else {
            texto += mascara.sliced(i, fim - i);
        }
    }
    return texto;
}

QString formataData(QDate data, QStringView mascara) { return data.isValid() ? formataDataHora(data, QTime(0, 0), mascara) : ""; }

QString formataHora(QTime hora, QStringView mascara) { return hora.isValid() ? formataDataHora(QDate(), hora, mascara) : ""; }

QString formataDataHora(const QDateTime& momento, QStringView mascara) {
    return momento.isValid() ? formataDataHora(momento.date(), momento.time(), mascara) : "";
}

QDate leData(QStringView texto) {
    if (emBranco(texto)) return {};
    texto = texto.trimmed();
    auto partes = texto.split(u'/');
    if (partes.size() == 1 && (texto.size() == 6 || texto.size() == 8)) partes = {texto.first(2), texto.sliced(2, 2), texto.sliced(4)};
    const QDate data = partes.size() == 3 ? QDate(ano(partes[2]), numero(partes[1]), numero(partes[0])) : QDate();
    if (!data.isValid()) throw Erro(QString("\"%1\" não é uma data válida.").arg(texto));
    return data;
}

QTime leHora(QStringView texto) {
    if (emBranco(texto)) return {};
    const auto partes = texto.split(u':');
    const int segundos = emBranco(partes.value(2)) ? 0 : numero(partes[2]);
    const QTime hora = partes.size() <= 3 ? QTime(numero(partes[0]), numero(partes.value(1)), segundos) : QTime();
    if (!hora.isValid()) throw Erro(QString("\"%1\" não é uma hora válida.").arg(texto.trimmed()));
    return hora;
}

int horasUtcDoEstado(QStringView uf) {
    const QString sigla = uf.trimmed().toString().toUpper();
    if (sigla == u"AC") return -5;
    return QStringList{"AM", "MS", "MT", "RO", "RR"}.contains(sigla) ? -4 : -3;
}
