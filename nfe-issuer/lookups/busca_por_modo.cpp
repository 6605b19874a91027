#include "busca_por_modo.h"

namespace {

TComboBox::Itens nomesDe(const std::vector<ModoDeBusca>& modos) {
    TComboBox::Itens nomes;
    for (const ModoDeBusca& modo : modos) nomes.push_back({modo.nome});
    return nomes;
}

}  // namespace

TBuscaPorModo::TBuscaPorModo(Lugar* lugar, std::vector<ModoDeBusca> modos, const QString& colunaDaData)
    : TComboBox(lugar, "Consultar por", "", nomesDe(modos), {.colunas = 2}),
      EdtNum(lugar, "Código", "", {.tamanho = 9, .colunas = 2}),
      EdtCodCli(lugar, "Cliente", "", "TFrmConsCli", {.colunas = 4}),
      Periodo(lugar, "Período", colunaDaData, {.inicial = QDate::currentDate()}),
      modos_(std::move(modos)) {
    aoMudar([this] {
        EdtNum.limpa();
        EdtCodCli.limpa();
    });
}

Campo& TBuscaPorModo::campo() {
    if (modo().pede == ModoDeBusca::Periodo) return Periodo.inicio;
    return modo().pede == ModoDeBusca::Numero ? static_cast<Campo&>(EdtNum) : EdtCodCli;
}

void TBuscaPorModo::comeca() { campo().focaliza(); }

void TBuscaPorModo::acerta() {
    EdtNum.mostra(modo().pede == ModoDeBusca::Numero);
    EdtNum.rotula(modo().rotulo);
    EdtCodCli.mostra(modo().pede == ModoDeBusca::ClienteEPeriodo);
    Periodo.libera(modo().pede != ModoDeBusca::Numero);
}

void TBuscaPorModo::restringe(QStringList& onde, Linha& valores) {
    exige(modo().falta.isEmpty() || !campo().vazio(), modo().falta, campo());
    if (!modo().condicao.isEmpty()) onde << modo().condicao;
    valores.poe("T", campo());
}
