#include "UDocumentoDoCaixa.h"
#include "dav.h"

namespace pos {

const Documento& orcamento() {
    static const Documento documento{.tabela = "ORCAMENTO",
        .tabelaDosItens = "ITENS_ORCAMENTO",
        .chave = "CODIGO",
        .data = "DATA",
        .sequencia = "SEQUENCIA_DAV",
        .aberto = "STATUS <> 1",
        .origem = "O",
        .textos = {.titulo = "DAV [Orçamento]",
            .fechar = "Fechar Orçamento",
            .erroAoGravar = "Erro ao Gravar o Orçamento",
            .semCabecalho = "Primeiro gravar o cabeçalho do Orçamento",
            .semItens = "Orçamento sem itens",
            .naoEstaAberto = "O orçamento não está mais aberto",
            .emAberto = "Orçamento Aberto",
            .ultimoItem = "Não pode cancelar todos os itens, \ro orçamento sera cancelado no fechamento do dia.",
            .juntar = "Juntar Orçamento"},
        .semPrecoAPrazoValeOAVista = true,
        .promocaoComoDesconto = true,
        .confereAtraso = false};
    return documento;
}

struct TFrmDavOrcamento : TFrmDocumentoDoCaixa {
    TFrmDavOrcamento() : TFrmDocumentoDoCaixa(orcamento()) {}

    int insere(Transacao& t) override {
        return t.procedimento("SP_INSERT_ORCAMENTO", {EdtData, EdtCodCli, EdtCodTPV, sessao().iEmp, EdtCodVend, sessao().iCaixa})["CODIGO"]
            .inteiro();
    }

    bool encerra() override {
        fechaDAV(documento, leDAV(documento, codigo()), "ORCAMENTO", "Erro ao atualizar o Orçamento");
        anuncia("Último orçamento: " + EdtSequencia.texto());  // the counter asks for it
        return true;
    }

    void junta() override {
        perguntaQualJuntar({"Numero do Orçamento", "Digite o Número do Orçamento", "Orçamento não encontrado",
            [this](const QString& digitado) { return absorve(numeroDeOutro(digitado, "Verifique o Número do Orçamento")); }});
    }

    bool absorve(qint64 numero) {
        int outro = 0;
        comErro("Erro ao buscar os itens do Orçamento", [&] {
            escreve([&](Transacao& t) {
                outro = t.valor("SELECT CODIGO FROM ORCAMENTO WHERE SEQUENCIA_DAV = :N AND STATUS = 0 AND COD_EMP = :EMP WITH LOCK",
                             {{"N", numero}, {"EMP", sessao().iEmp}})
                            .inteiro();
                if (outro == 0) return;
                for (const int qual : {outro, codigo()}) documento.trava(t, qual);
                documento.copiaItens(t, outro, codigo(), false);
                t.exclui(documento.tabela, documento.chaveDe(outro));
            });
        });
        return outro > 0;
    }
};

static Tela tela = Tela::de<TFrmDavOrcamento>().exemplo(exemploDoCaixa);

}  // namespace pos
