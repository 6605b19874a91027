/*
 * Names the web services, the schemas that belong to their messages, and the states and answers
 * around them. A request goes from TLayOut through LayOutToSchema to a TSchemaNFe, whose code is
 * the stem of the schema file; for an event, SchemaEventoToStr gives the second stem, that of the
 * details. In the other direction, StrToSchemaDFe turns the file name of a distributed document
 * into a TSchemaDFe. A new service therefore needs its enumerator, its row here and its pair in
 * LayOutToSchema.
 */
#pragma once

// The web services of the tax authority, their schemas and their answers.

#include "code_table.h"

// clang-format off
// The code is the name of the service; the three addresses of pages have none.
enum TLayOut : quint8 {
    // The last three have neither a row in the table nor a pair in LayOutToSchema, which answers
    // schErro for them.
    LayNfeRecepcao, LayNfeRetRecepcao, LayNfeCancelamento, LayNfeInutilizacao, LayNfeConsulta, LayNfeStatusServico, LayNfeCadastro,
    LayNFeCCe, LayNFeEvento, LayNFeEventoAN, LayNFeConsNFeDest, LayNFeDownloadNFe, LayNfeAutorizacao, LayNfeRetAutorizacao,
    LayAdministrarCSCNFCe, LayDistDFeInt, LayNFCeEPEC, LayNFeURLQRCode, LayURLConsultaNFe, LayURLConsultaNFCe,
};
// LayNFeCCe, LayNFeEvento and LayNFeEventoAN share the text "RecepcaoEvento", so that name alone
// does not tell which of them was meant. LayOutToSchema gives all three schenvEvento.
template <> inline constexpr Codigo<TLayOut> codigos<TLayOut>[] = {
    {LayNfeRecepcao, "NfeRecepcao"}, {LayNfeRetRecepcao, "NfeRetRecepcao"}, {LayNfeCancelamento, "NfeCancelamento"},
    {LayNfeInutilizacao, "NfeInutilizacao"}, {LayNfeConsulta, "NfeConsultaProtocolo"}, {LayNfeStatusServico, "NfeStatusServico"},
    {LayNfeCadastro, "NfeConsultaCadastro"}, {LayNFeCCe, "RecepcaoEvento"}, {LayNFeEvento, "RecepcaoEvento"},
    {LayNFeEventoAN, "RecepcaoEvento"}, {LayNFeConsNFeDest, "NfeConsultaDest"}, {LayNFeDownloadNFe, "NfeDownloadNF"},
    {LayNfeAutorizacao, "NfeAutorizacao"}, {LayNfeRetAutorizacao, "NfeRetAutorizacao"}, {LayAdministrarCSCNFCe, "AdministrarCSCNFCe"},
    {LayDistDFeInt, "NFeDistribuicaoDFe"}, {LayNFCeEPEC, "EventoEPEC"}};

