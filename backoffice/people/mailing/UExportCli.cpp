/*
 * Searches active clients by what contact data they have and writes the rows found into one vCard
 * file. pesquisa joins a condition for each ticked box and loads the grid; exporta turns the rows
 * of that grid into cards, so changing a box has no effect on the file until the next search. The
 * query therefore has to bring the columns of the cards as well as those shown.
 */
#include <QFileDialog>

#include "core/forms/telas.h"
#include "platform/base/caminhos.h"
#include "platform/base/datas.h"
#include "platform/base/texto.h"
#include "platform/files/vcard.h"

namespace {

constexpr char clientes[] =
    "SELECT COD_CLI, NOME_CLI, NOME_FANTASIA, NASCIMENTO_CLI, EMPRESA_TRAB_CLI, PROFISSAO_CLI, EMAIL_CLI, TELRES_CLI, TELCOM_CLI, "
    "TELCOB_CLI, CELULAR_CLI, ENDRES_CLI, NUMRES_CLI, BAIRES_CLI, CIDRES_CLI, ESTRES_CLI, CEPRES_CLI, ENDCOM_CLI, NUMCOM_CLI, CIDCOM_CLI, "
    "ESTCOM_CLI, CEPCOM_CLI, ENDCOB_CLI, CIDCOB_CLI, CEPCOB_CLI, PAIS FROM CLIENTE";

// Null and empty count alike as not filled in. Without COALESCE a null would make the comparison
// unknown, and its NOT in pesquisa would lose the very clients it looks for.
QString preenchida(const QString& coluna) { return "COALESCE(" + coluna + ", '') <> ''"; }

// Builds the card of one client. The moment comes from outside so that the cards of one export
// share it.
QByteArray contatoDe(const Linha& cliente, const QDateTime& momento) {
    const auto dado = [&](const QString& coluna) { return cliente[coluna].texto().trimmed(); };
    const QString nome = dado("NOME_CLI");
    VCard contato;
    // Family name first, taken as the last word, then the first word: "ANA DE SOUZA" gives SOUZA
    // and ANA, and the middle stays only in FN. A name of one word fills both places.
    contato.poePartes("N", {nome.section(' ', -1), nome.section(' ', 0, 0), "", "", ""});
    contato.poe("FN", nome);
    contato.poe("SORT-STRING", nome);
    for (const auto& [propriedade, coluna] :
        {std::pair{"NICKNAME", "NOME_FANTASIA"}, {"ORG", "EMPRESA_TRAB_CLI"}, {"ROLE", "PROFISSAO_CLI"}})
        if (!dado(coluna).isEmpty()) contato.poe(propriedade, dado(coluna));
    // A null date would have nothing to format, so the property is left out.
    if (!cliente["NASCIMENTO_CLI"].nulo()) contato.poe("BDAY", formataData(cliente["NASCIMENTO_CLI"].data(), u"yyyymmdd"));
    contato.poe("TEL;TYPE=VOICE", soDigitos(dado("TELRES_CLI")));
    contato.poe("TEL;TYPE=CELL,VOICE,PREF", soDigitos(dado("CELULAR_CLI")));
    contato.poe("TEL;TYPE=VOICE", soDigitos(dado("TELCOM_CLI")));
    contato.poe("TEL;TYPE=VOICE", soDigitos(dado("TELCOB_CLI")));
    contato.poe("EMAIL;TYPE=INTERNET,HOME,PREF", dado("EMAIL_CLI"));
    // The suffix completes the column names below: END, CID and CEP with RES_CLI read ENDRES_CLI,
    // CIDRES_CLI and CEPRES_CLI. A new address needs its three columns in the query too.
    for (const auto& [propriedade, qual] :
        {std::pair<const char*, QString>{"ADR;TYPE=HOME,PREF", "RES_CLI"}, {"ADR;TYPE=WORK", "COM_CLI"}, {"ADR;TYPE=POSTAL", "COB_CLI"}}) {
        const QString cep = dado("CEP" + qual);
        // The places are fixed by the vCard format: street third, city fourth, postal code sixth,
        // country seventh. The region goes out blank. A postal code without digits, such as a lone
        // hyphen, counts as empty.
        contato.poePartes(
            propriedade, {"", "", dado("END" + qual), dado("CID" + qual), "", soDigitos(cep).isEmpty() ? "" : cep, dado("PAIS")});
    }
    // The final Z is literal text that declares UTC, so the moment must already be in UTC, as
    // exporta passes it.
    contato.poe("REV", momento.toString("yyyyMMdd'T'HHmmss'Z'"));
    return contato.bytes();
}

}  // namespace

