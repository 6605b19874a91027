/*
 * Reads the fiscal data of a period from the database and writes it as the records of one file.
 * GeraMovimento checks that the register is configured, builds a BlocosDoPAF on a provisional file
 * name, calls its blocks in the order they take in the file and closes it last. The blocks share
 * one transaction, the query parameters, the company row and the printer row, all set up by the
 * constructor. Simple blocks go through escreve, which turns each row of a query into a record.
 * The product and stock blocks read in batches, and the payment and coupon blocks read day by day.
 */
#include "blocos_do_paf.h"

#include "core/session/sessao.h"
#include "platform/base/tarefas.h"
#include "platform/base/texto.h"
#include "platform/devices/total_item.h"
#include "pos/core/dm_pdv.h"
#include "pos/counter/sale/rodape_do_cupom.h"
#include "pos/paf/printer/arquivo_fiscal.h"
#include "relatorios_fiscais.h"

namespace pos {

namespace {

const QString colunasDaImpressora =
    "C.R01_NUMERO_SERIE NUM_FAB, C.R01_MF_ADICIONAL MF_ADICIONAL, C.R01_TIPO_ECF TIPO_ECF, C.R01_MARCA_ECF MARCA_ECF, "
    "C.R01_MODELO_ECF MODELO_ECF";
const QString doProduto = " JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO LEFT JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA ";
// A sale that a power cut left open never closes under its COO: the printer cancels that coupon.
const QString cupomCancelado =
    "V.CANCELADA_VEN = 1 OR (V.TOTAL_VEN <= 0 AND NOT EXISTS (SELECT 1 FROM VENDAS_FORMAS_PAGAMENTO F WHERE F.COD_VENDA = V.COD_VEN))";

struct Tributacao {
    Valor situacao, aliquota;
};

// Keeps the group's rate just for situations that begin with 'T' or 'S'; the others are written
// with rate 0, whatever the group holds.
Tributacao tributacao(const Linha& grupo, bool servico) {
    const char* situacao = paf::situacaoTributaria(grupo["TIPO_GRP"].texto(), servico);
    return {situacao, *situacao == 'T' || *situacao == 'S' ? grupo["ALIQUOTA_GRP"] : Valor(0)};
}

// A negative discount is a surcharge.
void poeDesconto(Linha& linha, const char* desconto, const char* acrescimo) {
    // The amount goes to one of the two fields and the other gets zero: 1.20 gives a discount of
    // 1.20 and a surcharge of 0, while -1.50 gives 0 and 1.50. The fields themselves are therefore
    // never negative.
    const Currency valor = linha["DESCONTO"].moeda();
    linha.poe(desconto, valor > 0 ? valor : Currency()).poe(acrescimo, valor < 0 ? -valor : Currency());
}

// The gross total is rounded or truncated first and the discount, rounded to cents, is taken off
// afterwards. 3 x 27.90 is 83.70, less 1.20 gives 82.50. A negative discount raises the total.
Currency totalLiquido(const Linha& item, bool truncado) {
    return totalItem(item["QTDE_ITEM"].decimal(), item["VL_UNIT"].decimal(), truncado) - item["DESCONTO"].arredonda(2).moeda();
}

// Fills the fields that the queries of D3 and D4 can't name. Quote items are never truncated,
// whatever the register's TRUNCAR_CAI says, unlike the coupon items of R05.
void completaItemDoDAV(Linha& item) {
    const auto [situacao, aliquota] = tributacao(item, false);
    item.poe("SIT_TRIB", situacao).poe("ALIQ", aliquota).poe("VL_TOTAL", totalLiquido(item, false));
    poeDesconto(item, "VL_DESCTO", "VL_ACRES");
}

}  // namespace

// The parameters bound here serve the queries of all the blocks; porDia and porLote add DIA and
// APOS to the same row later. The company comes from the session, but the register comes from the
// movement, so a file can be made for a register other than the one in use.
BlocosDoPAF::BlocosDoPAF(const QString& arquivo, const MovimentoDoPAF& movimento)
    : t_(*sessao().banco, Transacao::Instantaneo),
      movimento_(movimento),
      parametros_{{"CODEMP", sessao().iEmp}, {"CODCAI", movimento.caixa}, {"D1", movimento.inicio}, {"D2", movimento.fim}},
      arquivo_(arquivo) {
    comErro("Erro ao buscar os dados da Empresa", [&] {
        empresa_ = t_.linha(
            "SELECT CNPJ_EMP CNPJ, INSC_EMP IE, INSCRICAO_MUNICIPAL IM, RAZAO_EMP RAZAOSOCIAL FROM EMPRESA WHERE COD_EMP = :CODEMP",
            parametros_);
        // The columns already carry the names of record fields, so the whole row can be passed to
        // escreve as the common values.
        impressora_ =
            t_.linha("SELECT " + colunasDaImpressora +
                         ", C.R01_NUMERO_USUARIO NUM_USU, C.TRUNCAR_CAI FROM CAIXA C WHERE C.COD_EMP = :CODEMP AND C.COD_CAI = :CODCAI",
                parametros_);
    });
    // Punctuation is taken out once, here, because the blocks copy these values straight into
    // their records.
    for (const char* inscricao : {"CNPJ", "IE", "IM"}) empresa_.poe(inscricao, paf::soLetrasEDigitos(empresa_[inscricao].texto()));
}

// The procedure's name comes with its arguments, which are bound from the shared parameters. An
// answer other than "N" counts as altered.
bool BlocosDoPAF::acusa(const QString& procedimento) { return t_.valor("SELECT ALTERADO FROM " + procedimento, parametros_) != "N"; }

// Each row is completed in three steps: the query's columns, then the common values, then the
// callback. The callback runs last because it computes from the merged row and may replace or
// blank fields, as the D2 and R01 blocks do. The result is the number of rows read, which is also
// the number of records written.
int BlocosDoPAF::escreve(const paf::Registro& registro, const QString& sql, const Linha& comuns, const Completa& completa) {
    const Tabela linhas = t_.consulta(sql, parametros_);
    for (Linha linha : linhas) {
        linha.junta(comuns);
        if (completa) completa(linha);
        arquivo_.escreve(registro.porNome(linha));
    }
    return linhas.tamanho();
}

// The text in dias must end in the date column, since the BETWEEN is glued to it, and that date
// must be the first column selected. Its table needs COD_EMP and COD_CAI. Days without rows are
// not visited, so they leave no records. The callback's queries find the current day in :DIA.
void BlocosDoPAF::porDia(const QString& dias, const std::function<void()>& escreveODia) {
    for (const Linha& dia :
        t_.consulta(dias + " BETWEEN :D1 AND :D2 AND COD_EMP = :CODEMP AND COD_CAI = :CODCAI ORDER BY 1", parametros_)) {
        parametros_.poe("DIA", dia.em(0));
        escreveODia();
    }
}

// The query must keep COD_PRO above :APOS, sort by it and limit its own size. Starting from the
// smallest int lets the first batch take any code; after that the last code read is the next
// starting point. With 4500 products and batches of 2000 it reads 2000, 2000 and 500, and a
// fourth, empty batch ends the loop. Rows must be skipped in the callback and not by position, or
// the next start would be wrong.
void BlocosDoPAF::porLote(const QString& sql, const std::function<void(const Tabela&)>& escreveOLote) {
    parametros_.poe("APOS", std::numeric_limits<int>::min());
    for (Tabela lote; !(lote = t_.consulta(sql, parametros_)).vazia();) {
        escreveOLote(lote);
        parametros_.poe("APOS", lote[lote.tamanho() - 1]["COD_PRO"]);
    }
}

// Works on a copy of the company row, so ALTERADO doesn't leak into later records that use
// empresa_.
void BlocosDoPAF::cabecalho(const paf::Registro& registro, bool incluidoOuExcluido) {
    arquivo_.escreve(registro.porNome(Linha(empresa_).poe("ALTERADO", incluidoOuExcluido ? "S" : "N")));
}

// The count is the one returned by the method that wrote the detail records, such as
// MontaP2_Produtos or MontaRegistrosD.
void BlocosDoPAF::rodape(const paf::Registro& registro, int registros) {
    arquivo_.escreve(registro.porNome(Linha(empresa_).poe("TOT_REG", registros)));
}

// Stops at the first check that reports a change, so the later procedures may not run at all. The
// sales and card change checks look at the period, the stock check at the company and register.
bool BlocosDoPAF::Verifica_IncExc_U1() {
    return acusa("SP_VERIFICA_INCEXC_R01(:D1, :D2)") || VerificaIncExc_D1() || acusa("SP_VERIFICA_INCEXC_H2(:D1, :D2)") ||
           acusa("SP_VERIFICA_PRO_ESTOQUE('DI', :CODEMP, :CODCAI)") || Verifica_IncExc_P1();
}

void BlocosDoPAF::MontaA2_MeiosPagamento() {
    porDia("SELECT DISTINCT DATA FROM MEIOS_PAGAMENTOS_ECF WHERE DATA", [&] {
        // The join on 1 = 1 keeps the payment even when the procedure returns no row. A document
        // type outside the three listed gives a null TIPO_DOC.
        escreve(paf::A2, R"(
            SELECT M.DATA DT, M.MEIO_PAGAMENTO MEIO_PGTO, M.VALOR_PAGO VL, V.ALTERADO,
                DECODE(TRIM(M.TIPO_DOCUMENTO), 'CUPOM FISCAL', 1, 'COMP.NAO FISCAL', 2, 'NOTA FISCAL', 3) TIPO_DOC
            FROM MEIOS_PAGAMENTOS_ECF M LEFT JOIN SP_VERIFICA_ALTERACAO_A2(M.COD_EMP, M.COD_CAI, M.CODIGO) V ON 1 = 1
            WHERE M.COD_EMP = :CODEMP AND M.COD_CAI = :CODCAI AND M.DATA = :DIA ORDER BY M.CODIGO)");
    });
}

int BlocosDoPAF::MontaP2_Produtos(PrecosDoPAF precos, const std::function<void(int)>& andamento) {
    // The company check is made just for Ambos. There a changed company marks the records of all
    // the products, and not only those of products that were changed themselves.
    const bool empresaValida = precos != PrecosDoPAF::Ambos || !acusa("SP_VERIFICA_ALTERACA_EMPRESA(:CODEMP)");
    const Valor cnpj = empresa_["CNPJ"], truncado = "T";
    int registros = 0;
    // Products without a unit or a tax group are left out by the query itself, so they don't count
    // in the result or in the progress.
    const QString sql = R"(
        SELECT FIRST 2000 P.COD_PRO, P.CODIGO_BARRA_PRO, P.NOME_PRO, U.DESCRICAO, P.TIPO_PRODUCAO, P.VALOR_PRO, P.PRECO_PRAZO_PRO,
            G.TIPO_GRP, G.ALIQUOTA_GRP, G.ICMS_SERVICO_GRP, V.ALTERADO
        FROM PRODUTO P LEFT JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA LEFT JOIN GRUPO_ICMS G ON G.COD_GRP = P.ICMS_CF_EST
            LEFT JOIN SP_VERIFICA_PRO(P.COD_PRO) V ON 1 = 1
        WHERE P.COD_PRO > :APOS AND U.CODIGO IS NOT NULL AND G.COD_GRP IS NOT NULL ORDER BY P.COD_PRO)";
    porLote(sql, [&](const Tabela& lote) {
        for (const Linha& p : lote) {
            const Tributacao imposto = tributacao(p, p["ICMS_SERVICO_GRP"].sim());
            // The order must be that of the fields of paf::P2, because the values go by position.
            // The empty last place is for the price, which the lambda below fills before each
            // record.
            std::vector<Valor> valores{cnpj, p["CODIGO_BARRA_PRO"], p["NOME_PRO"], p["DESCRICAO"], truncado, p["TIPO_PRODUCAO"],
                imposto.situacao, imposto.aliquota, {}};
            const bool valido = empresaValida && !p["ALTERADO"].sim();
            const auto com = [&](const Valor& preco) {
                valores.back() = preco;
                arquivo_.escreve(paf::P2.linha(valores, valido));
                ++registros;
            };
            const Valor& aPrazo = p["PRECO_PRAZO_PRO"];
            // AVista writes one record for each product, and APrazo writes one only when the term
            // price is above zero. Ambos writes two, the term price following the cash price even
            // when it is zero, so 60 products give 120 records.
            if (precos != PrecosDoPAF::APrazo) com(p["VALOR_PRO"]);
            if (precos == PrecosDoPAF::Ambos || (precos == PrecosDoPAF::APrazo && aPrazo.moeda() > 0)) com(aPrazo);
        }
        // Reports the products read in the batch, not the records written, so its sum can differ
        // from the value returned.
        if (andamento) andamento(lote.tamanho());
    });
    return registros;
}

