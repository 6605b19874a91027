#include "nota_em_papel.h"

#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "formularios.h"
#include "nfe-issuer/invoice/dados_da_nota.h"
#include "platform/base/texto.h"

namespace {

constexpr char dinheiro[] = "#,##0.00";
constexpr int linhaDaNatureza = 10, colunaDoNumero = 122;
constexpr EstiloDoTexto destaque{.negrito = true, .expandido = true};

struct DadosDoPapel : NotaEmMemoria {
    Linha destinatario = {}, transportadora = {};
    Tabela cfops = {}, vencimentos = {};
    bool simplesNacional = false;
};

DadosDoPapel leDados(int codNF) {
    Transacao t(*sessao().banco);
    DadosDoPapel dados{leNota(t, codNF)};
    const Linha& nota = dados.cabecalho;
    dados.destinatario = destinatarioDaNota(t, nota);
    dados.transportadora = t.linha("SELECT * FROM TRANSPORTADORA WHERE COD_TRA = :COD_TRA", nota);
    dados.cfops = t.consulta(
        "SELECT DISTINCT I.COD_CFO, C.NOME_CFO FROM ITENS_NOTA_FISCAL I LEFT JOIN CFOP C ON C.COD_CFO = I.COD_CFO "
        "WHERE I.COD_NF = :COD_NF ORDER BY 1",
        nota);
    dados.vencimentos = t.consulta("SELECT VENCTO_CTR, VALOR_CTR FROM CONTAS_RECEBER WHERE COD_VENDA = :COD_VENDA ORDER BY 1", nota);
    dados.simplesNacional = t.valor("SELECT TIPO_EMP FROM EMPRESA WHERE COD_EMP = :COD_EMP", nota).inteiro() == 0;
    return dados;
}

QString sePositivo(const Valor& valor, QStringView mascara) { return valor.moeda() > 0 ? valor.formata(mascara) : QString(); }

struct PaginaDaNota {
    TextoImpresso& papel;
    const Formulario& formulario;
    const DadosDoPapel& dados;
    int pagina, paginas;
    const Linha& nota = dados.cabecalho;

    bool ultima() const { return pagina == paginas; }

    // No text runs into the box beside it.
    void fila(const Formulario::Fila& onde, const std::vector<Valor>& valores) {
        for (size_t i = 0; i < valores.size(); ++i) {
            const int largura = i + 1 < valores.size() ? onde.colunas[i + 1] - onde.colunas[i] - 1 : papel.colunas;
            papel.poe(onde.linha, onde.colunas[i], valores[i].texto().trimmed().left(largura));
        }
    }

    void topo() {
        const Formulario& f = formulario;
        const QString numero = comZeros(nota["NUMERO_NOTA_NF"].inteiro(), 6) + (paginas > 1 ? '/' + QString::number(pagina) : "");
        papel.poe(f.linhaDoTopo, ehDeEntrada(tipoDaNota(nota)) ? f.colunaDaEntrada : f.colunaDaSaida, "XX");
        papel.poe(f.linhaDoTopo, paginas > 1 ? f.numeroComPagina : colunaDoNumero, numero, destaque);
        papel.poe(f.linhaDoPe, f.colunaDoPe, numero, destaque);
        QStringList codigos;
        for (const Linha& cfop : dados.cfops) codigos << cfop["COD_CFO"].texto();
        if (!codigos.isEmpty()) fila({linhaDaNatureza, {1, f.colunaDosCfops}}, {dados.cfops[0]["NOME_CFO"], codigos.join(u'/')});
    }

    void destinatario() {
        const Linha& parte = dados.destinatario;
        const QString codigo = nota[nota["COD_CLI"].sim() ? "COD_CLI" : "COD_FOR"].texto() + '-';
        const QString nome = (formulario.comCodigoEVencimentos ? codigo : "") + parte["NOME"].texto().trimmed();
        const QString rua = parte["ENDERECO"].texto().trimmed() + ", " + parte["NUMERO"].texto();
        fila(formulario.nome, {nome, parte["DOCUMENTO"], nota["DATA_EMISSAO_NF"]});
        fila(formulario.endereco, {rua, parte["BAIRRO"], parte["CEP"], nota["DATA_SAIDA_NF"]});
        fila(formulario.cidade, {parte["CIDADE"], parte["TELEFONE"], parte["UF"], parte["INSCRICAO_DA_NFE"], nota["HORA_SAIDA_NF"]});
    }

    void item(int linha, const Linha& item) {
        const Formulario::Item& c = formulario.item;
        const auto aliquota = [&](const char* coluna) {
            return item[coluna].moeda() > 0 ? Valor(item[coluna].decimal().trunca(0)) : Valor();
        };
        const std::pair<int, Valor> textos[] = {{c.codigo, item["COD_PRO"]}, {c.nome, item["NOME_PRO"].texto().left(c.letrasDoNome)},
            {c.cfop, item["COD_CFO"]}, {c.classificacao, item["CLASSIFICACAO_FISCAL"]}, {c.cst, item["CST"]},
            {c.unidade, item["UNIDADE"].texto().left(c.quantidade - c.unidade)}, {c.icms, aliquota("ALIQ")}, {c.ipi, aliquota("ALIQ_IPI")}};
        for (const auto& [coluna, valor] : textos)
            if (coluna) papel.poe(linha, coluna, valor.texto());
        papel.poeValor(linha, c.quantidade, c.mascaraDaQuantidade, item["QUANT"]);
        papel.poeValor(linha, c.unitario, dinheiro, item["UNIT"]);
        papel.poeValor(linha, c.total, dinheiro, brutoDoItem(item));
    }

