#include "mapeamento.h"

#include "fiscal/sped-contribuicoes/contribuicoes_codigos.h"
#include "fiscal/sped-efd/efd_codigos.h"
#include "fiscal/sped-engine/sped_checagens.h"
#include "platform/base/caminhos.h"

namespace livros {

using namespace sped::fiscal;

namespace {

bool umDe(const QString& codigo, const char* lista) { return QString::fromLatin1(lista).split(u' ').contains(codigo); }

QString nomeDe(const DocumentoFiscal& documento) {
    if (!documento.proprio) return QString("Entrada %1 (nota \"%2\")").arg(documento.linha["COD_ENT"].texto(), documento.numero);
    return QString("%1 %2, série %3,").arg(documento.modelo == u"65" ? "NFC-e" : "Nota fiscal", documento.numero, documento.serie);
}

// Empty for an NFC-e that was given up before the authority had it.
QString porQuePendente(const DocumentoFiscal& documento) {
    if (documento.modelo != u"65") return "não foi transmitida";
    const Linha& venda = documento.linha;
    if (venda["OFFLINE"].sim()) return "não foi transmitida";
    if (!venda["CANCELADA_VEN"].sim()) return "não tem protocolo de autorização";
    return venda["NFCE_PROTOCOLO"].vazio() ? "" : "a venda foi cancelada, mas a NFC-e continua autorizada";
}

bool cabeNoC100(const DocumentoFiscal& documento) {
    return documento.modelo == u"65" ? !documento.entrada : umDe(documento.modelo, "55 01 1B 04");
}

Contribuicao conferida(Contribuicao tributo, bool entrada) {
    if (sped::contribuicoes::StrToCstPis(tributo.CST).isEmpty()) tributo.CST = "01";
    return entrada && tributo.CST.toInt() < 50 ? Contribuicao{"98"} : tributo;
}

}  // namespace

QString semPontuacao(const Valor& valor) {
    return valor.texto().removeIf([](QChar letra) { return !letra.isLetterOrNumber(); });
}

QString inscricaoDe(const Valor& valor) {
    const QString inscricao = semPontuacao(valor);
    return inscricao.startsWith("ISENT", Qt::CaseInsensitive) ? QString() : inscricao;
}

QString unidadeDe(const QString& descricao) { return descricao.left(6).trimmed(); }

QString tipoDoItem(const Linha& produto, const QString& padrao) {
    const QString tipo = produto["EFD_TIPO"].texto();
    return umDe(tipo, "00 01 02 03 04 05 06 07 08 09 10 99") ? tipo : padrao;
}

QString situacaoDoIcms(const QString& CST) {
    const bool normal = umDe(CST.left(1), "0 1 2") && umDe(CST.mid(1), "00 10 20 30 40 41 50 51 60 70 90");
    return normal || umDe(CST, "101 102 103 201 202 203 300 400 500 900") ? CST : QString();
}

void iniciaArquivo(sped::TFiscSPED& arquivo, const PedidoDeSped& pedido) {
    arquivo.OnError = [&](const QString& aviso) { pedido.relata(Andamento::Checagem, aviso); };
    if (pedido.inicio > QDate::currentDate()) pedido.relata(Andamento::Pendencia, periodoPorComecar);
    arquivo.DT_INI = pedido.inicio;
    arquivo.DT_FIN = pedido.fim;
    arquivo.Arquivo = caminhoParaGravar(pedido.arquivo);
    arquivo.IniciaGeracao();
}

bool entraNoArquivo(const DocumentoFiscal& documento, const PedidoDeSped& pedido) {
    const auto fora = [&](const QString& motivo) {
        if (!motivo.isEmpty()) pedido.relata(Andamento::Pendencia, nomeDe(documento) + " ficou fora do arquivo: " + motivo + '.');
        return false;
    };
    switch (documento.situacao) {
        case DocumentoFiscal::Pendente:
            return fora(porQuePendente(documento));
        case DocumentoFiscal::Denegado:
        case DocumentoFiscal::Inutilizado:
            return pedido.inicio.year() < 2023 && cabeNoC100(documento);
        case DocumentoFiscal::JaDeclarado:
            pedido.relata(
                Andamento::Observacao, nomeDe(documento) + " ficou fora do arquivo: a nota que a própria empresa emitiu já a declara.");
            return false;
        case DocumentoFiscal::Cancelado:  // an NF-e that was never sent does not exist for the authority
            return cabeNoC100(documento) && (documento.modelo != u"55" || !documento.chave.isEmpty());
        case DocumentoFiscal::Regular:
            break;
    }
    if (!cabeNoC100(documento)) return fora("o modelo " + documento.modelo + " não cabe no registro C100");
    if (!sped::ehNumero(documento.numero)) return fora("o número deve ter só algarismos");
    return !documento.itens.empty() || fora("não tem itens");
}

std::vector<DocumentoFiscal> osQueEntram(std::vector<DocumentoFiscal> documentos, const PedidoDeSped& pedido) {
    std::erase_if(documentos, [&](const DocumentoFiscal& documento) { return !entraNoArquivo(documento, pedido); });
    return documentos;
}

void anuncia(const DocumentoFiscal& documento, const PedidoDeSped& pedido) {
    if (documento.modelo == u"65") return pedido.relata(Andamento::NFCe, "Processando NFCe: " + documento.numero);
    pedido.relata(Andamento::Documento, (documento.proprio ? "Processando Nota Saida: " : "Processando Nota Ent: ") + documento.numero);
}

void anuncia(const MapaFiscal& mapa, const PedidoDeSped& pedido) {
    pedido.relata(
        Andamento::Documento, "Processando ECF: " + mapa.linha["R01_MODELO_ECF"].texto() + " - " + mapa.linha["R01_NUMERO_SERIE"].texto());
}

DocumentoFiscal comCodigosConferidos(DocumentoFiscal documento) {
    for (ItemFiscal& item : documento.itens) {
        if (!umDe(item.CST_IPI, documento.entrada ? "00 01 02 03 04 05 49" : "50 51 52 53 54 55 99")) item.CST_IPI.clear();
        item.PIS = conferida(item.PIS, documento.entrada);
        item.COFINS = conferida(item.COFINS, documento.entrada);
    }
    return documento;
}

std::vector<MapaFiscal> mapasPorCaixa(MovimentoDoPeriodo& movimento) {
    std::vector<MapaFiscal> mapas = movimento.mapas();
    std::ranges::stable_sort(mapas, {}, [](const MapaFiscal& mapa) { return mapa.linha["CHECKOUT"].inteiro(); });
    return mapas;
}

Currency vendaBruta(const MapaFiscal& mapa) {
    Currency soma;
    for (const Linha& total : mapa.totais)
        if (total["VALOR"].moeda() > 0 && !umDe(total["INDICE_R03"].texto(), "OPNF DO AO Can-O IOF")) soma += total["VALOR"].moeda();
    return soma;
}

void Citados::participanteDe(const DocumentoFiscal& documento) {
    if (documento.situacao != DocumentoFiscal::Regular) return;
    if (documento.cliente) clientes.insert(documento.cliente);
    if (documento.fornecedor) fornecedores.insert(documento.fornecedor);
}

void Citados::produto(MovimentoDoPeriodo& movimento, int codigo) {
    if (produtos.insert(codigo).second) unidades.insert(unidadeDe(movimento.produto(codigo)["UNIDADE"].texto()));
}

QString codigoDoParticipante(const DocumentoFiscal& documento, const QString& prefixoDeCliente) {
    if (documento.cliente) return prefixoDeCliente + QString::number(documento.cliente);
    return documento.fornecedor ? 'F' + QString::number(documento.fornecedor) : QString();
}

std::vector<Linha> participantes(Transacao& t, const Citados& citados, const QString& prefixoDeCliente) {
    std::vector<Linha> lidos;
    const auto le = [&](const std::set<int>& codigos, const QString& prefixo, const QString& consulta) {
        for (const int codigo : codigos)
            lidos.push_back(t.linha(consulta, {{"CODIGO", codigo}}).poe("CODIGO", QString(prefixo + QString::number(codigo))));
    };
    le(citados.clientes, prefixoDeCliente,
        "SELECT NOME_CLI NOME, CNPJ_CLI DOCUMENTO, INSC_ESTADUAL INSCRICAO, CODIGO_IBGE, ENDRES_CLI ENDERECO, NUMRES_CLI NUMERO, "
        "BAIRES_CLI BAIRRO FROM CLIENTE WHERE COD_CLI = :CODIGO");
    le(citados.fornecedores, "F",
        "SELECT RAZAO_FOR NOME, CNPJ_FOR DOCUMENTO, INSC_FOR INSCRICAO, CODIGO_IBGE, END_FOR ENDERECO, NUM_FOR NUMERO, BAI_FOR BAIRRO "
        "FROM FORNECEDOR WHERE COD_FOR = :CODIGO");
    return lidos;
}

void acumula(ItemFiscal& soma, const ItemFiscal& item) {
    for (const auto valor : {&ItemFiscal::mercadorias, &ItemFiscal::operacao, &ItemFiscal::base, &ItemFiscal::icms, &ItemFiscal::reducao,
             &ItemFiscal::baseST, &ItemFiscal::ST, &ItemFiscal::IPI})
        soma.*valor += item.*valor;
    soma.PIS.valor += item.PIS.valor;
    soma.COFINS.valor += item.COFINS.valor;
}

sped::Codigo situacaoDe(const DocumentoFiscal& documento) {
    if (documento.situacao == DocumentoFiscal::Cancelado) return sdCancelado;
    if (documento.situacao == DocumentoFiscal::Denegado) return sdDoctoDenegado;
    return documento.situacao == DocumentoFiscal::Inutilizado ? sdDoctoNumInutilizada : sdRegular;
}

sped::Codigo freteDe(const DocumentoFiscal& documento) {
    if (documento.modelo == u"65") return tfSemCobrancaFrete;
    if (!documento.proprio) return tfPorContaDestinatario;
    const QString porConta = documento.linha["FRETE_CONTA_NF"].texto();
    if (porConta == "2") return tfPorContaDestinatario;
    if (porConta == "3") return tfPorContaTerceiros;
    return porConta == "4" ? tfSemCobrancaFrete : tfPorContaEmitente;
}

// Goods that leave after the period have no date yet; an entry must have one inside it.
QDate dataDoMovimento(const DocumentoFiscal& documento, QDate fimDoPeriodo) {
    if (!documento.proprio) return documento.movimento;
    if (documento.movimento > fimDoPeriodo) return documento.entrada ? documento.emissao : QDate();
    return std::max(documento.movimento, documento.emissao);
}

}  // namespace livros
