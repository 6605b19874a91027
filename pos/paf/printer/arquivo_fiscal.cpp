#include "arquivo_fiscal.h"

#include <QDir>
#include <QScopeGuard>

#include "fiscal/paf/assinatura_digital.h"
#include "platform/base/arquivos_em_uso.h"
#include "platform/base/caminhos.h"
#include "platform/base/tarefas.h"
#include "platform/controls/mensagem.h"
#include "pos/counter/sale/cupom_ecf.h"

namespace pos {

namespace {

QString arquivoDoEspelho(const LeituraDaMemoria& leitura) {
    if (leitura.tipo == LeituraDaMemoria::ArquivoMFD) return pastaDoPAF + "MFD_DATA.txt";
    if (leitura.tipo == LeituraDaMemoria::Detalhe) return leitura.dataInicial.isValid() ? "EspelhoMFD_Data.txt" : "EspelhoMFD_COO.txt";
    return pastaDoPAF + (leitura.tipo == LeituraDaMemoria::FiscalCompleta ? "EspelhoLMFC.txt" : "EspelhoLMFS.txt");
}

}  // namespace

QString caminhoVisivel(const QString& arquivo) { return QDir::toNativeSeparators(caminho(arquivo)); }

void geraArquivoFiscal(const ArquivoFiscal& pedido, const std::function<void(const QString&, Espera&)>& escreve) {
    {
        Espera espera(pedido.espera);
        const QString destino = caminhoParaGravar(pedido.arquivo), provisorio = destino + ".parcial";
        const auto limpa = qScopeGuard([&] { QFile::remove(provisorio); });
        escreve(provisorio, espera);
        aguarda([&] { AssinaturaDigital(provisorio); });
        substituiArquivo(destino, provisorio);
    }
    if (!pedido.aviso.isEmpty()) informa(QString(pedido.aviso).replace("%1", caminhoVisivel(pedido.arquivo)), "Atenção");
}

void GravaEspelho(LeituraDaMemoria leitura) {
    fechaRelatorioInterrompido();
    geraArquivoFiscal({arquivoDoEspelho(leitura), "Aguarde...", "Arquivo gravado em : \r%1"}, [&](const QString& provisorio, Espera&) {
        leitura.arquivo = provisorio;
        DM.ECF->leMemoria(leitura);
    });
}

}  // namespace pos
