#pragma once

#include "certificado.h"
#include "configuracoes_nfe.h"

// The QR code and the consultation address of an NFC-e that has its key and its signature's digest.
TinfNFeSupl suplementoDaNFCe(const TNFe& nota, const TGeralConf& geral, const Certificado& certificado);
