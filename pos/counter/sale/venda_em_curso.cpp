#include "venda_em_curso.h"

#include "core/common/money/titulos.h"
#include "core/session/recusa.h"
#include "cupom_ecf.h"
#include "fechamento_gravado.h"
#include "fim_do_cupom.h"
#include "grava_venda.h"
#include "origem_da_venda.h"
#include "pagamento_antecipado.h"
#include "platform/devices/impressora_parada.h"
#include "pos/counter/nfce/envia_nfce.h"
#include "pos/counter/nfce/registro_da_nfce.h"
#include "rodape_do_cupom.h"
#include "servico_da_conta.h"

namespace pos {

namespace {

VendaAberta& aberta() {
    exige(DM.venda.iCodVenda > 0, "Venda não Aberta");
    return DM.vendaParaMudar();
}

void numeraNoCupom(ItemVendido& item) {
    item.iNumeroNoCupom = ++DM.vendaParaMudar().iItensNoCupom;
    if (item.bCancelado) DM.ECF->cancelaItem(item.iNumeroNoCupom);
}

void poeNoCupom(ItemVendido& item) {
    VendeItemECF(item);
    numeraNoCupom(item);
}

void gravaNovoItem(Transacao& t, const VendaAberta& venda, const ItemVendido& item) {
    descartaItemIncerto(t, venda);
    GravaItemVenda(t, venda.iCodVenda, venda.iCodVendedor, item);
}

// It has no row among the items: the invoice takes it from VENDAS.
void InsereTaxaEntregaCupom(Currency taxa) {
    DM.vendaParaMudar().conta.cTaxaEntrega = taxa;
    if (taxa <= 0) return;
    DM.ECF->vende({.codigo = "TX", .descricao = "TAXA ENTREGA", .indice = "II", .quantidade = 1, .preco = taxa, .unidade = "UN"});
    ++DM.vendaParaMudar().iItensNoCupom;
}

qint64 vivos(const std::vector<ItemVendido>& itens) { return std::ranges::count(itens, false, &ItemVendido::bCancelado); }

void exigeLugarNaNota(qint64 itens, const QString& saida) {
    constexpr int maisItensNaNota = 990;
    exige(DM.espelho() || itens <= maisItensNaNota, "A NFC-e comporta 990 itens. " + saida);
}

void abreCupom() {
    encerraDocumentoInterrompido();
    AbreCupomECF();
    DM.vendaParaMudar().iItensNoCupom = 0;
}

// Should this fail too, the next coupon's opening tries again.
void abandonaCupom() {
    try {
        encerraDocumentoInterrompido();
    } catch (const Erro& erro) {
        DM.TextoLog(erro.texto());
    }
}

void exigeCaixaDesteComputador() {
    const QString outra = sessao().banco->le([](Transacao& t) { return DM.outraNoCaixa(t); });
    exige(outra.isEmpty(), outra);
}

// `grava` puts on the coupon whatever the sale begins with, and gives the code of its header.
void inicia(const std::function<int(const CabecalhoDaVenda&)>& grava) {
    VendaAberta& venda = DM.vendaParaMudar();
    exige(venda.iCodVenda == 0, "Venda Aberta");
    DM.exigeCaixaAberto();
    exigeCaixaDesteComputador();
    abreCupom();
    const ContadoresECF contadores = DM.ECF->contadores();
    try {
        venda.iCodVenda = grava({.COO = contadores.COO,
            .CCF = contadores.CCF,
            .CER = venda.conta.iCERConta,
            .cliente = venda.iCodClienteVenda,
            .vendedor = venda.iCodVendedor,
            .tipoDeVenda = venda.iCodTipoVenda});
    } catch (...) {
        abandonaCupom();
        throw;
    }
    venda.iCOOVenda = contadores.COO;
    venda.iCCFVenda = contadores.CCF;
    venda.bPagamentosRegistrados = false;
    venda.cTotalPago = venda.cDescAcrescCupom = 0;
    venda.cTotalVenda = DM.ECF->subtotal();
    venda.PagamentosEfetuados.clear();
}

// The lines of a document that are left out of its sale, under their reasons.
class LinhasDeFora {
public:
    // Takes out of the document those for which `recusa` has a reason. A whole account ends with its sale, so it must keep all that
    // is to be paid; one without consumption is closed all the same.
    void retira(DocumentoAVender& documento, const std::function<QString(ItemVendido&)>& recusa) {
        const qint64 aPagar = vivos(documento.itens);
        for (ItemVendido& item : std::exchange(documento.itens, {})) {
            if (const QString motivo = recusa(item); motivo.isEmpty())
                documento.itens.push_back(std::move(item));
            else
                porMotivo_[motivo] << QString("Item %1 não vendido: %2").arg(item.iOrdem).arg(item.sDescricao.trimmed());
        }
        if (documento.origem.tipo == Origem::Conta && !documento.origem.parcial)
            exige(vivos(documento.itens) == aPagar, texto() + "\nA venda não foi aberta. Receba os outros itens separadamente (F3).");
        else
            exige(vivos(documento.itens) > 0, texto() + "\nNenhum item a vender. A venda não foi aberta.");
    }

