#include "pede.h"

#include "conferencias.h"

namespace {

struct TFrmPergunta : TFrmDialogo {
    TFrmPergunta(const QString& titulo, int colunas) : janela(this, titulo, colunas) {}

    // Nothing when cancelled.
    template <class Tipo, class... Mascara>
    std::optional<Valor> pede(const QString& rotulo, Op op, const Mascara&... mascara) {
        op.colunas = colunas();
        campo = std::make_unique<Tipo>(this, rotulo, mascara..., "RESPOSTA", std::move(op));
        campo->tecla("Ctrl+Return", "Confirmar", [this] { BtnOK.clica(); });
        if (std::is_same_v<Tipo, TCurrencyEdit>) recusaNumeroNoBotao(BtnOK, "Confira o valor.", [this] { return campo.get(); });
        const Linha resposta = executa();
        return resposta.vazia() ? std::nullopt : std::optional(resposta["RESPOSTA"]);
    }

    Janela janela;
    std::unique_ptr<Campo> campo;
};

}  // namespace

std::optional<QString> pedeTexto(const QString& titulo, const QString& rotulo, Op op, const QString& mascara) {
    TFrmPergunta janela(titulo, 5);
    const auto resposta = op.linhas           ? janela.pede<TMemo>(rotulo, op)
                          : mascara.isEmpty() ? janela.pede<TEdit>(rotulo, op)
                                              : janela.pede<TMaskEdit>(rotulo, op, mascara);
    if (!resposta) return {};
    return op.letras == Op::Maiusculas ? resposta->texto().toUpper() : resposta->texto();
}

std::optional<Currency> pedeValor(const QString& titulo, const QString& rotulo, Op op) {
    const auto resposta = TFrmPergunta(titulo, 3).pede<TCurrencyEdit>(rotulo, std::move(op));
    return resposta ? std::optional(resposta->moeda()) : std::nullopt;
}
