#pragma once

#include "backoffice/stock/base/classificacao.h"

namespace estoque {

// All that tells other entries from other exits, for their documents and their lookups.
struct Outras {
    Sentido sentido;
    const char *nome, *tabela, *direito;
    const char* origemDaNota;  // the column of NOTA_FISCAL that points to the document
    const char *comNota, *semCfop;
    struct Parceiro {
        const char *rotulo, *consulta, *tabela, *codigo, *nome, *estado;
    } parceiro;

    bool saidas() const { return sentido == Sentido::Saida; }
    QString tabelaDosItens() const { return QString("ITENS_") + tabela; }
    QString tipo() const { return QString("Tipo de ") + nome; }
    QString tipoNaoCadastrado() const { return tipo() + " não Cadastrado"; }
    QString faltaParceiro() const { return QString("Digite o Código do ") + parceiro.rotulo; }
};

inline constexpr Outras outrasEntradas{Sentido::Entrada, "Outras Entradas", "OUTRAS_ENTRADAS", "M014", "CODIGO_OUTRA_ENTRADA",
    "Outras entradas com Nota Fiscal não pode ser alterada ou excluída", "Verifique o CFOP no cadastro de Tipo de Outras Entradas",
    {"Fornecedor", "TFrmConsFor", "FORNECEDOR", "COD_FOR", "RAZAO_FOR", "EST_FOR"}};

inline constexpr Outras outrasSaidas{Sentido::Saida, "Outras Saídas", "OUTRAS_SAIDAS", "M013", "CODIGO_OUTRA_SAIDA",
    "Outra Saída com Nota Fiscal não pode ser alterada ou excluída", "CFOP Inválido, verifique o cadastro do tipo de Outras Saídas",
    {"Cliente", "TFrmConsCli", "CLIENTE", "COD_CLI", "NOME_CLI", "ESTRES_CLI"}};

inline bool temNota(const Linha& documento) { return documento["NUMERO_NOTA_FISCAL"].inteiro() >= 1; }

}  // namespace estoque
