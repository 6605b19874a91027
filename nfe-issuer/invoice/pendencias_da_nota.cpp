#include "pendencias_da_nota.h"

#include "dados_da_nota.h"
#include "platform/base/texto.h"

namespace {

using enum PendenciaDaNota::Onde;

QString recusaDoDestinatario(Transacao& t, const Linha& cabecalho) {
    const Linha destinatario = destinatarioDaNota(t, cabecalho);
    if (destinatario["UF"].texto().trimmed() == "EX")
        return "O destinatário é do exterior (estado EX): este emissor não faz nota de exportação nem de importação.";
    QStringList faltam;
    constexpr std::pair<const char*, const char*> textos[] = {
        {"ENDERECO", "endereço"}, {"NUMERO", "número"}, {"BAIRRO", "bairro"}, {"CIDADE", "cidade"}, {"UF", "estado"}};
    for (const auto& [coluna, nome] : textos)
        if (destinatario[coluna].vazio()) faltam << nome;
    // A blank mask is stored with its punctuation.
    constexpr std::pair<const char*, const char*> numeros[] = {{"CEP", "CEP"}, {"DOCUMENTO", "CNPJ/CPF"}, {"IBGE", "código IBGE"}};
    for (const auto& [coluna, nome] : numeros)
        if (soDigitos(destinatario[coluna].texto()).toLongLong() == 0) faltam << nome;
    if (faltam.isEmpty()) return {};
    const QString aviso = cabecalho["COD_CLI"].inteiro() > 0
                              ? "Faltam informações no cadastro do cliente! \nVerifique dados pessoais e endereço."
                              : "Faltam informações no cadastro do fornecedor. Verifique!";
    return aviso + "\nFalta: " + faltam.join(", ") + '.';
}

QString recusaDoProduto(const Linha& item) {
    const QString ncm = soDigitos(item["COD_NCM"].texto());  // "00" stands for what is no merchandise
    if (ncm.size() != 8 && ncm != "00") return "Informe o NCM, com 8 dígitos, no cadastro do produto.";
    const char* situacao = item["USA_CSOSN"].sim() ? "CSOSN" : "CST";
    if (item[situacao].vazio()) return QString("Informe o %1 no cadastro do produto e grave o item de novo.").arg(situacao);
    const bool ipiTributado = QStringList{"00", "49", "50", "99"}.contains(item["CST_IPI"].texto().trimmed());
    if (item["VALOR_IPI"].moeda() > 0 && !ipiTributado)
        return "O produto tem alíquota de IPI, mas o seu CST de IPI é de não tributado. Corrija o cadastro e grave o item de novo.";
    return {};
}

}  // namespace

// For the authority "001" and "1" are one series.
QString recusaDoNumero(Transacao& t, const Linha& cabecalho) {
    const Valor outra = t.valor(
        "SELECT COD_NF FROM NOTA_FISCAL WHERE COD_EMP = :COD_EMP AND CODIFICACAO_FISCAL = :CODIFICACAO_FISCAL "
        "AND NUMERO_NOTA_NF = :NUMERO_NOTA_NF AND COD_NF <> :COD_NF "
        "AND TRIM(LEADING '0' FROM COALESCE(SERIE_NOTA, '')) = TRIM(LEADING '0' FROM COALESCE(CAST(:SERIE_NOTA AS VARCHAR(3)), ''))",
        cabecalho);
    if (outra.nulo()) return {};
    return QString("O número %1 da série %2 já foi usado pela nota de código %3.\nDigite outro, ou apague-o para usar o próximo da série.")
        .arg(cabecalho["NUMERO_NOTA_NF"].texto(), cabecalho["SERIE_NOTA"].texto(), outra.texto());
}

std::vector<PendenciaDaNota> pendenciasDaNota(Transacao& t, int codigo) {
    const NotaEmMemoria nota = leNota(t, codigo);
    const Linha& cabecalho = nota.cabecalho;
    const Operacao operacao = operacaoDaNota(t, cabecalho);
    std::vector<PendenciaDaNota> pendencias;
    const auto anota = [&](PendenciaDaNota::Onde onde, const QString& texto, const Linha& item = {}) {
        const QString qual = item.vazia() ? "" : "Item " + item["ORDEM"].texto() + " - " + item["NOME_PRO"].texto() + '\n';
        if (!texto.isEmpty()) pendencias.push_back({onde, qual + texto, item["ORDEM"].inteiro()});
    };
    const QString serie = cabecalho["SERIE_NOTA"].texto().trimmed();
    const QDate saida = cabecalho["DATA_SAIDA_NF"].data();

    if (cabecalho["CODIFICACAO_FISCAL"].texto() != "55") anota(Modelo, "Nota precisa ser modelo 55!");
    if (serie.isEmpty() || soDigitos(serie) != serie) anota(Serie, "A série da NF-e precisa ser um número.");
    anota(Numero, cabecalho["NUMERO_NOTA_NF"].inteiro() > 0 ? recusaDoNumero(t, cabecalho) : "A nota está sem número.");
    anota(Destinatario, recusaDoDestinatario(t, cabecalho));
    if (!ehDeEntrada(operacao.tipo) && saida.isValid() && saida < cabecalho["DATA_EMISSAO_NF"].data())
        anota(Saida, "A data de saída é anterior à de emissão.");
    if (ehDeDevolucao(operacao.tipo) && nota.referencias.isEmpty()) anota(Referencias, "Informe a chave da nota que está sendo devolvida.");
    if (nota.itens.empty()) anota(Produto, "Falta inserir os itens da nota!");
    for (const Linha& item : nota.itens) {
        anota(Cfop, item["DESTACA_ICMS"].nulo() ? "CFOP não Cadastrado" : recusaDoCfop(item["COD_CFO"].inteiro(), operacao), item);
        anota(Produto, recusaDoProduto(item), item);
    }
    return pendencias;
}
