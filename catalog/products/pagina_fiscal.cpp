#include "pagina_fiscal.h"

#include "catalog/tax-codes/cfops_comuns.h"
#include "catalog/tax-codes/tributacao_padrao.h"
#include "core/forms/ficha.h"
#include "core/routines/codigos_do_produto.h"

namespace {

constexpr char grupoDesconhecido[] = "Grupo de ICMS não Cadastrado";

void ofereceCargaDeCfop() {
    if (leValor("SELECT COUNT(*) FROM CFOP WHERE COD_CFO IN (5405, 6403, 5102, 6102)") == 4) return;
    if (pergunta("CFOP não cadastrado!\nGerar uma carga de CFOP?", "Carga de CFOP")) carregaCfopsComuns();
}

// A shop's rates are those of its own state, which the groups of a new product say.
GruposTributados gruposTributados() {
    const Linha parametros = parametrosDaEmpresa();
    GruposTributados grupos;
    for (const auto& [grupo, padrao] : {std::pair(&grupos.noEstado, "PADROES_ICMS_D"), {&grupos.fora, "PADROES_ICMS_F"}}) {
        const Valor codigo = parametros[padrao];
        if (!leValor("SELECT 1 FROM GRUPO_ICMS WHERE COD_GRP = :G AND TIPO_GRP = 'TRI'", {{"G", codigo}}).nulo()) *grupo = codigo.inteiro();
    }
    return grupos;
}

}  // namespace

PaginaFiscal::Destino::Destino(Lugar* lugar, const QString& sufixo, const QString& titulo)
    : noEstado(sufixo.endsWith("EST")),
      grupo(lugar, sufixo.startsWith("CF") ? "Grupo de ICMS p/Consumidor Final" : "Grupo de ICMS p/Contribuinte", "ICMS_" + sufixo,
          "TFrmConsGRP", {.obrigatorio = true, .grupo = titulo, .novaLinha = true, .naoCadastrado = grupoDesconhecido}),
      cfop(lugar, "CFOP", "CFOP_VENDAS_" + sufixo, "TFrmConsCFOP", {.obrigatorio = true}),
      cst(lugar, sufixo.startsWith("CF") ? "CST PF" : "CST PJ", "CST_" + sufixo, {.letras = Op::SoDigitos}),
      ipi(lugar, "IPI(%)", "IPI_" + sufixo),
      reducao(lugar, "Red. ICMS(%)", "RED_" + sufixo) {}

PaginaFiscal::PaginaFiscal(TForm* form, const Campo& tipoDeProducao) : Pagina(form, "Fiscal") {
    rgRegime.aoMudar([this, &tipoDeProducao] { aplicaRegime(tipoDeProducao.valor() == "P"); });
    ContEst.grupo.aoSair([this] {
        if (!fichaDoLugar()->insere || ContEst.grupo.vazio()) return;
        for (Destino* outro : {&CFEst, &ContFora, &CFFora}) outro->grupo = ContEst.grupo;
    });
    CheckSTContEst.aoMudar([this] { EdtVrAgregContEst = 0; });
    EdtVrAgregContEst.tecla("Return", "", [this, form] {
        exigeMva();
        form->avanca();
    });
    for (Destino* destino : destinos()) confereCodigosDaVenda(destino->cfop, destino->cst, destino->noEstado);
}

void PaginaFiscal::preenche(const Linha& colunas) {
    for (const QByteArray& coluna : colunas.nomes()) form()[coluna] = colunas[coluna];
}

void PaginaFiscal::aplicaRegime(bool producaoPropria) {
    ofereceCargaDeCfop();
    preenche(tributacaoDoRegime(Regime(rgRegime.indice()), sessao().iTipoEmp, producaoPropria, gruposTributados()));
    exige(!ContEst.grupo.linha().vazia(), grupoDesconhecido, ContEst.grupo);
    for (Destino* destino : {&ContEst, &ContFora}) exige(!destino->cfop.linha().vazia(), "CFOP não Cadastrado", destino->cfop);
}

// Only the digit of a stored regime counts, however the rest was spelled.
void PaginaFiscal::mostrado() {
    if (rgRegime.indice() < 0 && !rgRegime.vazio()) rgRegime.escolhe(rgRegime.texto().front().digitValue());
}

void PaginaFiscal::acerta() {
    // Companies share their products: another's regime can be left here, and has the keyboard until then.
    for (const Regime regime : {Regime::Outros, Regime::Tributado})
        rgRegime.liberaItem(int(regime), regimePermitido(regime, sessao().iTipoEmp) || rgRegime.indice() == int(regime));
    for (Campo* foraDoSimples : std::initializer_list<Campo*>{
             &edtcst_ipi, &CST_PIS, &CST_COFINS, &CheckPisCofins, &EdtAliqPis, &EdtAliqCofins, &EdtAliqIR, &EdtAliqCSLL, &EdtAliqOutras})
        foraDoSimples->mostra(sessao().iTipoEmp != 0);
    EdtVrAgregContEst.libera(bool(CheckSTContEst));
    for (TCurrencyEdit* aliquota : {&EdtAliqPis, &EdtAliqCofins}) {
        aliquota->libera(!CheckPisCofins);
        if (CheckPisCofins && !aliquota->vazio()) *aliquota = 0;
    }
}

void PaginaFiscal::confere() {
    exigeMva();
    for (Destino* destino : destinos()) {
        const QString recusa = recusaDoCst(destino->cst.texto());  // it may have been stored long ago
        exige(recusa.isEmpty(), recusa, destino->cst);
    }
}

void PaginaFiscal::exigeMva() {
    exige(!CheckSTContEst || !EdtVrAgregContEst.vazio(), "Parâmetro ST está marcado, é necessário digitar valor de MVA", EdtVrAgregContEst);
}

// An invoice needs each of the first five codes, so none is stored empty.
Linha PaginaFiscal::calculadas() {
    const auto ou = [](const Campo& campo, const Valor& padrao) { return campo.vazio() ? padrao : campo.valor(); };
    Linha colunas{{"ORIG", ou(edtOrig, 0)}, {"CSOSN", ou(edtCSOSN, "400")}, {"CST_IPI", ou(edtcst_ipi, "99")},
        {"CST_PIS", ou(CST_PIS, "99")}, {"CST_COFINS", ou(CST_COFINS, "99")}};
    for (const Destino* destino : destinos())
        if (!destino->cst.vazio()) colunas.poe(destino->cst.coluna(), cstComOrigem(destino->cst.texto()));
    return colunas;
}
