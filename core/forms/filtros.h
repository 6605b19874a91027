#pragma once

#include "campos.h"

// The filters of lookups and report selections. A hidden or locked one means "all", but for `TEmpresas`.

// A filter on one column. Written ":NOME", the column is a parameter: no condition is added, the choice is bound to it, and "all" is 0.
// Ranges and periods name their two: ":INICIO :FIM".
class RestricaoDeColuna : public Restricao {
public:
    void sobre(const QString& coluna) { filtrada_ = coluna; }  // for acerta(): from now on that column
    void todosComoNulo() { todos_ = {}; }                      // for a procedure that takes NULL for "all"

protected:
    explicit RestricaoDeColuna(QString coluna) : filtrada_(std::move(coluna)) {}
    bool ehParametro() const { return filtrada_.startsWith(':'); }
    void vincula(Linha& valores, std::initializer_list<Valor> escolhidos) const;
    void iguala(QStringList& onde, Linha& valores, const Valor& escolhido) const;  // NULL is "all"

    QString filtrada_;

private:
    Valor todos_ = 0;
};

// From a day to a day, both included; the column may hold dates or moments. It binds :DATAINI and :DATAFIN too, and without a column
// nothing else. `.inicial` is the first day.
class TPeriodo : public RestricaoDeColuna, public Peca {
public:
    TPeriodo(Lugar* lugar, const QString& rotulo, QString coluna, Op op = {});
    TDateEdit inicio, fim;

    virtual QString texto() const;  // "01/03/2025 a 31/03/2025"
    void restringe(QStringList& onde, Linha& valores) override;
    QString legenda() const override;

protected:
    virtual QString condicao(Linha& valores);  // the days are sound by then
    void atualiza() override;

private:
    QString rotulo_;
};

// With "Usar Hora" ticked: one span on the column of moments, from the first day's hour to the last day's.
class TPeriodoComHoras : public TPeriodo {
public:
    TPeriodoComHoras(Lugar* lugar, const QString& rotulo, QString colunaDoDia, QString colunaDoMomento, Op op = {});
    TCheckBox usaHora;
    TTimeEdit horaInicial, horaFinal;

    QString texto() const override;
    void percorre(const Acao& prova) override;

private:
    QString condicao(Linha& valores) override;
    void atualiza() override;
    QString colunaDoMomento_;
};

// The box "Todas as Empresas"; unticked, the current one. In a lookup it also holds where the company is part of the key.
class TEmpresas : public TCheckBox, public RestricaoDeColuna {
public:
    TEmpresas(Lugar* lugar, QString coluna, Op op = {});
    CAMPO_ATRIBUIVEL(TEmpresas)
    void restringe(QStringList& onde, Linha& valores) override;
    QString legenda() const override;
    void percorre(const Acao& prova) override;
};

// A base, so that the box is made, and stands, before its code.
struct CaixaDeTodos {
    struct Caixa : TCheckBox {
        using Campo::operator=;
        using TCheckBox::atualiza;
        using TCheckBox::TCheckBox;
    };
    std::unique_ptr<Caixa> caixa;  // null without one
};

// One code of a lookup, or all. With a caption in `todos` it has that box, ticked at first, and unticked it needs a code (`.falta` words
// the message). Without a box, empty or 0 means all, unless `.falta` requires it.
class TUmOuTodos : public CaixaDeTodos, public TCodigo, public RestricaoDeColuna {
public:
    TUmOuTodos(Lugar* lugar, const QString& rotulo, const QString& consulta, QString coluna, const QString& todos = {}, Op op = {});
    CAMPO_ATRIBUIVEL(TUmOuTodos)
    void de(const QString& rotulo, const QString& consulta, const QString& coluna, const QString& todos = {});  // for acerta()
    bool todos() const;
    QString palavraDeTodos = "Todos";  // in the legend; a box gives the first word of its caption

    void restringe(QStringList& onde, Linha& valores) override;
    QString legenda() const override;
    void percorre(const Acao& prova) override;

private:
    bool marcada() const { return caixa && *caixa; }
    bool falta() const override { return !marcada() && vazio(); }
    void habilita(bool livre) override { TCodigo::habilita(livre && !marcada()); }
    void assenta() override;
    void atualiza() override;
    void prova() override;
};

// From one code of a lookup to another, or all of them. Without a caption in `todos` it has no box, and needs both codes.
class TFaixa : public RestricaoDeColuna, public Peca {
public:
    TFaixa(Lugar* lugar, const QString& rotulo, const QString& consulta, QString coluna, const QString& todos,
        QString invertida = "O código inicial é maior que o final");
    void de(const QString& rotulo, const QString& consulta, const QString& coluna, const QString& todos);  // for acerta()

    TCheckBox todos;
    TCodigo inicio, fim;
    QString invertida;  // the refusal of a reversed range

    void restringe(QStringList& onde, Linha& valores) override;
    QString legenda() const override;
    void percorre(const Acao& prova) override;

private:
    void atualiza() override;
    QString rotulo_, textoDeTodos_;
};

// "TODOS", and then an entry for each row of a query: its first column is the code, its second the text.
class TListaDeCodigos : public TComboBox, public RestricaoDeColuna {
public:
    TListaDeCodigos(Lugar* lugar, QString rotulo, QString coluna, QString sql, QString todos = "TODOS", Op op = {});
    CAMPO_ATRIBUIVEL(TListaDeCodigos)
    bool todos() const { return !livre_ || !visivel_ || indice() <= 0; }
    void carrega(const Linha& parametros);  // the query's; with other values it is read again, and goes back to "TODOS"

    void restringe(QStringList& onde, Linha& valores) override;
    QString legenda() const override;
    void percorre(const Acao& prova) override { percorreItens(prova); }

private:
    void prepara() override;
    QString sql_, textoDeTodos_;
    std::optional<Linha> parametros_;
};

// Section, group and subgroup: each list holds what lies inside the choice before it.
class TSecaoGrupoSubgrupo : public Peca {
public:
    explicit TSecaoGrupoSubgrupo(
        Lugar* lugar, QString daSecao = "P.COD_SEC", QString doGrupo = "P.COD_GRUPO", QString doSubgrupo = "P.SUB_GRUPO");
    TListaDeCodigos secao, grupo, subgrupo;

private:
    void prepara() override { atualiza(); }
    void atualiza() override;
};
