/*
 * Declares the window and the state that its two routes share. The controls are built in the order
 * of declaration and receive the form as they are built, so moving one changes the order in which
 * they join it. The private methods are reached through the button actions.
 */
#pragma once

#include <QLabel>

#include "core/forms/telas.h"
#include "receita.h"

// It is given TipoConsulta ("CPF" or "CNPJ") and CPFCNPJ, and gives the company's card back (cartao_cnpj.h).
// Where the register lets only browsers in, the user fetches the card with his own and pastes it here.
class TfmConsultaReceita : public TForm {
public:
    // Serves both the control's height and the scaling of the image, which must agree.
    static constexpr int alturaDoCaptcha = 56;
    TfmConsultaReceita();

    Janela janela{this, "Consultar Receita"};
    // Read-only because the returned card is checked against this number.
    TMaskEdit EditCNPJ{this, "Digite o CNPJ:", "00.000.000/0000-00;1;_", "", {.soLeitura = true}};
    TCheckBox ckRemoverEspacosDuplos{this, "Remover espaços duplos dos dados retornados"};
    Controle<QLabel> Image1{this, {.colunas = 2, .altura = alturaDoCaptcha, .grupo = "Pelo captcha"}};
    TEdit EditCaptcha{this, "Digite o Captcha", "", {.tamanho = 20}};
    TBotao LabAtualizarCaptcha{this, "Atualizar Captcha", "F5", [this] { carregaCaptcha(); }, {.naFolha = true, .colunas = 2}};
    TRotulo Instrucoes{this,
        "O CNPJ vai copiado: cole-o na página da Receita e consulte.\nCopie o comprovante inteiro (Ctrl+A, Ctrl+C), volte e cole-o aqui.",
        {.colunas = 0, .grupo = "Pelo navegador"}};
    TBotao BtnNavegador{this, "Abrir a Receita", "F3", [this] { abreNavegador(); }, {.naFolha = true, .novoGrupo = true, .colunas = 2}};
    TBotao BtnColar{this, "Colar comprovante", "F4", [this] { cola(); }, {.naFolha = true, .colunas = 2}};
    TRotulo lblStatus{this, "", {.colunas = 0, .altura = 51}};
    TBotao ButBuscar{this, "Consultar", "", [this] { consulta(); }, {.principal = true}};
    TSair BtnSair{this};

    bool ocupada() const { return ocupada_; }

private:
    void abre(const Linha& valores) override;
    void acerta() override;
    void carregaCaptcha();
    void consulta();
    void abreNavegador();
    void cola();
    void devolveCartao(const QString& texto);
    void emSegundoPlano(const QString& andamento, const QString& falha, Acao trabalho, Acao depois);

    // Fixed for the window's life, so the choice of route cannot change while it is open; workers
    // get copies.
    const SiteDaReceita site_ = siteDaReceita();
    // Set by carregaCaptcha() and sent by consulta().
    QByteArray sessao_;
    // deCpf_ is set on opening; ocupada_ changes only in emSegundoPlano().
    bool deCpf_ = false, ocupada_ = false;
};
