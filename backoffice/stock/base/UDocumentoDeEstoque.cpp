#include "UDocumentoDeEstoque.h"

#include "core/forms/conferencias.h"

void TFrmDocumentoDeEstoque::abre(const Linha& valores) {
    itens().aoListar([&lista = itens().DBGrid] { lista.vaiPara(lista.linhas().tamanho() - 1); });
    TFrmCadastroNovo::abre(valores);
}

void TFrmDocumentoDeEstoque::acertaBase() {
    TFrmCadastroNovo::acertaBase();
    if (aberto_) BtnConsultar.libera(false);
    itens().libera(itensLivres());
}

void TFrmDocumentoDeEstoque::deixa(char porque) {
    const QString recusa = porque == 'N' ? recusas_.novo : porque == 'C' ? recusas_.cancelar : porque == 'S' ? recusas_.sair : "";
    exige(!aberto_ || recusa.isEmpty(), recusa);
    if (porque == 'A') exigeItemGravado(itens());
}