// The code is the stem of the schema file, the description the stem of the schema of an event's details.
enum TSchemaNFe : quint8 {
    // schErro comes first, so a zeroed variable means no valid schema. It is also what
    // LayOutToSchema returns for a service without a pair.
    schErro, schNfe, schcancNFe, schInutNFe, schEnvCCe, schEnvEventoCancNFe, schEnvConfRecebto, schEnvEPEC, schconsReciNFe, schconsSitNFe,
    schconsStatServ, schconsCad, schenvEvento, schconsNFeDest, schdownloadNFe, schretEnviNFe, schadmCscNFCe, schdistDFeInt, scheventoEPEC,
    schCancSubst, schPedProrrog1, schPedProrrog2, schCanPedProrrog1, schCanPedProrrog2, schManifDestConfirmacao, schManifDestCiencia,
    schManifDestDesconhecimento, schManifDestOperNaoRealizada, schCompEntrega, schCancCompEntrega, schAtorInteressadoNFe,
    schInsucessoEntregaNFe, schCancInsucessoEntregaNFe, schConcFinanceira, schCancConcFinanceira, schCancGenerico,
    schPagIntegLibCredPresAdq, schImporALCZFM, schPerecPerdaRouboFurtoTranspContratFornec, schFornecNaoRealizPagAntec,
    schSolicApropCredPres, schDestItemConsPessoal, schPerecPerdaRouboFurtoTranspContratAqu, schAceiteDebitoApuracaoNotaCredito,
    schImobilizacaoItem, schSolicApropCredCombustivel, schSolicApropCredBensServicos, schManifPedTransfCredIBSSucessao,
    schManifPedTransfCredCBSSucessao,
};
// The text is the enumerator's name without "sch", in the case that the file name needs: schNfe is
// "nfe". An event adds the third column, an "e" and six digits, so schcancNFe has "cancNFe" for
// one schema and "e110111" for the details. A new event needs that column, or SchemaEventoToStr
// has no stem of its own to give.
template <> inline constexpr Codigo<TSchemaNFe> codigos<TSchemaNFe>[] = {
    {schErro, "Erro"}, {schNfe, "nfe"}, {schcancNFe, "cancNFe", "e110111"}, {schInutNFe, "inutNFe"}, {schEnvCCe, "EnvCCe", "e110110"},
    {schEnvEventoCancNFe, "EnvEventoCancNFe"}, {schEnvConfRecebto, "EnvConfRecebto"}, {schEnvEPEC, "EnvEPEC", "e110140"},
    {schconsReciNFe, "consReciNFe"}, {schconsSitNFe, "consSitNFe"}, {schconsStatServ, "consStatServ"}, {schconsCad, "consCad"},
    {schenvEvento, "envEvento"}, {schconsNFeDest, "consNFeDest"}, {schdownloadNFe, "downloadNFe"}, {schretEnviNFe, "retEnviNFe"},
    {schadmCscNFCe, "admCscNFCe"}, {schdistDFeInt, "distDFeInt"}, {scheventoEPEC, "eventoEPEC"}, {schCancSubst, "CancSubst", "e110112"},
    {schPedProrrog1, "PedProrrog1", "e111500"}, {schPedProrrog2, "PedProrrog2", "e111501"},
    {schCanPedProrrog1, "CanPedProrrog1", "e111502"}, {schCanPedProrrog2, "CanPedProrrog2", "e111503"},
    {schManifDestConfirmacao, "ManifDestConfirmacao", "e210200"}, {schManifDestCiencia, "ManifDestCiencia", "e210210"},
    {schManifDestDesconhecimento, "ManifDestDesconhecimento", "e210220"},
    {schManifDestOperNaoRealizada, "ManifDestOperNaoRealizada", "e210240"}, {schCompEntrega, "CompEntrega", "e110130"},
    {schCancCompEntrega, "CancCompEntrega", "e110131"}, {schAtorInteressadoNFe, "AtorInteressadoNFe", "e110150"},
    {schInsucessoEntregaNFe, "InsucessoEntregaNFe", "e110192"}, {schCancInsucessoEntregaNFe, "CancInsucessoEntregaNFe", "e110193"},
    {schConcFinanceira, "ConcFinanceira", "e110750"}, {schCancConcFinanceira, "CancConcFinanceira", "e110751"},
    {schCancGenerico, "CancGenerico", "e110001"}, {schPagIntegLibCredPresAdq, "PagIntegLibCredPresAdq", "e112110"},
    {schImporALCZFM, "ImporALCZFM", "e112120"},
    {schPerecPerdaRouboFurtoTranspContratFornec, "PerecPerdaRouboFurtoTranspContratFornec", "e112130"},
    {schFornecNaoRealizPagAntec, "FornecNaoRealizPagAntec", "e112140"}, {schSolicApropCredPres, "SolicApropCredPres", "e211110"},
    {schDestItemConsPessoal, "DestItemConsPessoal", "e211120"},
    {schPerecPerdaRouboFurtoTranspContratAqu, "PerecPerdaRouboFurtoTranspContratAqu", "e211124"},
    {schAceiteDebitoApuracaoNotaCredito, "AceiteDebitoApuracaoNotaCredito", "e211128"},
    {schImobilizacaoItem, "ImobilizacaoItem", "e211130"}, {schSolicApropCredCombustivel, "SolicApropCredCombustivel", "e211140"},
    {schSolicApropCredBensServicos, "SolicApropCredBensServicos", "e211150"},
    {schManifPedTransfCredIBSSucessao, "ManifPedTransfCredIBSSucessao", "e212110"},
    {schManifPedTransfCredCBSSucessao, "ManifPedTransfCredCBSSucessao", "e212120"}};

