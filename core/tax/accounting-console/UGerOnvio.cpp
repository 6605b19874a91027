/*
 * Describes the two kinds of electronic invoice to the shared accounting console, one form for
 * each. A Notas value carries the table, the query, the grid columns, the folders and a function
 * that judges a row; ConsoleContabil works from it alone. Both queries must therefore name their
 * results CODIGO, SERIE, NUMERO, CHAVE and ID_INTEG_ONVIO, which the console reads.
 */
#include "console_contabil.h"
#include "core/tax/book-record/estado_da_nfce.h"
#include "core/tax/nfe-settings/pastas_dos_documentos.h"

using namespace contabil;

namespace {

Notas::Situacao situacaoDaNFCe(const Linha& venda) {
    switch (estadoDaNFCe(venda)) {
        case EstadoDaNFCe::Inutilizada:
            return {"Inutilizada", Documento::Inutilizacao};
        case EstadoDaNFCe::Cancelada:
            return {"Cancelada", Documento::Cancelamento};
        case EstadoDaNFCe::Enviada:
            return {"Autorizada", Documento::Autorizado};
        // No document kind is given here, and the console takes that as a note that cannot be sent
        // yet.
        default:
            return {"Pendente"};
    }
}

// The first flag that is set decides, so the order matters: a note both transmitted and cancelled
// gives CANCELADO with its cancellation document, not the authorised one.
Notas::Situacao situacaoDaNFe(const Linha& nota) {
    if (nota["STATUS_CANCELADO"].sim()) return {"CANCELADO", Documento::Cancelamento};
    if (nota["STATUS_INUTILIZADO"].sim()) return {"INUTILIZADO", Documento::Inutilizacao};
    if (nota["STATUS_TRANSMITIDA"].sim()) return {"ENVIADO", Documento::Autorizado};
    return {"INDEFINIDO"};
}

// Sales without an access key are left out by the query. It also has to bring the columns from
// which estadoDaNFCe tells the state, because situacaoDaNFCe gets nothing but the row.
Notas notasDoCaixa() {
    // With abreNoMes the period starts on the first of the month. No fimDoEnvio is set, so sending
    // all reports each note that went out instead of one closing message.
    return {.modelo = 65,
        .sigla = "NFC-e",
        .siglaCurta = "NFCe",
        .tabela = "VENDAS",
        .codigo = "COD_VEN",
        .sql =
            "SELECT COD_VEN CODIGO, COD_EMP, NFCE_SERIE SERIE, NFCE_NUM NUMERO, CHAVE_NFCE CHAVE, DATA_HORA_VEN EMISSAO, DATA_VEN, "
            "TOTAL_VEN, ID_INTEG_ONVIO, DATAVALIDACAO, DATACANCELAMENTO, DATAINUTILIZACAO, INUTILIZADA, CHAVE_NFCE, OFFLINE, "
            "NFCE_CANCELADA, NFCE_PROTOCOLO FROM VENDAS WHERE CHAVE_NFCE || '' IS NOT NULL AND DATA_VEN BETWEEN :DATAINI AND :DATAFIN "
            "ORDER BY COD_VEN + 0",
        .colunas = {{"Status", "STATUS"}, {"Data Venda", "DATA_VEN"}, {"Série", "SERIE"}, {"Número", "NUMERO"}, {"Total", "TOTAL_VEN"},
            {"Chave NFCe", "CHAVE", 44}, {"Protocolo", "NFCE_PROTOCOLO"}, {"ID integração", "ID_INTEG_ONVIO"}, {"Nro.Venda", "CODIGO"}},
        .situacao = situacaoDaNFCe,
        .pastas = [] { return std::vector{pastasDoPdv(sessao().sCNPJEmpresa).arquivos}; },
        .grupoDoServidor = "Servidor de integração",
        .rotuloDaConsulta = "&Consultar Documento",
        .abreNoMes = true};
}

// Notes without an access key are listed too, so the console has to cope with an empty CHAVE. The
// letters of correction are read apart, by the note's CODIGO and in order of SEQ, and only those
// with status A or C.
Notas notasDoEmissor() {
    return {.modelo = 55,
        .sigla = "NF-e",
        .siglaCurta = "NFe",
        .tabela = "NOTA_FISCAL",
        .codigo = "COD_NF",
        .sql =
            "SELECT COD_NF CODIGO, COD_EMP, SERIE_NOTA SERIE, NUMERO_NOTA_NF NUMERO, CHAVE_ACESSO_NFE CHAVE, DATA_EMISSAO_NF, "
            "CAST(DATA_EMISSAO_NF AS TIMESTAMP) EMISSAO, VALOR_TOTAL_NF, PROTOCOLO_NFE, ID_INTEG_ONVIO, DATAVALIDACAO, "
            "DATACANCELAMENTO, DATAINUTILIZACAO, STATUS_CANCELADO, STATUS_INUTILIZADO, STATUS_TRANSMITIDA FROM NOTA_FISCAL "
            "WHERE DATA_EMISSAO_NF BETWEEN :DATAINI AND :DATAFIN ORDER BY COD_NF DESC",
        .colunas = {{"Status", "STATUS"}, {"Data Emissão", "DATA_EMISSAO_NF"}, {"Serie", "SERIE"}, {"Numero", "NUMERO"},
            {"Total", "VALOR_TOTAL_NF"}, {"Chave ID", "CHAVE", 44}, {"Protocolo", "PROTOCOLO_NFE"}, {"Id Integração", "ID_INTEG_ONVIO"}},
        .situacao = situacaoDaNFe,
        .pastas =
            [] {
                // Two places are given, the issuer's folders and the back office's. They are
                // worked out when the function is called, so they follow the session at that
                // moment.
                return std::vector{pastasDoEmissor(sessao().sCNPJEmpresa).arquivos, pastasDaRetaguarda(parametrosDaEmpresa()).arquivos};
            },
        .cartas =
            "SELECT SEQ, CORRECAO, DATA_AUT, HORA_AUT FROM NOTA_FISCAL_CCE "
            "WHERE COD_NF = :CODIGO AND STATUS_TRANSMITIDA IN ('A', 'C') ORDER BY SEQ",
        .grupoDoServidor = "Consulta no servidor de integração",
        .rotuloDaConsulta = "&Consulta Documento",
        .fimDoEnvio = "Os registros foram enviados para o Servidor contábil!"};
}

struct TFrmGerOnvio : ConsoleContabil {
    TFrmGerOnvio() : ConsoleContabil(notasDoEmissor()) {}
};

struct TFrmGerOnvioPDV : ConsoleContabil {
    TFrmGerOnvioPDV() : ConsoleContabil(notasDoCaixa()) {}
};

Tela telas[] = {Tela::de<TFrmGerOnvio>(), Tela::de<TFrmGerOnvioPDV>()};

}  // namespace
