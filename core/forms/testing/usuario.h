#pragma once

#include <QPointer>
#include <QTemporaryDir>
#include <QTest>
#include <deque>

#include "core/forms/ficha.h"
#include "database/testing/banco_de_teste.h"
#include "platform/testing/teste.h"

using enum Qt::Key;

// Somebody at a workstation of his own: a program folder, a database, logged in as supervisor of company 1 at register 1.
// He presses keys in the window that is in front, and reads and closes every message.
class Usuario : public QObject {
public:
    explicit Usuario(BancoDeTeste::Modelo modelo = BancoDeTeste::Demonstracao);
    ~Usuario() override;

    BancoDeTeste banco;
    QTemporaryDir estacao;  // the program's folder; print jobs become files in its "impressao"

    TForm* abre(const QString& tela, const Linha& valores = {});
    template <class T>
    T* abre(const Linha& valores = {}) {
        return dynamic_cast<T*>(abre(Tela::nomeDaClasse(typeid(T)), valores));
    }

    void tecla(Qt::Key tecla, Qt::KeyboardModifiers modificadores = {});
    void digita(const QString& texto);                  // "\n" is Enter, "\t" is Tab
    void preenche(Campo& campo, const QString& texto);  // goes there, replaces what it holds, presses Enter
    void preenche(const Nome& coluna, const QString& texto);
    void clica(const QString& rotulo);  // a button of the window in front, by its caption without "&"

    // Acts in the next modal window whose title holds this text. One that nobody expects is closed, and fails the test.
    void na(const QString& titulo, Acao acao);
    void responde(Resposta resposta) { respostas_.push_back(resposta); }  // the next question; otherwise he says "Sim"

    QString mensagem();  // the oldest one not asked for yet; empty when there is none
    QStringList mensagens() { return std::exchange(mensagens_, {}); }
    Resposta preferida() const { return preferida_; }  // what Enter would have answered to the last question

    QWidget* janela() const;              // the one in front
    void fotografa(const QString& nome);  // to build/artifacts/telas

private:
    bool eventFilter(QObject* alvo, QEvent* evento) override;
    void atende(QDialog* dialogo);
    QWidget* alvo() const;

    std::vector<QPointer<QWidget>> abertas_;
    std::deque<std::pair<QString, Acao>> esperadas_;
    std::deque<Resposta> respostas_;
    Resposta preferida_ = Resposta::Sim;
    QStringList mensagens_;
};

// A statement in a transaction of its own, committed; its first row.
Linha sql(const QString& comando, const Linha& parametros = {});
