#pragma once

#include "telas.h"

// One row of a table and the fields that show it: reads, checks, numbers, writes.
class Ficha {
public:
    explicit Ficha(QString tabela = {}) : tabela(std::move(tabela)) {}

    QString tabela;
    bool insere = true;
    Linha lida;  // the stored row

    void limpa();
    void amanhece(QDate ontem);  // a new record nobody has touched: the dates that it began with become today's
    void mostra(const Linha& guardada);
    bool le(const Linha& chave);  // by these columns; without such a row it is cleared
    void copia();                 // what is on the screen becomes a new record
    void confere();

    Linha valores() const;                   // of the fields, by column
    Linha alterados() const;                 // those that differ from what was shown
    bool mexida() const { return mexida_; }  // the user has changed a field since
    Linha chave() const { return chaveDe(lida); }
    Linha chaveDe(const Linha& linha) const;

    // Inserts with the next code, or updates the changed columns. `calculadas` are columns without a field, and hold over the fields.
    // A COD_EMP without value is the current company. Gives the stored row and leaves the screen as it is: the commit may yet fail.
    Linha grava(Transacao& t, const Linha& calculadas = {}) const;
    void exclui(Transacao& t) const;

    // All of a save: one transaction, in which `junto` finds the new code in the key's field and the row in `gravando`.
    void salva(const Linha& calculadas, const std::function<void(Transacao&)>& junto);
    Linha gravando;
    // True when the new record on the screen is stored already, and only the server's answer was lost: the next save alters it.
    bool retoma();

    const std::vector<Campo*>& campos() const { return campos_; }
    static void confere(const std::vector<Campo*>& campos);

private:
    friend class Campo;
    Linha reforma(Transacao& t, Linha guardada) const;
    Linha insereLinha(Transacao& t, Linha valores) const;
    Linha linhaDe(Transacao& t, const Linha& chave) const;

    std::vector<Campo*> campos_;
    Linha mostrada_;
    Linha semResposta_;  // the new record whose save lost the server
    bool mexida_ = false;
};

struct OpCadastro {
    QString erro = "Erro ao Gravar";
    QString erroExcluir = "Erro ao Excluir";
    QString confirma = "Confirma a Exclusão?";
    int colunas = 6;
    QString consulta = {};  // only where several lookups name this registry
};

// A registry: toolbar, keys, states, rights, required fields, next code, one transaction a save, messages.
// Run modally, it gives back the row that was saved last.
class TFrmCadastroNovo : public TForm {
public:
    TFrmCadastroNovo();

    enum Modo : char { N = 'N', A = 'A', G = 'G', C = 'C', E = 'E' };  // new, altering, shown, cancelled, deleted
    Modo modo = C;
    Ficha ficha;
    bool editando() const { return modo == N || modo == A; }
    bool gravadoAqui() const { return gravadoAqui_; }  // the shown record was saved since it came to the screen

    TBotao BtnNovo, BtnGravar, BtnCancelar, BtnAlterar, BtnExcluir, BtnConsultar, BtnSair;

    void incluiRegistro();
    void mostraRegistro(const Linha& comChave);
    void alteraRegistro();
    void copiaRegistro();  // the shown one becomes a new one
    void gravaRegistro();
    void cancelaRegistro();
    void excluiRegistro();

    void demonstra() override;
    Ficha* fichaDoLugar() override { return &ficha; }
    bool editavel() const override { return editando(); }

protected:
    virtual void novo() {}       // a new record is on the screen: defaults that are no constants, first focus
    virtual void alterando() {}  // the shown one was opened for changes: first focus
    virtual void mostrado() {}   // a stored one is, also after its save
    virtual void limpo() {}      // the fields were emptied, also before novo(): empty what is no field
    virtual void confere() {}    // before saving, the record as a whole
    virtual Linha calculadas() { return {}; }
    virtual void grava(Transacao&) {}       // further rows, after the record's own
    virtual void exclui(Transacao&) {}      // further rows, before the record's own
    virtual void gravado() {}               // after the commit
    virtual void deixa(char /*porque*/) {}  // before "Novo" (N), "Cancelar" (C), closing (S), "Alterar" (A), "Excluir" (E): `exige` refuses

    virtual void exigePermissao(char tipo) { exigeDireito(direito_, tipo); }
    void exigeItensGravados() const;  // or the user's word that one that was typed may be lost
    virtual bool confirmaExclusao() { return pergunta(op_.confirma, "Exclusão", Resposta::Nao); }
    virtual void consultaRegistro();

    void abre(const Linha& valores) override;
    void acertaBase() override;
    void amanhece(QDate ontem) override;
    void fecha() override;  // a window with a question of its own overrides it
    Peca* emRepouso() override;

    QString direito_;
    OpCadastro op_;

private:
    friend struct Cadastro;
    friend class Detalhe;
    void esvazia(Modo novoModo);
    void mostrou();
    void focalizaPrimeiro();
    bool incluido_ = false;  // the shown record was made in this window
    bool gravadoAqui_ = false;
};

struct Cadastro {
    Cadastro(TFrmCadastroNovo* form, const QString& titulo, const QString& tabela, const QString& direito, OpCadastro op = {});
};

// A registry that begins with its list. Its fields stand in `Manutencao`; `Listagem` gives the columns and the query, in which
// ":T" is the filter as a LIKE pattern.
class TfrmCadNovoNew : public TFrmCadastroNovo {
public:
    TfrmCadNovoNew();

