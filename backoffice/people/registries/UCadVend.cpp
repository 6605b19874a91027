#include <QKeyEvent>

#include "core/forms/conferencias.h"
#include "core/forms/ficha.h"
#include "core/forms/segredo.h"

struct TFrmCadVend : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Vendedor", "VENDEDOR", "C013", {.erro = "Erro ao Gravar o Vendedor: "}};
    TAlignEdit cod_vend{this, "Código", "COD_VEND"};
    TComboBox ComboAtivo{this, "Ativo", "ATIVO_VEND", {{"SIM", "S"}, {"NÃO", "N"}}, {.inicial = "S", .colunas = 1}};
    TEdit EdtNome{this, "Descrição", "NOME_VEND", {.falta = "Digite o Nome do Vendedor", .colunas = 4}};
    TCurrencyEdit EdtComissao{this, "Comissão sem Desconto (%)", "COMISSAO_VEND", {.colunas = 2, .semNegativo = true}};
    TCodigo edtCodregiao{this, "Cód Região", "COD_REGIAO", "TfrmConsRegiao", {.livre = true, .colunas = 4}};
    TSegredo edtSenha{this, "Senha :", "SENHA_VEND", TSegredo::Resumo, {.colunas = 2}};
    TBotao BtnComissoes{
        this, "Cadastro de Comissões X Desconto", "", "TfrmCadComissosXDescontos", [this] { return ficha.lida; }, {.naFolha = true}};

    TFrmCadVend() {
        edtCodregiao.aoSair([this] { exigeCodigoAchado(edtCodregiao, "Região não Encontrada"); });
    }
    // The next new seller may get this code.
    void exclui(Transacao& t) override { t.altera("CLIENTE", {{"COD_VENDEDOR", Valor()}}, {{"COD_VENDEDOR", cod_vend}}); }
    void acerta() override { BtnComissoes.libera(!ficha.insere); }

    // A save leaves the keyboard on that button: the next seller's name would be lost, and its Enter open the commissions of this one.
    bool tecla(QKeyEvent& evento) override {
        const bool comando = evento.modifiers() & (Qt::ControlModifier | Qt::AltModifier);
        const bool escreve = !comando && !evento.text().isEmpty() && evento.text()[0].isLetterOrNumber();
        exige(!escreve || modo != G || !BtnComissoes.temFoco(), registroJaGravado);
        return false;
    }
};

static Tela tela = Tela::de<TFrmCadVend>();
