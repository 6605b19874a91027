#include "backoffice/sales/printing/venda_gravada.h"
#include "core/common/credit/mostra_saldo.h"
#include "core/common/credit/situacao_do_cliente.h"
#include "core/common/money/juros.h"
#include "core/forms/filtros.h"
#include "core/forms/leitura_filtrada.h"
#include "listas.h"

using namespace receber;

namespace {

QString comoFoiPaga(const Linha& parcela) {
    if (parcela["DTPAGTO_CTR"].nulo()) return {};
    const qint64 dias = parcela["VENCTO_CTR"].data().daysTo(parcela["DTPAGTO_CTR"].data());
    return dias == 0 ? "Pago no vencimento" : QString(dias > 0 ? "Pg. c/atraso de %1 dias" : "Pg. adiantado %1 dias").arg(dias);
}

// Those that are not late count, with no days.
int atrasoMedio(const Tabela& devidas) {
    qint64 dias = 0;
    for (const Linha& parcela : devidas) dias += std::max(parcela["DIAS"].inteiro(), 0);
    return devidas.vazia() ? 0 : int(dias / devidas.tamanho());
}

}  // namespace

struct TFrmFichaCliente : TForm {
    Janela janela{this, "Ficha do Cliente", 12};
    Filtros filtros{this};
    TCodigo EdtCodCli{&filtros, "Cliente", "", "TFrmConsCli", {.colunas = 6}};
    TEmpresas CheckEmp{&filtros, ":EMPRESA", {.colunas = 2}};
    TBotao BtnOk{&filtros, "&OK", "", [this] { calcula(); }};

    TDateEdit LCD{this, "Cliente Desde:", "", soLido(2)};
    TDateEdit LSPC{this, "Última Consulta SPC:", "", soLido(2)};
    TCurrencyEdit LRenda{this, "Renda:", "", soLido(2)};
    TCurrencyEdit LLimite{this, "Limite de Crédito:", "", soLido(2)};
    TEdit LSit{this, "Situação:", "SITUACAO", soLido(4)};
    TAlignEdit LCompras{this, "Compras:", "COMPRAS", soLido(2)};
    TCurrencyEdit LPend{this, "Pendências:", "PENDENCIAS", soLido(2)};
    TAlignEdit LAM{this, "Atraso Médio:", "ATRASO_MEDIO", soLido(2)};
    TAlignEdit LNC{this, "Nº de Cheques:", "CHEQUES", soLido(2)};
    TCurrencyEdit LADep{this, "A Depositar:", "A_DEPOSITAR", soLido(2)};
    TCurrencyEdit LChequeDev{this, "Cheques Devolvidos:", "DEVOLVIDOS", soLido(2)};

    TDBGrid DBGVendas{this,
        {{"EMISSÃO", "DATA_VEN"}, emDinheiro("TOTAL VENDA", "TOTAL_VEN"), {"T.VENDA", "COD_TPV"}, {"TIPO DE VENDA", "NOME_TPV"},
            {"COD.VENDA", "COD_VEN"}},
        {.linhas = 10}};
    TDBGrid DBGPrest{this,
        {{"CONTA", "COD_CTR"}, {"PAR", "PARCELA_CTR"}, {"SEQ.", "SEQUENCIA_CTR"}, {"VALOR", "VALOR_CTR"}, {"DEVOL.", "DEVOLUCAO_CTR"},
            {"VENC.", "VENCTO_CTR"}, {"DT PAGTO.", "DTPAGTO_CTR"}, {"DESC.", "DESCONTO_CONCEDIDO_CTR"},
            {"ACRESC.", "ACRESCIMO_RECEBIDO_CTR"}, {"VL.PAGO", "VLRPAGO_CTR"}, {.titulo = "STATUS", .texto = comoFoiPaga}},
        {.linhas = 4}};
    TDBGrid DBGItens{this,
        {{"ITEM", "ORDEM"}, {"COD.", "COD_PRO"}, {"PRODUTO", "NOME_PRO"}, {.titulo = "QUANT.", .campo = "QUANT", .mascara = quantidade},
            {.titulo = "VALOR", .campo = "VALOR", .mascara = ",#0.000"}, emDinheiro("TOTAL", "TOTAL")},
        {.linhas = 4}};
    TDBGrid DBGCheque{this,
        {{"EMISSÃO", "EMISSAO_CHE"}, {"VENC.", "VENCTO_CHE"}, {"VALOR", "VALOR_CHE"}, {"BANCO", "NOME_BAN"}, {"AGÊNCIA", "AGENCIA_CHE"},
            {"CONTA", "CONTA_CHE"}, {"NÚMERO", "NUMERO_CHE"}, {"EMITENTE", "EMITENTE_CHE"}, {"1º DEP.", "PRIDEP_CHE"},
            {"1ª DEV.", "PRIDEV_CHE"}, {"2º DEP.", "SEGDEP_CHE"}, {"2ª DEV.", "SEGDEV_CHE"}, {"PAGTO.", "PAGTODEV_CHE"},
            {"COD.", "COD_CHE"}},
        {.linhas = 4}};

