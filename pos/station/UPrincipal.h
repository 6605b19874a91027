#pragma once

#include "core/common/cash-register/campos_do_caixa.h"
#include "core/forms/ficha.h"

// The terminal's configurator. It runs before any login, and may open without a database. Gives a row back once it has recorded.
// Opened with values, it takes them in place of the settings of those names; AUTORIZADO says that a supervisor has opened it.
class TfrmPrincipal : public TForm {
public:
    TfrmPrincipal();

    Janela janela{this, "Configuração do Terminal", 9};
    Ficha caixa;  // a setting of the terminal's file on one of its pages is `sempreLivre`, or another register would empty it

    Pagina BancoDeDados{this, "Banco de dados"};
    TEdit EdtServidor{&BancoDeDados, "Servidor", "",
        {.letras = Op::ComoDigitado, .colunas = 2, .dica = "Nome ou endereço do servidor; vazio para um banco só desta máquina"}};
    TEdit EdtCaminho{
        &BancoDeDados, "Caminho do Banco", "", {.falta = "Digite o caminho do banco", .letras = Op::ComoDigitado, .colunas = 7}};
    TEdit EdtUsuario{&BancoDeDados, "Usuário do Banco", "", {.colunas = 2, .dica = "Vazio: SYSDBA"}};
    TEdit EdtSenha{&BancoDeDados, "Senha do Banco", "",
        {.letras = Op::ComoDigitado, .colunas = 2, .senha = true, .dica = "Vazia: vale a senha já gravada"}};
    TBotao BtnTestar{&BancoDeDados, "&Testar", "", [this] { testa(); }, {.naFolha = true}};

    Pagina Caixa{this, "Caixa", &caixa};
    TComboBox ComboEmpresa{&Caixa, "Empresa", "COD_EMP", {}, {.falta = "Escolha a Empresa", .colunas = 4}};
    TAlignEdit EdtCodCaixa{&Caixa, "Código", "COD_CAI", {.falta = "Digite o Código do Caixa", .tamanho = 3}};
    TEdit EdtNome{&Caixa, "Descrição", "DESC_CAI", {.falta = "Digite a Descrição do Caixa", .tamanho = 50, .colunas = 4}};
    CupomDoCaixa cupom{&Caixa, EditorDoCaixa::Terminal};
    MensagemDoCaixa mensagem{&Caixa};

    Pagina Dispositivos{this, "Dispositivos", &caixa};
    DispositivosDoCaixa dispositivos{&Dispositivos, EditorDoCaixa::Terminal};
    TComboBox ComboImpressora{&Dispositivos, "Impressora", "", {}, {.colunas = 3, .grupo = "Impressão", .sempreLivre = true}};
    TAlignEdit EdtMargem{&Dispositivos, "Margem", "", {.tamanho = 3, .sempreLivre = true}};
    TAlignEdit EdtColunas{&Dispositivos, "Colunas", "", {.tamanho = 3, .sempreLivre = true}};
    TAlignEdit EdtMargemColuna{&Dispositivos, "Margem Coluna", "", {.tamanho = 3, .sempreLivre = true}};
    TCheckBox CheckVisualiza{&Dispositivos, "Visualizar antes de imprimir", "", {.colunas = 3, .novaLinha = true, .sempreLivre = true}};
    TCheckBox CheckSetup{&Dispositivos, "Escolher a impressora a cada impressão", "", {.colunas = 3, .sempreLivre = true}};

    Pagina Frente{this, "Frente de loja"};
    TCheckBox CheckTelas{&Frente, "Mostrar a tela de fechamento", "", {.colunas = 3, .grupo = "Fechamento"}};
    TCheckBox CheckEspelho{&Frente, "Vender em modo espelho (sem NFC-e)", "", {.colunas = 3}};
    TCheckBox CheckDadosPOS{&Frente, "Informar os dados do cartão (POS)", "", {.colunas = 3}};
    TCheckBox CheckPQSempre{&Frente, "Pedir sempre preço e quantidade", "", {.colunas = 3, .grupo = "Itens"}};
    TCheckBox CheckTeclas{&Frente, "Teclas rápidas sem pedir a quantidade", "", {.colunas = 3}};
    TCheckBox CheckZeros{&Frente, "Completar o código com zeros", "", {.colunas = 3, .novaLinha = true}};
    TAlignEdit EdtNumZeros{&Frente, "Até (dígitos)", "", {.tamanho = 2}};

    Pagina Indices{this, "Índices"};
    TDBGrid GradeAliquotas{&Indices,
        {{"GRP", "COD_GRP"}, {"DESCRIÇÃO", "NOME_GRP"}, {.titulo = "INDICE ECF", .campo = "INDICE_ECF", .largura = 12, .editavel = true},
            {.titulo = "INDICE R03", .campo = "INDICE_R03", .largura = 20, .editavel = true}},
        {.linhas = 6, .grupo = "Índices Alíquota ECF"}};
    TDBGrid GradeFormas{&Indices,
        {{"CÓDIGO", "COD_FORMA"}, {"DESCRIÇÃO", "DESCRICAO"}, {.titulo = "ÍNDICE", .campo = "INDICE", .largura = 12, .editavel = true},
            {.titulo = "DESCRIÇÃO NO ECF", .campo = "DESCRICAO_ECF", .largura = 20, .editavel = true}},
        {.linhas = 6, .grupo = "Índice Formas Pagamentos"}};

    Pagina Tef{this, "TEF", &caixa};
    TefDoCaixa tef{&Tef};
    TEdit EdtCredenciadora{
        &Tef, "CNPJ da Credenciadora", "", {.tamanho = 14, .letras = Op::SoDigitos, .colunas = 2, .novaLinha = true, .sempreLivre = true}};

    Pagina Ecf{this, "Impressora fiscal", &caixa};
    TComboBox ComboModeloECF{&Ecf, "Impressora fiscal", "", {{"Nenhuma", "99"}, {"Simulada", "1"}}, {.colunas = 2, .sempreLivre = true}};
    ImpressoraDoCaixa impressora{&Ecf, EditorDoCaixa::Terminal};
    RelatoriosDoCaixa relatorios{&Ecf};

    Pagina Comunicador{this, "Comunicador", &caixa};
    ComunicadorDoCaixa comunicador{&Comunicador};

    TBotao BtnGravar{this, "&Gravar", "", [this] { grava(); }, {.principal = true}};
    TSair BtnSair{this};

private:
    struct Ajuste {
        Campo* campo;
        QString secao, chave, padrao;
    };

    void abre(const Linha& valores) override;
    void acerta() override;
    std::vector<Ajuste> ajustes();
    Conexao conexaoDigitada() const;
    void conecta();
    void testa();
    void propoeCaixa();
    void leCaixa();
    bool podeGravar() const;
    void gravaSoOEndereco();
    void grava();
    Linha pedeDadosDaNFCe(const Linha& parametros);
    void gravaArquivos();

    bool conectado_ = false, autorizado_ = false;
    std::optional<int> proposto_;  // the code that a new workstation is offered, until another is typed
    Linha caixaLido_;
};
