#include "lista_impressa.h"

#include "core/session/sessao.h"
#include "modelo_da_lista.h"
#include "platform/base/ini.h"
#include "platform/controls/entrada_pendente.h"
#include "platform/pages/pagina.h"

namespace {

Relatorio::Detalhe porMestre(Tabela linhas, const QString& colunasDaChave) {
    const QByteArrayList colunas = colunasDaChave.toLatin1().replace(" ", "").split(',');
    const auto chaveDe = [colunas](const Linha& linha) {
        QString chave;
        for (const QByteArray& coluna : colunas) chave += linha[coluna].texto().trimmed() + u'\n';
        return chave;
    };
    const Tabela nenhuma(linhas.colunas());
    QHash<QString, QList<int>> partes;
    for (int i = 0; i < linhas.tamanho(); ++i) partes[chaveDe(linhas[i])] << i;
    return [=, todas = std::make_shared<const Tabela>(std::move(linhas))](const Linha& mestre) {
        Tabela dele = nenhuma;
        for (const int i : partes.value(chaveDe(mestre))) dele.acrescenta((*todas)[i]);
        return dele;
    };
}

void calcula(const ListaImpressa& lista, DadosDaLista& dados) {
    dados.detalhes.resize(lista.detalhes.size());
    dados.resumos.resize(lista.resumos.size());
    dados.variaveis = Linha(lista.variaveis).junta(dados.variaveis);
    if (lista.calcula) lista.calcula(dados.linhas);
    if (lista.completa) lista.completa(dados);
}

Relatorio monta(const ListaImpressa& lista, DadosDaLista dados) {
    Relatorio relatorio = lista.modelo.isEmpty() ? Relatorio::deXml(modeloDaLista(lista, dados)) : Relatorio(lista.modelo);
    if (!lista.titulo.isEmpty()) relatorio.titulo = lista.titulo;
    QStringList filtros = lista.filtros;
    filtros.removeAll("");
    relatorio.variavel("empresa", sessao().sRazaoEmpresa).variavel("titulo", lista.titulo).variavel("filtros", filtros.join("      "));
    for (int i = 0; i < dados.variaveis.tamanho(); ++i) relatorio.variavel(dados.variaveis.nomes()[i], dados.variaveis.em(i));

    relatorio.dados(lista.nome, std::move(dados.linhas));
    for (size_t i = 0; i < lista.detalhes.size(); ++i)
        relatorio.dados(nomeDoDetalhe(lista, i), porMestre(std::move(dados.detalhes[i]), lista.detalhes[i].chave));
    for (size_t i = 0; i < lista.resumos.size(); ++i) relatorio.dados(nomeDoResumo(lista, i), std::move(dados.resumos[i]));
    return relatorio;
}

// A cell is only looked at when it has a row: so each table gets one, all NULL, and these match as master and detail.
DadosDaLista comLinhasNulas(DadosDaLista dados) {
    const auto anula = [](Tabela& tabela) {
        tabela.limpa();
        tabela.acrescentaValores({});
    };
    anula(dados.linhas);
    std::ranges::for_each(dados.detalhes, anula);
    std::ranges::for_each(dados.resumos, anula);
    return dados;
}

}  // namespace

Relatorio relatorioDe(const ListaImpressa& lista, DadosDaLista dados) {
    calcula(lista, dados);
    return monta(lista, std::move(dados));
}

void imprimeRelatorio(const Relatorio& relatorio, ListaImpressa::Destino destino) {
    relatorio.imprime({.impressora = LeIni(iniDaEstacao, "ConfiguracaoLocal", "IMPRESSORA_REL"),
        .visualiza = destino == ListaImpressa::NaTela,
        .dialogo = destino == ListaImpressa::NaImpressora});
    if (destino == ListaImpressa::NaImpressora) descartaEntradaPendente();
}

void emLista(const ListaImpressa& lista, Tabela linhas, ListaImpressa::Destino destino) {
    imprimeRelatorio(relatorioDe(lista, {std::move(linhas)}), destino);
}

void provaLista(const QString& nome, const ListaImpressa& lista, DadosDaLista dados) {
    calcula(lista, dados);
    if (!dados.linhas.colunas().empty()) monta(lista, comLinhasNulas(dados)).compoe([](papel::Pagina&&) {});
    const Relatorio relatorio = monta(lista, std::move(dados));
    const QString pasta = qEnvironmentVariable("PASTA_PROVAS");
    nome.isEmpty() || pasta.isEmpty() ? relatorio.compoe([](papel::Pagina&&) {}) : relatorio.gravaPdf(pasta + '/' + nome + ".pdf");
}