    Pagina Consulta{this, "Consulta"};
    TEdit edtFiltro{&Consulta, "Filtro :", "", {.colunas = 2, .sempreLivre = true}};
    TBotao btnFiltro{&Consulta, "Filtrar", "", [this] { lista(); }};
    TEdit Localizar{&Consulta, "Busca Fina ( Clique no Titulo )  :", "", {.colunas = 3, .sempreLivre = true}};
    TDBGrid VisualizaConsulta{&Consulta, {}};
    Pagina Manutencao{this, "Manutenção"};

    QString StringSearch() const { return edtFiltro.vazio() ? "%" : '%' + edtFiltro.texto() + '%'; }
    void lista();
    void demonstra() override {}

protected:
    void abre(const Linha& valores) override;
    void acertaBase() override;
    void fecha() override;
    void exigePermissao(char tipo) override;
    bool confirmaExclusao() override;
    void consultaRegistro() override { lista(); }

private:
    friend struct Listagem;
    QString sql_;
    bool editava_ = false;
};

struct Listagem {
    Listagem(TfrmCadNovoNew* form, std::vector<ColunaDaGrade> colunas, QString sql);
};

struct OpDetalhe {
    std::vector<ColunaDaGrade> colunas = {};
    QString sql = {};  // without WHERE; it must give the columns of the key
    QString erro = "Erro ao Gravar o Item";
    QString confirma = "Confirma a Exclusão do Item?";  // empty asks nothing
    QString erroExcluir = "Erro ao Excluir o Item";
    bool edita = true;
    int linhas = 6;
    std::vector<std::pair<QByteArray, QByteArray>> ligacao = {};  // its column and the head's, where they are named apart
    QString ordem = {};                                           // of the list, when not by the key
    QByteArray cancelado = {};  // with this column (1/0 or "S"/"N") an item is cancelled in place of deleted: it stays, in red
};

// The items of a document: list, fields, "Grava", "Novo", "Exclui" and the next number. Each item is a transaction.
// It opens when the head is saved. Another can hang on it, and follows its cursor.
class Detalhe : public Peca, public Lugar {
public:
    Detalhe(Lugar* lugar, const QString& titulo, const QString& tabela, OpDetalhe op = {});
    Detalhe(Detalhe* cabeca, const QString& titulo, const QString& tabela, OpDetalhe op = {});

    Ficha ficha;
    TDBGrid DBGrid;

    void liga(const Linha& cabeca);  // in a window that is no registry: the values all its rows share; the empty row closes it
    void lista();
    void novoItem();
    void gravaItem();
    void editaItem();
    void excluiItem();

    void mantem(std::vector<Campo*> campos) { mantidos_ = std::move(campos); }  // they keep their value from item to item
    void calculadas(std::function<Linha()> colunas) { calculadas_ = std::move(colunas); }
    void confere(Acao acao) { confere_ = std::move(acao); }
    void aoNovo(Acao acao) { aoNovo_ = std::move(acao); }
    void aoEditar(Acao acao) { aoEditar_ = std::move(acao); }
    void aoGravar(std::function<void(Transacao&)> acao) { aoGravar_ = std::move(acao); }
    void confereExclusao(Acao acao) { confereExclusao_ = std::move(acao); }                     // before the question: `exige` refuses
    void aposExcluir(std::function<void(Transacao&)> acao) { aposExcluir_ = std::move(acao); }  // in the same transaction
    void aoExcluir(std::function<void(Transacao&)> acao) { aoExcluir_ = std::move(acao); }      // before the row under the cursor goes
    void aoListar(Acao acao) { aoListar_ = std::move(acao); }
    void numeroNoGravaVaiPara(Campo& quantidade) { quantidade_ = &quantidade; }  // where one Enter too many leads there

    Ficha* fichaDoLugar() override { return &ficha; }
    bool editavel() const override { return livre_ && !ligados_.vazia(); }
    bool naoGravado() const;  // an item was typed: it would be missing without a sign
    bool alcancavel() const override { return visivel_ && Lugar::alcancavel(); }

private:
    friend class TFrmCadastroNovo;
    Detalhe(Lugar* lugar, Detalhe* cabeca, const QString& titulo, const QString& tabela, OpDetalhe op);
    void segue(const Ficha& cabeca, const Linha& linha);
    Linha ligacaoCom(const Ficha& cabeca, const Linha& linha) const;
    QString comando(const Linha& ligados) const;
    void exigePermissao() const;
    bool cancelado(const Linha& item) const { return !op_.cancelado.isEmpty() && item[op_.cancelado].sim(); }
    Linha marcaDeCancelado(bool cancelado) const;
    bool temAsLetras() const;
    void limpaItem();
    void focalizaPrimeiro();
    void prepara() override;
    void coloca(Folha& folha) override;
    void atualiza() override;
    void prova() override;

    Detalhe* cabeca_;
    OpDetalhe op_;
    Linha ligados_;
    bool estavaVisivel_ = true;
    std::vector<Detalhe*> pendurados_;
    std::vector<Campo*> mantidos_;
    Campo* quantidade_ = nullptr;
    std::unique_ptr<TBotao> grava_, novo_, exclui_;
    std::function<Linha()> calculadas_;
    std::function<void(Transacao&)> aoGravar_, aoExcluir_, aposExcluir_;
    Acao confere_, confereExclusao_, aoNovo_, aoEditar_, aoListar_;
};

// Gets values by column and gives them back; the caller does the work. Naming `ficha.tabela` gives the fields their lengths.
class TFrmDialogo : public TForm {
public:
    explicit TFrmDialogo(const QString& tabela = {});

    Ficha ficha;
    TBotao BtnOK;
    TSair BtnCancelar;

    Ficha* fichaDoLugar() override { return &ficha; }

protected:
    virtual void confere() {}
    virtual Linha confirma() { return ficha.valores(); }  // a dialog that does its work itself does it here
    void abre(const Linha& valores) override;

private:
    void aceitaDialogo();
};
