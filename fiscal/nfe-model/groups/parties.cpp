/*
 * Describes the parties to an invoice, for reading and writing: the issuer, the tax office behind
 * an avulsa note, the recipient, the places of pickup and delivery, and the documents under
 * autXML. participantes calls them in sequence. Their addresses share camposDoEndereco, which
 * takes its ids from a table and works on an adjusted copy. The header in x.nfe.Ide must be filled
 * first, as the model, the environment and the state steer several choices. The issuer must come
 * before the two places, whose addresses depend on its country.
 */
#include "fiscal/nfe-model/municipalities.h"
#include "fiscal/nfe-model/nfe_checks.h"
#include "nfe_groups.h"

namespace {

constexpr int municipioDoExterior = 9999999;

// Four tables fill these members by position, two of them nested in IdsDoLocal. A new member has
// to be placed at the same point in all four.
struct IdsDoEndereco {
    const char *xLgr, *nro, *xCpl, *xBairro, *cMun, *xMun, *UF, *CEP, *cPais, *xPais, *fone;
};
constexpr IdsDoEndereco doEmitente{"C06", "C07", "C08", "C09", "C10", "C11", "C12", "C13", "C14", "C15", "C16"};
constexpr IdsDoEndereco doDestinatario{"E06", "E07", "E08", "E09", "E10", "E11", "E12", "E13", "E14", "E15", "E16"};

struct IdsDoLocal {
    const char *tag, *CNPJ, *CPF, *xNome;
    IdsDoEndereco endereco;
    const char *email, *IE;
};
constexpr IdsDoLocal daRetirada{
    "retirada", "F02", "F02a", "F02b", {"F03", "F04", "F05", "F06", "F07", "F08", "F09", "F10", "F11", "F12", "F13"}, "F14", "F15"};
constexpr IdsDoLocal daEntrega{
    "entrega", "G02", "G02a", "G02b", {"G03", "G04", "G05", "G06", "G07", "G08", "G09", "G10", "G11", "G12", "G13"}, "G14", "G15"};

// A code of 0 means that no country was given, and it counts as domestic.
bool noExterior(int cPais) { return cPais != 0 && cPais != codigoDoBrasil; }

// The address is taken by value, so the adjustments stay out of the caller's object. A foreign
// country comes first and overrides the municipality whatever the options say. The other two cases
// need NormatizarMunicipios and exclude each other: a missing code is looked up by name, or a
// missing name by code.
template <class Endereco>
Endereco comoSeEscreve(Endereco endereco, int cPais, const TNFeXmlWriterOptions& opcoes) {
    endereco.nro = ExecutarAjusteTagNro(opcoes.AjustarTagNro, endereco.nro);
    if (noExterior(cPais)) {
        endereco.cMun = municipioDoExterior;
        endereco.xMun = "EXTERIOR";
        endereco.UF = "EX";
    } else if (opcoes.NormatizarMunicipios && endereco.cMun == 0) {
        endereco.cMun = ObterCodigoMunicipio(endereco.xMun, endereco.UF, opcoes.PathArquivoMunicipios);
    } else if (opcoes.NormatizarMunicipios && endereco.xMun.isEmpty()) {
        endereco.xMun = ObterNomeMunicipio(endereco.cMun, opcoes.PathArquivoMunicipios);
        // The first two digits of the seven-digit code are the state: 3550308 / 100000 gives 35.
        // When the name was not found, the state stays as it was.
        if (!endereco.xMun.isEmpty()) endereco.UF = CUFtoUF(endereco.cMun / 100000);
    }
    return endereco;
}

template <class Endereco>
void camposDoEndereco(XmlNFe& x, const IdsDoEndereco& ids, Endereco& guardado, int cPais, Ocorrencia cep = opcional) {
    // cPais decides whether the address is shown as foreign, and it may differ from
    // endereco.cPais, which is the code that goes into the field.
    Endereco endereco = comoSeEscreve(guardado, cPais, x.opcoes);
    x.texto(ids.xLgr, "xLgr", endereco.xLgr, 2, 60, obrigatorio);
    x.texto(ids.nro, "nro", endereco.nro, 1, 60, obrigatorio);
    x.texto(ids.xCpl, "xCpl", endereco.xCpl, 1, 60);
    x.texto(ids.xBairro, "xBairro", endereco.xBairro, 2, 60, obrigatorio);
    x.municipio(ids.cMun, "cMun", endereco.cMun, obrigatorio);
    x.texto(ids.xMun, "xMun", endereco.xMun, 2, 60, obrigatorio);
    x.estado(ids.UF, "UF", endereco.UF, obrigatorio);
    x.inteiro(ids.CEP, "CEP", endereco.CEP, 8, 8, cep);
    x.inteiro(ids.cPais, "cPais", endereco.cPais, 2, 4);
    // A negative result marks an unknown country. A missing code or Brazil's own is not looked up.
    if (noExterior(endereco.cPais) && ValidarCodigoPais(endereco.cPais) < 0) x.alerta(ids.cPais, "cPais", conteudoInvalido);
    x.texto(ids.xPais, "xPais", endereco.xPais, 2, 60);
    x.telefone(ids.fone, endereco.fone);
    // The fields were read into the copy, so they must be carried back whole. On writing the copy
    // is dropped, and the caller's address keeps its own values.
    if (x.le) guardado = endereco;
}

void presumeBrasil(TEnderecoNFe& endereco) {
    if (endereco.cPais == 0) endereco.cPais = codigoDoBrasil;
    if (endereco.xPais.isEmpty()) endereco.xPais = "BRASIL";
}

void enderecoDoEmitente(XmlNFe& x, TEnderecoNFe& guardado) {
    const auto grupo = x.grupo("enderEmit");
    if (!grupo) return;
    // Writing forces the issuer's country to Brazil on a copy. The spelling "Brasil" is respected,
    // and any other name becomes "BRASIL". Reading fills the stored address instead, and the
    // defaults are added afterwards where the file gave nothing.
    TEnderecoNFe noBrasil = guardado;
    noBrasil.cPais = codigoDoBrasil;
    if (noBrasil.xPais != u"Brasil") noBrasil.xPais = QStringLiteral("BRASIL");
    camposDoEndereco(x, doEmitente, x.le ? guardado : noBrasil, codigoDoBrasil, obrigatorio);
    if (x.le) presumeBrasil(guardado);
}

void emitente(XmlNFe& x, TEmit& empresa) {
    const auto grupo = x.grupo("emit");
    if (!grupo) return;
    x.cnpjOuCpf("C02", "C02a", empresa.CNPJCPF, obrigatorio);
    x.texto("C03", "xNome", empresa.xNome, 2, 60, obrigatorio);
    x.texto("C04", "xFant", empresa.xFant, 1, 60);
    enderecoDoEmitente(x, empresa.EnderEmit);
    x.inscricaoEstadual("C17", empresa.IE, obrigatorio);
    // A note issued by the tax office itself is exempt from this check. The state comes from the
    // header's cUF, not from the address of the issuer.
    const bool confereInscricao = x.opcoes.ValidarInscricoes && x.nfe.Ide.procEmi != peAvulsaFisco && !empresa.IE.isEmpty();
    if (confereInscricao && !ValidarIE(empresa.IE, CUFtoUF(x.nfe.Ide.cUF))) x.alerta("C17", "IE", conteudoInvalido);
    x.digitos("C18", "IEST", empresa.IEST, 2, 14);
    x.texto("C19", "IM", empresa.IM, 1, 15);
    // CNAE goes along with the municipal registration, so IM has to be visited first. Without an
    // IM it is not written.
    if (x.se(temTexto(empresa.IM))) x.digitos("C20", "CNAE", empresa.CNAE, 7, 7);
    if (x.versao >= 200) x.codigo("C21", "CRT", empresa.CRT, obrigatorio);
}

void fiscoEmitente(XmlNFe& x, TAvulsa& avulsa) {
    const auto grupo = x.grupo("avulsa", temTexto(avulsa.CNPJ));
    if (!grupo) return;
    x.digitos("D02", "CNPJ", avulsa.CNPJ, 14, 14, obrigatorio);
    x.texto("D03", "xOrgao", avulsa.xOrgao, 1, 60, obrigatorio);
    x.texto("D04", "matr", avulsa.matr, 1, 60, obrigatorio);
    x.texto("D05", "xAgente", avulsa.xAgente, 1, 60, obrigatorio);
    x.telefone("D06", avulsa.fone);
    x.estado("D07", "UF", avulsa.UF, obrigatorio);
    x.texto("D08", "nDAR", avulsa.nDAR, 1, 60);
    x.data("D09", "dEmi", avulsa.dEmi);
    x.valor("D10", "vDAR", avulsa.vDAR);
    x.texto("D11", "repEmi", avulsa.repEmi, 1, 60, obrigatorio);
    x.data("D12", "dPag", avulsa.dPag);
}

// The mask of an empty field, "   .   .   -  ", is no document.
bool temDocumento(const TDest& dest) {
    return std::any_of(dest.CNPJCPF.begin(), dest.CNPJCPF.end(), [](QChar letra) { return letra.isLetterOrNumber(); });
}

void documentoDoDestinatario(XmlNFe& x, TDest& dest) {
    const bool semDocumentoNoExterior = dest.EnderDest.UF == u"EX" && !temDocumento(dest);
    // From 3.00 on, any of three signs makes the recipient foreign: a foreign id, a country other
    // than Brazil, or the state EX with no document. A recipient in EX with a CNPJ and no country
    // code therefore still goes by the CNPJ.
    const bool estrangeiro =
        x.versao >= 300 && (temTexto(dest.idEstrangeiro) || noExterior(dest.EnderDest.cPais) || semDocumentoNoExterior);
    if (x.se(!estrangeiro)) x.cnpjOuCpf("E02", "E03", dest.CNPJCPF, obrigatorio);
    if (x.versao < 300 || !x.se(estrangeiro)) return;
    QString semBrancos = QString(dest.idEstrangeiro).remove(u' ');
    // A blank id may go out empty although the field is required, hence the minimum of 0.
    // Otherwise the length is taken without spaces: "AB 123" counts as five characters and just
    // passes. The object keeps its spaces on writing.
    x.texto("E03a", "idEstrangeiro", x.le ? dest.idEstrangeiro : semBrancos, semBrancos.isEmpty() ? 0 : 5, 20, obrigatorio);
}

void inscricoesDoDestinatario(XmlNFe& x, TDest& dest) {
    // These versions do not write the indicator, yet the test on inIsento below would still hide
    // the IE. Setting it to contributor keeps an old value from doing that.
    if (!x.le && x.versao < 310) dest.indIEDest = inContribuinte;
    // Reading accepts the indicator from 3.00 on, while writing produces it from 3.10 on.
    if (x.versao >= (x.le ? 300 : 310)) x.codigo("E16a", "indIEDest", dest.indIEDest, obrigatorio);
    // The word ISENTO has no digits, so it must go through as text and not through x.digitos.
    if (x.versao < 310 && dest.IE == u"ISENTO")
        x.texto("E17", "IE", dest.IE, 2, 14);
    else if (x.se(dest.indIEDest != inIsento))
        x.digitos("E17", "IE", dest.IE, 0, 14, Ocorrencia(x.versao < 300));
    x.digitos("E18", "ISUF", dest.ISUF, 8, 9);
    x.texto("E18a", "IM", dest.IM, 1, 15);

    if (!x.opcoes.ValidarInscricoes) return;
    // The registration is checked against the recipient's state, so the address has to be handled
    // before this function is called.
    if (dest.indIEDest != inIsento && temTexto(dest.IE) && !ValidarIE(dest.IE, dest.EnderDest.UF)) x.alerta("E17", "IE", conteudoInvalido);
    if (temTexto(dest.ISUF) && !ValidarISUF(dest.ISUF)) x.alerta("E18", "ISUF", conteudoInvalido);
}

void destinatario(XmlNFe& x, TDest& dest) {
    const TIde& ide = x.nfe.Ide;
    // Other models have the group in any case. On a model 65 the recipient may be missing, and a
    // document, a foreign id or the state EX is what shows that there is one.
    const auto grupo =
        x.grupo("dest", ide.modelo != 65 || temDocumento(dest) || temTexto(dest.idEstrangeiro) || dest.EnderDest.UF == u"EX");
    if (!grupo) {
        // With no recipient in the file, the indicator is set here so that it does not keep
        // whatever value it had.
        if (x.le) dest.indIEDest = inNaoContribuinte;
        return;
    }
    documentoDoDestinatario(x, dest);
    // In the test environment the name is replaced in the object itself, so the caller's name does
    // not survive writing.
    if (!x.le && ide.tpAmb == taHomologacao) dest.xNome = QStringLiteral("NF-E EMITIDA EM AMBIENTE DE HOMOLOGACAO - SEM VALOR FISCAL");
    x.texto("E04", "xNome", dest.xNome, 2, 60, Ocorrencia(ide.modelo == 55));
    if (const auto endereco = x.grupo("enderDest", ide.modelo == 55 || temTexto(dest.EnderDest.xLgr))) {
        camposDoEndereco(x, doDestinatario, dest.EnderDest, dest.EnderDest.cPais);
        if (x.le) presumeBrasil(dest.EnderDest);
    }
    inscricoesDoDestinatario(x, dest);
    x.texto("E19", "email", dest.Email, 1, 60);
}

void localDaMercadoria(XmlNFe& x, const IdsDoLocal& ids, TLocalNFe& local) {
    // The street alone tells whether the place exists. A name or a document without it is not
    // written.
    const auto grupo = x.grupo(ids.tag, temTexto(local.xLgr));
    if (!grupo) return;
    x.cnpjOuCpf(ids.CNPJ, ids.CPF, local.CNPJCPF, obrigatorio, false);
    x.texto(ids.xNome, "xNome", local.xNome, 2, 60);
    // Whether the place is shown as foreign depends on the issuer's country, not on the place's
    // own cPais.
    camposDoEndereco(x, ids.endereco, local, x.nfe.Emit.EnderEmit.cPais);
    x.texto(ids.email, "email", local.Email, 1, 60);
    x.digitos(ids.IE, "IE", local.IE, 2, 14);
}

void camposDoAutorizado(XmlNFe& x, TautXMLCollectionItem& autorizado) { x.cnpjOuCpf("G51", "G52", autorizado.CNPJCPF, obrigatorio); }

}  // namespace

void participantes(XmlNFe& x, TNFe& nfe) {
    emitente(x, nfe.Emit);
    fiscoEmitente(x, nfe.Avulsa);
    destinatario(x, nfe.Dest);
    localDaMercadoria(x, daRetirada, nfe.Retirada);
    localDaMercadoria(x, daEntrega, nfe.Entrega);
    x.lista("G50", "autXML", nfe.autXML, 10, camposDoAutorizado);
}
