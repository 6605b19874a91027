#include "core/forms/ficha.h"

// Nothing is written before "Confirmar", and then only what was edited.
struct TfrmConfigHotel : TFrmDialogo {
    Janela janela{this, "Configuração Hotel", 9};
    TTimeEdit EdtHoraEntrada{this, "Horário de Entrada", "REST_HORA_ENTRA", {.colunas = 2, .grupo = "Configurações Gerais"}};
    TTimeEdit EdtHoraSaida{this, "Horário de Saida", "REST_HORA_SAI", {.colunas = 2}};
    TDBGrid DBGrid{this, {{"Quarto", "DESCRICAO"}, {"Produto", "COD_PRO"}, {"Nome do Produto", "NOME_PRO"}, {"Frigobar", "FRIGOBAR"}},
        {.linhas = 10, .grupo = "Quartos"}};
    TEdit EdtQuarto{this, "Quarto", "", {.soLeitura = true, .colunas = 1}};
    TCodigo EdtProduto{this, "Produto", "", "TFrmConsProdDiaria", {.colunas = 5}};
    TComboBox ComboFrigobar{this, "Frigobar", "", {}, {.colunas = 3}};

    std::map<int, Linha> editados;  // by room: its edited columns

    TfrmConfigHotel() : TFrmDialogo("PARAMETROS") {
        BtnOK.rotula("C&onfirmar");
        DBGrid.aoMudarLinha = [this] {
            const Linha quarto = DBGrid.atual();
            EdtQuarto = quarto["DESCRICAO"];
            EdtProduto = quarto["COD_PRO"];
            ComboFrigobar = quarto["IDFRIGOBAR"].inteiro();
        };
        EdtProduto.aoSair([this] { edita("COD_PRO", EdtProduto, {{"NOME_PRO", EdtProduto.nome()}}); });
        ComboFrigobar.aoMudar([this] {
            edita("IDFRIGOBAR", ComboFrigobar.codigo() > 0 ? ComboFrigobar.valor() : Valor(), {{"FRIGOBAR", ComboFrigobar.currentText()}});
        });
    }

    void abre(const Linha&) override {
        exige(ficha.le({{"COD_EMP", sessao().iEmp}}), "Empresa sem parâmetros");
        auto frigobares = TComboBox::de(leTabela("SELECT IDFRIGOBAR, DESCRICAO FROM FRIGOBAR WHERE COD_EMP = :CODEMP ORDER BY 1"));
        frigobares.insert(frigobares.begin(), {"", 0});
        ComboFrigobar.itens(frigobares);
        DBGrid.carrega(
            leTabela("SELECT M.COD, M.DESCRICAO, M.COD_PRO, M.IDFRIGOBAR, P.NOME_PRO, F.DESCRICAO FRIGOBAR FROM MESAS_ADICIONAIS M "
                     "LEFT JOIN PRODUTO P ON P.COD_PRO = M.COD_PRO "
                     "LEFT JOIN FRIGOBAR F ON F.COD_EMP = M.COD_EMP AND F.IDFRIGOBAR = M.IDFRIGOBAR "
                     "WHERE M.COD_EMP = :CODEMP AND M.DELIVERY IS DISTINCT FROM 'S' ORDER BY M.DESCRICAO"));
    }

    void acerta() override {
        EdtProduto.libera(DBGrid.indice() >= 0);
        ComboFrigobar.libera(DBGrid.indice() >= 0);
    }

    void edita(const Nome& coluna, const Valor& valor, Linha mostrado) {
        editados[DBGrid.atual()["COD"].inteiro()].poe(coluna, valor);
        DBGrid.altera(DBGrid.indice(), mostrado.poe(coluna, valor));
    }

    // A room that is set up anew begins with a full minibar.
    Linha confirma() override {
        ficha.salva({}, [this](Transacao& t) {
            for (const auto& [quarto, colunas] : editados)
                t.altera("MESAS_ADICIONAIS", Linha(colunas).poe("DATA_HORA_ABASTECIMENTO", t.agora()),
                    {{"COD_EMP", sessao().iEmp}, {"COD", quarto}});
        });
        return ficha.valores();
    }
};

static Tela telas[] = {Tela::de<TfrmConfigHotel>(),
    {"TFrmConsProdDiaria", {"Consulta de Produto", "PRODUTO", "COD_PRO", "NOME_PRO",
                               {.naoCadastrado = "Produto não Cadastrado",
                                   .colunas = {{"Código", "COD_PRO"}, {"Nome do Produto", "NOME_PRO"}, {"Valor", "VALOR_PRO"}}}}}};
