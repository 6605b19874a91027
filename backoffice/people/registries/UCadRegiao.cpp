#include "core/forms/ficha.h"

struct TfrmCadRegiao : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Região", "REGIAO", "C1029", {.erro = "Erro ao Gravar a Região"}};

    Pagina Regiao{this, "Região"};
    TAlignEdit cod{&Regiao, "Código", "COD"};
    TEdit EdtNome{&Regiao, "Descrição :", "DESCRICAO", {.obrigatorio = true, .colunas = 5}};

    Pagina Cidades{this, "Cidades"};
    TRotulo Aviso{&Cidades, "Você precisa estra com uma região em edição"};
    TBotao BtnNovaCidade{&Cidades, "Nova Cidade", "", [this] { incluiCidade(); }};
    TBotao BtnExcluiCidade{&Cidades, "Excluir Cidade", "", [this] { excluiCidade(); }};
    TDBGrid DBGrid{&Cidades, {{"Cód. Município", "COD_MUNICIPIO"}, {"Município", "DESCRICAO"}}, {.chave = {"COD_MUNICIPIO"}}};

    void novo() override { EdtNome.focaliza(); }
    void alterando() override { listaCidades(); }
    // The next new region may get this code.
    void exclui(Transacao& t) override { t.altera("VENDEDOR", {{"COD_REGIAO", Valor()}}, {{"COD_REGIAO", cod}}); }
    bool confirmaExclusao() override {
        return pergunta("Tem certeza que deseja excluir este registro?", "Cadastro de Região", Resposta::Nao);
    }
    void acerta() override {
        BtnExcluir.libera(modo == G);
        for (Peca* peca : Cidades.pecas()) peca->mostra(modo == A);
        Aviso.mostra(modo != A);
        BtnExcluiCidade.libera(DBGrid.indice() >= 0);
    }

    void listaCidades() { DBGrid.carrega(leTabela("SELECT * FROM REGIAO_CIDADES WHERE COD_REGIAO = :R ORDER BY DESCRICAO", {{"R", cod}})); }

    void incluiCidade() {
        const Linha municipio = Tela::executa("TFrmConsMunicipios");
        if (municipio.vazia()) return;
        const Linha chave{{"COD_REGIAO", cod}, {"COD_MUNICIPIO", municipio["CODIGO_MUNICIPIO"]}};
        comErro("Erro ao Incluir a Cidade", [&] {
            escreve([&](Transacao& t) {
                exige(t.linha("SELECT 1 FROM REGIAO_CIDADES WHERE " + igualdades(chave), chave).vazia(), "Cidade já incluída nesta região");
                t.insere("REGIAO_CIDADES", Linha(chave).poe("DESCRICAO", municipio["DESCRICAO"]));
            });
        });
        listaCidades();
        DBGrid.posiciona(chave);
    }

    void excluiCidade() {
        const Linha chave{{"COD_REGIAO", cod}, {"COD_MUNICIPIO", DBGrid.atual()["COD_MUNICIPIO"]}};
        comErro("Erro ao Excluir a Cidade", [&] { escreve([&](Transacao& t) { t.exclui("REGIAO_CIDADES", chave); }); });
        listaCidades();
    }
};

static Tela telas[] = {Tela::de<TfrmCadRegiao>(), {"TfrmConsRegiao", {"Consulta Região", "REGIAO", "COD", "DESCRICAO",
                                                                         {.naoCadastrado = "Região não Encontrada",
                                                                             .cadastro = "TfrmCadRegiao",
                                                                             .colunas = {{"Código", "COD"}, {"Descrição", "DESCRICAO"}},
                                                                             .modos = {{"Palavra Chave", "DESCRICAO LIKE :T", "COD"}}}}}};
