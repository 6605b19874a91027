#include "consumidor.h"

#include "core/session/recusa.h"
#include "platform/base/texto.h"
#include "pos/counter/sale/grava_venda.h"

namespace pos {

Linha padroesDoClienteNovo() {
    return {{"COD_PAIS", 1058}, {"PAIS", "BRASIL"}, {"COD_CLA", 1}, {"COD_CON", 1}, {"ATIVO_CLI", "S"},
        {"DATACADASTRO_CLI", QDate::currentDate()}, {"IMP_SALDO_PENDENTE_CLI", "S"}, {"TIPO_CREDITO_CLI", "PR"}, {"CONTROLAR_LIMITE", "S"},
        {"BLOQUEADO_CLI", "N"}};
}

ConsumidorDoCupom consumidorDoCliente(int codigo) {
    Linha cliente;
    comErro("Erro ao buscar os dados do cliente", [&] {
        cliente = leLinha("SELECT NOME_CLI, ENDRES_CLI, CIDRES_CLI, ESTRES_CLI, CNPJ_CLI FROM CLIENTE WHERE COD_CLI = :C", {{"C", codigo}});
    });
    const auto coluna = [&](const char* nome) { return cliente[nome].texto().trimmed(); };
    const QString documento = coluna("CNPJ_CLI");
    const bool temDocumento = !soDigitos(documento).remove(u'0').isEmpty() && documento != semDocumento;
    const bool temEndereco = !coluna("ENDRES_CLI").isEmpty();
    return {temDocumento ? documento : "", coluna("NOME_CLI"),
        temEndereco ? coluna("ENDRES_CLI") + " - " + coluna("CIDRES_CLI") + "- " + coluna("ESTRES_CLI") : ""};
}

void poeConsumidorNaVenda(const ConsumidorDoCupom& consumidor) {
    VendaAberta& venda = DM.vendaParaMudar();
    venda.sNomeClienteVenda = consumidor.nome;
    venda.sEnderecoClienteVenda = consumidor.endereco;
    venda.sDocumentoClienteVenda = consumidor.documento.isEmpty() ? semDocumento : consumidor.documento;
}

void guardaConsumidorDaVenda() {
    // The row of a sale that was sent to the authority says what was sent; its next close writes it anew.
    if (DM.venda.iCodVenda == 0 || DM.venda.bEmissaoTentada) return;
    comErro("Erro ao Atualizar a Venda", [] {
        escreve([](Transacao& t) {
            exigeVendaAberta(t, DM.venda);
            GravaConsumidorVenda(t, DM.venda);
        });
    });
}

}  // namespace pos
