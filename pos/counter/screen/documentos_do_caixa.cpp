#include <QDir>
#include <QLockFile>

#include "UVendasCaixa.h"
#include "core/routines/rotinas_de_busca.h"
#include "platform/base/arquivos_em_uso.h"
#include "platform/base/caminhos.h"
#include "pos/core/deveres_da_impressora.h"
#include "pos/core/espera.h"
#include "pos/core/linha_de_comando.h"
#include "pos/counter/receipts/dm_relatorios.h"
#include "pos/counter/sale-file/orcamento_do_arquivo.h"
#include "pos/counter/sale/cupom_ecf.h"
#include "pos/counter/sale/venda_em_curso.h"

using namespace pos;

void TFrmVendasCaixa::pedeDocumento(int tipo) {
    exige(DM.venda.livre(), "Venda Aberta!");
    const Linha achado = Tela::executa("TFrmVendeDocumento", {{"TIPO", tipo}});
    if (!achado.vazia()) vendeDocumento(leDocumento({tipo == 0 ? Origem::PreVenda : Origem::Orcamento, achado["CODIGO"].inteiro()}));
}

// Gives what to tell of the lines that were left out.
QString TFrmVendasCaixa::abreVendaDe(const DocumentoAVender& documento) {
    fechaRelatorioInterrompido();
    exige(deveresDaImpressora.VerificaEcfBloqueada());
    const VendaAberta livre = DM.venda;
    try {
        poeDocumentoNaVenda(documento);
        preparaVenda();
        const Espera espera;
        return IniciaVendaDoDocumento(documento);
    } catch (...) {
        DM.vendaParaMudar() = livre;  // or the next sale would pass for the document's
        throw;
    }
}

void TFrmVendasCaixa::vendeDocumento(const DocumentoAVender& documento) {
    const QString deFora = abreVendaDe(documento);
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

void TFrmVendasCaixa::pedeArquivo() {
    if (DM.terminal.sPastaArquivoVenda.isEmpty()) return;
    exige(DM.venda.livre(), "Venda Aberta");
    const Linha escolhido = Tela::executa("TfrmImportaVenda");
    if (!escolhido.vazia()) vendeArquivo(escolhido["CAMINHO"].texto(), true);
}

void TFrmVendasCaixa::TrataArquivoParametro() {
    const QString nome = std::exchange(sParamArquivoVenda, {});
    if (nome.isEmpty() || !existeArquivo(nome)) return;
    exige(DM.venda.livre(), "Venda Aberta\nO arquivo " + nome + " não foi importado.");
    vendeArquivo(nome, false);
}

void TFrmVendasCaixa::vendeArquivo(const QString& nome, bool comParcelas) {
    // Registers may share the folder. One that cannot be written takes no lock, and is told below that the file stays.
    const QFileInfo lugar(caminho(nome));
    QLockFile trava(lugar.dir().filePath('.' + lugar.fileName() + ".lock"));
    trava.setStaleLockTime(std::chrono::minutes(10));
    exige(trava.tryLock() || trava.error() != QLockFile::LockFailedError, "Outro caixa está importando este arquivo.");

    ArquivoDeVenda arquivo = leArquivoDeVenda(leArquivo(nome), DM.terminal.bTruncar);
    const int forma = BuscaFormaPagamento(arquivo.emDinheiro ? "DN" : "PR");
    const OrcamentoDoArquivo orcamento = gravaOrcamentoDoArquivo(arquivo);
    QString deFora;
    const bool abriu = acao([&] { deFora = abreVendaDe(leDocumento({Origem::Orcamento, orcamento.codigo})); });
    if (!abriu) return descartaOrcamentoDoArquivo(orcamento);

    if (!deFora.isEmpty()) arquivo.formas.clear();  // they would pay for the lines that were left out
    if (!comParcelas || !deFora.isEmpty()) arquivo.parcelas.clear();
    InformaPagamentosDoArquivo(forma, arquivo.formas, arquivo.parcelas);
    const bool apagado = insiste([&] { return QFile::remove(lugar.filePath()); });  // before any message, at which the power could fail
    mostraVenda({});
    if (!deFora.isEmpty()) informa(deFora);
    exige(apagado, "A venda foi aberta, mas o arquivo " + nome + " não pôde ser apagado. Não o importe de novo.");
}
