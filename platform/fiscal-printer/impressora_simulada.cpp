#include "impressora_simulada.h"

#include <QFile>

#include "papel.h"
#include "platform/base/caminhos.h"
#include "platform/base/erro.h"
#include "platform/base/texto.h"
#include "platform/devices/impressora_parada.h"

using namespace ecf;

namespace {

constexpr size_t maximoDeItens = 999, maximoDeAliquotas = 30;

void confere(bool condicao, const QString& recusa) {
    if (!condicao) throw Erro("Impressora fiscal: " + recusa);
}

// Gives the new length of the roll.
qint64 imprime(const QString& texto, qint64 desde) {
    QFile bobina(caminhoParaGravar(ImpressoraSimulada::papel));
    const QByteArray bytes = texto.toUtf8();
    const bool impresso = bobina.open(QIODevice::ReadWrite) && bobina.resize(std::min(desde, bobina.size())) &&
                          bobina.seek(bobina.size()) && bobina.write(bytes) == bytes.size() && bobina.flush();
    if (!impresso) throw ImpressoraParada("Impressora fiscal: sem papel (" + bobina.fileName() + ": " + bobina.errorString() + ").");
    return bobina.size();
}

void gravaEspelho(const QString& arquivo, const Papel& papel) {
    gravaArquivo(arquivo, para1252(QString(papel.texto()).replace("\n", "\r\n")));
}

bool programada(const Memoria& m, const QString& indice) { return std::ranges::count(m.aliquotas, indice, &AliquotaECF::totalizador) > 0; }

bool emCentavos(Currency valor) { return valor > 0 && valor == valor.trunca(2); }

}  // namespace

void registraImpressoraSimulada() {
    registraImpressoraFiscal(ImpressoraSimulada::modelo, [] { return std::make_unique<ImpressoraSimulada>(); });
}

ImpressoraSimulada::ImpressoraSimulada() : m_(leMemoriaDe(memoria)) { m_.tamanhoDoPapel = imprime({}, m_.tamanhoDoPapel); }

// The memory is written last: it decides whether the command happened.
void ImpressoraSimulada::comanda(const std::function<void(Memoria&, Papel&)>& comando) {
    Memoria nova = m_;
    Papel impresso;
    comando(nova, impresso);
    nova.tamanhoDoPapel = imprime(impresso.texto(), m_.tamanhoDoPapel);
    gravaMemoriaEm(memoria, nova);
    m_ = std::move(nova);
}

EstadoECF ImpressoraSimulada::estado() const {
    if (m_.relatorio != Memoria::Nenhum) return EstadoECF::relatorio;
    if (!m_.cupom.aberto()) return EstadoECF::livre;
    return m_.cupom.fase == Cupom::EmVenda ? EstadoECF::venda : EstadoECF::pagamento;
}

void ImpressoraSimulada::exigeEstado(EstadoECF esperado) const {
    const EstadoECF atual = estado();
    if (atual == esperado) return;
    confere(atual != EstadoECF::relatorio, "há um relatório aberto.");
    confere(esperado != EstadoECF::relatorio, "não há relatório aberto.");
    confere(atual != EstadoECF::livre, "não há cupom aberto.");
    confere(esperado != EstadoECF::livre, "há um cupom aberto.");
    confere(false, atual == EstadoECF::venda ? "o cupom ainda não foi totalizado." : "o cupom já foi totalizado.");
}

void ImpressoraSimulada::exigeDiaEmOrdem(bool movimentaValores) const {
    exigeEstado(EstadoECF::livre);
    confere(!reducaoZPendente(), "o movimento anterior requer a Redução Z.");
    confere(!movimentaValores || !bloqueada(), "a Redução Z de hoje já foi emitida.");
}

void ImpressoraSimulada::novoDocumento(Memoria& m) const {
    m.arquivaCupom();
    ++m.contadores.COO;
    if (!m.dia.dataMovimento.isValid() && !bloqueada()) m.dia.dataMovimento = QDate::currentDate();
}

void ImpressoraSimulada::abre(const ConsumidorDoCupom& consumidor) {
    exigeDiaEmOrdem(true);
    comanda([&](Memoria& m, Papel& p) {
        novoDocumento(m);
        m.cupom = {.fase = Cupom::EmVenda, .COO = m.contadores.COO, .comConsumidor = !consumidor.documento.isEmpty()};
        p.cabecalho("CUPOM FISCAL", contador("CCF", ++m.contadores.CCF), m.contadores.COO);
        p.consumidor(consumidor);
    });
}

