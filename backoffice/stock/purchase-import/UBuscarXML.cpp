#include <QClipboard>
#include <QDesktopServices>
#include <QGuiApplication>

#include "abertura_da_importacao.h"
#include "core/forms/ficha.h"
#include "core/tax/nfe-settings/parametros_da_nfe.h"
#include "fiscal/nfe-model/access_key.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/base/texto.h"

namespace {

constexpr int cStatConsumoIndevido = 656;
constexpr char portalNacional[] = "https://www.nfe.fazenda.gov.br/portal/consultaRecaptcha.aspx?tipoConsulta=resumo";

// One request, never repeated: the service blocks whoever insists. Acknowledging the invoice is a legal act, and left to the user.
QByteArray baixaNota(const QString& chave) {
    ConfiguraNFe();
    TDistribuicaoDFe& servico = FiscNFe1().WebServices.DistribuicaoDFe;
    servico.CNPJCPF = soDigitos(sessao().sCNPJEmpresa);
    servico.chNFe = chave;
    const bool atendido = servico.Executar();
    if (servico.cStat == cStatNenhumDocumento)
        throw Erro("NF-e INEXISTENTE na base nacional, favor consultar esta NF-e no site da SEFAZ de origem.");
    if (servico.cStat == cStatConsumoIndevido)
        throw Erro("A SEFAZ bloqueou as consultas desta empresa por uma hora.\n" + servico.codigoEMotivo());
    if (!atendido) throw Erro(servico.codigoEMotivo());
    for (const DocumentoDistribuido& documento : servico.docZip)
        if (documento.schema.startsWith("procNFe") && documento.chNFe == chave) return documento.XML;
    throw Recusa(
        "A SEFAZ enviou apenas o resumo desta NF-e: o XML só é liberado depois da manifestação do destinatário.\n"
        "Peça o arquivo ao fornecedor ou obtenha-o no portal.");
}

}  // namespace

// It is given CHAVE, as typed. The file comes from the authority's distribution service, or the user fetches it with his browser.
struct TfrmBuscarXML : TForm {
    Janela janela{this, "Importa XML | Receita Federal | Entrada por Chave de acesso", 9};
    TEdit edtChaveNFe{this, "Chave de acesso da nota fiscal: ", "", {.letras = Op::ComoDigitado, .colunas = 5}};
    TBotao BtnBuscar{this, "Buscar XML", "F5", [this] { busca(); }, {.naFolha = true, .colunas = 2}};
    TBotao BtnPortal{this, "Abrir o Portal", "F3", [this] { abrePortal(); }, {.naFolha = true, .colunas = 2}};
    TRotulo Instrucoes{this,
        "\"Buscar XML\" usa o certificado da empresa e encontra as notas dos últimos três meses.\n"
        "\"Abrir o Portal\" leva a chave copiada: cole-a na página, salve o XML e escolha o arquivo abaixo."};
    TCaminho FPath{this, "Arquivo XML :", "", estoque::filtroDeXml, {.tamanho = 255, .colunas = 9}};
    TRotulo Sobre{this,
        "OS ARQUIVOS GERADOS POR ESTE PROGRAMA NÃO SUBSTITUEM O XML ORIGINAL DA NF-E!\n"
        "Solicite aos fornecedores o envio do xml original, além de obrigatório, é mais seguro.",
        {.colunas = 0, .grupo = "Sobre"}};
    TBotao BtnLancar{this, "Lançar XML", "F6", [this] { lanca(); }, {.principal = true}};
    TBotao BtnNova{this, "Nova Consulta", "", [this] { recomeca(); }};
    TSair BtnSair{this};

    TfrmBuscarXML() {
        edtChaveNFe.aoMudar([this] { FPath.limpa(); });
    }

    void abre(const Linha& valores) override { edtChaveNFe = valores.ou("CHAVE"); }

    void acerta() override {
        BtnLancar.libera(!FPath.vazio());
        BtnNova.libera(!FPath.vazio());
    }

    QString chaveConferida() {
        const QString chave = soDigitos(edtChaveNFe.texto());
        edtChaveNFe = chave;
        exige(ValidarChave(chave), "Chave Inválida.", edtChaveNFe);
        return chave;
    }

    void busca() {
        const QString chave = chaveConferida(), arquivo = caminho("nfe\\xml_entradas\\" + chave + "-nfe.xml");
        gravaArquivo(arquivo, baixaNota(chave));
        FPath = arquivo;
        informa("XML " + arquivo + " gerado com sucesso!", "Informação");
        acertaTudo();
        BtnLancar.focaliza();
    }

    void abrePortal() {
        QGuiApplication::clipboard()->setText(chaveConferida());
        const QString pagina = LeIni(iniDaEstacao, "PortalNFe", "Pagina", portalNacional);
        if (!QDesktopServices::openUrl(QUrl(pagina))) throw Erro("Não foi possível abrir o navegador em " + pagina);
        FPath.focaliza();
    }

    void lanca() {
        exige(existeArquivo(FPath.texto()), "Arquivo não encontrado", FPath);
        exige(estoque::abreImportacao(FPath.texto()), "Termine antes a importação que está aberta.");
        conclui();
    }

    void recomeca() {
        edtChaveNFe.limpa();
        FPath.limpa();
        edtChaveNFe.focaliza();
    }
};

static Tela tela = Tela::de<TfrmBuscarXML>();
