#include "numero_gasto.h"

#include <QFileInfo>

#include "core/tax/nfe-settings/pastas_dos_documentos.h"
#include "fiscal/nfe-component/configuracoes_nfe.h"
#include "fiscal/nfe-component/inutilizacao_nfe.h"
#include "fiscal/nfe-model/access_key.h"
#include "platform/base/caminhos.h"
#include "pos/core/dm_pdv.h"

namespace pos {

// Each file is asked for by its name, which follows from the number: a busy shop's folder is too long to be listed with every sale.
// After a restore thousands of numbers may have to be skipped, so the latest month comes first.
bool numeroGasto(int serie, int numero) {
    const QString& cnpj = DM.terminal.sCNPJPasta;
    const int uf = UFtoCUF(DM.terminal.sUFEmpresa), cNF = codigoDoNumero(serie, numero);
    const TArquivosConf pastas = pastasDoPdv(cnpj).arquivos;
    const auto doAno = [](const QString& pasta, int ano) { return caminho(pasta + '/' + QString::number(ano) + '/'); };
    const QDate hoje = agoraNoEstado(DM.terminal.sUFEmpresa).date();
    const int anoPassado = hoje.year() - 1;
    for (QDate mes(hoje.year(), hoje.month(), 1); mes.year() >= anoPassado; mes = mes.addMonths(-1))
        for (const TFiscTipoEmissao emissao : {teNormal, teOffLine}) {
            const QString chave = GerarChaveAcesso(uf, mes, cnpj, serie, numero, codigo(emissao).toInt(), cNF, 65);
            const QString arquivo = doAno(pastas.PathNFe, mes.year()) + nomeDoArquivoDaNota(chave);
            if (QFileInfo::exists(arquivo) && leArquivo(arquivo).contains("</nfeProc>")) return true;
        }
    for (const int ano : {hoje.year(), anoPassado}) {
        const TInutNFe inutilizacao{
            .cUF = uf, .ano = ano % 100, .CNPJ = cnpj, .Modelo = 65, .Serie = serie, .nNFIni = numero, .nNFFin = numero};
        if (QFileInfo::exists(doAno(pastas.PathInu, ano) + inutilizacao.ID() + "-procInutNFe.xml")) return true;
    }
    return false;
}

}  // namespace pos
