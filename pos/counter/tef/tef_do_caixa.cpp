#include "tef_do_caixa.h"

#include "core/forms/lugar.h"
#include "platform/controls/mensagem.h"
#include "pos/counter/receipts/dm_relatorios.h"
#include "pos/counter/sale/cupom_ecf.h"
#include "pos/counter/sale/fecha_cupom.h"
#include "pos/counter/sale/fechamento_gravado.h"
#include "pos/counter/sale/venda_em_curso.h"
#include "uMenTEF.h"

namespace pos {

namespace {

using M = MensagemTEF;

constexpr char pastaDeCopias[] = R"(C:\PAF_ECF\TEFBck)";

bool temTEF() { return DM.terminal.bCaixaUsaTEF && clientePorArquivo(DM.terminal.iTipoTEF); }

// Into the log; gives the same text for the cashier.
QString anota(const QString& desfecho, const TransacaoTEF& transacao) {
    const M& campos = transacao.campos;
    const QString texto = desfecho + ": " + campos[M::Comando] + " ID: " + campos[M::Numero] + '\n' +
                          dadosDaTransacao(transacao).replace(u'\n', u' ') + "\nCampo 11: " + campos[M::TipoDeTransacao];
    DM.TextoLog("TEF: " + texto.simplified());
    return texto;
}

QString autorizacaoDe(const TransacaoTEF& cartao) { return cartao.campos[M::Autorizacao].left(20); }

void registra(PagamentoEfetuado pagamento, const TransacaoTEF& aprovada) {
    pagamento.VALOR = aprovada.campos.valor();
    pagamento.TEF_BANDEIRA = bandeiraDaNFCe(aprovada.campos.administradora());
    pagamento.TEF_AUT = autorizacaoDe(aprovada);
    pagamento.peloTEF = true;
    RegistraPagamentoEfetuado(pagamento);
}

// A voucher that cannot follow its coupon any more, or has none, is a report. Over an open coupon the printer takes neither.
void imprimeNoECF(const TransacaoTEF& transacao) {
    if (!temImpressoraFiscal() || DM.ECF->estado() != EstadoECF::livre) return;
    try {
        if (!transacao.estorna)
            DM.ECF->abreVinculado(transacao.campos[M::Documento].toInt(), DM.BuscaIndiceForma(transacao.forma), transacao.campos.valor());
    } catch (const Erro& erro) {
        DM.TextoLog("Comprovante do TEF em relatório gerencial: " + erro.texto());
    }
    if (!DM.ECF->emVinculado()) DM.ECF->abreRelatorio(0);
    for (const QString& linha : transacao.campos.comprovante()) DM.ECF->linhaRelatorio(linha);
    FechaRelatorioGerencialECF();
}

enum class Destino { Confirmar, Manter, Desfazer };

// Another workstation may have resumed the sale and been paid the same amount by another card.
Destino destinoDe(const TransacaoTEF& cartao) {
    const auto consta = [&](const QString& tabela) {
        return !leLinha("SELECT 1 FROM " + tabela +
                            " P JOIN VENDAS V ON V.COD_VEN = P.COD_VENDA WHERE P.COD_VENDA = :V AND P.COD_FORMA = :FORMA "
                            "AND P.VALOR = :VALOR AND COALESCE(P.TEF_AUT, '') = :AUT AND V.CANCELADA_VEN <> 1",
            {{"V", cartao.venda}, {"FORMA", cartao.forma}, {"VALOR", cartao.campos.valor()}, {"AUT", autorizacaoDe(cartao)}})
                    .vazia();
    };
    if (consta("VENDAS_FORMAS_PAGAMENTO")) return Destino::Confirmar;
    return consta("VENDAS_FORMAS_PENDENTES") && notaDaVenda(cartao.venda) != NotaDaVenda::Nenhuma ? Destino::Manter : Destino::Desfazer;
}

void mantemNaVenda(const TransacaoTEF& cartao) {
    RetomaDescontoGravado();
    registra(pagamentoEm(cartao.forma, DM.BuscaDescricaoFormaNaECF(cartao.forma), {}), cartao);
}

// The client, with the counter's windows and printers.
class TEFDoCaixa {
public:
    explicit TEFDoCaixa(const AoTeclar& aoTeclar = {}) : FiscTEFD1(*clientePorArquivo(DM.terminal.iTipoTEF), pastaDeCopias) {
        janela_.aoTeclar = aoTeclar;
        FiscTEFD1.OnAguardaResp = [this](const EsperaDoTEF& espera) { return janela_.aguarda(espera); };
        FiscTEFD1.OnImprimeVia = [this](const TransacaoTEF& transacao) { imprime(transacao); };
        FiscTEFD1.OnCancelada = [this](const TransacaoTEF& transacao) {
            janela_.hide();
            informa("Transação TEF cancelada:\n" + dadosDaTransacao(transacao) + "\n\n" + anota("Cancelado", transacao));
        };
    }

    bool cobra(const PagamentoEfetuado& pagamento, const M& pedido) {
        janela_.mostra(pagamento.DESCRICAO + "  R$ " + pagamento.VALOR.formata());
        if (tenta({}, [&] { registra(pagamento, FiscTEFD1.pede(pedido, DM.venda.iCodVenda, pagamento.CODFORMA)); })) return true;
        // When no request left, an absent client is not waited for a second time.
        const auto desta = [](const TransacaoTEF& t) { return !t.vale && t.venda == DM.venda.iCodVenda; };
        if (std::ranges::any_of(FiscTEFD1.RespostasPendentes(), desta)) desfaz();
        return false;
    }

