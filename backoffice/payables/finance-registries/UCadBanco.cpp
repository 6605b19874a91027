#include "core/common/cash-register/tipos_de_campo.h"
#include "core/forms/ficha.h"

namespace {

struct PosicaoNoBoleto {
    PosicaoNoBoleto(Lugar* lugar, const QString& rotulo, const QString& item, const QString& grupo = {})
        : linha(lugar, rotulo, "LINHA_" + item + "_BOLETO", {.grupo = grupo}), coluna(lugar, "Coluna", "COL_" + item + "_BOLETO") {}
    TNumeroOuZero linha, coluna;
};

}  // namespace

struct TFrmCadBanco : TFrmCadastroNovo {
    Cadastro cadastro{
        this, "Cadastro de Banco", "BANCO", "C010", {.erro = "Erro ao Gravar o Banco\nVerifique se já foi gravado com este código"}};
    TAlignEdit cod_ban{this, "Código", "COD_BAN", {.falta = "Erro ao Gravar o Banco\nDigite o código.", .chaveDigitada = true}};
    TEdit EdtNome{this, "Descrição", "NOME_BAN", {.falta = "Digite o Nome do Banco"}};
    PosicaoNoBoleto Emissao{this, "Data Emissao", "EMISSAO", "Configuração Boleto [Linha/Coluna]"};
    PosicaoNoBoleto Documento{this, "Documento", "DOC"};
    PosicaoNoBoleto Vencimento{this, "Data Venc.", "VENC"};
    PosicaoNoBoleto Quantia{this, "Valor", "VALOR"};
    PosicaoNoBoleto Instrucoes{this, "Instruções", "INST"};
    PosicaoNoBoleto Sacado{this, "Sacado", "SACADO"};
    TNumeroOuZero EdtLinhasFinal{this, "Linhas Final", "LINHAS_FINAL_BOLETO"};
    TCheckBox CheckParc{this, "Imprimir parcela no boleto", "IMPRIMIR_PARCELA_BOLETO"};
};

static Tela tela = Tela::de<TFrmCadBanco>();
