#include "UDocumentoDoCaixa.h"
#include "pos/counter/sale/pre_venda_cancelada.h"

namespace pos {

const Documento& preVenda() {
    static const Documento documento{.tabela = "PRE_VENDA",
        .tabelaDosItens = "ITENS_PRE_VENDA",
        .chave = "COD_PRE",
        .data = "DATA_PRE",
        .sequencia = "SEQUENCIA_PAF",
        .aberto = "STATUS_PRE = 0",
        .origem = "P",
        .textos = {.titulo = "Pré_Venda",
            .fechar = "Fechar Pré-venda",
            .erroAoGravar = "Erro ao Gravar a Pré-venda",
            .semCabecalho = "Primeiro gravar o cabeçalho da nova pre-venda",
            .semItens = "Pré-venda sem itens",
            .naoEstaAberto = "A pré-venda não está mais aberta",
            .emAberto = "Pré-Venda Aberta",
            .ultimoItem = "Não pode cancelar todos os itens, cancele a pré-venda.",
            .juntar = "Juntar Pré-Venda"},
        .promocaoComoDesconto = true,
        .confereEstoque = true};
    return documento;
}

struct TFrmPreVenda : TFrmDocumentoDoCaixa {
    TFrmPreVenda() : TFrmDocumentoDoCaixa(preVenda()) {}

    int insere(Transacao& t) override {
        return t
            .procedimento(
                "SP_INSERT_PREVENDA", {EdtData, EdtCodCli, EdtCodTPV, sessao().iEmp, QTime::currentTime(), {}, EdtCodVend})["CODPRE"]
            .inteiro();
    }

    bool encerra() override { return !Tela::executa("TFrmFechaPreVenda", ficha.chave()).vazia(); }

    void junta() override {
        perguntaQualJuntar(
            {"Senha", "Digite a senha", "Pré-venda não encontrada", [this](const QString& senha) { return absorve(senha); }});
    }

    bool absorve(const QString& senha) {
        exige(senha.toLongLong() != ficha.lida["SEQUENCIA_PAF"].longo(), "Verifique o Número da Pré Venda");
        int outra = 0;
        comErro("Erro ao buscar o código da pré-venda", [&] {
            outra = leValor(
                "SELECT COD_PRE FROM PRE_VENDA WHERE SENHA_FECHAR_VENDA = :S AND STATUS_PRE = 0 AND COD_EMP = :CODEMP", {{"S", senha}})
                        .inteiro();
        });
        if (outra == 0) return false;
        exige(documento.estaAberto(codigo()), documento.textos.naoEstaAberto);  // before any coupon is printed
        CupomDePreVendaCancelada(outra, [&](Transacao& t) {
            documento.trava(t, codigo());
            comErro("Erro ao buscar os itens da pré-venda", [&] { documento.copiaItens(t, outra, codigo(), true); });
        });
        return true;
    }
};

static Tela tela = Tela::de<TFrmPreVenda>().exemplo(exemploDoCaixa);

}  // namespace pos