void ImpressoraSimulada::vende(const ItemDoCupom& item) {
    exigeEstado(EstadoECF::venda);
    const ValoresDoItem valores = valoresDoItem(item);
    confere(valores.bruto > 0, "o item não tem valor.");
    confere(!item.codigo.trimmed().isEmpty() && !item.descricao.trimmed().isEmpty(), "o item não tem código ou descrição.");
    confere(QStringList{"FF", "II", "NN", "SF", "SI", "SN"}.contains(item.indice) || programada(m_, item.indice),
        "a alíquota \"" + item.indice + "\" não está programada.");
    confere(m_.cupom.itens.size() < maximoDeItens, "o cupom não comporta mais itens.");
    comanda([&](Memoria& m, Papel& p) {
        m.cupom.itens.push_back({item.indice, valores.bruto, valores.desconto});
        p.item(int(m.cupom.itens.size()), item, valores);
    });
}

void ImpressoraSimulada::cancelaItem(int numero) {
    exigeEstado(EstadoECF::venda);
    confere(numero >= 1 && numero <= std::ssize(m_.cupom.itens), QString("o item %1 não existe no cupom.").arg(numero));
    comanda([&](Memoria& m, Papel& p) {
        Item& item = m.cupom.itens[size_t(numero - 1)];
        confere(!item.cancelado, QString("o item %1 já está cancelado.").arg(numero));
        item.cancelado = true;
        p.valor("CANCELAMENTO item " + comZeros(numero, 3), -item.liquido());
    });
}

void ImpressoraSimulada::subtotaliza(Currency descontoOuAcrescimo) {
    exigeEstado(EstadoECF::venda);
    const Currency desconto = -descontoOuAcrescimo.arredonda(2);
    confere(!std::ranges::all_of(m_.cupom.itens, &Item::cancelado), "o cupom não tem itens.");
    confere(desconto <= subtotal(), "o desconto não pode ser maior que o total da venda.");
    confere(desconto == 0 || subtotal() > 0, "um cupom sem valor não aceita acréscimo.");
    comanda([&](Memoria& m, Papel& p) {
        m.cupom.fase = Cupom::EmPagamento;
        m.cupom.desconto = desconto;
        p.regua();
        if (desconto != 0) p.valor("SUBTOTAL R$", m.cupom.subtotal());
        p.ajuste({}, desconto);
        p.valor("TOTAL R$", m.cupom.total());
    });
}

void ImpressoraSimulada::paga(const QString& indice, Currency valor, const QString& descricao) {
    exigeEstado(EstadoECF::pagamento);
    confere(indice.toInt() >= 1 && indice.toInt() <= 99, "a forma de pagamento \"" + indice + "\" não existe.");
    confere(emCentavos(valor), "o valor do pagamento é inválido.");
    confere(m_.cupom.pago() < m_.cupom.total(), "o cupom já está pago.");
    comanda([&](Memoria& m, Papel& p) {
        m.cupom.pagamentos.push_back({indice, descricao.isEmpty() ? "FORMA " + indice : descricao, valor, 0});
        p.valor(m.cupom.pagamentos.back().descricao, valor);
    });
}

void ImpressoraSimulada::fecha(const RodapeDoCupom& rodape) {
    exigeEstado(EstadoECF::pagamento);
    const Currency troco = m_.cupom.pago() - m_.cupom.total();
    confere(troco >= 0, "falta pagar " + troco.abs().formata() + '.');
    comanda([&](Memoria& m, Papel& p) {
        m.cupom.fase = Cupom::Fechado;
        if (troco > 0) p.valor("TROCO R$", troco);
        if (!m.cupom.comConsumidor) p.consumidor(rodape.consumidor);
        p.rodape(rodape);
        p.fim();
    });
}

void ImpressoraSimulada::cancela() {
    confere(m_.cupom.aberto(), "não há cupom aberto.");
    comanda([](Memoria& m, Papel& p) {
        m.cupom.fase = Cupom::Cancelado;
        p.centro("CUPOM FISCAL CANCELADO");
        p.fim();
    });
}

