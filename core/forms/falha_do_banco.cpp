#include "falha_do_banco.h"

#include <QRegularExpression>

#include "nomes_das_tabelas.h"
#include "platform/base/diario.h"
#include "platform/controls/mensagem.h"

static RegistroDeFalha registroDoPrograma;

static QString semNomeDeTabela(QString texto) {
    static const QRegularExpression emUso("(?<=em uso em )[A-Z][A-Z0-9_]+");
    const auto tabela = emUso.match(texto);
    if (!tabela.hasMatch()) return texto;
    const QString nome = nomeDaTabela(tabela.captured());
    return texto.replace(tabela.capturedStart(), tabela.capturedLength(), nome.isEmpty() ? "outros registros" : nome);
}

void defineRegistroDeFalha(RegistroDeFalha registro) { registroDoPrograma = std::move(registro); }

void relataFalhaDoBanco(const QString& modulo, const ErroBanco& erro) {
    anota(modulo + ": " + erro.texto() + " (" + erro.motor + ") em " + erro.comando);
    mostraErro((erro.tipo == ErroBanco::EmUso ? semNomeDeTabela(erro.texto()) : erro.texto()) +
               (registroDoPrograma ? registroDoPrograma(modulo, erro) : QString()));
}
