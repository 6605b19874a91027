#include "core/forms/ficha.h"

// One client's registration, to look at. It is given COD_CLI.
struct TFrmDadosCadCliente : TForm {
    Janela janela{this, "Dados do Cliente"};
    Ficha ficha{"CLIENTE"};
    Ficha* fichaDoLugar() override { return &ficha; }
    bool editavel() const override { return false; }

    TAlignEdit EdtCod{this, "Código", "COD_CLI"};
    TEdit EdtNome{this, "Nome", "NOME_CLI", {.colunas = 5}};
    TDateEdit EdtCadastro{this, "Cadastro", "DATACADASTRO_CLI"};
    TEdit EdtRef{this, "Ref.", "TIPO_CREDITO_CLI"};
    TEdit EdtCPF{this, "CPF/CNPJ", "CNPJ_CLI"};
    TEdit EdtDoc{this, "Identidade", "DOC_CLI"};
    TDateEdit EdtNascimento{this, "Nascimento", "NASCIMENTO_CLI"};
    TEdit EdtEndereco{this, "Endereço", "ENDRES_CLI", {.colunas = 5}};
    TEdit EdtBairro{this, "Bairro", "BAIRES_CLI", {.colunas = 2}};
    TEdit EdtCidade{this, "Cidade", "CIDRES_CLI", {.colunas = 2}};
    TEdit EdtEstado{this, "Estado", "ESTRES_CLI"};
    TEdit EdtCEP{this, "CEP", "CEPRES_CLI"};
    TEdit EdtTelefone{this, "Telefone", "TELRES_CLI"};
    TEdit EdtCelular{this, "Celular", "CELULAR_CLI"};
    TEdit EdtReferencia{this, "Ponto de Referência", "PONTO_REFERENCIA", {.colunas = 6}};
    TRotulo Bloqueado{this};
    TSair BtnSair{this};

    void abre(const Linha& valores) override {
        exige(ficha.le({{"COD_CLI", valores.ou("COD_CLI")}}), "Cliente não Cadastrado");
        Bloqueado.escreve("BLOQUEADO", vermelho);
        Bloqueado.mostra(ficha.lida["BLOQUEADO_CLI"].sim());
        anuncia("ESC p/Sair");
    }
};

static Tela tela = Tela::de<TFrmDadosCadCliente>().exemplo([] { return Linha{{"COD_CLI", 4}}; });
