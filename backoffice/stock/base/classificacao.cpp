#include "classificacao.h"

#include "core/forms/campos.h"

namespace estoque {

int cfopDaClassificacao(const Linha& classificacao, bool noEstado, const QString& tipoDoGrupo) {
    const QString lado = noEstado ? "CFOP_ESTADO_" : "CFOP_FORA_";
    return classificacao[lado + (tipoDoGrupo.trimmed() == "ST" ? "SUBSTITUICAO" : "TRIBUTADO")].inteiro();
}

void aceitaClassificacao(TCodigo& campo, Sentido sentido, const QString& naoCadastrada) {
    const bool deEntrada = sentido == Sentido::Entrada;
    const auto recusaCom = [deEntrada](const QString& texto) {
        return [=](const Linha& classificacao) { return classificacao["TIPO_ES"] == (deEntrada ? "E" : "S") ? QString() : texto; };
    };
    campo.aceita(recusaCom(naoCadastrada));
    campo.aceitaEscolha(recusaCom(deEntrada ? "Este tipo pertence a Saídas" : "Este tipo pertence a Entradas"));
}

}  // namespace estoque
