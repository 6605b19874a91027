#include "tributacao_padrao.h"

#include "core/routines/codigos_do_produto.h"

namespace {

constexpr int simplesNacional = 0, lucroPresumido = 2;

struct Destino {
    Valor grupo, cst, cfop;
};

// Taxpayers and final consumers begin alike.
Linha tributacao(const Destino& noEstado, const Destino& fora, const QString& csosn = "102") {
    Linha colunas{{"ORIG", 0}, {"CSOSN", csosn}};
    for (const QByteArray sufixo : {"CONT_EST", "CF_EST", "CONT_FORA", "CF_FORA"}) {
        const Destino& destino = sufixo.endsWith("EST") ? noEstado : fora;
        colunas.poe("ICMS_" + sufixo, destino.grupo).poe("CST_" + sufixo, destino.cst).poe("CFOP_VENDAS_" + sufixo, destino.cfop);
    }
    return colunas;
}

Linha vendaComum(GruposTributados grupos, const char* cst) { return tributacao({grupos.noEstado, cst, 5102}, {grupos.fora, cst, 6102}); }

}  // namespace

Linha tributacaoDaEmpresa(const Linha& parametros) {
    const auto destino = [&](const QByteArray& sufixo) {
        const Valor& cst = parametros["PADROES_CST_" + sufixo];
        return Destino{parametros["PADROES_ICMS_" + sufixo], cst.vazio() ? cst : cstComOrigem(cst.texto().trimmed()),
            parametros["PADROES_CFOP_" + sufixo]};
    };
    return tributacao(destino("D"), destino("F"), csosnDaVenda(parametros["PADROES_CFOP_D"].inteiro()))
        .junta({{"CST_IPI", "53"}, {"CST_PIS", "07"}, {"CST_COFINS", "07"}, {"ISENTO_PIS_COFINS_PRO", "S"}});
}

Linha aliquotasDaEmpresa(const Linha& parametros) {
    Linha aliquotas;
    for (const char* coluna : {"ALIQUOTA_PIS", "ALIQUOTA_COFINS", "ALIQUOTA_IR", "ALIQUOTA_CSLL", "ALIQUOTA_OUTRAS"})
        aliquotas.poe(coluna, parametros[coluna]);
    return aliquotas;
}

bool regimePermitido(Regime regime, int tipoDaEmpresa) {
    return regime != (tipoDaEmpresa == simplesNacional ? Regime::Tributado : Regime::Outros);
}

Linha tributacaoDoRegime(Regime regime, int tipoDaEmpresa, bool producaoPropria, GruposTributados tributados) {
    if (regime == Regime::Substituicao) {
        Linha colunas = tributacao({1, "060", 5405}, {1, "060", 6403}, "500");
        return producaoPropria ? colunas.poe("ST_CONT_EST", "S") : colunas;
    }
    if (regime == Regime::Isento) return vendaComum({2, 2}, "040");
    if (regime == Regime::Outros) return vendaComum({8, 8}, "090");
    const bool presumido = tipoDaEmpresa == lucroPresumido;
    return vendaComum(tributados, "000").junta({{"CST_PIS", presumido ? "70" : "07"}, {"CST_COFINS", presumido ? "49" : "07"}});
}
