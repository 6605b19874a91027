// The rules of block K. A date that is not set comes before every other.

#include "efd_bloco_k.h"

namespace sped::fiscal {

namespace {

void recusa(bool condicao, const char* motivo) {
    if (condicao) throw EFiscSPEDException(QString::fromUtf8(motivo));
}

bool fora(QDate dia, const auto& periodo) { return dia < periodo.DT_INI || dia > periodo.DT_FIN; }

void exigeNoPeriodo(QDate dia, const TRegistroK100& periodo) {
    recusa(fora(dia, periodo), "A data deve estar compreendida no período informado nos campos DT_INI e DT_FIN do Registro K100");
}

void exigeOrdemDeProducao(QDate DT_INI_OP, QDate DT_FIN_OP, const QString& COD_DOC_OP) {
    recusa((!COD_DOC_OP.isEmpty() || DT_FIN_OP.isValid()) && !DT_INI_OP.isValid(),
        "O campo DT_INI_OP será obrigatório conforme informação do campo COD_DOC_OP ou DT_FIN_OP");
    recusa(DT_INI_OP.isValid() && COD_DOC_OP.isEmpty(),
        "O campo COD_DOC_OP será obrigatório conforme informação do campo DT_INI_OP ou DT_FIN_OP");
}

}  // namespace

bool leiauteCompleto(TFiscSPED& a) { return a.vale(ate(vlVersao116)) || a.ultimo<TRegistroK010>().IND_TIPO_LEIAUTE == itlCompleto; }

void exigeQuantidade(const Registro& registro, const QtdK& QTD) {
    if (QTD.bruto() <= 0)
        throw EFiscSPEDException(
            QString("Não é admitida quantidade negativa, valor deve ser maior que zero, informado em QTD do Registro %1")
                .arg(registro.REG()));
}

void TRegistroK100::confere(TFiscSPED& a) {
    recusa(fora(DT_INI, a), "A data inicial está fora do periodo do EFD!");
    recusa(fora(DT_FIN, a), "A data final está fora do periodo do EFD!");
}

void TRegistroK200::confere(TFiscSPED&) {
    recusa(
        DT_EST != acima().DT_FIN, "A data do estoque deve ser igual à data final do período de apuração – campo DT_FIN do Registro K100");
    recusa(IND_EST != estPropInformantePoder && COD_PART.trimmed().isEmpty(),
        "O campo COD_PART será obrigatório conforme informação do campo IND_EST");
}

void TRegistroK210::confere(TFiscSPED&) {
    const bool temOrdem = !COD_DOC_OS.isEmpty();
    recusa((temOrdem || DT_FIN_OS.isValid()) && !DT_INI_OS.isValid(),
        "O campo DT_INI_OS será obrigatório quando informado o campo COD_DOC_OS ou DT_FIN_OS");
    recusa(DT_INI_OS.isValid() && !temOrdem, "O campo COD_DOC_OS será obrigatório quando informado o campo DT_INI_OS.");
    recusa(temOrdem && DT_INI_OS > acima().DT_FIN, "O campo DT_INI_OS deve ser menor ou igual a DT_FIN do registro K100.");
    recusa(temOrdem && fora(DT_FIN_OS, acima()), "O campo DT_FIN_OS deve estar compreendido no período de apuração do Registro K100");
    recusa(DT_INI_OS > DT_FIN_OS, "O campo DT_INI_OS não pode ser maior do que o campo DT_FIN_OS");
}

void TRegistroK220::confere(TFiscSPED&) { exigeNoPeriodo(DT_MOV, acima()); }

void TRegistroK230::confere(TFiscSPED&) { exigeOrdemDeProducao(DT_INI_OP, DT_FIN_OP, COD_DOC_OP); }

void TRegistroK235::confere(TFiscSPED&) {
    recusa(DT_SAIDA < acima().DT_INI_OP,
        "A data de saída deve ser igual ou posterior ao início da produção, informado em DT_INI_OP do Registro K230");
}

void TRegistroK250::confere(TFiscSPED&) { exigeNoPeriodo(DT_PROD, acima()); }

void TRegistroK260::confere(TFiscSPED&) {
    recusa(DT_SAIDA > acima().DT_FIN, "A data de saída deve ser menor ou igual a DT_FIN do Registro K100");
}

void TRegistroK280::confere(TFiscSPED&) {
    recusa(DT_EST >= acima().DT_INI,
        "A data do estoque que está sendo corrigido deve ser anterior à data informada no campo DT_INI do Registro K100");
}

void TRegistroK290::confere(TFiscSPED&) { exigeOrdemDeProducao(DT_INI_OP, DT_FIN_OP, COD_DOC_OP); }

void TRegistroK300::confere(TFiscSPED&) { exigeNoPeriodo(DT_PROD, acima()); }

}  // namespace sped::fiscal
