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

Valor cadastra(Transacao& t, OrcamentoDoArquivo& orcamento, const QString& tabela, const char* chave, const Linha& valores) {
    const Valor codigo = insereComPrxcod(t, tabela, chave, valores)[chave];
    orcamento.cadastros.push_back({tabela, Linha{{chave, codigo}}});
    return codigo;
}

int clienteDe(Transacao& t, OrcamentoDoArquivo& orcamento, const ArquivoDeVenda::Cliente& cliente) {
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
    return cadastra(t, orcamento, "CLIENTE", "COD_CLI", novo.junta(padroesDoClienteNovo())).inteiro();
}

Valor unidadeDe(Transacao& t, OrcamentoDoArquivo& orcamento, const QString& descricao) {
    const Linha unidade = textosQueCabem(t, "UNIDADE_MEDIDA", {{"DESCRICAO", descricao.isEmpty() ? "UN" : descricao}});
    const Valor codigo = t.valor("SELECT MIN(CODIGO) FROM UNIDADE_MEDIDA WHERE DESCRICAO = :DESCRICAO", unidade);
    return codigo.nulo() ? cadastra(t, orcamento, "UNIDADE_MEDIDA", "CODIGO", unidade) : codigo;
}

Valor produtoDe(Transacao& t, OrcamentoDoArquivo& orcamento, const ArquivoDeVenda::Item& item, const Linha& parametros) {
    const Linha barras{{"CODIGO_BARRA_PRO", item.barras}};
    const Valor achado = t.valor("SELECT MIN(COD_PRO) FROM PRODUTO WHERE CODIGO_BARRA_PRO = :CODIGO_BARRA_PRO", barras);
    if (!achado.nulo()) return achado;

    if (!t.linha("SELECT 1 FROM PRODUTO_EMBALAGENS WHERE CODIGO_BARRA = :CODIGO_BARRA_PRO", barras).vazia())
        throw Erro("O código " + item.barras + " é o de uma embalagem, não o de um produto");
    if (item.descricao.isEmpty()) throw Erro("Produto sem Descrição");
    if (parametros["PADROES_ICMS_D"].nulo() || parametros["PADROES_ICMS_F"].nulo())
        throw Erro("Informe nos parâmetros da empresa os grupos de ICMS padrão de um produto novo.");
    const Valor unidade = unidadeDe(t, orcamento, item.unidade);
    Linha novo = textosQueCabem(t, "PRODUTO", {{"NOME_PRO", item.descricao}, {"DESC_CUPOM", item.descricao}});
    novo.junta(barras).junta(tributacaoDaEmpresa(parametros));
    novo.junta({{"VALOR_PRO", item.preco}, {"PRECO_PRAZO_PRO", item.preco}, {"CODIGO_UNIDADE_ENTRADA", unidade},
        {"CODIGO_UNIDADE_SAIDA", unidade}});
    return cadastra(t, orcamento, "PRODUTO", "COD_PRO", novo);
}

// The window of the instalments begins with the quote's sale type, and needs one that has some.
int tipoDeVenda(const ArquivoDeVenda& arquivo) {
    const bool aPrazo =
        arquivo.formas.empty() ? !arquivo.emDinheiro : std::ranges::count(arquivo.formas, QString("PR"), &TFormasC::Tipo) > 0;
    return aPrazo && DM.terminal.iTipoVendaPrazo > 0 ? DM.terminal.iTipoVendaPrazo : DM.terminal.iTipoVendaPadrao;
}

}  // namespace

OrcamentoDoArquivo gravaOrcamentoDoArquivo(const ArquivoDeVenda& arquivo) {
    const Linha parametros = parametrosDaEmpresa();
    OrcamentoDoArquivo orcamento;
    escreve([&](Transacao& t) {
        orcamento = {};
        int cliente = 0;
        naLinha(arquivo.cliente.linha, [&] { cliente = clienteDe(t, orcamento, arquivo.cliente); });
        const Linha gravado = t.procedimento("SP_INSERT_ORCAMENTO",
            {QDate::currentDate(), cliente, tipoDeVenda(arquivo), sessao().iEmp, DM.terminal.iCodVendedorCaixa, sessao().iCaixa});
        orcamento.codigo = gravado["CODIGO"].inteiro();
        const Currency dosItens = arquivo.totalLiquido(DM.terminal.bTruncar) + arquivo.desconto;
        const Linha totais{{"TOTAL", dosItens}, {"DESCONTO", arquivo.desconto}};
        t.altera(
            "ORCAMENTO", textosQueCabem(t, "ORCAMENTO", {{"AUXILIAR", arquivo.auxiliar}}).junta(totais), {{"CODIGO", orcamento.codigo}});
        for (int ordem = 0; const ArquivoDeVenda::Item& item : arquivo.itens)
            naLinha(item.linha, [&] {
                const Linha produto{{"COD_PRO", produtoDe(t, orcamento, item, parametros)}};
                const bool novo = std::ranges::count(orcamento.cadastros, std::pair(QString("PRODUTO"), produto)) > 0;
                t.insere("ITENS_ORCAMENTO", Linha(produto).junta({{"CODIGO", orcamento.codigo}, {"ORDEM", ++ordem},
                                                {"COD_EMP", sessao().iEmp}, {"QUANT", item.quantidade}, {"VALOR", item.preco},
                                                {"DESCONTO", item.desconto}, {"PRODUTO_NOVO", novo ? "S" : "N"}}));
            });
    });
    return orcamento;
}

void descartaOrcamentoDoArquivo(const OrcamentoDoArquivo& orcamento) {
    escreve([&](Transacao& t) {
        t.procedimento("EXIGE_DOCUMENTO_LIVRE", {"O", orcamento.codigo});  // its sale may have been stored although the answer was lost
        t.exclui("ORCAMENTO", {{"CODIGO", orcamento.codigo}});
        for (auto novo = orcamento.cadastros.rbegin(); novo != orcamento.cadastros.rend(); ++novo) t.exclui(novo->first, novo->second);
    });
}

}  // namespace pos
