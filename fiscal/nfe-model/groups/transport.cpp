/*
 * Describes the transport part of an invoice once for both directions: the same calls write the
 * XML or fill the invoice from it, and x.le tells which. The function transporte opens the outer
 * group and then passes through carrier, retained tax, means of transport and volumes. Fields go
 * to x by reference, so a cleaned copy may stand in for one only while writing. An optional part
 * decides from its own content whether its group is wanted, and its function returns early when
 * the group does not open.
 */
#include "fiscal/nfe-model/nfe_checks.h"
#include "nfe_groups.h"

namespace {

void transportador(XmlNFe& x, TTransporta& quem) {
    // The six texts are joined so that a single filled one is enough to ask for the group.
    const auto grupo = x.grupo("transporta", temTexto(quem.CNPJCPF + quem.xNome + quem.IE + quem.xEnder + quem.xMun + quem.UF));
    if (!grupo) return;
    x.cnpjOuCpf("X04", "X05", quem.CNPJCPF, opcional);
    x.texto("X06", "xNome", quem.xNome, 2, 60);
    x.inscricaoEstadual("X07", quem.IE);
    // The registration was already handed to x above, so a bad one adds an alert and stays in the
    // XML. It is checked against the carrier's own state, not the issuer's.
    if (x.opcoes.ValidarInscricoes && temTexto(quem.IE) && !ValidarIE(quem.IE, quem.UF)) x.alerta("X07", "IE", conteudoInvalido);
    x.texto("X08", "xEnder", quem.xEnder, 1, 60);
    x.texto("X09", "xMun", quem.xMun, 1, 60);
    x.estado("X10", "UF", quem.UF);
}

void icmsRetido(XmlNFe& x, TretTransp& retido) {
    const bool temValores = algumPositivo(retido.vServ, retido.vBCRet, retido.pICMSRet, retido.vICMSRet);
    // One positive amount, a CFOP or a municipality is enough to open the group. From then on all
    // six fields are passed as obligatory, so a lone CFOP also brings in the four amounts.
    const auto grupo = x.grupo("retTransp", temValores || temTexto(retido.CFOP) || retido.cMunFG > 0);
    if (!grupo) return;
    x.valor("X12", "vServ", retido.vServ, obrigatorio);
    x.valor("X13", "vBCRet", retido.vBCRet, obrigatorio);
    x.aliquota("X14", "pICMSRet", retido.pICMSRet, obrigatorio);
    x.valor("X15", "vICMSRet", retido.vICMSRet, obrigatorio);
    x.digitos("X16", "CFOP", retido.CFOP, 4, 4, obrigatorio);
    x.municipio("X17", "cMunFG", retido.cMunFG, obrigatorio);
}

QString placaSemPontuacao(const TveicTransp& veiculo) {
    // Works on an upper-case copy, so "abc-1d23" gives "ABC1D23" and the invoice keeps its own
    // spelling. A plate of mere punctuation comes out empty and counts as no vehicle.
    QString placa = veiculo.placa.toUpper();
    return placa.removeIf([](QChar letra) { return !letra.isLetterOrNumber(); });
}

void camposDoVeiculo(XmlNFe& x, TveicTransp& veiculo, const char* idDaPlaca, const char* idDoEstado, const char* idDoRegistro) {
    QString placa = placaSemPontuacao(veiculo);
    // Reading must fill the field of the invoice itself, since a value put into the local copy
    // would be lost. The conditional yields a reference because both sides are QString variables.
    x.texto(idDaPlaca, "placa", x.le ? veiculo.placa : placa, 6, 7, obrigatorio);
    x.estado(idDoEstado, "UF", veiculo.UF);
    x.texto(idDoRegistro, "RNTC", veiculo.RNTC, 1, 20);
}

void camposDoReboque(XmlNFe& x, TveicTransp& reboque) { camposDoVeiculo(x, reboque, "X23", "X24", "X25"); }

// A vehicle with its trailers, or a wagon, or a ferry: the first that is filled.
void meioDeTransporte(XmlNFe& x, TTransp& transporte) {
    auto reboques = transporte.Reboque;
    // Trailers without a plate are dropped from a copy, which leaves the caller's list as it was.
    std::erase_if(reboques, [](const TveicTransp& reboque) { return placaSemPontuacao(reboque).isEmpty(); });
    const bool temVeiculo = !placaSemPontuacao(transporte.veicTransp).isEmpty();
    // A trailer with a plate counts as road transport even without a vehicle, so when writing it
    // keeps out wagon and ferry too.
    const bool rodoviario = temVeiculo || !reboques.empty();
    if (const auto grupo = x.grupo("veicTransp", temVeiculo)) camposDoVeiculo(x, transporte.veicTransp, "X19", "X20", "X21");
    // Reading gets the real list, because the filtered copy is gone when this function ends.
    x.lista("X22", "reboque", x.le ? transporte.Reboque : reboques, 5, camposDoReboque);
    if (x.se(!rodoviario)) x.texto("X25a", "vagao", transporte.vagao, 1, 20);
    if (x.se(!rodoviario && !temTexto(transporte.vagao))) x.texto("X25b", "balsa", transporte.balsa, 1, 20);
}

void camposDoLacre(XmlNFe& x, TLacresCollectionItem& lacre) { x.texto("X34", "nLacre", lacre.nLacre, 1, 60, obrigatorio); }

void camposDoVolume(XmlNFe& x, TVolCollectionItem& volume) {
    x.inteiro("X27", "qVol", volume.qVol, 1, 15, obrigatorio);
    x.texto("X28", "esp", volume.esp, 1, 60);
    x.texto("X29", "marca", volume.marca, 1, 60);
    x.texto("X30", "nVol", volume.nVol, 1, 60);
    x.decimal("X31", "pesoL", volume.pesoL, 3, 15);
    x.decimal("X32", "pesoB", volume.pesoB, 3, 15);
    x.lista("X33", "lacres", volume.Lacres, XmlNFe::semLimite, camposDoLacre);
}

}  // namespace

void transporte(XmlNFe& x, TTransp& transporte) {
    const auto grupo = x.grupo("transp");
    if (!grupo) return;
    x.codigo("X02", "modFrete", transporte.modFrete, obrigatorio);
    transportador(x, transporte.Transporta);
    icmsRetido(x, transporte.retTransp);
    meioDeTransporte(x, transporte);
    x.lista("X26", "vol", transporte.Vol, XmlNFe::semLimite, camposDoVolume);
}
