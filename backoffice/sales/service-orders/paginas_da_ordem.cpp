#include "paginas_da_ordem.h"

#include <QRegularExpression>

#include "backoffice/sales/printing/venda_gravada.h"
#include "core/common/money/confirmacao.h"
#include "status_da_ordem.h"

namespace vendas {

namespace {

// After the code the keyboard stands behind the product's name. What is typed there after a blank belongs to it: "PNEU ARO 14".
QString duvidaDaDescricao(const QString& nome, const QString& descricao) {
    static const QRegularExpression quantidade(R"(^\d+([.,]\d+)?$)");
    const QString acrescentado = descricao.mid(nome.size());
    if (nome.isEmpty() || !descricao.startsWith(nome, Qt::CaseInsensitive) || !quantidade.match(acrescentado).hasMatch()) return {};
    return acrescentado + " foi digitado na descrição, e não na quantidade. Confirma?";
}

}  // namespace

DadosDaOrdem::DadosDaOrdem(Lugar* lugar, const OpcoesDaEstacao& opcoes)
    : Pagina(lugar, "Ordem de serviço"), lavanderia(opcoes.AtivaLavanderia) {
    TComboBox::Itens status;
    for (const auto* escolha : {&os::aberta, &os::orcamento, &os::aguardando, &os::autorizada, &os::naoAutorizada, &os::pronta})
        status.push_back({escolha->nome});
    if (!opcoes.ControlaEstoqueOS) status.push_back({os::prontaParaFinalizar.nome});
    ComboStatus.itens(status);
    EdtCodCli.aoAchar([this](const Linha& cliente) { EdtCliente = cliente["NOME_CLI"]; });

    if (lavanderia) EdtOrcamento.rotula("Previsão de entrega :");
    for (Campo* campo : {&EdtModelo, &EdtMarca, &EdtSerie}) campo->mostra(opcoes.AtivaConserto && !lavanderia);
    for (Campo* campo : std::initializer_list<Campo*>{&EdtCarroModelo, &EdtCarroMarca, &EdtPlaca, &EdtAno, &EdtCodRetorno, &RdgRetorno})
        campo->mostra(!lavanderia);
}

std::vector<ColunaDaGrade> colunasDosItens() {
    const QString reais = "R$ 0.00";
    return {{"Código", "COD_PROD"}, {"Descrição", "DESCRICAO"}, {"Unid.", "UNID"}, {"Quant.", "QUANT", 0, ",#0.000"},
        {"Valor Unid.", "VALOR_UNID", 0, reais}, {"Desconto", "DESCONTO", 0, reais}, {"Total", "VALOR_TOTAL", 0, reais},
        {"Cobrar", "COBRAR"}};
}

QColor fundoDoItem(const Linha& item) { return item["COBRAR"].sim() ? QColor(215, 255, 225) : Qt::white; }

ItensDaOrdem::ItensDaOrdem(Lugar* lugar, bool controlaEstoque)
    : Detalhe(lugar, "", "PXO_ORDEM_ITENS",
          {.colunas = colunasDosItens(),
              .erro = "Erro ao inserir item!",
              .confirma = "",
              .erroExcluir = "Erro ao excluir item!",
              .edita = false,
              .ligacao = {{"COD_OS", "COD"}}}) {
    DBGrid.corDoFundo = fundoDoItem;
    EdtCodProd.aoAchar([this](const Linha& produto) {
        EdtDescricao = produto["NOME_PRO"];
        EdtUnid = produto["UND_SAIDA"];
        EdtValor = produto["VALOR_PRO"];
        for (Campo* campo : std::initializer_list<Campo*>{&EdtQuant, &EdtDesconto, &CheckCobrar}) campo->limpa();
    });
    EdtDescricao.confirma([this] { return duvidaDaDescricao(EdtCodProd["NOME_PRO"].texto(), EdtDescricao.texto()); });
    EdtQuant.confere([this] { return EdtQuant == 0 ? "Digite a Quantidade" : recusaDoValor(EdtQuant); });
    EdtValor.confere([this] { return recusaDoValor(EdtValor); });
    EdtValor.confirma([this] { return duvidaDoPrecoDoItem(EdtValor, EdtQuant, ficha.lida, EdtCodProd.linha()); });
    const auto exigeDescontoCoberto = [this] {
        exige(EdtDesconto <= EdtQuant * EdtValor, "O desconto não pode ser maior que o valor do item", EdtDesconto);
    };
    EdtDesconto.aoSair(exigeDescontoCoberto);
    confere([this, exigeDescontoCoberto] {
        exige(EdtValor > 0, "Digite o Valor Unitário", EdtValor);
        exigeDescontoCoberto();
    });
    calculadas([controlaEstoque] { return Linha{{"CONTROLA_ESTOQUE", controlaEstoque ? "S" : "N"}}; });
}

void ItensDaOrdem::acerta() {
    const Decimal total = EdtQuant * EdtValor - EdtDesconto;
    EdtTotal = total.abs() < Edicao::comoCodigo ? total : Decimal();  // a barcode is only refused when its field is left
}

HistoricoDaOrdem::HistoricoDaOrdem(Lugar* lugar)
    : Detalhe(lugar, "", "PXO_ORDEM_HISTORICO",
          {.colunas = {{"Data da inclusão", "DATA"}, {"Descrição", "DESCRICAO"}},
              .erro = "Erro ao adicionar evento!",
              .confirma = "",
              .erroExcluir = "Erro ao deletar evento!",
              .edita = false,
              .ligacao = {{"COD_OS", "COD"}}}) {
    confereExclusao([] { exige(!Tela::executa("TfrmDeletaOS", {{"TITULO", "Excluir Histórico"}}).vazia()); });
}

}  // namespace vendas
