#include "core/forms/ficha.h"

struct TFrmCadAdmCartaoCredito : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro Administradoras de Cartão", "ADMINISTRADORA_CARTAO", "C026",
        {.erro = "Erro ao Gravar a Administradora",
            .erroExcluir = "Erro ao excluir a administradora",
            .confirma = "Confirma a Exclusão da Administradora?",
            .colunas = 9}};
    TAlignEdit EdtCodigo{this, "Código", "CODIGO"};
    TEdit EdtDescricao{this, "Descrição", "DESCRICAO", {.falta = "Digite o Nome da Administradora"}};
    TEdit EdtCodigoTef{this, "Código TEF", "CODIGO_TEF", {.vazioNulo = false}};

    Detalhe Bandeiras{this, "Bandeiras", "BANDEIRAS_CARTAO",
        {.colunas = {{"CODIGO", "CODIGO"}, {"DESCRICAO", "DESCRICAO"}, {"TIPO", "TIPO"}, {"TX CRÉDITO", "TAXA_CREDITO"},
             {"TX DÉBITO", "TAXA_DEBITO"}, {"DIAS CRÉDITO", "DIAS_CREDITO"}, {"DIAS DÉBITO", "DIAS_DEBITO"}, {"COD. TEF", "CODIGO_TEF"}},
            .sql = "SELECT B.*, TRIM(DECODE(B.TIPO_CARTAO, 'C', 'CRÉDITO', 'D', 'DÉBITO', 'A', 'AMBOS')) TIPO FROM BANDEIRAS_CARTAO B",
            .erro = "Erro ao Gravar a Bandeira",
            .confirma = "Confirma a Exclusão da Bandeira?",
            .erroExcluir = "Erro ao excluir a bandeira",
            .ligacao = {{"CODIGO_ADMINISTRADORA", "CODIGO"}}}};
    TAlignEdit EdtCodBandeira{&Bandeiras, "Código", "CODIGO"};
    TEdit EdtBandeira{&Bandeiras, "Descrição", "DESCRICAO", {.vazioNulo = false, .colunas = 5}};
    TCheckBox CheckAtivo{&Bandeiras, "Ativo", "ATIVO", {.inicial = "S"}};
    TComboBox ComboTipo{
        &Bandeiras, "Tipo Cartão", "TIPO_CARTAO", {{"CRÉDITO", "C"}, {"DÉBITO", "D"}, {"AMBOS", "A"}}, {.inicial = "C", .colunas = 2}};
    TCurrencyEdit EdtTaxaCredito{&Bandeiras, "Taxa Crédito", "TAXA_CREDITO", {.novaLinha = true, .semNegativo = true}};
    TCurrencyEdit EdtTaxaDebito{&Bandeiras, "Taxa Débito", "TAXA_DEBITO", {.semNegativo = true}};
    TAlignEdit EdtDiasDebito{&Bandeiras, "Dias Débito", "DIAS_DEBITO", {.tamanho = 4}};
    TAlignEdit EdtDiasCredito{&Bandeiras, "Dias Crédito", "DIAS_CREDITO", {.tamanho = 4}};
    TEdit EdtTefDaBandeira{&Bandeiras, "Código TEF", "CODIGO_TEF", {.vazioNulo = false}};
    TLegenda legenda{this, {{.texto = "Desativada", .letra = vermelho}}};

    TFrmCadAdmCartaoCredito() {
        Bandeiras.DBGrid.corDoTexto = [](const Linha& bandeira) { return bandeira["ATIVO"].sim() ? tinta : vermelho; };
        Bandeiras.confere([this] {
            exigePermissao(Bandeiras.ficha.insere ? 'I' : 'A');
            const bool iguais = EdtTaxaCredito == EdtTaxaDebito.quantia() && EdtDiasCredito.codigo() == EdtDiasDebito.codigo();
            exige(iguais || !CheckAtivo || ComboTipo.valor() != "A",
                "AMBOS usa sempre a taxa e os dias do débito. Cadastre crédito e débito em separado.", ComboTipo);
        });
        Bandeiras.confereExclusao([this] { exigePermissao('E'); });
        Bandeiras.calculadas([this] { return Linha{{"DIAS_CREDITO", EdtDiasCredito.codigo()}, {"DIAS_DEBITO", EdtDiasDebito.codigo()}}; });
        for (TCurrencyEdit* taxa : {&EdtTaxaCredito, &EdtTaxaDebito})
            taxa->confere([taxa] { return taxa->quantia() > 100 ? "A taxa não pode ser maior que 100%" : ""; });
        ComboTipo.aoMudar([this] {
            if (ComboTipo.valor() == "C") {
                EdtTaxaDebito.limpa();
                EdtDiasDebito.limpa();
            }
            if (ComboTipo.valor() == "D") {
                EdtTaxaCredito.limpa();
                EdtDiasCredito.limpa();
            }
        });
    }

    void acerta() override {
        Bandeiras.libera(!editando());
        const bool credito = ComboTipo.valor() != "D", debito = ComboTipo.valor() != "C";
        EdtTaxaCredito.libera(credito);
        EdtDiasCredito.libera(credito);
        EdtTaxaDebito.libera(debito);
        EdtDiasDebito.libera(debito);
    }

    bool confirmaExclusao() override { return pergunta(op_.confirma, "Atenção", Resposta::Nao); }
};

static Tela telas[] = {Tela::de<TFrmCadAdmCartaoCredito>(),
    {"TFrmConsAdmCartaoCredito", {"Consulta de Adm.Cartão Crédito", "ADMINISTRADORA_CARTAO", "CODIGO", "DESCRICAO",
                                     {.cadastro = "TFrmCadAdmCartaoCredito",
                                         .colunas = {{"COD.", "CODIGO"}, {"DESCRIÇÃO", "DESCRICAO"}, {"COD.TEF", "CODIGO_TEF"}}}}}};
