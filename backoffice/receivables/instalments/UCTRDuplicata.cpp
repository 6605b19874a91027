#include "campos_e_colunas.h"
#include "core/reports/lista_impressa.h"
#include "duplicatas.h"
#include "duplicatas_da_venda.h"
#include "parcela.h"

using namespace receber;

namespace {

constexpr char parcelasDaVenda[] =
    "SELECT R.*, R.PARCELA_CTR PARCELA, R.DATA_CTR EMISSAO, R.VENCTO_CTR VENCIMENTO, R.VALOR_CTR VALOR, R.NUMDOCUMENTO_CTR DOCUMENTO, "
    "C.NOME_CLI, C.ENDRES_CLI, C.NUMRES_CLI, C.BAIRES_CLI, C.CIDRES_CLI, C.CEPRES_CLI, C.ESTRES_CLI, C.CNPJ_CLI, C.DOC_CLI, "
    "C.INSC_ESTADUAL, C.FJ_CLI, L.DESCRICAO, E.FANTASIA_EMP FROM PARCELAS_A_RECEBER R LEFT JOIN CLIENTE C ON C.COD_CLI = R.COD_CLI "
    "LEFT JOIN CLASSIFICACAO_CONTAS_RECEBER L ON L.CODIGO = R.CODIGO_CLASSIFICACAO LEFT JOIN EMPRESA E ON E.COD_EMP = R.COD_EMP "
    "WHERE R.COD_VENDA = :COD_VEN ORDER BY R.COD_CTR, R.SEQUENCIA_CTR";

int ultimaParcela(const Tabela& parcelas) {
    int ultima = 0;
    for (const Linha& parcela : parcelas) ultima = std::max(ultima, parcela["PARCELA"].inteiro());
    return ultima;
}

QString referencia(const Linha& venda, const Linha& parcela, const Tabela& todas) {
    const bool temNota = !venda["NUMERO_NOTA_NF"].vazio();
    const Valor& numero = venda[temNota ? "NUMERO_NOTA_NF" : "CUPOM_FISCAL_VEN"];
    if (numero.vazio()) return {};
    return QString("%1-%2-%3/%4")
        .arg(temNota ? "NF" : "C", numero.texto().rightJustified(6, '0'), parcela["PARCELA"].texto())
        .arg(ultimaParcela(todas));
}

Relatorio carne(const Linha& venda, Tabela parcelas) {
    const int quantas = ultimaParcela(parcelas);
    for (int i = 0; i < parcelas.tamanho(); ++i)
        parcelas.altera(i,
            {{"COD_AUT", i + 1}, {"DTPAGTO_CTR", {}}, {"TOTAL_VEN", venda["TOTAL_VEN"]}, {"VIA", "1ª VIA"}, {"NUMERO_PARCELAS", quantas}});
    const Tabela itens = leTabela(
        "SELECT I.COD_PRO, P.NOME_PRO, I.QUANT, I.VALOR, V.TOTAL_VEN FROM VENDAS V JOIN ITENS_VENDA I ON I.COD_VEN = V.COD_VEN "
        "JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO WHERE V.COD_VEN = :COD_VEN AND I.CANCELADO = 0 ORDER BY I.ORDEM",
        venda);
    Relatorio relatorio("Report\\carne.fr3");
    relatorio.dados("PARCELAS", std::move(parcelas)).dados("ITENSVENDA", itens);
    return relatorio;
}

}  // namespace

struct TFrmCTRDuplicata : TForm {
    Janela janela{this, "Contas a Receber [Duplicata]", 10};

    Pagina Vendas{this, "Vendas"};
    DuplicatasDaVenda daVenda{&Vendas, {"CONTAS_RECEBER", {"COD_CTR", "SEQUENCIA_CTR"}, "NUMDOCUMENTO_CTR", parcelasDaVenda, "TIPO",
                                           "SP_DUPLICATA", "TFrmAlteraParcela", referencia}};
    TBotao BtnCarne{
        &Vendas, "&Gerar Carnê", "", [this] { imprimeRelatorio(carne(daVenda.venda(), daVenda.DBGrid.linhas()), ListaImpressa::NaTela); }};

