#pragma once

#include <QMap>
#include <optional>
#include <utility>

#include "configuracoes_nfe.h"
#include "erro_fiscal.h"
#include "impressor_dfe.h"
#include "notas_fiscais.h"
#include "platform/xml/certificado.h"
#include "platform/xml/esquema.h"
#include "situacao_fiscal.h"

// All that is done with invoices without asking the authority; TFiscNFe adds that.
class ComponenteNFe {
public:
    ComponenteNFe() = default;
    virtual ~ComponenteNFe() = default;
    Q_DISABLE_COPY_MOVE(ComponenteNFe)

    ConfiguracoesNFe Configuracoes;
    TNotasFiscais NotasFiscais{*this};
    TEventoNFe EventoNFe;
    TInutNFe InutNFe;                 // the last voiding
    ImpressorDeDFe* DANFE = nullptr;  // not owned

    // The loaded events, each with its invoice when that is loaded. The PDF operations give the path of the (last) file.
    void ImprimirEvento();
    QString ImprimirEventoPDF();
    void ImprimirInutilizacao();
    QString ImprimirInutilizacaoPDF();

    std::vector<DadosDoCertificado> ListarCertificados() const;  // for the user to choose from
    const Certificado& certificado(const QString& cnpj = {});    // opened, valid today and, when one is given, of that company

    QStringList falhasDeEsquema(const DocumentoXml& documento, const QString& esquema);
    ImpressorDeDFe& impressor();

    // Every failure is logged once and leaves as EFiscNFeException.
    template <class E = EFiscNFeException, class... Resto>
    [[noreturn]] void falha(const QString& texto, Resto... resto) {
        registra("ERRO: " + texto);
        E erro(texto, resto...);
        erro.registrada = true;
        throw erro;
    }
    template <class F>
    decltype(auto) registrando(F f) {
        try {
            return f();
        } catch (EFiscNFeException& erro) {
            if (!std::exchange(erro.registrada, true)) registra("ERRO: " + erro.texto());
            throw;
        } catch (const Erro& erro) {
            falha(erro.texto());
        }
    }
    virtual void registra(const QString&) {}

private:
    QString imprimeEventos(SaidaDoDFe saida);

    std::optional<Certificado> certificado_;
    TCertificadosConf abertoCom_;
    QDateTime dataDoCertificado_;
    QMap<QString, EsquemaXml> esquemas_;
};
