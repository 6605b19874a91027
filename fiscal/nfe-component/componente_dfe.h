#pragma once

#include <QMap>
#include <optional>
#include <utility>

#include "configuracoes_nfe.h"
#include "erro_fiscal.h"
#include "platform/xml/certificado.h"
#include "platform/xml/esquema.h"

// What invoices and manifests have in common: settings, certificate, schemas and the log.
class ComponenteDFe {
public:
    ComponenteDFe() = default;
    virtual ~ComponenteDFe() = default;
    Q_DISABLE_COPY_MOVE(ComponenteDFe)

    ConfiguracoesNFe Configuracoes;

    const Certificado& certificado(const QString& cnpj = {});  // opened, valid today and, when one is given, of that company

    QStringList falhasDeEsquema(const DocumentoXml& documento, const QString& esquema);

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
        } catch (const ErroDeCertificado& erro) {
            falha<EFiscNFeCertificado>(erro.texto());
        } catch (const Erro& erro) {
            falha(erro.texto());
        }
    }
    virtual void registra(const QString&) {}

private:
    friend class CanalDaSefaz;
    virtual void mudaStatus(TStatusFiscNFe) {}
    virtual void visualiza(const QString& /*resposta*/) {}

    int comunicacoes_ = 0;
    bool esperando_ = false;
    std::optional<Certificado> certificado_;
    TCertificadosConf abertoCom_;
    QDateTime dataDoCertificado_;
    QMap<QString, EsquemaXml> esquemas_;
};
