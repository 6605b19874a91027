#include "valor.h"

#include "datas.h"
#include "erro.h"
#include "escalas.h"
#include "texto.h"

namespace {

constexpr qint64 msPorDia = 86'400'000;
constexpr int casasDeUmaFracao = 10;

[[noreturn]] void naoEh(const Valor& valor, const char* esperado) { throw Erro(QString("\"%1\" não é %2.").arg(valor.texto(), esperado)); }

template <class T>
int ordem(const T& a, const T& b) {
    return a < b ? -1 : a > b;
}

int comparaNumeros(const Valor& a, const Valor& b) {
    const int casas = std::max(a.casas(), b.casas());
    const auto x = escalas::muda(a.bruto(), a.casas(), casas), y = escalas::muda(b.bruto(), b.casas(), casas);
    return x && y ? ordem(*x, *y) : a.decimal().compara(b.decimal());
}

bool temData(const Valor& valor) { return valor.tipo() == Valor::Data || valor.tipo() == Valor::DataHora; }

qint64 instante(const Valor& valor) { return valor.tipo() == Valor::Data ? valor.bruto() * msPorDia : valor.bruto(); }

bool ehNumerico(const Valor& valor) {
    return valor.tipo() == Valor::Numero || (valor.tipo() == Valor::Texto && !valor.vazio() && escalas::deTexto(valor.texto()));
}

// Nothing when the two have no order in common but that of their texts.
std::optional<int> comparaPeloValor(const Valor& a, const Valor& b) {
    if (a.nulo() || b.nulo()) return int(b.nulo()) - int(a.nulo());
    if (a.tipo() == Valor::Numero && b.tipo() == Valor::Numero) return comparaNumeros(a, b);
    if ((temData(a) && temData(b)) || (a.tipo() == Valor::Hora && b.tipo() == Valor::Hora)) return ordem(instante(a), instante(b));
    if (a.tipo() != b.tipo() && ehNumerico(a) && ehNumerico(b)) return a.decimal().compara(b.decimal());
    return {};
}

}  // namespace

Valor::Valor(const Decimal& numero) : tipo_(Numero) {
    int casas = casasDeUmaFracao;
    auto n = numero.escalado(casas);
    while (!n && casas > 0) n = numero.escalado(--casas);
    if (!n) throw Erro("Valor fora dos limites permitidos.");
    for (n_ = *n; casas > 0 && n_ % 10 == 0; --casas) n_ /= 10;
    casas_ = quint8(casas);
}

Valor::Valor(const QString& texto) : texto_(texto), tipo_(texto.isNull() ? Nulo : Texto) {}

Valor::Valor(const char* texto) : Valor(QString::fromUtf8(texto)) {}

Valor::Valor(QDate data) : n_(data.isValid() ? data.toJulianDay() : 0), tipo_(data.isValid() ? Data : Nulo) {}

Valor::Valor(QTime hora) : n_(hora.msecsSinceStartOfDay()), tipo_(hora.isValid() ? Hora : Nulo) {}

Valor::Valor(const QDateTime& momento) {
    if (momento.isValid()) *this = deDataEHora(momento.date(), momento.time());
}

Valor Valor::deDataEHora(QDate data, QTime hora) {
    Valor valor;
    if (!data.isValid()) return valor;
    valor.n_ = data.toJulianDay() * msPorDia + hora.msecsSinceStartOfDay();
    valor.tipo_ = DataHora;
    return valor;
}

Valor Valor::escalado(qint64 n, int casas) {
    Valor valor(n);
    valor.casas_ = quint8(casas);
    return valor;
}

Valor Valor::deBytes(const QByteArray& bytes) {
    Valor valor;
    valor.texto_ = QString::fromLatin1(bytes.constData(), bytes.size());
    valor.tipo_ = Bytes;
    return valor;
}

bool Valor::vazio() const { return nulo() || ((tipo_ == Texto || tipo_ == Bytes) && QStringView(texto_).trimmed().isEmpty()); }

