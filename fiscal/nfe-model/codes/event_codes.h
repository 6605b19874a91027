#pragma once

// Events: later acts registered against an authorised document.

#include "code_table.h"

// clang-format off
// tpEvento. Other kinds of document reuse some codes, so only the events that an NF-e can have are read back.
enum TFiscTipoEvento : quint8 {
    teNaoMapeado, teCCe, teCancelamento, teManifDestConfirmacao, teManifDestCiencia, teManifDestDesconhecimento,
    teManifDestOperNaoRealizada, teEncerramento, teEPEC, teInclusaoCondutor, teMultiModal, teRegistroPassagem, teRegistroPassagemBRId,
    teEPECNFe, teRegistroCTe, teRegistroPassagemNFeCancelado, teRegistroPassagemNFeRFID, teCTeCancelado, teMDFeCancelado,
    teVistoriaSuframa, tePedProrrog1, tePedProrrog2, teCanPedProrrog1, teCanPedProrrog2, teEventoFiscoPP1, teEventoFiscoPP2,
    teEventoFiscoCPP1, teEventoFiscoCPP2, teRegistroPassagemNFe, teConfInternalizacao, teCTeAutorizado, teMDFeAutorizado,
    tePrestDesacordo, teGTV, teMDFeAutorizado2, teNaoEmbarque, teMDFeCancelado2, teMDFeAutorizadoComCTe, teRegPasNfeProMDFe,
    teRegPasNfeProMDFeCte, teRegPasAutMDFeComCte, teCancelamentoMDFeAutComCTe, teAverbacaoExportacao, teAutCteComplementar,
    teCancCteComplementar, teCTeSubstituicao, teCTeAnulacao, teLiberacaoEPEC, teLiberacaoPrazoCanc, teAutorizadoRedespacho,
    teautorizadoRedespIntermed, teAutorizadoSubcontratacao, teautorizadoServMultimodal, teCancSubst, teAlteracaoPoltrona, teComprEntrega,
    teCancComprEntrega, teInclusaoDFe, teAutorizadoSubstituicao, teAutorizadoAjuste, teLiberacaoPrazoCancelado, tePagamentoOperacao,
    teExcessoBagagem, teEncerramentoFisco, teComprEntregaNFe, teCancComprEntregaNFe, teAtorInteressadoNFe, teComprEntregaCTe,
    teCancComprEntregaCTe, teConfirmaServMDFe, teAlteracaoPagtoServMDFe, teCancPrestDesacordo, teInsucessoEntregaCTe,
    teCancInsucessoEntregaCTe, teInsucessoEntregaNFe, teCancInsucessoEntregaNFe, teConcFinanceira, teCancConcFinanceira,
    teRegistroPassagemMDFe, teCancGenerico, tePagIntegLibCredPresAdq, teImporALCZFM, tePerecPerdaRouboFurtoTranspContratFornec,
    teFornecNaoRealizPagAntec, teSolicApropCredPres, teDestItemConsPessoal, tePerecPerdaRouboFurtoTranspContratAqu,
    teAceiteDebitoApuracaoNotaCredito, teImobilizacaoItem, teSolicApropCredCombustivel, teSolicApropCredBensServicos,
    teManifPedTransfCredIBSSucessao, teManifPedTransfCredCBSSucessao,
};
template <> inline constexpr Codigo<TFiscTipoEvento> codigos<TFiscTipoEvento>[] = {
    {teNaoMapeado, "-99999", "NaoMapeado"}, {teCCe, "110110", "CCe"}, {teCancelamento, "110111", "Cancelamento"},
    {teManifDestConfirmacao, "210200", "ManifDestConfirmacao"}, {teManifDestCiencia, "210210", "ManifDestCiencia"},
    {teManifDestDesconhecimento, "210220", "ManifDestDesconhecimento"},
    {teManifDestOperNaoRealizada, "210240", "ManifDestOperNaoRealizada"}, {teEncerramento, "110112", "Encerramento", soEscrito},
    {teEPEC, "110113", "EPEC", soEscrito}, {teInclusaoCondutor, "110114", "InclusaoCondutor", soEscrito},
    {teMultiModal, "110160", "MultiModal", soEscrito}, {teRegistroPassagem, "310620", "RegistroPassagem", soEscrito},
    {teRegistroPassagemBRId, "510620", "RegistroPassagemBRId", soEscrito}, {teEPECNFe, "110140", "EPECNFe"},
    {teRegistroCTe, "610600", "RegistroCTe"}, {teRegistroPassagemNFeCancelado, "610501", "RegistroPassagemNFeCancelado", soEscrito},
    {teRegistroPassagemNFeRFID, "610550", "RegistroPassagemNFeRFID", soEscrito}, {teCTeCancelado, "610601", "CTeCancelado"},
    {teMDFeCancelado, "610611", "MDFeCancelado", soEscrito}, {teVistoriaSuframa, "990900", "VistoriaSuframa"},
    {tePedProrrog1, "111500", "PedProrrog1"}, {tePedProrrog2, "111501", "PedProrrog2"}, {teCanPedProrrog1, "111502", "CanPedProrrog1"},
    {teCanPedProrrog2, "111503", "CanPedProrrog2"}, {teEventoFiscoPP1, "411500", "EventoFiscoPP1", soEscrito},
    {teEventoFiscoPP2, "411501", "EventoFiscoPP2", soEscrito}, {teEventoFiscoCPP1, "411502", "EventoFiscoCPP1", soEscrito},
    {teEventoFiscoCPP2, "411503", "EventoFiscoCPP2", soEscrito}, {teRegistroPassagemNFe, "610500", "RegistroPassagemNFe"},
    {teConfInternalizacao, "990910", "ConfInternalizacao"}, {teCTeAutorizado, "000000", "CTeAutorizado", soEscrito},
    {teMDFeAutorizado, "610610", "MDFeAutorizado"}, {tePrestDesacordo, "610110", "PrestDesacordo", soEscrito},
    {teGTV, "110170", "GTV", soEscrito}, {teMDFeAutorizado2, "310610", "MDFeAutorizado2", soEscrito},
    {teNaoEmbarque, "110115", "NaoEmbarque", soEscrito}, {teMDFeCancelado2, "310611", "MDFeCancelado2", soEscrito},
    {teMDFeAutorizadoComCTe, "610614", "MDFeAutorizadoComCTe"}, {teRegPasNfeProMDFe, "610510", "RegPasNfeProMDFe"},
    {teRegPasNfeProMDFeCte, "610514", "RegPasNfeProMDFeCte"}, {teRegPasAutMDFeComCte, "610554", "RegPasAutMDFeComCte"},
    {teCancelamentoMDFeAutComCTe, "610615", "CancelamentoMDFeAutComCTe"}, {teAverbacaoExportacao, "790700", "AverbacaoExportacao"},
    {teAutCteComplementar, "240130", "AutCteComplementar", soEscrito},
    {teCancCteComplementar, "240131", "CancCteComplementar", soEscrito}, {teCTeSubstituicao, "240140", "CTeSubstituicao", soEscrito},
    {teCTeAnulacao, "240150", "CTeAnulacao", soEscrito}, {teLiberacaoEPEC, "240160", "LiberacaoEPEC", soEscrito},
    {teLiberacaoPrazoCanc, "240170", "LiberacaoPrazoCanc", soEscrito},
    {teAutorizadoRedespacho, "440130", "AutorizadoRedespacho", soEscrito},
    {teautorizadoRedespIntermed, "440140", "AutorizadoRedespIntermed", soEscrito},
    {teAutorizadoSubcontratacao, "440150", "AutorizadoSubcontratacao", soEscrito},
    {teautorizadoServMultimodal, "440160", "AutorizadoServMultimodal", soEscrito}, {teCancSubst, "110112", "CancelamentoPorSubstituicao"},
    {teAlteracaoPoltrona, "110116", "AlteracaoPoltrona", soEscrito}, {teComprEntrega, "110180", ""},
    {teCancComprEntrega, "110181", "", soEscrito}, {teInclusaoDFe, "110115", "", soEscrito},
    {teAutorizadoSubstituicao, "240140", "", soEscrito}, {teAutorizadoAjuste, "240150", "", soEscrito},
    {teLiberacaoPrazoCancelado, "240170", "", soEscrito}, {tePagamentoOperacao, "110116", "", soEscrito},
    {teExcessoBagagem, "110117", "ExcessoBagagem", soEscrito}, {teEncerramentoFisco, "310112", "EncerramentoFisco", soEscrito},
    {teComprEntregaNFe, "110130", "ComprEntregaNFe"}, {teCancComprEntregaNFe, "110131", "CancComprEntregaNFe"},
    {teAtorInteressadoNFe, "110150", "AtorInteressadoNFe"}, {teComprEntregaCTe, "610130", "ComprEntregaCTe"},
    {teCancComprEntregaCTe, "610131", "CancComprEntregaCTe"}, {teConfirmaServMDFe, "110117", "", soEscrito},
    {teAlteracaoPagtoServMDFe, "110118", "", soEscrito}, {teCancPrestDesacordo, "610111", "CancPrestDesacordo", soEscrito},
    {teInsucessoEntregaCTe, "110190", "InsucessoEntregaCTe", soEscrito},
    {teCancInsucessoEntregaCTe, "110191", "CancInsucessoEntregaCTe", soEscrito}, {teInsucessoEntregaNFe, "110192", ""},
    {teCancInsucessoEntregaNFe, "110193", ""}, {teConcFinanceira, "110750", "ConcFinanceira"},
    {teCancConcFinanceira, "110751", "CancConcFinanceira"}, {teRegistroPassagemMDFe, "510630", "RegistroPassagemMDFe"},
    {teCancGenerico, "110001", "CancGenerico"}, {tePagIntegLibCredPresAdq, "112110", "PagIntegLibCredPresAdq"},
    {teImporALCZFM, "112120", "ImporALCZFM"},
    {tePerecPerdaRouboFurtoTranspContratFornec, "112130", "PerecPerdaRouboFurtoTranspContratFornec"},
    {teFornecNaoRealizPagAntec, "112140", "FornecNaoRealizPagAntec"}, {teSolicApropCredPres, "211110", "SolicApropCredPres"},
    {teDestItemConsPessoal, "211120", "DestItemConsPessoal"},
    {tePerecPerdaRouboFurtoTranspContratAqu, "211124", "PerecPerdaRouboFurtoTranspContratAqu"},
    {teAceiteDebitoApuracaoNotaCredito, "211128", "AceiteDebitoApuracaoNotaCredito"}, {teImobilizacaoItem, "211130", "ImobilizacaoItem"},
    {teSolicApropCredCombustivel, "211140", "SolicApropCredCombustivel"},
    {teSolicApropCredBensServicos, "211150", "SolicApropCredBensServicos"},
    {teManifPedTransfCredIBSSucessao, "212110", "ManifPedTransfCredIBSSucessao"},
    {teManifPedTransfCredCBSSucessao, "212120", "ManifPedTransfCredCBSSucessao"}};

