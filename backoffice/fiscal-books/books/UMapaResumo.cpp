#include "core/forms/ficha.h"

// One map and its totals. It is given the movement day in DATA and, to change a stored map, its CODIGO.
struct TFrmCadMapaResumo : TForm {
    Janela janela{this, "Mapa Resumo", 9};
    Ficha ficha{"MAPA_RESUMO"};
    Ficha* fichaDoLugar() override { return &ficha; }

    TAlignEdit EdtCheck{this, "CheckOUT", "CHECKOUT", {.obrigatorio = true}};
    TEdit EdtNumSerie{this, "Número de Série ECF", "", {.soLeitura = true, .colunas = 3}};
    TAlignEdit EdtCOOIni{this, "COO Inicial", "COO_INICIAL", {.obrigatorio = true}};
    TAlignEdit EdtCOOFin{this, "COO Final", "COO_FINAL", {.obrigatorio = true}};
    TAlignEdit EdtCRZ{this, "CRZ", "CONT_REDUCAO", {.obrigatorio = true}};
    TAlignEdit EdtCancelados{this, "Cont.Doc.Canc.", "CONT_CANCEL", {.obrigatorio = true, .inicial = 0}};
    TAlignEdit EdtCRO{this, "CRO", "CONTADOR_REINICIO_OPERACAO", {.obrigatorio = true, .tamanho = 2}};
    TCurrencyEdit EdtGTIni{this, "GT Inicial", "GT_INICIAL", {.colunas = 2, .semNegativo = true}};
    TCurrencyEdit EdtGTFin{this, "GT Final", "GT_FINAL", {.colunas = 2, .semNegativo = true}};
    TDateEdit EdtEmissao{this, "Emissão Red.Z", "DATA_EMISSAO", {.obrigatorio = true}};
    TTimeEdit EdtHora{this, "Hora Red.Z", "HORA_EMISSAO", {.obrigatorio = true}};
    TBotao BtnGravar{this, "Gravar", "F6", [this] { grava(); }, {.principal = true, .naFolha = true}};

    Detalhe Totais{this, "TOTALIZADORES", "ITENS_MAPA_RESUMO",
        {.colunas = {{"GRUPO", "COD_GRP"}, {"DESCRIÇÃO", "NOME_GRP"}, {"VALOR", "VALOR"}, {"R03", "INDICE_R03"}},
            .sql = "SELECT I.*, G.NOME_GRP, G.TIPO_GRP FROM ITENS_MAPA_RESUMO I JOIN GRUPO_ICMS G ON G.COD_GRP = I.COD_GRP",
            .erro = "Erro ao gravar",
            .erroExcluir = "Erro ao excluir",
            .edita = false}};
    TCodigo EdtCodGrp{&Totais, "Grupo", "COD_GRP", "TFrmConsGRP",
        {.falta = "Digite o código do grupo", .colunas = 4, .chaveDigitada = true, .naoCadastrado = "Grupo não Cadastrado"}};
    TCurrencyEdit EdtValor{&Totais, "Valor", "VALOR", {.colunas = 2, .semNegativo = true}};

    TFigura TotalDoDia{this, "Total do Dia:"};
    TFigura TotalDigitado{this, "Total Digitado:"};
    TFigura Diferenca{this, "Diferença:", TFigura::Escura};
    TBotao BtnNovo{this, "&Incluir", "", [this] { inclui(); }, {.desiste = true}};
    TSair BtnVoltar{this, "&Voltar"};

    QDate movimento;

    TFrmCadMapaResumo() {
        EdtCheck.confere([this] { return EdtCheck.vazio() || !caixa().vazia() ? "" : "Caixa não cadastrado"; });
        EdtCheck.aoSair([this] {
            EdtNumSerie = caixa().ou("R01_NUMERO_SERIE");
            if (ficha.insere) continuaOAnterior();
        });
        EdtCodGrp.aceita([](const Linha& grupo) { return grupo["ECF"].sim() ? "" : "Grupo não usado em ECF"; });
        Totais.calculadas([this]() -> Linha {
            const Valor indice =
                leValor("SELECT INDICE_R03 FROM INDICE_ECF WHERE COD_EMP = :CODEMP AND COD_CAI = :CAIXA AND COD_GRP = :GRUPO",
                    {{"CAIXA", ficha.lida["CHECKOUT"]}, {"GRUPO", EdtCodGrp}});
            return {{"INDICE_R03", QString("").append(indice.texto().trimmed())}};
        });
    }

    Linha caixa() const {
        return leLinha("SELECT R01_NUMERO_SERIE FROM CAIXA WHERE COD_EMP = :CODEMP AND COD_CAI = :CAIXA", {{"CAIXA", EdtCheck}});
    }

