#include "receita.h"

#include <QUrl>

#include "platform/base/ini.h"
#include "platform/base/texto.h"
#include "platform/net/http.h"

namespace {

constexpr char paginaPublica[] = "https://solucoes.receita.fazenda.gov.br/Servicos/cnpjreva/cnpjreva_solicitacao.asp";

OpcoesHttp opcoesDe(const SiteDaReceita& site, const QByteArray& sessao = {}) {
    if (site.endereco.isEmpty()) throw Erro("A consulta direta não está configurada. Use o navegador.");
    return {.cookies = sessao, .autoridades = site.autoridades, .msParaConectar = 5000, .msParaResponder = 15000};
}

QByteArray corpoDe(const RespostaHttp& resposta) {
    if (resposta.status != 200) throw Erro(QString("A Receita respondeu com o erro %1.").arg(resposta.status));
    return resposta.corpo;
}

}  // namespace

SiteDaReceita::Captcha SiteDaReceita::captcha() const {
    const RespostaHttp resposta = httpGet(endereco + "/captcha/gerarCaptcha.asp", opcoesDe(*this));
    return {corpoDe(resposta), resposta.cookies()};
}

QString SiteDaReceita::comprovante(const QString& cnpj, const QString& digitado, const QByteArray& sessao) const {
    const OpcoesHttp opcoes = opcoesDe(*this, sessao);
    const QByteArray formulario = "origem=comprovante&search_type=cnpj&cnpj=" + soDigitos(cnpj).toLatin1() +
                                  "&txtTexto_captcha_serpro_gov_br=" + QUrl::toPercentEncoding(digitado);
    RespostaHttp resposta = httpPost(endereco + "/valida.asp", "application/x-www-form-urlencoded", formulario, opcoes);
    if (resposta.status == 302) resposta = httpGet(endereco + "/Cnpjreva_Comprovante.asp", opcoes);
    return deUtf8Ou1252(corpoDe(resposta));
}

SiteDaReceita siteDaReceita() {
    const auto le = [](const char* chave, const char* padrao = "") { return LeIni(iniDaEstacao, "Receita", chave, padrao); };
    return {le("Endereco"), le("Pagina", paginaPublica), le("Autoridades")};
}
