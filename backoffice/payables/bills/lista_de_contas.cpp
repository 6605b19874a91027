#include "lista_de_contas.h"

#include "core/common/money/como_listado.h"
#include "core/forms/tenta_escrever.h"
#include "platform/base/texto.h"

namespace pagar {

static bool pendente(const Linha& conta) { return conta["DUPLICATA_PENDENTE"].sim(); }

Linha chaveDaConta(const Linha& conta) { return {{"COD_CPT", conta["COD_CPT"]}, {"SEQUENCIA_CTP", conta["SEQUENCIA_CTP"]}}; }

void exigePagamentoComoLido(Transacao& t, const Linha& lida) {
    const Linha pagamento{{"DTPAGTO_CTP", lida["DTPAGTO_CTP"]}};
    alteraSeComoListado(t, "CONTAS_PAGAR", chaveDaConta(lida), pagamento, pagamento);
}

QDate inicioDasAbertas() {
    const QDate hoje = QDate::currentDate();
    const Valor maisAntiga = leValor("SELECT MIN(DTVENCTO_CTP + 0) FROM CONTAS_PAGAR WHERE DTPAGTO_CTP IS NULL");
    return maisAntiga.nulo() ? hoje : std::clamp(maisAntiga.data(), hoje.addYears(-1), hoje);
}

ColunaDaGrade colunaDoCentroDeCusto() {
    return {
        .titulo = "CONTA", .campo = "CONTA", .texto = [](const Linha& conta) { return comMascara(conta["CONTA"].texto(), u"9.99.999"); }};
}

ListaDeContas::ListaDeContas(TDBGrid& grade, Acao busca, const QString& rotuloDosItens)
    : legenda(&grade.janela(), {{.texto = "Duplicata Pendente", .letra = vermelho}}),
      BtnItens(&grade.janela(), rotuloDosItens, "", "TFrmItensEntradas",
          [this] {
              return Linha{{"COD_ENT", grade_.atual()["COD_ENTRADA"]}};
          }),
      BtnPendente(&grade.janela(), "&Marcar como Pendente", "", [this] { alternaPendencia(); }),
      grade_(grade),
      busca_(std::move(busca)) {
    grade.chave = {"COD_CPT", "SEQUENCIA_CTP"};
    grade.corDoTexto = [](const Linha& conta) { return pendente(conta) ? vermelho : tinta; };
}

void ListaDeContas::acerta() {
    const Linha conta = grade_.atual();
    BtnItens.libera(conta["COD_ENTRADA"].inteiro() > 0);
    BtnPendente.libera(!conta.vazia());
    BtnPendente.rotula(pendente(conta) ? "&Desmarcar Pendencia" : "&Marcar como Pendente");
}

void ListaDeContas::alternaPendencia() {
    const Linha conta = grade_.atual(), marca{{"DUPLICATA_PENDENTE", pendente(conta) ? "N" : "S"}};
    tentaEscrever(
        grade_.janela(), "Erro ao atualizar o contas a pagar", [&](Transacao& t) { t.altera("CONTAS_PAGAR", marca, chaveDaConta(conta)); });
    busca_();
    grade_.posiciona(chaveDaConta(conta));
}

}  // namespace pagar
