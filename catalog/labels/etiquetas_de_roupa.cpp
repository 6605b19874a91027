/*
 * Builds the printer jobs for two sizes of clothing label from tables of placed objects. tiras
 * cuts the rows into strips, valoresDe turns each row into named texts, and tira walks the design
 * once for each label, writing through EscritorDeEtiqueta. teste goes the same way with empty
 * rows, so the texts of its designs print as they stand.
 */
#include "etiquetas_de_roupa.h"

#include <variant>

#include "platform/base/erro.h"
#include "platform/base/texto.h"

namespace {

using Texto = EscritorDeEtiqueta::Texto;
using Barras = EscritorDeEtiqueta::Barras;
using Caixa = EscritorDeEtiqueta::Caixa;
struct Logotipo {
    bool centrado;  // on a label of 500
};

struct Objeto {
    // Grows upwards: NOME1 at 500 prints above NOME2 at 450.
    int vertical;
    std::array<int, 3> horizontais;  // for each position on the strip
    const char* conteudo;            // the name of one of the label's values, or else the text itself
    std::variant<Texto, Barras, Caixa, Logotipo> forma = Texto{1};
};

struct Desenho {
    // porTira may not exceed three, the number of places in horizontais.
    int altura, porTira;
    std::vector<Objeto> objetos;
};

const Desenho grande{700, 2,
    {{560, {0, 500}, "", Logotipo{true}}, {600, {280, 780}, ""}, {550, {280, 780}, ""}, {500, {5, 505}, "NOME1"}, {450, {5, 505}, "NOME2"},
        {340, {30, 530}, "", Caixa{450, 90, 4}}, {390, {40, 540}, "COR"}, {350, {40, 540}, "REFERENCIA"},
        {245, {10, 510}, "CODIGO", Barras{Barras::Intercalado, 7, 4, 60}}, {195, {40, 540}, "ATACADO", Texto{2, 2}},
        {52, {10, 510}, "CODIGO", Barras{Barras::Intercalado, 7, 4, 90}}, {10, {32, 510}, "PRECO"}}};

const Desenho pequena{600, 3,
    {{430, {5, 350, 685}, "NOME1"}, {400, {5, 350, 685}, "NOME2"}, {370, {5, 350, 685}, "NOME3"}, {340, {5, 350, 685}, "NOME4"},
        {250, {5, 345, 685}, "", Caixa{310, 90, 2}}, {260, {15, 360, 695}, "COR"}, {300, {15, 360, 695}, "REFERENCIA"},
        {160, {5, 345, 685}, "CODIGO", Barras{Barras::Intercalado, 7, 4, 60}}, {100, {20, 360, 700}, "ATACADO", Texto{1, 2}},
        {10, {32, 372, 712}, "PRECO"}}};

// These contents are literals. None is looked up, because teste passes rows without values.
const Desenho testeDaGrande{700, 2,
    {{560, {5, 505}, "", Logotipo{false}}, {600, {280, 780}, "1 LINHA", Texto{2, 2}}, {550, {280, 780}, "2 LINHA", Texto{2, 2}},
        {500, {5, 505}, "TESTANDO ETIQUE.", Texto{2, 2}}, {450, {5, 505}, "ULTIMA LINHA....", Texto{2, 2}},
        {340, {30, 530}, "", Caixa{450, 90, 4}}, {390, {40, 540}, "SETOR : GERAL"}, {350, {40, 540}, "UNIDADE : PC"},
        {280, {40, 540}, "R$:", Texto{3, 2}}, {230, {40, 540}, "20.33", Texto{3, 2}}, {195, {40, 540}, "COD SECRETO", Texto{2, 2, 1}},
        {32, {10, 510}, "123456789012", Barras{Barras::Ean13, 3, 3, 90}}}};

// One label to the strip, so one horizontal position is enough; a real strip of this size holds
// three.
const Desenho testeDaPequena{600, 1,
    {{430, {5}, "1 LINHA"}, {400, {5}, "2 LINHA"}, {370, {5}, "TESTANDO ETIQUE."}, {340, {5}, "ULTIMA LINHA...."},
        {250, {5}, "", Caixa{320, 90, 2}}}};

// Hides the wholesale price from customers: 25.11 leaves the digits 2511, and with ABCDEFGHIJ they
// become CFBB.
QString emLetras(Currency preco, const QString& letras) {
    // Each digit is an index into the letters, so fewer than ten would be read past their end.
    if (letras.size() != 10) throw Erro("A chave LetrasDoPreco da seção [Etiquetas] deve ter dez letras, para os dígitos de 0 a 9.");
    QString codigo;
    for (const QChar digito : soDigitos(preco.formata(u"0.00"))) codigo += letras[digito.digitValue()];
    return codigo;
}

// The keys are the names used as contents in grande and pequena; a new name there needs an entry
// here.
Linha valoresDe(const Linha& etiqueta, const EtiquetasDeRoupa& pedido) {
    const QString nome = etiqueta["NOOME"].texto().trimmed();
    const bool ehGrande = pedido.tipo == EtiquetasDeRoupa::De50x70;
    // The large label splits the name into 32 and 32 characters, the small one into 21, 22, 22 and
    // 22, starting at 0, 21, 43 and 65. Anything beyond 64 or 87 is cut. CODIGO gets 12 or 8
    // digits, both even, because interleaved bars encode digits in pairs.
    return {{"NOME1", nome.left(ehGrande ? 32 : 21)}, {"NOME2", ehGrande ? nome.mid(32, 32) : nome.mid(21, 22)},
        {"NOME3", nome.mid(43, 22)}, {"NOME4", nome.mid(65, 22)},
        {"COR", "Cor:" + etiqueta["COR"].texto() + " Tam.:" + etiqueta["TAMANHO"].texto()},
        {"REFERENCIA", "REF:" + etiqueta["REFERENCIA"].texto()}, {"CODIGO", comZeros(etiqueta["COD_PRO"].inteiro(), ehGrande ? 12 : 8)},
        {"ATACADO", "COD: " + emLetras(etiqueta["VALOR_ATACADO"].moeda(), pedido.letrasDoPreco)},
        {"PRECO", "R$ :" + etiqueta["VALOR_PRO"].moeda().formata(u"0.00")}};
}

QByteArray tira(const EtiquetasDeRoupa& pedido, const Desenho& desenho, const std::vector<Linha>& etiquetas) {
    EscritorDeEtiqueta escritor(pedido.linguagem, desenho.altura, pedido.logotipo);
    for (size_t posicao = 0; posicao < etiquetas.size(); ++posicao)
        for (const auto& [vertical, horizontais, nome, forma] : desenho.objetos) {
            const int horizontal = horizontais[posicao];
            // A content that the row knows gives its value, any other prints as it is. A fixed
            // text must therefore not equal one of the names in valoresDe.
            const QString conteudo = etiquetas[posicao].tem(nome) ? etiquetas[posicao][nome].texto() : nome;
            if (const auto* texto = std::get_if<Texto>(&forma)) escritor.texto(vertical, horizontal, *texto, conteudo);
            if (const auto* barras = std::get_if<Barras>(&forma)) escritor.barras(vertical, horizontal, *barras, conteudo);
            if (const auto* caixa = std::get_if<Caixa>(&forma)) escritor.caixa(vertical, horizontal, *caixa);
            // A logo 180 wide moves 160 to the right, half of the 320 left over. One wider than
            // 500 is not moved to the left.
            if (const auto* logo = std::get_if<Logotipo>(&forma))
                escritor.imagem(vertical, horizontal + (logo->centrado ? std::max(0, 500 - pedido.logotipo.width()) / 2 : 0));
        }
    return escritor.trabalho();
}

}  // namespace

// Seven rows of the small label give strips of three, three and one. The last strip is just
// shorter, with its other positions left blank.
QByteArrayList EtiquetasDeRoupa::tiras(const Tabela& etiquetas) const {
    const Desenho& desenho = tipo == De50x70 ? grande : pequena;
    QByteArrayList trabalhos;
    for (int primeira = 0; primeira < etiquetas.tamanho(); primeira += desenho.porTira) {
        std::vector<Linha> daTira;
        for (int i = primeira; i < std::min(primeira + desenho.porTira, etiquetas.tamanho()); ++i)
            daTira.push_back(valoresDe(etiquetas[i], *this));
        trabalhos << tira(*this, desenho, daTira);
    }
    return trabalhos;
}

QByteArray EtiquetasDeRoupa::teste() const {
    const Desenho& desenho = tipo == De50x70 ? testeDaGrande : testeDaPequena;
    // One empty row for each position, so the test covers the full width of its design.
    return tira(*this, desenho, std::vector<Linha>(size_t(desenho.porTira)));
}
