/*
 * Finds the schema of a service's request in a fixed list of pairs, and the TSchemaDFe of a schema
 * file through its code table.
 */
#include "service_codes.h"

TSchemaNFe LayOutToSchema(TLayOut layout) {
    static constexpr std::pair<TLayOut, TSchemaNFe> esquemas[] = {{LayNfeRecepcao, schNfe}, {LayNfeRetRecepcao, schconsReciNFe},
        {LayNfeCancelamento, schcancNFe}, {LayNfeInutilizacao, schInutNFe}, {LayNfeConsulta, schconsSitNFe},
        {LayNfeStatusServico, schconsStatServ}, {LayNfeCadastro, schconsCad}, {LayNFeCCe, schenvEvento}, {LayNFeEvento, schenvEvento},
        {LayNFeEventoAN, schenvEvento}, {LayNFeConsNFeDest, schconsNFeDest}, {LayNFeDownloadNFe, schdownloadNFe},
        {LayNfeAutorizacao, schNfe}, {LayNfeRetAutorizacao, schconsReciNFe}, {LayAdministrarCSCNFCe, schadmCscNFCe},
        {LayDistDFeInt, schdistDFeInt}, {LayNFCeEPEC, scheventoEPEC}};
    for (const auto& [servico, esquema] : esquemas)
        if (servico == layout) return esquema;
    // Reached by the page addresses, such as LayNFeURLQRCode, which have no pair above.
    return schErro;
}

TSchemaDFe StrToSchemaDFe(const QString& arquivo) {
    // "resNFe_v1.01.xsd" is cut to "resNFe" and looked up as "schresNFe". Without an underscore
    // the extension stays, so "resNFe.xsd" throws.
    QString nome = arquivo.section(u'_', 0, 0);
    if (!nome.startsWith("sch")) nome.prepend("sch");
    bool achou = false;
    const auto esquema = doCodigo<TSchemaDFe>(nome, &achou);
    if (!achou) throw Erro(QString("\"%1\" não é um valor TSchemaDFe válido.").arg(nome));
    return esquema;
}
