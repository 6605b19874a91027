// Block C of the EFD ICMS/IPI.

#include "efd_fiscal.h"

namespace livros {

using namespace sped::fiscal;

namespace {

auto combinacaoDe(const ItemFiscal& item) { return std::tie(item.CST, item.CFOP, item.aliquota); }

// One sum for each CST, CFOP and rate, in that order.
std::vector<ItemFiscal> agrupados(const std::vector<ItemFiscal>& itens) {
    std::vector<ItemFiscal> somas;
    for (const ItemFiscal& item : itens) {
        const auto lugar = std::ranges::lower_bound(somas, combinacaoDe(item), std::less(), combinacaoDe);
        if (lugar != somas.end() && combinacaoDe(*lugar) == combinacaoDe(item))
            acumula(*lugar, item);
        else
            somas.insert(lugar, item);
    }
    return somas;
}

// Printers and consumer notes are taxed on these sums, not item by item.
std::vector<ItemFiscal> agrupadosComIcms(const std::vector<ItemFiscal>& itens) {
    std::vector<ItemFiscal> somas = agrupados(itens);
    for (ItemFiscal& soma : somas) soma.icms = (soma.base * soma.aliquota / 100).arredonda(2);
    return somas;
}

Currency aliquotaDe(const Linha& produto) {
    static const QStringList semIcms{"30", "40", "41", "50", "60"};
    const bool tributado = !produto["ICMS_SERVICO_GRP"].sim() && !semIcms.contains(produto["CST_CF_EST"].texto().right(2));
    return tributado ? produto["ALIQUOTA_GRP"].moeda() : 0;
}

int numeroDoTotalizador(const QString& codigo) {
    return codigo.size() > 6 && (codigo.contains(u'S') || codigo.contains(u'T')) ? codigo.left(2).toInt() : 0;
}

}  // namespace

bool EFDFiscal::temItens(const DocumentoFiscal& documento) const {
    return perfil_ != pfPerfilC && !(documento.proprio && (documento.modelo == u"55" || documento.modelo == u"65"));
}

QString EFDFiscal::informacaoDe(const DocumentoFiscal& documento) const {
    if (noPdv_ || documento.situacao != DocumentoFiscal::Regular || !documento.proprio || documento.modelo == u"65") return {};
    return documento.linha["INF_COMPL_NF"].texto().replace(u'\r', u' ').replace(u'\n', u' ').trimmed().left(255);
}

std::map<QString, EFDFiscal::Totalizador> EFDFiscal::totalizadores(const MapaFiscal& mapa) {
    std::map<QString, Totalizador> porCodigo;
    for (const Linha& total : mapa.totais) {
        Totalizador& totalizador = porCodigo[total["INDICE_R03"].texto()];
        totalizador.valor += std::max(total["VALOR"].moeda(), Currency());
        totalizador.grupos.insert(total["COD_GRP"].inteiro());
    }
    std::erase_if(porCodigo, [](const auto& par) { return par.second.valor == 0; });
    return porCodigo;
}

// The live items, with their products' codes.
std::vector<ItemFiscal> EFDFiscal::tributados(const std::vector<VendaFiscal>& vendas) {
    std::vector<ItemFiscal> itens;
    for (const VendaFiscal& venda : vendas)
        for (const ItemVendido& item : venda.itens) {
            if (item.cancelado) continue;
            const Linha& produto = movimento_.produto(item.produto);
            const Currency aliquota = aliquotaDe(produto), bruto = std::max(item.bruto.arredonda(2), item.liquido);
            itens.push_back({.ordem = item.ordem,
                .produto = item.produto,
                .quantidade = item.quantidade,
                .CST = produto["CST_CF_EST"].texto(),
                .CFOP = produto["CFOP_VENDAS_CF_EST"].texto(),
                .mercadorias = bruto,
                .desconto = bruto - item.liquido,
                .operacao = item.liquido,
                .base = aliquota > 0 ? item.liquido : 0,
                .aliquota = aliquota});
        }
    return itens;
}

// C190, C390 and C490: what block E adds up.
void EFDFiscal::analitico(auto& registro, const ItemFiscal& soma) {
    registro.CST_ICMS = soma.CST;
    registro.CFOP = soma.CFOP;
    registro.ALIQ_ICMS = soma.aliquota;
    registro.VL_OPR = soma.operacao;
    registro.VL_BC_ICMS = soma.base;
    registro.VL_ICMS = soma.icms;
    const int cfop = soma.CFOP.toInt();
    const bool transfereSaldo = cfop == 1605 || cfop == 5605;
    if (cfop >= 1000) ((cfop >= 5000) != transfereSaldo ? debitos_ : creditos_) += soma.icms;
}

void EFDFiscal::blocoC() {
    // Each pass frees what it wrote, so a long month takes no more memory than a short one.
    const auto grava = [&] {
        efd_.ultimo<TRegistroC001>().IND_MOV = imComDados;
        efd_.WriteBloco('C', false);
    };
    if (!noPdv_)
        movimento_.cadaNFCe([&](const DocumentoFiscal& nfce) {
            if (entraNoArquivo(nfce, pedido_)) {
                documento(nfce);
                grava();
            }
        });
    for (const DocumentoFiscal& lido : documentos_) {
        documento(lido.proprio && temItens(lido) ? comCodigosConferidos(lido) : lido);
        grava();
    }
    for (const VendaFiscal& venda : serieD_) {
        notaDeConsumidor(venda);
        grava();
    }

    Valor caixa;
    for (const MapaFiscal& mapa : mapas_) {
        if (mapa.linha["CHECKOUT"] != caixa) {
            if (!caixa.nulo()) grava();
            caixa = mapa.linha["CHECKOUT"];
            anuncia(mapa, pedido_);
            auto& c400 = efd_.novo<TRegistroC400>();
            preencheC400(c400, mapa);
            c400.ECF_CX = noPdv_ ? caixa.texto().rightJustified(3, u'0') : mapa.linha["R01_NUMERO_USUARIO"].texto();
        }
        reducaoZ(mapa);
    }
    if (!caixa.nulo()) grava();
}

void EFDFiscal::documento(const DocumentoFiscal& documento) {
    anuncia(documento, pedido_);
    preencheC100(efd_.novo<TRegistroC100>(), documento, prefixoDeCliente_, pedido_.fim);
    if (!informacaoDe(documento).isEmpty()) efd_.novo<TRegistroC110>().COD_INF = 'I' + documento.linha["COD_NF"].texto();
    if (temItens(documento))
        for (int numero = 0; const ItemFiscal& item : documento.itens) {
            auto& c170 = efd_.novo<TRegistroC170>();
            preencheC170(c170, ++numero, item, movimento_.produto(item.produto));
            if (!documento.proprio) c170.COD_NAT = item.CFOP;
        }
    for (const ItemFiscal& soma : agrupados(documento.itens)) {
        auto& c190 = efd_.novo<TRegistroC190>();
        analitico(c190, soma);
        c190.VL_BC_ICMS_ST = soma.baseST;
        c190.VL_ICMS_ST = soma.ST;
        c190.VL_RED_BC = soma.reducao;
        c190.VL_IPI = soma.IPI;
    }
}

void EFDFiscal::notaDeConsumidor(const VendaFiscal& venda) {
    auto& c350 = efd_.novo<TRegistroC350>();
    c350.SER = venda.serie;
    c350.NUM_DOC = QString::number(venda.numero);
    c350.DT_DOC = venda.data;
    c350.CNPJ_CPF = venda.documentoDoCliente;
    c350.COD_CTA = conta_;
    const std::vector<ItemFiscal> itens = tributados({venda});
    for (const ItemFiscal& item : itens) {
        c350.VL_MERC += item.mercadorias;
        c350.VL_DESC += item.desconto;
        c350.VL_DOC += item.operacao;
        auto& c370 = efd_.novo<TRegistroC370>();
        c370.NUM_ITEM = QString::number(item.ordem);
        c370.COD_ITEM = codigoDe(item.produto);
        c370.QTD = item.quantidade;
        c370.UNID = unidadeDoProduto(item.produto);
        c370.VL_ITEM = item.mercadorias;
        c370.VL_DESC = item.desconto;
    }
    for (const ItemFiscal& soma : agrupadosComIcms(itens)) analitico(efd_.novo<TRegistroC390>(), soma);
}

void EFDFiscal::reducaoZ(const MapaFiscal& mapa) {
    preencheC405(efd_.novo<TRegistroC405>(), mapa);
    const std::vector<VendaFiscal> vendas = movimento_.vendasDoMapa(mapa);
    for (const auto& [codigo, totalizador] : totalizadores(mapa)) {
        auto& c420 = efd_.novo<TRegistroC420>();
        c420.COD_TOT_PAR = codigo;
        c420.VLR_ACUM_TOT = totalizador.valor;
        c420.NR_TOT = numeroDoTotalizador(codigo);
        if (c420.NR_TOT > 0) c420.DESCR_NR_TOT = "TOTALIZADOR " + codigo;
        if (perfil_ == pfPerfilB) itensDoTotalizador(totalizador, vendas);
    }
    if (perfil_ == pfPerfilA)
        for (const VendaFiscal& venda : vendas) cupom(venda);
    for (const ItemFiscal& soma : agrupadosComIcms(tributados(vendas))) analitico(efd_.novo<TRegistroC490>(), soma);
}

void EFDFiscal::itensDoTotalizador(const Totalizador& totalizador, const std::vector<VendaFiscal>& vendas) {
    std::map<int, ItemVendido> porProduto;
    for (const VendaFiscal& venda : vendas)
        for (const ItemVendido& item : venda.itens) {
            if (item.cancelado || !totalizador.grupos.contains(movimento_.produto(item.produto)["COD_GRP"].inteiro())) continue;
            porProduto[item.produto].quantidade += item.quantidade;
            porProduto[item.produto].liquido += item.liquido;
        }
    for (const auto& [produto, soma] : porProduto) {
        auto& c425 = efd_.novo<TRegistroC425>();
        c425.COD_ITEM = codigoDe(produto);
        c425.QTD = soma.quantidade;
        c425.UNID = unidadeDoProduto(produto);
        c425.VL_ITEM = soma.liquido;
    }
}

void EFDFiscal::cupom(const VendaFiscal& venda) {
    auto& c460 = efd_.novo<TRegistroC460>();
    c460.COD_MOD = "2D";
    c460.COD_SIT = venda.cancelada ? sdCancelado : sdRegular;
    c460.NUM_DOC = QString::number(venda.cupom);
    if (venda.cancelada) return;
    c460.DT_DOC = venda.data;
    c460.VL_DOC = venda.total;
    if (noPdv_) {
        c460.CPF_CNPJ = venda.documentoDoCliente;
        c460.NOM_ADQ = venda.nomeDoCliente;
    }
    for (const ItemFiscal& item : tributados({venda})) {
        auto& c470 = efd_.novo<TRegistroC470>();
        c470.COD_ITEM = codigoDe(item.produto);
        c470.QTD = item.quantidade;
        c470.UNID = unidadeDoProduto(item.produto);
        c470.VL_ITEM = item.operacao;
        c470.CST_ICMS = item.CST;
        c470.CFOP = item.CFOP;
        c470.ALIQ_ICMS = item.aliquota;
    }
}

}  // namespace livros
