/*
 * Builds a small SPED file around one record, writes it to a temporary folder and turns what comes
 * back into rows of a Qt test. A case creates the parents of the record first, lets the caller
 * fill it in, saves the file and keeps lines, warnings and error text. The kinds of case differ in
 * what they take from that result: a number of fields, a whole line, one field or the warnings.
 * Since saving also checks the counts of the file, a broken frame fails a case about something
 * else.
 */
#pragma once

#include <QTemporaryDir>
#include <QTest>

#include "fiscal/sped-engine/sped_arquivo.h"
#include "platform/base/caminhos.h"
#include "platform/testing/teste.h"
#include "sped_leitor.h"

// Tables of single records: each case writes a whole file around one record and looks at what became of it.

// The file around the record.
struct Cenario {
    sped::Versao versao;
    // Year and month as yyyymm; the period is this whole month.
    int mes = 2024'01;
    const char* UF = "SP";
    const char* perfil = "A";
};

inline QDate dia(int numero) { return QDate(numero / 10000, numero / 100 % 100, numero % 100); }

// A new record, with whatever it needs above it.
template <class R>
R& comPais(sped::TFiscSPED& arquivo) {
    // An opening record without data hides what stands below it, so it is marked as having data.
    // The recursion ends at a type whose parent is void, and records are thus made from the top
    // down.
    if constexpr (std::derived_from<R, sped::TOpenBlocos>)
        arquivo.novo<R>().IND_MOV = sped::imComDados;
    else if constexpr (!std::is_void_v<typename R::Pai>)
        comPais<typename R::Pai>(arquivo);
    return arquivo.novo<R>();
}

struct Resultado {
    QString linhas;  // of the record's type
    QStringList avisos;
    // When this is set by a failed save, the lines stay empty.
    QString erro;
};

template <class Componente, class Registro0000>
struct Gerado : Componente {
    // The folder is deleted together with this object, so the lines must be read while it lives.
    QTemporaryDir pasta;
    QStringList avisos;

    explicit Gerado(const Cenario& cenario) {
        this->Path = pasta.path();
        this->Arquivo = "sped.txt";
        this->DT_INI = dia(cenario.mes * 100 + 1);
        // One month on and one day back finds the last day in leap years too: 1 February 2024
        // becomes 1 March, then 29 February.
        this->DT_FIN = this->DT_INI.addMonths(1).addDays(-1);
        // The handler keeps a pointer to this object, which must therefore stay where it was
        // built.
        this->OnError = [this](const QString& aviso) { avisos << aviso; };
        auto& empresa = this->template novo<Registro0000>();
        empresa.COD_VER = cenario.versao;
        empresa.UF = cenario.UF;
        // Lets the same code serve a 0000 record that has no profile.
        if constexpr (requires { empresa.IND_PERFIL; }) empresa.IND_PERFIL = cenario.perfil;
    }

    // Counts are checked before any line is picked, and the first defect is thrown. The text is
    // compared from behind the leading bar and as a prefix, so C1 would also find C100.
    QStringList linhas(QStringView inicio) {
        this->SaveFileTXT();
        for (const QString& defeito : defeitosDeContagem(this->NomeArquivo)) throw Erro(defeito);
        QStringList achadas = linhasDe(this->NomeArquivo);
        achadas.removeIf([&](const QString& linha) { return !QStringView(linha).sliced(1).startsWith(inicio); });
        return achadas;
    }

    // Runs after the parents exist and before the caller fills in the record, for a file that
    // needs more around it.
    virtual void depoisDosPais() {}
};

inline constexpr auto intocado = [](auto&) {};

inline auto frete(sped::Codigo codigo) {
    return [=](auto& r) { r.IND_FRT = codigo; };
}

inline auto situacao(sped::Codigo codigo) {
    return [=](auto& r) { r.COD_SIT = codigo; };
}

