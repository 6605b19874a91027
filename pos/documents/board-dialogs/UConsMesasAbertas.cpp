#include "consulta_de_contas.h"
#include "core/session/direitos.h"
#include "pos/core/modo.h"
#include "pos/documents/hotel/conta_do_quarto.h"

using namespace pos;

namespace {

ConsultaDeContas::Declaracao contasDaCasa() {
    const PalavrasDoModo& palavras = palavrasDoModo();
    ConsultaDeContas::Declaracao contas{.titulo = "Consulta de " + (palavras.pontos + ' ' + palavras.aberto + 's').toLower(),
        .onde = "C.DELIVERY IS DISTINCT FROM 'S'",
        .primeiras = {{palavras.ponto.toUpper(), "NUMERO"}},
        .situacoes = {{"&Todas", "C.STATUS = 0 OR C.DATA_FECHAMENTO BETWEEN :DATAINI AND :DATAFIN"}}};
    if (modoDeAtendimento() == ModoDeAtendimento::Hotel) {
        contas.mostraTotais = superGrupo();
        contas.impressao = "Imprimir 2º Via do Fechamento";
        contas.imprime = segundaViaDoFechamento;
    }
    return contas;
}

}  // namespace

struct TFrmConsMesasAbertas : ConsultaDeContas {
    TFrmConsMesasAbertas() : ConsultaDeContas(contasDaCasa()) {}
};

static Tela tela = Tela::de<TFrmConsMesasAbertas>();
