#pragma once

#include "avaliador.h"
#include "larguras.h"
#include "platform/pages/pagina.h"

// A template made ready for printing: lengths in millimetres, fonts inherited, expressions parsed.
namespace bandas {

enum class Alinhamento { Inicio, Meio, Fim };

struct Objeto {
    enum Tipo { Texto, Linha, Retangulo, Figura, Codigo, Fila, Pilha, Quadro };

    Tipo tipo = Quadro;
    QString nome;
    QString medida;  // the column whose width it has a say in
    double x = 0, y = 0;
    std::optional<double> largura, altura;
    double peso = 1;  // its share of a row's free width
    bool ateABase = false;

    Expressao se, negrito, cor, fundo;
    QString moldura;
    double traco = 0, folgaVertical = 0, folgaHorizontal = 0;
    Alinhamento alinha{}, vertical{};

    Frase conteudo, rotulo;
    papel::Fonte fonte, fonteDoRotulo;
    bool cresce = false, quebra = false, encolhe = false, gira = false, comMarcas = false, html = false;
    bool tracejada = false, estica = false, digitos = false;
    QString simbologia;
    double ponto = 0;

    std::vector<Objeto> filhos;
};

struct Banda {
    enum Tipo { Titulo, Cabecalho, Grupo, Detalhe, Filha, RodapeGrupo, Sumario, Rodape, Fundo, Lateral };
    enum Paginas { Todas, Primeira, Seguintes, Ultima };

    Tipo tipo = Titulo;
    const No* origem = nullptr;
    QString nome;
    Objeto corpo;
    std::optional<QString> dados;
    Expressao campo;
    Paginas em = Todas;
    bool visivel = true, novaPagina = false, repete = false, divide = false, completa = false, naDireita = false;
    int colunas = 1;
    double entreColunas = 0;

    std::vector<Banda> filhas;
    std::vector<Banda> rodapes;   // of a group
    std::vector<Banda> grupos;    // of a detail, the outermost first
    std::vector<Banda> internas;  // of a detail: what follows each of its rows
};

class Modelo {
public:
    Modelo(const No& raiz, Avaliador& avaliador);
    Modelo(const Modelo&) = delete;

    QSizeF folha;
    bool continuo = false, contaPaginas = false;
    QMarginsF margens;
    double unidade = 1;
    std::vector<Banda> bandas;
    Medidas* medidas = nullptr;  // while set, texts are measured into it and nothing is drawn

    Banda banda(const No& no);
    double corpo() const { return fonte_.corpo; }
    double unidadeDoCorpo() const { return unidade == 1 ? papel::ponto : unidade; }

private:
    void leFolha();
    std::vector<Banda> sequencia(const No& pai);
    Objeto objeto(const No& no, const papel::Fonte& herdada);
    void leTexto(const No& no, Objeto& objeto);

    QString atributo(const No& no, const char* nome);
    bool sim(const No& no, const char* nome, bool padrao = false);
    int escolha(const No& no, const char* nome, const QStringList& opcoes);
    std::optional<double> medida(const No& no, const char* nome);
    papel::Fonte fonte(const QString& descricao, papel::Fonte herdada) const;
    Expressao expressao(const QString& texto);
    Frase frase(const QString& texto);

    const No raiz_;
    Avaliador& avaliador_;
    papel::Fonte fonte_;
};

}  // namespace bandas
