#include "parametros_da_nfe.h"

#include <QCoreApplication>
#include <QPointer>

#include "UStatusNfe.h"
#include "lugar.h"
#include "segredos.h"
#include "sessao.h"

namespace {

constexpr char empresaConfigurada[] = "COD_EMP";

void recomecaSeMudouDeEmpresa(TFiscNFe& nfe) {
    if (nfe.property(empresaConfigurada) == sessao().iEmp) return;
    nfe.setProperty(empresaConfigurada, sessao().iEmp);
    nfe.NotasFiscais.Clear();
    nfe.Configuracoes = {};
    nfe.Configuracoes.Arquivos.AdicionarLiteral = true;
}

ParametrosDoDanfe aplica(const Linha& parametros, ConfiguracoesNFe& conf) {
    const auto texto = [&](const char* coluna) { return parametros[coluna].texto().trimmed(); };
    conf.Certificados.Senha = revela(texto("SENHA_CERTIFICADO"));
    conf.Certificados.NumeroSerie = texto("NUMERO_SERIE_CERTIFICADO");

    constexpr TFiscTipoEmissao formas[] = {teNormal, teContingencia, teSCAN, teDPEC, teFSDA};
    if (const int forma = parametros["FORMA_EMISSAO_DANFE"].inteiro(); forma >= 1 && forma <= std::ssize(formas))
        conf.Geral.FormaEmissao = formas[forma - 1];
    conf.Geral.Salvar = texto("SALVAR_LOG_DANFE") == "S";

    conf.WebServices.Ambiente = texto("AMBIENTE_DANFE") == "P" ? taProducao : taHomologacao;
    conf.WebServices.UF = sessao().sUFEmpresa;  // stays when the parameters name no state
    conf.WebServices.UF = texto("ESTADO_NFE");
    conf.WebServices.Visualizar = false;

    conf.Arquivos.PathSalvar = texto("CAMINHO_LOG_DANFE");
    conf.Arquivos.PathEvento = texto("PASTA_CANCELADAS_DANFE");
    conf.Arquivos.PathInu = texto("PASTA_INUTILIZADAS_DANFE");
    conf.Arquivos.PathNFe = texto("PASTA_TRANSMITIDAS_DANFE");
    return {.retrato = texto("TIPO_IMPRESSAO_DANFE") == "R",
        .logomarca = texto("CAMINHO_LOGOMARCA_DANFE"),
        .pastaPdf = texto("CAMINHO_ARQUIVOS_PDF"),
        .modelo = texto("CAMINHO_RELATORIO_DANFE")};
}

}  // namespace

TFiscNFe& FiscNFe1() {
    static QPointer<TFiscNFe> componente;
    if (!componente) mostraAndamentoDe(*(componente = new TFiscNFe(QCoreApplication::instance())));
    return *componente;
}

ParametrosDoDanfe ConfiguraNFe(TFiscNFe& nfe) {
    recomecaSeMudouDeEmpresa(nfe);
    ParametrosDoDanfe danfe;
    comErro("Erro ao buscar os parâmetros", [&] { danfe = aplica(parametrosDaEmpresa(), nfe.Configuracoes); });
    return danfe;
}
