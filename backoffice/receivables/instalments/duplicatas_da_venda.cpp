#include "duplicatas_da_venda.h"

#include "campos_e_colunas.h"
#include "core/common/money/como_listado.h"
#include "core/forms/pede.h"
#include "core/forms/tenta_escrever.h"
#include "duplicatas.h"

namespace receber {
namespace {

QString codigoENome(const Valor& codigo, const Valor& nome) { return codigo.nulo() ? "" : codigo.texto() + " - " + nome.texto(); }

}  // namespace

DuplicatasDaVenda::DuplicatasDaVenda(Lugar* lugar, TitulosDaVenda titulos)
    : titulos_(std::move(titulos)),
      EdtCodVenda(lugar, "Venda", {}, {.tamanho = 9, .colunas = 2}),
      BtnConfirma(lugar, "&OK", {},
          [this] {
              exige(!EdtCodVenda.vazio(), "Digite o código da venda", EdtCodVenda);
              carrega(EdtCodVenda.codigo());
          },
          {.naFolha = true}),
      EdtData(lugar, "Data Venda", {}, soLido()),
      EdtTotal(lugar, "Total Venda", {}, soLido(2)),
      EdtCupom(lugar, "Cupom Fiscal", {}, soLido(1)),
      EdtNota(lugar, "Nota Fiscal", {}, soLido(2)),
      EdtCliente(lugar, "Cliente", {}, soLido(6)),
      EdtTipoVenda(lugar, "Tipo de Venda", {}, soLido(3)),
      DBGrid(lugar,
          {{"PARC.", "PARCELA"}, {"EMISSÃO", "EMISSAO"}, {"VENCTO", "VENCIMENTO"}, {"VALOR", "VALOR"}, {"DOCUMENTO", "DOCUMENTO"},
              {"DUPLICATA", "CODIGO_DUPLICATA"}, {titulos_.tituloDaDescricao, "DESCRICAO"}},
          {.varias = true, .chave = titulos_.chave}),
      BtnTodas(lugar, "Selecionar Totas", {},
          [this] {
              DBGrid.vaiPara(0);
              DBGrid.selectAll();
          }),
      BtnDocumento(lugar, "&Num.Documento", {}, [this] { pedeDocumento(); }),
      BtnImprime(lugar, "&Impressão Duplicata", {}, [this] { imprime(); }, {.principal = true}),
      BtnAltera(lugar, "&Alterar Parcela", {}, [this] {
          Tela::executa(titulos_.editor, DBGrid.atual());
          rele();
      }) {
    EdtCodVenda.procuraCom("Consultar Venda", [this] { procura(); });
}

void DuplicatasDaVenda::procura() {
    const Linha escolhida = Tela::executa("TFrmConsVendas");
    if (escolhida.vazia()) return;
    EdtCodVenda = escolhida["COD_VEN"];
    EdtCodVenda.focaliza();
}

void DuplicatasDaVenda::carrega(int venda) {
    if (venda_["COD_VEN"] != venda) DBGrid.esvazia();
    le(venda);
}

void DuplicatasDaVenda::le(int venda) {
    comErro("Erro ao buscar os dados da venda", [&] {
        const Linha chave{{"COD_VEN", venda}};
        venda_ = leLinha(
            "SELECT V.COD_VEN, V.DATA_VEN, V.TOTAL_VEN, V.COD_CLI, V.COD_TPV, NULLIF(V.CUPOM_FISCAL_VEN, 0) CUPOM_FISCAL_VEN, C.NOME_CLI, "
            "T.NOME_TPV, N.NUMERO_NOTA_NF FROM VENDAS V JOIN CLIENTE C ON C.COD_CLI = V.COD_CLI "
            "LEFT JOIN TIPO_VENDA T ON T.COD_TPV = V.COD_TPV LEFT JOIN NOTA_FISCAL N ON N.COD_NF = V.COD_NF WHERE V.COD_VEN = :COD_VEN",
            chave);
        venda_.vazia() ? DBGrid.esvazia() : DBGrid.carrega(leTabela(titulos_.sql, chave));
    });
    EdtCodVenda = venda_["COD_VEN"];
    EdtData = venda_["DATA_VEN"];
    EdtTotal = venda_["TOTAL_VEN"];
    EdtCupom = venda_["CUPOM_FISCAL_VEN"];
    EdtNota = venda_["NUMERO_NOTA_NF"];
    EdtCliente = codigoENome(venda_["COD_CLI"], venda_["NOME_CLI"]);
    EdtTipoVenda = codigoENome(venda_["COD_TPV"], venda_["NOME_TPV"]);
    exige(!venda_.vazia(), "Venda não encontrada", EdtCodVenda);
    DBGrid.focaliza();
}

void DuplicatasDaVenda::acerta() {
    for (TBotao* botao : {&BtnTodas, &BtnDocumento, &BtnImprime, &BtnAltera}) botao->libera(DBGrid.indice() >= 0);
}

Linha DuplicatasDaVenda::chaveDe(const Linha& parcela) const {
    Linha chave;
    for (const QByteArray& coluna : titulos_.chave) chave.poe(coluna, parcela[coluna]);
    return chave;
}

void DuplicatasDaVenda::pedeDocumento() {
    const Linha parcela = DBGrid.atual();
    const auto digitado = pedeTexto("Número do Documento", "Documento", {.inicial = parcela["DOCUMENTO"], .tamanho = 20});
    if (!digitado) return DBGrid.focaliza();
    const Linha documento{{titulos_.colunaDoDocumento, digitado->trimmed().isEmpty() ? Valor() : digitado->trimmed()}};
    tentaEscrever(DBGrid.janela(), "Erro ao gravar o número do documento na parcela",
        [&](Transacao& t) { alteraSeComoListado(t, titulos_.tabela, chaveDe(parcela), {}, documento); });
    rele();
}

void DuplicatasDaVenda::imprime() {
    const std::vector<Linha> escolhidas = DBGrid.selecionadas();
    exige(!escolhidas.empty(), "Nenhuma parcela selecionada");
    std::vector<Duplicata> duplicatas;
    for (const Linha& parcela : escolhidas)
        if (const auto numero = numeraDuplicata(DBGrid.janela(), titulos_.numerador, chaveDe(parcela)))
            duplicatas.push_back({*numero, parcela["COD_CLI"].inteiro(), parcela["EMISSAO"].data(), parcela["VENCIMENTO"].data(),
                parcela["VALOR"].moeda(), venda_["TOTAL_VEN"].moeda(), titulos_.referencia(venda_, parcela, DBGrid.linhas())});
    rele();
    imprimeDuplicatas(duplicatas);
}

std::optional<int> numeraDuplicata(TForm& janela, const QString& numerador, const Linha& chave) {
    std::vector<Valor> argumentos;
    for (int i = 0; i < chave.tamanho(); ++i) argumentos.push_back(chave.em(i));
    int numero = 0;
    const auto numera = [&](Transacao& t) { numero = t.procedimento(numerador, argumentos)["COD_DUPLICATA"].inteiro(); };
    if (!tentaEscrever(janela, "erro incluindo número da duplicata", numera)) return {};
    return numero;
}

}  // namespace receber