// tpMotivo of a failed delivery
enum TtpMotivo : quint8 { tmNaoEncontrado, tmRecusa, tmInexistente, tmOutro };
template <> inline constexpr Codigo<TtpMotivo> codigos<TtpMotivo>[] = {
    {tmNaoEncontrado, "1"}, {tmRecusa, "2"}, {tmInexistente, "3"}, {tmOutro, "4"}};

// tpAutor
enum TnfTipoAutor : quint8 { taEmpresaEmitente, taEmpresaDestinataria, taEmpresa, taFisco, taRFB, taOutros };
template <> inline constexpr Codigo<TnfTipoAutor> codigos<TnfTipoAutor>[] = {
    {taEmpresaEmitente, "1"}, {taEmpresaDestinataria, "2"}, {taEmpresa, "3"}, {taFisco, "5"}, {taRFB, "6"}, {taOutros, "9"}};

// tpAutorizacao
enum TAutorizacao : quint8 { taNaoPermite, taPermite, taNaoInformar };
template <> inline constexpr Codigo<TAutorizacao> codigos<TAutorizacao>[] = {{taNaoInformar, ""}, {taNaoPermite, "0"}, {taPermite, "1"}};
// clang-format on

// Each kind of document reads event codes in its own way. "NFe" is always there; the first reader given for a kind stays.
using TStrToTpEvento = TFiscTipoEvento (*)(QStringView codigo, bool* achou);
void RegisterStrToTpEventoDFe(TStrToTpEvento leitor, const QString& tipoDeDocumento);  // at start-up only
TFiscTipoEvento StrToTpEventoDFe(QStringView codigo, const QString& tipoDeDocumento, bool* achou = nullptr);
