#include "backoffice/sales/printing/segunda_via.h"
#include "backoffice/sales/printing/venda_gravada.h"
#include "backoffice/stock/base/UConsDocumento.h"

using namespace vendas;

namespace {

constexpr QColor salmao{255, 94, 94};

Modo porNumero(const QString& nome, const QString& coluna, const QString& rotulo, const QString& falta) {
    return {.nome = nome, .condicao = coluna + " = :T", .ordem = "D.COD_VEN", .falta = falta, .rotulo = rotulo};
}

Consulta consultaDeVendas() {
    return {"Consulta de Vendas", "VENDAS", "D.COD_VEN", "C.NOME_CLI",
        {.naoCadastrado = "Venda não Cadastrada",
            .cadastro = "TFrmVenda",
            .colunas = {{"CÓD.", "COD_VEN"}, {"DATA", "DATA_VEN"}, {"CLIENTE", "NOME_CLI"}, {"TOTAL", "TOTAL_VEN"},
                {"COO", "CUPOM_FISCAL_VEN"}, {"CCF", "R04_CCF"}, {"TIPO VENDA", "NOME_TPV"}, {"NOTA FISCAL", "NUMERO_NOTA_FISCAL"},
                {"CAIXA", "COD_CAI"}, {"HORA", "HORA"}, {"EMP", "COD_EMP"}, {"VENDEDOR", "NOME_VEND"}, {"USUÁRIO", "NOME_USU"}},
            .sql = "SELECT D.*, C.NOME_CLI, T.NOME_TPV, E.NOME_VEND, O.NOME_CON, U.NOME_USU, CAST(D.DATA_HORA_VEN AS TIME) HORA "
                   "FROM VENDAS D LEFT JOIN CLIENTE C ON C.COD_CLI = D.COD_CLI LEFT JOIN CONVENIO O ON O.COD_CON = C.COD_CON "
                   "LEFT JOIN TIPO_VENDA T ON T.COD_TPV = D.COD_TPV LEFT JOIN VENDEDOR E ON E.COD_VEND = D.COD_VEND "
                   "LEFT JOIN USUARIO U ON U.COD_USU = D.COD_USU",
            .modos = {porNumero("CÓDIGO", "D.COD_VEN", "Código", "Digite o código da Venda"),
                estoque::porPeriodo("DATA", "D.DATA_VEN, D.COD_VEN"),
                {.nome = "CLIENTE",
                    .condicao = "D.COD_CLI = :T",
                    .ordem = "D.DATA_VEN, D.COD_VEN",
                    .consulta = "TFrmConsCli",
                    .falta = "Digite o Código do Cliente",
                    .rotulo = "Cliente"},
                porNumero("COO", "D.CUPOM_FISCAL_VEN", "Cupom Fiscal", "Digite o COO do Cupom"),
                porNumero("CCF", "D.R04_CCF", "CCF", "Digite o CCF do Cupom"),
                porNumero("NOTA FISCAL", "D.NUMERO_NOTA_FISCAL", "Nota Fiscal", "Digite o Número da Nota Fiscal")},
            .onde = "O.COD_CON IS NOT NULL",
            .ocultas = {"CANCELADA_VEN", "CONSIGNADA"}}};
}

}  // namespace

// Gives the sale's row to whoever asked; from the menu it opens the sale screen.
struct TFrmConsVendas : TFrmConsDocumento {
    enum Modos { PorCodigo, PorData, PorCliente };

    TBotao BtnItens{this, "&Itens", "", "TFrmItensVenda", [this] { return DBGrid.atual(); }};
    TBotao BtnSegundaVia{
        this, "2ª &Via Cupom", "", [this] { imprimeSegundaVia(DBGrid.atual()["COD_VEN"].inteiro(), ValorDoItem::Liquido); }};
    TLegenda legenda{this, {{.texto = "Vendas Consignadas", .fundo = salmao}, {.texto = "Vendas Canceladas", .letra = vermelho}}};
    bool terminaNaUltima = false;  // the search that is under way

