#pragma once

#include "configuracoes_nfe.h"
#include "platform/xml/certificado.h"

// The QR code and the consultation address of an NFC-e that has its key and its signature's digest.
TinfNFeSupl suplementoDaNFCe(const TNFe& nota, const TGeralConf& geral, const Certificado& certificado);