void BlocosDoPAF::MontaE_Estoque() {
    const Valor cnpj = empresa_["CNPJ"], mais = "+", menos = "-";
    // The limit sits in the inner query, after the grouping, so it counts products and not stock
    // rows; a product kept in several places is summed. Adding 0 to COD_EMP keeps Firebird from
    // using an index on that column. The text ends in LEFT to make the product join an outer one:
    // no code drops out, and the last row of the sorted batch is the right place for porLote to go
    // on from.
    const QString sql = R"(
        SELECT I.COD_PRO, I.QUANT, P.CODIGO_BARRA_PRO, P.DESC_CUPOM, U.DESCRICAO, V.ALTERADO
        FROM (SELECT FIRST 2000 COD_PRO, SUM(ESTOQUE_INICIAL) QUANT FROM ESTOQUE WHERE COD_PRO > :APOS AND COD_EMP + 0 = :CODEMP
              GROUP BY COD_PRO ORDER BY COD_PRO) I LEFT)" +
                        doProduto + "LEFT JOIN SP_VERIFICA_PRO_ESTOQUE('U', :CODEMP, I.COD_PRO) V ON 1 = 1 ORDER BY 1";
    porLote(sql, [&](const Tabela& lote) {
        for (const Linha& e : lote) {
            // An empty selection lets all products through. The filter is applied here and not in
            // the query, so porLote still moves past the products that were not chosen.
            if (e["DESCRICAO"].nulo() || !(movimento_.produtos.isEmpty() || movimento_.produtos.contains(e["COD_PRO"].inteiro()))) continue;
            const Valor& quantidade = e["QUANT"];
            // The sign has a field of its own before the quantity: a sum of -2.5 comes out as
            // "-000002500".
            arquivo_.escreve(paf::E2.linha(
                {cnpj, e["CODIGO_BARRA_PRO"], e["DESC_CUPOM"], e["DESCRICAO"], quantidade.moeda() < 0 ? menos : mais, quantidade},
                !e["ALTERADO"].sim()));
        }
    });
    escreve(paf::E3, R"(
        SELECT P.DATA_ATUALIZACAO_ESTOQUE DT_EST, P.HORA_ATUALIZACAO_ESTOQUE HR_EST, V.ALTERADO
        FROM SP_VERIFICA_ALTERACAO_E3(:CODEMP, :CODCAI) V LEFT JOIN PARAMETROS P ON P.COD_EMP = :CODEMP)",
        impressora_);
}

