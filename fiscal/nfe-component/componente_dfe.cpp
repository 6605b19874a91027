#include "componente_dfe.h"

#include <QFileInfo>

#include "platform/base/caminhos.h"
#include "platform/base/ini.h"

const Certificado& ComponenteDFe::certificado(const QString& cnpj) {
    registrando([&] {
        // Opening takes longer than signing, so it is repeated only for other settings or when the file was replaced.
        const TCertificadosConf& conf = Configuracoes.Certificados;
        const auto dataDoArquivo = [&] {
            const QString arquivo = certificado_->dados().arquivo;  // none when the system keeps it
            return arquivo.isEmpty() ? QDateTime() : QFileInfo(caminho(arquivo)).lastModified();
        };
        const bool abre = !certificado_ || conf != abertoCom_ || dataDoArquivo() != dataDoCertificado_;
        if (abre) {
            certificado_ = Certificado::abre(conf.NumeroSerie, conf.Senha, conf.ArquivoPFX);
            abertoCom_ = conf;
            dataDoCertificado_ = dataDoArquivo();
        }
        certificado_->exigeValidade();
        // A person's certificate has no CNPJ to compare.
        if (cnpj.size() > 11 && !certificado_->dados().cnpj.isEmpty()) certificado_->exigeEmpresa(cnpj);
        // A token's PIN is typed now: no server would wait for it.
        if (abre && certificado_->dados().arquivo.isEmpty()) certificado_->assinaSha1("");
    });
    return *certificado_;
}

QStringList ComponenteDFe::falhasDeEsquema(const DocumentoXml& documento, const QString& esquema) {
    if (LeIni(iniDaNFe, "Geral", "ValidarSchemas").toUpper() == "N") return {};
    const QString doIni = LeIni(iniDaNFe, "Geral", "Schemas");
    const QString pasta = caminho(doIni.isEmpty() ? Configuracoes.Arquivos.PathSchemas : doIni);
    auto lido = esquemas_.constFind(pasta + '|' + esquema);
    if (lido == esquemas_.cend()) lido = esquemas_.insert(pasta + '|' + esquema, EsquemaXml::daPasta(pasta, esquema));
    return lido->valida(documento);
}
