#pragma once

// To the printer or its preview, and as a PDF to the company's folder.
void ImprimeDanfe(int codNF);

// Opens the mail window with the party's address, the XML, the DANFE and the correction letter in force.
void EnviaNotaPorEmail(int codNF);
