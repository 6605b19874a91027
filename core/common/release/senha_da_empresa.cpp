#include "senha_da_empresa.h"

#include "core/session/sessao.h"
#include "platform/base/segredos.h"

void exigeSenhaDaEmpresa(Campo& senha, const QString& recusa) {
    const QString digitada = senha.texto().trimmed();
    senha.limpa();
    QString guardada;
    comErro("Erro ao buscar a senha", [&] { guardada = parametrosDaEmpresa()["SENHA_EXCLUIR_VENDA"].texto().trimmed(); });
    exige(!guardada.isEmpty(), "Ainda não há senha de liberação. Cadastre-a em Configurações, Gerais, na página \"Vendas Caixa\".", senha);
    exige(senhaConfere(digitada, guardada), recusa, senha);
}