int BlocosDoPAF::MontaRegistrosD(bool comAlteracoes) {
    // Quotes are taken from the whole company, not just from the movement's register. Each one
    // brings the printer of the register that made it, which is why impressora_ is not passed
    // here.
    const QString davs = " FROM ORCAMENTO O JOIN CAIXA C ON C.COD_EMP = O.COD_EMP AND C.COD_CAI = O.COD_CAI ";
    const QString doPeriodo = " WHERE O.COD_EMP = :CODEMP AND O.DATA BETWEEN :D1 AND :D2 ORDER BY O.CODIGO";
    const int quantos = escreve(paf::D2,
        "SELECT " + colunasDaImpressora + R"(, O.COO, O.SEQUENCIA_DAV NUM_DAV, O.DATA DT_DAV,
            O.TOTAL VLT_DAV, O.COO_VENDA COO_DFV, O.COD_CAI NUMERO_ECF, L.NOME_CLI NOME_CLIENTE, L.CNPJ_CLI CPF_CNPJ, V.ALTERADO)" +
            davs + "JOIN CLIENTE L ON L.COD_CLI = O.COD_CLI LEFT JOIN SP_VERIFICA_ALTERACAO_D2(O.COD_CAI, O.COD_EMP, O.CODIGO) V ON 1 = 1" +
            doPeriodo,
        {{"CNPJ", empresa_["CNPJ"]}, {"TIT_DAV", "Orcamento"}}, [](Linha& dav) {
            // With both counters at zero the quote was neither printed on a fiscal printer nor
            // turned into a coupon, so no printer may be named in its record.
            if (dav["COO"].inteiro() != 0 || dav["COO_DFV"].inteiro() != 0) return;
            for (const char* campo : {"NUM_FAB", "MF_ADICIONAL", "TIPO_ECF", "MARCA_ECF", "MODELO_ECF", "NUMERO_ECF"}) dav.poe(campo, {});
        });

    // Ends in a comma, so that D3 and D4 can each add their own columns.
    const QString item = R"(SELECT O.SEQUENCIA_DAV NUM_DAV, P.CODIGO_BARRA_PRO COD_ITEM, P.NOME_PRO DESC_ITEM, I.QUANT QTDE_ITEM,
        U.DESCRICAO UNI_ITEM, I.VALOR VL_UNIT, I.DESCONTO, G.TIPO_GRP, G.ALIQUOTA_GRP, IIF(I.CANCELADO = 1, 'S', 'N') IND_CANC, )";
    // Begins with the alias and comes right after the table name, so the same joins serve
    // ITENS_ORCAMENTO and ITENS_ORCAMENTO_LOG.
    const QString comGrupo = " I ON I.CODIGO = O.CODIGO" + doProduto + "LEFT JOIN GRUPO_ICMS G ON G.COD_GRP = P.ICMS_CF_EST ";
    escreve(paf::D3,
        item + "I.DATA_INCLUSAO DT_INCLUSAO, I.ORDEM NUM_ITEM, V.ALTERADO" + davs + "JOIN ITENS_ORCAMENTO" + comGrupo +
            "LEFT JOIN SP_VERIFICA_ALTERACAO_D3(I.CODIGO, I.ORDEM) V ON 1 = 1" + doPeriodo + ", I.ORDEM",
        {}, completaItemDoDAV);
    // The log of changed items is written just for the registers file; it doesn't enter the
    // returned number, which counts D2 records.
    if (comAlteracoes)
        escreve(paf::D4,
            item + "I.DATA_ALT DT_ALT, I.HORA_ALT HR_ALT, I.TIPO TIP_ALT" + davs + "JOIN ITENS_ORCAMENTO_LOG" + comGrupo + doPeriodo +
                ", I.ORDEM, I.DATA_ALT, I.HORA_ALT",
            {}, completaItemDoDAV);
    return quantos;
}

