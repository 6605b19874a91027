#include "core/forms/telas.h"
#include "platform/base/digitos.h"
#include "platform/xml/certificado.h"
#include "platform/xml/repositorio_do_sistema.h"

// Gives back the NUMERO_SERIE of one of the certificates at hand: those that the system keeps, and of the file ARQUIVO and those of the
// folder the ones that SENHA opens. One of the company COD_EMP is proposed.
struct TfrmSelecionaCertificado : TForm {
    Janela janela{this, "Selecionar Certificado", 9};
    TDBGrid DBGrid{
        this, {{"Titular", "TITULAR"}, {"CNPJ", "CNPJ"}, {"Válido até", "VALIDADE"}, {"Número de Série", "NUMERO_SERIE"}}, {.linhas = 5}};
    TBotao BtnOK{this, "&OK", "", [this] { devolve(DBGrid.atual()); }, {.principal = true}};
    TSair BtnSair{this};

    TfrmSelecionaCertificado() {
        DBGrid.aoEscolher = [this] { BtnOK.clica(); };
    }
    void acerta() override { BtnOK.libera(DBGrid.indice() >= 0); }

    void abre(const Linha& valores) override {
        Tabela certificados;
        for (const DadosDoCertificado& dados : Certificado::lista(valores.ou("SENHA").texto(), valores.ou("ARQUIVO").texto())) {
            certificados.acrescenta({{"TITULAR", dados.titular}, {"CNPJ", formataCpfCnpj(dados.cnpj)},
                {"VALIDADE", dados.validoAte.toLocalTime().date()}, {"NUMERO_SERIE", dados.numeroSerie}});
        }
        DBGrid.carrega(certificados);
        // Companies of one owner often share a password.
        const Valor cnpj = leValor("SELECT CNPJ_EMP FROM EMPRESA WHERE COD_EMP = :COD_EMP", {{"COD_EMP", valores.ou("COD_EMP")}});
        const QString raiz = formataCpfCnpj(cnpj.texto()).section(u'/', 0, 0);
        if (const int daEmpresa = certificados.procuraInicio("CNPJ", raiz); daEmpresa > 0) DBGrid.vaiPara(daEmpresa);
        const QString doSistema = repositorioDoSistema.certificados ? "os certificados do Windows e " : "";
        anuncia(QString("São listados %1os arquivos da pasta \"%2\" que a senha digitada abre.").arg(doSistema, pastaDosCertificados));
    }
};

static Tela tela = Tela::de<TfrmSelecionaCertificado>();
