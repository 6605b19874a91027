#include "orcamento_do_arquivo.h"

#include "catalog/tax-codes/tributacao_padrao.h"
#include "core/common/address/documento_do_cliente.h"
#include "core/routines/rotinas_de_texto.h"
#include "platform/base/digitos.h"
#include "pos/core/dm_pdv.h"
#include "pos/counter/clients/consumidor.h"

namespace pos {

namespace {

// The other program does not know how long our columns are.
Linha textosQueCabem(Transacao& t, const QString& tabela, const Linha& textos) {
    Linha cortados;
    for (const QByteArray& coluna : textos.nomes())
        cortados.poe(coluna, textos[coluna].texto().left(t.banco().estrutura(tabela).campo(coluna)->tamanho));
    return cortados;
}

int clienteDe(Transacao& t, const ArquivoDeVenda::Cliente& cliente) {
    const QString digitos = EliminaCaracter(cliente.documento).trimmed(), documento = formataCpfCnpj(digitos);
    if (digitos.count('0') == digitos.size() || documento == semDocumento) return DM.terminal.iCodClientePadrao;
    const Valor achado = t.valor("SELECT MIN(COD_CLI) FROM CLIENTE WHERE CNPJ_CLI IN (:DOCUMENTO, :DIGITOS)",
        {{"DOCUMENTO", documento}, {"DIGITOS", digitos.left(18)}});
    if (!achado.nulo()) return achado.inteiro();

    const bool confereDigitos = t.valor("SELECT VALIDA_CPFCNPJ FROM EMPRESA WHERE COD_EMP = :CODEMP", doCaixa()).sim();
    if (const QString recusa = recusaDoDocumento(digitos, false, confereDigitos); !recusa.isEmpty()) throw Erro(recusa);
    if (cliente.nome.isEmpty()) throw Erro("Cliente sem nome");
    Linha novo = textosQueCabem(t, "CLIENTE",
        {{"CNPJ_CLI", documento}, {"FJ_CLI", digitos.size() > 13 ? "J" : "F"}, {"NOME_CLI", cliente.nome}, {"NOME_FANTASIA", cliente.nome},
            {"ENDRES_CLI", cliente.endereco}, {"NUMRES_CLI", cliente.numero}, {"BAIRES_CLI", cliente.bairro},
            {"CIDRES_CLI", cliente.cidade}, {"ESTRES_CLI", cliente.estado}});
    novo.poe(
        "CODIGO_IBGE", t.valor("SELECT MIN(CODIGO_MUNICIPIO) FROM MUNICIPIOS WHERE DESCRICAO = :CIDRES_CLI AND UF = :ESTRES_CLI", novo));
    return insereComPrxcod(t, "CLIENTE", "COD_CLI", novo.junta(padroesDoClienteNovo()))["COD_CLI"].inteiro();
}

Valor unidadeDe(Transacao& t, const QString& descricao) {
    const Linha unidade = textosQueCabem(t, "UNIDADE_MEDIDA", {{"DESCRICAO", descricao.isEmpty() ? "UN" : descricao}});
    const Valor codigo = t.valor("SELECT MIN(CODIGO) FROM UNIDADE_MEDIDA WHERE DESCRICAO = :DESCRICAO", unidade);
    return codigo.nulo() ? insereComPrxcod(t, "UNIDADE_MEDIDA", "CODIGO", unidade)["CODIGO"] : codigo;
}

Valor produtoDe(Transacao& t, const ArquivoDeVenda::Item& item, const Linha& parametros) {
    const Linha barras{{"CODIGO_BARRA_PRO", item.barras}};
    const Valor achado = t.valor("SELECT MIN(COD_PRO) FROM PRODUTO WHERE CODIGO_BARRA_PRO = :CODIGO_BARRA_PRO", barras);
    if (!achado.nulo()) return achado;

    if (!t.linha("SELECT 1 FROM PRODUTO_EMBALAGENS WHERE CODIGO_BARRA = :CODIGO_BARRA_PRO", barras).vazia())
        throw Erro("O código " + item.barras + " é o de uma embalagem, não o de um produto");
    if (item.descricao.isEmpty()) throw Erro("Produto sem Descrição");
    if (parametros["PADROES_ICMS_D"].nulo() || parametros["PADROES_ICMS_F"].nulo())
        throw Erro("Informe nos parâmetros da empresa os grupos de ICMS padrão de um produto novo.");
    const Valor unidade = unidadeDe(t, item.unidade);
    Linha novo = textosQueCabem(t, "PRODUTO", {{"NOME_PRO", item.descricao}, {"DESC_CUPOM", item.descricao}});
    novo.junta(barras).junta(tributacaoDaEmpresa(parametros));
    novo.junta({{"VALOR_PRO", item.preco}, {"PRECO_PRAZO_PRO", item.preco}, {"CODIGO_UNIDADE_ENTRADA", unidade},
        {"CODIGO_UNIDADE_SAIDA", unidade}});
    return insereComPrxcod(t, "PRODUTO", "COD_PRO", novo)["COD_PRO"];
}

// The window of the instalments begins with the quote's sale type, and needs one that has some.
int tipoDeVenda(const ArquivoDeVenda& arquivo) {
    const bool aPrazo =
        arquivo.formas.empty() ? !arquivo.emDinheiro : std::ranges::count(arquivo.formas, QString("PR"), &TFormasC::Tipo) > 0;
    return aPrazo && DM.terminal.iTipoVendaPrazo > 0 ? DM.terminal.iTipoVendaPrazo : DM.terminal.iTipoVendaPadrao;
}

}  // namespace

int gravaOrcamentoDoArquivo(const ArquivoDeVenda& arquivo) {
    const Linha parametros = parametrosDaEmpresa();
    int codigo = 0;
    escreve([&](Transacao& t) {
        int cliente = 0;
        naLinha(arquivo.cliente.linha, [&] { cliente = clienteDe(t, arquivo.cliente); });
        const Linha orcamento = t.procedimento("SP_INSERT_ORCAMENTO",
            {QDate::currentDate(), cliente, tipoDeVenda(arquivo), sessao().iEmp, DM.terminal.iCodVendedorCaixa, sessao().iCaixa});
        codigo = orcamento["CODIGO"].inteiro();
        t.altera("ORCAMENTO",
            textosQueCabem(t, "ORCAMENTO", {{"AUXILIAR", arquivo.auxiliar}}).poe("TOTAL", arquivo.totalLiquido(DM.terminal.bTruncar)),
            {{"CODIGO", codigo}});
        for (int ordem = 0; const ArquivoDeVenda::Item& item : arquivo.itens)
            naLinha(item.linha, [&] {
                t.insere("ITENS_ORCAMENTO",
                    {{"CODIGO", codigo}, {"ORDEM", ++ordem}, {"COD_EMP", sessao().iEmp}, {"COD_PRO", produtoDe(t, item, parametros)},
                        {"QUANT", item.quantidade}, {"VALOR", item.preco}, {"DESCONTO", item.desconto}});
            });
    });
    return codigo;
}

void descartaOrcamentoDoArquivo(int orcamento) {
    escreve([&](Transacao& t) {
        t.procedimento("EXIGE_DOCUMENTO_LIVRE", {"O", orcamento});  // its sale may have been stored although the answer was lost
        for (const char* tabela : {"ITENS_ORCAMENTO", "ORCAMENTO"}) t.exclui(tabela, {{"CODIGO", orcamento}});
    });
}

}  // namespace pos
