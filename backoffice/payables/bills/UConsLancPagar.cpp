#include "core/forms/consulta_por_periodo.h"
#include "lista_de_contas.h"

// With CANCELAR it lists the paid bills, and the chosen one has its payment cancelled.
struct TFrmConsLancPagar : TFrmConsNovo {
    enum { Emissao, Vencimento, Codigo, Fornecedor, Pendentes, Documento };

    TPeriodo Periodo{this, "Data de Emissão", "C.DATA_CTP"};
    TEmpresas CheckEmp{this, "C.COD_EMP", {.inicial = "S"}};
    pagar::ListaDeContas lista{DBGrid, [this] { rele(); }};

    TFrmConsLancPagar() {
        ComboCons.aoMudar([this] {
            if (ComboCons.indice() <= Vencimento || ComboCons.indice() == Fornecedor) {
                Periodo.inicio.limpa();
                Periodo.fim.limpa();
            }
        });
        enterPassaPeloPeriodo(*this, Periodo);
    }

    bool cancelando() const { return recebidos_.tem("CANCELAR"); }

    void abre(const Linha& valores) override {
        TFrmConsNovo::abre(valores);
        if (!cancelando()) return;
        setWindowTitle("Cancelamento de Pagamento");
        BtnLocalizar.rotula("&Cancelar");
        lista.BtnPendente.mostra(false);
    }

    void acerta() override {
        const int modo = ComboCons.indice();
        Periodo.libera(modo != Codigo && modo != Documento);
        Periodo.sobre(modo == Vencimento ? "C.DTVENCTO_CTP" : "C.DATA_CTP");
        Periodo.inicio.rotula(modo == Vencimento ? "Vencimento" : "Emissão");
        if (modo == Documento) EdtCons.edicao().maximo = 20;
        lista.acerta();
    }

    void condicoes(QStringList& onde, Linha&) override {
        if (cancelando()) onde << "C.DTPAGTO_CTP IS NOT NULL";
    }

    void escolhe(const Linha& conta) override {
        if (!cancelando()) return TFrmConsNovo::escolhe(conta);
        Tela::executa("TFrmCancelaPagto", conta);
    }
};

static const char porEmissao[] = "C.DATA_CTP, C.COD_CPT, C.SEQUENCIA_CTP";

static Tela tela = Tela::de<TFrmConsLancPagar>({"Consulta Lançamentos Contas Pagar", "CONTAS_PAGAR", "C.COD_CPT", "F.RAZAO_FOR",
    {.cadastro = "TFrmContasPagar",
        .colunas = {{"CÓD.", "COD_CPT"}, {"SEQ.", "SEQUENCIA_CTP"}, {"EMP.", "COD_EMP"}, {"EMISSÃO", "DATA_CTP"},
            {"VENCIMENTO", "DTVENCTO_CTP"}, {"PAGTO.", "DTPAGTO_CTP"}, {"FORNECEDOR", "RAZAO_FOR"}, {"TIPO DOCUMENTO", "TIPO_DOC_CTP"},
            {"NUM.DOCUMENTO", "NUM_DOC_CTP"}, {"VALOR", "VALOR_CTP"}, {"ACRÉSCIMO", "ACRESCIMO_CTP"}, {"DESCONTO", "DESCONTO_CTP"},
            {"TOTAL PAGO", "VALOR_PAGO_CTP"}, {"COD.ENTRADA", "COD_ENTRADA"}, pagar::colunaDoCentroDeCusto(),
            {"CENTRO DE CUSTO", "CENTRO_CUSTO"}},
        .sql = pagar::sqlDasContas,
        .modos = {{"DATA EMISSÃO", "TRUE", porEmissao}, {"DATA VENCIMENTO", "TRUE", porEmissao},
            {"CÓDIGO", "C.COD_CPT = :T", "C.SEQUENCIA_CTP", "", "Digite o Código do Lançamento", "Código"},
            {"FORNECEDOR", "C.COD_FOR = :T", porEmissao, "TFrmConsFor", "Fornecedor não Cadastrado", "Fornecedor"},
            {"DUPLICATAS PENDENTES", "C.DUPLICATA_PENDENTE = 'S'", porEmissao},
            {"NÚMERO DOCUMENTO", "C.NUM_DOC_CTP = :T", porEmissao, "", "Digite o Número do Documento!", "Número do Documento"}}}});