void BlocosDoPAF::MontaRegistrosH2() {
    escreve(paf::H2, R"(
        SELECT H.CNPJ_CRED CNPJ_CRED_CARTAO, H.COO, H.CCF, H.VALOR VLR_TROCO, H.DATA DT_TROCO, H.CPF, H.TITULO, V.ALTERADO
        FROM TROCO_CARTAO_H2 H LEFT JOIN SP_VERIFICA_ALTERACAO_H2(H.COD_EMP, H.COD_CAIXA, H.COO) V ON 1 = 1
        WHERE H.COD_EMP = :CODEMP AND H.COD_CAIXA = :CODCAI AND H.DATA BETWEEN :D1 AND :D2 ORDER BY H.DATA, H.COO)",
        impressora_);
}

void BlocosDoPAF::MontaRegistrosS() {
    // A waiter's terminal has no printer, and so no CNPJ of its own.
    const QString mesa = R"(SELECT COALESCE(NULLIF(C.R01_CNPJ_USUARIO, ''), E.CNPJ_EMP) CNPJ,
        M.DATA_ABERTURA DT_ABER, M.HORA_ABERTURA HR_ABER, M.CONTA NUM_MESA, )";
    // The outer join keeps an account whose register has no row in CAIXA. As with the quotes,
    // accounts of the whole company are read, whichever register the file is for.
    const QString contas = R"( FROM CONTA_CLIENTE M JOIN EMPRESA E ON E.COD_EMP = M.COD_EMP
        LEFT JOIN CAIXA C ON C.COD_EMP = M.COD_EMP AND C.COD_CAI = M.COD_CAI )";
    const QString doPeriodo = "WHERE M.COD_EMP = :CODEMP AND M.DATA_ABERTURA BETWEEN :D1 AND :D2 ";
    // Status 1, 2 or 3 gives 'F' and any other gives 'A'. A printer's serial number is given only
    // beside the coupon counter it belongs to, so an account without that counter leaves both
    // fields empty.
    escreve(paf::S2, mesa + R"(IIF(M.STATUS IN (1, 2, 3), 'F', 'A') SITU, M.TOTAL VL_TOT,
        M.COO COO_CM, IIF(M.COO IS NULL, NULL, C.R01_NUMERO_SERIE) NUM_FAB_CM,
        M.COO_VENDA COO, IIF(M.COO_VENDA IS NULL, NULL, C.R01_NUMERO_SERIE) NUM_FAB)" +
                         contas + doPeriodo + "ORDER BY M.CODIGO");
    // Lists just the items of accounts with status 0, without the cancelled ones; a closed account
    // has an S2 record and no S3.
    escreve(paf::S3, mesa +
                         "P.CODIGO_BARRA_PRO COD_ITEM, P.DESC_CUPOM DESC_ITEM, I.QUANT QTDE_ITEM, U.DESCRICAO UNI_ITEM, I.VALOR VL_UNIT" +
                         contas + "JOIN ITENS_CONTA_CLIENTE I ON I.CODIGO = M.CODIGO" + doProduto + doPeriodo +
                         "AND M.STATUS = 0 AND I.CANCELADO <> 1 ORDER BY M.CODIGO, I.ORDEM");
}

