/*
 * Finds invoices by the chosen search mode, lists them with the total of those in force, and shows
 * a note's items on request. A search fills the upper grid, whose current row feeds both the item
 * list and the final choice. That choice goes back to a modal caller or opens the entry form. The
 * flag comItens holds whether the items are on show, and acerta applies it to the screen.
 */
#include "busca_por_modo.h"
#include "core/forms/leitura_filtrada.h"

namespace {

using enum ModoDeBusca::Pede;

// The conditions in ComboCons are written against the aliases N and S, so these must keep their
// names. The outer joins keep notes that lack a client, supplier or carrier. IIF yields 0 for a
// note without a situation row, which is then treated as cancelled.
constexpr char sqlDasNotas[] =
    "SELECT N.COD_NF, N.NOTA_IMPRESSA, N.TIPO_NOTA_FISCAL, N.DATA_EMISSAO_NF, N.DATA_SAIDA_NF, N.NUMERO_NOTA_NF, N.VALOR_TOTAL_NF, "
    "N.CHAVE_ACESSO_NFE, C.NOME_CLI, F.RAZAO_FOR, T.NOME_TRA, IIF(S.EM_VIGOR, 1, 0) EM_VIGOR FROM NOTA_FISCAL N "
    "LEFT JOIN SITUACAO_DAS_NOTAS S ON S.COD_NF = N.COD_NF LEFT JOIN CLIENTE C ON C.COD_CLI = N.COD_CLI "
    "LEFT JOIN FORNECEDOR F ON F.COD_FOR = N.COD_FOR LEFT JOIN TRANSPORTADORA T ON T.COD_TRA = N.COD_TRA "
    "WHERE N.COD_EMP = :CODEMP AND {ONDE} ORDER BY N.NUMERO_NOTA_NF, N.COD_NF";

QString nomeDoTipo(const Linha& nota) {
    // The position is the stored TIPO_NOTA_FISCAL, from 0 for VENDAS to 7, so the order must not
    // change. A number beyond the list gives an empty name.
    static const QStringList nomes{
        "VENDAS", "VENDAS C/CUPOM", "TRANSFERÊNCIA", "DEVOLUÇÃO", "OUTRAS SAÍDAS", "ENTRADAS", "ESTORNO", "DEVOLUÇÃO ENT."};
    return nomes.value(nota["TIPO_NOTA_FISCAL"].inteiro());
}

bool emVigor(const Linha& nota) { return nota["EM_VIGOR"].sim(); }

// Gives the chosen note's COD_NF and CHAVE_ACESSO_NFE to whoever asked; opened from the menu, it shows it in the entry form.
struct TFrmConsNotaFiscal : TForm {
    Janela janela{this, "Consulta de Nota Fiscal", 12};
    Filtros filtros{this};
    TBuscaPorModo ComboCons{&filtros,
        {{"CÓDIGO", Numero, "N.COD_NF = :T", "Código", "Digite o código da nota fiscal"}, {"DATA EMISSÃO", Periodo},
            {"CLIENTE", ClienteEPeriodo, "N.COD_CLI = :T", "", "Digite o Código do Cliente"},
            {"NUMERO DA NF", Numero, "N.NUMERO_NOTA_NF = :T", "Número da Nota Fiscal", "Digite o número da nota fiscal"},
            {"CANCELADA", Periodo, "NOT S.EM_VIGOR"}},
        "N.DATA_EMISSAO_NF"};
    TBotao BtnOk{&filtros, "&OK", "", [this] { busca(); }};
    TDBGrid DBGrid1{this,
        {{"COD", "COD_NF"}, {"IMP", "NOTA_IMPRESSA"}, {.titulo = "TIPO NOTA", .texto = nomeDoTipo}, {"EMISSÃO", "DATA_EMISSAO_NF"},
            {"SAÍDA", "DATA_SAIDA_NF"}, {"NUM.", "NUMERO_NOTA_NF"}, {"VALOR", "VALOR_TOTAL_NF"}, {"CLIENTE", "NOME_CLI"},
            {"FORNECEDOR", "RAZAO_FOR"}, {"TRANSPORTADORA", "NOME_TRA"}},
        {.linhas = 10, .chave = {"COD_NF"}}};
    TDBGrid DBGridItens{this,
        {{"ORD.", "ORDEM"}, {"COD.PRO", "COD_PRO"}, {"DESCRIÇÃO", "NOME_PRO"}, {"QUANT.", "QUANT"}, {"VALOR", "UNIT"}, {"UND.", "UNIDADE"}},
        {.linhas = 5}};
    TFigura EdtTotal{this, "Total >>>", TFigura::Escura};
    TLegenda legenda{this, {{.texto = "Nota Fiscal Cancelada", .fundo = vermelho}}};
    TBotao BtnLocalizar{this, "&Localizar", "", [this] { localiza(); }, {.principal = true}};
    TBotao BtnItens{this, "&Itens", "", [this] { mostraItens(); }};
    TSair BtnSair{this};

