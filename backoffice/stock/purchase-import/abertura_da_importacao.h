#pragma once

#include <QString>

namespace estoque {

inline constexpr char filtroDeXml[] = "Arquivos XML (*.xml)";

// One invoice is imported at a time: false while another is, and when there is no such file.
bool abreImportacao(const QString& arquivo);

}  // namespace estoque
