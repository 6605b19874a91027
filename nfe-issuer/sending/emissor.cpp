#include "emissor.h"

#include "core/session/sessao.h"
#include "core/tax/nfe-settings/parametros_da_nfe.h"
#include "core/tax/nfe-settings/pastas_dos_documentos.h"
#include "fiscal/danfe-bands/danfe.h"
#include "nfe-issuer/invoice/saidas_da_nota.h"
#include "platform/base/diario.h"
#include "platform/base/ini.h"
#include "platform/base/segredos.h"

namespace {

// The file holds centimetres, and gets the keys it lacks. A bad value is no reason not to issue.
void leMargem(const char* chave, double& milimetros) {
    constexpr char arquivo[] = "ConfigImpressao.ini", secao[] = "MARGENS";
    bool valida = false;
    const QString escrita = LeIni(arquivo, secao, chave);
    if (const double centimetros = QString(escrita).replace(u',', u'.').toDouble(&valida); valida) milimetros = centimetros * 10;
    try {
        if (escrita.isEmpty()) GravaIni(arquivo, secao, chave, QString::number(milimetros / 10).replace(u'.', u','));
    } catch (const Erro& erro) {
        anota(erro.texto());
    }
}

void configuraDanfe(TFiscNFeDANFEFR& danfe, const QString& pastaDoPdf) {
    danfe.PathPDF = pastaDoPdf;
    danfe.FastFile.clear();
    leMargem("MargemInferior", danfe.MargemInferior);
    leMargem("MargemSuperior", danfe.MargemSuperior);
    leMargem("MargemEsquerda", danfe.MargemEsquerda);
    leMargem("MargemDireita", danfe.MargemDireita);
}

TRespTecConf tokenDoResponsavel(bool producao) {
    constexpr char arquivo[] = "PafEcf.ini", secao[] = "REPONSAVEL_TECNICO";
    const QString chave = producao ? "CSRT_PRODUCAO" : "CSRT_HOMOLOGACAO";
    const int numero = LeIni(arquivo, secao, "ID_" + chave).toInt(), usual = producao ? 3 : 2;
    return {.IdCSRT = numero > 0 ? numero : usual, .CSRT = leSegredo(arquivo, secao, chave)};
}

}  // namespace

TFiscNFe& ConfiguraEmissor() {
    TFiscNFe& nfe = FiscNFe1();
    nfe.NotasFiscais.Clear();
    nfe.EventoNFe.Evento.Clear();
    sessao().entraNaEmpresa(sessao().iEmp);  // state and CNPJ may have been mended since the login
    ConfiguraNFe(nfe);
    ConfiguracoesNFe& conf = nfe.Configuracoes;
    conf.RespTec = tokenDoResponsavel(conf.WebServices.Ambiente == taProducao);
    if (!escolhasDaNota.nfeDoEmissor) return nfe;

    const PastasDeDocumentos pastas = pastasDoEmissor(sessao().sCNPJEmpresa);
    conf.WebServices.UF = sessao().sUFEmpresa;
    conf.Geral.Salvar = false;
    conf.Geral.ForcarGerarTagRejeicao938 = fgtSempre;
    conf.Arquivos = pastas.arquivos;
    configuraDanfe(Danfe(), pastas.pdf);
    return nfe;
}
