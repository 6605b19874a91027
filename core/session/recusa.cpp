#include "recusa.h"

#include "direitos.h"
#include "platform/database/banco.h"

void exige(bool condicao, const QString& texto) {
    if (!condicao) throw Recusa(texto);
}

void exige(bool condicao, const QString& texto, Peca& foco) {
    if (!condicao) throw Recusa(texto, &foco);
}

void exigeDireito(const QString& funcao, char tipo) {
    if (!funcao.isEmpty() && !Acesso(funcao, tipo)) throw Recusa("Você não tem permissão para efetuar esta operação.", nullptr, "Aviso");
}

void comErro(const QString& mensagem, const Acao& trabalho) {
    try {
        trabalho();
    } catch (const Recusa&) {
        throw;
    } catch (const ErroBanco& erro) {
        throw ErroBanco(erro.tipo, mensagem + '\n' + erro.texto(), erro.motor, erro.comando);
    } catch (const std::exception& erro) {
        throw Erro(mensagem + '\n' + QString::fromUtf8(erro.what()));
    }
}
