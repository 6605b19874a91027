#include "consulta_de_contas.h"

#include <QAction>

#include "core/forms/leitura_filtrada.h"
#include "lista_de_itens.h"
#include "platform/base/texto.h"
#include "pos/documents/accounts/conta.h"

namespace pos {

namespace {

StatusDaConta statusDe(const Linha& conta) { return StatusDaConta(conta["STATUS"].inteiro()); }

QString nomeDoStatus(const Linha& conta) {
    using enum StatusDaConta;
    static const QMap<StatusDaConta, QString> nomes{
        {Aberta, "ABERTA"}, {Fechada, "FECHADA"}, {Cancelada, "CANCELADA"}, {EmEntrega, "EM ENTREGA"}};
    return nomes.value(statusDe(conta));
}

// The hours count on beyond a day.
QString duracao(const QDateTime& inicio, const QDateTime& fim) {
    if (!inicio.isValid() || !fim.isValid()) return {};
    const qint64 segundos = std::max<qint64>(inicio.secsTo(fim), 0);
    return comZeros(segundos / 3600, 2) + ':' + comZeros(segundos / 60 % 60, 2) + ':' + comZeros(segundos % 60, 2);
}

QString tempo(const Linha& conta) {
    const auto momento = [&](const QByteArray& de) { return QDateTime(conta["DATA_" + de].data(), conta["HORA_" + de].hora()); };
    switch (statusDe(conta)) {
        case StatusDaConta::Aberta:
            return duracao(momento("ABERTURA"), QDateTime::currentDateTime());
        case StatusDaConta::Fechada:
        case StatusDaConta::Cancelada:
            return duracao(momento("ABERTURA"), momento("FECHAMENTO"));
        case StatusDaConta::EmEntrega:
            return duracao(momento("ENTREGA"), QDateTime::currentDateTime());
        default:
            return {};
    }
}

ConsultaDeContas::Declaracao comAsSituacoesComuns(ConsultaDeContas::Declaracao declaracao) {
    const QString noPeriodo = " AND C.DATA_FECHAMENTO BETWEEN :DATAINI AND :DATAFIN";
    declaracao.situacoes.insert(declaracao.situacoes.begin(),
        {{"&Abertas", "C.STATUS = 0"}, {"&Fechadas", "C.STATUS = 1" + noPeriodo}, {"&Canceladas", "C.STATUS = 2" + noPeriodo}});
    return declaracao;
}

std::vector<ColunaDaGrade> colunasDasContas(std::vector<ColunaDaGrade> colunas) {
    colunas.insert(
        colunas.end(), {{"CLIENTE", "NOME_CLI"}, {"TELEFONE", "TELRES_CLI", 16}, {"DT. ABERTURA", "DATA_ABERTURA"},
                           {"HR. ABERTURA", "HORA_ABERTURA", 10, "hh:nn:ss"}, {.titulo = "TEMPO", .largura = 10, .texto = tempo},
                           {"TOTAL", "TOTAL", 12, mascaraDeDinheiro}, {.titulo = "STATUS", .largura = 12, .texto = nomeDoStatus}});
    return colunas;
}

}  // namespace

ConsultaDeContas::ConsultaDeContas(Declaracao propria)
    : declaracao(comAsSituacoesComuns(std::move(propria))),
      janela(this, declaracao.titulo, 12),
      botoes(criaBotoes()),
      DBGrid(this, colunasDasContas(declaracao.primeiras), {.linhas = 7, .chave = {"CODIGO"}, .busca = "NOME_CLI"}),
      DBGridItens(this,
          {{"ITEM", "ORDEM"}, {"CÓD", "COD_PRO"}, {"DESCRIÇÃO", "DESC_CUPOM"}, {"VEND.", "COD_VEND"}, {"NOME", "NOME_VEND", 24},
              {"VALOR UN.", "VALOR", 0, mascaraDeDinheiro}, {"QUANT.", "QUANT", 0, mascaraDeQuantidade}, colunaDeStatusDoItem(),
              {"TOTAL", "TOTAL", 0, mascaraDeDinheiro}},
          {.linhas = 5, .grupo = "Itens"}),
      BtnImprimir(this, declaracao.impressao, "F5", [this] { declaracao.imprime(DBGrid.atual()["CODIGO"].inteiro()); }),
      BtnLocalizar(this, "Localizar", "F3",
          [this] {
              EdtBusca = "";
              EdtBusca.focaliza();
          },
          {.soTecla = true}) {
    EdtBusca.tecla("Return", "Buscar", [this] { lista(situacao_); });
    DBGrid.aoMudarLinha = [this] { listaItens(); };
    DBGridItens.corDoTexto = corDoItem;
    DBGrid.ocultaColuna("TOTAL", !declaracao.mostraTotais);
    Total.mostra(declaracao.mostraTotais);
    BtnImprimir.mostra(bool(declaracao.imprime));
    if (!declaracao.imprime) return;
    DBGrid.setContextMenuPolicy(Qt::ActionsContextMenu);
    connect(DBGrid.addAction(declaracao.impressao), &QAction::triggered, this, [this] { BtnImprimir.clica(); });
}

std::vector<std::unique_ptr<TBotao>> ConsultaDeContas::criaBotoes() {
    std::vector<std::unique_ptr<TBotao>> criados;
    for (size_t i = 0; i < declaracao.situacoes.size(); ++i)
        criados.push_back(std::make_unique<TBotao>(&filtros, declaracao.situacoes[i].botao, "", [this, i] { lista(i); }));
    return criados;
}

void ConsultaDeContas::abre(const Linha&) {
    anuncia("[F10] Menu Fiscal");
    botoes.front()->focaliza();
}

void ConsultaDeContas::acerta() {
    for (size_t i = 0; i < botoes.size(); ++i) botoes[i]->destaca(i == situacao_);
    BtnImprimir.libera(DBGrid.indice() >= 0);
    TotalDosItens = totalDosItens(DBGridItens.linhas());
    Total = DBGrid.linhas().vazia() ? Decimal() : DBGrid.linhas().soma("TOTAL");
}

void ConsultaDeContas::prova() {
    for (size_t i = 0; i < botoes.size(); ++i) lista(i);
}

void ConsultaDeContas::lista(size_t situacao) {
    QStringList onde{declaracao.onde, declaracao.situacoes[situacao].condicao};
    if (!EdtBusca.vazio()) onde << "L.NOME_CLI LIKE CAST(:T AS VARCHAR(80)) OR L.TELRES_CLI LIKE CAST(:T AS VARCHAR(80))";
    // A free point may have been deleted since; its closed accounts stay.
    DBGrid.carrega(leFiltrada(*this,
        "SELECT C.CODIGO, COALESCE(M.DESCRICAO, LPAD(C.CONTA, 6, '0')) NUMERO, L.NOME_CLI, L.TELRES_CLI, C.STATUS, C.TOTAL, "
        "C.DATA_ABERTURA, C.HORA_ABERTURA, C.DATA_FECHAMENTO, C.HORA_FECHAMENTO, C.DATA_ENTREGA, C.HORA_ENTREGA FROM CONTA_CLIENTE C "
        "LEFT JOIN MESAS_ADICIONAIS M ON M.COD_EMP = C.COD_EMP AND M.COD = C.CONTA LEFT JOIN CLIENTE L ON L.COD_CLI = C.COD_CLI "
        "WHERE C.COD_EMP = :CODEMP AND (" +
            onde.join(") AND (") + ") ORDER BY C.CONTA, C.CODIGO",
        {{"T", EdtBusca.texto().trimmed() + '%'}}));
    situacao_ = situacao;
    if (DBGrid.indice() >= 0) DBGrid.focaliza();
}

void ConsultaDeContas::listaItens() {
    DBGridItens.esvazia();
    if (DBGrid.indice() >= 0) DBGridItens.carrega(leConta(DBGrid.atual()["CODIGO"].inteiro()).itens);
}

}  // namespace pos