    bool comItens = false;

    TFrmConsNotaFiscal() {
        DBGrid1.corDoTexto = [](const Linha& nota) { return emVigor(nota) ? QColor() : vermelho; };
        DBGrid1.aoEscolher = [this] { BtnLocalizar.clica(); };
        // The items on show belong to the row just left, so they are hidden until asked for again.
        DBGrid1.aoMudarLinha = [this] { comItens = false; };
    }

    void abre(const Linha&) override {
        ComboCons.lembra("ComboCons");
        ComboCons.comeca();
        EdtTotal = 0;
    }

    void acerta() override {
        ComboCons.acerta();
        DBGridItens.mostra(comItens);
        // mostraItens and localiza both use the current row without testing for one, so their
        // buttons are released only when it exists.
        for (TBotao* botao : {&BtnLocalizar, &BtnItens}) botao->libera(DBGrid1.indice() >= 0);
    }

    bool tecla(QKeyEvent& evento) override {
        // The first Escape closes the items and is consumed here; with none on show it returns
        // false and the key is left to the usual handling. The key is tested first, so other keys
        // do not clear the flag.
        if (evento.key() != Qt::Key_Escape || !std::exchange(comItens, false)) return false;
        DBGrid1.focaliza();
        return true;
    }

    void busca() {
        // The notes are read before the grid is touched, and the items of the previous list are
        // hidden along with it.
        const Tabela notas = leFiltrada(*this, sqlDasNotas);
        comItens = false;
        DBGrid1.esvazia();
        DBGrid1.carrega(notas);
        // Cancelled notes are listed but not counted: 100 in force and 50 cancelled show a total
        // of 100.
        EdtTotal = notas.filtra(emVigor).soma("VALOR_TOTAL_NF");
        DBGrid1.focaliza();
    }

    void mostraItens() {
        DBGridItens.carrega(
            leTabela("SELECT I.ORDEM, I.COD_PRO, P.NOME_PRO, I.QUANT, I.UNIT, I.UNIDADE FROM ITENS_NOTA_FISCAL I "
                     "LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO WHERE I.COD_NF = :COD_NF ORDER BY I.ORDEM",
                DBGrid1.atual()));
        comItens = true;
        DBGridItens.focaliza();
    }

    void localiza() {
        const Linha nota = DBGrid1.atual();
        // Stands before the modal branch so that a cancelled note is not handed to a caller
        // either.
        exige(emVigor(nota), "Nota Fiscal Cancelada, não pode ser alterada.");
        if (isModal()) return devolve(nota);
        // The search ends only if the entry form reports success; otherwise the list stays for
        // another choice.
        if (Tela::abre("TFrmNotaFiscal", {{"COD_NF", nota["COD_NF"]}})) conclui();
    }

    void demonstra() override {
        ComboCons.escolhe(1);
        // Brings the controls in line with the mode just chosen before the search is clicked.
        acertaTudo();
        BtnOk.clica();
    }
};

Tela tela = Tela::de<TFrmConsNotaFiscal>();

}  // namespace
