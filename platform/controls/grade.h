#pragma once

#include <QElapsedTimer>
#include <QTableView>

#include "icones.h"
#include "platform/base/tabela.h"

struct ColunaDaGrade {
    QString titulo;
    QByteArray campo = {};
    int largura = 0;       // in characters; 0 follows the content
    QString mascara = {};  // without one, a number shows the decimals of its column
    std::function<QString(const Linha&)> texto = {};
    std::function<std::vector<Icone>(const Linha&)> sinais = {};  // each kind at its own place; Icone::Nenhum leaves the gap
    bool editavel = false;
    bool marcavel = false;  // a tick for "S"/"N"; with `editavel`, a click or the space bar turns it
    QStringList escolhas = {};
};

// A list of rows, declared by its columns. No key ever adds a row.
class Grade : public QTableView {
public:
    using Cor = std::function<QColor(const Linha&)>;  // an invalid colour is none

    explicit Grade(std::vector<ColunaDaGrade> colunas = {}, QWidget* pai = nullptr);

    void defineColunas(std::vector<ColunaDaGrade> colunas);
    const std::vector<ColunaDaGrade>& colunas() const { return colunas_; }
    void ocultaColuna(const Nome& campo, bool oculta = true);
    void variasLinhas();  // Shift, Ctrl and Ctrl+A select several

    // With `chave` the cursor and the selection stay on their rows when the list is read again.
    QByteArrayList chave;
    void carrega(Tabela linhas);
    void carregaInicio(Tabela primeiras, std::function<Tabela()> todas);  // the rest is read when somebody needs it
    void esvazia(const QString& aviso = {});  // blank; what is loaded next begins on its first row, with no selection
    void acrescenta(const Linha& linha);
    void altera(int indice, const Linha& valores);
    void remove(int indice);

    const Tabela& linhas() const { return linhas_; }
    int indice() const { return currentIndex().row(); }  // -1 without a row
    Linha atual() const;                                 // empty without a row
    std::vector<Linha> selecionadas() const;             // in the order of the list
    void vaiPara(int indice);
    bool posiciona(const Linha& valores);

    QByteArray colunaDeBusca;  // a typed letter jumps to its next match; a click on a title chooses it
    bool procura(const QString& inicio, int de = 0);

    Cor corDoTexto, corDoFundo;
    std::function<void()> aoMudarLinha, aoEscolher, aoExcluir;  // choosing is Enter or a double click; deleting the Delete key
    std::function<void(const Linha& nova, const QByteArray& campo)> aoEditar;  // before the cell takes it: throwing refuses

    QString textoDaCelula(const Linha& linha, const ColunaDaGrade& coluna) const;
    bool editando() const { return state() == EditingState; }
    void concluiEdicao();  // the cell that is being typed in takes its value now; a refusal comes out here
    void selectAll() override;
    QSize sizeHint() const override;
    int linhasVisiveis = 8;

protected:
    // Every reaction to the user passes here, so that a window can catch its errors.
    virtual void reage(const std::function<void()>& reacao) { reacao(); }

    void keyPressEvent(QKeyEvent* evento) override;
    void keyboardSearch(const QString& letra) override;
    void currentChanged(const QModelIndex& atual, const QModelIndex& anterior) override;
    void resizeEvent(QResizeEvent* evento) override;
    void paintEvent(QPaintEvent* evento) override;
    void focusInEvent(QFocusEvent* evento) override;
    void focusOutEvent(QFocusEvent* evento) override;

private:
    class Modelo;
    class Celulas;

    bool numerica(const ColunaDaGrade& coluna) const;
    Linha chaveDe(const Linha& linha) const;
    QString textoDaChave(const Linha& linha) const;
    void seleciona(const QSet<QString>& chaves, bool moveOCursor);
    void completa();
    void mede();
    void distribui();
    void edita(const QModelIndex& celula, const Valor& valor);
    void alterna(const QModelIndex& celula);

    std::vector<ColunaDaGrade> colunas_;
    std::vector<int> larguras_;
    int elastica_ = -1;
    Tabela linhas_;
    std::function<Tabela()> resto_;
    std::function<void()> digitada_;  // gives a cell what was typed into it
    Modelo* modelo_;
    QString palavra_;  // the beginning of a row, as it is being typed
    QElapsedTimer desdeALetra_;
    QString semLinhas_;  // what it says while it is empty
    bool carregando_ = false;
};
