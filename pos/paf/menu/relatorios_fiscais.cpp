/*
 * Prints the text reports of the fiscal menu through RelatorioGerencialECF. Each function collects
 * its lines in a list, from the terminal's settings or from a query, and sends them in one call at
 * the end, so a query that fails prints nothing. The helpers at the top fit texts and amounts to
 * the paper's width. identificacaoDoPAF also serves the R01 record of the registers file.
 */
#include "relatorios_fiscais.h"

#include "platform/base/datas.h"
#include "platform/base/ini.h"
#include "platform/base/texto.h"
#include "pos/counter/sale/cupom_ecf.h"
#include "pos/counter/sale/rodape_do_cupom.h"

namespace pos {

namespace {

// Columns of a printed line; comValor and the settings report compute their padding from it.
constexpr int largura = 48;

QString titulo(const QString& texto) { return "<n><ce>" + texto + "</ce></n>"; }

// The amount is kept whole and the text gives way: " 70,00" takes 6 columns, so the text is padded
// or cut to 42.
QString comValor(const QString& texto, Currency valor) {
    const QString quantia = ' ' + valor.formata();
    return texto.leftJustified(largura - quantia.size(), ' ', true) + quantia;
}

QStringList linhasDoPrograma() {
    return {"Laudo: " + identificacaoDoPAF("NUMERO_LAUDO"), QString("Programa: ") + nomeDoPAF, QString("Versão: ") + versaoDoPAF,
        "MD-5: " + resumoDosProgramas()};
}

}  // namespace

// Read from the file on each call, so a changed setting counts at once.
QString identificacaoDoPAF(const QString& chave) { return LeIni(iniDoTerminal, "IDENTIFICACAO_PAF", chave).trimmed(); }

void ImprimeIdentificacaoPAF() {
    RelatorioGerencialECF(QStringList{titulo("IDENTIFICAÇÃO DO PAF-ECF"), " "} + linhasDoPrograma() +
                          QStringList{" ", "<n>Desenvolvedora</n>", identificacaoDoPAF("NOME_DESENVOLVEDORA"),
                              "CNPJ: " + identificacaoDoPAF("CNPJ_DESENVOLVEDORA"), "IE: " + identificacaoDoPAF("IE_DESENVOLVEDORA"),
                              "IM: " + identificacaoDoPAF("IM_DESENVOLVEDORA")});
}

void ImprimeConfiguracaoPAF() {
    // Dots fill the name up to 44 columns and the answer takes the other 4. A longer name isn't
    // cut and would push the line past the width.
    const auto chave = [](const QString& nome, bool ligada) { return nome.leftJustified(largura - 4, '.') + (ligada ? " SIM" : " NÃO"); };
    // On only when the setting is exactly "S"; a small "s" or an empty value prints as off.
    const auto estadual = [&](const QString& nome, const char* programa) { return chave(nome, identificacaoDoPAF(programa) == "S"); };
    RelatorioGerencialECF(QStringList{titulo("PARÂMETROS DE CONFIGURAÇÃO"), " "} + linhasDoPrograma() +
                          QStringList{" ", chave("Emite PED", DM.terminal.bEmitePED), estadual("Minas Legal", "MINAS_LEGAL"),
                              estadual("Cupom Mania", "CUPOM_MANIA"), estadual("Paraíba Legal", "PARAIBA_LEGAL")});
}

void ImprimeTransferenciasDeMesas() {
    const QString traco(40, '-');
    QStringList linhas{titulo("Transferências entre Mesas")};
    // Starts as (0, 0). The query leaves out CONTA_ORIGEM 0, so the first row always differs and
    // opens a group.
    std::pair<int, int> anterior;
    for (const Linha& item : leTabela(R"(
            SELECT M.CODIGO, M.CONTA, I.CONTA_ORIGEM, P.CODIGO_BARRA_PRO, P.DESC_CUPOM, I.QUANT, I.VALOR, I.CANCELADO
            FROM CONTA_CLIENTE M JOIN ITENS_CONTA_CLIENTE I ON I.CODIGO = M.CODIGO JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO
            WHERE M.COD_EMP = :CODEMP AND M.STATUS = 0 AND I.CONTA_ORIGEM <> 0 ORDER BY M.CODIGO, I.CONTA_ORIGEM, I.ORDEM)")) {
        const std::pair grupo{item["CODIGO"].inteiro(), item["CONTA_ORIGEM"].inteiro()};
        // Stores the new group and compares the one before it. It relies on the query's order;
        // without it a pair of tables would get several headings.
        if (std::exchange(anterior, grupo) != grupo)
            linhas << " "
                   << "Mesa Origem: " + comZeros(grupo.second, 3) + "   Mesa Destino: " + comZeros(item["CONTA"].inteiro(), 3) << traco
                   << "Item          Descrição          Qtd       Valor" << traco;
        // The columns add up to the width: 13 for the code, 15 for the description, 8 and 10 for
        // the numbers, and two spaces make 48.
        linhas << enchePelaEsquerda(item["CODIGO_BARRA_PRO"].texto(), 13, u'0') + ' ' +
                      item["DESC_CUPOM"].texto().leftJustified(15, ' ', true) + ' ' +
                      enchePelaEsquerda(item["QUANT"].formata(u"#,##0.000"), 8) + enchePelaEsquerda(item["VALOR"].formata(u"#,##0.00"), 10);
        if (item["CANCELADO"] == 1) linhas << "              CANCELADO";
    }
    RelatorioGerencialECF(linhas << " ");
}

void ImprimeDAVEmitidos(QDate inicio, QDate fim) {
    Tabela davs;
    comErro("Erro ao buscar os Orçamentos", [&] {
        davs = leTabela(
            "SELECT SEQUENCIA_DAV, COO, COO_VENDA, DATA, TOTAL FROM ORCAMENTO WHERE COD_EMP = :CODEMP AND DATA BETWEEN :D1 AND :D2 ORDER "
            "BY CODIGO",
            {{"D1", inicio}, {"D2", fim}});
    });
    QStringList linhas{titulo("DAV EMITIDOS"), "REFERENCIA: " + formataData(inicio) + " A " + formataData(fim), " "};
    for (const Linha& dav : davs)
        linhas << comValor(comZeros(dav["SEQUENCIA_DAV"].longo(), 10) + " ORCAMENTO " + dav["DATA"].texto(), dav["TOTAL"].moeda())
               << "  COO do DAV: " + comZeros(dav["COO"].inteiro(), 6) + "  COO do cupom: " + comZeros(dav["COO_VENDA"].inteiro(), 6);
    // A period without quotes still prints, with a count of 0.
    RelatorioGerencialECF(linhas << " " << comValor(QString("Total de %1 DAV").arg(davs.tamanho()), davs.soma("TOTAL")));
}

void ImprimeMeiosDePagamento(QDate inicio, QDate fim) {
    const Tabela meios = leTabela(R"(
        SELECT DATA, MEIO_PAGAMENTO, TIPO_DOCUMENTO, SUM(VALOR_PAGO) TOTAL FROM MEIOS_PAGAMENTOS_ECF
        WHERE COD_EMP = :CODEMP AND DATA BETWEEN :D1 AND :D2 GROUP BY 1, 2, 3 ORDER BY 1, 2, 3)",
        {{"D1", inicio}, {"D2", fim}});
    QStringList linhas{titulo("MEIOS DE PAGAMENTO"), "PERIODO DE " + formataData(inicio) + " A " + formataData(fim)};
    // A null date differs from that of the first row, so the first day gets its heading too.
    QDate dia;
    for (const Linha& meio : meios) {
        // The comparison needs the rows sorted by day, which the ORDER BY in the query ensures.
        if (std::exchange(dia, meio["DATA"].data()) != meio["DATA"].data()) linhas << " " << formataData(dia);
        linhas << comValor(enchePelaDireita(meio["MEIO_PAGAMENTO"].texto(), 16) + meio["TIPO_DOCUMENTO"].texto(), meio["TOTAL"].moeda());
    }
    RelatorioGerencialECF(linhas << " " << comValor("Total do período", meios.soma("TOTAL")));
}

}  // namespace pos