bool ImpressoraSimulada::podeCancelarUltimo() const {
    return m_.cupom.fase == Cupom::Fechado && m_.cupom.COO == m_.contadores.COO && !reducaoZPendente();
}

void ImpressoraSimulada::cancelaUltimo() {
    exigeDiaEmOrdem(true);
    confere(podeCancelarUltimo(), "o último documento não é um cupom que possa ser cancelado.");
    comanda([&](Memoria& m, Papel& p) {
        const Cupom cupom = m.cupom;
        m.cupom.fase = Cupom::Cancelado;
        novoDocumento(m);
        p.cabecalho("CUPOM FISCAL CANCELADO", {}, m.contadores.COO);
        p.pontas("COO do cupom cancelado", comZeros(cupom.COO, 6));
        p.valor("Valor da operação R$", cupom.total());
        p.fim();
    });
}

void ImpressoraSimulada::confereGrandeTotal() const {
    confere(leMemoriaDe(memoria).totais().grandeTotal == grandeTotal(), "o Grande Total não confere com o último conhecido.");
}

void ImpressoraSimulada::comprovanteNaoFiscal(const QString& nome, Currency valor) {
    exigeDiaEmOrdem(true);
    confere(emCentavos(valor), "o valor é inválido.");
    comanda([&](Memoria& m, Papel& p) {
        novoDocumento(m);
        m.somaNaoFiscal(valor);
        p.cabecalho("COMPROVANTE NÃO-FISCAL", contador("GNF", ++m.contadores.GNF), m.contadores.COO);
        p.valor(nome, valor);
        p.valor("DINHEIRO", valor);
        p.fim();
    });
}

void ImpressoraSimulada::leituraX() {
    exigeDiaEmOrdem(false);
    comanda([&](Memoria& m, Papel& p) {
        novoDocumento(m);
        p.cabecalho("LEITURA X", {}, m.contadores.COO);
        p.totais(m.totais(), m.contadores);
        p.fim();
    });
}

void ImpressoraSimulada::reducaoZ() {
    exigeEstado(EstadoECF::livre);
    confere(!bloqueada(), "a Redução Z de hoje já foi emitida.");
    if (antesDaReducaoZ) antesDaReducaoZ();
    comanda([&](Memoria& m, Papel& p) {
        novoDocumento(m);
        ++m.contadores.CRZ;
        m.reduz(dataHora());
        p.cabecalho("REDUÇÃO Z", {}, m.contadores.COO);
        p.totais(m.reducoes.back(), m.contadores);
        p.fim();
    });
}

void ImpressoraSimulada::abreRelatorio(int indice) {
    exigeDiaEmOrdem(false);
    comanda([&](Memoria& m, Papel& p) {
        const auto gerencial = std::ranges::find(m.gerenciais, indice ? indice : 1, &Gerencial::indice);
        confere(gerencial != m.gerenciais.end(), QString("o relatório gerencial %1 não está programado.").arg(indice));
        novoDocumento(m);
        m.relatorio = Memoria::EmGerencial;
        m.contadores.CER = ++gerencial->CER;
        p.cabecalho("RELATÓRIO GERENCIAL", contador("GNF", ++m.contadores.GNF), m.contadores.COO);
        p.pontas(gerencial->nome, contador("GRG", ++m.contadores.GRG) + ' ' + contador("CER", m.contadores.CER));
    });
}

// The coupon stays at hand, for the voucher of a second card.
void ImpressoraSimulada::abreVinculado(int COO, const QString& indice, Currency valor) {
    exigeEstado(EstadoECF::livre);
    confere(m_.cupom.fase == Cupom::Fechado && m_.cupom.COO == COO, "o comprovante só pode seguir o seu cupom.");
    comanda([&](Memoria& m, Papel& p) {
        const auto pagamento = std::ranges::find_if(
            m.cupom.pagamentos, [&](const Pagamento& pago) { return pago.indice == indice && pago.valor - pago.vinculado >= valor; });
        confere(emCentavos(valor) && pagamento != m.cupom.pagamentos.end(), "o cupom não tem esse pagamento por comprovar.");
        pagamento->vinculado += valor;
        m.relatorio = Memoria::EmVinculado;
        p.cabecalho("COMPROVANTE DE CRÉDITO OU DÉBITO", contador("GNF", ++m.contadores.GNF), ++m.contadores.COO);
        p.pontas("COO do cupom: " + comZeros(COO, 6), contador("CDC", ++m.contadores.CDC));
        p.valor(pagamento->descricao, valor);
    });
}

