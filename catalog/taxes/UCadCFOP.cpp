/*
 * Edits one CFOP record and keeps its tax flags in step with its code. A new record takes the
 * regime's flags first. Leaving the code field then sets the ICMS and PIS/COFINS flags, but only
 * when the code crosses between taxed and untaxed. Opening the form may also offer to insert the
 * common codes that the table lacks.
 */
#include <QPlainTextEdit>

#include "catalog/tax-codes/cfops_comuns.h"
#include "core/forms/ficha.h"
#include "platform/base/texto.h"

namespace {

// Shown as 5.102, stored as 5102.
struct TCodigoFiscal : TMaskEdit {
    // The mask admits fewer than four digits and a leading zero; both give a number below 1000, so
    // one comparison refuses them: 310 fails, 5102 passes. A blank code passes this check.
    TCodigoFiscal(Lugar* lugar, const QString& coluna) : TMaskEdit(lugar, "Código", "9.999", coluna, {.falta = "Digite o Código do CFOP"}) {
        confere([this] { return vazio() || codigo() >= 1000 ? "" : "O CFOP tem quatro dígitos e não começa com zero"; });
    }
    // Blank must stay null: toInt() would turn it into 0.
    Valor valor() const override { return vazio() ? Valor() : soDigitos(edicao().text()).toInt(); }
};

// Sales and their returns: 5.101 to 5.499, and the same outside the state and the country.
bool tributado(int cfop) { return cfop >= 5000 && cfop % 1000 > 100 && cfop % 1000 < 500; }

}  // namespace

struct TFrmCadCFOP : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de CFOP", "CFOP", "C024",
        {.erro = "Erro ao Gravar o CFOP",
            .erroExcluir = "Erro ao Excluir o CFOP",
            .confirma = "Confirma a Exclusão do CFOP?",
            .colunas = 9}};
    TCodigoFiscal EdtCod{this, "COD_CFO"};
    TEdit EdtNome{this, "Descrição", "NOME_CFO", {.falta = "Digite o Nome da Conta", .colunas = 8}};
    TCheckBox CheckICMS{this, "Destaca ICMS", "DESTACA_ICMS", {.colunas = 2}};
    TCheckBox CheckPisCofins{this, "Pis Cofins", "CALCULA_PIS_COFINS", {.colunas = 2}};
    TCheckBox CheckCSOSN{this, "Usar CSOSN", "USA_CSOSN", {.colunas = 2}};
    TCheckBox CheckCupomFiscal{this, "Decorrente de Cupom Fiscal", "REGISTRADO_ECF"};
    TCheckBox CheckRelAliq{this, "Sair no Relatório de Resumo por Alíquota e no Rel.Isentas de Pis/Cofins", "SAIR_REL_RESUMO_ALIQ"};
    TMemo MemoObs{this, "Informações Complementares da Nota Fiscal", "INF_COMPL_NF", {.linhas = 5}};
    TBotao btnTributacoes{this, "Tributações", "F10", "TfrmCFOP_Tributacoes", [this] { return ficha.valores(); }};

    // The class that the two tax flags were last set for, not a column of the record.
    bool eraTributado = false;

    TFrmCadCFOP() {
        EdtCod.aoSair([this] {
            // Acting only on a change of class keeps what the user ticked himself when a code is
            // corrected within its class, as from 5117 to 6108. From 5117 to 5908 both flags go to
            // "N".
            if (tributado(EdtCod.codigo()) == eraTributado) return;
            eraTributado = !eraTributado;
            for (TCheckBox* imposto : {&CheckICMS, &CheckPisCofins}) *imposto = eraTributado ? "S" : "N";
        });
    }

    void novo() override {
        // Without this reset, a taxed code after another taxed one would look unchanged and the
        // new record would miss its flags.
        eraTributado = false;
        const Linha doRegime = chavesDoRegime();
        for (TCheckBox* chave : {&CheckCSOSN, &CheckRelAliq}) *chave = doRegime[chave->coluna()];
    }

    void abre(const Linha& cfop) override {
        TFrmCadastroNovo::abre(cfop);
        acao([this] { CargaCFOP(); });
    }

    void CargaCFOP() {
        // The test for missing codes comes first, so a complete table raises no question.
        if (cfopsComunsEmFalta().empty() || !pergunta("Gerar uma carga de CFOP?", "Carga de CFOP")) return;
        // Reached only once the user agrees, so declining leaves the open record as it was.
        cancelaRegistro();
        informa("Registro(s) Inserido(s): " + QString::number(carregaCfopsComuns()), "Carga de CFOP");
    }

    void acerta() override { btnTributacoes.libera(modo == A); }

    // TIPO is derived at insertion only: 3102 gives "E", 7102 gives "S". A later change sends no
    // TIPO.
    Linha calculadas() override { return ficha.insere ? Linha{{"TIPO", EdtCod.codigo() < 4000 ? "E" : "S"}} : Linha(); }

    bool tecla(QKeyEvent& evento) override {
        const QString letra = evento.text();
        // Only a lone lowercase letter is taken over, without Ctrl, so shortcuts and other keys
        // keep their usual path.
        if (!MemoObs.temFoco() || letra.size() != 1 || !letra[0].isLower() || (evento.modifiers() & Qt::ControlModifier)) return false;
        static_cast<QPlainTextEdit*>(MemoObs.controle())->insertPlainText(letra.toUpper());
        return true;
    }
};

static Tela tela = Tela::de<TFrmCadCFOP>();
