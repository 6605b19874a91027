#pragma once

#include "core/forms/filtros.h"
#include "core/forms/telas.h"
#include "notas_do_contador.h"

// The invoices of a period with the ids that the accountant's service gave them, and the way to send what it lacks.
class ConsoleContabil : public TForm {
    const contabil::Notas notas_;

public:
    explicit ConsoleContabil(contabil::Notas notas);

    Janela janela{this, "Consulta Contábil", 12};
    Filtros filtros{this};
    TRotulo GrupoPeriodo{&filtros};
    TPeriodo Periodo{&filtros, "Período:", ""};
    TBotao BtnFiltrar{&filtros, "&Filtrar", "F5", [this] {
                          lista();
                          DBGrid.focaliza();
                      }};
    TBotao BtnAtualizar{&filtros, "&Atualizar Dados", "", [this] {
                            CarregaIni();
                            lista();
                        }};
    TDBGrid DBGrid{this, notas_.colunas, {.linhas = 11, .chave = {"CODIGO"}}};
    TRotulo GrupoServidor{this};
    TBotao BtnConsultar{this, notas_.rotuloDaConsulta, "", [this] { consulta(); }, {.naFolha = true, .colunas = 2}};
    TBotao BtnReenviar{this, "&Reenviar Xml selecionado", "", [this] { reenvia(); }, {.naFolha = true, .colunas = 2}};
    TBotao BtnEnviarTodos{this, "Enviar &todos", "", [this] { enviaTodos(); }, {.naFolha = true, .colunas = 2}};
    TRadioGroup RdServidor{this, "Servidor de integração", "", {{"Desativar"}, {"APi Trovance"}, {"APi Onvio"}}, {.colunas = 4}};
    TBotao BtnConfigurar{this, "Confi&gurações", "", [this] { configura(); }, {.naFolha = true, .colunas = 2}};
    TSair BtnSair{this};

    void demonstra() override;

private:
    void abre(const Linha&) override;
    void acerta() override;
    void CarregaIni();
    void configura();
    void lista();
    void copiaChave();
    contabil::Destino exigeServidor();
    void consulta();
    void reenvia();
    void enviaTodos();
    QString envia(const Linha& nota, contabil::Destino destino);

    bool desativado_ = false;
};
