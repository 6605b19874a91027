#pragma once

#include "backoffice/receivables/instalments/campos_e_colunas.h"
#include "core/forms/filtros.h"
#include "core/forms/telas.h"

namespace receber {

// Without WHERE. The instalment is C and its brand B; the rows also have BANDEIRA, ADMINISTRADORA, NOME_CLI and NOME_TPV.
inline constexpr char sqlDosCartoes[] =
    "SELECT C.*, B.DESCRICAO BANDEIRA, A.DESCRICAO ADMINISTRADORA, CLI.NOME_CLI, T.NOME_TPV FROM CARTOES_A_RECEBER C "
    "JOIN BANDEIRAS_CARTAO B ON B.CODIGO = C.CODIGO_BANDEIRA LEFT JOIN ADMINISTRADORA_CARTAO A ON A.CODIGO = B.CODIGO_ADMINISTRADORA "
    "LEFT JOIN CLIENTE CLI ON CLI.COD_CLI = C.COD_CLI LEFT JOIN VENDAS V ON V.COD_VEN = C.COD_VEN "
    "LEFT JOIN TIPO_VENDA T ON T.COD_TPV = V.COD_TPV";

inline constexpr char parcelaPaga[] = "Esta parcela está paga, \nnão pode ser alterada ou excluida";

// Those that the window's filters and `onde` leave, with LIQUIDO in cents.
Tabela buscaCartoes(TForm& janela, const QString& onde, const QString& ordem, const Linha& valores = {});

struct TotaisDosCartoes {
    Lugar* lugar;
    TFigura bruto{lugar, "Total Bruto"}, taxa{lugar, "Vl. Ref.Taxa"}, acrescimo{lugar, "Acréscimo"}, desconto{lugar, "Desconto"};
    TFigura liquido{lugar, "Total Líquido", TFigura::Escura};

    void soma(const Tabela& cartoes);
};

// The filter by one administrator, which is required.
struct TAdministradora : TUmOuTodos {
    TAdministradora(
        Lugar* lugar, const QString& falta = "Digite o código da Administradora", const QString& naoCadastrada = "Bandeira não cadastrada");
    using Campo::operator=;
};

// The filter by one of that administrator's brands; it is shown while the administrator is.
class TBandeiraDaAdministradora : public TComboBox, public Restricao {
public:
    TBandeiraDaAdministradora(Lugar* lugar, const TAdministradora& administradora);
    void restringe(QStringList& onde, Linha& valores) override;

private:
    void atualiza() override;
    const TAdministradora& administradora_;
    int listada_ = 0;
};

}  // namespace receber
