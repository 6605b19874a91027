#include "modelo_da_lista.h"

#include <QRegularExpression>
#include <QXmlStreamWriter>

namespace {

using Atributos = std::initializer_list<std::pair<const char*, QString>>;

QString frase(QString texto) {
    static const std::pair<QString, QString> mascaras[] = {
        {"dinheiro", dinheiro}, {"quantidade", quantidade}, {"custo", custo}, {"percentual", percentual}, {"inteiro", inteiro}};
    for (const auto& [nome, mascara] : mascaras) texto.replace(':' + nome + ']', ':' + mascara + ']');
    return texto;
}

// "P.COD_SEC" orders the query; its rows know it as COD_SEC.
QString semApelido(QString chave) {
    static const QRegularExpression apelido(R"(^\w+\.(?=\w+$))");
    return chave.remove(apelido);
}

QString mascaraDe(const ListaImpressa::Coluna& coluna, const Coluna* dados) {
    const bool numero = dados && dados->tipo == Valor::Numero;
    if (!coluna.formato.isEmpty()) return coluna.formato;
    if (numero && dados->casas > 0) return dados->casas == 3 ? quantidade : dinheiro;
    if (coluna.total.isEmpty()) return {};  // a code has no thousands separator
    return numero ? inteiro : dinheiro;
}

class Escritor {
public:
    Escritor(const ListaImpressa& lista, const DadosDaLista& dados) : lista_(lista), dados_(dados) {}

    QString tudo() {
        const bool a4 = lista_.papel == ListaImpressa::A4 || lista_.papel == ListaImpressa::A4Deitada;
        abre("relatorio", {{"papel", a4 ? "A4" : "Carta"}, {"paisagem", lista_.papel >= ListaImpressa::CartaDeitada ? "sim" : ""},
                              {"margens", "10 10 15 10"}, {"fonte", "Liberation Sans 9"}});
        elemento("inclui", {{"modelo", "Report\\Lista\\cabecalho.xml"}, {"titulo", "[titulo]"}, {"filtros", "[filtros]"}});
        for (const auto& linha : lista_.abertura) fecho(linha, "abertura");
        for (const auto& cada : lista_.grupos)
            if (!cada.chave.isEmpty()) grupo(cada);
        linhas();
        for (const auto& linha : lista_.fecho) fecho(linha, "sumario");
        for (size_t i = 0; i < lista_.resumos.size(); ++i) parte(lista_.resumos[i], nomeDoResumo(lista_, i), dados_.resumos[i], false);
        xml_.writeEndElement();
        return texto_;
    }

private:
    void abre(const char* tipo, Atributos atributos) {
        xml_.writeStartElement(tipo);
        for (const auto& [nome, valor] : atributos)
            if (!valor.isEmpty()) xml_.writeAttribute(nome, valor);
    }

    void elemento(const char* tipo, Atributos atributos, const QString& conteudo = {}) {
        abre(tipo, atributos);
        xml_.writeCharacters(conteudo);
        xml_.writeEndElement();
    }

    void grupo(const ListaImpressa::Grupo& grupo) {
        abre("banda", {{"estilo", "grupo"}, {"campo", semApelido(grupo.chave)}, {"novaPagina", grupo.novaPagina ? "sim" : ""}});
        const QStringList linhas = frase(grupo.titulo).split(u'\n');
        for (qsizetype i = 0; i < linhas.size(); ++i) elemento("texto", {{"estilo", i == 0 ? "tituloDoGrupo" : "linhaDoGrupo"}}, linhas[i]);
        xml_.writeEndElement();
    }

    void linhas() {
        abre("banda", {{"tipo", "detalhe"}, {"estilo", lista_.detalhes.empty() ? "" : "mestre"}, {"dados", lista_.nome},
                          {"cor", lista_.cor}, {"fundo", lista_.zebrada ? "se(par(linha); ''; '#f3f3f3')" : ""}});
        colunas(lista_.colunas, dados_.linhas, false);
        totais(lista_.total, lista_.subtotal);
        for (size_t i = 0; i < lista_.detalhes.size(); ++i) parte(lista_.detalhes[i], nomeDoDetalhe(lista_, i), dados_.detalhes[i], true);
        xml_.writeEndElement();
    }

