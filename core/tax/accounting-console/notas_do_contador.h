#pragma once

#include "core/session/recusa.h"
#include "core/tax/accounting/integracao_contabil.h"
#include "fiscal/nfe-component/pastas_nfe.h"
#include "platform/controls/grade.h"

namespace contabil {

// One kind of invoice, as the accounting console lists and sends it.
struct Notas {
    struct Situacao {
        QString texto;
        std::optional<Documento::Tipo> tipo = {};  // none: there is nothing to send yet
    };

    int modelo;
    QString sigla, siglaCurta;  // "NFC-e", "NFCe"
    QString tabela, codigo;     // where ID_INTEG_ONVIO is stored, and its key
    // Between :DATAINI and :DATAFIN. It gives CODIGO, COD_EMP, SERIE, NUMERO, CHAVE, EMISSAO, ID_INTEG_ONVIO, DATAVALIDACAO,
    // DATACANCELAMENTO, DATAINUTILIZACAO, and what `colunas` and `situacao` read; STATUS is the situation's text.
    QString sql;
    std::vector<ColunaDaGrade> colunas;
    Situacao (*situacao)(const Linha&);
    std::vector<TArquivosConf> (*pastas)();  // of the session's company
    QString cartas = {};                     // the query of the correction letters of :CODIGO: SEQ, CORRECAO, DATA_AUT, HORA_AUT

    QString grupoDoServidor, rotuloDaConsulta;
    bool abreNoMes = false;   // else on today
    QString fimDoEnvio = {};  // said after "Enviar todos", in place of a line for each invoice that went
};

struct XmlAusente : Recusa {
    using Recusa::Recusa;
};

// Hands over the files of a listed row that has a type, and gives the service's id. Nothing goes unless all of them are there.
QString enviaNota(const Notas& notas, const Linha& nota, Destino destino);

}  // namespace contabil
