#pragma once

#include "platform/base/valor.h"

class TCodigo;

namespace estoque {

enum class Sentido { Entrada, Saida };

// Of a TIPO_ES row, by the partner's state and the type of the product's ICMS group; 0 when it has none.
int cfopDaClassificacao(const Linha& classificacao, bool noEstado, const QString& tipoDoGrupo);

// For a field of "TFrmConsTipoES". A classification of the other kind is refused: typed, with that text; chosen, in the lookup.
void aceitaClassificacao(TCodigo& campo, Sentido sentido, const QString& naoCadastrada);

}  // namespace estoque
