/*
 * Checks a finished Sintegra file and returns a message for each breach it finds; an empty list
 * means that it found none. Leitor does the work in its constructor: le splits the file into
 * records and checks their shape, and if that holds, six rules go over the records, each adding to
 * `falhas`. The positions come from a table of their own, apart from the layouts that write the
 * file, so an error in one can show up against the other.
 */
#include "sintegra_leitor.h"

#include <QDate>
#include <QRegularExpression>
#include <set>

#include "platform/base/inscricoes.h"

namespace {

// Both ends are included. A `de` of 0, which `{}` gives, means that the type has no such field,
// and the rules test for it.
struct Trecho {
    int de, ate;  // counted from 1, as the manual does
};
using Trechos = std::vector<Trecho>;

// `numericos` must be all digits, `ordem` may not decrease from one record of the type to the
// next, and `chave` may not occur twice. An empty list turns its check off.
struct Leiaute {
    Trechos numericos;
    Trecho data = {}, produto = {}, situacao = {};
    Trechos ordem = {}, chave = {};
};

// le reports a type without a row here as unknown, so a new type needs its row before files with
// it can pass. The `chave` of 50 takes in CFOP and rate: one note may have several 50s if these
// differ.
const std::map<QString, Leiaute> leiautes{
    {"10", {.numericos = {{3, 16}, {98, 126}}}},
    {"11", {.numericos = {{37, 41}, {79, 86}, {115, 126}}}},
    {"50", {.numericos = {{3, 16}, {31, 38}, {41, 42}, {46, 55}, {57, 125}},
               .data = {31, 38},
               .ordem = {{31, 38}},
               .chave = {{3, 16}, {41, 55}, {122, 125}}}},
    {"54", {.numericos = {{3, 18}, {22, 31}, {35, 37}, {52, 126}}, .produto = {38, 51}, .ordem = {{3, 16}, {19, 27}, {35, 37}}}},
    {"60M", {.numericos = {{4, 11}, {32, 34}, {37, 89}}, .data = {4, 11}, .ordem = {{4, 11}}}},
    {"60A", {.numericos = {{4, 11}, {36, 47}}, .data = {4, 11}, .situacao = {32, 35}}},
    {"60D", {.numericos = {{4, 11}, {46, 90}, {95, 107}}, .data = {4, 11}, .produto = {32, 45}, .situacao = {91, 94}}},
    {"60I", {.numericos = {{4, 11}, {34, 42}, {57, 94}, {99, 110}}, .data = {4, 11}, .produto = {43, 56}, .situacao = {95, 98}}},
    {"60R",
        {.numericos = {{4, 9}, {24, 68}}, .produto = {10, 23}, .situacao = {69, 72}, .ordem = {{10, 23}}, .chave = {{4, 23}, {69, 72}}}},
    {"61", {.numericos = {{31, 40}, {46, 125}}, .data = {31, 38}, .ordem = {{31, 38}}}},
    {"61R", {.numericos = {{4, 9}, {24, 72}}, .produto = {10, 23}, .ordem = {{10, 23}}, .chave = {{4, 23}, {69, 72}}}},
    {"70", {.numericos = {{3, 16}, {31, 38}, {41, 42}, {46, 125}}, .data = {31, 38}, .ordem = {{31, 38}}}},
    {"74", {.numericos = {{3, 10}, {25, 65}}, .produto = {11, 24}, .ordem = {{11, 24}}}},
    {"75", {.numericos = {{3, 18}, {100, 126}}, .ordem = {{19, 32}}, .chave = {{19, 32}}}},
    {"90", {.numericos = {{3, 16}, {126, 126}}}},
};

struct Registro {
    int numero;
    QString texto;

    QString operator()(Trecho trecho) const { return texto.mid(trecho.de - 1, trecho.ate - trecho.de + 1); }
    QString operator()(int de, int ate) const { return (*this)(Trecho{de, ate}); }
    QString juntos(const Trechos& trechos) const {
        QString junto;
        for (const Trecho trecho : trechos) junto += (*this)(trecho);
        return junto;
    }
    QString familia() const { return texto.left(2); }
    // The types of family 60 are told apart by their third character, and 61R must not be taken
    // for 61; for the others two characters are enough.
    QString tipo() const { return familia() == "60" || texto.startsWith("61R") ? texto.left(3) : familia(); }
    const Leiaute& leiaute() const { return leiautes.at(tipo()); }
};

// anchoredPattern wraps the whole pattern, so with 'F|I|N' each alternative must match the full
// text and 'FX' fails.
bool casa(const QString& texto, const QString& padrao) {
    return QRegularExpression(QRegularExpression::anchoredPattern(padrao)).match(texto).hasMatch();
}

QDate dataDe(const QString& texto) { return QDate::fromString(texto, "yyyyMMdd"); }

class Leitor {
public:
    QStringList falhas;

