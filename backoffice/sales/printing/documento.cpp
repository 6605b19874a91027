#include "documento.h"

namespace vendas {

Relatorio documentoDaEmpresa(const QString& modelo, const Linha& empresa) {
    static constexpr std::pair<const char*, const char*> variaveis[] = {{"razao_emp", "RAZAO_EMP"}, {"cnpj_emp", "CNPJ_EMP"},
        {"endereco_emp", "END_EMP"}, {"numero_emp", "NUMERO_EMP"}, {"bairro_emp", "BAI_EMP"}, {"cep_emp", "CEP_EMP"},
        {"cid_emp", "CID_EMP"}, {"estado_emp", "EST_EMP"}, {"tel_emp", "TEL_EMP"}, {"fax_emp", "FAX_EMP"}, {"logo", "LOGO"}};
    Relatorio documento(modelo);
    for (const auto& [variavel, coluna] : variaveis) documento.variavel(variavel, empresa[coluna]);
    return documento;
}

}  // namespace vendas