    void itens() {
        const int primeiro = (pagina - 1) * formulario.itensPorPagina;
        const int quantos = std::min(formulario.itensPorPagina, int(dados.itens.size()) - primeiro);
        for (int i = 0; i < quantos; ++i) item(formulario.primeiroItem + i, dados.itens[primeiro + i]);
        if (!ultima() || nota["DESCONTO_NF"].moeda() <= 0) return;
        papel.poe(formulario.primeiroItem + quantos, formulario.rotuloDoDesconto, "Desconto");
        papel.poeValor(formulario.primeiroItem + quantos, formulario.valorDoDesconto, dinheiro, -nota["DESCONTO_NF"].moeda());
    }

    void totais(int linha, const QByteArrayList& campos, int ocultos = 0) {
        for (int i = 0; i < campos.size(); ++i) {
            const int coluna = formulario.impostos.colunas[i];
            const bool principal = i + 1 == campos.size();
            if (!ultima())
                papel.poe(linha, coluna - principal, "*************");
            else if (i < ocultos)
                papel.poe(linha, coluna, "XXXXXXXX");
            else
                papel.poeValor(
                    linha, coluna, "#,###,##0.00", nota[campos[i]].moeda(), {.negrito = true, .porPolegada = principal ? 10 : 17});
        }
    }

    void transporte() {
        if (const Linha& t = dados.transportadora; !t.vazia()) {
            fila(formulario.transportadora, {t["NOME_TRA"], nota["FRETE_CONTA_NF"], t["PLACA_TRA"], t["UF_PLACA_TRA"], t["CNPJ_TRA"]});
            fila(formulario.enderecoDaTransportadora, {t["END_TRA"], t["CID_TRA"], t["EST_TRA"], t["INSC_TRA"]});
        }
        fila(formulario.volumes, {sePositivo(nota["QUANTIDADE_NF"], u"0"), nota["ESPECIE_NF"], nota["MARCA_NF"], nota["NUMERO_NF"],
                                     sePositivo(nota["PESO_BRUTO_NF"], u",#0.00"), sePositivo(nota["PESO_LIQUIDO_NF"], u",#0.00")});
    }

    void informacoes() {
        int linha = formulario.informacoes;
        if (const QString texto = nota["INF_COMPL_NF"].texto().remove(u'\r'); !texto.isEmpty())
            for (const QString& trecho : texto.split(u'\n')) papel.poe(linha++, 1, trecho);
        if (!formulario.comCodigoEVencimentos || dados.vencimentos.vazia()) return;
        papel.poe(linha++, 2, "Vencimento");
        for (const Linha& conta : dados.vencimentos)
            papel.poe(linha++, 2, conta["VENCTO_CTR"].texto() + "   " + conta["VALOR_CTR"].moeda().formata());
    }

    void compoe() {
        topo();
        destinatario();
        itens();
        totais(formulario.impostos.linha,
            {"BASE_CALCULO_ICMS_NF", "VALOR_ICMS_NF", "BASE_SUBST_NF", "VALOR_SUBST_NF", "VALOR_TOTAL_PROD_NF"},
            formulario.ocultaIcmsDoSimples && dados.simplesNacional ? 2 : 0);
        totais(formulario.linhaDasDespesas, {"VALOR_FRETE_NF", "VALOR_SEGURO_NF", "OUTRAS_DESPESAS_NF", "VALOR_IPI_NF", "VALOR_TOTAL_NF"});
        transporte();
        if (ultima()) informacoes();
    }
};

}  // namespace

TextoImpresso notaEmPapel(int codNF) {
    const int indice = parametrosDaEmpresa()["INDICE_NOTA_FISCAL"].inteiro();
    exige(indice >= 1 && indice <= std::ssize(formularios),
        QString("A nota não foi impressa: o leiaute %1 não existe. Escolha um de 1 a 4 nos parâmetros da empresa.").arg(indice));
    const Formulario& formulario = formularios[indice - 1];
    const DadosDoPapel dados = leDados(codNF);

    TextoImpresso papel("Nota Fiscal");
    papel.linhasPorPagina = 88;
    papel.colunas = 140;
    papel.linhasPorPolegada = 8;
    papel.caracteresPorPolegada = 17;
    const int paginas = std::max(1, (int(dados.itens.size()) + formulario.itensPorPagina - 1) / formulario.itensPorPagina);
    for (int pagina = 1; pagina <= paginas; ++pagina) {
        if (pagina > 1) papel.novaPagina();
        PaginaDaNota{papel, formulario, dados, pagina, paginas}.compoe();
    }
    return papel;
}

void ImprimeNotaFiscal(int codNF) {
    if (!notaEmPapel(codNF).imprime({.visualiza = true})) return;
    comErro("Erro ao atualizar a nota fiscal", [&] {
        escreve([&](Transacao& t) { t.altera("NOTA_FISCAL", {{"NOTA_IMPRESSA", "S"}}, {{"COD_NF", codNF}}); });
    });
}
