#pragma once

#include "ficha.h"
#include "filtros.h"
#include "platform/report/impresso.h"

// Choices that each carry their ORDER BY.
struct TOrdem : TFiltro {
    using TFiltro::TFiltro;
    void restringe(QStringList&, Linha&) override {}
};

// A report selection: filters that carry their piece of the query, and a template.
// The template gets the rows as DADOS, and the variables `titulo`, `empresa` and `agrupado`; its band "Grupo" follows grupo().
class TFrmRelatorio : public TForm {
public:
    TFrmRelatorio();

    TBotao BtnVis, BtnImp;
    TSair BtnSair;

    Relatorio relatorio();  // as the filters stand
    void prova() override;

protected:
    virtual QString consulta() const { return sql_; }
    virtual QString modelo() const { return modelo_; }
    virtual QString grupo() const { return {}; }
    virtual void condicoes(QStringList& /*onde*/, Linha& /*valores*/) {}
    virtual void variaveis(Relatorio&) {}

private:
    friend struct Relacao;
    QString comando(Linha& valores);
    void imprime(bool visualiza);
    QString modelo_, sql_;
};

// Title, template, and the query without WHERE.
struct Relacao {
    Relacao(TFrmRelatorio* form, const QString& titulo, const QString& modelo, const QString& sql);
};
