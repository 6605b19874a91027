#include "backoffice/sales/printing/segunda_via.h"
#include "busca_por_modo.h"
#include "core/forms/leitura_filtrada.h"
#include "core/tax/book-record/nota_em_vigor.h"
#include "nfe-issuer/invoice/itens_de_vendas.h"

namespace {

using enum ModoDeBusca::Pede;

constexpr int porCodigo = 0, porData = 1;
constexpr QColor consignada{255, 94, 94}, importada{164, 164, 255};

constexpr char sqlDasVendas[] =
    "SELECT 'N' SELECIONADO, V.COD_VEN, TRIM(IIF(V.NFCE_NUM IS NULL, 'ESPELHO', 'NFCe')) TIPO_VENDA, V.NFCE_SERIE, V.NFCE_NUM, V.DATA_VEN, "
    "C.NOME_CLI, V.TOTAL_VEN, T.NOME_TPV, V.NUMERO_NOTA_FISCAL, V.COD_CAI, CAST(V.DATA_HORA_VEN AS TIME) HORA, V.COD_EMP, D.NOME_VEND, "
    "U.NOME_USU, V.CANCELADA_VEN, V.CONSIGNADA, V.IMPORTADO_NFE, V.CUPOM_FISCAL_VEN, V.CODIFICACAO_FISCAL, V.INUTILIZADA FROM VENDAS V "
    "LEFT JOIN CLIENTE C ON C.COD_CLI = V.COD_CLI "
    "LEFT JOIN TIPO_VENDA T ON T.COD_TPV = V.COD_TPV LEFT JOIN VENDEDOR D ON D.COD_VEND = V.COD_VEND "
    "LEFT JOIN USUARIO U ON U.COD_USU = V.COD_USU WHERE {ONDE} ORDER BY V.DATA_VEN, V.COD_VEN";

QColor corDaLetra(const Linha& venda) {
    if (venda["IMPORTADO_NFE"].sim()) return Qt::black;
    if (venda["CONSIGNADA"].sim()) return Qt::white;
    return venda["CANCELADA_VEN"].sim() ? vermelho : QColor();
}

// Gives back COD_CLI and, in VENDAS, the codes of the ticked sales; it writes nothing. Opened with COD_NF it asks for no customer:
// the sales are for that note.
struct TFrmConsVendasCF : TForm {
    Janela janela{this, "Consulta de Vendas", 12};
    Filtros filtros{this};
    TBuscaPorModo ComboCons{&filtros,
        {{"CÓDIGO", Numero, "V.COD_VEN = :T", "Código", "Digite o código da Venda"}, {"DATA", Periodo},
            {"CLIENTE", ClienteEPeriodo, "V.COD_CLI = :T", "", "Digite o Código do Cliente"},
            {"COO", Numero, "V.CUPOM_FISCAL_VEN = :T", "Cupom Fiscal", "Digite o COO do Cupom"},
            {"CCF", Numero, "V.R04_CCF = :T", "CCF", "Digite o CCF do Cupom"},
            {"NOTA FISCAL", Numero, "V.NUMERO_NOTA_FISCAL = :T", "Nota Fiscal", "Digite o Número da Nota Fiscal"},
            {"NFCe", Numero, "V.NFCE_NUM = :T", "Número da NFCe", "Digite o Número da NFCe"}},
        "V.DATA_VEN"};
    TCheckBox CheckEmp{&filtros, "Todas as Empresas"};
    TBotao BtnFiltrar{&filtros, "&Filtrar", "", [this] { filtra(); }};
    TCodigo EdtCliente{this, "Cliente para o lançamento", "", "TFrmConsCli",
        {.colunas = 6, .dica = "Pressione F2 para Consultar ou F3 para cadastrar Cliente"}};
    TDBGrid DBGrid{this,
        {{.titulo = "", .campo = "SELECIONADO", .editavel = true, .marcavel = true}, {"CÓD.", "COD_VEN"}, {"TIPO. VEN", "TIPO_VENDA"},
            {"SÉRIE", "NFCE_SERIE"}, {"NÚMERO", "NFCE_NUM"}, {"DATA", "DATA_VEN"}, {"CLIENTE", "NOME_CLI"}, {"TOTAL", "TOTAL_VEN"},
            {"TIPO VENDA", "NOME_TPV"}, {"NOTA FISCAL", "NUMERO_NOTA_FISCAL"}, {"CAIXA", "COD_CAI"}, {"HORA", "HORA"}, {"EMP", "COD_EMP"},
            {"VENDEDOR", "NOME_VEND"}, {"USUÁRIO", "NOME_USU"}},
        {.linhas = 14, .chave = {"COD_VEN"}}};
    TLegenda legenda{this, {{.texto = "Vendas Consignadas", .fundo = consignada}, {.texto = "Vendas Importadas", .fundo = importada}}};
    TBotao BtnGerar{this, "&Gerar NF-e", "", [this] { gera(); }, {.principal = true}};
    TBotao BtnSegundaVia{this, "2ª &Via Cupom", "", [this] { segundaVia(); }};
    TBotao BtnItens{this, "&Itens da venda", "", [this] { Tela::executa("TFrmItensVenda", {{"COD_VEN", DBGrid.atual()["COD_VEN"]}}); }};
    TSair BtnCancelar{this, "&Cancelar"};