    void parte(const ListaImpressa::Parte& parte, const QString& nome, const Tabela& linhas, bool detalhe) {
        if (parte.colunas.empty()) return;
        if (!detalhe || !parte.titulo.isEmpty()) {
            abre("banda", {{"tipo", "cabecalho"}, {"dados", nome}, {"se", detalhe ? "total(1)" : ""}});
            elemento("texto", {{"estilo", detalhe ? "tituloDoDetalhe" : "tituloDoResumo"}}, frase(parte.titulo));
            xml_.writeEndElement();
        }
        abre("banda", {{"tipo", "detalhe"}, {"estilo", detalhe ? "detalhe" : ""}, {"dados", nome}, {"cor", parte.cor}});
        if (detalhe) elemento("titulos", {{"estilo", "titulosDoDetalhe"}});
        colunas(parte.colunas, linhas, detalhe);
        totais(parte.total, {}, detalhe ? "total(1)" : "");
        xml_.writeEndElement();
    }

    void colunas(const std::vector<ListaImpressa::Coluna>& colunas, const Tabela& linhas, bool recuada) {
        for (const ListaImpressa::Coluna& coluna : colunas) {
            if (!coluna.mostra) continue;
            const Coluna* dados = linhas.coluna(coluna.campo);
            const QString mascara = mascaraDe(coluna, dados);
            const Valor::Tipo tipo = dados ? dados->tipo : Valor::Texto;
            const bool texto = mascara.isEmpty() && (tipo == Valor::Texto || tipo == Valor::Bytes || tipo == Valor::Nulo);
            elemento("coluna", {{"estilo", std::exchange(recuada, false) ? "recuada" : ""}, {"l", "auto"},
                                   {"titulo", QString(coluna.titulo).replace("[", "[[")}, {"campo", coluna.campo}, {"mascara", mascara},
                                   {"soma", coluna.total}, {"cor", coluna.cor}, {"cresce", texto ? "sim" : ""},
                                   {"alinha", tipo == Valor::Numero ? "direita" : ""}});
        }
    }

    void totais(const QString& total, const QString& subtotal, const QString& condicao = {}) {
        abre("totais", {{"se", condicao}});
        xml_.writeAttribute("titulo", frase(total));
        xml_.writeAttribute("subtotal", frase(subtotal));
        xml_.writeEndElement();
    }

    void fecho(const ListaImpressa::Fecho& linha, const char* tipo) {
        abre("banda", {{"estilo", "fecho"}, {"tipo", tipo}});
        elemento("texto", {{"estilo", "legendaDoFecho"}}, frase(linha.legenda));
        if (!linha.expressao.isEmpty())
            elemento("texto", {{"estilo", "valorDoFecho"}, {"campo", linha.expressao}, {"mascara", linha.formato}});
        xml_.writeEndElement();
    }

    const ListaImpressa& lista_;
    const DadosDaLista& dados_;
    QString texto_;
    QXmlStreamWriter xml_{&texto_};
};

QString nomeDe(const ListaImpressa::Parte& parte, const QString& padrao) { return parte.nome.isEmpty() ? padrao : parte.nome; }

}  // namespace

QString modeloDaLista(const ListaImpressa& lista, const DadosDaLista& dados) { return Escritor(lista, dados).tudo(); }

QString nomeDoDetalhe(const ListaImpressa& lista, size_t i) { return nomeDe(lista.detalhes[i], "DETALHE" + QString::number(i + 1)); }
QString nomeDoResumo(const ListaImpressa& lista, size_t i) { return nomeDe(lista.resumos[i], "RESUMO" + QString::number(i + 1)); }
