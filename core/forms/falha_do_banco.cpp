#include "falha_do_banco.h"

#include "platform/base/diario.h"
#include "platform/controls/mensagem.h"

static RegistroDeFalha registroDoPrograma;

void defineRegistroDeFalha(RegistroDeFalha registro) { registroDoPrograma = std::move(registro); }

void relataFalhaDoBanco(const QString& modulo, const ErroBanco& erro) {
    anota(modulo + ": " + erro.texto() + " (" + erro.motor + ") em " + erro.comando);
    mostraErro(erro.texto() + (registroDoPrograma ? registroDoPrograma(modulo, erro) : QString()));
}
