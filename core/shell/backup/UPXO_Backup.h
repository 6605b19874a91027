#pragma once

#include <QPlainTextEdit>
#include <QProgressBar>

#include "core/forms/ficha.h"
#include "platform/files/programas.h"

class CopiaAberta;

// Opened with AUTOMATICO "S" it makes the backup by itself and closes; after a failure it stays, for another try.
class TfrmPXO_Backup : public TForm {
public:
    TfrmPXO_Backup();

    // Enter and Tab stay on the page that is shown. Whoever restores on a new machine would get from the folder to the button that backs up
    // its empty shop, which is then the latest to restore.
    struct PaginaFechada : Pagina {
        using Pagina::Pagina;
        bool alcancavel() const override { return atual() && Pagina::alcancavel(); }
    };

    Janela janela{this, "Backups"};
    TCaminho Local{this, "Pasta de backup :", "", TCaminho::pasta, {.tamanho = 255}};

    PaginaFechada Fazer{this, "Fazer Backup"};
    TCheckBox CheckXML{&Fazer, "Incluir XMLs das NF-e", "", {.colunas = 4}};
    TBotao BtnBackup{&Fazer, "&Fazer Backup", "", [this] { fazBackup(); }, {.principal = true, .naFolha = true, .colunas = 2}};
    Controle<QProgressBar> p_copia{&Fazer};
    Controle<QPlainTextEdit> MStatus{&Fazer, {.colunas = 0, .altura = 220, .grupo = "Histórico de backup :"}};

    PaginaFechada Restaurar{this, "Restaurar Backup"};
    TCheckBox CheckDias{&Restaurar, "Mostrar somente ultimos 10 dias", "", {.colunas = 3}};
    TCheckBox RecuperaXML{&Restaurar, "Recuperar XMLs", "", {.colunas = 3}};
    TDBGrid Backups{&Restaurar, {{"Clique duas vezes para restauração", "TEXTO"}}};
    Controle<QPlainTextEdit> Memo1{&Restaurar, {.colunas = 0, .altura = 90}};
    TSair BtnSair{this};

    Acao recomeca = reiniciaPrograma;  // after a restore users, rights and parameters may all be others

private:
    void abre(const Linha& valores) override;
    void acerta() override;
    void fecha() override;

    void gravaPasta();
    bool garantePasta();
    void fazBackup();
    void lista();
    void restaura();
    void substituiBanco(const CopiaAberta& copia);

    QTimer Ini{this};
    bool automatico_ = false, feito_ = false;
    bool interrompida_ = false;  // half a database cannot say who may restore: whoever began may try again
};
