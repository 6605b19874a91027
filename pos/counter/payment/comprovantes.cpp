#include "comprovantes.h"

#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "platform/base/datas.h"
#include "platform/base/texto.h"
#include "pos/core/funcoes_pdv.h"
#include "pos/counter/receipts/dm_relatorios.h"

namespace pos {

namespace {

QString regua(QChar traco) { return QString(TDMRelatorios::colunas, traco); }

QString noCentro(const QString& texto) { return CentralizaString(texto, TDMRelatorios::colunas); }

}  // namespace

void ImprimePromissoria(const VendaAberta& venda, Currency valor) {
    const Linha chaves{{"V", venda.iCodVenda}, {"C", venda.iCodClienteVenda}};
    Tabela parcelas;
    Currency debitoAnterior;
    comErro("Erro ao buscar as parcelas",
        [&] { parcelas = leTabela("SELECT * FROM CONTAS_RECEBER WHERE COD_VENDA = :V ORDER BY COD_CTR", chaves); });
    comErro("Erro ao buscar debito anterior", [&] {
        const QString emAberto =
            "SELECT SUM(LIQUIDO) FROM PARCELAS_A_RECEBER "
            "WHERE COD_EMP = :CODEMP AND COD_CLI = :C AND COD_VENDA IS DISTINCT FROM :V AND DTPAGTO_CTR IS NULL";
        debitoAnterior = leValor(emAberto, chaves).moeda();
    });
    const Tabela abertas = parcelas.filtra([](const Linha& parcela) { return parcela["DTPAGTO_CTR"].nulo(); });
    const Currency parcelado = abertas.soma("VALOR_CTR"), entrada = parcelas.soma("VALOR_CTR") - parcelado;

    QStringList linhas{
        "Valor da Compra.:  R$ " + valor.formata(),
        "Valor da Entrada:  R$ " + entrada.formata(),
        "Valor Parcelado.:  R$ " + parcelado.formata(),
        regua('='),
        "Operador: " + comZeros(sessao().iCodUsu, 3) + " - Data : " + formataDataHora(QDateTime::currentDateTime(), u"dd/mm/yy - hh:nn"),
        regua('='),
        "Cod. Cliente...: " + QString::number(venda.iCodClienteVenda),
        "Cliente........: " + venda.sNomeClienteVenda.left(23),
        "CPF/CNPJ.......: " + venda.sDocumentoClienteVenda,
        "Cupom..........: " + QString::number(venda.numeroNoComprovante()),
        "Debito Anterior: " + debitoAnterior.formata(),
        "Valor Parcelado: " + parcelado.formata(),
        regua('='),
        noCentro("PARCELAS"),
        regua('='),
    };
    for (const Linha& parcela : abertas)
        linhas << "Cod.: " + parcela["COD_CTR"].texto()
               << "Venc.: " + formataData(parcela["VENCTO_CTR"].data()) + "    Valor: " + parcela["VALOR_CTR"].moeda().formata()
               << regua('-');
    linhas << regua('-') << noCentro("Reconheco e pagarei a divida aqui") << noCentro("representada.") << regua('-') << "" << regua('_')
           << noCentro("ASSINATURA");
    DMRelatorios.Abre_Simula();
    DMRelatorios.Imprime_Strings(linhas);
    DMRelatorios.Fecha_Simula();
}

void ImprimeContraVale(const VendaAberta& venda, Currency valor) {
    const auto imprimeVia = [&](const QString& qual) {
        DMRelatorios.Imprime_Negrito(noCentro(qual + "   V I A"));
        DMRelatorios.Imprime_Negrito(noCentro("C O N T R A   V A L E"));
        DMRelatorios.Imprime_Strings({"REFERENTE AO CUPOM NUMERO:" + QString::number(venda.numeroNoComprovante()), regua('-'),
            "VALOR : R$ " + valor.formata(u"0.00"), "OPERADOR :" + QString::number(sessao().iCodUsu) + " - " + sessao().sUsuario,
            regua('=')});
    };
    DMRelatorios.Abre_Simula();
    imprimeVia("P R I M E I R A");
    DMRelatorios.Imprime_Strings({"", "", regua('_'), noCentro(" ASSINATURA DO RESPONSÁVEL"), "", ""});
    imprimeVia("S E G U N D A");
    DMRelatorios.Fecha_Simula();
}

}  // namespace pos
