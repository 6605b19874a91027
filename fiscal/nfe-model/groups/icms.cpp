// The ICMS is two tables: a line for each field, and a line for each group that names its fields in the order of the schema.

#include <variant>

#include "nfe_groups.h"

namespace {

enum Formato { dinheiro, aliquota, quantidade };

struct Campo {
    // Not unique: "N15" stands at several fields. Look a field up by its tag, as campoDaTag does.
    const char* id;
    std::string_view tag;
    // The type of the member picks the way it is read or written, so a field of a new type needs
    // an alternative here and a fitting branch in percorre.
    std::variant<Currency TICMS::*, QString TICMS::*, TOrigemMercadoria TICMS::*, TCSTIcms TICMS::*, TCSOSNIcms TICMS::*,
        TnfDeterminacaoBaseIcms TICMS::*, TnfDeterminacaoBaseIcmsST TICMS::*, TnfMotivoDesoneracaoICMS TICMS::*, TmotRedAdRem TICMS::*,
        TIndicadorEx TICMS::*>
        membro;
    Formato formato = dinheiro;
};

// clang-format off
constexpr Campo campos[] = {
    {"N11", "orig", &TICMS::orig}, {"N12", "CST", &TICMS::CST}, {"N12a", "CSOSN", &TICMS::CSOSN}, {"N13", "modBC", &TICMS::modBC},
    {"N14", "pRedBC", &TICMS::pRedBC, aliquota}, {"N14a", "cBenefRBC", &TICMS::cBenefRBC}, {"N15", "vBC", &TICMS::vBC},
    {"N16", "pICMS", &TICMS::pICMS, aliquota}, {"N16a", "vICMSOp", &TICMS::vICMSOp}, {"N16b", "pDif", &TICMS::pDif, aliquota},
    {"N16c", "vICMSDif", &TICMS::vICMSDif}, {"N17", "vICMS", &TICMS::vICMS}, {"N17a", "vBCFCP", &TICMS::vBCFCP},
    {"N17b", "pFCP", &TICMS::pFCP, aliquota}, {"N17c", "vFCP", &TICMS::vFCP}, {"N17d", "pFCPDif", &TICMS::pFCPDif, aliquota},
    {"N17e", "vFCPDif", &TICMS::vFCPDif}, {"N17f", "vFCPEfet", &TICMS::vFCPEfet}, {"N18", "modBCST", &TICMS::modBCST},
    {"N19", "pMVAST", &TICMS::pMVAST, aliquota}, {"N20", "pRedBCST", &TICMS::pRedBCST, aliquota}, {"N21", "vBCST", &TICMS::vBCST},
    {"N22", "pICMSST", &TICMS::pICMSST, aliquota}, {"N23", "vICMSST", &TICMS::vICMSST}, {"N23a", "vBCFCPST", &TICMS::vBCFCPST},
    {"N23b", "pFCPST", &TICMS::pFCPST, aliquota}, {"N23d", "vFCPST", &TICMS::vFCPST}, {"N24", "UFST", &TICMS::UFST},
    {"N25", "pBCOp", &TICMS::pBCOp, aliquota}, {"N26", "vBCSTRet", &TICMS::vBCSTRet}, {"N26.1", "pST", &TICMS::pST, aliquota},
    {"N26b", "vICMSSubstituto", &TICMS::vICMSSubstituto}, {"N27", "vICMSSTRet", &TICMS::vICMSSTRet},
    {"N27a", "vBCFCPSTRet", &TICMS::vBCFCPSTRet}, {"N27b", "pFCPSTRet", &TICMS::pFCPSTRet, aliquota},
    {"N27d", "vFCPSTRet", &TICMS::vFCPSTRet}, {"N27a", "vICMSDeson", &TICMS::vICMSDeson}, {"N28", "motDesICMS", &TICMS::motDesICMS},
    {"N28b", "indDeduzDeson", &TICMS::indDeduzDeson}, {"N29", "pCredSN", &TICMS::pCredSN, aliquota},
    {"N30", "vCredICMSSN", &TICMS::vCredICMSSN}, {"N31", "vBCSTDest", &TICMS::vBCSTDest}, {"N32", "vICMSSTDest", &TICMS::vICMSSTDest},
    {"N33a", "vICMSSTDeson", &TICMS::vICMSSTDeson}, {"N33b", "motDesICMSST", &TICMS::motDesICMSST},
    {"N34", "pRedBCEfet", &TICMS::pRedBCEfet, aliquota}, {"N35", "vBCEfet", &TICMS::vBCEfet},
    {"N36", "pICMSEfet", &TICMS::pICMSEfet, aliquota}, {"N37", "vICMSEfet", &TICMS::vICMSEfet},
    {"N15", "qBCMono", &TICMS::qBCMono, quantidade}, {"N15", "adRemICMS", &TICMS::adRemICMS, aliquota},
    {"N17", "vICMSMono", &TICMS::vICMSMono}, {"N15", "qBCMonoReten", &TICMS::qBCMonoReten, quantidade},
    {"N15", "adRemICMSReten", &TICMS::adRemICMSReten, aliquota}, {"N17", "vICMSMonoReten", &TICMS::vICMSMonoReten},
    {"N15", "pRedAdRem", &TICMS::pRedAdRem}, {"N33b", "motRedAdRem", &TICMS::motRedAdRem}, {"N15", "vICMSMonoOp", &TICMS::vICMSMonoOp},
    {"N43", "vICMSMonoDif", &TICMS::vICMSMonoDif}, {"N15", "qBCMonoRet", &TICMS::qBCMonoRet, quantidade},
    {"N15", "adRemICMSRet", &TICMS::adRemICMSRet, aliquota}, {"N17", "vICMSMonoRet", &TICMS::vICMSMonoRet},
};

//   tag?        left out when empty or zero
//   ( ... )?    written when one of its amounts is above zero; "(a,b" looks at those fields only
//   400:        exists from that layout on
//   ?938 ?906   written even so where that option forces it; ?RJPR for the issuers of those states
#define FCP "400:( vBCFCP pFCP vFCP )? "
// The blank at the end separates the last word from the next literal. Without it ")?" and "pBCOp"
// in ICMSPart would be read as one word.
#define ST "modBCST pMVAST? pRedBCST? vBCST pICMSST vICMSST 400:( vBCFCPST pFCPST vFCPST )? "
#define FCP_RETIDO "400:( vBCFCPSTRet pFCPSTRet vFCPSTRet )? "
#define EFETIVO "400:( pRedBCEfet vBCEfet pICMSEfet vICMSEfet )?906"
#define RETIDO "( vBCSTRet 400:pST 400:vICMSSubstituto?938 vICMSSTRet )?938 " FCP_RETIDO EFETIVO
// Begins with its bracket, so a "310:" placed directly before it joins that word and dates the
// whole set.
#define DESONERA "( vICMSDeson motDesICMS 400:indDeduzDeson? )? "
#define DESONERA_ST "400:( vICMSSTDeson motDesICMSST )?"

// Marks the line of a group that is still in force. It has no upper limit when writing, and
// leGrupo takes these lines only.
constexpr int atual = 999;
// A name may stand twice, the older line first, because passosDoGrupo takes the first that fits.
// For ICMS40, layout 200 finds the line that ends at 309, while layout 400 passes it and takes the
// next. In the other order the older line would never be found.
constexpr struct {
    std::string_view nome;
    const char* campos;
    int ultimoLeiaute = atual;
} grupos[] = {
    {"ICMS00", "orig CST modBC vBC pICMS vICMS 400:( pFCP vFCP )?"},
    {"ICMS02", "orig CST qBCMono adRemICMS vICMSMono"},
    {"ICMS10", "orig CST modBC vBC pICMS vICMS " FCP ST DESONERA_ST},
    {"ICMS15", "orig CST qBCMono adRemICMS vICMSMono qBCMonoReten adRemICMSReten vICMSMonoReten ( pRedAdRem motRedAdRem )?"},
    {"ICMS20", "orig CST modBC pRedBC vBC pICMS vICMS " FCP "310:" DESONERA},
    {"ICMS30", "orig CST " ST "310:" DESONERA},
    {"ICMS40", "orig CST ( vICMS motDesICMS? )?", 309},
    {"ICMS40", "orig CST " DESONERA},
    {"ICMS51", "orig CST modBC? pRedBC?RJPR cBenefRBC? vBC?RJPR pICMS?RJPR vICMSOp?RJPR pDif?RJPR vICMSDif?RJPR vICMS?RJPR " FCP
               "400:( pFCPDif vFCPDif vFCPEfet? )?"},
    {"ICMS53", "orig CST qBCMono adRemICMS? vICMSMonoOp? pDif? vICMSMonoDif? vICMSMono?"},
    {"ICMS60", "orig CST vBCST vICMSST", 199},
    {"ICMS60", "orig CST " RETIDO},
    {"ICMS61", "orig CST qBCMonoRet adRemICMSRet vICMSMonoRet"},
    {"ICMS70", "orig CST modBC pRedBC vBC pICMS vICMS " FCP ST "300:" DESONERA DESONERA_ST},
    {"ICMS90", "orig CST (vBC,vICMS,vFCP modBC vBC pRedBC? pICMS vICMS " FCP ")? (vBCST,pICMSST,vICMSST,vFCPST " ST ")? "
               "310:" DESONERA DESONERA_ST},
    {"ICMSSN101", "orig CSOSN pCredSN vCredICMSSN"},
    {"ICMSSN102", "orig? CSOSN"},
    {"ICMSSN201", "orig CSOSN " ST "pCredSN vCredICMSSN"},
    {"ICMSSN202", "orig CSOSN " ST},
    {"ICMSSN500", "orig CSOSN " RETIDO},
    {"ICMSSN900", "orig? CSOSN (vBC,vICMS modBC vBC pRedBC? pICMS vICMS )? (vBCST,vICMSST,vFCPST " ST ")? (pCredSN pCredSN vCredICMSSN )?"},
    {"ICMSPart", "orig CST modBC vBC pRedBC? pICMS vICMS " ST "pBCOp UFST"},
    {"ICMSST", "orig CST vBCSTRet 400:pST?938 400:vICMSSubstituto?938 vICMSSTRet " FCP_RETIDO "vBCSTDest vICMSSTDest " EFETIVO},
};
// clang-format on

enum Presenca { sempre, seHouver, rejeicao938, rejeicao906, noRJouPR };

// A field, or a set of steps that stand or fall together.
struct Passo {
    // Set for a field, where it points into the static table; null for a set, whose parts are in
    // conjunto.
    const Campo* campo = nullptr;
    std::vector<Passo> conjunto;
    std::vector<Currency TICMS::*> decisivos;
    int desde = 0;
    Presenca presenca = sempre;
};

// The group lines are text, so a misspelt tag passes the compiler and shows up here, when the
// groups are first interpreted.
const Campo& campoDaTag(const QByteArray& tag) {
    for (const Campo& campo : campos)
        if (campo.tag == tag.constData()) return campo;
    throw Erro("Campo do ICMS desconhecido: " + tag);
}

// Takes the "?..." off the end of a word.
Presenca tiraPresenca(QByteArray& palavra) {
    // Shortens the caller's word: "400:vICMSSubstituto?938" becomes "400:vICMSSubstituto" and
    // gives rejeicao938. A bare "?" gives seHouver, and no mark at all gives sempre.
    const qsizetype marca = palavra.indexOf('?');
    if (marca < 0) return sempre;
    const QByteArray motivo = palavra.mid(marca + 1);
    palavra.truncate(marca);
    return motivo == "938" ? rejeicao938 : motivo == "906" ? rejeicao906 : motivo == "RJPR" ? noRJouPR : seHouver;
}

// Recursive descent over one list of words, shared by reference: an inner call uses up the words
// to its closing bracket, and the outer one goes on behind it. The presence of a set is written at
// its ")", so it is known only at the end. The outermost set has no bracket and keeps sempre.
Passo interpreta(QByteArrayList& palavras, const QByteArray& decisivos = {}) {
    Passo conjunto;
    while (!palavras.isEmpty()) {
        QByteArray palavra = palavras.takeFirst();
        const Presenca presenca = tiraPresenca(palavra);
        if (palavra == ")") {
            conjunto.presenca = presenca;
            break;
        }
        // Position after the colon, or 0 without one, as indexOf then gives -1. For "400:pST" it
        // is 4, and the three characters before the colon give desde 400.
        const qsizetype inicio = palavra.indexOf(':') + 1;
        Passo passo;
        if (palavra.at(inicio) == '(') {
            passo = interpreta(palavras, palavra.mid(inicio + 1));
        } else {
            passo.campo = &campoDaTag(palavra.mid(inicio));
            passo.presenca = presenca;
            const auto* quantia = std::get_if<Currency TICMS::*>(&passo.campo->membro);
            // Amounts of nested sets do not count for the outer one. If the bracket names its
            // fields, those alone decide: in ICMSSN900 a pICMS above zero does not open
            // "(vBC,vICMS".
            if (quantia && decisivos.isEmpty()) conjunto.decisivos.push_back(*quantia);
        }
        // Comes after the branch, because the assignment from the inner call replaces the whole
        // step.
        passo.desde = inicio ? palavra.left(inicio - 1).toInt() : 0;
        conjunto.conjunto.push_back(passo);
    }
    if (!decisivos.isEmpty())
        for (const QByteArray& tag : decisivos.split(','))
            conjunto.decisivos.push_back(std::get<Currency TICMS::*>(campoDaTag(tag).membro));
    return conjunto;
}

const Passo* passosDoGrupo(std::string_view nome, int versao) {
    // Interpreted once, at the first call. The vector is not changed afterwards, so the pointers
    // returned below stay valid, and its index matches that of grupos.
    static const auto interpretados = [] {
        std::vector<Passo> passos;
        for (const auto& grupo : grupos) {
            // simplified removes the doubled and trailing blanks of the joined literals. An empty
            // word would make palavra.at(inicio) read out of range.
            QByteArrayList palavras = QByteArray(grupo.campos).simplified().split(' ');
            passos.push_back(interpreta(palavras));
        }
        return passos;
    }();
    for (size_t i = 0; i < std::size(grupos); ++i)
        if (grupos[i].nome == nome && (grupos[i].ultimoLeiaute == atual || versao <= grupos[i].ultimoLeiaute)) return &interpretados[i];
    return nullptr;
}

void percorre(XmlNFe& x, const Campo& campo, TICMS& icms, Ocorrencia ocorrencia) {
    const auto peloTipo = [&]<class T>(T TICMS::*membro) {
        T& valor = icms.*membro;
        if constexpr (std::is_enum_v<T>)
            x.codigo(campo.id, campo.tag, valor, ocorrencia);
        else if constexpr (std::is_same_v<T, QString>)
            x.texto(campo.id, campo.tag, valor, campo.tag == "UFST" ? 2 : 8, campo.tag == "UFST" ? 2 : 10, ocorrencia);
        else if (campo.formato == aliquota)
            x.aliquota(campo.id, campo.tag, valor, ocorrencia);
        else
            x.decimal(campo.id, campo.tag, valor, campo.formato == quantidade ? 4 : 2, 15, ocorrencia);
    };
    std::visit(peloTipo, campo.membro);
}

bool ehForcado(const XmlNFe& x, Presenca presenca) {
    const TIde& ide = x.nfe.Ide;
    // True for fgtSempre, or when the option names the environment of this invoice:
    // fgtSomenteProducao counts only with taProducao.
    const auto ligada = [&ide](TForcarGeracaoTag opcao) {
        return opcao == fgtSempre || opcao == (ide.tpAmb == taProducao ? fgtSomenteProducao : fgtSomenteHomologacao);
    };
    if (presenca == rejeicao938) return ligada(x.opcoes.ForcarGerarTagRejeicao938);
    if (presenca == rejeicao906) return ide.indFinal == cfConsumidorFinal && ligada(x.opcoes.ForcarGerarTagRejeicao906);
    if (presenca == noRJouPR) return ide.cUF == 33 || ide.cUF == 41;
    return presenca == sempre;
}

void escreve(XmlNFe& x, const Passo& passo, TICMS& icms) {
    if (x.versao < passo.desde) return;
    const bool forcado = ehForcado(x, passo.presenca);
    // The cast relies on the numbering of Ocorrencia: false gives the value 0 and true the value
    // 1.
    if (passo.campo) return percorre(x, *passo.campo, icms, Ocorrencia(forcado));
    // Once a set is open, each part is judged again by its own mark. ICMS00 in layout 4.00 with
    // pFCP 2 and vFCP 0 opens its last set, and both fields are written as forced; in 3.10 the
    // step is left before that. A negative amount opens nothing.
    if (forcado || std::any_of(passo.decisivos.begin(), passo.decisivos.end(), [&icms](auto quantia) { return icms.*quantia > 0; }))
        for (const Passo& parte : passo.conjunto) escreve(x, parte, icms);
}

// The regime decides which code counts, except for the fuels taxed in a single phase.
bool vaiPeloCsosn(TCSTIcms cst, TnfCRT regime) {
    // For these four the CST leads to the group even if the issuer is under crtSimplesNacional or
    // crtMEI.
    const bool monofasico = cst == cst02 || cst == cst15 || cst == cst53 || cst == cst61;
    return !monofasico && (regime == crtSimplesNacional || regime == crtMEI);
}

std::string grupoDoCst(TCSTIcms cst) {
    if (cst == cstPart10 || cst == cstPart90) return "ICMSPart";
    if (cst == cstRep41 || cst == cstRep60) return "ICMSST";
    if (cst == cstICMSOutraUF) return "ICMS";
    // cst41 and cst50 share the element ICMS40, while the CST field inside still carries their own
    // code.
    return std::string("ICMS") + linhaDoCodigo(cst == cst41 || cst == cst50 ? cst40 : cst).codigo;
}

void escreveGrupo(XmlNFe& x, TICMS& icms) {
    const bool peloCsosn = vaiPeloCsosn(icms.CST, x.nfe.Emit.CRT);
    const std::string nome = peloCsosn ? "ICMSSN" + CSOSNToStrTagPos(icms.CSOSN).toStdString() : grupoDoCst(icms.CST);
    // Before 4.00 the element is called ICMS60, but nome stays ICMSST, so the fields still come
    // from that line of the table.
    const bool repasseAntigo = !peloCsosn && icms.CST == cstRep60 && x.versao < 400;
    const auto grupo = x.grupo(repasseAntigo ? "ICMS60" : nome.c_str());
    if (const Passo* passos = passosDoGrupo(nome, x.versao)) return escreve(x, *passos, icms);

    // Reached when the table has no line for the group, as with cstICMSOutraUF: origin and code
    // alone are written, and a CST other than cstVazio is reported.
    percorre(x, campoDaTag("orig"), icms, obrigatorio);
    percorre(x, campoDaTag(peloCsosn ? "CSOSN" : "CST"), icms, obrigatorio);
    if (!peloCsosn && icms.CST != cstVazio) x.alerta("N12", "CST", QString("%1 [%2]").arg(conteudoInvalido, codigo(icms.CST)));
}

// Every field is read from whichever group is there.
void leGrupo(XmlNFe& x, TICMS& icms) {
    for (const auto& linha : grupos) {
        // Older lines repeat a name, and without this test ICMS40 and ICMS60 would be looked for
        // twice.
        if (linha.ultimoLeiaute != atual) continue;
        const auto grupo = x.grupo(linha.nome);
        if (!grupo) continue;
        for (const Campo& campo : campos) percorre(x, campo, icms, opcional);
        // The code in the XML is a plain 10 or 90. It is turned into the value that makes
        // grupoDoCst choose ICMSPart again when the invoice is written back; the line below does
        // the same for ICMSST with 41 and 60.
        if (linha.nome == "ICMSPart") icms.CST = icms.CST == cst10 ? cstPart10 : icms.CST == cst90 ? cstPart90 : icms.CST;
        if (linha.nome == "ICMSST") icms.CST = icms.CST == cst41 ? cstRep41 : icms.CST == cst60 ? cstRep60 : icms.CST;
    }
}

}  // namespace

void icms(XmlNFe& x, TICMS& icms) {
    if (const auto grupo = x.grupo("ICMS")) x.le ? leGrupo(x, icms) : escreveGrupo(x, icms);
}
