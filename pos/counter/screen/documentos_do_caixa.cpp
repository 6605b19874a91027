#include "UVendasCaixa.h"
#include "pos/core/deveres_da_impressora.h"
#include "pos/core/espera.h"
#include "pos/counter/receipts/dm_relatorios.h"
#include "pos/counter/sale/cupom_ecf.h"
#include "pos/counter/sale/venda_em_curso.h"

using namespace pos;

namespace {

std::vector<ItemEscolhido> itensEscolhidos(const Linha& valores) {
    std::vector<ItemEscolhido> itens;
    for (int i = 0; valores.tem("ORDEM" + QString::number(i)); ++i)
        itens.push_back({valores["ORDEM" + QString::number(i)].inteiro(), valores["QUANT" + QString::number(i)].moeda()});
    return itens;
}

}  // namespace

void TFrmVendasCaixa::pedeDocumento(int tipo) {
    exige(DM.venda.livre(), "Venda Aberta!");
    const Linha achado = Tela::executa("TFrmVendeDocumento", {{"TIPO", tipo}});
    if (!achado.vazia()) vendeDocumento(leDocumento({tipo == 0 ? Origem::PreVenda : Origem::Orcamento, achado["CODIGO"].inteiro()}));
}

void TFrmVendasCaixa::vendeDocumento(const DocumentoAVender& documento) {
    fechaRelatorioInterrompido();
    exige(deveresDaImpressora.VerificaEcfBloqueada());
    const VendaAberta livre = DM.venda;
    QString deFora;
    try {
        poeDocumentoNaVenda(documento);
        preparaVenda();
        const Espera espera;
        deFora = IniciaVendaDoDocumento(documento);
    } catch (...) {
        DM.venda = livre;  // or the next sale would pass for the document's
        throw;
    }
    mostraVenda({});
    if (!deFora.isEmpty()) informa(deFora);
}

void TFrmVendasCaixa::vendeConta(const Linha& valores) {
    const int conta = valores["CONTA"].inteiro();
    if (modo_ == ItensDaConta) return vendeDocumento(leItensDaConta(conta, itensEscolhidos(valores)));
    DocumentoAVender documento = leDocumento({Origem::Conta, conta});
    documento.taxaDeEntrega = valores.ou("TAXA_ENTREGA").moeda().arredonda(2);
    vendeDocumento(documento);
    if (DM.venda.cTotalVenda > 0) return;

    acao([] { CancelaVenda({true, sessao().sUsuario, sessao().iCodUsu}); });
    if (DM.venda.iCodVenda == 0 && parametrosDaEmpresa()["IMPRIMIR_SEMCONSUMO"].sim()) DMRelatorios.ImprimirSemConsumo(conta);
}
