#include "imprimivel.h"

#include <QApplication>
#include <QBuffer>
#include <QDir>
#include <QLibrary>
#include <QPainter>
#include <QPdfWriter>
#include <QPrintDialog>
#include <QPrinter>
#include <QPrinterInfo>
#include <QRegularExpression>

#include "platform/base/arquivos_em_uso.h"
#include "platform/base/caminhos.h"
#include "platform/base/erro.h"
#include "platform/base/tarefas.h"
#include "platform/base/texto.h"
#include "platform/controls/mensagem.h"
#include "visualizacao.h"

namespace {

QPageLayout folhaDe(QSizeF tamanho) {
    const QPageSize deitada(tamanho.transposed(), QPageSize::Millimeter);
    if (tamanho.width() > tamanho.height() && (deitada.id() == QPageSize::A4 || deitada.id() == QPageSize::Letter))
        return {deitada, QPageLayout::Landscape, {}};
    const QPageSize comum(tamanho, QPageSize::Millimeter);
    const bool ehComum = comum.id() == QPageSize::A4 || comum.id() == QPageSize::Letter;
    return {ehComum ? comum : QPageSize(tamanho, QPageSize::Millimeter, {}, QPageSize::ExactMatch), QPageLayout::Portrait, {}};
}

void pintaPaginas(const Imprimivel& impresso, QPagedPaintDevice& destino, QPainter& pintor, const QString& falha) {
    const QPageRanges escolhidas = destino.pageRanges();
    int numero = 0;
    QSizeF tamanho;
    impresso.compoe([&](papel::Pagina&& pagina) {
        ++numero;
        if (!escolhidas.isEmpty() && !escolhidas.contains(numero)) return;
        if (std::exchange(tamanho, pagina.tamanho) != pagina.tamanho) {
            QPageLayout folha = folhaDe(tamanho);
            folha.setMode(QPageLayout::FullPageMode);
            destino.setPageLayout(folha);
        }
        if (!(pintor.isActive() ? destino.newPage() : pintor.begin(&destino))) throw Erro(falha);
        papel::pinta(pintor, pagina, destino.logicalDpiX() / 25.4);
    });
    if (!pintor.isActive()) throw Erro("Não há páginas para imprimir.");
    if (!pintor.end()) throw Erro(falha);
}

// The writer itself knows only title and creator.
QByteArray metadadosDe(const Imprimivel& impresso) {
    return QString(
        "<?xpacket begin='' id='W5M0MpCehiHzreSzNTczkc9d'?><x:xmpmeta xmlns:x='adobe:ns:meta/'>"
        "<rdf:RDF xmlns:rdf='http://www.w3.org/1999/02/22-rdf-syntax-ns#'><rdf:Description rdf:about='' "
        "xmlns:dc='http://purl.org/dc/elements/1.1/' xmlns:pdf='http://ns.adobe.com/pdf/1.3/'>"
        "<dc:title><rdf:Alt><rdf:li xml:lang='x-default'>%1</rdf:li></rdf:Alt></dc:title>"
        "<dc:creator><rdf:Seq><rdf:li>%2</rdf:li></rdf:Seq></dc:creator>"
        "<dc:description><rdf:Alt><rdf:li xml:lang='x-default'>%3</rdf:li></rdf:Alt></dc:description>"
        "<pdf:Keywords>%4</pdf:Keywords></rdf:Description></rdf:RDF></x:xmpmeta><?xpacket end='w'?>")
        .arg(impresso.titulo.toHtmlEscaped(), impresso.autor.toHtmlEscaped(), impresso.assunto.toHtmlEscaped(),
            impresso.palavrasChave.toHtmlEscaped())
        .toUtf8();
}

// Numbered, so that the names sort in the order of printing.
QString proximoArquivo(const QDir& pasta, const QString& titulo) {
    const QString nome = semAcentos(titulo).replace(QRegularExpression("[^A-Za-z0-9]+"), "-").left(60);
    for (qsizetype numero = pasta.entryList(QDir::Files).size() + 1;; ++numero) {
        const QString arquivo = pasta.absoluteFilePath(comZeros(numero, 6) + "-" + nome + ".pdf");
        if (!QFile::exists(arquivo)) return arquivo;
    }
}

QPrinterInfo impressoraDeNome(const QString& nome) {
    const QStringList instaladas = impressorasInstaladas();
    if (instaladas.isEmpty()) throw Erro("Nenhuma impressora instalada. Instale uma impressora ou salve o documento em PDF.");
    if (instaladas.contains(nome)) return QPrinterInfo::printerInfo(nome);
    const QPrinterInfo padrao = QPrinterInfo::defaultPrinter();
    return padrao.isNull() ? QPrinterInfo::printerInfo(instaladas.first()) : padrao;
}

bool escolheOpcoes(QPrinter& impressora) {
    QPrintDialog dialogo(&impressora, QApplication::activeWindow());
    // Qt 6.4's own dialog refuses every list of pages; "from ... to" works.
    for (const char* nome : {"pagesRadioButton", "pagesLineEdit"})
        if (auto* campo = dialogo.findChild<QWidget*>(nome)) campo->hide();
    return dialogo.exec() == QDialog::Accepted;
}

// Qt does not tell whether CUPS has taken the job. CUPS does, to the thread that gave it.
bool recusadoPeloCups(const QPrinter& impressora) {
    constexpr int primeiroErro = 0x400;
    static const auto ultimoEstado = reinterpret_cast<int (*)()>(QLibrary("cups", 2).resolve("cupsLastError"));
    return ultimoEstado && impressora.outputFileName().isEmpty() && ultimoEstado() >= primeiroErro;
}

// A list may be long; a receipt, which goes out unasked, is not.
void despacha(const Impressao& como, const std::function<void()>& paginas) { como.dialogo ? aguarda(paginas) : paginas(); }

bool imprimeEmPapel(const Imprimivel& impresso, const Impressao& como) {
    QPrinter impressora(impressoraDeNome(como.impressora), QPrinter::HighResolution);
    impressora.setDocName(impresso.titulo);
    impressora.setCopyCount(std::max(1, como.copias));
    impressora.setDuplex(QPrinter::DuplexNone);
    if (como.dialogo && !escolheOpcoes(impressora)) return false;
    impressora.setFullPage(true);

    const QString falha = "Não foi possível imprimir em \"" + impressora.printerName() + "\". Verifique a impressora.";
    despacha(como, [&] {
        QPainter pintor;
        try {
            pintaPaginas(impresso, impressora, pintor, falha);
        } catch (...) {
            if (pintor.isActive()) impressora.abort();
            throw;
        }
        if (recusadoPeloCups(impressora)) throw Erro(falha);
    });
    if (impressora.printerState() == QPrinter::Error) throw Erro(falha);
    return true;
}

}  // namespace

