/*
 * Looks up cost-centre accounts by code, number or name, in one window for the whole chart and in
 * another for the third level only. The number is searched without dots and gets them only for
 * display.
 */
#include "core/forms/telas.h"
#include "platform/base/texto.h"

struct TFrmConsCentroCustoNivel3 : TFrmConsNovo {
    // The first level has one digit and the second three in all, so "305" is left out and "305007"
    // stays.
    void condicoes(QStringList& onde, Linha&) override { onde << "CHAR_LENGTH(TRIM(CONTA)) > 5"; }
};

namespace {

// As its field shows it. The rows of results have letters, and no levels.
QString numeroDaConta(const Linha& conta) {
    const QString numero = conta["CONTA"].texto().trimmed();
    // A number such as "30=RC" is shown as it is stored.
    if (numero != soDigitos(numero)) return numero;
    // "305007" is cut into "3", "05" and "007" and shown as "3.05.007".
    QStringList niveis{numero.left(1), numero.mid(1, 2), numero.mid(3)};
    // A short number leaves empty levels; without this "3" would show as "3..".
    niveis.removeAll(QString());
    return niveis.join('.');
}

const Consulta centros{"Consulta Centro de Custo", "CENTRO_CUSTO", "CODIGO", "DESCRICAO",
    {.naoCadastrado = "Centro de custo não cadastrado",
        .cadastro = "TFrmCadCentroCusto",
        .colunas = {{.titulo = "NÚMERO", .campo = "CONTA", .texto = numeroDaConta}, {"DESCRIÇÃO DA CONTA", "DESCRICAO"},
            {"D/R", "CALC_RD"}},
        .sql = "SELECT C.*, TRIM(IIF(RECEITA_DESPESA = 'D', 'DESPESA', 'RECEITA')) CALC_RD FROM CENTRO_CUSTO C",
        .modos = {{.nome = "CÓDIGO", .condicao = "CODIGO = :T", .ordem = "CODIGO", .rotulo = "Código"},
            {.nome = "NÚMERO DA CONTA",
                .condicao = "CONTA = :T",
                .ordem = "CONTA",
                .rotulo = "Número da Conta",
                .formata = [](const QString& numero) { return numero.trimmed().remove('.'); }},
            {.nome = "NOME DA CONTA", .condicao = "DESCRICAO LIKE :T || '%'", .ordem = "DESCRICAO", .rotulo = "Nome da Conta"}},
        .digitada = "CONTA",
        .mascara = "9.99.999"}};

Tela telas[] = {{"TFrmConsCentroCusto", centros}, Tela::de<TFrmConsCentroCustoNivel3>(centros)};

}  // namespace
