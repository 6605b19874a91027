#include "core/reports/relatorio.h"
#include "core/reports/tabela_em_texto.h"
#include "listas_de_vendas.h"

namespace {

const QString vendidosNoPeriodo = "I.DATA_VEN BETWEEN :DATAINI AND :DATAFIN AND ";

QString escolhido(const TListaDeCodigos& lista) { return lista.todos() ? "Todos" : lista.currentText(); }

std::vector<int> codigosDe(const Valor& separadosPorVirgula) {
    std::vector<int> codigos;
    for (const QString& codigo : separadosPorVirgula.texto().split(u',', Qt::SkipEmptyParts)) codigos.push_back(codigo.toInt());
    return codigos;
}

}  // namespace

// Is given VENDAS, their codes with commas between, and gives them back however it is closed; GERAR when they are to be printed.
struct TfrmSelVendasRel : TForm {
    Janela janela{this, "Relatório de Vendas"};
    TDBGrid DBGrid{this, {{"Venda", "COD_VENDA"}}};
    TBotao BtnLocalizar{this, "&Localizar Venda", "F2", [this] { localiza(); }};
    TBotao BtnExcluir{this, "&Excluir Venda", "", [this] { DBGrid.remove(DBGrid.indice()); }};
    TBotao BtnGerar{this, "&Gerar Relatorio", "", [this] { devolve({{"VENDAS", vendas()}, {"GERAR", 1}}); }, {.principal = true}};
    TSair BtnSair{this};

    void abre(const Linha& valores) override {
        Tabela linhas(std::vector<Coluna>{{"COD_VENDA"}});
        for (int venda : codigosDe(valores.ou("VENDAS"))) linhas.acrescentaValores({QString::number(venda)});
        DBGrid.carrega(linhas);
    }
    void acerta() override { BtnExcluir.libera(DBGrid.indice() >= 0); }
    void fecha() override { responde({{"VENDAS", vendas()}, {"GERAR", 0}}); }

    QString vendas() const {
        QStringList codigos;
        for (const Linha& linha : DBGrid.linhas()) codigos << linha["COD_VENDA"].texto();
        return codigos.join(u',');
    }

    void localiza() {
        const Linha venda = Tela::executa("TFrmConsVendas");
        if (venda.vazia()) return;
        const Linha linha{{"COD_VENDA", venda["COD_VEN"].texto()}};
        if (DBGrid.linhas().procura(linha) < 0) DBGrid.acrescenta(linha);
        DBGrid.posiciona(linha);
    }
};

struct TFrmRelVendas : TFrmRelatorio {
    Janela janela{this, "Relatório de Vendas", 8};
    TPeriodo Periodo{this, "Período", ""};
    TEmpresas CheckEmp{this, ":CODEMP"};
    TUmOuTodos EdtCodCli{this, "Cliente", "TFrmConsCli", ":CODCLI", {}, {.colunas = 6}};
    TListaDeCodigos ComboTipoVenda{
        this, "Tipo de Venda", ":CODTPV", codigosENomes("COD_TPV", "NOME_TPV", "TIPO_VENDA"), "00 - TODOS", {.colunas = 3}};
    TListaDeCodigos cbVendedor{
        this, "Vendedor", ":VENDEDOR", codigosENomes("COD_VEND", "NOME_VEND", "VENDEDOR", 3), "00 - TODOS", {.colunas = 3}};
    TListaDeCodigos ComboCaixa{this, "Caixa", ":CAIXA", caixasDasEmpresas(), "00 - TODOS", {.colunas = 3}};
    TListaDeCodigos Operador{this, "Operador", ":CODUSU", codigosENomes("COD_USU", "NOME_USU", "USUARIO"), "00 - TODOS", {.colunas = 3}};
    TCheckBox chkModulo{this, "Imprimir Mesa", "", {.colunas = 3}};
    TListaDeCodigos cbModulo{this, "Mesa", ":CONTA",
        "SELECT DISTINCT CAST(DESCRICAO AS BIGINT), CAST(DESCRICAO AS BIGINT) NUMERO FROM MESAS_ADICIONAIS ORDER BY 1", "00 - TODOS",
        {.colunas = 3}};
    TCheckBox chkNFCE{this, "NFCe", "", {.colunas = 2, .grupo = "Espécie de Documento"}};
    TCheckBox chkNF{this, "Nota Fiscal", "", {.colunas = 2}};
    TCheckBox chkEspelhoNFCE{this, "Espelho da Nota", "", {.colunas = 2}};

    TBotao btnDetalhado{this, "&Detalhado", "", [this] {
                            confere();
                            imprime(vendas(true));
                        }};
    TBotao BtnRomaneio{this, "&Romaneio", "", [this] { imprimePorCidade(); }, {.novoGrupo = true}};
    TBotao BtnRomaneioRegiao{this, "Romaneio Re&gião", "", [this] { imprimePorRegiao(); }};
    TBotao BtnRomaneioVendas{this, "Romaneio Ve&ndas", "", [this] { imprimePorVendas(); }};
    TBotao BtnGerarTxt{this, "Gerar &TXT", "", [this] { exporta(); }, {.novoGrupo = true}};