void BlocosDoPAF::Gera_R01() {
    const auto inscricao = [](const char* chave) { return paf::soLetrasEDigitos(identificacaoDoPAF(chave)); };
    // The program's data, the period and the printer row become the common values of the single
    // R01 record. The software date is selected twice below because the record has one field for
    // the day and another for the time.
    Linha programa{{"CNPJ_SH", inscricao("CNPJ_DESENVOLVEDORA")}, {"IE_SH", inscricao("IE_DESENVOLVEDORA")},
        {"IM_SH", inscricao("IM_DESENVOLVEDORA")}, {"NOME_SH", identificacaoDoPAF("NOME_DESENVOLVEDORA")}, {"NOME_PAF", nomeDoPAF},
        {"VER_PAF", versaoDoPAF}, {"COD_MD5", resumoDosProgramas()}, {"DT_INI", movimento_.inicio}, {"DT_FIN", movimento_.fim}};
    escreve(paf::R01, R"(
        SELECT R01_VERSAO_SB VERSAO_SB, R01_DATAHORA_SB DT_INST_SB, R01_DATAHORA_SB HR_INST_SB, COD_CAI NUM_SEQ_ECF,
            R01_CNPJ_USUARIO CNPJ, R01_IE_USUARIO IE
        FROM CAIXA WHERE COD_EMP = :CODEMP AND COD_CAI = :CODCAI)",
        programa.junta(impressora_), [](Linha& caixa) { caixa.poe("IE", paf::soLetrasEDigitos(caixa["IE"].texto())); });
}

