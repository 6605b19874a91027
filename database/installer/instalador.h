#pragma once

#include <compare>

#include "platform/database/banco.h"

// Every program gives this as Conexao::aoConectar. Changes made without it are noted as made from outside.
inline constexpr char marcaDaSessao[] = "SELECT RDB$SET_CONTEXT('USER_SESSION', 'SISTEMA', 'S') FROM RDB$DATABASE";

struct VersaoDoEsquema {
    int versao = 0;
    int release = 0;

    QString texto() const;  // "310.1"
    friend auto operator<=>(const VersaoDoEsquema&, const VersaoDoEsquema&) = default;
};

// What brings a database from the version before to this one.
struct PassoDoEsquema {
    VersaoDoEsquema para;
    QString script;
};

VersaoDoEsquema versaoDoPrograma();
VersaoDoEsquema versaoDoBanco(Banco& banco);  // fails for a database that is not ours or was left half made

// Beside the programs, to tell an updater their version. Without it the back office and the issuer do not start.
inline constexpr char arquivoDeVersao[] = "versao.txt";
void gravaArquivoDeVersao();

// All refuse to overwrite a database and leave none when they fail.
// The first has company 1 and the user ADM with that password, which may not be empty.
void criaBanco(const Conexao& conexao, const QString& senhaDoAdministrador);
void criaBancoDeDemonstracao(const Conexao& conexao);
void criaBancoDeVitrine(const Conexao& conexao);  // that shop, with rows for every screen to show

// Applies the steps that the database lacks, each committed with its row in VERSAO, and tells how many. Refuses a newer database.
int atualizaBanco(const Conexao& conexao);
int atualizaBanco(const Conexao& conexao, const std::vector<PassoDoEsquema>& passos);  // in ascending order

// Measures all indexes again; for after each backup, so that query plans follow the tables' growth.
void atualizaEstatisticas(Banco& banco);
