#pragma once

#include "caixa_de_teste.h"
#include "platform/database/testing/servidor_de_teste.h"

// From now on the cashier reaches his database through that server, which the test can take down.
inline void passaAoServidor(CaixaDeTeste& u, const ServidorDeTeste& servidor) {
    const Conexao conexao = servidor.conexao(u.banco.conexao.endereco);
    sessao().banco->desconecta();
    u.banco.banco.desconecta();
    sessao().banco = std::make_shared<Banco>(conexao);
    u.configura("CaminhoBanco", conexao.endereco);
    u.configura("SenhaBanco", conexao.senha);
}