bool Imprimivel::imprime(const Impressao& como) const {
    const QString pasta = qEnvironmentVariable("PASTA_IMPRESSAO");
    if (como.visualiza && (pasta.isEmpty() || QGuiApplication::platformName() != "offscreen")) {
        Visualizacao janela(*this, como, QApplication::activeWindow());
        janela.setWindowState(Qt::WindowMaximized);
        executaModal(janela);
        return janela.saiu();
    }
    if (pasta.isEmpty()) return imprimeEmPapel(*this, como);
    despacha(como, [&] { gravaPdf(proximoArquivo(pasta, titulo)); });
    return true;
}

void Imprimivel::escrevePdf(QIODevice& destino) const {
    QPdfWriter escritor(&destino);
    escritor.setTitle(titulo);
    escritor.setCreator("Bravimar");
    escritor.setDocumentXmpMetadata(metadadosDe(*this));
    QPainter pintor;
    pintaPaginas(*this, escritor, pintor, "Não foi possível gerar o PDF.");
}

void Imprimivel::gravaPdf(const QString& arquivo) const {
    ArquivoNovo saida(caminho(arquivo));
    const auto falha = [&] { return Erro("Não foi possível gravar o arquivo " + arquivo + ": " + saida.errorString()); };
    QFileInfo(saida.fileName()).dir().mkpath(".");
    if (!saida.open(QIODevice::WriteOnly)) throw falha();
    escrevePdf(saida);
    if (!saida.commit()) throw falha();
}

QByteArray Imprimivel::pdf() const {
    QBuffer memoria;
    memoria.open(QIODevice::WriteOnly);
    escrevePdf(memoria);
    return memoria.data();
}

QString Imprimivel::textoSimples() const {
    QStringList paginas;
    compoe([&](papel::Pagina&& pagina) { paginas << papel::emTextoSimples(pagina); });
    return paginas.join(u'\f');
}

void LoteDeImpressos::compoe(const RecebePagina& recebe) const {
    for (const auto& impresso : impressos_) impresso->compoe(recebe);
}

QStringList impressorasInstaladas() { return QPrinterInfo::availablePrinterNames(); }
