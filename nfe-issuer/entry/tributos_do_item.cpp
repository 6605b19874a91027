#include "tributos_do_item.h"

#include "core/routines/rotinas_de_texto.h"

TributosDoItem::TributosDoItem(Lugar* pagina, const Operacao& operacao) : lugar(pagina), operacao(operacao) {
    EdtCST.confere([this] { return EdtCST.vazio() || VerificaCST(EdtCST.texto().trimmed()) ? "" : "CST Inválido"; });
    for (TCurrencyEdit* taxa : {&EdtAliqIPI, &EdtBCR, &EdtAliqEstDestino, &edtPis, &edtCofins, &EdtVrAgregado}) {
        const int maior = taxa == &EdtVrAgregado ? 999 : 100;
        taxa->confere([=] { return *taxa < 0 || *taxa > maior ? QString("Digite um percentual de 0 a %1").arg(maior) : QString(); });
    }
    CheckST.aoMudar([this] { CheckST ? EdtVrAgregado.focaliza() : EdtVrAgregado.limpa(); });
    EdtCodGRP.aoAchar([this](const Linha& grupo) { EdtAliqICMS = aliquotaDo(grupo); });
}

// That of a service is its ISS.
Currency TributosDoItem::aliquotaDo(const Linha& grupo) const {
    return grupo["ICMS_SERVICO_GRP"].sim() ? Currency() : operacao.aliquotaDe(grupo["ALIQUOTA_GRP"].moeda());
}

Linha TributosDoItem::colunasDoGrupo() const {
    return {{"TIPO_GRP", EdtCodGRP["TIPO_GRP"]}, {"ICMS_SERVICO_GRP", EdtCodGRP["ICMS_SERVICO_GRP"]}};
}

void TributosDoItem::mostra(const Linha& item) {
    for (Campo* campo : std::initializer_list<Campo*>{&EdtUnidade, &EdtCST, &EdtAliqICMS, &EdtAliqIPI, &EdtBCR, &CheckST, &EdtVrAgregado,
             &EdtCodGRP, &EdtAliqEstDestino, &EdtCF, &edtPis, &edtCofins, &edtCSTPis, &edtCSTCofins, &edtCSOSN, &edtCstIPI})
        campo->poe(item[campo->coluna()]);
    comErro("Erro ao buscar o estoque do produto", [&] {
        EdtEstoque = leValor("SELECT SUM(ESTOQUE) FROM ESTOQUE WHERE COD_PRO = :P AND COD_EMP = :CODEMP", {{"P", item["COD_PRO"]}});
    });
}

void TributosDoItem::segue(const Linha& cfop) {
    EdtAliqICMS = cfop["DESTACA_ICMS"].sim() && !EdtCodGRP.linha().vazia() ? Valor(aliquotaDo(EdtCodGRP.linha())) : Valor();
    if (cfop["CALCULA_PIS_COFINS"] == "N") {
        edtPis.limpa();
        edtCofins.limpa();
    }
}

void TributosDoItem::confere() {
    exige(!EdtCST.vazio(), "Digite o CST do produto", EdtCST);
    exige(!EdtCodGRP.linha().vazia(), "Grupo de ICMS não Cadastrado", EdtCodGRP);
}

void TributosDoItem::acerta(int ordem) {
    EdtItens = ordem;
    EdtVrAgregado.libera(bool(CheckST));
}
