// The rules of block 0, and of the records of blocks G and 1 that only check their codes.

#include "fiscal/sped-engine/sped_checagens.h"
#include "platform/base/datas.h"
#include "platform/base/texto.h"
#include "sped_fiscal.h"

namespace sped::fiscal {

bool itemCadastrado(TFiscSPED& a, const QString& COD_ITEM) { return a.ultimo<TRegistro0001>().itens.contains(COD_ITEM); }

void TRegistro0000::confere(TFiscSPED& a) {
    DT_INI = a.DT_INI;
    DT_FIN = a.DT_FIN;
    a.defineLeiaute(COD_VER, UF, IND_PERFIL);
    a.exige(funChecaCNPJ(CNPJ), "(0-0000) ENTIDADE: O CNPJ \"%1\" digitado é inválido!", CNPJ);
    a.exige(funChecaCPF(CPF), "(0-0000) ENTIDADE: O CPF \"%1\" digitado é inválido!", CPF);
    a.exige(funChecaUF(UF), "(0-0000) ENTIDADE: A UF \"%1\" digitada é inválido!", UF);
    a.exige(funChecaIE(IE, UF), "(0-0000) ENTIDADE: A inscrição estadual \"%1\" digitada é inválida!", IE);
    a.exige(funChecaMUN(COD_MUN), "(0-0000) ENTIDADE: O código do município \"%1\" digitado é inválido!", QString::number(COD_MUN));
}

void TRegistro0002::confere(TFiscSPED& a) {
    a.exige(!CLAS_ESTAB_IND.isEmpty(),
        "(0-0002) Contribuinte Industrial ou equiparado a industrial deve ser informada a classificação do estabelecimento conforme "
        "tabela 4.5.5!");
}

void TRegistro0005::confere(TFiscSPED& a) {
    const QString& UF = empresa(a).UF;
    a.exige(funChecaCEP(CEP, UF),
        "(0-0005) COMPLEMENTO DA ENTIDADE \"%1\": O CEP \"%2\" digitada é inválido para a unidade de federação \"%3\"!", FANTASIA, CEP, UF);
}

void TRegistro0015::confere(TFiscSPED& a) {
    a.exige(funChecaUF(UF_ST), "(0-0015) CONTRIBUINTE SUBSTITUTO: A UF \"%1\" digitada é inválido!", UF_ST);
    a.exige(funChecaIE(IE_ST, UF_ST), "(0-0015) CONTRIBUINTE SUBSTITUTO: A Inscrição Estadual \"%1\" digitada é inválida!", IE_ST);
}

void TRegistro0100::confere(TFiscSPED& a) {
    a.exige(funChecaCPF(CPF), "(0-0100) CONTADOR: %1, o CPF \"%2\" digitado é inválido!", NOME, CPF);
    a.exige(funChecaCNPJ(CNPJ), "(0-0100) CONTADOR: %1, o CNPJ \"%2\" digitado é inválido!", NOME, CNPJ);
    a.exige(
        funChecaMUN(COD_MUN), "(0-0100) CONTADOR: %1, o código do município \"%2\" digitado é inválido!", NOME, QString::number(COD_MUN));
    a.exige(!NOME.isEmpty(), "(0-0100) CONTADOR: O nome do contabilista/escritório é obrigatório!");
}

void TRegistro0150::confere(TFiscSPED& a) {
    const QString documento = CNPJ + CPF;
    confereParticipante(a, COD_PART, NOME, CNPJ, CPF);
    a.exige(!NOME.isEmpty(), "(0-0150) O nome do participante com CPF/CNPJ %1 é obrigatório!", documento);
    a.exige(!ENDERECO.isEmpty(), "(0-150) O Endereço do participante \"%1 - %2 - CPF/CNPJ %3\" é obrigatório!", COD_PART, NOME, documento);
    if (!noBrasil(COD_PAIS)) COD_MUN = 9999999;
}

void TRegistro0175::confere(TFiscSPED& a) {
    a.exige(DT_ALT >= a.DT_INI && DT_ALT <= a.DT_FIN,
        "(0-0175) ALTERAÇÃO NO CADASTRO DE CLIENTES/FORNECEDORES: A data da alteração deve estar no intervalo de: %1 a %2!",
        formataData(a.DT_INI), formataData(a.DT_FIN));
}

void TRegistro0200::confere(TFiscSPED& a) {
    acima().itens.insert(COD_ITEM);
    if (COD_GEN.isEmpty()) return;
    COD_GEN = enchePelaEsquerda(COD_GEN, 2, u'0');
    a.exige(
        funChecaGENERO(COD_GEN), "(0-0200) O código do gênero \"%1\" digitado é inválido! Produto %2 %3", COD_GEN, COD_BARRA, DESCR_ITEM);
}

void TRegistroG140::confere(TFiscSPED& a) {
    a.exige(itemCadastrado(a, COD_ITEM), "(G-G140) ITENS: O código do item \"%1\" não existe no registro 0200!", COD_ITEM);
}

void TRegistro1400::confere(TFiscSPED&) {
    COD_ITEM_IPM = COD_ITEM_IPM.trimmed();
    if (COD_ITEM_IPM.isEmpty()) COD_ITEM_IPM = COD_ITEM.trimmed();
    MUN = MUN.trimmed();
}

void TRegistro1700::confere(TFiscSPED& a) {
    const char* aviso = "(1-1700) Documento Fiscal: Numeração incorreta \"%1\" para %2";
    a.exige(ehNumero(NUM_DOC_INI.trimmed()), aviso, NUM_DOC_INI, u"Documento Inicial");
    a.exige(ehNumero(NUM_DOC_FIN.trimmed()), aviso, NUM_DOC_FIN, u"Documento Final");
    a.exige(ehNumero(NUM_AUT.trimmed()), aviso, NUM_AUT, u"Número Autorização");
}

void TRegistro1710::confere(TFiscSPED& a) {
    const char* aviso = "(1-1710) Documento Fiscal Cancelado: Numeração incorreta \"%1\" para %2";
    a.exige(ehNumero(NUM_DOC_INI.trimmed()), aviso, NUM_DOC_INI, u"Documento Inicial");
    a.exige(ehNumero(NUM_DOC_FIN.trimmed()), aviso, NUM_DOC_FIN, u"Documento Final");
}

}  // namespace sped::fiscal