struct TFrmExportCli : TForm {
    Janela janela{this, "Exportar Cliente VCard", 12};
    Filtros filtros{this};
    TCheckBox CheckTelefone{&filtros, "Contém Telefone/Celular"};
    TCheckBox CheckEndereco{&filtros, "Contém Endereço"};
    TCheckBox CheckEmail{&filtros, "Contém Email"};
    TCheckBox CheckSoCelular{&filtros, "Somente Celular"};
    TBotao BtnPesquisar{&filtros, "&Pesquisar", "", [this] { pesquisa(); }};
    TDBGrid DBGrid{this,
        {{"Nome", "NOME_CLI"}, {"Endereço", "ENDRES_CLI"}, {"Número", "NUMRES_CLI"}, {"Bairro", "BAIRES_CLI"}, {"Cidade", "CIDRES_CLI"},
            {"UF", "ESTRES_CLI"}, {"Celular", "CELULAR_CLI"}, {"Tel.Res.", "TELRES_CLI"}, {"Tel.Com.", "TELCOM_CLI"},
            {"Email", "EMAIL_CLI"}, {"End.Comercial", "ENDCOM_CLI"}, {"Número", "NUMCOM_CLI"}, {"Cidade", "CIDCOM_CLI"},
            {"UF", "ESTCOM_CLI"}},
        {.linhas = 14, .busca = "NOME_CLI"}};
    TBotao BtnExportar{this, "&Exportar", "", [this] { exporta(); }, {.principal = true}};
    TSair BtnSair{this};

    void acerta() override {
        // Having any telephone and having only a mobile are rival filters; the first one wins,
        // clearing and locking the other.
        if (CheckTelefone) CheckSoCelular = "N";
        CheckSoCelular.libera(!CheckTelefone);
    }
    void demonstra() override { BtnPesquisar.clica(); }

    void pesquisa() {
        // Each entry becomes one parenthesis joined by AND, so the ORs inside an entry do not
        // spill over. Telephone and email give (active) AND (home OR mobile) AND (email).
        QStringList onde{"ATIVO_CLI = 'S'"};
        if (CheckTelefone) onde << preenchida("TELRES_CLI") + " OR " + preenchida("CELULAR_CLI");
        if (CheckEndereco) onde << preenchida("ENDRES_CLI") + " OR " + preenchida("ENDCOM_CLI");
        if (CheckEmail) onde << preenchida("EMAIL_CLI");
        if (CheckSoCelular) {
            onde << preenchida("CELULAR_CLI");
            // Only mobile means that the home, work and billing telephones are all empty.
            for (const char* fixo : {"TELRES_CLI", "TELCOM_CLI", "TELCOB_CLI"}) onde << "NOT " + preenchida(fixo);
        }
        DBGrid.carrega(leTabela(QString(clientes) + " WHERE (" + onde.join(") AND (") + ") ORDER BY NOME_CLI"));
        exige(!DBGrid.linhas().vazia(), "Nenhuma informação encontrada!");
        DBGrid.focaliza();
    }

    void exporta() {
        exige(!DBGrid.linhas().vazia(), "Não há dados para serem exportados!");
        QString arquivo =
            QFileDialog::getSaveFileName(this, "Exportação VCard", caminhoParaGravar("C:\\Contatos"), "Arquivos vcf (*.vcf)").trimmed();
        // The dialog was cancelled.
        if (arquivo.isEmpty()) return;
        // The name is searched without regard to case: "lista" becomes "lista.vcf", "lista.VCF"
        // stays. Only the file name is looked at, so a folder with .vcf in its name does not
        // count.
        if (!QFileInfo(arquivo).fileName().contains(".vcf", Qt::CaseInsensitive)) arquivo += ".vcf";

        const QDateTime agora = QDateTime::currentDateTimeUtc();
        QByteArray contatos;
        // Cards follow one another in the order of the grid, and the file is written once, after
        // the last card is built.
        for (const Linha& cliente : DBGrid.linhas()) contatos += contatoDe(cliente, agora);
        gravaArquivo(arquivo, contatos);
        informa("Arquivo gerado com sucesso: " + QDir::toNativeSeparators(arquivo), "Exportação VCard");
    }
};

static Tela tela = Tela::de<TFrmExportCli>();
