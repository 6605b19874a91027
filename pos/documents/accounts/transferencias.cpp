#include "transferencias.h"

#include "contas.h"
#include "escrita.h"
#include "pos/core/dm_pdv.h"
#include "pos/core/modo.h"

namespace pos {

namespace {

struct Lado {
    int conta, ponto;
};

Lado travaLado(Transacao& t, int conta) {
    travaConta(t, conta);
    const Linha linha = t.linha("SELECT CONTA, DELIVERY FROM CONTA_CLIENTE WHERE CODIGO = :CODIGO", {{"CODIGO", conta}});
    exige(!linha["DELIVERY"].sim(), "Não é possível transferir Delivery!");
    return {conta, linha["CONTA"].inteiro()};
}

// Locks in the order of the codes, or two stations that move in opposite directions wait for each other.
void entreContas(const QString& mensagemDeErro, int origem, int destino, const std::function<void(Transacao&, Lado, Lado)>& mudanca) {
    const QString& ponto = palavrasDoModo().ponto;
    exige(origem != destino, ponto + " destino não pode ser igual a " + ponto + " origem");
    escreveComErro(mensagemDeErro, [&](Transacao& t) {
        Lado de = travaLado(t, std::min(origem, destino)), para = travaLado(t, std::max(origem, destino));
        if (origem > destino) std::swap(de, para);
        mudanca(t, de, para);
        regravaTotal(t, origem);
        regravaTotal(t, destino);
    });
}

// Logs the line of that ORDEM, or all of them, as they stand in the origin.
void GravaTransferencia(Transacao& t, Lado de, Lado para, std::optional<int> ordem = {}) {
    t.executa(
        QString(
            "INSERT INTO TRANSFERENCIA_ITENS (CODIGO_ORIGEM, CODIGO_DESTINO, CONTA_ORIGEM, CONTA_DESTINO, COD_EMP, ORDEM, COD_PRO, "
            "QUANTIDADE, VALOR, CANCELADO, DATA, HORA, COD_CAI, USU_TRANSF, TIPO_TRANSF) "
            "SELECT CODIGO, :DESTINO, :DE, :PARA, COD_EMP, ORDEM, COD_PRO, QUANT, VALOR, CANCELADO, :DATA, :HORA, :CODCAI, :USUARIO, :TIPO "
            "FROM ITENS_CONTA_CLIENTE WHERE CODIGO = :ORIGEM") +
            (ordem ? " AND ORDEM = :ORDEM" : ""),
        doCaixa({{"ORIGEM", de.conta}, {"DESTINO", para.conta}, {"DE", de.ponto}, {"PARA", para.ponto}, {"ORDEM", ordem.value_or(0)},
            {"DATA", QDate::currentDate()}, {"HORA", QTime::currentTime()}, {"USUARIO", sessao().iCodUsu},
            {"TIPO", ordem ? "PARCIAL" : "COMPLETO"}}));
}

void moveLinha(Transacao& t, const QString& tabela, Lado de, int ordem, Lado para, const Linha& outrasColunas) {
    const int novaOrdem = Prxcod(t, tabela, "ORDEM", {{"CODIGO", para.conta}});
    t.altera(tabela, chaveDoItem(para.conta, novaOrdem).junta(outrasColunas), chaveDoItem(de.conta, ordem));
}

void moveTodas(Transacao& t, const QString& tabela, Lado de, Lado para, const Linha& outrasColunas = {}) {
    for (const Linha& linha : t.consulta("SELECT ORDEM FROM " + tabela + " WHERE CODIGO = :CODIGO ORDER BY ORDEM", {{"CODIGO", de.conta}}))
        moveLinha(t, tabela, de, linha["ORDEM"].inteiro(), para, outrasColunas);
}

void moveVendasParciais(Transacao& t, Lado de, Lado para) {
    t.executa("UPDATE VENDAS_PARCIAIS SET COD_CONTA = :PARA WHERE COD_CONTA = :DE", {{"DE", de.conta}, {"PARA", para.conta}});
}

void AtualizaDataMesa(Transacao& t, Lado de, Lado para) {
    t.executa(
        "UPDATE CONTA_CLIENTE SET DATA_ABERTURA = MINVALUE(DATA_ABERTURA, (SELECT O.DATA_ABERTURA FROM CONTA_CLIENTE O WHERE O.CODIGO = "
        ":ORIGEM)) "
        "WHERE CODIGO = :DESTINO",
        {{"ORIGEM", de.conta}, {"DESTINO", para.conta}});
}

void exigeDestinoLivre(Transacao& t, int ponto) {
    const QString& palavra = palavrasDoModo().ponto;
    if (DM.terminal.hotel()) LiberaQuarto(t, ponto);
    const auto destino = travaDestino(t, ponto);
    exige(destino.has_value(), palavra + " de Destino inexistente!");
    exige(!destino->delivery, "Não é possível transferir Delivery!");
    exige(destino->status == StatusDaConta::Fechada, palavra + " de Destino está " + (DM.terminal.hotel() ? "ocupado!" : "ocupada!"));
}

void poeEmLimpeza(Transacao& t, Lado de, int quarto) {
    t.insere("QUARTO_LIMPEZA", {{"COD_EMP", sessao().iEmp}, {"CONTA", de.ponto}, {"CONTA_DESTINO", quarto}, {"CODIGO", de.conta},
                                   {"DATA", QDate::currentDate()}, {"HORA", QTime::currentTime()}});
}

}  // namespace

void transfereConta(int conta, int pontoDeDestino) {
    escreveComErro("Erro ao Transferir " + palavrasDoModo().ponto, [&](Transacao& t) {
        const Lado de = travaLado(t, conta);
        exigeDestinoLivre(t, pontoDeDestino);
        GravaTransferencia(t, de, {conta, pontoDeDestino});
        t.altera("CONTA_CLIENTE", {{"CONTA", pontoDeDestino}, {"CONTA_ORIGEM", de.ponto}}, {{"CODIGO", conta}});
        // A room's line keeps the room whose minibar it came from.
        const QString quais = DM.terminal.hotel() ? " AND COALESCE(CONTA_ORIGEM, 0) = 0" : "";
        t.executa("UPDATE ITENS_CONTA_CLIENTE SET CONTA_ORIGEM = :DE WHERE CODIGO = :CONTA" + quais, {{"DE", de.ponto}, {"CONTA", conta}});
        if (DM.terminal.hotel()) poeEmLimpeza(t, de, pontoDeDestino);
    });
}

void juntaContas(int origem, int destino) {
    entreContas("Erro ao Juntar as Mesas", origem, destino, [](Transacao& t, Lado de, Lado para) {
        t.procedimento("SP_JUNTA_CONTAS_CLIENTES", {para.conta, de.conta});
        moveVendasParciais(t, de, para);
        AtualizaDataMesa(t, de, para);
    });
}

void transfereTodosOsItens(int origem, int destino) {
    entreContas("Erro ao Gravar o Item", origem, destino, [](Transacao& t, Lado de, Lado para) {
        GravaTransferencia(t, de, para);
        moveTodas(t, "ITENS_CONTA_CLIENTE", de, para, {{"CONTA_ORIGEM", de.ponto}});
        moveTodas(t, "ADIANTAMENTO_CONTA_CLIENTE", de, para);
        moveVendasParciais(t, de, para);
        // Or the next guest of that comanda would buy in this one's name, and up to his limit.
        t.executa(
            "UPDATE CONTA_CLIENTE SET STATUS = 1, DATA_FECHAMENTO = CURRENT_DATE, HORA_FECHAMENTO = CURRENT_TIME "
            "WHERE CODIGO = :CODIGO AND (COD_CLI > 0 OR LIMITE_CONSUMO > 0)",
            {{"CODIGO", de.conta}});
    });
}

void transfereItem(int origem, int ordem, int produto, int destino) {
    entreContas("Erro ao Gravar o Item", origem, destino, [&](Transacao& t, Lado de, Lado para) {
        const Linha listado = itemListado(origem, ordem, produto);
        const Valor cancelado = t.valor("SELECT CANCELADO FROM ITENS_CONTA_CLIENTE WHERE " + igualdades(listado), listado);
        exige(!cancelado.nulo(), itemNaoEstaMais);
        exige(!cancelado.sim(), "Item Cancelado não pode ser transferido");
        GravaTransferencia(t, de, para, ordem);
        moveLinha(t, "ITENS_CONTA_CLIENTE", de, ordem, para, {{"CONTA_ORIGEM", de.ponto}});
        AtualizaDataMesa(t, de, para);
    });
}

}  // namespace pos
