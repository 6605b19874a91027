#pragma once

#include "caixa_de_teste.h"
#include "platform/database/testing/servidor_de_teste.h"

// From now on the cashier reaches his database through that connection.
inline void passaA(CaixaDeTeste& u, const Conexao& conexao) {
    sessao().banco->desconecta();
    u.banco.banco.desconecta();
    sessao().banco = std::make_shared<Banco>(conexao);
    u.configura("CaminhoBanco", conexao.endereco);
    u.configura("SenhaBanco", conexao.senha);
}

// The same through that server, which the test can take down.
inline void passaAoServidor(CaixaDeTeste& u, const ServidorDeTeste& servidor) { passaA(u, servidor.conexao(u.banco.conexao.endereco)); }
