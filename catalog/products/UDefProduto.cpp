#include "composicao_do_kit.h"
#include "core/common/address/campos_de_pessoa.h"
#include "core/forms/nao_gravado.h"
#include "core/routines/codigos_do_produto.h"
#include "core/routines/rotinas_de_busca.h"
#include "pagina_nutricional.h"

// What is kept of a product outside its own row. Is given COD_PRO and NOME_PRO.
struct TFrmDefProduto : TForm, ComNaoGravado {
    Janela janela{this, "Produto [Especificações]", 9};
    TAlignEdit EdtCodigo{this, "Código", "", {.soLeitura = true}};
    TEdit EdtNome{this, "Produto", "", {.soLeitura = true, .colunas = 8}};

    Pagina Restaurante{this, "Restaurante"};
    Detalhe Locais{&Restaurante, "Locais de Impressão", "PRODUTO_REST_IMP",
        {.colunas = {{"Código", "COD_LOCAL"}, {"Local", "DESCRICAO"}},
            .sql =
                "SELECT I.*, L.DESCRICAO FROM PRODUTO_REST_IMP I JOIN REST_LOCAIS_IMP L ON L.COD = I.COD_LOCAL AND L.COD_EMP = I.COD_EMP",
            .erro = "Erro ao gravar o Local \nVerifique se está gravado",
            .confirma = "Confirma a Exclusão?",
            .erroExcluir = "Erro ao excluir",
            .edita = false}};
    TComboBox ComboLocal{&Locais, "Local", "COD_LOCAL", {}, {.falta = "Escolha o Local", .colunas = 6}};

    Pagina Fornecedor{this, "Fornecedor"};
    Detalhe Fornecedores{&Fornecedor, "", "PRODUTO_FORNECEDORES",
        {.colunas = {{"CÓD.", "COD_FOR"}, {"FORNECEDOR", "RAZAO_FOR"}},
            .sql = "SELECT P.*, F.RAZAO_FOR FROM PRODUTO_FORNECEDORES P JOIN FORNECEDOR F ON F.COD_FOR = P.COD_FOR",
            .erro = "Erro ao gravar o Fornecedor \nVerifique se está gravado",
            .confirma = "Confirma a Exclusão do Fornecedor?",
            .erroExcluir = "Erro ao excluir o Fornecedor",
            .edita = false}};
    TCodigo EdtCodFor{&Fornecedores, "Cod.Forn.", "COD_FOR", "TFrmConsFor",
        {.falta = "Digite o código do Fornecedor", .colunas = 6, .naoCadastrado = "Fornecedor não cadastrado"}};

    PaginaNutricional Nutricao{this};

    Pagina Composicao{this, "Composição"};
    ComposicaoDoKit Componentes{&Composicao};

    Pagina AliquotaEstado{this, "Aliquota Estado"};
    Detalhe Aliquotas{&AliquotaEstado, "", "ALIQUOTA_PRODUTO_ESTADO",
        {.colunas = {{"ESTADO", "ESTADO"}, {"CFOP", "COD_CFO"}, {"ALIQUOTA(%)", "ALIQUOTA"}, {"VR.AGREG.(%)", "VR_AGREGADO"},
             {"CST", "CST"}},
            .erro = "Erro ao gravar a Alíquota do Estado \nVerifique se está gravado",
            .confirma = "Confirma a Exclusão?",
            .erroExcluir = "Erro ao excluir",
            .edita = false}};
    TComboBox ComboEstado{&Aliquotas, "Estado", "ESTADO", siglasDosEstados(), {.falta = "Escolha o Estado", .colunas = 1}};
    TCodigo EdtCFOP{&Aliquotas, "CFOP", "COD_CFO", "TFrmConsCFOP", {.falta = "Digite o CFOP", .colunas = 2}};
    TCurrencyEdit EdtAliquota{&Aliquotas, "Alíquota (%)", "ALIQUOTA", {.falta = "Digite a alíquota"}};
    TCurrencyEdit EdtAgregado{&Aliquotas, "Vr.Agregado(%)", "VR_AGREGADO"};
    TEdit EdtCST{&Aliquotas, "CST", "CST", {.falta = "Digite o CST", .letras = Op::SoDigitos}};

    TSair BtnSair{this};

    TFrmDefProduto() {
        Aliquotas.mantem({&EdtCFOP, &EdtAgregado, &EdtCST});
        confereCst(EdtCST);
        Aliquotas.confere([this] {
            const QString recusa = recusaDoCfopDeVenda(EdtCFOP.codigo(), MovimentoMesmoUF(ComboEstado.texto()));
            exige(recusa.isEmpty(), recusa, EdtCFOP);
        });
    }

    void abre(const Linha& produto) override {
        EdtCodigo = produto["COD_PRO"];
        EdtNome = produto["NOME_PRO"];
        ComboLocal.itens(TComboBox::de(leTabela("SELECT COD, DESCRICAO FROM REST_LOCAIS_IMP WHERE COD_EMP = :CODEMP ORDER BY COD")));

        Locais.liga({{"COD_PRO", EdtCodigo}, {"COD_EMP", sessao().iEmp}});
        for (Detalhe* detalhe : {&Fornecedores, &Aliquotas}) detalhe->liga({{"COD_PRO", EdtCodigo}});
        Componentes.doProduto(EdtCodigo);
        Nutricao.doProduto(EdtCodigo);
        ComboLocal.focaliza();
    }

    void acerta() override {
        Nutricao.acerta();
        anuncia(Composicao.atual() ? Componentes.aviso() : "");
    }

    bool naoGravado() const override {
        return Nutricao.naoGravada() || std::ranges::any_of(membros<Detalhe>(), [](const Detalhe* d) { return d->ficha.mexida(); });
    }
    void fecha() override {
        if (naoGravado()) exigeDesistencia();
    }
};

static Tela tela = Tela::de<TFrmDefProduto>().exemplo([] { return leLinha("SELECT * FROM PRODUTO WHERE COMPOSICAO_VENDA = 1"); });
