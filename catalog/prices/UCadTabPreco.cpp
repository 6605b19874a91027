#include "core/forms/ficha.h"
#include "core/routines/rotinas_de_busca.h"

// The own prices of one customer. Is given COD_CLI and NOME_CLI.
struct TFrmCadTabPreco : TForm {
    Janela janela{this, "Cadastro Tabela de Preço", 12};
    TAlignEdit EdtCodCli{this, "Código Cliente :", "", {.soLeitura = true}};
    TEdit EdtCliente{this, "Cliente: ", "", {.soLeitura = true, .colunas = 7}};
    TDBGrid DBGrid{this,
        {{"Cód. Barras", "COD_BARRA"}, {"Cód. Produto", "COD_PRODUTO"}, {"Descrição", "PRODUTO"},
            {.titulo = "Valor Venda", .campo = "VALOR_VENDA", .mascara = "R$ 0.00"}},
        {.linhas = 12, .chave = {"COD"}, .busca = "PRODUTO"}};
    TComboBox ComboLocalizar{this, "Localizar por :", "", {{"CODIGO DO PRODUTO"}, {"CODIGO DE BARRAS"}}, {.colunas = 2}};
    TEdit EdtCodigo{this, "Cód/Barras", "", {.tamanho = 14}};
    TEdit EdtDescricao{this, "Descrição", "", {.soLeitura = true, .colunas = 6}};
    TCurrencyEdit EdtValorNormal{this, "Valor Normal :", "", {.soLeitura = true}};
    TCurrencyEdit EdtValorCliente{this, "Valor P/ Cliente", "", {.semNegativo = true}};
    TBotao BtnAdicionar{this, "Adicionar", "", [this] { adiciona(); }, {.principal = true}};
    TBotao BtnExcluir{this, "Excluir Produto", "", [this] { exclui(); }};
    TBotao BtnTrocar{this, "Trocar Cliente", "", [this] { trocaCliente(); }, {.desiste = true}};
    TSair BtnSair{this};

    Linha produto;  // the one being entered

    TFrmCadTabPreco() {
        EdtCodigo.procuraCom("Consultar", [this] { consultaProduto(); });
        EdtCodigo.aoMudar([this] { mostraProduto({}); });
        EdtCodigo.aoSair([this] { localizaProduto(); });
        EdtValorCliente.tecla("Return", "Adicionar", [this] { BtnAdicionar.clica(); });
    }

    void abre(const Linha& cliente) override {
        EdtCodCli = cliente["COD_CLI"];
        EdtCliente = cliente["NOME_CLI"];
        recomeca();
    }

    void acerta() override { BtnExcluir.libera(DBGrid.indice() >= 0); }

    void trocaCliente() {
        if (const Linha outro = Tela::executa("TFrmConsCli"); !outro.vazia()) abre(outro);
    }

    void lista() { DBGrid.carrega(leTabela("SELECT * FROM CLIENTE_PRECO WHERE COD_CLIENTE = :C ORDER BY COD", {{"C", EdtCodCli}})); }

    void recomeca() {
        mostraProduto({});
        EdtCodigo.limpa();
        EdtCodigo.focaliza();
        lista();
    }

    void mostraProduto(const Linha& achado) {
        produto = achado;
        EdtDescricao = produto["NOME_PRO"];
        EdtValorNormal = produto["VALOR_PRO"];
        EdtValorCliente = produto["VALOR_PRO"];
    }

    // A barcode finds its product whatever was asked for, as in every product field.
    Linha produtoDigitado() const {
        const QString digitado = EdtCodigo.texto().trimmed();
        if (ComboLocalizar.indice() == 0) return Tela::consulta("TFrmConsProd")->acha(digitado);
        return leLinha(QString("SELECT * FROM PRODUTO WHERE COD_PRO = ") + produtoDaBarra, {{"T", digitado}});
    }

    void localizaProduto() {
        if (EdtCodigo.vazio()) return;
        comErro("Erro ao buscar Produto ", [this] { mostraProduto(produtoDigitado()); });
        if (!produto.vazia()) return;
        informa("Produto não localizado");
        EdtCodigo.focaliza();
    }

    void consultaProduto() {
        const Linha escolhido = Tela::executa("TFrmConsProd");
        if (escolhido.vazia()) return;
        mostraProduto(escolhido);
        EdtCodigo = produto[ComboLocalizar.indice() == 0 ? "COD_PRO" : "CODIGO_BARRA_PRO"];
        EdtValorCliente.focaliza();
    }

    // A row that exists keeps the names and the barcode it was made with.
    void adiciona() {
        exige(!produto.vazia(), "", EdtCodigo);
        const Linha chave{{"COD_CLIENTE", EdtCodCli}, {"COD_PRODUTO", produto["COD_PRO"]}};
        const bool jaTem = !leLinha("SELECT 1 FROM CLIENTE_PRECO WHERE " + igualdades(chave), chave).vazia();
        exigeDireito("C1024", jaTem ? 'A' : 'I');
        Linha nova{{"CLIENTE", EdtCliente.texto().left(60)}, {"COD_BARRA", produto["CODIGO_BARRA_PRO"]}, {"PRODUTO", produto["NOME_PRO"]},
            {"VALOR_VENDA", EdtValorCliente}};
        escreve([&](Transacao& t) {
            if (t.altera("CLIENTE_PRECO", {{"VALOR_VENDA", EdtValorCliente}}, chave) == 0) t.insere("CLIENTE_PRECO", nova.junta(chave));
        });
        recomeca();
        DBGrid.posiciona(chave);
    }

    void exclui() {
        exigeDireito("C1024", 'E');
        const Linha preco = DBGrid.atual();
        if (!pergunta("Confirma a Exclusão do produto: \n" + preco["PRODUTO"].texto(), "Confirmar exclusão")) return;
        escreve([&](Transacao& t) { t.exclui("CLIENTE_PRECO", {{"COD", preco["COD"]}}); });
        lista();
    }
};

static Tela tela = Tela::de<TFrmCadTabPreco>().exemplo([] { return leLinha("SELECT * FROM CLIENTE WHERE COD_CLI = 13"); });
