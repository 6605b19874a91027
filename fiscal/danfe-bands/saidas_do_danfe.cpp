// The ways of TFiscDFeDANFeReport to printer, file and memory.

#include <QDir>
#include <QScopeGuard>

#include "dados_do_danfe.h"
#include "fiscal/nfe-component/componente_nfe.h"
#include "fiscal/nfe-model/access_key.h"
#include "platform/base/caminhos.h"
#include "platform/base/datas.h"
#include "platform/base/texto.h"

using namespace danfe;

namespace {

// Turns a null stream into an exception. The stream methods call it first, so the error comes
// before anything is looked up or drawn.
QByteArray& exige(QByteArray* fluxo) {
    if (!fluxo) throw EFiscNFeException("AStream precisa estar definido");
    return *fluxo;
}

// Index just after the last separator of either kind. lastIndexOf gives -1 when there is none, so
// a bare name starts at 0; "PDFs\fixo.pdf" gives 5, and a path that ends in a separator gives its
// own length.
qsizetype inicioDoNome(const QString& arquivo) { return std::max(arquivo.lastIndexOf(u'\\'), arquivo.lastIndexOf(u'/')) + 1; }
// Looks only at the ending, not at the disk: the folder setting may also name one fixed PDF.
bool terminaEmArquivo(const QString& pasta) { return pasta.trimmed().endsWith(".pdf", Qt::CaseInsensitive); }

QString palavrasChaveDe(const TNFe& nota, const QString& numero) {
    return "Número:" + numero + "; Data de emissão: " + formataData(nota.Ide.dEmi.date()) + "; Destinatário: " + nota.Dest.xNome +
           "; CNPJ: " + nota.Dest.CNPJCPF;
}

// An event that was never sent has no identifier yet.
QString idDe(const TInfEvento& evento) {
    // The fallback joins type, key and the sequence padded to two digits, so sequence 1 ends in
    // "01". soDigitos drops a letter prefix in both cases.
    return soDigitos(evento.ID.isEmpty() ? evento.TipoEvento() + evento.chNFe + comZeros(evento.nSeqEvento, 2) : evento.ID);
}

}  // namespace

// Links both sides by address, so the component has to stay alive as long as the report may use
// it.
void TFiscDFeDANFeReport::ligaA(ComponenteNFe& componente) {
    FiscNFe = &componente;
    componente.DANFE = this;
}

// Gives a reference or throws; callers need no null check of their own.
ComponenteNFe& TFiscDFeDANFeReport::componente() const {
    if (!FiscNFe) throw EFiscNFeException("Componente da NF-e não associado ao DANFE.");
    return *FiscNFe;
}

// Once linked, the setting of the component wins over the report's own field.
QString TFiscDFeDANFeReport::CaractereQuebraDeLinha() const {
    return FiscNFe ? FiscNFe->Configuracoes.WebServices.QuebradeLinha : QuebradeLinha;
}

// Margins go in the order top, right, bottom, left. The variables set here are starting values
// that a template can count on.
Relatorio TFiscDFeDANFeReport::abreModelo(const QString& nome) const {
    Relatorio relatorio(nome);
    relatorio.margens(MargemSuperior, MargemDireita, MargemInferior, MargemEsquerda);
    relatorio.variavel("logo", Logo).variavel("sistema", Sistema.trimmed()).variavel("usuario", Usuario);
    relatorio.variavel("familia", "Times New Roman").variavel("reducao", 0);
    return relatorio;
}

Relatorio TFiscDFeDANFeReport::desenhaInutilizacao(const TInutNFe& i) const {
    Relatorio relatorio = abreModelo("Report\\INUTILIZACAO.fr3");
    relatorio.registro(
        "INUTILIZACAO", {{"ORGAO", i.cUF}, {"AMBIENTE", ambiente(i.tpAmb)}, {"ANO", i.ano}, {"MODELO", i.Modelo}, {"SERIE", i.Serie},
                            {"INICIO", i.nNFIni}, {"FIM", i.nNFFin}, {"STATUS", i.cStat}, {"MOTIVO", i.xMotivo}, {"PROTOCOLO", i.nProt},
                            {"RECEBIMENTO", formataDataHora(i.dhRecbto)}, {"JUSTIFICATIVA", comQuebras(i.xJust)}});
    return relatorio;
}

// A given invoice is used alone and needs no component; otherwise one must be linked. The pointers
// lead into the component's collection, so it must not change while they are in use.
std::vector<const TNFe*> TFiscDFeDANFeReport::notasAImprimir(const TNFe* nota) const {
    if (nota) return {nota};
    std::vector<const TNFe*> todas;
    for (const NotaFiscal& carregada : componente().NotasFiscais) todas.push_back(&carregada.NFe);
    return todas;
}

// A given invoice is taken without comparing keys. Otherwise the first loaded one whose key has
// the same digits wins, and null means that the event is drawn without an invoice.
const TNFe* TFiscDFeDANFeReport::notaDoEvento(const TInfEventoCollectionItem& evento, const TNFe* dada) const {
    if (dada) return dada;
    for (const TNFe* nota : notasAImprimir(nullptr))
        if (chaveDe(*nota) == soDigitos(evento.InfEvento.chNFe)) return nota;
    return nullptr;
}

