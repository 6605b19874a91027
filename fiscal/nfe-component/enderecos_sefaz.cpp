/*
 * Finds the web address of a service, of the NFC-e QR code page or of the lookup by key. The ini
 * file is asked first, the state's section before "*"; failing that, the built-in tables give a
 * host and, for services, a path in that server's style. What neither of them knows ends in
 * naoCadastrado, which throws.
 */
#include "enderecos_sefaz.h"

#include "configuracoes_nfe.h"
#include "platform/base/ini.h"
#include "tabela_de_enderecos.h"

using namespace enderecos;

namespace {

struct NomesDoServico {
    TLayOut servico;
    const char *estiloB, *estiloD;
};

constexpr NomesDoServico nomes[] = {
    {LayNfeAutorizacao, "NfeAutorizacao4", "NfeAutorizacao/NFeAutorizacao4.asmx"},
    {LayNfeRetAutorizacao, "NfeRetAutorizacao4", "NfeRetAutorizacao/NFeRetAutorizacao4.asmx"},
    {LayNfeConsulta, "NfeConsulta4", "NfeConsulta/NfeConsulta4.asmx"},
    {LayNfeStatusServico, "NfeStatusServico4", "NfeStatusServico/NfeStatusServico4.asmx"},
    {LayNfeInutilizacao, "NfeInutilizacao4", "nfeinutilizacao/nfeinutilizacao4.asmx"},
    {LayNFeEvento, "RecepcaoEvento4", "recepcaoevento/recepcaoevento4.asmx"},
};

// Styles A, C and E build the path from the operation, B and D have a fixed one for each service.
// With operation "X", C gives "X/X.asmx" and E gives "X.asmx". A service without a row, such as
// LayDistDFeInt, gives an empty text under B or D, which enderecoDoServico reports.
QString nomeNoServidor(Estilo estilo, TLayOut servico, const QString& operacao) {
    if (estilo == A) return operacao;
    if (estilo == C) return operacao + "/" + operacao + ".asmx";
    if (estilo == E) return operacao + ".asmx";
    const auto linha = std::ranges::find(nomes, servico, &NomesDoServico::servico);
    return linha == std::end(nomes) ? "" : estilo == B ? linha->estiloB : linha->estiloD;
}

const Servidor* servidorChamado(int modelo, const QString& nome) {
    const auto linha = std::ranges::find_if(servidores, [&](const Servidor& s) { return s.modelo == modelo && nome == s.autorizador; });
    return linha == std::end(servidores) ? nullptr : linha;
}

const Servidor* servidorDe(const Autorizador& autorizador, TLayOut servico) {
    if (autorizador.uf == "AN") return servidorChamado(55, servico == LayDistDFeInt ? "DIST" : "AN");
    // A server of its own comes before the shared ones. Without one, a state goes to SVRS, except
    // MA with model 55, which goes to SVAN; a name that is no state gets null.
    if (const Servidor* proprio = servidorChamado(autorizador.modelo, autorizador.uf)) return proprio;
    if (UFtoCUF(autorizador.uf) < 0) return nullptr;
    return servidorChamado(autorizador.modelo, autorizador.modelo == 55 && autorizador.uf == "MA" ? "SVAN" : "SVRS");
}

QString doIni(const Autorizador& autorizador, const QString& uf, const QString& chave) {
    return LeIni(iniDaNFe, QString("%1.%2.%3").arg(autorizador.modelo == 65 ? "NFCe" : "NFe", uf, codigo(autorizador.ambiente)), chave);
}

[[noreturn]] void naoCadastrado(const QString& servico, const QString& uf) { throw Erro("Endereço não cadastrado: " + servico + "/" + uf); }

QString paginaDaNFCe(const QString& chave, const QString& uf, TFiscTipoAmbiente ambiente) {
    for (const QString& secao : {uf, QString("*")})
        if (const QString endereco = doIni({65, uf, ambiente}, secao, chave); !endereco.isEmpty()) return endereco;
    const auto pagina = std::ranges::find_if(paginas, [&](const PaginaDaNFCe& p) { return uf == p.uf; });
    if (pagina == std::end(paginas)) naoCadastrado(chave, uf);
    // For the lookup by key, the page of the test environment wins over the general key page. With
    // neither, the page that also serves the QR code is given, and an empty test page falls back
    // to production.
    if (chave == "UrlChave" && ambiente == taHomologacao && *pagina->porChaveEmHomologacao) return pagina->porChaveEmHomologacao;
    if (chave == "UrlChave" && *pagina->porChave) return pagina->porChave;
    return ambiente == taHomologacao && *pagina->homologacao ? pagina->homologacao : pagina->producao;
}

}  // namespace

QString enderecoDoServico(const Autorizador& autorizador, TLayOut servico, const QString& versao, const QString& operacao) {
    for (const QString& secao : {autorizador.uf, QString("*")}) {
        // Within a section the exact service key beats Base, but the state's Base beats an exact
        // key under "*".
        if (const QString proprio = doIni(autorizador, secao, codigo(servico) + "_" + versao); !proprio.isEmpty()) return proprio;
        if (const QString base = doIni(autorizador, secao, "Base"); !base.isEmpty())
            return base + (base.endsWith('/') ? "" : "/") + operacao;
    }
    const Servidor* servidor = servidorDe(autorizador, servico);
    const QString nome = servidor ? nomeNoServidor(servidor->estilo, servico, operacao) : QString();
    // nome is also empty when there is no server, so servidor is not null below.
    if (nome.isEmpty()) naoCadastrado(codigo(servico), autorizador.uf);
    return QString("https://%1/%2").arg(autorizador.ambiente == taProducao ? servidor->producao : servidor->homologacao, nome);
}

QString enderecoDoQRCode(const QString& uf, TFiscTipoAmbiente ambiente) { return paginaDaNFCe("QRCode", uf, ambiente); }

QString enderecoDaConsultaPorChave(const QString& uf, TFiscTipoAmbiente ambiente) { return paginaDaNFCe("UrlChave", uf, ambiente); }

// Whatever is not in the list, an unknown state included, gets teSVCAN.
TFiscTipoEmissao svcDoEstado(const QString& uf) {
    return QStringList{"AM", "BA", "GO", "MA", "MS", "MT", "PE", "PR"}.contains(uf) ? teSVCRS : teSVCAN;
}
