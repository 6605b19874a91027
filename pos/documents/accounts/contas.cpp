#include "contas.h"

#include "escrita.h"
#include "pos/core/dinheiro_digitado.h"
#include "pos/core/dm_pdv.h"
#include "pos/core/modo.h"
#include "pos/counter/sale/documento_a_vender.h"

namespace pos {

namespace {

constexpr char erroAoAtualizar[] = "Erro ao atualizar a Conta do Cliente";
constexpr char adiantamentoDaReserva[] = "ADIANTAMENTO RESERVA";
constexpr int tamanhoDaDescricao = 50;

void exigeValor(Currency valor) {
    exige(valor >= 0, "O valor não pode ser negativo");
    const QString recusa = recusaDoDinheiro(valor);
    exige(recusa.isEmpty(), recusa);
}

Valor codigoOuNulo(int codigo) { return codigo > 0 ? Valor(codigo) : Valor(); }

void alteraColunas(int conta, const QString& mensagemDeErro, const Linha& colunas) {
    alteraConta(conta, mensagemDeErro, [&](Transacao& t) { t.altera("CONTA_CLIENTE", colunas, {{"CODIGO", conta}}); });
}

void insereAdiantamento(Transacao& t, int conta, const Linha& adiantamento) {
    const int ordem = Prxcod(t, "ADIANTAMENTO_CONTA_CLIENTE", "ORDEM", {{"CODIGO", conta}});
    t.insere("ADIANTAMENTO_CONTA_CLIENTE", chaveDoItem(conta, ordem).junta(adiantamento));
}

void baixaReserva(Transacao& t, int conta, int reserva) {
    if (!reserva) return;
    const Linha chave{{"COD_EMP", sessao().iEmp}, {"COD_RESERVA", reserva}, {"STATUS", 0}};
    const Linha reservada = t.linha("SELECT ADIANTAMENTO FROM HOTEL_RESERVAS WHERE " + igualdades(chave) + " WITH LOCK", chave);
    exige(!reservada.vazia(), "A reserva já foi finalizada ou cancelada");
    t.executa("UPDATE HOTEL_RESERVAS SET STATUS = 1, COD_CONTA = :CONTA WHERE " + igualdades(chave), Linha(chave).poe("CONTA", conta));
    if (const Currency valor = reservada["ADIANTAMENTO"].moeda(); valor > 0)
        insereAdiantamento(t, conta, {{"VALOR", valor}, {"DESCRICAO", adiantamentoDaReserva}});
}

// The wrong room, or the wrong guest: whoever has booked is still to come, and has paid his advance.
const QString reservasQueVoltam = "FROM HOTEL_RESERVAS WHERE COD_CONTA = :CONTA AND STATUS = 1 AND DT_SAIDA > :AGORA ";

void devolveReservas(Transacao& t, int conta) {
    const Tabela reservas =
        t.consulta("SELECT COD_RESERVA, ADIANTAMENTO " + reservasQueVoltam + "WITH LOCK", {{"CONTA", conta}, {"AGORA", t.agora()}});
    for (const Linha& reserva : reservas) {
        const int voltou =
            t.executa("DELETE FROM ADIANTAMENTO_CONTA_CLIENTE WHERE CODIGO = :CONTA AND DESCRICAO = :DESCRICAO AND VALOR = :VALOR ROWS 1",
                {{"CONTA", conta}, {"DESCRICAO", adiantamentoDaReserva}, {"VALOR", reserva["ADIANTAMENTO"]}});
        // One that was entered again, in the form in which it was paid, is the account's, and is given back with it.
        t.altera("HOTEL_RESERVAS", {{"STATUS", 0}, {"COD_CONTA", {}}, {"ADIANTAMENTO", voltou ? reserva["ADIANTAMENTO"] : Valor(0)}},
            {{"COD_RESERVA", reserva["COD_RESERVA"]}});
    }
}

int insereConta(Transacao& t, int ponto, const ClienteDaConta& escolha, bool delivery) {
    travaDestino(t, ponto);
    const QDateTime agora = QDateTime::currentDateTime();
    const int conta =
        t.valor("SELECT CODIGO FROM SP_INSERT_CONTA_CLIENTE(:DATA, :HORA, :CONTA, :CODCAI, :CODEMP, :CLIENTE, :LIMITE, :SAIDA, :DELIVERY)",
             doCaixa({{"DATA", agora.date()}, {"HORA", agora.time()}, {"CONTA", ponto}, {"CLIENTE", codigoOuNulo(escolha.cliente)},
                 {"LIMITE", escolha.valor.arredonda(2)}, {"SAIDA", escolha.saidaPrevista}, {"DELIVERY", delivery ? "S" : "N"}}))
            .inteiro();
    baixaReserva(t, conta, escolha.reserva);
    return conta;
}

}  // namespace

void alteraConta(int conta, const QString& mensagemDeErro, const std::function<void(Transacao&)>& mudanca) {
    escreveComErro(mensagemDeErro, [&](Transacao& t) {
        travaConta(t, conta);
        DM.GravarDadosTrasacaoUsuario(t, sessao().sUsuario, sessao().iCodUsu);
        mudanca(t);
        regravaTotal(t, conta);
    });
}

void travaConta(Transacao& t, int conta) { t.procedimento("TRAVA_CONTA_ABERTA", {conta}); }

Conta leContaLivre(int conta) {
    Conta lida;
    escreveComErro("Erro ao buscar a " + palavrasDoModo().ponto, [&](Transacao& t) {
        travaConta(t, conta);
        lida = leConta(t, conta);
    });
    return lida;
}

void regravaTotal(Transacao& t, int conta) {
    const Linha chave{{"CODIGO", conta}};
    const Tabela itens = t.consulta("SELECT QUANT, VALOR, CANCELADO FROM ITENS_CONTA_CLIENTE WHERE CODIGO = :CODIGO", chave);
    t.altera("CONTA_CLIENTE", {{"TOTAL", totalDosItens(itens)}}, chave);
}

ContaAberta abreConta(int ponto, const std::optional<ClienteDaConta>& escolha) {
    exige(ponto > 0, palavrasDoModo().ponto + " inexistente!");
    const ClienteDaConta cliente = escolha ? *escolha : ClienteDaConta{.valor = ValorDiaria(ponto)};
    exigeValor(cliente.valor);
    const bool delivery = buscaPonto(ponto).value_or(Ponto{}).delivery && parametrosDaEmpresa()["DELIVERY"].sim();
    try {
        int conta = 0;
        escreveComErro("Erro ao Gravar o Registro " + doAtendimento(delivery),
            [&](Transacao& t) { conta = insereConta(t, ponto, cliente, delivery); });
        return {conta, true};
    } catch (const Recusa&) {
        if (const int existente = MesaAberta(ponto)) return {existente, false};
        throw;
    }
}

void AlterarCliente(int conta, const ClienteDaConta& escolha) {
    exigeValor(escolha.valor);
    Linha colunas{{"COD_CLI", codigoOuNulo(escolha.cliente)}, {DM.terminal.hotel() ? "VALOR_DIARIA" : "LIMITE_CONSUMO", escolha.valor}};
    if (escolha.saidaPrevista.isValid()) colunas.poe("DT_PREV_SAIDA", escolha.saidaPrevista);
    alteraConta(conta, erroAoAtualizar, [&](Transacao& t) {
        t.altera("CONTA_CLIENTE", colunas, {{"CODIGO", conta}});
        baixaReserva(t, conta, escolha.reserva);
    });
}

Currency aDevolverDaConta(int conta) {
    Transacao t(*sessao().banco, Transacao::SoLeitura);
    const QString deReserva = "SELECT 1 " + reservasQueVoltam + "AND ADIANTAMENTO = A.VALOR AND A.DESCRICAO = :DESCRICAO";
    return t
        .valor(
            "SELECT SUM(A.VALOR) FROM ADIANTAMENTO_CONTA_CLIENTE A JOIN CONTA_CLIENTE C ON C.CODIGO = A.CODIGO "
            "WHERE A.CODIGO = :CONTA AND C.STATUS IN (0, 5) AND NOT EXISTS (" +
                deReserva + ')',
            {{"CONTA", conta}, {"DESCRICAO", adiantamentoDaReserva}, {"AGORA", t.agora()}})
        .moeda();
}

void cancelaConta(int conta, std::optional<Currency> visto) {
    const Linha chave{{"CODIGO", conta}};
    escreveComErro("Erro ao cancelar a mesa, erro: ", [&](Transacao& t) {
        const Valor status = t.valor("SELECT STATUS FROM CONTA_CLIENTE WHERE CODIGO = :CODIGO WITH LOCK", chave);
        // What was refused at the door comes back while it is out for delivery.
        const bool aberta = status == int(StatusDaConta::Aberta) || status == int(StatusDaConta::EmEntrega);
        exige(aberta || status == int(StatusDaConta::EmLimpeza), semContaACancelar);
        t.procedimento("EXIGE_DOCUMENTO_LIVRE", {"C", conta});
        exige(!visto || leConta(t, conta).totais().itens == *visto, itensAlterados);

        // A room that was sold keeps what its sale wrote.
        Linha colunas{{"STATUS", int(StatusDaConta::Fechada)}};
        if (aberta)
            colunas.junta({{"DATA_FECHAMENTO", QDate::currentDate()}, {"HORA_FECHAMENTO", QTime::currentTime()},
                {"COO_VENDA", DM.venda.iCOOVenda}, {"COD_CAI", sessao().iCaixa}});
        t.altera("CONTA_CLIENTE", colunas, chave);
        if (aberta) devolveReservas(t, conta);
    });
}

void lancaAdiantamento(int conta, Currency valor, const QString& descricao, const QString& forma) {
    exige(!descricao.trimmed().isEmpty(), "Digite a descrição!");
    exigeValor(valor);
    exige(valor.arredonda(2) > 0, "Digite o valor!");
    const Linha adiantamento{{"VALOR", valor}, {"DESCRICAO", descricao.trimmed().toUpper().left(tamanhoDaDescricao)},
        {"FORMASPAGTO", forma}, {"COD_CAI", sessao().iCaixa}};
    alteraConta(conta, "Erro Inserindo Adiantamento", [&](Transacao& t) { insereAdiantamento(t, conta, adiantamento); });
}

void excluiAdiantamento(int conta, const Linha& listado) {
    Linha chave = chaveDoItem(conta, listado["ORDEM"].inteiro());
    for (const char* coluna : {"VALOR", "DESCRICAO"}) chave.poe(coluna, listado[coluna]);
    alteraConta(conta, "Erro Excluindo Adiantamento",
        [&](Transacao& t) { exige(t.exclui("ADIANTAMENTO_CONTA_CLIENTE", chave) > 0, "O adiantamento não está mais nesta conta"); });
}

void TransporteDelivery(int conta) {
    alteraConta(conta, "Erro ao atualizar status para Em Transporte", [&](Transacao& t) {
        t.executa(
            "UPDATE CONTA_CLIENTE SET STATUS = 5, DATA_ENTREGA = :DATA, HORA_ENTREGA = :HORA WHERE CODIGO = :CODIGO AND STATUS = 0 AND "
            "DELIVERY = 'S'",
            {{"CODIGO", conta}, {"DATA", QDate::currentDate()}, {"HORA", QTime::currentTime()}});
    });
}

void gravaObservacaoDaEntrega(int conta, const QString& texto) { alteraColunas(conta, erroAoAtualizar, {{"DELIVERY_OBS", texto}}); }

void marcaEnderecoImpresso(int conta) {
    escreveComErro(erroAoAtualizar, [&](Transacao& t) { t.altera("CONTA_CLIENTE", {{"CLI_IMPRESSAO", "S"}}, {{"CODIGO", conta}}); });
}

void alteraTaxaDeEntrega(int conta, Currency taxa) {
    exigeValor(taxa);
    alteraConta(conta, "Erro ao atualizar a a taxa do cliente", [&](Transacao& t) {
        const Valor cliente = t.valor("SELECT COD_CLI FROM CONTA_CLIENTE WHERE CODIGO = :CODIGO", {{"CODIGO", conta}});
        exige(!cliente.nulo(), "Escolha o cliente antes de alterar a taxa de entrega");
        t.altera("CLIENTE", {{"DELIVERY_TAXA_ENTREGA", taxa}}, {{"COD_CLI", cliente}});
    });
}

void gravaHospedes(int conta, const Linha& colunasEditadas) {
    if (!colunasEditadas.vazia()) alteraColunas(conta, erroAoAtualizar, colunasEditadas);
}

}  // namespace pos