// The setup dialog is requested only when the preview is off, even if both options are set.
void TFiscDFeDANFeReport::imprime(const Imprimivel& impresso) const {
    impresso.imprime({.impressora = Impressora, .visualiza = MostraPreview, .dialogo = MostraSetup && !MostraPreview, .copias = NumCopias});
}

// Works on its own copy of the report and adds the PDF metadata taken from the invoice; without an
// invoice the report passes through unchanged.
Relatorio TFiscDFeDANFeReport::emPdf(Relatorio relatorio, const QString& tipo, const TNFe* nota) const {
    if (!nota) return relatorio;
    relatorio.titulo = tipo + " - Nota fiscal nº " + numeroDaNota(*nota);
    relatorio.autor = nota->Emit.xNome;
    relatorio.palavrasChave = palavrasChaveDe(*nota, numeroDaNota(*nota)) + "; Valor total: " + dinheiro(nota->Total.ICMSTot.vNF);
    return relatorio;
}

// Has its own metadata instead of going through emPdf: the author is not set and the keywords
// carry no total value.
Relatorio TFiscDFeDANFeReport::inutilizacaoEmPdf(const TInutNFe& inutilizacao, const TNFe* nota) const {
    Relatorio relatorio = desenhaInutilizacao(inutilizacao);
    if (!nota) return relatorio;
    const QString numero = FormatarNumeroDocumentoFiscal(QString::number(nota->Ide.nNF));
    relatorio.titulo = "Inutilização - Nota fiscal nº " + numero;
    relatorio.palavrasChave = palavrasChaveDe(*nota, numero);
    return relatorio;
}

// Gives the folder with a closing separator: "PDFs" becomes "PDFs\", "PDFs\fixo.pdf" becomes
// "PDFs\", and an empty setting stays empty. A slash is appended only if the setting already
// contains one, otherwise a backslash.
QString TFiscDFeDANFeReport::GetPathPDF() const {
    const QString pasta = PathPDF.trimmed();
    if (terminaEmArquivo(pasta)) return pasta.left(inicioDoNome(pasta));
    return inicioDoNome(pasta) == pasta.size() ? pasta : pasta + (pasta.contains(u'/') ? u'/' : u'\\');
}

// The name comes from NomeDocumento, then from PathPDF if that names a PDF, and last from the
// default.
QString TFiscDFeDANFeReport::grava(const Imprimivel& impresso, const QString& nomePadrao) {
    QString nome = NomeDocumento.trimmed();
    if (nome.isEmpty()) nome = terminaEmArquivo(PathPDF) ? PathPDF.trimmed() : nomePadrao;
    // Start of name equal to length means that no file name is left: the text is empty or ends in
    // a separator.
    if (inicioDoNome(nome) == nome.size()) throw EFiscNFeException("Erro ao gerar PDF. Arquivo não informado");
    // Only a dot inside the file name counts as an extension: "a.b" stays as it is, while "a.b\x"
    // becomes "a.b\x.pdf".
    if (nome.lastIndexOf(u'.') < inicioDoNome(nome)) nome += ".pdf";
    // Only a bare name gets the PDF folder in front; "Notas\Venda1" keeps its own folder. An empty
    // folder leaves the name bare.
    if (inicioDoNome(nome) == 0 && !nome.startsWith(GetPathPDF())) nome = GetPathPDF() + nome;

    const QString arquivo = caminho(nome);
    // Creates missing parent folders too. The message quotes the name as it was configured, not
    // the resolved path.
    if (!QFileInfo(arquivo).dir().mkpath("."))
        throw EFiscNFeException("Erro ao gerar PDF. Diretório: " + nome.left(inicioDoNome(nome)) + " não pode ser criado");
    impresso.gravaPdf(arquivo);
    // Set only after the file is written, so a failed save leaves the previous value in place.
    return PArquivoPDF = arquivo;
}

// Returns the path of the PDF, or an empty string when the invoice went to the printer.
QString TFiscDFeDANFeReport::imprimeNota(const TNFe& nota, SaidaDoDFe saida) {
    if (saida == SaidaDoDFe::Pdf) return grava(emPdf(desenhaNota(nota), "DANFE", &nota), chaveDe(nota) + "-nfe.pdf");
    imprime(desenhaNota(nota));
    return {};
}

QString TFiscDFeDANFeReport::imprimeEvento(const TInfEventoCollectionItem& evento, const TNFe* nota, SaidaDoDFe saida) {
    if (saida == SaidaDoDFe::Pdf)
        return grava(emPdf(desenhaEvento(evento, nota), "Evento", nota), idDe(evento.InfEvento) + "-procEventoNFe.pdf");
    imprime(desenhaEvento(evento, nota));
    return {};
}