// What the distribution service hands out
enum TSchemaDFe : quint8 {
    schresNFe, schresEvento, schprocNFe, schprocEventoNFe, schresCTe, schprocCTe, schprocCTeOS, schprocEventoCTe, schresMDFe, schprocMDFe,
    schprocEventoMDFe, schresBPe, schprocBPe, schprocEventoBPe, schprocGTVe, schprocCTeSimp,
};
// Here the text keeps the "sch", unlike in the table of TSchemaNFe. StrToSchemaDFe relies on this,
// as it puts the prefix before the name it searches for; a row without it would not be found by
// that function.
template <> inline constexpr Codigo<TSchemaDFe> codigos<TSchemaDFe>[] = {
    {schresNFe, "schresNFe"}, {schresEvento, "schresEvento"}, {schprocNFe, "schprocNFe"}, {schprocEventoNFe, "schprocEventoNFe"},
    {schresCTe, "schresCTe"}, {schprocCTe, "schprocCTe"}, {schprocCTeOS, "schprocCTeOS"}, {schprocEventoCTe, "schprocEventoCTe"},
    {schresMDFe, "schresMDFe"}, {schprocMDFe, "schprocMDFe"}, {schprocEventoMDFe, "schprocEventoMDFe"}, {schresBPe, "schresBPe"},
    {schprocBPe, "schprocBPe"}, {schprocEventoBPe, "schprocEventoBPe"}, {schprocGTVe, "schprocGTVe"}, {schprocCTeSimp, "schprocCTeSimp"}};

enum TSituacaoDFe : quint8 { snAutorizado, snDenegado, snCancelado, snEncerrado };
// The code is the position plus one: snCancelado is 2 in memory and "3" in text, while "2" means
// snDenegado.
template <> inline constexpr Codigo<TSituacaoDFe> codigos<TSituacaoDFe>[] = {
    {snAutorizado, "1"}, {snDenegado, "2"}, {snCancelado, "3"}, {snEncerrado, "4"}};

// A state of the program and not a code: it has no codigos table here, so there is no text to
// convert it to or from.
enum TStatusFiscNFe : quint8 {
    // stIdle has to stay first if a zeroed variable is to mean that nothing is running.
    stIdle, stNFeStatusServico, stNFeRecepcao, stNFeRetRecepcao, stNFeConsulta, stNFeCancelamento, stNFeInutilizacao, stNFeRecibo,
    stNFeCadastro, stNFeEmail, stNFeCCe, stNFeEvento, stConsNFeDest, stDownloadNFe, stAdmCSCNFCe, stDistDFeInt, stEnvioWebService,
};

// The order carries meaning: VersaoQrCodeToDbl returns the position itself as the version. An
// enumerator inserted in the middle would shift the number of those after it.
enum TnfVersaoQrCode : quint8 { veqr000, veqr100, veqr200, veqr300 };
// Position and code agree here, veqr200 being 2 and "2", and must go on agreeing, since the number
// comes from the position and the text from this table.
template <> inline constexpr Codigo<TnfVersaoQrCode> codigos<TnfVersaoQrCode>[] = {
    {veqr000, "0"}, {veqr100, "1"}, {veqr200, "2"}, {veqr300, "3"}};

// indOp of the CSC administration
enum TnfIndOperacao : quint8 { ioConsultaCSC, ioNovoCSC, ioRevogaCSC };
// The code is the position plus one, so ioNovoCSC is 1 in memory and "2" in text; a cast would ask
// for ioConsultaCSC instead.
template <> inline constexpr Codigo<TnfIndOperacao> codigos<TnfIndOperacao>[] = {
    {ioConsultaCSC, "1"}, {ioNovoCSC, "2"}, {ioRevogaCSC, "3"}};
// clang-format on

TSchemaNFe LayOutToSchema(TLayOut layout);  // the schema of its request
// Meant for schemas of events, whose rows have a third column: schEnvEPEC gives "e110140", while
// its code is "EnvEPEC".
inline QString SchemaEventoToStr(TSchemaNFe esquema) { return descricao(esquema); }
// No table is read: the enumerator's number becomes the double, so veqr300 gives 3.0.
inline double VersaoQrCodeToDbl(TnfVersaoQrCode versao) { return int(versao); }
// The part before the first underscore decides, with or without "sch" in front, so the version in
// the name has no influence. Failure is an Erro that quotes the name searched for, and a caller
// that reads unknown schemas has to catch it.
TSchemaDFe StrToSchemaDFe(const QString& arquivo);  // "resNFe_v1.01.xsd"; an unknown one fails
