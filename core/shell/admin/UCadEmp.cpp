#include "core/common/address/busca_de_endereco.h"
#include "core/forms/ficha.h"
#include "core/shell/login/entrada_do_usuario.h"
#include "platform/base/digitos.h"
#include "platform/base/texto.h"
#include "regras_da_administracao.h"

struct TFrmCadEmp : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Empresa", "EMPRESA", "C001", {.erro = "Erro ao Gravar a Empresa", .colunas = 9}};

    Pagina Dados{this, "Dados"};
    TAlignEdit cod_emp{&Dados, "Código", "COD_EMP"};
    TEdit EdtRazao{&Dados, "Razão Social", "RAZAO_EMP", {.falta = "Digite o Nome a Razão Social da Empresa", .colunas = 4}};
    TEdit EdtFantasia{&Dados, "Fantasia", "FANTASIA_EMP", {.colunas = 4}};
    TDocumento EdtCNPJ{&Dados, "CNPJ", "CNPJ_EMP", nullptr, {.colunas = 3}};
    TEdit EdtInsc{&Dados, "Insc.Estadual", "INSC_EMP", {.colunas = 3}};
    TEdit EdtInscMunicipal{&Dados, "Insc.Municipal", "INSCRICAO_MUNICIPAL", {.colunas = 3}};
    TEdit EdtEnd{&Dados, "Endereço", "END_EMP", {.colunas = 5, .grupo = "Endereço"}};
    TEdit EdtNumero{&Dados, "Número", "NUMERO_EMP"};
    TEdit EdtBairro{&Dados, "Bairro", "BAI_EMP", {.colunas = 3}};
    TEdit EdtCidade{&Dados, "Cidade", "CID_EMP", {.colunas = 5}};
    TComboBox ComboEstado{&Dados, "Estado", "EST_EMP", siglasDosEstados(), {.inicial = "ES"}};
    TMaskEdit EdtCEP{&Dados, "CEP", "99999-999", "CEP_EMP", {.vazioNulo = false, .colunas = 3}};
    TEdit EdtResponsavel{&Dados, "Responsável", "RESP_EMP", {.colunas = 5, .grupo = "Contato"}};
    TEdit EdtTel{&Dados, "Telefone", "TEL_EMP"};
    TEdit EdtFax{&Dados, "Fax", "FAX_EMP", {.letras = Op::SoDigitos}};

    Pagina Parametros{this, "Parâmetros"};
    TComboBox ComboTipo{&Parametros, "Tipo de Empresa", "TIPO_EMP", {{"SIMPLES NACIONAL", 0}, {"LUCRO REAL", 1}, {"LUCRO PRESUMIDO", 2}},
        {.falta = "Selecione o Tipo de Empresa", .colunas = 3}};
    TComboBox ComboCarga{
        &Parametros, "Tipo de Carga Balança", "TIPO_CARGA_BALANCA", {{"POR PRODUTO", 0}, {"POR COD.DE BARRA", 1}}, {.colunas = 3}};
    TEdit EdtEtiqueta{&Parametros, "Abrev.Etiqueta", "NOME_EMP_ETIQUETA", {.colunas = 3}};
    TCheckBox CheckSituacao{&Parametros, "Mostrar Situação do Cliente nas Pre-Vendas", "MOSTRAR_SITCLI_PREVENDA", {.colunas = 4}};
    TCheckBox CheckSemCpf{&Parametros, "Cadastrar Cliente sem CPF/CNPJ", "CADASTRAR_CLIENTE_SEM_CPF", {.colunas = 3}};
    TCheckBox CheckValida{&Parametros, "Validar CPF/CNPJ", "VALIDA_CPFCNPJ", {.colunas = 2}};
    TCaminho EdtValidador{&Parametros, "Caminho Validador Sintegra", "CAMINHO_VALIDADOR_SINTEGRA", "Todos os Arquivos (*)", {.colunas = 9}};
    TComboBox ComboPerfil{&Parametros, "Perfil", "PERFIL_EFD", {{"A"}, {"B"}, {"C"}}, {.grupo = "EFD"}};
    TCodigo EdtCodigoMunicipio{
        &Parametros, "Cód.Município(IBGE)", "CODIGO_MUNICIPIO", "TFrmConsMunicipios", {.tamanho = 7, .livre = true, .colunas = 5}};
    TComboBox ComboVersao{&Parametros, "Versão Layout EFD - Fiscal", "VERSAO_EFD",
        {{"Mais Novo", 0}, {"1.0.3", 1}, {"1.0.4", 2}, {"1.0.5", 3}, {"1.0.8", 4}},
        {.falta = "Selecione a versão do EFD - Fiscal", .colunas = 3}};
    TComboBox ComboAtividade{&Parametros, "Indicador Tipo Atividade", "TIPO_ATIVIDADE_EFD", {{"0-Industrial", 0}, {"1-Outros", 1}},
        {.falta = "Erro ao Gravar a Empresa\nSelecione o Indicador Tipo Atividade", .colunas = 3}};
    TBotao BtnPisCofins{&Parametros, "Config. EFD Pis Cofins", "", "TfrmConfigurarPisCofins",
        [this] {
            return Linha{{"CODEMP", cod_emp}};
        },
        {.colunas = 3}};

    Pagina Contador{this, "Contador"};
    TEdit EdtNomeContador{&Contador, "Nome", "NOME_CONTADOR", {.colunas = 9}};
    TMaskEdit EdtCpfContador{&Contador, "CPF", "999.999.999-99;0;_", "CPF_CONTADOR", {.colunas = 3}};
    TMaskEdit EdtCnpjContador{&Contador, "CNPJ", "99.999.999/9999-99;0;_", "CNPJ_CONTADOR", {.colunas = 3}};
    TEdit EdtCrc{&Contador, "CRC", "CRC_CONTADOR", {.colunas = 3}};
    TEdit EdtEndContador{&Contador, "Endereço", "END_CONTADOR", {.colunas = 5, .grupo = "Endereço"}};
    TEdit EdtNumeroContador{&Contador, "Número", "NUMERO_CONTADOR"};
    TEdit EdtBairroContador{&Contador, "Bairro", "BAIRRO_CONTADOR", {.colunas = 3}};
    TCodigo EdtMunicipioContador{
        &Contador, "Cód.Município", "CODIGO_MUNICIPIO_CONTADOR", "TFrmConsMunicipios", {.tamanho = 7, .livre = true, .colunas = 6}};
    TMaskEdit EdtCepContador{&Contador, "CEP", "99999-999", "CEP_CONTADOR", {.vazioNulo = false, .colunas = 3}};
    TEdit EdtEmailContador{
        &Contador, "Email", "EMAIL_CONTADOR", {.tamanho = 80, .letras = Op::ComoDigitado, .colunas = 5, .grupo = "Contato"}};
    TEdit EdtTelContador{&Contador, "Telefone", "TEL_CONTADOR", {.letras = Op::SoDigitos, .colunas = 2}};
    TEdit EdtFaxContador{&Contador, "Fax", "FAX_CONTADOR", {.letras = Op::SoDigitos, .colunas = 2}};

    Pagina Imagem{this, "Imagem"};
    TImage Foto{&Imagem, "Foto", "CAMINHO_FOTO_EMP"};

    BuscaDeEndereco busca{{.documento = &EdtCNPJ,
        .nome = &EdtRazao,
        .fantasia = &EdtFantasia,
        .rua = &EdtEnd,
        .numero = &EdtNumero,
        .bairro = &EdtBairro,
        .cidade = &EdtCidade,
        .uf = &ComboEstado,
        .cep = &EdtCEP,
        .ibge = &EdtCodigoMunicipio,
        .ibgeFica = true}};  // each of its invoices needs it

    static constexpr int semEscolha = -1;

    TFrmCadEmp() {
        aparaTextosAoSair(*this);
        EdtCNPJ.confereDigitos();
        EdtCpfContador.confere([this] { return EdtCpfContador.vazio() || cpfValido(EdtCpfContador.texto()) ? "" : "CPF Inválido"; });
        EdtCnpjContador.confere([this] { return EdtCnpjContador.vazio() || cnpjValido(EdtCnpjContador.texto()) ? "" : "CNPJ Inválido"; });
    }

    void acerta() override { BtnPisCofins.libera(modo == A); }

    void mostrado() override {
        for (TComboBox* lista : {&ComboTipo, &ComboCarga})
            if (lista->valor() == semEscolha) lista->limpa();
    }

    bool ehAAtual() const { return cod_emp.codigo() == sessao().iEmp; }

    // The session's regime and state decide the taxes of what is registered next.
    void gravado() override {
        if (ehAAtual()) releEmpresa();
    }

    void exclui(Transacao& t) override {
        exige(!ehAAtual(), "A empresa em uso não pode ser excluída. Selecione outra empresa antes.");
        exigeUmAdministrador(t, ficha.chave());
    }

    Linha calculadas() override {
        Linha colunas{{"CNPJ_EMP", soDigitos(EdtCNPJ.texto())}};
        if (ficha.insere && EdtCepContador.vazio()) colunas.poe("CEP_CONTADOR", "-");
        if (ComboCarga.vazio()) colunas.poe("TIPO_CARGA_BALANCA", semEscolha);
        return colunas;
    }
};

static Tela telas[] = {Tela::de<TFrmCadEmp>(),
    {"TFrmConsEmp",
        {"Consulta de Empresa", "EMPRESA", "COD_EMP", "RAZAO_EMP",
            {.naoCadastrado = "Empresa não Cadastrada",
                .cadastro = "TFrmCadEmp",
                .colunas = {{"CÓD.", "COD_EMP"}, {"RAZÃO SOCIAL", "RAZAO_EMP"}, {"TELEFONE", "TEL_EMP"}, {"FAX", "FAX_EMP"}}}}}};
