#include "core/forms/andamento.h"
#include "core/forms/ficha.h"
#include "core/routines/codigos_do_produto.h"
#include "selecao_de_produtos.h"

namespace {

// The taxation of the sales to one kind of customer in one place.
struct TributacaoDaVenda {
    TCodigo icms, cfop;
    TEdit cst;

    TributacaoDaVenda(Lugar* lugar, const QString& sufixo, const QString& titulo = {})
        : icms(lugar, sufixo.startsWith("CF") ? "Grupo de ICMS Consumidor Final" : "Grupo de ICMS Contribuinte", "ICMS_" + sufixo,
              "TFrmConsGRP", {.colunas = 4, .grupo = titulo, .naoCadastrado = "Grupo de ICMS não Cadastrado"}),
          cfop(lugar, "CFOP", "CFOP_VENDAS_" + sufixo, "TFrmConsCFOP", {.colunas = 4}),
          cst(lugar, sufixo.startsWith("CF") ? "CST PF" : "CST PJ", "CST_" + sufixo, {.tamanho = 3, .letras = Op::SoDigitos}) {
        confereCodigosDaVenda(cfop, cst, sufixo.endsWith("EST"));
    }
};

}  // namespace

// Is given PRODUTOS. Its two halves are written apart, each by its own button.
struct TFrmAlterarGRP : TForm {
    Janela janela{this, "Alterar Grupo de ICMS", 9};
    TributacaoDaVenda vendas[4]{
        {this, "CONT_EST", "Vendas no Estado"}, {this, "CF_EST"}, {this, "CONT_FORA", "Vendas fora do Estado"}, {this, "CF_FORA"}};
    TBotao BtnOKGRP{
        this, "&OK", "", [this] { alteraVendas(); }, {.naFolha = true, .novoGrupo = true, .dica = "Grava os grupos de ICMS, CFOP e CST"}};

    TCheckBox CheckPisCofins{
        this, "Isento Pis/Cofins", "ISENTO_PIS_COFINS_PRO", {.grupo = "Impostos Federais/Outras Despesas", .novaLinha = true}};
    TCurrencyEdit EdtAliqPis{this, "Pis (%)", "ALIQUOTA_PIS"};
    TCurrencyEdit EdtAliqCofins{this, "Cofins (%)", "ALIQUOTA_COFINS"};
    TCurrencyEdit EdtAliqIR{this, "IR (%)", "ALIQUOTA_IR"};
    TCurrencyEdit EdtAliqCSLL{this, "Cont.Social (%)", "ALIQUOTA_CSLL"};
    TCurrencyEdit EdtAliqOutras{this, "Outras Desp.(%)", "ALIQUOTA_OUTRAS"};
    TBotao BtnOKImpostos{
        this, "O&K", "", [this] { alteraImpostos(); }, {.naFolha = true, .novoGrupo = true, .dica = "Grava os impostos federais"}};
    TSair BtnCancelar{this, "&Cancelar"};

    SelecaoDeProdutos produtos;

    TFrmAlterarGRP() {
        CheckPisCofins.aoMudar([this] {
            if (!CheckPisCofins) return EdtAliqPis.focaliza();
            EdtAliqPis = 0;
            EdtAliqCofins = 0;
        });
    }

    void abre(const Linha& valores) override {
        produtos = SelecaoDeProdutos(valores);
        anuncia(produtos.resumo());
    }

    void acerta() override {
        EdtAliqPis.libera(!CheckPisCofins);
        EdtAliqCofins.libera(!CheckPisCofins);
    }

    void alteraVendas() {
        std::vector<Campo*> campos;
        for (TributacaoDaVenda& venda : vendas) campos.insert(campos.end(), {&venda.icms, &venda.cfop, &venda.cst});
        exige(std::ranges::none_of(campos, &Campo::vazio), "Verifique se os campos, tem que preencher todos", vendas[0].icms);
        // A company of the Simples Nacional states the CSOSN, which is not shown here. It follows the retained tax; any other stays.
        const QString csosn = csosnDaVenda(vendas[1].cfop.codigo());
        altera("Confirma a Atualização do Grupo de ICMS?", campos,
            csosn == "500" ? "CSOSN = '500'" : "CSOSN = IIF(COALESCE(CSOSN, '') IN ('', '500'), '" + csosn + "', CSOSN)");
    }

    void alteraImpostos() {
        altera("Confirma a Atualização dos Impostos?",
            {&CheckPisCofins, &EdtAliqPis, &EdtAliqCofins, &EdtAliqIR, &EdtAliqCSLL, &EdtAliqOutras}, cstsDoPisCofins());
    }

    // An invoice declares a rate only under a taxed CST, and that of a company of the Simples Nacional declares none.
    QString cstsDoPisCofins() const {
        QStringList trocas;
        for (const auto& [cst, aliquota] : {std::pair("CST_PIS", &EdtAliqPis), {"CST_COFINS", &EdtAliqCofins}}) {
            if (sessao().iTipoEmp == 0 || (!CheckPisCofins && *aliquota <= 0)) continue;
            trocas << QString(CheckPisCofins ? "%1 = IIF(%1 = '01', '07', %1)" : "%1 = IIF(%1 = '07', '01', %1)").arg(cst);
        }
        return trocas.join(", ");
    }

    void altera(const QString& confirmacao, const std::vector<Campo*>& campos, const QString& calculada = {}) {
        produtos.exigeAlgum();
        if (!pergunta(confirmacao, "Atenção")) return;
        Linha colunas;
        for (const Campo* campo : campos)
            colunas.poe(campo->coluna(), campo->valor().tipo() == Valor::Texto ? campo->texto().trimmed() : campo->valor());
        const AndamentoNaTela andamento(*this);
        trabalhaAoFundo([&] { produtos.altera(colunas, andamento, calculada); });
        anuncia("Produtos atualizados: " + QString::number(produtos.codigos().size()));
    }
};

static Tela tela = Tela::de<TFrmAlterarGRP>().exemplo([] { return Linha{{"PRODUTOS", "1,2"}}; });