    TBotao BtnPrest{this, "&Prestações", "", [this] { mostraPrestacoes(); }};
    TBotao BtnAvulsa{this, "&Avulsas", "", [this] { mostraAvulsas(); }};
    TBotao BtnItens{this, "&Itens", "", [this] { mostraItens(); }};
    TBotao BtnCheques{this, "&Cheques", "", [this] { mostraDetalhe(DBGCheque, cheques()); }};
    TBotao BtnCadastro{this, "Ca&dastro", "", [this] {
                           detalhe = nullptr;
                           Tela::executa("TFrmCadCli", {{"COD_CLI", EdtCodCli}});
                       }};
    TSair BtnSair{this};

    TDBGrid* detalhe = nullptr;

    TFrmFichaCliente() {
        DBGItens.corDoTexto = corDoItem;
        DBGVendas.aoMudarLinha = [this] { detalhe = nullptr; };
        EdtCodCli.aoMudar([this] { esvazia(); });
        EdtCodCli.aoAchar([this](const Linha& cliente) { mostraCliente(cliente, "OK"); });
    }

    void acerta() override {
        for (TDBGrid* grade : {&DBGPrest, &DBGItens, &DBGCheque}) grade->mostra(grade == detalhe);
        DBGVendas.linhasVisiveis = detalhe ? 4 : 10;
        DBGVendas.updateGeometry();
        for (TBotao* botao : {&BtnPrest, &BtnItens}) botao->libera(DBGVendas.indice() >= 0);
        for (TBotao* botao : {&BtnAvulsa, &BtnCheques, &BtnCadastro}) botao->libera(!EdtCodCli.vazio());
    }

    bool tecla(QKeyEvent& evento) override {
        if (evento.key() != Qt::Key_Escape || !detalhe) return false;
        detalhe = nullptr;
        DBGVendas.focaliza();
        return true;
    }

    void demonstra() override {
        EdtCodCli = 2;
        BtnOk.clica();
        BtnPrest.clica();
    }

    void esvazia() {
        detalhe = nullptr;
        anuncia({});
        DBGVendas.esvazia();
        for (Campo* campo : membros<Campo>())
            if (&campo->lugar() == this) campo->limpa();
    }

    void mostraCliente(const Linha& cliente, const QString& seLiberado) {
        LCD = cliente["DATACADASTRO_CLI"];
        LSPC = cliente["DATA_CONSULTA_SPC"];
        LRenda = cliente["RENDA_CLI"];
        LLimite = cliente["LIMITE_CLI"];
        const bool bloqueado = cliente["BLOQUEADO_CLI"].sim();
        LSit = bloqueado ? "BLOQUEADO" : seLiberado;
        destaca(LSit, bloqueado || seLiberado == "NEGATIVADO");
    }

    Linha parametros() const { return filtrosDe(*this).valores.poe("CLIENTE", EdtCodCli); }

    void calcula() {
        esvazia();
        exige(!EdtCodCli.vazio(), "Digite o código do cliente", EdtCodCli);
        acao([this] { comErro("Erro ao buscar os dados do cliente", [this] { leDivida(); }); });
        acao([this] { comErro("Erro ao buscar a quantidade de cheques do cliente", [this] { LNC = cheques().tamanho(); }); });
        acao([this] {
            comErro("Erro ao buscar o dados dos cheques", [this] {
                LADep = saldoEmCheques(1);
                LChequeDev = saldoEmCheques(2);
            });
        });
        listaVendas();
        DBGVendas.focaliza();
    }

