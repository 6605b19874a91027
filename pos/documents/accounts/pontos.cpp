#include "pontos.h"

#include "escrita.h"
#include "platform/base/texto.h"
#include "pos/core/dm_pdv.h"
#include "pos/core/modo.h"

namespace pos {

namespace {

constexpr int digitosDoNumero = 6;
constexpr int maiorPontoCriado = 9999;

const QString contasDoPonto = " FROM CONTA_CLIENTE C WHERE C.COD_EMP = M.COD_EMP AND C.CONTA = M.COD";

// A point holds one unfinished account at most. The index reaches it on either side of the finished ones, which are never read.
QString statusDoPonto(bool hotel) {
    const QString limpeza = "(SELECT FIRST 1 4 FROM QUARTO_LIMPEZA L WHERE L.COD_EMP = M.COD_EMP AND L.CONTA = M.COD), ";
    return "COALESCE(" + (hotel ? limpeza : "") + "(SELECT FIRST 1 C.STATUS" + contasDoPonto + " AND C.STATUS = 0), " +
           "(SELECT MAX(C.STATUS)" + contasDoPonto + " AND C.STATUS > 2), 1)";
}

QString selecao(bool hotel) {
    return "SELECT M.COD, M.DESCRICAO, M.DELIVERY, M.JUNTA, M.BLOQUEADO, P.NOME_PRO, " + statusDoPonto(hotel) +
           " AS STATUS FROM MESAS_ADICIONAIS M LEFT JOIN PRODUTO P ON P.COD_PRO = M.COD_PRO WHERE M.COD_EMP = :CODEMP";
}

QString filtroDa(Legenda legenda) {
    static const char* const status[] = {"", "1, 2", "0", "4", "5"};
    if (legenda == Legenda::Todos) return {};
    return " AND COALESCE((SELECT FIRST 1 C.STATUS" + contasDoPonto + " ORDER BY C.COD_EMP DESC, C.CONTA DESC, C.CODIGO DESC), 1) IN (" +
           status[int(legenda)] + ")";
}

Ponto pontoDe(const Linha& linha) {
    return {.COD = linha["COD"].inteiro(),
        .DESCRICAO = linha["DESCRICAO"].texto(),
        .NOME_PRO = linha["NOME_PRO"].texto(),
        .delivery = linha["DELIVERY"].sim(),
        .juntado = !linha["JUNTA"].vazio(),
        .bloqueado = linha["BLOQUEADO"].sim(),
        .status = StatusDaConta(linha["STATUS"].inteiro())};
}

std::optional<Ponto> primeiroPonto(Transacao& t, const QString& condicao, const Valor& valor) {
    const Linha linha = t.linha(selecao(DM.terminal.hotel()) + " AND " + condicao, doCaixa({{"VALOR", valor}}));
    return linha.vazia() ? std::nullopt : std::optional(pontoDe(linha));
}

std::optional<Ponto> primeiroPonto(const QString& condicao, const Valor& valor) {
    std::optional<Ponto> achado;
    comErro("Erro ao buscar a " + palavrasDoModo().ponto,
        [&] { achado = sessao().banco->le([&](Transacao& t) { return primeiroPonto(t, condicao, valor); }); });
    return achado;
}

// The point itself, unless it is joined to one that exists.
Linha destinoDaJuncao(Transacao& t, int ponto) {
    return t.linha(
        "SELECT COALESCE(J.COD, M.COD) AS COD, COALESCE(J.DESCRICAO, M.DESCRICAO) AS DESCRICAO FROM MESAS_ADICIONAIS M "
        "LEFT JOIN MESAS_ADICIONAIS J ON J.COD_EMP = M.COD_EMP AND J.DESCRICAO = M.JUNTA WHERE M.COD_EMP = :COD_EMP AND M.COD = :COD",
        chaveDoPonto(ponto));
}

void criaSeFalta(Transacao& t, int ponto, const Valor& delivery) {
    try {
        t.insere("MESAS_ADICIONAIS", chaveDoPonto(ponto).poe("DESCRICAO", comZeros(ponto, digitosDoNumero)).poe("DELIVERY", delivery));
    } catch (const ErroBanco& erro) {
        if (erro.tipo != ErroBanco::Duplicado) throw;
    }
}

// 0 in the last block of a thousand, which is not split again.
int subponto(int ponto) {
    if (ponto < 2000) return ("2" + comZeros(ponto, 3)).toInt();
    return ponto < 9000 ? ponto + 1000 : 0;
}

// In the order of their codes, so that two stations never wait for each other.
void paraCadaPonto(const QString& erro, std::vector<int> pontos, const std::function<void(Transacao&, const Ponto&)>& trabalho) {
    std::ranges::sort(pontos);
    escreveComErro(erro, [&](Transacao& t) {
        for (int codigo : pontos)
            if (const auto ponto = travaPonto(t, codigo)) trabalho(t, *ponto);
    });
}

Linha juntadosA(const Ponto& ponto) { return {{"COD_EMP", sessao().iEmp}, {"JUNTA", ponto.DESCRICAO}}; }

}  // namespace

QString Ponto::numero() const {
    qsizetype zeros = 0;
    while (zeros < DESCRICAO.size() - 1 && DESCRICAO[zeros] == u'0') ++zeros;
    return DESCRICAO.mid(zeros);
}

QString consultaDosPontos(bool hotel, Legenda legenda) {
    return selecao(hotel) + filtroDa(legenda) +
           " ORDER BY CASE WHEN M.COD < 2000 THEN M.COD WHEN M.COD < 9000 THEN MOD(M.COD, 1000) END, M.COD";
}

std::vector<Ponto> pontosDe(const Tabela& consultados) {
    std::vector<Ponto> pontos;
    pontos.reserve(size_t(consultados.tamanho()));
    for (const Linha& linha : consultados) pontos.push_back(pontoDe(linha));
    return pontos;
}

std::optional<Ponto> buscaPonto(int ponto) { return primeiroPonto("M.COD = :VALOR", ponto); }

std::optional<Ponto> travaPonto(Transacao& t, int ponto) {
    t.linha("SELECT COD FROM MESAS_ADICIONAIS WHERE COD_EMP = :COD_EMP AND COD = :COD WITH LOCK", chaveDoPonto(ponto));
    return primeiroPonto(t, "M.COD = :VALOR", ponto);
}

std::optional<Ponto> travaDestino(Transacao& t, int ponto) {
    const auto travado = travaPonto(t, ponto);
    exige(!travado || !travado->juntado, palavrasDoModo().ponto + " juntada a outra: digite o número novamente");
    return travado;
}

std::optional<Ponto> pontoDoNumero(const QString& digitado) {
    constexpr int maisQueUmCodigo = 10;
    const QString numero = digitado.trimmed();
    if (numero.isEmpty() || numero.size() >= maisQueUmCodigo || soDigitos(numero) != numero) return {};
    return primeiroPonto("M.DESCRICAO = :VALOR", enchePelaEsquerda(numero, digitosDoNumero, u'0'));
}

std::optional<Ponto> pontoQueAtende(const QString& digitado) {
    const auto ponto = pontoDoNumero(digitado);
    if (!ponto || !ponto->juntado) return ponto;
    return buscaPonto(sessao().banco->le([&](Transacao& t) { return destinoDaJuncao(t, ponto->COD); })["COD"].inteiro());
}

int LocalizaContaCliente(const QString& digitado) { return pontoQueAtende(digitado).value_or(Ponto{}).COD; }

bool RetornaDelivery(const QString& digitado) { return pontoDoNumero(digitado).value_or(Ponto{}).delivery; }

StatusDaConta VerificaStatusMesa(int ponto) { return buscaPonto(ponto).value_or(Ponto{}).status; }

Currency ValorDiaria(int ponto) {
    if (!DM.terminal.hotel()) return {};
    return leValor(
        "SELECT P.VALOR_PRO FROM MESAS_ADICIONAIS M JOIN PRODUTO P ON P.COD_PRO = M.COD_PRO WHERE M.COD_EMP = :COD_EMP AND M.COD = :COD",
        chaveDoPonto(ponto))
        .moeda();
}

void criaPontos(int primeiro, int ultimo, bool delivery) {
    escreveComErro("Erro ao criar " + palavrasDoModo().pontos, [&](Transacao& t) {
        for (int ponto = std::max(primeiro, 1); ponto <= std::min(ultimo, maiorPontoCriado); ++ponto)
            criaSeFalta(t, ponto, delivery ? "S" : "N");
    });
}

void excluiPontos(const std::vector<int>& pontos) {
    paraCadaPonto("Erro ao excluir " + palavrasDoModo().pontos, pontos, [](Transacao& t, const Ponto& ponto) {
        if (ponto.status != StatusDaConta::Fechada) return;
        t.exclui("MESAS_ADICIONAIS", chaveDoPonto(ponto.COD));
        t.executa("UPDATE MESAS_ADICIONAIS SET JUNTA = NULL WHERE COD_EMP = :COD_EMP AND JUNTA = :JUNTA", juntadosA(ponto));
    });
}

QStringList juntaPontos(const std::vector<int>& pontos, int destino) {
    std::map<int, QString> ocupados;  // by point, since the transaction may run more than once
    paraCadaPonto("Erro ao juntar " + palavrasDoModo().pontos, pontos, [&](Transacao& t, const Ponto& ponto) {
        const Linha alvo = destinoDaJuncao(t, destino);
        exige(!alvo.vazia(), palavrasDoModo().ponto + " de destino não existe");
        const bool recebeOutros =
            !t.linha("SELECT 1 FROM MESAS_ADICIONAIS WHERE COD_EMP = :COD_EMP AND JUNTA = :JUNTA", juntadosA(ponto)).vazia();
        ocupados.erase(ponto.COD);
        if (recebeOutros || alvo["COD"] == ponto.COD) return;
        if (ponto.status == StatusDaConta::Fechada)
            t.altera("MESAS_ADICIONAIS", {{"JUNTA", alvo["DESCRICAO"]}}, chaveDoPonto(ponto.COD));
        else
            ocupados[ponto.COD] = ponto.numero();
    });
    QStringList numeros;
    for (const auto& [ponto, numero] : ocupados) numeros << numero;
    return numeros;
}

void separaPontos(const std::vector<int>& pontos) {
    paraCadaPonto("Erro ao separar " + palavrasDoModo().pontos, pontos, [](Transacao& t, const Ponto& ponto) {
        t.altera("MESAS_ADICIONAIS", {{"JUNTA", Valor()}}, chaveDoPonto(ponto.COD));
    });
}

void desmembraPontos(const std::vector<int>& pontos) {
    paraCadaPonto("Erro ao desmembrar " + palavrasDoModo().pontos, pontos, [](Transacao& t, const Ponto& ponto) {
        if (const int novo = subponto(ponto.COD)) criaSeFalta(t, novo, Valor());
    });
}

bool alternaBloqueio(int ponto) {
    bool bloqueado = false;
    paraCadaPonto("Erro ao bloquear a " + palavrasDoModo().ponto, {ponto}, [&](Transacao& t, const Ponto& atual) {
        bloqueado = !atual.bloqueado;
        t.altera("MESAS_ADICIONAIS", {{"BLOQUEADO", bloqueado ? "S" : "N"}}, chaveDoPonto(ponto));
    });
    return bloqueado;
}

void LiberaQuarto(int ponto) {
    escreveComErro("Erro ao liberar o quarto", [&](Transacao& t) { LiberaQuarto(t, ponto); });
}

void LiberaQuarto(Transacao& t, int ponto) {
    t.executa("DELETE FROM QUARTO_LIMPEZA WHERE COD_EMP = :COD_EMP AND CONTA = :COD", chaveDoPonto(ponto));
    t.executa("UPDATE CONTA_CLIENTE SET STATUS = 1 WHERE COD_EMP = :COD_EMP AND CONTA = :COD AND STATUS = 4", chaveDoPonto(ponto));
}

}  // namespace pos
