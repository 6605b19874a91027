#pragma once

#include "core/tax/book-record/estado_da_nfce.h"
#include "platform/base/tabela.h"

class TFiscNFe;

// What the manager does to the NFC-e of a stored sale. Each takes the row of `leVenda`, shows its messages, and may refuse.
namespace pos {

inline constexpr char tituloDoGerenciamento[] = "Gerenciamento de NFCe";
inline constexpr char avisoDeInacabada[] =
    "A venda não foi concluída: a tela de vendas a retoma, ou o Bravimar, se está sendo alterada lá.";

Linha leVenda(int codigo);  // its row of VENDAS as it is now, and INACABADA while it is open
inline QString chaveDe(const Linha& venda) { return venda["CHAVE_NFCE"].texto().trimmed(); }
inline QString serieENumero(const Linha& venda) { return venda["NFCE_SERIE"].texto() + '/' + venda["NFCE_NUM"].texto(); }

void exigeAcabada(const Linha& venda);    // an unfinished sale belongs to where it is closed
void exigePorEnviar(const Linha& venda);  // pending or offline

// The configured component with the sale's stored invoice. `seFalta` stands before the path of a missing file.
TFiscNFe& carregaNota(const Linha& venda, const QString& seFalta = "XML não encontrado!\n", const QString& titulo = {});

void ConsultaWebService();
QString ConsultaNFCe(const Linha& venda);  // brings the answer into the row, and gives it with what there is to do about it
void ImprimeNFCe(const Linha& venda);      // of a cancelled one, its cancellation

// The authorised files of these rows, cancelled ones with their event below "Canceladas". Gives "series/number" of those that lack a file.
QStringList CopiaNotas(const Tabela& vendas, const QString& pasta);
// The numbers that the authority voided on these days, below "Inutilizadas": without them they are gaps.
void CopiaInutilizadas(QDate de, QDate ate, const QString& pasta);

}  // namespace pos
