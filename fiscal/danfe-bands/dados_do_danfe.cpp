/*
 * Turns the data of an electronic invoice or event into the texts, rows and small tables that a
 * printed report shows. The `pessoa` overloads reduce issuer, recipient and pickup or delivery
 * place to the same fields through one template, and the small formatters give an empty text for
 * absent data, so no stray separators are printed. Nothing is kept between calls; only the logo
 * functions change the report passed to them.
 */
#include "dados_do_danfe.h"

#include <QRectF>

#include "fiscal/nfe-component/situacao_fiscal.h"
#include "fiscal/nfe-model/access_key.h"
#include "platform/base/datas.h"
#include "platform/base/digitos.h"
#include "platform/base/texto.h"
#include "platform/pages/imagem_impressa.h"

namespace danfe {
namespace {

// Works with any type that has these address fields, so a place that holds its own address can be
// passed as the address too.
template <class Endereco>
Linha pessoaEm(const QString& nome, const QString& documento, const QString& ie, const Endereco& e, const QString& antesDoComplemento) {
    return {{"NOME", nome}, {"DOCUMENTO", documento}, {"IE", ie},
        {"ENDERECO", QString(e.xLgr + numeroNaRua(e.nro) + seHouver(antesDoComplemento, e.xCpl))}, {"BAIRRO", e.xBairro},
        {"CEP", cep(e.CEP)}, {"MUNICIPIO", e.xMun}, {"UF", e.UF}, {"FONE", telefone(e.fone)}};
}

}  // namespace

QString dinheiro(const Decimal& valor) { return comCasas(valor, 2); }
// Three decimals give the pattern ",0.000"; zero or fewer give ",0", without a decimal point.
QString comCasas(const Decimal& valor, int casas) { return valor.formata(casas > 0 ? ",0." + QString(casas, u'0') : QString(",0")); }
QString chaveDe(const TNFe& nota) { return ExigeChaveSemLetras(nota.infNFe.ID); }
QString ambiente(TFiscTipoAmbiente tpAmb) { return tpAmb == taProducao ? "PRODUÇÃO" : "HOMOLOGAÇÃO - SEM VALOR FISCAL"; }
// A number "0" counts as none, so the street is printed without it.
QString numeroNaRua(const QString& nro) { return nro == "0" ? QString() : seHouver(", ", nro); }
// Trims the text but not `antes`, whose spaces are part of the separator.
QString seHouver(const QString& antes, const QString& texto) { return texto.trimmed().isEmpty() ? QString() : antes + texto.trimmed(); }

QString cep(int numero) {
    if (numero <= 0) return {};
    // Five digits are taken as a code without its suffix: 12345 becomes 12345-000. Longer ones
    // only regain their leading zeros, so 1310100 becomes 01310-100.
    const bool semSufixo = numero >= 10000 && numero <= 99999;
    return comZeros(semSufixo ? numero * 1000 : numero, 8).insert(5, u'-');
}

QString telefone(const QString& fone) {
    QString numero = soDigitos(fone);
    while (numero.startsWith(u'0')) numero.remove(0, 1);
    // Counted before the hyphen goes in, because the tests below are about digits only.
    const qsizetype digitos = numero.size();
    if (digitos > 4) numero.insert(digitos - 4, u'-');
    // Inserts from right to left so that the earlier position stays right: 551133334444 becomes
    // +55(11)3333-4444. With 10 or 11 digits there is no country code: (11)3333-4444.
    if (digitos >= 12) return "+" + numero.insert(4, u')').insert(2, u'(');
    return digitos >= 10 ? "(" + numero.insert(2, u')') : numero;
}

QString protocoloDe(const TFiscDFeDANFeReport& opcoes, const TNFe& nota) {
    return opcoes.ProtocoloNFe.isEmpty() ? nota.procNFe.nProt + seHouver(" ", formataDataHora(nota.procNFe.dhRecbto)) : opcoes.ProtocoloNFe;
}

// The order matters: zero or less means no answer yet, and 135, the registration of an event,
// counts as cancelled.
Situacao situacaoDe(int cStat) {
    constexpr int cancelamentoRegistrado = 135;
    if (cStat <= 0) return Situacao::NaoEnviada;
    if (cStatAutorizada(cStat)) return Situacao::Autorizada;
    if (cStatCancelada(cStat) || cStat == cancelamentoRegistrado) return Situacao::Cancelada;
    return cStatDenegada(cStat) ? Situacao::Denegada : Situacao::Outra;
}

Linha pessoa(const TEmit& e) { return pessoaEm(e.xNome, formataCpfCnpj(e.CNPJCPF), e.IE, e.EnderEmit, " "); }
Linha pessoa(const TLocalNFe& l) { return pessoaEm(l.xNome, formataCpfCnpj(l.CNPJCPF), l.IE, l, " - "); }
Linha pessoa(const TDest& d) {
    // A foreign id replaces the CPF or CNPJ and is printed as it is, without their punctuation.
    return pessoaEm(d.xNome, d.idEstrangeiro.isEmpty() ? formataCpfCnpj(d.CNPJCPF) : d.idEstrangeiro, d.IE, d.EnderDest, " ");
}

Linha camposDoEvento(const TInfEventoCollectionItem& evento) {
    const TInfEvento& inf = evento.InfEvento;
    const TRetInfEvento& ret = evento.RetInfEvento;
    const QString chave = ExigeChaveSemLetras(inf.chNFe);
    // The cuts follow the fixed layout of the access key: year and month at 2, model at 20, series
    // at 22, number at 25. "2403" is printed as 03/24. Without an issuing body the state in the
    // key is used, and a registration date before 1900 counts as not set.
    return {{"CHAVE", chave}, {"CHAVE_EM_GRUPOS", FormatarChaveAcesso(chave)}, {"MODELO", chave.mid(20, 2)}, {"SERIE", chave.mid(22, 3)},
        {"NUMERO", FormatarNumeroDocumentoFiscal(chave.mid(25, 9))}, {"MES", QString(chave.mid(4, 2) + "/" + chave.mid(2, 2))},
        {"ORGAO", inf.cOrgao ? inf.cOrgao : ExtrairUFChaveAcesso(chave)}, {"AMBIENTE", ambiente(inf.tpAmb)},
        {"MOMENTO", formataDataHora(inf.dhEvento)}, {"TIPO", inf.TipoEvento()}, {"DESCRICAO", inf.DescEvento()},
        {"SEQUENCIA", inf.nSeqEvento}, {"VERSAO", inf.versaoEvento},
        {"STATUS", ret.cStat ? QString("%1 - %2").arg(ret.cStat).arg(ret.xMotivo) : QString()}, {"PROTOCOLO", ret.nProt},
        {"REGISTRO", ret.dhRegEvento.date().year() >= 1900 ? formataDataHora(ret.dhRegEvento) : QString()}};
}

// From version 4 on the title comes from the caller, before that from `indPag`. An old note paid
// by instalments but without an invoice number is still shown, with empty amounts instead of
// zeros.
Linha faturaDe(const TNFe& nota, const QString& tituloAtual) {
    const TFat& fatura = nota.Cobr.Fat;
    const bool atual = nota.infNFe.Versao >= 4, temNumero = !fatura.nFat.isEmpty();
    const TnfIndicadorPagamento prazo = nota.Ide.indPag;
    const bool aVistaOuAPrazo = !atual && (prazo == ipVista || prazo == ipPrazo);
    const QString antigo = prazo == ipVista ? "PAGAMENTO A VISTA" : prazo == ipPrazo ? "PAGAMENTO A PRAZO" : "OUTROS";
    const auto valor = [&](Currency quantia) { return temNumero ? Valor(quantia) : Valor(); };
    return {{"EXIBE", temNumero || aVistaOuAPrazo}, {"ATUAL", atual}, {"PAGAMENTO", atual ? tituloAtual : antigo}, {"NUMERO", fatura.nFat},
        {"ORIGINAL", valor(fatura.vOrig)}, {"DESCONTO", valor(fatura.vDesc)}, {"LIQUIDO", valor(fatura.vLiq)}};
}

// Rows beyond `maximo` are dropped without notice.
Tabela duplicatasDe(const TNFe& nota, int maximo) {
    Tabela tabela(std::vector<Coluna>{{"NUMERO"}, {"VENCIMENTO"}, {"VALOR"}});
    for (const auto& d : nota.Cobr.Dup)
        if (tabela.tamanho() < maximo) tabela.acrescentaValores({d.nDup, formataData(d.dVenc), dinheiro(d.vDup)});
    return tabela;
}

Tabela pagamentosDe(const TNFe& nota, int maximo) {
    Tabela tabela(std::vector<Coluna>{{"DESCRICAO"}, {"VALOR"}});
    for (const auto& p : nota.pag)
        if (tabela.tamanho() < maximo) tabela.acrescentaValores({FormaPagamentoToDescricao(p.tPag, p.xPag), dinheiro(p.vPag)});
    return tabela;
}

bool temLogo(const TFiscDFeDANFeReport& opcoes) { return !papel::leFigura(opcoes.Logo).isNull(); }

void posiciona(Relatorio& relatorio, const QString& nome, const QRectF& area) {
    relatorio.ajusta(nome, "x", area.x());
    relatorio.ajusta(nome, "y", area.y());
    relatorio.ajusta(nome, "l", area.width());
    relatorio.ajusta(nome, "a", area.height());
}

void AjustarLogo(Relatorio& relatorio, const TExpandeLogoMarcaConfig& c) {
    // Stretching applies only when `Dimensionar` is off.
    relatorio.ajusta("logo", "estica", c.Esticar && !c.Dimensionar ? "sim" : "nao");
    // One positive value is enough to replace all four, so the others are set as given, even at 0.
    // With none, the report's own layout stays.
    if (c.Altura > 0 || c.Esquerda > 0 || c.Topo > 0 || c.Largura > 0)
        posiciona(relatorio, "logo", QRectF(c.Esquerda, c.Topo, c.Largura, c.Altura));
}

}  // namespace danfe
