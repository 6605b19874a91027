#include <QScopedValueRollback>

#include "core/forms/conferencias.h"

struct TfrmCadFrigobar : TfrmCadNovoNew {
    Cadastro cadastro{this, "Cadastro do Frigobar", "FRIGOBAR", "C1032", {.colunas = 9}};
    Listagem listagem{this,
        {{"Código", "IDFRIGOBAR"}, {"Frigobar", "DESCRICAO"}, {"Data Cadastro", "DATA_CADASTRO"}, {"Observação", "OBS"}},
        "SELECT * FROM FRIGOBAR WHERE COD_EMP = :CODEMP AND COALESCE(DECODE(CAST(:COLUNA AS VARCHAR(31)), "
        "'DESCRICAO', DESCRICAO, 'OBS', OBS, 'DATA_CADASTRO', LPAD(EXTRACT(DAY FROM DATA_CADASTRO), 2, '0') || '/' || "
        "LPAD(EXTRACT(MONTH FROM DATA_CADASTRO), 2, '0') || '/' || EXTRACT(YEAR FROM DATA_CADASTRO), IDFRIGOBAR), '') LIKE :T "
        "ORDER BY IDFRIGOBAR"};
    TEdit EdtNome{&Manutencao, "Frigobar", "DESCRICAO", {.falta = "Digite o nome do frigobar", .colunas = 3}};
    TEdit EdtObs{&Manutencao, "Observação", "OBS", {.colunas = 6}};

    Detalhe Itens{&Manutencao, "Lançamento dos Itens", "ITENS_FRIGOBAR",
        {.colunas = {{"Código", "COD_PRO"}, {"Produto", "NOME_PRO"}, {"Quantidade", "QUANTIDADE"}},
            .sql = "SELECT I.*, P.NOME_PRO FROM ITENS_FRIGOBAR I JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO",
            .erro = "Erro ao Gravar Itens: ",
            .confirma = "",
            .erroExcluir = "Erro ao deletar Item: ",
            .edita = false,
            .ordem = "ORDEM, IDITENSFRIGOBAR"}};
    TCodigo EdtCodPro{&Itens, "Produto", "COD_PRO", "TFrmConsProd",
        {.falta = "Favor informar um Produto!", .colunas = 5, .naoCadastrado = "Produto não cadastrado"}};
    TCurrencyEdit EdtQuant{&Itens, "Quantidade", "QUANTIDADE"};

    bool voltandoAosItens = false;

    TfrmCadFrigobar() {
        for (const char* tecla : {"Return", "Tab"}) EdtObs.tecla(tecla, "", [this] { BtnGravar.clica(); });
        Consulta.aoMostrar([this] {
            if (editando()) cancelaRegistro();
        });
        Manutencao.aoMostrar([this] {
            if (modo == G && !voltandoAosItens) alteraRegistro();
        });
        Itens.confere([this] { exige(EdtQuant.quantia().arredonda(0) > 0, "Quantidade não pode ser igual a zero!", EdtQuant); });
        Itens.aoGravar([this](Transacao& t) {
            t.altera("ITENS_FRIGOBAR", {{"ORDEM", Prxcod(t, "ITENS_FRIGOBAR", "ORDEM", ficha.chave())}},
                Itens.ficha.chaveDe(Itens.ficha.gravando));
        });
        Itens.confereExclusao([] { exige(pergunta("Deseja excluir este registro?", "Itens do Frigobar", Resposta::Nao)); });
    }

    void confere() override {
        exigeItemGravado(Itens);
        const Linha nome{{"NOME", EdtNome}};
        if (ficha.insere && !leLinha("SELECT 1 FROM FRIGOBAR WHERE COD_EMP = :CODEMP AND DESCRICAO = :NOME", nome).vazia())
            throw Recusa("Frigobar já está cadastrado. ", &EdtNome, "Atenção");
        edtFiltro.limpa();  // a list that hid the saved one would hand its items to another
    }

    // The base has gone back to the list.
    void gravado() override {
        const QScopedValueRollback semAlterar(voltandoAosItens, true);
        Manutencao.revela();
        Itens.novoItem();
    }

    void deixa(char porque) override {
        if (porque == 'E' && !leLinha("SELECT 1 FROM MESAS_ADICIONAIS WHERE " + igualdades(ficha.chave()), ficha.chave()).vazia())
            throw Recusa(
                "Frigobar está sendo utilizado!\nPara excluí-lo é necessário deletar este frigobar dos quartos. ", nullptr, "Atenção");
    }
};

static Tela tela = Tela::de<TfrmCadFrigobar>();