QString TFiscDFeDANFeReport::imprimeInutilizacao(const TInutNFe& inutilizacao, SaidaDoDFe saida) {
    // This route saves the plain drawing; the metadata is added only by ImprimirINUTILIZACAOPDF,
    // which goes through inutilizacaoEmPdf.
    if (saida == SaidaDoDFe::Pdf) return grava(desenhaInutilizacao(inutilizacao), soDigitos(inutilizacao.ID()) + "-procInutNFe.pdf");
    imprime(desenhaInutilizacao(inutilizacao));
    return {};
}

// Gathers the invoices into one batch, so several make a single print job with one preview or
// dialog. With no invoice loaded nothing is sent.
void TFiscDFeDANFeReport::ImprimirDANFE(const TNFe* nota) {
    LoteDeImpressos lote;
    for (const TNFe* uma : notasAImprimir(nota)) lote.acrescenta(desenhaNota(*uma));
    if (!lote.vazio()) imprime(lote);
}

void TFiscDFeDANFeReport::ImprimirDANFECancelado(const TNFe* nota) {
    NFeCancelada = true;
    // The guard takes the flag down even when drawing or printing throws; otherwise later invoices
    // would come out as cancelled.
    const auto devolve = qScopeGuard([this] { NFeCancelada = false; });
    ImprimirDANFE(nota);
}

void TFiscDFeDANFeReport::ImprimirDANFEPDF(const TNFe* nota) {
    QStringList arquivos;
    // grava overwrites PArquivoPDF for each invoice, so the full list is put there at the end. As
    // a guard it also runs on an exception, and then lists the files finished until then.
    const auto encerra = qScopeGuard([&] {
        PArquivoPDF = arquivos.join("\r\n");
        IndexImpressaoIndividual = 0;
    });
    for (const TNFe* uma : notasAImprimir(nota)) {
        // Zero-based position of the invoice being drawn, set before the drawing starts.
        IndexImpressaoIndividual = int(arquivos.size());
        arquivos << imprimeNota(*uma, SaidaDoDFe::Pdf);
    }
}

void TFiscDFeDANFeReport::ImprimirDANFEPDF(QByteArray* AStream, const TNFe* nota) {
    QByteArray& fluxo = exige(AStream);
    // The buffer is replaced, not extended, and holds one invoice: the given one, or the last of
    // those loaded. With none loaded it stays untouched.
    if (const auto notas = notasAImprimir(nota); !notas.empty()) fluxo = emPdf(desenhaNota(*notas.back()), "DANFE", notas.back()).pdf();
}

// Each event is a print job of its own, unlike the invoices in ImprimirDANFE.
void TFiscDFeDANFeReport::ImprimirEVENTO(const TNFe* nota) {
    for (const auto& evento : componente().EventoNFe.Evento) imprimeEvento(evento, notaDoEvento(evento, nota), SaidaDoDFe::Impressora);
}

void TFiscDFeDANFeReport::ImprimirEVENTOPDF(const TNFe* nota) {
    QStringList arquivos;
    for (const auto& evento : componente().EventoNFe.Evento) arquivos << imprimeEvento(evento, notaDoEvento(evento, nota), SaidaDoDFe::Pdf);
    // Replaces the single path that grava left behind with the paths of all events, in their
    // order.
    PArquivoPDF = arquivos.join("\r\n");
}

// Several events become the pages of one document: PDFs written one after the other would not be a PDF.
void TFiscDFeDANFeReport::ImprimirEVENTOPDF(QByteArray* AStream, const TNFe* nota) {
    QByteArray& fluxo = exige(AStream);
    const auto& eventos = componente().EventoNFe.Evento;
    if (eventos.empty()) return;
    if (nota) {
        // With an invoice given, only the first event that has its key is drawn. If none has, the
        // first event of the list goes out without an invoice and without metadata.
        const auto seu = std::ranges::find(eventos, chaveDe(*nota), [](const auto& e) { return soDigitos(e.InfEvento.chNFe); });
        fluxo += (seu == eventos.end() ? desenhaEvento(eventos.front(), nullptr) : emPdf(desenhaEvento(*seu, nota), "Evento", nota)).pdf();
        return;
    }
    LoteDeImpressos lote;
    // Each event looks for its own invoice among the loaded ones and is drawn without one if there
    // is no match.
    for (const auto& evento : eventos) lote.acrescenta(desenhaEvento(evento, notaDoEvento(evento, nullptr)));
    fluxo += lote.pdf();
}

// The invoice is ignored: only the PDF variants use one, for the metadata.
void TFiscDFeDANFeReport::ImprimirINUTILIZACAO(const TNFe*) { imprimeInutilizacao(componente().InutNFe, SaidaDoDFe::Impressora); }

void TFiscDFeDANFeReport::ImprimirINUTILIZACAOPDF(const TNFe* nota) {
    const TInutNFe& inutilizacao = componente().InutNFe;
    grava(inutilizacaoEmPdf(inutilizacao, nota), soDigitos(inutilizacao.ID()) + "-procInutNFe.pdf");
}

void TFiscDFeDANFeReport::ImprimirINUTILIZACAOPDF(QByteArray* AStream, const TNFe* nota) {
    QByteArray& fluxo = exige(AStream);
    fluxo += inutilizacaoEmPdf(componente().InutNFe, nota).pdf();
}
