#include "responsavel_tecnico.h"

#include "platform/base/ini.h"

namespace {

constexpr char arquivo[] = "PafEcf.ini", secao[] = "REPONSAVEL_TECNICO";

QString leECompleta(const QString& chave, const QString& padrao = "") {
    const QString ausente = "\n";  // no value can be this
    if (LeIni(arquivo, secao, chave, ausente) == ausente) GravaIni(arquivo, secao, chave, padrao);
    return LeIni(arquivo, secao, chave);
}

}  // namespace

TResponsavelTecnico CarregaDadosResponsavelTecnico() {
    return {.Ativar = leECompleta("ATIVAR", "S") == "S",
        .CNPJ = leECompleta("CNPJ"),
        .NomeContato = leECompleta("NOME_CONTATO"),
        .Email = leECompleta("EMAIL_CONTATO"),
        .Telefone = leECompleta("TELEFONE_CONTATO")};
}