    QString texto() const {
        constexpr int maisNaMensagem = 12;
        QStringList linhas;
        for (const auto& [motivo, itens] : porMotivo_) {
            linhas << motivo << itens.mid(0, maisNaMensagem);
            if (itens.size() > maisNaMensagem) linhas << QString("... e mais %1").arg(itens.size() - maisNaMensagem);
        }
        return linhas.join('\n');
    }

private:
    std::map<QString, QStringList> porMotivo_;
};

// The waiter of the last line that is sold, its charge for the service left aside; 0 for none.
int garcomDaVenda(const std::vector<ItemVendido>& itens) {
    const int servico = parametrosDaEmpresa()["REST_SERVICO"].inteiro();
    int garcom = 0;
    for (const ItemVendido& item : itens)
        if (!item.bCancelado && item.iCodProduto != servico) garcom = item.iCodVendedor;
    return garcom;
}

QString recusaDoCupom(ItemVendido& item) {
    try {
        VendeItemECF(item);
    } catch (const ImpressoraParada&) {
        throw;  // no fault of this line: all the others would be left out too
    } catch (const Erro& erro) {
        return erro.texto();
    }
    numeraNoCupom(item);
    return {};
}

int gravaVendaDoDocumento(const CabecalhoDaVenda& cabecalho, const DocumentoAVender& documento) {
    int codigo = 0;
    escreve([&](Transacao& t) {
        exigeDocumentoIgual(t, documento);
        codigo = GravaVenda(t, cabecalho);
        t.altera("VENDAS", consumidorDaVenda(DM.venda), {{"COD_VEN", codigo}});
        for (const ItemVendido& item : documento.itens) GravaItemVenda(t, codigo, cabecalho.vendedor, item);
        gravaOrigem(t, codigo, documento);
    });
    return codigo;
}

void reabre(const Linha& gravada) {
    std::vector<ItemVendido> itens = itensGravados("ITENS_VENDA", "COD_VEN", gravada["COD_VEN"].inteiro());
    const int tabela = DM.TabelaPreco(gravada["COD_TPV"].inteiro());
    DM.novaVenda();
    VendaAberta& venda = DM.vendaParaMudar();
    venda.sNomeClienteVenda = gravada["R04_NOME_CLIENTE"].texto();
    if (!gravada["R04_CNPJ_CLIENTE"].vazio()) venda.sDocumentoClienteVenda = gravada["R04_CNPJ_CLIENTE"].texto();
    abreCupom();
    const ContadoresECF contadores = DM.ECF->contadores();
    if (contadores.COO != gravada["CUPOM_FISCAL_VEN"].inteiro()) {
        const Linha cupom{{"CUPOM_FISCAL_VEN", contadores.COO}, {"R04_CCF", contadores.CCF}, {"DATA_VEN", diaDaVenda()}};
        escreve([&](Transacao& t) { t.altera("VENDAS", cupom, {{"COD_VEN", gravada["COD_VEN"]}}); });
    }
    for (ItemVendido& item : itens) poeNoCupom(item);
    InsereTaxaEntregaCupom(gravada["TAXA_ENTREGA"].moeda());
    retomaOrigem(gravada["COD_VEN"].inteiro());

    venda.itens = std::move(itens);
    venda.iCodVenda = gravada["COD_VEN"].inteiro();
    venda.iCOOVenda = contadores.COO;
    venda.iCCFVenda = contadores.CCF;
    venda.iCodClienteVenda = gravada["COD_CLI"].inteiro();
    venda.cPercDescontoCliente = gravada["PERC_DESCONTO_CLI"].moeda();
    venda.autoriza(gravada["DESC_PESSOA_AUTORIZADA"].texto());
    venda.iCodVendedor = gravada["COD_VEND"].inteiro();
    venda.iCodTipoVenda = gravada["COD_TPV"].inteiro();
    // Or what the client takes on account would be proposed in cash.
    if (venda.iCodTipoVenda != DM.terminal.iTipoVendaPadrao) venda.iCodFormaPadrao = formaDoTipoDeVenda(venda.iCodTipoVenda);
    venda.iTabelaPreco = tabela;
    venda.cTotalVenda = DM.ECF->subtotal();
    venda.bEmissaoTentada = !gravada["CHAVE_NFCE"].vazio();
    venda.bFimTentado = !leLinha("SELECT FIRST 1 1 FROM VENDAS_FORMAS_PENDENTES WHERE COD_VENDA = :V", {{"V", venda.iCodVenda}}).vazia();
    retomaAntecipado(gravada);
}

}  // namespace

void exigeSemNota() {
    if (!DM.venda.bEmissaoTentada) return;
    const NotaDaVenda nota = notaDaVenda(DM.venda.iCodVenda);
    exige(nota != NotaDaVenda::Emitida, "Esta venda já tem NFC-e e não pode ser alterada. Finalize-a (F5).");
    exige(nota != NotaDaVenda::Incerta, "A SEFAZ não confirmou se recebeu a NFC-e desta venda. Finalize-a (F5) antes de alterá-la.");
    DM.vendaParaMudar().bEmissaoTentada = false;
}

void exigeTotalLivre() {
    exigeSemNota();
    exige(DM.venda.pagamentosPorTEF() == 0, "Esta venda tem cartão aprovado e não pode ser alterada. Finalize-a (F5) ou cancele-a (F10).");
}

void InformaPagamentosDoArquivo(int formaPadrao, const std::vector<TFormasC>& formas, const std::vector<TParcelas>& parcelas) {
    VendaAberta& venda = aberta();
    venda.iCodFormaPadrao = formaPadrao;
    venda.lstFormasImportadas = formas;
    venda.lstParcelasImportadas = parcelas;
}

void poeClienteNaVenda(VendaAberta& venda, const ClienteACredito& cliente) {
    venda.iCodClienteVenda = cliente.codigo;
    venda.cSaldoCliente = cliente.saldo;
    venda.bControlaLimite = cliente.controlaLimite;
    venda.bVendaLiberada = cliente.liberado;
}

void InformaNotaManual(int numero) { DM.vendaParaMudar().NumeroNF = numero; }

void RetomaDescontoGravado() {
    VendaAberta& venda = aberta();
    venda.cDescontoVenda = leValor("SELECT DESCONTO_VEN FROM VENDAS WHERE COD_VEN = :V", {{"V", venda.iCodVenda}}).moeda();
}

void IniciaVenda() {
    inicia([](const CabecalhoDaVenda& cabecalho) { return GravaVenda(cabecalho); });
}

QString IniciaVendaDoDocumento(DocumentoAVender documento) {
    VendaAberta& venda = DM.vendaParaMudar();
    LinhasDeFora deFora;
    deFora.retira(documento, [&](const ItemVendido& item) { return recusaDaLinha(documento, item); });
    exigeLugarNaNota(vivos(documento.itens), "Venda-os em partes.");
    if (vivos(documento.itens) == 0) documento.taxaDeEntrega = 0;  // nothing was delivered
    const bool daConta = documento.origem.tipo == Origem::Conta;
    if (const int garcom = daConta ? garcomDaVenda(documento.itens) : 0) venda.iCodVendedor = garcom;
    inicia([&](const CabecalhoDaVenda& cabecalho) {
        deFora.retira(documento, recusaDoCupom);
        InsereTaxaEntregaCupom(documento.taxaDeEntrega);
        for (int ordem = 0; ItemVendido & item : documento.itens) item.iOrdem = ++ordem;
        return gravaVendaDoDocumento(cabecalho, documento);
    });
    venda.itens = std::move(documento.itens);
    venda.consumidorGravado = consumidorDaVenda(venda);
    // The seller of a quote stays for the next sales; a waiter stays with his table.
    if (documento.origem.tipo == Origem::Orcamento) DM.vendedorDoCaixa(venda.iCodVendedor);
    return deFora.texto();
}

const ItemVendido& RegistraItem(ItemVendido item) {
    VendaAberta& venda = aberta();
    exigeTotalLivre();
    exigeLugarNaNota(vivos(venda.itens) + 1, "Finalize esta venda e passe o restante em outra.");
    item.cQuantidade = item.cQuantidade.arredonda(3);  // as it is stored, and later invoiced
    item.iOrdem = venda.itens.empty() ? 1 : venda.itens.back().iOrdem + 1;
    const Linha consumidor = consumidorDaVenda(venda);  // it goes along when it has changed, so that a power cut does not lose it
    poeNoCupom(item);
    try {
        comErro("Erro ao gravar o produto na venda. O item não foi cobrado: passe-o novamente.", [&] {
            escreve([&](Transacao& t) {
                exigeVendaAberta(t, venda);
                if (consumidor != venda.consumidorGravado) GravaConsumidorVenda(t, venda);
                gravaNovoItem(t, venda, item);
            });
        });
    } catch (...) {
        venda.bItemIncerto = true;
        if (!item.bCancelado) DM.ECF->cancelaItem(item.iNumeroNoCupom);
        throw;
    }
    venda.bItemIncerto = false;
    venda.consumidorGravado = consumidor;
    venda.cTotalVenda = DM.ECF->subtotal();
    return venda.itens.emplace_back(std::move(item));
}

void CancelaItem(int ordem, const TAuthUser& autor) {
    VendaAberta& venda = aberta();
    exige(autor.AUTORIZADO, "Cancelamento não autorizado");
    const auto item = std::ranges::find(venda.itens, ordem, &ItemVendido::iOrdem);
    exige(item != venda.itens.end(), "Verifique o Número do item");
    exige(!item->bCancelado, "Este item já esta cancelado");
    exige(DM.ECF->estado() != EstadoECF::pagamento, "O cupom fiscal já foi totalizado. Finalize a venda (F5) ou cancele-a (F10).");
    exigeTotalLivre();
    ServicoCorrigido servico = servicoSemALinha(venda, *item);
    std::vector<ItemVendido*> cancelados;
    if (servico.cobrado) cancelados.push_back(servico.cobrado);
    cancelados.push_back(&*item);  // last: while the coupon has it, the same can be tried again
    try {
        comErro("Erro ao cancelar o item", [&] {
            escreve([&](Transacao& t) {
                exigeVendaAberta(t, venda);
                DM.GravarDadosTrasacaoUsuario(t, autor.USUARIO, autor.COD_USUARIO);
                for (const ItemVendido* cancelado : cancelados)
                    t.altera("ITENS_VENDA", {{"CANCELADO", 1}}, {{"COD_VEN", venda.iCodVenda}, {"ORDEM", cancelado->iOrdem}});
                if (servico.novo) gravaNovoItem(t, venda, *servico.novo);
                if (venda.cPagoAntecipado > 0) t.altera("VENDAS", {{"DESCONTO_VEN", 0}}, {{"COD_VEN", venda.iCodVenda}});
            });
        });
        for (ItemVendido* cancelado : cancelados) {
            DM.ECF->cancelaItem(cancelado->iNumeroNoCupom);
            cancelado->bCancelado = true;
        }
        if (servico.novo) {
            poeNoCupom(*servico.novo);
            venda.bItemIncerto = false;
            venda.itens.push_back(*servico.novo);
        }
    } catch (...) {
        if (servico.novo) venda.bItemIncerto = true;
        venda.cTotalVenda = DM.ECF->subtotal();
        throw;
    }
    venda.cDescontoVenda = 0;  // it was granted on the former total
    venda.cTotalVenda = DM.ECF->subtotal();
}

void CancelaVenda(const TAuthUser& autor) {
    VendaAberta& venda = aberta();
    exige(autor.AUTORIZADO, "Cancelamento não autorizado");
    exigeSemNota();
    const int codigo = venda.iCodVenda;
    const bool dePreVenda = temImpressoraFiscal() && venda.iCodPreVenda > 0;
    const RodapeDoCupom rodape = dePreVenda ? rodapeDoCupom(venda) : RodapeDoCupom();
    const QDate diaDoCupom = temImpressoraFiscal() ? DM.ECF->dataMovimento() : QDate();  // a resumed sale may be older than its coupon
    QString deOutra;
    comErro("Erro ao Cancelar a Venda", [&] {
        escreve([&](Transacao& t) {
            deOutra = recusaDaVendaAberta(t, venda);
            if (!deOutra.isEmpty()) return;
            venda.bFimTentado = true;
            DM.GravarDadosTrasacaoUsuario(t, autor.USUARIO, autor.COD_USUARIO);
            RegistroDaNFCe(codigo).desisteDoNumero(t);
            t.altera("VENDAS",
                {{"CANCELADA_VEN", 1}, {"TOTAL_VEN", venda.cTotalVenda}, {"DESCONTO_VEN", 0}, {"OFFLINE", {}}, {"NFCE_PROTOCOLO", {}}},
                {{"COD_VEN", codigo}});
            if (diaDoCupom.isValid()) t.altera("VENDAS", {{"DATA_VEN", diaDoCupom}}, {{"COD_VEN", codigo}});
            t.altera("ITENS_VENDA", {{"VENDA_CANCELADA", 1}}, {{"COD_VEN", codigo}});
            for (const char* tabela : {"VENDAS_FORMAS_PENDENTES", "VENDAS_FORMAS_PAGAMENTO"}) t.exclui(tabela, {{"COD_VENDA", codigo}});
            excluiTitulosDaVenda(t, codigo);
            concluiOrigem(t, codigo, Desfecho::Cancelada);
        });
    });
    DM.novaVenda();
    const bool pagaAntes = dePreVenda && deOutra.isEmpty();
    comErro("A venda foi cancelada, mas o cupom fiscal não. Ele será cancelado antes da próxima venda.",
        [&] { pagaAntes ? fechaECancelaCupom(rodape) : CancelaCupomECF(); });
    exige(deOutra.isEmpty(), deOutra + "\nA venda saiu desta tela e ficou como o outro a gravou.");
}

VendaRetomada BuscaVendaAberta() {
    Linha gravada;
    comErro("Erro ao buscar o código da última venda", [&] { gravada = vendaInacabada(); });
    if (gravada.vazia()) {
        encerraDocumentoInterrompido();
        return VendaRetomada();
    }

    const int codigo = gravada["COD_VEN"].inteiro();
    const NotaDaVenda nota = notaDaVenda(codigo);
    if (nota == NotaDaVenda::Emitida && temFechamentoGravado(codigo)) {
        const QString aviso = concluiFechamentoInterrompido(codigo);
        encerraDocumentoInterrompido();
        DM.novaVenda();
        return {Retomada::Concluida, aviso, codigo};
    }
    comErro("Erro ao buscar os itens da venda", [&] { reabre(gravada); });
    if (nota == NotaDaVenda::Incerta)
        return {Retomada::Aberta, "A SEFAZ não confirmou se recebeu a NFC-e desta venda. Finalize-a novamente (F5)."};
    if (const QString aviso = DM.espelho() ? QString() : RegistroDaNFCe(codigo).avisoDeRestauracao(); !aviso.isEmpty())
        return {Retomada::Aberta, aviso + " Procure-a nos XML deste caixa. Se ela existir, cancele a venda (F10)."};
    if (gravada["DATA_VEN"].data() == QDate::currentDate()) return {Retomada::Aberta};
    return {Retomada::Aberta, "Esta venda ficou aberta em " + gravada["DATA_VEN"].texto() + ". Finalize-a (F5) ou cancele-a (F10)."};
}

}  // namespace pos
