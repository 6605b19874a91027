// The issuer's box of the full DANFE: its texts, and where logo, name and address stand in it.

#include <QRectF>

#include "dados_do_danfe.h"
#include "leiautes_do_danfe.h"
#include "platform/base/digitos.h"

namespace danfe {
namespace {

// Width and lower edge of the portrait box, in the coordinates of the rectangles below.
constexpr int larguraDoQuadro = 273, baseDoQuadro = 115;

struct Lugares {
    QRectF logo, nome, endereco;
};

Lugares automaticos(const TFiscNFeDANFeRL& opcoes) {
    // Landscape is tested first, so LogoemCima has no effect there.
    if (opcoes.TipoDANFE() == tiPaisagem) {
        // Name and address keep their right edge at 458 and give way on the left: beside a logo,
        // which ends at 97, they start at 116 and are 342 wide; without one they start at 8 and
        // are 450 wide.
        const int x = temLogo(opcoes) ? 116 : 8;
        return {QRectF(8, 16, 89, 81), QRectF(x, 14, 458 - x, 26), QRectF(x, 40, 458 - x, 63)};
    }
    if (opcoes.LogoemCima) return {QRectF(8, 16, 258, 42), QRectF(8, 58, 255, 24), QRectF(8, 82, 255, baseDoQuadro - 82)};
    // In portrait the name runs above the logo, so just the address gives way: 185 wide from 81,
    // or 258 from 8.
    const int x = temLogo(opcoes) ? 81 : 8;
    return {QRectF(8, 48, 67, 63), QRectF(8, 18, 258, 32), QRectF(x, 50, 266 - x, baseDoQuadro - 50)};
}

Lugares comLogoFixo(Relatorio& relatorio, const TFiscNFeDANFeRL& opcoes, const QString& nome) {
    const QSizeF tamanho(opcoes.TamanhoLogoWidth, opcoes.TamanhoLogoHeight);
    Lugares l;
    if (opcoes.LogoemCima) {
        // Centres the logo. The halved width is a whole number, 136, so a logo 100 wide starts at
        // 86.
        l.logo = {QPointF(larguraDoQuadro / 2 - opcoes.TamanhoLogoWidth / 2, 3 + opcoes.RecuoLogo), tamanho};
        l.nome = {2, l.logo.bottom() + 3, larguraDoQuadro - 4, 0};
        // The name needs its width before its height can be measured, as the width decides how
        // many lines it takes. The address then starts 5 below the measured bottom.
        posiciona(relatorio, "nome", l.nome);
        l.nome.setHeight(relatorio.alturaDoTexto("nome", nome));
        l.endereco = {l.nome.x(), l.nome.bottom() + 5, l.nome.width(), 0};
    } else {
        l.nome = {4, 12, larguraDoQuadro - 8, 32};
        // Taken from the name before any shift, so RecuoEmpresa does not move the logo.
        l.logo = {QPointF(4, l.nome.bottom() + 5 + opcoes.RecuoLogo), tamanho};
        l.nome.translate(0, opcoes.RecuoEmpresa);
        // The address ends at 269, level with the name: a logo 80 wide ends at 84, so the address
        // starts at 89 and is 180 wide.
        l.endereco = {l.logo.right() + 5, l.nome.bottom() + 5, larguraDoQuadro - 9 - l.logo.right(), 0};
    }
    l.nome.translate(0, opcoes.RecuoEmpresa);
    l.endereco.translate(0, opcoes.RecuoEndereco);
    // Set after the shift, this changes the height alone: however far RecuoEndereco moves the top,
    // the address still ends at the box's lower edge.
    l.endereco.setBottom(baseDoQuadro);
    relatorio.ajusta("logo", "estica", "sim");
    return l;
}

QString enderecoDe(const TFiscNFeDANFeRL& opcoes, const TEnderecoNFe& e, bool emUmaLinha) {
    const QString rua = e.xLgr.trimmed() + numeroNaRua(e.nro) + " " + e.xCpl.trimmed() + " - " + e.xBairro.trimmed();
    const QString cidade = " - " + e.xMun + " - " + e.UF;
    if (emUmaLinha) return rua + cidade + " - " + cep(e.CEP) + " - " + telefone(e.fone) + " " + opcoes.Site + " " + opcoes.Email;
    return rua + (opcoes.TipoDANFE() == tiPaisagem ? " CEP:" : " - CEP:") + cep(e.CEP) + cidade + "\nTEL: " + telefone(e.fone) +
           seHouver("\n", opcoes.Site) + seHouver("\n", opcoes.Email);
}

// The box cannot grow, and what would be lost at its end are the city and the state.
void reduzAteCaber(Relatorio& relatorio, const QString& objeto, const QString& texto, const QRectF& lugar, int pontos) {
    constexpr double menorCorpo = 5;
    // Points become 1/96 inch, and the first try is half a unit smaller: 9 points are 12, so it
    // tries 11.5, 11 and so on down to 5. The height is measured before each step, so a text that
    // fits keeps the template's font. At 5 it stops, even if the text is still too tall.
    for (double corpo = pontos * 96.0 / 72 - 0.5; corpo >= menorCorpo && relatorio.alturaDoTexto(objeto, texto) > lugar.height();
         corpo -= 0.5)
        relatorio.ajusta(objeto, "fonte", QString("%1 negrito").arg(corpo));
}

}  // namespace

void preencheEmitenteA4(Relatorio& relatorio, const TFiscNFeDANFeRL& opcoes, const TNFe& nota) {
    const TEmit& emitente = nota.Emit;
    const bool paisagem = opcoes.TipoDANFE() == tiPaisagem;
    // One size other than zero is enough to fix the logo, but not in landscape.
    const bool logoFixo = !paisagem && (opcoes.TamanhoLogoHeight != 0 || opcoes.TamanhoLogoWidth != 0);
    const QString nome = logoFixo ? emitente.xNome.trimmed() : opcoes.ManterNomeImpresso(emitente.xNome, emitente.xFant);
    const QString endereco = enderecoDe(opcoes, emitente.EnderEmit, logoFixo);
    relatorio.registro("EMITENTE", {{"RAZAO", emitente.xNome}, {"NOME", nome}, {"ENDERECO", endereco},
                                       {"DOCUMENTO", formataCpfCnpj(emitente.CNPJCPF)}, {"IE", emitente.IE}, {"IEST", emitente.IEST}});

    // The places must be set before the fonts are reduced, because the measured height depends on
    // the width of each object.
    const Lugares lugares = logoFixo ? comLogoFixo(relatorio, opcoes, nome) : automaticos(opcoes);
    posiciona(relatorio, "logo", lugares.logo);
    posiciona(relatorio, "nome", lugares.nome);
    posiciona(relatorio, "endereco", lugares.endereco);
    reduzAteCaber(relatorio, "nome", nome, lugares.nome, opcoes.Fonte.TamanhoFonteRazaoSocial);
    reduzAteCaber(relatorio, "endereco", endereco, lugares.endereco, opcoes.Fonte.pontosDoEndereco());
    // The expanded logo takes the place of name and address. Without a logo they must stay, or the
    // box would be empty.
    if (!opcoes.ExpandeLogoMarca || logoFixo || !temLogo(opcoes)) return;
    relatorio.mostra("nome", false);
    relatorio.mostra("endereco", false);
    posiciona(relatorio, "logo", paisagem ? QRectF(8, 16, 450, 81) : QRectF(2, 14, 268, 101));
    AjustarLogo(relatorio, opcoes.ExpandeLogoMarcaConfig);
}

}  // namespace danfe
