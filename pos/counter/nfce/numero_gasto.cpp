#include "numero_gasto.h"

#include <QFileInfo>

#include "core/tax/nfe-settings/pastas_dos_documentos.h"
#include "documento_nfce.h"
#include "fiscal/nfe-component/configuracoes_nfe.h"
#include "fiscal/nfe-component/inutilizacao_nfe.h"
#include "fiscal/nfe-model/access_key.h"
#include "platform/base/caminhos.h"
#include "pos/core/dm_pdv.h"

namespace pos {

// Each file is asked for by its name, which follows from the number: a busy shop's folder is too long to be listed with every sale.
bool numeroGasto(int serie, int numero) {
    const QString& cnpj = DM.terminal.sCNPJPasta;
    const int uf = UFtoCUF(DM.terminal.sUFEmpresa), cNF = codigoNumericoDaNFCe(serie, numero);
    const TArquivosConf pastas = pastasDoPdv(cnpj).arquivos;
    const int esteAno = agoraNoEstado(DM.terminal.sUFEmpresa).date().year();
    for (const int ano : {esteAno, esteAno - 1}) {
        const auto doAno = [&](const QString& pasta) { return caminho(pasta + '/' + QString::number(ano) + '/'); };
        const TInutNFe inutilizacao{
            .cUF = uf, .ano = ano % 100, .CNPJ = cnpj, .Modelo = 65, .Serie = serie, .nNFIni = numero, .nNFFin = numero};
        if (QFileInfo::exists(doAno(pastas.PathInu) + inutilizacao.ID() + "-procInutNFe.xml")) return true;
        const QString autorizadas = doAno(pastas.PathNFe);
        for (int mes = 1; mes <= 12; ++mes)
            for (const TFiscTipoEmissao emissao : {teNormal, teOffLine}) {
                const QString chave = GerarChaveAcesso(uf, {ano, mes, 1}, cnpj, serie, numero, codigo(emissao).toInt(), cNF, 65);
                const QString arquivo = autorizadas + nomeDoArquivoDaNota(chave);
                if (QFileInfo::exists(arquivo) && leArquivo(arquivo).contains("</nfeProc>")) return true;
            }
    }
    return false;
}

}  // namespace pos
