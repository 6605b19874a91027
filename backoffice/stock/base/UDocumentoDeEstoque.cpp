#include "UDocumentoDeEstoque.h"

void TFrmDocumentoDeEstoque::abre(const Linha& valores) {
    itens().aoListar([&lista = itens().DBGrid] { lista.vaiPara(lista.linhas().tamanho() - 1); });
    // A barcode that is scanned into an amount would fit its column.
    for (TCurrencyEdit* campo : membros<TCurrencyEdit>())
        campo->confere([campo] { return campo->quantia().abs() < 1'000'000'000 ? "" : "Valor muito alto"; });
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
}