    TFrmConsVendas() : TFrmConsDocumento("D.DATA_VEN", "Você está logado na empresa %1\nEsta Venda pertence à empresa %2") {}

    void abre(const Linha& valores) override {
        TFrmConsDocumento::abre(valores);
        ComboCons.escolhe(PorData);
        Periodo.inicio.focaliza();
    }

    void acerta() override {
        const int modo = ComboCons.indice();
        Periodo.libera(modo == PorData || modo == PorCliente);
        CheckEmp.sobre(modo == PorCodigo ? "" : "D.COD_EMP + 0");
        EdtCons.edicao().entrada = Edicao::Digitos;
        EdtCons.edicao().maximo = 9;
        for (TBotao* botao : {&BtnItens, &BtnSegundaVia}) botao->libera(DBGrid.indice() >= 0);
        if (!DBGrid.linhas().vazia() && std::exchange(terminaNaUltima, false)) vaiParaAUltima();
    }

    void condicoes(QStringList&, Linha&) override { terminaNaUltima = ComboCons.indice() == PorData; }

    void vaiParaAUltima() {
        DBGrid.posiciona({{"COD_VEN", 0}});  // no sale has this code: looking for it reads the rest of a long list
        DBGrid.vaiPara(DBGrid.linhas().tamanho() - 1);
    }

    QColor fundo(const Linha& venda) const override {
        if (venda["CANCELADA_VEN"].sim()) return {};
        return venda["CONSIGNADA"] == "S" ? salmao : venda["CONSIGNADA"] == "F" ? verde : QColor();
    }
    QColor cor(const Linha& venda) const override {
        if (venda["CANCELADA_VEN"].sim()) return vermelho;
        const bool noCursor = venda["COD_VEN"] == DBGrid.atual()["COD_VEN"];  // whose own ground is too light for white
        return fundo(venda).isValid() && !noCursor ? paleta::branco : tinta;
    }

    void escolhe(const Linha& venda) override {
        exigeDaEmpresa(venda);
        const QString recusa = isModal() ? QString() : recusaFiscal(vendaGravada(venda["COD_VEN"].inteiro()));
        exige(recusa.isEmpty(), recusa);
        TFrmConsNovo::escolhe(venda);
    }

    void demonstra() override {
        ComboCons.escolhe(PorData);
        Periodo.inicio = QDate::currentDate().addDays(-60);
        BtnOK.clica();
    }
};

// Shows who authorised the sale COD_VEN, with its discount and surcharge.
struct TFrmDadosVenda : TForm {
    Janela janela{this, "Dados ref. Venda"};
    TEdit EdtAutorizado{this, "Autorizado", "", {.letras = Op::ComoDigitado, .soLeitura = true, .colunas = 4}};
    TCurrencyEdit EdtDesconto{this, "Desconto", "", {.soLeitura = true}};
    TCurrencyEdit EdtAcrescimo{this, "Acréscimo", "", {.soLeitura = true}};
    TSair BtnSair{this};

    void abre(const Linha& valores) override {
        comErro("Erro ao buscar os dados da venda", [&] {
            const Linha venda =
                leLinha("SELECT DESC_PESSOA_AUTORIZADA, DESCONTO_VEN, ACRESCIMO_VEN FROM VENDAS WHERE COD_VEN = :COD_VEN", valores);
            EdtAutorizado = venda["DESC_PESSOA_AUTORIZADA"];
            EdtDesconto = venda["DESCONTO_VEN"];
            EdtAcrescimo = venda["ACRESCIMO_VEN"];
        });
    }
};

static Tela telas[] = {Tela::de<TFrmConsVendas>(consultaDeVendas()), Tela::de<TFrmDadosVenda>().exemplo([] {
                           return Linha{{"COD_VEN", 8}};
                       })};
