#pragma once

#include "core/common/address/campos_de_pessoa.h"
#include "core/forms/ficha.h"

// The pages that show the single rows of a NotaDoFornecedor.
namespace estoque {

struct PaginaComFicha : Pagina {
    PaginaComFicha(TForm* form, const QString& titulo) : Pagina(form, titulo, &ficha) {}
    Ficha ficha;
};

inline TComboBox::Itens tiposDePessoa() { return {{"Jurídica", "J"}, {"Física", "F"}}; }

struct PaginaDaNota : PaginaComFicha {
    using PaginaComFicha::PaginaComFicha;
    TEdit Numero{this, "Número :", "NUMNF_ENT", {.obrigatorio = true, .tamanho = 15}};
    TEdit Serie{this, "Série :", "SERIE_ENT", {.tamanho = 3}};
    TEdit Modelo{this, "Modelo :", "CODIFICACAO_FISCAL", {.obrigatorio = true, .tamanho = 2}};
    TDateEdit Emissao{this, "Emissão :", "DATAEMI_ENT", {.obrigatorio = true, .colunas = 2}};
    TDateEdit Entrada{this, "Entrada :", "DATAENT_ENT", {.obrigatorio = true, .colunas = 2}};
    TAlignEdit Estado{this, "Código UF :", "CODIGO_ES", {.tamanho = 2}};
    TComboBox Tipo{this, "Pagamento :", "TIPOENT", {{"Á Vista", "V"}, {"Á Prazo", "P"}}, {.colunas = 3}};
    TEdit Chave{this, "Chave :", "CHAVE_NFE", {.obrigatorio = true, .tamanho = 100, .letras = Op::ComoDigitado, .colunas = 12}};

    TCurrencyEdit Produtos{this, "Produtos :", "TOTAL_PRODUTOS", {.colunas = 2, .grupo = "Valores"}};
    TCurrencyEdit Desconto{this, "Desconto :", "DESC_ENT", {.colunas = 2}};
    TCurrencyEdit Acrescimo{this, "Acréscimo :", "ACRES_ENT", {.colunas = 2}};
    TCurrencyEdit Frete{this, "Frete :", "FRETE_ENT", {.colunas = 2}};
    TCurrencyEdit Seguro{this, "Seguro :", "V_SEG", {.colunas = 2}};
    TCurrencyEdit Total{this, "Total da Nota :", "TOTAL_ENT", {.colunas = 2}};
    TCheckBox FreteIncluso{this, "Frete Incluso", "FRETE_INCLUSO", {.colunas = 2}};
    TCheckBox StIncluso{this, "ICMS ST Incluso", "ICMS_SUB_INCLUSO", {.colunas = 2}};
    TCheckBox CustoSemDesconto{this, "Custo sem Desconto", "CUSTO_SEM_DESC", {.colunas = 2}};

    TCurrencyEdit BaseIcms{this, "Base ICMS :", "BCICMS", {.colunas = 2, .grupo = "Impostos"}};
    TCurrencyEdit Icms{this, "ICMS :", "VALOR_ICMS", {.colunas = 2}};
    TCurrencyEdit BaseSt{this, "Base ST :", "BASE_SUB_TRIB", {.colunas = 2}};
    TCurrencyEdit St{this, "ICMS ST :", "VALOR_ICMS_SUB", {.colunas = 2}};
    TCurrencyEdit IcmsDoFrete{this, "ICMS Frete :", "ICMSFRETE_ENT"};
    TCurrencyEdit Ipi{this, "IPI :", "V_IPI"};
    TCurrencyEdit Pis{this, "PIS :", "V_PIS"};
    TCurrencyEdit Cofins{this, "COFINS :", "V_COFINS"};
};

struct PaginaDoFornecedor : PaginaComFicha {
    using PaginaComFicha::PaginaComFicha;
    TEdit Razao{this, "Razão Social :", "RAZAO", {.obrigatorio = true, .tamanho = 60, .colunas = 6}};
    TComboBox Pessoa{this, "Pessoa :", "FJ", tiposDePessoa(), {.colunas = 2}};
    TEdit Documento{this, "CNPJ/CPF :", "CNPJ", {.obrigatorio = true, .tamanho = 14, .letras = Op::SoDigitos}};
    TEdit Inscricao{this, "Inscrição Estadual :", "INSC", {.tamanho = 20}};
    TEdit Endereco{this, "Endereço :", "END", {.tamanho = 50, .colunas = 6}};
    TEdit Numero{this, "Número :", "NUMERO", {.tamanho = 10, .colunas = 2}};
    TEdit Bairro{this, "Bairro :", "BAIRRO", {.tamanho = 30, .colunas = 4}};
    TEdit Cidade{this, "Cidade :", "CIDADE", {.tamanho = 30, .colunas = 5}};
    TComboBox Estado{this, "UF :", "UF", siglasDosEstados(), {.obrigatorio = true, .colunas = 1}};
    TAlignEdit Ibge{this, "Código IBGE :", "IBGE", {.tamanho = 7, .colunas = 2}};
    TMaskEdit Cep{this, "CEP :", "99999-999", "CEP", {.vazioNulo = false, .colunas = 2}};
    TEdit Telefone{this, "Telefone :", "TEL", {.tamanho = 13}};
};

struct PaginaDaTransportadora : PaginaComFicha {
    using PaginaComFicha::PaginaComFicha;
    TEdit Transportador{this, "Nome :", "NOME", {.tamanho = 60, .colunas = 6}};
    TComboBox Pessoa{this, "Pessoa :", "FJ", tiposDePessoa(), {.colunas = 2}};
    TEdit Documento{this, "CNPJ/CPF :", "CNPJ", {.tamanho = 18}};
    TEdit Inscricao{this, "Inscrição Estadual :", "INSC", {.tamanho = 20}};
    TEdit Endereco{this, "Endereço :", "END", {.tamanho = 60, .colunas = 6}};
    TEdit Cidade{this, "Cidade :", "CIDADE", {.tamanho = 40, .colunas = 5}};
    TEdit Estado{this, "UF :", "UF", {.tamanho = 2}};
    TEdit Placa{this, "Placa :", "PLACA", {.tamanho = 10, .colunas = 2}};
    TEdit EstadoDaPlaca{this, "UF da Placa :", "UF_PLACA", {.tamanho = 2}};
};

}  // namespace estoque