    explicit Leitor(const QByteArray& arquivo) {
        le(arquivo);
        if (!falhas.isEmpty()) return;  // no position can be trusted
        // le has to come first: it fills `registros_` and makes sure of a 10 in front and a 90 at
        // the end, on which `registros_[0]` and `fechos.back()` rest.
        for (const auto regra : {&Leitor::campos, &Leitor::ordem, &Leitor::totais, &Leitor::notas, &Leitor::produtos, &Leitor::impressoras})
            (this->*regra)();
    }

private:
    void exige(bool condicao, const Registro& registro, const char* especie, const QString& falha) {
        if (!condicao) falhas << QString("%1: linha %2 (%3): %4").arg(especie).arg(registro.numero).arg(registro.tipo(), falha);
    }

    std::vector<Registro> doTipo(const QString& tipo) const {
        std::vector<Registro> achados;
        std::ranges::copy_if(registros_, std::back_inserter(achados), [&](const Registro& r) { return r.tipo() == tipo; });
        return achados;
    }

    void le(const QByteArray& arquivo) {
        // Latin-1 gives one character for each byte, so positions in the text are positions in the
        // file.
        QStringList linhas = QString::fromLatin1(arquivo).split("\r\n");
        if (linhas.last().isEmpty()) linhas.removeLast();
        if (!linhas.isEmpty() && linhas.last().startsWith("EAD")) linhas.removeLast();
        for (const QString& linha : linhas) {
            const Registro& r = registros_.emplace_back(Registro{int(registros_.size()) + 1, linha});
            exige(casa(linha, "[^\\x00-\\x1f]{126}"), r, "forma", "não tem 126 caracteres visíveis");
            exige(leiautes.contains(r.tipo()), r, "forma", "tipo desconhecido");
        }
        const bool emoldurado =
            linhas.size() >= 3 && linhas[0].startsWith("10") && linhas[1].startsWith("11") && linhas.last().startsWith("90");
        // The count of two makes sure that no further 10 or 11 stands in the middle.
        if (!emoldurado || doTipo("10").size() + doTipo("11").size() != 2) falhas << "forma: o arquivo deve ir de um 10 e um 11 ao 90";
    }

    void campos() {
        const QDate inicio = dataDe(registros_[0](108, 115)), fim = dataDe(registros_[0](116, 123));
        // The end must be one month on, less a day: from 1 February 2024 that is 29 February.
        exige(inicio.day() == 1 && fim == inicio.addMonths(1).addDays(-1), registros_[0], "periodo", "não é um mês inteiro");
        for (const Registro& r : registros_) {
            const Leiaute& leiaute = r.leiaute();
            for (const Trecho trecho : leiaute.numericos) exige(casa(r(trecho), "[0-9]+"), r, "forma", '"' + r(trecho) + "\" não é número");
            if (leiaute.data.de) exige(inicio <= dataDe(r(leiaute.data)) && dataDe(r(leiaute.data)) <= fim, r, "periodo", "data fora dele");
            if (r.tipo().endsWith('R')) exige(r(4, 9) == inicio.toString("MMyyyy"), r, "periodo", "é de outro mês");
            if (leiaute.situacao.de)
                exige(casa(r(leiaute.situacao).trimmed(), "[0-9]{4}|F|I|N|ISS|CANC|DESC"), r, "resumo", "situação desconhecida");
            if (r.tipo() == "70") exige(casa(r(125, 125), "[012]"), r, "frete", "deve ser 0, 1 ou 2");
        }
    }

    void ordem() {
        std::map<QString, QString> ultimas;
        std::set<QString> chaves;
        QString anterior;
        for (const Registro& r : registros_) {
            // 60M, 60A, 60D and 60I share the place 60 and may alternate, while 60R and 61R have
            // places of their own: as text, 60 < 60R < 61 < 61R.
            const QString lugar = r.tipo().endsWith('R') ? r.tipo() : r.familia(), tipo = r.tipo();
            exige(std::exchange(anterior, lugar) <= lugar, r, "ordem", "vem depois de um tipo maior");
            const QString posicao = r.juntos(r.leiaute().ordem), chave = r.juntos(r.leiaute().chave);
            exige(std::exchange(ultimas[tipo], posicao) <= posicao, r, "ordem", "está fora da ordem do seu tipo");
            const char* especie = tipo == "50" ? "nota" : tipo == "75" ? "produto" : "resumo";
            exige(chave.isEmpty() || chaves.insert(tipo + chave).second, r, especie, "repetido");
        }
    }

