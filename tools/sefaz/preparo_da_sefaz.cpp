#include "preparo_da_sefaz.h"

#include "fiscal/nfe-component/configuracoes_nfe.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/base/texto.h"
#include "platform/xml/certificado.h"
#include "tools/certificadora/certificadora.h"

QString cscDaSefazLocal(const QString& pasta) {
    const QString arquivo = pasta + "/csc.txt";
    if (!existeArquivo(arquivo)) gravaArquivo(arquivo, "CSC-DE-TESTE-0123456789ABCDEF\n");
    return QString::fromUtf8(leArquivo(arquivo)).trimmed();
}

QString instalaCertificado(const QString& pasta, const QString& estacao, const QString& cnpj) {
    const PedidoDeCertificado pedido{.cnpj = soDigitos(cnpj)};
    if (pedido.cnpj.size() != 14) throw Erro("CNPJ inválido: " + cnpj);
    const QString nome = pedido.cnpj + ".pfx", emitido = pasta + "/certificados/" + nome;
    if (!existeArquivo(emitido)) {
        const Certificadora autoridade(pasta);
        autoridade.emite({.cnpj = pedido.cnpj, .validoAte = QDate(2001, 1, 31)}, pasta + "/certificados/vencido.pfx");
        autoridade.emite({.cnpj = pedido.cnpj, .cifraAntiga = true}, pasta + "/certificados/antigo.pfx");
        autoridade.emite(pedido, emitido);
    }
    gravaArquivo(estacao + '/' + pastaDosCertificados + '/' + nome, leArquivo(emitido));
    return Certificado::doArquivo(emitido, pedido.senha).dados().numeroSerie;
}

void apontaEstacao(const QString& pasta, const QString& estacao, quint16 porta, const QString& esquemas) {
    const QString ini = estacao + '/' + iniDaNFe;
    GravaIni(ini, "Geral", "CertificadosAC", Certificadora(pasta).raiz());
    GravaIni(ini, "Geral", "Schemas", esquemas);
    GravaIni(ini, "Geral", "ValidarSchemas", esquemas.isEmpty() ? "N" : "S");
    for (const QString modelo : {"NFe", "NFCe", "MDFe"}) {
        GravaIni(ini, modelo + ".*.1", "Base", QString("https://127.0.0.1:%1/producao").arg(porta));
        GravaIni(ini, modelo + ".*.2", "Base", QString("https://127.0.0.1:%1/homologacao").arg(porta));
    }
}