    Ficha avulsa;
    Pagina Avulsa{this, "Avulsa", &avulsa};
    TAlignEdit EdtCodCTR{&Avulsa, "Código", "COD_CTR", {.tamanho = 9}};
    TAlignEdit EdtSeqCTR{&Avulsa, "Seq.", "SEQUENCIA_CTR", {.tamanho = 4}};
    TBotao BtnOKCTR{&Avulsa, "&OK", "", [this] { leAvulsa(); }};
    TAlignEdit EdtParcela{&Avulsa, "Parcela", "PARCELA_CTR", {.soLeitura = true, .colunas = 1, .novaLinha = true}};
    TAlignEdit EdtCodCli{&Avulsa, "Cliente", "COD_CLI", soLido()};
    TEdit EdtNomeCli{&Avulsa, "Nome", "NOME_CLI", soLido(6)};
    TDateEdit EdtEmissao{&Avulsa, "Emissão", "DATA_CTR", {.soLeitura = true, .colunas = 1, .novaLinha = true}};
    TDateEdit EdtVencimento{&Avulsa, "Vencimento", "VENCTO_CTR", soLido()};
    TEdit EdtDocumento{&Avulsa, "Documento", "NUMDOCUMENTO_CTR", soLido(3)};
    TCurrencyEdit EdtValor{&Avulsa, "Valor", "VALOR_CTR", soLido(2)};
    TAlignEdit EdtDuplicata{&Avulsa, "Duplicata", "CODIGO_DUPLICATA", soLido()};
    TBotao BtnImprimeAvulsa{&Avulsa, "&Impressão Duplicata", "", [this] { imprimeAvulsa(); }, {.principal = true, .novoGrupo = true}};
    TBotao BtnLancamento{&Avulsa, "Lançamento", "", "TFrmLancContasReceber"};
    TSair BtnSair{this};

    TFrmCTRDuplicata() {
        for (Campo* campo : {&EdtCodCTR, &EdtSeqCTR}) campo->tecla("F2", "Consultar Venda", [this] { daVenda.procura(); });
    }

    void acerta() override {
        daVenda.acerta();
        BtnCarne.libera(daVenda.DBGrid.indice() >= 0);
    }

    void demonstra() override {
        acao([this] { daVenda.carrega(1); });
    }

    bool leAvulsa() {
        if (EdtCodCTR.vazio() || EdtSeqCTR.vazio()) return false;
        Linha parcela;
        comErro("Erro ao buscar o lançamento", [&] {
            parcela = leLinha(
                "SELECT R.*, C.NOME_CLI FROM PARCELAS_A_RECEBER R JOIN CLIENTE C ON C.COD_CLI = R.COD_CLI "
                "WHERE R.COD_CTR = :COD_CTR AND R.SEQUENCIA_CTR = :SEQUENCIA_CTR",
                avulsa.valores());
        });
        avulsa.mostra(parcela);
        if (parcela.vazia()) EdtCodCTR.focaliza();
        return !parcela.vazia();
    }

    // Read again, or a code typed after "OK" would be printed with another's figures.
    void imprimeAvulsa() {
        if (!leAvulsa()) return;
        const auto numero = numeraDuplicata(*this, "SP_DUPLICATA", chaveDaParcela(avulsa.lida));
        if (!numero) return;
        EdtDuplicata = *numero;
        imprimeDuplicatas(
            {{*numero, EdtCodCli.codigo(), EdtEmissao.data(), EdtVencimento.data(), EdtValor, EdtValor, EdtDocumento.texto()}});
    }
};

static Tela tela = Tela::de<TFrmCTRDuplicata>();
