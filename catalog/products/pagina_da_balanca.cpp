#include "pagina_da_balanca.h"

PaginaDaBalanca::PaginaDaBalanca(TForm* form, const Campo& produto) : Pagina(form, "Balança"), produto_(produto) {
    EdtTecla.confere([this] { return recusaDaTecla(); });
}

QString PaginaDaBalanca::recusaDaTecla() const {
    if (MapaDeTeclas::reservada(EdtTecla.codigo())) return "Tecla Inválida";
    if (EdtTecla.codigo() == 0) return {};
    const Linha outro = leLinha("SELECT COD_PRO FROM PRODUTO WHERE TECLA_ATALHO_PRO = :TECLA AND COD_SETOR = :SETOR AND COD_PRO <> :P",
        {{"TECLA", EdtTecla}, {"SETOR", cod_set}, {"P", produto_.codigo()}});
    return outro.vazia() ? QString() : "Esta Tecla já está cadastrada no setor " + cod_set.nome();
}

void PaginaDaBalanca::marcaTeclas() {
    setorDoMapa_ = cod_set["COD_SET"];
    QSet<int> ocupadas;
    comErro("Erro ao buscar as teclas", [&] {
        for (const Linha& produto : leTabela("SELECT TECLA_ATALHO_PRO FROM PRODUTO WHERE COD_SETOR = :SETOR", {{"SETOR", setorDoMapa_}}))
            ocupadas << produto["TECLA_ATALHO_PRO"].inteiro();
    });
    Teclas->ocupa(ocupadas);
}

void PaginaDaBalanca::mostrado() {
    if (ComboPeso.indice() < 0) ComboPeso = "U";
    marcaTeclas();
}

void PaginaDaBalanca::acerta() {
    const bool pesado = ComboPeso.indice() > 0;
    for (Campo* campo : soDePesados()) {
        campo->libera(pesado);
        if (!pesado && editavel()) campo->limpa();
    }
    if (cod_set["COD_SET"] != setorDoMapa_) marcaTeclas();
}

// The sector may have changed since the key was left.
void PaginaDaBalanca::confere() {
    const QString recusa = recusaDaTecla();
    exige(recusa.isEmpty(), recusa, EdtTecla);
}
