#pragma once

#include <QTest>

#include "fiscal/nfe-services/fisc_nfe.h"
#include "platform/base/caminhos.h"
#include "platform/testing/teste.h"
#include "tools/sefaz/testing/sefaz_de_teste.h"

// The component before the stand-in, fresh for each test.
struct BancadaNFe {
    SefazDeTeste sefaz;
    TFiscNFe nfe;
    WebServicesNFe& ws = nfe.WebServices;

    void recomeca() {
        sefaz.esquece();
        sefaz.liga();
        QDir(caminho("XML")).removeRecursively();
        nfe.disconnect();
        nfe.Configuracoes = sefaz.configuracoes();
        nfe.NotasFiscais.Clear();
        nfe.EventoNFe.Evento.Clear();
    }

    NotaFiscal& novaNota(TnfModeloDF modelo = moNFCe, int numero = 1) {
        nfe.Configuracoes.Geral.ModeloDF = modelo;
        nfe.NotasFiscais.Clear();
        preencheNotaDeTeste(nfe.NotasFiscais.Add().NFe, numero, 2);
        return nfe.NotasFiscais[0];
    }

    QString envia(bool sincrono = true) {
        return erroDe([&] { ws.Envia("1", sincrono); });
    }

    bool guardadaComProtocolo(const QString& chave) { return leArquivo(nfe.Configuracoes.Arquivos.caminhoNFe(chave)).contains("<nProt>"); }
};
