#pragma once

#include "core/forms/ficha.h"
#include "core/forms/filtros.h"
#include "leitura_da_lista.h"

// Choices that each carry their ORDER BY.
struct TOrdem : TFiltro {
    using TFiltro::TFiltro;
    void restringe(QStringList&, Linha&) override {}
};

// The query of a TListaDeCodigos whose entries read "02 - NOME".
QString codigosENomes(const QString& codigo, const QString& nome, const QString& tabela, int digitos = 2);
QString caixasDasEmpresas();

// A report selection: filters that carry their piece of the query, and the list that they ask for.
class TFrmRelatorio : public TForm {
public:
    TFrmRelatorio();

    TBotao BtnVis, BtnImp;
    TSair BtnSair;

    virtual ListaImpressa lista() const = 0;  // as the fields stand
    Relatorio relatorio();                    // checked, read and ready to print
    void prova() override;                    // begins with demonstra(): there a window fills what it requires

protected:
    virtual void confere() {}  // the window's own checks, before lista(): `exige` refuses

    // For a window with further buttons.
    FiltrosDaLista filtrosPedidos(const std::vector<const Restricao*>& ignora = {});  // refuses what the fields refuse
    void imprime(const ListaImpressa& outra, ListaImpressa::Destino destino = ListaImpressa::NaTela);
    void provaCom(const std::function<ListaImpressa()>& outra);

private:
    FiltrosDaLista recolheFiltros(const std::vector<const Restricao*>& ignora);
    void percorreEscolhas(const Acao& prova);
    QStringList provadas_;  // the layouts that have left their PDF
};
