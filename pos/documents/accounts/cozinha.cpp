#include "cozinha.h"

#include "conta.h"
#include "core/forms/pede.h"
#include "escrita.h"
#include "platform/base/diario.h"
#include "platform/base/texto.h"
#include "platform/report/impresso.h"
#include "pos/core/espera.h"
#include "pos/core/modo.h"

namespace pos {

namespace {

constexpr int tamanhoDaMesa = 10;
constexpr char naoImpresso[] = "O pedido não foi impresso: avise a cozinha. Enquanto a conta estiver aberta, ele sai com o próximo.";

// A line comes once for each location of its product that has a printer.
constexpr char sqlDosPedidos[] =
    "SELECT Z.COD_EMP, Z.CODIGO, Z.ORDEM, Z.COD_PRO, Z.QUANT, Z.OBSERVACAO, Z.CANCELADO, COALESCE(Z.PEDIDO_NUMERO, 0) AS PEDIDO_NUMERO, "
    "COALESCE(Z.PEDIDO_DATA_HORA, CURRENT_TIMESTAMP) AS PEDIDO_DATA_HORA, Z.HORA_PEDIDO, Z.HORA_PRONTO, Z.HORA_ALERTA, Z.HORA_ENTREGUE, "
    "Z.IMPRESSO, Z.COZINHA, Z.COPA, P.NOME_PRO, R.REST_TIPO, K.NOME_CLI, V.NOME_VEND, M.DESCRICAO AS COMANDA_DESC, "
    "IIF(R.REST_TIPO IN ('COMANDA', 'HOTEL'), I.PEDIDO_MESA, M.DESCRICAO) AS MESA, L.DESCRICAO_LOCAL, L.IMPRESSORA, C.CONTA "
    "FROM PEDIDOS_POR_IMPRIMIR L JOIN COZINHA Z ON Z.CODIGO = L.CODIGO AND Z.ORDEM = L.ORDEM LEFT JOIN ITENS_CONTA_CLIENTE I ON I.CODIGO = "
    "Z.CODIGO AND I.ORDEM = Z.ORDEM "
    "LEFT JOIN CONTA_CLIENTE C ON C.CODIGO = Z.CODIGO LEFT JOIN MESAS_ADICIONAIS M ON M.COD_EMP = C.COD_EMP AND M.COD = C.CONTA "
    "LEFT JOIN PRODUTO P ON P.COD_PRO = Z.COD_PRO LEFT JOIN PARAMETROS R ON R.COD_EMP = Z.COD_EMP "
    "LEFT JOIN CLIENTE K ON K.COD_CLI = C.COD_CLI LEFT JOIN VENDEDOR V ON V.COD_VEND = Z.COD_VEND "
    "WHERE L.CODIGO = :CODIGO AND Z.COD_EMP = :CODEMP AND Z.PEDIDO_FECHADO = 1 ORDER BY L.DESCRICAO_LOCAL, Z.PEDIDO_NUMERO, Z.CANCELADO, "
    "Z.ORDEM";

Tabela pedidosPorImprimir(int conta) {
    Tabela linhas;
    comErro("Erro ao buscar pedidos para impressão!\nSe acabou de fazer um pedido, avise a cozinha.", [&] {
        linhas = leTabela(sqlDosPedidos, {{"CODIGO", conta}});
    });
    linhas.calcula("CODPEDIDO", [](const Linha& linha) { return comZeros(linha["PEDIDO_NUMERO"].inteiro(), 4); });
    linhas.calcula("NUMMESA", [](const Linha& linha) {
        const QString mesa = linha["MESA"].texto();
        return !mesa.isEmpty() && soDigitos(mesa) == mesa ? comZeros(mesa.toLongLong(), 6) : mesa;
    });
    return linhas;
}

// Of the lines just printed, those that no other location still owes.
void marcaImpressas(int conta, const Tabela& impressas, const Tabela& devidas) {
    escreve([&](Transacao& t) {
        for (const Linha& linha : impressas)
            if (devidas.procura({{"ORDEM", linha["ORDEM"]}}) < 0)
                t.altera(
                    "COZINHA", {{"IMPRESSO", "S"}, {"HORA_ENTREGUE", QTime::currentTime()}}, chaveDoItem(conta, linha["ORDEM"].inteiro()));
    });
}

// Two stations that send one account at the same moment would each print all of it. The later one waits here until the other is done.
// Where it waits in vain, a second ticket is better than none.
void esperaAVez(Transacao& vez, int ponto) {
    try {
        travaPonto(vez, ponto);
    } catch (const ErroBanco& erro) {
        anota("Pedidos da cozinha: " + erro.texto());
    }
}

// After a move there may be two to ask for, one after the other.
QString pedeMesaDoPedido(const Conta& comanda) {
    const QString dica = QString("Comanda %1. Em branco fica N/A").arg(Valor(comanda.numero).longo());
    const auto mesa = pedeTexto("Mesa do pedido", "Informe a mesa para entrega do pedido", {.tamanho = tamanhoDaMesa, .dica = dica});
    return mesa && !mesa->isEmpty() ? *mesa : "N/A";
}

}  // namespace

bool esperaLiberacao(const Linha& item) { return !item["PEDIDO_NUMERO"].nulo() && !item["PEDIDO_FECHADO"].sim(); }

void liberaPedido(int conta, const QString& mesaDoPedido) {
    escreveComErro(naoImpresso, [&](Transacao& t) {
        t.linha("SELECT CODIGO FROM CONTA_CLIENTE WHERE CODIGO = :CODIGO WITH LOCK", {{"CODIGO", conta}});
        t.altera("ITENS_CONTA_CLIENTE", {{"PEDIDO_FECHADO", 1}, {"PEDIDO_MESA", mesaDoPedido.trimmed().left(tamanhoDaMesa)}},
            {{"CODIGO", conta}});
    });
}

// On the default printer, where other printouts go when theirs is missing, an order would count as printed and never reach the cook.
void enviaAImpressora(const Imprimivel& pedido, const QString& impressora) {
    if (qEnvironmentVariableIsEmpty("PASTA_IMPRESSAO") && !impressorasInstaladas().contains(impressora))
        throw Erro("A impressora \"" + impressora + "\" não está instalada nesta estação.");
    pedido.imprime({.impressora = impressora});
}

void ImprimePedidosCopa(int conta, const EnviaAImpressora& envia) {
    Tabela devidas = pedidosPorImprimir(conta);
    if (devidas.vazia()) return;
    Transacao vez(*sessao().banco, Transacao::Espera);
    esperaAVez(vez, devidas[0]["CONTA"].inteiro());
    devidas = pedidosPorImprimir(conta);
    QStringList locais, falhas;
    QString semMarca;  // why what was printed may come once more
    for (const Linha& linha : devidas) locais << linha["DESCRICAO_LOCAL"].texto();
    locais.removeDuplicates();

    Relatorio pedido("Report\\CopaCozinha.fr3");
    for (const QString& local : locais) {
        const Espera espera(local + " - Imprimindo pedido...");
        const auto doLocal = [&](const Linha& linha) { return linha["DESCRICAO_LOCAL"].texto() == local; };
        const Tabela linhas = devidas.filtra(doLocal);
        try {
            envia(pedido.dados("Impressao", linhas), linhas[0]["IMPRESSORA"].texto().trimmed());
        } catch (const Erro& erro) {
            falhas << local + ": " + erro.texto();
            continue;
        }
        devidas = devidas.filtra(std::not_fn(doLocal));
        if (!semMarca.isEmpty()) continue;  // another attempt might only keep the next cook waiting for his ticket
        try {
            marcaImpressas(conta, linhas, devidas);
        } catch (const Erro& erro) {
            semMarca = erro.texto();
        }
    }
    QStringList avisos;
    if (!falhas.isEmpty()) avisos << naoImpresso << falhas;
    if (!semMarca.isEmpty()) {
        const QString saiu = falhas.isEmpty() ? "O pedido" : "O resto";
        avisos << saiu + " foi impresso, mas pode sair mais uma vez com o próximo: avise a cozinha." << semMarca;
    }
    if (!avisos.isEmpty()) throw Erro(avisos.join(u'\n'));
}

// Read anew: a colleague may have moved the account, or its dishes, since it came to the screen.
bool enviaPedido(int conta) {
    Conta atual;
    comErro(naoImpresso, [&] { atual = leConta(conta); });
    const bool pendente = std::ranges::any_of(atual.itens, esperaLiberacao);
    if (pendente) {
        const bool comanda = modoDeAtendimento() == ModoDeAtendimento::Comanda && !atual.delivery;
        liberaPedido(conta, comanda ? pedeMesaDoPedido(atual) : QString());
    }
    ImprimePedidosCopa(conta);
    return pendente;
}

}  // namespace pos
