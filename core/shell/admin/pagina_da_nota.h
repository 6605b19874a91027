#pragma once

#include "core/common/address/campos_de_pessoa.h"
#include "core/forms/segredo.h"
#include "pagina_de_parametros.h"

struct PaginaNotaFiscal : PaginaDeParametros {
    TCheckBox CheckSomarPorCst{this, "Destacar nas observações a soma dos itens por CST", "SOMAR_POR_CST_NF", {.colunas = 4}};
    TCheckBox CheckSomarItens{this, "Somar a quantidade dos itens", "SOMAR_QTD_ITENS_NF", {.colunas = 4}};
    TCheckBox CheckGerarNasVendas{this, "Gerar Nota Fiscal nas Vendas", "GERAR_NF_VENDAS", {.colunas = 4}};
    TCheckBox CheckFatura{this, "Imprimir Fatura Nota Fiscal", "IMPRIMIR_FATURA_NOTA_FISCAL", {.colunas = 4}};
    TCheckBox CheckIntegracao{this, "Ativar Integração contábil", "ATIVAONVIO", {.colunas = 4}};
    TRadioGroup RadioFrete{
        this, "Frete por Conta", "TIPO_FRETE_NF", {{"(1) Emitente", 0}, {"(2) Destinatário", 1}}, {.inicial = 0, .colunas = 4}};
    TCodigo EdtCfopEstado{
        this, "CFOP para vendas com cupom fiscal no Estado", "CFOP_CUPOM_ESTADO", "TFrmConsCFOP", {.livre = true, .colunas = 6}};
    TCodigo EdtCfopFora{
        this, "CFOP para vendas com cupom fiscal fora do Estado", "CFOP_CUPOM_FORA", "TFrmConsCFOP", {.livre = true, .colunas = 6}};

    Pagina Geral{this, "Geral"};
    TCaminho EdtLogo{&Geral, "Logo Marca", "CAMINHO_LOGOMARCA_DANFE", "Arquivos BMP (*.bmp);;Todos os Arquivos (*)",
        {.colunas = 6, .dica = "Selecione o Logo"}};
    TCaminho EdtRelatorio{&Geral, "Caminho Relatório", "CAMINHO_RELATORIO_DANFE", "Arquivos Relatórios (*.fr3)",
        {.colunas = 6, .dica = "Selecione o Relatório"}};
    TComboBox ComboIndice{&Geral, "Índice Nota Fiscal", "INDICE_NOTA_FISCAL",
        {{"(nenhum)", 0}, {"SUP.MOLVAR", 1}, {"TRESCAVI", 2}, {"ULDROS", 3}, {"PEMVARIQ", 4}}, {.inicial = 0, .colunas = 3}};
    TEdit EdtModelo{&Geral, "Modelo", "CODIFICACAO_FISCAL", {.vazioNulo = false}};
    TEdit EdtSerie{&Geral, "Série", "SERIE_NF", {.colunas = 2}};
    TAlignEdit EdtNumeroInicial{&Geral, "Número Inicial", "NUMERO_INICIAL_NOTA_FISCAL", {.inicial = 1, .colunas = 2}};
    TEdit EdtEspecie{&Geral, "Espécie", "ESPECIE_NF", {.colunas = 2}};
    TEdit EdtMarca{&Geral, "Marca", "MARCA_NF", {.colunas = 2}};
    TRadioGroup RadioAmbiente{
        &Geral, "Ambiente", "AMBIENTE_DANFE", {{"Produção", "P"}, {"Homologação", "H"}}, {.inicial = "H", .colunas = 3}};
    TRadioGroup RadioImpressao{
        &Geral, "Tipo de Impressão", "TIPO_IMPRESSAO_DANFE", {{"Retrato", "R"}, {"Paisagem", "P"}}, {.inicial = "P", .colunas = 3}};
    TRadioGroup RadioEmissao{&Geral, "DANFE", "FORMA_EMISSAO_DANFE",
        {{"Normal", 1}, {"Contingência", 2}, {"SCAN", 3}, {"DPEC", 4}, {"FSDA", 5}}, {.inicial = 0, .colunas = 6}};
    TCheckBox CheckSalvarLog{&Geral, "Salvar Arquivos de Envio e Resposta", "SALVAR_LOG_DANFE", {.colunas = 3}};
    TCaminho EdtPastaLog{&Geral, "Pasta dos Arquivos de Envio e Resposta", "CAMINHO_LOG_DANFE", TCaminho::pasta, meia};
    TBotao BtnCaminhoPadrao{&Geral, "Carregar caminho padrão", "", [this] { carregaCaminhoPadrao(); }, {.colunas = 3}};

    Pagina Certificado{this, "Certificado"};
    TCaminho EdtCertificado{&Certificado, "Caminho", "CAMINHO_CERTIFICADO", "Arquivos PFX (*.pfx);;Todos os Arquivos (*)",
        {.colunas = 8, .dica = "Selecione o Certificado"}};
    TSegredo EdtSenha{
        &Certificado, "Senha", "SENHA_CERTIFICADO", TSegredo::Cifrado, {.tamanho = 80, .letras = Op::ComoDigitado, .colunas = 4}};
    TEdit EdtNumeroSerie{&Certificado, "Número de Série", "NUMERO_SERIE_CERTIFICADO", meia};
    TBotao BtnCertificado{&Certificado, "Carregar", "", [this] { escolheCertificado(); }, {.colunas = 2}};
    TComboBox ComboUF{&Certificado, "UF da NF-e", "ESTADO_NFE", siglasDosEstados(), {.colunas = 2}};

    Pagina Arquivos{this, "Arquivos"};  // hidden: only the default paths fill it
    TCaminho EdtPastaCanceladas{&Arquivos, "Pasta Danfes Cancelados", "PASTA_CANCELADAS_DANFE", TCaminho::pasta};
    TCaminho EdtPastaInutilizadas{&Arquivos, "Pasta Danfes Inutilizados", "PASTA_INUTILIZADAS_DANFE", TCaminho::pasta};
    TCaminho EdtPastaTransmitidas{&Arquivos, "Pasta Danfes Transmitidos", "PASTA_TRANSMITIDAS_DANFE", TCaminho::pasta};
    TCaminho EdtPastaPdf{&Arquivos, "Pasta Arquivos PDF", "CAMINHO_ARQUIVOS_PDF", TCaminho::pasta};

    explicit PaginaNotaFiscal(Lugar* lugar);

private:
    void carregaCaminhoPadrao();
    void escolheCertificado();
};
