/*
 * Prints a recipient's address on a dot-matrix printer. The user picks customer or supplier and a
 * code, and Ok loads the address into the edit fields. Imprimir sends what the fields hold at that
 * moment, so text corrected by hand is printed as it stands and is not written back to the tables
 * here. acerta() and preenche() both rely on deCliente(), which keeps the search screen and the
 * query on the same kind of recipient.
 */
#include "core/forms/ficha.h"
#include "platform/base/ini.h"
#include "platform/textprint/matrix_printer.h"

struct TFrmRelEnvelope : TForm {
    Janela janela{this, "Impressão Envelope"};
    TComboBox ComboCliFor{this, "Destinatário", "", {{"CLIENTE"}, {"FORNECEDOR"}}, {.colunas = 2}};
    TCodigo EdtCod{this, "Cliente", "", "TFrmConsCli"};
    TBotao BtnOK{this, "&Ok", "", [this] { preenche(); }, {.naFolha = true, .colunas = 1}};

    TEdit EdtNomeEmpresa{this, "Nome", "", {.tamanho = 60, .colunas = 6, .grupo = "Dados do Destinatário"}};
    TEdit EdtEnd{this, "Endereço", "", {.tamanho = 80, .colunas = 6}};
    TEdit EdtBairro{this, "Bairro", "", {.tamanho = 60, .colunas = 3}};
    TEdit EdtCid{this, "Cidade/Estado", "", {.tamanho = 60, .colunas = 3}};
    TMaskEdit EdtCEP{this, "CEP", "99999-999"};
    TEdit EdtContato{this, "Contato", "", {.tamanho = 60, .colunas = 5}};

    TBotao BtnImp{this, "&Imprimir", "", [this] { imprime(); }, {.principal = true}};
    TSair BtnSair{this};

    bool deCliente() const { return ComboCliFor.indice() == 0; }

    void acerta() override {
        EdtCod.rotula(deCliente() ? "Cliente" : "Fornecedor");
        EdtCod.de(deCliente() ? "TFrmConsCli" : "TFrmConsFor");
    }

    void preenche() {
        // Both queries return the same aliases, so the code that fills the fields serves either
        // table.
        const QString doCliente =
            "SELECT ENDRES_CLI RUA, NUMRES_CLI NUMERO, BAIRES_CLI BAIRRO, CIDRES_CLI CIDADE, ESTRES_CLI UF, CEPRES_CLI CEP, "
            "CONTATO_CLI CONTATO FROM CLIENTE WHERE COD_CLI = :COD";
        const QString doFornecedor =
            "SELECT END_FOR RUA, NUM_FOR NUMERO, BAI_FOR BAIRRO, CID_FOR CIDADE, EST_FOR UF, CEP_FOR CEP, CONTATO_FOR CONTATO "
            "FROM FORNECEDOR WHERE COD_FOR = :COD";
        const Linha endereco = leLinha(deCliente() ? doCliente : doFornecedor, {{"COD", EdtCod}});
        EdtNomeEmpresa = EdtCod.nome();
        // RUA UM with number 12 becomes "RUA UM, 12"; without a number the comma goes too.
        EdtEnd = endereco["RUA"].texto().trimmed() + (endereco["NUMERO"].vazio() ? "" : ", " + endereco["NUMERO"].texto());
        EdtBairro = endereco["BAIRRO"];
        // Without this test, a code that finds no row would leave a bare " - " in the field.
        EdtCid = endereco.vazia() ? QString() : endereco["CIDADE"].texto() + " - " + endereco["UF"].texto();
        EdtCEP = endereco["CEP"];
        EdtContato = endereco["CONTATO"];
    }

    void imprime() {
        const QString porta = LeIni(iniDaEstacao, "ConfiguracaoLocal", "CaminhoImpressora");
        // A port made up of blanks counts as missing too. The test comes before the printer object
        // is opened.
        exige(!porta.trimmed().isEmpty(), "Informe a porta da impressora em CaminhoImpressora, nas configurações desta estação.");
        const QStringList linhas{"Destinatário:", EdtNomeEmpresa.texto(), "A/C Sr(a).", EdtContato.texto(), EdtEnd.texto(),
            EdtBairro.texto(), EdtCid.texto(), EdtCEP.texto()};
        TMatrixPrinter MP;
        MP.BeginPrintProcess(porta);
        MP.InitializePrinter();
        MP.BoldOn();
        // The row number advances for an empty field as well, so the lines below it keep their
        // positions.
        for (int numero = 1; const QString& linha : linhas) MP.PutIntoPrinter(numero++, 1, linha.trimmed());
        // Bold goes off before the page is ejected; the envelope test compares the exact bytes, so
        // it notices a change in this order.
        MP.BoldOff();
        MP.Eject();
        MP.EndPrintProcess();
    }

    void demonstra() override {
        EdtCod = 2;
        preenche();
    }
};

static Tela telas[] = {Tela::de<TFrmRelEnvelope>()};