void ImpressoraSimulada::linhaRelatorio(const QString& linha) {
    exigeEstado(EstadoECF::relatorio);
    comanda([&](Memoria&, Papel& p) { p.marcada(linha); });
}

void ImpressoraSimulada::fechaRelatorio() {
    exigeEstado(EstadoECF::relatorio);
    comanda([](Memoria& m, Papel& p) {
        m.relatorio = Memoria::Nenhum;
        p.fim();
    });
}

void ImpressoraSimulada::cortaPapel() {
    comanda([](Memoria&, Papel& p) { p.linha("8< " + QString(" -").repeated(22)); });
}

void ImpressoraSimulada::leMemoria(const LeituraDaMemoria& leitura) {
    exigeEstado(EstadoECF::livre);
    confere(leitura.dataInicial.isValid() ? leitura.dataInicial <= leitura.dataFinal : leitura.numeroInicial <= leitura.numeroFinal,
        "o fim do intervalo é anterior ao seu início.");
    if (leitura.tipo == LeituraDaMemoria::Detalhe || leitura.tipo == LeituraDaMemoria::ArquivoMFD) {
        confere(!leitura.arquivo.isEmpty(), "a memória de fita-detalhe só é lida em arquivo.");
        Papel trecho;
        trecho.trechoDe(QString::fromUtf8(leArquivo(papel)), leitura);
        confere(!trecho.texto().isEmpty(), "não há documentos nesse intervalo.");
        return gravaEspelho(leitura.arquivo, trecho);
    }
    const auto escreve = [&](const Memoria& m, Papel& p) {
        const QString tipo = leitura.tipo == LeituraDaMemoria::FiscalCompleta ? "COMPLETA" : "SIMPLIFICADA";
        p.cabecalho("LEITURA DA MEMÓRIA FISCAL " + tipo, {}, m.contadores.COO);
        p.memoriaFiscal(m.reducoes, leitura);
        p.fim();
    };
    if (leitura.arquivo.isEmpty())
        return comanda([&](Memoria& m, Papel& p) {
            novoDocumento(m);
            escreve(m, p);
        });
    Papel espelho;
    escreve(m_, espelho);
    gravaEspelho(leitura.arquivo, espelho);
}

void ImpressoraSimulada::programaAliquota(Currency percentual, bool iss) {
    exigeEstado(EstadoECF::livre);
    const AliquotaECF nova{comZeros(std::ssize(m_.aliquotas) + 1, 2), iss, percentual};
    confere(emCentavos(percentual) && percentual < 100, "a alíquota deve ficar entre 0,01 e 99,99.");
    confere(!programada(m_, nova.totalizador()), "a alíquota já está programada.");
    confere(m_.aliquotas.size() < maximoDeAliquotas, "não há lugar para mais alíquotas.");
    comanda([&](Memoria& m, Papel&) {
        m.aliquotas.push_back(nova);
        m.dia.totalizadores.push_back({nova.totalizador(), 0});
    });
}

void ImpressoraSimulada::programaRelatorio(int indice, const QString& nome) {
    exigeEstado(EstadoECF::livre);
    confere(indice >= 1 && indice <= 99, "o índice do relatório deve ficar entre 1 e 99.");
    confere(!nome.trimmed().isEmpty() && nome.size() <= 15, "o nome do relatório deve ter de 1 a 15 letras.");
    comanda([&](Memoria& m, Papel&) {
        std::erase_if(m.gerenciais, [&](const Gerencial& gerencial) { return gerencial.indice == indice && gerencial.CER == 0; });
        confere(std::ranges::count(m.gerenciais, indice, &Gerencial::indice) == 0, "um relatório já emitido não muda de nome.");
        m.gerenciais.push_back({indice, nome});
    });
}

void ImpressoraSimulada::mudaHorarioDeVerao() {
    exigeEstado(EstadoECF::livre);
    comanda([](Memoria& m, Papel&) { m.horarioDeVerao = !m.horarioDeVerao; });
}