    bool temAlgoDa(int venda) const {
        return FiscTEFD1.haRespostaPorLer() || std::ranges::count(FiscTEFD1.RespostasPendentes(), venda, &TransacaoTEF::venda) > 0;
    }

    // Gives a notice for each card that was confirmed.
    QStringList resolve() {
        std::vector<TransacaoTEF> pagos;
        for (const TransacaoTEF& cartao : FiscTEFD1.RespostasPendentes()) {
            if (!cartao.vale || cartao.estorna) continue;
            const Destino destino = destinoDe(cartao);
            if (destino == Destino::Confirmar) pagos.push_back(cartao);
            if (destino == Destino::Desfazer) FiscTEFD1.desiste(cartao);
            if (destino == Destino::Manter && cartao.venda == DM.venda.iCodVenda) mantemNaVenda(cartao);
        }
        if (!ImprimirTransacoesPendentes(pagos)) return {};
        QStringList avisos;
        for (const TransacaoTEF& cartao : pagos) avisos << anota("Confirmado", cartao);
        desfaz();
        return avisos;
    }

private:
    bool tenta(const QString& falha, const Acao& passo) {
        try {
            passo();
            return true;
        } catch (const Erro& erro) {
            const QString texto = (falha + '\n' + erro.texto()).trimmed();
            DM.TextoLog("TEF: " + texto);
            janela_.hide();
            if (!dynamic_cast<const TEFInterrompido*>(&erro) || !falha.isEmpty()) mostraErro(texto);
            return false;
        }
    }

    // The money has moved whether or not the paper comes.
    void imprime(const TransacaoTEF& transacao) {
        if (transacao.campos.comprovante().isEmpty()) return;
        tenta("O comprovante do TEF não foi impresso na impressora fiscal.", [&] { imprimeNoECF(transacao); });
        tenta("O comprovante do TEF não foi impresso.", [&] {
            DMRelatorios.Abre_Simula();
            DMRelatorios.Imprime_Strings(transacao.campos.comprovante());
            DMRelatorios.Fecha_Simula();
        });
    }

    bool ImprimirTransacoesPendentes(std::vector<TransacaoTEF>& pagos) {
        for (TransacaoTEF& cartao : pagos) FiscTEFD1.imprime(cartao);
        return tenta("A venda foi concluída, mas o cartão ainda não foi confirmado. Ele o será quando o TEF responder.", [&] {
            for (const TransacaoTEF& cartao : pagos) {
                janela_.mostra(cartao.campos[M::Texto]);
                FiscTEFD1.confirma(cartao);
            }
        });
    }

    void desfaz() {
        janela_.mostra("Desfazendo a transação");
        tenta("Há uma transação de TEF que ainda não foi desfeita.", [&] { FiscTEFD1.CancelarTransacoesPendentes(); });
    }

    TFiscTEFD FiscTEFD1;
    TfrmMenTef janela_;
};

QStringList resolveSe(const std::function<bool(const TEFDoCaixa&)>& preciso) {
    if (!temTEF()) return {};
    QStringList confirmados;
    try {
        comErro("Erro ao verificar as transações pendentes do TEF", [&] {
            TEFDoCaixa tef;
            if (preciso(tef)) confirmados = tef.resolve();
        });
    } catch (const std::exception& erro) {
        relata(erro, "TEF");
    }
    return confirmados;
}

}  // namespace

QString bandeiraDaNFCe(const QString& administradora) {
    static const QHash<QString, QString> bandeiras{{"VISA Crédito", "01"}, {"VISA Electron", "01"}, {"VISA Crediário", "01"},
        {"VISA Parcelado Loja", "01"}, {"MASTERCARD", "02"}, {"MAESTRO", "02"}, {"AMEX", "03"}, {"SOROCRED", "04"}};
    return bandeiras.value(administradora, "99");
}

void exigeClienteTEF() {
    exige(temTEF(), QString("O cliente de TEF %1 não está disponível: só funcionam os que trocam arquivos.\n"
                            "Escolha outro na página TEF da configuração do terminal.")
                        .arg(DM.terminal.iTipoTEF));
}

bool cobraPorTEF(const PagamentoEfetuado& pagamento, bool cheque, const AoTeclar& aoTeclar) {
    exigeClienteTEF();
    M pedido = (cheque ? pedidoCHQ : pedidoCRT)(pagamento.VALOR, DM.venda.numeroNoComprovante());
    if (!cheque && DM.terminal.bRedecardTeste) pedido.poe(777, "TESTE REDECARD", 777);
    return TEFDoCaixa(aoTeclar).cobra(pagamento, pedido);
}

QStringList encerraTEFDaVenda(int venda) {
    return resolveSe([venda](const TEFDoCaixa& tef) { return tef.temAlgoDa(venda); });
}

void retomaTEF() {
    for (const QString& confirmado : resolveSe([](const TEFDoCaixa&) { return true; })) informa(confirmado);
}

}  // namespace pos
