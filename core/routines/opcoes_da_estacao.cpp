#include "opcoes_da_estacao.h"

#include "platform/base/ini.h"

namespace {

constexpr char secao[] = "ConfiguracaoLocal";

QString chaveCompletada(const QString& chave, const QString& padrao) {
    if (LeIni(iniDaEstacao, secao, chave).isEmpty()) GravaIni(iniDaEstacao, secao, chave, padrao);
    return LeIni(iniDaEstacao, secao, chave).toUpper();
}

}  // namespace

OpcoesDaEstacao opcoesDaEstacao() {
    const QString versaoNFe = LeIni(iniDaEstacao, secao, "VersaoNFe");
    return {.ExcluirVendas = LeIni(iniDaEstacao, secao, "EXCLUIRVENDAS") == "S",
        .AtivaLavanderia = chaveCompletada("LAVANDERIA", "N") == "S",
        .AtivaConserto = chaveCompletada("CONSERTO", "N") == "S",
        .ControlaEstoqueOS = chaveCompletada("OS_SEM_ESTOQUE", "S") == "N",
        .VersaoNFe = versaoNFe.isEmpty() ? "200" : versaoNFe};
}
