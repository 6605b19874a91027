#pragma once

#include "core/forms/testing/usuario.h"
#include "platform/database/testing/servidor_de_teste.h"
#include "platform/testing/impressos.h"
#include "platform/testing/relogio.h"
#include "tools/sefaz/testing/sefaz_de_teste.h"
#include "tools/tef/tef_local.h"

// The shop's one workstation, with its server, the stand-ins that it talks to, and whoever sits at it.
class Loja : public Usuario {
public:
    Loja();
    ~Loja() override;

    static constexpr char senha[] = "Café com pão 7";
    ServidorDeTeste servidor;
    SefazDeTeste sefaz;
    TEFLocal tef{estacao.filePath("tef")};
    Impressos impressos;

    // One program at a time, each from its login on.
    void entraNaRetaguarda();
    void entraNoCaixa();
    void entraNoEmissor();
    void saiDoPrograma();
    void amanhece(QDate dia);

    // In the window in front. A field is named by its column or by its caption.
    TForm& tela() const { return dynamic_cast<TForm&>(*janela()); }
    template <class T>
    T& o(int posicao = 0) const {
        return *tela().membros<T>().at(posicao);
    }
    Campo& campo(const QString& nome) const;
    Currency le(const QString& nome) const { return campo(nome).valor().moeda(); }
    Currency leFigura() const;  // the first sum under its list

    // What is typed into a field. A list takes a piece of an entry, and a box "S" to be ticked.
    struct Dado {
        Dado(const QString& campo, const QString& texto) : campo(campo), texto(texto) {}
        Dado(const QString& campo, int numero) : Dado(campo, QString::number(numero)) {}
        Dado(const QString& campo, Currency valor) : Dado(campo, valor.formata(u"0.00")) {}
        Dado(const QString& campo, QDate dia) : Dado(campo, dia.toString("ddMMyyyy")) {}
        QString campo, texto;
    };
    using Dados = std::vector<Dado>;
    void informa(const Dados& dados);
    void cadastra(const QString& tela, const Dados& dados);  // a new record, saved; the window is closed again
    void periodo(QDate de, QDate ate);
    void vaiPara(TDBGrid& lista, const QByteArray& coluna, const Valor& valor);  // by the arrow keys

    // Usuario looks for the windows that never came only when he leaves, and this one outlives the test's verdict.
    void na(const QString& titulo, std::function<void()> acao);
    QStringList naoVieram() { return std::exchange(esperadas_, {}); }

    void fechara(const QString& titulo);             // the next window of that title, unread
    void escolheraVenda(QDate dia, Currency total);  // in the next lookup of sales
    void abreVenda(QDate dia, Currency total);       // one that the office has recorded
    void sai() { tecla(Key_Escape); }
    void ouviu(const QStringList& comecos);  // these messages and no others have come since he last asked; he said "Sim" to all

    // Into build/artifacts/month.
    static QString guardado(const QString& nome) { return artefato("month/" + nome); }
    QString guardaImpresso(const QString& nome);  // the last printout; gives its text
    void guardaTela(const QString& nome) { janela()->grab().save(guardado(nome + ".png")); }
    void guardaArquivo(const QString& nome, const QString& arquivo);

private:
    void escolhe(TComboBox& lista, const QString& trecho);
    void seIdentifica();

    std::unique_ptr<QWidget> programa_;
    QStringList esperadas_;
};
