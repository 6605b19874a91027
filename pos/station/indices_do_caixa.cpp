#include "indices_do_caixa.h"

#include "core/session/sessao.h"
#include "platform/base/texto.h"

namespace pos {

Linha indicePropostoDoGrupo(const Linha& grupoDeICMS) {
    using Indices = QMap<QString, std::pair<QString, QString>>;
    static const Indices deMercadorias{{"ST", {"FF", "F1"}}, {"ISE", {"II", "I1"}}, {"NT", {"NN", "N1"}}, {"OUT", {"NN", "N1"}},
        {"DES", {"DT", "DT"}}, {"ACR", {"AT", "AT"}}, {"CAN", {"Can-T", "Can-T"}}, {"ONF", {"OPNF", "OPNF"}}};
    static const Indices deServicos{{"ST", {"SF", "FS1"}}, {"ISE", {"SI", "IS1"}}, {"NT", {"SN", "NS1"}}, {"OUT", {"SN", "NS1"}},
        {"DES", {"DS", "DS"}}, {"ACR", {"AS", "AS"}}, {"CAN", {"Can-S", "Can-S"}}, {"ONF", {"OPNF", "OPNF"}}};
    const Valor aliquota = grupoDeICMS["ALIQUOTA_GRP"].moeda();
    const bool servico = grupoDeICMS["ICMS_SERVICO_GRP"].sim();
    const QString letra = servico ? "S" : "T";
    // "01" until the printer says under which number it has the rate.
    const auto [indice, r03] = (servico ? deServicos : deMercadorias)
                                   .value(grupoDeICMS["TIPO_GRP"].texto().trimmed(),
                                       {aliquota.texto().left(4) + letra, "01" + letra + soDigitos(aliquota.formata(u"00.00"))});
    return {{"INDICE_ECF", indice}, {"INDICE_R03", r03}};
}

Tabela indicesDeAliquota(int empresa, int caixa) {
    Tabela grupos = leTabela(
        "SELECT G.COD_GRP, G.NOME_GRP, G.TIPO_GRP, G.ALIQUOTA_GRP, G.ICMS_SERVICO_GRP, I.INDICE_ECF, I.INDICE_R03 FROM GRUPO_ICMS G "
        "LEFT JOIN INDICE_ECF I ON I.COD_GRP = G.COD_GRP AND I.COD_EMP = :CODEMP AND I.COD_CAI = :CODCAI "
        "WHERE G.ECF = 'S' OR I.COD_GRP IS NOT NULL ORDER BY G.COD_GRP",
        {{"CODEMP", empresa}, {"CODCAI", caixa}});
    for (int i = 0; i < grupos.tamanho(); ++i)
        if (grupos[i]["INDICE_ECF"].nulo()) grupos.altera(i, indicePropostoDoGrupo(grupos[i]));
    return grupos;
}

// The form's own code, unless another form has that index (PIX is form 7 with "05"); then the next one that nobody has or will get.
static QString indiceLivre(const Tabela& formas, int codigo) {
    for (int numero = codigo;; ++numero) {
        const QString indice = comZeros(numero, 2);
        const auto ocupa = [&](const Linha& forma) {
            if (!forma["INDICE"].nulo()) return forma["INDICE"].texto().trimmed() == indice;
            return numero != codigo && forma["COD_FORMA"].inteiro() == numero;
        };
        if (std::none_of(formas.begin(), formas.end(), ocupa)) return indice;
    }
}

Tabela indicesDeForma(int empresa, int caixa) {
    Tabela formas = leTabela(
        "SELECT F.CODIGO AS COD_FORMA, F.DESCRICAO, I.INDICE, I.DESCRICAO_ECF FROM FORMAS_PAGAMENTO F "
        "LEFT JOIN INDICE_FORMA_PAGAMENTO I ON I.COD_FORMA = F.CODIGO AND I.COD_EMP = :CODEMP AND I.COD_CAIXA = :CODCAI ORDER BY F.CODIGO",
        {{"CODEMP", empresa}, {"CODCAI", caixa}});
    for (int i = 0; i < formas.tamanho(); ++i) {
        if (!formas[i]["INDICE"].nulo()) continue;
        formas.altera(i, {{"INDICE", indiceLivre(formas, formas[i]["COD_FORMA"].inteiro())},
                             {"DESCRICAO_ECF", formas[i]["DESCRICAO"].texto().left(20)}});
    }
    return formas;
}

QString defeitoDosIndices(const Tabela& aliquotas, const Tabela& formas) {
    for (const Linha& grupo : aliquotas) {
        if (grupo["INDICE_ECF"].vazio()) return "Digite o Índice ECF: " + grupo["NOME_GRP"].texto();
        if (grupo["INDICE_R03"].vazio()) return "Digite o Índice R03: " + grupo["NOME_GRP"].texto();
    }
    QMap<QString, QString> donos;
    for (const Linha& forma : formas) {
        const QString nome = forma["DESCRICAO"].texto(), indice = forma["INDICE"].texto().trimmed();
        if (indice.isEmpty()) return "Digite o Índice da Forma no ECF: " + nome;
        if (forma["DESCRICAO_ECF"].vazio()) return "Digite a Descrição no ECF: " + nome;
        if (donos.contains(indice))
            return QString("%1 e %2 têm o mesmo índice %3: seus pagamentos seriam somados.").arg(donos[indice], nome, indice);
        donos[indice] = nome;
    }
    return {};
}

void gravaIndices(Transacao& t, int empresa, int caixa, const Tabela& aliquotas, const Tabela& formas) {
    const auto substitui = [&](const QString& tabela, const Linha& dono, const Tabela& linhas, const QByteArrayList& colunas) {
        t.exclui(tabela, dono);
        for (const Linha& linha : linhas) {
            Linha nova = dono;
            for (const QByteArray& coluna : colunas) nova.poe(coluna, linha[coluna].texto().trimmed());
            t.insere(tabela, nova);
        }
    };
    substitui("INDICE_ECF", {{"COD_EMP", empresa}, {"COD_CAI", caixa}}, aliquotas, {"COD_GRP", "INDICE_ECF", "INDICE_R03"});
    substitui("INDICE_FORMA_PAGAMENTO", {{"COD_EMP", empresa}, {"COD_CAIXA", caixa}}, formas, {"COD_FORMA", "INDICE", "DESCRICAO_ECF"});
}

}  // namespace pos
