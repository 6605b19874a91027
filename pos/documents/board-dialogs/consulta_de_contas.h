#pragma once

#include "core/forms/filtros.h"
#include "core/forms/telas.h"

namespace pos {

// Accounts by state, period and client, with the lines of the one under the cursor.
class ConsultaDeContas : public TForm {
public:
    struct Situacao {
        QString botao, condicao;  // the account is C; :DATAINI and :DATAFIN are the period
    };
    struct Declaracao {
        QString titulo;
        QString onde;                          // holds for every search
        std::vector<ColunaDaGrade> primeiras;  // before the client's; NUMERO is the point's DESCRICAO
        std::vector<Situacao> situacoes;       // after "Abertas", "Fechadas" and "Canceladas"
        bool mostraTotais = true;
        QString impressao = {};  // caption of what `imprime` does for the account under the cursor
        std::function<void(int conta)> imprime = {};
    };

    explicit ConsultaDeContas(Declaracao declaracao);

    const Declaracao declaracao;
    Janela janela;
    Filtros filtros{this};
    TPeriodo Periodo{&filtros, "Período", ""};
    TEdit EdtBusca{&filtros, "(F3) Localizar Nome/Telefone :", "", {.tamanho = 60, .colunas = 4}};
    std::vector<std::unique_ptr<TBotao>> botoes;
    TDBGrid DBGrid, DBGridItens;
    TFigura TotalDosItens{this, "Total dos Itens"};
    TFigura Total{this, "Total", TFigura::Escura};
    TBotao BtnImprimir, BtnLocalizar;
    TSair BtnSair{this};

    void demonstra() override { lista(0); }
    void prova() override;

private:
    std::vector<std::unique_ptr<TBotao>> criaBotoes();
    void abre(const Linha&) override;
    void acerta() override;
    void lista(size_t situacao);
    void listaItens();

    size_t situacao_ = 0;
};

}  // namespace pos