void BlocosDoPAF::Gera_R02_R03() {
    // Ends in the ORDER BY, so that R03 can add its second sort key after it.
    const QString doPeriodo = "WHERE M.COD_EMP = :CODEMP AND M.CHECKOUT = :CODCAI AND M.DATA BETWEEN :D1 AND :D2 ORDER BY M.CONT_REDUCAO";
    escreve(paf::R02,
        R"(
        SELECT M.CONT_REDUCAO CRZ, M.COO_FINAL COO, M.CONTADOR_REINICIO_OPERACAO CRO, M.DATA DT_MOV, M.DATA_EMISSAO DT_EMI,
            M.HORA_EMISSAO HR_EMI, M.VENDA_BRUTA VL_VBD
        FROM MAPA_RESUMO M )" +
            doPeriodo,
        impressora_);
    escreve(paf::R03,
        R"(
        SELECT M.CONT_REDUCAO CRZ, I.INDICE_R03 TOT_PARCIAL, I.VALOR VL_ACUM
        FROM MAPA_RESUMO M JOIN ITENS_MAPA_RESUMO I ON I.CODIGO = M.CODIGO )" +
            doPeriodo + ", I.INDICE_R03",
        impressora_);
}

void BlocosDoPAF::Gera_R04_R05() {
    const QString dias = "SELECT DISTINCT DATA_VEN FROM VENDAS WHERE CUPOM_FISCAL_VEN > 0 AND DATA_VEN";
    const QString doDia =
        "WHERE V.COD_EMP = :CODEMP AND V.COD_CAI = :CODCAI AND V.DATA_VEN = :DIA AND V.CUPOM_FISCAL_VEN > 0 ORDER BY V.CUPOM_FISCAL_VEN";
    // The days are walked twice, once here and once for R05, so that all the coupons come before
    // the first item. One loop for both would mix the two types in the file.
    porDia(dias, [&] {
        escreve(paf::R04,
            R"(
            SELECT V.R04_CCF CCF, V.CUPOM_FISCAL_VEN COO, V.DATA_VEN DT_INI, V.DESCONTO_VEN DESCONTO, V.TOTAL_VEN VL_TOT,
                V.R04_NOME_CLIENTE NOME_CLI, V.R04_CNPJ_CLIENTE CNPJ_CPF, IIF()" +
                cupomCancelado + ", 'S', 'N') CANC FROM VENDAS V " + doDia,
            impressora_, [](Linha& cupom) {
                // The stored total is net, so the subtotal is found by adding the discount back:
                // 53.82 + 5.98 = 59.80. A surcharge is negative and lowers the subtotal below the
                // total.
                cupom.poe("SUB_DOCTO", cupom["VL_TOT"].moeda() + cupom["DESCONTO"].moeda());
                poeDesconto(cupom, "SUB_DESCTO", "SUB_ACRES");
                // The placeholder for a customer without a document is compared by digits, so
                // punctuation makes no difference, and it is written as an empty field.
                if (soDigitos(cupom["CNPJ_CPF"].texto()) == soDigitos(QString(semDocumento))) cupom.poe("CNPJ_CPF", {});
            });
    });
    // Item totals must be cut or rounded as the register is set, and IAT has to tell the same
    // choice.
    const bool truncado = impressora_["TRUNCAR_CAI"].sim();
    porDia(dias, [&] {
        // An item is marked as cancelled on its own account or because its whole coupon was.
        escreve(paf::R05,
            R"(
            SELECT V.CUPOM_FISCAL_VEN COO, V.R04_CCF CCF, I.ORDEM NUM_ITEM, P.CODIGO_BARRA_PRO COD_ITEM, P.DESC_CUPOM DESC_ITEM,
                I.QUANT QTDE_ITEM, U.DESCRICAO UN_MED, I.VALOR VL_UNIT, I.DESCONTO, X.INDICE_R03 COD_TOT_PARC, P.TIPO_PRODUCAO IPPT,
                IIF(I.CANCELADO = 1 OR )" +
                cupomCancelado + ", 'S', 'N') IND_CANC FROM VENDAS V JOIN ITENS_VENDA I ON I.COD_VEN = V.COD_VEN" + doProduto +
                "LEFT JOIN INDICE_ECF X ON X.COD_EMP = V.COD_EMP AND X.COD_CAI = V.COD_CAI AND X.COD_GRP = P.ICMS_CF_EST " + doDia +
                ", I.ORDEM",
            impressora_, [&](Linha& item) {
                item.poe("VL_TOT_ITEM", totalLiquido(item, truncado)).poe("IAT", truncado ? "T" : "A");
                poeDesconto(item, "DESCTO_ITEM", "ACRES_ITEM");
            });
    });
}