    void totais() {
        // 99 is the total of all lines, with the 10, the 11 and the 90s included; the other
        // families get their own entries below.
        std::map<QString, qint64> contados{{"99", registros_.size()}}, declarados;
        for (const Registro& r : registros_)
            if (!casa(r.familia(), "10|11|90")) ++contados[r.familia()];
        const std::vector<Registro> fechos = doTipo("90");
        for (const Registro& r : fechos) {
            exige(r(3, 30) == registros_[0](3, 30), r, "totais", "é de outro informante");
            exige(r(126, 126).toUInt() == fechos.size(), r, "totais", "erra o número de registros 90");
            exige(casa(r(31, 125), "([0-9]{10})+ *"), r, "totais", "as contagens estão mal formadas");
            // Each count takes ten characters, two of type and eight of number: 5000000012 is
            // twelve records of 50. Nine counts fit between 31 and 125.
            for (int de = 31; de + 9 <= 125 && r(de, de) != " "; de += 10) {
                const QString tipo = r(de, de + 1);
                exige(declarados.emplace(tipo, r(de + 2, de + 9).toLongLong()).second, r, "totais", "conta duas vezes o tipo " + tipo);
                exige(tipo != "99" || &r == &fechos.back(), r, "totais", "o total geral deve estar no último");
            }
        }
        // The maps must be equal both ways, so a type left out fails just as a wrong count does,
        // and so does an absent type declared with zero.
        exige(declarados == contados, fechos.back(), "totais", "as contagens não são as do arquivo");
    }

    void notas() {
        std::set<QString> cabecalhos, comItens;
        const std::vector<Registro> itens = doTipo("54");
        // Positions 3 to 27 of a 54 hold the same fields as 3 to 16 and 41 to 51 of a 50; going on
        // to 31 and 55 adds the CFOP.
        for (const Registro& r : itens) comItens.insert(r(3, 27));
        for (const Registro& r : doTipo("50")) {
            cabecalhos.insert(r(3, 16) + r(41, 55));
            const QString inscricao = r(17, 30).trimmed();
            exige(inscricao == "ISENTO" || inscricaoEstadualValida(inscricao, r(39, 40)), r, "nota", "inscrição inválida");
            // Items are asked for only if the file has 54s at all, and then for notes of these
            // models with situation N and a value above zero.
            const bool pedeItens = !itens.empty() && r(126, 126) == "N" && casa(r(41, 42), "01|04|55") && r(57, 69).toLongLong() > 0;
            exige(!pedeItens || comItens.contains(r(3, 16) + r(41, 51)), r, "item", "a nota não tem 54");
        }
        for (const Registro& r : itens) exige(cabecalhos.contains(r(3, 31)), r, "item", "não tem 50 do mesmo CFOP");
    }

    void produtos() {
        std::set<QString> cadastrados, citados;
        for (const Registro& r : doTipo("75")) cadastrados.insert(r(19, 32));
        for (const Registro& r : registros_) {
            // completa blanks the `Codigo` of items above 990, so they have no product to look up.
            const bool despesaDaNota = r.tipo() == "54" && r(35, 37).toInt() > 990;
            if (!r.leiaute().produto.de || despesaDaNota) continue;
            citados.insert(r(r.leiaute().produto));
            exige(cadastrados.contains(r(r.leiaute().produto)), r, "produto", "não tem 75");
        }
        for (const Registro& r : doTipo("75")) exige(citados.contains(r(19, 32)), r, "produto", "nenhum registro o cita");
    }

    void impressoras() {
        struct Dia {
            Registro mestre;
            qint64 soma = 0;
            std::set<QString> situacoes = {};
        };
        std::vector<Dia> dias;
        const bool tem61 = !doTipo("61").empty();
        for (const Registro& r : registros_) {
            if (r.tipo() == "60M") dias.push_back({r});
            if (r.tipo() == "60R") exige(!dias.empty(), r, "ECF", "não há 60M");
            if (r.tipo() == "61R") exige(tem61, r, "resumo", "não há 61");
            if (!casa(r.tipo(), "60[ADI]")) continue;
            // Only the last 60M is compared, so the records must stand under their own; 4 to 31
            // are the date and `NumSerie` in all four types.
            const bool temMestre = !dias.empty() && dias.back().mestre(4, 31) == r(4, 31);
            exige(temMestre, r, "ECF", "não está sob o 60M do seu dia e equipamento");
            if (!temMestre || r.tipo() != "60A") continue;
            dias.back().soma += r(36, 47).toLongLong();
            exige(dias.back().situacoes.insert(r(32, 35)).second, r, "ECF", "situação repetida");
        }
        // Compared after the pass, when each sum is complete. Both sides are written by valor, so
        // the digits add up as whole numbers without rounding; a 60M without any 60A must show
        // zero.
        for (const Dia& dia : dias) exige(dia.soma == dia.mestre(58, 73).toLongLong(), dia.mestre, "ECF", "os 60A não somam a venda bruta");
    }

    std::vector<Registro> registros_;
};

}  // namespace

QStringList falhasDoSintegra(const QByteArray& arquivo) { return Leitor(arquivo).falhas; }