    QString modulo = "Mesa";
    Valor vendasDoRomaneio;

    void abre(const Linha&) override {
        const QString tipo = parametrosDaEmpresa()["REST_TIPO"].texto().trimmed();
        modulo = tipo == "COMANDA" ? "Comanda" : tipo == "HOTEL" ? "Quarto" : "Mesa";
        chkModulo.rotula("Imprimir " + modulo);
        cbModulo.rotula(modulo);
    }

    void acerta() override {
        cbModulo.libera(bool(chkModulo));
        if (!chkModulo) cbModulo.escolhe(0);
    }

    void confere() override {
        if (chkNFCE && chkNF && chkEspelhoNFCE)
            for (TCheckBox* especie : {&chkNFCE, &chkNF, &chkEspelhoNFCE}) *especie = "N";
    }

    ListaImpressa lista() const override { return vendas(false); }

    ListaImpressa vendas(bool detalhada) const {
        const relatorios::EspeciesDeDocumento especies{bool(chkNFCE), bool(chkNF), bool(chkEspelhoNFCE)};
        ListaImpressa lista = relatorios::listaDeVendas(especies, detalhada);
        lista.modelo = !detalhada  ? "Report\\VendasSimples.fr3"
                       : chkModulo ? "Report\\VendasDetalhadasModulo.fr3"
                                   : "Report\\VendasDetalhadas.fr3";
        lista.variaveis = {{"DATAINI", Periodo.inicio.texto()}, {"DATAFIM", Periodo.fim.texto()}, {"CAIXA", escolhido(ComboCaixa)},
            {"OPERADOR", escolhido(Operador)}, {"TIPO_VENDA", escolhido(ComboTipoVenda)}, {"VENDEDOR", escolhido(cbVendedor)},
            {"CLIENTE", EdtCodCli.todos() ? QString("Todos") : QString(EdtCodCli.texto() + " - " + EdtCodCli.nome())},
            {"DOCUMENTO", especies.descricao()}, {"MODULO", modulo}};
        return lista;
    }

    ListaImpressa doPeriodo(const QString& condicao, const Linha& parametros, const QString& legenda) const {
        return relatorios::romaneio(
            vendidosNoPeriodo + condicao, parametros, Periodo.inicio.texto(), Periodo.fim.texto() + "     " + legenda);
    }

    // A customer holds the first 30 letters of a municipality's name.
    ListaImpressa porCidade(const Valor& cidade) const {
        if (cidade.nulo()) return doPeriodo("C.CIDRES_CLI <> ''", {}, "Cidade : Todas");
        return doPeriodo("C.CIDRES_CLI = :CIDADE", {{"CIDADE", cidade.texto().left(30)}}, "Cidade : " + cidade.texto());
    }

    ListaImpressa porRegiao(const Linha& regiao) const {
        return doPeriodo("EXISTS (SELECT 1 FROM REGIAO_CIDADES R WHERE R.COD_REGIAO = :REGIAO AND LEFT(R.DESCRICAO, 30) = C.CIDRES_CLI)",
            {{"REGIAO", regiao["COD"]}}, "Região : " + regiao["DESCRICAO"].texto());
    }

    static ListaImpressa porVendas(const std::vector<int>& vendas) {
        QStringList codigos;
        for (int venda : vendas) codigos << QString::number(venda);
        return relatorios::romaneio("I.COD_VEN IN (" + codigos.join(u',') + ')', {}, "Romaneio Por vendas", "Romaneio Por vendas");
    }

    void imprimePorCidade() {
        filtrosPedidos();
        const bool escolhe = pergunta("Deseja Selecionar a Cidade?", "Pergunta");
        imprime(porCidade(escolhe ? Tela::executa("TFrmConsMunicipios")["DESCRICAO"] : Valor()));
    }

    void imprimePorRegiao() {
        filtrosPedidos();
        if (const Linha regiao = Tela::executa("TfrmConsRegiao"); !regiao.vazia()) imprime(porRegiao(regiao));
    }

    void imprimePorVendas() {
        const Linha resposta = Tela::executa("TfrmSelVendasRel", {{"VENDAS", vendasDoRomaneio}});
        vendasDoRomaneio = resposta["VENDAS"];
        if (resposta["GERAR"].sim() && !vendasDoRomaneio.vazio()) imprime(porVendas(codigosDe(vendasDoRomaneio)));
    }

    void exporta() {
        const DadosDaLista lidos = leLista(relatorios::exportacaoDeVendas(), filtrosPedidos());
        exige(!lidos.linhas.vazia(), "Sem vendas neste periodo!");
        exportaComItens("Vendas", lidos.linhas, lidos.resumos.front());
    }

    void prova() override {
        TFrmRelatorio::prova();
        provaCom([this] { return vendas(true); });
        for (const ListaImpressa& cada : {porCidade("VITÓRIA"), porRegiao({}), porVendas({3, 6, 7}), porCidade({})})
            provaLista(classe() + "-romaneio", cada, leLista(cada, filtrosPedidos()));
    }
};

static Tela telas[] = {Tela::de<TFrmRelVendas>(), Tela::de<TfrmSelVendasRel>().exemplo([] { return Linha{{"VENDAS", "3,6,7"}}; })};