    void continuaOAnterior() {
        const Linha anterior = leLinha(
            "SELECT FIRST 1 * FROM MAPA_RESUMO WHERE COD_EMP = :CODEMP AND CHECKOUT = :CAIXA AND DATA < :DIA "
            "ORDER BY DATA DESC, CONT_REDUCAO DESC",
            {{"CAIXA", EdtCheck}, {"DIA", movimento}});
        if (anterior.vazia()) return;
        EdtCRO = anterior["CONTADOR_REINICIO_OPERACAO"];
        EdtCOOIni = anterior["COO_FINAL"].inteiro() + 1;
        EdtCRZ = anterior["CONT_REDUCAO"].inteiro() + 1;
        EdtGTIni = anterior["GT_FINAL"];
    }

    void abre(const Linha& valores) override {
        movimento = valores.ou("DATA", QDate::currentDate()).data();
        inclui();
        if (!valores.tem("CODIGO")) return;
        exige(ficha.le(ficha.chaveDe(valores)), "O registro foi excluído por outra estação.");
        EdtNumSerie = caixa().ou("R01_NUMERO_SERIE");
        Totais.liga(ficha.chave());
    }

    void inclui() {
        ficha.limpa();
        Totais.liga({});
        EdtEmissao = movimento;
        EdtCheck.focaliza();
    }

    void grava() {
        ficha.confere();
        comErro("Erro ao gravar o Mapa Resumo", [&] { ficha.salva({{"DATA", movimento}, {"VENDA_BRUTA", EdtGTFin - EdtGTIni}}, {}); });
        Totais.liga(ficha.chave());
        acertaTudo();
        Totais.novoItem();
    }

    void acerta() override {
        Currency digitado;
        for (const Linha& total : Totais.DBGrid.linhas()) {
            const QString tipo = total["TIPO_GRP"].texto().trimmed();
            if (tipo != u"ONF" && tipo != u"ACR") digitado += total["VALOR"].moeda();  // a surcharge lies in its tax total too
        }
        TotalDoDia = EdtGTFin - EdtGTIni;
        TotalDigitado = digitado;
        Diferenca = digitado - (EdtGTFin - EdtGTIni);
    }
};

struct TFrmMapaResumo : TForm {
    Janela janela{this, "Mapa Resumo", 9};
    Filtros filtros{this};
    TDateEdit EdtDataMovimento{&filtros, "Data Movimento", "", {.falta = "Data Inválida", .inicial = QDate::currentDate()}};
    TBotao BtnOK{&filtros, "&OK", "", [this] {
                     lista();
                     DBGrid.focaliza();
                 }};
    TDBGrid DBGrid{this,
        {{"CHECKOUT", "CHECKOUT"}, {"NÚMERO SÉRIE", "R01_NUMERO_SERIE"}, {"COO INICIAL", "COO_INICIAL"}, {"COO FINAL", "COO_FINAL"},
            {"GT INICIAL", "GT_INICIAL"}, {"GT FINAL", "GT_FINAL"}, {"CRZ", "CONT_REDUCAO"}, {"CRO", "CONTADOR_REINICIO_OPERACAO"}},
        {.chave = {"CODIGO"}}};
    TBotao BtnInc{this, "&Incluir", "",
        [this] {
            confereCampos();
            edita({{"DATA", EdtDataMovimento}});
        },
        {.principal = true}};
    TBotao BtnAlt{this, "&Alterar", "", [this] { edita(DBGrid.atual()); }};
    TBotao BtnExc{this, "&Excluir", "", [this] { exclui(); }};
    TSair BtnSair{this};

    TFrmMapaResumo() {
        DBGrid.aoEscolher = [this] { BtnAlt.clica(); };
    }

    void lista() {
        confereCampos();
        DBGrid.carrega(
            leTabela("SELECT M.*, C.R01_NUMERO_SERIE FROM MAPA_RESUMO M JOIN CAIXA C ON C.COD_CAI = M.CHECKOUT AND C.COD_EMP = M.COD_EMP "
                     "WHERE M.COD_EMP = :CODEMP AND M.DATA = :DIA ORDER BY M.CHECKOUT, M.CODIGO",
                {{"DIA", EdtDataMovimento}}));
    }

    void edita(const Linha& mapa) {
        Tela::executa("TFrmCadMapaResumo", mapa);
        lista();
    }

    void exclui() {
        const Linha chave{{"CODIGO", DBGrid.atual()["CODIGO"]}};
        if (!pergunta("Confirma a Exclusão?", "Atenção", Resposta::Nao)) return;
        comErro("Erro ao excluir", [&] { escreve([&](Transacao& t) { t.exclui("MAPA_RESUMO", chave); }); });
        lista();
    }

    void acerta() override {
        BtnAlt.libera(DBGrid.indice() >= 0);
        BtnExc.libera(DBGrid.indice() >= 0);
    }

    void prova() override {
        TForm::prova();
        lista();
    }

    void demonstra() override {
        EdtDataMovimento = leValor("SELECT COALESCE(MAX(DATA), CURRENT_DATE) FROM MAPA_RESUMO");
        BtnOK.clica();
    }
};

static Tela telas[] = {
    Tela::de<TFrmMapaResumo>(), Tela::de<TFrmCadMapaResumo>().exemplo([] { return leLinha("SELECT * FROM MAPA_RESUMO"); })};