// Each kind of case adds rows to a test. `preenche` takes the record, or the record and the file. Fields count from REG, which is 1.
template <class Arquivo>
class TabelaDeCasos : public QObject {
protected:
    // The expected number of fields when the record is not written at all.
    static constexpr int ausente = 0;

    void colunas() {
        QTest::addColumn<QString>("obtido");
        QTest::addColumn<QString>("esperado");
    }
    void compara() {
        QFETCH(QString, obtido);
        QTEST(obtido, "esperado");
    }
    // The running number keeps row names apart. The type comes from the latest call of gera, which
    // has to run first.
    void caso(const QString& obtido, const QString& esperado) {
        QTest::addRow("%d, %s", ++casos_, qPrintable(tipo_)) << obtido << esperado;
    }

    template <class R, class F = decltype(intocado)>
    Resultado gera(const Cenario& cenario, F preenche = intocado) {
        tipo_ = R::sigla.texto().toString();
        Arquivo arquivo(cenario);
        R& registro = comPais<R>(arquivo);
        arquivo.depoisDosPais();
        // A function that accepts the record alone is called that way; any other must take the
        // file as well.
        if constexpr (std::invocable<F, R&>)
            preenche(registro);
        else
            preenche(registro, arquivo);
        Resultado resultado;
        resultado.erro = erroDe([&] { resultado.linhas = arquivo.linhas(tipo_).join(u'\n'); });
        // Copied after saving, so that warnings raised during it are included.
        resultado.avisos = arquivo.avisos;
        return resultado;
    }

    // The number of fields on either side of a switch.
    template <class R, class F = decltype(intocado)>
    void muda(const Cenario& antes, int camposAntes, const Cenario& depois, int camposDepois, F preenche = intocado) {
        for (const auto& [cenario, campos] : {std::pair(antes, camposAntes), std::pair(depois, camposDepois)}) {
            const Resultado resultado = gera<R>(cenario, preenche);
            // A line has one bar more than fields, REG included: |C190|000| has three bars and
            // counts as 2. An empty result counts as 0, and an error text in front makes the row
            // fail.
            caso(resultado.erro + QString::number(resultado.linhas.count(u'|') - !resultado.linhas.isEmpty()), QString::number(campos));
        }
    }

    template <class R, class F = decltype(intocado)>
    void linha(const Cenario& cenario, const char* esperada, F preenche = intocado) {
        const Resultado resultado = gera<R>(cenario, preenche);
        caso(resultado.erro + resultado.linhas, esperada);
    }

    template <class R>
    void campo(const Cenario& cenario, int posicao, const char* esperado, auto preenche) {
        // The part before the first bar is empty, which puts REG at 1. A record that was not
        // written gives the text for a missing field.
        caso(gera<R>(cenario, preenche).linhas.split(u'|').value(posicao, "no such field"), esperado);
    }

    // The warnings that name the record's type.
    template <class R, class F = decltype(intocado)>
    void aviso(const Cenario& cenario, const char* esperado, F preenche = intocado) {
        caso(avisoDe(gera<R>(cenario, preenche), R::sigla.texto().toString()), esperado);
    }

    static QString avisoDe(const Resultado& resultado, const QString& trecho) {
        return resultado.erro + resultado.avisos.filter(trecho).join(u'\n');
    }

private:
    int casos_ = 0;
    QString tipo_;
};

// The first line in which a file differs from the one kept as text with the tests.
inline QString diferencaDe(const QString& arquivo, const QString& esperado) {
    const QStringList escritas = linhasDe(arquivo);
    const QStringList esperadas = QString::fromUtf8(leArquivo(esperado)).remove(u'\r').split(u'\n', Qt::SkipEmptyParts);
    // Past its end a list yields an empty text. Neither list holds empty lines, so the shorter
    // file differs at its first missing line.
    for (qsizetype i = 0; i < std::max(escritas.size(), esperadas.size()); ++i)
        if (escritas.value(i) != esperadas.value(i))
            return QString("line %1 is %2, not %3").arg(i + 1).arg(escritas.value(i), esperadas.value(i));
    return {};
}
