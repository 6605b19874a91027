#include "UDocumentoDoCaixa.h"
#include "core/common/release/liberacao.h"

namespace pos {

// Discount, observation and password of the pre-sale COD_PRE, which it writes itself.
struct TFrmFechaPreVenda : TForm {
    Janela janela{this, "Fechamento de Pre_Venda"};
    TCurrencyEdit EdtSubTotal{this, "Sub Total", "", {.soLeitura = true, .colunas = 2}};
    TCurrencyEdit EdtDescPerc{this, "Desconto (%)", "", {.colunas = 2}};
    TCurrencyEdit EdtDescVr{this, "Desconto (R$)", "", {.colunas = 2}};
    TEdit EdtObs{this, "Observação", "", {.tamanho = 500, .letras = Op::ComoDigitado, .colunas = 6}};
    TEdit EdtSenha{this, "Senha", "", {.falta = "Digite a Senha", .tamanho = 20, .colunas = 3}};
    TFigura EdtTotalLiquido{this, "Total Líquido", TFigura::Escura};
    TBotao BtnOK{this, "&OK", "", [this] { grava(); }, {.principal = true}};
    TSair BtnVoltar{this, "&Voltar"};
    TBotao BtnMenuFiscal{this, "Menu Fiscal", "F10", "TFrmMenuFiscal", {}, {.desiste = true, .soTecla = true}};
    int codigo = 0;
    Currency descontoAceito;  // not asked about again when the pre-sale's password is refused

    TFrmFechaPreVenda() {
        EdtDescPerc.confere([this] { return EdtDescPerc >= 100 ? alto : EdtDescPerc < 0 ? negativo : ""; });
        EdtDescPerc.aoSair([this] { EdtDescVr = EdtSubTotal * EdtDescPerc / 100; });
        EdtDescVr.confere([this] { return recusaDoDesconto(); });
        EdtDescVr.aoSair([this] { EdtDescPerc.limpa(); });
    }

    static constexpr const char *negativo = "Valor do Desconto não pode ser negativo",
                                *alto = "Desconto não pode ser maior ou igual ao total da pre venda";

    QString recusaDoDesconto() const { return EdtDescVr < 0 ? negativo : EdtDescVr.quantia() >= EdtSubTotal.quantia() ? alto : ""; }
    Currency liquido() const { return EdtSubTotal.quantia() - (recusaDoDesconto().isEmpty() ? EdtDescVr.quantia() : Currency()); }

    void abre(const Linha& valores) override {
        codigo = valores.ou("COD_PRE").inteiro();
        EdtSubTotal = TotaisDoDocumento(preVenda().itens(codigo)).liquido();
        comErro("Erro ao buscar a observação da pre-venda",
            [this] { EdtObs = leValor("SELECT OBS_PRE FROM PRE_VENDA WHERE COD_PRE = :COD_PRE", preVenda().chaveDe(codigo)); });
    }

    void acerta() override { EdtTotalLiquido = liquido(); }

    // Its password, typed at once, lands in the first field.
    void confereDesconto() {
        const Currency desconto = EdtDescVr, maximo = parametrosDaEmpresa()["DESCONTO_MAXIMO_VENDA"].moeda();
        if (desconto == descontoAceito) return;
        const bool senhaNoDesconto = EdtDescPerc > 0 && EdtDescPerc.quantia() == EdtSenha.texto().trimmed().toInt();
        if (maximo > 0 && desconto > (EdtSubTotal * maximo / 100).arredonda(2)) {
            exige(pedeSenhaDeLiberacao(MotivoDaLiberacao::Desconto, maximo), "", EdtDescPerc);
        } else if (senhaNoDesconto && !pergunta("Desconto de R$ " + desconto.formata() + ". Confirma?", "Atenção", Resposta::Nao)) {
            for (Campo* campo : {&EdtDescPerc, &EdtDescVr}) campo->limpa();
            throw Recusa("", &EdtDescPerc);
        }
        descontoAceito = desconto;
    }

    void grava() {
        confereCampos();
        confereDesconto();
        const Linha fecho{{"TOTAL_PRE", liquido()}, {"DESCONTO_PRE", EdtDescVr}, {"SENHA_FECHAR_VENDA", EdtSenha.texto().trimmed()},
            {"OBS_PRE", EdtObs.vazio() ? Valor() : EdtObs.valor()}};
        try {
            comErro("Erro ao atualizar a pre-venda", [&] {
                escreve([&](Transacao& t) {
                    preVenda().trava(t, codigo);
                    t.altera("PRE_VENDA", fecho, preVenda().chaveDe(codigo));
                });
            });
        } catch (const ErroBanco& erro) {
            exige(erro.tipo != ErroBanco::Duplicado, "Tem pré-venda aberta com a mesma senha", EdtSenha);
            throw;
        }
        devolve(fecho);
    }
};

static Tela tela = Tela::de<TFrmFechaPreVenda>().exemplo([] { return exemploDoCaixa().poe("COD_PRE", 1); });

}  // namespace pos
