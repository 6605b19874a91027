#pragma once

#include "core/forms/campos.h"

// How the codes of a product's taxation are written. A refusal is empty when the code is right, or there is none.
QString recusaDoNcm(const QString& ncm);  // "00" stands for what is no merchandise
QString recusaDoCest(const QString& cest);
QString recusaDoCst(const QString& cst);
QString recusaDoCfopDeVenda(int cfop, bool noEstado);

// Proposed for a CFOP inside the state: the authority takes those of retained tax under 500 alone, and 5102 under any other, whatever the
// CST says.
QString csosnDaVenda(int cfop);

// Two digits are the situation of national goods: "60" is "060".
QString cstComOrigem(const QString& cst);

// Taxed goods are under 00, or under 20 when their base is reduced. Any other situation stays.
QString cstComReducao(const QString& cst, bool reduzida);

// In the constructor of the screen: for a field by itself, and for the two of a sale to one place.
void confereCst(TEdit& cst);
void confereCodigosDaVenda(TCodigo& cfop, TEdit& cst, bool noEstado);