void BlocosDoPAF::Gera_R06() {
    escreve(paf::R06, R"(
        SELECT COO, GNF, GRG, CDC, DESCRICAO DENOM, DATA_FINAL DT_FIN, HORA_FINAL HR_FIN FROM OUTROS_DOCUMENTOS_ECF
        WHERE COD_EMP = :CODEMP AND COD_CAI = :CODCAI AND DATA_FINAL BETWEEN :D1 AND :D2 ORDER BY DATA_FINAL, COO)",
        impressora_);
}

// Stops with a message, and without touching a file, when the register has no database path; that
// covers a register that doesn't exist as well.
void GeraMovimento(const MovimentoDoPAF& movimento, bool caixaNoNome) {
    Valor caminhoDoBanco;
    comErro("Sem Acesso ao servidor", [&] {
        caminhoDoBanco =
            leValor("SELECT CAMINHO_BANCO FROM CAIXA WHERE COD_EMP = :CODEMP AND COD_CAI = :CODCAI", {{"CODCAI", movimento.caixa}});
    });
    if (caminhoDoBanco.vazio()) return mostraErro("Caixa desejado não configurado", "BVPDV");

    const QString nome = "RegistrosPAF" + movimento.inicio.toString("ddMMyyyy") + movimento.fim.toString("ddMMyyyy") +
                         (caixaNoNome ? '_' + comZeros(movimento.caixa, 3) : QString()) + ".TXT";
    const ArquivoFiscal arquivo{pastaDoPAF + nome, "Gerando Registros do PAF-ECF", "Arquivo %1 gerado com sucesso"};
    // The blocks are written under a provisional name, so an error on the way leaves the previous
    // file of the same period as it was.
    geraArquivoFiscal(arquivo, [&](const QString& provisorio, Espera& espera) {
        aguarda([&] {
            BlocosDoPAF blocos(provisorio, movimento);
            const auto gerando = [&](const QString& registros) {
                naTela(&espera, [&] { espera.mostra("Gerando Registros " + registros); });
            };
            // U1 is the first record, so the check for inserted and deleted rows has to be done
            // before anything else is written.
            blocos.cabecalho(paf::U1, blocos.Verifica_IncExc_U1());
            gerando("A2");
            blocos.MontaA2_MeiosPagamento();
            gerando("P2");
            blocos.MontaP2_Produtos(PrecosDoPAF::Ambos);
            gerando("E2, E3");
            blocos.MontaE_Estoque();
            gerando("D2, D3, D4");
            blocos.MontaRegistrosD(true);
            gerando("H2");
            blocos.MontaRegistrosH2();
            gerando("S2, S3");
            blocos.MontaRegistrosS();
            gerando("R01");
            blocos.Gera_R01();
            gerando("R02, R03");
            blocos.Gera_R02_R03();
            gerando("R04, R05");
            blocos.Gera_R04_R05();
            gerando("R06");
            blocos.Gera_R06();
            blocos.fecha();
        });
    });
}

}  // namespace pos