    TFrmConsVendasCF() {
        DBGrid.corDoTexto = corDaLetra;
        DBGrid.corDoFundo = [](const Linha& v) {
            return v["IMPORTADO_NFE"].sim() ? importada : v["CONSIGNADA"].sim() ? consignada : QColor();
        };
        DBGrid.aoEditar = [](const Linha& venda, const QByteArray&) { exigeImportavel(venda); };
        DBGrid.setStatusTip("A barra de espaço marca a venda");
        connect(&DBGrid, &QAbstractItemView::clicked, this, [this](const QModelIndex& celula) {
            if (celula.column() > 0) acao([&] { alterna(celula.row()); });
        });
    }

    static void exigeImportavel(const Linha& venda) {
        Transacao t(*sessao().banco);
        for (const QString& recusa : {recusaDoCupom(venda), recusaDeOutraNota(t, venda["COD_VEN"].inteiro())})
            exige(recusa.isEmpty(), recusa);
    }

    void alterna(int indice) {
        const Linha venda = DBGrid.linhas()[indice];
        exigeImportavel(venda);
        DBGrid.altera(indice, {{"SELECIONADO", venda["SELECIONADO"].sim() ? "N" : "S"}});
    }

    void abre(const Linha& valores) override {
        EdtCliente.mostra(!valores.tem("COD_NF"));
        ComboCons.escolhe(porData);
        ComboCons.comeca();
    }

    void acerta() override {
        ComboCons.acerta();
        CheckEmp.libera(ComboCons.indice() != porCodigo);
        for (TBotao* botao : {&BtnSegundaVia, &BtnItens}) botao->libera(DBGrid.indice() >= 0);
    }

    void filtra() {
        const bool deTodas = CheckEmp || ComboCons.indice() == porCodigo;
        Tabela vendas =
            leFiltrada(*this, QString(sqlDasVendas).replace("{ONDE}", deTodas ? "{ONDE}" : "{ONDE} AND V.COD_EMP + 0 = :CODEMP"));
        DBGrid.esvazia();
        DBGrid.carrega(std::move(vendas));
        if (DBGrid.indice() >= 0) EdtCliente.visivel() ? EdtCliente.focaliza() : DBGrid.focaliza();
    }

    void gera() {
        exige(!EdtCliente.visivel() || !EdtCliente.vazio(), "Não foi informado um cliente para a NF-e", EdtCliente);
        QStringList marcadas;
        Linha primeira;
        for (const Linha& venda : DBGrid.linhas()) {
            if (!venda["SELECIONADO"].sim()) continue;
            if (marcadas.isEmpty()) primeira = venda;
            exigeMesmaNota(primeira, venda);
            marcadas << venda["COD_VEN"].texto();
        }
        exige(!marcadas.isEmpty(), "Nenhuma venda foi selecionada!");
        devolve({{"COD_CLI", EdtCliente}, {"VENDAS", marcadas.join(u' ')}});
    }

    void segundaVia() { vendas::imprimeSegundaVia(DBGrid.atual()["COD_VEN"].inteiro(), vendas::ValorDoItem::Liquido); }

    void demonstra() override {
        ComboCons.Periodo.inicio = QDate::currentDate().addYears(-1);
        BtnFiltrar.clica();
    }
};

Tela tela = Tela::de<TFrmConsVendasCF>();

}  // namespace