    // The final consumer has bought in every cash sale since the shop opened: whole days are listed, back to the 1,000th sale.
    void listaVendas() {
        const QString doCliente =
            " WHERE V.COD_CLI = :CLIENTE AND V.CANCELADA_VEN + 0 = 0 AND CAST(:EMPRESA AS INTEGER) IN (0, V.COD_EMP + 0)";
        int compras = 0, listadas = 0;
        Valor desde;
        for (const Linha& dia :
            leParaALista("SELECT V.DATA_VEN, COUNT(*) VENDAS FROM VENDAS V" + doCliente + " GROUP BY 1 ORDER BY 1 DESC", parametros())) {
            compras += dia["VENDAS"].inteiro();
            if (listadas >= 1000) continue;
            listadas = compras;
            desde = dia["DATA_VEN"];
        }
        if (compras > listadas) anuncia("Vendas desde " + desde.texto() + ". As anteriores estão em Consultas, por período.");
        const QString vendas =
            "SELECT V.COD_VEN, V.DATA_VEN, V.COD_TPV, V.TOTAL_VEN, T.NOME_TPV FROM VENDAS V "
            "LEFT JOIN TIPO_VENDA T ON T.COD_TPV = V.COD_TPV";
        DBGVendas.carrega(leParaALista(
            vendas + doCliente + " AND V.DATA_VEN >= :DESDE ORDER BY V.DATA_VEN, V.COD_VEN", parametros().poe("DESDE", desde)));
        LCompras = compras;
    }

    void leDivida() {
        const QDate hoje = QDate::currentDate();
        const Tabela devidas = parcelasDevidas(EdtCodCli.codigo(), hoje);
        LPend = devidas.soma("TOTAL");
        LAM = atrasoMedio(devidas);
        const QDate primeira = devidas.vazia() ? QDate() : devidas[0]["VENCTO_CTR"].data();
        mostraCliente(leLinha("SELECT * FROM CLIENTE WHERE COD_CLI = :CLIENTE", parametros()),
            situacaoDoCliente(primeira, hoje, parametrosDaEmpresa()["DIAS_NEGATIVACAO"].inteiro()));
    }

    Valor saldoEmCheques(int tipo) const {
        return leValor("SELECT TOTAL_CHEQUES FROM SP_SALDO_CHEQUE_CLIENTE(:CLIENTE, :TIPO)", parametros().poe("TIPO", tipo));
    }

    Tabela cheques() const {
        return leTabela(
            "SELECT C.*, B.NOME_BAN FROM CHEQUE C LEFT JOIN CHEQUES_POR_GRUPO G ON G.COD_CHE = C.COD_CHE "
            "LEFT JOIN BANCO B ON B.COD_BAN = C.COD_BANCO "
            "WHERE C.COD_CLI = :CLIENTE AND G.COD_CHE IS NOT NULL AND CAST(:EMPRESA AS INTEGER) IN (0, C.COD_EMP) "
            "ORDER BY C.VENCTO_CHE, C.COD_CHE",
            parametros());
    }

    void mostraPrestacoes() {
        mostraDetalhe(DBGPrest,
            leTabela("SELECT * FROM PARCELAS_A_RECEBER WHERE COD_VENDA = :COD_VEN ORDER BY COD_CTR + 0, SEQUENCIA_CTR", DBGVendas.atual()));
    }

    void mostraItens() { mostraDetalhe(DBGItens, vendas::itensDaVenda(DBGVendas.atual()["COD_VEN"].inteiro())); }

    void mostraAvulsas() {
        mostraDetalhe(DBGPrest, leTabela("SELECT * FROM CONTAS_RECEBER WHERE COD_CLI = :CLIENTE AND COALESCE(COD_VENDA, 0) = 0 "
                                         "ORDER BY DATA_CTR, COD_CTR, SEQUENCIA_CTR",
                                    parametros()));
    }

    void mostraDetalhe(TDBGrid& grade, Tabela linhas) {
        grade.esvazia();
        grade.carrega(std::move(linhas));
        detalhe = &grade;
        grade.focaliza();
    }
};

static Tela tela = Tela::de<TFrmFichaCliente>();
