/*
 * Picks the template for a page, label or event printout, opens it with the font and layout
 * options as variables, and hands the filling to the function for that layout. Both drawing
 * methods open through abreModelo, so events follow the same font settings as invoices.
 */
#include "dados_do_danfe.h"
#include "leiautes_do_danfe.h"

using namespace danfe;

void TFiscNFeDANFeRL::SetTipoDANFE(TFiscTipoImpressao tipo) {
    // The base call comes first because SetExibeEAN checks the type now in force.
    TFiscNFeDANFEClass::SetTipoDANFE(tipo);
    SetExibeEAN(exibeEan_);
}

Relatorio TFiscNFeDANFeRL::abreModelo(const QString& nome) const {
    // Points become 1/96 inch: 8 points give 8 * 96 / 72 = 10.67.
    const auto corpo = [](int pontos) { return Valor((pontos * 96_d / 72).arredonda(2)); };
    // Used as a number too: Courier New takes one point off the ordinary fields, so 8 becomes 7.
    const int reducao = Fonte.Nome == nfCourierNew;
    Relatorio relatorio = TFiscNFeDANFEClass::abreModelo(nome);
    relatorio.variavel("familia", Fonte.Nome == nfArial ? "Arial"
                                  : reducao             ? "Courier New"
                                                        : "Times New Roman")
        .variavel("reducao", reducao)
        .variavel("peso", Fonte.Negrito ? "negrito" : "normal")
        .variavel("corpoDoNome", corpo(Fonte.TamanhoFonteRazaoSocial))
        .variavel("corpoDoEndereco", corpo(Fonte.pontosDoEndereco()))
        .variavel("corpoDosCampos", corpo(Fonte.TamanhoFonteDemaisCampos - reducao))
        .variavel("corpoDosAdicionais", corpo(Fonte.TamanhoFonteInformacoesComplementares))
        .variavel("larguraDoCodigo", LarguraCodProd)
        .variavel("marcaDagua", MarcadAgua);
    return relatorio;
}

Relatorio TFiscNFeDANFeRL::desenhaNota(const TNFe& nota) {
    const bool paisagem = TipoDANFE() == tiPaisagem, simplificado = TipoDANFE() == tiSimplificado;
    // Landscape wins over the label option, and so does simplified.
    const bool emA4 = paisagem || (!simplificado && !Etiqueta);
    // This changes the option itself, so it stays off for later invoices too. It has to happen
    // before preencheA4 reads it.
    if (paisagem && ImprimeDescPorPercentual) ImprimeTotalLiquido = false;  // an amount less a percentage is no amount

    Relatorio relatorio = abreModelo(emA4 ? modeloDoDanfe() : simplificado ? "Report\\DANFESimplificado.fr3" : "Report\\DANFEEtiqueta.fr3");
    relatorio.titulo = emA4 ? chaveDe(nota) : "NF-e: " + numeroDaNota(nota);
    (emA4 ? preencheA4 : simplificado ? preencheSimplificado : preencheEtiqueta)(relatorio, *this, nota);
    return relatorio;
}

Relatorio TFiscNFeDANFeRL::desenhaEvento(const TInfEventoCollectionItem& evento, const TNFe* nota) {
    Relatorio relatorio = abreModelo("Report\\EVENTOS.fr3");
    if (nota) relatorio.titulo = chaveDe(*nota);
    preencheEvento(relatorio, *this, evento, nota);
    return relatorio;
}

QString TFiscNFeDANFEFR::modeloDoDanfe() const {
    const QString escolhido = FastFile.trimmed();
    // Only the end of the name is compared, so a full path to one of these templates is turned
    // down as well.
    const bool deOutroDocumento =
        escolhido.endsWith("EVENTOS.fr3", Qt::CaseInsensitive) || escolhido.endsWith("INUTILIZACAO.fr3", Qt::CaseInsensitive);
    return !deOutroDocumento && Relatorio::existe(escolhido) ? escolhido : TFiscNFeDANFeRL::modeloDoDanfe();
}
