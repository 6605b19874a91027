#include "core/forms/telas.h"
#include "pos/core/menu_fiscal.h"

// The counter's clients: active ones, of the kinds of credit that the caller can take.
struct TFrmConsCliPDV : TFrmConsNovo {
    TLegenda legenda{
        this, {{.texto = "Promissoria", .letra = tinta}, {.texto = "Bloqueado", .letra = vermelho}, {.texto = "Cheque", .letra = azul}}};

    QColor cor(const Linha& cliente) const override {
        return cliente["BLOQUEADO_CLI"].sim() ? vermelho : cliente["TIPO_CREDITO_CLI"] == "CH" ? azul : tinta;
    }
    void abre(const Linha& valores) override {
        TFrmConsNovo::abre(valores);
        ComboCons = "Nome";
        EdtCons.focaliza();
    }
    void escolhe(const Linha& cliente) override {
        exige(!cliente["BLOQUEADO_CLI"].sim(), "Cliente Bloqueado \rVerifique com a Gerência", DBGrid);
        toma(cliente);
    }
    virtual void toma(const Linha& cliente) { devolve(cliente); }
    bool tecla(QKeyEvent& evento) override { return pos::teclaDoMenuFiscal(evento) || TFrmConsNovo::tecla(evento); }
};

// These narrow only the list: a code that is typed is found, and its window says why it will not do.
struct TFrmConsCliCredito : TFrmConsCliPDV {
    void condicoes(QStringList& onde, Linha&) override { onde << "C.TIPO_CREDITO_CLI IN ('PR', 'PC', 'DN')"; }
};
struct TFrmConsCliCheque : TFrmConsCliPDV {
    void condicoes(QStringList& onde, Linha&) override { onde << "C.TIPO_CREDITO_CLI IN ('CH', 'PC')"; }
};
struct TFrmConsCliDocumento : TFrmConsCliPDV {
    void condicoes(QStringList& onde, Linha&) override { onde << "C.ATIVO_CLI = 'S'"; }
};

// The hotel's: it shows a client's stays, and stays open.
struct TFrmConsCliEstadias : TFrmConsCliPDV {
    TFrmConsCliEstadias() { BtnLocalizar.rotula("&Visualizar Estadias"); }
    void toma(const Linha& cliente) override { Tela::executa("TfrmConsEstadiasCliente", cliente); }
};

namespace {

Consulta clientes() {
    return {"Consulta de Cliente", "CLIENTE", "C.COD_CLI", "C.NOME_CLI",
        {.naoCadastrado = "Cliente não Cadastrado",
            .colunas = {{"COD.", "COD_CLI"}, {"NOME DO CLIENTE", "NOME_CLI"}, {"TP", "TIPO_CREDITO_CLI"}, {"CONVÊNIO", "NOME_CON"},
                {"CPF/CNPJ", "CNPJ_CLI"}, {"ENDEREÇO RESIDÊNCIAL", "ENDRES_CLI"}, {"BAIRRO ", "BAIRES_CLI"},
                {"TELEF.RESIDÊCIAL", "TELRES_CLI"}},
            .sql = "SELECT C.*, V.NOME_CON FROM CLIENTE C JOIN CONVENIO V ON V.COD_CON = C.COD_CON",
            .modos = {{"Código", "C.COD_CLI = :T", "C.COD_CLI"}, {"Nome", "C.NOME_CLI STARTING WITH :T", "C.NOME_CLI"},
                {.nome = "CPF/CNPJ",
                    .condicao = "C.CNPJ_CLI = :T OR REPLACE(REPLACE(REPLACE(C.CNPJ_CLI, '.', ''), '-', ''), '/', '') = :T",
                    .falta = "Digite o CNPJ/CPF"}},
            .onde = "C.ATIVO_CLI = 'S'",
            .ocultas = {"BLOQUEADO_CLI"}}};
}

Consulta comOsInativos(Consulta consulta) {
    consulta.op.onde.clear();
    return consulta;
}

Tela telas[] = {Tela::de<TFrmConsCliPDV>(clientes()), Tela::de<TFrmConsCliCredito>(clientes()), Tela::de<TFrmConsCliCheque>(clientes()),
    Tela::de<TFrmConsCliEstadias>(clientes()), Tela::de<TFrmConsCliDocumento>(comOsInativos(clientes()))};

}  // namespace
