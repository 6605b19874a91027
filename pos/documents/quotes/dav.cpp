#include "dav.h"

#include "core/session/recusa.h"
#include "platform/base/texto.h"
#include "platform/controls/mensagem.h"
#include "platform/report/impresso.h"
#include "pos/counter/sale/cupom_ecf.h"
#include "pos/counter/sale/indice_gerencial.h"

namespace pos {

namespace {

QString aDireita(Currency valor, int largura) { return enchePelaEsquerda(valor.formata(), largura); }

QStringList linhasDoItem(const Linha& item) {
    const QString ordem = comZeros(item["ORDEM"].inteiro(), 3);
    const Currency quantidade = item["QUANT"].moeda(), preco = item["VALOR"].moeda(), desconto = item["DESCONTO"].moeda();
    QStringList linhas{ordem + ' ' + enchePelaDireita(item["DESC_CUPOM"].texto().left(18), 18) +
                       enchePelaEsquerda(quantidade.formata(u",#0.000"), 7) + aDireita(preco, 9) +
                       aDireita(brutoDoItem(quantidade, preco), 10)};
    if (desconto > 0) linhas << enchePelaEsquerda("DESCONTO", 30) + aDireita(desconto, 18);
    if (item["CANCELADO"].sim())
        linhas << enchePelaEsquerda("CANCELADO ITEM " + ordem, 30) + enchePelaEsquerda('-' + liquidoDoItem(item).formata(), 18);
    return linhas;
}

QStringList linhasDoDAV(const DAV& dav) {
    const QString traco(48, '-');
    const auto dado = [&](const char* coluna) { return dav.cabecalho[coluna].texto().trimmed(); };
    const bool deOficina = !dav.objeto.isEmpty();
    QStringList linhas{QString(deOficina ? "" : "   ") + "DOCUMENTO AUXILIAR DE VENDA - " + dav.tipo, " ", "Número..: " + dado("SEQ_PROC")};
    if (!deOficina) linhas << "Vendedor: " + dado("NOME_VEND");
    linhas << "Cliente.: " + dado("NOME_CLI") << "CNPJ/CFP: " + dado("CNPJ_CLI") << "Forma...: " + dado("NOME_TPV");
    linhas << dav.complemento;
    if (deOficina) linhas << traco << dav.objeto;
    linhas << traco << "Item       Descrição       Qtd    Valor    Total" << traco;
    for (const Linha& item : dav.itens) linhas << linhasDoItem(item);
    linhas << traco << enchePelaEsquerda("TOTAL: ", 39) + aDireita(TotaisDoDocumento(dav.itens).liquido(), 9) << " ";
    if (!dav.anteriores.isEmpty()) linhas << "DAV-OS ANTERIORES";
    for (const QString& numero : dav.anteriores) linhas << "Número..: " + numero;
    if (deOficina) linhas << " ";
    return linhas + QStringList{"NÃO É VÁLIDO COMO RECIBO", "E COMO GARANTIA DE MERCADORIA ", "NÃO COMPROVA PAGAMENTO", " ",
                        "----É VEDADA A AUTENTICAÇÃO DESTE DOCUMENTO----"};
}

// Left open, the report would hold up the next coupon. A printer that cannot close it either has been reported already.
void abandonaRelatorio() {
    try {
        fechaRelatorioInterrompido();
    } catch (const Erro& erro) {
        DM.TextoLog(erro.texto());
    }
}

}  // namespace

DAV leDAV(const Documento& documento, int codigo) {
    Linha cabecalho =
        leLinha("SELECT D.*, C.NOME_CLI, C.CNPJ_CLI, C.ENDRES_CLI, T.NOME_TPV, E.RAZAO_EMP, E.CNPJ_EMP" +
                    QString(documento.deOficina ? "" : ", (SELECT V.NOME_VEND FROM VENDEDOR V WHERE V.COD_VEND = D.COD_VEND) NOME_VEND") +
                    " FROM " + documento.tabela +
                    " D LEFT JOIN CLIENTE C ON C.COD_CLI = D.COD_CLI LEFT JOIN TIPO_VENDA T ON T.COD_TPV = D.COD_TPV "
                    "LEFT JOIN EMPRESA E ON E.COD_EMP = D.COD_EMP WHERE D.CODIGO = :CODIGO",
            documento.chaveDe(codigo));
    exige(!cabecalho.vazia(), documento.textos.naoEstaAberto);
    cabecalho.poe("SEQ_PROC", numeroDoDocumento(cabecalho["SEQUENCIA_DAV"]));
    if (soDigitos(cabecalho["CNPJ_CLI"].texto()).isEmpty()) cabecalho.poe("CNPJ_CLI", "");  // the blank mask
    return {documento.deOficina ? "ORDEM DE SERVIÇO" : "ORÇAMENTO", cabecalho, documento.itens(codigo)};
}

int imprimeNaECF(const DAV& dav, const QString& relatorio) {
    try {
        return RelatorioGerencialECF(linhasDoDAV(dav), IndiceRelGerencial(relatorio)).contadores.COO;
    } catch (const Erro&) {
        abandonaRelatorio();
        throw;
    }
}

bool imprimeNaImpressoraComum(DAV dav) {
    dav.cabecalho.poe("TOTAL", TotaisDoDocumento(dav.itens).liquido());
    dav.itens.calcula("SUB_TOTAL", liquidoDoItem);
    dav.itens.calcula("STATUS2", [](const Linha& item) { return item["CANCELADO"].sim() ? "Cancelado" : ""; });
    return Relatorio("Report\\RelatorioDAV.fr3")
        .dados("DAVITEM", dav.itens)
        .registro("DAV", dav.cabecalho)
        .imprime({.impressora = "DAV", .visualiza = true});
}

void fechaDAV(const Documento& documento, const DAV& dav, const QString& relatorio, const QString& erro) {
    const int codigo = dav.cabecalho["CODIGO"].inteiro();
    Valor COO;
    try {
        if (temImpressoraFiscal()) COO = imprimeNaECF(dav, relatorio);
    } catch (const Erro& falha) {
        mostraErro("O DAV " + dav.cabecalho["SEQ_PROC"].texto() + " não foi impresso.\n" + falha.texto());
    }
    const Linha fecho{{"TOTAL", TotaisDoDocumento(dav.itens).liquido()}, {"COO", COO}, {"COD_CAI", sessao().iCaixa}};
    comErro(erro, [&] {
        escreve(
            [&](Transacao& t) { exige(t.altera(documento.tabela, fecho, documento.chaveDe(codigo)) > 0, documento.textos.naoEstaAberto); });
    });
}

}  // namespace pos
