#pragma once

#include "platform/database/copia_de_seguranca.h"

struct PedidoDeCopia {
    Conexao conexao;
    QString pasta;  // it exists
    bool comXml = false;
    QStringList pastasDeXml = {};  // besides those below "XMLs"
};

// Makes one ".dts" while the stations go on working, and gives its path. It takes long, and tells its steps on the calling thread.
// Until the archive is whole on the disk nothing is deleted, and then only what earlier backups left and this one has packed.
QString fazCopiaDaLoja(const PedidoDeCopia& pedido, const AndamentoDaCopia& relata);

QString arquivoDoBanco(const Conexao& conexao);  // on the server's disk; the address may be an alias
