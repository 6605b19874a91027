#pragma once

#include "gabarito.h"
#include "platform/base/tabela.h"
#include "platform/pages/imprimivel.h"

// The band that is about to be printed. What is changed here holds for this one time.
class BandaEmCurso : public Ajustavel {
public:
    virtual QString nome() const = 0;
    virtual Valor valor(const QString& expressao) const = 0;  // "VALOR", "pagina", "soma(VALOR)"
};

// A template filled with data. README.md beside this file tells how templates are written.
// The functions it is given may be called more than once and must change nothing outside the report.
class Relatorio : public Imprimivel, public Ajustavel {
public:
    using Detalhe = std::function<Tabela(const Linha& mestre)>;

    // "Report\vale.fr3": that file of the program's folder, else the built-in report/vale.fr3. Fails when there is neither.
    explicit Relatorio(const QString& modelo);
    static Relatorio deXml(const QString& xml);
    static bool existe(const QString& modelo);

    Relatorio& dados(const QString& nome, Tabela tabela);  // a band that names no table takes the first one given
    Relatorio& dados(const QString& nome, Detalhe doMestre);
    Relatorio& registro(const QString& nome, const Linha& linha);  // a table of one row: the company, the head of a document
    Relatorio& variavel(const QString& nome, const Valor& valor);  // a value, never an expression

    Relatorio& papel(const QString& formato);                                               // as in the template: "A4", "58x*"
    Relatorio& margens(double superior, double direita, double inferior, double esquerda);  // millimetres
    Relatorio& margemEsquerda(double milimetros);
    Relatorio& antesDaBanda(std::function<void(BandaEmCurso&)> funcao);

    // What the text object of that name would need for this text, in the template's unit.
    double alturaDoTexto(const QString& nome, const QString& texto) const;

    void compoe(const RecebePagina& recebe) const override;

    struct Fonte {
        QString nome;
        std::shared_ptr<const Tabela> tabela;
        Detalhe doMestre;
        bool registro = false;
    };
    struct Dados {
        std::vector<Fonte> fontes;
        QHash<QString, Valor> variaveis;
        std::function<void(BandaEmCurso&)> antesDaBanda;
    };

private:
    explicit Relatorio(bandas::No raiz);
    bandas::No& raiz() override { return raiz_; }
    Relatorio& poe(Fonte fonte);

    bandas::No raiz_;
    Dados dados_;
};
