#include "certificado.h"
#include "digitos.h"
#include "ficha.h"
#include "segredos.h"

// Gives back the NUMERO_SERIE of one of the certificates that the password opens.
struct TfrmCertificadoNFCe : TForm {
    Janela janela{this, "Selecionar Certificado", 9};
    TDBGrid DBGrid{
        this, {{"Titular", "TITULAR"}, {"CNPJ", "CNPJ"}, {"Válido até", "VALIDADE"}, {"Número de Série", "NUMERO_SERIE"}}, {.linhas = 5}};
    TBotao BtnOK{this, "&OK", "", [this] { devolve(DBGrid.atual()); }, {.principal = true}};
    TSair BtnSair{this};

    TfrmCertificadoNFCe() {
        DBGrid.aoEscolher = [this] { BtnOK.clica(); };
    }
    void acerta() override { BtnOK.libera(DBGrid.indice() >= 0); }

    void abre(const Linha& valores) override {
        Tabela certificados;
        for (const DadosDoCertificado& dados : Certificado::lista(valores["SENHA"].texto())) {
            certificados.acrescenta({{"TITULAR", dados.titular}, {"CNPJ", formataCpfCnpj(dados.cnpj)}, {"VALIDADE", dados.validoAte.date()},
                {"NUMERO_SERIE", dados.numeroSerie}});
        }
        DBGrid.carrega(certificados);
        anuncia(QString("São listados os arquivos da pasta \"%1\" que a senha digitada abre.").arg(pastaDosCertificados));
    }
};

// The secrets are never shown. They come back protected, and only when a new one was typed.
struct TfrmConfigNFCe : TFrmDialogo {
    Janela janela{this, "Configuração NFCe", 6};
    TEdit EdtSenha{this, "Senha Cert.", "",
        {.tamanho = 60,
            .letras = Op::ComoDigitado,
            .colunas = 2,
            .grupo = "Certificado",
            .senha = true,
            .dica = "Vazia: vale a já gravada"}};
    TEdit EdtCertificado{this, "Certificado", "NUMERO_SERIE_CERTIFICADO", {.tamanho = 60, .colunas = 3}};
    TBotao BtnCertificado{this, "...", "F2", [this] { escolheCertificado(); }, {.naFolha = true, .dica = "Escolher o certificado"}};
    TEdit EdtIdCSC{this, "CSC ID", "NFCE_ID_TOKEN", {.tamanho = 6, .letras = Op::SoDigitos, .colunas = 2, .grupo = "Configuração NFCe"}};
    TEdit EdtCSC{
        this, "CSC", "", {.tamanho = 36, .letras = Op::ComoDigitado, .colunas = 4, .senha = true, .dica = "Vazio: vale o já gravado"}};
    TAlignEdit EdtSerie{this, "Série", "NFCE_SERIE", {.tamanho = 3, .grupo = "Númeração"}};
    TAlignEdit EdtNumero{this, "Número", "NFCE_NUMERO", {.tamanho = 9}};
    TComboBox ComboAmbiente{this, "Hambiente", "NFCE_AMBIENTE", {{"Produção", 0}, {"Homologação", 1}}, {.obrigatorio = true, .colunas = 2}};
    QString senhaGuardada;

    TfrmConfigNFCe() { BtnOK.rotula("&Confirmar"), BtnCancelar.rotula("Cancelar"); }

    void abre(const Linha& valores) override {
        TFrmDialogo::abre(valores);
        senhaGuardada = valores.ou("SENHA_CERTIFICADO").texto();
        if (!senhaGuardada.isEmpty()) EdtSenha.edicao().setPlaceholderText("(gravada)");
        if (!valores.ou("NFCE_TOKEN").vazio()) EdtCSC.edicao().setPlaceholderText("(gravado)");
    }

    void escolheCertificado() {
        const Linha escolhido = TfrmCertificadoNFCe().executa({{"SENHA", EdtSenha.vazio() ? ::revela(senhaGuardada) : EdtSenha.texto()}});
        if (!escolhido.vazia()) EdtCertificado = escolhido["NUMERO_SERIE"];
    }

    void confere() override {
        constexpr int ultimaSerie = 889;  // the higher ones are the authority's
        exige(!EdtSerie.vazio() && EdtSerie.codigo() <= ultimaSerie, "Digite a Série, de 0 a 889", EdtSerie);
    }

    Linha confirma() override {
        Linha dados = ficha.valores().poe("NFCE_NUMERO", EdtNumero.codigo());
        if (!EdtSenha.vazio()) dados.poe("SENHA_CERTIFICADO", protege(EdtSenha.texto()));
        if (!EdtCSC.vazio()) dados.poe("NFCE_TOKEN", protege(EdtCSC.texto().trimmed()));
        return dados;
    }
};

static Tela telas[] = {Tela::de<TfrmConfigNFCe>().exemplo(parametrosDaEmpresa), Tela::de<TfrmCertificadoNFCe>()};
