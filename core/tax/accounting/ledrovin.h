#pragma once

// The functions of the accounting library. Texts end with a zero; moments are "yyyy-mm-dd hh:nn:ss".
// `resultado` is the caller's, with room for `tamanhoDoResultado` characters.
namespace ledrovin {

inline constexpr int tamanhoDoResultado = 4096;
using Texto = const char16_t*;

extern "C" {
void ValidaGeraTokenIni(char16_t* resultado, Texto empresa, int reservado);
void AddOrUpdateNota(char16_t* resultado, Texto token, Texto chave, Texto serie, Texto cnpj, int tipo, int numero, int modelo,
    Texto emissao, Texto registro, Texto arquivo);
void EnviaXmlTidHTTP(char16_t* resultado, Texto empresa, Texto arquivo);
void ConsultaIntegraApiTidHTTP(char16_t* resultado, Texto empresa, Texto id);
void GetNotaChave(char16_t* resultado, Texto token, Texto chave);
void AddCceBV(char16_t* resultado, Texto empresa, Texto serie, Texto chave, Texto cnpj, int numero, Texto registro, int sequencia,
    Texto correcao, Texto arquivo);
void ConfiguraApiTrv(const char* empresa);
void Configura(const char* empresa);
}

}  // namespace ledrovin
