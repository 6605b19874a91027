#include "comissoes.h"
#include "core/forms/telas.h"

// Is given the seller's row. What is added and deleted is stored together when the window closes.
struct TfrmCadComissosXDescontos : TForm {
    Janela janela{this, "Cadastro Comissões X Desconto", 5};
    TEdit EdtVendedor{this, "Vendedor", "", {.soLeitura = true, .colunas = 5}};
    TCurrencyEdit EdtDesconto{this, "Desconto ( % ) :", "", {.colunas = 2}};
    TCurrencyEdit EdtComissao{this, "Comissão ( % ) :", "", {.colunas = 2}};
    TBotao BtnIncluir{this, "&Incluir", "", [this] { inclui(); }, {.naFolha = true}};
    TDBGrid DBGrid{this, {{.titulo = "Desconto ( % )", .campo = "PORC_DESCONTO", .largura = 30, .mascara = "0.00 %"},
                             {.titulo = "Comissão ( % )", .campo = "PORC_COMISSAO", .mascara = "0.00 %"}}};
    TBotao BtnExcluir{this, "&Excluir", "", [this] { exclui(); }};
    TSair BtnSair{this};
    Valor cod_vend;
    std::vector<Valor> excluidas;

    TfrmCadComissosXDescontos() {
        for (TCurrencyEdit* campo : {&EdtDesconto, &EdtComissao})
            campo->confere([campo] { return campo->quantia() > 100 ? "O percentual não pode ser maior que 100" : ""; });
    }

    void abre(const Linha& vendedor) override {
        cod_vend = vendedor["COD_VEND"];
        EdtVendedor = QString(cod_vend.texto() + " - " + vendedor["NOME_VEND"].texto());
        DBGrid.carrega(leTabela(vendas::faixasDoVendedor, vendedor));
    }

    void acerta() override { BtnExcluir.libera(DBGrid.indice() >= 0); }

    void inclui() {
        confereCampos();
        if (EdtDesconto <= 0 || EdtComissao <= 0) return;
        const Linha nova{{"PORC_DESCONTO", EdtDesconto}, {"PORC_COMISSAO", EdtComissao}};
        Tabela faixas = DBGrid.linhas();
        faixas.acrescenta(nova);
        faixas.ordena({"PORC_DESCONTO"});
        DBGrid.carrega(faixas);
        DBGrid.posiciona(nova);
        EdtDesconto = 0;
        EdtComissao = 0;
        EdtDesconto.focaliza();
    }

    void exclui() {
        if (const Valor codigo = DBGrid.atual()["COD"]; !codigo.nulo()) excluidas.push_back(codigo);
        DBGrid.remove(DBGrid.indice());
    }

    void grava(Transacao& t) const {
        for (const Valor& codigo : excluidas) t.exclui("VENDEDOR_DESC_COMISSAO", {{"COD_VEND", cod_vend}, {"COD", codigo}});
        for (const Linha& faixa : DBGrid.linhas())
            if (faixa["COD"].nulo())
                t.insere("VENDEDOR_DESC_COMISSAO",
                    {{"COD_VEND", cod_vend}, {"PORC_DESCONTO", faixa["PORC_DESCONTO"]}, {"PORC_COMISSAO", faixa["PORC_COMISSAO"]}});
    }

    void fecha() override {
        try {
            escreve([this](Transacao& t) { grava(t); });
        } catch (const Erro& erro) {
            relata(erro, classe());
            exige(pergunta("As faixas não foram gravadas. Sair assim mesmo?", {}, Resposta::Nao));
        }
    }
};

static Tela tela = Tela::de<TfrmCadComissosXDescontos>().exemplo([] { return leLinha("SELECT * FROM VENDEDOR WHERE COD_VEND = 2"); });
