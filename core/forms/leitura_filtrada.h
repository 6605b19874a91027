#pragma once

#include "filtros.h"
#include "telas.h"

// Documents pile up without end, and a year of sales would fill a workstation's memory: a list of them is refused beyond this.
inline constexpr int maisLinhasDeUmaLista = 100'000;
QString comLimiteDeLinhas(const QString& sql);
Tabela dentroDoLimite(Tabela linhas);  // of such a query

// The rows of a list of documents, read while the window stays alive.
Tabela leParaALista(const QString& sql, const Linha& valores = {});

// The same for a window that is no lookup: its fields are checked, and "{ONDE}" stands for the conditions of all its filters.
Tabela leFiltrada(TForm& janela, QString sql, Linha valores = {});