QString Valor::texto() const {
    switch (tipo_) {
        case Texto:
            return texto_;
        case Numero: {
            qint64 n = n_;
            int casas = casas_;
            for (; casas > 0 && n % 10 == 0; --casas) n /= 10;
            return escalas::comPonto(n, casas).replace(u'.', u',');
        }
        case Data:
            return formataData(data());
        case Hora:
            return formataHora(hora());
        case DataHora:
            return n_ % msPorDia == 0 ? formataData(data()) : formataData(data()) + u' ' + formataHora(hora());
        case Bytes:
            return deUtf8Ou1252(bytes());
        case Nulo:
            break;
    }
    return QStringLiteral("");
}

int Valor::inteiro() const {
    const qint64 n = longo();
    if (n != int(n)) naoEh(*this, "um número inteiro dentro dos limites permitidos");
    return int(n);
}

qint64 Valor::longo() const {
    if (tipo_ == Numero || tipo_ == Nulo) return casas_ == 0 ? n_ : n_ / escalas::potenciaDeDez(casas_);
    return Valor(decimal()).longo();
}

Currency Valor::moeda() const {
    if (tipo_ == Numero || tipo_ == Nulo)
        if (const auto n = escalas::muda(n_, casas_, 4)) return Currency::deBruto(*n);
    return decimal();
}

Decimal Valor::decimal() const { return tipo_ == Numero || tipo_ == Nulo ? Decimal(n_, casas_) : Decimal::deTexto(texto()); }

QDate Valor::data() const {
    if (temData(*this)) return QDate::fromJulianDay(instante(*this) / msPorDia);
    if (tipo_ != Texto && tipo_ != Nulo) naoEh(*this, "uma data válida");
    return leData(texto_.contains(u':') ? texto_.trimmed().section(u' ', 0, 0) : texto_);
}

QTime Valor::hora() const {
    if (temData(*this) || tipo_ == Hora) return QTime::fromMSecsSinceStartOfDay(int(instante(*this) % msPorDia));
    if (tipo_ != Texto && tipo_ != Nulo) naoEh(*this, "uma hora válida");
    return leHora(texto_.contains(u'/') ? texto_.trimmed().section(u' ', 1) : texto_);
}

QDateTime Valor::dataHora() const {
    const QDate dia = data();
    if (!dia.isValid()) return {};
    return QDateTime(dia, tipo_ == Texto && !texto_.contains(u':') ? QTime(0, 0) : hora());
}

QByteArray Valor::bytes() const { return tipo_ == Bytes ? texto_.toLatin1() : texto().toUtf8(); }

bool Valor::sim() const { return tipo_ == Numero ? n_ != 0 : QStringView(texto_).trimmed() == u"S"; }

QString Valor::formata(QStringView mascara) const {
    if (nulo() || mascara.isEmpty()) return texto();
    if (tipo_ == Numero) return casas_ == 4 ? moeda().formata(mascara) : decimal().formata(mascara);
    if (tipo_ == Hora) return formataHora(hora(), mascara);
    if (temData(*this)) return formataDataHora(data(), hora(), mascara);
    const bool deNumero = mascara.contains(u'0') || mascara.contains(u'#');
    return deNumero && ehNumerico(*this) ? decimal().formata(mascara) : texto();
}

Valor Valor::arredonda(int casas) const {
    return tipo_ == Numero && casas < casas_ ? escalado(*escalas::muda(n_, casas_, casas), casas) : *this;
}

bool operator==(const Valor& a, const Valor& b) {
    if (a.tipo_ == b.tipo_ && a.casas_ == b.casas_) return a.n_ == b.n_ && a.texto_ == b.texto_;
    const auto resultado = comparaPeloValor(a, b);
    return resultado ? *resultado == 0 : a.texto() == b.texto();
}

int Valor::compara(const Valor& outro) const {
    if (tipo_ == Texto && outro.tipo_ == Texto) return comparaSemAcentos(texto_, outro.texto_);
    const auto resultado = comparaPeloValor(*this, outro);
    return resultado ? *resultado : comparaSemAcentos(texto(), outro.texto());
}

char* toString(const Valor& valor) { return qstrdup(valor.nulo() ? "NULL" : qUtf8Printable(valor.texto())); }
