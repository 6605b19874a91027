#include "core/forms/andamento.h"
#include "core/forms/ficha.h"
#include "selecao_de_produtos.h"

// Is given PRODUTOS, and the classification to begin with.
struct TFrmAlterarSecao : TFrmDialogo {
    Janela janela{this, "Alterar Seção/Setor Estoque"};
    TCodigo EdtCodSec{this, "Cod.Seção", "COD_SEC", "TFrmConsSecao", {.falta = "Seção não Cadastrada", .colunas = 6}};
    TCodigo EdtCodGrupo{this, "Cod.Grupo", "COD_GRUPO", "TFrmConsGrupo", {.colunas = 6, .dentro = {&EdtCodSec}}};
    TCodigo EdtCodSub{this, "SubGrupo", "SUB_GRUPO", "TFrmConsSubGrupo", {.colunas = 6, .dentro = {&EdtCodSec, &EdtCodGrupo}}};
    TCodigo EdtCodSetor{
        this, "Setor Estoque", "CODIGO_SETOR_ESTOQUE", "TFrmConsSetorEstoque", {.falta = "Setor não Cadastrado", .colunas = 6}};

    SelecaoDeProdutos produtos;

    void abre(const Linha& valores) override {
        TFrmDialogo::abre(valores);
        produtos = SelecaoDeProdutos(valores);
        anuncia(produtos.resumo());
    }

    // All four codes are written, also to who came for one of them.
    QString destino() const {
        QStringList nomes;
        for (const TCodigo* parte : {&EdtCodSec, &EdtCodGrupo, &EdtCodSub})
            if (!parte->vazio()) nomes << parte->nome();
        const auto quantos = produtos.codigos().size();
        return (quantos == 1 ? "O produto fica em " : QString("Os %1 produtos ficam em ").arg(quantos)) + nomes.join(", ") + '.';
    }

    Linha confirma() override {
        produtos.exigeAlgum();
        if (!pergunta(destino() + "\nConfirma a Atualização da Seção?", "Atenção")) {
            conclui();
            throw Recusa();
        }
        const Linha classificacao = ficha.valores();
        const AndamentoNaTela andamento(*this);
        trabalhaAoFundo([&] { produtos.altera(classificacao, andamento); });
        return classificacao;
    }
};

static Tela tela =
    Tela::de<TFrmAlterarSecao>().exemplo([] { return leLinha("SELECT P.*, '1,2' PRODUTOS FROM PRODUTO P WHERE COD_PRO = 1"); });
