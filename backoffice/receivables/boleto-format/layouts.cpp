#include "layouts.h"

#include <QFile>
#include <QRegularExpression>
#include <bitset>

#include "bancos.h"

namespace receber {
namespace {

Tabela embutida(const QString& nome) {
    QFile arquivo(":/cnab/" + nome);
    if (!arquivo.open(QIODevice::ReadOnly)) throw Erro("Falta no programa a tabela " + nome);
    return tabelaDeTsv(arquivo.readAll());
}

// Those common to all banks, then the bank's own.
std::vector<CampoCnab> linhasDoRegistro(const LayoutCnab& layout, const QString& registro) {
    static const auto porRegistro = [] {
        QHash<QStringList, std::vector<CampoCnab>> todos;
        for (const Linha& l : embutida("remessas.tsv"))
            todos[{l["layout"].texto(), l["bank"].texto(), l["record"].texto()}].push_back(
                {l["from"].inteiro(), l["to"].inteiro(), l["kind"].texto(), l["content"].texto(), l["when"].texto()});
        return todos;
    }();
    std::vector<CampoCnab> linhas = porRegistro.value({layout.nome, "*", registro});
    std::ranges::copy(porRegistro.value({layout.nome, layout.banco, registro}), std::back_inserter(linhas));
    return linhas;
}

// The accounts of a bank that its layout does not serve, in words; empty when it serves this one.
QString contaSemLayout(const Cedente& c, bool cnab240) {
    if (c.banco == 1 && c.convenio.size() != 7) return QString(" para convênio de %1 dígitos").arg(c.convenio.size());
    if (c.banco == 104 && cnab240 && semZeros(c.codigoNoBanco).size() > 6) return " para código de cedente de 7 dígitos";
    if ((c.banco == 1 && c.carteira.toInt() != 17) || (c.banco == 4 && c.carteira.toInt() != 21)) return " para a carteira " + c.carteira;
    return {};
}

}  // namespace

Tabela tabelaDeTsv(const QByteArray& conteudo) {
    const QStringList linhas = QString::fromUtf8(conteudo).remove(u'\r').split(u'\n', Qt::SkipEmptyParts);
    const QStringList titulos = linhas.value(0).split(u'\t');
    Tabela tabela;
    for (const QString& texto : linhas.mid(1)) {
        const QStringList celulas = texto.split(u'\t');
        Linha linha;
        for (int i = 0; i < titulos.size(); ++i) linha.poe(titulos[i], celulas.value(i));
        tabela.acrescenta(linha);
    }
    return tabela;
}

std::vector<Trecho> Trecho::de(const QString& celula) {
    static const QRegularExpression padrao(R"((?:([TU]) )?(\d+)-(\d+))");
    std::vector<Trecho> trechos;
    for (const QRegularExpressionMatch& achado : padrao.globalMatch(celula)) {
        const int inicio = achado.captured(2).toInt() - 1;
        trechos.push_back({achado.captured(1), inicio, achado.captured(3).toInt() - inicio});
    }
    return trechos;
}

std::optional<LayoutCnab> LayoutCnab::de(const Cedente& cedente, bool cnab240) {
    static const Tabela retornos = embutida("retornos.tsv");
    if (!contaSemLayout(cedente, cnab240).isEmpty()) return {};
    for (const Linha& l : retornos)
        if (l["bank"].inteiro() == cedente.banco && (l["layout"].texto() == u"240") == cnab240)
            return LayoutCnab{l["layout"].texto(), l["bank"].texto(), l};
    return {};
}

LayoutCnab LayoutCnab::exige(const Cedente& cedente, bool cnab240) {
    if (const auto layout = de(cedente, cnab240)) return *layout;
    throw Erro(QString("O layout CNAB %1 do banco %2 (%3) não está disponível%4.")
                   .arg(cnab240 ? "240" : "400", bancoDeCobranca(cedente.banco).nome, QString::number(cedente.banco),
                       contaSemLayout(cedente, cnab240)));
}

bool LayoutCnab::tem(const QString& registro) const { return !linhasDoRegistro(*this, registro).empty(); }

std::vector<CampoCnab> LayoutCnab::campos(const QString& registro, const std::function<bool(const QString&)>& vale) const {
    const std::vector<CampoCnab> linhas = linhasDoRegistro(*this, registro);
    std::vector<CampoCnab> visiveis;
    std::bitset<401> cobertas;
    for (auto campo = linhas.rbegin(); campo != linhas.rend(); ++campo) {
        if (!campo->quando.isEmpty() && !vale(campo->quando)) continue;
        const size_t antes = cobertas.count();
        for (int coluna = campo->de; coluna <= campo->ate; ++coluna) cobertas.set(size_t(coluna));
        if (cobertas.count() > antes) visiveis.push_back(*campo);
    }
    std::ranges::reverse(visiveis);
    return visiveis;
}

QString LayoutCnab::especie(const QString& sigla) const {
    static const Tabela especies = embutida("especies.tsv");
    static const QStringList conhecidas = {"DM", "DS", "NP", "RC"};
    const int doBanco = especies.procura({{"layout", nome}, {"bank", banco}});
    const Linha& codigos = especies[doBanco >= 0 ? doBanco : especies.procura({{"layout", nome}, {"bank", "*"}})];
    return codigos[conhecidas.contains(sigla.toUpper()) ? sigla.toUpper() : conhecidas[0]].texto();
}

}  // namespace receber
