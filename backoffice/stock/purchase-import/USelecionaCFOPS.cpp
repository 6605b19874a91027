#include "catalog/products/pagina_de_entrada.h"

// It is given COD_PRO, NOME_PRO and NO_ESTADO, the side on which the product is being bought. Cancelled, it gives nothing back.
struct TfrmSelecionaCFOPS : TForm {
    Janela janela{this, "Tributos Produto", 12};
    TEdit Descricao_produto{this, "Produto", "", {.soLeitura = true, .colunas = 12}};
    PaginaDeEntrada Entrada{this};
    TBotao BtnConfirmar{this, "Confirmar", "F6", [this] { confirma(); }, {.principal = true}};
    TBotao BtnCfop{this, "Cadastro de CFOP", "", [this] {
                       Tela::executa("TFrmCadCFOP");
                       Entrada.leCfops();
                   }};
    TSair BtnCancelar{this, "Cancelar"};

    bool noEstado = true;
    Campo& cfop() { return noEstado ? Entrada.CfopDentro : Entrada.CfopFora; }
    Campo& grupo() { return noEstado ? Entrada.IcmsDentro : Entrada.IcmsFora; }

    void abre(const Linha& valores) override {
        noEstado = valores["NO_ESTADO"].sim();
        Descricao_produto = valores["NOME_PRO"];
        Entrada.doProduto(valores["COD_PRO"].inteiro());
        acertaTudo();
        cfop().focaliza();
    }

    void acerta() override { Entrada.acerta(); }

    void confirma() {
        Entrada.confere();
        const QString lado = noEstado ? " dentro do estado" : " fora do estado";
        exige(!cfop().vazio(), "Informe o CFOP" + lado, cfop());
        exige(!grupo().vazio(), "Informe o Grupo de ICMS" + lado, grupo());
        escreve([this](Transacao& t) { Entrada.grava(t); });
        devolve({{"OK", "S"}});
    }
};

static Tela tela = Tela::de<TfrmSelecionaCFOPS>().exemplo(
    [] { return leLinha("SELECT COD_PRO, NOME_PRO, 'S' NO_ESTADO FROM PRODUTO WHERE COD_PRO = 1"); });
